/*
 * Fills the album and turns full pages into rewards. add_sticker takes a new sticker and then has
 * reward_if_full check its page, which marks the page in save.album.pages and hands out a keepsake
 * or a title. reward_full_pages makes the same check for the whole album. What the player earns
 * also goes into the Outcome for the caller. The functions for visitors and activities only
 * translate the state of the world into sticker ids and change nothing.
 */
#include "rules/daily/album.h"

#include "rules/daily/album_tables.h"

namespace tuft::daily {
namespace {

int count_held(const AlbumPage& page, const Save& save) {
    const auto is_held = [&](const Sticker& sticker) { return has_sticker(save, sticker.id); };
    return int(std::ranges::count_if(page.stickers(), is_held));
}

bool has_all_stickers(const AlbumPage& page, const Save& save) {
    const auto is_held = [&](const Sticker& sticker) { return has_sticker(save, sticker.id); };
    return std::ranges::all_of(page.stickers(), is_held);
}

void reward_if_full(const AlbumPage& page, Save& save, Outcome& out) {
    Album& album = save.album;
    const bool was_rewarded = album.pages.has(page.id);
    // The mark in album.pages limits the reward to one time, so this check can be repeated freely.
    if (was_rewarded || !has_all_stickers(page, save)) return;
    album.pages.add(page.id);
    out.full_pages.push_back(page.id);

    const bool has_chosen_title = !album.title.value_or("").empty();
    // A title is put to use at once only if none is set. Later pages don't replace it, but
    // earned_titles still offers theirs.
    if (page.keepsake) give_keepsake(save, *page.keepsake, out);
    else if (!has_chosen_title) album.title = page.title;
}

}  // namespace

int sticker_count(const Save& save) {
    int count = 0;
    for (const AlbumPage& page : album_pages()) count += count_held(page, save);
    return count;
}

PageProgress page_progress(const Save& save, std::string_view id) {
    const AlbumPage* page = find_album_page(id);
    if (!page) return {};
    // is_full comes from the record of rewards, not from the two counts, so held can equal total
    // while is_full is still false.
    return {.held = count_held(*page, save),
            .total = int(page->stickers().size()),
            .is_full = save.album.pages.has(id)};
}

std::vector<std::string_view> earned_titles(const Save& save) {
    std::vector<std::string_view> titles;
    for (const AlbumPage& page : album_pages())
        if (!page.title.empty() && save.album.pages.has(page.id)) titles.push_back(page.title);
    return titles;
}

bool add_sticker(Save& save, Time time, std::string_view id, Outcome& out) {
    if (has_sticker(save, id)) return false;
    const Sticker* sticker = find_sticker(id);
    // Callers may pass ids that have no row: bond.cpp asks for "heart_2" and relies on getting
    // false here.
    if (!sticker) return false;
    save.album.seen.append(std::string(id), day_of(time));
    out.stickers.push_back(sticker->id);
    reward_if_full(*find_album_page(sticker->page), save, out);
    return true;
}

void reward_full_pages(Save& save, Outcome& out) {
    for (const AlbumPage& page : album_pages()) reward_if_full(page, save, out);
}

bool give_keepsake(Save& save, ThingId keepsake, Outcome& out) {
    // The calendar is offered again on each new day from the seventh, so this record has to stop
    // the repeats.
    const bool is_new = save.album.gifts.add(keepsake.text());
    if (!is_new) return false;
    save.inventory.owned[keepsake.text()].gift++;
    out.keepsakes.push_back(keepsake);
    return true;
}

std::vector<std::string_view> visitor_stickers(const HumanState& human, bool raining) {
    const GameTime& time = human.time;
    const auto is_between = [&](int from_hour, int to_hour) {
        // The end hour is excluded: 14 to 17 covers the minutes 840 to 1019, so 17:00 is too late.
        return from_hour * 60 <= time.minute && time.minute < to_hour * 60;
    };
    std::vector<std::string_view> visitors;
    if (time.time_of_day == TimeOfDay::dawn || time.time_of_day == TimeOfDay::dusk) visitors.push_back("v_neighbour");
    if (time.time_of_day == TimeOfDay::night) visitors.push_back("v_hedgehog");
    if (raining) visitors.push_back("v_snail");
    if (time.weekend() && is_between(14, 17) && human.home()) visitors.push_back("v_gran");
    if (!time.weekend() && is_between(8, 10)) visitors.push_back("v_postie");
    return visitors;
}

std::string_view activity_sticker(Activity activity) {
    using enum Activity;
    switch (activity) {
        case baking: return "h_baking";
        case garden: return "h_garden";
        case hoover:
        case bighoover: return "h_hoover";
        case film: return "h_film";
        case reading: return "h_reading";
        case bath: return "h_bath";
        case shopping: return "h_shopping";
        case nap:
        case doze: return "h_nap";
        default: return {};
    }
}

}  // namespace tuft::daily
