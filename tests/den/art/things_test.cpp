// Tests of the functions that paint the den's things.
//
// The game records the pictures of most things. A thing's row in the table of painters (den/art/things/table.cpp) says
// on what its picture depends. The thing is only painted again if that changes.
#include <gtest/gtest.h>

#include "canvas/hash_ctx.h"
#include "den/art/item.h"
#include "den/art/things/table.h"
#include "platform/draw_list.h"
#include "rules/den/catalogue.h"
#include "rules/den/shape.h"

namespace tuft::den {

namespace {

// The circumstances that a thing's picture may depend on.
struct Circumstances {
    double t = 0;      // time in seconds
    double light = 1;  // brightness of the sky, 0 to 1
    ThingMotion motion = {};
    bool other_player = false, in_use = false;
};

Save save_of_new_player() { return new_save(1.8e12, 7); }
// Returns a save with another Fip, another human, another age and other flowers than that of a new player. Some things
// show these, for example a portrait.
Save save_of_other_player() {
    Save save = save_of_new_player();
    save.fip = FipLook{};
    constexpr int OTHER_COAT = 5, OTHER_TOP = 2;
    save.fip->base_colour.set(OTHER_COAT);
    save.human.top_colour.set(OTHER_TOP);
    save.days.count = 123;
    save.garden.pots[1] = GardenPot{.planted = Date{100}};
    return save;
}

// Returns a hash of a thing's picture.
uint64_t picture_hash(const ThingArt& art, const Circumstances& now) {
    const Save save = now.other_player ? save_of_other_player() : save_of_new_player();
    const SkyState sky{.top = "#78B8EA", .bottom = "#CFE9F7", .light = now.light, .sun_progress = 0.4};
    const SceneContext context{.save = save, .sky = sky, .time = {1.8e12, 0}};
    HashCtx c;
    c.cache_enabled = false;
    c.begin(1);
    c.hash = 0;
    art.paint(c, box_of({.id = art.id}), {.context = context, .t = now.t, .in_use = now.in_use, .motion = now.motion});
    return c.hash;
}

// Returns whether a thing's picture changes with time, or when the thing is pushed.
bool is_moving(const ThingArt& art) {
    const ThingMotion pushed{.bob = 9, .sway = 0.7, .flap = 0.6, .spin = 1.1, .shake = 0.8, .excitement = 1};
    const uint64_t at_rest = picture_hash(art, {});
    const bool moves_when_pushed = picture_hash(art, {.motion = pushed}) != at_rest;
    if (moves_when_pushed) return true;

    // Some things only move while the Fip uses them. The window box only moves if something grows in it, so the
    // pictures are those of the "other player", whose window box has plants.
    for (const bool in_use : {false, true}) {
        const auto picture_after = [&](double seconds) {
            return picture_hash(art, {.t = seconds, .other_player = true, .in_use = in_use});
        };
        for (const double seconds : {0.23, 0.71, 1.9, 3.3})
            if (picture_after(seconds) != picture_after(0)) return true;
    }
    return false;
}

}  // namespace

TEST(DenThings, TheTableNamesEverythingThatAPictureDependsOn) {
    for (const ThingId id : ALL_THINGS) {
        const ThingArt& art = art_of(id);
        const bool moves = is_moving(art), is_animated = art.depends_on & ANIMATED;
        EXPECT_EQ(moves, is_animated) << id.text() << (moves ? " moves: its row needs ANIMATED"
                                                             : " never moves: its row doesn't need ANIMATED");
        if (is_animated) continue;

        const uint64_t usual = picture_hash(art, {});
        EXPECT_TRUE((art.depends_on & LIT) || picture_hash(art, {.light = 0.1}) == usual)
            << id.text() << " changes at night: its row needs LIT";
        EXPECT_TRUE((art.depends_on & PERSONAL) || picture_hash(art, {.other_player = true}) == usual)
            << id.text() << " looks different for each player: its row needs PERSONAL";
    }
}

// The painter of a thing with a seat also draws whoever sits there, between the thing's back and its front.
TEST(DenThings, PaintersDrawTheSitterOnceAndKeepTransformAndClip) {
    const Save save = save_of_new_player();
    const SceneContext context{.save = save};
    for (const ThingId id : ALL_THINGS) {
        NullCtx c;
        c.begin(1);
        c.translate(30, 40);
        const Transform before = c.device_transform();
        int sitters_drawn = 0;
        DrawState state{.context = context, .t = 0.4, .motion = {.sway = 1, .spin = 1, .dent = 0.6}};
        state.sitter_override = [&](Ctx& at_sitter) {
            sitters_drawn++;
            EXPECT_EQ(at_sitter.device_transform(), before) << id.text() << " moves or turns its sitter";
        };
        art_of(id).paint(c, box_of({.id = id}), state);
        EXPECT_EQ(sitters_drawn, seat_offset(id) ? 1 : 0) << id.text();
        const Vec2 any_point{100, 100};
        EXPECT_NEAR(distance(c.device_transform() * any_point, before * any_point), 0, 1e-9) << id.text();
        EXPECT_FALSE(c.is_clipped()) << id.text();
    }
}

// ---- recordings

namespace {

// The size of a drawing, for comparing two drawings.
struct Coverage {
    Rect bounds;      // the smallest rectangle around all triangles
    double area = 0;  // the sum of all triangles' areas, in square units

