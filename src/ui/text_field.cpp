#include "platform/window.h"
#include "ui/root_view.h"
#include "ui/widgets.h"

namespace tuft {

namespace {
constexpr double BLINK = 0.55;  // seconds
constexpr double DOUBLE_TAP_MS = 400, DOUBLE_TAP_PX = 20;  // two taps so near to each other are one double tap

bool starts_letter(char c) { return (uint8_t(c) & 0xC0) != 0x80; }
size_t before(const std::string& text, size_t at) {
    while (at > 0 && !starts_letter(text[--at])) {}
    return at;
}
size_t after(const std::string& text, size_t at) {
    while (at < text.size() && !starts_letter(text[++at])) {}
    return std::min(at, text.size());
}
int letters(std::string_view text) { return int(std::count_if(text.begin(), text.end(), starts_letter)); }
}  // namespace

TextField::TextField(Font font, Colour colour) : font_(font), colour_(colour), placeholder_colour_(colour.with_scaled_alpha(0.4f)), caret_colour_(colour) {
    touch_filter = TouchFilter::stop;
}

void TextField::set_text(std::string_view text) {
    text_ = text;
    caret_ = text_.size();
    selected_ = false;
    redraw();
}

void TextField::set_max_letters(int letters) { max_letters_ = letters; }

void TextField::select_all() {
    selected_ = !text_.empty();
    caret_ = text_.size();
    blink();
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

int TextField::caret() const { return letters(std::string_view(text_).substr(0, caret_)); }

void TextField::take_focus() {
    if (root_view()) root_view()->focus(this);
}

void TextField::edit(std::string text, size_t caret) {
    selected_ = false;
    const bool changed = text != text_;
    text_ = std::move(text);
    caret_ = caret;
    blink();
    if (changed && on_change) on_change(text_);
}

bool TextField::type_text(std::string_view typed) {
    // One line: what is pasted or dictated with line breaks loses them.
    std::string clean;
    for (char c : typed)
        if (uint8_t(c) >= 32 && c != 127) clean += c;
    std::string text = selected_ ? "" : text_;
    const size_t at = selected_ ? 0 : caret_;
    size_t fits = 0;
    for (int room = max_letters_ - letters(text); room > 0 && fits < clean.size(); room--) fits = after(clean, fits);
    text.insert(at, clean, 0, fits);
    edit(std::move(text), at + fits);
    return true;
}

bool TextField::key(const KeyEvent& e) {
    if (!has_focus_ || !e.down) return false;
    std::string text = text_;
    if (e.key == "SelectAll") {
        select_all();
    } else if (selected_ && (e.key == "Backspace" || e.key == "Delete")) {
        edit({}, 0);
    } else if (e.key == "Backspace") {
        const size_t from = before(text, caret_);
        text.erase(from, caret_ - from);
        edit(std::move(text), from);
    } else if (e.key == "Delete") {
        text.erase(caret_, after(text, caret_) - caret_);
        edit(std::move(text), caret_);
    } else if (e.key == "ArrowLeft") {
        edit(std::move(text), before(text_, caret_));
    } else if (e.key == "ArrowRight") {
        edit(std::move(text), after(text_, caret_));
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
    if (t.phase != TouchEvent::up || !Rect{0, 0, size().x, size().y}.contains(t.at)) return true;
    take_focus();
    const double since = t.at_ms - std::exchange(tapped_ms_, t.at_ms), away = distance(t.at, std::exchange(tapped_at_, t.at));
    if (since < DOUBLE_TAP_MS && away < DOUBLE_TAP_PX) {
        select_all();
        return true;
    }
    const double x = t.at.x - padding_.left + scroll_;
    const size_t left = column_at(x), right = after(text_, left);
    selected_ = false;
    caret_ = column_x(right) - x < x - column_x(left) ? right : left;
    blink();
    return true;
}

void TextField::on_focus_changed(bool on) {
    has_focus_ = on;
    selected_ = false;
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

// The last letter that begins at or before this place.
size_t TextField::column_at(double x) const {
    size_t low = 0, high = text_.size();
    while (low < high) {
        const size_t middle = after(text_, low + (high - low) / 2);
        if (column_x(middle) <= x) low = middle;
        else high = before(text_, middle);
    }
    return low;
}

double TextField::column_x(size_t byte) const { return measure_text(snapped_font(font_), std::string_view(text_).substr(0, byte)).width; }

double TextField::content_height(double) const {
    const TextSize line = measure_text(snapped_font(font_), "");
    return std::ceil(line.ascent + line.descent) + padding_.vertical();
}

void TextField::paint(Ctx& c) {
    const double room = size().x - padding_.horizontal(), caret = column_x(caret_), whole = column_x(text_.size());
    scroll_ = std::clamp(scroll_, caret - room + 2, caret);
    scroll_ = std::clamp(scroll_, 0.0, std::max(0.0, whole - room + 2));

    const TextSize line = measure_text(snapped_font(font_), "");
    const double top = padding_.top + (size().y - padding_.vertical() - line.ascent - line.descent) / 2;
    c.font = snapped_font(font_);
    if (text_.empty()) {
        c.fillStyle = placeholder_colour_;
        c.fillText(with_ellipsis(c.font, placeholder_, room), padding_.left, top + line.ascent);
    } else {
        // Text isn't cut by clips: show just the letters that fit.
        size_t from = column_at(scroll_ - 0.5);
        if (column_x(from) < scroll_ - 0.5) from = after(text_, from);
        const size_t to = std::max(from, column_at(scroll_ + room + 0.5));
        if (selected_) {
            c.fillStyle = caret_colour_.with_scaled_alpha(0.25f);
            c.fillRect(padding_.left + column_x(from) - scroll_, top, column_x(to) - column_x(from), line.ascent + line.descent);
        }
        c.fillStyle = colour_;
        c.fillText(std::string_view(text_).substr(from, to - from), padding_.left + column_x(from) - scroll_, top + line.ascent);
    }
    if (!caret_shown_ || selected_) return;
    c.fillStyle = caret_colour_;
    c.fillRect(padding_.left + caret - scroll_ + (text_.empty() ? 0 : 1), top, 2, line.ascent + line.descent);
}

}  // namespace tuft
