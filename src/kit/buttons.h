// Buttons in the game's look.
//
//     row.add(kit::button("Retry", kit::ButtonKind::soft, [this] { retry(); }));
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "kit/icons.h"
#include "kit/skin.h"

namespace tuft::kit {

using Press = std::function<void()>;

std::unique_ptr<Button> button(std::string_view text, ButtonKind kind = ButtonKind::soft, Press on_press = {});
std::unique_ptr<Button> icon_button(std::string_view icon, Press on_press = {}, ButtonKind kind = ButtonKind::icon, double px = 22);
// Gives an existing button font, colours, padding, smallest size and face of a kind. A kind that is no button's has the soft one's measures.
Button& style_button(Button& button, ButtonKind kind = ButtonKind::soft);
void set_icon(Button& button, std::string_view icon, double px = 20);

// Chips and tabs turn plum, swatches get a plum ring.
void set_selected(Control& control, bool on);
bool is_selected(const Control& control);

// A round button that shows a colour, or what a painter paints into its face.
std::unique_ptr<Button> swatch(Colour fill, Press on_press = {}, bool selected = false, std::string_view tooltip = {});
std::unique_ptr<Button> swatch(SwatchPainter fill, Press on_press = {}, bool selected = false, std::string_view tooltip = {});

}  // namespace tuft::kit
