// The den's things, by day, at night and in use.
#include "art/shading.h"
#include "den/art/item.h"
#include "den/art/marks.h"
#include "den/art/things/table.h"
#include "figures/fip.h"
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/shape.h"
#include "rules/motion.h"
#include "sheet.h"

namespace tuft {

namespace {

using namespace den;

constexpr int COLUMNS = 12;
constexpr double CELL_W = 150, CELL_H = 166;

const Save& player() {
    static const Save save = [] {
        Save s = new_save(1.8e12, 7);
        s.days.count = 42;
        s.fip = FipLook{};
        return s;
    }();
    return save;
}

// A sky by day or by night.
SkyState sky(double light) {
    if (light < 0.4) return {.time_of_day = TimeOfDay::night, .top = "#2A3566", .bottom = "#5A5F96", .light = light, .stars = true};
    return {.top = "#9BD3F0", .bottom = "#DFF3E6", .light = light, .sun_progress = 0.3};
}

void sit_on(Ctx& c, ThingId id, double t) {
    if (id->use->kind == Use::Kind::sleep) return draw_curled_fip(c, 0, 0, player().fip_look(), t, 1, 1.25 * DEN_FIP_SCALE);
    draw_fip(c, {.look = player().fip_look(), .scale = DEN_FIP_SCALE, .pose = id->use->kind == Use::Kind::hide ? FipPose::peek : FipPose::perch, .t = t});
}

struct Shown {
    double light = 1, t = 0.6;
    bool used = false;
    ThingMotion motion = {};
};

// Every thing in a cell with its name, as large as the cell allows: so its brushwork can be seen.
void things(Ctx& c, const Shown& shown) {
    const SceneContext context{.save = player(), .sky = sky(shown.light), .time = {1.8e12, 0}};
    int at = 0;
    for (const ThingId id : ALL_THINGS) {
        if (shown.used && !seat_offset(id)) continue;
        const double x = at % COLUMNS * CELL_W, y = at / COLUMNS * CELL_H;
        at++;
        auto kept = c.scoped_save();
        c.fillStyle = shown.light < 0.4 ? PALETTE.cream : INK;
        c.font = "600 9px Nunito";
        c.textAlign = Align::center;
        c.fillText(id.text(), x + CELL_W / 2, y + CELL_H - 5);
        const Box box = box_of({.id = id});
        DrawState state{.context = context, .t = shown.t, .in_use = shown.used, .motion = shown.motion};
        if (shown.used) state.sitter = [&](Ctx& ctx) { sit_on(ctx, id, shown.t); };
        Ctx measure;
        measure.begin(1);
        const Rect drawn = measure.record([&](Ctx& ctx) { draw_single_thing(ctx, id, box, state); }).bounds();
        const double k = std::min({2.2, (CELL_W - 8) / drawn.w, (CELL_H - 24) / drawn.h});
        c.translate(x + CELL_W / 2, y + (CELL_H - 16) / 2);
        c.scale(k);
        c.translate(-drawn.centre().x, -drawn.centre().y);
        draw_single_thing(c, id, box, state);
    }
}

// What can be turned by quarters, in all four ways, on its cells.
void turned(Ctx& c) {
    const SceneContext context{.save = player(), .sky = sky(1)};
    int row = 0;
    for (const ThingId id : ALL_THINGS) {
        if (id->turns != Thing::Turns::quarter) continue;
        for (int turn = 0; turn < 4; turn++) {
            DenItem item{.id = id};
            item.turn_steps.set(turn);
            const auto kept = c.scoped_save();
            c.translate(turn * 210 + row / 3 * 850.0, -FLOOR_Y + row % 3 * 210 + 10);
            const Footprint size = footprint(item);
            draw_cell_grid(c, 0, size.w, size.h);
            draw_placed_thing(c, item, 0, {.context = context});
        }
        row++;
    }
}

constexpr double W = COLUMNS * CELL_W, H = 9 * CELL_H;
const Sheet THINGS{"den-things", W, H, [](Ctx& c) { things(c, {}); }};
const Sheet NIGHT{"den-things-night", W, H, [](Ctx& c) { things(c, {.light = 0}); }, "#5B5178"};
const Sheet TURNED{"den-things-turned", 3 * 850, 3 * 210, turned};
const Sheet USED{"den-things-used", W, 3 * CELL_H, [](Ctx& c) { things(c, {.used = true}); }};
// Pushed about by the Fip: everything that can sway, roll or tremble does.
const Sheet MOVED{"den-things-moved", W, H, [](Ctx& c) {
    things(c, {.t = 1.9, .motion = {.bob = 12, .sway = 1, .squash = 0.15, .flap = 0.8, .spin = 0.9,
                               .shake = 1, .excitement = 1, .dent = 0.5}});
}};

}  // namespace

}  // namespace tuft
