/*
 * Turns the outcome of the game's day into the sentences that the player reads. outcome_texts goes
 * through the outcome in a fixed order and appends to one list, with small helpers for the longer
 * texts; the helpers look up names in the rule tables by id or number. Nothing is stored between
 * calls, and neither the outcome nor the save is changed. The reporting page decides which
 * messages are dropped or worded differently.
 */
#include "kit/outcome_texts.h"

#include "base/text.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/bond.h"
#include "rules/daily/garden.h"
#include "rules/daily/presents.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"

namespace tuft::kit {
namespace {

std::string gotcha_day_text(int years, const std::string& fip_name) {
    // outcome_texts calls this only for a number other than 0, so "One year" stands for 1.
    const std::string years_text = years > 1 ? std::to_string(years) + " years" : "One year";
    return "It's " + fip_name + "'s Gotcha Day! " + years_text + " together";
}

std::string heart_text(int heart, const std::string& fip_name) {
    // Hearts count from 1 and PERKS from 0: heart 3 reads PERKS[2]. A heart of 0 would turn into a
    // huge index, so callers must pass 1 up to the number of perks.
    const daily::Perk& perk = daily::PERKS[size_t(heart - 1)];
    const std::string perk_name(perk.name);
    const std::string reward =
        perk.keepsake ? "A keepsake: " + perk_name + " (in Decorate)" : fip_name + " learned: " + perk_name;
    return "A Bond heart filled! " + reward;
}

std::string nap_spot_text(const daily::Sticker& sticker, const daily::NapSpot& spot) {
    const std::string text = "New nap spot: " + std::string(sticker.name) + "! (sticker)";
    if (!spot.unlocked_bed) return text;
    return text + " The " + lower_first((*spot.unlocked_bed)->name) + " is in the den shop now";
}

// Returns the messages about new stickers. Each sticker for a nap spot (a place where the Fip has slept) has a message
// of its own. All other stickers share one message.
std::vector<std::string> sticker_texts(const std::vector<std::string_view>& stickers) {
    std::vector<std::string> texts;
    std::vector<const daily::Sticker*> others;
    for (const std::string_view id : stickers) {
        // The result is dereferenced at once, so each id must be in the sticker table.
        const daily::Sticker& sticker = *daily::find_sticker(id);
        // A nap spot with the id "sofa" would belong to the sticker "nap_sofa".
        const auto is_spot = [id](const daily::NapSpot& spot) { return id == "nap_" + std::string(spot.id); };
        const auto spot = std::ranges::find_if(daily::NAP_SPOTS, is_spot);
        if (spot == daily::NAP_SPOTS.end()) others.push_back(&sticker);
        else texts.push_back(nap_spot_text(sticker, *spot));
    }
    // A single leftover sticker is named, several are only counted: three give "3 new stickers for
    // the book!". With none, no message is added.
    if (others.size() == 1) texts.push_back("New sticker: " + std::string(others.front()->name));
    else if (!others.empty()) texts.push_back(std::to_string(others.size()) + " new stickers for the book!");
    return texts;
}

std::string album_page_text(std::string_view id) {
    const daily::AlbumPage& page = *daily::find_album_page(id);
    const std::string reward =
        page.keepsake ? "Keepsake: " + std::string((*page.keepsake)->name) : "New title: " + std::string(page.title);
    return "Page complete: " + std::string(page.name) + "! " + reward;
}

std::string window_box_text(const daily::Outcome& outcome, ReportingPage reporter) {
    // A box that isn't hung yet can't be tapped in the den, so this text points to Decorate,
    // whatever the page.
    if (!outcome.window_box_hung) return "A window box is waiting in Decorate";
    if (reporter == ReportingPage::house) return "There's a window box in the den! Tap it to plant seeds";
    return "A window box! Tap it to plant seeds";
}

std::string seeds_text(const std::vector<std::string_view>& seeds, bool has_window_box) {
    std::string names;
    for (const std::string_view id : seeds) {
        if (!names.empty()) names += ", ";
        names += lower_first(daily::find_plant(id)->name);
    }
    return (has_window_box ? "Seeds for the window box: " : "Seeds to plant soon: ") + names;
}

}  // namespace

std::vector<std::string> outcome_texts(const daily::Outcome& outcome, const Save& save, ReportingPage reporter) {
    const std::string name = fip_name(save.fip_look());
    const bool is_in_diary = reporter == ReportingPage::opening_den;
    std::vector<std::string> texts;
    // At most one of these two greetings appears: an anniversary takes the place of the three
    // little wishes.
    if (outcome.gotcha_years) texts.push_back(gotcha_day_text(outcome.gotcha_years, name));
    else if (outcome.first_opening) texts.push_back(name + " has three little wishes today");
    if (outcome.new_day && !is_in_diary) texts.push_back("A new day: " + name + " has three new wishes");
    // The text doesn't depend on the wish, so two granted wishes give two equal toasts.
    for (size_t i = 0; i < outcome.wishes.size(); i++)
        texts.push_back("Wish granted! +" + std::to_string(daily::WISH_BISCUITS) + " biscuits, +1 Bond");
    for (const int heart : outcome.hearts) texts.push_back(heart_text(heart, name));
    std::ranges::move(sticker_texts(outcome.stickers), std::back_inserter(texts));
    for (const std::string_view page : outcome.full_pages) texts.push_back(album_page_text(page));
    // The messages about hearts and album pages already name the keepsakes that the player gets with them. Only the
    // window box and the calendar need messages of their own.
    if (outcome.window_box_arrived) texts.push_back(window_box_text(outcome, reporter));
    if (std::ranges::count(outcome.keepsakes, ThingId("keep_calendar")))
        texts.push_back("A Days-together calendar is in Decorate");
    // Seeds that come together with the window box aren't listed; the message about the box stands
    // alone.
    if (!outcome.seeds.empty() && !outcome.window_box_arrived && !is_in_diary)
        texts.push_back(seeds_text(outcome.seeds, save.garden.has_window_box));
    return texts;
}

// Only exactly 1 is singular: 0 gives "+0 treats".
std::string treats_text(int treats) { return "+" + std::to_string(treats) + (treats == 1 ? " treat" : " treats"); }

}  // namespace tuft::kit
