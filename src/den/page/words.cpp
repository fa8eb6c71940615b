/*
 * Turns an outcome of the daily rules into sentences for the player. day_words() walks through the
 * outcome in a fixed order and returns one string per message, with helpers wording the hearts,
 * stickers and pages; opening_words() returns a single greeting or an empty string. Ids in the
 * outcome must exist in the rules' tables, because the lookups are dereferenced directly.
 */
#include "den/page/words.h"

#include "base/text.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/bond.h"
#include "rules/daily/garden.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"
#include "rules/den/rooms.h"

namespace tuft {

using namespace std::string_literals;

// Hearts count from 1, so heart 1 reads PERKS[0]; a heart of 0 would index far outside the table.
static std::string heart_words(int heart, const std::string& name) {
    const daily::Perk& perk = daily::PERKS[size_t(heart - 1)];
    const std::string brings(perk.name);
    return "A Bond heart filled! " + (perk.keep ? "A keepsake: " + brings + " (in Decorate)" : name + " learned: " + brings);
}

// Needs at least one sticker, because a single one is named through front(). Three give just "3
// new stickers for the book!".
static std::string sticker_words(const std::vector<std::string_view>& stickers) {
    if (stickers.size() > 1) return std::to_string(stickers.size()) + " new stickers for the book!";
    return "New sticker: " + std::string(daily::find_sticker(stickers.front())->name);
}

static std::string page_words(std::string_view id) {
    const daily::AlbumPage& page = *daily::find_album_page(id);
    // The title is mentioned only if the page has no keepsake.
    const std::string reward = page.keepsake ? "Keepsake: " + std::string((*page.keepsake)->name) : "New title: " + std::string(page.title);
    return "Page complete: " + std::string(page.name) + "! " + reward;
}

std::vector<std::string> day_words(const daily::Outcome& out, const Save& save, bool opening, bool box_up) {
    const std::string name = fip_name(save.look());
    std::vector<std::string> words;
    // While `opening` is set, this message and the one about seeds are left out.
    if (out.newDay && !opening) words.push_back("A new day: " + name + " has three new wishes");
    for (size_t i = 0; i < out.wishes.size(); i++)
        words.push_back("Wish granted! +" + std::to_string(daily::WISH_BISCUITS) + " biscuits, +1 Bond");
    for (const int heart : out.hearts) words.push_back(heart_words(heart, name));
    if (!out.stickers.empty()) words.push_back(sticker_words(out.stickers));
    for (const std::string_view page : out.pages) words.push_back(page_words(page));
    // The other keepsakes were named with the heart or the page that brought them.
    for (const ThingId thing : out.keepsakes) {
        if (thing == "window_box") words.push_back(box_up ? "A window box! Tap it to plant seeds" : "A window box is waiting in Decorate");
        if (thing == "keep_calendar") words.push_back("A Days-together calendar is in Decorate");
    }
    if (!out.seeds.empty() && !out.garden && !opening) {
        std::string seeds;
        for (const std::string_view id : out.seeds) seeds += (seeds.empty() ? "" : ", ") + lower_case(daily::find_plant(id)->name);
        words.push_back("Seeds for the window box: " + seeds);
    }
    return words;
}

std::string opening_words(const daily::Outcome& out, const Save& save) {
    const std::string name = fip_name(save.look());
    // `gotcha` counts years: 1 gives "One year", 3 gives "3 years", and 0 falls through to the
    // next line. This greeting takes precedence over the one for `first`.
    if (out.gotcha) return "It's " + name + "'s Gotcha Day! " + (out.gotcha > 1 ? std::to_string(out.gotcha) + " years" : "One year"s) + " together";
    return out.first ? name + " has three little wishes today" : "";
}

std::string new_room_words(std::string_view room) { return "New room: the " + std::string(find_den_room(room)->name) + " is open! →"; }

std::string photo_caption(const Save& save, Date day) { return fip_name(save.look()) + "'s den · " + daily::date_label(day); }

}  // namespace tuft
