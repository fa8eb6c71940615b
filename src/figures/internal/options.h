#pragma once
#include "rules/fip_options.h"

namespace tuft {

// Returns the options with all infinite numbers and NaNs replaced by defaults. A game's division by zero can produce
// such numbers.
FipOptions with_valid_numbers(FipOptions options);

}  // namespace tuft
