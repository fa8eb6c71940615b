// The table of all mini-games. Include it only for another table that needs a row for each game, and check that table
// with has_all_games(). Everything else uses game_info.h.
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

// Add new games at the end: the note on the fridge names the first games in the table that will be open.
inline constexpr GameInfo GAMES[] = {
    // id                name                blurb                                                           gate
    // short_name modes, opens_with_spring, passes_gate_mode, solo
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

// Returns whether a table has a row for each game and no other rows. `id_of` returns the id of the game from a row.
template <class Table, class IdOf = std::identity>
constexpr bool has_all_games(const Table& table, IdOf id_of = {}) {
    const auto is_in_table = [&](const GameInfo& game) {
        return std::ranges::find(table, game.id, id_of) != std::end(table);
    };
    const auto is_game = [&](const auto& row) {
        return std::ranges::find(GAMES, std::invoke(id_of, row), &GameInfo::id) != std::end(GAMES);
    };
    return std::ranges::all_of(GAMES, is_in_table) && std::ranges::all_of(table, is_game);
}

}  // namespace tuft
