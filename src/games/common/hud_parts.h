// Parts for the displays and cards of all mini-games: cards, buttons, biscuits, stars, speech bubbles, and a hand that
// shows what to do. After each of these functions, the drawing context has the same state as before, but perhaps
// another path.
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
// Draws a biscuit and a number such as "+12" beside it. `at` lies between them, and `size` is the font size.
void draw_biscuits_won(Ctx& c, Vec2 at, double count, double size = 24);
// Draws a golden star if `lit`, or else a pale grey one.
void draw_star(Ctx& c, Vec2 at, double r, bool lit);
// Draws stars in a row around `middle`.
void draw_star_row(Ctx& c, Vec2 middle, double spacing, double r, std::initializer_list<bool> lit);

// ---- speech bubbles ----

struct SpeechBubble {
    Colour colour = PALETTE.plum;  // the word's colour
    double size = 1;               // scale
    double fill = 0;               // share of the bubble that is filled with rose, from the left, 0 to 1
    int side = 0;                  // 0: the bubble is above the tip of its tail; −1: to the left; 1: to the right
};
// Draws a word in a bubble whose tail ends at `tip`. A bubble above the tip keeps within the stage, which is 400 units
// wide.
void draw_speech_bubble(Ctx& c, Vec2 tip, std::string_view word, const SpeechBubble& how = {});

// ---- a hand that shows what to do ----

// Draws a hand that points up. Its fingertip is 24 units above `at`. At `height` 0 the finger touches the screen, in a
// spot of light; at 1 it is well above it and casts a shadow.
void draw_finger(Ctx& c, Vec2 at, double size = 1, double height = 0);

// A press of that hand: it comes down at `t` = 0, stays for `hold_seconds`, and lifts. A ring spreads from a tap. If
// the hand holds for longer than a tap, a ring first fills around the fingertip.
struct FingerPress {
    double t;                    // seconds; below 0 before the press
    double hold_seconds = 0.16;
    bool moves = false;          // the hand drags something, so no rings are drawn
};
void draw_finger_press(Ctx& c, Vec2 at, const FingerPress& press, double size = 1);
// Draw the hand as it taps, or presses and holds, again and again. `t` is in seconds.
void draw_finger_taps(Ctx& c, Vec2 at, double t, double size = 1);
void draw_finger_hold(Ctx& c, Vec2 at, double t, double size = 1);

// Draws a ring around something small that the player should notice. It can be seen on any background.
void draw_attention_ring(Ctx& c, Vec2 at, double r, double alpha, bool dashed = false);

// ---- figures ----

// Converts the turn of a run's Fip to the form that FipOptions::turn needs.
Turn turn_for_figure(const FipTurn& turn);

}  // namespace tuft
