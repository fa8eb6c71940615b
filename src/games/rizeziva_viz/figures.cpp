// The Fip on the keys, and its human behind the desk, whose arms reach over it.
#include <algorithm>

#include "base/hash.h"
#include "figures/human.h"
#include "figures/limbs.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

static constexpr double FIP_SCALE = 1.15, HUMAN_SCALE = 1.3;
static constexpr double SEAT = 66;                                // below the desk's edge
static constexpr double PALM = 16;
static constexpr double STRETCH = 24;  // how far from its lap it catches the Fip

// ---- the human

// It leans towards the player rather than aside, or the monitor would hide half of its face.
static Transform human_place(const KeyboardRun& run) {
    const double lean = run.human.lean;
    return Transform::translation(344 - 6 * lean, run.desk.edge() + SEAT + 6 * lean) * Transform::rotation(-0.05 * lean) * Transform::scaling(HUMAN_SCALE);
}

// Its arms lie on the desk, unless there is something for them to do: at the end both catch the Fip, and one stays to scratch its chin.
static bool catches(const KeyboardRun& run) { return run.last_hop_from && run.end_t < HANDS_OUT; }
static bool scratches(const KeyboardRun& run) { return run.last_hop_from && run.end_t >= HANDS_OUT; }
static constexpr double DRAWN_BACK = HANDS_OUT + 0.4;  // the other one

void paint_human(Ctx& c, const KeyboardRun& run) {
    const auto kept = c.scoped_save();
    c.transform(human_place(run));
    draw_seated_human(c, {.look = run.options.human_look,
                          .t = run.human.t,
                          .mood = run.human.is_blissful ? HumanMood::bliss : HumanMood::relaxed,
                          .gaze = run.human.gaze,
                          .draws_left_arm = run.human_keys.empty() && (!run.last_hop_from || run.end_t > DRAWN_BACK),
                          .draws_right_arm = run.human_keys.size() < 2 && !run.last_hop_from});
}

Vec2 above_head(const KeyboardRun& run) {
    return human_place(run) * Vec2{-8, -146 - extra_hair_height(run.options.human_look)};
}

static Vec2 shoulder(const KeyboardRun& run, int side) { return human_place(run) * Vec2{24.0 * side, -68}; }

// Its elbows point aside. What reaches towards the player looks shorter.
static void reach(Ctx& c, const KeyboardRun& run, int side, Vec2 to, const HandPose& hand = {}) {
    const auto near = [](Vec2 p) { return Vec2{snapped(p.x, 0.25), snapped(p.y, 0.25)}; };
    const HumanLook& look = run.options.human_look;
    const Vec2 from = near(shoulder(run, side)), way = near(to) - from;
    const double far = way.length() - PALM;
    const Arm arm = arm_reaching(from, from + way * (far / way.length()), 0.58 * far, 0.47 * far, -side);
    const uint64_t key = hash_of("arm over the desk", side, from.x, from.y, way.x, way.y, hand.angle, hand.finger_curl, hand.finger_spread, look.top_colour.index(),
                                 look.skin.index());
    c.draw_cached(key, [&] {
        draw_sleeve(c, TOPS[look.top_colour], arm, 0.95);
        const Vec2 along = arm.wrist - arm.elbow;
        HandPose turned = hand;
        turned.angle += std::atan2(along.y, along.x) - PI / 2;
        draw_hand_and_cuff(c, SKINS[look.skin], TOPS[look.top_colour], arm, 0.85, turned);
    });
}

// It holds out both hands, and the Fip comes flying into them.
static Vec2 holding(const KeyboardRun& run, int side) {
    const Vec2 lap = run.desk.lap(), away = run.last_hop()->at - lap;
    return lap + away * std::min(1.0, STRETCH / std::max(1.0, away.length())) + Vec2{24.0 * side, -30};
}

