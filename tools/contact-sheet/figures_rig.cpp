// Pictures of the animated Fip, for comparing it before and after a change: all poses, its movements, its gaze, and
// small pictures of its head.
#include "art/shading.h"
#include "figures/fip_figure.h"
#include "figures/fip_thumbnail.h"
#include "sheet.h"

namespace tuft {

namespace {

constexpr double CELL_WIDTH = 120, CELL_HEIGHT = 104;

// Returns one of four looks that differ in as many parts as possible. `i` is 0 for the default look, or 1 to 3.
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

// ---- all poses

// Draws nine pictures of each pose: four at its start, four later on, and one while the Fip turns. Every second Fip
// faces left.
void draw_poses(Ctx& c) {
    constexpr int PICTURES = 9, PICTURES_OF_START = 4, LOOKS = 4;
    for (int i = 0; i < int(FIP_POSES.size()); i++) {
        const double x = i % 2 * PICTURES * CELL_WIDTH, y = (i / 2 + 0.9) * CELL_HEIGHT;  // two poses side by side
        caption(c, FIP_POSES[size_t(i)], x + 6, y - 80);
        for (int picture = 0; picture < PICTURES; picture++) {
            FipOptions options{.look = example_look(picture % LOOKS), .x = x + (picture + 0.5) * CELL_WIDTH, .y = y};
            options.pose = FipPose(i);
            if (picture % 2 == 1) options.dir = -1;
            if (picture >= PICTURES_OF_START) {
                const double progress = picture % 4 / 4. + 0.2;
                options.pose_progress = progress;
                options.swipe_progress = progress;
            }
            const bool is_last = picture == PICTURES - 1;
            if (is_last) options.turn = 0.5;
            FipFigure fip;
            fip.update(options, 0);
            fip.draw(c);
        }
    }
}

// ---- movements

// Changes the options to show a movement t seconds after its start. Speeds are in units a second.
using Movement = std::function<void(FipOptions& fip, double t)>;

Movement stay_in(FipPose pose) {
    return [pose](FipOptions& fip, double) { fip.pose = pose; };
}
Movement turn_around(FipPose pose) {
    return [pose](FipOptions& fip, double t) {
        fip.pose = pose;
        fip.dir = t > 0 ? -1 : 1;
    };
}
Movement change_pose(FipPose from, FipPose to) {
    return [from, to](FipOptions& fip, double t) { fip.pose = t > 0 ? to : from; };
}
Movement walk(FipPose pose, double speed, FipTail tail = FipTail::by_pose) {
    return [=](FipOptions& fip, double t) {
        fip.pose = pose;
        fip.x = speed * t;
        fip.tail = tail;
    };
}

void walk_and_sit_down(FipOptions& fip, double t) {
    constexpr double SPEED = 170, WALK_SECONDS = 0.2;
    fip.pose = t < WALK_SECONDS ? FipPose::walk : FipPose::sit;
    fip.x = SPEED * std::min(t, WALK_SECONDS);
}

void crouch_and_pounce(FipOptions& fip, double t) {
    constexpr double CROUCH_SECONDS = 0.3, AIR_SECONDS = 0.4;
    constexpr double LANDS_AT = CROUCH_SECONDS + AIR_SECONDS;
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
    if (progress == 1) fip.squash = 0.5 * std::exp(-9 * (t - LANDS_AT));
}

void crouch_and_leap(FipOptions& fip, double t) {
    constexpr double CROUCH_SECONDS = 0.12, AIR_SECONDS = 0.42;
    const double progress = std::clamp((t - CROUCH_SECONDS) / AIR_SECONDS, 0.0, 1.0);
    fip.x = 50 * progress;
    fip.height = 45 * std::sin(PI * progress);
    if (t < CROUCH_SECONDS) fip.pose = FipPose::crouch;
    else if (progress < 0.5) fip.pose = FipPose::leap;
    else if (progress < 1) fip.pose = FipPose::tuck;
    else fip.pose = FipPose::sit;
}

void swipe_with_both_paws(FipOptions& fip, double t) {
    constexpr double SWIPE_SECONDS = 0.3;
    fip.pose = FipPose::rear;
    fip.swipe_progress = std::abs(std::sin(PI * t / SWIPE_SECONDS));
    fip.uses_far_paw = std::fmod(t, 2 * SWIPE_SECONDS) > SWIPE_SECONDS;
}

void stretch(FipOptions& fip, double t) {
    fip.pose = FipPose::stretch;
    fip.pose_progress = t;
}

struct MovementRow {
    std::string_view name;
    double interval;  // seconds between two pictures
    Movement movement;
};
const MovementRow MOVEMENTS[] = {
    {"walk", 0.03, walk(FipPose::walk, 170)},
    {"run", 0.025, walk(FipPose::walk, 380, FipTail::puff)},
    {"slow walk", 0.06, walk(FipPose::walk, 60)},
    {"skulk", 0.06, walk(FipPose::skulk, 60)},
    {"walk > sit", 0.05, walk_and_sit_down},
    {"turn, standing", 0.024, turn_around(FipPose::stand)},
    {"turn, seated", 0.024, turn_around(FipPose::sit)},
    {"turn, loaf", 0.024, turn_around(FipPose::loaf)},
    {"sit > front", 0.024, change_pose(FipPose::sit, FipPose::front)},
    {"stand > sit", 0.03, change_pose(FipPose::stand, FipPose::sit)},
    {"sit > stand", 0.03, change_pose(FipPose::sit, FipPose::stand)},
    {"sit > loaf", 0.03, change_pose(FipPose::sit, FipPose::loaf)},
    {"sit > crouch", 0.03, change_pose(FipPose::sit, FipPose::crouch)},
    {"lie > roll", 0.03, change_pose(FipPose::lie, FipPose::roll)},
    {"loaf > curl", 0.03, change_pose(FipPose::loaf, FipPose::curl)},
    {"sit > peek", 0.03, change_pose(FipPose::sit, FipPose::peek)},
    {"pounce", 0.08, crouch_and_pounce},
    {"leap, tuck", 0.06, crouch_and_leap},
    {"swat", 0.05, stay_in(FipPose::swat)},
    {"knead", 0.08, stay_in(FipPose::knead)},
    {"rear", 0.05, swipe_with_both_paws},
    {"climb", 0.07, stay_in(FipPose::climb)},
    {"stretch", 0.09, stretch},
    {"groom", 0.2, stay_in(FipPose::groom)},
    {"chatter", 0.05, stay_in(FipPose::chatter)},
    {"roll", 0.13, stay_in(FipPose::roll)},
    {"eat", 0.08, stay_in(FipPose::eat)},
    {"drink", 0.08, stay_in(FipPose::drink)},
    {"drink_up", 0.08, stay_in(FipPose::drink_up)},
    {"blink", 0.11, stay_in(FipPose::blink)},
    {"bump", 0.1, stay_in(FipPose::bump)},
};

// Draws dots on the floor, 20 units apart, so that the sheet shows whether the Fip's paws slide while it walks. Draws
// none where the Fip hasn't moved yet.
void draw_floor_dots(Ctx& c, double fip_x) {
    if (fip_x == 0) return;
    for (int i = 0; i < 60; i++) {
        const double x = 20. * i;
        const bool is_in_cell = std::abs(x - fip_x) < CELL_WIDTH / 2 - 4;
        if (is_in_cell) fill_disc(c, "#E7B497", {x, 4}, 1.2);
    }
}

// Draws a movement as a row of pictures. `y` is the floor.
void draw_movement(Ctx& c, const MovementRow& row, const FipLook& look, double y) {
    constexpr int PICTURES = 12, UPDATES_PER_PICTURE = 8;
    const double dt = row.interval / UPDATES_PER_PICTURE;
    FipFigure fip;
    FipOptions options;
    double t = 0;
    const auto update = [&](double seconds) {
        t += seconds;
        options = {.look = look};
        row.movement(options, t);
        fip.update(options, seconds);
    };
    update(0);
    for (int picture = 0; picture < PICTURES; picture++) {
        const int updates = picture == 0 ? 0 : UPDATES_PER_PICTURE;
        for (int i = 0; i < updates; i++) update(dt);
        const auto kept = c.scoped_save();
        c.translate((picture + 0.5) * CELL_WIDTH - options.x, y);  // keeps the Fip in the middle of its cell
        draw_floor_dots(c, options.x);
        fip.draw(c);
    }
}

void draw_movements(Ctx& c) {
    for (int i = 0; const MovementRow& row : MOVEMENTS) {
        const double y = (i + 0.9) * CELL_HEIGHT;
        caption(c, row.name, 6, y - 80);
        draw_movement(c, row, example_look((i + 1) % 4), y);
        i++;
    }
}

// ---- the Fip's gaze

// Draws a row for each pose, in which the Fip watches a moth. The moth flies around the Fip from picture to picture.
void draw_gazes(Ctx& c) {
    constexpr int PICTURES = 12, FRAMES_TO_TURN_HEAD = 60;
    constexpr FipPose POSES[] = {FipPose::sit, FipPose::loaf, FipPose::stand};
    for (int row = 0; row < 3; row++)
        for (int i = 0; i < PICTURES; i++) {
            const Vec2 at{(i + 0.5) * CELL_WIDTH, (row + 0.9) * CELL_HEIGHT};
            const double angle = i * TAU / PICTURES;
            const Vec2 moth{at.x + 52 * std::cos(angle), at.y - 40 + 45 * std::sin(angle)};
            FipFigure fip;
            fip.look_at(moth);
            for (int frame = 0; frame < FRAMES_TO_TURN_HEAD; frame++)
                fip.update({.look = example_look(row), .x = at.x, .y = at.y, .pose = POSES[row]}, 1 / 60.);
            fip.draw(c);
            fill_disc(c, "#B79BD0", moth, 3);
        }
}

// ---- small pictures of the Fip's head

// Draws a row of large round pictures, one of small round ones, and one of small ones that aren't clipped to a circle.
void draw_thumbnails(Ctx& c) {
    constexpr int COLUMNS = 8;
    struct Row {
        double size;
        bool is_round;
    };
    constexpr Row ROWS[] = {{88, true}, {44, true}, {44, false}};
    for (int i = 0; i < 3 * COLUMNS; i++) {
        const int row = i / COLUMNS, column = i % COLUMNS;
        const bool is_first_row = row == 0;
        FipLook look = is_first_row ? PRESETS[size_t(i)].applied_to({}) : FipLook{};
        look.ears.set(i % 4);
        look.fluff.set(i % 5 == 1);
        look.accessory.set(is_first_row ? 0 : i % 7);
        const double size = ROWS[row].size;
        const Rect box{10 + column * 100., 10 + row * 100., size, size};
        fill_disc(c, PALETTE.cream, box.centre(), size / 2);
        draw_fip_thumbnail(c, look, box, ROWS[row].is_round);
    }
}

const Sheet THUMBNAILS{"fip-thumbnails", 810, 310, draw_thumbnails};
const Sheet GAZES{"rig-gaze", 12 * CELL_WIDTH, 3 * CELL_HEIGHT, draw_gazes};
const Sheet POSES{"rig-poses", 18 * CELL_WIDTH, 15 * CELL_HEIGHT, draw_poses};
const Sheet MOTION{"rig-motion", 12 * CELL_WIDTH, std::size(MOVEMENTS) * CELL_HEIGHT, draw_movements};

}  // namespace

}  // namespace tuft
