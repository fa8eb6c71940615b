// Checks whether a thing, a room, a wallpaper or a floor of the den is unlocked, and describes what the player has to
// do for it.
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

// Returns how many stars the player has that count towards a rule: the stars in the rule's game, or those in all games.
double counted_stars(const Unlock& rule, const Save& save);

// Returns a text for the player, such as "6★ + Den explorer", "3★ in Diri", "Nap: Warm laundry" or "Bond heart 3".
// Returns an empty string for Unlock::By::start and Unlock::By::keepsake.
std::string unlock_label(const Unlock& rule);

}  // namespace tuft
