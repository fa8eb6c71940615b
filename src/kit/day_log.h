// A log of what the player's days have brought. Only the outside driver reads it.
#pragma once
#include "base/json.h"
#include "base/last.h"
#include "rules/daily/outcome.h"

namespace tuft::kit {

using DayLog = Last<daily::Outcome, 80>;
Json log_json(const DayLog& log);

}  // namespace tuft::kit
