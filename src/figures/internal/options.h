#pragma once
#include "rules/fip_options.h"

namespace tuft {

// Numbers that are none, as a game's division by zero makes them, count as the option's default.
FipOptions with_valid_numbers(FipOptions o);

}  // namespace tuft
