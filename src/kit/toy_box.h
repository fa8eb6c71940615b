// The toys that the player unlocks by collecting stars.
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

// Makes a grid with the id "toys", which shows all toys. `stars` is the number of stars that the player has. A toy that
// needs more stars is locked: it is grey, and shows the number of stars that it needs instead of its name.
std::unique_ptr<Grid> toy_box(double stars);

}  // namespace tuft::kit
