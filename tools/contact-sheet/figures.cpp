// Pictures of the Fip and the human, for comparing them before and after a change: all poses, coats, faces and
// movements of the Fip, the Fip as a liquid, and the human sitting and walking.
#include "art/shading.h"
#include "figures/fip.h"
#include "figures/fip_liquid.h"
#include "figures/human_figure.h"
#include "figures/turn.h"
#include "sheet.h"

namespace tuft {

namespace {

// Returns a Fip with colours that show its pattern clearly. Its tail, ears and other parts depend on `variant`, so that
// the Fips on a sheet differ.
FipLook look_with(Pattern pattern, int variant) {
    // Indexes into COAT_COLOURS, one for each Pattern.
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

constexpr double CELL_WIDTH = 120, CELL_HEIGHT = 100;

// ---- a row for each pose, and a column for each pattern

// Sets the options to a characteristic moment of their pose.
void show_typical_moment(FipOptions& fip) {
    fip.walk_phase = 0.11;
    fip.wiggle = 1;
    fip.swipe_progress = 0.8;
    switch (fip.pose) {
        case FipPose::stretch: fip.pose_progress = 0.9; break;
        case FipPose::groom:
        case FipPose::climb:
        case FipPose::roll: fip.pose_progress = 0.28; break;
        case FipPose::chatter: fip.pose_progress = 0.1; break;
        default: break;
    }
}

constexpr int PATTERN_COUNT = 8;
// draw_fip() doesn't have its own drawings for most of the poses after `stand`, so the sheet leaves them out.
constexpr int POSE_COUNT = int(FipPose::stand) + 1;

void draw_poses(Ctx& c) {
    for (int row = 0; row < POSE_COUNT; row++) {
        const FipPose pose = FipPose(row);
        caption(c, pose == FipPose::stand ? "standing" : FIP_POSES[size_t(row)], 4, row * CELL_HEIGHT + 12);
        for (int column = 0; column < PATTERN_COUNT; column++) {
            FipOptions fip{.look = look_with(Pattern(column), row), .pose = pose};
            fip.x = (column + 0.5) * CELL_WIDTH;
            fip.y = (row + 0.9) * CELL_HEIGHT;
            fip.dir = column % 2 == 0 ? 1 : -1;
            fip.t = 0.4 * column;
            show_typical_moment(fip);
            draw_fip(c, fip);
        }
    }
}

// ---- faces

// Draws Fips in rows. Each look is shown twice: from the side and from the front.
class FaceSheet {
public:
    explicit FaceSheet(Ctx& ctx) : c(ctx) {}

    using Change = std::function<void(FipOptions&)>;
    // Draws the next two Fips, with their name. `change` can change their expression.
    void add(std::string_view name, const FipLook& look, const Change& change = [](FipOptions&) {}) {
        constexpr int COLUMNS = 10;
        constexpr double WIDTH = 100, HEIGHT = 112;
        for (const FipPose pose : {FipPose::sit, FipPose::front}) {
            const double x = fips_drawn_ % COLUMNS * WIDTH, y = fips_drawn_ / COLUMNS * HEIGHT;
            fips_drawn_++;
            FipOptions fip{.look = look, .x = x + WIDTH / 2 - 4, .y = y + HEIGHT - 6, .scale = 1.5, .pose = pose};
            change(fip);
            caption(c, name, x + 3, y + 10);
            draw_fip(c, fip);
        }
    }

private:
    Ctx& c;
    int fips_drawn_ = 0;
};

void add_expressions(FaceSheet& sheet) {
    const FipLook look = look_with(Pattern::bicolour, 0);
    sheet.add("open", look);
    sheet.add("happy", look, [](FipOptions& fip) { fip.happy = true; });
    sheet.add("blink", look, [](FipOptions& fip) { fip.blink = true; });
    sheet.add("wide", look, [](FipOptions& fip) { fip.eyes = FipEyes::wide; });
    sheet.add("focus", look, [](FipOptions& fip) { fip.eyes = FipEyes::focus; });
    sheet.add("closed", look, [](FipOptions& fip) { fip.eyes = FipEyes::closed; });
    sheet.add("slow", look, [](FipOptions& fip) { fip.eyes = FipEyes::half_closed; });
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
    // A bandana or bow has the colour of the Fip's collar. These Fips show which colour it has without a collar.
    for (const Accessory accessory : {Accessory::bandana, Accessory::bow}) {
        FipLook look = look_with(Pattern::solid, 3);
        look.collar.set(NO_COLLAR);
        look.accessory = accessory;
        sheet.add("no collar", look);
    }
}

void add_face_marks(FaceSheet& sheet) {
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

void add_coat_colours(FaceSheet& sheet) {
    for (int i = 0; i < 10; i++) {
        FipLook look = look_with(Pattern::solid, 0);
        look.base_colour.set(i);
        sheet.add(COAT_COLOURS[i].name, look);
    }
}

void draw_faces(Ctx& c) {
    FaceSheet sheet(c);
    add_expressions(sheet);
    add_ears(sheet);
    add_accessories(sheet);
    add_face_marks(sheet);
    add_special_eyes(sheet);
    add_coat_colours(sheet);
}

// ---- a row for each movement, from its beginning to its end

// Changes the options to show a moment of a movement. `progress` is 0 at the beginning and 1 at the end.
using Movement = std::function<void(FipOptions& fip, double progress)>;

Movement perform_pose(FipPose pose) {
    return [pose](FipOptions& fip, double progress) {
        fip.pose = pose;
        fip.pose_progress = progress;
        fip.t = 2 * progress;
    };
}

Movement take_strides(FipPose pose, int count, FipTail tail = FipTail::by_pose) {
    constexpr double STRIDE_SECONDS = TAU / 10;
    return [=](FipOptions& fip, double progress) {
        fip.pose = pose;
        fip.walk_phase = progress * count * STRIDE_SECONDS;
        fip.t = progress;
        fip.tail = tail;
    };
}

Movement turn_around(FipPose pose, int from_dir) {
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

void draw_movements(Ctx& c) {
    constexpr int PICTURES = 12;
    constexpr int LEFT = -1, RIGHT = 1;
    struct Row {
        std::string_view name;
        Movement movement;
    };
    const Row rows[] = {
        {"walk", take_strides(FipPose::walk, 1)},
        {"run", take_strides(FipPose::walk, 3, FipTail::stream)},
        {"skulk", take_strides(FipPose::skulk, 1)},
        {"pounce", perform_pose(FipPose::pounce)},
        {"turn", turn_around(FipPose::walk, RIGHT)},
        {"turn, seated", turn_around(FipPose::sit, RIGHT)},
        {"turn, crouched", turn_around(FipPose::crouch, LEFT)},
        {"groom", perform_pose(FipPose::groom)},
        {"stretch", perform_pose(FipPose::stretch)},
        {"roll", perform_pose(FipPose::roll)},
        {"climb", perform_pose(FipPose::climb)},
        {"swipe", swipe},
    };
    for (int row = 0; row < int(std::size(rows)); row++) {
        caption(c, rows[row].name, 4, row * CELL_HEIGHT + 12);
        const FipLook look = look_with(Pattern(row % PATTERN_COUNT), row + 1);
        for (int i = 0; i < PICTURES; i++) {
            FipOptions fip{.look = look, .x = (i + 0.5) * CELL_WIDTH, .y = (row + 0.9) * CELL_HEIGHT};
            const double progress = i / (PICTURES - 1.0);
            rows[row].movement(fip, progress);
            draw_fip(c, fip);
        }
    }
}

// ---- the Fip asleep: a column for each pattern, and a row for each of the three tails

void draw_curled_fips(Ctx& c) {
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < PATTERN_COUNT; column++) {
            const FipLook look = look_with(Pattern(column), column + 4 * row);
            const double x = 50 + 100 * column, y = 70 + 80 * row, t = 0.5 * column;
            const int dir = column % 3 == 0 ? -1 : 1;
            draw_curled_fip(c, x, y, look, t, dir, 1.5);
        }
}

// ---- humans

constexpr double HUMAN_WIDTH = 160, HUMAN_HEIGHT = 205;

// Draws a row for each hair style, and a column for each mood.
void draw_seated_humans(Ctx& c) {
    // The name of each HumanMood.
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

// Draws two rows for each of three humans: one stride from the front, and one from behind. In the second half of each
// row, the human wears an apron.
void draw_walking_humans(Ctx& c) {
    constexpr int PICTURES = 24;
    constexpr double STRIDE_SECONDS = TAU / STRIDE_RATE;
    const HumanLook looks[] = {
        {},
        {.hair_style = 3, .glasses = 1, .hair_colour = 3, .top_colour = 4, .skin = 3},
        {.hair_style = 2, .hair_colour = 2, .top_colour = 2, .skin = 4},
    };
    for (int row = 0; row < 6; row++)
        for (int i = 0; i < PICTURES; i++) {
            const bool is_from_behind = row % 2 == 1;
            HumanFigure human;
            human.update({.look = looks[row / 2],
                          .x = 36 + 66. * i,
                          .y = 7 * HUMAN_HEIGHT + 125 + 118. * row,
                          .scale = 0.75,
                          .pose = is_from_behind ? HumanPose::walk_back : HumanPose::walk,
                          .wears_apron = i >= PICTURES / 2,
                          .pose_time = i * STRIDE_SECONDS / PICTURES},
                         0);
            human.draw(c);
        }
}

// ---- Fips that fill the cells of a grid, like a liquid

void draw_liquid_fip_at(Ctx& c, Vec2 place, const LiquidFip& fip) {
    const auto kept = c.scoped_save();
    c.translate(place.x, place.y);
    draw_liquid_fip(c, fip);
}

// Cells in the shape of an upturned T. The Fip's head is in the upper one.
const Cell T_SHAPE[] = {{1, 0}, {0, 1}, {1, 1}, {2, 1}};

// Draws a row for each pattern, and a column for each shape into which a Fip can flow.
void draw_fips_in_all_shapes(Ctx& c) {
    // The cells that each Fip fills, as column and row. The Fip's head is in the first cell of the list.
    static const Cell ROW[] = {{0, 0}, {1, 0}, {2, 0}}, CORNER[] = {{0, 0}, {1, 0}, {0, 1}};
    static const Cell SQUARE[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
    static const Cell SQUARE_FROM_BELOW[] = {{1, 1}, {0, 1}, {1, 0}, {0, 0}};
    static const Cell T_SHAPE_TURNED[] = {{0, 1}, {1, 2}, {1, 1}, {1, 0}};
    struct Shape {
        std::span<const Cell> cells;
        int tail_cell;  // index of the cell where the tail begins
    };
    static const Shape SHAPES[] = {{SQUARE, 3}, {CORNER, 1},            {T_SHAPE, 2},
                                   {ROW, 2},    {SQUARE_FROM_BELOW, 3}, {T_SHAPE_TURNED, 2}};
    for (int row = 0; row < PATTERN_COUNT; row++)
        for (int column = 0; column < int(std::size(SHAPES)); column++) {
            const Shape& shape = SHAPES[column];
            draw_liquid_fip_at(c, {20.0 + 180 * column, 14.0 + 100 * row},
                               {.look = look_with(Pattern(row), column),
                                .cells = shape.cells,
                                .tail_cell = shape.tail_cell,
                                .t = 0.3 * column,
                                .happy = column == 3});
        }
}

// Draws a Fip at nine moments while it flows from a drop into four cells. The pictures are in a row below the shapes.
void draw_fip_flowing_from_drop_into_cells(Ctx& c) {
    constexpr double FIRST_MOMENT = -0.05, INTERVAL = 0.1;  // seconds since the Fip began to flow
    constexpr Vec2 DROP_CENTRE = {1.5, 1.2};                // in cells
    for (int moment = 0; moment < 9; moment++)
        draw_liquid_fip_at(c, {20.0 + 120 * moment, 14.0 + 100 * PATTERN_COUNT},
                           {.cells = T_SHAPE,
                            .tail_cell = 2,
                            .t = 1,
                            .drop_centre = DROP_CENTRE,
                            .flow_time = FIRST_MOMENT + INTERVAL * moment});
}

}  // namespace

static const Sheet FIP{"fip", PATTERN_COUNT * CELL_WIDTH, POSE_COUNT * CELL_HEIGHT, draw_poses};
static const Sheet FIP_FACES{"fip-faces", 1000, 12 * 112, draw_faces};
static const Sheet FIP_MOTION{"fip-motion", 12 * CELL_WIDTH, 12 * CELL_HEIGHT, draw_movements};
static const Sheet FIP_CURL{"fip-curl", 800, 250, draw_curled_fips};
static const Sheet FIP_POURED{"fip-poured", 9 * 120 + 40, 9 * 100, [](Ctx& c) {
    draw_fips_in_all_shapes(c);
    draw_fip_flowing_from_drop_into_cells(c);
}};
static const Sheet HUMAN{"human", 24 * 66, 7 * HUMAN_HEIGHT + 6 * 118 + 20, [](Ctx& c) {
    draw_seated_humans(c);
    draw_walking_humans(c);
}};

}  // namespace tuft
