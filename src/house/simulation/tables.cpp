/*
 * Holds the furniture of the house as constant data: several furnishings for each type of room,
 * and the places where the mini-games begin. The rows of pieces are grouped into furnishings,
 * ROOMS refers to these groups, and room_type() and game_spots() hand out views of the tables. No
 * rows are copied on the way, which works because the arrays have static storage and live as long
 * as the program. The static_asserts compare SPOTS with GAMES and ROOMS, so a row that breaks
 * their rules stops the build.
 */
#include "house/simulation/tables.h"

#include <algorithm>

#include "rules/game_table.h"

namespace tuft::house {
namespace {

using enum Piece::Layer;

// The furnishings of each type of room: kind, w, h, wish_x, wish_y, layer, is_solid
constexpr PieceRow HALL_0[] = {
    {"stairs", 1, 2, 0, 0, object, false}, {"box", 1, 1, 1, 0.8}, {"coatstand", 1, 1, 1, 1}, {"mat", 1, 1, 0.5, 1, floor},
    {"picture", 1, 1, 0.5, 0.5, wall}};
constexpr PieceRow HALL_1[] = {
    {"stairs", 1, 2, 0, 0, object, false}, {"box", 1, 1, 0, 0.6}, {"shoerack", 1, 1, 1, 0.95}, {"runner", 1, 3, 0.5, 0.5, floor}};
constexpr Furnishing HALL[] = {HALL_0, HALL_1};
constexpr PieceRow LOUNGE_0[] = {
    {"shelves", 2, 1, 0.15, 0, wall}, {"rug", 3, 2, 0.5, 0.55, floor}, {"armchair", 1, 1, 0, 0.5}, {"woolbasket", 1, 1, 0, 1}, {"robovac", 1, 1, 1, 0},
    {"sofa", 3, 1, 0.5, 1}, {"tv", 2, 1, 0.8, 0, wall}};
constexpr PieceRow LOUNGE_1[] = {
    {"shelves", 2, 1, 0.85, 0, wall}, {"rug", 3, 2, 0.4, 0.5, floor}, {"armchair", 1, 1, 1, 0.3}, {"woolbasket", 1, 1, 0.9, 1},
    {"robovac", 1, 1, 0, 0}, {"sofa", 3, 1, 0.3, 1}, {"plant", 1, 1, 0, 1}};
constexpr PieceRow LOUNGE_2[] = {
    {"shelves", 2, 1, 0.5, 0, wall}, {"rug", 3, 2, 0.6, 0.6, floor}, {"armchair", 1, 1, 0.1, 0.15}, {"woolbasket", 1, 1, 0.25, 0.15},
    {"robovac", 1, 1, 1, 1}, {"sofa", 1, 3, 0, 0.7}, {"lamp", 1, 1, 1, 0}};
// The tv, the plant and the lamp are each in just one of these furnishings, so no game can begin
// at them. The rug must stay at least 3 by 2 cells in all three, because a row of SPOTS counts to
// its cell (2, 1).
constexpr Furnishing LOUNGE[] = {LOUNGE_0, LOUNGE_1, LOUNGE_2};
constexpr PieceRow KITCHEN_0[] = {
    {"sink", 1, 1, 0.3, 0}, {"counter", 3, 1, 0.75, 0}, {"fridge", 1, 1, 0, 0}, {"table", 2, 2, 0.6, 0.85}, {"bowls", 1, 1, 0, 1, floor}};
constexpr PieceRow KITCHEN_1[] = {
    {"sink", 1, 1, 0.7, 0}, {"counter", 3, 1, 0.2, 0}, {"fridge", 1, 1, 1, 0}, {"table", 2, 2, 0.3, 0.8}, {"bowls", 1, 1, 1, 1, floor}};
// Fridge, sink and counter all wish for the northern wall. Together they are 1 + 1 + 3 = 5 cells
// wide, so they fit there side by side only if the room has that width. HouseWorld::tap_cell()
// recognises the fridge by its kind, so renaming it here needs a change there too.
constexpr Furnishing KITCHEN[] = {KITCHEN_0, KITCHEN_1};
constexpr PieceRow BEDROOM_0[] = {
    {"bed", 2, 3, 0.5, 0}, {"bedside", 1, 1, 0.2, 0}, {"wardrobe", 2, 1, 1, 1}, {"rug", 2, 1, 0.5, 1, floor}};
constexpr PieceRow BEDROOM_1[] = {
    {"bed", 2, 3, 0, 0.2}, {"bedside", 1, 1, 0, 1}, {"wardrobe", 1, 2, 1, 0}, {"dresser", 2, 1, 0.8, 1}};
// The bed needs at least 2 by 3 cells in both furnishings: one game begins at its cell (0, 2),
// another at (1, 0).
constexpr Furnishing BEDROOM[] = {BEDROOM_0, BEDROOM_1};
constexpr PieceRow SUNROOM_0[] = {
    {"sunspot", 2, 2, 0.5, 0.5, floor}, {"chaise", 2, 1, 0.1, 1}, {"plant", 1, 1, 1, 0}, {"mirror", 1, 1, 0.8, 0, wall}, {"perch", 1, 1, 1, 1}};
constexpr PieceRow SUNROOM_1[] = {
    {"sunspot", 2, 2, 0.4, 0.4, floor}, {"chaise", 1, 2, 1, 0.8}, {"plant", 1, 1, 0, 0}, {"plant", 1, 1, 0, 1}, {"mirror", 1, 1, 0.3, 0, wall}};
constexpr Furnishing SUNROOM[] = {SUNROOM_0, SUNROOM_1};
constexpr PieceRow STUDY_0[] = {
    {"desk", 2, 1, 0.5, 0}, {"chair", 1, 1, 0.45, 0.35}, {"bookcase", 2, 1, 1, 1}, {"printer", 1, 1, 0, 1}};
constexpr PieceRow STUDY_1[] = {
    {"desk", 2, 1, 0, 0.5}, {"chair", 1, 1, 0.25, 0.5}, {"bookcase", 1, 2, 1, 0}, {"beanbag", 1, 1, 1, 1}};
constexpr Furnishing STUDY[] = {STUDY_0, STUDY_1};
constexpr PieceRow LAUNDRY_0[] = {
    {"basket", 1, 1, 0.5, 0.7}, {"washer", 1, 1, 0, 0}, {"dryer", 1, 1, 0.3, 0}, {"airing", 1, 2, 1, 0}, {"rack", 2, 1, 0.5, 1}};
// The second basket has a kind of its own. Kinds are compared as whole strings, so "basket" in
// SPOTS can't mean this one.
constexpr PieceRow LAUNDRY_1[] = {
    {"basket", 1, 1, 0.4, 0.4}, {"washer", 1, 1, 1, 0}, {"dryer", 1, 1, 0.7, 0}, {"airing", 2, 1, 0, 1}, {"basket2", 1, 1, 1, 1}};
constexpr Furnishing LAUNDRY[] = {LAUNDRY_0, LAUNDRY_1};
constexpr PieceRow BATHROOM_0[] = {
    {"bath", 2, 1, 0.5, 0}, {"basin", 1, 1, 1, 0.5}, {"loo", 1, 1, 0, 1}, {"bathmat", 2, 1, 0.5, 0.6, floor}};
constexpr PieceRow BATHROOM_1[] = {
    {"bath", 1, 2, 1, 0.3}, {"basin", 1, 1, 0, 0}, {"loo", 1, 1, 0, 1}};
constexpr Furnishing BATHROOM[] = {BATHROOM_0, BATHROOM_1};
constexpr PieceRow SPARE_0[] = {
    {"single", 1, 2, 0, 0}, {"boxes", 2, 1, 1, 1}, {"drawers", 1, 1, 1, 0}};
constexpr PieceRow SPARE_1[] = {
    {"single", 2, 1, 0.5, 0}, {"boxes", 1, 2, 1, 1}, {"chest", 1, 1, 0, 1}};
constexpr Furnishing SPARE[] = {SPARE_0, SPARE_1};
// The stairs have the same size and wished place as in the hall. HouseWorld::take_stairs() changes
// the Fip's level but keeps its cell, so the stairs of both floors must share that cell. They
// aren't solid, because the Fip walks onto them.
constexpr PieceRow BASEMENT_0[] = {
    {"stairs", 1, 2, 0, 0, object, false}, {"mousehole", 1, 1, 0.6, 0, wall}, {"pipes", 2, 1, 0.9, 0, wall}, {"boxes", 2, 1, 1, 0.6},
    {"crate", 1, 1, 0.3, 1}, {"boiler", 1, 1, 1, 0}};
constexpr PieceRow BASEMENT_1[] = {
    {"stairs", 1, 2, 0, 0, object, false}, {"mousehole", 1, 1, 0.4, 0, wall}, {"shelving", 2, 1, 0.8, 0}, {"boxes", 1, 2, 1, 0.8},
    {"crate", 1, 1, 0.5, 1}, {"paint", 1, 1, 0.6, 0.55}};
constexpr Furnishing BASEMENT[] = {BASEMENT_0, BASEMENT_1};
constexpr PieceRow GARDEN_0[] = {
    {"flowers", 3, 1, 0.3, 0.4}, {"fencepost", 1, 1, 0.7, 0, wall}, {"tree", 2, 2, 1, 0.2}, {"lamp", 1, 1, 0, 0}, {"feeder", 1, 1, 0.6, 0.7},
    {"grass", 3, 2, 0, 1, floor}};
constexpr PieceRow GARDEN_1[] = {
    {"flowers", 3, 1, 0.7, 0.5}, {"fencepost", 1, 1, 0.2, 0, wall}, {"tree", 2, 2, 0, 0.3}, {"lamp", 1, 1, 1, 0}, {"feeder", 1, 1, 0.3, 0.8},
    {"pond", 2, 1, 0.9, 1}};
constexpr Furnishing GARDEN[] = {GARDEN_0, GARDEN_1};

constexpr RoomType ROOMS[] = {
    {"hall", "Hall", 5, HALL},
    {"lounge", "Lounge", 6, LOUNGE},
    {"kitchen", "Kitchen", 5, KITCHEN},
    {"bedroom", "Bedroom", 6, BEDROOM},
    {"sunroom", "Sun room", 5, SUNROOM},
    {"study", "Study", 5, STUDY},
    {"laundry", "Laundry", 5, LAUNDRY},
    {"bathroom", "Bathroom", 5, BATHROOM},
    {"spare", "Spare room", 5, SPARE},
    {"basement", "Basement", 5, BASEMENT},
    {"garden", "Garden", 5, GARDEN},
};

// Rooms with a window where a game can begin. The names must be ids from ROOMS; the assertions
// below accept a row with window rooms without looking these names up.
constexpr std::string_view BIRD_WINDOWS[] = {"sunroom", "lounge"}, RAIN_WINDOWS[] = {"bedroom", "study", "kitchen"};
// A game with several modes has one row per mode, as "hoover" does. Example for dx and dy: (2, 1)
// on the rug of 3 by 2 cells is its south-eastern cell, or the south-western one in a mirrored
// room.
constexpr GameSpot SPOTS[] = {
    {"zovuz_edazo", "", "lounge", "shelves"},
    {"vazer_avuv", "", "basement", "mousehole"},
    {"toes", "", "bedroom", "bed", 0, 2},
    {"bedtime_biscuits", "", "bedroom", "bed", 1, 0},
    {"drip", "", "kitchen", "sink"},
    {"sneak", "", "kitchen", "counter", 1, 0},
    {"hoover", "dodge", "lounge", "rug"},
    {"hoover", "rodeo", "lounge", "robovac"},
    {"diz_ize", "", "lounge", "rug", 2, 1},
    {"devuvar_adevad", "", "lounge", "armchair"},
    {"yarn_tangle", "", "lounge", "woolbasket"},
    {"flutter", "", "garden", "flowers", 1, 0},
    {"standoff", "", "garden", "fencepost"},
    {"basket_case", "", "laundry", "basket"},
    {"chatter", "", "", "", 0, 0, BIRD_WINDOWS},
    {"vezazavo_vedu", "", "", "", 0, 0, RAIN_WINDOWS},
    {"du_r_uruz", "", "hall", "box"},
    {"deradodo_vadavod", "", "hall", "stairs", 0, 1},
    {"sunbeam", "", "sunroom", "sunspot"},
    {"rizeziva_viz", "", "study", "desk"},
};
static_assert(has_all_games(SPOTS, &GameSpot::game),
              "SPOTS needs a row for every game in GAMES, with its place in the house, and no rows for anything else");
// Looks for a row that matches both the game and the mode. A game without modes passes here,
// because all_of is true for an empty range; the assertion above covers it.
static_assert(std::ranges::all_of(GAMES, [](const GameInfo& game) {
    const auto has_place = [&](const GameMode& mode) {
        return std::ranges::any_of(SPOTS, [&](const GameSpot& spot) {
            return spot.game == game.id && spot.mode == mode.id;
        });
    };
    return std::ranges::all_of(game.modes, has_place);
}), "every mode of a game needs its own place in the house: add a row to SPOTS");
// Checks that the room and the piece exist, but not that dx and dy lie within the piece. Compare
// them with its size in all furnishings of the room when you change either.
static_assert(std::ranges::all_of(SPOTS, [](const GameSpot& spot) {
    if (!spot.window_rooms.empty()) return true;  // the game begins at a window
    // The result must be compared with the end before `room` is used below.
    const auto room = std::ranges::find(ROOMS, spot.room, &RoomType::id);
    if (room == std::end(ROOMS)) return false;
    const bool is_optional = std::ranges::find(OPTIONAL_ROOMS, room->id) != std::end(OPTIONAL_ROOMS);
    const auto has_piece = [&](Furnishing pieces) {
        return std::ranges::find(pieces, spot.piece_kind, &PieceRow::kind) != pieces.end();
    };
    // One furnishing without the piece is enough to fail, because a house may get just that one.
    return !is_optional && std::ranges::all_of(room->furnishings, has_piece);
}), "a piece of furniture in SPOTS must be in every house: its room can't be one of OPTIONAL_ROOMS, "
   "and all furnishings of that room must contain the piece");

}  // namespace

// The id must be in ROOMS. There is no fallback for other ids, because the result of the search is
// dereferenced at once.
const RoomType& room_type(std::string_view id) { return *std::ranges::find(ROOMS, id, &RoomType::id); }
std::span<const GameSpot> game_spots() { return SPOTS; }

}  // namespace tuft::house
