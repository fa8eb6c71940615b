// The table of all things that can be in the Fip's den. Include it only to write a ThingId as a literal, or for a table
// with a row for each thing, because every file that includes it is compiled again whenever a price changes. Everything
// else uses thing.h.
#pragma once
#include <algorithm>
#include <array>

#include "rules/den/thing.h"

namespace tuft {

// In the order in which the tray and the shop show the things.
inline constexpr auto DEN_CATALOGUE = [] {
    using enum Thing::Layer;
    using enum Thing::Turns;
    using enum Use::Kind;
    using enum Need;
    // These helpers keep each row on one line. The arguments follow the order in the column
    // heading, so toy_yarn's use(bat, play, 15, 3.5) is the kind bat, the need play, a gain of 15
    // and 3.5 seconds. Kind and need are given separately because one doesn't determine the other:
    // sniffing serves play for plant_pot but food for treat_tin. Both numbers are doubles, so that
    // a row can write 7 or 3.5 alike. A thing with nothing to do, such as picture_fip, has {} in
    // this column instead.
    constexpr auto use = [](Use::Kind kind, Need need, double gain, double seconds) { return Use{kind, need, gain, seconds}; };
    // The unlock helpers have the same names as the values of Unlock::By. That is why By is
    // spelled out here and isn't among the `using enum` lines above: its names would collide with
    // these in the same scope. The third member of Unlock keeps its default, because a count of
    // stars doesn't belong to a particular game or sticker. For example, the cushion has stars(2)
    // and, in a separate column, a cost of 20.
    constexpr auto stars = [](int n) { return Unlock{Unlock::By::stars, n}; };
    // Takes the id first so that rows read naturally, but Unlock stores the number first:
    // game("drip", 3) becomes Unlock{By::game, 3, "drip"}. The id is a view of a string literal,
    // so it stays valid for as long as the program runs. It is plain text that this helper doesn't
    // compare with anything, so a typing mistake in it still compiles. Games have four rows each,
    // with rising numbers: 3, 7, 12 and 18, except for devuvar_adevad, which uses 1, 5, 10 and 15.
    constexpr auto game = [](std::string_view id, int n) { return Unlock{Unlock::By::game, n, id}; };
    // A sticker is identified by its id alone, so the number is a plain 0 that only fills the
    // place before the id. sticker("nap_h_laundry") becomes Unlock{By::sticker, 0,
    // "nap_h_laundry"}. The id here is that of the sticker and not of the thing: the row for
    // bed_laundry needs both, and they differ. Things unlocked this way still have a price in the
    // last column.
    constexpr auto sticker = [](std::string_view id) { return Unlock{Unlock::By::sticker, 0, id}; };
    // These two need no arguments, so they are constants and not functions, and rows write them
    // without parentheses. `start` is a default Unlock, the same value that a CoveringDef has when
    // its row leaves out the unlock. `keepsake` has neither a number nor an id, so the table
    // doesn't say how the player comes by such a thing, only that it is a keepsake. Rows with
    // either of them have a cost of 0.
    constexpr Unlock start{}, keepsake{Unlock::By::keepsake};

    // The position of a row is the number inside its ThingId, so inserting or moving a row changes
    // the numbers of the rows behind it. The text id doesn't depend on the position. It has to be
    // unique: both ThingId::find() and the literal constructor stop at the first match, so a
    // second row with the same id could never be reached by name. std::to_array counts the rows
    // itself, and everything that uses DEN_CATALOGUE.size() follows when one is added. The columns
    // are matched to the members of Thing by position, so reordering those members means
    // reordering every row.
    return std::to_array<Thing>({
        // id, name, w, h, layer, turns, use (kind, need, gain, seconds), unlock, cost
        {"bed_basket",           "Basket bed",               2, 1, object, flip,    use(sleep, love, 25, 7),   start,                        0},
        {"bowl_food",            "Food bowl",                1, 1, object, none,    use(eat, food, 20, 4),     start,                        0},
        {"bowl_water",           "Water bowl",               1, 1, object, none,    use(drink, food, 10, 3),   start,                        0},
        {"toy_yarn",             "Yarn ball",                1, 1, object, flip,    use(bat, play, 15, 3.5),   start,                        0},
        {"rug_small",            "Little rug",               3, 2, floor,  quarter, use(knead, love, 10, 3.5), start,                        0},
        {"box_cardboard",        "Cardboard box",            1, 1, object, flip,    use(hide, play, 10, 5),    start,                        0},
        {"post_scratch",         "Scratching post",          1, 1, object, flip,    use(scratch, play, 15, 3), start,                        0},
        {"window",               "Window",                   2, 1, wall,   none,    use(watch, play, 5, 6),    start,                        0},
        {"cushion",              "Cushion",                  1, 1, object, none,    use(sleep, love, 20, 6),   stars(2),                     20},
        {"rug_big",              "Big rug",                  4, 3, floor,  quarter, use(knead, love, 12, 3.5), stars(3),                     30},
        {"picture_fip",          "Fip portrait",             1, 1, wall,   none,    {},                        stars(4),                     25},
        {"plant_pot",            "Pot plant",                1, 1, object, flip,    use(sniff, play, 5, 2.5),  stars(5),                     15},
        {"cat_tree",             "Cat tree",                 1, 1, object, flip,    use(perch, play, 15, 5),   stars(6),                     60},
        {"tv_birds",             "Bird TV",                  1, 1, object, flip,    use(tv, play, 10, 5),      stars(9),                     80},
        {"drip_bowl",            "Dripping-tap water bowl",  1, 1, object, flip,    use(drink, food, 12, 3.5), game("drip", 3),              20},
        {"drip_duck",            "Rubber duck",              1, 1, object, flip,    use(bat, play, 15, 3.5),   game("drip", 7),              25},
        {"drip_fountain",        "Drinking fountain",        1, 1, object, none,    use(drink, food, 16, 4),   game("drip", 12),             60},
        {"drip_sink_bed",        "Sink bed",                 2, 1, object, flip,    use(sleep, love, 25, 7),   game("drip", 18),             90},
        {"toes_sock_toy",        "Sock toy",                 1, 1, object, flip,    use(bat, play, 15, 3.5),   game("toes", 3),              15},
        {"toes_slipper_bed",     "Slipper bed",              2, 1, object, flip,    use(sleep, love, 22, 6),   game("toes", 7),              35},
        {"toes_tiny_duvet",      "Tiny duvet",               2, 1, object, flip,    use(sleep, love, 25, 7),   game("toes", 12),             50},
        {"toes_night_light",     "Zzz night light",          1, 1, object, none,    {},                        game("toes", 18),             70},
        {"feather_spring",       "Feather on a spring",      1, 1, object, flip,    use(bat, play, 15, 3.5),   game("devuvar_adevad", 1),    0},
        {"wand_stand",           "Wand stand",               1, 1, object, flip,    use(bat, play, 15, 3.5),   game("devuvar_adevad", 5),    30},
        {"ribbon_streamer",      "Ribbon streamer",          1, 1, wall,   flip,    use(bat, play, 12, 4),     game("devuvar_adevad", 10),   40},
        {"feather_collar",       "Feather collar on a hook", 1, 1, wall,   none,    {},                        game("devuvar_adevad", 15),   45},
        {"windup_mouse",         "Wind-up mouse",            1, 1, object, flip,    use(bat, play, 15, 3.5),   game("vazer_avuv", 3),        15},
        {"cheese_cushion",       "Cheese cushion",           1, 1, object, flip,    use(sleep, love, 22, 7),   game("vazer_avuv", 7),        30},
        {"mousehole_sticker",    "Mousehole",                1, 1, wall,   none,    {},                        game("vazer_avuv", 12),       40},
        {"sausage_dog_excluder", "Dozy draught dog",         2, 1, object, flip,    use(sleep, love, 24, 7),   game("vazer_avuv", 18),       70},
        {"knead_blanket",        "Kneading blanket",         2, 1, floor,  quarter, use(knead, love, 12, 3.5), game("bedtime_biscuits", 3),  20},
        {"lullaby_box",          "Lullaby music box",        1, 1, object, flip,    {},                        game("bedtime_biscuits", 7),  35},
        {"cocoa_cushion",        "Cocoa mug bed",            1, 1, object, flip,    use(sleep, love, 22, 7),   game("bedtime_biscuits", 12), 50},
        {"moon_lamp",            "Sleepy moon night light",  1, 1, object, none,    {},                        game("bedtime_biscuits", 18), 70},
        {"glow_ball",            "Glow-in-the-dark ball",    1, 1, object, flip,    use(bat, play, 15, 3.5),   game("deradodo_vadavod", 3),  15},
        {"stripe_rug",           "Racing-stripe rug",        3, 1, floor,  quarter, use(knead, love, 12, 3.5), game("deradodo_vadavod", 7),  30},
        {"racing_pennants",      "Racing pennant string",    2, 1, wall,   none,    {},                        game("deradodo_vadavod", 12), 40},
        {"zoomies_bed",          "Midnight bed",             1, 1, object, flip,    use(sleep, love, 22, 7),   game("deradodo_vadavod", 18), 70},
        {"yarn_ball_set",        "Yarn-ball set",            1, 1, object, flip,    use(bat, play, 15, 3.5),   game("yarn_tangle", 3),       15},
        {"knitted_blanket",      "Knitted blanket",          2, 2, floor,  quarter, use(knead, love, 12, 3.5), game("yarn_tangle", 7),       30},
        {"wool_basket",          "Wool basket",              1, 1, object, flip,    use(sleep, love, 22, 7),   game("yarn_tangle", 12),      45},
        {"pompom_garland",       "Pom-pom garland",          2, 1, wall,   none,    {},                        game("yarn_tangle", 18),      60},
        {"fish_dish",            "Fish dish",                1, 1, object, flip,    use(eat, food, 18, 4),     game("sneak", 3),             20},
        {"crinkle_toy",          "Crinkle packet",           1, 1, object, flip,    use(bat, play, 15, 3.5),   game("sneak", 7),             25},
        {"hidey_table",          "Hidey table",              2, 1, object, flip,    use(sleep, love, 20, 6),   game("sneak", 12),            50},
        {"chef_hat_hook",        "Chef's hat on a hook",     1, 1, wall,   none,    {},                        game("sneak", 18),            60},
        {"sunbeam_rug",          "Ruzedor rug",              3, 1, floor,  quarter, use(knead, love, 12, 3.5), game("sunbeam", 3),           20},
        {"prism_catcher",        "Rainbow sun-catcher",      1, 1, wall,   none,    {},                        game("sunbeam", 7),           30},
        {"sun_mirror",           "Turntable mirror",         1, 1, object, flip,    {},                        game("sunbeam", 12),          50},
        {"wicker_nest",          "Wicker sun nest",          1, 1, object, flip,    use(sleep, love, 25, 7),   game("sunbeam", 18),          70},
        {"toy_laptop",           "Toy laptop",               1, 1, object, flip,    use(tv, play, 10, 4),      game("rizeziva_viz", 3),      15},
        {"keycap_rug",           "Paw-print keycap rug",     2, 2, floor,  none,    use(knead, love, 12, 3.5), game("rizeziva_viz", 7),      30},
        {"keyboard_bed",         "Warm-keyboard bed",        2, 1, object, flip,    use(sleep, love, 24, 7),   game("rizeziva_viz", 12),     50},
        {"desk_lamp",            "Mini desk lamp",           1, 1, object, flip,    {},                        game("rizeziva_viz", 18),     60},
        {"fence_perch",          "Fence-top perch",          2, 1, object, flip,    use(sleep, love, 18, 6),   game("standoff", 3),          20},
        {"friendship_ribbon",    "Friendship ribbon",        1, 1, wall,   none,    {},                        game("standoff", 7),          25},
        {"fairy_lights",         "Garden fairy lights",      2, 1, wall,   none,    {},                        game("standoff", 12),         40},
        {"neighbour_portrait",   "Fence friends photo",      1, 1, wall,   none,    {},                        game("standoff", 18),         60},
        {"wellies",              "Wellies by the door",      1, 1, object, flip,    {},                        game("vezazavo_vedu", 3),     15},
        {"drip_cushion",         "Raindrop cushion",         1, 1, object, none,    use(sleep, love, 20, 6),   game("vezazavo_vedu", 7),     30},
        {"cloud_mobile",         "Rain cloud mobile",        1, 1, wall,   none,    {},                        game("vezazavo_vedu", 12),    40},
        {"rain_window",          "Raindrop window",          2, 1, wall,   none,    use(watch, play, 6, 6),    game("vezazavo_vedu", 18),    70},
        {"window_feeder",        "Bird feeder sticker",      1, 1, wall,   flip,    {},                        game("chatter", 3),           15},
        {"sill_cushion",         "Windowsill cushion",       1, 1, object, none,    use(sleep, love, 20, 6),   game("chatter", 7),           25},
        {"bird_book",            "Bird friends book",        1, 1, object, flip,    {},                        game("chatter", 12),          40},
        {"blossom_jug",          "Blossom branch",           1, 1, object, flip,    use(sniff, play, 5, 2.5),  game("chatter", 18),          60},
        {"felt_mouse",           "Felt mouse",               1, 1, object, flip,    use(bat, play, 15, 3.5),   game("diz_ize", 3),           15},
        {"diz_ize_rug",          "Red dot rug",              2, 2, floor,  none,    use(knead, love, 12, 3.5), game("diz_ize", 7),           30},
        {"laser_toy",            "Wall laser toy",           1, 1, wall,   flip,    use(bat, play, 12, 4),     game("diz_ize", 12),          45},
        {"disco_ball",           "Disco ball",               1, 1, wall,   none,    {},                        game("diz_ize", 18),          65},
        {"toy_hoover",           "Toy hoover",               1, 1, object, flip,    use(bat, play, 15, 3.5),   game("hoover", 3),            15},
        {"plush_dustbunny",      "Dust-bunny plush",         1, 1, object, flip,    use(bat, play, 15, 3.5),   game("hoover", 7),            25},
        {"rug_hidey",            "Under-sofa hidey rug",     2, 1, floor,  quarter, use(knead, love, 12, 3.5), game("hoover", 12),           40},
        {"bed_robovac",          "Robovac ride-on bed",      1, 1, object, none,    use(sleep, love, 22, 7),   game("hoover", 18),           70},
        {"lavender_pot",         "Lavender pot",             1, 1, object, flip,    use(sniff, play, 5, 2.5),  game("flutter", 3),           15},
        {"sunflower_cushion",    "Sunflower cushion",        1, 1, object, none,    use(sleep, love, 22, 7),   game("flutter", 7),           30},
        {"butterfly_mobile",     "Butterfly mobile",         1, 1, wall,   none,    {},                        game("flutter", 12),          40},
        {"garden_lamp",          "Garden lamp night light",  1, 1, object, flip,    {},                        game("flutter", 18),          60},
        {"bc_odd_sock",          "Odd-sock toy",             1, 1, object, flip,    use(bat, play, 15, 3.5),   game("basket_case", 3),       15},
        {"bc_towel_pile",        "Warm-towel pile",          1, 1, object, flip,    use(sleep, love, 22, 7),   game("basket_case", 7),       30},
        {"bc_airing_shelf",      "Airing-cupboard shelf",    2, 1, wall,   none,    {},                        game("basket_case", 12),      40},
        {"bc_dryer_bed",         "Warm dryer bed",           1, 1, object, flip,    use(sleep, love, 22, 7),   game("basket_case", 18),      70},
        {"paper_nest",           "Packing-paper nest",       1, 1, object, flip,    use(sleep, love, 22, 7),   game("du_r_uruz", 3),         15},
        {"rocket_box",           "Rocket box",               1, 1, object, flip,    use(sleep, love, 22, 7),   game("du_r_uruz", 7),         35},
        {"cardboard_castle",     "Cardboard castle",         2, 1, object, flip,    use(sleep, love, 22, 7),   game("du_r_uruz", 12),        50},
        {"box_tower",            "Box tower",                1, 1, object, flip,    use(sleep, love, 22, 7),   game("du_r_uruz", 18),        70},
        {"keep_photo",           "Framed photo",             1, 1, wall,   none,    {},                        keepsake,                     0},
        {"keep_jumper",          "Old jumper bed",           2, 1, object, flip,    use(sleep, love, 25, 7),   keepsake,                     0},
        {"keep_calendar",        "Days-together calendar",   1, 1, wall,   none,    {},                        keepsake,                     0},
        {"treat_tin",            "Treat tin",                1, 1, object, flip,    use(sniff, food, 5, 2.5),  keepsake,                     0},
        {"bird_feeder",          "Bird feeder",              1, 1, wall,   flip,    {},                        keepsake,                     0},
        {"keep_snowglobe",       "Snow globe",               1, 1, object, flip,    use(sniff, play, 5, 2.5),  keepsake,                     0},
        {"window_box",           "Window box",               2, 1, wall,   none,    {},                        keepsake,                     0},
        {"pot_catgrass",         "Pot of cat grass",         1, 1, object, flip,    use(sniff, food, 5, 2.5),  keepsake,                     0},
        {"pot_catnip",           "Pot of catnip",            1, 1, object, flip,    use(sniff, play, 15, 3.5), keepsake,                     0},
        {"pot_daisy",            "Pot of daisies",           1, 1, object, flip,    {},                        keepsake,                     0},
        {"pot_pansy",            "Pot of pansies",           1, 1, object, flip,    {},                        keepsake,                     0},
        {"pot_sunflower",        "Sunflower pot",            1, 1, object, flip,    {},                        keepsake,                     0},
        {"pot_sweetpea",         "Pot of sweet peas",        1, 1, object, flip,    {},                        keepsake,                     0},
        {"bed_laundry",          "Laundry basket bed",       2, 1, object, flip,    use(sleep, love, 24, 7),   sticker("nap_h_laundry"),     35},
        {"bed_cave",             "Snuggle cave",             1, 1, object, flip,    use(sleep, love, 22, 7),   sticker("nap_h_bed"),         40},
        {"bed_pouffe",           "Squishy pouffe",           1, 1, object, none,    use(sleep, love, 20, 6),   sticker("nap_h_sofa"),        25},
    });
}();

// The ids of all things, in the order of the catalogue.
inline constexpr auto ALL_THINGS = [] {
    // The size comes from the catalogue, so a new row gets its id here without further changes.
    // The array starts out with default ThingIds, all alike, which are only placeholders: the loop
    // has to overwrite every one of them before the array is returned.
    std::array<ThingId, DEN_CATALOGUE.size()> ids;
    // Uses the constructor that takes an index, not the one that takes a literal, so no text is
    // searched. It numbers things in the same way as ThingId::find(): ids[0] is bed_basket, ids[3]
    // is toy_yarn and ids[8] is cushion. The constructor gets only indexes below the size of the
    // catalogue here, which matters because looking up a thing uses the index without checking it.
    for (size_t i = 0; i < ids.size(); i++) ids[i] = ThingId(i);
    // In the result, the element at position i has the index i. A loop over ALL_THINGS therefore
    // visits the things in the order of the tray and the shop, and a table with a row for each
    // thing can be read with id.index() if it is built in this order.
    return ids;
}();

// Does the same as `*id`, but also works at compile time.
constexpr const Thing& catalogue_row(ThingId id) { return DEN_CATALOGUE[id.index()]; }

// Lets code write a thing as a literal, with the search done entirely by the compiler. Being
// consteval, it can't take text that is known only at run time, such as an id read from a save;
// that is the job of ThingId::find(), which returns nullopt for an unknown id. The body has to be
// visible wherever a literal is used, and it reads the table, which is why it is in this header. N
// is deduced from the literal. The search begins at the initial value of index_, which has to be 0
// for the first row to be found.
template <size_t N>
consteval ThingId::ThingId(const char (&text)[N]) {
    // N includes the terminating zero of the literal, which must not be part of the comparison:
    // with it, the text would be one character longer than the id in the table and would never
    // match. For "window", N is 7 and the view has 6 characters. The loop then passes the seven
    // rows from bed_basket to post_scratch and stops with index_ at 7. It checks the bound before
    // it reads a row, because reading past the end isn't allowed in a constant expression.
    const std::string_view id(text, N - 1);
    while (index_ < DEN_CATALOGUE.size() && DEN_CATALOGUE[index_].id != id) index_++;
    // index_ equals the size only if the loop has passed every row without a match. A constant
    // expression can't throw, so reaching this statement is a compile error at the place where the
    // literal is written, and the text is never thrown at run time. For a known id the branch
    // isn't taken, and the constructor compiles normally. As a result, renaming or removing a row
    // breaks the build wherever the old id is still written as a literal, whereas calls of
    // ThingId::find() with that text compile and return nullopt.
    if (index_ == DEN_CATALOGUE.size()) throw "no such thing";  // stops the compiler
}

}  // namespace tuft
