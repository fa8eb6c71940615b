// What has happened in the den, for the page to pass on.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "rules/daily/event.h"
#include "rules/den/thing.h"

namespace tuft::den {

struct DenNews {
    std::vector<std::string_view> sounds;
    std::vector<daily::Event> events;     // for the daily layer; what it answers goes to DenWorld::celebrate
    std::vector<std::string> toasts;
    std::vector<std::string_view> rooms;  // that have opened
    std::optional<ThingId> no_place;      // a spare thing that the player couldn't put there
    bool selected = false;                // another thing is selected for decorating, or none
    bool changed = false;                 // the save is no longer what was written
    bool at_door = false;                 // the Fip stands at the door of the house and wants to go over
};

}  // namespace tuft::den
