// What the displays of all mini-games are made of: cards, buttons, biscuits, stars, a hand that shows what to do. All
// functions here leave the context's state as it was; its path may change.
#pragma once
#include "art/effects.h"
#include "art/light.h"
#include "art/shading.h"
#include "figures/turn.h"
#include "rules/minigame/fip_motion.h"

namespace tuft {

// A paper card with a shadow: what words, counters and icons stand on.
void draw_card(Ctx& c, const Rect& box, double r, double shadow_alpha = 0.16, Colour fill = PALETTE.cream);
// A round button.
void draw_round_button(Ctx& c, Vec2 at, double r, Colour fill = PALETTE.cream);
void draw_biscuit(Ctx& c, Vec2 at, double r);
// "+12" beside a biscuit, around a point.
void draw_biscuits_won(Ctx& c, Vec2 at, double count, double size = 24);
// A star that was won, or the place for one.
void draw_star(Ctx& c, Vec2 at, double r, bool lit);
// Several of them, around a middle.
void draw_star_row(Ctx& c, Vec2 middle, double apart, double r, std::initializer_list<bool> lit);
// A word in a bubble, whose tail ends at `tip`. It never leaves the stage, which is 400 wide.
struct SpeechBubble {
    Colour colour = PALETTE.plum;
    double size = 1;
    double fill = 0;  // how far the bubble has filled with rose, 0 to 1
    int side = 0;     // −1, 1: to the left or right of the tip, where something above must stay in sight
};
void draw_speech_bubble(Ctx& c, Vec2 tip, std::string_view word, const SpeechBubble& how = {});
// The hand that shows what to do. It points up, and its fingertip is 24 above `at`. At a `height` of 0 it touches the
// glass, in a light spot; at 1 it is well away, over its own shadow.
void draw_finger(Ctx& c, Vec2 at, double size = 1, double height = 0);
// The hand comes down at second 0, stays for `hold_seconds`, and lifts. A ring runs out from where it taps. If it holds
// for longer than a tap, a ring fills around its tip first.
struct FingerPress {
    double t;
    double hold_seconds = 0.16;
    bool moves = false;  // it drags something meanwhile: no ring
};
void draw_finger_press(Ctx& c, Vec2 at, const FingerPress& press, double size = 1);
// The same again and again.
void draw_finger_taps(Ctx& c, Vec2 at, double t, double size = 1);
void draw_finger_hold(Ctx& c, Vec2 at, double t, double size = 1);
// Around something small that asks for a look or a tap: a line on a light band, which shows on any ground.
void draw_attention_ring(Ctx& c, Vec2 at, double r, double alpha, bool dashed = false);

// What to show of a Fip that turns around: into FipOptions::dir and turn.
Turn turn_for_figure(const FipTurn& turn);

}  // namespace tuft
