#include "house/simulation/plan.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "house/simulation/tables.h"

namespace tuft::house {
namespace {

TEST(HousePlan, TheSameSeedGivesTheSameHouse) {
    const HousePlan plan = make_plan(0);
    EXPECT_EQ(plan.width, 18);
    EXPECT_EQ(plan.height, 27);
    const std::map<std::string, std::string> spots = {
        {"zovuz_edazo", "lounge 12,14"}, {"vazer_avuv", "basement 5,7"}, {"toes", "bedroom 0,22"}, {"bedtime_biscuits", "bedroom 1,20"},
        {"drip", "kitchen 4,7"}, {"sneak", "kitchen 2,7"}, {"hoover_dodge", "lounge 15,17"}, {"hoover_rodeo", "lounge 17,14"},
        {"diz_ize", "lounge 13,18"}, {"devuvar_adevad", "lounge 10,16"}, {"yarn_tangle", "lounge 11,20"}, {"flutter", "garden 6,2"},
        {"standoff", "garden 12,0"}, {"basket_case", "laundry 14,9"}, {"chatter", "sunroom 11,26 w9"}, {"vezazavo_vedu", "bedroom 0,25 w5"},
        {"du_r_uruz", "hall 7,22"}, {"deradodo_vadavod", "hall 9,8"}, {"sunbeam", "sunroom 14,23"}, {"rizeziva_viz", "study 6,15"}};
    std::map<std::string, std::string> found;
    for (const Hotspot& spot : plan.hotspots) {
        const std::string cell = std::to_string(spot.cell.x) + "," + std::to_string(spot.cell.y);
        std::string place = std::string(spot.room) + " " + cell;
        if (!spot.window_id.empty()) place += " " + spot.window_id;
        found[spot.id] = place;
    }
    for (const auto& [id, place] : spots) EXPECT_EQ(found[id], place) << id;
}

TEST(HousePlan, EveryHouseHasAllGamesAndNoUnreachableCells) {
    for (uint32_t seed = 0; seed < 4000; seed++) {
        SCOPED_TRACE(seed);
        const HousePlan plan = make_plan(seed * 2654435761u);
        ASSERT_TRUE(plan.width >= 17 && plan.width <= 21 && plan.height >= 21 && plan.height <= 35);
        ASSERT_EQ(plan.hotspots.size(), game_spots().size());

        // Visit all cells that can be reached from the front door, and collect them in `reached`.
        const auto free = [&](Cell c, int level) {
            const Room* room = plan.room_at(c, level);
            return room && std::ranges::none_of(room->furniture, [&](const Piece& piece) {
                return piece.is_solid && piece.covers(c);
            });
        };
        std::set<std::tuple<int, int, int>> reached;  // x, y, level
        std::vector<std::pair<Cell, int>> next = {{plan.front_door, 0}};
        reached.insert({plan.front_door.x, plan.front_door.y, 0});
        const auto go = [&](Cell c, int level) {
            if (free(c, level) && reached.insert({c.x, c.y, level}).second) next.push_back({c, level});
        };
        while (!next.empty()) {
            const auto [at, level] = next.back();
            next.pop_back();
            for (const Cell way : GRID_DIRS)
                if (plan.room_at(at + way, level) == plan.room_at(at, level)) go(at + way, level);
            for (const Door& door : plan.doors) {
                if (door.kind == Door::Kind::stairs && door.cell_a == at) go(at, -1 - level);
                else if (level == 0 && door.cell_a == at) go(door.cell_b, 0);
                else if (level == 0 && door.cell_b == at) go(door.cell_a, 0);
            }
        }
        size_t cells = 0;
        for (const Room& room : plan.rooms) {
            EXPECT_TRUE(room.is_outdoor || !room.windows.empty()) << room.id;
            for (int y = room.y; y < room.y + room.h; y++)
                for (int x = room.x; x < room.x + room.w; x++) cells += free({x, y}, room.level);
        }
        ASSERT_EQ(reached.size(), cells) << "some cells can't be reached";
        for (const Door& door : plan.doors)
            for (const auto& [here, behind] : {std::pair{door.cell_a, door.cell_b}, {door.cell_b, door.cell_a}}) {
                const Room* room = behind.y < here.y ? plan.room_at(here, 0) : nullptr;
                for (const Piece& piece : room ? room->furniture : std::vector<Piece>())
                    EXPECT_FALSE(piece.layer == Piece::Layer::wall && piece.covers(here))
                        << piece.id << " hangs in a doorway";
            }
        const std::vector<Piece>& study = plan.room("study")->furniture;
        const auto desk = std::ranges::find(study, "desk", &Piece::kind);
        const auto chair = std::ranges::find(study, "chair", &Piece::kind);
        ASSERT_TRUE(desk != study.end() && chair != study.end());
        const Cell seat{chair->x, chair->y};
        EXPECT_TRUE(std::ranges::any_of(GRID_DIRS, [&](Cell step) { return desk->covers(seat + step); }))
            << "the chair isn't at the desk";
        for (const Hotspot& spot : plan.hotspots) {
            bool is_near = reached.contains({spot.cell.x, spot.cell.y, spot.level});
            for (const Cell step : GRID_DIRS)
                is_near |= reached.contains({spot.cell.x + step.x, spot.cell.y + step.y, spot.level});
            ASSERT_TRUE(is_near) << spot.id;
        }
    }
}

}  // namespace
}  // namespace tuft::house
