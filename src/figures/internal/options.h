#pragma once
#include "rules/fip_options.h"

namespace tuft {

// Returns the options with their defaults in place of infinite numbers and NaN, which a game's division by zero can
// produce.
FipOptions with_valid_numbers(FipOptions options);

}  // namespace tuft
