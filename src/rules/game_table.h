// One row for each mini-game. Only those tables include it that have a row for each game, too: a missing one doesn't compile.
#pragma once
#include <algorithm>
#include <functional>
#include <iterator>

#include "rules/game_info.h"

namespace tuft {

inline constexpr GameMode ZORADA_MODES[] = {
    {"dodge", "Roderu Ridir", "The noisy machine is out! Hop out of its way.", "hoovering"},
    {"rodeo", "Divovo Dorar", "Your human is out. Ride the robot hoover!",     "human_away"},
};

// In the order of the wishes and the fridge note: a new one goes to the end.
inline constexpr GameInfo GAMES[] = {
    // id                name                blurb                                                           gate                alias      modes, den_toy, passes_gate_mode, alone
    {"zovuz_edazo",      "Zovuz Edazo",      "Knock things off the shelves while your human isn't looking.", "human_seated",     "shelf"},
    {"drip",             "Diri",             "Catch the drips from the kitchen tap.",                        "any"},
    {"toes",             "Rezu!",            "Pounce on the wiggly toes under the duvet.",                   "human_asleep"},
    {"devuvar_adevad",   "Devuvar Adevad",   "Your human waves the feather wand. Catch it!",                 "human_seated",     "feather", {}, true, false,
     {"spring", "The feather bounces on its spring. Catch it!"}},
    {"vazer_avuv",       "Vazer Avuv",       "Something squeaks behind the skirting.",                       "vazer_avuvs",      "mice"},
    {"bedtime_biscuits", "Vorarez Izazezez", "Knead the duvet into a perfect nest.",                         "human_to_bed",     "kneading"},
    {"deradodo_vadavod", "Deradodo Vadavod", "Up and down the stairs at top speed.",                         "night",            "zoomies"},
    {"yarn_tangle",      "Daru Zadede",      "Untangle the yarn by dragging the knots.",                     "any",              "yarn"},
    {"sneak",            "Zuvod",            "Something smells good on the counter…",                        "human_cooking"},
    {"sunbeam",          "Ruzedor",          "Follow the warm patch round the floor.",                       "daytime"},
    {"rizeziva_viz",     "Rizeziva Viz",     "Your human is typing. Help them.",                             "human_wfh",        "keyboard", {}, false, true,
     {"solo", "Nobody at the keyboard. All yours."}},
    {"standoff",         "Deroruza",         "The cat next door is on the fence.",                           "dusk"},
    {"vezazavo_vedu",    "Vezazavo Vedu",    "Which drop will win the race down the glass?",                 "raining",          "raindrop"},
    {"chatter",          "Radodud",          "Birds at the window. Ek-ek-ek!",                               "daylight"},
    {"diz_ize",          "Diz Ize",          "The dot. Must. Catch. The dot.",                               "human_relaxing",   "reddot"},
    {"hoover",           "Zorada",           "The noisy machine is out!",                                    "",                 "",        ZORADA_MODES},
    {"flutter",          "Vuvirad",          "Butterflies over the flowers.",                                "any"},
    {"basket_case",      "Divive Dizi",      "Warm laundry. Need we say more?",                              "human_home_awake", "basket"},
    {"du_r_uruz",        "Du R Uruz",        "A box! Will you fit?",                                         "any",              "boxes"},
};

// Whether a table speaks of each of the games, and of no other; `game` tells the id in a row.
template <class Table, class Game = std::identity>
constexpr bool has_all_games(const Table& table, Game game = {}) {
    const auto has_row = [&](const GameInfo& info) { return std::ranges::find(table, info.id, game) != std::end(table); };
    const auto known = [&](const auto& row) { return std::ranges::find(GAMES, std::invoke(game, row), &GameInfo::id) != std::end(GAMES); };
    return std::ranges::all_of(GAMES, has_row) && std::ranges::all_of(table, known);
}

}  // namespace tuft
