// Small changes to texts that players read.
#pragma once
#include <string>
#include <string_view>

namespace tuft {

// "FIP-7Q" → "fip-7q". Letters beyond A to Z stay as they are.
inline std::string lower_case(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 32;
    return lower;
}

// As it reads within a sentence: "A star in Diri" → "a star in Diri".
inline std::string lower_first(std::string_view text) {
    std::string lower(text);
    return lower.replace(0, 1, lower_case(text.substr(0, 1)));
}

// Puts `value` where `mark` first stands: "{n} days" → "7 days".
inline std::string replace_first(std::string text, std::string_view mark, std::string_view value) {
    if (const size_t at = text.find(mark); at != text.npos) text.replace(at, mark.size(), value);
    return text;
}

}  // namespace tuft
