// The events that DenWorld reports to the page.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "rules/daily/event.h"
#include "rules/den/thing.h"

namespace tuft::den {

struct DenNews {
    std::vector<std::string_view> sounds;     // to play
    std::vector<std::string> toasts;          // to show
    std::vector<daily::Event> events;         // for the daily rules, whose outcome DenWorld::show_outcome needs
    std::vector<std::string_view> new_rooms;  // ids of rooms that were added to the den
    std::optional<ThingId> unplaceable;       // a spare thing that the player wanted to put into the den, but couldn't
    bool selection_changed = false;           // whether another thing is selected for decorating, or none any more
    bool save_changed = false;                // whether the save has to be written
    bool at_house_door = false;               // whether the Fip is at the door and wants to go over to the house
};

}  // namespace tuft::den
