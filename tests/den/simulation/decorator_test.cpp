#include "den/simulation/decorator.h"

#include "den/simulation/household.h"
#include "rules/den/catalogue.h"
#include "rules/den/rooms.h"
#include "rules/den/shop.h"
#include "support/dens.h"

namespace tuft::den {
namespace {

constexpr Vec2 in_cell(double x, double y) { return cell_corner(x + 0.5, y + 0.5); }

struct Decorated : Household {
    Decorator& deco = world.decorator;
    Decorated() { deco.begin(); }
    const DenItem& item(int i = 0, int room = 0) const { return save.den.rooms[size_t(room)].items[size_t(i)]; }
    bool drag(Vec2 from, Vec2 to) {
        deco.grab(world.map.thing_at(from).value(), from);
        deco.move_carried(to);
        return deco.drop_carried();
    }
    // Returns all toasts since the last call.
    std::string new_toasts() {
        take_news();
        std::string all;
        for (const std::string& toast : std::exchange(toasts, {})) all += toast;
        return all;
    }
    void set_owned(ThingId id, int copies) { save.inventory.owned[id.text()].earn = copies; }
};

TEST(Decorator, AThingStandsOneRowBehindTheFingerThatHoldsIt) {
    Decorated home;
    home.keep_only({"toy_yarn", 3, 3, 0});
    home.new_toasts();
    EXPECT_TRUE(home.drag(in_cell(3, 3), in_cell(4, 3)));
    EXPECT_EQ(home.item(), (DenItem{"toy_yarn", 4, 2, 0}));
    EXPECT_EQ(home.deco.selected, (ThingRef{0, 0}));
    EXPECT_EQ(home.new_toasts(), "");
    EXPECT_EQ(home.event_count(daily::Event::Type::move), 1);

    EXPECT_TRUE(home.drag(in_cell(4, 2), in_cell(4, 3))) << "back onto its own cells";
    EXPECT_TRUE(home.drag(in_cell(4, 2), in_cell(4, 1)));
    EXPECT_FALSE(home.drag(in_cell(4, 0), in_cell(5, 0)));
    EXPECT_EQ(home.new_toasts(), "Keep it inside the room");
    EXPECT_TRUE(home.deco.refused);
    EXPECT_EQ(home.item(), (DenItem{"toy_yarn", 4, 0, 0}));

    // A wide thing is held by the cell that was touched. A tall thing can also be held by its top.
    home.keep_only({"rug_small", 1, 2, 0});
    EXPECT_TRUE(home.drag(in_cell(3, 3), in_cell(6, 6)));
    EXPECT_EQ(home.item(), (DenItem{"rug_small", 4, 4, 0}));
    home.keep_only({"post_scratch", 2, 4, 0});
    const Vec2 top = in_cell(2, 4) - Vec2{0, thing_height("post_scratch")};
    EXPECT_TRUE(home.drag(top, top + Vec2{CELL_WIDTH, 0}));
    EXPECT_EQ(home.item(), (DenItem{"post_scratch", 3, 3, 0}));
}

TEST(Decorator, AnImpossibleMoveChangesNothingAndAToastSaysWhy) {
    Decorated home;
    add_room(home.save.den, home.save.inventory, "playroom");
    home.keep_only({"toy_yarn", 3, 3, 0});
    home.save.den.rooms[0].items.push_back({"bed_basket", 5, 6, 0});
    home.world.on_den_changed();
    const auto before = home.save.den.rooms[0].items;
    struct {
        Vec2 to;
        std::string_view words;
    } const CASES[] = {
        {in_cell(6, 7), "Something's already there"},
        {in_cell(6, 1), "Keep the doorway clear"},
        {in_cell(8, 4), "Keep it inside the room"},
        {in_cell(-3, 4), "Keep it inside the room"},
        {in_cell(3, 30), "Keep it inside the room"},
    };
    for (const auto& [to, words] : CASES) {
        home.sounds.clear();
        EXPECT_FALSE(home.drag(in_cell(3, 3), to));
        EXPECT_EQ(home.new_toasts(), words);
        EXPECT_TRUE(home.has_played("nope"));
        EXPECT_EQ(home.save.den.rooms[0].items, before);
    }
    home.run_until([&] { return !home.deco.refused; }, 1);
    EXPECT_FALSE(home.deco.refused);
}

TEST(Decorator, ASpareThingFindsTheNearestPlace) {
    Decorated home;
    home.keep_only({"toy_yarn", 2, 5, 0});
    home.set_owned("cushion", 80);
    const Cell order[] = {{2, 4}, {1, 5}, {3, 5}, {2, 3}};  // the fourth side of the ball stays free
    for (const Cell cell : order) {
        ASSERT_TRUE(home.deco.place_spare("cushion", in_cell(2, 5)));
        EXPECT_EQ(home.world.map.item(home.deco.selected)->x, cell.x);
        EXPECT_EQ(home.world.map.item(home.deco.selected)->y, cell.y);
    }
    EXPECT_FALSE(home.deco.place_spare("cat_tree", in_cell(2, 5))) << "there is none";
    EXPECT_EQ(home.new_toasts(), "");
    while (home.deco.place_spare("cushion", in_cell(2, 5))) {}
    EXPECT_EQ(home.world.pending_news.unplaceable, ThingId("cushion"));
    EXPECT_EQ(home.new_toasts(), "Drag it where you like, then tap Done") << "there is room, where it hides something";
    DenRoom& room = home.save.den.rooms[0];
    while (const auto spot = find_spot(room, "cushion", 0, 0)) room.items.push_back(*spot);
    home.world.on_den_changed();
    EXPECT_FALSE(home.deco.place_spare("cushion", in_cell(2, 5)));
    EXPECT_EQ(home.new_toasts(), "No room left. Put something away first");
    home.set_owned("keep_photo", 80);
    while (home.deco.place_spare("keep_photo", in_cell(2, 5))) {}
    EXPECT_EQ(home.new_toasts(), "No room left on the wall. Take something down first");
}

TEST(Decorator, ASpareThingGoesElsewhereWhereItWouldHideSomething) {
    const struct {
        const char* what;
        std::vector<DenItem> standing;
        DenItem wish, gets;
    } CASES[] = {
        {"what is behind it", {{"cushion", 3, 3, 0}}, {"cat_tree", 3, 4, 0}, {"cat_tree", 2, 4, 0}},
        {"the last bit that another one left of it", {{"cushion", 3, 3, 0}, {"post_scratch", 3, 5, 0}}, {"tv_birds", 3, 4, 0}, {"tv_birds", 2, 4, 0}},
        {"itself", {{"cat_tree", 3, 4, 0}}, {"cushion", 3, 3, 0}, {"cushion", 2, 3, 0}},
        {"the rest of a rug", {{"knead_blanket", 3, 3, 0}, {"cushion", 3, 3, 0}}, {"plant_pot", 4, 3, 0}, {"plant_pot", 4, 2, 0}},
        {"the door", {{"cushion", 0, 7, 0}}, {"wand_stand", 6, 1, 0}, {"wand_stand", 5, 1, 0}},
    };
    for (const auto& [what, standing, wish, gets] : CASES) {
        SCOPED_TRACE(what);
        Decorated home;
        home.keep_only(standing[0]);
        home.save.den.rooms[0].items = standing;
        home.set_owned(wish.id, 1);
        home.world.on_den_changed();
        ASSERT_TRUE(home.deco.place_spare(wish.id, in_cell(wish.x, wish.y)));
        const DenItem& stands = *home.world.map.item(home.deco.selected);
        EXPECT_EQ(stands, gets) << stands.x << "," << stands.y;
    }
}

// A finger takes the thing in front. Only if the selected thing is hidden, the finger takes that, within its outline.
TEST(Decorator, AHiddenThingIsDraggedByItsOutlineWhileItIsSelected) {
    Decorated home;
    home.keep_only({"bowl_food", 3, 3, 0});
    auto& items = home.save.den.rooms[0].items;
    items.insert(items.end(), {{"cat_tree", 3, 4, 0}, {"bowl_water", 5, 3, 0}, {"cushion", 5, 4, 0}});
    home.world.on_den_changed();
    const ThingRef bowl{0, 0}, tree{0, 1}, water{0, 2}, cushion{0, 3};
    EXPECT_EQ(home.deco.grabbable_at(in_cell(3, 3)), tree);
    home.deco.select(bowl);
    EXPECT_EQ(home.deco.grabbable_at(in_cell(3, 3)), bowl);
    EXPECT_EQ(home.deco.grabbable_at(in_cell(3, 4)), tree);
    EXPECT_EQ(home.deco.grabbable_at(in_cell(6, 6)), ThingRef{});
    home.deco.select(water);
    const Vec2 both = cell_corner(5.5, 4) - Vec2{0, 2};
    EXPECT_EQ(home.deco.grabbable_at(both), cushion) << "the bowl behind it can be touched elsewhere";
}

TEST(Decorator, TurnsWhereThereIsRoomAndPutsAway) {
    Decorated home;
    home.keep_only({"rug_small", 2, 6, 0});
    home.deco.select_at(in_cell(3, 6));
    EXPECT_FALSE(home.deco.turn_selected());
    EXPECT_EQ(home.new_toasts(), "No room to turn it here");
    EXPECT_EQ(home.item().turn_steps, 0);

    home.keep_only({"bed_basket", 2, 6, 0});
    home.deco.select_at(in_cell(3, 6));
    EXPECT_TRUE(home.deco.turn_selected() && home.item().turn_steps == 1);
    EXPECT_TRUE(home.deco.turn_selected() && home.item().turn_steps == 0);
    EXPECT_TRUE(home.deco.put_away_selected());
    EXPECT_EQ(home.new_toasts(), "Basket bed put away");
    EXPECT_EQ(spare_count(home.save, "bed_basket"), 1);
    EXPECT_FALSE(home.deco.put_away_selected() || home.deco.turn_selected()) << "nothing is selected";
}

TEST(Decorator, TheFipMakesRoomAndTheMapFindsUnreachableThings) {
    Decorated home;
    home.keep_only({"toy_yarn", 7, 7, 0}, {3, 3});
    EXPECT_TRUE(home.world.map.unreachable_things().empty());
    EXPECT_TRUE(home.drag(in_cell(7, 7), in_cell(3, 4)));
    home.run_until([&] { return home.resting(); }, 2);
    EXPECT_NE(home.world.fip.nearest_cell(), (Cell{3, 3}));

    home.save.den.rooms[0].items = {{"toy_yarn", 0, 7, 0}, {"pot_daisy", 0, 6, 0}, {"pot_daisy", 1, 7, 0}};
    home.world.on_den_changed();
    EXPECT_EQ(home.world.map.unreachable_things(), (std::vector{ThingRef{0, 0}}));
}

TEST(Decorator, TheFipLeapsToTheFloorIfItsBedIsLifted) {
    Decorated home;
    const ThingRef bed = home.keep_only({"bed_basket", 3, 3, 0}, {2, 3});
    home.world.use_thing(bed);
    home.run_until([&] { return home.event_count(daily::Event::Type::use) > 0; });
    const auto lies = [&] {
        home.run_until([&] { return home.world.fip.leap.is_over(); }, 1);
        return bool(home.world.fip_appearance().on_thing);
    };
    ASSERT_TRUE(lies());
    home.deco.grab(bed, in_cell(3, 3));
    EXPECT_FALSE(lies()) << "the bed is under the finger, and hides whoever is in it";
    home.deco.cancel_drag();
    EXPECT_TRUE(lies());
    EXPECT_TRUE(home.drag(in_cell(3, 3), in_cell(6, 6)));
    EXPECT_FALSE(lies());
}

// Returns the things that no finger can touch.
std::vector<std::string_view> untouchable_things(const DenWorld& world) {
    std::vector<ThingRef> found;
    for (double x = FLOOR_X + CELL_WIDTH / 2; x < world.map.world_size().x; x += CELL_WIDTH)
        for (double y = 0; y < world.map.world_size().y; y += 10)
            if (const auto thing = world.map.thing_at({x, y})) found.push_back(*thing);
    std::vector<std::string_view> all;
    for (const PlacedThing& thing : world.things)
        if (std::ranges::find(found, thing.ref) == found.end()) all.push_back(thing.item.id.text());
    return all;
}

// For ten weeks, a player only uses the buttons "Place it" and "Done".
TEST(Decorator, PlaceItNeverBlocksAWayOrHidesAThing) {
    for (const bool playroom : {false, true})
        for (uint32_t seed = 1; seed <= 4; seed++) {
            SCOPED_TRACE(seed);
            Household home(seed);
            if (playroom) add_room(home.save.den, home.save.inventory, "playroom");
            home.world.on_den_changed();
            Mulberry32 chance{seed};
            std::vector<ThingId> wares(shop_ids().begin(), shop_ids().end());
            for (int day = 1; day <= 70; day++) {
                const auto bought = wares.begin() + std::ptrdiff_t(chance() * double(wares.size()));
                home.save.inventory.owned[bought->text()].earn++;
                home.world.decorator.begin();
                home.world.decorator.place_spare(*bought, home.world.fip.shown_feet);
                home.world.decorator.end();
                wares.erase(bought);
                const DenMap& map = home.world.map;
                ASSERT_TRUE(map.unreachable_things().empty() && map.region_count() == 1) << "day " << day;

                home.events.clear();
                home.run_until([&] { return home.resting(); }, 2);
                home.world.feed();
                home.run_until([&] { return home.event_count(daily::Event::Type::use) > 0; }, 20);
                ASSERT_EQ(home.event_count(daily::Event::Type::use), 1) << "no way to the bowl on day " << day;
                home.world.go_to_house_door();
                home.run_until([&] { return home.was_at_house_door; }, 20);
                ASSERT_EQ(home.world.fip.nearest_cell(), home.world.map.house_door())
                    << "no way to the door on day " << day;
                home.was_at_house_door = false;
            }
            EXPECT_EQ(untouchable_things(home.world), std::vector<std::string_view>());
            EXPECT_GE(home.world.things.size(), playroom ? 60 : 30) << "it gives up too early";
            const Vec2 mat = in_cell(home.world.map.house_door()->x, 0);
            EXPECT_FALSE(home.world.map.thing_at(mat)) << "something stands before the door";
        }
}

// The player decorates at random. Only things that are put away may leave the den, every thing in the den has to be
// owned, and no two things may overlap.
TEST(Decorator, NothingIsEverLost) {
    int moved = 0;
    for (uint32_t seed = 1; seed <= 20; seed++) {
        Decorated home;
        furnish(home.save, 14);
        home.world.on_den_changed();
        Mulberry32 chance{seed};
        // Returns a random point of the world, or a little outside of it.
        const auto anywhere = [&] {
            const Vec2 size = home.world.map.world_size();
            const double x = 1.2 * chance() - 0.1, y = 1.2 * chance() - 0.1;
            return Vec2{x * size.x, y * size.y};
        };
        const auto thing_count = [&] {
            size_t all = 0;
            for (const DenRoom& room : home.save.den.rooms) all += room.items.size();
            return all;
        };
        size_t expected_count = thing_count();
        for (int i = 0; i < 1000; i++) {
            const ThingId id = ALL_THINGS[size_t(chance() * double(ALL_THINGS.size()))];
            switch (int(chance() * 9)) {
                case 0:
                    if (chance() < 0.1) expected_count += home.deco.place_spare(id, anywhere());
                    break;
                case 1: home.deco.turn_selected(); break;
                case 2: expected_count -= home.deco.put_away_selected(); break;
                case 3: home.deco.select_at(anywhere()); break;
                case 4: home.deco.carry_spare(id, anywhere()); break;
                case 5: {
                    const Vec2 at = anywhere();
                    if (const auto thing = home.world.map.thing_at(at)) home.deco.grab(*thing, at);
                    break;
                }
                case 6: home.deco.move_carried(anywhere()); break;
                case 7: {
                    const bool is_spare = home.deco.carried && !home.deco.carried->thing;
                    const bool is_dropped = home.deco.drop_carried();
                    expected_count += is_spare && is_dropped;
                    moved += is_dropped;
                    break;
                }
                case 8:  // the game changes the order of the things while the player drags one
                    if (chance() < 0.7) break;
                    for (DenRoom& room : home.save.den.rooms)
                        if (!room.items.empty()) std::ranges::rotate(room.items, room.items.begin() + 1);
                    home.world.on_den_changed(ChangedBy::game);
                    break;
            }
            ASSERT_EQ(thing_count(), expected_count) << seed;
            for (const ThingId each : ALL_THINGS)
                ASSERT_GE(spare_count(home.save, each), 0) << seed << " " << each.text();
            for (const DenRoom& room : home.save.den.rooms)
                for (int n = 0; n < int(room.items.size()); n++)
                    ASSERT_EQ(check_placement(room, room.items[size_t(n)], n), PlacementVerdict::ok) << seed;
        }
    }
    EXPECT_GT(moved, 20);
}

}  // namespace
}  // namespace tuft::den
