#include "kit/buttons.h"

namespace tuft::kit {

namespace {

std::unique_ptr<Button> plain_swatch(PressHandler on_press, std::string_view tooltip) {
    auto made = button("", SWATCH, std::move(on_press));
    made->tooltip = tooltip;
    return made;
}

}  // namespace

Button& style_button(Button& button, const ButtonKind& kind) {
    const BoxStyle& style = kind.style;
    button.set_look({.font = kind.font,
                     .colour = style.text_colour,
                     .disabled_colour = style.disabled ? style.disabled->text_colour : style.text_colour,
                     .padding = kind.padding,
                     .press_depth = style.press_depth,
                     .gap = kind.gap});
    button.set_min_size(kind.min_size.x, kind.min_size.y);
    apply_style(button, style);
    return button;
}

std::unique_ptr<Button> button(std::string_view text, const ButtonKind& kind, PressHandler on_press) {
    auto made = std::make_unique<Button>(std::string(text), std::move(on_press));
    style_button(*made, kind);
    return made;
}

std::unique_ptr<Button> icon_button(std::string_view icon, PressHandler on_press, const ButtonKind& kind, double px) {
    auto made = button("", kind, std::move(on_press));
    set_icon(*made, icon, px);
    return made;
}

void set_icon(Button& button, std::string_view icon, double px) { button.set_icon(icon_texture(icon, px)); }

void set_selected(Control& control, bool on) {
    control.set_mark("selected", on);
    BoxStyleSkin* worn = box_style_skin(control);
    if (!worn) return;
    worn->selected = on;
    if (auto* button = dynamic_cast<Button*>(&control); button && worn->style.selected) {
        Button::Look look = button->look();
        look.colour = worn->shown({}).text_colour;
        look.disabled_colour = worn->shown({.enabled = false}).text_colour;
        button->set_look(look);
    }
    control.redraw();
}

bool is_selected(const Control& control) { return control.has_mark("selected"); }

std::unique_ptr<Button> swatch(Colour fill, PressHandler on_press, bool selected, std::string_view tooltip) {
    auto made = plain_swatch(std::move(on_press), tooltip);
    box_style_skin(*made)->fill_colour = fill;
    set_selected(*made, selected);
    return made;
}

std::unique_ptr<Button> swatch(SwatchPainter fill, PressHandler on_press, bool selected, std::string_view tooltip) {
    auto made = plain_swatch(std::move(on_press), tooltip);
    box_style_skin(*made)->painter = std::move(fill);
    set_selected(*made, selected);
    return made;
}

}  // namespace tuft::kit
