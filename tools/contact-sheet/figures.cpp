// The Fip in all its poses, coats, faces and motions, and its human.
#include "art/shading.h"
#include "figures/fip.h"
#include "figures/fip_liquid.h"
#include "figures/human_figure.h"
#include "figures/turn.h"
#include "sheet.h"

namespace tuft {

namespace {

// A coat that shows its pattern well, with another build, tail, ears and fluff for each number.
FipLook fip(Pattern pattern, int variant) {
    constexpr int BASE[] = {2, 2, 0, 8, 4, 1, 6, 9}, MARK[] = {0, 3, 2, 0, 0, 7, 0, 7};
    FipLook m;
    m.pattern = pattern;
    m.base_colour.set(BASE[int(pattern)]);
    m.mark_colour.set(MARK[int(pattern)]);
    m.left_eye.set((int(pattern) + variant) % 6);
    m.right_eye.set((int(pattern) + variant) % 6);
    m.tail.set(variant % 3);
    m.build.set((variant + int(pattern)) % 3);
    m.ears.set((variant + int(pattern)) % 4);
    m.fluff.set((variant + int(pattern)) % 5 < 2);
    m.collar.set((variant + int(pattern)) % 7);
    return m;
}

FipOptions posed(const FipLook& m, FipPose pose, double x, double y, double t) {
    FipOptions o{.look = m, .x = x, .y = y, .pose = pose, .t = t};
    o.walk_phase = 0.11;
    o.wiggle = 1;
    o.swipe_progress = 0.8;
    if (pose == FipPose::stretch) o.pose_progress = 0.9;
    if (pose == FipPose::groom || pose == FipPose::climb || pose == FipPose::roll) o.pose_progress = 0.28;
    if (pose == FipPose::chatter) o.pose_progress = 0.1;
    return o;
}

constexpr double CELL_W = 120, CELL_H = 100;

void poses(Ctx& c) {
    for (int row = 0; row <= 20; row++) {
        const FipPose pose = FipPose(row);
        caption(c, row < 20 ? FIP_POSES[row] : "standing", 4, row * CELL_H + 12);
        for (int column = 0; column < 8; column++) {
            FipOptions o = posed(fip(Pattern(column), row), pose, (column + 0.5) * CELL_W, (row + 0.9) * CELL_H, 0.4 * column);
            if (column % 2) o.dir = -1;
            draw_fip(c, o);
        }
    }
}

void faces(Ctx& c) {
    int at = 0;
    constexpr int COLUMNS = 10;
    constexpr double W = 100, H = 112;
    const auto show = [&](std::string_view what, const FipLook& m, const std::function<void(FipOptions&)>& change) {
        for (const FipPose pose : {FipPose::sit, FipPose::front}) {
            const double x = at % COLUMNS * W, y = at / COLUMNS * H;
            at++;
            FipOptions o{.look = m, .x = x + W / 2 - 4, .y = y + H - 6, .scale = 1.5, .pose = pose};
            change(o);
            caption(c, what, x + 3, y + 10);
            draw_fip(c, o);
        }
    };
    const FipLook m = fip(Pattern::bicolour, 0), plain = fip(Pattern::solid, 3);
    show("open", m, [](FipOptions&) {});
    show("happy", m, [](FipOptions& o) { o.happy = true; });
    show("blink", m, [](FipOptions& o) { o.blink = true; });
    show("wide", m, [](FipOptions& o) { o.eyes = FipEyes::wide; });
    show("focus", m, [](FipOptions& o) { o.eyes = FipEyes::focus; });
    show("closed", m, [](FipOptions& o) { o.eyes = FipEyes::closed; });
    show("slow", m, [](FipOptions& o) { o.eyes = FipEyes::slow; });
    show("looks back", m, [](FipOptions& o) { o.gaze = -1; });
    show("looks ahead", m, [](FipOptions& o) { o.gaze = 1; });
    show("wide ahead", m, [](FipOptions& o) { o.gaze = 1, o.eyes = FipEyes::wide; });
    for (int i = 0; i < 4; i++) {
        FipLook e = plain;
        e.ears.set(i);
        show(EARS[i], e, [](FipOptions&) {});
        show("flat", e, [](FipOptions& o) { o.ears = FipEars::flat; });
        show("forward", e, [](FipOptions& o) { o.ears = FipEars::forward; });
        show("twitch", e, [](FipOptions& o) { o.ears = FipEars::twitch, o.t = 0.6; });
        e.fluff = 1;
        show("turning", e, [](FipOptions& o) { o.turn = 0.25; });
    }
    for (int i = 0; i < 7; i++) {
        FipLook a = fip(Pattern(i), 1);
        a.fluff = 0;
        a.accessory.set(i);
        show(ACCESSORIES[i].name, a, [](FipOptions&) {});
    }
    FipLook red = plain;
    red.collar.set(NO_COLLAR);
    red.accessory = Accessory::bandana;
    show("no collar", red, [](FipOptions&) {});
    red.accessory = Accessory::bow;
    show("no collar", red, [](FipOptions&) {});
    for (int i = 0; i < 5; i++) {
        FipLook f = fip(Pattern::solid, 0);
        f.base_colour.set(4 + i);
        f.mark_colour.set(i % 2 ? 0 : 7);
        f.face.set(i);
        show(FACES[i], f, [](FipOptions&) {});
    }
    FipLook sleepy = fip(Pattern::points, 0), odd = fip(Pattern::solid, 0);
    sleepy.trait = Trait::sleepy;
    show("sleepy", sleepy, [](FipOptions&) {});
    odd.left_eye.set(0);
    odd.right_eye.set(2);
    show("eyeL green, eyeR blue", odd, [](FipOptions&) {});
    show("eyeL green, eyeR blue", odd, [](FipOptions& o) { o.dir = -1; });
    for (int i = 0; i < 10; i++) {
        FipLook coat = fip(Pattern::solid, 0);
        coat.base_colour.set(i);
        show(COAT_COLOURS[i].name, coat, [](FipOptions&) {});
    }
}

void motion(Ctx& c) {
    struct Strip {
        std::string_view name;
        std::function<void(FipOptions&, double)> frame;  // at 0 to 1
    };
    const auto pose = [](FipPose which, double cycles = 1) {
        return [=](FipOptions& o, double u) { o.pose = which, o.pose_progress = u * cycles, o.t = 2 * u; };
    };
    const Strip strips[] = {
        {"walk", [](FipOptions& o, double u) { o.pose = FipPose::walk, o.walk_phase = u * TAU / 10, o.t = u; }},
        {"run", [](FipOptions& o, double u) { o.pose = FipPose::walk, o.walk_phase = u * 3 * TAU / 10, o.t = u, o.tail = FipTail::stream; }},
        {"skulk", [](FipOptions& o, double u) { o.pose = FipPose::skulk, o.walk_phase = u * TAU / 10, o.t = u; }},
        {"pounce", pose(FipPose::pounce)},
        {"turn", [](FipOptions& o, double u) { o.pose = FipPose::walk; const Turn turn = turn_tween(1, -1, u); o.dir = turn.dir, o.turn = turn.turn; }},
        {"turn, seated", [](FipOptions& o, double u) { o.pose = FipPose::sit; const Turn turn = turn_tween(1, -1, u); o.dir = turn.dir, o.turn = turn.turn; }},
        {"turn, crouched", [](FipOptions& o, double u) { o.pose = FipPose::crouch; const Turn turn = turn_tween(-1, 1, u); o.dir = turn.dir, o.turn = turn.turn; }},
        {"groom", pose(FipPose::groom)},
        {"stretch", pose(FipPose::stretch)},
        {"roll", pose(FipPose::roll)},
        {"climb", pose(FipPose::climb)},
        {"swipe", [](FipOptions& o, double u) { o.pose = FipPose::rear, o.swipe_progress = std::sin(u * PI), o.t = u; }},
    };
    int row = 0;
    for (const Strip& strip : strips) {
        caption(c, strip.name, 4, row * CELL_H + 12);
        for (int i = 0; i < 12; i++) {
            FipOptions o{.look = fip(Pattern(row % 8), row + 1), .x = (i + 0.5) * CELL_W, .y = (row + 0.9) * CELL_H};
            strip.frame(o, i / 11.0);
            draw_fip(c, o);
        }
        row++;
    }
}

void curls(Ctx& c) {
    for (int tail = 0; tail < 3; tail++)
        for (int i = 0; i < 8; i++) draw_curled_fip(c, 50 + 100 * i, 70 + 80 * tail, fip(Pattern(i), i + 4 * tail), 0.5 * i, i % 3 ? 1 : -1, 1.5);
}

void humans(Ctx& c) {
    constexpr std::string_view STATES[] = {"relaxed", "busy", "scold", "bliss", "watch", "warn", "wand"};
    for (int row = 0; row < 7; row++)
        for (int column = 0; column < 7; column++) {
            HumanLook m;
            m.hair_style.set(row);
            m.facial_hair.set((row + column) % 3);
            m.glasses.set((row + column) % 4 == 1);
            m.hair_colour.set((row + 2 * column) % 6);
            m.top_colour.set((row + column) % 6);
            m.skin.set((row + 3 * column + 1) % 5);
            HumanOptions o{.look = m, .x = 85 + column * 160., .y = 195 + row * 205., .t = 0.9, .mood = HumanMood(column), .gaze = (row - 3) / 3.0};
            if (o.mood == HumanMood::coaxing && row % 2) o.wand_string_end = Vec2{o.x - 62, o.y - 40};
            caption(c, STATES[column], column * 160 + 6, row * 205 + 12);
            draw_seated_human(c, o);
        }
}

// On its feet: the 24 steps of a stride, from the front and from behind; without and with an apron.
void strides(Ctx& c) {
    HumanLook looks[3];
    looks[1].hair_style = 3, looks[1].hair_colour = 3, looks[1].top_colour = 4, looks[1].skin = 3, looks[1].glasses = 1;
    looks[2].hair_style = 2, looks[2].hair_colour = 2, looks[2].top_colour = 2, looks[2].skin = 4;
    for (int row = 0; row < 6; row++)
        for (int step = 0; step < 24; step++) {
            HumanFigure human;
            human.update({.look = looks[row / 2], .x = 36 + 66. * step, .y = 7 * 205 + 125 + 118. * row, .scale = 0.75,
                          .pose = row % 2 ? HumanPose::walk_back : HumanPose::walk, .wears_apron = step >= 12, .pose_time = step * TAU / STRIDE_RATE / 24}, 0);
            human.draw(c);
        }
}

// Lying in each coat, and flowing from a drop into four cells.
void poured(Ctx& c) {
    static const Cell ROW[] = {{0, 0}, {1, 0}, {2, 0}}, SQUARE[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}}, BACK[] = {{1, 1}, {0, 1}, {1, 0}, {0, 0}},
                      CORNER[] = {{0, 0}, {1, 0}, {0, 1}}, TEE[] = {{1, 0}, {0, 1}, {1, 1}, {2, 1}}, TURNED[] = {{0, 1}, {1, 2}, {1, 1}, {1, 0}};
    static const struct { std::span<const Cell> cells; int tail; } FORMS[] = {{SQUARE, 3}, {CORNER, 1}, {TEE, 2}, {ROW, 2}, {BACK, 3}, {TURNED, 2}};
    const auto at = [&](double x, double y, const LiquidFip& fip) {
        const auto kept = c.scoped_save();
        c.translate(20 + 120 * x, 14 + 100 * y);
        draw_liquid_fip(c, fip);
    };
    for (int coat = 0; coat < 8; coat++)
        for (int i = 0; i < 6; i++)
            at(1.5 * i, coat, {.look = fip(Pattern(coat), i), .cells = FORMS[i].cells, .tail_cell = FORMS[i].tail, .t = 0.3 * i, .happy = i == 3});
    for (int i = 0; i < 9; i++) at(i, 8, {.cells = TEE, .tail_cell = 2, .t = 1, .drop_centre = {1.5, 1.2}, .flow_time = -0.05 + 0.1 * i});
}

}  // namespace

static const Sheet FIP{"fip", 8 * CELL_W, 21 * CELL_H, poses};
static const Sheet FIP_FACES{"fip-faces", 1000, 12 * 112, faces};
static const Sheet FIP_MOTION{"fip-motion", 12 * CELL_W, 12 * CELL_H, motion};
static const Sheet FIP_CURL{"fip-curl", 800, 250, curls};
static const Sheet FIP_POURED{"fip-poured", 9 * 120 + 40, 9 * 100, poured};
static const Sheet HUMAN{"human", 24 * 66, 7 * 205 + 6 * 118 + 20, [](Ctx& c) { humans(c); strides(c); }};

}  // namespace tuft
