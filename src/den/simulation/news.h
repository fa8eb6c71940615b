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
    std::vector<std::string_view> sounds;     // names of the sounds to play
    std::vector<std::string> toasts;          // short messages for the player
    std::vector<daily::Event> events;         // to pass to the daily rules; DenWorld::show_outcome() shows the outcome
    std::vector<std::string_view> new_rooms;  // ids of rooms that were added to the den
    std::optional<ThingId> unplaceable;       // a spare thing that the player wanted to add, but that had no place
    bool selection_changed = false;           // whether Decorator::selected has changed
    bool save_changed = false;                // whether the save has to be written
    bool at_house_door = false;               // whether the Fip is at the door and wants to go over to the house
};

}  // namespace tuft::den
