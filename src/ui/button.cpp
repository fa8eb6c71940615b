/*
 * Turns touches into presses, and measures and paints a text with an optional icon. One finger at
 * a time owns the button, from its touch down until it lifts or the press is cancelled. The
 * pressed state sinks the content and is reported through on_pressed_changed, while on_press runs
 * only on release. Measuring and painting use the same font, gap and padding, so they must be
 * changed together.
 */
#include "ui/widgets.h"

namespace tuft {

Button::Button(std::string text, std::function<void()> press) : on_press(std::move(press)), text_(std::move(text)) {
    touch_filter = TouchFilter::stop;
    hand_cursor = true;
}

void Button::set_text(std::string_view text) {
    // Setting the same text again costs no new painting or layout.
    if (text_ == text) return;
    text_ = text;
    redraw();
    relayout();
}

void Button::set_icon(Icon icon, IconSide side) {
    icon_ = std::move(icon);
    icon_side_ = side;
    redraw();
    relayout();
}

void Button::set_look(const Look& look) {
    if (look_ == look) return;
    look_ = look;
    redraw();
    relayout();
}

// ---- pressing ----

void Button::press() {
    if (enabled() && on_press) on_press();
}

void Button::set_pressed(bool on) {
    if (pressed_ == on) return;
    pressed_ = on;
    // Moves the child controls down with the button; paint() sinks the button's own text and icon
    // by the same depth.
    set_children_offset({0, on ? look_.press_depth : 0});
    redraw();
    if (on_pressed_changed) on_pressed_changed(on);
}

void Button::cancel_press() {
    finger_ = -1;
    set_pressed(false);
}

void Button::set_enabled(bool on) {
    // Lets go of the finger first, so a button that is disabled while held doesn't stay pressed,
    // and lifting that finger no longer triggers it.
    if (!on) cancel_press();
    Control::set_enabled(on);
}

// Widens a small button evenly on both sides, in coordinates that start at its own corner. If it
// is 10 units narrower than MIN_TOUCH_SIZE, the area begins at x = -5 and ends 5 units beyond the
// right edge.
Rect Button::touch_area() const {
    const double extra_x = std::max(0.0, MIN_TOUCH_SIZE - size().x) / 2;
    const double extra_y = std::max(0.0, MIN_TOUCH_SIZE - size().y) / 2;
    return {-extra_x, -extra_y, size().x + 2 * extra_x, size().y + 2 * extra_y};
}

bool Button::touch(const Touch& t) {
    if (t.phase == TouchEvent::down) {
        // While one finger holds the button, other fingers have no effect.
        if (finger_ < 0) {
            finger_ = t.finger;
            set_pressed(true);
        }
        return true;
    }
    if (t.finger != finger_) return true;

    const bool is_held_key = on_pressed_changed != nullptr;
    // A button with on_pressed_changed is held like a key, so it ignores would_tap and only needs
    // the finger to be within the area.
    const bool is_over = touch_area().contains(t.at) && (t.would_tap || is_held_key);
    if (t.phase == TouchEvent::move) {
        // finger_ is kept when the finger slides off, so a held key is pressed again when it
        // slides back.
        set_pressed(is_over);
        return true;
    }
    const WeakRef<Button> self(this);  // on_pressed_changed may destroy the button
    // Releases before press() runs, so on_pressed_changed(false) comes before on_press. A phase
    // other than up ends here without a press.
    cancel_press();
    if (t.phase == TouchEvent::up && is_over && self) press();
    return true;
}

// ---- size and painting ----

double Button::icon_gap() const { return icon_ && !text_.empty() ? look_.gap : 0; }

// With a text 40.2 wide, an icon of 16 and a gap of 6, the content takes 41 + 16 + 6 = 63 side by
// side, but max(41, 16) = 41 with the icon above. Padding is added to either.
double Button::content_width() const {
    const double text = text_.empty() ? 0 : std::ceil(measure_text(snapped_font(look_.font), text_).width);
    const bool is_icon_above = icon_side_ == IconSide::above;
    const double width = is_icon_above ? std::max(text, icon_.w) : text + icon_.w + icon_gap();
    return std::max(width + look_.padding.horizontal(), Control::content_width());
}

double Button::content_height(double width) const {
    // Measured without the text, so the height depends on the font and not on the letters.
    const TextSize line = measure_text(snapped_font(look_.font), "");
    const double text = text_.empty() ? 0 : line.ascent + line.descent;
    const bool is_icon_above = icon_side_ == IconSide::above;
    const double height = is_icon_above ? text + icon_.h + icon_gap() : std::max(text, icon_.h);
    return std::max(std::ceil(height) + look_.padding.vertical(), Control::content_height(width));
}

void Button::paint(Ctx& c) {
    const Edges& padding = look_.padding;
    const double sunk_by = pressed_ ? look_.press_depth : 0;
    const Rect room{padding.left, padding.top + sunk_by, size().x - padding.horizontal(),
                    size().y - padding.vertical()};
    const Font font = snapped_font(look_.font);
    const TextSize text_size = measure_text(font, text_);
    c.font = font;
    c.fillStyle = enabled() ? look_.colour : look_.disabled_colour;
    if (icon_side_ == IconSide::above) paint_with_icon_above(c, room, text_size);
    else paint_with_icon_left(c, room, text_size);
}

void Button::paint_with_icon_above(Ctx& c, const Rect& room, const TextSize& text_size) const {
    const double text_height = text_.empty() ? 0 : text_size.ascent + text_size.descent;
    // Centres icon, gap and text as one block. In a room 60 high, with 24 + 4 + 16 = 44, the icon
    // starts 8 below the top and the text 36 below it.
    const double icon_top = room.y + (room.h - text_height - icon_.h - icon_gap()) / 2;
    if (icon_) icon_.draw(c, {room.centre().x - icon_.w / 2, icon_top, icon_.w, icon_.h});
    const double text_top = icon_top + (icon_.h + icon_gap());
    c.textAlign = Align::center;
    if (!text_.empty()) c.fillText(text_, room.centre().x, text_top + text_size.ascent);
}

void Button::paint_with_icon_left(Ctx& c, const Rect& room, const TextSize& text_size) const {
    const double text_width = text_.empty() ? 0 : text_size.width;
    const double icon_x = room.x + (room.w - text_width - icon_.w - icon_gap()) / 2;
    if (icon_) icon_.draw(c, {icon_x, room.centre().y - icon_.h / 2, icon_.w, icon_.h});
    const double text_x = icon_x + (icon_.w + icon_gap());
    // Centres the line's full height, not its baseline: with ascent 12 and descent 4, the baseline
    // lies 4 below the centre and the line reaches 8 each way.
    const double baseline = room.centre().y + (text_size.ascent - text_size.descent) / 2;
    if (!text_.empty()) c.fillText(text_, text_x, baseline);
}

}  // namespace tuft
