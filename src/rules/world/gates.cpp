#include "rules/world/gates.h"

#include "rules/den/catalogue.h"
#include "rules/den/shop.h"
#include "rules/game_table.h"
#include "rules/world/weather.h"

namespace tuft {
namespace {

using Via = GateState::Via;

// What the gates look at.
struct Moment {
    explicit Moment(int64_t g, const Save& save) : human(planned_human_at_minute(g, save)), minute(human.time.minute), rain(raining_at_minute(g, save)) {}
    bool night() const { return human.time.time_of_day == TimeOfDay::night; }
    bool twilight() const {
        return human.time.time_of_day == TimeOfDay::dawn || human.time.time_of_day == TimeOfDay::dusk;
    }
    bool between(int from, int to) const { return from <= minute && minute < to; }

    HumanState human;
    int minute;
    bool rain;
};

GateState when(bool open, std::string_view mode = {}) { return {open ? Via::gate : Via::closed, mode}; }

GateState near_human(const Moment& m) {
    if (m.human.sitting() && m.human.awake()) return {Via::gate};
    return {m.human.awake() ? Via::meow : Via::closed};
}

// The laptop is never closed: the human types, or the Fip has it to itself.
GateState at_the_desk(const Moment& m) {
    if (m.human.awake() && m.human.room == "study") return {Via::gate, "human"};
    if (!m.human.awake() || m.night()) return {Via::gate, "solo"};
    return {Via::meow, "human"};
}

struct Gate {
    std::string_view label;
    std::string_view hint;
    GateState (*state)(const Moment&);
};
constexpr Gate GATES[] = {
    {"any",              "",         [](const Moment&) { return GateState{Via::always}; }},
    {"human_seated",     "armchair", near_human},
    {"human_relaxing",   "armchair", near_human},
    {"human_home_awake", "home",     [](const Moment& m) { return when(m.human.awake()); }},
    {"human_asleep",     "moon",     [](const Moment& m) { return when(m.human.asleep()); }},
    {"human_to_bed",     "moon",     [](const Moment& m) { return when(m.human.asleep() || m.human.activity == Activity::bedtime); }},
    {"human_cooking",    "kitchen",  [](const Moment& m) { return when(m.human.awake() && m.human.room == "kitchen",
                                                                       m.human.activity == Activity::cooking ? "cooking" : "snack"); }},
    {"hoovering",        "hoover",   [](const Moment& m) { return when(m.human.activity == Activity::hoover ||
                                                                       m.human.activity == Activity::bighoover, "dodge"); }},
    {"human_away",       "sunrise",  [](const Moment& m) { return when(!m.human.home() || (m.human.awake() && m.human.room != "lounge"), "rodeo"); }},
    {"human_wfh",        "study",    at_the_desk},
    {"vazer_avuvs",      "moon",     [](const Moment& m) { return when(m.between(300, 420) || m.between(1080, 1200) || m.between(60, 180)); }},
    {"daylight",         "sunrise",  [](const Moment& m) { return when(m.between(330, 1170), m.between(450, 1050) ? "calm" : "rush"); }},
    {"daytime",          "sun",      [](const Moment& m) { return when(m.between(420, 1080)); }},
    {"dusk",             "dusk",     [](const Moment& m) { return when(m.twilight()); }},
    {"night",            "moon",     [](const Moment& m) { return when(m.night() || m.human.in_bed()); }},
    {"raining",          "rain",     [](const Moment& m) { return when(m.rain); }},
};

constexpr bool is_gate(std::string_view label) { return std::ranges::find(GATES, label, &Gate::label) != std::end(GATES); }
static_assert(std::ranges::all_of(GAMES, [](const GameInfo& game) {
    return game.modes.empty() ? is_gate(game.gate) : std::ranges::all_of(game.modes, is_gate, &GameMode::gate);
}), "each game has its gate");

// The mode that a game takes from the time of day when its gate names none.
std::string_view own_mode(std::string_view game, const Moment& m) {
    if (game == "drip") return m.between(390, 480) || m.between(1140, 1170) ? "fast" : "slow";
    if (game == "flutter") return m.between(360, 1140) ? "butterflies" : "moths";
    return {};
}

constexpr GateState SPRING{Via::den, "spring"};
bool has_spring(const GameInfo& game, const Save& save) { return game.den_toy && owned_count(save.inventory, "feather_spring") > 0; }

GateState state_of(const Gate& gate, const Moment& m) {
    const GateState state = gate.state(m);
    return state.open() ? state : GateState{.hint = gate.hint};
}

GateState state_of(const GameInfo& game, const Moment& m, const Save& save) {
    GateState best;
    const auto ask = [&](std::string_view label) {
        const GateState state = state_of(*std::ranges::find(GATES, label, &Gate::label), m);
        if (!best.open()) best = {state.via, state.mode, best.hint.empty() ? state.hint : best.hint};
        else if (best.via == Via::meow && state.open() && state.via != Via::meow) best = state;
    };
    if (game.modes.empty()) ask(game.gate);
    for (const GameMode& mode : game.modes) ask(mode.gate);
    if (!best.open()) return has_spring(game, save) ? SPRING : best;
    best.hint = {};
    if (best.mode.empty()) best.mode = own_mode(game.id, m);
    return best;
}

}  // namespace

GateState gate_at_minute(std::string_view id, int64_t minute, const Save& save) {
    const Moment m(minute, save);
    for (const GameInfo& game : GAMES)
        if (id == game.id || (id == game.alias && !id.empty())) return state_of(game, m, save);
    for (const Gate& gate : GATES)
        if (id == gate.label) return state_of(gate, m);
    return {.unknown = true};
}

GateState gate_at(std::string_view id, double now, const Save& save) { return gate_at_minute(id, game_minute(now, save), save); }

GateState gate_in_room(std::string_view id, std::string_view room, double now, const Save& save) {
    GateState g = gate_at(id, now, save);
    const bool alone = g.open() && g.mode == "solo";
    if (!alone && g.via != Via::meow) return g;
    if (is_meow_answered(save, now, room)) return {Via::meow, alone ? "human" : g.mode, {}, true};
    if (alone) return g;
    if (const GameInfo* game = find_game_info(id); game && has_spring(*game, save)) return SPRING;
    return {.via = Via::meow, .hint = "armchair", .can_meow = true};
}

}  // namespace tuft
