// The Fip on the keyboard, and its human behind the desk.
#include <algorithm>

#include "base/hash.h"
#include "figures/human.h"
#include "figures/limbs.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

static constexpr double FIP_SCALE = 1.15, HUMAN_SCALE = 1.3;
static constexpr double SEAT_DEPTH = 66;    // distance from the desk's far edge down to the human's seat
static constexpr double PALM_LENGTH = 16;
static constexpr double CATCH_REACH = 24;   // largest distance from the lap at which the hands hold the Fip

// ---- the human ----

// In this file, `side` is −1 for the human's arm on the left of the screen, and 1 for the other one.
//
// In the closing scene, both hands catch the Fip. Then the left one goes back to the desk, and the right one scratches
// the Fip's chin.
static constexpr double LEFT_HAND_IS_BACK = SECONDS_TO_CATCH_FIP + 0.4;  // seconds into the closing scene
static bool is_catching(const KeyboardRun& run) { return run.last_hop_from && run.since_end < SECONDS_TO_CATCH_FIP; }
static bool is_scratching(const KeyboardRun& run) { return run.last_hop_from && run.since_end >= SECONDS_TO_CATCH_FIP; }

// Returns the transform from the human's figure to the stage. The human leans mostly towards the player, because the
// monitor would hide half of a face that leans to the left.
static Transform human_to_stage(const KeyboardRun& run) {
    const double lean = run.human.lean;
    const Vec2 seat = {344 - 6 * lean, run.desk.edge() + SEAT_DEPTH + 6 * lean};
    return Transform::translation(seat.x, seat.y) * Transform::rotation(-0.05 * lean) * Transform::scaling(HUMAN_SCALE);
}

void draw_human(Ctx& c, const KeyboardRun& run) {
    const bool left_arm_rests = run.human_keys.empty() && (!run.last_hop_from || run.since_end > LEFT_HAND_IS_BACK);
    const bool right_arm_rests = run.human_keys.size() < 2 && !run.last_hop_from;
    const auto state = c.scoped_save();
    c.transform(human_to_stage(run));
    draw_seated_human(c, {.look = run.options.human_look,
                          .t = run.human.t,
                          .mood = run.human.is_blissful ? HumanMood::bliss : HumanMood::relaxed,
                          .gaze = run.human.gaze,
                          .draws_left_arm = left_arm_rests,
                          .draws_right_arm = right_arm_rests});
}

Vec2 above_human(const KeyboardRun& run) {
    return human_to_stage(run) * Vec2{-8, -146 - extra_hair_height(run.options.human_look)};
}

// Draws an arm from the human's shoulder to a point on the desk.
static void reaching_arm(Ctx& c, const KeyboardRun& run, int side, Vec2 to, const HandPose& hand = {}) {
    // Both ends are rounded, so that the cached drawing can be used for several frames.
    const auto rounded = [](Vec2 p) { return Vec2{snapped(p.x, 0.25), snapped(p.y, 0.25)}; };
    const HumanLook& look = run.options.human_look;
    const Vec2 shoulder = rounded(human_to_stage(run) * Vec2{24.0 * side, -68});
    const Vec2 way = rounded(to) - shoulder;
    const double arm_length = way.length() - PALM_LENGTH;
    const Vec2 wrist = shoulder + way * (arm_length / way.length());
    // The forearm is shorter, because it points towards the player.
    const Arm arm = arm_reaching(shoulder, wrist, 0.58 * arm_length, 0.47 * arm_length, -side);
    const uint64_t key = hash_of("arm over the desk", side, shoulder.x, shoulder.y, way.x, way.y, hand.angle,
                                 hand.finger_curl, hand.finger_spread, look.top_colour.index(), look.skin.index());
    c.draw_cached(key, [&] {
        draw_sleeve(c, TOPS[look.top_colour], arm, 0.95);
        const Vec2 forearm = arm.wrist - arm.elbow;
        HandPose turned_hand = hand;
        turned_hand.angle += std::atan2(forearm.y, forearm.x) - PI / 2;
        draw_hand_and_cuff(c, SKINS[look.skin], TOPS[look.top_colour], arm, 0.85, turned_hand);
    });
}

// Returns where a hand holds the Fip at the end. The hands meet the Fip a little before it reaches the lap.
static Vec2 holding_hand(const KeyboardRun& run, int side) {
    const Vec2 lap = run.desk.lap();
    const Vec2 to_fip = run.last_hop()->at - lap;
    const double share = std::min(1.0, CATCH_REACH / std::max(1.0, to_fip.length()));
    return lap + to_fip * share + Vec2{24.0 * side, -30};
}

static void catching_arms(Ctx& c, const KeyboardRun& run) {
    const auto arm = [&](int side, double stretched) {
        const Vec2 from = run.human.hands[side > 0];
        reaching_arm(c, run, side, from + (holding_hand(run, side) - from) * stretched);
    };
    if (is_catching(run)) {
        const double stretched = smoothstep(run.since_end / 0.45);
        arm(-1, stretched);
        arm(1, stretched);
    } else if (run.since_end <= LEFT_HAND_IS_BACK) {
        arm(-1, smoothstep((LEFT_HAND_IS_BACK - run.since_end) / (LEFT_HAND_IS_BACK - SECONDS_TO_CATCH_FIP)));
    }
}

