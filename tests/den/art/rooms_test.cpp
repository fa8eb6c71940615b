// Tests of the den's rooms and of the light in them.
#include <gtest/gtest.h>

#include "art/sky.h"
#include "canvas/hash_ctx.h"
#include "den/art/light.h"
#include "den/art/looks.h"
#include "den/art/room.h"
#include "rules/den/coverings.h"
#include "rules/den/rooms.h"

namespace tuft::den {

TEST(DenRooms, EveryWallpaperAndFloorLooksDifferent) {
    for (const CoveringKind kind : {CoveringKind::wall, CoveringKind::floor}) {
        const auto drawn = [&](int look) {
            HashCtx c;
            c.begin(1);
            c.hash = 0;
            if (kind == CoveringKind::wall) draw_wallpaper(c, look, {0, 0, 300, 150});
            else draw_floor(c, look, {0, 0, 300, 132}, 3);
            return c.hash;
        };
        const int count = int(den_coverings(kind).size());
        std::set<uint64_t> pictures;
        for (int look = 0; look < count; look++) pictures.insert(drawn(look));
        EXPECT_EQ(int(pictures.size()), count);
        for (const int wrong : {-1, count, 1000}) EXPECT_EQ(drawn(wrong), drawn(0)) << wrong;
    }
}

TEST(DenRooms, PicturesOfRoomsChangeOnlyIfTheirKeyDoes) {
    Save save = new_save(1.8e12, 7);
    add_room(save.den, save.inventory, "playroom");
    const SceneContext context{.save = save, .sky = {.sun_progress = 0.4}};
    const auto drawn = [&] {
        const DenLayout layout = den_layout(save.den);
        HashCtx c;
        c.begin(1);
        c.hash = 0;
        for (int r = 0; r < 2; r++) {
            draw_room(c, context, layout, r);
            draw_passage(c, context, layout, r);
        }
        return std::pair(rooms_key(context, layout), c.hash);
    };
    const auto [key, picture] = drawn();
    save.den.rooms[0].items[2].x++;
    EXPECT_EQ(drawn(), std::pair(key, picture)) << "things aren't part of the rooms' pictures";
    const struct {
        const char* what;
        std::function<void(Den&)> change;
    } changes[] = {
        {"a wallpaper", [](Den& den) { den.rooms[1].wall.set(4); }},
        {"a floor", [](Den& den) { den.rooms[0].floor.set(3); }},
        {"a larger room", [](Den& den) { den.rooms[0].w = 9; }},
        {"a door", [](Den& den) { den.rooms[0].doors[0].x = 2; }},
        {"no passage", [](Den& den) { den.rooms[1].doors.clear(); }},
    };
    for (const auto& one : changes) {
        const Den before = save.den;
        one.change(save.den);
        const auto now = drawn();
        EXPECT_NE(now.first, key) << one.what;
        EXPECT_NE(now.second, picture) << one.what;
        save.den = before;
    }
}

TEST(DenRooms, TheBackdropDarkensWithTheSky) {
    // Keeps the gradient that fills the view.
    struct BackdropCtx : NullCtx {
        CanvasGradient seen;
        void fillRect(double, double, double, double) override {
            if (fillStyle.gradient()) seen = *fillStyle.gradient();
        }
    };
    const auto ends = [](double light) {
        BackdropCtx c;
        c.begin(1);
        draw_backdrop(c, {400, 800}, {0, 0}, 1, {.top = "#2A3566", .bottom = "#5A5F96", .light = light});
        return std::pair(c.seen.stop[0].colour, c.seen.stop[1].colour);
    };
    const auto near = [](Colour a, Colour b) {
        return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) < 0.005f;
    };
    EXPECT_TRUE(near(ends(0.85).first, "#FBEDE1") && near(ends(1).second, "#F1D9C8"));
    EXPECT_TRUE(near(ends(0).first, "#767893") && near(ends(0).second, "#A49BAF"));
}

TEST(DenRooms, SunbeamsFallThroughWindowsAndCornersDarkenAtNight) {
    // Keeps all gradients that are used, in their order.
    struct GradientsCtx : NullCtx {
        std::vector<CanvasGradient> seen;
        void fill(FillRule) override { take(); }
        void fillRect(double, double, double, double) override { take(); }
        void take() {
            if (fillStyle.gradient()) seen.push_back(*fillStyle.gradient());
        }
    };
    const Save save = new_save(1.8e12, 7);  // a den with one window
    // Returns the gradients of the sunbeams.
    const auto beams = [&](const SkyState& sky, bool plain) {
        const SceneContext context{.save = save, .sky = sky, .options = {.plain = plain}};
        GradientsCtx c;
        c.begin(1);
        draw_sunbeams(c, context, den_layout(save.den), 0);
        return c.seen;
    };
    const SkyState sunny{.light = 1, .sun_progress = 0.074, .sunbeam = true, .weather = {.sunny = true}};
    const auto plain = beams(sunny, true);
    ASSERT_EQ(plain.size(), 2u) << "a beam and the bright spot in it";
    EXPECT_NEAR(plain[0].stop[0].colour.a, 0.217, 0.001);
    EXPECT_NEAR(plain[0].stop[1].colour.a, 0.066, 0.001);
    EXPECT_EQ(beams(sunny, false).size(), 4u) << "three layers make its edges soft";
    SkyState early = sunny;
    early.sunbeam = false;
    EXPECT_TRUE(beams(early, false).empty());

    for (const auto& [light, dark] : {std::pair{1.0, 0.15}, {0.0, 0.27}}) {
        GradientsCtx c;
        c.begin(1);
        draw_vignette(c, {400, 800}, {.light = light});
        EXPECT_NEAR(c.seen.at(0).stop[1].colour.a, dark, 0.001);
        EXPECT_NEAR(c.seen.at(0).r1, 1.02 * 447.2, 0.1);
    }
}

}  // namespace tuft::den
