// The human at work in the laundry room, the washing in their hands, and their speech bubbles.
#include "art/light.h"
#include "art/props.h"
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

static constexpr double LET_GO_AT = 0.2;   // progress of Task::drop at which the washing leaves the arms
static constexpr double LANDING_AT = 0.5;  // progress of Task::drop at which the washing lands on the hideout
static constexpr double BOW_DEPTH = 34;    // units by which the human sinks until their hands reach into a hideout

Vec2 drawn_feet(const Human& human) { return human.at + Vec2{0, BOW_DEPTH * smoothstep(human.bow)}; }

// ---- washing in the arms ----

static void armful(Ctx& c, bool is_warm) {
    c.draw_cached(hash_of("armful", is_warm), [&] {
        if (is_warm) additive_glow(c, {0, -4}, 44, 30, "#FFD97A", 0.5);
        static constexpr struct {
            Vec2 at;
            Colour colour;
        } CLOTHS_HELD[] = {
            {{-14, -6}, PALETTE.sky}, {{13, -8}, PALETTE.rose}, {{-1, -14}, PALETTE.butter}, {{0, 3}, PALETTE.mint}};
        for (const auto& [at, colour] : CLOTHS_HELD) draw_cloth(c, at, 20, 11, colour, 0.02 * at.x);
    });
}

static void folded_towel(Ctx& c) {
    c.draw_cached(hash_of("folded towel"), [&] {
        cel_box(c, {-29, -15, 58, 30}, 11, PALETTE.rose_deep, 1.6, [](Ctx& c) {
            fill_box(c, "rgba(255,246,236,.85)", {-30, -5, 60, 4}, 0);
            fill_box(c, "rgba(255,246,236,.85)", {-30, 3, 60, 2.5}, 0);
        });
    });
}

// Returns a function that draws what the human carries: the washing, or the towel in the closing scene.
static std::function<void(Ctx&)> load_painter(const BasketRun& run) {
    if (run.finale) return folded_towel;
    return [size = 0.55 + 0.45 * run.human.load, is_warm = run.human.has_warm_load](Ctx& c) {
        const auto kept = c.scoped_save();
        c.scale(size);
        armful(c, is_warm);
    };
}

// ---- folding ----

// A shirt that flies up beside the human while they fold washing. The shirts follow one another, and alternate between
// the human's left and right.
struct FlyingShirt {
    int number;       // number of shirts before this one
    double progress;  // how much of its flight is done, 0 to 1

    int side() const { return number % 2 ? 1 : -1; }
    // Returns whether the human's arm is still up. It sinks before the next shirt flies up on the other side.
    bool has_arm_up() const { return progress < 0.8; }
};

// Returns the shirt that is in the air now, or nullopt if the human isn't folding.
static std::optional<FlyingShirt> flying_shirt(const BasketRun& run) {
    constexpr double SHIRTS_PER_SECOND = 1.4;
    if (!run.human.is(Task::fold) || run.phase != Run::Phase::play) return {};
    const double shirts = SHIRTS_PER_SECOND * run.human.t;
    return FlyingShirt{.number = int(shirts), .progress = fraction(shirts)};
}

void draw_folded_shirt(Ctx& c, const BasketRun& run) {
    const auto shirt = flying_shirt(run);
    if (!shirt) return;
    const double progress = shirt->progress, scale = run.human.scale();
    const int side = shirt->side();
    const double height = 54 + 18 * std::sin(PI * progress);
    const double size = std::min({1.0, 0.4 + 5 * progress, 0.4 + 5 * (1 - progress)});  // small at both ends
    const auto kept = c.scoped_save();
    c.translate(run.human.at.x + 46 * side * scale, run.human.at.y - height * scale);
    c.rotate(side * (0.5 + 0.2 * std::sin(TAU * progress)));
    c.scale(scale * size);

    const int colour_index = shirt->number % 5;
    c.draw_cached(hash_of("folded shirt", colour_index), [&] {
        cel(c, [](Ctx& c) {
            c.moveTo(-24, -10);
            c.lineTo(-10, -14);
            c.quadraticCurveTo(0, -8, 10, -14);
            for (const Vec2 corner : {Vec2{24, -10}, {20, 0}, {14, -2}, {14, 16}, {-14, 16}, {-14, -2}, {-20, 0}})
                c.lineTo(corner.x, corner.y);
            c.closePath();
        }, CLOTHS[colour_index], -14, 16, 1.4, [](Ctx& c) { fill_box(c, "rgba(255,246,236,.6)", {-15, 4, 30, 4}, 0); });
    });
}

// ---- the human ----

static HumanPose walking_pose(const Human& human, bool has_load) {
    const Vec2 way = human.chore.to - human.at;
    const bool is_sideways = std::abs(way.x) > 0.6 * std::abs(way.y);
    if (has_load) return is_sideways ? HumanPose::walk_side_hold : HumanPose::walk_hold;
    if (is_sideways) return HumanPose::walk_side;
    return way.y > 0 ? HumanPose::walk : HumanPose::walk_back;
}

static HumanPose chore_pose(const BasketRun& run, bool has_load) {
    const Human& human = run.human;
    switch (human.chore.task) {
        case Task::walk: return walking_pose(human, has_load);
        case Task::fold: {
            const auto shirt = flying_shirt(run);
            return shirt && shirt->has_arm_up() ? HumanPose::stir : HumanPose::stand_back;
        }
        case Task::hum: return human.chore.is_sudden ? HumanPose::stand : HumanPose::stand_back;
        case Task::beep:
        case Task::unload:
        case Task::gather: return HumanPose::stand_back;
        case Task::drop: return human.progress() < LET_GO_AT ? HumanPose::stand_hold : HumanPose::bend;
        case Task::rummage: return HumanPose::bend;
        default: return has_load ? HumanPose::stand_hold : HumanPose::stand;
    }
}

