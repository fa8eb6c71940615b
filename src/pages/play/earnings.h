// What a level has earned, as the play page tells it.
#pragma once
#include <string>

#include "kit/modal.h"
#include "rules/results.h"

namespace tuft {

struct Earnings {
    SavedResult saved;
    std::string found = {}, things = {}, rooms = {};  // names, with commas between; empty where there are none

    std::string title() const;
    std::string message() const;
};
// The panel's rows above its buttons.
kit::Rows earnings_rows(const Earnings& results);

}  // namespace tuft
