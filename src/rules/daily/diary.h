// The Fip's diary. When the player comes back, a new page tells what happened while they were away.
#pragma once
#include <array>
#include <string>
#include <string_view>

#include "rules/daily/day.h"
#include "rules/daily/outcome.h"

namespace tuft::daily {

// Numbers of days together that earn a sticker and a line in the diary.
inline constexpr std::array<int, 8> DAY_MILESTONES = {3, 7, 14, 30, 50, 100, 200, 365};

// Writes a page about the time since `last_on_screen`, in Unix milliseconds. `out` holds what opening the den has
// brought so far, which the page may mention; stickers and seeds that come with the page are added to it.
const DiaryPage& write_diary_page(Save& save, Time time, double last_on_screen, Outcome& out);

// Returns the sentence for a line of DiaryPage::lines, such as "days:7", or an empty string for an unknown line.
std::string diary_text(std::string_view line, const Save& save);

}  // namespace tuft::daily
