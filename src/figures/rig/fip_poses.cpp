#include "figures/rig/fip_poses.h"

#include "figures/rig/tail.h"

namespace tuft {

// The scales of rump and chest don't apply to their child bones. So stretching the trunk doesn't move the legs.
const std::array<Bone, FIP_BONE_COUNT> FIP_SKELETON = {{
    {.name = "rump", .scales_children = false},
    {.name = "chest", .parent = RUMP, .scales_children = false},
    {"head", CHEST}, {"tail", RUMP}, {"thigh", RUMP}, {"far thigh", RUMP},
    {"hip", RUMP}, {"far hip", RUMP}, {"shoulder", CHEST}, {"far shoulder", CHEST},
    {"hind paw"}, {"far hind paw"}, {"forepaw"}, {"far forepaw"},
}};

BodyPose Stance::local_pose() const {
    BodyPose in_figure = {rump, chest, head, tail, thigh, far_thigh, hip, far_hip, shoulder, far_shoulder,
                          hind_paw, far_hind_paw, forepaw, far_forepaw};
    for (BonePose& bone : in_figure) bone.angle *= PI / 180;
    return to_local_pose(FIP_SKELETON, in_figure);
}

namespace {

// Returns a sine wave with one period from progress 0 to 1, delayed by `delay` periods.
double wave(double progress, double delay = 0) { return std::sin(TAU * (progress - delay)); }

// Returns a value that eases from `start` (at progress 0) to `middle` (at 0.5), and on to `end` (at 1).
double between_keys(double progress, double start, double middle, double end) {
    return progress < 0.5 ? lerp(start, middle, smoothstep(2 * progress))
                          : lerp(middle, end, smoothstep(2 * progress - 1));
}

// Returns 0 up to the progress `from`, eases to 1 until the progress `to`, and then stays 1.
double ramp(double progress, double from, double to) { return smoothstep((progress - from) / (to - from)); }

constexpr Curve SEATED_TAIL = {0, 0, -20, 3, -20, -19, -10, -26}, WRAPPED_TAIL = {0, 0, 4, 9, 21, 9.5, 33, 5.5};

// ================================================================ from the side

Stance stand(double) { return {}; }

// ---- seated

Stance sit(double) {
    return {.rump = {-4, -10.5, -72, 0.95, 1.22}, .chest = {4, -25, -82, 0.9, 0.86}, .head = {6, -38},
            .tail = {-13, -5}, .thigh = {-6.5, -8.8, -4, 1.1, 1}, .far_thigh = {-4, -9, 0, 0.9, 0.9},
            .hip = {-4, -4}, .far_hip = {-2, -5}, .shoulder = {9.5, -19}, .far_shoulder = {3, -19},
            .hind_paw = {3, -2.2, -10}, .far_hind_paw = {2, -3.5, -10}, .forepaw = {10, -1.6},
            .far_forepaw = {3.4, -1.6}, .tail_curve = SEATED_TAIL};
}

Stance knead(double progress) {
    Stance s = sit(progress);
    s.forepaw.y -= 5 * std::max(0.0, wave(progress));
    s.far_forepaw.y -= 5 * std::max(0.0, -wave(progress));
    s.chest.angle += 1.5 * wave(progress);
    s.head.angle = 2 * wave(progress, 0.1);
    s.head.y += 0.5 * wave(2 * progress);
    s.happy = true;
    return s;
}

// The Fip sits on a narrow place, with its forepaws close together.
Stance perch(double progress) {
    Stance s = sit(progress);
    s.forepaw.x = s.shoulder.x = 8.5;
    s.far_forepaw.x = s.far_shoulder.x = 4.5;
    return s;
}

// The Fip licks its paw, and then wipes its ear and its face with it.
Stance groom(double progress) {
    constexpr double WIPE_START = 0.55;
    Stance s = sit(progress);
    // How far the paw has moved from the mouth to the ear, 0 to 1. After half of the wipe, it moves back.
    const double wipe = progress > WIPE_START ? std::sin((progress - WIPE_START) / 0.45 * PI) : 0;
    const double lick = wave(6 * progress) * (1 - wipe);
    s.shoulder = {10, -18};
    s.forepaw = {lerp(16, 24, wipe), lerp(-23.5 + 1.2 * lick, -41, wipe), lerp(0, 14, wipe)};
    s.head = {lerp(8, 6, wipe), lerp(-35 + 0.6 * lick, -34, wipe), lerp(18 + 4 * lick, 22, wipe)};
    s.chest.angle += 4;
    s.eyes = FipEyes::closed;
    s.tongue = wipe < 0.2 && lick > 0;
    return s;
}

// The Fip chatters its teeth at a bird that is out of reach.
Stance chatter(double progress) {
    Stance s = sit(progress);
    s.head = {8, -40.5 + 0.4 * wave(10 * progress), -18};
    s.chest.angle += 3;
    s.mouth = std::abs(wave(5 * progress));
    s.ears = FipEars::forward;
    s.eyes = FipEyes::focus;
    return s;
}

// ---- on the hind legs

// The Fip stands on its hind legs and strikes with a forepaw. `swipe` is how far the forepaw has moved in that strike,
// 0 to 1.
Stance rear(double swipe) {
    return {.rump = {-4, -21, -82, 0.95, 1.12}, .chest = {2.5, -36.5, -84, 0.9, 0.86}, .head = {4.5, -50, -6},
            .tail = {-13, -16}, .thigh = {-6.5, -17.5, -30, 1, 0.95}, .far_thigh = {0, -18, 0, 0.9, 0.9},
            .hip = {-7.5, -14.5}, .far_hip = {1.5, -15}, .shoulder = {7.5, -32}, .far_shoulder = {5.5, -33},
            .hind_paw = {-8.5, -1.6}, .far_hind_paw = {2.5, -1.6},
            .forepaw = {lerp(22.5, 29.5, swipe), lerp(-39, -21, swipe)}, .far_forepaw = {14, -31},
            .tail_curve = tail_shape(FipTail::low), .ears = FipEars::forward, .eyes = FipEyes::wide};
}

// The Fip stands on its hind legs against a scratching post. `swipe` is how far it has pulled one forepaw down the
// post, 0 to 1.
Stance scratch(double swipe) {
    Stance s = rear(0);
    s.rump.angle = -76;
    s.chest.x += 3;
    s.head = {3, -50, -4};
    s.shoulder = {11, -35};
    s.far_shoulder = {10, -36};
    s.forepaw = {26, lerp(-50, -36, swipe), -10};
    s.far_forepaw = {28, -50, -10};
    return s;
}

// The Fip climbs a wall on the right, reaching up with one forepaw after the other.
Stance climb(double progress) {
    const double reach = wave(progress);
    return {.rump = {-5, -16, -84, 1.1, 0.95}, .chest = {-3 + 0.6 * reach, -38, -82, 1.1, 0.9},
            .head = {-5, -52, -16 + 4 * reach}, .tail = {-8, -6},
            .thigh = {-6, -15, -70}, .far_thigh = {-3, -15, -70},
            .hip = {-3, -12}, .far_hip = {-1, -14}, .shoulder = {7, -33}, .far_shoulder = {9, -32},
            .hind_paw = {7, -8 - 3 * reach, -35}, .far_hind_paw = {10, -8 + 3 * reach, -35},
            .forepaw = {18.5, -51 - 5 * reach, 12}, .far_forepaw = {20, -51 + 5 * reach, 12},
            .tail_curve = tail_shape(FipTail::hang), .ears = FipEars::forward, .eyes = FipEyes::wide};
}

// ---- low

// Returns the eyes of a dozing Fip. They are closed for 60 % of the pose, and then a little open.
FipEyes dozing_eyes(double progress) { return progress < 0.6 ? FipEyes::closed : FipEyes::half_closed; }

Stance loaf(double progress) {
    return {.rump = {-10, -11.5}, .chest = {9, -11.5}, .head = {18, -23}, .tail = {-19, -6},
            .thigh = {-10, -8.5, 8, 1.15, 1}, .far_thigh = {-8, -10},
            .hip = {-12, -6}, .far_hip = {-10, -6}, .shoulder = {6, -4}, .far_shoulder = {8, -4},
            .hind_paw = {-7, -3}, .far_hind_paw = {-5, -3}, .forepaw = {12, -2.4}, .far_forepaw = {14, -2.4},
            .tail_curve = WRAPPED_TAIL, .tail_wrapped = true, .eyes = dozing_eyes(progress)};
}

Stance lie(double) {
    return {.rump = {-11, -11, 0, 1, 0.9}, .chest = {9, -11.5, -3, 1, 0.9}, .head = {20, -25}, .tail = {-20, -6},
            .thigh = {-11, -8.5, 8, 1.15, 1}, .far_thigh = {-8, -10},
            .hip = {-12, -5}, .far_hip = {-10, -6}, .shoulder = {10, -5}, .far_shoulder = {12, -6},
            .hind_paw = {-3, -2}, .far_hind_paw = {-1, -3}, .forepaw = {25, -1.8, -20}, .far_forepaw = {28, -2.4, -20},
            .tail_curve = tail_shape(FipTail::ground)};
}

Stance crouch(double) {
    return {.rump = {-11, -14.5, 8}, .chest = {10, -10.5, 4, 1, 0.9}, .head = {19, -19.5}, .tail = {-19, -12},
            .thigh = {-12, -10, 15, 1.1, 1.05}, .far_thigh = {-9, -11},
            .hip = {-12, -7}, .far_hip = {-10, -7}, .shoulder = {9, -6}, .far_shoulder = {11, -6},
            .hind_paw = {-6, -1.6}, .far_hind_paw = {-3, -1.6},
            .forepaw = {20, -1.8, -20}, .far_forepaw = {23, -2, -20},
            .tail_curve = tail_shape(FipTail::lowflick), .ears = FipEars::forward, .eyes = FipEyes::focus};
}

// The Fip sleeps curled up, with its back round, its head on its paws and its tail around its front.
Stance curl(double) {
    return {.rump = {-8, -12.5, -16, 0.92, 1.1}, .chest = {6, -13, 16, 0.92, 1.08}, .head = {12, -17, 13},
            .tail = {-17, -7}, .thigh = {-7.5, -9.5, 4, 1.05, 1}, .far_thigh = {-8, -10},
            .hip = {-12, -6}, .far_hip = {-10, -6}, .shoulder = {4, -4}, .far_shoulder = {6, -4},
            .hind_paw = {-3, -3}, .far_hind_paw = {-1, -3}, .forepaw = {9, -2.4}, .far_forepaw = {11, -2.4},
            .tail_curve = {0, 0, 3, 10, 24, 10.5, 36, 5}, .tail_wrapped = true, .eyes = FipEyes::closed};
}

// The Fip slides its forelegs forward until its chest is near the floor, while its rump stays up. At the end, it yawns.
Stance stretch(double progress) {
    const double down = ramp(progress, 0, 0.7), yawn = ramp(progress, 0.6, 0.9) * (1 - ramp(progress, 0.95, 1));
    Stance s;
    s.rump = {-11 - 2 * down, -17 - 2 * down, 20 * down};
    s.chest = {11, -16.5 + 7 * down, 14 * down, 1 + 0.1 * down, 1 - 0.12 * down};
    s.head = {17 - down, -28 + 7 * down, -14 * yawn};
    s.thigh = {-11.7 - 2 * down, -14.5 - 2 * down};
    s.hip.x -= 2 * down;
    s.far_hip.x -= 2 * down;
    s.shoulder = {13, -15 + 9 * down};
    s.far_shoulder = {16, -15 + 9 * down};
    s.forepaw = {13 + 25 * down, -1.8, -20 * down};
    s.far_forepaw = {16 + 25 * down, -2.4, -20 * down};
    s.tail_curve = tail_shape(FipTail::up);
    s.ears = down > 0.6 ? FipEars::flat : FipEars::upright;
    if (yawn > 0.1) s.eyes = FipEyes::closed;
    else if (down > 0.3) s.eyes = FipEyes::half_closed;
    s.mouth = yawn;
    return s;
}

// The Fip lies on its back, rocks from side to side, and paddles with all four paws.
Stance roll(double progress) {
    const double rock = wave(progress), paddle = 2.5 * wave(2 * progress);
    return {.rump = {-11, -10.5, 2 * rock}, .chest = {10, -10.5, 2 * rock}, .head = {25, -13.5, 96 + 5 * rock},
            .tail = {-20, -7}, .thigh = {-12, -14, -10, 1, 0.95}, .far_thigh = {-9, -14},
            .hip = {-14, -15}, .far_hip = {-10, -15}, .shoulder = {11, -15}, .far_shoulder = {8, -15},
            .hind_paw = {-10 + paddle, -26.5}, .far_hind_paw = {-5 - paddle, -26},
            .forepaw = {9 - paddle, -25.5}, .far_forepaw = {4 + paddle, -25},
            .tail_curve = tail_shape(FipTail::ground)};
}

// ---- standing

// The Fip draws its near forepaw back, and strikes at something in front of its nose.
Stance swat(double progress) {
    const double draws_back = ramp(progress, 0, 0.3);
    const double strikes = ramp(progress, 0.3, 0.45) * (1 - ramp(progress, 0.55, 1));
    Stance s;
    s.rump.angle = -2 * strikes;
    s.chest.x += 1.5 * strikes;
    s.chest.y -= 1.5 * strikes;
    s.head = {14 - 2 * draws_back + 3 * strikes, -31};
    s.shoulder = {14, -13};
    s.forepaw = {lerp(22, 38, strikes), lerp(-4 - 6 * draws_back, -15, strikes), 0};
    s.ears = FipEars::forward;
    s.eyes = FipEyes::focus;
    return s;
}

// ---- in the air

// Returns a stance of a Fip in the air. Its trunk is centred at `centre`, and turned by `lean` degrees. If `stretch` is
// above 1, the trunk is longer and thinner. Call place_paws() next, because the paws still have their positions on the
// floor.
Stance trunk_in_air(Vec2 centre, double lean, double stretch) {
    Stance s;
    const Transform body = Transform::translation(centre.x, centre.y) * Transform::rotation(lean * PI / 180);
    const auto set_part = [&](BonePose& bone, double x, double y) {
        const Vec2 p = body * Vec2{x * stretch, y};
        bone = {p.x, p.y, lean, stretch, 1 / std::sqrt(stretch)};
    };
    set_part(s.rump, -11, 0);
    set_part(s.chest, 11, 0);
    set_part(s.thigh, -11.7, 1.6);
    set_part(s.far_thigh, -10, 2);
    s.head = {s.chest.x + 8, s.chest.y - 10.5};

    const auto set_joint = [&](BonePose& bone, double x, double y) {
        const Vec2 p = body * Vec2{x * stretch, y};
        bone = {p.x, p.y};
    };
    set_joint(s.tail, -18, -1.5);
    set_joint(s.hip, -14, 4);
    set_joint(s.far_hip, -11, 4);
    set_joint(s.shoulder, 13, 3);
    set_joint(s.far_shoulder, 16, 3);
    s.tail_curve = tail_shape(FipTail::stream);
    return s;
}

struct LegsInAir {
    double foreleg, far_foreleg, hind_leg, far_hind_leg;  // in degrees: 0 is straight down, −90 forward, 90 backward
    double foreleg_length, hind_leg_length;               // in units
};
void place_paws(Stance& s, const LegsInAir& legs) {
    const auto paw_at = [](const BonePose& joint, double degrees, double length) {
        const double angle = degrees * PI / 180;
        return BonePose{joint.x - std::sin(angle) * length, joint.y + std::cos(angle) * length};
    };
    s.forepaw = paw_at(s.shoulder, legs.foreleg, legs.foreleg_length);
    s.far_forepaw = paw_at(s.far_shoulder, legs.far_foreleg, legs.foreleg_length);
    s.hind_paw = paw_at(s.hip, legs.hind_leg, legs.hind_leg_length);
    s.far_hind_paw = paw_at(s.far_hip, legs.far_hind_leg, legs.hind_leg_length);
}

Stance air(double) {
    Stance s = trunk_in_air({0, -18}, -4, 1.05);
    place_paws(s, {.foreleg = -56, .far_foreleg = -48, .hind_leg = 54, .far_hind_leg = 46,
                   .foreleg_length = 13, .hind_leg_length = 12});
    s.ears = FipEars::forward;
    return s;
}

// The Fip takes off with its nose up, stretches out in the air, and lands with its nose down.
Stance pounce(double progress) {
    const auto keys = [progress](double takeoff, double flight, double landing) {
        return between_keys(progress, takeoff, flight, landing);
    };
    Stance s = trunk_in_air({0, keys(-21, -25, -19)}, keys(-26, 0, 18), keys(1.04, 1.16, 1));
    place_paws(s, {.foreleg = keys(-150, -92, -22), .far_foreleg = keys(-135, -86, -12),
                   .hind_leg = keys(20, 94, -35), .far_hind_leg = keys(28, 100, -42),
                   .foreleg_length = keys(13, 21, 14), .hind_leg_length = keys(15, 15, 10)});
    s.ears = FipEars::forward;
    s.eyes = FipEyes::wide;
    return s;
}

// The Fip is in the first half of a jump, with its legs stretched out.
Stance leap(double) {
    Stance s = trunk_in_air({0, -20}, -16, 1.1);
    place_paws(s, {.foreleg = -80, .far_foreleg = -68, .hind_leg = 60, .far_hind_leg = 50,
                   .foreleg_length = 15, .hind_leg_length = 16});
    s.ears = FipEars::forward;
    s.eyes = FipEyes::focus;
    return s;
}

// The Fip is in the second half of a jump, with its legs drawn in.
Stance tuck(double) {
    Stance s = trunk_in_air({0, -19}, 6, 0.96);
    place_paws(s, {.foreleg = -40, .far_foreleg = -32, .hind_leg = -14, .far_hind_leg = -6,
                   .foreleg_length = 9, .hind_leg_length = 8});
    s.tail_curve = tail_shape(FipTail::up);
    s.ears = FipEars::forward;
    s.eyes = FipEyes::focus;
    return s;
}

// The Fip makes a small jump for joy.
Stance hop(double) {
    Stance s = trunk_in_air({0, -19}, -6, 1);
    place_paws(s, {.foreleg = -28, .far_foreleg = -16, .hind_leg = 24, .far_hind_leg = 14,
                   .foreleg_length = 10, .hind_leg_length = 10});
    s.tail_curve = tail_shape(FipTail::up);
    return s;
}

// ---- at the bowl

// Returns the stance of a Fip at a bowl. The whole body is farther forward than in other stances, so that the mouth is
// over the bowl. `down` is how far the chest is lowered, 0 to 1.
Stance at_bowl(double down) {
    Stance s;
    s.rump = {0, -17, 7 * down};
    s.chest = {22, -16.5 + 3 * down, 10 * down};
    s.tail = {-7, -19};
    s.thigh = {-0.7, -15};
    s.far_thigh = {1, -15};
    s.hip = {-3, -13};
    s.far_hip = {0, -13};
    s.hind_paw = {-3, -1.6};
    s.far_hind_paw = {0, -1.6};
    s.shoulder = {23, -14};
    s.far_shoulder = {26, -14};
    s.forepaw = {22, -1.6};
    s.far_forepaw = {25.5, -1.6};
    s.eyes = FipEyes::closed;
    return s;
}

// The Fip takes six bites, the last two with its mouth wide open.
Stance eat(double progress) {
    Stance s = at_bowl(1);
    const double bite = std::sin(6 * PI * progress) * std::sin(6 * PI * progress);
    s.head = {43, -30 - 1.5 * bite, 24 - 4 * bite};
    s.mouth = bite * (progress > 4 / 6. ? 1 : 0.55);
    s.tail_curve = tail_shape(FipTail::low);
    return s;
}

// Returns how far the tongue of a drinking Fip is out, 0 to 1. The Fip laps four times in the course of the pose.
double lap_at(double progress) { return std::max(0.0, wave(4 * progress, -0.25)); }

Stance drink(double progress) {
    Stance s = at_bowl(1);
    const double lap = lap_at(progress);
    s.head = {43, -30 + lap, 22 + 2 * lap};
    s.mouth = 0.25;
    s.tongue = lap > 0.4;
    return s;
}

// The Fip drinks from something high, such as a fountain.
Stance drink_up(double progress) {
    Stance s = at_bowl(0);
    const double lap = lap_at(progress);
    s.head = {40 + lap, -37, 4 + 2 * lap};
    s.mouth = 0.25;
    s.tongue = lap > 0.4;
    return s;
}

// ================================================================ from the front

Stance front_stand(double) {
    return {.rump = {-6.9, -19, 0, 0.625, 0.95}, .chest = {6.9, -19, 0, 0.625, 0.95}, .head = {-0.5, -35},
            .tail = {3, -18}, .thigh = {-7, -15, 0, 0.5, 0.6}, .far_thigh = {7, -15, 0, 0.5, 0.6},
            .hip = {-10, -13}, .far_hip = {10, -13}, .shoulder = {-4.8, -15}, .far_shoulder = {4.8, -15},
            .hind_paw = {-10, -2.6}, .far_hind_paw = {10, -2.6}, .forepaw = {-4.8, -1.6}, .far_forepaw = {4.8, -1.6},
            .tail_curve = {0, 0, 8, -4, 14, -16, 9, -26}};
}

Stance front_sit(double) {
    return {.rump = {0, -7.7, -90, 0.875, 1.05}, .chest = {0, -27, -90, 0.875, 0.76}, .head = {-0.5, -38},
            .tail = {4, -5}, .thigh = {-10.5, -6.8, 0, 0.88, 0.8}, .far_thigh = {10.5, -6.8, 0, 0.88, 0.8},
            .hip = {-9, -5}, .far_hip = {9, -5}, .shoulder = {-4.4, -19}, .far_shoulder = {4.4, -19},
            .hind_paw = {-9, -2.6}, .far_hind_paw = {9, -2.6}, .forepaw = {-4.4, -1.6}, .far_forepaw = {4.4, -1.6},
            .tail_curve = {0, 0, 11, 3, 19, -4, 16, -19}};
}

Stance front_knead(double progress) {
    Stance s = front_sit(progress);
    s.forepaw.y -= 4 * std::max(0.0, wave(progress));
    s.far_forepaw.y -= 4 * std::max(0.0, -wave(progress));
    s.happy = true;
    return s;
}

Stance front_lie(double) {
    return {.rump = {-8.6, -10.5, 0, 0.785, 0.84}, .chest = {8.6, -10.5, 0, 0.785, 0.84}, .head = {-0.5, -23},
            .tail = {8, -4}, .thigh = {-8, -8, 0, 0.6, 0.6}, .far_thigh = {8, -8, 0, 0.6, 0.6},
            .hip = {-7, -6}, .far_hip = {7, -6}, .shoulder = {-5.5, -7}, .far_shoulder = {5.5, -7},
            .hind_paw = {-7, -4}, .far_hind_paw = {7, -4}, .forepaw = {-5.5, -2.4}, .far_forepaw = {5.5, -2.4},
            .tail_curve = {0, 0, 10, 2, 18, 2, 25, 0}};
}

Stance front_loaf(double progress) {
    Stance s = front_lie(progress);
    s.forepaw.x = s.shoulder.x = -4.5;
    s.far_forepaw.x = s.far_shoulder.x = 4.5;
    s.tail = {-13, -4};
    s.tail_curve = {0, 0, 2, 6.5, 13, 6.6, 23, 5};
    s.tail_wrapped = true;
    s.eyes = dozing_eyes(progress);
    return s;
}

Stance front_crouch(double progress) {
    Stance s = front_lie(progress);
    s.rump.y = s.chest.y = -9.5;
    s.head.y = -20;
    s.thigh = {-8, -21, 0, 0.7, 0.6};
    s.far_thigh = {8, -21, 0, 0.7, 0.6};
    s.forepaw.x = s.shoulder.x = -7;
    s.far_forepaw.x = s.far_shoulder.x = 7;
    s.ears = FipEars::forward;
    s.eyes = FipEyes::focus;
    return s;
}

// The Fip peeks over an edge at y 0, which hides everything but its head. FipFigure::draw_paws draws the paws that hold
// the edge.
Stance peek(double) {
    constexpr double HIDDEN_DEPTH = 30;
    Stance s = front_sit(0);
    for (BonePose* bone : {&s.rump, &s.chest, &s.tail, &s.thigh, &s.far_thigh, &s.hip, &s.far_hip, &s.hind_paw,
                           &s.far_hind_paw, &s.shoulder, &s.far_shoulder, &s.forepaw, &s.far_forepaw})
        bone->y += HIDDEN_DEPTH;
    s.head = {-0.5, -10.5};
    s.ears = FipEars::forward;
    return s;
}

// The Fip closes its eyes slowly and opens them again, which is how it shows affection.
Stance blink(double progress) {
    Stance s = front_sit(progress);
    const bool is_open = progress < 0.15 || progress > 0.85, is_closed = progress >= 0.32 && progress <= 0.68;
    if (is_closed) s.eyes = FipEyes::closed;
    else if (!is_open) s.eyes = FipEyes::half_closed;
    s.head.angle = 4 * std::sin(PI * progress);
    return s;
}

// The Fip moves its head toward the viewer, as if it bumped it against the screen.
Stance bump(double progress) {
    Stance s = front_sit(progress);
    const double closeness = std::sin(PI * progress) * (0.8 + 0.2 * wave(2 * progress, 0.25));
    s.head = {-0.5, -38 + 5 * closeness, 6 * wave(progress), 1 + 0.16 * closeness, 1 + 0.16 * closeness};
    s.chest.scale_y += 0.04 * closeness;
    s.eyes = closeness > 0.35 ? FipEyes::closed : FipEyes::open;
    return s;
}

constexpr FipMotion MOTIONS[] = {
    /* walk */ {.from_side = nullptr, .from_front = front_stand},
    /* sit */ {.from_side = sit, .from_front = front_sit, .shadow_half_width = 19, .is_seated = true, .breathes = true, .may_tilt_head = true},
    /* swat */ {.from_side = swat, .from_front = front_stand, .length = 0.55, .paw_over_head = true},
    /* air */ {.from_side = air, .from_front = front_stand, .shadow_half_width = 0},
    /* box */ {.from_side = sit, .from_front = front_sit, .shadow_half_width = 0, .is_seated = true, .breathes = true, .may_tilt_head = true},
    /* knead */ {.from_side = knead, .from_front = front_knead, .length = 0.9, .shadow_half_width = 19, .is_seated = true, .breathes = true, .may_tilt_head = true},
    /* skulk */ {.from_side = nullptr, .from_front = front_stand},
    /* crouch */ {.from_side = crouch, .from_front = front_crouch, .shadow_half_width = 27},
    /* pounce */ {.from_side = pounce, .from_front = front_crouch, .length = 0.42, .loops = false, .shadow_half_width = 0},
    /* rear */ {.from_side = rear, .from_front = front_sit, .shadow_half_width = 15, .paw_over_head = true},
    /* climb */ {.from_side = climb, .from_front = front_stand, .length = 0.8, .shadow_half_width = 0, .paw_over_head = true},
    /* peek */ {.from_side = peek, .from_front = peek, .shadow_half_width = 0, .faces_viewer = true},
    /* loaf */ {.from_side = loaf, .from_front = front_loaf, .length = 6, .shadow_half_width = 27, .breathes = true},
    /* stretch */ {.from_side = stretch, .from_front = front_crouch, .length = 0.8, .loops = false, .shadow_half_width = 27},
    /* groom */ {.from_side = groom, .from_front = front_sit, .length = 2.4, .shadow_half_width = 19, .is_seated = true, .breathes = true, .paw_over_head = true},
    /* chatter */ {.from_side = chatter, .from_front = front_sit, .length = 1.2, .shadow_half_width = 19, .is_seated = true, .breathes = true},
    /* roll */ {.from_side = roll, .from_front = front_lie, .length = 1.6, .shadow_half_width = 27, .belly_up = true},
    /* lie */ {.from_side = lie, .from_front = front_lie, .shadow_half_width = 27, .breathes = true},
    /* perch */ {.from_side = perch, .from_front = front_sit, .shadow_half_width = 15, .is_seated = true, .breathes = true, .may_tilt_head = true, .tail = FipTail::hang},
    /* front */ {.from_side = sit, .from_front = front_sit, .shadow_half_width = 17, .is_seated = true, .breathes = true, .faces_viewer = true},
    /* stand */ {.from_side = stand, .from_front = front_stand},
    /* curl */ {.from_side = curl, .from_front = front_loaf, .shadow_half_width = 27, .breathes = true},
    /* eat */ {.from_side = eat, .from_front = front_crouch, .length = 2},
    /* drink */ {.from_side = drink, .from_front = front_crouch, .length = 1.3},
    /* drink_up */ {.from_side = drink_up, .from_front = front_stand, .length = 1.3},
    /* leap */ {.from_side = leap, .from_front = front_stand, .shadow_half_width = 0},
    /* tuck */ {.from_side = tuck, .from_front = front_stand, .shadow_half_width = 0},
    /* hop */ {.from_side = hop, .from_front = front_stand, .shadow_half_width = 0},
    /* blink */ {.from_side = sit, .from_front = blink, .length = 1.3, .loops = false, .shadow_half_width = 17, .is_seated = true, .breathes = true, .faces_viewer = true},
    /* bump */ {.from_side = sit, .from_front = bump, .length = 1.1, .loops = false, .shadow_half_width = 17, .is_seated = true, .breathes = true, .faces_viewer = true},
    /* scratch */ {.from_side = scratch, .from_front = front_sit, .shadow_half_width = 15, .paw_over_head = true},
};
static_assert(std::size(MOTIONS) == size_t(FipPose::count), "every FipPose needs a row in MOTIONS");

}  // namespace

const FipMotion& motion_of(FipPose pose) { return MOTIONS[std::min(size_t(pose), std::size(MOTIONS) - 1)]; }

// ================================================================ walking

Step step_at(double progress, const Footfall& footfall, double height) {
    const auto [reach, floor_share] = footfall;
    progress -= std::floor(progress);
    const bool is_on_floor = progress < floor_share;
    if (is_on_floor) return {.x = reach * (0.5 - progress / floor_share)};
    const double swing = (progress - floor_share) / (1 - floor_share);  // 0 to 1 while the paw is in the air
    return {.x = reach * (smoothstep(swing) - 0.5), .lift = height * std::sin(PI * swing),
            .angle = 25 * wave(swing) * (1 - swing)};
}

static void lower_body_to_skulk(Stance& s) {
    s.rump = {-11, -13.5, 4};
    s.chest = {11, -12.5, 2};
    s.head = {21, -20};
    s.tail = {-18, -15};
    s.thigh = {-11.7, -12};
    s.far_thigh = {-10, -12};
    s.hip.y = s.far_hip.y = -10;
    s.shoulder.y = s.far_shoulder.y = -11;
    s.tail_curve = tail_shape(FipTail::low);
    s.ears = FipEars::flat;
    s.eyes = FipEyes::focus;
}

Stance walking(double progress, const Footfall& footfall, const WalkStyle& style) {
    Stance s;
    if (style.skulks) lower_body_to_skulk(s);

    // When the Fip walks up or down the screen, its paws move less to the left and right, and more up and down.
    const double direction_y = style.direction_y;
    const double direction_x = std::sqrt(std::max(0.0, 1 - direction_y * direction_y));
    const double lift_height = style.skulks ? 3 : 4.5;
    const auto move_leg = [&](BonePose& paw, BonePose& joint, double phase) {
        const Step step = step_at(progress + phase, footfall, lift_height);
        paw.x += direction_x * step.x;
        paw.y += 0.35 * direction_y * step.x - step.lift;
        paw.angle = direction_x * step.angle;
        joint.x += 0.2 * direction_x * step.x;
    };
    // Diagonally opposite legs swing almost together. The hind leg follows the foreleg a little later.
    move_leg(s.forepaw, s.shoulder, 0);
    move_leg(s.far_hind_paw, s.far_hip, 0.97);
    move_leg(s.far_forepaw, s.far_shoulder, 0.5);
    move_leg(s.hind_paw, s.hip, 0.47);

    // The body bounces and rocks twice in a stride, once for each pair of legs.
    const double bounce = style.skulks ? 0.4 : 1.2, beat = 2 * (progress - footfall.floor_share / 2);
    s.rump.y += bounce * wave(beat, -0.2);
    s.chest.y += bounce * wave(beat, -0.25);
    s.rump.angle += 2 * wave(beat);
    s.chest.angle -= 2 * wave(beat);
    s.head.y += 0.6 * bounce * wave(beat, -0.1);
    return s;
}

Stance galloping(double progress, const Footfall& footfall) {
    Stance s;
    const auto move_leg = [&](BonePose& paw, BonePose& joint, double phase) {
        const Step step = step_at(progress + phase, footfall, 6);
        paw.x += step.x;
        paw.y -= step.lift;
        paw.angle = step.angle;
        joint.x += 0.25 * step.x;
    };
    move_leg(s.forepaw, s.shoulder, 0);
    move_leg(s.far_forepaw, s.far_shoulder, 0.94);
    move_leg(s.hind_paw, s.hip, 0.5);
    move_leg(s.far_hind_paw, s.far_hip, 0.44);

    // How far the back is bent, from −1 (stretched) to 1 (bent). It is bent most when the forelegs have pushed off and
    // the hind legs come forward, and stretched most half a stride later.
    const double bend = std::cos(TAU * (progress - footfall.floor_share - 0.08));
    const double beat = progress - footfall.floor_share / 2;
    s.rump = {-11 + 2 * bend, -17 - 1.5 * wave(beat, 0.25), 9 * bend};
    s.chest = {11 - 1.5 * bend, -17 + 1.8 * wave(beat, 0.25), -9 * bend};
    s.head = {19 - bend, -27 + 1.2 * wave(beat, 0.2), 3 * bend};
    // Thighs, hips and tail move with the rump.
    const Vec2 rump_offset = s.rump.at() - Stance().rump.at();
    for (BonePose* bone : {&s.thigh, &s.far_thigh, &s.hip, &s.far_hip, &s.tail}) {
        bone->x += rump_offset.x;
        bone->y += rump_offset.y;
    }
    s.tail_curve = tail_shape(FipTail::stream);
    return s;
}

}  // namespace tuft
