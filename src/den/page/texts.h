// What the den tells the player, in words.
#pragma once
#include <string>

#include "rules/save.h"

namespace tuft {

std::string new_room_text(std::string_view room);

// What stands below a photo of this day.
std::string photo_caption(const Save& save, Date day);

}  // namespace tuft