void paint_hands(Ctx& c, const KeyboardRun& run) {
    if (run.last_hop_from) {
        const double k = smoothstep(catches(run) ? run.end_t / 0.45 : (DRAWN_BACK - run.end_t) / (DRAWN_BACK - HANDS_OUT));
        for (const int side : {-1, 1}) {
            const bool here = catches(run) || (side < 0 && run.end_t <= DRAWN_BACK);
            const Vec2 from = run.human.hands[side > 0];
            if (here) reach(c, run, side, from + (holding(run, side) - from) * k);
        }
        return;
    }
    for (size_t i = 0; i < run.human_keys.size(); i++) {
        const int side = i ? 1 : -1;
        const double up = i == run.human.typing.hand && run.human.typing.since_stroke < 0.12 ? 5 : 0, down = 2 * run.keys[size_t(run.human_keys[i])].press;
        reach(c, run, side, run.human.hands[i] + Vec2{0, down - up}, {.finger_curl = 0.3});
    }
}

void paint_scratching_hand(Ctx& c, const KeyboardRun& run) {
    if (!scratches(run)) return;
    const double k = smoothstep((run.end_t - HANDS_OUT) / 0.35), t = run.t;
    const Vec2 from = holding(run, 1), chin = run.desk.lap() + Vec2{33 + 2 * k * std::sin(12 * t), -20 + 1.2 * k * std::cos(12 * t)};
    reach(c, run, 1, from + (chin - from) * k, {.angle = k > 0.9 ? snapped(0.14 * std::sin(16 * t), 0.04) : 0, .finger_curl = 0.3});
}

// ---- the Fip

// What it does at the end: it hops into its human's hands, or onto the warm keys. Answers where its shadow lies.
static std::optional<Vec2> pose_at_end(FipOptions& o, const KeyboardRun& run) {
    const LastHop way = *run.last_hop();
    const Vec2 from = *run.last_hop_from, to = run.resting_place();
    o.x = way.at.x;
    o.y = way.at.y;
    if (way.progress < 1) {
        o.pose = way.progress > 0 ? FipPose::air : run.end_t > 0.3 ? FipPose::crouch : FipPose::sit;
        return way.progress > 0 ? std::optional(from + (to - from) * way.progress) : std::nullopt;
    }
    o.happy = true;
    if (run.solo) {
        o.pose = FipPose::loaf;
        o.eyes = FipEyes::closed;
        return {};
    }
    o.tail = FipTail::up;
    if (scratches(run)) o.ears = FipEars::twitch;
    return {};
}

static std::optional<Vec2> pose_on_the_way(FipOptions& o, const Move& move) {
    if (!move.hops) {
        o.pose = FipPose::walk;
        return {};
    }
    const double u = move.progress();
    o.pose = u < 0.12 || u > 0.9 ? FipPose::crouch : FipPose::air;
    o.y -= move.height * std::sin(PI * u);
    return move.from + (move.to - move.from) * u;
}

static void pose_in_place(FipOptions& o, KeyboardRun::State state) {
    using State = KeyboardRun::State;
    if (state == State::show) {
        o.ears = FipEars::forward;
        o.eyes = FipEyes::focus;
        o.tail = FipTail::swish;
    } else if (state == State::oops) {
        o.ears = FipEars::flat;
        o.tail = FipTail::low;
    } else if (state == State::input) {
        o.tail = FipTail::flick;
    }
}

void paint_fip(Ctx& c, const KeyboardRun& run, FipFigure& figure, double since_drawn) {
    const Fip& fip = run.fip;
    FipOptions o{.look = run.options.fip_look, .x = fip.at.x, .y = fip.at.y, .scale = FIP_SCALE, .pose = FipPose::sit, .dir = fip.turn.dir, .t = run.t};
    o.squash = std::clamp(fip.squash.value, -1.0, 1.0);
    o.gaze = fip.gaze;
    o.happy = fip.happy_left > 0;
    std::optional<Vec2> below;
    if (run.last_hop_from) below = pose_at_end(o, run);
    else if (fip.move && fip.move->t > 0) below = pose_on_the_way(o, *fip.move);
    else if (run.phase == Run::Phase::play) pose_in_place(o, run.state);
    if (below) soft_shadow(c, below->x, below->y + 1, 22 * FIP_SCALE * (1 - 0.4 * std::clamp((below->y - o.y) / 60, 0.0, 1.0)), 5, 0.18);
    figure.update(o, since_drawn);
    figure.draw(c);
}

}  // namespace tuft::rizeziva_viz