static void typing_arms(Ctx& c, const KeyboardRun& run) {
    const Human::Typing& typing = run.human.typing;
    for (size_t i = 0; i < run.human_keys.size(); i++) {
        const int side = i ? 1 : -1;
        const bool lifts_hand = i == typing.hand && typing.since_stroke < 0.12;
        const double up = lifts_hand ? 5 : 0;
        const double down = 2 * run.keys[size_t(run.human_keys[i])].press;
        reaching_arm(c, run, side, run.human.hands[i] + Vec2{0, down - up}, {.finger_curl = 0.3});
    }
}

void draw_reaching_arms(Ctx& c, const KeyboardRun& run) {
    if (run.last_hop_from) catching_arms(c, run);
    else typing_arms(c, run);
}

void draw_scratching_arm(Ctx& c, const KeyboardRun& run) {
    if (!is_scratching(run)) return;
    const double t = run.t;
    const double arrival = smoothstep((run.since_end - SECONDS_TO_CATCH_FIP) / 0.35);  // 1 when the hand is at the chin
    const Vec2 from = holding_hand(run, 1);
    const Vec2 scratching = {33 + 2 * arrival * std::sin(12 * t), -20 + 1.2 * arrival * std::cos(12 * t)};
    const Vec2 chin = run.desk.lap() + scratching;
    const double hand_angle = arrival > 0.9 ? snapped(0.14 * std::sin(16 * t), 0.04) : 0;
    reaching_arm(c, run, 1, from + (chin - from) * arrival, {.angle = hand_angle, .finger_curl = 0.3});
}

// ---- the Fip ----
// pose_at_end() and pose_in_move() set the Fip's pose. While the Fip hops, they return the point on the ground below
// the Fip, where its shadow is drawn. Otherwise, they return nullopt.

static std::optional<Vec2> pose_at_end(FipOptions& options, const KeyboardRun& run) {
    const LastHop hop = *run.last_hop();
    options.x = hop.at.x;
    options.y = hop.at.y;
    if (hop.progress <= 0) {
        options.pose = run.since_end > 0.3 ? FipPose::crouch : FipPose::sit;
        return {};
    }
    if (hop.progress < 1) {
        options.pose = FipPose::air;
        const Vec2 from = *run.last_hop_from, to = run.resting_place();
        return from + (to - from) * hop.progress;
    }
    options.happy = true;
    if (run.solo) {
        options.pose = FipPose::loaf;
        options.eyes = FipEyes::closed;
        return {};
    }
    options.tail = FipTail::up;
    if (is_scratching(run)) options.ears = FipEars::twitch;
    return {};
}

static std::optional<Vec2> pose_in_move(FipOptions& options, const Move& move) {
    if (!move.hops) {
        options.pose = FipPose::walk;
        return {};
    }
    const double progress = move.progress();
    const bool is_on_ground = progress < 0.12 || progress > 0.9;
    options.pose = is_on_ground ? FipPose::crouch : FipPose::air;
    options.y -= move.height * std::sin(PI * progress);
    return move.from + (move.to - move.from) * progress;
}

static void pose_in_place(FipOptions& options, KeyboardRun::State state) {
    using State = KeyboardRun::State;
    if (state == State::show) {
        options.ears = FipEars::forward;
        options.eyes = FipEyes::focus;
        options.tail = FipTail::swish;
    } else if (state == State::oops) {
        options.ears = FipEars::flat;
        options.tail = FipTail::low;
    } else if (state == State::input) {
        options.tail = FipTail::flick;
    }
}

// Draws the shadow below a hopping Fip, which shrinks as the Fip rises.
static void hop_shadow(Ctx& c, Vec2 ground, double fip_y) {
    const double height = std::clamp((ground.y - fip_y) / 60, 0.0, 1.0);
    soft_shadow(c, ground.x, ground.y + 1, 22 * FIP_SCALE * (1 - 0.4 * height), 5, 0.18);
}

void draw_fip_figure(Ctx& c, const KeyboardRun& run, FipFigure& figure, double since_drawn) {
    const Fip& fip = run.fip;
    FipOptions options{.look = run.options.fip_look,
                 .x = fip.at.x,
                 .y = fip.at.y,
                 .scale = FIP_SCALE,
                 .pose = FipPose::sit,
                 .dir = fip.turn.dir,
                 .t = run.t};
    options.squash = std::clamp(fip.squash.value, -1.0, 1.0);
    options.gaze = fip.gaze;
    options.happy = fip.happy_seconds_left > 0;
    std::optional<Vec2> ground;
    if (run.last_hop_from) ground = pose_at_end(options, run);
    else if (fip.move && fip.move->t > 0) ground = pose_in_move(options, *fip.move);
    else if (run.phase == Run::Phase::play) pose_in_place(options, run.state);
    if (ground) hop_shadow(c, *ground, options.y);
    figure.update(options, since_drawn);
    figure.draw(c);
}

}  // namespace tuft::rizeziva_viz
