#include "figures/rig/human_moves.h"

#include <algorithm>

namespace tuft::human {
namespace {

constexpr double DEGREE = PI / 180;
constexpr double UPPER = 19, FORE = 16;  // lengths of the arm
constexpr double WALK_PERIOD = TAU / STRIDE_RATE;

constexpr BonePose at(double x, double y, double degrees = 0, double sx = 1, double sy = 1) { return {x, y, degrees * DEGREE, sx, sy}; }

// ---- what it is put together from

constexpr PlacedPart FRONT_ARMS[] = {{Part::upper_arm, SHOULDER_L}, {Part::forearm, ELBOW_L}, {Part::upper_arm, SHOULDER_R}, {Part::forearm, ELBOW_R}};
constexpr PlacedPart HANDS[] = {{Part::hand, HAND_L}, {Part::hand, HAND_R}};
constexpr PlacedPart SEATED_LEGS[] = {{Part::seated_thigh, LEG_L}, {Part::seated_thigh, LEG_R}, {Part::seated_shin, KNEE_L}, {Part::seated_shin, KNEE_R},
                                  {Part::shoe, FOOT_L, -1, -1}, {Part::shoe, FOOT_R, 1, -1, true}};
constexpr PlacedPart LEGS[] = {{Part::shin, KNEE_L}, {Part::thigh, LEG_L}, {Part::shin, KNEE_R}, {Part::thigh, LEG_R},
                           {Part::shoe, FOOT_L, -1, 1}, {Part::shoe, FOOT_R, 1, 1, true}};
constexpr PlacedPart CHAIR_ARMS[] = {{Part::chair_arm, FLOOR, -51, 0}, {Part::chair_arm, FLOOR, 51, 0}};
constexpr PlacedPart BODY[] = {{Part::torso_front, CHEST}, {Part::neck, NECK}};
// Both hands hold something before the chest.
constexpr PlacedPart HOLDING[] = {{Part::forearm, ELBOW_L}, {Part::upper_arm, SHOULDER_L}, {Part::hand, HAND_L},
                              {Part::forearm, ELBOW_R}, {Part::upper_arm, SHOULDER_R}, {Part::hand, HAND_R}};
constexpr PlacedPart SIDE[] = {
    {Part::shadow, FLOOR, 0, 0, false, false, 0.6},
    {Part::upper_arm, SHOULDER_R, 0, 0, false, true}, {Part::forearm, ELBOW_R, 0, 0, false, true}, {Part::hand, HAND_R, 0, 0, false, true},
    {Part::back_hair_side, HEAD},
    {Part::shin, KNEE_R, 0, 0, false, true}, {Part::thigh, LEG_R, 0, 0, false, true}, {Part::shoe_side, FOOT_R, 0, 0, false, true},
    {Part::shin, KNEE_L}, {Part::thigh, LEG_L}, {Part::shoe_side, FOOT_L},
    {Part::torso_side, CHEST}, {Part::neck, NECK, 1, 0}, {Part::head_side, HEAD},
    {Part::forearm, ELBOW_L}, {Part::upper_arm, SHOULDER_L}, {Part::hand, HAND_L}};

using Parts = std::vector<PlacedPart>;

Parts join(std::initializer_list<std::span<const PlacedPart>> groups) {
    Parts all;
    for (const auto& group : groups) all.insert(all.end(), group.begin(), group.end());
    return all;
}

constexpr PlacedPart CHAIR[] = {{Part::chair}}, SHADOW[] = {{Part::shadow, FLOOR, 0, 0, false, false, 0.87}}, BACK_HAIR[] = {{Part::back_hair, HEAD}};
constexpr PlacedPart FACE[] = {{Part::head, HEAD}}, BEHIND[] = {{Part::torso_back, CHEST}, {Part::neck, NECK}, {Part::head_behind, HEAD}};
constexpr PlacedPart PHONE[] = {{Part::phone, CHEST, 0, -24.5}}, BOOK[] = {{Part::book, CHEST, 0, -24}}, WAND_STICK[] = {{Part::wand, HAND_L}};
constexpr PlacedPart ARMFUL[] = {{Part::armful, CHEST, 0, -22}}, ARMFUL_ASIDE[] = {{Part::armful, CHEST, 21, -24, false, false, 0.8}};
constexpr PlacedPart PILLOW[] = {{Part::pillow, FLOOR, 0, -74}}, DUVET[] = {{Part::duvet, HIPS}};

// ---- how it moves

// The bones of one side: −1 is the left one.
struct Limbs {
    BoneId shoulder, elbow, hand, leg, knee, foot;
};
constexpr Limbs LIMBS[] = {{SHOULDER_L, ELBOW_L, HAND_L, LEG_L, KNEE_L, FOOT_L}, {SHOULDER_R, ELBOW_R, HAND_R, LEG_R, KNEE_R, FOOT_R}};
constexpr const Limbs& limbs(int side) { return LIMBS[side > 0]; }

// Straight down from these shoulders.
void hang_arms(BodyPose& pose, const BonePose& left, const BonePose& right) {
    pose[SHOULDER_L] = left, pose[SHOULDER_R] = right;
    pose[ELBOW_L] = pose[ELBOW_R] = at(0, UPPER);
    pose[HAND_L] = pose[HAND_R] = at(0, FORE);
}

void sit_down(BodyPose& pose) {
    for (const int side : {-1, 1}) {
        const Limbs& its = limbs(side);
        pose[its.leg] = at(14 * side, -4);
        pose[its.knee] = at(0, 12);
        pose[its.foot] = at(0, 21);
    }
}

BodyPose seated(double t) {
    BodyPose pose = rest_pose(SKELETON);
    sit_down(pose);
    pose[CHEST] = at(0, 0, 0, 1, 1 + 0.012 * (0.5 - 0.5 * std::cos(2 * t)));
    return pose;
}

BodyPose holding(double t) {
    BodyPose pose = seated(t);
    point_arm_at(pose, -1, {-21, -50}, {-12, -26});
    point_arm_at(pose, 1, {21, -50}, {12, -26});
    pose[HAND_L] = pose[HAND_R] = at(0, 16);
    return pose;
}

BodyPose waving(double t) {
    BodyPose pose = seated(t);
    const double w = std::sin(TAU * t / 1.2);
    point_arm_at(pose, -1, {-22, -48}, {-36 + 2.5 * w, -31 - 2 * std::abs(w)});
    pose[HAND_L] = {0, 16, -(pose[SHOULDER_L].angle + pose[ELBOW_L].angle) + 8 * w * DEGREE};  // the wand points up
    return pose;
}

BodyPose standing(double t) {
    BodyPose pose = rest_pose(SKELETON);
    pose[HIPS].y = 0.6 * std::sin(2 * t);
    return pose;
}

BodyPose walking(double t) {
    BodyPose pose = rest_pose(SKELETON);
    const double p = STRIDE_RATE * t;
    pose[HIPS].y = -3 * std::abs(std::sin(p));
    for (const int side : {-1, 1}) {
        const double s = side < 0 ? std::sin(p) : -std::sin(p), lift = 7 * std::max(0.0, s), dx = 3 * s, length = std::hypot(dx, 28 - lift);
        const Limbs& its = limbs(side);
        pose[its.leg] = {9.0 * side, -2, -std::asin(dx / length), 1, length / 28};
        pose[its.shoulder] = at(22 * side, -48, -24 * side - 5 * side * s);
    }
    return pose;
}

BodyPose standing_aside(double t) {
    BodyPose pose = standing(t);
    pose[NECK] = at(1, -59);
    for (const int side : {-1, 1}) {
        const Limbs& its = limbs(side);
        pose[its.leg] = at(-3 * side, -2);
        pose[its.shoulder] = at(2, -47);
        pose[its.elbow] = at(0, UPPER, -14);
        pose[its.hand] = at(0, FORE);
    }
    return pose;
}

BodyPose walking_aside(double t) {
    BodyPose pose = standing_aside(0);
    const double p = STRIDE_RATE * t;
    pose[HIPS].y = -3 * std::abs(std::sin(p));
    for (const int side : {-1, 1}) {
        const Limbs& its = limbs(side);
        const double q = side < 0 ? p : p + PI, bent = std::max(0.0, std::cos(q));
        pose[its.leg] = at(-side, -2, -26 * std::sin(q));
        pose[its.knee] = at(0, 14, 38 * bent);
        pose[its.foot] = at(0, 14, -20 * bent);
        pose[its.shoulder].angle = 24 * std::sin(q) * DEGREE;
    }
    return pose;
}

BodyPose stirring(double t) {
    BodyPose pose = standing(t);
    point_arm_at(pose, 1, {22, -48}, {29 + 4 * std::cos(6 * t), -26 + 3 * std::sin(6 * t)});
    pose[HAND_R] = at(0, FORE);
    return pose;
}

BodyPose bending(double t) {
    BodyPose pose = rest_pose(SKELETON);
    const double b = std::sin(PI * std::clamp(t / BEND_SECONDS, 0.0, 1.0));
    pose[HIPS] = at(0, 7 * b, 0, 1, 1 - 0.1 * b);
    pose[HEAD].y += 3 * b;
    for (const int side : {-1, 1}) {
        const Limbs& its = limbs(side);
        pose[its.leg] = at(9 * side, -2, -26 * side * b, 1, 1 - 0.2 * b);
        pose[its.knee] = at(0, 14, 44 * side * b);
        pose[its.foot] = at(0, 14, -18 * side * b);
        pose[its.shoulder] = at(22 * side, -48, -24 * side + 16 * side * b);
        pose[its.elbow] = at(0, UPPER, 46 * side - 40 * side * b);
    }
    return pose;
}

BodyPose sleeping(double t) {
    BodyPose pose = rest_pose(SKELETON);
    const double r = 0.5 - 0.5 * std::cos(TAU * t / 3.6);
    pose[HIPS] = at(0, -16, 0, 1, 1 + 0.025 * r);
    pose[CHEST] = pose[NECK] = at(0, 0);
    pose[HEAD] = at(0, -20 - 0.5 * r, -8);
    hang_arms(pose, at(-16, -29), at(17, -27));
    return pose;
}

BodyPose bathing(double t) {
    BodyPose pose = rest_pose(SKELETON);
    pose[HIPS].y = 1.2 * std::sin(TAU * t / 3);
    hang_arms(pose, at(-34, -82), at(34, -82));
    return pose;
}

BodyPose hoovering(double t) {
    BodyPose pose = standing(t);
    const double w = std::cos(HOOVER_RATE * t);
    point_arm_at(pose, 1, {22, -48}, {30 + 6 * w, -22 + 2 * w});
    pose[HAND_R] = at(0, FORE);
    return pose;
}

BodyPose typing(double t) {
    BodyPose pose = rest_pose(SKELETON);
    const double k = std::sin(TAU * t / 0.5);
    pose[HIPS].y = 4;
    pose[SHOULDER_L] = at(-22, -48, 14 + 3 * k), pose[SHOULDER_R] = at(22, -48, -14 + 3 * k);
    pose[ELBOW_L] = at(0, UPPER, -30), pose[ELBOW_R] = at(0, UPPER, 30);
    pose[HEAD].y += 0.4 * std::abs(k);
    return pose;
}

// The same with something on its arm.
template <BodyPose (*MOVE)(double)>
BodyPose carrying(double t) {
    BodyPose pose = MOVE(t);
    constexpr bool ASIDE = MOVE == walking_aside;
    if (ASIDE) point_arm_at(pose, -1, {2, -47}, {13, -14});
    else point_arm_at(pose, 1, {22, -48}, {27, -12});
    pose[ASIDE ? HAND_L : HAND_R] = at(0, FORE);
    return pose;
}

template <BodyPose (*MOVE)(double)>
BodyPose hugging(double t) {
    BodyPose pose = MOVE(t);
    constexpr bool ASIDE = MOVE == walking_aside;
    for (const int side : {-1, 1}) {
        if (ASIDE) point_arm_at(pose, side, {2, -47}, {26, -14});
        else point_arm_at(pose, side, {22.0 * side, -48}, {21.0 * side, -16});
        pose[limbs(side).hand] = at(0, FORE);
    }
    return pose;
}

struct Movement {
    Parts parts;
    AnimationClip clip;
};
const Movement& row_of(HumanPose pose) {
    static const Parts SITS = join({SEATED_LEGS, BACK_HAIR}), STANDS = join({SHADOW, LEGS, BACK_HAIR, FRONT_ARMS, BODY, HANDS, FACE});
    static const Parts AWAY = join({SHADOW, LEGS, FRONT_ARMS, HANDS, BEHIND}), ASIDE = join({SIDE}), LIES = join({BACK_HAIR, FACE, DUVET, HANDS});
    static const Parts HUGS = join({SHADOW, LEGS, BACK_HAIR, FRONT_ARMS, BODY, ARMFUL, HANDS, FACE});
    static const size_t NEAR_ARM = std::size(SIDE) - 3;  // it lies around the armful
    static const Parts HUGS_ASIDE = join({std::span(SIDE).first(NEAR_ARM), ARMFUL_ASIDE, std::span(SIDE).subspan(NEAR_ARM)});
    static const Movement ROWS[] = {
        /* sit */ {join({CHAIR, SITS, FRONT_ARMS, BODY, CHAIR_ARMS, HANDS, FACE}), {PI, true, seated}},
        /* sit_busy */ {join({CHAIR, SITS, BODY, PHONE, HOLDING, CHAIR_ARMS, FACE}), {PI, true, holding}},
        /* sit_wand */ {join({CHAIR, SITS, FRONT_ARMS, BODY, CHAIR_ARMS, WAND_STICK, HANDS, FACE}), {1.2, true, waving}},
        /* stand */ {STANDS, {PI, true, standing}},
        /* walk */ {STANDS, {WALK_PERIOD, true, walking}},
        /* walk_back */ {AWAY, {WALK_PERIOD, true, walking}},
        /* walk_side */ {ASIDE, {WALK_PERIOD, true, walking_aside}},
        /* bend */ {STANDS, {BEND_SECONDS, false, bending}},
        /* sleep */ {join({PILLOW, LIES}), {3.6, true, sleeping}},
        /* desk */ {join({FRONT_ARMS, BEHIND}), {0.5, true, typing}},
        /* sofa */ {join({SITS, FRONT_ARMS, BODY, HANDS, FACE}), {PI, true, seated}},
        /* sofa_read */ {join({SITS, BODY, BOOK, HOLDING, FACE}), {PI, true, holding}},
        /* sofa_lie */ {LIES, {3.6, true, sleeping}},
        /* bath */ {join({BACK_HAIR, FACE, HANDS}), {3, true, bathing}},
        /* hoover */ {STANDS, {TAU / HOOVER_RATE, true, hoovering}},
        /* stand_carry */ {STANDS, {PI, true, carrying<standing>}},
        /* walk_carry */ {STANDS, {WALK_PERIOD, true, carrying<walking>}},
        /* walk_back_carry */ {AWAY, {WALK_PERIOD, true, carrying<walking>}},
        /* walk_side_carry */ {ASIDE, {WALK_PERIOD, true, carrying<walking_aside>}},
        /* stand_back */ {AWAY, {PI, true, standing}},
        /* stir */ {AWAY, {PI, true, stirring}},
        /* bust */ {join({BACK_HAIR, FRONT_ARMS, BODY, HANDS, FACE}), {PI, true, standing}},
        /* stand_hold */ {HUGS, {PI, true, hugging<standing>}},
        /* walk_hold */ {HUGS, {WALK_PERIOD, true, hugging<walking>}},
        /* walk_side_hold */ {HUGS_ASIDE, {WALK_PERIOD, true, hugging<walking_aside>}},
        /* stand_side */ {ASIDE, {PI, true, standing_aside}},
    };
    static_assert(std::size(ROWS) == size_t(HumanPose::count), "each of them has its parts and its motion");
    return ROWS[size_t(pose)];
}

}  // namespace

const std::array<Bone, BONE_COUNT> SKELETON = {{
    {"Base", -1, at(0, -32)},
    {"Hips", BASE}, {"Chest", HIPS}, {"Neck", CHEST, at(0, -59)}, {"Head", NECK, at(0, -15)},
    {"ShoulderL", CHEST, at(-22, -48, 24)}, {"ElbowL", SHOULDER_L, at(0, UPPER, -46)}, {"HandL", ELBOW_L, at(0, FORE, 22)},
    {"ShoulderR", CHEST, at(22, -48, -24)}, {"ElbowR", SHOULDER_R, at(0, UPPER, 46)}, {"HandR", ELBOW_R, at(0, FORE, -22)},
    {"LegL", BASE, at(-9, -2)}, {"KneeL", LEG_L, at(0, 14)}, {"FootL", KNEE_L, at(0, 14)},
    {"LegR", BASE, at(9, -2)}, {"KneeR", LEG_R, at(0, 14)}, {"FootR", KNEE_R, at(0, 14)},
}};

std::span<const PlacedPart> parts_of(HumanPose pose) { return row_of(pose).parts; }
const AnimationClip& clip_of(HumanPose pose) { return row_of(pose).clip; }

void point_arm_at(BodyPose& pose, int side, Vec2 shoulder, Vec2 target) {
    const ArmAngles arm = arm_angles(shoulder, target, side);
    const Limbs& its = limbs(side);
    pose[its.shoulder] = {shoulder.x, shoulder.y, arm.shoulder};
    pose[its.elbow] = {0, UPPER, arm.elbow};
}

ArmAngles arm_angles(Vec2 shoulder, Vec2 target, int side) {
    const Vec2 way = target - shoulder;
    const double length = std::clamp(way.length(), std::abs(UPPER - FORE) + 0.01, UPPER + FORE - 0.01);
    const auto angle = [](double cosine) { return std::acos(std::clamp(cosine, -1.0, 1.0)); };
    const double a = angle((UPPER * UPPER + length * length - FORE * FORE) / (2 * UPPER * length));
    const double b = angle((UPPER * UPPER + FORE * FORE - length * length) / (2 * UPPER * FORE));
    return {std::atan2(-way.x, way.y) - side * a, side * (PI - b)};
}

}  // namespace tuft::human
