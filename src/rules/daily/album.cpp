#include "rules/daily/album.h"

#include "rules/daily/album_tables.h"

namespace tuft::daily {
namespace {

int held(const AlbumPage& page, const Save& save) {
    return int(std::ranges::count_if(page.stickers(), [&](const Sticker& s) { return save.album.seen.has(s.id); }));
}

void complete_if_full(const AlbumPage& page, Save& save, Outcome& out) {
    Album& album = save.album;
    if (album.pages.has(page.id) || !std::ranges::all_of(page.stickers(), [&](const Sticker& s) { return album.seen.has(s.id); })) return;
    album.pages.add(page.id);
    out.full_pages.push_back(page.id);
    if (page.keepsake) give_keepsake(save, *page.keepsake, out);
    else if (album.title.value_or("").empty()) album.title = page.title;
}

}  // namespace

int sticker_count(const Save& save) {
    int count = 0;
    for (const AlbumPage& page : album_pages()) count += held(page, save);
    return count;
}

std::vector<std::string_view> earned_titles(const Save& save) {
    std::vector<std::string_view> titles;
    for (const AlbumPage& page : album_pages())
        if (!page.title.empty() && save.album.pages.has(page.id)) titles.push_back(page.title);
    return titles;
}

PageProgress page_progress(const Save& save, std::string_view id) {
    const AlbumPage* page = find_album_page(id);
    if (!page) return {};
    return {held(*page, save), int(page->stickers().size()), save.album.pages.has(id)};
}

bool add_sticker(Save& save, Time time, std::string_view id, Outcome& out) {
    if (save.album.seen.has(id)) return false;
    const Sticker* sticker = find_sticker(id);
    if (!sticker) return false;
    save.album.seen.append(std::string(id), day_of(time));
    out.stickers.push_back(sticker->id);
    complete_if_full(*find_album_page(sticker->page), save, out);
    return true;
}

void reward_full_pages(Save& save, Outcome& out) {
    for (const AlbumPage& page : album_pages()) complete_if_full(page, save, out);
}

bool give_keepsake(Save& save, ThingId keepsake, Outcome& out) {
    if (!save.album.gifts.add(keepsake.text())) return false;
    save.inventory.owned[keepsake.text()].gift++;
    out.keepsakes.push_back(keepsake);
    return true;
}

std::vector<std::string_view> visitor_stickers(const HumanState& human, bool raining) {
    const auto& [day, weekday, minute, time_of_day] = human.time;
    const auto between = [m = minute](int from, int to) { return from <= m && m < to; };
    std::vector<std::string_view> visitors;
    if (time_of_day == TimeOfDay::dawn || time_of_day == TimeOfDay::dusk) visitors.push_back("v_neighbour");
    if (time_of_day == TimeOfDay::night) visitors.push_back("v_hedgehog");
    if (raining) visitors.push_back("v_snail");
    if (human.time.weekend() && between(840, 1020) && human.home()) visitors.push_back("v_gran");
    if (!human.time.weekend() && between(480, 600)) visitors.push_back("v_postie");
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
