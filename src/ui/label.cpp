#include "ui/widgets.h"

namespace tuft {

namespace {

double width_of(const Font& font, std::string_view text) { return measure_text(font, text).width; }

// The number of bytes of the letter that begins at `at`.
size_t letter(std::string_view text, size_t at) {
    size_t end = at + 1;
    while (end < text.size() && (uint8_t(text[end]) & 0xC0) == 0x80) end++;
    return end - at;
}

// As many letters from the beginning as fit, at least one.
size_t fitting(const Font& font, std::string_view text, double width) {
    size_t end = letter(text, 0);
    while (end < text.size() && width_of(font, text.substr(0, end + letter(text, end))) <= width) end += letter(text, end);
    return end;
}

void break_paragraph(const Font& font, std::string_view text, double width, Wrap wrap, std::vector<std::string>& lines) {
    if (text.empty()) lines.emplace_back();
    while (!text.empty()) {
        if (wrap == Wrap::off || width_of(font, text) <= width) {
            lines.emplace_back(text);
            return;
        }
        size_t end = 0, next = 0;
        if (wrap == Wrap::words)
            for (size_t space = text.find(' '); ; space = text.find(' ', space + 1)) {
                const size_t word = std::min(space, text.size());
                if (width_of(font, text.substr(0, word)) > width) break;
                end = word;
                next = std::min(word + 1, text.size());
                if (space == text.npos) break;
            }
        if (!end) {
            end = next = fitting(font, text, width);
            if (wrap == Wrap::words && end < text.size() && text[end] == ' ') next++;
        }
        lines.emplace_back(text.substr(0, end));
        text.remove_prefix(next);
    }
}

}  // namespace

std::vector<std::string> wrap_lines(const Font& font, std::string_view text, double width, Wrap wrap) {
    std::vector<std::string> lines;
    // Sums of letters may be a hair wider than the width that was made for them.
    for (size_t from = 0; from <= text.size();) {
        const size_t end = std::min(text.find('\n', from), text.size());
        break_paragraph(font, text.substr(from, end - from), width + 0.01, wrap, lines);
        from = end + 1;
    }
    return lines;
}

std::string with_ellipsis(const Font& font, std::string_view text, double width) {
    if (width_of(font, text) <= width + 0.01) return std::string(text);
    const double left = width - width_of(font, "…");
    size_t end = 0;
    while (end < text.size() && width_of(font, text.substr(0, end + letter(text, end))) <= left) end += letter(text, end);
    while (end > 0 && text[end - 1] == ' ') end--;
    return std::string(text.substr(0, end)) + "…";
}

Font font_that_fits(Font font, std::string_view text, double width) {
    constexpr double SMALLEST = 0.75;
    const double needed = width_of(font, text);
    if (needed > width + 0.01) font.size *= std::max(SMALLEST, width / needed);
    return font;
}

// The same number of lines, but about equally long: a centred text shouldn't end in a single word.
static std::vector<std::string> balanced_lines(const Font& font, std::string_view text, double width) {
    auto lines = wrap_lines(font, text, width, Wrap::words);
    double least = width / double(lines.size()), most = width;
    for (size_t from = 0; from < text.size();) {
        const size_t end = std::min(text.find_first_of(" \n", from), text.size());
        least = std::max(least, width_of(font, text.substr(from, end - from)));
        from = end + 1;
    }
    while (lines.size() > 1 && most - least > 4) {
        const double middle = (least + most) / 2;
        auto narrower = wrap_lines(font, text, middle, Wrap::words);
        (narrower.size() == lines.size() ? most : least) = middle;
        if (narrower.size() == lines.size()) lines = std::move(narrower);
    }
    return lines;
}

Label::Label(std::string text, Font font, Colour colour) : text_(std::move(text)), font_(font), colour_(colour) { touch_filter = TouchFilter::ignore; }

void Label::set_text(std::string_view text) {
    if (text_ == text) return;
    text_ = text;
    redraw();
    relayout();
}

void Label::set_colour(Colour colour) {
    if (colour_ == colour) return;
    colour_ = colour;
    redraw();
}

void Label::set_align(Align align) {
    align_ = align;
    redraw();
}

void Label::set_wrap(Wrap wrap) {
    wrap_ = wrap;
    redraw();
    relayout();
}

void Label::set_line_gap(double extra) {
    line_gap_ = extra;
    redraw();
    relayout();
}

void Label::set_ellipsis(bool on) {
    ellipsis_ = on;
    redraw();
    relayout();
}

double Label::content_width() const {
    if (ellipsis_ || wrap_ != Wrap::off) return 0;
    const Font font = snapped_font(font_);
    double w = 0;
    for (const std::string& line : wrap_lines(font, text_, 0, Wrap::off)) w = std::max(w, width_of(font, line));
    return std::ceil(w);
}

double Label::content_height(double width) const {
    const Font font = snapped_font(font_);
    const TextSize one = measure_text(font, "");
    const size_t lines = wrap_ == Wrap::off ? size_t(std::count(text_.begin(), text_.end(), '\n')) + 1 : wrap_lines(font, text_, width, wrap_).size();
    return std::ceil(double(lines) * (one.ascent + one.descent + line_gap_) - line_gap_);
}

void Label::paint(Ctx& c) {
    const Font font = ellipsis_ ? font_that_fits(snapped_font(font_), text_, size().x) : snapped_font(font_);
    const TextSize one = measure_text(font, "");
    const double step = one.ascent + one.descent + line_gap_;
    const bool balanced = wrap_ == Wrap::words && align_ == Align::center;
    const auto lines = ellipsis_  ? std::vector{with_ellipsis(font, text_, size().x)}
                       : balanced ? balanced_lines(font, text_, size().x)
                                  : wrap_lines(font, text_, size().x, wrap_);
    double y = one.ascent + (size().y + line_gap_ - step * double(lines.size())) / 2;
    c.font = font;
    c.fillStyle = colour_;
    c.textAlign = align_;
    const double x = align_ == Align::left ? 0 : align_ == Align::center ? size().x / 2 : size().x;
    for (const std::string& line : lines) {
        if (!line.empty()) c.fillText(line, x, y);
        y += step;
    }
}

}  // namespace tuft
