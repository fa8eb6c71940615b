#include "figures/rig/fip_poses.h"

#include "figures/rig/tail.h"

namespace tuft {

const std::array<Bone, FIP_BONE_COUNT> FIP_SKELETON = {{
    {"hips", -1, {}, false}, {"chest", RUMP, {}, false}, {"head", CHEST}, {"tail", RUMP}, {"thigh", RUMP}, {"far thigh", RUMP},
    {"hip", RUMP}, {"far hip", RUMP}, {"shoulder", CHEST}, {"far shoulder", CHEST},
    {"hind paw"}, {"far hind paw"}, {"forepaw"}, {"far forepaw"},
}};

BodyPose Stance::bones() const {
    BodyPose pose = {rump, chest, head, tail, thigh, far_thigh, hip, far_hip, shoulder, far_shoulder, hind_paw, far_hind_paw, forepaw, far_forepaw};
    for (BonePose& bone : pose) bone.angle *= PI / 180;
    return to_local_pose(FIP_SKELETON, pose);
}

namespace {

double wave(double u, double later = 0) { return std::sin(TAU * (u - later)); }
// From a over b to c while u goes from 0 over a half to 1.
double by_way_of(double u, double a, double b, double c) { return u < 0.5 ? lerp(a, b, smoothstep(2 * u)) : lerp(b, c, smoothstep(2 * u - 1)); }
// 0 before `from`, 1 after `to`, with a soft way between.
double passed(double u, double from, double to) { return smoothstep((u - from) / (to - from)); }
BonePose reached(const BonePose& joint, double degrees, double length) {
    const double angle = degrees * PI / 180;
    return {joint.x - std::sin(angle) * length, joint.y + std::cos(angle) * length};
}

constexpr Curve SEATED_TAIL = {0, 0, -20, 3, -20, -19, -10, -26}, WRAPPED_TAIL = {0, 0, 4, 9, 21, 9.5, 33, 5.5};

// ================================================================ from the side

Stance stand(double) { return {}; }

// ---- seated

Stance sit(double) {
    return {.rump = {-4, -10.5, -72, 0.95, 1.22}, .chest = {4, -25, -82, 0.9, 0.86}, .head = {6, -38}, .tail = {-13, -5},
            .thigh = {-6.5, -8.8, -4, 1.1, 1}, .far_thigh = {-4, -9, 0, 0.9, 0.9},
            .hip = {-4, -4}, .far_hip = {-2, -5}, .shoulder = {9.5, -19}, .far_shoulder = {3, -19},
            .hind_paw = {3, -2.2, -10}, .far_hind_paw = {2, -3.5, -10}, .forepaw = {10, -1.6}, .far_forepaw = {3.4, -1.6}, .tail_curve = SEATED_TAIL};
}

Stance knead(double u) {
    Stance s = sit(u);
    s.forepaw.y -= 5 * std::max(0.0, wave(u));
    s.far_forepaw.y -= 5 * std::max(0.0, -wave(u));
    s.chest.angle += 1.5 * wave(u);
    s.head.angle = 2 * wave(u, 0.1);
    s.head.y += 0.5 * wave(2 * u);
    s.happy = true;
    return s;
}

Stance perch(double u) {
    Stance s = sit(u);
    s.forepaw.x = s.shoulder.x = 8.5;
    s.far_forepaw.x = s.far_shoulder.x = 4.5;
    return s;
}

// Six licks at the paw, then the paw goes over ear and face.
Stance groom(double u) {
    Stance s = sit(u);
    const double wash = u > 0.55 ? std::sin((u - 0.55) / 0.45 * PI) : 0, lick = wave(6 * u) * (1 - wash);
    s.shoulder = {10, -18};
    s.forepaw = {lerp(16, 24, wash), lerp(-23.5 + 1.2 * lick, -41, wash), lerp(0, 14, wash)};
    s.head = {lerp(8, 6, wash), lerp(-35 + 0.6 * lick, -34, wash), lerp(18 + 4 * lick, 22, wash)};
    s.chest.angle += 4;
    s.eyes = FipEyes::closed;
    s.tongue = wash < 0.2 && lick > 0;
    return s;
}

// At a bird out of reach.
Stance chatter(double u) {
    Stance s = sit(u);
    s.head = {8, -40.5 + 0.4 * wave(10 * u), -18};
    s.chest.angle += 3;
    s.mouth = std::abs(wave(5 * u));
    s.ears = FipEars::forward;
    s.eyes = FipEyes::focus;
    return s;
}

// Up on its hind legs, which stand apart; u is how far the paw has struck.
Stance rear(double u) {
    return {.rump = {-4, -21, -82, 0.95, 1.12}, .chest = {2.5, -36.5, -84, 0.9, 0.86}, .head = {4.5, -50, -6}, .tail = {-13, -16},
            .thigh = {-6.5, -17.5, -30, 1, 0.95}, .far_thigh = {0, -18, 0, 0.9, 0.9},
            .hip = {-7.5, -14.5}, .far_hip = {1.5, -15}, .shoulder = {7.5, -32}, .far_shoulder = {5.5, -33},
            .hind_paw = {-8.5, -1.6}, .far_hind_paw = {2.5, -1.6}, .forepaw = {lerp(22.5, 29.5, u), lerp(-39, -21, u)}, .far_forepaw = {14, -31},
            .tail_curve = tail_shape(FipTail::low), .ears = FipEars::forward, .eyes = FipEyes::wide};
}

// At a post: both forepaws are up on it, and u is how far one of them is pulled down.
Stance scratch(double u) {
    Stance s = rear(0);
    s.rump.angle = -76, s.chest.x += 3, s.head = {3, -50, -4};
    s.shoulder = {11, -35}, s.far_shoulder = {10, -36};
    s.forepaw = {26, lerp(-50, -36, u), -10}, s.far_forepaw = {28, -50, -10};
    return s;
}

// ---- low

// It dozes, and looks up now and then.
FipEyes dozing(double u) { return u < 0.6 ? FipEyes::closed : FipEyes::slow; }

Stance loaf(double u) {
    return {.rump = {-10, -11.5}, .chest = {9, -11.5}, .head = {18, -23}, .tail = {-19, -6}, .thigh = {-10, -8.5, 8, 1.15, 1}, .far_thigh = {-8, -10},
            .hip = {-12, -6}, .far_hip = {-10, -6}, .shoulder = {6, -4}, .far_shoulder = {8, -4},
            .hind_paw = {-7, -3}, .far_hind_paw = {-5, -3}, .forepaw = {12, -2.4}, .far_forepaw = {14, -2.4}, .tail_curve = WRAPPED_TAIL, .tail_wrapped = true, .eyes = dozing(u)};
}

Stance lie(double) {
    return {.rump = {-11, -11, 0, 1, 0.9}, .chest = {9, -11.5, -3, 1, 0.9}, .head = {20, -25}, .tail = {-20, -6},
            .thigh = {-11, -8.5, 8, 1.15, 1}, .far_thigh = {-8, -10},
            .hip = {-12, -5}, .far_hip = {-10, -6}, .shoulder = {10, -5}, .far_shoulder = {12, -6},
            .hind_paw = {-3, -2}, .far_hind_paw = {-1, -3}, .forepaw = {25, -1.8, -20}, .far_forepaw = {28, -2.4, -20}, .tail_curve = tail_shape(FipTail::ground)};
}

Stance crouch(double) {
    return {.rump = {-11, -14.5, 8}, .chest = {10, -10.5, 4, 1, 0.9}, .head = {19, -19.5}, .tail = {-19, -12},
            .thigh = {-12, -10, 15, 1.1, 1.05}, .far_thigh = {-9, -11},
            .hip = {-12, -7}, .far_hip = {-10, -7}, .shoulder = {9, -6}, .far_shoulder = {11, -6},
            .hind_paw = {-6, -1.6}, .far_hind_paw = {-3, -1.6}, .forepaw = {20, -1.8, -20}, .far_forepaw = {23, -2, -20},
            .tail_curve = tail_shape(FipTail::lowflick), .ears = FipEars::forward, .eyes = FipEyes::focus};
}

// A ball of fur: the back round, the head on the paws, the tail around all of it.
Stance curl(double) {
    return {.rump = {-8, -12.5, -16, 0.92, 1.1}, .chest = {6, -13, 16, 0.92, 1.08}, .head = {12, -17, 13}, .tail = {-17, -7},
            .thigh = {-7.5, -9.5, 4, 1.05, 1}, .far_thigh = {-8, -10},
            .hip = {-12, -6}, .far_hip = {-10, -6}, .shoulder = {4, -4}, .far_shoulder = {6, -4},
            .hind_paw = {-3, -3}, .far_hind_paw = {-1, -3}, .forepaw = {9, -2.4}, .far_forepaw = {11, -2.4},
            .tail_curve = {0, 0, 3, 10, 24, 10.5, 36, 5}, .tail_wrapped = true, .eyes = FipEyes::closed};
}

// A bow: the forelegs slide forward, the rump stays up, and a yawn ends it.
Stance stretch(double u) {
    const double down = passed(u, 0, 0.7), yawn = passed(u, 0.6, 0.9) * (1 - passed(u, 0.95, 1));
    Stance s;
    s.rump = {-11 - 2 * down, -17 - 2 * down, 20 * down};
    s.chest = {11, -16.5 + 7 * down, 14 * down, 1 + 0.1 * down, 1 - 0.12 * down};
    s.head = {17 - down, -28 + 7 * down, -14 * yawn};
    s.thigh = {-11.7 - 2 * down, -14.5 - 2 * down}, s.hip.x -= 2 * down, s.far_hip.x -= 2 * down;
    s.shoulder = {13, -15 + 9 * down}, s.far_shoulder = {16, -15 + 9 * down};
    s.forepaw = {13 + 25 * down, -1.8, -20 * down}, s.far_forepaw = {16 + 25 * down, -2.4, -20 * down};
    s.tail_curve = tail_shape(FipTail::up);
    s.ears = down > 0.6 ? FipEars::flat : FipEars::upright;
    s.eyes = yawn > 0.1 ? FipEyes::closed : down > 0.3 ? FipEyes::slow : FipEyes::open;
    s.mouth = yawn;
    return s;
}

// On its back, paddling with all four.
Stance roll(double u) {
    const double rock = wave(u), paddle = 2.5 * wave(2 * u);
    return {.rump = {-11, -10.5, 2 * rock}, .chest = {10, -10.5, 2 * rock}, .head = {25, -13.5, 96 + 5 * rock}, .tail = {-20, -7},
            .thigh = {-12, -14, -10, 1, 0.95}, .far_thigh = {-9, -14},
            .hip = {-14, -15}, .far_hip = {-10, -15}, .shoulder = {11, -15}, .far_shoulder = {8, -15},
            .hind_paw = {-10 + paddle, -26.5}, .far_hind_paw = {-5 - paddle, -26}, .forepaw = {9 - paddle, -25.5}, .far_forepaw = {4 + paddle, -25},
            .tail_curve = tail_shape(FipTail::ground)};
}

// ---- on its way

Stance walk(double u) { return walking(u, 20, 0.4, false); }
Stance skulk(double u) { return walking(u, 20, 0.55, true); }

// It strikes at what is in front of its nose.
Stance swat(double u) {
    const double back = passed(u, 0, 0.3), hit = passed(u, 0.3, 0.45) * (1 - passed(u, 0.55, 1));
    Stance s;
    s.rump.angle = -2 * hit, s.chest.y -= 1.5 * hit, s.chest.x += 1.5 * hit;
    s.head = {14 - 2 * back + 3 * hit, -31};
    s.shoulder = {14, -13};
    s.forepaw = {lerp(22, 38, hit), lerp(-4 - 6 * back, -15, hit), 0};
    s.ears = FipEars::forward, s.eyes = FipEyes::focus;
    return s;
}

// Off the floor: the trunk around `at`, leaning; its legs hang on it.
Stance aloft(Vec2 at, double lean, double longer) {
    Stance s;
    const Transform body = Transform::translation(at.x, at.y) * Transform::rotation(lean * PI / 180);
    const auto on_body = [&](BonePose& bone, double x, double y, double angle) {
        const Vec2 p = body * Vec2{x * longer, y};
        bone = {p.x, p.y, angle, longer, 1 / std::sqrt(longer)};
    };
    on_body(s.rump, -11, 0, lean);
    on_body(s.chest, 11, 0, lean);
    on_body(s.thigh, -11.7, 1.6, lean);
    on_body(s.far_thigh, -10, 2, lean);
    s.head = {s.chest.x + 8, s.chest.y - 10.5};
    const auto joint = [&](BonePose& bone, double x, double y) {
        const Vec2 p = body * Vec2{x * longer, y};
        bone = {p.x, p.y};
    };
    joint(s.tail, -18, -1.5);
    joint(s.hip, -14, 4);
    joint(s.far_hip, -11, 4);
    joint(s.shoulder, 13, 3);
    joint(s.far_shoulder, 16, 3);
    s.tail_curve = tail_shape(FipTail::stream);
    return s;
}
void hang(Stance& s, double fore, double far_fore, double hind, double far_hind, double fore_length, double hind_length) {
    s.forepaw = reached(s.shoulder, fore, fore_length), s.far_forepaw = reached(s.far_shoulder, far_fore, fore_length);
    s.hind_paw = reached(s.hip, hind, hind_length), s.far_hind_paw = reached(s.far_hip, far_hind, hind_length);
}

Stance air(double) {
    Stance s = aloft({0, -18}, -4, 1.05);
    hang(s, -56, -48, 54, 46, 13, 12);
    s.ears = FipEars::forward;
    return s;
}

// From a nose-up start through a long flight to a nose-down landing.
Stance pounce(double u) {
    Stance s = aloft({0, by_way_of(u, -21, -25, -19)}, by_way_of(u, -26, 0, 18), by_way_of(u, 1.04, 1.16, 1));
    hang(s, by_way_of(u, -150, -92, -22), by_way_of(u, -135, -86, -12), by_way_of(u, 20, 94, -35), by_way_of(u, 28, 100, -42),
            by_way_of(u, 13, 21, 14), by_way_of(u, 15, 15, 10));
    s.ears = FipEars::forward, s.eyes = FipEyes::wide;
    return s;
}

Stance leap(double) {
    Stance s = aloft({0, -20}, -16, 1.1);
    hang(s, -80, -68, 60, 50, 15, 16);
    s.ears = FipEars::forward, s.eyes = FipEyes::focus;
    return s;
}

Stance tuck(double) {
    Stance s = aloft({0, -19}, 6, 0.96);
    hang(s, -40, -32, -14, -6, 9, 8);
    s.tail_curve = tail_shape(FipTail::up);
    s.ears = FipEars::forward, s.eyes = FipEyes::focus;
    return s;
}

// For joy, on the spot.
Stance hop(double) {
    Stance s = aloft({0, -19}, -6, 1);
    hang(s, -28, -16, 24, 14, 10, 10);
    s.tail_curve = tail_shape(FipTail::up);
    return s;
}

// Upright along a wall, reaching up in turn.
Stance climb(double u) {
    const double reach = wave(u);
    return {.rump = {-5, -16, -84, 1.1, 0.95}, .chest = {-3 + 0.6 * reach, -38, -82, 1.1, 0.9}, .head = {-5, -52, -16 + 4 * reach}, .tail = {-8, -6},
            .thigh = {-6, -15, -70}, .far_thigh = {-3, -15, -70},
            .hip = {-3, -12}, .far_hip = {-1, -14}, .shoulder = {7, -33}, .far_shoulder = {9, -32},
            .hind_paw = {7, -8 - 3 * reach, -35}, .far_hind_paw = {10, -8 + 3 * reach, -35}, .forepaw = {18.5, -51 - 5 * reach, 12}, .far_forepaw = {20, -51 + 5 * reach, 12},
            .tail_curve = tail_shape(FipTail::hang), .ears = FipEars::forward, .eyes = FipEyes::wide};
}

// ---- at the bowl: the body steps forward until the mouth is over it

Stance at_bowl(double down) {
    Stance s;
    s.rump = {0, -17, 7 * down}, s.chest = {22, -16.5 + 3 * down, 10 * down}, s.tail = {-7, -19};
    s.thigh = {-0.7, -15}, s.far_thigh = {1, -15}, s.hip = {-3, -13}, s.far_hip = {0, -13}, s.hind_paw = {-3, -1.6}, s.far_hind_paw = {0, -1.6};
    s.shoulder = {23, -14}, s.far_shoulder = {26, -14}, s.forepaw = {22, -1.6}, s.far_forepaw = {25.5, -1.6};
    s.eyes = FipEyes::closed;
    return s;
}

// Six bites.
Stance eat(double u) {
    Stance s = at_bowl(1);
    const double bite = std::sin(6 * PI * u) * std::sin(6 * PI * u);
    s.head = {43, -30 - 1.5 * bite, 24 - 4 * bite};
    s.mouth = bite * (u > 4 / 6. ? 1 : 0.55);
    s.tail_curve = tail_shape(FipTail::low);
    return s;
}

// Four laps.
Stance drink(double u) {
    Stance s = at_bowl(1);
    const double lap = std::max(0.0, wave(4 * u, -0.25));
    s.head = {43, -30 + lap, 22 + 2 * lap};
    s.mouth = 0.25, s.tongue = lap > 0.4;
    return s;
}

Stance drink_up(double u) {
    Stance s = at_bowl(0);
    const double lap = std::max(0.0, wave(4 * u, -0.25));
    s.head = {40 + lap, -37, 4 + 2 * lap};
    s.mouth = 0.25, s.tongue = lap > 0.4;
    return s;
}

// ================================================================ from the front

Stance front_stand(double) {
    return {.rump = {-6.9, -19, 0, 0.625, 0.95}, .chest = {6.9, -19, 0, 0.625, 0.95}, .head = {-0.5, -35}, .tail = {3, -18},
            .thigh = {-7, -15, 0, 0.5, 0.6}, .far_thigh = {7, -15, 0, 0.5, 0.6},
            .hip = {-10, -13}, .far_hip = {10, -13}, .shoulder = {-4.8, -15}, .far_shoulder = {4.8, -15},
            .hind_paw = {-10, -2.6}, .far_hind_paw = {10, -2.6}, .forepaw = {-4.8, -1.6}, .far_forepaw = {4.8, -1.6}, .tail_curve = {0, 0, 8, -4, 14, -16, 9, -26}};
}

Stance front_sit(double) {
    return {.rump = {0, -7.7, -90, 0.875, 1.05}, .chest = {0, -27, -90, 0.875, 0.76}, .head = {-0.5, -38}, .tail = {4, -5},
            .thigh = {-10.5, -6.8, 0, 0.88, 0.8}, .far_thigh = {10.5, -6.8, 0, 0.88, 0.8},
            .hip = {-9, -5}, .far_hip = {9, -5}, .shoulder = {-4.4, -19}, .far_shoulder = {4.4, -19},
            .hind_paw = {-9, -2.6}, .far_hind_paw = {9, -2.6}, .forepaw = {-4.4, -1.6}, .far_forepaw = {4.4, -1.6}, .tail_curve = {0, 0, 11, 3, 19, -4, 16, -19}};
}

Stance front_knead(double u) {
    Stance s = front_sit(u);
    s.forepaw.y -= 4 * std::max(0.0, wave(u)), s.far_forepaw.y -= 4 * std::max(0.0, -wave(u));
    s.happy = true;
    return s;
}

Stance front_lie(double) {
    return {.rump = {-8.6, -10.5, 0, 0.785, 0.84}, .chest = {8.6, -10.5, 0, 0.785, 0.84}, .head = {-0.5, -23}, .tail = {8, -4},
            .thigh = {-8, -8, 0, 0.6, 0.6}, .far_thigh = {8, -8, 0, 0.6, 0.6},
            .hip = {-7, -6}, .far_hip = {7, -6}, .shoulder = {-5.5, -7}, .far_shoulder = {5.5, -7},
            .hind_paw = {-7, -4}, .far_hind_paw = {7, -4}, .forepaw = {-5.5, -2.4}, .far_forepaw = {5.5, -2.4}, .tail_curve = {0, 0, 10, 2, 18, 2, 25, 0}};
}

Stance front_loaf(double u) {
    Stance s = front_lie(u);
    s.forepaw.x = s.shoulder.x = -4.5, s.far_forepaw.x = s.far_shoulder.x = 4.5;
    s.tail = {-13, -4}, s.tail_curve = {0, 0, 2, 6.5, 13, 6.6, 23, 5}, s.tail_wrapped = true;
    s.eyes = dozing(u);
    return s;
}

Stance front_crouch(double u) {
    Stance s = front_lie(u);
    s.rump.y = s.chest.y = -9.5, s.head.y = -20;
    s.thigh = {-8, -21, 0, 0.7, 0.6}, s.far_thigh = {8, -21, 0, 0.7, 0.6};
    s.forepaw.x = s.shoulder.x = -7, s.far_forepaw.x = s.far_shoulder.x = 7;
    s.ears = FipEars::forward, s.eyes = FipEyes::focus;
    return s;
}

// Only its head shows over an edge; its paws lie on that.
Stance peek(double) {
    Stance s = front_sit(0);
    for (BonePose* bone : {&s.rump, &s.chest, &s.tail, &s.thigh, &s.far_thigh, &s.hip, &s.far_hip, &s.hind_paw, &s.far_hind_paw}) bone->y += 30;
    for (BonePose* bone : {&s.shoulder, &s.far_shoulder, &s.forepaw, &s.far_forepaw}) bone->y += 30;
    s.head = {-0.5, -10.5};
    s.ears = FipEars::forward;
    return s;
}

// A slow one: that is how it says it likes you.
Stance blink(double u) {
    Stance s = front_sit(u);
    s.eyes = u < 0.15 || u > 0.85 ? FipEyes::open : u < 0.32 || u > 0.68 ? FipEyes::slow : FipEyes::closed;
    s.head.angle = 4 * std::sin(PI * u);
    return s;
}

// It butts its head at us.
Stance bump(double u) {
    Stance s = front_sit(u);
    const double near = std::sin(PI * u) * (0.8 + 0.2 * wave(2 * u, 0.25));
    s.head = {-0.5, -38 + 5 * near, 6 * wave(u), 1 + 0.16 * near, 1 + 0.16 * near};
    s.chest.scale_y += 0.04 * near;
    s.eyes = near > 0.35 ? FipEyes::closed : FipEyes::open;
    return s;
}

constexpr FipMotion MOTIONS[] = {
    {.from_side = walk, .from_front = front_stand, .length = 0.63},  // walk
    {.from_side = sit, .from_front = front_sit, .length = 1, .shadow_half_width = 19, .is_seated = true, .breathes = true, .holds_head_up = true},  // sit
    {.from_side = swat, .from_front = front_stand, .length = 0.55, .paw_over_head = true},  // swat
    {.from_side = air, .from_front = front_stand, .length = 1, .shadow_half_width = 0},  // air
    {.from_side = sit, .from_front = front_sit, .length = 1, .shadow_half_width = 0, .is_seated = true, .breathes = true, .holds_head_up = true},  // box
    {.from_side = knead, .from_front = front_knead, .length = 0.9, .shadow_half_width = 19, .is_seated = true, .breathes = true, .holds_head_up = true},  // knead
    {.from_side = skulk, .from_front = front_stand, .length = 0.9},  // skulk
    {.from_side = crouch, .from_front = front_crouch, .length = 1, .shadow_half_width = 27},  // crouch
    {.from_side = pounce, .from_front = front_crouch, .length = 0.42, .loops = false, .shadow_half_width = 0},  // pounce
    {.from_side = rear, .from_front = front_sit, .length = 1, .shadow_half_width = 15, .paw_over_head = true},  // rear
    {.from_side = climb, .from_front = front_stand, .length = 0.8, .shadow_half_width = 0, .paw_over_head = true},  // climb
    {.from_side = peek, .from_front = peek, .length = 1, .shadow_half_width = 0, .faces_viewer = true},  // peek
    {.from_side = loaf, .from_front = front_loaf, .length = 6, .shadow_half_width = 27, .breathes = true},  // loaf
    {.from_side = stretch, .from_front = front_crouch, .length = 0.8, .loops = false, .shadow_half_width = 27},  // stretch
    {.from_side = groom, .from_front = front_sit, .length = 2.4, .shadow_half_width = 19, .is_seated = true, .breathes = true, .paw_over_head = true},  // groom
    {.from_side = chatter, .from_front = front_sit, .length = 1.2, .shadow_half_width = 19, .is_seated = true, .breathes = true},  // chatter
    {.from_side = roll, .from_front = front_lie, .length = 1.6, .shadow_half_width = 27, .belly_up = true},  // roll
    {.from_side = lie, .from_front = front_lie, .length = 1, .shadow_half_width = 27, .breathes = true},  // lie
    {.from_side = perch, .from_front = front_sit, .length = 1, .shadow_half_width = 15, .is_seated = true, .breathes = true, .holds_head_up = true, .tail = FipTail::hang},  // perch
    {.from_side = sit, .from_front = front_sit, .length = 1, .shadow_half_width = 17, .is_seated = true, .breathes = true, .faces_viewer = true},  // front
    {.from_side = stand, .from_front = front_stand, .length = 1},  // stand
    {.from_side = curl, .from_front = front_loaf, .length = 1, .shadow_half_width = 27, .breathes = true},  // curl
    {.from_side = eat, .from_front = front_crouch, .length = 2},  // eat
    {.from_side = drink, .from_front = front_crouch, .length = 1.3},  // drink
    {.from_side = drink_up, .from_front = front_stand, .length = 1.3},  // drink_up
    {.from_side = leap, .from_front = front_stand, .length = 1, .shadow_half_width = 0},  // leap
    {.from_side = tuck, .from_front = front_stand, .length = 1, .shadow_half_width = 0},  // tuck
    {.from_side = hop, .from_front = front_stand, .length = 1, .shadow_half_width = 0},  // hop
    {.from_side = sit, .from_front = blink, .length = 1.3, .loops = false, .shadow_half_width = 17, .is_seated = true, .breathes = true, .faces_viewer = true},  // blink
    {.from_side = sit, .from_front = bump, .length = 1.1, .loops = false, .shadow_half_width = 17, .is_seated = true, .breathes = true, .faces_viewer = true},  // bump
    {.from_side = scratch, .from_front = front_sit, .length = 1, .shadow_half_width = 15, .paw_over_head = true},  // scratch
};
static_assert(std::size(MOTIONS) == size_t(FipPose::count), "each pose has its row");

}  // namespace

const FipMotion& motion_of(FipPose pose) { return MOTIONS[std::min(size_t(pose), std::size(MOTIONS) - 1)]; }

// ---- walking ----

Step step_at(double u, double reach, double on_floor, double height) {
    u -= std::floor(u);
    if (u < on_floor) return {reach * (0.5 - u / on_floor)};
    const double v = (u - on_floor) / (1 - on_floor);
    return {reach * (smoothstep(v) - 0.5), height * std::sin(PI * v), 25 * wave(v) * (1 - v)};
}

Stance walking(double u, double reach, double on_floor, bool low, double up) {
    const double ahead = std::sqrt(std::max(0.0, 1 - up * up));
    Stance s;
    if (low) {
        s.rump = {-11, -13.5, 4}, s.chest = {11, -12.5, 2}, s.head = {21, -20}, s.tail = {-18, -15};
        s.thigh = {-11.7, -12}, s.far_thigh = {-10, -12}, s.hip.y = s.far_hip.y = -10, s.shoulder.y = s.far_shoulder.y = -11;
        s.tail_curve = tail_shape(FipTail::low), s.ears = FipEars::flat, s.eyes = FipEyes::focus;
    }
    // Legs that stand across from each other swing together, the hind one a little later.
    const auto leg = [&](BonePose& paw, BonePose& joint, double later) {
        const Step step = step_at(u + later, reach, on_floor, low ? 3 : 4.5);
        paw.x += ahead * step.x, paw.y += 0.35 * up * step.x - step.lift, paw.angle = ahead * step.angle;
        joint.x += 0.2 * ahead * step.x;
    };
    leg(s.forepaw, s.shoulder, 0);
    leg(s.far_hind_paw, s.far_hip, 0.97);
    leg(s.far_forepaw, s.far_shoulder, 0.5);
    leg(s.hind_paw, s.hip, 0.47);
    const double bounce = low ? 0.4 : 1.2, fall = u - on_floor / 2;
    s.rump.y += bounce * wave(2 * fall, -0.2), s.chest.y += bounce * wave(2 * fall, -0.25);
    s.rump.angle += 2 * wave(2 * fall), s.chest.angle -= 2 * wave(2 * fall);
    s.head.y += 0.6 * bounce * wave(2 * fall, -0.1);
    return s;
}

Stance bounding(double u, double reach, double on_floor) {
    Stance s;
    const auto leg = [&](BonePose& paw, BonePose& joint, double later) {
        const Step step = step_at(u + later, reach, on_floor, 6);
        paw.x += step.x, paw.y -= step.lift, paw.angle = step.angle;
        joint.x += 0.25 * step.x;
    };
    leg(s.forepaw, s.shoulder, 0);
    leg(s.far_forepaw, s.far_shoulder, 0.94);
    leg(s.hind_paw, s.hip, 0.5);
    leg(s.far_hind_paw, s.far_hip, 0.44);
    // Gathered when the forelegs have struck and the hind ones come forward; stretched half a stride later.
    const double gathered = std::cos(TAU * (u - on_floor - 0.08)), fall = u - on_floor / 2;
    s.rump = {-11 + 2 * gathered, -17 - 1.5 * wave(fall, 0.25), 9 * gathered}, s.chest = {11 - 1.5 * gathered, -17 + 1.8 * wave(fall, 0.25), -9 * gathered};
    for (BonePose* bone : {&s.thigh, &s.far_thigh, &s.hip, &s.far_hip, &s.tail}) bone->y += s.rump.y + 16.5, bone->x += s.rump.x + 11;
    s.head = {19 - gathered, -27 + 1.2 * wave(fall, 0.2), 3 * gathered};
    s.tail_curve = tail_shape(FipTail::stream);
    return s;
}

}  // namespace tuft
