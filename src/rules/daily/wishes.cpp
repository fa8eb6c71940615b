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

uint16_t use_kinds_of(ThingId thing) { return thing->use ? uint16_t(1u << int(thing->use->kind)) : uint16_t(0); }

// The player sends the Fip to something in the den, and it does one of these things there.
template <class... Kind>
constexpr WishGoal sent_to(Kind... kind) {
    return {.event = use, .use_kinds = uint16_t((... | (1u << int(kind)))), .directed = true};
}
constexpr WishGoal NEW_BED = [] {
    WishGoal goal = sent_to(sleep);
    goal.new_bed = true;
    return goal;
}();

constexpr Wish WISHES[] = {
    // id, kind, text, hint, icon, what makes it come true, what has to be there
    {"cuddle",              care, "A cuddle",                      "Care, then Cuddle",                         "heart",  {.event = cuddle}},
    {"feed",                care, "Something tasty from the bowl", "Care, then Feed (or tap the bowl)",         "bowl",   sent_to(eat), {.thing = ThingId("bowl_food")}},
    {"treat",               care, "A fishy treat",                 "Care, then Treat",                          "fish",   {.event = use, .treat = true}, {.thing = ThingId("bowl_food"), .treats = true}},
    {"wand",                care, "Wand time",                     "Care, then Wand",                           "wand",   {.event = wand}},
    {"pats",                care, "Three chin scratches",          "Tap your Fip",                              "paw",    {.event = pat, .times = 3}},
    {"star_drip",           play, "A star in Diri",                "In the kitchen, in the house",              "star",   {.game = "drip"}},
    {"star_toes",           play, "A star in Rezu!",               "In the bedroom, when your human is asleep", "star",   {.game = "toes"}},
    {"star_devuvar_adevad", play, "A star in Devuvar Adevad",      "In the lounge, or the feather spring",      "star",   {.game = "devuvar_adevad"}},
    {"try_game",            play, "Try a game you haven't played", "Look round the house",                      "game",   {.new_game = true}},
    {"toy",                 play, "Bat a toy about",               "Tap a toy in the den",                      "yarn",   sent_to(bat, scratch), {.something = true}},
    {"nap",                 den,  "A nap in a bed",                "Tap a bed",                                 "bed",    sent_to(sleep), {.something = true}},
    {"nap_new",             den,  "Nap somewhere new",             "Tap a bed it hasn't slept in",              "bed",    NEW_BED, {.something = true}},
    {"move",                den,  "Move something round",          "Decorate",                                  "move",   {.event = move}},
    {"window",              den,  "Watch the birds",               "Tap the window",                            "window", {.event = birds}, {.thing = ThingId("window")}},
    {"box",                 den,  "Hide in a box",                 "Tap the box",                               "box",    sent_to(hide), {.something = true}},
    {"perch",               den,  "Up the cat tree",               "Tap the cat tree",                          "tree",   sent_to(perch), {.something = true}},
    {"house",               den,  "A wander round the house",      "House",                                     "house",  {.event = house}},
    {"water",               den,  "Water the windowsill garden",   "Tap the window box",                        "can",    {.event = water}, {.plants = true}},
};

constexpr uint32_t DRAW = 1813, SWAP = 1449;  // the purposes of the draws
constexpr size_t A_DAY = 3;

int starred(const Save& save, std::string_view game) {
    const GameProgress* progress = save.games.find(game);
    return progress ? progress->starred : 0;
}

// Zovuz Edazo keeps no plays, but each level that was played to its end, with a star or without.
int plays(const Save& save, std::string_view game) {
    if (game == "zovuz_edazo") return !save.stars.empty();
    const GameProgress* progress = save.games.find(game);
    return progress ? progress->plays : 0;
}

WishBase games_now(const Save& save) {
    WishBase base;
    for (const std::string_view game : all_game_ids()) {
        base.starred_plays.append(std::string(game), starred(save, game));
        base.plays.append(std::string(game), plays(save, game));
    }
    base.shelf_plays = plays(save, "zovuz_edazo");
    return base;
}

bool new_bed(const Save& save, ThingId thing) { return !has_sticker(save, "nap_" + std::string(thing.text())); }

// Whether anything in the den is good for such a wish.
bool any_in_den(const Save& save, const WishGoal& goal) {
    const auto suits = [&](const DenItem& item) {
        return (use_kinds_of(item.id) & goal.use_kinds) && (!goal.new_bed || new_bed(save, item.id));
    };
    return std::ranges::any_of(save.den.rooms, [&](const DenRoom& room) { return std::ranges::any_of(room.items, suits); });
}

bool possible(const Wish& wish, const Save& save) {
    const WishGoal& goal = wish.goal;
    const WishNeeds& needs = wish.needs;
    if (goal.new_game && std::ranges::none_of(all_game_ids(), [&](std::string_view game) { return plays(save, game) == 0; })) return false;
    if (needs.thing && placed_count(save.den, *needs.thing) == 0) return false;
    if (needs.something && !any_in_den(save, goal)) return false;
    if (needs.treats && save.inventory.treats < 1) return false;
    return !needs.plants || std::ranges::any_of(save.garden.pots, [](const auto& pot) { return pot.has_value(); });
}

bool counts(const Save& save, const WishGoal& goal, const Event& event, bool new_bed) {
    if (goal.event != event.type || (goal.treat && !event.treat) || (goal.new_bed && !new_bed)) return false;
    if (goal.use_kinds && !(event.id && use_kinds_of(*event.id) & goal.use_kinds)) return false;
    // What the Fip does by itself counts only when the player can't send it any more: it has taken the last new bed.
    return event.directed || !goal.directed || !any_in_den(save, goal);
}

