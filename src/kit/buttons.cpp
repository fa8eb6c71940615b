#include "kit/buttons.h"

#include "base/palette.h"
#include "kit/text.h"

namespace tuft::kit {

namespace {

// The measures of each kind of button. `sink` is how far its text moves with the face.
struct KindRow {
    ButtonKind kind;
    int weight;
    double size, height;
    Colour colour;
    Edges padding;
    double sink;
    bool square = false, body = false;
};
constexpr KindRow KINDS[] = {
    {ButtonKind::soft, 600, 17, 48, INK, {10, 0, 10, 0}, 2},
    {ButtonKind::big, 600, 21, 56, STYLE_D.cream, {16, 0, 16, 0}, 3},
    {ButtonKind::modal, 600, 17, 48, INK, {10, 0, 10, 0}, 2},
    {ButtonKind::flat, 600, 17, 48, INK, {10, 0, 10, 0}, 2},
    {ButtonKind::back, 600, 16, 44, INK, {14, 0, 14, 0}, 2},
    {ButtonKind::icon, 600, 16, 44, INK, {0, 0, 0, 0}, 2, true},
    {ButtonKind::chip, 800, 14, 36, INK, {12, 7, 12, 7}, 0, false, true},
    {ButtonKind::tab, 600, 15, 38, INK, {13, 8, 13, 8}, 0},
    {ButtonKind::card, 600, 17, 48, INK, {12, 14, 12, 14}, 0},
    {ButtonKind::lv, 600, 17, 48, INK, {12, 14, 12, 14}, 0},
    {ButtonKind::cb, 600, 16, 56, INK, {0, 0, 0, 0}, 3, true},
    {ButtonKind::swat, 600, 16, 72, INK, {0, 0, 0, 0}, 3, true},
    {ButtonKind::sw, 600, 14, 42, INK, {0, 0, 0, 0}, 0, true},
    {ButtonKind::gold, 600, 16, 36, INK, {14, 0, 14, 0}, 2},
};

const KindRow& row_of(ButtonKind kind) {
    for (const KindRow& row : KINDS)
        if (row.kind == kind) return row;
    return KINDS[0];
}

std::unique_ptr<Button> plain_swatch(Press on_press, std::string_view tooltip) {
    auto made = button("", ButtonKind::sw, std::move(on_press));
    made->tooltip = tooltip;
    return made;
}

}  // namespace

Button& style_button(Button& button, ButtonKind kind) {
    const KindRow& row = row_of(kind);
    button.set_look({.font = Font(row.size, row.weight, row.body ? Face::nunito : Face::fredoka),
                     .colour = row.colour,
                     .disabled_colour = row.colour,
                     .padding = row.padding,
                     .sink = row.sink,
                     .gap = kind == ButtonKind::back ? 6.0 : 10.0});
    button.set_min_size(row.square ? row.height : 0, row.height);
    skin(button, kind);
    return button;
}

std::unique_ptr<Button> button(std::string_view text, ButtonKind kind, Press on_press) {
    auto made = std::make_unique<Button>(std::string(text), std::move(on_press));
    style_button(*made, kind);
    return made;
}

std::unique_ptr<Button> icon_button(std::string_view icon, Press on_press, ButtonKind kind, double px) {
    auto made = button("", kind, std::move(on_press));
    set_icon(*made, icon, px);
    return made;
}

void set_icon(Button& button, std::string_view icon, double px) { button.set_icon(icon_texture(icon, px)); }

void set_selected(Control& control, bool on) {
    control.set_mark("selected", on);
    UiSkin* face = get_skin(control);
    if (!face) return;
    face->selected = on;
    auto* button = dynamic_cast<Button*>(&control);
    if (button && (face->kind == SkinKind::chip || face->kind == SkinKind::tab)) {
        Button::Look look = button->look();
        look.colour = look.disabled_colour = on ? STYLE_D.cream : INK;
        button->set_look(look);
    }
    control.redraw();
}

bool is_selected(const Control& control) { return control.marked("selected"); }

std::unique_ptr<Button> swatch(Colour fill, Press on_press, bool selected, std::string_view tooltip) {
    auto made = plain_swatch(std::move(on_press), tooltip);
    get_skin(*made)->face_col = fill;
    set_selected(*made, selected);
    return made;
}

std::unique_ptr<Button> swatch(SwatchPainter fill, Press on_press, bool selected, std::string_view tooltip) {
    auto made = plain_swatch(std::move(on_press), tooltip);
    get_skin(*made)->painter = std::move(fill);
    set_selected(*made, selected);
    return made;
}

}  // namespace tuft::kit
