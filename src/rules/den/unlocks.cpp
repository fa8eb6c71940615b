/*
 * Evaluates unlock rules against the save and puts them into words. Both is_unlocked() and
 * unlock_label() switch over the kind of rule, and handle the two star kinds together after the
 * switch, since those share the optional achievement. Stars are counted in counted_stars(), which
 * the shop also uses, so that both agree on when a limit is reached. The ids in a rule have to
 * exist in their tables, because the results of the lookups are used directly.
 */
#include "rules/den/unlocks.h"

#include "rules/daily/album_tables.h"
#include "rules/game_info.h"
#include "rules/results.h"

namespace tuft {
namespace {

using enum Unlock::By;

// Returns whether the album has at least `needed` stickers of a page. 0 means all of them.
bool has_stickers(const daily::AlbumPage& page, int needed, const Save& save) {
    // A full page is read from its own record in the album and not counted from the stickers.
    if (needed == 0) return save.album.complete_pages.has(page.id);
    const auto is_earned = [&](const daily::Sticker& sticker) { return save.album.stickers.has(sticker.id); };
    return std::ranges::count_if(page.stickers(), is_earned) >= needed;
}

std::string page_label(const daily::AlbumPage& page, int needed) {
    const std::string name(page.name);
    if (needed == 0) return "Fill the " + name + " page";
    // Gives "1 sticker on …" for 1 and "3 stickers on …" for 3.
    return std::to_string(needed) + (needed > 1 ? " stickers on " : " sticker on ") + name;
}

std::string sticker_label(const daily::Sticker& sticker) {
    const bool is_for_nap = sticker.id.starts_with("nap_");
    return (is_for_nap ? "Nap: " : "") + std::string(sticker.name);
}

std::string star_label(const Unlock& rule) {
    std::string text = std::to_string(rule.needed) + "★";
    if (rule.by == game) text += " in " + game_name(rule.id);
    if (!rule.achievement.empty()) {
        // Searches by id, since the rule stores only that and the player should see the name. A
        // rule with 6 stars and "explorer" becomes "6★ + Den explorer".
        const auto achievement = std::ranges::find(DEN_ACHIEVEMENTS, rule.achievement, &Achievement::id);
        text += " + " + std::string(achievement->name);
    }
    return text;
}

}  // namespace

bool is_unlocked(const Unlock& rule, const Save& save) {
    switch (rule.by) {
        case start: return true;
        case keepsake: return false;  // the player gets keepsakes as gifts
        case sticker: return save.album.stickers.has(rule.id);
        case hearts: return save.bond.hearts >= rule.needed;
        case page: return has_stickers(*daily::find_album_page(rule.id), rule.needed, save);
        case stars:
        case game: break;
    }
    // The achievement comes on top of the stars: with `needed` = 6 and "explorer", 10 stars
    // without the achievement still leave the rule locked.
    const bool has_achievement = rule.achievement.empty() || save.achievements.has(rule.achievement);
    return has_achievement && counted_stars(rule, save) >= rule.needed;
}

double counted_stars(const Unlock& rule, const Save& save) {
    // Stars from `old_stars` are added to the game's current ones, so they count towards the limit
    // too.
    if (rule.by == game) return game_stars(save, rule.id) + save.old_stars.get(rule.id);
    return stars_total(save);
}

std::string unlock_label(const Unlock& rule) {
    switch (rule.by) {
        case start:
        case keepsake: return "";
        case sticker: return sticker_label(*daily::find_sticker(rule.id));
        case hearts: return "Bond heart " + std::to_string(rule.needed);
        case page: return page_label(*daily::find_album_page(rule.id), rule.needed);
        case stars:
        case game: break;
    }
    return star_label(rule);
}

}  // namespace tuft
