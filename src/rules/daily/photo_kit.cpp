/*
 * Turns three constant tables into lists for photo mode. Each row names a condition, which
 * is_earned() checks against the save's hearts, tricks, stickers or album pages whenever
 * photo_kit() is called, so what has been earned is never stored here. Items that aren't earned
 * stay in the lists, with their hints.
 */
#include "rules/daily/photo_kit.h"

#include <span>

#include "rules/daily/album.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/bond.h"

namespace tuft::daily {
namespace {

// How the player earns an item. `what` and `count` are fields of Item.
enum class Condition : uint8_t {
    none,         // every player has the item
    hearts,       // `count` hearts of friendship are full
    trick,        // the Fip knows the trick `what`
    sticker,      // the album has the sticker `what`
    any_sticker,  // the album has a sticker whose id begins with `what`
    page,         // the album page `what` has `count` stickers
};
using enum Condition;

// `condition` decides how `what` and `count` are read, and a condition that doesn't use one of
// them ignores it. A row with just an id and a name keeps the condition `none`, so everyone has
// it.
struct Item {
    std::string_view id, name, hint = {};
    Condition condition = none;
    std::string_view what = {};
    int count = 0;
};

// The hint is only text, so it has to be kept in step with the condition by hand. "gold", for
// example, speaks of six hearts but is checked by the sticker "heart_6", not by the number of
// hearts.
constexpr Item FRAMES[] = {
    {"plain",   "Instant photo"},
    {"hearts",  "Hearts",        "Fill two Bond hearts",             hearts, "", 2},
    {"bunting", "Bunting",       "3 days together",                  sticker, "days_3"},
    {"garden",  "Flowers",       "Grow a flower in the window box",  page, "garden", 1},
    {"stars",   "Gold stars",    "One happy cat (all three wishes)", sticker, "happy_1"},
    {"clouds",  "Sleepy clouds", "Three den nap spots",              page, "naps", 3},
    {"birds",   "Birdsong",      "Three birds and bugs stickers",    page, "birds", 3},
    {"gold",    "Best friends",  "Six Bond hearts",                  sticker, "heart_6"},
};

constexpr Item POSES[] = {
    {"sit",     "Sit"},
    {"loaf",    "Loaf"},
    {"sleep",   "Sleepy"},
    {"stretch", "Stretch"},
    {"front",   "Say cheese", "A Bond heart (the 2nd)", trick, "pose_cheese"},
    {"roll",    "Roll over",  "A Bond heart (the 5th)", trick, "pose_roll"},
};

constexpr Item STAMPS[] = {
    {"heart",  "Heart"},
    {"paw",    "Paw"},
    {"star",   "Star"},
    {"fish",   "Fish",   "A treat flavour sticker",      any_sticker, "treat_"},
    {"flower", "Flower", "A flower from the window box", any_sticker, "f_"},
    {"bird",   "Bird",   "A bird at the window",         any_sticker, "b_"},
    {"zzz",    "Zzz",    "Any nap spot",                 any_sticker, "nap_"},
    {"sock",   "Sock",   "Give your human a sock",       sticker, "g_sock"},
};

bool has_any_sticker(const Save& save, std::string_view prefix) {
    // Goes through the album's own list and asks for each matching sticker whether the save has
    // it. For "treat_", one sticker of any flavour is enough.
    return std::ranges::any_of(album_stickers(), [&](const Sticker& sticker) {
        return sticker.id.starts_with(prefix) && has_sticker(save, sticker.id);
    });
}

bool is_earned(const Item& item, const Save& save) {
    switch (item.condition) {
        case none: return true;
        case hearts: return save.bond.hearts >= item.count;
        case trick: return std::ranges::count(known_tricks(save), item.what) > 0;
        case sticker: return has_sticker(save, item.what);
        case any_sticker: return has_any_sticker(save, item.what);
        // Any stickers of the page count: "clouds" is earned with three from "naps", whichever
        // they are.
        case page: return page_progress(save, item.what).held >= item.count;
    }
    // Only reached if the condition is none of the enumerators, since each case above returns.
    return false;
}

// Keeps the order of the table. The views in the entries point to the constant tables, so they
// stay valid after the call.
std::vector<PhotoKitEntry> entries(std::span<const Item> items, const Save& save) {
    std::vector<PhotoKitEntry> list;
    for (const Item& item : items)
        list.push_back({.id = item.id, .name = item.name, .is_earned = is_earned(item, save), .hint = item.hint});
    return list;
}

}  // namespace

PhotoKit photo_kit(const Save& save) {
    return {.frames = entries(FRAMES, save), .poses = entries(POSES, save), .stamps = entries(STAMPS, save)};
}

}  // namespace tuft::daily
