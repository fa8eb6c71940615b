// The Fip's diary: what happened while the player was away.
#pragma once
#include <array>
#include <string>
#include <string_view>

#include "rules/daily/day.h"
#include "rules/daily/outcome.h"

namespace tuft::daily {

// Days together that are worth a sticker and a line in the diary.
inline constexpr std::array<int, 8> DAY_MILESTONES = {3, 7, 14, 30, 50, 100, 200, 365};

// The sentence of a page's line, such as "days:7"; empty for one that isn't known.
std::string diary_text(std::string_view line, const Save& save);

// Writes a page about the time since `last`, with what the opening has brought so far. The stickers and the seed that it tells of go to `out`.
const DiaryPage& write_diary_page(Save& save, Time time, double last, Outcome& out);

}  // namespace tuft::daily
