/*
 * Turns a HumanPose into the parts to draw and the clip that moves them. The table in row_of has
 * one row per pose, and parts_of and clip_of hand out its two halves. An animation function fills
 * a local pose from the rest pose or from a simpler animation, then overwrites single bones, so
 * later assignments win. Arms that must reach a point go through point_arm_at, which computes
 * their angles with arm_angles. Apart from tables that are built once, there is no state: a pose
 * depends only on the time passed in.
 */
#include "figures/rig/human_moves.h"

#include <algorithm>

namespace tuft::human {

namespace {

constexpr double DEGREE = PI / 180;
constexpr double UPPER_ARM = 19, FOREARM = 16;  // lengths of both parts of an arm, in units
// One full turn of the phase STRIDE_RATE * t. A walking clip of this length ends where it began,
// so it loops without a jump.
constexpr double WALK_SECONDS = TAU / STRIDE_RATE;

// Takes the angle in degrees. A BonePose written directly in braces takes radians, and both forms
// occur below.
constexpr BonePose bone(double x, double y, double degrees = 0, double scale_x = 1, double scale_y = 1) {
    return {x, y, degrees * DEGREE, scale_x, scale_y};
}

// ================================================================ parts

// Groups of parts that several poses share. Each is ordered from back to front.

constexpr PlacedPart SHADOW[] = {{.part = Part::shadow, .scale = 0.87}};
constexpr PlacedPart BACK_HAIR[] = {{Part::back_hair, HEAD}};
constexpr PlacedPart FACE[] = {{Part::head, HEAD}};
// The torso is a group apart from arms and hands, because poses draw it between them: arms behind
// it, hands in front.
constexpr PlacedPart TORSO[] = {{Part::torso_front, CHEST}, {Part::neck, NECK}};
constexpr PlacedPart TORSO_AND_HEAD_BEHIND[] = {{Part::torso_back, CHEST}, {Part::neck, NECK},
                                                {Part::head_behind, HEAD}};

constexpr PlacedPart ARMS[] = {{Part::upper_arm, SHOULDER_L}, {Part::forearm, ELBOW_L},
                               {Part::upper_arm, SHOULDER_R}, {Part::forearm, ELBOW_R}};
// Kept out of ARMS so that things can be drawn between arm and hand. In sit_wand, for example, the
// wand comes before the hands, which then cover its grip.
constexpr PlacedPart HANDS[] = {{Part::hand, HAND_L}, {Part::hand, HAND_R}};
// Arms and hands that hold something in front of the chest.
constexpr PlacedPart HOLDING_ARMS[] = {{Part::forearm, ELBOW_L}, {Part::upper_arm, SHOULDER_L}, {Part::hand, HAND_L},
                                       {Part::forearm, ELBOW_R}, {Part::upper_arm, SHOULDER_R}, {Part::hand, HAND_R}};

// Each shin comes before its thigh, so the thigh covers the joint at the knee. One shoe drawing
// serves both feet: the right one is mirrored, and its x offset has the opposite sign.
constexpr PlacedPart LEGS[] = {{Part::shin, KNEE_L}, {Part::thigh, LEG_L}, {Part::shin, KNEE_R}, {Part::thigh, LEG_R},
                               {.part = Part::shoe, .bone = FOOT_L, .x = -1, .y = 1},
                               {.part = Part::shoe, .bone = FOOT_R, .x = 1, .y = 1, .mirrored = true}};
// Here the order is the reverse of LEGS: the shins come after the thighs and are drawn over them.
constexpr PlacedPart SEATED_LEGS[] = {{Part::seated_thigh, LEG_L}, {Part::seated_thigh, LEG_R},
                                      {Part::seated_shin, KNEE_L}, {Part::seated_shin, KNEE_R},
                                      {.part = Part::shoe, .bone = FOOT_L, .x = -1, .y = -1},
                                      {.part = Part::shoe, .bone = FOOT_R, .x = 1, .y = -1, .mirrored = true}};

// All parts of a human who is seen from the side. The near arm comes last.
constexpr PlacedPart SIDE_VIEW[] = {
    {.part = Part::shadow, .scale = 0.6},
    {.part = Part::upper_arm, .bone = SHOULDER_R, .is_far = true},
    {.part = Part::forearm, .bone = ELBOW_R, .is_far = true},
    {.part = Part::hand, .bone = HAND_R, .is_far = true},
    {Part::back_hair_side, HEAD},
    {.part = Part::shin, .bone = KNEE_R, .is_far = true},
    {.part = Part::thigh, .bone = LEG_R, .is_far = true},
    {.part = Part::shoe_side, .bone = FOOT_R, .is_far = true},
    {Part::shin, KNEE_L}, {Part::thigh, LEG_L}, {Part::shoe_side, FOOT_L},
    {Part::torso_side, CHEST}, {.part = Part::neck, .bone = NECK, .x = 1}, {Part::head_side, HEAD},
    {Part::forearm, ELBOW_L}, {Part::upper_arm, SHOULDER_L}, {Part::hand, HAND_L}};
// Must match the end of SIDE_VIEW: forearm, upper arm and hand. row_of splits the list at this
// point to put something behind the near arm.
constexpr size_t NEAR_ARM_PARTS = 3;  // number of parts of the near arm, which are the last ones in SIDE_VIEW

// Without a bone, a part stays at FLOOR. Chair, chair arms and pillow therefore keep still while
// the body breathes.
constexpr PlacedPart CHAIR[] = {{Part::chair}};
constexpr PlacedPart CHAIR_ARMS[] = {{.part = Part::chair_arm, .x = -51}, {.part = Part::chair_arm, .x = 51}};
constexpr PlacedPart PILLOW[] = {{.part = Part::pillow, .y = -74}};
constexpr PlacedPart DUVET[] = {{Part::duvet, HIPS}};
// Attached to the chest, not to a hand. The arms are aimed to fit: `holding` puts the hands at
// (±12, −26), on both sides of the phone at y = −24.5.
constexpr PlacedPart PHONE[] = {{.part = Part::phone, .bone = CHEST, .y = -24.5}};
constexpr PlacedPart BOOK[] = {{.part = Part::book, .bone = CHEST, .y = -24}};
constexpr PlacedPart WAND[] = {{Part::wand, HAND_L}};
constexpr PlacedPart ARMFUL[] = {{.part = Part::armful, .bone = CHEST, .y = -22}};
// Lies farther right than ARMFUL, since the figure faces right. The hugging arms point at (26,
// −14), just beyond its centre at (21, −24).
constexpr PlacedPart ARMFUL_SIDE[] = {{.part = Part::armful, .bone = CHEST, .x = 21, .y = -24, .scale = 0.8}};

using Parts = std::vector<PlacedPart>;

// Copies the groups one after another. Their order is the drawing order, so a later group covers
// an earlier one.
Parts join(std::initializer_list<std::span<const PlacedPart>> groups) {
    Parts all;
    for (const auto& group : groups) all.insert(all.end(), group.begin(), group.end());
    return all;
}

// ================================================================ animations

// Each animation is a function that returns the local pose at `t` seconds.

struct Limbs {
    // The bones of one side of the body. Poses loop over side −1 and 1 and multiply x and angles
    // by `side` to mirror them.
    BoneId shoulder, elbow, hand, leg, knee, foot;
};
constexpr Limbs LEFT_LIMBS = {SHOULDER_L, ELBOW_L, HAND_L, LEG_L, KNEE_L, FOOT_L};
constexpr Limbs RIGHT_LIMBS = {SHOULDER_R, ELBOW_R, HAND_R, LEG_R, KNEE_R, FOOT_R};
// Returns the bones of the left side (−1) or of the right side (1).
constexpr const Limbs& limbs(int side) { return side < 0 ? LEFT_LIMBS : RIGHT_LIMBS; }

// Makes both arms hang straight down from the given shoulders.
void hang_arms(BodyPose& pose, const BonePose& left_shoulder, const BonePose& right_shoulder) {
    pose[SHOULDER_L] = left_shoulder;
    pose[SHOULDER_R] = right_shoulder;
    // An angle of 0 also removes the bend of 46° that the elbows have at rest, and the next line
    // does the same for the hands' 22°. Each hand ends up 19 + 16 = 35 units below its shoulder.
    pose[ELBOW_L] = pose[ELBOW_R] = bone(0, UPPER_ARM);
    pose[HAND_L] = pose[HAND_R] = bone(0, FOREARM);
}

// ---- seated

BodyPose seated(double t) {
    BodyPose pose = rest_pose(SKELETON);
    for (const int side : {-1, 1}) {
        const Limbs& bones = limbs(side);
        // The legs hang from BASE, which is 32 units above the floor. The feet end at −32 − 4 + 12
        // + 21 = −3, three units above the floor.
        pose[bones.leg] = bone(14 * side, -4);
        pose[bones.knee] = bone(0, 12);
        pose[bones.foot] = bone(0, 21);
    }
    // Runs from 0 to 1 and back in π seconds, which is the length of the clips that use it.
    const double breath = 0.5 - 0.5 * std::cos(2 * t);
    // The neck and the shoulders inherit this stretch. At full breath, the neck is at −59 · 1.012
    // ≈ −59.7, so the head rises by 0.7 units, while the legs, which don't depend on the chest,
    // stay still.
    pose[CHEST] = bone(0, 0, 0, 1, 1 + 0.012 * breath);
    return pose;
}

// The human sits and holds a phone or a book in front of the chest.
BodyPose holding(double t) {
    // `seated` returns a whole pose, so it has to come first. The arms then replace only their own
    // bones, and the breathing goes on.
    BodyPose pose = seated(t);
    point_arm_at(pose, -1, {-21, -50}, {-12, -26});
    point_arm_at(pose, 1, {21, -50}, {12, -26});
    pose[HAND_L] = pose[HAND_R] = bone(0, 16);
    return pose;
}

BodyPose waving_wand(double t) {
    BodyPose pose = seated(t);
    // One swing takes 1.2 seconds, the length of this clip. The absolute value in the next line
    // lifts the hand by 2 units at both ends of the swing.
    const double swing = std::sin(TAU * t / 1.2);
    point_arm_at(pose, -1, {-22, -48}, {-36 + 2.5 * swing, -31 - 2 * std::abs(swing)});
    // The hand turns back by the angle of the arm, so that the wand points up.
    const double arm_angle = pose[SHOULDER_L].angle + pose[ELBOW_L].angle;
    // Angles add up along the arm, so subtracting those of shoulder and elbow leaves only the tilt
    // of the wand, from −8° to 8°. The sum is already in radians, hence no call of bone().
    pose[HAND_L] = {0, 16, -arm_angle + 8 * swing * DEGREE};
    return pose;
}

// ---- on foot, from the front or from behind

BodyPose standing(double t) {
    BodyPose pose = rest_pose(SKELETON);
    // Moves everything above the hips by up to 0.6 units. The legs are children of BASE, so the
    // feet don't move.
    pose[HIPS].y = 0.6 * std::sin(2 * t);
    return pose;
}

// Seen from the front or from behind, a lifted leg looks shorter. So the leg isn't bent at the
// knee but scaled along its length, and knee and foot inherit that scale.
BodyPose walking(double t) {
    constexpr double LEG_LENGTH = 28;
    BodyPose pose = rest_pose(SKELETON);
    const double phase = STRIDE_RATE * t;
    pose[HIPS].y = -3 * std::abs(std::sin(phase));
    for (const int side : {-1, 1}) {
        // The two sides have opposite signs, so one foot is lifted while the other is on the
        // floor.
        const double swing = side < 0 ? std::sin(phase) : -std::sin(phase);
        const double foot_lift = 7 * std::max(0.0, swing), foot_x = 3 * swing;
        // At swing = 1, the foot is 3 units to the side and 28 − 7 = 21 below the hip joint, so
        // the length is 21.2 and the scale 0.76. LEG_LENGTH has to equal the distances of knee and
        // foot at rest, 14 + 14. The length is at least 21, so the division below can't fail.
        const double length = std::hypot(foot_x, LEG_LENGTH - foot_lift);
        const Limbs& bones = limbs(side);
        pose[bones.leg] = {9.0 * side, -2, -std::asin(foot_x / length), 1, length / LEG_LENGTH};
        // The arm's angle varies between 19° and 29°. As `swing` differs in sign, one arm opens
        // while the other closes.
        pose[bones.shoulder] = bone(22 * side, -48, -24 * side - 5 * side * swing);
    }
    return pose;
}

BodyPose stirring(double t) {
    BodyPose pose = standing(t);
    // The hand circles around (29, −26) three times in the π seconds of the clip, so the loop
    // closes. The hand bone isn't set by point_arm_at and follows separately.
    point_arm_at(pose, 1, {22, -48}, {29 + 4 * std::cos(6 * t), -26 + 3 * std::sin(6 * t)});
    pose[HAND_R] = bone(0, FOREARM);
    return pose;
}

BodyPose hoovering(double t) {
    BodyPose pose = standing(t);
    // HOOVER_RATE also determines the length of the clip, so each loop has exactly one push and
    // pull.
    const double push = std::cos(HOOVER_RATE * t);
    point_arm_at(pose, 1, {22, -48}, {30 + 6 * push, -22 + 2 * push});
    pose[HAND_R] = bone(0, FOREARM);
    return pose;
}

BodyPose bending(double t) {
    BodyPose pose = rest_pose(SKELETON);
    // Rises from 0 to 1 at half of BEND_SECONDS, then falls back to 0. At 0, all values below
    // equal the rest pose, so this clip, which doesn't loop, ends upright and stays so.
    const double down = std::sin(PI * std::clamp(t / BEND_SECONDS, 0.0, 1.0));
    pose[HIPS] = bone(0, 7 * down, 0, 1, 1 - 0.1 * down);
    pose[HEAD].y += 3 * down;
    for (const int side : {-1, 1}) {
        const Limbs& bones = limbs(side);
        // The turns of leg, knee and foot add up to zero (−26 + 44 − 18), which keeps the shoes
        // level however deep the bend is.
        pose[bones.leg] = bone(9 * side, -2, -26 * side * down, 1, 1 - 0.2 * down);
        pose[bones.knee] = bone(0, 14, 44 * side * down);
        pose[bones.foot] = bone(0, 14, -18 * side * down);
        pose[bones.shoulder] = bone(22 * side, -48, -24 * side + 16 * side * down);
        pose[bones.elbow] = bone(0, UPPER_ARM, 46 * side - 40 * side * down);
    }
    return pose;
}

// The human types at a desk, seen from behind.
BodyPose typing(double t) {
    BodyPose pose = rest_pose(SKELETON);
    const double tap = std::sin(TAU * t / 0.5);
    pose[HIPS].y = 4;
    // `tap` has the same sign for both arms, though their angles are mirrored. The arms therefore
    // alternate: at tap = 1, the left one is 17° from vertical and the right one 11°.
    pose[SHOULDER_L] = bone(-22, -48, 14 + 3 * tap);
    pose[SHOULDER_R] = bone(22, -48, -14 + 3 * tap);
    pose[ELBOW_L] = bone(0, UPPER_ARM, -30);
    pose[ELBOW_R] = bone(0, UPPER_ARM, 30);
    pose[HEAD].y += 0.4 * std::abs(tap);
    return pose;
}

// ---- on foot, from the side

BodyPose standing_side(double t) {
    BodyPose pose = standing(t);
    pose[NECK] = bone(1, -59);
    for (const int side : {-1, 1}) {
        const Limbs& bones = limbs(side);
        pose[bones.leg] = bone(-3 * side, -2);
        // From the side, both shoulders are at the same point. The elbows bend by −14° on both
        // sides, not mirrored, as that is forwards for a figure that faces right.
        pose[bones.shoulder] = bone(2, -47);
        pose[bones.elbow] = bone(0, UPPER_ARM, -14);
        pose[bones.hand] = bone(0, FOREARM);
    }
    return pose;
}

BodyPose walking_side(double t) {
    BodyPose pose = standing_side(0);
    const double phase = STRIDE_RATE * t;
    pose[HIPS].y = -3 * std::abs(std::sin(phase));
    for (const int side : {-1, 1}) {
        const Limbs& bones = limbs(side);
        // The far leg is half a cycle behind. The cosine is positive just while the leg swings
        // forwards, so the knee bends then and stays straight while the leg moves back.
        const double leg_phase = side < 0 ? phase : phase + PI, knee_bend = std::max(0.0, std::cos(leg_phase));
        pose[bones.leg] = bone(-side, -2, -26 * std::sin(leg_phase));
        pose[bones.knee] = bone(0, 14, 38 * knee_bend);
        // Takes back part of the knee's turn. When the leg passes the vertical, the shin is at 38°
        // and the shoe at 18°.
        pose[bones.foot] = bone(0, 14, -20 * knee_bend);
        // Opposite in sign to the leg's angle, so each arm swings against the leg on its own side.
        // Only the angle changes; position and elbow come from standing_side.
        pose[bones.shoulder].angle = 24 * std::sin(leg_phase) * DEGREE;
    }
    return pose;
}

// ---- in bed and in the bath

BodyPose sleeping(double t) {
    BodyPose pose = rest_pose(SKELETON);
    const double breath = 0.5 - 0.5 * std::cos(TAU * t / 3.6);
    pose[HIPS] = bone(0, -16, 0, 1, 1 + 0.025 * breath);
    // Moves chest and neck onto the hips, so the positions of head and shoulders below are in
    // effect relative to the hips.
    pose[CHEST] = pose[NECK] = bone(0, 0);
    pose[HEAD] = bone(0, -20 - 0.5 * breath, -8);
    // The sleeping poses draw hands but no arms. The shoulders only serve to place the hands, 35
    // units below them.
    hang_arms(pose, bone(-16, -29), bone(17, -27));
    return pose;
}

BodyPose bathing(double t) {
    BodyPose pose = rest_pose(SKELETON);
    pose[HIPS].y = 1.2 * std::sin(TAU * t / 3);
    // Again only the hands are drawn. They are at −82 + 35 = −47 from the chest, or about −79 in
    // the figure.
    hang_arms(pose, bone(-34, -82), bone(34, -82));
    return pose;
}

// ---- with something in the arms

template <BodyPose (*POSE_OF_BODY)(double)>
constexpr bool IS_SEEN_FROM_SIDE = POSE_OF_BODY == walking_side;

// Returns the pose from the function POSE_OF_BODY, but with one arm bent to carry something.
template <BodyPose (*POSE_OF_BODY)(double)>
BodyPose with_carrying_arm(double t) {
    // The walk or sway is computed first, and one arm is then replaced: the near one from the
    // side, otherwise the right one. From the front, the target is 36.3 units away, more than the
    // arm's 35, so the arm is almost straight.
    BodyPose pose = POSE_OF_BODY(t);
    if (IS_SEEN_FROM_SIDE<POSE_OF_BODY>) point_arm_at(pose, -1, {2, -47}, {13, -14});
    else point_arm_at(pose, 1, {22, -48}, {27, -12});
    pose[IS_SEEN_FROM_SIDE<POSE_OF_BODY> ? HAND_L : HAND_R] = bone(0, FOREARM);
    return pose;
}

// Returns the pose from the function POSE_OF_BODY, but with both arms around something.
template <BodyPose (*POSE_OF_BODY)(double)>
BodyPose with_hugging_arms(double t) {
    // From the side, both arms aim at the same point, 40.8 units away, and are stretched towards
    // it. From the front, each hand has its own target within reach.
    BodyPose pose = POSE_OF_BODY(t);
    for (const int side : {-1, 1}) {
        if (IS_SEEN_FROM_SIDE<POSE_OF_BODY>) point_arm_at(pose, side, {2, -47}, {26, -14});
        else point_arm_at(pose, side, {22.0 * side, -48}, {21.0 * side, -16});
        pose[limbs(side).hand] = bone(0, FOREARM);
    }
    return pose;
}

// ================================================================ all poses

struct PoseRow {
    Parts parts;
    AnimationClip clip;
};
// Builds the lists and the table at the first call; later calls only look up a row. The rows must
// be in the order of HumanPose, because the value of the pose is the index. The length of a
// looping clip has to fit the period of its function, or the figure jumps at the end of each loop.
const PoseRow& row_of(HumanPose pose) {
    static const Parts SEATED = join({SEATED_LEGS, BACK_HAIR});
    static const Parts FRONT = join({SHADOW, LEGS, BACK_HAIR, ARMS, TORSO, HANDS, FACE});
    static const Parts BEHIND = join({SHADOW, LEGS, ARMS, HANDS, TORSO_AND_HEAD_BEHIND});
    static const Parts SIDE = join({SIDE_VIEW});
    static const Parts LYING = join({BACK_HAIR, FACE, DUVET, HANDS});
    static const Parts HUGGING = join({SHADOW, LEGS, BACK_HAIR, ARMS, TORSO, ARMFUL, HANDS, FACE});
    // The near arm is drawn in front of the thing that the human holds.
    static const size_t NEAR_ARM = std::size(SIDE_VIEW) - NEAR_ARM_PARTS;
    // SIDE_VIEW has 17 parts, so the armful comes after the first 14 and before the three of the
    // near arm.
    static const Parts HUGGING_SIDE =
        join({std::span(SIDE_VIEW).first(NEAR_ARM), ARMFUL_SIDE, std::span(SIDE_VIEW).subspan(NEAR_ARM)});

    // Each row has the parts of a pose and its clip. The clip consists of its length in seconds, whether it loops, and
    // the function that animates it.
    static const PoseRow ROWS[] = {
        /* sit */ {join({CHAIR, SEATED, ARMS, TORSO, CHAIR_ARMS, HANDS, FACE}), {PI, true, seated}},
        /* sit_busy */ {join({CHAIR, SEATED, TORSO, PHONE, HOLDING_ARMS, CHAIR_ARMS, FACE}), {PI, true, holding}},
        /* sit_wand */ {join({CHAIR, SEATED, ARMS, TORSO, CHAIR_ARMS, WAND, HANDS, FACE}), {1.2, true, waving_wand}},
        /* stand */ {FRONT, {PI, true, standing}},
        /* walk */ {FRONT, {WALK_SECONDS, true, walking}},
        /* walk_back */ {BEHIND, {WALK_SECONDS, true, walking}},
        /* walk_side */ {SIDE, {WALK_SECONDS, true, walking_side}},
        /* bend */ {FRONT, {BEND_SECONDS, false, bending}},
        /* sleep */ {join({PILLOW, LYING}), {3.6, true, sleeping}},
        /* desk */ {join({ARMS, TORSO_AND_HEAD_BEHIND}), {0.5, true, typing}},
        /* sofa */ {join({SEATED, ARMS, TORSO, HANDS, FACE}), {PI, true, seated}},
        /* sofa_read */ {join({SEATED, TORSO, BOOK, HOLDING_ARMS, FACE}), {PI, true, holding}},
        /* sofa_lie */ {LYING, {3.6, true, sleeping}},
        /* bath */ {join({BACK_HAIR, FACE, HANDS}), {3, true, bathing}},
        /* hoover */ {FRONT, {TAU / HOOVER_RATE, true, hoovering}},
        /* stand_carry */ {FRONT, {PI, true, with_carrying_arm<standing>}},
        /* walk_carry */ {FRONT, {WALK_SECONDS, true, with_carrying_arm<walking>}},
        /* walk_back_carry */ {BEHIND, {WALK_SECONDS, true, with_carrying_arm<walking>}},
        /* walk_side_carry */ {SIDE, {WALK_SECONDS, true, with_carrying_arm<walking_side>}},
        /* stand_back */ {BEHIND, {PI, true, standing}},
        /* stir */ {BEHIND, {PI, true, stirring}},
        /* bust */ {join({BACK_HAIR, ARMS, TORSO, HANDS, FACE}), {PI, true, standing}},
        /* stand_hold */ {HUGGING, {PI, true, with_hugging_arms<standing>}},
        /* walk_hold */ {HUGGING, {WALK_SECONDS, true, with_hugging_arms<walking>}},
        /* walk_side_hold */ {HUGGING_SIDE, {WALK_SECONDS, true, with_hugging_arms<walking_side>}},
        /* stand_side */ {SIDE, {PI, true, standing_side}},
    };
    // This checks the number of rows only. Two swapped rows would still compile and show the wrong
    // pose.
    static_assert(std::size(ROWS) == size_t(HumanPose::count),
                  "every HumanPose needs its parts and its animation in ROWS");
    return ROWS[size_t(pose)];
}

}  // namespace

// ================================================================ bones

const std::array<Bone, BONE_COUNT> SKELETON = {{
    {"Base", -1, bone(0, -32)},
    {"Hips", BASE}, {"Chest", HIPS}, {"Neck", CHEST, bone(0, -59)}, {"Head", NECK, bone(0, -15)},
    {"ShoulderL", CHEST, bone(-22, -48, 24)}, {"ElbowL", SHOULDER_L, bone(0, UPPER_ARM, -46)},
    {"HandL", ELBOW_L, bone(0, FOREARM, 22)},
    {"ShoulderR", CHEST, bone(22, -48, -24)}, {"ElbowR", SHOULDER_R, bone(0, UPPER_ARM, 46)},
    {"HandR", ELBOW_R, bone(0, FOREARM, -22)},
    {"LegL", BASE, bone(-9, -2)}, {"KneeL", LEG_L, bone(0, 14)}, {"FootL", KNEE_L, bone(0, 14)},
    {"LegR", BASE, bone(9, -2)}, {"KneeR", LEG_R, bone(0, 14)}, {"FootR", KNEE_R, bone(0, 14)},
}};

// The span points into the static table, so it stays valid after the call.
std::span<const PlacedPart> parts_of(HumanPose pose) { return row_of(pose).parts; }
const AnimationClip& clip_of(HumanPose pose) { return row_of(pose).clip; }

ArmAngles arm_angles(Vec2 shoulder, Vec2 target, int side) {
    // Upper arm, forearm and the line to the target form a triangle. The law of cosines gives its angles.
    constexpr double MARGIN = 0.01;  // keeps the triangle from becoming flat
    // The hand can be from 3.01 to 34.99 units away from the shoulder. The lower limit also keeps
    // the division by `reach` from dividing by zero.
    constexpr double MIN_REACH = UPPER_ARM - FOREARM + MARGIN, MAX_REACH = UPPER_ARM + FOREARM - MARGIN;
    const Vec2 to_target = target - shoulder;
    const double reach = std::clamp(to_target.length(), MIN_REACH, MAX_REACH);
    const auto angle_of = [](double cosine) { return std::acos(std::clamp(cosine, -1.0, 1.0)); };
    // Example: for a target 25 units straight below, this angle is 39.8° and the one at the elbow
    // 90.8°. The right arm then gets −39.8° at the shoulder and 89.2° at the elbow.
    const double at_shoulder =
        angle_of((UPPER_ARM * UPPER_ARM + reach * reach - FOREARM * FOREARM) / (2 * UPPER_ARM * reach));
    const double at_elbow =
        angle_of((UPPER_ARM * UPPER_ARM + FOREARM * FOREARM - reach * reach) / (2 * UPPER_ARM * FOREARM));
    // The swapped arguments and the minus sign measure the angle clockwise from straight down. A
    // target at (10, 10) gives −45°.
    const double target_direction = std::atan2(-to_target.x, to_target.y);  // in radians; 0 is straight down
    // The upper arm turns outwards from the line to the target, and the forearm turns back
    // inwards. `side` mirrors both.
    return {target_direction - side * at_shoulder, side * (PI - at_elbow)};
}

// Sets shoulder and elbow, and resets their scale to 1. The hand bone keeps its old value, so
// callers that want it in line with the forearm set it themselves.
void point_arm_at(BodyPose& pose, int side, Vec2 shoulder, Vec2 target) {
    const ArmAngles angles = arm_angles(shoulder, target, side);
    const Limbs& bones = limbs(side);
    pose[bones.shoulder] = {shoulder.x, shoulder.y, angles.shoulder};
    pose[bones.elbow] = {0, UPPER_ARM, angles.elbow};
}

}  // namespace tuft::human
