// Sheets of draw_fip and draw_seated_human: all poses, coats, faces and motions.
#include "art/shading.h"
#include "figures/fip.h"
#include "figures/fip_liquid.h"
#include "figures/human_figure.h"
#include "figures/turn.h"
#include "sheet.h"

namespace tuft {

namespace {

// Returns a Fip whose colours show the pattern clearly. Other parts of its look depend on `variant`.
FipLook look_with(Pattern pattern, int variant) {
    constexpr int BASE_COLOURS[] = {2, 2, 0, 8, 4, 1, 6, 9}, MARK_COLOURS[] = {0, 3, 2, 0, 0, 7, 0, 7};
    const int i = int(pattern);
    FipLook look;
    look.pattern = pattern;
    look.base_colour.set(BASE_COLOURS[i]);
    look.mark_colour.set(MARK_COLOURS[i]);
    look.left_eye.set((i + variant) % 6);
    look.right_eye.set((i + variant) % 6);
    look.tail.set(variant % 3);
    look.build.set((variant + i) % 3);
    look.ears.set((variant + i) % 4);
    look.fluff.set((variant + i) % 5 < 2);
    look.collar.set((variant + i) % 7);
    return look;
}

// Returns options that show a characteristic moment of a pose.
FipOptions typical_moment(const FipLook& look, FipPose pose, double x, double y, double t) {
    FipOptions fip{.look = look, .x = x, .y = y, .pose = pose, .t = t};
    fip.walk_phase = 0.11;
    fip.wiggle = 1;
    fip.swipe_progress = 0.8;
    if (pose == FipPose::stretch) fip.pose_progress = 0.9;
    if (pose == FipPose::groom || pose == FipPose::climb || pose == FipPose::roll) fip.pose_progress = 0.28;
    if (pose == FipPose::chatter) fip.pose_progress = 0.1;
    return fip;
}

constexpr double CELL_WIDTH = 120, CELL_HEIGHT = 100;

// One row for each pose, one column for each pattern.
void poses(Ctx& c) {
    for (int row = 0; row <= 20; row++) {
        const FipPose pose = FipPose(row);
        caption(c, row < 20 ? FIP_POSES[row] : "standing", 4, row * CELL_HEIGHT + 12);
        for (int column = 0; column < 8; column++) {
            const double x = (column + 0.5) * CELL_WIDTH, y = (row + 0.9) * CELL_HEIGHT;
            FipOptions fip = typical_moment(look_with(Pattern(column), row), pose, x, y, 0.4 * column);
            if (column % 2) fip.dir = -1;
            draw_fip(c, fip);
        }
    }
}

// Draws pairs of Fips, seated and from the front, in rows.
class FaceSheet {
public:
    explicit FaceSheet(Ctx& ctx) : c(ctx) {}

