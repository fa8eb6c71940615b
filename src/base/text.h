// Small changes to texts that players read.
#pragma once
#include <string>
#include <string_view>

namespace tuft {

// "Cat grass" → "cat grass". Letters beyond A to Z stay as they are.
inline std::string lower_case(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 32;
    return lower;
}

// Puts `value` where `mark` first stands: "{n} days" → "7 days".
inline std::string put_in(std::string text, std::string_view mark, std::string_view value) {
    if (const size_t at = text.find(mark); at != text.npos) text.replace(at, mark.size(), value);
    return text;
}

}  // namespace tuft
