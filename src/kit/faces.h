// The kit's own faces: those that panels wear, and those that kinds of buttons share.
#pragma once
#include "kit/skin.h"

namespace tuft::kit {

// FLAT_FACE takes this fill, and so do the faces copied from it, except WHITE_FACE, which sets its
// own.
inline constexpr Fill CREAMY = {"#FFFDF8", "#FFF6EC", "#FBE8D8"};
inline constexpr Colour GLEAM = "rgba(255,255,255,.85)";

// ---- worn by panels

inline constexpr Face CARD_FACE = {.corners = 22, .shadow = {8, 16, shadow(0.1), true}, .lip = {4, STYLE_D.wallDeep}, .fill = STYLE_D.cream,
                                   .gleam = {2, "rgba(255,255,255,.8)"}, .dyed = true, .disabled_alpha = 0.45};
inline constexpr Face PILL_FACE = {.corners = 14, .lip = {3, STYLE_D.wallDeep}, .fill = STYLE_D.cream, .dyed = true};
inline constexpr Face DIALOG_FACE = {.corners = 30, .shadow = {14, 30, "rgba(110,62,58,.28)", true}, .lip = {7, STYLE_D.wallDeep},
                                     .fill = {"#FFFBF5", STYLE_D.cream}, .gleam = {3, "white"}};
// Both fill colours are slightly transparent, so a little of the page shows through the pill.
inline constexpr Face CLOCK_FACE = {.corners = ROUND, .shadow = {5, 10, shadow(0.1), true}, .lip = {3, "rgba(200,160,140,.45)"},
                                    .fill = {"rgba(255,253,248,.95)", "rgba(255,246,236,.92)"}, .gleam = {2, GLEAM}};
inline constexpr Face CODE_FACE = {.corners = 12, .fill = STYLE_D.wall};
inline constexpr Face INPUT_FACE = {.corners = 14, .frame = {2, STYLE_D.wallDeep}, .fill = "white", .gleam = {2, shadow(0.1)}};
inline constexpr Face NEWS_FACE = {.corners = 18, .shadow = {4, 10, shadow(0.14), true}, .lip = {3, "rgba(200,160,140,.5)", true}, .fill = "#FFFAF2"};
inline constexpr Face TOAST_FACE = {.corners = ROUND, .shadow = {5, 12, shadow(0.18), true}, .fill = STYLE_D.plum.with_alpha(0.96f)};

// ---- worn by buttons

inline constexpr Face FLAT_FACE = {.corners = 18, .sink = 2, .shadow = {6, 10, shadow(0.1)}, .lip = {4, STYLE_D.wallDeep}, .fill = CREAMY, .gleam = {2, GLEAM},
                                   .dyed = true};
// On a dialog's card a soft button is white, with a line around it.
inline constexpr Face WHITE_FACE = FLAT_FACE.with([](Face& f) {
    // The rest is copied from FLAT_FACE, so a soft button keeps its corners, lip and sink when it
    // turns white in a dialog.
    f.fill = {"#FFFFFF", "#FFF8F0"};
    f.rings[0] = {2, STYLE_D.wall};
});
// Only the link to WHITE_FACE sets this apart from FLAT_FACE. The link is a pointer to a constant,
// so WHITE_FACE has to be declared first.
inline constexpr Face SOFT_FACE = FLAT_FACE.with([](Face& f) { f.in_dialog = &WHITE_FACE; });
inline constexpr Face SMALL_FACE = FLAT_FACE.with([](Face& f) {
    // The sink of 2 is inherited and stays below the lowered lip of 3. The other button faces that
    // sink keep the same rule, for example 3 against 5 for BIG_DOWN.
    f.corners = 16;
    f.shadow.drop = 5;
    f.lip.height = 3;
});

// The pressed face is the base here, and BIG_FACE is made from it. Corners, sink, shadow and lip
// are therefore written once, and a change to them reaches both states.
inline constexpr Face BIG_DOWN = {.corners = 22, .sink = 3, .shadow = {8, 14, "rgba(90,50,96,.22)"}, .lip = {5, STYLE_D.plumDeep},
                                  .fill = {"#A272A6", "#86548A", "#7A4A7E"}, .gleam = {3, "rgba(255,255,255,.22)"}, .words = STYLE_D.cream, .dyed = true};
inline constexpr Face BIG_FACE = BIG_DOWN.with([](Face& f) {
    // Unpressed, the button has a stronger gleam, .28 instead of .22, and a shade that the pressed
    // face lacks.
    f.gleam.colour = "rgba(255,255,255,.28)";
    f.shade = {2, "rgba(90,50,96,.25)"};
    f.pressed = &BIG_DOWN;
});

// Written out in full, not copied from CHIP_FACE. Corners and disabled_alpha have to be changed in
// both, or a chip would change its shape or its disabled look when it is selected.
inline constexpr Face CHIP_ON = {.corners = ROUND, .fill = STYLE_D.plum, .words = STYLE_D.cream, .disabled_alpha = 0.45};
inline constexpr Face CHIP_FACE = {.corners = ROUND, .fill = STYLE_D.wall, .disabled_alpha = 0.45, .selected = &CHIP_ON};
// Has the corners and the lip height of TAB_FACE, so selecting a tab changes colours but not its
// outline.
inline constexpr Face TAB_ON = {.corners = 14, .lip = {3, STYLE_D.plumDeep}, .fill = STYLE_D.plum, .words = STYLE_D.cream};
inline constexpr Face TAB_FACE = {.corners = 14, .lip = {3, STYLE_D.wallDeep}, .fill = STYLE_D.cream, .selected = &TAB_ON};

// Differs from ROUND_FACE only in the fill. SWAT_DOWN and SWAT_FACE are paired in the same way, so
// keep the geometry of each pair equal.
inline constexpr Face ROUND_DOWN = {.corners = ROUND, .sink = 3, .lip = {4, STYLE_D.wallDeep}, .fill = "#F3E9F4"};
inline constexpr Face ROUND_FACE = {.corners = ROUND, .sink = 3, .lip = {4, STYLE_D.wallDeep}, .fill = STYLE_D.cream, .pressed = &ROUND_DOWN};
inline constexpr Face SWAT_DOWN = {.corners = ROUND, .sink = 3, .lip = {5, STYLE_D.plumDeep}, .fill = "#7E4C89"};
inline constexpr Face SWAT_FACE = {.corners = ROUND, .sink = 3, .lip = {5, STYLE_D.plumDeep}, .fill = STYLE_D.plum, .pressed = &SWAT_DOWN};

inline constexpr Face::Ring SWATCH_EDGE = {2, "rgba(0,0,0,.12)", 3};
// Keeps the edge of SWATCH_FACE as the first ring and adds the plum ring as the second. All else
// is equal, so selecting a swatch only adds a line.
inline constexpr Face SWATCH_ON = {.corners = ROUND, .fill = "white", .rings = {{SWATCH_EDGE, {3, STYLE_D.plum}}}, .dyed = true, .points = 16};
inline constexpr Face SWATCH_FACE = {.corners = ROUND, .fill = "white", .rings = {{SWATCH_EDGE}}, .dyed = true, .points = 16, .selected = &SWATCH_ON};

// Shares lip, fill and disabled_alpha with CARD_FACE, but has corners of 20 instead of 22 and no
// shadow.
inline constexpr Face LEVEL_FACE = {.corners = 20, .lip = {4, STYLE_D.wallDeep}, .fill = STYLE_D.cream, .dyed = true, .disabled_alpha = 0.45};
inline constexpr Face GOLD_FACE = {.corners = 14, .sink = 2, .lip = {3, "#B8862C"}, .fill = STYLE_D.butterDeep};

}  // namespace tuft::kit
