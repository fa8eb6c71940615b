// The den: where things may be placed, paths through the rooms, repairing a damaged den, and what the Fip does on its
// own.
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

TEST(DenPlacement, TurnedThings) {
    for (int r = 0; r < 4; r++) {
        const DenItem rug{"rug_small", 0, 0, r};
        EXPECT_EQ(footprint(rug), r % 2 ? (Footprint{2, 3}) : (Footprint{3, 2}));
        EXPECT_EQ(is_mirrored(rug), r >= 2);
    }
    EXPECT_EQ(footprint({"bed_basket", 0, 0, 1}), (Footprint{2, 1}));
    EXPECT_TRUE(is_mirrored({"bed_basket", 0, 0, 1}));
    EXPECT_EQ(text(item_cells({"rug_small", 4, 5, 1})), "4,5 5,5 4,6 5,6 4,7 5,7 ");
    EXPECT_EQ(text(item_cells({"window", 4, 0, 0})), "");
}

TEST(DenPlacement, ChecksEdgesDoorsAndOtherThings) {
    const struct {
        DenItem item;
        PlacementVerdict verdict;
        int skip = -1;
    } cases[] = {
        {{"window", 5, 0, 0}, door},  {{"window", 6, 0, 0}, door},     {{"window", 7, 0, 0}, edge},  {{"window", -1, 0, 0}, edge},
        {{"window", 0, 0, 0}, taken}, {{"window", 2, 0, 0}, ok, 0},    {{"window", 3, 9, 0}, ok},
        {{"cushion", 6, 0, 0}, door}, {{"cushion", 2, 3, 0}, ok},      {{"cushion", 4, 4, 0}, taken}, {{"cushion", 8, 0, 0}, edge},
        {{"cushion", 0, -1, 0}, edge}, {{"rug_big", 4, 4, 0}, taken},  {{"rug_small", 3, 3, 0}, ok, 1},
        {{"rug_small", 5, 0, 0}, door}, {{"rug_small", 6, 5, 0}, edge}, {{"rug_small", 6, 5, 1}, ok},
        {{"cushion", 1000000000, 1000000000, 0}, edge},
    };
    for (const auto& c : cases)
        EXPECT_EQ(check_placement(snug(), c.item, c.skip), c.verdict) << c.item.id.text() << " " << c.item.x << "," << c.item.y;
}

TEST(DenPlacement, CellsFromWhichTheFipUsesAThing) {
    const DenRoom room = snug();
    EXPECT_EQ(text(use_cells_of(room, 0)), "1,0 2,0 ");                  // below the window
    EXPECT_EQ(text(use_cells_of(room, 1)), "2,3 3,3 4,3 2,4 3,4 4,4 ");  // on the rug
    EXPECT_EQ(text(use_cells_of(room, 3)), "1,3 0,2 ");                  // beside the bowl; the water bowl blocks a third cell
    DenRoom room_with_photo;
    room_with_photo.items = {{"keep_photo", 0, 0, 0}};
    EXPECT_TRUE(use_cells_of(room_with_photo, 0).empty());  // the Fip can't use a photo
}

TEST(DenPlacement, FindsTheNearestFreeSpot) {
    DenRoom room = snug();
    // Four cells are equally near: the row at the back comes first.
    EXPECT_EQ(find_spot(room, "cushion", 4, 4), (DenItem{"cushion", 4, 3, 0}));
    EXPECT_EQ(find_spot(room, "window", 0, 7), (DenItem{"window", 3, 0, 0}));
    EXPECT_EQ(find_spot(room, "keep_photo", 4, 0), (DenItem{"keep_photo", 7, 0, 0})) << "columns 3 and 4 are kept for a wide thing";
    room.items.insert(room.items.end(), {{"keep_photo", 0, 0, 0}, {"keep_photo", 7, 0, 0}});
    EXPECT_EQ(find_spot(room, "keep_photo", 5, 0), (DenItem{"keep_photo", 4, 0, 0})) << "the \"House\" sign hides column 5";
    room.items.push_back({"window", 3, 0, 0});
    EXPECT_FALSE(find_spot(room, "window", 0, 7));
    EXPECT_EQ(find_spot(room, "keep_photo", 0, 0), (DenItem{"keep_photo", 5, 0, 0}));
}

