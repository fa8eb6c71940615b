// What the den tells the player, in words.
#pragma once
#include <string>
#include <vector>

#include "rules/daily/outcome.h"
#include "rules/save.h"

namespace tuft {

// What a step of the daily layer has brought, one text after another. `opening`: the den has just come on screen, where the diary tells
// of the new day and its seeds. `box_up`: the window box, if it has come, hangs on a wall.
std::vector<std::string> day_words(const daily::Outcome& out, const Save& save, bool opening = false, bool box_up = true);

// The first words when the den was opened; none on most days.
std::string opening_words(const daily::Outcome& out, const Save& save);

std::string new_room_words(std::string_view room);

// What stands below a photo of this day.
std::string photo_caption(const Save& save, Date day);

}  // namespace tuft
