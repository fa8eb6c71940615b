// Tests of the random floor plans of the human's house.
#include "house/simulation/plan.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "house/simulation/tables.h"

namespace tuft::house {
namespace {

// Checks the houses that `make_plan` generates. One test compares the house of seed 0 with fixed
// places, and the other checks the same rules in 4000 houses. The central check compares two
// results that are computed independently: `find_reachable_cells` floods the house from the front
// door, and `count_free_cells` scans the rooms. Both rely on `is_free`, so equal sizes mean that
// no free cell is cut off. The game check then uses the same set of reached cells.
TEST(HousePlan, TheSameSeedGivesTheSameHouse) {
    const HousePlan plan = make_plan(0);
    EXPECT_EQ(plan.width, 18);
    EXPECT_EQ(plan.height, 27);
    // For each game: the room and the cell where it begins, and the window if it begins at one.
    const std::map<std::string, std::string> expected_places = {
        {"zovuz_edazo", "lounge 12,14"}, {"vazer_avuv", "basement 5,7"}, {"toes", "bedroom 0,22"}, {"bedtime_biscuits", "bedroom 1,20"},
        {"drip", "kitchen 4,7"}, {"sneak", "kitchen 2,7"}, {"hoover_dodge", "lounge 15,17"}, {"hoover_rodeo", "lounge 17,14"},
        {"diz_ize", "lounge 13,18"}, {"devuvar_adevad", "lounge 10,16"}, {"yarn_tangle", "lounge 11,20"}, {"flutter", "garden 6,2"},
        {"standoff", "garden 12,0"}, {"basket_case", "laundry 14,9"}, {"chatter", "sunroom 11,26 w9"}, {"vezazavo_vedu", "bedroom 0,25 w5"},
        {"du_r_uruz", "hall 7,22"}, {"deradodo_vadavod", "hall 9,8"}, {"sunbeam", "sunroom 14,23"}, {"rizeziva_viz", "study 6,15"}};
    std::map<std::string, std::string> places;
    for (const Hotspot& game : plan.hotspots) {
        const std::string cell = std::to_string(game.cell.x) + "," + std::to_string(game.cell.y);
        std::string place = std::string(game.room) + " " + cell;
        if (!game.window_id.empty()) place += " " + game.window_id;
        places[game.id] = place;
    }
    // If a game is missing in the plan, `places[id]` inserts an empty string, so the comparison
    // fails and names the game.
    for (const auto& [id, place] : expected_places) EXPECT_EQ(places[id], place) << id;
}

// Returns whether the cell is in a room, and no furniture blocks it.
bool is_free(const HousePlan& plan, Cell cell, int level) {
    // `room` is null for a cell outside of all rooms. The `&&` below then returns false before the
    // furniture is read.
    const Room* room = plan.room_at(cell, level);
    const auto blocks_cell = [&](const Piece& piece) { return piece.is_solid && piece.covers(cell); };
    return room && std::ranges::none_of(room->furniture, blocks_cell);
}

constexpr int GROUND_FLOOR = 0, BASEMENT = -1;  // levels
using CellSet = std::set<std::tuple<int, int, int>>;  // x, y and level of each cell

// Returns all cells that can be reached from the front door.
CellSet find_reachable_cells(const HousePlan& plan) {
    CellSet reached;
    std::vector<std::pair<Cell, int>> unexplored;  // cells and their levels
    const auto add = [&](Cell cell, int level) {
        // `second` is true only when the cell wasn't in the set yet. So a cell gets into
        // `unexplored` at most once, which is why the search ends even though steps lead back and
        // forth.
        const bool is_new = reached.insert({cell.x, cell.y, level}).second;
        if (is_new) unexplored.push_back({cell, level});
    };
    const auto enter = [&](Cell cell, int level) {
        if (is_free(plan, cell, level)) add(cell, level);
    };
    // The front door is added without the check in `enter`. It has to be a free cell itself, or
    // else the set would contain a cell that `count_free_cells` doesn't count.
    add(plan.front_door, GROUND_FLOOR);
    while (!unexplored.empty()) {
        // This has to be a copy: a reference into the vector would dangle after `pop_back`.
        const auto [cell, level] = unexplored.back();
        unexplored.pop_back();
        for (const Cell step : GRID_DIRS) {
            // Adjacent cells of different rooms have a wall between them, so a plain step has to
            // stay in the same room. Only the doors below lead from room to room.
            const bool is_same_room = plan.room_at(cell + step, level) == plan.room_at(cell, level);
            if (is_same_room) enter(cell + step, level);
        }
        for (const Door& door : plan.doors) {
            const int other_level = level == GROUND_FLOOR ? BASEMENT : GROUND_FLOOR;
            // Stairs keep x and y and change only the level. They are the only way out of the
            // basement here, since the other two cases need the ground floor.
            if (door.kind == Door::Kind::stairs && door.cell_a == cell) enter(cell, other_level);
            else if (level == GROUND_FLOOR && door.cell_a == cell) enter(door.cell_b, GROUND_FLOOR);
            else if (level == GROUND_FLOOR && door.cell_b == cell) enter(door.cell_a, GROUND_FLOOR);
        }
    }
    return reached;
}

size_t count_free_cells(const HousePlan& plan) {
    size_t count = 0;
    for (const Room& room : plan.rooms)
        for (int y = room.y; y < room.y + room.h; y++)
            for (int x = room.x; x < room.x + room.w; x++)
                if (is_free(plan, {x, y}, room.level)) count++;
    return count;
}

// Things only hang on the north walls of rooms. So they can only block doors that lead north.
void expect_free_doorways(const HousePlan& plan) {
    for (const Door& door : plan.doors) {
        const bool leads_north_or_south = door.cell_a.y != door.cell_b.y;
        if (!leads_north_or_south) continue;
        // y grows towards the south, so the cell with the larger y lies south of the wall. For a
        // door between 5,7 and 5,8, that is 5,8, in the top row of the southern room.
        const Cell doorway_in_north_wall = door.cell_a.y > door.cell_b.y ? door.cell_a : door.cell_b;
        const Room* southern_room = plan.room_at(doorway_in_north_wall, GROUND_FLOOR);
        if (!southern_room) continue;
        for (const Piece& piece : southern_room->furniture) {
            const bool hangs_on_wall = piece.layer == Piece::Layer::wall;
            EXPECT_FALSE(hangs_on_wall && piece.covers(doorway_in_north_wall)) << piece.id << " hangs in a doorway";
        }
    }
}

void expect_chair_at_desk(const HousePlan& plan) {
    const std::vector<Piece>& study = plan.room("study")->furniture;
    const auto desk = std::ranges::find(study, "desk", &Piece::kind);
    const auto chair = std::ranges::find(study, "chair", &Piece::kind);
    // Both iterators are dereferenced below, so a missing piece has to end this function here. The
    // calling test goes on.
    ASSERT_TRUE(desk != study.end() && chair != study.end());
    const Cell seat{chair->x, chair->y};
    EXPECT_TRUE(std::ranges::any_of(GRID_DIRS, [&](Cell step) { return desk->covers(seat + step); }))
        << "the chair isn't at the desk";
}

TEST(HousePlan, EveryHouseHasAllGamesAndNoUnreachableCells) {
    // The product wraps around at 2^32: house 1 gets the seed 2654435761, and house 2 gets
    // 1013904226. As the factor is odd, no two houses share a seed.
    constexpr uint32_t SPREAD = 2654435761;  // turns the numbers 0, 1, 2 … into very different seeds
    for (uint32_t house = 0; house < 4000; house++) {
        SCOPED_TRACE(house);
        const HousePlan plan = make_plan(house * SPREAD);
        ASSERT_TRUE(plan.width >= 17 && plan.width <= 21 && plan.height >= 21 && plan.height <= 35);
        ASSERT_EQ(plan.hotspots.size(), game_spots().size());
        for (const Room& room : plan.rooms) EXPECT_TRUE(room.is_outdoor || !room.windows.empty()) << room.id;
        expect_free_doorways(plan);
        expect_chair_at_desk(plan);

        const CellSet reachable = find_reachable_cells(plan);
        // Comparing sizes is enough, because the search only adds free cells after the front door.
        ASSERT_EQ(reachable.size(), count_free_cells(plan)) << "some cells can't be reached";
        for (const Hotspot& game : plan.hotspots) {
            const auto is_reachable = [&](Cell cell) { return reachable.contains({cell.x, cell.y, game.level}); };
            // A game may begin at a cell that furniture blocks. Then it is enough if the Fip can
            // reach a cell next to it on the same level.
            const bool can_stand_beside =
                std::ranges::any_of(GRID_DIRS, [&](Cell step) { return is_reachable(game.cell + step); });
            ASSERT_TRUE(is_reachable(game.cell) || can_stand_beside) << game.id;
        }
    }
}

}  // namespace
}  // namespace tuft::house
