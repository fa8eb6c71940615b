// A log of the latest outcomes of the daily rules. Only programs that drive the game read it.
#pragma once
#include "base/json.h"
#include "base/recent_entries.h"
#include "rules/daily/outcome.h"

namespace tuft::kit {

using DayLog = RecentEntries<daily::Outcome, 80>;
Json log_json(const DayLog& log);

}  // namespace tuft::kit
