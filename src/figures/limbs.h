// The human's feet, hands and sleeves, seen close up where the rest of it is covered or far away.
#pragma once
#include "art/shading.h"

namespace tuft {

// A foot that hangs down from `ankle`, some 34 wide and 44 long. side 1: the big toe is on the right.
struct FootPose {
    double bend = 0;                          // −1 to 1: the whole foot bends
    double toe_curl = 0;                      // 0 to 1: all toes do
    std::optional<double> wiggle_phase = {};  // radians: one toe after the other wiggles
};
void draw_foot(Ctx& c, Colour skin, Vec2 ankle, double size, int side, const FootPose& look = {});
// The same one in a striped sock: no toe is seen.
void draw_sock(Ctx& c, Vec2 ankle, double size, int side, const FootPose& look = {});

// A hand whose fingers point down from `wrist` where it isn't turned. It is some 20 wide and 28 long, and its thumb is on the right.
struct HandPose {
    double angle = 0;
    double finger_spread = 0;  // 0 to 1: spread fingers
    double finger_curl = 0;    // 0 to 1: a fist
};
void draw_hand(Ctx& c, Colour skin, Vec2 wrist, double size, const HandPose& look = {});

// An arm in its sleeve, and the hand that comes out of its cuff: apart, since something may lie between them.
struct Arm {
    Vec2 shoulder, elbow, wrist;
};
void draw_sleeve(Ctx& c, Colour top, const Arm& arm, double size = 1);
void draw_hand_and_cuff(Ctx& c, Colour skin, Colour top, const Arm& arm, double size = 1, const HandPose& look = {});
// An arm of these lengths whose hand reaches for `wrist`, or points there. The elbow lies clockwise of the straight way; counterclockwise where
// `turn` is −1.
Arm arm_reaching(Vec2 shoulder, Vec2 wrist, double upper, double fore, int turn = 1);

}  // namespace tuft
