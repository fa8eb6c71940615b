// What a second game says while one is open: two on one save would write over each other's evening.
#pragma once
#include <string>

namespace tuft {

// Says so in a window of its own, until the player has read it.
void tell_open_already(const std::string& save);

}  // namespace tuft