TEST(DenLayout, RoomsSideBySide) {
    Den den = starting_den();
    EXPECT_FALSE(room_cell_at(den_layout(den), den, 8, 3));

    Inventory inventory = starting_inventory();
    const DenRoom* room = add_room(den, inventory, "playroom");
    ASSERT_TRUE(room);
    EXPECT_EQ(items_text(*room), "window@3,0/0 ");
    EXPECT_EQ(inventory.owned["window"].given, 2);
    EXPECT_FALSE(add_room(den, inventory, "playroom"));
    EXPECT_FALSE(add_room(den, inventory, "ballroom"));

    DenLayout layout = den_layout(den);
    EXPECT_EQ(layout.room_columns, std::vector<int>({0, 9}));
    EXPECT_EQ(layout.passage_rows, std::vector<int>({5, -1}));
    EXPECT_EQ(layout.width, 17);
    EXPECT_EQ(room_cell_at(layout, den, 8, 5), (RoomCell{0, 8, 5, true}));
    EXPECT_EQ(room_cell_at(layout, den, 9, 5), (RoomCell{1, 0, 5}));
    IsBlocked blocked = den_blocked(den, layout);
    EXPECT_FALSE(blocked(8, 5));
    EXPECT_TRUE(blocked(8, 4) && blocked(17, 5) && blocked(0, -1) && blocked(0, 3));
    EXPECT_EQ(text(grid_path(layout.width, layout.height, blocked, {6, 5}, std::vector<Cell>{{10, 5}})), "6,5 7,5 8,5 9,5 10,5 ");
    const std::vector<Cell> bed = use_cells_of(den.rooms[0], 2);
    EXPECT_FALSE(grid_path(layout.width, layout.height, blocked, {0, 0}, bed).empty());

    den.rooms[1].h = 4;  // the passage's row is now outside of the room
    layout = den_layout(den);
    EXPECT_EQ(layout.height, 8);
    EXPECT_TRUE(den_blocked(den, layout)(10, 4));
    EXPECT_FALSE(room_cell_at(layout, den, 10, 4));
    den.rooms[1].doors.clear();
    EXPECT_TRUE(den_blocked(den, den_layout(den))(8, 5));
}

TEST(DenRooms, PassageAvoidsThings) {
    const struct {
        std::vector<int> taken_rows;
        int passage_row;
        size_t things_left;
    } cases[] = {{{}, 5, 0}, {{5, 4}, 6, 2}, {{1, 2, 3, 4, 5, 6, 7}, 5, 6}};
    for (const auto& c : cases) {
        Den den = starting_den();
        Inventory inventory;
        den.rooms[0].items.clear();
        for (int y : c.taken_rows) den.rooms[0].items.push_back({"toy_yarn", 7, y, 0});
        add_room(den, inventory, "playroom");
        EXPECT_EQ(passage_row(den, 0), c.passage_row);
        EXPECT_EQ(den.rooms[0].items.size(), c.things_left);
    }
}

TEST(DenRooms, UnlockedByStarsAndAchievement) {
    Save save = new_save(0, 0);
    save.games["drip"].best = {3, 3};
    EXPECT_TRUE(rooms_to_add(save).empty());
    save.achievements.add("explorer");
    EXPECT_EQ(rooms_to_add(save), std::vector<std::string_view>({"playroom"}));
    add_room(save.den, save.inventory, "playroom");
    EXPECT_TRUE(rooms_to_add(save).empty());
}

