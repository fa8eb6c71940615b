// Everything that the player has earned in one call of the daily rules, for the page to show. The save already contains
// it.
#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "rules/daily/event.h"
#include "rules/save.h"

namespace tuft::daily {

struct Outcome {
    // ---- rewards ----
    std::vector<std::string_view> wishes = {};      // ids of the wishes that came true: see find_wish()
    int biscuits = 0;
    int bond_points = 0;
    std::vector<int> hearts = {};                   // hearts that are now full, 1 to 12: see PERKS
    std::vector<std::string_view> stickers = {};    // ids of new stickers: see find_sticker()
    std::vector<std::string_view> full_pages = {};  // ids of album pages that are now full: see find_album_page()
    std::vector<ThingId> keepsakes = {};
    std::vector<std::string_view> seeds = {};       // ids of plants: see find_plant()
    bool became_happy_day = false;                  // whether the last of the day's wishes came true

    // ---- a new day ----
    bool new_day = false;             // whether this is the first visit on a new day
    int day_count = 0;                // number of days on which the player has visited the Fip; 0 unless `new_day`
    int gotcha_years = 0;             // years since the player and the Fip first met, on an anniversary; otherwise 0
    bool window_box_arrived = false;  // whether the player got the window box
    bool window_box_hung = false;     // whether the window box is already in place, because a wall had room for it

    // ---- details of the event that was reported ----
    std::string_view treat_flavour = {};  // the treat that the Fip ate, such as "tuna"
    std::string_view bird = {};           // the bird that came to the window, such as "robin"
    std::optional<Present> present = {};  // the present that the Fip gave the human

    // ---- only from open_den() ----
    bool first_opening = false;                // whether the den was opened for the first time ever
    std::optional<DiaryPage> diary_page = {};  // the new page of the diary, if there is one
};

}  // namespace tuft::daily
