// The nineteen games: what they are called, and which can be played.
#pragma once
#include <array>
#include <span>
#include <string>
#include <string_view>

namespace tuft {

struct GameMode {
    std::string_view id, name, blurb;
};
struct GameInfo {
    std::string name, blurb;
    std::span<const GameMode> modes = {};  // only Zorada has some
};

// For an unknown id a name made from it: "new_game" is called "New game".
GameInfo game_info(std::string_view id);

// The games that can be played, in the order of the wishes and the fridge note.
inline constexpr std::array<std::string_view, 19> BUILT_GAMES = {
    "zovuz_edazo", "drip",         "toes",     "devuvar_adevad", "vazer_avuv", "bedtime_biscuits", "deradodo_vadavod",
    "yarn_tangle", "sneak",        "sunbeam",  "rizeziva_viz",   "standoff",   "vezazavo_vedu",    "chatter",
    "diz_ize",     "hoover",       "flutter",  "basket_case",    "du_r_uruz"};
bool game_built(std::string_view id);

}  // namespace tuft
