// Buttons in the game's look.
//
//     row.add(kit::button("Retry", kit::SOFT, [this] { retry(); }));
//
// A kind of button is a record, too. A page that needs one of its own writes it down:
//
//     inline constexpr kit::ButtonKind NAV = {.face = NAV_FACE, .font = {15, 600}, .least = {0, 62}};
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "kit/faces.h"
#include "kit/icons.h"
#include "kit/skin.h"

namespace tuft::kit {

struct ButtonKind {
    Face face;
    Font font = {17, 600};
    Edges padding = {10, 0, 10, 0};
    Vec2 least = {0, 48};  // its smallest size
    double gap = 10;       // between icon and text
};
inline constexpr ButtonKind SOFT = {.face = SOFT_FACE};  // ordinary buttons; they are white in a dialog
inline constexpr ButtonKind BIG = {.face = BIG_FACE, .font = {21, 600}, .padding = {16, 0, 16, 0}, .least = {0, 56}};  // what a page is for: "Play"
inline constexpr ButtonKind FLAT = {.face = FLAT_FACE};
inline constexpr ButtonKind BACK = {.face = SMALL_FACE, .font = {16, 600}, .padding = {14, 0, 14, 0}, .least = {0, 44}, .gap = 6};  // in the top bar
inline constexpr ButtonKind ICON = {.face = SMALL_FACE, .font = {16, 600}, .padding = 0, .least = {44, 44}};                       // a square with an icon
inline constexpr ButtonKind CHIP = {.face = CHIP_FACE, .font = "800 14px Nunito", .padding = {12, 7, 12, 7}, .least = {0, 36}};    // an option
inline constexpr ButtonKind TAB = {.face = TAB_FACE, .font = {15, 600}, .padding = {13, 8, 13, 8}, .least = {0, 38}};
inline constexpr ButtonKind CARD = {.face = CARD_FACE, .padding = {12, 14, 12, 14}};
inline constexpr ButtonKind LEVEL = {.face = LEVEL_FACE, .padding = {12, 14, 12, 14}};
inline constexpr ButtonKind CONTROL = {.face = ROUND_FACE, .font = {16, 600}, .padding = 0, .least = {56, 56}};  // round, to steer with
inline constexpr ButtonKind SWAT = {.face = SWAT_FACE, .font = {16, 600}, .padding = 0, .least = {72, 72}};      // the large round one
inline constexpr ButtonKind SWATCH = {.face = SWATCH_FACE, .font = {14, 600}, .padding = 0, .least = {42, 42}};  // a colour or a little picture
inline constexpr ButtonKind GOLD = {.face = GOLD_FACE, .font = {16, 600}, .padding = {14, 0, 14, 0}, .least = {0, 36}};

using Press = std::function<void()>;

std::unique_ptr<Button> button(std::string_view text, const ButtonKind& kind = SOFT, Press on_press = {});
std::unique_ptr<Button> icon_button(std::string_view icon, Press on_press = {}, const ButtonKind& kind = ICON, double px = 22);
template <class C>
std::unique_ptr<C> named(std::unique_ptr<C> control, std::string_view id) {
    control->id = id;
    return control;
}
// Gives an existing button font, colours, padding, smallest size and face of a kind.
Button& style_button(Button& button, const ButtonKind& kind = SOFT);
void set_icon(Button& button, std::string_view icon, double px = 20);

// Shows the face for what is selected: chips and tabs turn plum, swatches get a plum ring.
void set_selected(Control& control, bool on);
bool is_selected(const Control& control);

// A round button that shows a colour, or what a painter paints into its face.
std::unique_ptr<Button> swatch(Colour fill, Press on_press = {}, bool selected = false, std::string_view tooltip = {});
std::unique_ptr<Button> swatch(SwatchPainter fill, Press on_press = {}, bool selected = false, std::string_view tooltip = {});

}  // namespace tuft::kit
