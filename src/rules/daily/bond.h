// Friendship between the player and the Fip: points that never go down, and twelve hearts that they fill.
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

// What a heart brings: a trick that the Fip learns, or a keepsake.
struct Perk {
    int points;  // the points that fill the heart
    std::string_view trick;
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

// The tricks that the Fip knows.
std::vector<std::string> known_tricks(const Save& save);

struct BondInfo {
    int hearts = 0;                                     // that the points fill
    double points = 0;
    double next_heart_points = 0, next_heart_cost = 0;  // points towards the next heart, and what it takes; need is 0 when all are full
    double next_heart_fill = 0;                         // of the next heart; 1 when all are full
    int max_hearts = int(PERKS.size());
};
BondInfo bond_info(const Save& save);

int hearts_for(double points);
// Adds points, fills the hearts that they reach and hands out what those bring.
void add_bond_points(Save& save, Time time, int points, Outcome& out);

}  // namespace tuft::daily
