// How the den's panels look: their faces, their kinds of buttons, and the small things that several of them show.
//
//     row.add(kit::button("Care", den::NAV, [this] { … }));
//     column.add(den::card()).add(kit::label("Fuzzy yarn", 16));
//
// A kind that can be chosen shows its other face after kit::set_selected(button, true). Text, dialogs, sliders and the like are the kit's.
#pragma once
#include <functional>
#include <memory>
#include <string_view>

#include "kit/buttons.h"
#include "kit/page.h"
#include "kit/text.h"

namespace tuft::den {

// ---- colours that only the panels have

inline constexpr Colour PLUM_FACE = "#86548A";   // what most players want next
inline constexpr Colour MINT_FACE = "#7EC4A4";
inline constexpr Colour PALE_FACE = "#F9E8DB";   // beside the point: close, swap
inline constexpr Colour SHEET_FACE = "#FFFBF5";
inline constexpr Colour CARD_RING = "#FBEDE2";

inline constexpr double DOCK_COMES = 0.25;       // seconds

// ---- faces

// What can be pressed stands on a lip of this height and sinks onto it. The lip is a part of the button: nothing hangs below.
constexpr kit::Face raised(double corners, const kit::Fill& fill, double lip, Colour lip_colour, Colour words = INK) {
    return {.corners = corners, .sink = 2, .shadow = {3, 8, shadow(0.1)}, .lip = {lip, lip_colour, true}, .fill = fill,
            .gleam = {2, "rgba(255,255,255,.55)"}, .words = words, .disabled_alpha = 0.5};
}
constexpr kit::Face plum(double corners, double lip) {
    return raised(corners, {"#9A649E", PLUM_FACE, "#7D4D81"}, lip, STYLE_D.plumDeep, STYLE_D.cream)
        .with([](kit::Face& f) { f.gleam.colour = "rgba(255,255,255,.22)"; });
}
constexpr kit::Face green(double corners, const kit::Fill& fill, double lip) {
    return raised(corners, fill, lip, STYLE_D.doneDeep, INK).with([](kit::Face& f) { f.gleam.colour = "rgba(255,255,255,.3)"; });
}
// A choice: flat and white with a line around it, which tells whether it is the one.
constexpr kit::Face choice(double corners, Colour ring, double width, const kit::Fill& fill = "white") {
    return {.corners = corners, .sink = 1, .lip = {2, ring, true}, .fill = fill, .rings = {{{width, ring}}}, .disabled_alpha = 0.5};
}

inline constexpr kit::Face NAV_FACE = raised(20, kit::CREAMY, 4, STYLE_D.wallDeep), NAV_MAIN_FACE = plum(20, 4);
inline constexpr kit::Face TOOL_FACE = raised(18, kit::CREAMY, 4, STYLE_D.wallDeep), TOOL_DONE_FACE = green(18, STYLE_D.done, 4);
inline constexpr kit::Face ROUND_FACE = raised(22, kit::CREAMY, 3, STYLE_D.wallDeep), SMALL_FACE = raised(16, kit::CREAMY, 3, STYLE_D.wallDeep);
inline constexpr kit::Face PALE = raised(16, PALE_FACE, 3, STYLE_D.wallDeep), PALE_SMALL = raised(14, PALE_FACE, 3, STYLE_D.wallDeep);
inline constexpr kit::Face CARE_FACE = raised(16, kit::CREAMY, 4, STYLE_D.wall).with([](kit::Face& f) { f.rings[0] = {2, STYLE_D.wall}; });
// White on a sheet, whose cream would swallow it.
inline constexpr kit::Face NEXT_FACE = raised(16, {"#FFFFFF", "#FFF8F0"}, 4, STYLE_D.wallDeep).with([](kit::Face& f) { f.rings[0] = {2, STYLE_D.wall}; });
inline constexpr kit::Face TREAT_FACE = raised(16, STYLE_D.rose, 3, STYLE_D.roseDeep), WATER_FACE = raised(18, STYLE_D.sky, 4, STYLE_D.skyDeep);
inline constexpr kit::Face ZOOM_FACE = {.corners = 22, .sink = 2, .disabled_alpha = 0.45};

// While there is nothing to be done in a sheet, its buttons lie flat and say why.
inline constexpr kit::Face IDLE_FACE = {.corners = 16, .fill = STYLE_D.wall, .words = INK.with_alpha(0.8f), .disabled_alpha = 1};
constexpr kit::Face in_sheet(kit::Face face) {
    return face.with([](kit::Face& f) { f.disabled = &IDLE_FACE, f.disabled_alpha = 1; });
}
inline constexpr kit::Face BUY_FACE = in_sheet(plum(16, 3)), TAKE_FACE = in_sheet(green(16, MINT_FACE, 3));

inline constexpr kit::Face TILE_ON = raised(18, kit::CREAMY, 4, STYLE_D.plum).with([](kit::Face& f) { f.rings[0] = {3, STYLE_D.plum}; });
inline constexpr kit::Face TILE_FACE = raised(18, kit::CREAMY, 4, STYLE_D.wallDeep).with([](kit::Face& f) { f.selected = &TILE_ON; });
inline constexpr kit::Face DOOR_FACE = raised(18, "#FFF3DA", 4, "#F8DDA2").with([](kit::Face& f) { f.rings[0] = {2, "#F8DDA2"}; });

inline constexpr kit::Face CHIP_ON = choice(18, STYLE_D.plum, 3);
inline constexpr kit::Face CHIP_FACE = choice(18, STYLE_D.wall, 2).with([](kit::Face& f) { f.selected = &CHIP_ON; });
inline constexpr kit::Face TITLE_ON = choice(18, STYLE_D.butterDeep, 2, STYLE_D.butter);
inline constexpr kit::Face TITLE_FACE = choice(18, STYLE_D.wall, 2).with([](kit::Face& f) { f.selected = &TITLE_ON; });

// ---- kinds of buttons

inline constexpr kit::ButtonKind NAV = {.face = NAV_FACE, .font = {15, 600}, .padding = {4, 4, 4, 8}, .least = {0, 62}, .gap = 1};  // below the den
inline constexpr kit::ButtonKind NAV_MAIN = {.face = NAV_MAIN_FACE, .font = {15, 600}, .padding = {4, 4, 4, 8}, .least = {0, 62}, .gap = 1};
inline constexpr kit::ButtonKind TOOL = {.face = TOOL_FACE, .font = {16, 600}, .padding = {8, 4, 8, 8}, .least = {0, 50}, .gap = 7};
inline constexpr kit::ButtonKind TOOL_DONE = {.face = TOOL_DONE_FACE, .font = {16, 600}, .padding = {8, 4, 8, 8}, .least = {0, 50}, .gap = 7};
inline constexpr kit::ButtonKind CARE = {.face = CARE_FACE, .font = {15, 600}, .padding = {4, 4, 4, 8}, .least = {0, 46}, .gap = 6};  // under a need
inline constexpr kit::ButtonKind TREAT = {.face = TREAT_FACE, .font = {15, 600}, .padding = {10, 4, 10, 7}, .least = {0, 40}, .gap = 6};
inline constexpr kit::ButtonKind WATER = {.face = WATER_FACE, .padding = {10, 4, 10, 8}, .least = {0, 50}};

inline constexpr kit::ButtonKind COUNT = {.face = ROUND_FACE, .font = {18, 700}, .padding = {9, 2, 13, 5}, .least = {0, 44}, .gap = 6};  // biscuits, hearts
inline constexpr kit::ButtonKind WISHES = {.face = ROUND_FACE, .font = {15, 600}, .padding = {12, 2, 6, 5}, .least = {0, 44}};
inline constexpr kit::ButtonKind SQUARE = {.face = SMALL_FACE, .font = {16, 600}, .padding = {0, 0, 0, 3}, .least = {44, 44}};  // an icon alone
inline constexpr kit::ButtonKind ZOOM = {.face = ZOOM_FACE, .font = {17, 600}, .padding = 0, .least = {44, 44}};
inline constexpr kit::ButtonKind CLOSE = {.face = PALE, .font = {17, 600}, .padding = {0, 0, 0, 3}, .least = {44, 44}};         // a sheet
inline constexpr kit::ButtonKind ASIDE = {.face = PALE_SMALL, .font = {15, 600}, .padding = {12, 4, 12, 7}, .least = {0, 36}};  // close the dock, swap a wish

inline constexpr kit::ButtonKind BUY = {.face = BUY_FACE, .font = {16, 600}, .padding = {10, 4, 10, 7}, .least = {0, 44}, .gap = 6};   // a sheet's main thing
inline constexpr kit::ButtonKind TAKE = {.face = TAKE_FACE, .font = {16, 600}, .padding = {10, 4, 10, 7}, .least = {0, 44}, .gap = 6};  // place it, use it

inline constexpr kit::ButtonKind NEXT_SHEET = {.face = NEXT_FACE, .font = {15, 600}, .padding = {12, 4, 12, 7}, .least = {110, 48}};  // one leads to another

inline constexpr kit::ButtonKind TILE = {.face = TILE_FACE, .font = {11, 700}, .padding = {2, 4, 2, 6}, .least = {78, 86}};     // in the tray
inline constexpr kit::ButtonKind DOOR_TILE = {.face = DOOR_FACE, .font = {11, 700}, .padding = {2, 4, 2, 6}, .least = {78, 86}};  // leads to other tiles
inline constexpr kit::ButtonKind SEED = {.face = CHIP_FACE, .font = {13, 600}, .padding = {8, 2, 11, 4}, .least = {0, 36}, .gap = 5};
inline constexpr kit::ButtonKind TITLE = {.face = TITLE_FACE, .font = {14, 600}, .padding = {12, 4, 12, 6}, .least = {0, 34}};

inline constexpr kit::ButtonKind PHOTO_CHIP = {.face = choice(16, STYLE_D.wall, 2).with([](kit::Face& f) { f.selected = &CHIP_ON; }),
                                               .font = {11, 600}, .padding = {4, 5, 4, 7}, .least = {80, 94}};
inline constexpr kit::ButtonKind PHOTO = {.face = SMALL_FACE, .font = {16, 600}, .padding = {10, 4, 10, 7}, .least = {0, 46}, .gap = 6};
inline constexpr kit::ButtonKind SNAP = {.face = plum(16, 4), .font = {18, 600}, .padding = {10, 4, 10, 8}, .least = {0, 46}, .gap = 7};

// ---- panels

inline constexpr kit::Face DOCK_FACE = {.corners = 22, .shadow = {3, 8, shadow(0.1), true}, .lip = {4, STYLE_D.wallDeep, true}, .fill = STYLE_D.cream,
                                        .gleam = {2, "rgba(255,255,255,.8)"}};
// Cards in a sheet.
constexpr kit::Face card_face(double corners = 20, const kit::Fill& fill = "white", Colour ring = CARD_RING) {
    return {.corners = corners, .shadow = {3, 8, shadow(0.1), true}, .lip = {3, ring, true}, .fill = fill, .rings = {{{2, ring}}}};
}
std::unique_ptr<Panel> card(const kit::Face& face = card_face(), Edges padding = {8, 8, 8, 10});

// ---- what is written in sheets

std::unique_ptr<Label> lead(std::string_view text);     // what a sheet is about, over its whole width
std::unique_ptr<Label> section(std::string_view text);  // a heading
std::unique_ptr<Label> wrapped(std::unique_ptr<Label> label, Align align = Align::left);

// ---- what lies on buttons

// A red count in the upper right corner; nothing while it is 0.
class Badge : public Panel {
public:
    Badge();
    void show(int count);

private:
    Label* count_;
};

// A picture of the den's art, painted for a box of `painted` units and shown at its own size. What reaches over is cut.
class ArtBox : public Control {
public:
    using Painter = std::function<void(Ctx&, const Rect&)>;
    ArtBox(Painter paint, Vec2 painted, Vec2 shown);
    void renew() { art_->redraw(); }  // its model has changed
    // It may come a few frames late, as only so many of these are painted in one: for sheets full of pictures that nobody has seen yet.
    void wait_for_turn() { waits_ = true; }
    // Paints it anew in every frame, after set_moving(true).
    void update(double) override { renew(); }

private:
    bool has_turn();
    Drawn* art_;
    bool waits_ = false;
};
std::unique_ptr<ArtBox> art(ArtBox::Painter paint, Vec2 painted, Vec2 shown = {});  // `shown`: as large as painted, unless told otherwise

}  // namespace tuft::den