// Returns the direction in which the human's eyes look, from −1 (left) to 1 (right).
static double eye_direction(const BasketRun& run) {
    const double human_x = run.human.at.x;
    if (const auto x = run.watched_x()) return std::clamp((*x - human_x) / 120, -1.0, 1.0);
    if (run.finale) return std::clamp((run.fip_x() - human_x) / 60, -1.0, 1.0);
    return 0;
}

HumanFigureOptions human_options(const BasketRun& run) {
    const Human& human = run.human;
    const bool brings_towel = run.finale && !run.finale->since_arrival;
    const bool has_load = human.load > 0 || brings_towel;
    const Vec2 feet = drawn_feet(human);
    HumanFigureOptions figure{
        .look = run.options.human_look,
        .x = feet.x,
        .y = feet.y,
        .scale = human.scale(),
        .pose = chore_pose(run, has_load),
        .shows_hearts = false,
    };
    if (has_load) figure.draw_armful = load_painter(run);
    if (const auto shirt = flying_shirt(run)) figure.facing = shirt->side();

    if (human.is(Task::walk)) {
        figure.pose_time = human.walk_phase;
        const bool is_sideways = figure.pose == HumanPose::walk_side || figure.pose == HumanPose::walk_side_hold;
        if (is_sideways) figure.facing = human.dir;
    } else if (human.is(Task::rummage) || human.is(Task::drop)) {
        figure.pose_time = BEND_SECONDS * human.progress();
    } else if (run.finale && run.finale->since_arrival && *run.finale->since_arrival < 1) {
        figure.pose = HumanPose::bend;  // to put the towel on the Fip
        figure.pose_time = BEND_SECONDS * *run.finale->since_arrival;
    }

    figure.gaze = eye_direction(run);
    const bool has_fip = human.is(Task::found_fip) || (run.finale && run.finale->has_popped_out());
    if (has_fip) figure.mood = HumanMood::bliss;
    else if (run.suspicion > 0.06 || human.is_searching()) figure.mood = HumanMood::suspicious;
    return figure;
}

// ---- washing on its way ----

void draw_gathered_washing(Ctx& c, const BasketRun& run) {
    const Human& human = run.human;
    if (!human.is(Task::unload) && !human.is(Task::gather)) return;
    const auto kept = c.scoped_save();
    c.translate(human.at.x, human.at.y - 56 * human.scale());
    c.scale(human.scale() * (0.7 + 0.75 * human.load));
    armful(c, human.has_warm_load);
}

void draw_falling_washing(Ctx& c, const BasketRun& run) {
    const Human& human = run.human;
    if (!human.is(Task::drop) || human.has_reached_hideout || human.progress() < LET_GO_AT) return;
    const Hideout& hideout = run.hideouts[*human.chore.hideout];
    const double fall = (human.progress() - LET_GO_AT) / (LANDING_AT - LET_GO_AT);
    const double arms_y = human.at.y - 62 * human.scale();
    const auto kept = c.scoped_save();
    c.translate(lerp(human.at.x, hideout.x, fall), lerp(arms_y, hideout.rim_y - 16, fall * fall));
    c.scale(human.scale());
    armful(c, human.has_warm_load);
}

// ---- speech bubbles ----

// Draws a bubble with a picture of the hideout that the human is going to search.
static void search_bubble(Ctx& c, const BasketRun& run, Vec2 head) {
    const double x = std::clamp(head.x + 6, 44.0, 356.0);
    draw_empty_speech_bubble(c, {x - 37, head.y - 42, 74, 34}, head);
    draw_hideout_icon(c, run.hideouts[*run.human.chore.hideout].kind, {x - 11, head.y - 25}, 0.27);
    const auto kept = c.scoped_save();
    c.fillStyle = PALETTE.rose_deep;
    c.font = "700 21px Fredoka, sans-serif";
    c.fillText("?", x + 14, head.y - 17.5);
}

void draw_human_bubble(Ctx& c, const BasketRun& run) {
    const Human& human = run.human;
    const bool is_end_card_open = run.phase == Run::Phase::end && run.since_end > 0.6;
    if (run.phase == Run::Phase::intro || is_end_card_open) return;

    const Vec2 head = drawn_feet(human) - Vec2{-8, 151 * human.scale()};
    const bool is_going_to_search = human.is_searching() && !human.is(Task::rummage);
    if (is_going_to_search) {
        search_bubble(c, run, head);
    } else if (human.speech_seconds_left > 0) {
        const bool is_about_fip = run.finale || human.is(Task::found_fip);
        draw_speech_bubble(c, head, human.speech, {.colour = is_about_fip ? PALETTE.rose_deep : PALETTE.plum});
    } else if (human.is(Task::look) && run.suspicion > 0.06) {
        const Colour colour = mix(PALETTE.butter_deep, PALETTE.rose_deep, run.suspicion);
        draw_speech_bubble(c, head, "?", {.colour = colour, .size = 0.8 + 0.5 * run.suspicion, .fill = run.suspicion});
    } else if (human.is(Task::hum) && !human.chore.is_sudden) {
        draw_speech_bubble(c, head, "♪");
    }
}

}  // namespace tuft::basket_case
