// The Fip's wishes. Each day it has up to three, which the player can make come true with what they have.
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

inline constexpr int WISH_BISCUITS = 10;  // for each wish that comes true

// On a happy day, all wishes have come true. Each happy day brings a seed; these numbers of them also earn a sticker.
inline constexpr std::array<int, 3> HAPPY_MILESTONES = {1, 7, 30};

// ---- the wishes that there are ----

// The condition for granting a wish: either events, or a result in a mini-game.
struct WishGoal {
    // ---- events: `times` events of this type that meet all conditions below ----
    std::optional<Event::Type> event = {};
    int times = 1;
    uint16_t use_kinds = 0;  // for Type::use: the allowed kinds of use, as a set with a bit for each Use::Kind; 0: all
    bool directed = false;   // the player must have sent the Fip, as long as the den has a thing to send it to
    bool treat = false;      // the Fip must eat a treat
    bool new_bed = false;    // the Fip must not have slept there before

    // ---- mini-games ----
    std::string_view game = {};  // win a star in this game
    bool new_game = false;       // play any game for the first time
};

// Conditions for making a wish: the Fip only wishes for things that the player can do.
struct WishNeeds {
    std::optional<ThingId> thing = {};  // this thing, in the den
    bool something = false;             // any thing in the den that the goal allows
    bool treats = false;                // a treat
    bool plants = false;                // a plant in the window box
};

struct Wish {
    enum class Kind : uint8_t { care, play, den };

    std::string_view id;
    Kind kind;
    std::string_view text, hint;
    std::string_view icon;  // file in assets/icons/wish
    WishGoal goal;
    WishNeeds needs = {};
};
std::span<const Wish> all_wishes();
// Returns nullptr if there is no such wish.
const Wish* find_wish(std::string_view id);

// ---- today's wishes ----

struct WishState {
    std::string id;
    bool done = false;                // the wish came true
    int count = 0, count_needed = 1;  // events so far, and in total
    std::string text;
    std::string_view hint, icon;
};
std::vector<WishState> todays_wishes(const Save& save);
// Whether all of today's wishes have come true. False on a day without wishes.
bool all_wishes_granted(const Save& save);
// Whether today earns one of the stickers for happy days, if all wishes come true or have done so.
bool happy_day_has_sticker(const Save& save);

// Replaces one of today's wishes by another. Returns the new wish, or nullptr if that isn't possible: it works once a
// day, and only for a wish that hasn't come true.
const Wish* swap_wish(Save& save, Time time, std::string_view wish);

// ---- for the daily rules ----

// Returns all wishes whose needs are met.
std::vector<const Wish*> possible_wishes(const Save& save);
// Chooses the wishes of a new day: one of each kind if possible.
Wishes choose_wishes(const Save& save, Time time);
// Counts an event towards today's wishes, and grants those that it completes. `new_bed` says that the Fip used a thing
// on which it had never slept before.
void count_towards_wishes(Save& save, Time time, const Event& event, bool new_bed, Outcome& out);
// Grants the wishes that came true by results in mini-games.
void grant_game_wishes(Save& save, Time time, Outcome& out);

}  // namespace tuft::daily
