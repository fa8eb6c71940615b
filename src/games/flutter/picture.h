// Functions that draw the parts of the mini-game "flutter". All positions are in stage units, as in rules.h.
#pragma once
#include <map>

#include "art/props.h"
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/common/sticker_book.h"
#include "games/flutter/rules.h"

namespace tuft::flutter {

// ---- flyers.cpp ----

// How a flyer is drawn. Kinds ignore the fields that don't concern them.
struct FlyerLook {
    double size = 1.7;          // scale; the kind's own size is multiplied by it
    double wing_spread = 1;     // for butterflies and moths: 0 closed, 1 spread
    double t = 0;               // in seconds; beats the wings of bees, dragonflies and fireflies
    double angle = 0;           // in radians, clockwise; at 0, the head points up
    bool is_happy = false;      // for butterflies and moths: closed, smiling eyes
    bool is_frowning = false;   // for bees
    double glow = 1;            // for fireflies: brightness, 0 to 1
    double alpha = 1;
};

// Draws flyers. Their bodies and wings are recorded once and then only moved, turned and scaled.
class FlyerArt {
public:
    // Sets the number of pixels per stage unit. Call this at the start of each frame.
    void set_resolution(double pixels_per_stage_unit);
    // Draws a single flyer, for example on a card.
    void draw(Ctx& c, Kind kind, Vec2 at, const FlyerLook& look = {});
    // Draw the flyers in the garden. Those that rest on flowers belong behind the Fip, and all others in front of it.
    void draw_resting(Ctx& c, const FlutterRun& run);
    void draw_flying(Ctx& c, const FlutterRun& run);

private:
    enum class Piece : uint8_t { wing, fore_wing, body, body_with_other_face };

    void draw_piece(Ctx& c, Kind kind, Piece piece, DrawFunctionRef paint);
    void butterfly(Ctx& c, Kind kind, const FlyerLook& look);
    void bee(Ctx& c, const FlyerLook& look);
    void dragonfly(Ctx& c, const FlyerLook& look);
    void firefly(Ctx& c, const FlyerLook& look);
    void draw_in_garden(Ctx& c, const FlutterRun& run, const Flyer& flyer);

    std::map<int, Picture> pieces_;      // recorded pieces, by kind and piece
    double pixels_per_stage_unit_ = 1;   // resolution for which the pieces were recorded
};

// ---- the garden: what doesn't move. `view` is the visible area. ----

// garden.cpp: draws the whole garden, with the cottage and the flower bed.
void draw_garden(Ctx& c, const Rect& view, bool is_night);
// cottage.cpp
void draw_cottage(Ctx& c, const Rect& view, bool is_night);
// flowers.cpp: draws the flower bed. It has a flower at each of the FLOWER_SPOTS that are in the bed.
void draw_flower_bed(Ctx& c, const Rect& view, bool is_night);

// garden.cpp: draws what drifts through the air: petals, gusts of wind, and faint lights at night.
void draw_air(Ctx& c, const FlutterRun& run);

// ---- fip.cpp ----

// Returns how the Fip looks at this moment.
FipOptions fip_options(const FlutterRun& run);
// Draws the Fip, and its shadow while it leaps. `figure` must have been updated with fip_options().
void draw_fip_on_lawn(Ctx& c, const FlutterRun& run, FipFigure& figure);

// ---- display.cpp ----

// Draws the numbers of boops and landings, the stars, and the time that is left.
void draw_display(Ctx& c, const FlutterRun& run, FlyerArt& flyers);
// Draws the number of boops in a row, above the Fip.
void draw_streak(Ctx& c, const FlutterRun& run);
// Draws how calm the Fip is while the player holds it. In the first two levels, also shows that the player can hold the
// Fip.
void draw_calmness(Ctx& c, const FlutterRun& run, FlyerArt& flyers);

// The sticker book below the garden has a place for each kind of flyer in the level.
Rect sticker_page(const Rect& view);
std::vector<StickerPlace> places_in_book(const FlutterRun& run);
void draw_empty_book(Ctx& c, const Rect& page);
void draw_book_stickers(Ctx& c, const FlutterRun& run, FlyerArt& flyers);

// Draws the opening card and the end card.
void draw_cards(Ctx& c, const FlutterRun& run, FlyerArt& flyers);

// ---- lessons.cpp ----

// Draws an animated icon for the opening card, around (0, 0). `t` is in seconds.
void draw_lesson(Ctx& c, const FlutterRun& run, FlyerArt& flyers, Lesson lesson, double t);

}  // namespace tuft::flutter
