// The Fip's three needs. They sink slowly in real time, whether the game runs or not, and rise with care.
#pragma once
#include <array>
#include <string>
#include <string_view>

#include "rules/save.h"

namespace tuft {

inline constexpr double CARE_FLOOR = 40;         // no need sinks below it
inline constexpr double NEED_LOSS_PER_HOUR = 6;  // points an hour

struct NeedInfo {
    Need need;
    std::string_view key, name;
};
inline constexpr std::array<NeedInfo, 3> CARE_NEEDS = {{{Need::food, "food", "Tummy"}, {Need::play, "play", "Play"}, {Need::love, "love", "Cuddles"}}};

// Brings the needs up to now and answers the hours since the last time.
double update_needs(Save& save, double now);
// Raises a need and answers by how much it really rose.
double raise_need(Save& save, Need need, double amount);

double average_need(const Care& care);
Need lowest_need(const Care& care);  // the first of them where several are equal
// What the den says about the Fip's mood, or its welcome after more than a day.
std::string mood_text(const Save& save, double away_hours = 0);
// One biscuit more for each thing that a very happy Fip knocks down in Zovuz Edazo.
int purr_bonus(const Save& save);

}  // namespace tuft
