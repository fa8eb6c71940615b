// Buttons in the game's style.
//
//     row.add(kit::button("Retry", kit::SOFT, [this] { retry(); }));
//
// A ButtonKind describes the style, the font and the size of a button. Pages can declare more kinds as constants:
//
//     inline constexpr kit::ButtonKind NAV = {.style = NAV_STYLE, .font = {15, 600}, .min_size = {0, 62}};
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "kit/box_style.h"
#include "kit/box_styles.h"
#include "kit/icons.h"

namespace tuft::kit {

struct ButtonKind {
    BoxStyle style;
    Font font = {17, 600};
    Edges padding = {10, 0, 10, 0};
    Vec2 min_size = {0, 48};
    double gap = 10;  // distance between icon and text
};
// An ordinary button. It is white in a dialog.
inline constexpr ButtonKind SOFT = {.style = SOFT_STYLE};
// The main button of a page or dialog, such as "Play".
inline constexpr ButtonKind BIG = {
    .style = BIG_STYLE, .font = {21, 600}, .padding = {16, 0, 16, 0}, .min_size = {0, 56}};
// Like SOFT, but not white in a dialog.
inline constexpr ButtonKind FLAT = {.style = FLAT_STYLE};
// A button in the top bar of a page.
inline constexpr ButtonKind BACK = {
    .style = SMALL_STYLE, .font = {16, 600}, .padding = {14, 0, 14, 0}, .min_size = {0, 44}, .gap = 6};
// A square button with an icon.
inline constexpr ButtonKind ICON = {
    .style = SMALL_STYLE, .font = {16, 600}, .padding = 0, .min_size = {44, 44}};
// A small button for one of several options.
inline constexpr ButtonKind CHIP = {
    .style = CHIP_STYLE, .font = "800 14px Nunito", .padding = {12, 7, 12, 7}, .min_size = {0, 36}};
// A button that switches to another part of a sheet or page.
inline constexpr ButtonKind TAB = {
    .style = TAB_STYLE, .font = {15, 600}, .padding = {13, 8, 13, 8}, .min_size = {0, 38}};
// A card that can be pressed.
inline constexpr ButtonKind CARD = {.style = CARD_STYLE, .padding = {12, 14, 12, 14}};
// A level in the list of a mini-game's levels.
inline constexpr ButtonKind LEVEL = {.style = LEVEL_STYLE, .padding = {12, 14, 12, 14}};
// Round buttons that control a mini-game: a small and a large one.
inline constexpr ButtonKind CONTROL = {
    .style = ROUND_STYLE, .font = {16, 600}, .padding = 0, .min_size = {56, 56}};
inline constexpr ButtonKind SWAT = {
    .style = SWAT_STYLE, .font = {16, 600}, .padding = 0, .min_size = {72, 72}};
// A small round button that shows a colour or a picture to choose.
inline constexpr ButtonKind SWATCH = {
    .style = SWATCH_STYLE, .font = {14, 600}, .padding = 0, .min_size = {42, 42}};
// A small golden button on the screen of a running mini-game.
inline constexpr ButtonKind GOLD = {
    .style = GOLD_STYLE, .font = {16, 600}, .padding = {14, 0, 14, 0}, .min_size = {0, 36}};

using PressHandler = std::function<void()>;

std::unique_ptr<Button> button(std::string_view text, const ButtonKind& kind = SOFT, PressHandler on_press = {});
// Makes a button that shows an icon of the given size in units. See kit/icons.h for the names.
std::unique_ptr<Button> icon_button(std::string_view icon, PressHandler on_press = {}, const ButtonKind& kind = ICON,
                                    double icon_size = 22);
// Sets the id of a control, and returns the control.
template <class C>
std::unique_ptr<C> with_id(std::unique_ptr<C> control, std::string_view id) {
    control->id = id;
    return control;
}
// Gives an existing button the style, the font and the size of a ButtonKind.
Button& style_button(Button& button, const ButtonKind& kind = SOFT);
void set_icon(Button& button, std::string_view icon, double size = 20);

// Marks a control as selected or not, and changes its style: selected chips and tabs are plum, and selected swatches
// have a plum ring.
void set_selected(Control& control, bool on);
bool is_selected(const Control& control);

// Make a SWATCH button that shows a colour, or a picture that a function paints.
std::unique_ptr<Button> swatch(Colour fill, PressHandler on_press = {}, bool selected = false,
                               std::string_view tooltip = {});
std::unique_ptr<Button> swatch(SwatchPainter fill, PressHandler on_press = {}, bool selected = false,
                               std::string_view tooltip = {});

}  // namespace tuft::kit
