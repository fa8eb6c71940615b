// Functions that draw the parts of the mini-game "bedtime_biscuits". All positions are in stage units, as in rules.h.
#pragma once
#include "figures/fip_figure.h"
#include "games/bedtime_biscuits/rules.h"
#include "games/common/hud_parts.h"

namespace tuft::bedtime_biscuits {

// ---- bed.cpp ----

// Draws the human in bed, under the duvet.
void draw_human(Ctx& c, const LullabyRun& run);
// Draws the hollow that the Fip makes in the duvet, and the dents of its paws.
void draw_dents(Ctx& c, const LullabyRun& run);
// Darkens everything drawn so far once the lamp is out, and adds moonlight.
void draw_darkness(Ctx& c, const LullabyRun& run);

// ---- music_box.cpp ----

void draw_music_box(Ctx& c, const LullabyRun& run);

// ---- rings.cpp ----

// The rings lie flat around the Fip: their far half is drawn before the Fip, and their near half after it.
enum class Half : uint8_t { near, far };
// Draws a dashed ring around the Fip's paws, and for each cue a ring that shrinks until it reaches the dashed one. That
// is the moment to knead.
void draw_rings(Ctx& c, const LullabyRun& run, Half half);

// ---- fip.cpp ----

inline constexpr double LEAPS_AT = 0.75;  // when the Fip leaps off the duvet, in seconds since the closing scene began

// Draws the Fip. `figure` is only used in the closing scene, in which the Fip leaps and lies down. `dt` is the time
// since the last frame, in seconds.
void draw_fip_on_bed(Ctx& c, const LullabyRun& run, FipFigure& figure, double dt);

// ---- display.cpp ----

// Draws how cosy the human is, and the biscuits earned.
void draw_display(Ctx& c, const LullabyRun& run);
// Draws the current bar of the song, with a mark for each beat.
void draw_bar(Ctx& c, const LullabyRun& run);
// Draws the banner of the closing scene.
void draw_end(Ctx& c, const LullabyRun& run);

inline constexpr double MARK_SPACING = 30;  // distance between the marks of two beats
// Draws the mark of a beat. The mark of the current beat has another colour. `glow` enlarges the mark, by half at 1. It
// falls from 1 to 0 during the current beat, and is 0 for all other beats.
void draw_beat_mark(Ctx& c, Vec2 at, BeatKind kind, bool is_current, double glow);

// ---- lessons.cpp ----

// Draws the opening page: an animation that explains the level without words.
void draw_lesson(Ctx& c, const LullabyRun& run);

}  // namespace tuft::bedtime_biscuits
