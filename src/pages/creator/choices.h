// The choices in the creator: its tabs, the rows in each tab, and the options in each row.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/looks.h"

namespace tuft {

// A row of options in a tab.
struct ChoiceRow {
    std::string_view title;
    std::string_view key;  // "eyeL": key of the choice for choice_index(); empty for the row of ready-made coats
    bool (*is_shown)(const FipLook&) = nullptr;  // null if the row is always shown
};

struct CreatorTab {
    std::string_view name;
    std::span<const ChoiceRow> rows;
};
std::span<const CreatorTab> creator_tabs();

struct Option {
    std::string text;                   // empty for colours without a name
    std::optional<Colour> colour = {};  // shown as a swatch; options without a colour are shown as text
    int stars_needed = 0;
};
// Returns the options of a choice, in the order of their indices. Returns none for an unknown key.
const std::vector<Option>& options_of(std::string_view key);

}  // namespace tuft
