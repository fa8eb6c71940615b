// The human's note about the next day, which hangs on the fridge under a magnet. The den
// shows it on the way out, and the house at the fridge.
#pragma once
#include <memory>
#include <vector>

#include "rules/daily/fridge.h"
#include "ui/layout.h"

namespace tuft::kit {

std::unique_ptr<Control> fridge_note(const std::vector<daily::FridgeLine>& lines);

}  // namespace tuft::kit