    using Change = std::function<void(FipOptions&)>;
    void add(std::string_view name, const FipLook& look, const Change& change = [](FipOptions&) {}) {
        constexpr int COLUMNS = 10;
        constexpr double WIDTH = 100, HEIGHT = 112;
        for (const FipPose pose : {FipPose::sit, FipPose::front}) {
            const double x = count_ % COLUMNS * WIDTH, y = count_ / COLUMNS * HEIGHT;
            count_++;
            FipOptions fip{.look = look, .x = x + WIDTH / 2 - 4, .y = y + HEIGHT - 6, .scale = 1.5, .pose = pose};
            change(fip);
            caption(c, name, x + 3, y + 10);
            draw_fip(c, fip);
        }
    }

private:
    Ctx& c;
    int count_ = 0;
};

void add_expressions(FaceSheet& sheet) {
    const FipLook look = look_with(Pattern::bicolour, 0);
    sheet.add("open", look);
    sheet.add("happy", look, [](FipOptions& fip) { fip.happy = true; });
    sheet.add("blink", look, [](FipOptions& fip) { fip.blink = true; });
    sheet.add("wide", look, [](FipOptions& fip) { fip.eyes = FipEyes::wide; });
    sheet.add("focus", look, [](FipOptions& fip) { fip.eyes = FipEyes::focus; });
    sheet.add("closed", look, [](FipOptions& fip) { fip.eyes = FipEyes::closed; });
    sheet.add("slow", look, [](FipOptions& fip) { fip.eyes = FipEyes::slow; });
    sheet.add("looks back", look, [](FipOptions& fip) { fip.gaze = -1; });
    sheet.add("looks ahead", look, [](FipOptions& fip) { fip.gaze = 1; });
    sheet.add("wide ahead", look, [](FipOptions& fip) { fip.gaze = 1, fip.eyes = FipEyes::wide; });
}

void add_ears(FaceSheet& sheet) {
    for (int i = 0; i < 4; i++) {
        FipLook look = look_with(Pattern::solid, 3);
        look.ears.set(i);
        sheet.add(EARS[i], look);
        sheet.add("flat", look, [](FipOptions& fip) { fip.ears = FipEars::flat; });
        sheet.add("forward", look, [](FipOptions& fip) { fip.ears = FipEars::forward; });
        sheet.add("twitch", look, [](FipOptions& fip) { fip.ears = FipEars::twitch, fip.t = 0.6; });
        look.fluff = 1;
        sheet.add("turning", look, [](FipOptions& fip) { fip.turn = 0.25; });
    }
}

void add_accessories(FaceSheet& sheet) {
    for (int i = 0; i < 7; i++) {
        FipLook look = look_with(Pattern(i), 1);
        look.fluff = 0;
        look.accessory.set(i);
        sheet.add(ACCESSORIES[i].name, look);
    }
    // These two take their colour from the collar.
    for (const Accessory accessory : {Accessory::bandana, Accessory::bow}) {
        FipLook look = look_with(Pattern::solid, 3);
        look.collar.set(NO_COLLAR);
        look.accessory = accessory;
        sheet.add("no collar", look);
    }
}

void add_markings(FaceSheet& sheet) {
    for (int i = 0; i < 5; i++) {
        FipLook look = look_with(Pattern::solid, 0);
        look.base_colour.set(4 + i);
        look.mark_colour.set(i % 2 ? 0 : 7);
        look.face.set(i);
        sheet.add(FACES[i], look);
    }
}

void add_special_eyes(FaceSheet& sheet) {
    FipLook sleepy = look_with(Pattern::points, 0);
    sleepy.trait = Trait::sleepy;
    sheet.add("sleepy", sleepy);
    FipLook odd_eyed = look_with(Pattern::solid, 0);
    odd_eyed.left_eye.set(0);
    odd_eyed.right_eye.set(2);
    sheet.add("eyeL green, eyeR blue", odd_eyed);
    sheet.add("eyeL green, eyeR blue", odd_eyed, [](FipOptions& fip) { fip.dir = -1; });
}

void faces(Ctx& c) {
    FaceSheet sheet(c);
    add_expressions(sheet);
    add_ears(sheet);
    add_accessories(sheet);
    add_markings(sheet);
    add_special_eyes(sheet);
    for (int i = 0; i < 10; i++) {
        FipLook look = look_with(Pattern::solid, 0);
        look.base_colour.set(i);
        sheet.add(COAT_COLOURS[i].name, look);
    }
}

// Changes the options to show a motion at `progress`, 0 to 1.
using Motion = std::function<void(FipOptions& fip, double progress)>;

Motion pose_in_motion(FipPose pose) {
    return [pose](FipOptions& fip, double progress) {
        fip.pose = pose;
        fip.pose_progress = progress;
        fip.t = 2 * progress;
    };
}

Motion strides(FipPose pose, int count, FipTail tail = FipTail::by_pose) {
    return [=](FipOptions& fip, double progress) {
        fip.pose = pose;
        fip.walk_phase = progress * count * TAU / 10;
        fip.t = progress;
        fip.tail = tail;
    };
}

Motion turn_around(FipPose pose, int from_dir) {
    return [=](FipOptions& fip, double progress) {
        const Turn turn = turn_tween(from_dir, -from_dir, progress);
        fip.pose = pose;
        fip.dir = turn.dir;
        fip.turn = turn.turn;
    };
}

void swipe(FipOptions& fip, double progress) {
    fip.pose = FipPose::rear;
    fip.swipe_progress = std::sin(progress * PI);
    fip.t = progress;
}

void motions(Ctx& c) {
    struct Row {
        std::string_view name;
        Motion motion;
    };
    const Row rows[] = {
        {"walk", strides(FipPose::walk, 1)},
        {"run", strides(FipPose::walk, 3, FipTail::stream)},
        {"skulk", strides(FipPose::skulk, 1)},
        {"pounce", pose_in_motion(FipPose::pounce)},
        {"turn", turn_around(FipPose::walk, 1)},
        {"turn, seated", turn_around(FipPose::sit, 1)},
        {"turn, crouched", turn_around(FipPose::crouch, -1)},
        {"groom", pose_in_motion(FipPose::groom)},
        {"stretch", pose_in_motion(FipPose::stretch)},
        {"roll", pose_in_motion(FipPose::roll)},
        {"climb", pose_in_motion(FipPose::climb)},
        {"swipe", swipe},
    };
    for (int row = 0; row < int(std::size(rows)); row++) {
        caption(c, rows[row].name, 4, row * CELL_HEIGHT + 12);
        for (int i = 0; i < 12; i++) {
            const FipLook look = look_with(Pattern(row % 8), row + 1);
            FipOptions fip{.look = look, .x = (i + 0.5) * CELL_WIDTH, .y = (row + 0.9) * CELL_HEIGHT};
            rows[row].motion(fip, i / 11.0);
            draw_fip(c, fip);
        }
    }
}

void curled_fips(Ctx& c) {
    for (int tail = 0; tail < 3; tail++)
        for (int i = 0; i < 8; i++) {
            const FipLook look = look_with(Pattern(i), i + 4 * tail);
            draw_curled_fip(c, 50 + 100 * i, 70 + 80 * tail, look, 0.5 * i, i % 3 ? 1 : -1, 1.5);
        }
}

constexpr double HUMAN_WIDTH = 160, HUMAN_HEIGHT = 205;

// One row for each hair style, one column for each mood.
void seated_humans(Ctx& c) {
    constexpr std::string_view MOODS[] = {"relaxed", "busy", "scold", "bliss", "watch", "warn", "wand"};
    for (int row = 0; row < 7; row++)
        for (int column = 0; column < 7; column++) {
            HumanLook look;
            look.hair_style.set(row);
            look.facial_hair.set((row + column) % 3);
            look.glasses.set((row + column) % 4 == 1);
            look.hair_colour.set((row + 2 * column) % 6);
            look.top_colour.set((row + column) % 6);
            look.skin.set((row + 3 * column + 1) % 5);
            const Vec2 at{85 + column * HUMAN_WIDTH, 195 + row * HUMAN_HEIGHT};
            HumanOptions human{.look = look, .x = at.x, .y = at.y, .t = 0.9, .mood = HumanMood(column)};
            human.gaze = (row - 3) / 3.0;
            if (human.mood == HumanMood::coaxing && row % 2) human.wand_string_end = at + Vec2{-62, -40};
            caption(c, MOODS[column], column * HUMAN_WIDTH + 6, row * HUMAN_HEIGHT + 12);
            draw_seated_human(c, human);
        }
}

// A stride in 24 steps, from the front and from behind. The second half of each row wears an apron.
void walking_humans(Ctx& c) {
    constexpr int STEPS = 24;
    HumanLook looks[3];
    looks[1].hair_style = 3, looks[1].hair_colour = 3, looks[1].top_colour = 4, looks[1].skin = 3, looks[1].glasses = 1;
    looks[2].hair_style = 2, looks[2].hair_colour = 2, looks[2].top_colour = 2, looks[2].skin = 4;
    for (int row = 0; row < 6; row++)
        for (int step = 0; step < STEPS; step++) {
            HumanFigure human;
            human.update({.look = looks[row / 2],
                          .x = 36 + 66. * step,
                          .y = 7 * HUMAN_HEIGHT + 125 + 118. * row,
                          .scale = 0.75,
                          .pose = row % 2 ? HumanPose::walk_back : HumanPose::walk,
                          .wears_apron = step >= STEPS / 2,
                          .pose_time = step * TAU / STRIDE_RATE / STEPS},
                         0);
            human.draw(c);
        }
}

// Liquid Fips: one row for each pattern, one column for each shape. The last row flows from a drop into four cells.
void liquid_fips(Ctx& c) {
    static const Cell ROW[] = {{0, 0}, {1, 0}, {2, 0}}, CORNER[] = {{0, 0}, {1, 0}, {0, 1}};
    static const Cell SQUARE[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}}, SQUARE_FROM_BELOW[] = {{1, 1}, {0, 1}, {1, 0}, {0, 0}};
    static const Cell T_SHAPE[] = {{1, 0}, {0, 1}, {1, 1}, {2, 1}}, T_SHAPE_TURNED[] = {{0, 1}, {1, 2}, {1, 1}, {1, 0}};
    struct Shape {
        std::span<const Cell> cells;
        int tail_cell;
    };
    static const Shape SHAPES[] = {{SQUARE, 3}, {CORNER, 1},            {T_SHAPE, 2},
                                   {ROW, 2},    {SQUARE_FROM_BELOW, 3}, {T_SHAPE_TURNED, 2}};
    const auto draw_at = [&](double column, double row, const LiquidFip& fip) {
        const auto kept = c.scoped_save();
        c.translate(20 + 120 * column, 14 + 100 * row);
        draw_liquid_fip(c, fip);
    };
    for (int row = 0; row < 8; row++)
        for (int i = 0; i < 6; i++) {
            const auto& [cells, tail_cell] = SHAPES[i];
            const FipLook look = look_with(Pattern(row), i);
            draw_at(1.5 * i, row, {.look = look, .cells = cells, .tail_cell = tail_cell, .t = 0.3 * i, .happy = i == 3});
        }
    for (int i = 0; i < 9; i++)
        draw_at(i, 8, {.cells = T_SHAPE, .tail_cell = 2, .t = 1, .drop_centre = {1.5, 1.2}, .flow_time = -0.05 + 0.1 * i});
}

void humans(Ctx& c) {
    seated_humans(c);
    walking_humans(c);
}

}  // namespace

static const Sheet FIP{"fip", 8 * CELL_WIDTH, 21 * CELL_HEIGHT, poses};
static const Sheet FIP_FACES{"fip-faces", 1000, 12 * 112, faces};
static const Sheet FIP_MOTION{"fip-motion", 12 * CELL_WIDTH, 12 * CELL_HEIGHT, motions};
static const Sheet FIP_CURL{"fip-curl", 800, 250, curled_fips};
static const Sheet FIP_POURED{"fip-poured", 9 * 120 + 40, 9 * 100, liquid_fips};
static const Sheet HUMAN{"human", 24 * 66, 7 * HUMAN_HEIGHT + 6 * 118 + 20, humans};

}  // namespace tuft
