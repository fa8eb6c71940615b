// The toys that the player's stars unlock.
#pragma once
#include <array>
#include <memory>
#include <string_view>

#include "ui/layout.h"

namespace tuft::kit {

struct Toy {
    std::string_view name;
    int stars_needed;
    std::string_view icon;
};
inline constexpr std::array<Toy, 4> TOYS = {{
    {"Crinkle Ball", 3, "toy_ball"},
    {"Feather Wand", 7, "toy_wand"},
    {"Golden Mouse", 12, "toy_mouse"},
    {"Cardboard Throne", 18, "toy_throne"},
}};

// A grid called "toys": those still locked are grey, with the stars they need.
std::unique_ptr<Grid> toy_box(double stars);

}  // namespace tuft::kit
