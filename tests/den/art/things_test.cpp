// Every thing of the den: its painter keeps to what its row says, so that the den can show recordings instead of painting.
#include <gtest/gtest.h>

#include "canvas/hash_ctx.h"
#include "den/art/item.h"
#include "den/art/things/table.h"
#include "platform/draw_list.h"
#include "rules/den/catalogue.h"
#include "rules/den/shape.h"

namespace tuft::den {

namespace {

// What a thing's picture may follow.
struct Moment {
    double t = 0, light = 1;
    ThingMotion motion = {};
    bool other_player = false, in_use = false;
};

Save player(bool other) {
    Save save = new_save(1.8e12, 7);
    if (!other) return save;
    save.fip = FipLook{};
    save.fip->base_colour.set(5);
    save.human.top_colour.set(2);
    save.days.count = 123;
    save.garden.pots[1] = GardenPot{.planted = Date{100}};
    return save;
}

uint64_t look_of(const ThingArt& art, const Moment& m) {
    const Save save = player(m.other_player);
    const SceneContext context{.save = save, .sky = {.top = "#78B8EA", .bottom = "#CFE9F7", .light = m.light, .sun_progress = 0.4}, .time = {1.8e12, 0}};
    HashCtx c;
    c.cache_enabled = false;
    c.begin(1);
    c.hash = 0;
    art.paint(c, box_of({.id = art.id}), {.context = context, .t = m.t, .in_use = m.in_use, .motion = m.motion});
    return c.hash;
}

}  // namespace

TEST(DenThings, PicturesFollowNothingThatTheirRowsDontName) {
    ThingMotion pushed{.bob = 9, .sway = 0.7, .flap = 0.6, .spin = 1.1, .shake = 0.8, .excitement = 1};
    for (const ThingId id : ALL_THINGS) {
        const ThingArt& art = art_of(id);
        const uint64_t still = look_of(art, {});
        bool moves = look_of(art, {.motion = pushed}) != still;
        for (const bool in_use : {false, true})  // some only move while the Fip uses them, and the window box once something grows in it
            for (const double t : {0.23, 0.71, 1.9, 3.3})
                moves |= look_of(art, {.t = t, .other_player = true, .in_use = in_use}) != look_of(art, {.other_player = true, .in_use = in_use});
        EXPECT_EQ(moves, (art.depends_on & ANIMATED) != 0)
            << id.text() << (moves ? " moves: its row needs ANIMATED" : " keeps still: ANIMATED costs for nothing");
        if (art.depends_on & ANIMATED) continue;
        EXPECT_TRUE((art.depends_on & LIT) || look_of(art, {.light = 0.1}) == still) << id.text() << " changes at night: its row needs LIT";
        EXPECT_TRUE((art.depends_on & PERSONAL) || look_of(art, {.other_player = true}) == still) << id.text() << " tells whose it is: its row needs PERSONAL";
    }
}

TEST(DenThings, PaintersAskForTheSitterOnceAndLeaveTheContextAsItWas) {
    const Save save = player(false);
    const SceneContext context{.save = save};
    for (const ThingId id : ALL_THINGS) {
        const ThingArt& art = art_of(id);
        NullCtx c;
        c.begin(1);
        c.translate(30, 40);
        const Transform before = c.device_transform();
        int sits = 0;
        DrawState state{.context = context, .t = 0.4, .motion = {.sway = 1, .spin = 1, .dent = 0.6}};
        state.sitter_override = [&](Ctx& at) {
            sits++;
            EXPECT_EQ(at.device_transform(), before) << id.text() << " turns or moves its seat";
        };
        art.paint(c, box_of({.id = id}), state);
        EXPECT_EQ(sits, seat_offset(id) ? 1 : 0) << id.text();
        EXPECT_NEAR(distance(c.device_transform() * Vec2{100, 100}, before * Vec2{100, 100}), 0, 1e-9) << id.text();
        EXPECT_FALSE(c.is_clipped()) << id.text();
    }
}

// Where the ink of a drawing is, and how much there is of it.
struct Ink {
    Rect around;
    double area = 0;
};

static void add_ink(const DrawList& list, const Transform& place, Ink& all) {
    for (const DrawList::Command& command : list.commands) {
        if (const auto* stored = std::get_if<DrawList::Stored>(&command)) add_ink(stored->list->list, place * stored->to_pixels, all);
        const auto* triangles = std::get_if<DrawList::Triangles>(&command);
        if (!triangles) continue;
        for (uint32_t i = triangles->first; i + 2 < triangles->first + triangles->count; i += 3) {
            Vec2 p[3];
            for (uint32_t k = 0; k < 3; k++) {
                const Vertex& v = list.vertices[list.indices[i + k]];
                p[k] = place * Vec2{v.x, v.y};
                all.around = bounding_box(all.around, {p[k].x, p[k].y, 1e-6, 1e-6});
            }
            all.area += std::abs(cross(p[1] - p[0], p[2] - p[0])) / 2;
        }
    }
}

static Ink ink(const DrawList& list) {
    Ink all;
    add_ink(list, {}, all);
    return all;
}

TEST(DenThings, RecordingsShowWhatThePainterPaints) {
    const Save save = player(false);
    const SceneContext context{.save = save};
    for (const ThingId id : ALL_THINGS) {
        if (art_of(id).depends_on & ANIMATED) continue;
        const auto drawn = [&](const std::function<void(Ctx&)>& draw) {
            Ctx c;
            c.begin(1);
            c.translate(200, 250);
            draw(c);
            c.end();
            return ink(c.commands());
        };
        const DrawState state{.context = context, .in_use = true, .sitter = [](Ctx& c) { c.fillRect(-5, -5, 10, 10); }};
        const Box box = box_of({.id = id});
        const Ink once = drawn([&](Ctx& c) {
            c.cache_enabled = false;
            DrawState seated = state;
            seated.seat = seat_offset(id).value_or(Vec2{});
            c.lineCap = Cap::round;
            c.lineJoin = Join::round;
            art_of(id).paint(c, box, seated);
        });
        const Ink recorded = drawn([&](Ctx& c) { draw_single_thing(c, id, box, state); });
        EXPECT_NEAR(recorded.area, once.area, 0.01 * once.area) << id.text();
        EXPECT_NEAR(recorded.around.h, once.around.h, 0.1) << id.text();
        const Ink kept = drawn([&](Ctx& c) { c.drawImage(c.record([&](Ctx& r) { r.setTransform(); draw_single_thing(r, id, box, state); })); });
        EXPECT_NEAR(kept.area, once.area, 0.01 * once.area) << id.text() << " in a recording of somebody else's";
    }
}

}  // namespace tuft::den
