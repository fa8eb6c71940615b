// The box styles that several pages use: first those of panels, then those of buttons.
#pragma once
#include "kit/box_style.h"

namespace tuft::kit {

// The middle colour sits at 0.55 of the height, so on a face 40 units high it is reached 22 units
// below the top.
inline constexpr Fill CREAM_GRADIENT = {"#FFFDF8", "#FFF6EC", "#FBE8D8"};
inline constexpr Colour HIGHLIGHT = "rgba(255,255,255,.85)";

// ---- panels ----

inline constexpr BoxStyle CARD_STYLE = {
    .corners = 22, .shadow = {8, 16, shadow_colour(0.1), true}, .ledge = {4, PALETTE.wall_deep}, .fill = PALETTE.cream,
    .top_highlight = {2, "rgba(255,255,255,.8)"}, .can_be_recoloured = true, .disabled_alpha = 0.45};
// With radius 14, the ends are fully round only on a face up to 28 units high. Styles with ROUND
// have round ends at any size.
inline constexpr BoxStyle PILL_STYLE = {
    .corners = 14, .ledge = {3, PALETTE.wall_deep}, .fill = PALETTE.cream, .can_be_recoloured = true};
inline constexpr BoxStyle DIALOG_STYLE = {
    .corners = 30, .shadow = {14, 30, "rgba(110,62,58,.28)", true}, .ledge = {7, PALETTE.wall_deep},
    .fill = {"#FFFBF5", PALETTE.cream}, .top_highlight = {3, "white"}};
// The fill is slightly transparent, so is_opaque() is false and the shadow is also painted beneath
// the face.
inline constexpr BoxStyle CLOCK_STYLE = {
    .corners = ROUND, .shadow = {5, 10, shadow_colour(0.1), true}, .ledge = {3, "rgba(200,160,140,.45)"},
    .fill = {"rgba(255,253,248,.95)", "rgba(255,246,236,.92)"}, .top_highlight = {2, HIGHLIGHT}};
inline constexpr BoxStyle CODE_STYLE = {.corners = 12, .fill = PALETTE.wall};
// The highlight band has a shadow colour here, which makes the field look sunken. It starts inside
// the frame, 2 units from the box's edge.
inline constexpr BoxStyle INPUT_STYLE = {
    .corners = 14, .frame = {2, PALETTE.wall_deep}, .fill = "white", .top_highlight = {2, shadow_colour(0.1)}};
// The ledge is inside, so the toast with its ledge stays within the control's height.
inline constexpr BoxStyle CREAM_TOAST_STYLE = {
    .corners = 18, .shadow = {4, 10, shadow_colour(0.14), true}, .ledge = {3, "rgba(200,160,140,.5)", true},
    .fill = "#FFFAF2"};
inline constexpr BoxStyle PLUM_TOAST_STYLE = {
    .corners = ROUND, .shadow = {5, 12, shadow_colour(0.18), true}, .fill = PALETTE.plum.with_alpha(0.96f)};

// ---- buttons ----

inline constexpr BoxStyle FLAT_STYLE = {
    .corners = 18, .press_depth = 2, .shadow = {6, 10, shadow_colour(0.1)}, .ledge = {4, PALETTE.wall_deep},
    .fill = CREAM_GRADIENT, .top_highlight = {2, HIGHLIGHT}, .can_be_recoloured = true};
// For ordinary buttons in dialogs. Both are usually cream, so these buttons are white and have a ring.
inline constexpr BoxStyle WHITE_STYLE = FLAT_STYLE.with([](BoxStyle& style) {
    style.fill = {"#FFFFFF", "#FFF8F0"};
    style.rings[0] = {2, PALETTE.wall};
});
// BoxStyleSkin::style_for doesn't look at in_dialog, so this style by itself paints exactly like
// FLAT_STYLE.
inline constexpr BoxStyle SOFT_STYLE = FLAT_STYLE.with([](BoxStyle& style) { style.in_dialog = &WHITE_STYLE; });
// The press depth stays 2, so a pressed button still shows 1 unit of its ledge.
inline constexpr BoxStyle SMALL_STYLE = FLAT_STYLE.with([](BoxStyle& style) {
    style.corners = 16;
    style.shadow.drop = 5;
    style.ledge.height = 3;
});

// A pressed style replaces the whole style, so it must repeat the corners, ledge and press depth.
// Without its own press_depth, the face wouldn't sink. It is declared first because BIG_STYLE
// copies it and points to it.
inline constexpr BoxStyle BIG_PRESSED_STYLE = {
    .corners = 22, .press_depth = 3, .shadow = {8, 14, "rgba(90,50,96,.22)"}, .ledge = {5, PALETTE.plum_deep},
    .fill = {"#A272A6", "#86548A", "#7A4A7E"}, .top_highlight = {3, "rgba(255,255,255,.22)"},
    .text_colour = PALETTE.cream, .can_be_recoloured = true};
inline constexpr BoxStyle BIG_STYLE = BIG_PRESSED_STYLE.with([](BoxStyle& style) {
    style.top_highlight.colour = "rgba(255,255,255,.28)";
    style.bottom_shade = {2, "rgba(90,50,96,.25)"};
    style.pressed = &BIG_PRESSED_STYLE;
});

// While a chip with CHIP_STYLE is selected, its disabled opacity still comes from CHIP_STYLE,
// because BoxStyleSkin::disabled_alpha() reads the skin's own style.
inline constexpr BoxStyle CHIP_SELECTED_STYLE = {
    .corners = ROUND, .fill = PALETTE.plum, .text_colour = PALETTE.cream, .disabled_alpha = 0.45};
inline constexpr BoxStyle CHIP_STYLE = {
    .corners = ROUND, .fill = PALETTE.wall, .disabled_alpha = 0.45, .selected = &CHIP_SELECTED_STYLE};
// The ledge is as high as in TAB_STYLE, so a tab keeps its outline when it is selected.
inline constexpr BoxStyle TAB_SELECTED_STYLE = {
    .corners = 14, .ledge = {3, PALETTE.plum_deep}, .fill = PALETTE.plum, .text_colour = PALETTE.cream};
inline constexpr BoxStyle TAB_STYLE = {
    .corners = 14, .ledge = {3, PALETTE.wall_deep}, .fill = PALETTE.cream, .selected = &TAB_SELECTED_STYLE};

// Only the fill differs from ROUND_STYLE. Keep the other values equal in both, or the button
// changes its shape while it is pressed.
inline constexpr BoxStyle ROUND_PRESSED_STYLE = {
    .corners = ROUND, .press_depth = 3, .ledge = {4, PALETTE.wall_deep}, .fill = "#F3E9F4"};
inline constexpr BoxStyle ROUND_STYLE = {
    .corners = ROUND, .press_depth = 3, .ledge = {4, PALETTE.wall_deep}, .fill = PALETTE.cream,
    .pressed = &ROUND_PRESSED_STYLE};
inline constexpr BoxStyle SWAT_PRESSED_STYLE = {
    .corners = ROUND, .press_depth = 3, .ledge = {5, PALETTE.plum_deep}, .fill = "#7E4C89"};
inline constexpr BoxStyle SWAT_STYLE = {
    .corners = ROUND, .press_depth = 3, .ledge = {5, PALETTE.plum_deep}, .fill = PALETTE.plum,
    .pressed = &SWAT_PRESSED_STYLE};

// This ring covers the strip from 3 to 5 units inside the edge. The plum ring of a selected swatch
// covers 0 to 3, so the two lines touch without overlapping.
inline constexpr BoxStyle::Ring SWATCH_EDGE = {2, "rgba(0,0,0,.12)", 3};
// can_be_recoloured has to be set here too, since replacement_fill() asks the style that is shown.
// Otherwise a swatch would turn white when selected. The 16 corner points equal the number that
// draw_ring uses, so fill and rings have matching curves.
inline constexpr BoxStyle SWATCH_SELECTED_STYLE = {
    .corners = ROUND, .fill = "white", .rings = {{SWATCH_EDGE, {3, PALETTE.plum}}}, .can_be_recoloured = true,
    .corner_points = 16};
inline constexpr BoxStyle SWATCH_STYLE = {
    .corners = ROUND, .fill = "white", .rings = {{SWATCH_EDGE}}, .can_be_recoloured = true, .corner_points = 16,
    .selected = &SWATCH_SELECTED_STYLE};

// There is no press depth and no pressed style, so pressing doesn't change how this box is
// painted.
inline constexpr BoxStyle LEVEL_STYLE = {
    .corners = 20, .ledge = {4, PALETTE.wall_deep}, .fill = PALETTE.cream, .can_be_recoloured = true,
    .disabled_alpha = 0.45};
// This style can't be recoloured, so a skin's fill_colour has no effect on it.
inline constexpr BoxStyle GOLD_STYLE = {
    .corners = 14, .press_depth = 2, .ledge = {3, "#B8862C"}, .fill = PALETTE.butter_deep};

}  // namespace tuft::kit
