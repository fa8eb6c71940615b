// Example saves for the sheets of the den.
#pragma once
#include "rules/daily/day.h"
#include "rules/save.h"

namespace tuft {

inline constexpr daily::Time SAVE_TIME = {.now = 1.8e12};  // a day in January 2027

// Returns the save of a player who has just begun.
inline Save example_save() { return new_save(SAVE_TIME.now, 7); }

// Returns the save of a player who has made a Fip, and has played on 42 days.
inline Save example_save_with_fip() {
    Save save = example_save();
    save.days.count = 42;
    save.fip = FipLook{};
    return save;
}

}  // namespace tuft
