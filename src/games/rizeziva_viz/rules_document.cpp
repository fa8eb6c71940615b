#include "games/rizeziva_viz/document.h"

namespace tuft::rizeziva_viz {

void Document::type(std::string_view added, Writer by) {
    text_ += added;
    writers_.resize(text_.size(), by);
    if (text_.size() <= MAX_LENGTH) return;
    const size_t deleted = text_.size() - KEPT_LENGTH;
    text_.erase(0, deleted);
    writers_.erase(writers_.begin(), writers_.begin() + std::ptrdiff_t(deleted));
}

std::vector<Document::Line> Document::lines(size_t max_length) const {
    std::vector<Line> lines;
    size_t first = 0;
    for (size_t i = 0; i < text_.size(); i++) {
        const bool is_full = i - first == max_length;
        if (text_[i] != '\n' && !is_full) continue;
        // A newline or space at the break belongs to neither line.
        size_t end = i, next = i + 1;
        if (text_[i] != '\n' && text_[i] != ' ') {
            // The line is full in the middle of a word. Move the word to the next line, if enough is left of this one.
            const size_t space = text_.rfind(' ', i);
            const bool breaks_at_space = space != text_.npos && space > first + max_length / 2;
            end = next = breaks_at_space ? space + 1 : i;
        }
        lines.push_back({first, end});
        first = next;
        i = next - 1;
    }
    lines.push_back({first, text_.size()});
    return lines;
}

}  // namespace tuft::rizeziva_viz
