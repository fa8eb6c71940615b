// Breaking text into lines, and the Label that shows them.
#include "ui/widgets.h"

namespace tuft {

namespace {

// Text may be this many units wider than allowed, because the measured width of a whole string can differ slightly from
// the widths of its parts added together.
constexpr double WIDTH_TOLERANCE = 0.01;

double width_of(const Font& font, std::string_view text) { return measure_text(font, text).width; }

// Returns the length in bytes of the letter that begins at `start`. The text is UTF-8.
size_t letter_length(std::string_view text, size_t start) {
    size_t end = start + 1;
    while (end < text.size() && (uint8_t(text[end]) & 0xC0) == 0x80) end++;
    return end - start;
}

// Returns how many bytes from the beginning of the text fit into `width`. That is at least one letter, even if the
// letter is too wide.
size_t fitting_length(const Font& font, std::string_view text, double width) {
    size_t end = letter_length(text, 0);
    while (end < text.size()) {
        const size_t next_end = end + letter_length(text, end);
        if (width_of(font, text.substr(0, next_end)) > width) break;
        end = next_end;
    }
    return end;
}

// Returns the length in bytes of the words that fit into `width`; 0 if the first word is too long.
size_t fitting_words_length(const Font& font, std::string_view text, double width) {
    size_t length = 0;
    for (size_t space = text.find(' ');; space = text.find(' ', space + 1)) {
        const size_t word_end = std::min(space, text.size());
        if (width_of(font, text.substr(0, word_end)) > width) return length;
        length = word_end;
        if (space == text.npos) return length;
    }
}

// Wraps text that has no line breaks, and appends its lines to `lines`.
void wrap_paragraph(const Font& font, std::string_view text, double width, Wrap wrap, std::vector<std::string>& lines) {
    if (text.empty()) lines.emplace_back();
    while (!text.empty()) {
        const bool is_last_line = wrap == Wrap::off || width_of(font, text) <= width;
        if (is_last_line) {
            lines.emplace_back(text);
            return;
        }
        size_t length = wrap == Wrap::words ? fitting_words_length(font, text, width) : 0;
        if (length == 0) length = fitting_length(font, text, width);
        lines.emplace_back(text.substr(0, length));
        text.remove_prefix(length);
        // The space at which a line breaks isn't shown.
        if (wrap == Wrap::words && text.starts_with(' ')) text.remove_prefix(1);
    }
}

}  // namespace

std::vector<std::string> wrap_lines(const Font& font, std::string_view text, double width, Wrap wrap) {
    std::vector<std::string> lines;
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find('\n', start), text.size());
        wrap_paragraph(font, text.substr(start, end - start), width + WIDTH_TOLERANCE, wrap, lines);
        start = end + 1;
    }
    return lines;
}

std::string with_ellipsis(const Font& font, std::string_view text, double width) {
    if (width_of(font, text) <= width + WIDTH_TOLERANCE) return std::string(text);
    const double text_width = width - width_of(font, "…");
    size_t end = 0;
    while (end < text.size()) {
        const size_t next_end = end + letter_length(text, end);
        if (width_of(font, text.substr(0, next_end)) > text_width) break;
        end = next_end;
    }
    while (end > 0 && text[end - 1] == ' ') end--;
    return std::string(text.substr(0, end)) + "…";
}

Font font_that_fits(Font font, std::string_view text, double width) {
    constexpr double MIN_SCALE = 0.75;
    const double needed_width = width_of(font, text);
    if (needed_width > width + WIDTH_TOLERANCE) font.size *= std::max(MIN_SCALE, width / needed_width);
    return font;
}

static double longest_word_width(const Font& font, std::string_view text) {
    double longest = 0;
    for (size_t start = 0; start < text.size();) {
        const size_t end = std::min(text.find_first_of(" \n", start), text.size());
        longest = std::max(longest, width_of(font, text.substr(start, end - start)));
        start = end + 1;
    }
    return longest;
}

// Wraps text into as few lines as wrap_lines does, but makes them about equally long, so that centred text doesn't end
// with a single word.
static std::vector<std::string> balanced_lines(const Font& font, std::string_view text, double width) {
    constexpr double PRECISION = 4;  // units; the search ends when the width is known to this precision
    auto lines = wrap_lines(font, text, width, Wrap::words);
    // Binary search for the smallest width that needs no more lines.
    double too_narrow = std::max(width / double(lines.size()), longest_word_width(font, text));
    double wide_enough = width;
    while (lines.size() > 1 && wide_enough - too_narrow > PRECISION) {
        const double middle = (too_narrow + wide_enough) / 2;
        auto narrower_lines = wrap_lines(font, text, middle, Wrap::words);
        if (narrower_lines.size() == lines.size()) {
            wide_enough = middle;
            lines = std::move(narrower_lines);
        } else {
            too_narrow = middle;
        }
    }
    return lines;
}

// ---- the label ----

Label::Label(std::string text, Font font, Colour colour) : text_(std::move(text)), font_(font), colour_(colour) {
    touch_filter = TouchFilter::ignore;
}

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

void Label::set_line_gap(double units) {
    line_gap_ = units;
    redraw();
    relayout();
}

void Label::set_ellipsis(bool on) {
    ellipsis_ = on;
    redraw();
    relayout();
}

double Label::content_width() const {
    const bool adapts_to_any_width = ellipsis_ || wrap_ != Wrap::off;
    if (adapts_to_any_width) return 0;
    const Font font = snapped_font(font_);
    double widest = 0;
    for (const std::string& line : wrap_lines(font, text_, 0, Wrap::off))
        widest = std::max(widest, width_of(font, line));
    return std::ceil(widest);
}

double Label::content_height(double width) const {
    const Font font = snapped_font(font_);
    const TextSize line = measure_text(font, "");
    size_t lines = 0;
    if (wrap_ == Wrap::off) lines = size_t(std::count(text_.begin(), text_.end(), '\n')) + 1;
    else lines = wrap_lines(font, text_, width, wrap_).size();
    return std::ceil(double(lines) * (line.ascent + line.descent + line_gap_) - line_gap_);
}

std::vector<std::string> Label::lines_to_paint(const Font& font) const {
    if (ellipsis_) return {with_ellipsis(font, text_, size().x)};
    const bool is_centred_paragraph = wrap_ == Wrap::words && align_ == Align::center;
    if (is_centred_paragraph) return balanced_lines(font, text_, size().x);
    return wrap_lines(font, text_, size().x, wrap_);
}

void Label::paint(Ctx& c) {
    Font font = snapped_font(font_);
    if (ellipsis_) font = font_that_fits(font, text_, size().x);
    const auto lines = lines_to_paint(font);
    const TextSize line_size = measure_text(font, "");
    const double line_height = line_size.ascent + line_size.descent + line_gap_;

    double x = 0;
    if (align_ == Align::center) x = size().x / 2;
    else if (align_ != Align::left) x = size().x;
    double baseline = line_size.ascent + (size().y + line_gap_ - line_height * double(lines.size())) / 2;
    c.font = font;
    c.fillStyle = colour_;
    c.textAlign = align_;
    for (const std::string& line : lines) {
        if (!line.empty()) c.fillText(line, x, baseline);
        baseline += line_height;
    }
}

}  // namespace tuft
