// How Vorarez Izazezez is drawn: in parts, each by what it shows. All in stage units, 400 wide and 640 high.
#pragma once
#include "figures/fip_figure.h"
#include "games/bedtime_biscuits/rules.h"
#include "games/common/hud_parts.h"

namespace tuft::bedtime_biscuits {

// bed.cpp: the human under its duvet, and where the Fip's paws sink in; what is dark once the lamp is out.
void paint_human(Ctx& c, const LullabyRun& run);
void paint_dents(Ctx& c, const LullabyRun& run);
void paint_darkness(Ctx& c, const LullabyRun& run);

// box.cpp: the music box
void paint_music_box(Ctx& c, const LullabyRun& run);

// rings.cpp: they close in on the Fip's paws, and touch them when it is time. The far half lies behind the Fip.
enum class Half : uint8_t { near, far };
void paint_rings(Ctx& c, const LullabyRun& run, Half half);

// fip.cpp
void paint_fip(Ctx& c, const LullabyRun& run, FipFigure& leaper, double since_drawn);  // which has the joints for the way up

// display.cpp: above the bed how cosy the human is, below it the bar that plays, and the banner at the end.
void paint_display(Ctx& c, const LullabyRun& run);
void paint_bar(Ctx& c, const LullabyRun& run);
void paint_end(Ctx& c, const LullabyRun& run);
// The sign of a beat, at rest or while it sounds: `lit` fades from 1 to 0. Those of a bar stand so far apart.
inline constexpr double MARKS_APART = 30;
void paint_mark(Ctx& c, Vec2 at, Mark mark, bool sounds, double lit);

// lessons.cpp: the opening's page, a little film.
void paint_lesson(Ctx& c, const LullabyRun& run);

}  // namespace tuft::bedtime_biscuits
