// Presents for the human that the Fip can find in the house, and the places there where it can nap.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

#include "rules/daily/event.h"
#include "rules/den/catalogue.h"
#include "rules/save.h"

namespace tuft::daily {

// ---- presents ----

// The present that can be found in the house now. It is replaced by a new one every three game hours.
struct HousePresent {
    int64_t slot = 0;         // number of the three-hour period, counted from midnight of day 0
    Present item = Present::sock;
    double place_choice = 0;  // random number from 0 to 1, by which the house chooses the present's place
};
// Returns the present at the time `now`, in Unix milliseconds. Returns nullopt if the Fip has already given the human
// the present of this period.
std::optional<HousePresent> present_at(const Save& save, double now);

struct PresentInfo {
    std::string_view id;
    std::array<std::string_view, 3> lines;  // possible replies of the human; the house chooses one
};
// Indexed by Present.
inline constexpr auto PRESENTS = std::to_array<PresentInfo>({
    {"sock",  {"My sock! I've been looking everywhere for that.", "A sock. Just the one. Thank you?", "Oh! Still warm. Lovely."}},
    {"mouse", {"Eek! Oh, it's the toy one. Phew!", "A mouse! For me? You shouldn't have.", "Squeak squeak! Good hunting!"}},
    {"leaf",  {"A leaf! How very autumnal.", "Did you bring the garden in? Thank you!", "It's beautiful. I'll keep it forever (on the fridge)."}},
});
static_assert(PRESENTS.size() == size_t(Present::count), "every Present needs a row in PRESENTS");

// ---- places to nap ----

// A place in the house where the Fip can nap. Its sticker has the id "nap_" + id, and a name and a hint that describe
// the place.
struct NapSpot {
    std::string_view id;
    std::string_view room;                // type of the room; empty if any room will do
    std::string_view furniture;           // type of the furniture on which the Fip naps
    std::optional<ThingId> unlocked_bed;  // a bed that the shop sells after the Fip has napped here
    bool only_by_day = false;
};
inline constexpr std::array<NapSpot, 9> NAP_SPOTS = {{
    {"h_sofa",       "lounge",  "sofa",       ThingId("bed_pouffe")},
    {"h_woolbasket", "lounge",  "woolbasket", {}},
    {"h_bed",        "bedroom", "bed",        ThingId("bed_cave")},
    {"h_box",        "hall",    "box",        {}},
    {"h_table",      "kitchen", "table",      {}},
    {"h_sill",       "",        "window",     {}, true},
    {"h_chaise",     "sunroom", "chaise",     {}},
    {"h_keyboard",   "study",   "desk",       {}},
    {"h_laundry",    "laundry", "basket",     ThingId("bed_laundry")},
}};

}  // namespace tuft::daily
