// Filling the sticker album. The stickers and pages themselves are listed in album_tables.h.
#pragma once
#include <string_view>
#include <vector>

#include "rules/daily/day.h"
#include "rules/daily/outcome.h"
#include "rules/den/thing.h"
#include "rules/world/human_day.h"

namespace tuft::daily {

// ---- what the album holds ----

inline bool has_sticker(const Save& save, std::string_view id) { return save.album.seen.has(id); }
int sticker_count(const Save& save);

struct PageProgress {
    int held = 0;          // stickers that the player has
    int total = 0;         // stickers that the page has room for
    bool is_full = false;  // the page is complete and was rewarded
};
// Returns zeros if there is no such page.
PageProgress page_progress(const Save& save, std::string_view page);

// Returns the titles that full pages have brought, in the album's order. The player can choose one of them.
std::vector<std::string_view> earned_titles(const Save& save);

// ---- adding to it ----

// Adds a sticker and, if that fills its page, the page's reward. Returns false if the album has the sticker already, or
// there is no such sticker.
bool add_sticker(Save& save, Time time, std::string_view id, Outcome& out);
// Gives the rewards of all full pages that haven't brought theirs yet.
void reward_full_pages(Save& save, Outcome& out);
// Gives the player a keepsake for the den. Returns false if they were given it before: each comes only once.
bool give_keepsake(Save& save, ThingId keepsake, Outcome& out);

// ---- stickers for visitors and the human ----

// Returns the stickers of the visitors at the time `human.time`, such as "v_hedgehog".
std::vector<std::string_view> visitor_stickers(const HumanState& human, bool raining);
// Returns the sticker for something that the human does, or an empty string if it has none.
std::string_view activity_sticker(Activity activity);

}  // namespace tuft::daily
