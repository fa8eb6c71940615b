#include "house/simulation/decor.h"

#include <gtest/gtest.h>

#include <set>

#include "house/simulation/map.h"

namespace tuft::house {
namespace {

bool near(Cell a, Cell b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y) <= 1; }

TEST(Decor, TextHashesStayTheSame) {  // they decide what is in the players' houses
    EXPECT_EQ(text_hash(""), 5381u);
    EXPECT_EQ(text_hash("hall"), 2090320358u);
    EXPECT_EQ(text_hash("prop|hall"), 2359260739u);
    EXPECT_EQ(text_hash("w|lounge"), 2609543650u);
}

TEST(Decor, ClutterKeepsClearOfWhatIsUsed) {
    size_t props = 0, max_props = 0, rugs = 0, names = 0, hidden_names = 0;
    for (uint32_t seed = 0; seed < 1000; seed++) {
        SCOPED_TRACE(seed);
        const HouseMap map(seed * 2654435761u);
        const HousePlan& plan = map.plan;
        for (const Room& room : plan.rooms) {
            SCOPED_TRACE(room.id);
            const RoomDecor& decor = map.decor.in_room(room);
            max_props += room.is_outdoor ? 3 : 6;
            props += decor.props.size();
            std::set<std::pair<int, int>> cells;
            for (const PlacedProp& prop : decor.props) {
                const Cell at = prop.cell;
                ASSERT_TRUE(room.contains(at));
                ASSERT_TRUE(cells.insert({at.x, at.y}).second) << "two in one cell";
                ASSERT_TRUE(at.x == room.x || at.x == room.x + room.w - 1 || at.y == room.y)
                    << "it isn't at a wall";
                ASSERT_EQ(prop.is_in_top_row, at.y == room.y);
                for (const Piece& piece : room.furniture)
                    ASSERT_TRUE(piece.layer == Piece::Layer::wall || !piece.covers(at)) << piece.id;
                for (const Cell& door : room.door_cells) ASSERT_FALSE(near(door, at)) << "at a door";
                for (const size_t window : room.windows)
                    for (const Cell& cell : plan.windows[window].cells()) ASSERT_FALSE(cell == at) << "at a window";
                for (const Hotspot& spot : plan.hotspots)
                    ASSERT_FALSE(spot.level == room.level && near(spot.cell, at)) << spot.id;
                ASSERT_TRUE(Rect(room.x * 48.0, room.y * 48.0, room.w * 48.0, room.h * 48.0).contains(prop.foot));
            }
            const Cell name{decor.name_column, room.y + room.h - 1};
            ASSERT_TRUE(room.contains(name));
            names++;
            const auto is_at_window = [&](size_t i) {
                const Window& window = plan.windows[i];
                return window.wall == Side::S && std::ranges::count(window.cells(), name) > 0;
            };
            hidden_names += room.is_blocked(name) || std::ranges::count(decor.props, name, &PlacedProp::cell) ||
                            std::ranges::any_of(room.windows, is_at_window);
            if (const auto& rug = decor.rug) {
                rugs++;
                for (int y = rug->y; y < rug->y + rug->h; y++)
                    for (int x = rug->x; x < rug->x + rug->w; x++) {
                        ASSERT_TRUE(room.contains({x, y}));
                        ASSERT_GT(y, room.y);
                        for (const Piece& piece : room.furniture)
                            ASSERT_TRUE(piece.layer == Piece::Layer::wall || !piece.covers({x, y})) << piece.id;
                    }
            }
        }
    }
    EXPECT_LT(hidden_names, names / 100) << "too many names are where something stands, or where the Fip naps";
    EXPECT_GT(props, max_props / 2) << "the rooms look empty";
    EXPECT_GT(rugs, 3000u);
}

// A house without clutter shows how long the paths would be.
TEST(Decor, PathsLeadAroundClutter) {
    int paths = 0, paths_through_clutter = 0;
    size_t steps = 0, turns = 0;
    for (uint32_t seed = 0; seed < 60; seed++) {
        const HouseMap map(seed), bare(seed, DecorLevel::bare);
        const Cell from = map.plan.front_door;
        const auto has_clutter = [&](Cell cell) {
            const RoomDecor& decor = map.decor.in_room(*map.room_at(cell, 0));
            return std::ranges::count(decor.props, cell, &PlacedProp::cell) > 0;
        };
        for (const Hotspot& spot : map.plan.hotspots) {
            if (spot.level != 0) continue;
            const std::vector<Cell> goals = map.use_cells(spot), path = map.find_path(0, from, goals);
            ASSERT_FALSE(path.empty()) << seed << ": " << spot.id;
            EXPECT_LE(path.size(), bare.find_path(0, from, goals).size() + 2) << seed << ": " << spot.id;
            paths++;
            paths_through_clutter += std::ranges::any_of(path, has_clutter);
            steps += path.size();
            for (size_t i = 2; i < path.size(); i++) turns += path[i].x != path[i - 2].x && path[i].y != path[i - 2].y;
        }
        for (const PlacedProp& prop : map.decor.in_room(*map.plan.room("hall")).props)
            EXPECT_EQ(map.find_path(0, from, {&prop.cell, 1}).back(), prop.cell) << "clutter blocks its cell";
    }
    EXPECT_LT(paths_through_clutter, paths / 20);
    EXPECT_LT(turns, steps / 8) << "paths zigzag across the floor";
}

TEST(Decor, ThingsHangWhereTheWallIsFree) {
    std::set<WallDecorKind> seen;
    for (uint32_t seed = 0; seed < 300; seed++) {
        SCOPED_TRACE(seed);
        const HouseMap map(seed);
        for (const Room& room : map.plan.rooms) {
            SCOPED_TRACE(room.id);
            const RoomDecor& decor = map.decor.in_room(room);
            const std::vector<int> occupied = occupied_wall_columns(map.plan, room);
            EXPECT_TRUE(!room.is_outdoor || decor.wall.empty());
            for (size_t i = 0; i < decor.wall.size(); i++) {
                const WallDecor& thing = decor.wall[i];
                seen.insert(thing.kind);
                ASSERT_TRUE(thing.column >= room.x && thing.column < room.x + room.w);
                ASSERT_FALSE(std::ranges::count(occupied, thing.column));
                for (const PlacedProp& prop : decor.props)
                    ASSERT_FALSE(prop.is_in_top_row && prop.cell.x == thing.column) << "hidden behind clutter";
                for (const Piece& piece : room.furniture)
                    ASSERT_FALSE(piece.is_solid && piece.covers({thing.column, room.y})) << "hidden by " << piece.id;
                const bool has_neighbour = i > 0 && decor.wall[i - 1].column == thing.column - 1;
                ASSERT_FALSE(has_neighbour && decor.wall[i - 1].kind == thing.kind) << "the same thing side by side";
                const auto same_kind = std::ranges::count(decor.wall, thing.kind, &WallDecor::kind);
                ASSERT_TRUE(same_kind == 1 || decor.wall.size() > 3) << "the same thing " << same_kind << " times";
            }
        }
        const Piece& desk = *std::ranges::find(map.plan.room("study")->furniture, "desk", &Piece::kind);
        ASSERT_TRUE(map.decor.on_piece(desk));
        EXPECT_EQ(map.decor.on_piece(desk)->variant, seed % 2);
    }
    EXPECT_EQ(seen.size(), size_t(WallDecorKind::count))
        << "a WallDecorKind doesn't appear in any house: add it to WALLS (house/simulation/decor.cpp)";
}

TEST(Decor, ATidyHouseHasNoClutterButTheSameThingsOnFurniture) {
    using enum WallDecorKind;
    const std::set<WallDecorKind> untidy = {key_rack, photos, shelf_books, calendar};
    for (uint32_t seed = 0; seed < 50; seed++) {
        const HousePlan plan = make_plan(seed);
        const HouseDecor full = make_decor(plan);
        const HouseDecor tidy = make_decor(plan, DecorLevel::tidy);
        const HouseDecor bare = make_decor(plan, DecorLevel::bare);
        EXPECT_TRUE(bare.tops.empty());
        for (const Room& room : plan.rooms) {
            EXPECT_TRUE(tidy.in_room(room).props.empty() && !tidy.in_room(room).rug);
            EXPECT_TRUE(bare.in_room(room).props.empty() && bare.in_room(room).wall.empty());
            for (const WallDecor& thing : tidy.in_room(room).wall) EXPECT_FALSE(untidy.contains(thing.kind));
            for (const Piece& piece : room.furniture) {
                const TopDecor *in_full = full.on_piece(piece), *in_tidy = tidy.on_piece(piece);
                if (piece.kind == "desk") {
                    EXPECT_FALSE(in_tidy);
                } else {
                    const auto key = [](const TopDecor* thing) {
                        return thing ? thing->variant + int(thing->kind) : -1;
                    };
                    EXPECT_EQ(key(in_full), key(in_tidy)) << piece.id;
                }
            }
        }
    }
}

}  // namespace
}  // namespace tuft::house
