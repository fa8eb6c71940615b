// Sheets of the animated Fip: all poses in four looks, and its motions frame by frame.
#include "art/shading.h"
#include "figures/fip_figure.h"
#include "figures/fip_thumbnail.h"
#include "sheet.h"

namespace tuft {

namespace {

constexpr double CELL_WIDTH = 120, CELL_HEIGHT = 104;

// Returns one of four looks that differ in as many parts as possible. Any other number gives the default look.
FipLook example_look(int i) {
    FipLook look;
    switch (i) {
        case 1:
            look.base_colour = 2, look.mark_colour = 3, look.pattern = Pattern::tabby;
            look.build = Build::chunky, look.ears = Ears::round, look.collar = 1;
            break;
        case 2:
            look.base_colour = 8, look.pattern = Pattern::tuxedo, look.left_eye = look.right_eye = 0;
            look.build = Build::slim, look.ears = Ears::tufted, look.tail = Tail::plume, look.collar = NO_COLLAR;
            break;
        case 3:
            look.base_colour = 0, look.mark_colour = 2, look.pattern = Pattern::patches, look.fluff = 1;
            look.ears = Ears::folded, look.tail = Tail::bob, look.accessory = Accessory::bandana;
            break;
        default: break;
    }
    return look;
}

// Nine pictures of each pose: four at its start, four later on, and one from the front. Every second one faces left.
void poses(Ctx& c) {
    for (int i = 0; i < int(FIP_POSES.size()); i++) {
        const double x = i % 2 * 9 * CELL_WIDTH, y = (i / 2 + 0.9) * CELL_HEIGHT;
        caption(c, FIP_POSES[size_t(i)], x + 6, y - 80);
        for (int column = 0; column < 9; column++) {
            FipOptions options{.look = example_look(column % 4), .x = x + (column + 0.5) * CELL_WIDTH, .y = y};
            options.pose = FipPose(i);
            if (column % 2) options.dir = -1;
            if (column >= 4) options.pose_progress = options.swipe_progress = column % 4 / 4. + 0.2;
            if (column == 8) options.turn = 0.5;
            FipFigure fip;
            fip.update(options, 0);
            fip.draw(c);
        }
    }
}

// Changes the options to show a motion t seconds after its start.
using Motion = std::function<void(FipOptions& fip, double t)>;

Motion hold(FipPose pose) {
    return [pose](FipOptions& fip, double) { fip.pose = pose; };
}
Motion turn_around(FipPose pose) {
    return [pose](FipOptions& fip, double t) { fip.pose = pose, fip.dir = t > 0 ? -1 : 1; };
}
Motion change(FipPose from, FipPose to) {
    return [from, to](FipOptions& fip, double t) { fip.pose = t > 0 ? to : from; };
}
Motion walk(FipPose pose, double speed, FipTail tail = FipTail::by_pose) {
    return [=](FipOptions& fip, double t) { fip.pose = pose, fip.x = speed * t, fip.tail = tail; };
}

void walk_and_sit_down(FipOptions& fip, double t) {
    fip.pose = t < 0.2 ? FipPose::walk : FipPose::sit;
    fip.x = 170 * std::min(t, 0.2);
}

// From the crouch to the landing, as the Fip hops in the den.
void pounce(FipOptions& fip, double t) {
    constexpr double CROUCH_SECONDS = 0.3, AIR_SECONDS = 0.4;
    const double progress = std::clamp((t - CROUCH_SECONDS) / AIR_SECONDS, 0.0, 1.0);
    fip.x = 60 * progress;
    fip.height = 24 * std::sin(PI * progress);
    if (t < CROUCH_SECONDS) {
        fip.pose = FipPose::crouch;
        fip.wiggle = 1;
        return;
    }
    fip.pose = progress < 1 ? FipPose::pounce : FipPose::sit;
    fip.pose_progress = progress;
    if (progress == 1) fip.squash = 0.5 * std::exp(-9 * (t - 0.7));
}

void leap(FipOptions& fip, double t) {
    constexpr double CROUCH_SECONDS = 0.12, AIR_SECONDS = 0.42;
    const double progress = std::clamp((t - CROUCH_SECONDS) / AIR_SECONDS, 0.0, 1.0);
    fip.x = 50 * progress;
    fip.height = 45 * std::sin(PI * progress);
    fip.pose = FipPose::sit;
    if (progress < 1) fip.pose = FipPose::tuck;
    if (progress < 0.5) fip.pose = FipPose::leap;
    if (t < CROUCH_SECONDS) fip.pose = FipPose::crouch;
}

void swipe_with_both_paws(FipOptions& fip, double t) {
    fip.pose = FipPose::rear;
    fip.swipe_progress = std::abs(std::sin(PI * t / 0.3));
    fip.uses_far_paw = std::fmod(t, 0.6) > 0.3;
}

void stretch(FipOptions& fip, double t) {
    fip.pose = FipPose::stretch;
    fip.pose_progress = t;
}

struct Film {
    std::string_view name;
    double interval;  // seconds between two pictures
    Motion motion;
};
const Film FILMS[] = {
    {"walk", 0.03, walk(FipPose::walk, 170)},
    {"run", 0.025, walk(FipPose::walk, 380, FipTail::puff)},
    {"slow walk", 0.06, walk(FipPose::walk, 60)},
    {"skulk", 0.06, walk(FipPose::skulk, 60)},
    {"walk > sit", 0.05, walk_and_sit_down},
    {"turn, standing", 0.024, turn_around(FipPose::stand)},
    {"turn, seated", 0.024, turn_around(FipPose::sit)},
    {"turn, loaf", 0.024, turn_around(FipPose::loaf)},
    {"sit > front", 0.024, change(FipPose::sit, FipPose::front)},
    {"stand > sit", 0.03, change(FipPose::stand, FipPose::sit)},
    {"sit > stand", 0.03, change(FipPose::sit, FipPose::stand)},
    {"sit > loaf", 0.03, change(FipPose::sit, FipPose::loaf)},
    {"sit > crouch", 0.03, change(FipPose::sit, FipPose::crouch)},
    {"lie > roll", 0.03, change(FipPose::lie, FipPose::roll)},
    {"loaf > curl", 0.03, change(FipPose::loaf, FipPose::curl)},
    {"sit > peek", 0.03, change(FipPose::sit, FipPose::peek)},
    {"pounce", 0.08, pounce},
    {"leap, tuck", 0.06, leap},
    {"swat", 0.05, hold(FipPose::swat)},
    {"knead", 0.08, hold(FipPose::knead)},
    {"rear", 0.05, swipe_with_both_paws},
    {"climb", 0.07, hold(FipPose::climb)},
    {"stretch", 0.09, stretch},
    {"groom", 0.2, hold(FipPose::groom)},
    {"chatter", 0.05, hold(FipPose::chatter)},
    {"roll", 0.13, hold(FipPose::roll)},
    {"eat", 0.08, hold(FipPose::eat)},
    {"drink", 0.08, hold(FipPose::drink)},
    {"drink_up", 0.08, hold(FipPose::drink_up)},
    {"blink", 0.11, hold(FipPose::blink)},
    {"bump", 0.1, hold(FipPose::bump)},
};

// Draws dots on the floor, 20 units apart, to show how far the Fip has walked.
void floor_dots(Ctx& c, double fip_x) {
    if (fip_x == 0) return;
    for (int i = 0; i < 60; i++) {
        const double x = 20. * i;
        const bool is_visible = std::abs(x - fip_x) < CELL_WIDTH / 2 - 4;
        if (is_visible) fill_disc(c, "#E7B497", {x, 4}, 1.2);
    }
}

void films(Ctx& c) {
    constexpr int PICTURES = 12, UPDATES_PER_PICTURE = 8;
    int row = 0;
    for (const Film& film : FILMS) {
        const double y = (row + 0.9) * CELL_HEIGHT, dt = film.interval / UPDATES_PER_PICTURE;
        caption(c, film.name, 6, y - 80);
        const FipLook look = example_look((row + 1) % 4);
        FipFigure fip;
        FipOptions options;
        double t = 0;
        const auto update = [&](double dt) {
            t += dt;
            options = {.look = look};
            film.motion(options, t);
            fip.update(options, dt);
        };
        for (int picture = 0; picture < PICTURES; picture++) {
            if (picture == 0) update(0);
            else for (int i = 0; i < UPDATES_PER_PICTURE; i++) update(dt);
            const auto kept = c.scoped_save();
            c.translate((picture + 0.5) * CELL_WIDTH - options.x, y);
            floor_dots(c, options.x);
            fip.draw(c);
        }
        row++;
    }
}

// The Fip watches a moth that flies around it.
void gazes(Ctx& c) {
    constexpr FipPose POSES[] = {FipPose::sit, FipPose::loaf, FipPose::stand};
    for (int row = 0; row < 3; row++)
        for (int i = 0; i < 12; i++) {
            const Vec2 at{(i + 0.5) * CELL_WIDTH, (row + 0.9) * CELL_HEIGHT};
            const double angle = i * TAU / 12;
            const Vec2 moth{at.x + 52 * std::cos(angle), at.y - 40 + 45 * std::sin(angle)};
            FipFigure fip;
            fip.look_at(moth);
            for (int frame = 0; frame < 60; frame++)
                fip.update({.look = example_look(row), .x = at.x, .y = at.y, .pose = POSES[row]}, 1 / 60.);
            fip.draw(c);
            fill_disc(c, "#B79BD0", moth, 3);
        }
}

// A row of large portraits, one of small round ones, and one of small square ones.
void thumbnails(Ctx& c) {
    for (int i = 0; i < 24; i++) {
        const bool is_large = i < 8, is_round = i < 16;
        FipLook look = is_large ? PRESETS[size_t(i)].on({}) : example_look(i);
        look.ears.set(i % 4);
        look.fluff.set(i % 5 == 1);
        look.accessory.set(is_large ? 0 : i % 7);
        const double size = is_large ? 88 : 44;
        const Rect box{10 + i % 8 * 100., 10 + i / 8 * 100., size, size};
        fill_disc(c, PALETTE.cream, box.centre(), size / 2);
        draw_fip_thumbnail(c, look, box, is_round);
    }
}

const Sheet THUMBNAILS{"fip-thumbnails", 810, 310, thumbnails};
const Sheet GAZES{"rig-gaze", 12 * CELL_WIDTH, 3 * CELL_HEIGHT, gazes};
const Sheet POSES{"rig-poses", 18 * CELL_WIDTH, 15 * CELL_HEIGHT, poses};
const Sheet MOTION{"rig-motion", 12 * CELL_WIDTH, std::size(FILMS) * CELL_HEIGHT, films};

}  // namespace

}  // namespace tuft
