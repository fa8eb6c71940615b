#include "platform/window.h"
#include "ui/stage.h"
#include "ui/widgets.h"

namespace tuft {

namespace {
constexpr double BLINK = 0.55;  // seconds

bool starts_letter(char c) { return (uint8_t(c) & 0xC0) != 0x80; }
size_t before(const std::string& text, size_t at) {
    while (at > 0 && !starts_letter(text[--at])) {}
    return at;
}
size_t after(const std::string& text, size_t at) {
    while (at < text.size() && !starts_letter(text[++at])) {}
    return std::min(at, text.size());
}
}  // namespace

TextField::TextField(Font font, Colour colour) : font_(font), colour_(colour), placeholder_colour_(colour.faded(0.4f)), caret_colour_(colour) {
    pointer = Pointer::take;
}

void TextField::set_text(std::string_view text) {
    text_ = text;
    caret_ = text_.size();
    redraw();
}

void TextField::set_placeholder(std::string_view text, Colour colour) {
    placeholder_ = text;
    placeholder_colour_ = colour;
    redraw();
}

void TextField::set_caret_colour(Colour colour) {
    caret_colour_ = colour;
    redraw();
}

void TextField::set_padding(Edges padding) {
    padding_ = padding;
    redraw();
    relayout();
}

void TextField::set_caret(int column) {
    caret_ = 0;
    for (int i = 0; i < column; i++) caret_ = after(text_, caret_);
    redraw();
}

int TextField::caret() const { return int(std::count_if(text_.begin(), text_.begin() + long(caret_), starts_letter)); }

void TextField::take_focus() {
    if (stage()) stage()->focus(this);
}

void TextField::edit(std::string text, size_t caret) {
    const bool changed = text != text_;
    text_ = std::move(text);
    caret_ = caret;
    blink();
    if (changed && on_change) on_change(text_);
}

bool TextField::type(std::string_view typed) {
    // One line: what is pasted or dictated with line breaks loses them.
    std::string clean;
    for (char c : typed)
        if (uint8_t(c) >= 32 && c != 127) clean += c;
    std::string text = text_;
    text.insert(caret_, clean);
    edit(std::move(text), caret_ + clean.size());
    return true;
}

bool TextField::key(const KeyEvent& e) {
    if (!has_focus_ || !e.down) return false;
    std::string text = text_;
    if (e.key == "Backspace") {
        const size_t from = before(text, caret_);
        text.erase(from, caret_ - from);
        edit(std::move(text), from);
    } else if (e.key == "Delete") {
        text.erase(caret_, after(text, caret_) - caret_);
        edit(std::move(text), caret_);
    } else if (e.key == "ArrowLeft") {
        edit(std::move(text), before(text, caret_));
    } else if (e.key == "ArrowRight") {
        edit(std::move(text), after(text, caret_));
    } else if (e.key == "Home") {
        edit(std::move(text), 0);
    } else if (e.key == "End") {
        edit(std::move(text), text_.size());
    } else if (e.key == "Enter") {
        if (!e.repeat && on_submit) on_submit(text_);
    } else {
        return after(e.key, 0) == e.key.size();  // letters come as typed text; nobody else needs their keys
    }
    return true;
}

bool TextField::touch(const Touch& t) {
    if (t.phase != TouchEvent::up || !Rect{0, 0, size().x, size().y}.holds(t.at)) return true;
    take_focus();
    const double x = t.at.x - padding_.left + scroll_;
    size_t nearest = 0;
    for (size_t at = 0; at < text_.size();) {
        at = after(text_, at);
        if (std::abs(column_x(at) - x) < std::abs(column_x(nearest) - x)) nearest = at;
    }
    caret_ = nearest;
    blink();
    return true;
}

void TextField::focused(bool on) {
    has_focus_ = on;
    show_keyboard(on);
    blink();
}

// The caret shows at once after each change, then blinks.
void TextField::blink() {
    timeline().cancel(blinking_);
    caret_shown_ = has_focus_;
    if (has_focus_)
        blinking_ = timeline().start([](TextField* field) -> Task {
            while (true) {
                co_await seconds(BLINK);
                field->caret_shown_ = !field->caret_shown_;
                field->redraw();
            }
        }(this));
    redraw();
}

double TextField::column_x(size_t byte) const { return measure_text(shown_font(font_), std::string_view(text_).substr(0, byte)).width; }

double TextField::content_height(double) const {
    const TextSize line = measure_text(shown_font(font_), "");
    return std::ceil(line.ascent + line.descent) + padding_.down();
}

void TextField::paint(Ctx& c) {
    const double room = size().x - padding_.across(), caret = column_x(caret_), whole = column_x(text_.size());
    scroll_ = std::clamp(scroll_, caret - room + 2, caret);
    scroll_ = std::clamp(scroll_, 0.0, std::max(0.0, whole - room + 2));

    const TextSize line = measure_text(shown_font(font_), "");
    const double top = padding_.top + (size().y - padding_.down() - line.ascent - line.descent) / 2;
    c.font = shown_font(font_);
    if (text_.empty()) {
        c.fillStyle = placeholder_colour_;
        c.fillText(shortened(c.font, placeholder_, room), padding_.left, top + line.ascent);
    } else {
        // Text isn't cut by clips: show just the letters that fit.
        size_t from = 0;
        while (column_x(from) < scroll_ - 0.5) from = after(text_, from);
        size_t to = from;
        while (to < text_.size() && column_x(after(text_, to)) <= scroll_ + room + 0.5) to = after(text_, to);
        c.fillStyle = colour_;
        c.fillText(std::string_view(text_).substr(from, to - from), padding_.left + column_x(from) - scroll_, top + line.ascent);
    }
    if (!caret_shown_) return;
    c.fillStyle = caret_colour_;
    c.fillRect(padding_.left + caret - scroll_ + (text_.empty() ? 0 : 1), top, 2, line.ascent + line.descent);
}

}  // namespace tuft
