// The human's note about the next day, which is held to the fridge by a magnet. It appears
// when the player leaves the den, and at the fridge in the house.
#pragma once
#include <memory>
#include <vector>

#include "rules/daily/fridge.h"
#include "ui/layout.h"

namespace tuft::kit {

std::unique_ptr<Control> fridge_note(const std::vector<daily::FridgeLine>& lines);

}  // namespace tuft::kit
