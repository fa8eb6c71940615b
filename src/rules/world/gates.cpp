#include "rules/world/gates.h"

#include "rules/den/catalogue.h"
#include "rules/den/shop.h"
#include "rules/game_table.h"
#include "rules/world/weather.h"

namespace tuft {
namespace {

using Via = GameAvailability::Via;

// Everything on which the gates depend at one game minute: the human's activity, the time of day, and the rain.
struct Moment {
    explicit Moment(int64_t game_minute, const Save& save)
        : human(planned_human_at_minute(game_minute, save)), minute(human.time.minute),
          rain(raining_at_minute(game_minute, save)) {}

    bool night() const { return human.time.time_of_day == TimeOfDay::night; }
    bool twilight() const {
        return human.time.time_of_day == TimeOfDay::dawn || human.time.time_of_day == TimeOfDay::dusk;
    }
    bool between(int from, int to) const { return from <= minute && minute < to; }
    bool hoovering() const { return human.activity == Activity::hoover || human.activity == Activity::bighoover; }

    HumanState human;
    int minute;  // minute of the day
    bool rain;
};

GameAvailability open_if(bool condition, std::string_view mode = {}) {
    return {.via = condition ? Via::gate : Via::closed, .mode = mode};
}

// The game is open while the human sits. While the human is busy at home, the Fip first has to call them by meowing.
GameAvailability sitting_human(const Moment& m) {
    if (!m.human.awake()) return {.via = Via::closed};
    return {.via = m.human.sitting() ? Via::gate : Via::meow};
}

// The game is open while the human is awake in the study, and types there. It is also open, in the mode "solo", while
// the human is out or asleep, and at night. At other times, the Fip first has to call the human by meowing.
GameAvailability laptop(const Moment& m) {
    if (m.human.awake() && m.human.room == "study") return {.via = Via::gate, .mode = "human"};
    if (!m.human.awake() || m.night()) return {.via = Via::gate, .mode = "solo"};
    return {.via = Via::meow, .mode = "human"};
}

GameAvailability cooking_human(const Moment& m) {
    const bool is_cooking = m.human.activity == Activity::cooking;
    return open_if(m.human.awake() && m.human.room == "kitchen", is_cooking ? "cooking" : "snack");
}

// The game is open while the Fip can ride the hoover in the lounge, because the human is out, or awake in another room.
GameAvailability human_out_of_lounge(const Moment& m) {
    const bool is_elsewhere = m.human.awake() && m.human.room != "lounge";
    return open_if(!m.human.home() || is_elsewhere, "rodeo");
}

struct Gate {
    std::string_view label;
    std::string_view opening_icon;  // icon that shows when a closed game will open
    GameAvailability (*state)(const Moment&);
};
constexpr Gate GATES[] = {
    {"any",              "",         [](const Moment&) { return GameAvailability{.via = Via::always}; }},
    {"human_seated",     "armchair", sitting_human},
    {"human_relaxing",   "armchair", sitting_human},
    {"human_home_awake", "home",     [](const Moment& m) { return open_if(m.human.awake()); }},
    {"human_asleep",     "moon",     [](const Moment& m) { return open_if(m.human.asleep()); }},
    {"human_to_bed",     "moon",     [](const Moment& m) { return open_if(m.human.asleep() || m.human.activity == Activity::bedtime); }},
    {"human_cooking",    "kitchen",  cooking_human},
    {"hoovering",        "hoover",   [](const Moment& m) { return open_if(m.hoovering(), "dodge"); }},
    {"human_away",       "sunrise",  human_out_of_lounge},
    {"human_wfh",        "study",    laptop},
    {"vazer_avuvs",      "moon",     [](const Moment& m) {
        return open_if(m.between(minute_at(5), minute_at(7)) || m.between(minute_at(18), minute_at(20)) ||
                       m.between(minute_at(1), minute_at(3)));
    }},
    {"daylight",         "sunrise",  [](const Moment& m) {
        return open_if(m.between(minute_at(5, 30), minute_at(19, 30)),
                       m.between(minute_at(7, 30), minute_at(17, 30)) ? "calm" : "rush");
    }},
    {"daytime",          "sun",      [](const Moment& m) { return open_if(m.between(minute_at(7), minute_at(18))); }},
    {"dusk",             "dusk",     [](const Moment& m) { return open_if(m.twilight()); }},
    {"night",            "moon",     [](const Moment& m) { return open_if(m.night() || m.human.in_bed()); }},
    {"raining",          "rain",     [](const Moment& m) { return open_if(m.rain); }},
};

constexpr bool is_gate(std::string_view label) {
    return std::ranges::find(GATES, label, &Gate::label) != std::end(GATES);
}
static_assert(std::ranges::all_of(GAMES, [](const GameInfo& game) {
    return game.modes.empty() ? is_gate(game.gate) : std::ranges::all_of(game.modes, is_gate, &GameMode::gate);
}), "the gate of every game or mode must be in GATES");

// Returns the mode of a game whose mode depends on the time of day. Returns an empty string for all other games.
std::string_view mode_by_time(std::string_view game, const Moment& m) {
    if (game == "drip") {
        const bool drips_fast =
            m.between(minute_at(6, 30), minute_at(8)) || m.between(minute_at(19), minute_at(19, 30));
        return drips_fast ? "fast" : "slow";
    }
    if (game == "flutter") return m.between(minute_at(6), minute_at(19)) ? "butterflies" : "moths";
    return {};
}

constexpr GameAvailability OPEN_BY_FEATHER_SPRING{.via = Via::den, .mode = "spring"};
bool is_opened_by_feather_spring(const GameInfo& game, const Save& save) {
    return game.opens_with_spring && owned_count(save.inventory, "feather_spring") > 0;
}

GameAvailability state_of(const Gate& gate, const Moment& m) {
    const GameAvailability state = gate.state(m);
    return state.open() ? state : GameAvailability{.opening_icon = gate.opening_icon};
}

// Returns the better of two states. An open game is better than a closed one, and best if the Fip needn't meow. If both
// are equally good, returns the first.
GameAvailability better_state(const GameAvailability& first, const GameAvailability& second) {
    if (!first.open()) {
        const std::string_view icon = first.opening_icon.empty() ? second.opening_icon : first.opening_icon;
        return {.via = second.via, .mode = second.mode, .opening_icon = icon};
    }
    const bool second_needs_no_meow = second.open() && second.via != Via::meow;
    return first.via == Via::meow && second_needs_no_meow ? second : first;
}

GameAvailability state_of(const GameInfo& game, const Moment& m, const Save& save) {
    const auto gate_state = [&](std::string_view label) {
        const Gate* gate = std::ranges::find(GATES, label, &Gate::label);
        return state_of(*gate, m);
    };
    GameAvailability state;
    if (game.modes.empty()) state = gate_state(game.gate);
    for (const GameMode& mode : game.modes) state = better_state(state, gate_state(mode.gate));

    if (!state.open()) return is_opened_by_feather_spring(game, save) ? OPEN_BY_FEATHER_SPRING : state;
    state.opening_icon = {};
    if (state.mode.empty()) state.mode = mode_by_time(game.id, m);
    return state;
}

}  // namespace

GameAvailability availability_at_minute(std::string_view id, int64_t minute, const Save& save) {
    const Moment m(minute, save);
    for (const GameInfo& game : GAMES) {
        const bool is_short_name = !id.empty() && id == game.short_name;
        if (id == game.id || is_short_name) return state_of(game, m, save);
    }
    for (const Gate& gate : GATES)
        if (id == gate.label) return state_of(gate, m);
    return {.unknown = true};
}

GameAvailability availability_at(std::string_view id, double now, const Save& save) {
    return availability_at_minute(id, game_minute(now, save), save);
}

GameAvailability availability_in_room(std::string_view id, std::string_view room, double now, const Save& save) {
    const GameAvailability state = availability_at(id, now, save);
    const bool is_open_without_human = state.open() && state.mode == "solo";
    const bool changes_when_human_comes = is_open_without_human || state.via == Via::meow;
    if (!changes_when_human_comes) return state;

    const bool has_human_come = is_meow_answered(save, now, room);
    if (has_human_come) {
        const std::string_view mode = is_open_without_human ? "human" : state.mode;
        return {.via = Via::meow, .mode = mode, .called = true};
    }
    if (is_open_without_human) return state;
    const GameInfo* game = find_game_info(id);
    if (game && is_opened_by_feather_spring(*game, save)) return OPEN_BY_FEATHER_SPRING;
    return {.via = Via::meow, .opening_icon = "armchair", .can_meow = true};
}

}  // namespace tuft
