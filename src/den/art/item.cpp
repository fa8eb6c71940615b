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
    constexpr double WALL_GAP = 16;  // units of free wall between two things side by side
    const Footprint size = footprint(item);
    if (is_on_wall(item)) return {size.w * CELL_WIDTH - WALL_GAP, HANGING_HEIGHT};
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

// ---- a single thing

// The depth of dents and the darkness are rounded to multiples of these steps. Each value needs its own cached picture,
// so this limits the number of pictures.
static constexpr double DENT_STEP = 0.15, DARKNESS_STEP = 0.1;

// Returns a hash of everything about the player that a PERSONAL thing can show.
static uint64_t player_key(const Save& save) {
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

// Like c.restore(), but keeps the current colours, line styles, opacity and font.
static void restore_only_transform_and_clip(Ctx& c) {
    const auto styles = std::tuple(c.fillStyle, c.strokeStyle, c.lineWidth, c.lineCap, c.lineJoin, c.globalAlpha,
                                   c.font, c.textAlign, c.textBaseline);
    c.restore();
    std::tie(c.fillStyle, c.strokeStyle, c.lineWidth, c.lineCap, c.lineJoin, c.globalAlpha,
             c.font, c.textAlign, c.textBaseline) = styles;
}

// Draws a thing on which the Fip can sit or lie. The parts behind the Fip are one cached picture, the parts in front of
// it are another one, and the Fip is drawn between them. The painter draws all parts in one go, and calls draw_sitter()
// between the two groups. So the whole painter runs for each of the two pictures, and a clip hides the parts of the
// other one.
static void draw_around_seat(Ctx& c, const ThingArt& art, const Box& box, const DrawState& state) {
    constexpr Rect NOTHING{};  // clips everything away
    DrawState half = state;
    draw_cached(c, hash_of("behind", state.cache_key), [&] {
        half.sitter_override = [&](Ctx& c) { c.scissor(NOTHING); };
        const auto kept = c.scoped_save();
        art.paint(c, box, half);
    });
    state.draw_sitter(c);
    draw_cached(c, hash_of("in front", state.cache_key), [&] {
        bool is_hidden = true;
        half.sitter_override = [&](Ctx& c) {
            restore_only_transform_and_clip(c);
            is_hidden = false;
        };
        c.save();
        c.scissor(NOTHING);
        art.paint(c, box, half);
        if (is_hidden) c.restore();
    });
}

static void paint_without_cache(Ctx& c, const ThingArt& art, const Box& box, const DrawState& state) {
    const bool was_enabled = c.cache_enabled;
    c.cache_enabled = false;
    art.paint(c, box, state);
    c.cache_enabled = was_enabled;
}

void draw_single_thing(Ctx& c, ThingId id, const Box& box, DrawState state) {
    const ThingArt& art = art_of(id);
    const std::optional<Vec2> seat = seat_offset(id);
    state.seat = seat.value_or(Vec2{});
    state.cache_key = hash_of(id.index(), box.w, box.d, state.context.options.plain, state.cache_key);
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    if (state.context.options.repaint_things) return paint_without_cache(c, art, box, state);
    // If `c` is recording a picture, the caller keeps the whole picture, so there is no need to cache the thing.
    if ((art.depends_on & ANIMATED) || c.is_recording()) return art.paint(c, box, state);

    state.motion.dent = snapped(state.motion.dent, DENT_STEP);
    state.cache_key = hash_of(state.cache_key, state.in_use, state.motion.dent);
    if (art.depends_on & LIT) {
        state.cache_key = hash_of(state.cache_key, snapped(darkness(state.context.sky), DARKNESS_STEP));
    }
    if (art.depends_on & PERSONAL) state.cache_key = hash_of(state.cache_key, player_key(state.context.save));
    if (seat) return draw_around_seat(c, art, box, state);
    draw_cached(c, state.cache_key, [&] { art.paint(c, box, state); });
}

// ---- a placed thing

// Moves the origin of `c` to the thing's origin: see the struct Box. Also applies the thing's motion.
static void transform_to_item(Ctx& c, const DenItem& item, int room_column, const ThingMotion& motion) {
    const Vec2 origin = item_origin(item, room_column);
    const bool on_wall = is_on_wall(item);
    if (on_wall) c.translate(origin.x, origin.y);
    else c.translate(origin.x + motion.offset_x, origin.y + motion.offset_y);
    if (is_mirrored(item)) c.scale(-1, 1);
    if (on_wall) return;

    c.rotate(std::clamp(motion.tilt, -0.25, 0.25) * 0.35);
    const double squash = std::clamp(motion.squash, -0.2, 0.25);
    const Vec2 scale{1 + squash / 2, 1 - squash};
    c.scale(scale.x, scale.y);
    // A thing is only squashed for a moment, so cached pictures are scaled, and not painted again for the new size.
    c.temporary_scale = {c.temporary_scale.x * scale.x, c.temporary_scale.y * scale.y};
}

void draw_placed_thing(Ctx& c, const DenItem& item, int room_column, const DrawState& state) {
    const auto kept = c.scoped_save();
    transform_to_item(c, item, room_column, state.motion);
    draw_single_thing(c, item.id, box_of(item), state);
}

void draw_bowl_front(Ctx& c, const DenItem& item, int room_column, const DrawState& state) {
    const std::optional<BowlOpening> opening = bowl_opening(item.id);
    if (!opening) return;
    const auto kept = c.scoped_save();
    transform_to_item(c, item, room_column, state.motion);
    draw_cached(c, hash_of("bowl's front", item.id.index(), state.context.options.plain), [&] {
        // Clips to the part of the bowl below the front half of its opening. The clip ends above the bowl's shadow,
        // which would get too dark if it was drawn twice.
        constexpr double BOTTOM = -9.5;
        const auto [middle, half_size, rim_width] = *opening;
        const double half_width = half_size.x + rim_width;
        const double bend = lerp(middle.y, BOTTOM, 0.9);  // y at which the sides of the clip begin to curve inwards
        const auto unclipped = c.scoped_save();
        c.beginPath();
        c.moveTo(middle.x - half_width, middle.y);
        c.ellipse(middle.x, middle.y, half_size.x, half_size.y, 0, PI, 0, true);
        c.lineTo(middle.x + half_width, middle.y);
        const double left = middle.x - half_width, right = middle.x + half_width;
        c.bezierCurveTo(right, bend, middle.x + 0.8 * half_width, BOTTOM, middle.x, BOTTOM);
        c.bezierCurveTo(middle.x - 0.8 * half_width, BOTTOM, left, bend, left, middle.y);
        c.clip();
        draw_single_thing(c, item.id, box_of(item), state);
    });
}

}  // namespace tuft::den
