#include "platform/window.h"
#include "ui/root_view.h"
#include "ui/widgets.h"

namespace tuft {

namespace {

constexpr double BLINK_SECONDS = 0.55;
constexpr double DOUBLE_TAP_MS = 400, DOUBLE_TAP_UNITS = 20;  // taps this close in time and place are a double tap

// Text is UTF-8: a letter may have several bytes. The functions below take and return byte indices.
bool starts_letter(char c) { return (uint8_t(c) & 0xC0) != 0x80; }

size_t previous_letter(const std::string& text, size_t index) {
    if (index == 0) return 0;
    do index--;
    while (index > 0 && !starts_letter(text[index]));
    return index;
}

size_t next_letter(const std::string& text, size_t index) {
    if (index >= text.size()) return text.size();
    do index++;
    while (index < text.size() && !starts_letter(text[index]));
    return index;
}

int count_letters(std::string_view text) { return int(std::count_if(text.begin(), text.end(), starts_letter)); }

// Removes line breaks and other control characters, which pasted text may contain.
std::string without_control_characters(std::string_view text) {
    constexpr char DELETE = 127;
    std::string clean;
    for (const char c : text)
        if (uint8_t(c) >= ' ' && c != DELETE) clean += c;
    return clean;
}

}  // namespace

TextField::TextField(Font font, Colour colour)
    : font_(font), colour_(colour), placeholder_colour_(colour.with_scaled_alpha(0.4f)), caret_colour_(colour) {
    touch_filter = TouchFilter::stop;
}

void TextField::set_text(std::string_view text) {
    text_ = text;
    caret_ = text_.size();
    is_all_selected_ = false;
    redraw();
}

void TextField::set_max_letters(int letters) { max_letters_ = letters; }

void TextField::select_all() {
    is_all_selected_ = !text_.empty();
    caret_ = text_.size();
    restart_blinking();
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

void TextField::set_caret(int letters) {
    caret_ = 0;
    for (int i = 0; i < letters; i++) caret_ = next_letter(text_, caret_);
    redraw();
}

int TextField::caret() const { return count_letters(std::string_view(text_).substr(0, caret_)); }

void TextField::take_focus() {
    if (root_view()) root_view()->focus(this);
}

// ---- editing ----

// Applies a change by the player.
void TextField::edit(std::string text, size_t caret) {
    is_all_selected_ = false;
    const bool has_changed = text != text_;
    text_ = std::move(text);
    caret_ = caret;
    restart_blinking();
    if (has_changed && on_change) on_change(text_);
}

bool TextField::type_text(std::string_view typed) {
    const std::string new_text = without_control_characters(typed);
    std::string text = is_all_selected_ ? "" : text_;
    const size_t insert_at = is_all_selected_ ? 0 : caret_;

    const int free_letters = max_letters_ - count_letters(text);
    size_t fitting_length = 0;
    for (int i = 0; i < free_letters; i++) fitting_length = next_letter(new_text, fitting_length);

    text.insert(insert_at, new_text, 0, fitting_length);
    edit(std::move(text), insert_at + fitting_length);
    return true;
}

bool TextField::key(const KeyEvent& e) {
    if (!has_focus_ || !e.down) return false;
    const auto erase = [this](size_t from, size_t to) {
        std::string text = text_;
        text.erase(from, to - from);
        edit(std::move(text), from);
    };
    if (e.key == "SelectAll") {
        select_all();
    } else if (is_all_selected_ && (e.key == "Backspace" || e.key == "Delete")) {
        erase(0, text_.size());
    } else if (e.key == "Backspace") {
        erase(previous_letter(text_, caret_), caret_);
    } else if (e.key == "Delete") {
        erase(caret_, next_letter(text_, caret_));
    } else if (e.key == "ArrowLeft") {
        edit(text_, previous_letter(text_, caret_));
    } else if (e.key == "ArrowRight") {
        edit(text_, next_letter(text_, caret_));
    } else if (e.key == "Home") {
        edit(text_, 0);
    } else if (e.key == "End") {
        edit(text_, text_.size());
    } else if (e.key == "Enter") {
        if (!e.repeat && on_submit) on_submit(text_);
    } else {
        // Letters arrive in type_text() as well. Use up their keys, so that they aren't taken for shortcuts.
        const bool is_single_letter = next_letter(e.key, 0) == e.key.size();
        return is_single_letter;
    }
    return true;
}

bool TextField::touch(const Touch& t) {
    const bool is_tap = t.phase == TouchEvent::up && Rect{0, 0, size().x, size().y}.contains(t.at);
    if (!is_tap) return true;
    take_focus();

    const bool is_double_tap =
        t.at_ms - last_tap_ms_ < DOUBLE_TAP_MS && distance(t.at, last_tap_at_) < DOUBLE_TAP_UNITS;
    last_tap_ms_ = t.at_ms;
    last_tap_at_ = t.at;
    if (is_double_tap) {
        select_all();
        return true;
    }

    // Move the caret to the nearest gap between two letters.
    const double x = t.at.x - padding_.left + scroll_;
    const size_t left = byte_at(x), right = next_letter(text_, left);
    const bool is_right_nearer = x_of(right) - x < x - x_of(left);
    is_all_selected_ = false;
    caret_ = is_right_nearer ? right : left;
    restart_blinking();
    return true;
}

void TextField::on_focus_changed(bool has_focus) {
    has_focus_ = has_focus;
    is_all_selected_ = false;
    show_keyboard(has_focus);
    restart_blinking();
}

// Shows the caret at once, and makes it blink from then on. Hides it if the field doesn't have the focus.
void TextField::restart_blinking() {
    timeline().cancel(blinking_);
    caret_shown_ = has_focus_;
    if (has_focus_)
        blinking_ = timeline().start([](TextField* field) -> Task {
            while (true) {
                co_await seconds(BLINK_SECONDS);
                field->caret_shown_ = !field->caret_shown_;
                field->redraw();
            }
        }(this));
    redraw();
}

// ---- painting ----

// Returns the byte index of the last letter that begins at or before x, in units from the beginning of the text.
size_t TextField::byte_at(double x) const {
    size_t low = 0, high = text_.size();
    while (low < high) {
        const size_t middle = next_letter(text_, low + (high - low) / 2);
        if (x_of(middle) <= x) low = middle;
        else high = previous_letter(text_, middle);
    }
    return low;
}

// Returns where the letter at this byte index begins, in units from the beginning of the text.
double TextField::x_of(size_t byte) const {
    return measure_text(snapped_font(font_), std::string_view(text_).substr(0, byte)).width;
}

double TextField::content_height(double) const {
    const TextSize line = measure_text(snapped_font(font_), "");
    return std::ceil(line.ascent + line.descent) + padding_.vertical();
}

// Scrolls the text so that the caret is visible, but not so far that there is unused space after a long text.
void TextField::scroll_to_caret() {
    constexpr double CARET_ROOM = 2;
    const double visible_width = size().x - padding_.horizontal();
    const double caret_x = x_of(caret_), text_width = x_of(text_.size());
    scroll_ = std::clamp(scroll_, caret_x - visible_width + CARET_ROOM, caret_x);
    scroll_ = std::clamp(scroll_, 0.0, std::max(0.0, text_width - visible_width + CARET_ROOM));
}

void TextField::paint(Ctx& c) {
    scroll_to_caret();
    const TextSize line = measure_text(snapped_font(font_), "");
    const double line_top = padding_.top + (size().y - padding_.vertical() - line.ascent - line.descent) / 2;
    c.font = snapped_font(font_);
    if (text_.empty()) {
        const double visible_width = size().x - padding_.horizontal();
        c.fillStyle = placeholder_colour_;
        c.fillText(with_ellipsis(c.font, placeholder_, visible_width), padding_.left, line_top + line.ascent);
    } else {
        paint_text(c, line_top, line);
    }
    if (!caret_shown_ || is_all_selected_) return;
    constexpr double CARET_WIDTH = 2;
    const double gap = text_.empty() ? 0 : 1;  // between a letter and the caret
    c.fillStyle = caret_colour_;
    c.fillRect(padding_.left + x_of(caret_) - scroll_ + gap, line_top, CARET_WIDTH, line.ascent + line.descent);
}

// Paints the part of the text that fits into the field. Letters that fit only partly are left out, because the
// field doesn't clip its text.
void TextField::paint_text(Ctx& c, double line_top, const TextSize& line) const {
    constexpr double TOLERANCE = 0.5;  // units by which a letter may reach beyond the field
    const double visible_width = size().x - padding_.horizontal();
    size_t begin = byte_at(scroll_ - TOLERANCE);
    if (x_of(begin) < scroll_ - TOLERANCE) begin = next_letter(text_, begin);
    const size_t end = std::max(begin, byte_at(scroll_ + visible_width + TOLERANCE));
    const double x = padding_.left + x_of(begin) - scroll_;
    if (is_all_selected_) {
        constexpr float SELECTION_ALPHA = 0.25f;
        c.fillStyle = caret_colour_.with_scaled_alpha(SELECTION_ALPHA);
        c.fillRect(x, line_top, x_of(end) - x_of(begin), line.ascent + line.descent);
    }
    c.fillStyle = colour_;
    c.fillText(std::string_view(text_).substr(begin, end - begin), x, line_top + line.ascent);
}

}  // namespace tuft
