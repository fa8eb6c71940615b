// What it takes to earn a thing, a room, a wallpaper or a floor of the den, and whether the player has.
#pragma once
#include <array>
#include <string>
#include <string_view>

#include "rules/den/thing.h"
#include "rules/save.h"

namespace tuft {

struct Achievement {
    std::string_view id, name, desc;
};
inline constexpr std::array<Achievement, 1> DEN_ACHIEVEMENTS = {{
    {"explorer", "Den explorer", "Your Fip tried 3 different things in the den"},
}};

bool is_unlocked(const Unlock& rule, const Save& save);

// The stars that count for a rule: those of its game, or all.
double counted_stars(const Unlock& rule, const Save& save);

// What the player reads: "6★ + Den explorer", "3★ in Diri", "Nap: Warm laundry", "Bond heart 3"; nothing for what is there from the start.
std::string unlock_label(const Unlock& rule);

}  // namespace tuft
