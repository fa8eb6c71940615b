// The Fip's wishes. It has up to three a day, and only makes wishes that the player is able to grant.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/daily/day.h"
#include "rules/daily/event.h"
#include "rules/daily/outcome.h"
#include "rules/den/thing.h"

namespace tuft::daily {

inline constexpr int WISH_BISCUITS = 10;  // the player gets this number for each wish that comes true

// A day is happy if all of its wishes have come true. The player gets a seed for each happy day, and a sticker when the
// number of happy days reaches one of these values.
inline constexpr std::array<int, 3> HAPPY_MILESTONES = {1, 7, 30};

// ---- all wishes ----

// The condition for granting a wish: either certain events, or a result in a mini-game.
struct WishGoal {
    // ---- events: `times` events of this type that meet all conditions below ----
    std::optional<Event::Type> event = {};
    int times = 1;
    uint16_t use_kinds = 0;  // for Type::use: the allowed kinds of use, as a bit for each Use::Kind; 0 allows all
    bool directed = false;   // whether the player must have sent the Fip, unless no suitable thing is left
    bool treat = false;      // whether the Fip must eat a treat
    bool new_bed = false;    // whether the Fip must sleep in a bed where it has never slept before

    // ---- mini-games ----
    std::string_view game = {};  // id of the game in which the player must win a star
    bool new_game = false;       // whether the player must play a game for the first time
};

// What the player needs for granting a wish. While any of this is missing, the Fip doesn't make the wish.
struct WishNeeds {
    std::optional<ThingId> thing = {};  // a thing that has to be in the den
    bool suitable_thing = false;        // the den has to have a thing that the goal allows
    bool treats = false;                // the player has to have at least one treat
    bool plants = false;                // the window box has to have at least one plant
};

struct Wish {
    enum class Kind : uint8_t { care, play, den };

    std::string_view id;
    Kind kind;
    std::string_view text, hint;
    std::string_view icon;  // name of a file in assets/icons/wish
    WishGoal goal;
    WishNeeds needs = {};
};
std::span<const Wish> all_wishes();
// Returns nullptr if there is no such wish.
const Wish* find_wish(std::string_view id);

// ---- today's wishes ----

struct WishState {
    std::string id;
    bool done = false;     // whether the wish came true
    int count = 0;         // number of events that have counted towards the wish so far
    int count_needed = 1;  // number of events after which the wish comes true
    std::string text;
    std::string_view hint, icon;
};
std::vector<WishState> todays_wishes(const Save& save);
// Returns whether all of today's wishes have come true. Returns false on a day without wishes.
bool all_wishes_granted(const Save& save);
// Returns whether the player gets a sticker for today once all wishes have come true: see HAPPY_MILESTONES.
bool happy_day_has_sticker(const Save& save);

// Replaces one of today's wishes with another. Returns the new wish, or nullptr if that isn't possible: the player can
// do it once a day, and only for a wish that hasn't come true.
const Wish* swap_wish(Save& save, Time time, std::string_view wish);

// ---- for the daily rules ----

// Returns all wishes that the player is able to grant.
std::vector<const Wish*> possible_wishes(const Save& save);
// Chooses the wishes of a new day: one of each kind if possible.
Wishes choose_wishes(const Save& save, Time time);
// Counts an event towards today's wishes, and grants those that are complete. `new_bed` says whether the Fip used a
// thing on which it had never slept before.
void count_towards_wishes(Save& save, Time time, const Event& event, bool new_bed, Outcome& out);
// Grants the wishes for which the player has reached the result in a mini-game.
void grant_game_wishes(Save& save, Time time, Outcome& out);

}  // namespace tuft::daily
