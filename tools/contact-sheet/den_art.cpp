// Sheets that show all things of the den: by day, at night, in use, turned and pushed.
#include "art/shading.h"
#include "den/art/item.h"
#include "den/art/marks.h"
#include "figures/fip.h"
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/shape.h"
#include "rules/motion.h"
#include "sheet.h"

namespace tuft {

namespace {

using namespace den;

const Save& save_with_fip() {
    static const Save save = [] {
        Save s = new_save(1.8e12, 7);
        s.days.count = 42;
        s.fip = FipLook{};
        return s;
    }();
    return save;
}

// Returns the sky by day or at night. `light` is 1 by day and 0 at night.
SkyState sky(double light) {
    if (light < 0.4)
        return {.time_of_day = TimeOfDay::night, .top = "#2A3566", .bottom = "#5A5F96", .light = light, .stars = true};
    return {.top = "#9BD3F0", .bottom = "#DFF3E6", .light = light, .sun_progress = 0.3};
}

// Draws the Fip as it uses a thing: asleep, hidden or sitting, with the seat at (0, 0).
void draw_sitting_fip(Ctx& c, ThingId id, double t) {
    const FipLook look = save_with_fip().fip_look();
    if (id->use->kind == Use::Kind::sleep) return draw_curled_fip(c, 0, 0, look, t, 1, 1.25 * DEN_FIP_SCALE);
    const FipPose pose = id->use->kind == Use::Kind::hide ? FipPose::peek : FipPose::perch;
    draw_fip(c, {.look = look, .scale = DEN_FIP_SCALE, .pose = pose, .t = t});
}

// ---- all things, each in a cell with its name

constexpr int COLUMNS = 12;
constexpr double CELL_W = 150, CELL_H = 166;

// How the things of a sheet are shown.
struct Circumstances {
    double light = 1, t = 0.6;
    bool in_use = false;  // only shows things on which the Fip can sit or lie, with the Fip
    ThingMotion motion = {};
};

// Draws a thing as large as its cell allows, at most at 2.2 times its size.
void draw_in_cell(Ctx& c, ThingId id, const DrawState& state, Vec2 cell) {
    const Box box = box_of({.id = id});
    Ctx recorder;
    recorder.begin(1);
    const Rect bounds = recorder.record([&](Ctx& ctx) { draw_single_thing(ctx, id, box, state); }).bounds();
    const double scale = std::min({2.2, (CELL_W - 8) / bounds.w, (CELL_H - 24) / bounds.h});
    c.translate(cell.x + CELL_W / 2, cell.y + (CELL_H - 16) / 2);
    c.scale(scale);
    c.translate(-bounds.centre().x, -bounds.centre().y);
    draw_single_thing(c, id, box, state);
}

void draw_all_things(Ctx& c, const Circumstances& now) {
    const SceneContext context{.save = save_with_fip(), .sky = sky(now.light), .time = {1.8e12, 0}};
    int cells_drawn = 0;
    for (const ThingId id : ALL_THINGS) {
        if (now.in_use && !seat_offset(id)) continue;
        const Vec2 cell = {cells_drawn % COLUMNS * CELL_W, cells_drawn / COLUMNS * CELL_H};
        cells_drawn++;

        const auto kept = c.scoped_save();
        c.fillStyle = now.light < 0.4 ? PALETTE.cream : INK;
        c.font = "600 9px Nunito";
        c.textAlign = Align::center;
        c.fillText(id.text(), cell.x + CELL_W / 2, cell.y + CELL_H - 5);

        DrawState state{.context = context, .t = now.t, .in_use = now.in_use, .motion = now.motion};
        if (now.in_use) state.sitter = [&](Ctx& ctx) { draw_sitting_fip(ctx, id, now.t); };
        draw_in_cell(c, id, state, cell);
    }
}

constexpr double W = COLUMNS * CELL_W, H = 9 * CELL_H;
const Sheet BY_DAY{"den-things", W, H, [](Ctx& c) { draw_all_things(c, {}); }};
const Sheet AT_NIGHT{"den-things-night", W, H, [](Ctx& c) { draw_all_things(c, {.light = 0}); }, "#5B5178"};
const Sheet IN_USE{"den-things-used", W, 3 * CELL_H, [](Ctx& c) { draw_all_things(c, {.in_use = true}); }};
// The Fip has just pushed all things, so everything that can sway, roll or shake does so.
const Sheet PUSHED{"den-things-moved", W, H, [](Ctx& c) {
    const ThingMotion pushed = {.bob = 12, .sway = 1, .squash = 0.15, .flap = 0.8, .spin = 0.9,
                                .shake = 1, .excitement = 1, .dent = 0.5};
    draw_all_things(c, {.t = 1.9, .motion = pushed});
}};

// ---- things that can be turned by quarters, in all four directions on the den's grid

const Sheet TURNED{"den-things-turned", 3 * 850, 3 * 210, [](Ctx& c) {
    const SceneContext context{.save = save_with_fip(), .sky = sky(1)};
    int things_drawn = 0;
    for (const ThingId id : ALL_THINGS) {
        if (id->turns != Thing::Turns::quarter) continue;
        for (int turn = 0; turn < 4; turn++) {
            DenItem item{.id = id};
            item.turn_steps.set(turn);
            const auto kept = c.scoped_save();
            c.translate(turn * 210 + things_drawn / 3 * 850.0, -FLOOR_Y + things_drawn % 3 * 210 + 10);
            const Footprint size = footprint(item);
            draw_cell_grid(c, 0, size.w, size.h);
            draw_placed_thing(c, item, 0, {.context = context});
        }
        things_drawn++;
    }
}};

}  // namespace

}  // namespace tuft
