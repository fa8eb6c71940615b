// The Fip's human: a day of work, armchair and bed that every house lives a little differently, and the meow that calls them over.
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
    called,  // came over when the Fip meowed
    count
};

struct ActivityInfo {
    enum class Pose : uint8_t { away, up, sitting, dozing, in_bed };  // dozing: asleep in a seat; in_bed: asleep there

    std::string_view id;
    std::string_view room;   // a room type of the house, or "out"
    std::string_view label;  // what the player reads
    Pose pose;
};
const ActivityInfo& activity_info(Activity activity);

// One thing after another, from minute `from` of the day until just before `to`.
struct PlanBlock {
    int from = 0, to = 0;
    Activity activity = Activity::asleep;
    bool operator==(const PlanBlock&) const = default;
};

struct HumanState {
    Activity activity = Activity::asleep;
    std::string room;
    int from = 0, to = 0;  // of the plan's block, in minutes of the day
    GameTime time;

    bool home() const { return pose() != ActivityInfo::Pose::away; }
    bool asleep() const { return pose() >= ActivityInfo::Pose::dozing; }
    bool awake() const { return home() && !asleep(); }
    bool sitting() const { return pose() == ActivityInfo::Pose::sitting || pose() == ActivityInfo::Pose::dozing; }
    bool in_bed() const { return pose() == ActivityInfo::Pose::in_bed; }
    bool called() const { return activity == Activity::called; }
    std::string_view label() const { return activity_info(activity).label; }

private:
    ActivityInfo::Pose pose() const { return activity_info(activity).pose; }
};

// The whole day, from minute 0 to 1440.
std::vector<PlanBlock> day_plan(int64_t day, const Save& save);

// Where the plan puts the human, whoever may be meowing.
HumanState planned_human_at_minute(int64_t minute, const Save& save);
HumanState planned_human_at(double now, const Save& save);

// Calls the human to a room for 40 game minutes. They come when they are home and awake.
const MeowCall& start_meow_call(Save& save, double now, std::string_view room);
// Whether a call brings the human now: to that room, or to any when none is named.
bool is_meow_answered(const Save& save, double now, std::string_view room = {});

// Where the human really is.
HumanState human_now(const Save& save, double now);

}  // namespace tuft
