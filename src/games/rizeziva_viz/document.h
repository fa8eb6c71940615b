// The letter on the human's screen, to which both the human and the Fip add text.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace tuft::rizeziva_viz {

enum class Writer : uint8_t { human, fip };

// Text that remembers who typed each character.
class Document {
public:
    // When the text grows beyond MAX_LENGTH characters, all but the last KEPT_LENGTH are deleted.
    static constexpr size_t MAX_LENGTH = 520, KEPT_LENGTH = 420;

    explicit Document(std::string_view text) { type(text, Writer::human); }
    // Appends text, and deletes the oldest text if there is too much.
    void type(std::string_view added, Writer by);

    const std::string& text() const { return text_; }
    // Returns who typed the character at this index.
    Writer writer(size_t i) const { return writers_[i]; }

    // A line on the screen: the characters from index `first` up to, but not including, `end`.
    struct Line {
        size_t first, end;
    };
    // Breaks the text into lines of at most `max_length` characters. Lines break between words, unless that would
    // leave half of a line empty.
    std::vector<Line> lines(size_t max_length) const;

private:
    std::string text_;
    std::vector<Writer> writers_;  // one for each character of the text
};

}  // namespace tuft::rizeziva_viz
