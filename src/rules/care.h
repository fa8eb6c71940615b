// The Fip's three needs, in points. They drop slowly in real time, even while the game is closed, and rise when the
// player looks after the Fip.
#pragma once
#include <array>
#include <string>
#include <string_view>

#include "rules/save.h"

namespace tuft {

inline constexpr double CARE_FLOOR = 40;         // no need drops below this value; the highest is 100
inline constexpr double NEED_LOSS_PER_HOUR = 6;  // points

struct NeedInfo {
    Need need;
    std::string_view key, name;
};
inline constexpr std::array<NeedInfo, 3> CARE_NEEDS = {{
    {Need::food, "food", "Tummy"},
    {Need::play, "play", "Play"},
    {Need::love, "love", "Cuddles"},
}};

// Lowers the needs for the time since the last call. Returns that time in hours.
double update_needs(Save& save, double now);
// Raises a need by `amount` points, up to 100. Returns the number of points that were actually added.
double raise_need(Save& save, Need need, double amount);

double average_need(const Care& care);
// Returns the need with the lowest value. If several are equal, returns the first of them in CARE_NEEDS.
Need lowest_need(const Care& care);

// Returns a sentence about the Fip's mood, or a welcome if the player was away for more than a day.
std::string mood_text(const Save& save, double away_hours = 0);
// Returns how many extra biscuits the player gets for each thing knocked down in the mini-game "zovuz_edazo": 1 while
// the Fip is very happy, otherwise 0.
int purr_bonus(const Save& save);

}  // namespace tuft
