// A log of what recently happened in the game's day: granted wishes, new stickers and so on. Only programs that drive
// the game read it.
#pragma once
#include "base/json.h"
#include "base/recent_entries.h"
#include "rules/daily/outcome.h"

namespace tuft::kit {

using DayLog = RecentEntries<daily::Outcome, 80>;
Json log_json(const DayLog& log);

}  // namespace tuft::kit
