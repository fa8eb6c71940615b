// Pictures of all things in the den, for comparing them before and after a change: by day, at night, with the Fip on
// them, just after a push, and turned in all directions.
#include "art/shading.h"
#include "den/art/item.h"
#include "den/art/marks.h"
#include "example_save.h"
#include "figures/fip.h"
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/shape.h"
#include "rules/motion.h"
#include "sheet.h"

namespace tuft {

namespace {

using namespace den;

const SkyState DAY_SKY = {.top = "#9BD3F0", .bottom = "#DFF3E6", .light = 1, .sun_progress = 0.3};
const SkyState NIGHT_SKY = {
    .time_of_day = TimeOfDay::night, .top = "#2A3566", .bottom = "#5A5F96", .light = 0, .stars = true};

// ---- all things, each in a cell with its name

constexpr int COLUMNS = 12;
constexpr double CELL_W = 150, CELL_H = 166;
constexpr double NAME_H = 16;  // height of the part of a cell where the name is

// How the things of a sheet are shown.
struct Circumstances {
    bool is_night = false;
    bool in_use = false;      // if true, the Fip sits or lies on each thing, and things without a seat are left out
    double t = 0.6;           // seconds, for parts that move by themselves
    ThingMotion motion = {};  // movement after a push
};

// Draws the Fip as it uses a thing: asleep, hidden or sitting. The thing's seat is at (0, 0).
void draw_fip_using(Ctx& c, ThingId thing, const FipLook& look, double t) {
    if (thing->use->kind == Use::Kind::sleep) {
        constexpr int HEAD_ON_THE_LEFT = 1;
        draw_curled_fip(c, 0, 0, look, t, HEAD_ON_THE_LEFT, 1.25 * DEN_FIP_SCALE);
        return;
    }
    const bool is_hidden = thing->use->kind == Use::Kind::hide;
    const FipPose pose = is_hidden ? FipPose::peek : FipPose::perch;
    draw_fip(c, {.look = look, .scale = DEN_FIP_SCALE, .pose = pose, .t = t});
}

// Draws a thing as large as its cell allows, but at most at 2.2 times its size.
void draw_in_cell(Ctx& c, ThingId id, const DrawState& state, const Rect& cell) {
    const Box box = box_of({.id = id});

    // Records the thing once, to find out how large it is.
    Ctx recorder;
    recorder.begin(1);
    const Rect bounds = recorder.record([&](Ctx& recording) { draw_single_thing(recording, id, box, state); }).bounds();

    const double scale = std::min({2.2, (cell.w - 8) / bounds.w, (cell.h - NAME_H - 8) / bounds.h});
    c.translate(cell.x + cell.w / 2, cell.y + (cell.h - NAME_H) / 2);
    c.scale(scale);
    c.translate(-bounds.centre().x, -bounds.centre().y);
    draw_single_thing(c, id, box, state);
}

void draw_all_things(Ctx& c, const Circumstances& now) {
    const Save save = example_save_with_fip();
    const SceneContext context{.save = save, .sky = now.is_night ? NIGHT_SKY : DAY_SKY, .time = SAVE_TIME};
    int things_drawn = 0;
    for (const ThingId id : ALL_THINGS) {
        const bool has_seat = seat_offset(id).has_value();
        if (now.in_use && !has_seat) continue;
        const int column = things_drawn % COLUMNS, row = things_drawn / COLUMNS;
        const Rect cell = {column * CELL_W, row * CELL_H, CELL_W, CELL_H};
        things_drawn++;

        const auto kept = c.scoped_save();
        c.fillStyle = now.is_night ? PALETTE.cream : INK;
        c.font = "600 9px Nunito";
        c.textAlign = Align::center;
        c.fillText(id.text(), cell.x + cell.w / 2, cell.bottom() - 5);

        DrawState state{.context = context, .t = now.t, .in_use = now.in_use, .motion = now.motion};
        if (now.in_use) state.sitter = [&](Ctx& ctx) { draw_fip_using(ctx, id, save.fip_look(), now.t); };
        draw_in_cell(c, id, state, cell);
    }
}

constexpr double W = COLUMNS * CELL_W, H = 9 * CELL_H;
const Sheet BY_DAY{"den-things", W, H, [](Ctx& c) { draw_all_things(c, {}); }};
const Sheet AT_NIGHT{"den-things-night", W, H, [](Ctx& c) { draw_all_things(c, {.is_night = true}); }, "#5B5178"};
const Sheet IN_USE{"den-things-used", W, 3 * CELL_H, [](Ctx& c) { draw_all_things(c, {.in_use = true}); }};
// The Fip has just pushed all things, so everything that can sway, roll or shake does so.
const Sheet PUSHED{"den-things-moved", W, H, [](Ctx& c) {
    const ThingMotion pushed = {.bob = 12, .sway = 1, .squash = 0.15, .flap = 0.8, .spin = 0.9,
                                .shake = 1, .excitement = 1, .dent = 0.5};
    draw_all_things(c, {.t = 1.9, .motion = pushed});
}};

// ---- things that can be turned by quarters, in all four directions on the den's grid

const Sheet TURNED{"den-things-turned", 3 * 850, 3 * 210, [](Ctx& c) {
    constexpr int THINGS_PER_COLUMN = 3;
    constexpr double COLUMN_WIDTH = 850, ROW_HEIGHT = 210, TURN_WIDTH = 210;
    const Save save = example_save_with_fip();
    const SceneContext context{.save = save, .sky = DAY_SKY};
    int things_drawn = 0;
    for (const ThingId id : ALL_THINGS) {
        if (id->turns != Thing::Turns::quarter) continue;
        const int column = things_drawn / THINGS_PER_COLUMN, row = things_drawn % THINGS_PER_COLUMN;
        things_drawn++;
        for (int turn = 0; turn < 4; turn++) {
            DenItem item{.id = id};
            item.turn_steps.set(turn);
            const auto kept = c.scoped_save();
            // In the den's world, the grid begins at FLOOR_Y.
            c.translate(column * COLUMN_WIDTH + turn * TURN_WIDTH, row * ROW_HEIGHT + 10 - FLOOR_Y);
            const Footprint size = footprint(item);
            draw_cell_grid(c, 0, size.w, size.h);
            draw_placed_thing(c, item, 0, {.context = context});
        }
    }
}};

}  // namespace

}  // namespace tuft
