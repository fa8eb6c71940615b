// What the Fip does in the house: presents for the human, and places to nap.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

#include "rules/daily/event.h"
#include "rules/den/catalogue.h"
#include "rules/save.h"

namespace tuft::daily {

// A present lies somewhere in the house until it was given, or the next one takes its place after three game hours.
struct HousePresent {
    int64_t slot = 0;
    Present item = Present::sock;
    double place_choice = 0;  // 0 to 1: decides where it lies
};
std::optional<HousePresent> present_at(const Save& save, double now);

struct PresentInfo {
    std::string_view id;
    std::array<std::string_view, 3> lines;  // what the human may say to it
};
// By Present.
inline constexpr auto PRESENTS = std::to_array<PresentInfo>({
    {"sock",  {"My sock! I've been looking everywhere for that.", "A sock. Just the one. Thank you?", "Oh! Still warm. Lovely."}},
    {"mouse", {"Eek! Oh, it's the toy one. Phew!", "A mouse! For me? You shouldn't have.", "Squeak squeak! Good hunting!"}},
    {"leaf",  {"A leaf! How very autumnal.", "Did you bring the garden in? Thank you!", "It's beautiful. I'll keep it forever (on the fridge)."}},
});
static_assert(PRESENTS.size() == size_t(Present::count), "each present has its id and the human's words");

// Its name and hint are those of its sticker, "nap_" and the id.
struct NapSpot {
    std::string_view id;
    std::string_view room;                // a room type of the house; any room when empty
    std::string_view furniture;           // the kind that the Fip naps on
    std::optional<ThingId> unlocked_bed;  // that the shop sells once the Fip has napped here
    bool only_by_day = false;             // only while the sun shines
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
