// Tests of the den's rules: where things can be placed, the rooms and the way between them, repairing a damaged den,
// and what the Fip does by itself.
#include <gtest/gtest.h>

#include "base/random.h"
#include "rules/den/catalogue.h"
#include "rules/den/idle.h"
#include "rules/den/layout.h"
#include "rules/den/repair.h"
#include "rules/den/rooms.h"
#include "rules/den/shop.h"
#include "support/damage.h"
#include "support/full_save.h"

namespace tuft {
namespace {

using enum PlacementVerdict;

// Returns the first room of a new den, with the things that every player begins with.
DenRoom starting_room() { return starting_den().rooms[0]; }

DenItem on_floor(ThingId id, Cell cell, int turn_steps = 0) { return {id, cell.x, cell.y, turn_steps}; }
DenItem on_wall(ThingId id, int x) { return {id, x, 0, 0}; }

DenDoor house_door(Cell cell) { return {cell.x, cell.y, "house", ""}; }
DenDoor door_to_right(Cell cell, const char* room) { return {cell.x, cell.y, room, "E"}; }
DenDoor door_to_left(Cell cell, const char* room) { return {cell.x, cell.y, room, "W"}; }

std::string text(Cell c) { return std::to_string(c.x) + "," + std::to_string(c.y); }
std::string text(const std::vector<Cell>& cells) {
    std::string all;
    for (Cell c : cells) all += text(c) + " ";
    return all;
}
// Returns the things in a room as text. "window@3,0/1 " is a window in cell (3, 0) that the player has turned once.
std::string items_text(const DenRoom& room) {
    std::string all;
    for (const DenItem& item : room.items) {
        const std::string cell = text(Cell{item.x, item.y}), turns = std::to_string(int(item.turn_steps));
        all += std::string(item.id.text()) + "@" + cell + "/" + turns + " ";
    }
    return all;
}

// ---- placing things ----

TEST(DenPlacement, ATurnedThingCoversOtherCells) {
    for (int turns = 0; turns < 4; turns++) {
        const DenItem rug = on_floor("rug_small", {0, 0}, turns);
        const bool is_sideways = turns % 2 == 1;
        EXPECT_EQ(footprint(rug), is_sideways ? (Footprint{.w = 2, .h = 3}) : (Footprint{.w = 3, .h = 2}));
        EXPECT_EQ(is_mirrored(rug), turns >= 2);
    }
    EXPECT_EQ(text(item_cells(on_floor("rug_small", {4, 5}, 1))), "4,5 5,5 4,6 5,6 4,7 5,7 ");
    EXPECT_EQ(text(item_cells(on_wall("window", 4))), "") << "a thing on the wall covers no floor";

}

TEST(DenPlacement, TurningABasketOnlyMirrorsIt) {
    const DenItem basket = on_floor("bed_basket", {0, 0}), turned_basket = on_floor("bed_basket", {0, 0}, 1);
    EXPECT_EQ(footprint(turned_basket), (Footprint{.w = 2, .h = 1}));
    EXPECT_EQ(footprint(turned_basket), footprint(basket));
    EXPECT_TRUE(is_mirrored(turned_basket));
}

// The starting room has a window on the wall in columns 1 and 2, a rug on the cells from (2, 3) to (4, 4), a ball of
// yarn on the rug in cell (4, 4), and the door to the house in cell (6, 0).
TEST(DenPlacement, ThingsNeedAFreePlaceAwayFromDoors) {
    constexpr int THE_WINDOW = 0, THE_RUG = 1;  // indexes of things in the room
    const struct {
        DenItem item;
        PlacementVerdict verdict;
        int moved_item = -1;  // index of the thing if it is moved within the room; -1 if it is new
    } cases[] = {
        // on the wall
        {on_wall("window", 5), door},
        {on_wall("window", 6), door},
        {on_wall("window", 7), edge},
        {on_wall("window", -1), edge},
        {on_wall("window", 0), taken},
        {on_wall("window", 2), ok, THE_WINDOW},
        {{"window", 3, 9, 0}, ok},  // the row is ignored for things on the wall
        // on the floor
        {on_floor("cushion", {6, 0}), door},
        {on_floor("cushion", {2, 3}), ok},  // on the rug
        {on_floor("cushion", {4, 4}), taken},
        {on_floor("cushion", {8, 0}), edge},
        {on_floor("cushion", {0, -1}), edge},
        {on_floor("cushion", {1000000000, 1000000000}), edge},
        // rugs
        {on_floor("rug_big", {4, 4}), taken},
        {on_floor("rug_small", {3, 3}), ok, THE_RUG},
        {on_floor("rug_small", {5, 0}), door},
        {on_floor("rug_small", {6, 5}), edge},
        {on_floor("rug_small", {6, 5}, 1), ok},
    };
    for (const auto& c : cases)
        EXPECT_EQ(check_placement(starting_room(), c.item, c.moved_item), c.verdict)
            << c.item.id.text() << " at " << c.item.x << "," << c.item.y;
}

TEST(DenPlacement, TheFipStandsBelowAWindowOnARugAndBesideABowl) {
    constexpr int WINDOW = 0, RUG = 1, FOOD_BOWL = 3;  // indexes of things in the room
    const DenRoom room = starting_room();
    EXPECT_EQ(text(use_cells_of(room, WINDOW)), "1,0 2,0 ");
    EXPECT_EQ(text(use_cells_of(room, RUG)), "2,3 3,3 4,3 2,4 3,4 4,4 ");
    EXPECT_EQ(text(use_cells_of(room, FOOD_BOWL)), "1,3 0,2 ") << "the water bowl is in the cell below, 0,4";

    DenRoom room_with_photo;
    room_with_photo.items = {on_wall("keep_photo", 0)};
    EXPECT_TRUE(use_cells_of(room_with_photo, 0).empty()) << "the Fip can't use a photo";
}

TEST(DenPlacement, FindsTheNearestFreePlace) {
    DenRoom room = starting_room();
    EXPECT_EQ(find_spot(room, "cushion", 4, 4), on_floor("cushion", {4, 3}))
        << "four cells are equally near, so the row at the back comes first";
    EXPECT_EQ(find_spot(room, "window", 0, 7), on_wall("window", 3));
    EXPECT_EQ(find_spot(room, "keep_photo", 4, 0), on_wall("keep_photo", 7))
        << "the free columns 3 and 4 must be left to a wide thing";

    room.items.insert(room.items.end(), {on_wall("keep_photo", 0), on_wall("keep_photo", 7)});
    EXPECT_EQ(find_spot(room, "keep_photo", 5, 0), on_wall("keep_photo", 4)) << "the \"House\" sign hides column 5";

    room.items.push_back(on_wall("window", 3));
    EXPECT_FALSE(find_spot(room, "window", 0, 7));
    EXPECT_EQ(find_spot(room, "keep_photo", 0, 0), on_wall("keep_photo", 5)) << "no other column is left";
}

// ---- rooms and the way between them ----

TEST(DenRooms, ANewRoomComesWithAWindow) {
    Den den = starting_den();
    Inventory inventory = starting_inventory();
    const DenRoom* playroom = add_room(den, inventory, "playroom");
    ASSERT_TRUE(playroom);
    EXPECT_EQ(items_text(*playroom), "window@3,0/0 ");
    EXPECT_EQ(inventory.owned["window"].given, 2);
    EXPECT_FALSE(add_room(den, inventory, "playroom")) << "the den has this room already";
    EXPECT_FALSE(add_room(den, inventory, "ballroom")) << "there is no such room";
}

// A den with two rooms of 8 × 8 cells, side by side. Column 8 is the wall between them, with a passage in row 5.
class TwoRoomsTest : public testing::Test {
protected:
    TwoRoomsTest() {
        Inventory inventory = starting_inventory();
        add_room(den, inventory, "playroom");
        layout = den_layout(den);
    }
    std::vector<Cell> path(Cell from, const std::vector<Cell>& goals) const {
        return grid_path(layout.width, layout.height, den_blocked(den, layout), from, goals);
    }
    Den den = starting_den();
    DenLayout layout;
};

TEST(DenLayout, ASingleRoomHasNoPassage) {
    const Den den = starting_den();
    EXPECT_FALSE(room_cell_at(den_layout(den), den, 8, 3)) << "the room ends at column 7";
}

TEST_F(TwoRoomsTest, AreSideBySideWithAPassageBetweenThem) {
    constexpr int NO_PASSAGE = -1;
    EXPECT_EQ(layout.room_columns, std::vector<int>({0, 9}));
    EXPECT_EQ(layout.passage_rows, std::vector<int>({5, NO_PASSAGE})) << "no room is to the right of the second one";
    EXPECT_EQ(layout.width, 8 + 1 + 8);
    EXPECT_EQ(room_cell_at(layout, den, 8, 5), (RoomCell{.room = 0, .x = 8, .y = 5, .in_passage = true}));
    EXPECT_EQ(room_cell_at(layout, den, 9, 5), (RoomCell{.room = 1, .x = 0, .y = 5}));
}

TEST_F(TwoRoomsTest, WallsAndFurnitureBlockTheFipButThePassageDoesNot) {
    const IsBlocked blocked = den_blocked(den, layout);
    const Cell passage = {8, 5}, wall = {8, 4}, right_of_den = {17, 5}, above_den = {0, -1}, food_bowl = {0, 3};
    EXPECT_FALSE(blocked(passage.x, passage.y));
    for (const Cell cell : {wall, right_of_den, above_den, food_bowl})
        EXPECT_TRUE(blocked(cell.x, cell.y)) << text(cell);
}

TEST_F(TwoRoomsTest, TheFipCanWalkThroughThePassageAndToItsBed) {
    const Cell in_first_room = {6, 5}, in_second_room = {10, 5};
    EXPECT_EQ(text(path(in_first_room, {in_second_room})), "6,5 7,5 8,5 9,5 10,5 ");
    constexpr int BED = 2;  // index of the basket in the first room
    EXPECT_FALSE(path({0, 0}, use_cells_of(den.rooms[0], BED)).empty());
}

TEST(DenLayout, APassageNeedsADoorOnBothSides) {
    Den den = starting_den();
    Inventory inventory = starting_inventory();
    add_room(den, inventory, "playroom");
    den.rooms[1].doors.clear();
    const Cell passage = {8, 5};
    const IsBlocked blocked = den_blocked(den, den_layout(den));
    EXPECT_TRUE(blocked(passage.x, passage.y));
}

TEST(DenLayout, CellsBelowARoomWithFewerRowsAreBlocked) {
    Den den = starting_den();
    Inventory inventory = starting_inventory();
    add_room(den, inventory, "playroom");
    den.rooms[1].h = 4;
    const DenLayout layout = den_layout(den);
    const Cell below_playroom = {10, 4};
    EXPECT_EQ(layout.height, 8) << "the first room still has 8 rows";
    EXPECT_TRUE(den_blocked(den, layout)(below_playroom.x, below_playroom.y));
    EXPECT_FALSE(room_cell_at(layout, den, below_playroom.x, below_playroom.y));
}

TEST(DenRooms, ANewPassageAvoidsThingsIfPossible) {
    constexpr int LAST_COLUMN = 7;  // beside the wall in which the passage is made
    const struct {
        const char* name;
        std::vector<int> taken_rows;  // rows with a thing in the last column
        int passage_row;
        size_t things_left;
    } cases[] = {
        {"nothing is in the way", {}, 5, 0},
        {"the best rows are taken", {5, 4}, 6, 2},
        {"all rows are taken, so one thing is removed", {1, 2, 3, 4, 5, 6, 7}, 5, 6},
    };
    for (const auto& c : cases) {
        Den den = starting_den();
        Inventory inventory;
        den.rooms[0].items.clear();
        for (int y : c.taken_rows) den.rooms[0].items.push_back(on_floor("toy_yarn", {LAST_COLUMN, y}));
        add_room(den, inventory, "playroom");
        EXPECT_EQ(passage_row(den, 0), c.passage_row) << c.name;
        EXPECT_EQ(den.rooms[0].items.size(), c.things_left) << c.name;
    }
}

TEST(DenRooms, ThePlayRoomNeedsStarsAndAnAchievement) {
    Save save = new_save(0, 0);
    save.games["drip"].best = {3, 3};
    EXPECT_TRUE(rooms_to_add(save).empty()) << "the player has enough stars, but not the achievement";
    save.achievements.add("explorer");
    EXPECT_EQ(rooms_to_add(save), std::vector<std::string_view>({"playroom"}));
    add_room(save.den, save.inventory, "playroom");
    EXPECT_TRUE(rooms_to_add(save).empty()) << "the den has the room already";
}

// ---- repairing a den that was read from a file ----

TEST(DenRepair, AValidDenIsNotChanged) {
    Den den = starting_den();
    Inventory inventory = starting_inventory();
    add_room(den, inventory, "playroom");
    Den repaired = den;
    repair_den(repaired, inventory);
    for (size_t r = 0; r < 2; r++) {
        EXPECT_EQ(items_text(repaired.rooms[r]), items_text(den.rooms[r]));
        EXPECT_EQ(repaired.rooms[r].doors, den.rooms[r].doors);
    }
    EXPECT_EQ(repaired.fip, den.fip);
}

TEST(DenRepair, ThingsThatAreNotOwnedOrDontFitAreRemoved) {
    Den den = starting_den();
    den.rooms[0].items = {
        on_floor("rug_small", {0, 1}),
        on_floor("rug_small", {2, 2}),    // overlaps the first rug
        on_floor("toy_yarn", {0, 5}, 3),  // can't be turned, so its three turns are undone
        on_floor("toy_yarn", {1, 5}),
        on_floor("toy_yarn", {2, 5}),     // the third ball of yarn, but the player only owns two
        on_floor("cushion", {3, 5}),      // the player owns no cushion
        on_floor("bowl_food", {6, 0}),    // in front of the door
        on_floor("bowl_water", {-1, 5}),  // outside the room
    };
    repair_den(den, starting_inventory());
    EXPECT_EQ(items_text(den.rooms[0]), "rug_small@0,1/0 toy_yarn@0,5/0 toy_yarn@1,5/0 ");

    den = starting_den();
    const Inventory nothing;
    repair_den(den, nothing);
    EXPECT_TRUE(den.rooms[0].items.empty());
}

TEST(DenRepair, BrokenPassagesAreRemovedAndTheHouseDoorIsRestored) {
    Den den = starting_den();
    den.rooms.resize(3);  // the new rooms get the names "room1" and "room2"
    den.rooms[1].h = 4;
    den.rooms[0].doors = {
        door_to_left({0, 2}, "room1"),   // the first room has no room on its left
        door_to_right({7, 3}, "room1"),  // valid
        door_to_right({7, 4}, "room2"),  // the room on the right is "room1"
        door_to_right({8, 3}, "room1"),  // outside the room
    };
    den.rooms[1].doors = {
        door_to_left({0, 3}, "snug"),    // valid
        door_to_right({7, 2}, "room2"),  // no door on the other side of the wall
        house_door({3, 4}),              // outside the room
    };
    den.rooms[2].doors = {door_to_left({0, 1}, "room1")};  // no door on the other side of the wall
    den.rooms[0].items = {on_floor("toy_yarn", {6, 0}), on_floor("toy_yarn", {5, 0})};
    den.fip = {.room = 7, .x = 20, .y = -3};  // far outside

    repair_den(den, starting_inventory());
    EXPECT_EQ(den.rooms[2].id, "room2");
    EXPECT_EQ(den.rooms[0].doors, std::vector<DenDoor>({house_door({6, 0}), door_to_right({7, 3}, "room1")}));
    EXPECT_EQ(items_text(den.rooms[0]), "toy_yarn@5,0/0 ") << "the toy at 6,0 was in front of the restored house door";
    EXPECT_EQ(den.rooms[1].doors, std::vector<DenDoor>({door_to_left({0, 3}, "snug")}));
    EXPECT_TRUE(den.rooms[2].doors.empty());
    EXPECT_EQ(den.fip, (DenCell{.room = 2, .x = 7, .y = 0})) << "the Fip must be in the nearest cell";
}

TEST(DenRepair, ANarrowRoomGetsTheHouseDoorInItsLastColumn) {
    Den den = starting_den();
    den.rooms[0].w = 4;
    den.rooms[0].doors.clear();
    repair_den(den, starting_inventory());
    EXPECT_EQ(den.rooms[0].doors, std::vector<DenDoor>({house_door({3, 0})}));
}

// If the list of owned things is damaged, the things in the den must stay.
TEST(DenRepair, ThingsStayIfTheInventoryIsLost) {
    const std::string den_with_five_things =
        R"({"rooms":[{"id":"snug","items":[{"id":"cushion","x":1,"y":1,"r":0},{"id":"cat_tree","x":3,"y":1,"r":0},)"
        R"({"id":"toy_yarn","x":0,"y":5},{"id":"toy_yarn","x":1,"y":5},{"id":"toy_yarn","x":2,"y":5}]}]})";
    for (const char* lost_inventory : {"null", "[]", "7", R"({"owned":[1]})", R"({"treats":2})"}) {
        const std::string stored = R"({"schema":6,"den":)" + den_with_five_things + R"(,"inv":)" + lost_inventory + "}";
        Save save = read_save(stored, 0, 0).value();
        repair_den(save.den, save.inventory);
        EXPECT_EQ(save.den.rooms[0].items.size(), 5) << lost_inventory;
        EXPECT_EQ(save.inventory.owned["bed_basket"].given, 1) << lost_inventory;
    }
    const char* empty_inventory = R"({"schema":6,"inv":{"owned":{}}})";
    Save save = read_save(empty_inventory, 0, 0).value();
    repair_den(save.den, save.inventory);
    EXPECT_TRUE(save.den.rooms[0].items.empty()) << "the inventory isn't lost: the player really owns nothing";
}

TEST(DenRepair, EveryDamagedDenBecomesValid) {
    for (uint32_t seed = 0; seed < 500; seed++) {
        SCOPED_TRACE(seed);
        constexpr double NOW = 1707134400000;
        auto save = read_save(damaged_copy(FULL_SAVE, seed), NOW, seed);
        if (!save) continue;
        Den& den = save->den;
        repair_den(den, save->inventory);
        EXPECT_EQ(den.rooms[0].doors[0].to, "house");
        for (const DenRoom& room : den.rooms)
            for (int i = 0; i < int(room.items.size()); i++) {
                const DenItem& item = room.items[size_t(i)];
                EXPECT_EQ(check_placement(room, item, i), ok);
                EXPECT_LE(placed_count(den, item.id), owned_count(save->inventory, item.id));
            }
        const std::string repaired_once = save_text(*save);
        repair_den(den, save->inventory);
        EXPECT_EQ(save_text(*save), repaired_once) << "the second repair must change nothing";

        // The Fip must be somewhere in the den, even after a room was added.
        add_room(den, save->inventory, "playroom");
        const DenLayout layout = den_layout(den);
        const Cell fip = to_global(layout, den.fip.room, den.fip.x, den.fip.y);
        const std::vector<Cell> only_fip{fip};
        EXPECT_EQ(grid_path(layout.width, layout.height, den_blocked(den, layout), fip, only_fip), only_fip);
    }
}

// ---- what the Fip does by itself ----

// Returns the weight of an option, or 0 if the list doesn't have it. For the kind "use", `id` is the thing to use.
double weight(const std::vector<IdleOption>& options, std::string_view kind, ThingId id = {}) {
    for (const IdleOption& option : options)
        if (option.kind == kind && option.id == id) return option.weight;
    return 0;
}

TEST(Idle, TheFipPrefersWhatItNeedsMostAndWhatSuitsItsTrait) {
    // Factors that increase the weight of an option.
    constexpr double RAISES_LOWEST_NEED = 2.5, THING_SUITS_TRAIT = 2, NAP_SUITS_SLEEPY_FIP = 3;
    constexpr double USUAL_NAP_WEIGHT = 0.7;
    const Den den = starting_den();
    Care care;  // all needs are equal; in that case, food counts as the lowest
    EXPECT_EQ(weight(idle_options(den, care, Trait::curious), "use", "bowl_food"), RAISES_LOWEST_NEED);

    care.food = 50;
    care.play = care.love = 40;  // play and love are equal; in that case, play counts as the lowest
    auto options = idle_options(den, care, Trait::curious);
    EXPECT_EQ(weight(options, "use", "window"), RAISES_LOWEST_NEED * THING_SUITS_TRAIT);
    EXPECT_EQ(weight(options, "use", "bed_basket"), 1);

    care.love = 39;  // love is the lowest need now
    options = idle_options(den, care, Trait::sleepy);
    EXPECT_EQ(weight(options, "use", "bed_basket"), RAISES_LOWEST_NEED * THING_SUITS_TRAIT);
    EXPECT_DOUBLE_EQ(weight(options, "nap"), USUAL_NAP_WEIGHT * NAP_SUITS_SLEEPY_FIP);
}

TEST(Idle, TheFipDoesntRepeatItsLastActivity) {
    const Den den = starting_den();
    const Care care;
    const IdleOption played_with_yarn = {.kind = "use", .item_index = 5, .id = "toy_yarn"};
    const IdleOption napped = {.kind = "nap", .id = {}};
    const auto all_options = idle_options(den, care, Trait::sleepy);
    const auto after_yarn = idle_options(den, care, Trait::sleepy, played_with_yarn);
    EXPECT_EQ(weight(after_yarn, "use", "toy_yarn"), 0);
    EXPECT_EQ(after_yarn.size(), all_options.size() - 1);
    EXPECT_EQ(weight(idle_options(den, care, Trait::sleepy, napped), "nap"), 0);
}

TEST(Idle, OptionsWithAHighWeightTendToComeFirst) {
    const std::vector<IdleOption> options = {
        {.kind = "heavy", .weight = 5, .id = {}},
        {.kind = "medium", .weight = 2.5, .id = {}},
        {.kind = "light", .weight = 1, .id = {}},
        {.kind = "fair", .weight = 1.6, .id = {}},
    };
    std::string order;
    for (const IdleOption& option : idle_order(options, Mulberry32{7})) order += std::string(option.kind) + " ";
    EXPECT_EQ(order, "light fair heavy medium ") << "the same seed must always give the same order";

    constexpr int TRIES = 10000;
    constexpr double SUM_OF_WEIGHTS = 5 + 2.5 + 1 + 1.6, HEAVY_SHARE = 5 / SUM_OF_WEIGHTS;
    Mulberry32 random{1};
    int times_heavy_came_first = 0;
    for (int i = 0; i < TRIES; i++)
        if (idle_order(options, random)[0].kind == "heavy") times_heavy_came_first++;
    EXPECT_NEAR(double(times_heavy_came_first) / TRIES, HEAVY_SHARE, 0.02);
}

TEST(Idle, AThingHelpsHalfAsMuchIfTheFipChoseItItself) {
    const Use& playing_with_yarn = *ThingId("toy_yarn")->use;
    constexpr bool PLAYER_ASKED = true, FIP_CHOSE = false;
    EXPECT_EQ(use_gain(playing_with_yarn, PLAYER_ASKED), 15);
    EXPECT_EQ(use_gain(playing_with_yarn, FIP_CHOSE), 7.5);
}

}  // namespace
}  // namespace tuft
