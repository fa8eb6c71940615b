// Texts that the den's page puts together.
#pragma once
#include <string>

#include "rules/save.h"

namespace tuft {

// Returns the message for the player that a room has been added to the den. `room` is the room's id.
std::string new_room_text(std::string_view room);

// Returns the caption of a photo that is taken on this day.
std::string photo_caption(const Save& save, Date day);

}  // namespace tuft
