// What the creator offers: its tabs, the rows in each of them, and what there is to choose in a row.
#pragma once
#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/looks.h"

namespace tuft {

// A row of a tab. Colours show as swatches, everything else as words.
struct ChoiceRow {
    std::string_view title;
    std::string_view key;                     // as choice_index reads it: "eyeL"; none for the ready-made coats
    bool (*shown)(const FipLook&) = nullptr;  // only with these looks
};

struct CreatorTab {
    std::string_view name;
    std::span<const ChoiceRow> rows;
};
std::span<const CreatorTab> creator_tabs();

struct Option {
    std::string text;
    std::optional<Colour> colour = {};
    int stars_needed = 0;
};
const std::vector<Option>& options_of(std::string_view key);

}  // namespace tuft
