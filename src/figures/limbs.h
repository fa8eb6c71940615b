// Draws the human's feet, hands and arms, for close-ups in which the rest of the body isn't visible.
#pragma once
#include "art/shading.h"

namespace tuft {

struct FootPose {
    double bend = 0;                          // how far the whole foot bends, −1 to 1
    double toe_curl = 0;                      // how far all toes curl, 0 to 1
    // If set, the toes wiggle one after the other. The phase is in radians, and grows by 2π for each wiggle.
    std::optional<double> wiggle_phase = {};
};
// Draws a bare foot that hangs down from its ankle. At size 1 it is about 40 units wide and 44 long. The big toe is on
// the right if side is 1, and on the left if it is −1.
void draw_foot(Ctx& c, Colour skin, Vec2 ankle, double size, int side, const FootPose& pose = {});
// Like draw_foot, but in a striped sock, which hides the toes.
void draw_sock(Ctx& c, Vec2 ankle, double size, int side, const FootPose& pose = {});

struct HandPose {
    double angle = 0;          // radians, clockwise; at 0 the fingers point down
    double finger_spread = 0;  // 0: the fingers touch, 1: spread wide
    double finger_curl = 0;    // 0: a flat hand, 1: a fist
};
// Draws a hand that hangs down from its wrist, with the thumb on the right. At size 1 it is about 20 units wide and 28
// long.
void draw_hand(Ctx& c, Colour skin, Vec2 wrist, double size, const HandPose& pose = {});

// The joints of an arm. Separate functions draw the sleeve and the hand, so that a mini-game can draw something in
// front of the sleeve, but behind the hand.
struct Arm {
    Vec2 shoulder, elbow, wrist;
};
void draw_sleeve(Ctx& c, Colour top, const Arm& arm, double size = 1);
void draw_hand_and_cuff(Ctx& c, Colour skin, Colour top, const Arm& arm, double size = 1, const HandPose& pose = {});
// Returns the joints of an arm whose wrist is at `target`. If the target is out of reach, the arm points at it.
// `elbow_side` is the side to which the elbow bends: seen from the shoulder, 1 is clockwise of the target, and −1
// counterclockwise.
Arm arm_reaching(Vec2 shoulder, Vec2 target, double upper_length, double lower_length, int elbow_side = 1);

}  // namespace tuft
