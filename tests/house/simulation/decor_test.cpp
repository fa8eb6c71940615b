// Tests of the house's decor: small clutter and rugs on the floor, and things on walls and furniture.
#include "house/simulation/decor.h"

#include <gtest/gtest.h>

#include <set>

#include "house/simulation/map.h"

namespace tuft::house {
namespace {

// Returns whether two cells are the same, or have a common edge.
bool is_near(Cell a, Cell b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y) <= 1; }

// Looks at clutter only. A rug or a thing on the wall at this cell doesn't count.
bool has_prop(const RoomDecor& decor, Cell cell) {
    return std::ranges::count(decor.props, cell, &PlacedProp::cell) > 0;
}

// The hashes decide which clutter is in a player's house. If they changed, all houses would look different.
TEST(Decor, TextHashesStayTheSame) {
    EXPECT_EQ(djb2_hash(""), 5381u);
    // Each step multiplies by 33 and adds the character, and the 32-bit number wraps around. After
    // "hal" the hash is 193493562. Times 33, plus 108 for the last "l", that is 6385287654, and
    // less 2^32 it is 2090320358.
    EXPECT_EQ(djb2_hash("hall"), 2090320358u);
    EXPECT_EQ(djb2_hash("prop|hall"), 2359260739u);
    EXPECT_EQ(djb2_hash("w|lounge"), 2609543650u);
}

// ---- clutter

// Fails the test if a piece of clutter stands in the way, or isn't at a wall.
void check_prop(const PlacedProp& prop, const Room& room, const HousePlan& plan) {
    const Cell at = prop.cell;
    ASSERT_TRUE(room.contains(at));
    // In a room with x = 4 and w = 6, these are the columns 4 and 9. The south wall doesn't count,
    // so in the bottom row only the two corners pass.
    const bool is_at_side_wall = at.x == room.x || at.x == room.x + room.w - 1;
    ASSERT_TRUE(is_at_side_wall || at.y == room.y) << "not at a wall";
    // check_wall_decor relies on this flag to find clutter that hides the north wall.
    ASSERT_EQ(prop.is_in_top_row, at.y == room.y);
    for (const Piece& piece : room.furniture)
        ASSERT_TRUE(piece.layer == Piece::Layer::wall || !piece.covers(at)) << "on the " << piece.id;
    // The door's cell and its four neighbours have to be free, while a diagonal neighbour may have
    // clutter. At windows, only the window's own cells are kept free.
    for (const Cell& door : room.door_cells) ASSERT_FALSE(is_near(door, at)) << "at a door";
    for (const size_t window : room.windows)
        for (const Cell& cell : plan.windows[window].cells()) ASSERT_FALSE(cell == at) << "at a window";
    // Floors share the same coordinates, so a game at this cell on another level is not in the
    // way.
    for (const Hotspot& game : plan.hotspots)
        ASSERT_FALSE(game.level == room.level && is_near(game.cell, at)) << "in the way of the game " << game.id;
    constexpr double C = CELL_SIZE;
    const Rect room_area{room.x * C, room.y * C, room.w * C, room.h * C};
    // The foot is a point in units, not a cell, so it needs a check of its own: it could lie
    // outside the room even if the cell is inside.
    ASSERT_TRUE(room_area.contains(prop.foot));
}

void check_rug(const PlacedRug& rug, const Room& room) {
    for (int y = rug.y; y < rug.y + rug.h; y++)
        for (int x = rug.x; x < rug.x + rug.w; x++) {
            ASSERT_TRUE(room.contains({x, y}));
            // The room's first row is at the north wall, so the rug may begin in row room.y + 1 at
            // the earliest.
            ASSERT_GT(y, room.y) << "the rug touches the north wall";
            for (const Piece& piece : room.furniture)
                ASSERT_TRUE(piece.layer == Piece::Layer::wall || !piece.covers({x, y})) << "under the " << piece.id;
        }
}

// A room's name is written on its floor. Returns whether something hides the cell where the name begins. The Fip may
// also hide it, because it naps in the sun at windows.
bool is_name_hidden(Cell name, const Room& room, const RoomDecor& decor, const HousePlan& plan) {
    // Takes an index into plan.windows, which is what room.windows holds.
    const auto is_at_south_window = [&](size_t i) {
        const Window& window = plan.windows[i];
        return window.wall == Side::S && std::ranges::count(window.cells(), name) > 0;
    };
    const bool is_nap_place = std::ranges::any_of(room.windows, is_at_south_window);
    return is_nap_place || room.is_blocked(name) || has_prop(decor, name);
}

TEST(Decor, ClutterKeepsClearOfDoorsWindowsFurnitureAndGames) {
    constexpr uint32_t SPREAD = 2654435761;  // turns the numbers 0, 1, 2 … into very different seeds
    constexpr size_t MAX_PROPS_INDOORS = 6, MAX_PROPS_OUTDOORS = 3;  // in a room
    size_t props = 0, max_props = 0, rugs = 0, rooms = 0, hidden_names = 0;
    for (uint32_t house = 0; house < 1000; house++) {
        SCOPED_TRACE(house);
        const HouseMap map(house * SPREAD);
        for (const Room& room : map.plan.rooms) {
            SCOPED_TRACE(room.id);
            const RoomDecor& decor = map.decor.in_room(room);
            // Pairs of numbers have the order that a std::set needs.
            std::set<std::pair<int, int>> used_cells;
            for (const PlacedProp& prop : decor.props) {
                // A failed ASSERT in a helper leaves only the helper. The macro around the call
                // ends the whole test as well, so that one mistake isn't reported for a thousand
                // houses.
                ASSERT_NO_FATAL_FAILURE(check_prop(prop, room, map.plan));
                const bool is_new = used_cells.insert({prop.cell.x, prop.cell.y}).second;
                ASSERT_TRUE(is_new) << "two things stand in one cell";
            }
            if (decor.rug) {
                ASSERT_NO_FATAL_FAILURE(check_rug(*decor.rug, room));
                rugs++;
            }
            // The name begins in the bottom row: with room.y = 2 and h = 5, that is row 6.
            const Cell name{decor.name_column, room.y + room.h - 1};
            ASSERT_TRUE(room.contains(name));
            if (is_name_hidden(name, room, decor, map.plan)) hidden_names++;
            props += decor.props.size();
            // Adds up how much clutter there would be if each room were full. An indoor room and a
            // garden together add 6 + 3 = 9.
            max_props += room.is_outdoor ? MAX_PROPS_OUTDOORS : MAX_PROPS_INDOORS;
            rooms++;
        }
    }
    // A hidden name is allowed as a rare exception, in fewer than one room in a hundred, so it is
    // counted here and doesn't fail the test at once.
    EXPECT_LT(hidden_names, rooms / 100);
    EXPECT_GT(props, max_props / 2) << "the rooms look empty";
    // That is more than three rugs a house on average.
    EXPECT_GT(rugs, 3000u);
}

TEST(Decor, PathsLeadAroundClutter) {
    constexpr size_t MAX_DETOUR = 2;  // cells
    int paths = 0, paths_through_clutter = 0;
    size_t steps = 0, turns = 0;
    for (uint32_t seed = 0; seed < 60; seed++) {
        const HouseMap map(seed);
        const HouseMap bare(seed, DecorLevel::bare);  // the same house without clutter, which has the shortest paths
        const Cell front_door = map.plan.front_door;
        const auto has_clutter = [&](Cell cell) {
            // room_at is dereferenced without a check, so this is only for cells in a room on
            // level 0. The paths below qualify because games on other levels are skipped.
            return has_prop(map.decor.in_room(*map.room_at(cell, 0)), cell);
        };
        for (const Hotspot& game : map.plan.hotspots) {
            if (game.level != 0) continue;
            SCOPED_TRACE(testing::Message() << seed << ": " << game.id);
            // Both houses get the same goals, so the lengths of their paths can be compared.
            const std::vector<Cell> goals = map.use_cells(game);
            const std::vector<Cell> path = map.find_path(0, front_door, goals);
            ASSERT_FALSE(path.empty());
            EXPECT_LE(path.size(), bare.find_path(0, front_door, goals).size() + MAX_DETOUR);
            paths++;
            if (std::ranges::any_of(path, has_clutter)) paths_through_clutter++;
            steps += path.size();
            for (size_t i = 2; i < path.size(); i++) {
                const Cell cell = path[i], two_steps_before = path[i - 2];
                // On a straight line, one coordinate stays the same over two steps; at a corner,
                // both change. From {3, 5} over {4, 5} to {5, 5} there is no turn, but from {3, 5}
                // over {4, 5} to {4, 6} there is one.
                const bool is_turn = cell.x != two_steps_before.x && cell.y != two_steps_before.y;
                if (is_turn) turns++;
            }
        }
        // Paths should avoid clutter, but it must not block a cell: when that cell is the only
        // goal, the path has to end on it.
        for (const PlacedProp& prop : map.decor.in_room(*map.plan.room("hall")).props)
            EXPECT_EQ(map.find_path(0, front_door, {&prop.cell, 1}).back(), prop.cell)
                << "the Fip can't walk onto a cell with clutter";
    }
    EXPECT_LT(paths_through_clutter, paths / 20);
    EXPECT_LT(turns, steps / 8) << "paths zigzag across the floor";
}

// ---- things on walls and furniture

// Fails the test if something hides the thing with this index in `decor.wall`, or if the same thing hangs beside it.
void check_wall_decor(size_t index, const RoomDecor& decor, const Room& room, const HousePlan& plan) {
    const WallDecor& thing = decor.wall[index];
    ASSERT_TRUE(thing.column >= room.x && thing.column < room.x + room.w);
    // Things hang on the north wall, where a column alone tells the place.
    ASSERT_FALSE(std::ranges::count(occupied_wall_columns(plan, room), thing.column));
    for (const PlacedProp& prop : decor.props)
        ASSERT_FALSE(prop.is_in_top_row && prop.cell.x == thing.column) << "hidden behind clutter";
    for (const Piece& piece : room.furniture)
        ASSERT_FALSE(piece.is_solid && piece.covers({thing.column, room.y})) << "hidden by " << piece.id;

    // Compares with the entry before this one in the list, so the first entry has nothing to
    // compare with.
    const WallDecor* previous = index > 0 ? &decor.wall[index - 1] : nullptr;
    const bool is_beside_previous = previous && previous->column == thing.column - 1;
    ASSERT_FALSE(is_beside_previous && previous->kind == thing.kind) << "the same thing side by side";
    // The count includes the thing itself, so 1 means that no other is like it. Up to three things
    // in a room must all differ; from four on, a kind may return, but not right beside itself.
    const auto same_kind = std::ranges::count(decor.wall, thing.kind, &WallDecor::kind);
    const bool may_repeat = decor.wall.size() > 3;  // there are only a few kinds for each room
    ASSERT_TRUE(same_kind == 1 || may_repeat) << "the same thing " << same_kind << " times";
}

TEST(Decor, ThingsHangWhereTheWallIsFree) {
    std::set<WallDecorKind> seen;
    for (uint32_t seed = 0; seed < 300; seed++) {
        SCOPED_TRACE(seed);
        const HouseMap map(seed);
        for (const Room& room : map.plan.rooms) {
            SCOPED_TRACE(room.id);
            const RoomDecor& decor = map.decor.in_room(room);
            EXPECT_TRUE(!room.is_outdoor || decor.wall.empty());
            // The check needs the index rather than the thing, because it also looks at the thing
            // before.
            for (size_t i = 0; i < decor.wall.size(); i++) {
                ASSERT_NO_FATAL_FAILURE(check_wall_decor(i, decor, room, map.plan));
                seen.insert(decor.wall[i].kind);
            }
        }
    }
    // The enumerator count has to stay the last one, because its value is taken as the number of
    // kinds.
    EXPECT_EQ(seen.size(), size_t(WallDecorKind::count))
        << "a WallDecorKind doesn't appear in any house: add it to WALLS (house/simulation/decor.cpp)";
}

TEST(Decor, EveryDeskHasThingsOnIt) {
    for (uint32_t seed = 0; seed < 300; seed++) {
        const HouseMap map(seed);
        // Takes for granted that each house has a study with a desk. Without one, both
        // dereferences would be invalid.
        const Piece& desk = *std::ranges::find(map.plan.room("study")->furniture, "desk", &Piece::kind);
        // This has to end the test on failure, because the pointer is dereferenced below.
        ASSERT_TRUE(map.decor.on_piece(desk)) << seed;
        // Neighbouring seeds take turns: house 6 has variant 0 and house 7 has variant 1.
        const uint32_t expected_variant = seed % 2;
        EXPECT_EQ(map.decor.on_piece(desk)->variant, expected_variant) << "house " << seed;
    }
}

TEST(Decor, ATidyHouseHasNoClutterButTheSameThingsOnFurniture) {
    using enum WallDecorKind;
    const std::set<WallDecorKind> untidy_kinds = {key_rack, photos, shelf_books, calendar};
    for (uint32_t seed = 0; seed < 50; seed++) {
        const HousePlan plan = make_plan(seed);
        // All three are made from one plan, so the same room or piece can be looked up in each of
        // them.
        const HouseDecor full = make_decor(plan);
        const HouseDecor tidy = make_decor(plan, DecorLevel::tidy);
        const HouseDecor bare = make_decor(plan, DecorLevel::bare);
        EXPECT_TRUE(bare.tops.empty());
        for (const Room& room : plan.rooms) {
            EXPECT_TRUE(tidy.in_room(room).props.empty() && !tidy.in_room(room).rug);
            EXPECT_TRUE(bare.in_room(room).props.empty() && bare.in_room(room).wall.empty());
            for (const WallDecor& thing : tidy.in_room(room).wall) EXPECT_FALSE(untidy_kinds.contains(thing.kind));
            for (const Piece& piece : room.furniture) {
                // Desks are the exception to the comparison below: their things belong to the
                // clutter, so a tidy house has none there.
                if (piece.kind == "desk") {
                    EXPECT_FALSE(tidy.on_piece(piece));
                    continue;
                }
                // The two houses hold separate objects, so their contents are compared and not the
                // pointers. A piece with nothing on it becomes {-1, 0}, which makes two empty
                // pieces equal and an empty one different from a decorated one.
                const auto kind_and_variant = [](const TopDecor* thing) {
                    constexpr int NOTHING = -1;
                    return thing ? std::pair(int(thing->kind), thing->variant) : std::pair(NOTHING, 0.0);
                };
                EXPECT_EQ(kind_and_variant(full.on_piece(piece)), kind_and_variant(tidy.on_piece(piece))) << piece.id;
            }
        }
    }
}

}  // namespace
}  // namespace tuft::house
