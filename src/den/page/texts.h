// Texts of the den's page that depend on the save.
#pragma once
#include <string>

#include "rules/save.h"

namespace tuft {

// Returns the message that a room, given by its id, has been added to the den.
std::string new_room_text(std::string_view room);

// Returns the text below a photo that was taken on this day.
std::string photo_caption(const Save& save, Date day);

}  // namespace tuft
