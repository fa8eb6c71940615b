#include "rules/daily/photo_kit.h"

#include <span>

#include "rules/daily/album.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/bond.h"

namespace tuft::daily {
namespace {

// What an item takes.
enum class By : uint8_t {
    nothing,
    hearts,       // so many bond hearts
    trick,        // the Fip knows it
    sticker,      // the album holds it
    any_sticker,  // the album holds one whose id begins so
    page,         // so many stickers on the page
};
using enum By;

struct Item {
    std::string_view id, name, hint = {};
    By by = nothing;
    std::string_view what = {};
    int n = 0;
};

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

bool earned(const Item& item, const Save& save) {
    switch (item.by) {
        case nothing: return true;
        case hearts: return save.bond.hearts >= item.n;
        case trick: return std::ranges::count(known_tricks(save), item.what) > 0;
        case sticker: return has_sticker(save, item.what);
        case any_sticker:
            return std::ranges::any_of(album_stickers(), [&](const Sticker& s) { return s.id.starts_with(item.what) && has_sticker(save, s.id); });
        case page: return page_progress(save, item.what).held >= item.n;
    }
    return false;
}

std::vector<PhotoKitEntry> entries(std::span<const Item> items, const Save& save) {
    std::vector<PhotoKitEntry> list;
    for (const Item& item : items) list.push_back({item.id, item.name, earned(item, save), item.hint});
    return list;
}

}  // namespace

PhotoKit photo_kit(const Save& save) { return {entries(FRAMES, save), entries(POSES, save), entries(STAMPS, save)}; }

}  // namespace tuft::daily
