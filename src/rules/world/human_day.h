// The daily routine of the Fip's human, and the meow that calls them to another room. The routine is a little different
// in each player's house.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "rules/save.h"
#include "rules/world/clock.h"

namespace tuft {

enum class Activity : uint8_t {
    asleep, liein, bedtime, breakfast, laundry, emails, work, lunch, shopping, cooking, hoover, bighoover, putaway,
    armchair, doze, tea, reading, nap, film, garden, study, bath, baking, walk, cafe, friends,
    called,  // the human came because the Fip meowed; never part of a day's plan
    count
};

struct ActivityInfo {
    enum class Pose : uint8_t {
        away,     // not at home
        up,       // at home, not sitting
        sitting,  // awake
        dozing,   // asleep in a seat
        in_bed,   // asleep in bed
    };

    std::string_view id;
    std::string_view room;   // type of the room in the house; "out" if the human is away
    std::string_view label;  // description for the player
    Pose pose;
};
const ActivityInfo& activity_info(Activity activity);

// One activity in the plan of a day. `from` and `to` are minutes of the day; the next activity begins at `to`.
struct PlanBlock {
    int from = 0, to = 0;
    Activity activity = Activity::asleep;
    bool operator==(const PlanBlock&) const = default;
};

// The human's activity and place at a certain time.
struct HumanState {
    Activity activity = Activity::asleep;
    std::string room;      // type of the room, as in ActivityInfo; for Activity::called, where the human was called to
    int from = 0, to = 0;  // when the planned activity begins and ends, in minutes of the day
    GameTime time;

    bool home() const { return pose() != ActivityInfo::Pose::away; }
    bool asleep() const { return pose() == ActivityInfo::Pose::dozing || in_bed(); }
    bool awake() const { return home() && !asleep(); }  // false while away
    bool sitting() const { return pose() == ActivityInfo::Pose::sitting || pose() == ActivityInfo::Pose::dozing; }
    bool in_bed() const { return pose() == ActivityInfo::Pose::in_bed; }
    bool called() const { return activity == Activity::called; }
    std::string_view label() const { return activity_info(activity).label; }

private:
    ActivityInfo::Pose pose() const { return activity_info(activity).pose; }
};

// Returns the human's plan for a whole day, without gaps.
std::vector<PlanBlock> day_plan(int64_t day, const Save& save);

// Return what the human does according to the plan. These functions ignore calls.
HumanState planned_human_at_minute(int64_t minute, const Save& save);
HumanState planned_human_at(double now, const Save& save);

// Calls the human to a room for 40 game minutes. The human only comes while at home and awake.
const MeowCall& start_meow_call(Save& save, double now, std::string_view room);
// Returns whether the human is in `room` now because of a call. Without `room`, any room will do.
bool is_meow_answered(const Save& save, double now, std::string_view room = {});

// Returns what the human does now: the planned activity, or Activity::called after a meow.
HumanState human_now(const Save& save, double now);

}  // namespace tuft
