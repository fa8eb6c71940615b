/*
 * Builds buttons in the game's look from a ButtonKind and switches their selected state. Every
 * function here that makes a button ends up in style_button, which splits the kind in two: text
 * look and minimum size go into the button itself, and the box goes to apply_style. The selected
 * state is also kept twice, as a mark on the control and as a flag in its skin, and set_selected
 * writes both.
 */
#include "kit/buttons.h"

namespace tuft::kit {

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
    auto button = std::make_unique<Button>(std::string(text), std::move(on_press));
    style_button(*button, kind);
    return button;
}

std::unique_ptr<Button> icon_button(std::string_view icon, PressHandler on_press, const ButtonKind& kind,
                                    double icon_size) {
    auto made = button("", kind, std::move(on_press));
    set_icon(*made, icon, icon_size);
    return made;
}

void set_icon(Button& button, std::string_view icon, double size) { button.set_icon(icon_texture(icon, size)); }

// ---- selection ----

void set_selected(Control& control, bool on) {
    control.set_mark("selected", on);
    BoxStyleSkin* skin = box_style_skin(control);
    // A control without such a skin keeps the mark, so is_selected still answers for it.
    if (!skin) return;
    skin->selected = on;
    control.redraw();

    // The style for selected buttons may have another text colour. The button stores its text colour, so update it.
    auto* button = dynamic_cast<Button*>(&control);
    // Without a style for the selected state, the colours that style_button stored stay right.
    if (!button || !skin->style.selected) return;
    // Starts from the present look, so that font, padding and gap survive and only the two colours
    // change.
    Button::Look look = button->look();
    look.colour = skin->style_for({}).text_colour;
    look.disabled_colour = skin->style_for({.enabled = false}).text_colour;
    button->set_look(look);
}

bool is_selected(const Control& control) { return control.has_mark("selected"); }

// ---- swatches ----

static std::unique_ptr<Button> empty_swatch(PressHandler on_press, std::string_view tooltip) {
    auto swatch = button("", SWATCH, std::move(on_press));
    swatch->tooltip = tooltip;
    return swatch;
}

std::unique_ptr<Button> swatch(Colour fill, PressHandler on_press, bool selected, std::string_view tooltip) {
    auto swatch = empty_swatch(std::move(on_press), tooltip);
    // Relies on style_button having given the button its skin. The fill is set before set_selected
    // asks for a redraw.
    box_style_skin(*swatch)->fill_colour = fill;
    set_selected(*swatch, selected);
    return swatch;
}

std::unique_ptr<Button> swatch(SwatchPainter fill, PressHandler on_press, bool selected, std::string_view tooltip) {
    auto swatch = empty_swatch(std::move(on_press), tooltip);
    box_style_skin(*swatch)->painter = std::move(fill);
    set_selected(*swatch, selected);
    return swatch;
}

}  // namespace tuft::kit
