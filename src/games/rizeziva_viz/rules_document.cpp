#include "games/rizeziva_viz/document.h"

namespace tuft::rizeziva_viz {

void Document::type(std::string_view more, Writer by) {
    text_ += more;
    who_.resize(text_.size(), by);
    if (text_.size() <= MOST) return;
    const size_t gone = text_.size() - LEFT;
    text_.erase(0, gone);
    who_.erase(who_.begin(), who_.begin() + std::ptrdiff_t(gone));
}

std::vector<Document::Line> Document::lines(size_t characters) const {
    std::vector<Line> lines;
    size_t first = 0;
    for (size_t i = 0; i < text_.size(); i++) {
        const bool full = i - first == characters;
        if (text_[i] != '\n' && !full) continue;
        size_t end = i, next = i + 1;
        if (text_[i] != '\n' && text_[i] != ' ') {
            const size_t blank = text_.rfind(' ', i);
            const bool between_words = blank != text_.npos && blank > first + characters / 2;
            end = next = between_words ? blank + 1 : i;
        }
        lines.push_back({first, end});
        first = next;
        i = next - 1;
    }
    lines.push_back({first, text_.size()});
    return lines;
}

}  // namespace tuft::rizeziva_viz
