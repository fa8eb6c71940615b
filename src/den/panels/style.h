// How the den's panels look: their styles, their kinds of buttons, and the small things that several of them show.
//
//     row.add(kit::button("Care", den::NAV, [this] { … }));
//     column.add(den::card()).add(kit::label("Fuzzy yarn", 16));
//
// A kind that can be chosen shows its other style after kit::set_selected(button, true). Text, dialogs, sliders and the
// like are the kit's.
#pragma once
#include <functional>
#include <memory>
#include <string_view>

#include "kit/buttons.h"
#include "kit/page.h"
#include "kit/text.h"

namespace tuft::den {

// ---- colours that only the panels have

inline constexpr Colour PLUM_FILL = "#86548A";  // what most players want next
inline constexpr Colour MINT_FILL = "#7EC4A4";
inline constexpr Colour PALE_FILL = "#F9E8DB";  // beside the point: close, swap
inline constexpr Colour SHEET_FILL = "#FFFBF5";
inline constexpr Colour CARD_RING = "#FBEDE2";

inline constexpr double DOCK_COMES = 0.25;  // seconds

// ---- styles

// What can be pressed stands on a ledge of this height and sinks onto it. The ledge is a part of the button: nothing
// hangs below.
constexpr kit::BoxStyle raised(double corners, const kit::Fill& fill, double ledge, Colour ledge_colour,
                                Colour text = INK) {
    return {.corners = corners, .press_depth = 2, .shadow = {3, 8, shadow_colour(0.1)},
            .ledge = {ledge, ledge_colour, true}, .fill = fill,
            .top_highlight = {2, "rgba(255,255,255,.55)"}, .text_colour = text, .disabled_alpha = 0.5};
}
constexpr kit::BoxStyle plum(double corners, double ledge) {
    return raised(corners, {"#9A649E", PLUM_FILL, "#7D4D81"}, ledge, PALETTE.plum_deep, PALETTE.cream)
        .with([](kit::BoxStyle& s) { s.top_highlight.colour = "rgba(255,255,255,.22)"; });
}
constexpr kit::BoxStyle green(double corners, const kit::Fill& fill, double ledge) {
    return raised(corners, fill, ledge, PALETTE.done_deep, INK)
        .with([](kit::BoxStyle& s) { s.top_highlight.colour = "rgba(255,255,255,.3)"; });
}
// The same style with a line around it.
constexpr kit::BoxStyle ringed(kit::BoxStyle style, double width, Colour ring) {
    return style.with([=](kit::BoxStyle& s) { s.rings[0] = {width, ring}; });
}
// The same style for something that can be chosen, and how it looks then.
constexpr kit::BoxStyle selectable(kit::BoxStyle style, const kit::BoxStyle& selected) {
    return style.with([&](kit::BoxStyle& s) { s.selected = &selected; });
}
// A choice: flat and white with a line around it, which tells whether it is the one.
constexpr kit::BoxStyle choice(double corners, Colour ring, double width, const kit::Fill& fill = "white") {
    return {.corners = corners, .press_depth = 1, .ledge = {2, ring, true}, .fill = fill, .rings = {{{width, ring}}}, .disabled_alpha = 0.5};
}

inline constexpr kit::BoxStyle NAV_STYLE = raised(20, kit::CREAM_GRADIENT, 4, PALETTE.wall_deep);
inline constexpr kit::BoxStyle NAV_MAIN_STYLE = plum(20, 4);
inline constexpr kit::BoxStyle TOOL_STYLE = raised(18, kit::CREAM_GRADIENT, 4, PALETTE.wall_deep);
inline constexpr kit::BoxStyle TOOL_DONE_STYLE = green(18, PALETTE.done, 4);
inline constexpr kit::BoxStyle ROUND_STYLE = raised(22, kit::CREAM_GRADIENT, 3, PALETTE.wall_deep);
inline constexpr kit::BoxStyle SMALL_STYLE = raised(16, kit::CREAM_GRADIENT, 3, PALETTE.wall_deep);
inline constexpr kit::BoxStyle CLOSE_STYLE = raised(16, PALE_FILL, 3, PALETTE.wall_deep);
inline constexpr kit::BoxStyle MINOR_STYLE = raised(14, PALE_FILL, 3, PALETTE.wall_deep);
inline constexpr kit::BoxStyle CARE_STYLE = ringed(raised(16, kit::CREAM_GRADIENT, 4, PALETTE.wall), 2, PALETTE.wall);
// White on a sheet, whose cream would swallow it.
inline constexpr kit::BoxStyle SHEET_LINK_STYLE =
    ringed(raised(16, {"#FFFFFF", "#FFF8F0"}, 4, PALETTE.wall_deep), 2, PALETTE.wall);
inline constexpr kit::BoxStyle TREAT_STYLE = raised(16, PALETTE.rose, 3, PALETTE.rose_deep);
inline constexpr kit::BoxStyle WATER_STYLE = raised(18, PALETTE.sky, 4, PALETTE.sky_deep);
inline constexpr kit::BoxStyle ZOOM_STYLE = {.corners = 22, .press_depth = 2, .disabled_alpha = 0.45};

// While there is nothing to be done in a sheet, its buttons lie flat and say why.
inline constexpr kit::BoxStyle IDLE_STYLE = {.corners = 16, .fill = PALETTE.wall, .text_colour = INK.with_alpha(0.8f), .disabled_alpha = 1};
constexpr kit::BoxStyle in_sheet(kit::BoxStyle style) {
    return style.with([](kit::BoxStyle& s) { s.disabled = &IDLE_STYLE, s.disabled_alpha = 1; });
}
inline constexpr kit::BoxStyle BUY_STYLE = in_sheet(plum(16, 3));
inline constexpr kit::BoxStyle USE_STYLE = in_sheet(green(16, MINT_FILL, 3));

inline constexpr kit::BoxStyle TILE_ON = ringed(raised(18, kit::CREAM_GRADIENT, 4, PALETTE.plum), 3, PALETTE.plum);
inline constexpr kit::BoxStyle TILE_STYLE = selectable(raised(18, kit::CREAM_GRADIENT, 4, PALETTE.wall_deep), TILE_ON);
inline constexpr kit::BoxStyle DOOR_STYLE = ringed(raised(18, "#FFF3DA", 4, "#F8DDA2"), 2, "#F8DDA2");

inline constexpr kit::BoxStyle CHIP_ON = choice(18, PALETTE.plum, 3);
inline constexpr kit::BoxStyle CHIP_STYLE = selectable(choice(18, PALETTE.wall, 2), CHIP_ON);
inline constexpr kit::BoxStyle TITLE_ON = choice(18, PALETTE.butter_deep, 2, PALETTE.butter);
inline constexpr kit::BoxStyle TITLE_STYLE = selectable(choice(18, PALETTE.wall, 2), TITLE_ON);

// ---- kinds of buttons

inline constexpr kit::ButtonKind NAV = {.style = NAV_STYLE, .font = {15, 600}, .padding = {4, 4, 4, 8}, .min_size = {0, 62}, .gap = 1};  // below the den
inline constexpr kit::ButtonKind NAV_MAIN = {.style = NAV_MAIN_STYLE, .font = {15, 600}, .padding = {4, 4, 4, 8}, .min_size = {0, 62}, .gap = 1};
inline constexpr kit::ButtonKind TOOL = {.style = TOOL_STYLE, .font = {16, 600}, .padding = {8, 4, 8, 8}, .min_size = {0, 50}, .gap = 7};
inline constexpr kit::ButtonKind TOOL_DONE = {.style = TOOL_DONE_STYLE, .font = {16, 600}, .padding = {8, 4, 8, 8}, .min_size = {0, 50}, .gap = 7};
inline constexpr kit::ButtonKind CARE = {.style = CARE_STYLE, .font = {15, 600}, .padding = {4, 4, 4, 8}, .min_size = {0, 46}, .gap = 6};  // under a need
inline constexpr kit::ButtonKind TREAT = {.style = TREAT_STYLE, .font = {15, 600}, .padding = {10, 4, 10, 7}, .min_size = {0, 40}, .gap = 6};
inline constexpr kit::ButtonKind WATER = {.style = WATER_STYLE, .padding = {10, 4, 10, 8}, .min_size = {0, 50}};

inline constexpr kit::ButtonKind COUNT = {.style = ROUND_STYLE, .font = {18, 700}, .padding = {9, 2, 13, 5}, .min_size = {0, 44}, .gap = 6};  // biscuits, hearts
inline constexpr kit::ButtonKind WISHES = {.style = ROUND_STYLE, .font = {15, 600}, .padding = {12, 2, 6, 5}, .min_size = {0, 44}};
inline constexpr kit::ButtonKind SQUARE = {.style = SMALL_STYLE, .font = {16, 600}, .padding = {0, 0, 0, 3}, .min_size = {44, 44}};  // an icon alone
inline constexpr kit::ButtonKind ZOOM = {.style = ZOOM_STYLE, .font = {17, 600}, .padding = 0, .min_size = {44, 44}};
inline constexpr kit::ButtonKind CLOSE = {.style = CLOSE_STYLE, .font = {17, 600}, .padding = {0, 0, 0, 3}, .min_size = {44, 44}};   // a sheet
inline constexpr kit::ButtonKind MINOR = {.style = MINOR_STYLE, .font = {15, 600}, .padding = {12, 4, 12, 7}, .min_size = {0, 36}};  // close the dock, swap a wish

inline constexpr kit::ButtonKind BUY = {.style = BUY_STYLE, .font = {16, 600}, .padding = {10, 4, 10, 7}, .min_size = {0, 44}, .gap = 6};  // a sheet's main thing
inline constexpr kit::ButtonKind USE = {.style = USE_STYLE, .font = {16, 600}, .padding = {10, 4, 10, 7}, .min_size = {0, 44}, .gap = 6};  // place it, use it

inline constexpr kit::ButtonKind SHEET_LINK = {.style = SHEET_LINK_STYLE, .font = {15, 600}, .padding = {12, 4, 12, 7}, .min_size = {110, 48}};  // one leads to another

inline constexpr kit::ButtonKind TILE = {.style = TILE_STYLE, .font = {11, 700}, .padding = {2, 4, 2, 6}, .min_size = {78, 86}};       // in the tray
inline constexpr kit::ButtonKind DOOR_TILE = {.style = DOOR_STYLE, .font = {11, 700}, .padding = {2, 4, 2, 6}, .min_size = {78, 86}};  // leads to other tiles
inline constexpr kit::ButtonKind SEED = {.style = CHIP_STYLE, .font = {13, 600}, .padding = {8, 2, 11, 4}, .min_size = {0, 36}, .gap = 5};
inline constexpr kit::ButtonKind TITLE = {.style = TITLE_STYLE, .font = {14, 600}, .padding = {12, 4, 12, 6}, .min_size = {0, 34}};

inline constexpr kit::ButtonKind PHOTO_CHIP = {.style = selectable(choice(16, PALETTE.wall, 2), CHIP_ON),
                                               .font = {11, 600}, .padding = {4, 5, 4, 7}, .min_size = {80, 94}};
inline constexpr kit::ButtonKind PHOTO = {.style = SMALL_STYLE, .font = {16, 600}, .padding = {10, 4, 10, 7}, .min_size = {0, 46}, .gap = 6};
inline constexpr kit::ButtonKind SNAP = {.style = plum(16, 4), .font = {18, 600}, .padding = {10, 4, 10, 8}, .min_size = {0, 46}, .gap = 7};

// ---- panels

inline constexpr kit::BoxStyle DOCK_STYLE = {.corners = 22, .shadow = {3, 8, shadow_colour(0.1), true},
                                            .ledge = {4, PALETTE.wall_deep, true}, .fill = PALETTE.cream,
                                            .top_highlight = {2, "rgba(255,255,255,.8)"}};
// Cards in a sheet.
constexpr kit::BoxStyle card_style(double corners = 20, const kit::Fill& fill = "white", Colour ring = CARD_RING) {
    return {.corners = corners, .shadow = {3, 8, shadow_colour(0.1), true}, .ledge = {3, ring, true}, .fill = fill, .rings = {{{2, ring}}}};
}
std::unique_ptr<Panel> card(const kit::BoxStyle& style = card_style(), Edges padding = {8, 8, 8, 10});

// ---- what is written in sheets

std::unique_ptr<Label> sheet_text(std::string_view text);       // what a sheet is about, over its whole width
std::unique_ptr<Label> section_heading(std::string_view text);  // a heading
std::unique_ptr<Label> wrapped(std::unique_ptr<Label> label, Align align = Align::left);

// ---- what lies on buttons

// A red count in the upper right corner; nothing while it is 0.
class Badge : public Panel {
public:
    Badge();
    void show_count(int count);

private:
    Label* count_;
};

// A picture of the den's art, painted for a box of `painted` units and shown at its own size. What reaches over is cut.
class ArtBox : public Control {
public:
    using Painter = std::function<void(Ctx&, const Rect&)>;
    ArtBox(Painter paint, Vec2 painted, Vec2 shown);
    void redraw_art() { art_->redraw(); }  // its model has changed
    // It may come a few frames late, as only so many of these are painted in one: for sheets full of pictures that nobody has seen yet.
    void paint_when_idle() { waits_ = true; }
    // Paints it anew in every frame, after set_updating(true).
    void update(double) override { redraw_art(); }

private:
    bool has_turn();
    PaintBox* art_;
    bool waits_ = false;
};
std::unique_ptr<ArtBox> art_box(ArtBox::Painter paint, Vec2 painted, Vec2 shown = {});  // `shown`: as large as painted, unless told otherwise

}  // namespace tuft::den
