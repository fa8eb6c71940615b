// A note in which the human writes about the next day, held on the fridge by a magnet. The player can read it in the
// den and in the house.
#pragma once
#include <memory>
#include <vector>

#include "rules/daily/fridge.h"
#include "ui/layout.h"

namespace tuft::kit {

std::unique_ptr<Control> fridge_note(const std::vector<daily::FridgeLine>& lines);

}  // namespace tuft::kit
