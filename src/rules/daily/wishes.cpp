#include "rules/daily/wishes.h"

#include "rules/daily/album.h"
#include "rules/daily/bond.h"
#include "rules/daily/garden.h"
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/game_info.h"

namespace tuft::daily {
namespace {

using enum Wish::Kind;
using enum Event::Type;
using enum Use::Kind;

// ---- the table of wishes

// Returns the kind of use that a thing has, as a bit for WishGoal::use_kinds. Returns 0 if the thing has no use.
uint16_t use_kinds_of(ThingId thing) { return thing->use ? uint16_t(1u << int(thing->use->kind)) : uint16_t(0); }

// Returns a goal that is reached when the player sends the Fip to a thing for one of these uses.
template <class... Kind>
constexpr WishGoal sent_to(Kind... kinds) {
    return {.event = use, .use_kinds = uint16_t((... | (1u << int(kinds)))), .directed = true};
}
constexpr WishGoal SENT_TO_NEW_BED = [] {
    WishGoal goal = sent_to(sleep);
    goal.new_bed = true;
    return goal;
}();

constexpr Wish WISHES[] = {
    // id, kind, text, hint, icon, goal, needs
    {"cuddle",              care, "A cuddle",                      "Care, then Cuddle",                         "heart",  {.event = cuddle}},
    {"feed",                care, "Something tasty from the bowl", "Care, then Feed (or tap the bowl)",         "bowl",   sent_to(eat), {.thing = ThingId("bowl_food")}},
    {"treat",               care, "A fishy treat",                 "Care, then Treat",                          "fish",   {.event = use, .treat = true}, {.thing = ThingId("bowl_food"), .treats = true}},
    {"wand",                care, "Wand time",                     "Care, then Wand",                           "wand",   {.event = wand}},
    {"pats",                care, "Three chin scratches",          "Tap your Fip",                              "paw",    {.event = pat, .times = 3}},
    {"star_drip",           play, "A star in Diri",                "In the kitchen, in the house",              "star",   {.game = "drip"}},
    {"star_toes",           play, "A star in Rezu!",               "In the bedroom, when your human is asleep", "star",   {.game = "toes"}},
    {"star_devuvar_adevad", play, "A star in Devuvar Adevad",      "In the lounge, or the feather spring",      "star",   {.game = "devuvar_adevad"}},
    {"try_game",            play, "Try a game you haven't played", "Look round the house",                      "game",   {.new_game = true}},
    {"toy",                 play, "Bat a toy about",               "Tap a toy in the den",                      "yarn",   sent_to(bat, scratch), {.suitable_thing = true}},
    {"nap",                 den,  "A nap in a bed",                "Tap a bed",                                 "bed",    sent_to(sleep), {.suitable_thing = true}},
    {"nap_new",             den,  "Nap somewhere new",             "Tap a bed it hasn't slept in",              "bed",    SENT_TO_NEW_BED, {.suitable_thing = true}},
    {"move",                den,  "Move something round",          "Decorate",                                  "move",   {.event = move}},
    {"window",              den,  "Watch the birds",               "Tap the window",                            "window", {.event = birds}, {.thing = ThingId("window")}},
    {"box",                 den,  "Hide in a box",                 "Tap the box",                               "box",    sent_to(hide), {.suitable_thing = true}},
    {"perch",               den,  "Up the cat tree",               "Tap the cat tree",                          "tree",   sent_to(perch), {.suitable_thing = true}},
    {"house",               den,  "A wander round the house",      "House",                                     "house",  {.event = house}},
    {"water",               den,  "Water the windowsill garden",   "Tap the window box",                        "can",    {.event = water}, {.plants = true}},
};

constexpr uint32_t NEW_WISHES_PURPOSE = 1813, SWAP_PURPOSE = 1449;  // purposes for seeded_random()
constexpr size_t WISHES_A_DAY = 3;

// ---- results in mini-games

int starred_plays(const Save& save, std::string_view game) {
    const GameProgress* progress = save.games.find(game);
    return progress ? progress->starred_plays : 0;
}

// Returns how often a game was played. For the mini-game "zovuz_edazo", returns 1 if the player has finished any of its
// levels, because the save doesn't count its plays.
int play_count(const Save& save, std::string_view game) {
    if (game == "zovuz_edazo") return save.stars.empty() ? 0 : 1;
    const GameProgress* progress = save.games.find(game);
    return progress ? progress->plays : 0;
}

bool has_unplayed_game(const Save& save) {
    return std::ranges::any_of(all_game_ids(), [&](std::string_view game) { return play_count(save, game) == 0; });
}

// Returns how often each game has been played until now, so that wishes only count later plays.
WishBase current_plays(const Save& save) {
    WishBase base;
    for (const std::string_view game : all_game_ids()) {
        base.starred_plays.append(std::string(game), starred_plays(save, game));
        base.plays.append(std::string(game), play_count(save, game));
    }
    base.shelf_plays = play_count(save, "zovuz_edazo");
    return base;
}

// ---- which wishes are possible

bool is_new_bed(const Save& save, ThingId thing) { return !has_sticker(save, "nap_" + std::string(thing.text())); }

// Returns whether the den has a thing that the goal allows.
bool has_suitable_thing(const Save& save, const WishGoal& goal) {
    const auto is_suitable = [&](const DenItem& item) {
        return (use_kinds_of(item.id) & goal.use_kinds) && (!goal.new_bed || is_new_bed(save, item.id));
    };
    for (const DenRoom& room : save.den.rooms)
        if (std::ranges::any_of(room.items, is_suitable)) return true;
    return false;
}

bool has_plant(const Save& save) {
    return std::ranges::any_of(save.garden.pots, [](const auto& pot) { return pot.has_value(); });
}

bool is_possible(const Wish& wish, const Save& save) {
    const WishGoal& goal = wish.goal;
    const WishNeeds& needs = wish.needs;
    if (goal.new_game && !has_unplayed_game(save)) return false;
    if (needs.thing && placed_count(save.den, *needs.thing) == 0) return false;
    if (needs.suitable_thing && !has_suitable_thing(save, goal)) return false;
    if (needs.treats && save.inventory.treats < 1) return false;
    if (needs.plants && !has_plant(save)) return false;
    return true;
}

// ---- today's wishes

bool contains(const std::vector<std::string>& ids, std::string_view id) {
    return std::ranges::find(ids, id) != ids.end();
}

// Returns the wishes that aren't in `excluded`. If `kind` is given, returns only wishes of that kind.
std::vector<const Wish*> without(const std::vector<const Wish*>& wishes, const std::vector<std::string>& excluded,
                                 std::optional<Wish::Kind> kind = {}) {
    std::vector<const Wish*> rest;
    for (const Wish* wish : wishes)
        if ((!kind || wish->kind == *kind) && !contains(excluded, wish->id)) rest.push_back(wish);
    return rest;
}

// Returns today's wishes that haven't come true yet. Leaves out wishes that only a newer version of the game knows.
std::vector<const Wish*> open_wishes(const Save& save) {
    std::vector<const Wish*> open;
    for (const std::string& id : save.wishes.ids) {
        const Wish* wish = find_wish(id);
        if (wish && !contains(save.wishes.done, id)) open.push_back(wish);
    }
    return open;
}

void celebrate_happy_day(Save& save, Time time, Outcome& out) {
    save.wishes.celebrated = true;
    out.became_happy_day = true;
    save.days.happy_days++;
    for (int milestone : HAPPY_MILESTONES)
        if (save.days.happy_days >= milestone) add_sticker(save, time, "happy_" + std::to_string(milestone), out);
    give_seed(save, out);
}

void grant(Save& save, Time time, const Wish& wish, Outcome& out) {
    if (contains(save.wishes.done, wish.id)) return;
    save.wishes.done.emplace_back(wish.id);
    out.wishes.push_back(wish.id);
    save.biscuits += WISH_BISCUITS;
    out.biscuits += WISH_BISCUITS;
    add_bond_points(save, time, 1, out);
    if (all_wishes_granted(save) && !save.wishes.celebrated) celebrate_happy_day(save, time, out);
}

bool meets_goal(const Save& save, const WishGoal& goal, const Event& event, bool new_bed) {
    if (goal.event != event.type) return false;
    if (goal.treat && !event.treat) return false;
    if (goal.new_bed && !new_bed) return false;
    if (goal.use_kinds) {
        const bool is_allowed = event.id && (use_kinds_of(*event.id) & goal.use_kinds);
        if (!is_allowed) return false;
    }
    if (!goal.directed || event.directed) return true;
    // The Fip went to the thing by itself. That only counts if the den has no thing left to which the player could send
    // it: the Fip has just tried the last new bed.
    return !has_suitable_thing(save, goal);
}

}  // namespace

std::span<const Wish> all_wishes() { return WISHES; }

const Wish* find_wish(std::string_view id) {
    const auto* found = std::ranges::find(WISHES, id, &Wish::id);
    return found == std::end(WISHES) ? nullptr : found;
}

std::vector<WishState> todays_wishes(const Save& save) {
    std::vector<WishState> states;
    for (const std::string& id : save.wishes.ids) {
        WishState state;
        state.id = id;
        state.done = contains(save.wishes.done, id);
        state.count = save.wishes.progress.get(id);
        if (const Wish* wish = find_wish(id)) {
            state.count_needed = wish->goal.times;
            state.text = wish->text;
            state.hint = wish->hint;
            state.icon = wish->icon;
        } else {  // a newer version of the game made this wish
            state.text = id;
            state.icon = "star";
        }
        states.push_back(std::move(state));
    }
    return states;
}

bool all_wishes_granted(const Save& save) {
    const Wishes& today = save.wishes;
    const auto is_done = [&](const std::string& id) { return contains(today.done, id); };
    return !today.ids.empty() && std::ranges::all_of(today.ids, is_done);
}

bool happy_day_has_sticker(const Save& save) {
    const int happy_days = save.days.happy_days + (save.wishes.celebrated ? 0 : 1);  // including today
    return std::ranges::find(HAPPY_MILESTONES, happy_days) != HAPPY_MILESTONES.end();
}

const Wish* swap_wish(Save& save, Time time, std::string_view id) {
    Wishes& today = save.wishes;
    const auto place = std::ranges::find(today.ids, id);
    if (place == today.ids.end() || today.swapped || contains(today.done, id)) return nullptr;

    // Choose another wish of the same kind, or any other if there is none.
    const std::vector<const Wish*> possible = possible_wishes(save);
    std::vector<const Wish*> choices;
    if (const Wish* old = find_wish(id)) choices = without(possible, today.ids, old->kind);
    if (choices.empty()) choices = without(possible, today.ids);
    if (choices.empty()) return nullptr;

    Mulberry32 random = seeded_random(save, day_of(time).day, SWAP_PURPOSE);
    const Wish* wish = choose_item(random, choices);
    *place = wish->id;
    today.swapped = true;
    today.progress.erase(id);
    const bool is_game_wish = !wish->goal.event;
    if (is_game_wish) today.base = current_plays(save);  // only games that end from now on count
    return wish;
}

std::vector<const Wish*> possible_wishes(const Save& save) {
    std::vector<const Wish*> wishes;
    for (const Wish& wish : WISHES)
        if (is_possible(wish, save)) wishes.push_back(&wish);
    return wishes;
}

Wishes choose_wishes(const Save& save, Time time) {
    Wishes today;
    today.day = day_of(time);
    today.base = current_plays(save);
    Mulberry32 random = seeded_random(save, today.day->day, NEW_WISHES_PURPOSE);
    const std::vector<const Wish*> possible = possible_wishes(save);
    for (Wish::Kind kind : {care, play, den}) {
        const auto choices = without(possible, today.ids, kind);
        if (!choices.empty()) today.ids.emplace_back(choose_item(random, choices)->id);
    }
    // If there was no wish of some kind, choose one of any other kind instead.
    while (today.ids.size() < WISHES_A_DAY) {
        const auto choices = without(possible, today.ids);
        if (choices.empty()) break;
        today.ids.emplace_back(choose_item(random, choices)->id);
    }
    return today;
}

void count_towards_wishes(Save& save, Time time, const Event& event, bool new_bed, Outcome& out) {
    for (const Wish* wish : open_wishes(save)) {
        if (!meets_goal(save, wish->goal, event, new_bed)) continue;
        int& count = save.wishes.progress[wish->id];
        count++;
        if (count >= wish->goal.times) grant(save, time, *wish, out);
    }
}

void grant_game_wishes(Save& save, Time time, Outcome& out) {
    if (!save.wishes.base) save.wishes.base = current_plays(save);
    const WishBase base = *save.wishes.base;
    const auto is_newly_played = [&](std::string_view game) {
        const int plays_before = game == "zovuz_edazo" ? base.shelf_plays : base.plays.get(game);
        return plays_before == 0 && play_count(save, game) > 0;
    };
    for (const Wish* wish : open_wishes(save)) {
        const std::string_view game = wish->goal.game;
        const bool has_won_star = !game.empty() && starred_plays(save, game) > base.starred_plays.get(game);
        const bool has_tried_game = wish->goal.new_game && std::ranges::any_of(all_game_ids(), is_newly_played);
        if (has_won_star || has_tried_game) grant(save, time, *wish, out);
    }
}

}  // namespace tuft::daily
