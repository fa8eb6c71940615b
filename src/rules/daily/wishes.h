// The Fip's wishes: up to three a day that the player can make come true with what there is.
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
inline constexpr std::array<int, 3> HAPPY_MILESTONES = {1, 7, 30};  // happy days that are worth a sticker; each brings a seed

// What makes a wish come true: events of the den, or a result in a mini-game.
struct WishGoal {
    std::optional<Event::Type> event = {};
    int times = 1;
    uint16_t use_kinds = 0;      // for `use`: what the Fip may do there, a set of Use::Kind; 0 is anything
    bool directed = false;       // only when the player sent it, as long as that can be done
    bool treat = false;          // only with a treat
    bool new_bed = false;        // only where it hasn't slept yet
    std::string_view game = {};  // a star in this game
    bool new_game = false;       // a first go at any game
};

// What has to be there before something is wished for.
struct WishNeeds {
    std::optional<ThingId> thing = {};  // in the den
    bool something = false;             // anything in the den that the goal allows
    bool treats = false;
    bool plants = false;
};

struct Wish {
    enum class Kind : uint8_t { care, play, den };

    std::string_view id;
    Kind kind;
    std::string_view text, hint;
    std::string_view icon;  // a drawing in assets/icons/wish
    WishGoal goal;
    WishNeeds needs = {};
};
std::span<const Wish> all_wishes();
const Wish* find_wish(std::string_view id);

struct WishState {
    std::string id;
    bool done = false;
    int count = 0, count_needed = 1;  // events so far, and needed
    std::string text;
    std::string_view hint, icon;
};
// Today's wishes, in their order.
std::vector<WishState> todays_wishes(const Save& save);
bool all_wishes_granted(const Save& save);  // never on a day without wishes
// Whether today is worth a sticker once all of them have come true, or was.
bool happy_day_has_sticker(const Save& save);

// Once a day the player can have an open wish replaced. Answers the new one, or nothing where that can't be.
const Wish* swap_wish(Save& save, Time time, std::string_view wish);

// All that could be wished for now.
std::vector<const Wish*> possible_wishes(const Save& save);
Wishes choose_wishes(const Save& save, Time time);
// Counts an event towards today's wishes. new_bed: the Fip has slept there for the first time.
void count_towards_wishes(Save& save, Time time, const Event& event, bool new_bed, Outcome& out);
// Grants the wishes that results in the mini-games have made come true.
void grant_game_wishes(Save& save, Time time, Outcome& out);

}  // namespace tuft::daily
