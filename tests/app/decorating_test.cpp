// Buying things and decorating the den by touch.
#include "app/player.h"

#include "rules/den/catalogue.h"
#include "rules/den/placement.h"

namespace tuft {
namespace {

// Starts in a den with two rooms, with nine stars and 100 biscuits.
struct Decorator : Player {
    Decorator() {
        Save& save = app->store.get_save();
        save.biscuits = 100;
        for (const char* level : {"0", "1", "2"}) save.stars[level] = 3;
        save.achievements.add("explorer");
        ask({{"do", "open"}, {"page", "den"}});
        frames(240);
    }
    void touch(const char* phase, Vec2 at, int id = 0) {
        Player::touch(phase, at, id);
        frames(1);
    }
    std::string label(std::string_view id) {
        for (const Json& c : ask({{"do", "controls"}}))
            if (c["id"] == id) return text_or(c["text"]);
        return {};
    }
    // Drags from one point to another without releasing.
    void pull(Vec2 from, Vec2 to) {
        touch("down", from);
        for (int i = 1; i <= 5; i++) touch("move", from + (to - from) * (i / 5.0));
    }
    void drag(Vec2 from, Vec2 to) {
        pull(from, to);
        touch("up", to);
    }
    std::string toast() { return text_or(page_state()["toast"]); }
    std::vector<DenItem>& items(int room = 0) { return app->store.get_save().den.rooms[size_t(room)].items; }
    const DenItem* find(ThingId id, int room = 0) {
        const auto found = std::ranges::find(items(room), id, &DenItem::id);
        return found == items(room).end() ? nullptr : &*found;
    }
    void tap(const char* id) {
        press(id);
        frames(2);
    }
};

using DecoratingTest = GameTest;

TEST_F(DecoratingTest, AThingIsBoughtPlacedMovedTurnedAndPutAway) {
    Decorator p;
    p.tap("shopBtn");
    EXPECT_EQ(p.label("buy-cushion"), "Buy 20");
    p.touch("down", p.middle("buy-cushion"));
    p.touch("up", p.middle("buy-cushion"));
    EXPECT_EQ(p.app->store.get_save().biscuits, 100) << "the sheet ignores taps while it opens";
    p.frames(36);
    for (int twice = 0; twice < 2; twice++)
        for (const char* phase : {"down", "up"}) p.touch(phase, p.middle("buy-cushion"));
    EXPECT_EQ(p.toast(), "Cushion is yours!");
    EXPECT_EQ(p.app->store.get_save().biscuits, 80);
    EXPECT_EQ(p.label("buy-cushion"), "Place it");
    EXPECT_TRUE(p.sees("shopClose")) << "the second tap of a double tap doesn't press \"Place it\"";
    p.tap("buy-cat_tree");
    EXPECT_EQ(p.label("buy-rug_big"), "30 · need 10 more");
    p.tap("buy-cushion");
    EXPECT_EQ(p.toast(), "Drag it where you like, then tap Done");
    ASSERT_TRUE(p.find("cushion"));

    p.drag(p.thing("cushion"), p.point(p.call_page("cell_to_client", 6, 5)));
    EXPECT_EQ(*p.find("cushion"), (DenItem{"cushion", 6, 4, 0}));
    const Vec2 two_columns = p.point(p.call_page("cell_to_client", 2, 0)) - p.point(p.call_page("cell_to_client", 0, 0));
    p.drag(p.thing("window"), p.thing("window") + two_columns + Vec2{4, 0});
    EXPECT_EQ(p.find("window")->x, 3);

    // Drag a thing from the tray into the other room. The view scrolls while the finger is at its edge.
    p.pull(p.middle("tray-cat_tree"), p.point(p.call_page("cell_to_client", 7, 5)));
    for (int i = 0; i < 80; i++) p.touch("move", {500, 400});
    p.touch("move", {300, 450});
    p.touch("up", {300, 450});
    ASSERT_TRUE(p.find("cat_tree", 1));
    p.tap("turnBtn");
    EXPECT_EQ(p.find("cat_tree", 1)->turn_steps, 1);
    p.tap("awayBtn");
    EXPECT_FALSE(p.find("cat_tree", 1));
    p.drag(p.middle("tray-cat_tree"), p.middle("doneBtn"));
    EXPECT_FALSE(p.find("cat_tree", 0) || p.find("cat_tree", 1))
        << "a thing that is dropped outside of the den goes back to the tray";

    // Choose a free wallpaper, and then buy another one.
    p.tap("looksBtn");
    p.tap("look-wall-2");
    EXPECT_EQ(int(p.app->store.get_save().den.rooms[1].wall), 2) << "the wallpaper is for the room in view";
    p.tap("look-wall-3");
    p.tap("lookBuy");
    EXPECT_EQ(int(p.app->store.get_save().den.rooms[1].wall), 3);
    p.tap("doneBtn");
    EXPECT_TRUE(p.sees("shopBtn"));
}

TEST_F(DecoratingTest, AWallpaperIsForTheRoomInView) {
    Decorator p;
    const std::vector<DenRoom>& rooms = p.app->store.get_save().den.rooms;
    p.tap("decoBtn");
    p.tap("looksBtn");
    p.frames(30);
    ASSERT_EQ(p.label("lookRoom"), "Snug ⇄");
    const Vec2 tile = p.middle("look-wall-2");
    p.touch("down", tile, 1);
    for (int twice = 0; twice < 2; twice++) p.drag({500, 400}, {20, 400});
    p.frames(2);
    EXPECT_EQ(p.label("lookRoom"), "Snug ⇄") << "the tray doesn't change while a finger is on it";
    p.touch("cancel", tile, 1);
    p.frames(2);
    EXPECT_EQ(p.label("lookRoom"), "Play room ⇄");
    p.tap("look-wall-3");
    p.tap("lookBuy");
    EXPECT_EQ(std::pair(int(rooms[0].wall), int(rooms[1].wall)), std::pair(0, 3));

    // If both rooms are in view, the player chooses one with the button.
    p.ask({{"do", "resize"}, {"w", 1600}, {"h", 900}});
    p.frames(2);
    const std::string first = p.label("lookRoom"), other = first == "Snug ⇄" ? "Play room ⇄" : "Snug ⇄";
    for (const std::string& room : {other, first, other}) {
        p.tap("lookRoom");
        p.frames(60);
        EXPECT_EQ(p.label("lookRoom"), room);
    }
}

TEST_F(DecoratingTest, AWindowInTheTrayShowsTheCurrentSky) {
    Decorator p;
    p.app->store.get_save().inventory.owned["window"].earned = 5;
    // Returns how blue the window's panes are that long after the start, from 0 to 1.
    const auto pane_colour = [&](double ms) {
        p.ask({{"do", "now"}, {"ms", 1707134400000 + ms}});
        p.tap("decoBtn");
        p.frames(40);
        const Image seen = picture(p);
        const Vec2 middle = p.middle("tray-window") * (seen.w / 540.0);
        double sum = 0;
        for (int y = -16; y < 0; y++)
            for (int x = -8; x < 8; x++) {
                const int pixel = (int(middle.y) + y) * seen.w + int(middle.x) + x;
                sum += seen.rgba[size_t(4 * pixel + 2)] / 256.0;
            }
        p.tap("doneBtn");
        return sum / 256;
    };
    const double day = pane_colour(0), night = pane_colour(4.2e6);
    EXPECT_GT(day, 0.6);
    EXPECT_LT(night, day - 0.15);
}

TEST_F(DecoratingTest, DraggingUpTakesAThingOutOfTheTray) {
    for (const bool is_tray_full : {false, true}) {  // only a full tray can be scrolled
        SCOPED_TRACE(is_tray_full);
        Decorator p;
        if (is_tray_full)
            for (const char* id : {"bowl_food", "bowl_water", "post_scratch", "plant_pot", "cat_tree"})
                p.app->store.get_save().inventory.owned[id].earned = 2;
        p.tap("decoBtn");
        p.frames(30);
        const Vec2 from = p.middle("tray-toy_yarn"), to = p.point(p.call_page("cell_to_client", is_tray_full ? 1 : 7, 7));
        const Vec2 above{from.x, to.y};
        const struct {
            const char* what;
            std::vector<Vec2> path;
            bool is_taken_out;
        } CASES[] = {
            {"up, and then to the side", {from - Vec2{0, 20}, above, to}, true},
            {"at a flat angle: a full tray scrolls", {from + (to - from) * 0.1, from + (to - from) * 0.5, to}, !is_tray_full},
            {"first to the side: a full tray scrolls, too", {from - Vec2{10, 0}, from - Vec2{10, 30}, to}, !is_tray_full},
            {"along the tray", {from - Vec2{20, 5}, from - Vec2{80, 18}}, false},
            {"along the tray, but rising, as a thumb moves", {from + Vec2{100, -10}, from + Vec2{200, -45}, from + Vec2{300, -115}}, false},
        };
        for (const auto& [what, path, is_taken_out] : CASES) {
            SCOPED_TRACE(what);
            const size_t before = p.items().size();
            p.ask({{"do", "wheel"}, {"x", from.x}, {"y", from.y}, {"by", 50}});  // scrolls the tray to its beginning
            p.touch("down", from);
            for (const Vec2 at : path) p.touch("move", at);
            p.touch("up", path.back());
            EXPECT_EQ(p.items().size() - before, size_t(is_taken_out));
            if (is_taken_out) p.tap("awayBtn");
        }
    }
}

TEST_F(DecoratingTest, TheShopSaysWhenThereIsNoRoomLeft) {
    Decorator p;
    for (int r = 0; r < 2; r++)
        while (const auto free = find_spot(p.app->store.get_save().den.rooms[size_t(r)], "plant_pot", 0, 0))
            p.items(r).push_back(*free);
    for (const char* id : {"bowl_food", "bowl_water", "post_scratch", "cushion", "cat_tree", "fountain"})
        p.app->store.get_save().inventory.owned[id].earned = 2;
    p.tap("shopBtn");
    p.tap("buy-cushion");
    EXPECT_EQ(p.toast(), "No room left. Put something away first");
    EXPECT_TRUE(p.sees("tray-cushion"));
}

TEST_F(DecoratingTest, AnInterruptedDragNeverLosesAThing) {
    Decorator p;
    p.tap("decoBtn");
    const Vec2 to = p.point(p.call_page("cell_to_client", 6, 4));
    const DenItem old_place = *p.find("toy_yarn"), new_place{"toy_yarn", 6, 3, 0};
    // Ends all touches, and puts the thing back to its old place.
    const auto reset = [&] {
        p.touch("cancel", to);
        p.touch("cancel", to, 1);
        *std::ranges::find(p.items(), ThingId("toy_yarn"), &DenItem::id) = old_place;
        p.call_page("set_layout", p.save()["den"]["rooms"][0]["items"]);
        p.call_page("look_at", 4, 4);
    };
    p.call_page("look_at", 4, 4);
    struct {
        const char* what;
        std::function<void()> interrupt;
        DenItem place_after;
    } const CASES[] = {
        {"a second finger moves the view", [&] {
             p.touch("down", {100, 300}, 1);
             p.touch("move", {80, 280}, 1);
             p.touch("up", to);
         }, old_place},
        {"a cancelled touch drops the thing", [&] { p.touch("cancel", {}); }, new_place},
        {"suspending the game drops it, too", [&] {
             p.ask({{"do", "sleep"}, {"on", true}});
             p.ask({{"do", "sleep"}, {"on", false}});
             p.frames(1);
         }, new_place},
        {"the player presses Done with another finger", [&] {
             const Vec2 done = p.middle("doneBtn");
             p.touch("down", done, 1);
             p.touch("up", done, 1);
             p.touch("up", to);
             p.tap("decoBtn");
         }, old_place},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.what);
        const Vec2 from = p.thing("toy_yarn");
        p.pull(from, p.point(p.call_page("cell_to_client", 6, 4)));
        EXPECT_EQ(*p.find("toy_yarn"), old_place) << "a dragged thing keeps its place until it is dropped";
        each.interrupt();
        ASSERT_TRUE(p.find("toy_yarn"));
        EXPECT_EQ(*p.find("toy_yarn"), each.place_after);
        reset();
    }
    // After the window has changed its size, the finger still drags the thing.
    p.pull(p.thing("toy_yarn"), p.point(p.call_page("cell_to_client", 6, 4)));
    p.ask({{"do", "resize"}, {"w", 1024}, {"h", 768}});
    p.frames(2);
    const Vec2 there = p.point(p.call_page("cell_to_client", 2, 6));
    p.touch("move", there);
    p.touch("up", there);
    EXPECT_EQ(*p.find("toy_yarn"), (DenItem{"toy_yarn", 2, 5, 0}));
}

TEST_F(DecoratingTest, AThingBehindATallThingCanBeMovedAgain) {
    Decorator p;
    p.app->store.get_save().inventory.owned["cat_tree"].earned = 1;
    p.tap("decoBtn");
    p.call_page("set_layout", Json::array({{{"id", "toy_yarn"}, {"x", 5}, {"y", 3}}, {{"id", "cat_tree"}, {"x", 3}, {"y", 4}}}));
    p.call_page("look_at", 4, 4);
    const auto cell = [&](int x, int y) { return p.point(p.call_page("cell_to_client", x, y)); };
    p.drag(cell(5, 3), cell(3, 4));
    ASSERT_EQ(*p.find("toy_yarn"), (DenItem{"toy_yarn", 3, 3, 0}));
    p.drag(cell(3, 3), cell(2, 7));
    EXPECT_EQ(*p.find("toy_yarn"), (DenItem{"toy_yarn", 2, 6, 0}));
    EXPECT_EQ(*p.find("cat_tree"), (DenItem{"cat_tree", 3, 4, 0}));
    p.drag(cell(3, 3), cell(4, 4));
    EXPECT_EQ(*p.find("cat_tree"), (DenItem{"cat_tree", 4, 4, 0})) << "the same cell is now the top of the cat tree";
}

}  // namespace
}  // namespace tuft
