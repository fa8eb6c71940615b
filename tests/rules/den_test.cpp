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

DenRoom snug() { return starting_den().rooms[0]; }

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
// Returns the things in a room as text, with their cell and their turn: "window@3,0/0 ".
std::string items_text(const DenRoom& room) {
    std::string all;
    for (const DenItem& item : room.items) {
        const std::string place = text(Cell{item.x, item.y}) + "/" + std::to_string(int(item.turn_steps));
        all += std::string(item.id.text()) + "@" + place + " ";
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

    const DenItem turned_basket = on_floor("bed_basket", {0, 0}, 1);  // can only be flipped
    EXPECT_EQ(footprint(turned_basket), (Footprint{.w = 2, .h = 1}));
    EXPECT_TRUE(is_mirrored(turned_basket));
}

// The new den's window is on the wall in columns 1 and 2, its rug covers the cells from 2,3 to 4,4, and the door to the
// house is at 6,0.
TEST(DenPlacement, ThingsNeedAFreePlaceAwayFromDoors) {
    constexpr int THE_WINDOW = 0, THE_RUG = 1;  // indexes of things that are moved, and so aren't in their own way
    const struct {
        DenItem item;
        PlacementVerdict verdict;
        int moved_item = -1;  // -1 if the thing is new
    } cases[] = {
        // on the wall
        {on_wall("window", 5), door},
        {on_wall("window", 6), door},
        {on_wall("window", 7), edge},
        {on_wall("window", -1), edge},
        {on_wall("window", 0), taken},
        {on_wall("window", 2), ok, THE_WINDOW},
        {{"window", 3, 9, 0}, ok},  // y doesn't matter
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
        EXPECT_EQ(check_placement(snug(), c.item, c.moved_item), c.verdict)
            << c.item.id.text() << " at " << c.item.x << "," << c.item.y;
}

TEST(DenPlacement, TheFipUsesAThingFromBelowFromOnTopOrFromBesideIt) {
    constexpr int WINDOW = 0, RUG = 1, FOOD_BOWL = 3;  // indexes of the new den's things
    const DenRoom room = snug();
    EXPECT_EQ(text(use_cells_of(room, WINDOW)), "1,0 2,0 ");
    EXPECT_EQ(text(use_cells_of(room, RUG)), "2,3 3,3 4,3 2,4 3,4 4,4 ");
    EXPECT_EQ(text(use_cells_of(room, FOOD_BOWL)), "1,3 0,2 ") << "the water bowl blocks a third cell";

    DenRoom room_with_photo;
    room_with_photo.items = {on_wall("keep_photo", 0)};
    EXPECT_TRUE(use_cells_of(room_with_photo, 0).empty()) << "the Fip can't use a photo";
}

TEST(DenPlacement, FindsTheNearestFreePlace) {
    DenRoom room = snug();
    EXPECT_EQ(find_spot(room, "cushion", 4, 4), on_floor("cushion", {4, 3}))
        << "four cells are equally near, so the row at the back comes first";
    EXPECT_EQ(find_spot(room, "window", 0, 7), on_wall("window", 3));
    EXPECT_EQ(find_spot(room, "keep_photo", 4, 0), on_wall("keep_photo", 7))
        << "columns 3 and 4 are kept for a wide thing";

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

// Two rooms of 8 × 8 cells are side by side. Column 8 is the wall between them, with a passage in row 5.
TEST(DenLayout, APassageConnectsTwoRooms) {
    Den den = starting_den();
    EXPECT_FALSE(room_cell_at(den_layout(den), den, 8, 3)) << "there is only one room yet";

    Inventory inventory = starting_inventory();
    add_room(den, inventory, "playroom");
    const DenLayout layout = den_layout(den);
    EXPECT_EQ(layout.room_columns, std::vector<int>({0, 9}));
    EXPECT_EQ(layout.passage_rows, std::vector<int>({5, -1}));
    EXPECT_EQ(layout.width, 17);
    EXPECT_EQ(room_cell_at(layout, den, 8, 5), (RoomCell{.room = 0, .x = 8, .y = 5, .in_passage = true}));
    EXPECT_EQ(room_cell_at(layout, den, 9, 5), (RoomCell{.room = 1, .x = 0, .y = 5}));

    const IsBlocked blocked = den_blocked(den, layout);
    const Cell passage = {8, 5}, wall = {8, 4}, right_of_den = {17, 5}, above_den = {0, -1}, food_bowl = {0, 3};
    EXPECT_FALSE(blocked(passage.x, passage.y));
    for (const Cell cell : {wall, right_of_den, above_den, food_bowl})
        EXPECT_TRUE(blocked(cell.x, cell.y)) << text(cell);

    const auto path = [&](Cell from, const std::vector<Cell>& goals) {
        return grid_path(layout.width, layout.height, blocked, from, goals);
    };
    EXPECT_EQ(text(path({6, 5}, {{10, 5}})), "6,5 7,5 8,5 9,5 10,5 ");
    constexpr int BED = 2;  // index of the basket in the first room
    EXPECT_FALSE(path({0, 0}, use_cells_of(den.rooms[0], BED)).empty());
}

TEST(DenLayout, APassageNeedsADoorOnBothSides) {
    Den den = starting_den();
    Inventory inventory = starting_inventory();
    add_room(den, inventory, "playroom");
    den.rooms[1].doors.clear();
    EXPECT_TRUE(den_blocked(den, den_layout(den))(8, 5));
}

TEST(DenLayout, CellsBelowALowerRoomAreBlocked) {
    Den den = starting_den();
    Inventory inventory = starting_inventory();
    add_room(den, inventory, "playroom");
    den.rooms[1].h = 4;
    const DenLayout layout = den_layout(den);
    const Cell below_playroom = {10, 4};
    EXPECT_EQ(layout.height, 8) << "the other room still has 8 rows";
    EXPECT_TRUE(den_blocked(den, layout)(below_playroom.x, below_playroom.y));
    EXPECT_FALSE(room_cell_at(layout, den, below_playroom.x, below_playroom.y));
}

TEST(DenRooms, ANewPassageAvoidsThingsIfPossible) {
    const struct {
        const char* name;
        std::vector<int> taken_rows;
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
        for (int y : c.taken_rows) den.rooms[0].items.push_back(on_floor("toy_yarn", {7, y}));
        add_room(den, inventory, "playroom");
        EXPECT_EQ(passage_row(den, 0), c.passage_row) << c.name;
        EXPECT_EQ(den.rooms[0].items.size(), c.things_left) << c.name;
    }
}

TEST(DenRooms, ThePlayRoomNeedsStarsAndAnAchievement) {
    Save save = new_save(0, 0);
    save.games["drip"].best = {3, 3};
    EXPECT_TRUE(rooms_to_add(save).empty());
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
        on_floor("toy_yarn", {0, 5}, 3),  // can't be turned, so the turn is undone
        on_floor("toy_yarn", {1, 5}),
        on_floor("toy_yarn", {2, 5}),     // the player only owns two
        on_floor("cushion", {3, 5}),      // the player owns none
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
        door_to_left({0, 2}, "room1"),   // there is no room on the left
        door_to_right({7, 3}, "room1"),  // valid
        door_to_right({7, 4}, "room2"),  // isn't the neighbour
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
    EXPECT_EQ(items_text(den.rooms[0]), "toy_yarn@5,0/0 ") << "the other one was in front of the new house door";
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
    EXPECT_TRUE(save.den.rooms[0].items.empty()) << "an empty inventory isn't a lost one";
}

TEST(DenRepair, EveryDamagedDenBecomesValid) {
    for (uint32_t seed = 0; seed < 500; seed++) {
        SCOPED_TRACE(seed);
        auto save = read_save(damaged_copy(FULL_SAVE, seed), 1707134400000, seed);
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

// Returns the weight of an option, or 0 if the Fip can't choose it. `id` is the thing for the kind "use".
double weight(const std::vector<IdleOption>& options, std::string_view kind, ThingId id = {}) {
    for (const IdleOption& option : options)
        if (option.kind == kind && option.id == id) return option.weight;
    return 0;
}

TEST(Idle, TheFipPrefersWhatItNeedsMostAndWhatSuitsItsTrait) {
    const Den den = starting_den();
    Care care;  // all needs are equal, so food counts as the lowest
    EXPECT_EQ(weight(idle_options(den, care, Trait::curious), "use", "bowl_food"), 2.5);

    care.food = 50;
    care.play = care.love = 40;  // play comes first, so it counts as the lowest
    EXPECT_EQ(weight(idle_options(den, care, Trait::curious), "use", "window"), 5);
    EXPECT_EQ(weight(idle_options(den, care, Trait::curious), "use", "bed_basket"), 1);

    care.love = 39;
    const auto options = idle_options(den, care, Trait::sleepy);
    EXPECT_EQ(weight(options, "use", "bed_basket"), 5);
    EXPECT_DOUBLE_EQ(weight(options, "nap"), 2.1);
}

TEST(Idle, TheFipDoesntRepeatItself) {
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

TEST(Idle, TheOrderIsRandomButFollowsTheWeights) {
    const std::vector<IdleOption> options = {
        {.kind = "first", .weight = 5, .id = {}},
        {.kind = "second", .weight = 2.5, .id = {}},
        {.kind = "third", .weight = 1, .id = {}},
        {.kind = "fourth", .weight = 1.6, .id = {}},
    };
    std::string order;
    for (const IdleOption& option : idle_order(options, Mulberry32{7})) order += std::string(option.kind) + " ";
    EXPECT_EQ(order, "third fourth first second ");

    constexpr int TRIES = 10000;
    constexpr double SUM_OF_WEIGHTS = 10.1;
    Mulberry32 random{1};
    int times_first = 0;
    for (int i = 0; i < TRIES; i++)
        if (idle_order(options, random)[0].kind == "first") times_first++;
    EXPECT_NEAR(double(times_first) / TRIES, 5 / SUM_OF_WEIGHTS, 0.02);
}

TEST(Idle, AThingHelpsHalfAsMuchIfTheFipChoseItItself) {
    constexpr bool PLAYER_ASKED = false;
    EXPECT_EQ(use_gain(*ThingId("toy_yarn")->use, PLAYER_ASKED), 7.5);
}

}  // namespace
}  // namespace tuft
