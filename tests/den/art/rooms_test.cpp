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

// Returns a hash of everything that the function draws.
static uint64_t picture_hash(const std::function<void(Ctx&)>& draw) {
    HashCtx c;
    c.begin(1);
    // Starts again from 0 after begin(), so the result covers only what draw() does.
    c.hash = 0;
    draw(c);
    return c.hash;
}

// Each look is drawn with the same rectangle, so two hashes can only differ because of the look
// itself.
TEST(DenRooms, EveryWallpaperAndFloorLooksDifferent) {
    const struct {
        CoveringKind kind;
        std::function<void(Ctx&, int look)> draw;
    } KINDS[] = {
        {CoveringKind::wall, [](Ctx& c, int look) { draw_wallpaper(c, look, {0, 0, 300, 150}); }},
        {CoveringKind::floor, [](Ctx& c, int look) { draw_floor(c, look, {0, 0, 300, 132}, 3); }},
    };
    for (const auto& [kind, draw] : KINDS) {
        const auto picture_of = [&](int look) {
            return picture_hash([&](Ctx& c) { draw(c, look); });
        };
        const int count = int(den_coverings(kind).size());
        // A set keeps equal hashes only once, so two looks with the same picture make it smaller
        // than `count`.
        std::set<uint64_t> pictures;
        for (int look = 0; look < count; look++) pictures.insert(picture_of(look));
        EXPECT_EQ(int(pictures.size()), count);
        // Valid looks are 0 to count - 1. The cases are the nearest invalid value on either side
        // and one far outside.
        for (const int invalid : {-1, count, 1000})
            EXPECT_EQ(picture_of(invalid), picture_of(0)) << "look " << invalid << " has to be drawn as the first one";
    }
}

// The game records the picture of the den's rooms, and only records it again if `rooms_key` changes.
TEST(DenRooms, EverythingThatChangesARoomsPictureChangesItsKey) {
    Save save = new_save(1.8e12, 7);
    // The second room is needed below: draw_rooms() draws rooms 0 and 1, and some of the changes
    // apply to rooms[1].
    add_room(save.den, save.inventory, "playroom");
    const SceneContext context{.save = save, .sky = {.sun_progress = 0.4}};
    struct Rooms {
        uint64_t key, picture;
    };
    const auto draw_rooms = [&] {
        // The layout is computed anew on each call, so that changes made to save.den since the
        // last call reach both the key and the picture.
        const DenLayout layout = den_layout(save.den);
        const uint64_t picture = picture_hash([&](Ctx& c) {
            for (int room = 0; room < 2; room++) {
                draw_room(c, context, layout, room);
                draw_passage(c, context, layout, room);
            }
        });
        return Rooms{.key = rooms_key(context, layout), .picture = picture};
    };
    const Rooms before = draw_rooms();
    DenItem& some_thing = save.den.rooms[0].items[2];
    // The thing stays moved for the rest of the test. `before` can still be compared with, because
    // the checks here show that neither of its values depends on the thing's place.
    some_thing.x++;
    const Rooms with_moved_thing = draw_rooms();
    EXPECT_EQ(with_moved_thing.key, before.key) << "things aren't part of the rooms' pictures";
    EXPECT_EQ(with_moved_thing.picture, before.picture);

    // Each change has to set something that differs from the den as it is at this point.
    // Otherwise, key and picture would rightly stay the same and the checks would fail.
    const struct {
        const char* what;
        std::function<void(Den&)> apply;
    } CHANGES[] = {
        {"a wallpaper", [](Den& den) { den.rooms[1].wall.set(4); }},
        {"a floor", [](Den& den) { den.rooms[0].floor.set(3); }},
        {"a larger room", [](Den& den) { den.rooms[0].w = 9; }},
        {"a door", [](Den& den) { den.rooms[0].doors[0].x = 2; }},
        {"no passage", [](Den& den) { den.rooms[1].doors.clear(); }},
    };
    for (const auto& change : CHANGES) {
        // Every change is undone after its checks, so that each is compared with `before` on its
        // own. Otherwise, a change that the key misses would go unnoticed behind an earlier one.
        const Den original = save.den;
        change.apply(save.den);
        const Rooms changed = draw_rooms();
        EXPECT_NE(changed.key, before.key) << change.what;
        // Makes sure that the change can be seen at all. A new key for an invisible change would
        // only cause needless recording.
        EXPECT_NE(changed.picture, before.picture) << change.what;
        save.den = original;
    }
}

// A drawing context that draws nothing, but records each gradient with which something is filled.
struct GradientsCtx : NullCtx {
    // Copies of the gradients in the order of the fills, so the first entry belongs to what is
    // painted first. Fills without a gradient leave no entry.
    std::vector<CanvasGradient> gradients;
    void fill(FillRule) override { record_gradient(); }
    void fillRect(double, double, double, double) override { record_gradient(); }

private:
    void record_gradient() {
        if (fillStyle.gradient()) gradients.push_back(*fillStyle.gradient());
    }
};
static std::vector<CanvasGradient> gradients_in(const std::function<void(Ctx&)>& draw) {
    GradientsCtx c;
    c.begin(1);
    draw(c);
    return c.gradients;
}

