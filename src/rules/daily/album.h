// The rules for filling the sticker album. album_tables.h lists the stickers and pages themselves.
#pragma once
#include <string_view>
#include <vector>

#include "rules/daily/day.h"
#include "rules/daily/outcome.h"
#include "rules/den/thing.h"
#include "rules/world/human_day.h"

namespace tuft::daily {

// ---- what the album holds ----

inline bool has_sticker(const Save& save, std::string_view id) { return save.album.stickers.has(id); }
int sticker_count(const Save& save);

struct PageProgress {
    int held = 0;          // number of stickers that the player has
    int total = 0;         // number of all stickers on the page
    bool is_full = false;  // whether the page is full and has brought its reward
};
// Returns the progress of a page, or zeros if there is no such page.
PageProgress page_progress(const Save& save, std::string_view page);

// Returns the titles that the player got for full pages, in the order of the album. The player can choose one of them.
std::vector<std::string_view> earned_titles(const Save& save);

// ---- adding to it ----

// Adds a sticker to the album. If that fills a page, also gives the page's reward. Returns false if the album has the
// sticker already, or if there is no such sticker.
bool add_sticker(Save& save, Time time, std::string_view id, Outcome& out);
// Gives the rewards of all full pages that haven't been rewarded yet.
void reward_full_pages(Save& save, Outcome& out);
// Gives the player a keepsake for the den. Returns false if the player got it before, as each is given only once.
bool give_keepsake(Save& save, ThingId keepsake, Outcome& out);

// ---- stickers for visitors and the human ----

// Returns the ids of the stickers for the visitors who come at the time `human.time`, such as "v_hedgehog" at night.
std::vector<std::string_view> visitor_stickers(const HumanState& human, bool raining);
// Returns the id of the sticker for an activity of the human, or an empty string if it has none.
std::string_view activity_sticker(Activity activity);

}  // namespace tuft::daily
