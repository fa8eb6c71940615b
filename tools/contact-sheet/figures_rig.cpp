// The jointed Fip: each pose in four looks, and each action as a film.
#include "art/shading.h"
#include "figures/fip_figure.h"
#include "figures/fip_thumbnail.h"
#include "sheet.h"

namespace tuft {

namespace {

constexpr double W = 120, H = 104;

FipLook look(int i) {
    FipLook m;
    if (i == 1) m.base_colour = 2, m.pattern = Pattern::tabby, m.mark_colour = 3, m.build = Build::chunky, m.ears = Ears::round, m.collar = 1;
    if (i == 2) m.base_colour = 8, m.pattern = Pattern::tuxedo, m.build = Build::slim, m.tail = Tail::plume, m.ears = Ears::tufted, m.collar = NO_COLLAR;
    if (i == 2) m.left_eye = m.right_eye = 0;
    if (i == 3) m.base_colour = 0, m.pattern = Pattern::patches, m.mark_colour = 2, m.fluff = 1;
    if (i == 3) m.tail = Tail::bob, m.accessory = Accessory::bandana, m.ears = Ears::folded;
    return m;
}

// Each pose: two looks to the right, two to the left; the same half way through; and from the front.
void poses(Ctx& c) {
    for (int i = 0; i < int(FIP_POSES.size()); i++) {
        const double x = i % 2 * 9 * W, y = (i / 2 + 0.9) * H;
        caption(c, FIP_POSES[size_t(i)], x + 6, y - 80);
        for (int column = 0; column < 9; column++) {
            FipOptions o{.look = look(column % 4), .x = x + (column + 0.5) * W, .y = y, .pose = FipPose(i), .dir = column < 8 && column % 2 ? -1 : 1};
            if (column >= 4) o.pose_progress = o.swipe_progress = column % 4 / 4. + 0.2;
            if (column == 8) o.turn = 0.5;
            FipFigure fip;
            fip.update(o, 0);
            fip.draw(c);
        }
    }
}

struct Film {
    std::string_view name;
    double every;  // seconds between two pictures
    std::function<void(FipOptions&, double t)> act;
};

std::function<void(FipOptions&, double)> doing(FipPose pose) {
    return [pose](FipOptions& o, double) { o.pose = pose; };
}
std::function<void(FipOptions&, double)> turning(FipPose pose) {
    return [pose](FipOptions& o, double t) { o.pose = pose, o.dir = t > 0 ? -1 : 1; };
}
std::function<void(FipOptions&, double)> first(FipPose a, FipPose b) {
    return [a, b](FipOptions& o, double t) { o.pose = t > 0 ? b : a; };
}
std::function<void(FipOptions&, double)> going(FipPose pose, double speed, FipTail tail = FipTail::by_pose) {
    return [=](FipOptions& o, double t) { o.pose = pose, o.x = speed * t, o.tail = tail; };
}

// From crouch to landing, as the den's hops go.
void pounces(FipOptions& o, double t) {
    const double u = std::clamp((t - 0.3) / 0.4, 0.0, 1.0);
    o.pose = t < 0.3 ? FipPose::crouch : u < 1 ? FipPose::pounce : FipPose::sit;
    o.wiggle = t < 0.3;
    o.x = 60 * u, o.height = 24 * std::sin(PI * u);
    if (t >= 0.3) o.pose_progress = u;
    if (u == 1) o.squash = 0.5 * std::exp(-9 * (t - 0.7));
}
void leaps(FipOptions& o, double t) {
    const double u = std::clamp((t - 0.12) / 0.42, 0.0, 1.0);
    o.pose = t < 0.12 ? FipPose::crouch : u < 0.5 ? FipPose::leap : u < 1 ? FipPose::tuck : FipPose::sit;
    o.x = 50 * u, o.height = 45 * std::sin(PI * u);
}

const Film FILMS[] = {
    {"walk", 0.03, going(FipPose::walk, 170)},
    {"run", 0.025, going(FipPose::walk, 380, FipTail::puff)},
    {"slow walk", 0.06, going(FipPose::walk, 60)},
    {"skulk", 0.06, going(FipPose::skulk, 60)},
    {"walk > sit", 0.05, [](FipOptions& o, double t) { o.pose = t < 0.2 ? FipPose::walk : FipPose::sit, o.x = 170 * std::min(t, 0.2); }},
    {"turn, standing", 0.024, turning(FipPose::stand)},
    {"turn, seated", 0.024, turning(FipPose::sit)},
    {"turn, loaf", 0.024, turning(FipPose::loaf)},
    {"sit > front", 0.024, first(FipPose::sit, FipPose::front)},
    {"stand > sit", 0.03, first(FipPose::stand, FipPose::sit)},
    {"sit > stand", 0.03, first(FipPose::sit, FipPose::stand)},
    {"sit > loaf", 0.03, first(FipPose::sit, FipPose::loaf)},
    {"sit > crouch", 0.03, first(FipPose::sit, FipPose::crouch)},
    {"lie > roll", 0.03, first(FipPose::lie, FipPose::roll)},
    {"loaf > curl", 0.03, first(FipPose::loaf, FipPose::curl)},
    {"sit > peek", 0.03, first(FipPose::sit, FipPose::peek)},
    {"pounce", 0.08, pounces},
    {"leap, tuck", 0.06, leaps},
    {"swat", 0.05, doing(FipPose::swat)},
    {"knead", 0.08, doing(FipPose::knead)},
    {"rear", 0.05, [](FipOptions& o, double t) { o.pose = FipPose::rear, o.swipe_progress = std::abs(std::sin(PI * t / 0.3)), o.uses_far_paw = std::fmod(t, 0.6) > 0.3; }},
    {"climb", 0.07, doing(FipPose::climb)},
    {"stretch", 0.09, [](FipOptions& o, double t) { o.pose = FipPose::stretch, o.pose_progress = t; }},
    {"groom", 0.2, doing(FipPose::groom)},
    {"chatter", 0.05, doing(FipPose::chatter)},
    {"roll", 0.13, doing(FipPose::roll)},
    {"eat", 0.08, doing(FipPose::eat)},
    {"drink", 0.08, doing(FipPose::drink)},
    {"drink_up", 0.08, doing(FipPose::drink_up)},
    {"blink", 0.11, doing(FipPose::blink)},
    {"bump", 0.1, doing(FipPose::bump)},
};

void motion(Ctx& c) {
    int row = 0;
    for (const Film& film : FILMS) {
        const double y = (row++ + 0.9) * H;
        caption(c, film.name, 6, y - 80);
        FipFigure fip;
        constexpr int STEPS = 8;  // between two pictures
        double t = 0;
        for (int i = 0; i < 12; i++) {
            FipOptions o{.look = look(row % 4)};
            for (int k = 0; k < (i ? STEPS : 1); k++) {
                if (i) t += film.every / STEPS;
                o = {.look = look(row % 4)};
                film.act(o, t);
                fip.update(o, i ? film.every / STEPS : 0);
            }
            auto kept = c.scoped_save();
            c.translate((i + 0.5) * W - o.x, y);
            for (int k = 0; k < 60; k++)  // marks on the floor
                if (o.x && std::abs(20 * k - o.x) < W / 2 - 4) fill_disc(c, "#E7B497", {20. * k, 4}, 1.2);
            fip.draw(c);
        }
    }
}

// Following something that flies around it.
void gazes(Ctx& c) {
    constexpr FipPose POSES_AT_EASE[] = {FipPose::sit, FipPose::loaf, FipPose::stand};
    for (int row = 0; row < 3; row++)
        for (int i = 0; i < 12; i++) {
            const FipOptions o{.look = look(row), .x = (i + 0.5) * W, .y = (row + 0.9) * H, .pose = POSES_AT_EASE[row]};
            const double angle = i * TAU / 12;
            const Vec2 moth{o.x + 52 * std::cos(angle), o.y - 40 + 45 * std::sin(angle)};
            FipFigure fip;
            fip.look_at(moth);
            for (int k = 0; k < 60; k++) fip.update(o, 1 / 60.);
            fip.draw(c);
            fill_disc(c, "#B79BD0", moth, 3);
        }
}

void thumbnails(Ctx& c) {
    for (int i = 0; i < 24; i++) {
        FipLook m = i < 8 ? PRESETS[size_t(i)].applied_to({}) : look(i);
        m.ears.set(i % 4);
        m.fluff.set(i % 5 == 1);
        m.accessory.set(i < 8 ? 0 : i % 7);
        const double size = i < 8 ? 88 : 44;
        const Rect box{10 + i % 8 * 100., 10 + i / 8 * 100., size, size};
        fill_disc(c, PALETTE.cream, box.centre(), size / 2);
        draw_fip_thumbnail(c, m, box, i < 16);
    }
}

const Sheet THUMBNAILS{"fip-thumbnails", 810, 310, thumbnails};
const Sheet GAZES{"rig-gaze", 12 * W, 3 * H, gazes};
const Sheet POSES{"rig-poses", 18 * W, 15 * H, poses};
const Sheet MOTION{"rig-motion", 12 * W, std::size(FILMS) * H, motion};

}  // namespace

}  // namespace tuft
