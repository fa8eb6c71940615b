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

std::string heart_text(int heart, const std::string& name) {
    const daily::Perk& perk = daily::PERKS[size_t(heart - 1)];
    const std::string brings(perk.name);
    return "A Bond heart filled! " + (perk.keepsake ? "A keepsake: " + brings + " (in Decorate)" : name + " learned: " + brings);
}

// A place to nap in the house is told by name, as it may bring a bed to the shop.
std::string nap_text(const daily::Sticker& sticker, const daily::NapSpot& spot) {
    const std::string found = "New nap spot: " + std::string(sticker.name) + "! (sticker)";
    return spot.unlocked_bed ? found + " The " + lower_first((*spot.unlocked_bed)->name) + " is in the den shop now" : found;
}

std::vector<std::string> sticker_texts(const std::vector<std::string_view>& stickers) {
    std::vector<std::string> texts;
    std::vector<const daily::Sticker*> others;
    for (const std::string_view id : stickers) {
        const daily::Sticker& sticker = *daily::find_sticker(id);
        const auto spot = std::ranges::find_if(daily::NAP_SPOTS, [id](const daily::NapSpot& nap) { return id == "nap_" + std::string(nap.id); });
        if (spot == daily::NAP_SPOTS.end()) others.push_back(&sticker);
        else texts.push_back(nap_text(sticker, *spot));
    }
    if (others.size() == 1) texts.push_back("New sticker: " + std::string(others.front()->name));
    else if (!others.empty()) texts.push_back(std::to_string(others.size()) + " new stickers for the book!");
    return texts;
}

std::string page_text(std::string_view id) {
    const daily::AlbumPage& page = *daily::find_album_page(id);
    const std::string reward = page.keepsake ? "Keepsake: " + std::string((*page.keepsake)->name) : "New title: " + std::string(page.title);
    return "Page complete: " + std::string(page.name) + "! " + reward;
}

std::string window_box_text(const daily::Outcome& out, ReportingPage reporter) {
    if (!out.window_box_hung) return "A window box is waiting in Decorate";
    if (reporter == ReportingPage::house) return "A window box hangs in the den! Tap it to plant seeds";
    return "A window box! Tap it to plant seeds";
}

std::string seed_text(const std::vector<std::string_view>& seeds, bool box) {
    std::string names;
    for (const std::string_view id : seeds) names += (names.empty() ? "" : ", ") + lower_first(daily::find_plant(id)->name);
    return (box ? "Seeds for the window box: " : "Something to plant soon: ") + names;
}

}  // namespace

std::vector<std::string> outcome_texts(const daily::Outcome& out, const Save& save, ReportingPage reporter) {
    const std::string name = fip_name(save.fip_look());
    const bool diary_tells = reporter == ReportingPage::opening_den;
    std::vector<std::string> texts;
    if (out.gotcha_years) {
        const std::string years = out.gotcha_years > 1 ? std::to_string(out.gotcha_years) + " years" : "One year";
        texts.push_back("It's " + name + "'s Gotcha Day! " + years + " together");
    } else if (out.first_opening) {
        texts.push_back(name + " has three little wishes today");
    }
    if (out.new_day && !diary_tells) texts.push_back("A new day: " + name + " has three new wishes");
    for (size_t i = 0; i < out.wishes.size(); i++)
        texts.push_back("Wish granted! +" + std::to_string(daily::WISH_BISCUITS) + " biscuits, +1 Bond");
    for (const int heart : out.hearts) texts.push_back(heart_text(heart, name));
    std::ranges::move(sticker_texts(out.stickers), std::back_inserter(texts));
    for (const std::string_view page : out.full_pages) texts.push_back(page_text(page));
    // The other keepsakes were named with the heart or the page that brought them.
    if (out.window_box_arrived) texts.push_back(window_box_text(out, reporter));
    if (std::ranges::count(out.keepsakes, ThingId("keep_calendar"))) texts.push_back("A Days-together calendar is in Decorate");
    if (!out.seeds.empty() && !out.window_box_arrived && !diary_tells)
        texts.push_back(seed_text(out.seeds, save.garden.has_window_box));
    return texts;
}

std::string treats_text(int treats) { return "+" + std::to_string(treats) + (treats == 1 ? " treat" : " treats"); }

}  // namespace tuft::kit
