// All that a step of the daily layer has brought the player, for pages to tell. The save has it already.
#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "rules/daily/event.h"
#include "rules/save.h"

namespace tuft::daily {

struct Outcome {
    std::vector<std::string_view> wishes = {};  // granted: see find_wish()
    int biscuits = 0;
    int bond_points = 0;                            // points
    std::vector<int> hearts = {};                   // filled, 1 to 12: see PERKS
    std::vector<std::string_view> stickers = {};    // new in the album: see find_sticker()
    std::vector<std::string_view> full_pages = {};  // album pages that are complete now: see find_album_page()
    std::vector<ThingId> keepsakes = {};
    std::vector<std::string_view> seeds = {};  // see find_plant()
    bool became_happy_day = false;             // the last of the day's wishes came true
    bool new_day = false;                      // a new day was counted,
    int day_count = 0;                         // and with it there are so many
    int gotcha_years = 0;                      // it's Gotcha Day: years together
    bool window_box_arrived = false;           // the window box has arrived,
    bool window_box_hung = false;              // and there was a wall for it
    std::string_view treat_flavour = {};       // of the treat that was eaten: "tuna"
    std::string_view bird = {};                // that came to the window: "robin"
    std::optional<Present> present = {};       // that was given

    // Only when the den was opened
    bool first_opening = false;                // for the first time ever
    std::optional<DiaryPage> diary_page = {};  // just written
};

}  // namespace tuft::daily
