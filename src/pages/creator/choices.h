// The choices on the creator page, where the player designs the Fip and its human: the tabs, the rows in each tab, and
// the options in each row.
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
    // The key of the choice for choice_index(), such as "eyeL". Empty for the row of ready-made coats.
    std::string_view key;
    bool (*is_shown)(const FipLook&) = nullptr;  // returns whether a Fip needs this row; null if all of them do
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
// Returns the options of a choice, in the order of their indices. Returns an empty list if the key is unknown.
const std::vector<Option>& options_of(std::string_view key);

}  // namespace tuft
