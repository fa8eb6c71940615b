// The Fip in all its poses, coats, faces and motions, and its human.
#include "figures/fip.h"
#include "figures/human.h"
#include "figures/toolkit.h"
#include "sheet.h"

namespace tuft {

namespace {

void label(Ctx& c, std::string_view text, double x, double y) {
    c.fillStyle = INK;
    c.font = "600 9px Nunito";
    c.textAlign = Align::left;
    c.fillText(text, x, y);
}

// A coat that shows its pattern well, with another build, tail, ears and fluff for each number.
FipLook cat(Pattern pattern, int variant) {
    constexpr int BASE[] = {2, 2, 0, 8, 4, 1, 6, 9}, MARK[] = {0, 3, 2, 0, 0, 7, 0, 7};
    FipLook m;
    m.pat = pattern;
    m.base.set(BASE[int(pattern)]);
    m.mark.set(MARK[int(pattern)]);
    m.eyeL.set((int(pattern) + variant) % 6);
    m.eyeR.set((int(pattern) + variant) % 6);
    m.tail.set(variant % 3);
    m.build.set((variant + int(pattern)) % 3);
    m.ears.set((variant + int(pattern)) % 4);
    m.fluff.set((variant + int(pattern)) % 5 == 2);
    m.collar.set((variant + int(pattern)) % 7);
    return m;
}

KatOptions posed(const FipLook& m, KatPose pose, double x, double y, double t) {
    KatOptions o{.m = m, .x = x, .y = y, .pose = pose, .t = t};
    o.walk = 0.11;
    o.wiggle = 1;
    o.paw = 0.8;
    if (pose == KatPose::stretch) o.k = 0.9;
    if (pose == KatPose::groom || pose == KatPose::climb || pose == KatPose::roll) o.k = 0.28;
    if (pose == KatPose::chatter) o.k = 0.1;
    return o;
}

constexpr double CELL_W = 120, CELL_H = 100;

void poses(Ctx& c) {
    for (int row = 0; row <= 20; row++) {
        const KatPose pose = KatPose(row);
        label(c, row < 20 ? KAT_POSES[row] : "standing", 4, row * CELL_H + 12);
        for (int column = 0; column < 8; column++) {
            KatOptions o = posed(cat(Pattern(column), row), pose, (column + 0.5) * CELL_W, (row + 0.9) * CELL_H, 0.4 * column);
            if (column % 2) o.dir = -1;
            draw_kat(c, o);
        }
    }
}

void faces(Ctx& c) {
    int at = 0;
    constexpr int COLUMNS = 10;
    constexpr double W = 100, H = 112;
    const auto show = [&](std::string_view what, const FipLook& m, const std::function<void(KatOptions&)>& change) {
        for (const KatPose pose : {KatPose::sit, KatPose::front}) {
            const double x = at % COLUMNS * W, y = at / COLUMNS * H;
            at++;
            KatOptions o{.m = m, .x = x + W / 2 - 4, .y = y + H - 6, .scale = 1.5, .pose = pose};
            change(o);
            label(c, what, x + 3, y + 10);
            draw_kat(c, o);
        }
    };
    const FipLook m = cat(Pattern::bicolour, 0), plain = cat(Pattern::solid, 3);
    show("open", m, [](KatOptions&) {});
    show("happy", m, [](KatOptions& o) { o.happy = true; });
    show("blink", m, [](KatOptions& o) { o.blink = true; });
    show("wide", m, [](KatOptions& o) { o.eyes = KatEyes::wide; });
    show("focus", m, [](KatOptions& o) { o.eyes = KatEyes::focus; });
    show("closed", m, [](KatOptions& o) { o.eyes = KatEyes::closed; });
    show("slow", m, [](KatOptions& o) { o.eyes = KatEyes::slow; });
    show("looks back", m, [](KatOptions& o) { o.look = -1; });
    show("looks ahead", m, [](KatOptions& o) { o.look = 1; });
    show("wide ahead", m, [](KatOptions& o) { o.look = 1, o.eyes = KatEyes::wide; });
    for (int i = 0; i < 4; i++) {
        FipLook e = plain;
        e.ears.set(i);
        show(EARS[i], e, [](KatOptions&) {});
        show("flat", e, [](KatOptions& o) { o.ears = KatEars::flat; });
        show("forward", e, [](KatOptions& o) { o.ears = KatEars::forward; });
        show("twitch", e, [](KatOptions& o) { o.ears = KatEars::twitch, o.t = 0.6; });
        e.fluff = 1;
        show("turning", e, [](KatOptions& o) { o.turn = 0.25; });
    }
    for (int i = 0; i < 7; i++) {
        FipLook a = cat(Pattern(i), 1);
        a.fluff = 0;
        a.acc.set(i);
        show(ACCS[i].name, a, [](KatOptions&) {});
    }
    FipLook red = plain;
    red.collar.set(NO_COLLAR);
    red.acc = Accessory::bandana;
    show("no collar", red, [](KatOptions&) {});
    red.acc = Accessory::bow;
    show("no collar", red, [](KatOptions&) {});
    for (int i = 0; i < 5; i++) {
        FipLook f = cat(Pattern::solid, 0);
        f.base.set(4 + i);
        f.mark.set(i % 2 ? 0 : 7);
        f.face.set(i);
        show(FACES[i], f, [](KatOptions&) {});
    }
    FipLook sleepy = cat(Pattern::points, 0), odd = cat(Pattern::solid, 0);
    sleepy.trait = Trait::sleepy;
    show("sleepy", sleepy, [](KatOptions&) {});
    odd.eyeL.set(0);
    odd.eyeR.set(2);
    show("eyeL green, eyeR blue", odd, [](KatOptions&) {});
    show("eyeL green, eyeR blue", odd, [](KatOptions& o) { o.dir = -1; });
    for (int i = 0; i < 10; i++) {
        FipLook coat = cat(Pattern::solid, 0);
        coat.base.set(i);
        show(COLS[i].name, coat, [](KatOptions&) {});
    }
}

void motion(Ctx& c) {
    struct Strip {
        std::string_view name;
        std::function<void(KatOptions&, double)> frame;  // at 0 to 1
    };
    const auto pose = [](KatPose which, double cycles = 1) {
        return [=](KatOptions& o, double u) { o.pose = which, o.k = u * cycles, o.t = 2 * u; };
    };
    const Strip strips[] = {
        {"walk", [](KatOptions& o, double u) { o.pose = KatPose::walk, o.walk = u * TAU / 10, o.t = u; }},
        {"run", [](KatOptions& o, double u) { o.pose = KatPose::walk, o.walk = u * 3 * TAU / 10, o.t = u, o.tail = KatTail::stream; }},
        {"skulk", [](KatOptions& o, double u) { o.pose = KatPose::skulk, o.walk = u * TAU / 10, o.t = u; }},
        {"pounce", pose(KatPose::pounce)},
        {"turn", [](KatOptions& o, double u) { o.pose = KatPose::walk; const Turn turn = turn_tween(1, -1, u); o.dir = turn.dir, o.turn = turn.turn; }},
        {"turn, seated", [](KatOptions& o, double u) { o.pose = KatPose::sit; const Turn turn = turn_tween(1, -1, u); o.dir = turn.dir, o.turn = turn.turn; }},
        {"turn, crouched", [](KatOptions& o, double u) { o.pose = KatPose::crouch; const Turn turn = turn_tween(-1, 1, u); o.dir = turn.dir, o.turn = turn.turn; }},
        {"groom", pose(KatPose::groom)},
        {"stretch", pose(KatPose::stretch)},
        {"roll", pose(KatPose::roll)},
        {"climb", pose(KatPose::climb)},
        {"swipe", [](KatOptions& o, double u) { o.pose = KatPose::rear, o.paw = std::sin(u * PI), o.t = u; }},
    };
    int row = 0;
    for (const Strip& strip : strips) {
        label(c, strip.name, 4, row * CELL_H + 12);
        for (int i = 0; i < 12; i++) {
            KatOptions o{.m = cat(Pattern(row % 8), row + 1), .x = (i + 0.5) * CELL_W, .y = (row + 0.9) * CELL_H};
            strip.frame(o, i / 11.0);
            draw_kat(c, o);
        }
        row++;
    }
}

void curls(Ctx& c) {
    for (int i = 0; i < 8; i++) draw_curl(c, 50 + 100 * (i % 4), 70 + 80 * (i / 4), cat(Pattern(i), i), 0.5 * i, i % 3 ? 1 : -1, 1.5);
}

void humans(Ctx& c) {
    constexpr std::string_view STATES[] = {"relaxed", "busy", "scold", "bliss", "watch", "warn", "wand"};
    for (int row = 0; row < 7; row++)
        for (int column = 0; column < 7; column++) {
            HumanLook m;
            m.hstyle.set(row);
            m.hface.set((row + column) % 3);
            m.hglasses.set((row + column) % 4 == 1);
            m.hair.set((row + 2 * column) % 6);
            m.top.set((row + column) % 6);
            m.skin.set((row + 3 * column + 1) % 5);
            HumanOptions o{.m = m, .x = 85 + column * 160., .y = 195 + row * 205., .t = 0.9, .state = HumanState(column), .look = (row - 3) / 3.0};
            if (o.state == HumanState::wand && row % 2) o.wand = Vec2{o.x - 62, o.y - 40};
            label(c, STATES[column], column * 160 + 6, row * 205 + 12);
            draw_human(c, o);
        }
}

}  // namespace

static const Sheet FIP{"fip", 8 * CELL_W, 21 * CELL_H, poses};
static const Sheet FIP_FACES{"fip-faces", 1000, 12 * 112, faces};
static const Sheet FIP_MOTION{"fip-motion", 12 * CELL_W, 12 * CELL_H, motion};
static const Sheet FIP_CURL{"fip-curl", 400, 170, curls};
static const Sheet HUMAN{"human", 1130, 7 * 205, humans};

}  // namespace tuft
