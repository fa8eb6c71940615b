#include "rules/den/unlocks.h"

#include "rules/daily/album_tables.h"
#include "rules/game_info.h"
#include "rules/results.h"

namespace tuft {
namespace {

using enum Unlock::By;

bool page_met(const daily::AlbumPage& page, int n, const Save& save) {
    if (n == 0) return save.album.complete_pages.has(page.id);
    return std::ranges::count_if(page.stickers(), [&](const daily::Sticker& s) { return save.album.stickers.has(s.id); }) >= n;
}

std::string page_label(const daily::AlbumPage& page, int n) {
    if (n == 0) return "Fill the " + std::string(page.name) + " page";
    return std::to_string(n) + (n > 1 ? " stickers on " : " sticker on ") + std::string(page.name);
}

std::string sticker_label(const daily::Sticker& sticker) { return (sticker.id.starts_with("nap_") ? "Nap: " : "") + std::string(sticker.name); }

std::string star_label(const Unlock& rule) {
    std::string text = std::to_string(rule.n) + "★";
    if (rule.by == game) text += " in " + game_name(rule.id);
    if (!rule.achievement.empty()) text += " + " + std::string(std::ranges::find(DEN_ACHIEVEMENTS, rule.achievement, &Achievement::id)->name);
    return text;
}

}  // namespace

bool is_unlocked(const Unlock& rule, const Save& save) {
    switch (rule.by) {
        case start: return true;
        case keepsake: return false;
        case sticker: return save.album.stickers.has(rule.id);
        case hearts: return save.bond.hearts >= rule.n;
        case page: return page_met(*daily::find_album_page(rule.id), rule.n, save);
        case stars:
        case game: break;
    }
    return counted_stars(rule, save) >= rule.n && (rule.achievement.empty() || save.achievements.has(rule.achievement));
}

double counted_stars(const Unlock& rule, const Save& save) {
    return rule.by == game ? game_stars(save, rule.id) + save.old_stars.get(rule.id) : stars_total(save);
}

std::string unlock_label(const Unlock& rule) {
    switch (rule.by) {
        case start:
        case keepsake: return "";
        case sticker: return sticker_label(*daily::find_sticker(rule.id));
        case hearts: return "Bond heart " + std::to_string(rule.n);
        case page: return page_label(*daily::find_album_page(rule.id), rule.n);
        case stars:
        case game: break;
    }
    return star_label(rule);
}

}  // namespace tuft