TEST(DenRooms, TheBackdropDarkensWithTheSky) {
    // Checks the colours of the backdrop. `light` is the brightness of the sky, 0 to 1.
    const auto expect_colours = [](double light, Colour top, Colour bottom) {
        const SkyState sky{.top = "#2A3566", .bottom = "#5A5F96", .light = light};
        const auto gradients = gradients_in([&](Ctx& c) { draw_backdrop(c, {400, 800}, {0, 0}, 1, sky); });
        const auto is_near = [](Colour a, Colour b) {
            // Compares the channel that differs most and ignores opacity. One step of a two-digit
            // hex channel is 1 / 255, about 0.0039, so a difference of one step passes and one of
            // two steps doesn't.
            return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) < 0.005f;
        };
        EXPECT_TRUE(is_near(gradients.back().stop[0].colour, top)) << "at the top, with a light of " << light;
        EXPECT_TRUE(is_near(gradients.back().stop[1].colour, bottom)) << "at the bottom, with a light of " << light;
    };
    constexpr Colour TOP_BY_DAY = "#FBEDE1", BOTTOM_BY_DAY = "#F1D9C8";
    constexpr Colour TOP_AT_NIGHT = "#767893", BOTTOM_AT_NIGHT = "#A49BAF";
    expect_colours(1, TOP_BY_DAY, BOTTOM_BY_DAY);
    // A light of 0.85 still has to give the full colours of the day, so the darkening may only
    // start below that.
    expect_colours(0.85, TOP_BY_DAY, BOTTOM_BY_DAY);
    expect_colours(0, TOP_AT_NIGHT, BOTTOM_AT_NIGHT);
}

TEST(DenRooms, SunbeamsFallThroughTheWindow) {
    const Save save = new_save(1.8e12, 7);  // a den with one window
    const auto sunbeam_gradients = [&](const SkyState& sky, bool plain) {
        const SceneContext context{.save = save, .sky = sky, .options = {.plain = plain}};
        return gradients_in([&](Ctx& c) { draw_sunbeams(c, context, den_layout(save.den), 0); });
    };
    constexpr bool PLAIN = true, DETAILED = false;
    const SkyState sunny{.light = 1, .sun_progress = 0.074, .sunbeam = true, .weather = {.sunny = true}};
    const std::vector<CanvasGradient> plain = sunbeam_gradients(sunny, PLAIN);
    // Stops the test if the number is wrong, because the lines below read the first entry.
    ASSERT_EQ(plain.size(), 2u) << "there has to be one beam, and the bright spot in it";
    const auto& beam = plain[0];
    // The beam fades on its way from the window: 0.066 / 0.217 leaves about 30% of its opacity at
    // the end.
    constexpr double OPACITY_AT_WINDOW = 0.217, OPACITY_AT_END = 0.066;
    EXPECT_NEAR(beam.stop[0].colour.a, OPACITY_AT_WINDOW, 0.001);
    EXPECT_NEAR(beam.stop[1].colour.a, OPACITY_AT_END, 0.001);
    // The three layers of the beam and the one bright spot make four gradients.
    EXPECT_EQ(sunbeam_gradients(sunny, DETAILED).size(), 4u) << "a detailed beam has three layers, for soft edges";

    SkyState without_sunbeam = sunny;
    // Only this flag changes. The light, the sun's progress and the sunny weather stay, so they
    // must not be enough for a beam.
    without_sunbeam.sunbeam = false;
    EXPECT_TRUE(sunbeam_gradients(without_sunbeam, PLAIN).empty());
}

TEST(DenRooms, CornersOfTheViewDarkenAtNight) {
    const Vec2 view{400, 800};
    // Half of the view's diagonal, from the middle to a corner: sqrt(400² + 800²) / 2 is about
    // 447.2. The radius expected below is 1.02 times that, about 456.2.
    const double distance_to_corner = view.length() / 2;
    const struct {
        double light, corner_opacity;
    } CASES[] = {{.light = 1, .corner_opacity = 0.15}, {.light = 0, .corner_opacity = 0.27}};
    for (const auto& [light, corner_opacity] : CASES) {
        const auto gradients = gradients_in([&](Ctx& c) { draw_vignette(c, view, {.light = light}); });
        // at() throws if nothing was filled with a gradient, so the test then fails instead of
        // reading a missing entry.
        const CanvasGradient& shade = gradients.at(0);
        EXPECT_NEAR(shade.stop[1].colour.a, corner_opacity, 0.001);
        EXPECT_NEAR(shade.r1, 1.02 * distance_to_corner, 0.1) << "the shade has to end just outside of the corners";
    }
}

}  // namespace tuft::den
