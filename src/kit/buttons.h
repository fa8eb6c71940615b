// Buttons in the game's look.
//
//     row.add(kit::button("Retry", kit::SOFT, [this] { retry(); }));
//
// A kind of button is a record, too. A page that needs one of its own writes it down:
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
    double gap = 10;  // between icon and text
};
inline constexpr ButtonKind SOFT = {.style = SOFT_STYLE};  // ordinary buttons; they are white in a dialog
inline constexpr ButtonKind BIG = {.style = BIG_STYLE, .font = {21, 600}, .padding = {16, 0, 16, 0}, .min_size = {0, 56}};  // what a page is for: "Play"
inline constexpr ButtonKind FLAT = {.style = FLAT_STYLE};
inline constexpr ButtonKind BACK = {.style = SMALL_STYLE, .font = {16, 600}, .padding = {14, 0, 14, 0}, .min_size = {0, 44}, .gap = 6};  // in the top bar
inline constexpr ButtonKind ICON = {.style = SMALL_STYLE, .font = {16, 600}, .padding = 0, .min_size = {44, 44}};                     // a square with an icon
inline constexpr ButtonKind CHIP = {.style = CHIP_STYLE, .font = "800 14px Nunito", .padding = {12, 7, 12, 7}, .min_size = {0, 36}};  // an option
inline constexpr ButtonKind TAB = {.style = TAB_STYLE, .font = {15, 600}, .padding = {13, 8, 13, 8}, .min_size = {0, 38}};
inline constexpr ButtonKind CARD = {.style = CARD_STYLE, .padding = {12, 14, 12, 14}};
inline constexpr ButtonKind LEVEL = {.style = LEVEL_STYLE, .padding = {12, 14, 12, 14}};
inline constexpr ButtonKind CONTROL = {.style = ROUND_STYLE, .font = {16, 600}, .padding = 0, .min_size = {56, 56}};  // round, to steer with
inline constexpr ButtonKind SWAT = {.style = SWAT_STYLE, .font = {16, 600}, .padding = 0, .min_size = {72, 72}};      // the large round one
inline constexpr ButtonKind SWATCH = {.style = SWATCH_STYLE, .font = {14, 600}, .padding = 0, .min_size = {42, 42}};  // a colour or a little picture
inline constexpr ButtonKind GOLD = {.style = GOLD_STYLE, .font = {16, 600}, .padding = {14, 0, 14, 0}, .min_size = {0, 36}};

using PressHandler = std::function<void()>;

std::unique_ptr<Button> button(std::string_view text, const ButtonKind& kind = SOFT, PressHandler on_press = {});
std::unique_ptr<Button> icon_button(std::string_view icon, PressHandler on_press = {}, const ButtonKind& kind = ICON, double px = 22);
template <class C>
std::unique_ptr<C> with_id(std::unique_ptr<C> control, std::string_view id) {
    control->id = id;
    return control;
}
// Gives an existing button font, colours, padding, smallest size and style of a kind.
Button& style_button(Button& button, const ButtonKind& kind = SOFT);
void set_icon(Button& button, std::string_view icon, double px = 20);

// Shows the style for what is selected: chips and tabs turn plum, swatches get a plum ring.
void set_selected(Control& control, bool on);
bool is_selected(const Control& control);

// A round button that shows a colour, or what a painter paints into its face.
std::unique_ptr<Button> swatch(Colour fill, PressHandler on_press = {}, bool selected = false,
                               std::string_view tooltip = {});
std::unique_ptr<Button> swatch(SwatchPainter fill, PressHandler on_press = {}, bool selected = false,
                               std::string_view tooltip = {});

}  // namespace tuft::kit
