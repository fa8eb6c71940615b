#include "ui/widgets.h"

namespace tuft {

Button::Button(std::string text, std::function<void()> press) : on_press(std::move(press)), text_(std::move(text)) {
    touch_filter = TouchFilter::stop;
    hand_cursor = true;
}

void Button::set_text(std::string_view text) {
    if (text_ == text) return;
    text_ = text;
    redraw();
    relayout();
}

void Button::set_icon(Icon icon, IconSide side) {
    icon_ = std::move(icon);
    side_ = side;
    redraw();
    relayout();
}

void Button::set_look(const Look& look) {
    if (look_ == look) return;
    look_ = look;
    redraw();
    relayout();
}

void Button::press() {
    if (enabled() && on_press) on_press();
}

void Button::set_pressed(bool on) {
    if (pressed_ == on) return;
    pressed_ = on;
    set_children_offset({0, on ? look_.press_depth : 0});
    redraw();
    if (on_pressed_changed) on_pressed_changed(on);
}

void Button::cancel_press() {
    finger_ = -1;
    set_pressed(false);
}

void Button::set_enabled(bool on) {
    if (!on) cancel_press();
    Control::set_enabled(on);
}

Rect Button::touch_area() const {
    const Vec2 beside{std::max(0.0, MIN_TOUCH_SIZE - size().x) / 2, std::max(0.0, MIN_TOUCH_SIZE - size().y) / 2};
    return {-beside.x, -beside.y, size().x + 2 * beside.x, size().y + 2 * beside.y};
}

bool Button::touch(const Touch& t) {
    if (t.phase == TouchEvent::down) {
        // The first finger is the one that presses; others find the button taken.
        if (finger_ < 0) {
            finger_ = t.finger;
            set_pressed(true);
        }
        return true;
    }
    if (t.finger != finger_) return true;
    const bool over = touch_area().contains(t.at) && (t.would_tap || on_pressed_changed);
    if (t.phase == TouchEvent::move) {
        set_pressed(over);
        return true;
    }
    const WeakRef<Button> me(this);
    cancel_press();
    if (t.phase == TouchEvent::up && over && me) press();
    return true;
}

double Button::content_width() const {
    const double text = text_.empty() ? 0 : std::ceil(measure_text(snapped_font(look_.font), text_).width);
    const double both = side_ == IconSide::above ? std::max(text, icon_.w) : text + icon_.w + (text > 0 && icon_ ? look_.gap : 0);
    return std::max(both + look_.padding.horizontal(), Control::content_width());
}

double Button::content_height(double width) const {
    const TextSize line = measure_text(snapped_font(look_.font), "");
    const double text = text_.empty() ? 0 : line.ascent + line.descent;
    const double both = side_ == IconSide::above ? text + icon_.h + (text > 0 && icon_ ? look_.gap : 0) : std::max(text, icon_.h);
    return std::max(std::ceil(both) + look_.padding.vertical(), Control::content_height(width));
}

void Button::paint(Ctx& c) {
    const Edges& pad = look_.padding;
    const double down = pressed_ ? look_.press_depth : 0;
    const Rect room{pad.left, pad.top + down, size().x - pad.horizontal(), size().y - pad.vertical()};
    const Font font = snapped_font(look_.font);
    const TextSize line = measure_text(font, text_);
    const bool both = icon_ && !text_.empty();
    c.font = font;
    c.fillStyle = enabled() ? look_.colour : look_.disabled_colour;

    if (side_ == IconSide::above) {
        const double text_h = text_.empty() ? 0 : line.ascent + line.descent;
        double y = room.y + (room.h - text_h - icon_.h - (both ? look_.gap : 0)) / 2;
        if (icon_) icon_.draw(c, {room.centre().x - icon_.w / 2, y, icon_.w, icon_.h});
        y += icon_.h + (both ? look_.gap : 0);
        c.textAlign = Align::center;
        if (!text_.empty()) c.fillText(text_, room.centre().x, y + line.ascent);
        return;
    }
    double x = room.x + (room.w - (text_.empty() ? 0 : line.width) - icon_.w - (both ? look_.gap : 0)) / 2;
    if (icon_) icon_.draw(c, {x, room.centre().y - icon_.h / 2, icon_.w, icon_.h});
    x += icon_.w + (both ? look_.gap : 0);
    if (!text_.empty()) c.fillText(text_, x, room.centre().y + (line.ascent - line.descent) / 2);
}

}  // namespace tuft
