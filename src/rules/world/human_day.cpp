#include "rules/world/human_day.h"

#include <cmath>

#include "base/numbers.h"

namespace tuft {
namespace {

using enum Activity;
using enum ActivityInfo::Pose;

constexpr int MEOW_GAME_MIN = 40;
constexpr uint32_t PLAN = 378093;  // the purpose of the day's draws

// In the order of Activity.
constexpr ActivityInfo ACTIVITIES[] = {
    {"asleep",    "bedroom",  "Asleep in bed",              in_bed},
    {"liein",     "bedroom",  "Having a lie-in",            in_bed},
    {"bedtime",   "bedroom",  "Getting ready for bed",      up},
    {"breakfast", "kitchen",  "Breakfast",                  up},
    {"laundry",   "laundry",  "Sorting the washing",        up},
    {"emails",    "study",    "Checking emails",            up},
    {"work",      "out",      "Out at work",                away},
    {"lunch",     "kitchen",  "Home for lunch",             up},
    {"shopping",  "out",      "Out shopping",               away},
    {"cooking",   "kitchen",  "Cooking tea",                up},
    {"hoover",    "lounge",   "Hoovering",                  up},
    {"bighoover", "lounge",   "The big hoover",             up},
    {"putaway",   "basement", "Putting the hoover away",    up},
    {"armchair",  "lounge",   "In the armchair",            sitting},
    {"doze",      "lounge",   "Dozing in the armchair",     dozing},
    {"tea",       "lounge",   "Armchair with a cup of tea", sitting},
    {"reading",   "lounge",   "Reading on the sofa",        sitting},
    {"nap",       "lounge",   "Napping on the sofa",        dozing},
    {"film",      "lounge",   "Film night on the sofa",     sitting},
    {"garden",    "garden",   "Pottering in the garden",    up},
    {"study",     "study",    "Busy in the study",          up},
    {"bath",      "bathroom", "In the bath",                up},
    {"baking",    "kitchen",  "Baking",                     up},
    {"walk",      "out",      "Out for a walk",             away},
    {"cafe",      "out",      "At the café",                away},
    {"friends",   "out",      "Visiting friends",           away},
    {"called",    "",         "Came over when you meowed",  sitting},
};
static_assert(std::size(ACTIVITIES) == size_t(Activity::count), "each activity has its row");

constexpr Activity HOME_POOL[] = {garden, study, bath, laundry, baking, reading};
constexpr Activity OUT_POOL[] = {walk, cafe, friends, shopping};

// What begins when; a later thing that begins earlier leaves no time for the one before it.
struct Point {
    int from;
    Activity activity;
};
using Points = std::vector<Point>;

Points workday(int weekday, Mulberry32 draw) {
    auto about = [&](int minute, int jitter) { return minute + int(round_half_up((2 * draw() - 1) * jitter / 5)) * 5; };
    const int leave = about(480, 20), lunch_at = about(750, 10), back = about(810, 10), home = about(1050, 20), shop = about(930, 20);
    Points points = {{0, asleep}, {360, breakfast}, {420, laundry}, {450, emails}, {leave, work}, {lunch_at, lunch}, {back, work}};
    const bool shops = weekday == 1 || weekday == 3;
    if (shops) points.push_back({shop, shopping});
    points.push_back({home, cooking});
    if (!shops) points.insert(points.end(), {{1140, hoover}, {1160, putaway}});
    points.insert(points.end(), {{1170, armchair}, {1260, doze}, {1350, bedtime}, {1380, asleep}});
    return points;
}

Points weekend(bool saturday, Mulberry32 draw) {
    auto pick = [&](const auto& pool) { return pool[size_t(draw() * double(std::size(pool)))]; };
    const Activity a = pick(HOME_POOL), b = pick(HOME_POOL), c = pick(HOME_POOL), outing = pick(OUT_POOL);
    const int out = 900 + 30 * int(draw() * 3), back = out + 60 + 30 * int(draw() * 2);
    Points points = {{0, liein}, {510, breakfast}, {540, tea}, {600, saturday ? bighoover : a}};
    if (saturday) points.push_back({645, putaway});
    points.insert(points.end(), {{660, b}, {750, lunch}, {810, reading}, {840, nap}, {900, c}, {out, outing}, {back, c},
                                 {1050, cooking}, {1170, film}, {1380, asleep}});
    return points;
}

bool on(const std::optional<MeowCall>& call, double now) { return call && call->from <= now && now < call->until; }

}  // namespace

const ActivityInfo& activity_info(Activity activity) { return ACTIVITIES[size_t(activity)]; }

std::vector<PlanBlock> day_plan(int64_t day, const Save& save) {
    const int weekday = weekday_of(day);
    const Mulberry32 draw = random_for_day(save, day, PLAN);
    const Points points = weekday >= 5 ? weekend(weekday == 5, draw) : workday(weekday, draw);

    std::vector<PlanBlock> plan;
    plan.reserve(points.size());
    for (size_t i = 0; i < points.size(); i++) {
        const int to = i + 1 < points.size() ? points[i + 1].from : DAY_MINUTES;
        if (to <= points[i].from) continue;
        if (!plan.empty() && plan.back().activity == points[i].activity) plan.back().to = to;
        else plan.push_back({points[i].from, to, points[i].activity});
    }
    return plan;
}

HumanState planned_human_at_minute(int64_t minute, const Save& save) {
    const GameTime time = game_time_at_minute(minute);
    const auto plan = day_plan(time.day, save);
    const auto block = std::ranges::find_if(plan, [&](const PlanBlock& b) { return b.to > time.minute; });
    return {block->activity, std::string(activity_info(block->activity).room), block->from, block->to, time};
}

HumanState planned_human_at(double now, const Save& save) {
    return planned_human_at_minute(game_minute(now, save), save);
}

const MeowCall& start_meow_call(Save& save, double now, std::string_view room) {
    const double length = std::ceil(MEOW_GAME_MIN * save.clock.day_ms / DAY_MINUTES);
    return save.clock.meow_call.emplace(MeowCall{std::string(room), now, now + length});
}

bool is_meow_answered(const Save& save, double now, std::string_view room) {
    const auto& call = save.clock.meow_call;
    return on(call, now) && (room.empty() || room == call->room) && planned_human_at(now, save).awake();
}

HumanState human_now(const Save& save, double now) {
    HumanState human = planned_human_at(now, save);
    if (on(save.clock.meow_call, now) && human.awake()) {
        human.activity = called;
        human.room = save.clock.meow_call->room;
    }
    return human;
}

}  // namespace tuft
