// Helpers for text that players read.
#pragma once
#include <string>
#include <string_view>

namespace tuft {

// Converts the letters A to Z to lower case: "FIP-7Q" → "fip-7q".
inline std::string lower_case(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

// Converts the first letter to lower case, for use within a sentence: "A star in Diri" → "a star in Diri".
inline std::string lower_first(std::string_view text) {
    std::string lower(text);
    return lower.replace(0, 1, lower_case(text.substr(0, 1)));
}

// Replaces the first occurrence of a placeholder: replace_first("{n} days", "{n}", "7") is "7 days".
inline std::string replace_first(std::string text, std::string_view placeholder, std::string_view value) {
    const size_t start = text.find(placeholder);
    if (start != text.npos) text.replace(start, placeholder.size(), value);
    return text;
}

}  // namespace tuft
