// How Vuvirad is drawn: in parts, each by what it shows. All in stage units, 400 wide and 740 high.
#pragma once
#include <map>

#include "art/props.h"
#include "figures/fip_figure.h"
#include "games/common/hud_parts.h"
#include "games/common/sticker_book.h"
#include "games/flutter/rules.h"

namespace tuft::flutter {

// flyers.cpp
struct FlyerLook {
    double size = 1.7;
    double open = 1;      // the wings of butterflies and moths: 0 closed, 1 spread
    double t = 0;         // the others' wings buzz by it
    double turned = 0;
    bool happy = false;   // closed, smiling eyes
    bool frowns = false;  // the bee
    double glow = 1;      // the firefly
    double alpha = 1;
};
// Draws any flyer, out of pieces that are recorded once: a wing beat only squeezes them.
class FlyerArt {
public:
    // Says how many pixels a stage unit has: before anything is drawn in a frame.
    void fit(double pixels);
    void draw(Ctx& c, Kind kind, Vec2 at, const FlyerLook& look = {});
    // Those that rest on flowers, behind the Fip, or all others, before it.
    void draw_all(Ctx& c, const FlutterRun& run, bool resting);

private:
    void piece(Ctx& c, Kind kind, int which, DrawFunctionRef paint);
    void butterfly(Ctx& c, Kind kind, const FlyerLook& look);
    void bee(Ctx& c, const FlyerLook& look);
    void dragonfly(Ctx& c, const FlyerLook& look);
    void firefly(Ctx& c, const FlyerLook& look);
    void draw(Ctx& c, const FlutterRun& run, const Flyer& flyer);

    std::map<int, Picture> pieces_;
    double pixels_ = 1;   // for which they were recorded
};

// flowers.cpp: what grows in the bed, with a flower at each of the FLOWER_SPOTS.
void paint_bed(Ctx& c, const Rect& view, bool night);

// garden.cpp: all that doesn't move, as far as one sees; and what drifts through it.
void paint_garden(Ctx& c, const Rect& view, bool night);
void paint_air(Ctx& c, const FlutterRun& run);

// cottage.cpp
void paint_cottage(Ctx& c, const Rect& view, bool night);

// fip.cpp
FipOptions fip_shown(const FlutterRun& run);
void paint_fip(Ctx& c, const FlutterRun& run, FipFigure& figure);

// display.cpp: counts, stars and time; what keeps the Fip still; the book of friends; the cards.
void paint_display(Ctx& c, const FlutterRun& run, FlyerArt& flyers);
Rect book_page(const Rect& view);
std::vector<StickerPlace> book_places(const FlutterRun& run);
void paint_page(Ctx& c, const Rect& page);
void paint_friends(Ctx& c, const FlutterRun& run, FlyerArt& flyers);
void paint_streak(Ctx& c, const FlutterRun& run);
void paint_calm(Ctx& c, const FlutterRun& run, FlyerArt& flyers);
void paint_cards(Ctx& c, const FlutterRun& run, FlyerArt& flyers);

// lessons.cpp: the opening's little films.
void paint_lesson(Ctx& c, const FlutterRun& run, FlyerArt& flyers, Lesson lesson, double t);

}  // namespace tuft::flutter
