// Parts for the displays and cards of all mini-games: cards, buttons, biscuits, stars, speech bubbles, and a hand that
// shows what to do. These functions leave the state of the drawing context as it was, but they may change its current
// path.
#pragma once
#include "art/effects.h"
#include "art/light.h"
#include "art/shading.h"
#include "figures/turn.h"
#include "rules/minigame/fip_motion.h"

namespace tuft {

// ---- cards, buttons and counters ----

// Draws a paper card with rounded corners of radius `r` and a shadow.
void draw_card(Ctx& c, const Rect& box, double r, double shadow_alpha = 0.16, Colour fill = PALETTE.cream);
void draw_round_button(Ctx& c, Vec2 at, double r, Colour fill = PALETTE.cream);
void draw_biscuit(Ctx& c, Vec2 at, double r);
// Draws a biscuit with a number beside it, such as "+12". `at` is between the two, and `size` is the font size.
void draw_biscuits_won(Ctx& c, Vec2 at, double count, double size = 24);
// Draws a golden star, or a pale grey one if it isn't `lit`.
void draw_star(Ctx& c, Vec2 at, double r, bool lit);
// Draws stars in a row around `middle`.
void draw_star_row(Ctx& c, Vec2 middle, double spacing, double r, std::initializer_list<bool> lit);

// ---- speech bubbles ----

struct SpeechBubble {
    Colour colour = PALETTE.plum;  // colour of the word
    double size = 1;               // scale
    double fill = 0;               // share of the bubble that is coloured rose, from the left, 0 to 1
    int side = 0;                  // where the bubble is, as seen from the tip of its tail: 0 above, −1 left, 1 right
};
// Draws a word in a bubble whose tail ends at `tip`. A bubble above the tip stays within the stage, which is 400 units
// wide.
void draw_speech_bubble(Ctx& c, Vec2 tip, std::string_view word, const SpeechBubble& how = {});

// ---- a hand that shows what to do ----

// Draws a hand that points up. Its fingertip is 24 units above `at`. At `height` 0, the finger touches the screen, and
// a spot of light shows where. At 1, it is above the screen and casts a shadow.
void draw_finger(Ctx& c, Vec2 at, double size = 1, double height = 0);

// A press by the hand of draw_finger(): the hand comes down at `t` = 0, stays for `hold_seconds`, and lifts. A tap
// sends out a ring. During a longer press, a ring first fills around the fingertip.
struct FingerPress {
    double t;                    // seconds since the hand came down; below 0 before that
    double hold_seconds = 0.16;
    bool moves = false;          // whether the hand drags something; if so, no rings are drawn
};
void draw_finger_press(Ctx& c, Vec2 at, const FingerPress& press, double size = 1);
// Draw a hand that taps again and again, or that presses and holds again and again. `t` is in seconds.
void draw_finger_taps(Ctx& c, Vec2 at, double t, double size = 1);
void draw_finger_hold(Ctx& c, Vec2 at, double t, double size = 1);

// Draws a ring around something small that the player should notice. The ring is visible on any background.
void draw_attention_ring(Ctx& c, Vec2 at, double r, double alpha, bool dashed = false);

// ---- figures ----

// Converts the turn of a Fip in a run to the form that FipOptions::turn needs.
Turn turn_for_figure(const FipTurn& turn);

}  // namespace tuft
