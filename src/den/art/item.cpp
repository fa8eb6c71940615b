#include "den/art/item.h"

#include <algorithm>

#include "art/sky.h"
#include "den/art/shapes.h"
#include "den/art/things/table.h"
#include "figures/fip.h"
#include "platform/files.h"
#include "rules/den/placement.h"
#include "rules/den/shape.h"

namespace tuft::den {

Box box_of(const DenItem& item) {
    const Footprint size = footprint(item);
    if (is_on_wall(item)) return {size.w * CELL_WIDTH - 16, HANGING_HEIGHT};
    return {size.w * CELL_WIDTH, size.h * CELL_DEPTH};
}

const DenRenderOptions& DenRenderOptions::chosen() {
    static const DenRenderOptions options = {
        .plain = env_is_set("DEN_WEB_LOOK"),
        .repaint_things = env_is_set("DEN_PAINTED_ITEMS"),
        .repaint_light = env_is_set("DEN_LIVE_LIGHT"),
    };
    return options;
}

// ---- one thing

// Dents and light change in so large steps: each is a recording of its own.
static constexpr double DENT_STEP = 0.15, DARK_STEP = 0.1;

// Whose things these are, as far as one sees it.
static uint64_t person_key(const Save& save) {
    const HumanLook& human = save.human;
    return hash_of(fip_look_key(save.fip_look()), human.hair_style.index(), human.facial_hair.index(),
                   human.glasses.index(), human.hair_colour.index(), human.top_colour.index(),
                   human.skin.index(), save.days.count);
}

void DrawState::draw_sitter(Ctx& c) const {
    if (sitter_override) return sitter_override(c);
    if (!sitter) return;
    const auto kept = c.scoped_save();
    c.translate(seat.x, seat.y);
    sitter(c);
}

static void round_lines(Ctx& c) {
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
}

// Ends a scope, but keeps its colours and lines.
static void restore_all_but_pens(Ctx& c) {
    const auto pens = std::tuple(c.fillStyle, c.strokeStyle, c.lineWidth, c.lineCap, c.lineJoin, c.globalAlpha, c.font, c.textAlign, c.textBaseline);
    c.restore();
    std::tie(c.fillStyle, c.strokeStyle, c.lineWidth, c.lineCap, c.lineJoin, c.globalAlpha, c.font, c.textAlign, c.textBaseline) = pens;
}

// A thing with a seat, as two recordings: what lies behind the sitter and what lies in front. A painter knows only one way through its work,
// so it runs for each of them, with the other half cut away.
static void paint_around_seat(Ctx& c, const ThingArt& art, const Box& box, const DrawState& state) {
    constexpr Rect NOWHERE{};
    DrawState half = state;
    draw_cached(c, hash_of("behind", state.cache_key), [&] {
        half.sitter_override = [&](Ctx& c) { c.scissor(NOWHERE); };
        const auto kept = c.scoped_save();
        art.paint(c, box, half);
    });
    state.draw_sitter(c);
    draw_cached(c, hash_of("in front", state.cache_key), [&] {
        bool hidden = true;
        half.sitter_override = [&](Ctx& c) {
            restore_all_but_pens(c);
            hidden = false;
        };
        c.save();
        c.scissor(NOWHERE);
        art.paint(c, box, half);
        if (hidden) c.restore();
    });
}

void draw_single_thing(Ctx& c, ThingId id, const Box& box, DrawState state) {
    const ThingArt& art = art_of(id);
    const std::optional<Vec2> seat = seat_offset(id);
    state.seat = seat.value_or(Vec2{});
    state.cache_key = hash_of(id.index(), box.w, box.d, state.context.options.plain, state.cache_key);
    const auto kept = c.scoped_save();
    round_lines(c);
    if (state.context.options.repaint_things) {
        const bool cached = std::exchange(c.cache_enabled, false);
        art.paint(c, box, state);
        c.cache_enabled = cached;
        return;
    }
    if ((art.depends_on & ANIMATED) || c.is_recording()) return art.paint(c, box, state);

    state.motion.dent = snapped(state.motion.dent, DENT_STEP);
    state.cache_key = hash_of(state.cache_key, state.in_use, state.motion.dent);
    if (art.depends_on & LIT) state.cache_key = hash_of(state.cache_key, snapped(darkness(state.context.sky), DARK_STEP));
    if (art.depends_on & PERSONAL) state.cache_key = hash_of(state.cache_key, person_key(state.context.save));
    if (seat) return paint_around_seat(c, art, box, state);
    draw_cached(c, state.cache_key, [&] { art.paint(c, box, state); });
}

// ---- one that is placed

// Leads to its box.
static void enter(Ctx& c, const DenItem& item, int column, const ThingMotion& motion) {
    const Vec2 at = item_origin(item, column);
    const bool on_wall = is_on_wall(item);
    c.translate(at.x + (on_wall ? 0 : motion.offset_x), at.y + (on_wall ? 0 : motion.offset_y));
    if (is_mirrored(item)) c.scale(-1, 1);
    if (!on_wall) {
        c.rotate(std::clamp(motion.tilt, -0.25, 0.25) * 0.35);
        const double squash = std::clamp(motion.squash, -0.2, 0.25);
        const Vec2 by{1 + squash / 2, 1 - squash};
        c.scale(by.x, by.y);
        c.temporary_scale = {c.temporary_scale.x * by.x, c.temporary_scale.y * by.y};
    }
}

void draw_placed_thing(Ctx& c, const DenItem& item, int column, const DrawState& state) {
    const auto kept = c.scoped_save();
    enter(c, item, column, state.motion);
    draw_single_thing(c, item.id, box_of(item), state);
}

void draw_bowl_front(Ctx& c, const DenItem& item, int column, const DrawState& state) {
    const std::optional<BowlOpening> opening = bowl_opening(item.id);
    if (!opening) return;
    const auto kept = c.scoped_save();
    enter(c, item, column, state.motion);
    draw_cached(c, hash_of("bowl's front", item.id.index(), state.context.options.plain), [&] {
        constexpr double FOOT = -9.5;  // the shadow below it is there already
        const auto [at, half, rim] = *opening;
        const double side = half.x + rim, low = lerp(at.y, FOOT, 0.9);
        const auto whole = c.scoped_save();
        c.beginPath();
        c.moveTo(at.x - side, at.y);
        c.ellipse(at.x, at.y, half.x, half.y, 0, PI, 0, true);
        c.lineTo(at.x + side, at.y);
        c.bezierCurveTo(at.x + side, low, at.x + 0.8 * side, FOOT, at.x, FOOT);
        c.bezierCurveTo(at.x - 0.8 * side, FOOT, at.x - side, low, at.x - side, at.y);
        c.clip();
        draw_single_thing(c, item.id, box_of(item), state);
    });
}

}  // namespace tuft::den
