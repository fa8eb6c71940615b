// Filling the sticker album. What there is to collect stands in rules/daily/album_tables.h.
#pragma once
#include <string_view>
#include <vector>

#include "rules/daily/day.h"
#include "rules/daily/outcome.h"
#include "rules/den/thing.h"
#include "rules/world/human_day.h"

namespace tuft::daily {

inline bool has_sticker(const Save& save, std::string_view id) { return save.album.seen.has(id); }
int sticker_count(const Save& save);
// The titles that the player can choose from, in the album's order.
std::vector<std::string_view> earned_titles(const Save& save);

struct PageProgress {
    int held = 0, total = 0;  // stickers held, and all of them
    bool is_full = false;
};
PageProgress page_progress(const Save& save, std::string_view page);

// Sticks a sticker in, and rewards the page that it fills. False where it was there already, or there is no such sticker.
bool add_sticker(Save& save, Time time, std::string_view id, Outcome& out);
// Rewards full pages that haven't been yet.
void reward_full_pages(Save& save, Outcome& out);
// Gives a keepsake, each once ever. False where it was given before.
bool give_keepsake(Save& save, ThingId keepsake, Outcome& out);

// The stickers of those who can be seen from the house just now, while the human is where `human` says.
std::vector<std::string_view> visitor_stickers(const HumanState& human, bool raining);
// The sticker for what the human is doing; empty where there is none.
std::string_view activity_sticker(Activity activity);

}  // namespace tuft::daily
