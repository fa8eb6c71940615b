// The friendship between the player and the Fip. Cuddles, granted wishes, won levels and other good moments earn
// points. The points never go down, and fill twelve hearts one after another. Each heart brings a reward.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "rules/daily/day.h"
#include "rules/daily/outcome.h"
#include "rules/den/catalogue.h"

namespace tuft::daily {

// The reward for a heart: a trick that the Fip learns, or a keepsake for the den.
struct Perk {
    int points;                       // total number of points at which this heart is full
    std::string_view trick;           // id of the trick; empty if the reward is a keepsake
    std::optional<ThingId> keepsake;
    std::string_view name, description;
};
inline constexpr std::array<Perk, 12> PERKS = {{
    {2,   "tail_chase",  {},                     "Tail chase",             "Sometimes chases its own tail"},
    {5,   "pose_cheese", {},                     "Photo pose: say cheese", "Looks right at the camera in photo mode"},
    {9,   "slow_blink",  {},                     "Slow blink from afar",   "Now and then gives you a slow blink from across the room: cat for \"I love you\""},
    {14,  "sunbeam",     {},                     "Ruzedor basking",        "Finds the sunbeam and stretches out in it"},
    {20,  "pose_roll",   {},                     "Photo pose: roll over",  "Shows its tummy for the camera in photo mode"},
    {27,  "",            ThingId("keep_photo"),  "Framed photo",           "A photo of the two of you, for the wall"},
    {36,  "bunny_kicks", {},                     "Bunny kicks",            "Grabs a toy and kicks it with its back legs"},
    {47,  "greeting",    {},                     "Hello brrrt",            "Greets you when you open the den"},
    {60,  "big_leap",    {},                     "Big leap",               "One big leap to the top of the cat tree"},
    {76,  "",            ThingId("keep_jumper"), "Your old jumper",        "Your human's old jumper, as a bed"},
    {95,  "zoomies",     {},                     "Zoomies",                "Stares at nothing, then zooms off"},
    {118, "sprawl",      {},                     "Belly-up sprawl",        "Flops over for a belly-up nap"},
}};

// Returns the ids of all tricks that the Fip has learnt.
std::vector<std::string> known_tricks(const Save& save);

struct BondInfo {
    int hearts = 0;                // number of full hearts
    double points = 0;             // number of points over all hearts
    double next_heart_points = 0;  // number of points that are already in the next heart
    double next_heart_cost = 0;    // number of points that fill the next heart; 0 if all hearts are full
    double next_heart_fill = 0;    // how full the next heart is, 0 to 1; 1 if all hearts are full
    int max_hearts = int(PERKS.size());
};
BondInfo bond_info(const Save& save);

// Returns how many hearts are full with this number of points.
int hearts_for(double points);
// Adds points. For each heart that becomes full, gives the player that heart's reward and sticker. Not every heart has
// a sticker.
void add_bond_points(Save& save, Time time, int points, Outcome& out);

}  // namespace tuft::daily
