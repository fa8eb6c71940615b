// What lies about, hangs and stands in the human's rooms.
#include "house/simulation/decor.h"

#include <gtest/gtest.h>

#include <set>

#include "house/simulation/map.h"

namespace tuft::house {
namespace {

bool near(Cell a, Cell b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y) <= 1; }

TEST(Decor, EachThingHasItsOwnChance) {
    EXPECT_EQ(text_hash(""), 5381u);
    EXPECT_EQ(text_hash("hall"), 2090320358u);
    EXPECT_EQ(text_hash("prop|hall"), 2359260739u);
    EXPECT_EQ(text_hash("w|lounge"), 2609543650u);
}

// In a thousand houses nothing that lies about is in anybody's way.
TEST(Decor, NothingIsInTheWay) {
    size_t all = 0, wanted = 0, rugs = 0, names = 0, names_in_the_way = 0;
    for (uint32_t seed = 0; seed < 1000; seed++) {
        SCOPED_TRACE(seed);
        const HouseMap map(seed * 2654435761u);
        const HousePlan& plan = map.plan;
        for (const Room& room : plan.rooms) {
            SCOPED_TRACE(room.id);
            const RoomDecor& decor = map.decor.in_room(room);
            wanted += room.is_outdoor ? 3 : 6;
            all += decor.props.size();
            std::set<std::pair<int, int>> cells;
            for (const PlacedProp& prop : decor.props) {
                const Cell at = prop.cell;
                ASSERT_TRUE(room.contains(at));
                ASSERT_TRUE(cells.insert({at.x, at.y}).second) << "two in one cell";
                ASSERT_TRUE(at.x == room.x || at.x == room.x + room.w - 1 || at.y == room.y) << "it stands in the middle of the room";
                ASSERT_EQ(prop.is_in_top_row, at.y == room.y);
                for (const Piece& piece : room.furniture) ASSERT_TRUE(piece.layer == Piece::Layer::wall || !piece.covers(at)) << piece.id;
                for (const Cell& door : room.door_cells) ASSERT_FALSE(near(door, at)) << "before a door";
                for (const size_t window : room.windows)
                    for (const Cell& cell : plan.windows[window].cells()) ASSERT_FALSE(cell == at) << "before a window";
                for (const Hotspot& spot : plan.hotspots) ASSERT_FALSE(spot.level == room.level && near(spot.cell, at)) << spot.id;
                ASSERT_TRUE(Rect(room.x * 48.0, room.y * 48.0, room.w * 48.0, room.h * 48.0).contains(prop.foot));
            }
            const Cell name{decor.name_column, room.y + room.h - 1};
            ASSERT_TRUE(room.contains(name));
            names++;
            const auto sill = [&](size_t i) { return plan.windows[i].wall == Side::S && std::ranges::count(plan.windows[i].cells(), name) > 0; };
            names_in_the_way += room.is_blocked(name) || std::ranges::count(decor.props, name, &PlacedProp::cell) || std::ranges::any_of(room.windows, sill);
            if (const auto& rug = decor.rug) {
                rugs++;
                for (int y = rug->y; y < rug->y + rug->h; y++)
                    for (int x = rug->x; x < rug->x + rug->w; x++) {
                        ASSERT_TRUE(room.contains({x, y}));
                        ASSERT_GT(y, room.y);
                        for (const Piece& piece : room.furniture) ASSERT_TRUE(piece.layer == Piece::Layer::wall || !piece.covers({x, y})) << piece.id;
                    }
            }
        }
    }
    EXPECT_LT(names_in_the_way, names / 100) << "a name hides a coat stand, or who sleeps at a window";
    EXPECT_GT(all, wanted / 2) << "the rooms are nearly empty";
    EXPECT_GT(rugs, 3000u);
}

// A bare house tells how far it is.
TEST(Decor, OneWalksRoundWhatStandsAbout) {
    int ways = 0, through = 0;
    size_t steps = 0, turns = 0;
    for (uint32_t seed = 0; seed < 60; seed++) {
        const HouseMap map(seed), bare(seed, DecorLevel::bare);
        const Cell from = map.plan.front_door;
        const auto cluttered = [&](Cell cell) { return std::ranges::count(map.decor.in_room(*map.room_at(cell, 0)).props, cell, &PlacedProp::cell) > 0; };
        for (const Hotspot& spot : map.plan.hotspots) {
            if (spot.level != 0) continue;
            const std::vector<Cell> goals = map.use_cells(spot), way = map.find_path(0, from, goals);
            ASSERT_FALSE(way.empty()) << seed << ": " << spot.id;
            EXPECT_LE(way.size(), bare.find_path(0, from, goals).size() + 2) << seed << ": " << spot.id;
            ways++;
            through += std::ranges::any_of(way, cluttered);
            steps += way.size();
            for (size_t i = 2; i < way.size(); i++) turns += way[i].x != way[i - 2].x && way[i].y != way[i - 2].y;
        }
        for (const PlacedProp& prop : map.decor.in_room(*map.plan.room("hall")).props)
            EXPECT_EQ(map.find_path(0, from, {&prop.cell, 1}).back(), prop.cell) << "a tap leads to it";
    }
    EXPECT_LT(through, ways / 20);
    EXPECT_LT(turns, steps / 8) << "in zigzag over an open floor";
}

TEST(Decor, WallsAreHungWhereTheyAreBare) {
    std::set<WallDecorKind> seen;
    for (uint32_t seed = 0; seed < 300; seed++) {
        SCOPED_TRACE(seed);
        const HouseMap map(seed);
        for (const Room& room : map.plan.rooms) {
            SCOPED_TRACE(room.id);
            const RoomDecor& decor = map.decor.in_room(room);
            const std::vector<int> busy = busy_columns(map.plan, room);
            EXPECT_TRUE(!room.is_outdoor || decor.wall.empty());
            for (size_t i = 0; i < decor.wall.size(); i++) {
                const WallDecor& thing = decor.wall[i];
                seen.insert(thing.kind);
                ASSERT_TRUE(thing.column >= room.x && thing.column < room.x + room.w);
                ASSERT_FALSE(std::ranges::count(busy, thing.column));
                for (const PlacedProp& prop : decor.props) ASSERT_FALSE(prop.is_in_top_row && prop.cell.x == thing.column) << "hidden behind a thing on the floor";
                for (const Piece& piece : room.furniture) ASSERT_FALSE(piece.is_solid && piece.covers({thing.column, room.y})) << "hidden behind " << piece.id;
                const auto alike = std::ranges::count(decor.wall, thing.kind, &WallDecor::kind);
                ASSERT_FALSE(i > 0 && decor.wall[i - 1].column == thing.column - 1 && decor.wall[i - 1].kind == thing.kind) << "twice the same";
                ASSERT_TRUE(alike == 1 || decor.wall.size() > 3) << room.id << " has the same thing on its wall " << alike << " times";
            }
        }
        const Piece& desk = *std::ranges::find(map.plan.room("study")->furniture, "desk", &Piece::kind);
        ASSERT_TRUE(map.decor.on_piece(desk));
        EXPECT_EQ(map.decor.on_piece(desk)->variant, seed % 2);
    }
    EXPECT_EQ(seen.size(), size_t(WallDecorKind::count)) << "one of them hangs in no house: name it in the table WALLS";
}

TEST(Decor, ATidyHouseHasLessAndTheSameOnItsFurniture) {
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
                const TopDecor *here = full.on_piece(piece), *there = tidy.on_piece(piece);
                if (piece.kind == "desk") {
                    EXPECT_FALSE(there);
                } else {
                    EXPECT_EQ(here ? here->variant + int(here->kind) : -1, there ? there->variant + int(there->kind) : -1) << piece.id;
                }
            }
        }
    }
}

}  // namespace
}  // namespace tuft::house