    void add_triangle(Vec2 a, Vec2 b, Vec2 c) {
        constexpr double POINT_SIZE = 1e-6;  // not 0, because bounding_box() ignores empty rectangles
        for (const Vec2 corner : {a, b, c})
            bounds = bounding_box(bounds, {corner.x, corner.y, POINT_SIZE, POINT_SIZE});
        area += std::abs(cross(b - a, c - a)) / 2;
    }
};

// Adds all triangles of a draw list to `coverage`, including those of the pictures in the list.
void add_coverage(const DrawList& list, const Transform& transform, Coverage& coverage) {
    for (const DrawList::Command& command : list.commands) {
        if (const auto* stored = std::get_if<DrawList::Stored>(&command))
            add_coverage(stored->list->list, transform * stored->to_pixels, coverage);
        const auto* triangles = std::get_if<DrawList::Triangles>(&command);
        if (!triangles) continue;
        const auto corner = [&](uint32_t i) {
            const Vertex& vertex = list.vertices[list.indices[i]];
            return transform * Vec2{vertex.x, vertex.y};
        };
        for (uint32_t i = triangles->first; i + 2 < triangles->first + triangles->count; i += 3)
            coverage.add_triangle(corner(i), corner(i + 1), corner(i + 2));
    }
}

Coverage coverage_of(const std::function<void(Ctx&)>& draw) {
    Ctx c;
    c.begin(1);
    c.translate(200, 250);
    draw(c);
    c.end();
    Coverage coverage;
    add_coverage(c.commands(), {}, coverage);
    return coverage;
}

}  // namespace

TEST(DenThings, RecordingsShowWhatThePainterPaints) {
    const Save save = save_of_new_player();
    const SceneContext context{.save = save};
    const auto sitter = [](Ctx& c) { c.fillRect(-5, -5, 10, 10); };
    const DrawState state{.context = context, .in_use = true, .sitter = sitter};
    for (const ThingId id : ALL_THINGS) {
        if (art_of(id).depends_on & ANIMATED) continue;
        const Box box = box_of({.id = id});
        const Coverage painted = coverage_of([&](Ctx& c) {
            c.cache_enabled = false;
            DrawState seated = state;
            seated.seat = seat_offset(id).value_or(Vec2{});
            c.lineCap = Cap::round;
            c.lineJoin = Join::round;
            art_of(id).paint(c, box, seated);
        });
        const auto draw_thing = [&](Ctx& c) { draw_single_thing(c, id, box, state); };
        const Coverage recorded = coverage_of(draw_thing);
        EXPECT_NEAR(recorded.area, painted.area, 0.01 * painted.area) << id.text();
        EXPECT_NEAR(recorded.bounds.h, painted.bounds.h, 0.1) << id.text();

        const Coverage in_other_recording = coverage_of([&](Ctx& c) {
            c.drawImage(c.record([&](Ctx& recorder) {
                recorder.setTransform();
                draw_thing(recorder);
            }));
        });
        EXPECT_NEAR(in_other_recording.area, painted.area, 0.01 * painted.area)
            << id.text() << " in a recording of something larger";
    }
}

}  // namespace tuft::den