TEST(DenRepair, ValidDenIsNotChanged) {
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

TEST(DenRepair, RemovesThingsThatAreNotOwnedOrDoNotFit) {
    Den den = starting_den();
    den.rooms[0].items = {{"rug_small", 0, 1, 0}, {"rug_small", 2, 2, 0}, {"toy_yarn", 0, 5, 3}, {"toy_yarn", 1, 5, 0}, {"toy_yarn", 2, 5, 0},
                          {"cushion", 3, 5, 0},   {"bowl_food", 6, 0, 0}, {"bowl_water", -1, 5, 0}};
    repair_den(den, starting_inventory());
    EXPECT_EQ(items_text(den.rooms[0]), "rug_small@0,1/0 toy_yarn@0,5/0 toy_yarn@1,5/0 ");

    den = starting_den();
    repair_den(den, Inventory{});
    EXPECT_TRUE(den.rooms[0].items.empty());
}

TEST(DenRepair, RemovesBrokenPassagesAndRestoresTheHouseDoor) {
    Den den = starting_den();
    den.rooms.resize(3);
    den.rooms[1].h = 4;
    den.rooms[0].doors = {{0, 2, "room1", "W"}, {7, 3, "room1", "E"}, {7, 4, "room2", "E"}, {8, 3, "room1", "E"}};
    den.rooms[1].doors = {{0, 3, "snug", "W"}, {7, 2, "room2", "E"}, {3, 4, "house", ""}};
    den.rooms[2].doors = {{0, 1, "room1", "W"}};
    den.rooms[0].items = {{"toy_yarn", 6, 0, 0}, {"toy_yarn", 5, 0, 0}};
    den.fip = {7, 20, -3};
    repair_den(den, starting_inventory());
    EXPECT_EQ(den.rooms[2].id, "room2");
    EXPECT_EQ(den.rooms[0].doors, std::vector<DenDoor>({{6, 0, "house", ""}, {7, 3, "room1", "E"}}));
    EXPECT_EQ(items_text(den.rooms[0]), "toy_yarn@5,0/0 ");  // the other one was in front of the new house door
    EXPECT_EQ(den.rooms[1].doors, std::vector<DenDoor>({{0, 3, "snug", "W"}}));
    EXPECT_TRUE(den.rooms[2].doors.empty());
    EXPECT_EQ(den.fip, (DenCell{2, 7, 0}));

    den.rooms.resize(1);
    den.rooms[0].w = 4;
    den.rooms[0].doors.clear();
    repair_den(den, starting_inventory());
    EXPECT_EQ(den.rooms[0].doors, std::vector<DenDoor>({{3, 0, "house", ""}}));
}

// If the list of owned things is damaged, the things in the den must stay.
TEST(DenRepair, KeepsThingsIfTheInventoryIsLost) {
    for (const char* inv : {"null", "[]", "7", R"({"owned":[1]})", R"({"treats":2})"}) {
        const std::string den = R"({"rooms":[{"id":"snug","items":[{"id":"cushion","x":1,"y":1,"r":0},{"id":"cat_tree","x":3,"y":1,"r":0},)"
                                R"({"id":"toy_yarn","x":0,"y":5},{"id":"toy_yarn","x":1,"y":5},{"id":"toy_yarn","x":2,"y":5}]}]})";
        const std::string stored = R"({"schema":6,"den":)" + den + R"(,"inv":)" + inv + "}";
        Save save = read_save(stored, 0, 0).value();
        repair_den(save.den, save.inventory);
        EXPECT_EQ(save.den.rooms[0].items.size(), 5) << inv;
        EXPECT_EQ(save.inventory.owned["bed_basket"].given, 1) << inv;
    }
    Save save = read_save(R"({"schema":6,"inv":{"owned":{}}})", 0, 0).value();
    repair_den(save.den, save.inventory);
    EXPECT_TRUE(save.den.rooms[0].items.empty());
}

TEST(DenRepair, EveryDamagedDenBecomesValid) {
    for (uint32_t seed = 0; seed < 500; seed++) {
        auto save = read_save(Damage(seed).done_to(FULL_SAVE), 1707134400000, seed);
        if (!save) continue;
        Den& den = save->den;
        repair_den(den, save->inventory);
        EXPECT_EQ(den.rooms[0].doors[0].to, "house") << seed;
        for (const DenRoom& room : den.rooms)
            for (int i = 0; i < int(room.items.size()); i++) {
                const DenItem& item = room.items[size_t(i)];
                EXPECT_EQ(check_placement(room, item, i), ok) << seed;
                EXPECT_LE(placed_count(den, item.id), owned_count(save->inventory, item.id)) << seed;
            }
        const std::string repaired_once = save_text(*save);
        repair_den(den, save->inventory);
        EXPECT_EQ(save_text(*save), repaired_once) << seed;

        add_room(den, save->inventory, "playroom");
        const DenLayout layout = den_layout(den);
        const Cell fip = to_global(layout, den.fip.room, den.fip.x, den.fip.y);
        const std::vector<Cell> only_fip{fip};
        EXPECT_EQ(grid_path(layout.width, layout.height, den_blocked(den, layout), fip, only_fip), only_fip) << seed;
    }
}

double weight(const std::vector<IdleOption>& options, std::string_view kind, ThingId id = {}) {
    for (const IdleOption& o : options)
        if (o.kind == kind && o.id == id) return o.weight;
    return 0;
}

TEST(Idle, PrefersTheLowestNeedAndWhatSuitsTheTrait) {
    const Den den = starting_den();
    Care care;
    // All needs are equal, so food counts as the lowest.
    EXPECT_EQ(weight(idle_options(den, care, Trait::curious), "use", "bowl_food"), 2.5);
    care.food = 50, care.play = care.love = 40;
    EXPECT_EQ(weight(idle_options(den, care, Trait::curious), "use", "window"), 5);
    EXPECT_EQ(weight(idle_options(den, care, Trait::curious), "use", "bed_basket"), 1);
    care.love = 39;
    const auto sleepy = idle_options(den, care, Trait::sleepy);
    EXPECT_EQ(weight(sleepy, "use", "bed_basket"), 5);
    EXPECT_DOUBLE_EQ(weight(sleepy, "nap"), 2.1);

    const auto later = idle_options(den, care, Trait::sleepy, IdleOption{"use", 1, 0, 5, "toy_yarn"});
    EXPECT_EQ(weight(later, "use", "toy_yarn"), 0);
    EXPECT_EQ(later.size(), sleepy.size() - 1);
    EXPECT_EQ(weight(idle_options(den, care, Trait::sleepy, IdleOption{"nap", 1, 0, 0, {}}), "nap"), 0);
}

TEST(Idle, OrderIsRandomButFollowsTheWeights) {
    const std::vector<IdleOption> options = {{"first", 5, 0, 0, {}}, {"second", 2.5, 0, 0, {}}, {"third", 1, 0, 0, {}}, {"fourth", 1.6, 0, 0, {}}};
    std::string order;
    for (const IdleOption& o : idle_order(options, Mulberry32{7})) order += std::string(o.kind) + " ";
    EXPECT_EQ(order, "third fourth first second ");

    Mulberry32 random{1};
    int times_first = 0;
    for (int i = 0; i < 10000; i++) times_first += idle_order(options, random)[0].kind == "first";
    EXPECT_NEAR(times_first / 10000.0, 5 / 10.1, 0.02);
    EXPECT_EQ(use_gain(*ThingId("toy_yarn")->use, false), 7.5);
}

}  // namespace
}  // namespace tuft
