// What stands on the human's screen, and who wrote it.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace tuft::rizeziva_viz {

enum class Writer : uint8_t { human, fip };

class Document {
public:
    static constexpr size_t MOST = 520, LEFT = 420;  // once it is longer than the first, its beginning goes

    explicit Document(std::string_view text) { type(text, Writer::human); }
    void type(std::string_view more, Writer by);

    const std::string& text() const { return text_; }
    Writer writer(size_t i) const { return who_[i]; }

    struct Line {
        size_t first, end;
    };
    // How it is broken into lines of so many characters: between words, where that doesn't leave half a line empty. A blank or a new line
    // between two lines belongs to neither.
    std::vector<Line> lines(size_t characters) const;

private:
    std::string text_;
    std::vector<Writer> who_;
};

}  // namespace tuft::rizeziva_viz
