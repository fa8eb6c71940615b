#include "rules/game_info.h"

#include <algorithm>

namespace tuft {
namespace {

struct Row {
    std::string_view id, name, blurb;
};
constexpr Row GAME_INFO[] = {
    {"zovuz_edazo", "Zovuz Edazo", "Knock things off the shelves while your human isn't looking."},
    {"drip", "Diri", "Catch the drips from the kitchen tap."},
    {"toes", "Rezu!", "Pounce on the wiggly toes under the duvet."},
    {"devuvar_adevad", "Devuvar Adevad", "Your human waves the feather wand. Catch it!"},
    {"vazer_avuv", "Vazer Avuv", "Something squeaks behind the skirting."},
    {"bedtime_biscuits", "Vorarez Izazezez", "Knead the duvet into a perfect nest."},
    {"sneak", "Zuvod", "Something smells good on the counter…"},
    {"hoover", "Zorada", "The noisy machine is out!"},
    {"diz_ize", "Diz Ize", "The dot. Must. Catch. The dot."},
    {"yarn_tangle", "Daru Zadede", "Untangle the yarn by dragging the knots."},
    {"flutter", "Vuvirad", "Butterflies over the flowers."},
    {"standoff", "Deroruza", "The cat next door is on the fence."},
    {"basket_case", "Divive Dizi", "Warm laundry. Need we say more?"},
    {"chatter", "Radodud", "Birds at the window. Ek-ek-ek!"},
    {"vezazavo_vedu", "Vezazavo Vedu", "Which drop will win the race down the glass?"},
    {"du_r_uruz", "Du R Uruz", "A box! Will you fit?"},
    {"deradodo_vadavod", "Deradodo Vadavod", "Up and down the stairs at top speed."},
    {"sunbeam", "Ruzedor", "Follow the warm patch round the floor."},
    {"rizeziva_viz", "Rizeziva Viz", "Your human is typing. Help them."},
};
constexpr GameMode ZORADA_MODES[] = {
    {"dodge", "Roderu Ridir", "The noisy machine is out! Hop out of its way."},
    {"rodeo", "Divovo Dorar", "Your human is out. Ride the robot hoover!"},
};

}  // namespace

GameInfo game_info(std::string_view id) {
    for (const Row& row : GAME_INFO)
        if (row.id == id) return {std::string(row.name), std::string(row.blurb), id == "hoover" ? std::span(ZORADA_MODES) : std::span<const GameMode>()};
    std::string name(id);
    std::replace(name.begin(), name.end(), '_', ' ');
    if (!name.empty() && name[0] >= 'a' && name[0] <= 'z') name[0] = char(name[0] - 32);
    return {name, ""};
}

bool game_built(std::string_view id) { return std::find(BUILT_GAMES.begin(), BUILT_GAMES.end(), id) != BUILT_GAMES.end(); }

}  // namespace tuft