bool contains(const std::vector<std::string>& ids, std::string_view id) { return std::ranges::find(ids, id) != ids.end(); }

// Without those that are among `taken`, and of one kind where one is given.
std::vector<const Wish*> others(const std::vector<const Wish*>& wishes, const std::vector<std::string>& taken, std::optional<Wish::Kind> kind = {}) {
    std::vector<const Wish*> rest;
    std::ranges::copy_if(wishes, std::back_inserter(rest), [&](const Wish* w) { return (!kind || w->kind == *kind) && !contains(taken, w->id); });
    return rest;
}

void grant(Save& save, Time time, const Wish& wish, Outcome& out) {
    if (contains(save.wishes.done, wish.id)) return;
    save.wishes.done.emplace_back(wish.id);
    out.wishes.push_back(wish.id);
    save.biscuits += WISH_BISCUITS;
    out.biscuits += WISH_BISCUITS;
    add_bond_points(save, time, 1, out);

    if (!all_wishes_granted(save) || save.wishes.happy) return;
    save.wishes.happy = out.became_happy_day = true;
    save.days.happy++;
    for (int days : HAPPY_MILESTONES)
        if (save.days.happy >= days) add_sticker(save, time, "happy_" + std::to_string(days), out);
    give_seed(save, out);
}

// Today's wishes that haven't come true.
std::vector<const Wish*> open_wishes(const Save& save) {
    std::vector<const Wish*> open;
    for (const std::string& id : save.wishes.ids)
        if (const Wish* wish = find_wish(id); wish && !contains(save.wishes.done, id)) open.push_back(wish);
    return open;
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
        WishState state{.id = id, .done = contains(save.wishes.done, id), .count = save.wishes.progress.get(id), .text = id, .hint = {}, .icon = "star"};
        if (const Wish* wish = find_wish(id)) state.count_needed = wish->goal.times, state.text = wish->text, state.hint = wish->hint, state.icon = wish->icon;
        states.push_back(std::move(state));
    }
    return states;
}

bool all_wishes_granted(const Save& save) {
    const Wishes& today = save.wishes;
    return !today.ids.empty() && std::ranges::all_of(today.ids, [&](const std::string& id) { return contains(today.done, id); });
}

bool happy_day_has_sticker(const Save& save) {
    const int day = save.days.happy + (save.wishes.happy ? 0 : 1);
    return std::ranges::find(HAPPY_MILESTONES, day) != HAPPY_MILESTONES.end();
}

const Wish* swap_wish(Save& save, Time time, std::string_view id) {
    Wishes& today = save.wishes;
    const auto place = std::ranges::find(today.ids, id);
    if (place == today.ids.end() || today.swapped || contains(today.done, id)) return nullptr;

    const auto all = possible_wishes(save);
    const Wish* old = find_wish(id);  // nothing for one that only a newer version knows
    auto pool = old ? others(all, today.ids, old->kind) : others(all, today.ids);
    if (pool.empty()) pool = others(all, today.ids);
    if (pool.empty()) return nullptr;
    Mulberry32 draw = seeded_random(save, day_of(time).day, SWAP);
    const Wish* wish = choose_item(draw, pool);
    *place = wish->id;
    today.swapped = true;
    today.progress.erase(id);
    if (!wish->goal.event) today.base = games_now(save);  // what was won before doesn't count
    return wish;
}

std::vector<const Wish*> possible_wishes(const Save& save) {
    std::vector<const Wish*> wishes;
    for (const Wish& wish : WISHES)
        if (possible(wish, save)) wishes.push_back(&wish);
    return wishes;
}

Wishes choose_wishes(const Save& save, Time time) {
    Wishes today;
    today.day = day_of(time);
    today.base = games_now(save);
    Mulberry32 draw = seeded_random(save, today.day->day, DRAW);
    const auto all = possible_wishes(save);
    const auto wish_for = [&](const std::vector<const Wish*>& pool) {
        if (!pool.empty()) today.ids.emplace_back(choose_item(draw, pool)->id);
        return !pool.empty();
    };
    for (Wish::Kind kind : {care, play, den}) wish_for(others(all, today.ids, kind));
    while (today.ids.size() < A_DAY && wish_for(others(all, today.ids))) {}
    return today;
}

void count_towards_wishes(Save& save, Time time, const Event& event, bool new_bed, Outcome& out) {
    for (const Wish* wish : open_wishes(save))
        if (counts(save, wish->goal, event, new_bed) && ++save.wishes.progress[wish->id] >= wish->goal.times) grant(save, time, *wish, out);
}

void grant_game_wishes(Save& save, Time time, Outcome& out) {
    if (!save.wishes.base) save.wishes.base = games_now(save);
    const WishBase base = *save.wishes.base;
    const auto tried = [&](std::string_view game) {
        const int before = game == "zovuz_edazo" ? base.shelf_plays : base.plays.get(game);
        return before == 0 && plays(save, game) > 0;
    };
    for (const Wish* wish : open_wishes(save)) {
        const std::string_view game = wish->goal.game;
        const bool won = !game.empty() && starred(save, game) > base.starred_plays.get(game);
        if (won || (wish->goal.new_game && std::ranges::any_of(all_game_ids(), tried))) grant(save, time, *wish, out);
    }
}

}  // namespace tuft::daily
