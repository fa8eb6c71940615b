// The look of the den's panels: box styles, kinds of buttons, and small controls that several panels use. Text, dialogs
// and sliders are the same everywhere in the game: see kit/.
//
//     row.add(kit::button("Care", den::NAV, [this] { … }));
//     column.add(den::card()).add(kit::label("Fuzzy yarn", 16));
//
// Some kinds of buttons have a second style for a selected button. kit::set_selected(button, true) changes to that
// style.
#pragma once
#include <functional>
#include <memory>
#include <string_view>

#include "kit/buttons.h"
#include "kit/page.h"
#include "kit/text.h"

namespace tuft::den {

inline constexpr double DOCK_SHOW_SECONDS = 0.25;  // seconds that a dock takes to appear

// ---- colours

inline constexpr Colour PLUM_FILL = "#86548A";  // the most important button
inline constexpr Colour MINT_FILL = "#7EC4A4";
inline constexpr Colour PALE_FILL = "#F9E8DB";  // unimportant buttons, such as "Close"
inline constexpr Colour SHEET_FILL = "#FFFBF5";
inline constexpr Colour CARD_RING = "#FBEDE2";

// ---- box styles

// Returns the style of a raised button. The button has a darker ledge at the bottom, and sinks a little when it is
// pressed. The ledge is part of the button's height.
constexpr kit::BoxStyle raised_style(double corners, const kit::Fill& fill, double ledge, Colour ledge_colour,
                                     Colour text = INK) {
    return {.corners = corners, .press_depth = 2, .shadow = {3, 8, shadow_colour(0.1)},
            .ledge = {ledge, ledge_colour, true}, .fill = fill,
            .top_highlight = {2, "rgba(255,255,255,.55)"}, .text_colour = text, .disabled_alpha = 0.5};
}
constexpr kit::BoxStyle plum_style(double corners, double ledge) {
    return raised_style(corners, {"#9A649E", PLUM_FILL, "#7D4D81"}, ledge, PALETTE.plum_deep, PALETTE.cream)
        .with([](kit::BoxStyle& style) { style.top_highlight.colour = "rgba(255,255,255,.22)"; });
}
constexpr kit::BoxStyle green_style(double corners, const kit::Fill& fill, double ledge) {
    return raised_style(corners, fill, ledge, PALETTE.done_deep, INK)
        .with([](kit::BoxStyle& style) { style.top_highlight.colour = "rgba(255,255,255,.3)"; });
}
// Returns the style of a flat button with a coloured line around it.
constexpr kit::BoxStyle flat_style(double corners, Colour ring, double ring_width, const kit::Fill& fill = "white") {
    return {.corners = corners, .press_depth = 1, .ledge = {2, ring, true}, .fill = fill,
            .rings = {{{ring_width, ring}}}, .disabled_alpha = 0.5};
}
// Returns the style of a white card. `ring` is the colour of its ledge and of the line around it.
constexpr kit::BoxStyle card_style(double corners = 20, const kit::Fill& fill = "white", Colour ring = CARD_RING) {
    return {.corners = corners, .shadow = {3, 8, shadow_colour(0.1), true}, .ledge = {3, ring, true}, .fill = fill,
            .rings = {{{2, ring}}}};
}

// Returns a copy of the style with a line around the box.
constexpr kit::BoxStyle with_ring(kit::BoxStyle style, double width, Colour ring) {
    return style.with([=](kit::BoxStyle& copy) { copy.rings[0] = {width, ring}; });
}
// Returns a copy of the style that changes to `selected` while the button is selected. `selected` has to be a constant,
// because the copy keeps a pointer to it.
constexpr kit::BoxStyle with_selected(kit::BoxStyle style, const kit::BoxStyle& selected) {
    return style.with([&](kit::BoxStyle& copy) { copy.selected = &selected; });
}

// The style of a disabled button in a sheet. The button is flat but not faded, because its text says why it can't be
// pressed.
inline constexpr kit::BoxStyle DISABLED_IN_SHEET_STYLE = {
    .corners = 16, .fill = PALETTE.wall, .text_colour = INK.with_alpha(0.8f), .disabled_alpha = 1};
// Returns a copy of the style that changes to DISABLED_IN_SHEET_STYLE while the button is disabled.
constexpr kit::BoxStyle in_sheet(kit::BoxStyle style) {
    return style.with([](kit::BoxStyle& copy) {
        copy.disabled = &DISABLED_IN_SHEET_STYLE;
        copy.disabled_alpha = 1;
    });
}

inline constexpr kit::BoxStyle NAV_STYLE = raised_style(20, kit::CREAM_GRADIENT, 4, PALETTE.wall_deep);
inline constexpr kit::BoxStyle NAV_MAIN_STYLE = plum_style(20, 4);
inline constexpr kit::BoxStyle TOOL_STYLE = raised_style(18, kit::CREAM_GRADIENT, 4, PALETTE.wall_deep);
inline constexpr kit::BoxStyle TOOL_DONE_STYLE = green_style(18, PALETTE.done, 4);
inline constexpr kit::BoxStyle ROUND_STYLE = raised_style(22, kit::CREAM_GRADIENT, 3, PALETTE.wall_deep);
inline constexpr kit::BoxStyle SMALL_STYLE = raised_style(16, kit::CREAM_GRADIENT, 3, PALETTE.wall_deep);
inline constexpr kit::BoxStyle CLOSE_STYLE = raised_style(16, PALE_FILL, 3, PALETTE.wall_deep);
inline constexpr kit::BoxStyle MINOR_STYLE = raised_style(14, PALE_FILL, 3, PALETTE.wall_deep);
inline constexpr kit::BoxStyle CARE_STYLE =
    with_ring(raised_style(16, kit::CREAM_GRADIENT, 4, PALETTE.wall), 2, PALETTE.wall);
// This style is white instead of cream, because the sheet itself is cream.
inline constexpr kit::BoxStyle SHEET_LINK_STYLE =
    with_ring(raised_style(16, {"#FFFFFF", "#FFF8F0"}, 4, PALETTE.wall_deep), 2, PALETTE.wall);
inline constexpr kit::BoxStyle TREAT_STYLE = raised_style(16, PALETTE.rose, 3, PALETTE.rose_deep);
inline constexpr kit::BoxStyle WATER_STYLE = raised_style(18, PALETTE.sky, 4, PALETTE.sky_deep);
inline constexpr kit::BoxStyle ZOOM_STYLE = {.corners = 22, .press_depth = 2, .disabled_alpha = 0.45};
inline constexpr kit::BoxStyle BUY_STYLE = in_sheet(plum_style(16, 3));
inline constexpr kit::BoxStyle USE_STYLE = in_sheet(green_style(16, MINT_FILL, 3));

inline constexpr kit::BoxStyle SELECTED_TILE_STYLE =
    with_ring(raised_style(18, kit::CREAM_GRADIENT, 4, PALETTE.plum), 3, PALETTE.plum);
inline constexpr kit::BoxStyle TILE_STYLE =
    with_selected(raised_style(18, kit::CREAM_GRADIENT, 4, PALETTE.wall_deep), SELECTED_TILE_STYLE);
inline constexpr kit::BoxStyle LINK_TILE_STYLE = with_ring(raised_style(18, "#FFF3DA", 4, "#F8DDA2"), 2, "#F8DDA2");

inline constexpr kit::BoxStyle SELECTED_CHIP_STYLE = flat_style(18, PALETTE.plum, 3);
inline constexpr kit::BoxStyle CHIP_STYLE = with_selected(flat_style(18, PALETTE.wall, 2), SELECTED_CHIP_STYLE);
inline constexpr kit::BoxStyle SELECTED_TITLE_STYLE = flat_style(18, PALETTE.butter_deep, 2, PALETTE.butter);
inline constexpr kit::BoxStyle TITLE_STYLE = with_selected(flat_style(18, PALETTE.wall, 2), SELECTED_TITLE_STYLE);

// The style of the docks below the den.
inline constexpr kit::BoxStyle DOCK_STYLE = {.corners = 22, .shadow = {3, 8, shadow_colour(0.1), true},
                                             .ledge = {4, PALETTE.wall_deep, true}, .fill = PALETTE.cream,
                                             .top_highlight = {2, "rgba(255,255,255,.8)"}};

// ---- kinds of buttons

// The buttons of LiveDock: "Care", "Shop", "Decorate", and the main button "House".
inline constexpr kit::ButtonKind NAV = {
    .style = NAV_STYLE, .font = {15, 600}, .padding = {4, 4, 4, 8}, .min_size = {0, 62}, .gap = 1};
inline constexpr kit::ButtonKind NAV_MAIN = {
    .style = NAV_MAIN_STYLE, .font = {15, 600}, .padding = {4, 4, 4, 8}, .min_size = {0, 62}, .gap = 1};
// WISHES is the button that shows the day's wishes. COUNTER is for buttons with a number of biscuits or hearts.
inline constexpr kit::ButtonKind WISHES = {
    .style = ROUND_STYLE, .font = {15, 600}, .padding = {12, 2, 6, 5}, .min_size = {0, 44}};
inline constexpr kit::ButtonKind COUNTER = {
    .style = ROUND_STYLE, .font = {18, 700}, .padding = {9, 2, 13, 5}, .min_size = {0, 44}, .gap = 6};

// The buttons of DecoDock: "Turn", "Put away" and "Done".
inline constexpr kit::ButtonKind TOOL = {
    .style = TOOL_STYLE, .font = {16, 600}, .padding = {8, 4, 8, 8}, .min_size = {0, 50}, .gap = 7};
inline constexpr kit::ButtonKind TOOL_DONE = {
    .style = TOOL_DONE_STYLE, .font = {16, 600}, .padding = {8, 4, 8, 8}, .min_size = {0, 50}, .gap = 7};
// The tiles in the tray of DecoDock. A LINK_TILE leads to other tiles.
inline constexpr kit::ButtonKind TILE = {
    .style = TILE_STYLE, .font = {11, 700}, .padding = {2, 4, 2, 6}, .min_size = {78, 86}};
inline constexpr kit::ButtonKind LINK_TILE = {
    .style = LINK_TILE_STYLE, .font = {11, 700}, .padding = {2, 4, 2, 6}, .min_size = {78, 86}};

// The buttons of CareDock: CARE is for the button below each need, and TREAT for "Treat".
inline constexpr kit::ButtonKind CARE = {
    .style = CARE_STYLE, .font = {15, 600}, .padding = {4, 4, 4, 8}, .min_size = {0, 46}, .gap = 6};
inline constexpr kit::ButtonKind TREAT = {
    .style = TREAT_STYLE, .font = {15, 600}, .padding = {10, 4, 10, 7}, .min_size = {0, 40}, .gap = 6};

// The buttons of PhotoBar: the frames, poses and stamps to choose from, the buttons below them, and the main button
// "Snap".
inline constexpr kit::ButtonKind PHOTO_CHIP = {
    .style = with_selected(flat_style(16, PALETTE.wall, 2), SELECTED_CHIP_STYLE),
    .font = {11, 600}, .padding = {4, 5, 4, 7}, .min_size = {80, 94}};
inline constexpr kit::ButtonKind PHOTO = {
    .style = SMALL_STYLE, .font = {16, 600}, .padding = {10, 4, 10, 7}, .min_size = {0, 46}, .gap = 6};
inline constexpr kit::ButtonKind SNAP = {
    .style = plum_style(16, 4), .font = {18, 600}, .padding = {10, 4, 10, 8}, .min_size = {0, 46}, .gap = 7};

// Buttons with only an icon. ZOOM is for zooming the den, and CLOSE for closing a sheet.
inline constexpr kit::ButtonKind SQUARE = {
    .style = SMALL_STYLE, .font = {16, 600}, .padding = {0, 0, 0, 3}, .min_size = {44, 44}};
inline constexpr kit::ButtonKind ZOOM = {
    .style = ZOOM_STYLE, .font = {17, 600}, .padding = 0, .min_size = {44, 44}};
inline constexpr kit::ButtonKind CLOSE = {
    .style = CLOSE_STYLE, .font = {17, 600}, .padding = {0, 0, 0, 3}, .min_size = {44, 44}};

// Buttons in sheets. BUY is for the main action, USE for something that the player owns, and SHEET_LINK for opening
// something else.
inline constexpr kit::ButtonKind BUY = {
    .style = BUY_STYLE, .font = {16, 600}, .padding = {10, 4, 10, 7}, .min_size = {0, 44}, .gap = 6};
inline constexpr kit::ButtonKind USE = {
    .style = USE_STYLE, .font = {16, 600}, .padding = {10, 4, 10, 7}, .min_size = {0, 44}, .gap = 6};
inline constexpr kit::ButtonKind SHEET_LINK = {
    .style = SHEET_LINK_STYLE, .font = {15, 600}, .padding = {12, 4, 12, 7}, .min_size = {110, 48}};
inline constexpr kit::ButtonKind WATER = {.style = WATER_STYLE, .padding = {10, 4, 10, 8}, .min_size = {0, 50}};
inline constexpr kit::ButtonKind SEED = {
    .style = CHIP_STYLE, .font = {13, 600}, .padding = {8, 2, 11, 4}, .min_size = {0, 36}, .gap = 5};
inline constexpr kit::ButtonKind TITLE = {
    .style = TITLE_STYLE, .font = {14, 600}, .padding = {12, 4, 12, 6}, .min_size = {0, 34}};
// An unimportant button: "Close" in a dock, "Swap" next to a wish.
inline constexpr kit::ButtonKind MINOR = {
    .style = MINOR_STYLE, .font = {15, 600}, .padding = {12, 4, 12, 7}, .min_size = {0, 36}};

// ---- cards and text in sheets

std::unique_ptr<Panel> card(const kit::BoxStyle& style = card_style(), Edges padding = {8, 8, 8, 10});
std::unique_ptr<Label> sheet_text(std::string_view text);       // a wrapped paragraph
std::unique_ptr<Label> section_heading(std::string_view text);
// Makes a label wrap its text between words, and returns the label.
std::unique_ptr<Label> wrapped(std::unique_ptr<Label> label, Align align = Align::left);

// ---- on buttons

// A red badge with a number, in the upper right corner of its parent. It is hidden while the number is 0.
class Badge : public Panel {
public:
    Badge();
    void show_count(int count);

private:
    Label* count_;
};

// A control that shows a picture, such as one from den/art. It keeps the picture, and only paints it again after
// redraw_art().
class ArtBox : public Control {
public:
    // Draws the picture into a box, whose top left corner is at (0, 0).
    using Painter = std::function<void(Ctx&, const Rect& box)>;
    // `paint` gets a box of `painted_size`. The picture is then scaled to the size of the control, which is at least
    // `min_size`. Anything outside the box is clipped.
    ArtBox(Painter paint, Vec2 painted_size, Vec2 min_size);

    void redraw_art() { art_->redraw(); }
    // Delays the first painting if necessary, because only two such boxes are painted in each frame. Call this for
    // pictures that take long to paint, if a sheet contains many of them.
    void delay_first_paint() { is_waiting_ = true; }

private:
    PaintBox* art_;
    bool is_waiting_ = false;
};
// Makes an ArtBox. Without `min_size`, its minimum size is `painted_size`.
std::unique_ptr<ArtBox> art_box(ArtBox::Painter paint, Vec2 painted_size, Vec2 min_size = {});

}  // namespace tuft::den
