// The Fip's diary. When the player comes back after a while, a new page says what happened meanwhile.
#pragma once
#include <array>
#include <string>
#include <string_view>

#include "rules/daily/day.h"
#include "rules/daily/outcome.h"

namespace tuft::daily {

// The player gets a sticker for visiting the Fip on 3 days, another one for 7 days, and so on. If the diary gets a new
// page on such a day, the page mentions the number of days.
inline constexpr std::array<int, 8> DAY_MILESTONES = {3, 7, 14, 30, 50, 100, 200, 365};

// Writes a page about the time since `last_on_screen`, in Unix milliseconds. `out` already lists what the player earned
// by opening the den, so that the page can mention it. The function also gives the player the stickers and seeds that
// the page mentions, and adds them to `out`.
const DiaryPage& write_diary_page(Save& save, Time time, double last_on_screen, Outcome& out);

// Returns the text of an entry in DiaryPage::lines, such as "days:7". Returns an empty string for an unknown entry.
std::string diary_text(std::string_view line, const Save& save);

}  // namespace tuft::daily
