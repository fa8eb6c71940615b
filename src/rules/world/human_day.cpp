/*
 * Works out what the human is doing at a given time, and whether a meow brings them to another
 * room. A day's plan is not stored: each query builds it again from the save and the day number,
 * so the random draws have to be repeatable. Workday or weekend starts are turned into blocks, and
 * the block that contains the minute gives the activity and the room. A call is the only state
 * written here. It is kept in the save and laid over the plan when read, for as long as the
 * planned human is awake.
 */
#include "rules/world/human_day.h"

#include <cmath>

#include "base/numbers.h"

namespace tuft {
namespace {

using enum Activity;
using enum ActivityInfo::Pose;

constexpr int MEOW_CALL_MINUTES = 40;  // game minutes for which the human stays after the Fip has called
constexpr uint32_t PLAN = 378093;      // purpose for random_for_day()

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
// This checks the number of rows but not their order. activity_info() looks rows up by position,
// so a new activity needs its row at the same place as in the enum.
static_assert(std::size(ACTIVITIES) == size_t(Activity::count), "every Activity needs a row in ACTIVITIES");

// Activities from which weekend plans choose at random.
constexpr Activity HOME_ACTIVITIES[] = {garden, study, bath, laundry, baking, reading};
constexpr Activity OUTINGS[] = {walk, cafe, friends, shopping};

// The start of an activity, in minutes of the day. Starts are partly random and can be out of order. An activity that
// would end before it begins is left out of the plan.
struct PlanStart {
    int from;
    Activity activity;
};
using PlanStarts = std::vector<PlanStart>;

PlanStarts workday(int weekday, Mulberry32 random) {
    // Returns a random time at most `jitter` minutes from `minute`, in steps of 5 minutes.
    const auto random_time = [&](int minute, int jitter) {
        // Rounds in units of 5 minutes. With a jitter of 20 and a draw of 0.8, 0.6 * 20 / 5 = 2.4
        // becomes 2, so the time moves 10 minutes later.
        return minute + int(round_half_up((2 * random() - 1) * jitter / 5)) * 5;
    };
    // All five times come from one random sequence, so reordering these lines or adding a draw
    // between them changes existing plans. The jitters are small enough to keep the starts in
    // order: work begins by 8:20 at the latest, and shopping by 15:50, before the earliest return
    // at 17:10.
    const int leave = random_time(minute_at(8), 20);
    const int lunch_at = random_time(minute_at(12, 30), 10);
    const int back_to_work = random_time(minute_at(13, 30), 10);
    const int home = random_time(minute_at(17, 30), 20);
    const int shop = random_time(minute_at(15, 30), 20);

    // Weekday 5 is Saturday, so these are Tuesday and Thursday.
    const bool goes_shopping = weekday == 1 || weekday == 3;
    PlanStarts starts = {{0, asleep},
                         {minute_at(6), breakfast},
                         {minute_at(7), laundry},
                         {minute_at(7, 30), emails},
                         {leave, work},
                         {lunch_at, lunch},
                         {back_to_work, work}};
    if (goes_shopping) starts.push_back({shop, shopping});
    starts.push_back({home, cooking});
    // Without the hoovering, cooking lasts until 19:30 on shopping days.
    if (!goes_shopping) starts.insert(starts.end(), {{minute_at(19), hoover}, {minute_at(19, 20), putaway}});
    starts.insert(starts.end(), {{minute_at(19, 30), armchair},
                                 {minute_at(21), doze},
                                 {minute_at(22, 30), bedtime},
                                 {minute_at(23), asleep}});
    return starts;
}

PlanStarts weekend(bool is_saturday, Mulberry32 random) {
    const auto choose = [&](const auto& activities) {
        const auto index = size_t(random() * double(std::size(activities)));
        return activities[index];
    };
    // Drawn on Saturdays too, although the big hoover takes its place, so that the later draws
    // keep their positions in the sequence.
    const Activity morning = choose(HOME_ACTIVITIES);
    const Activity late_morning = choose(HOME_ACTIVITIES);
    const Activity afternoon = choose(HOME_ACTIVITIES);
    const Activity outing = choose(OUTINGS);
    // The outing starts at 15:00, 15:30 or 16:00 and lasts 60 or 90 minutes, so it ends by 17:30,
    // when cooking starts. Leaving at 15:00 gives the first afternoon block no length, and coming
    // back at 17:30 does the same to the second. day_plan() drops such blocks.
    const int leave = minute_at(15) + 30 * int(random() * 3);
    const int back = leave + 60 + 30 * int(random() * 2);

    PlanStarts starts = {{0, liein},
                         {minute_at(8, 30), breakfast},
                         {minute_at(9), tea},
                         {minute_at(10), is_saturday ? bighoover : morning}};
    if (is_saturday) starts.push_back({minute_at(10, 45), putaway});
    starts.insert(starts.end(), {{minute_at(11), late_morning},
                                 {minute_at(12, 30), lunch},
                                 {minute_at(13, 30), reading},
                                 {minute_at(14), nap},
                                 {minute_at(15), afternoon},
                                 {leave, outing},
                                 {back, afternoon},
                                 {minute_at(17, 30), cooking},
                                 {minute_at(19, 30), film},
                                 {minute_at(23), asleep}});
    return starts;
}

bool is_active(const std::optional<MeowCall>& call, double now) {
    return call && call->from <= now && now < call->until;
}

}  // namespace

const ActivityInfo& activity_info(Activity activity) { return ACTIVITIES[size_t(activity)]; }

std::vector<PlanBlock> day_plan(int64_t day, const Save& save) {
    const int weekday = weekday_of(day);
    const bool is_saturday = weekday == 5, is_weekend = weekday >= 5;
    const Mulberry32 random = random_for_day(save, day, PLAN);
    const PlanStarts starts = is_weekend ? weekend(is_saturday, random) : workday(weekday, random);

    std::vector<PlanBlock> plan;
    plan.reserve(starts.size());
    for (size_t i = 0; i < starts.size(); i++) {
        const auto [from, activity] = starts[i];
        const int to = i + 1 < starts.size() ? starts[i + 1].from : DAY_MINUTES;
        if (to <= from) continue;
        // On a Sunday, both morning draws can be the same. Baking from 10:00 and again from 11:00
        // becomes one block from 10:00 to 12:30.
        const bool continues_last = !plan.empty() && plan.back().activity == activity;
        if (continues_last) plan.back().to = to;
        else plan.push_back({from, to, activity});
    }
    return plan;
}

HumanState planned_human_at_minute(int64_t minute, const Save& save) {
    const GameTime time = game_time_at_minute(minute);
    const std::vector<PlanBlock> plan = day_plan(time.day, save);
    // The first block that ends after the minute contains it. There is always one, because the
    // last block ends at DAY_MINUTES.
    const auto block = std::ranges::find_if(plan, [&](const PlanBlock& b) { return b.to > time.minute; });
    const std::string room(activity_info(block->activity).room);
    return {.activity = block->activity, .room = room, .from = block->from, .to = block->to, .time = time};
}

HumanState planned_human_at(double now, const Save& save) {
    return planned_human_at_minute(game_minute(now, save), save);
}

// Replaces any earlier call, and stores the new one even if the human is asleep or out. It then
// takes effect if they are awake at home before it runs out.
const MeowCall& start_meow_call(Save& save, double now, std::string_view room) {
    // Converts game minutes to real milliseconds: with a `day_ms` of 1,440,000, the call lasts
    // 40,000 ms.
    const double length_ms = std::ceil(MEOW_CALL_MINUTES * save.clock.day_ms / DAY_MINUTES);
    return save.clock.meow_call.emplace(MeowCall{.room = std::string(room), .from = now, .until = now + length_ms});
}

bool is_meow_answered(const Save& save, double now, std::string_view room) {
    const std::optional<MeowCall>& call = save.clock.meow_call;
    if (!is_active(call, now)) return false;
    const bool is_called_here = room.empty() || room == call->room;
    return is_called_here && planned_human_at(now, save).awake();
}

HumanState human_now(const Save& save, double now) {
    HumanState human = planned_human_at(now, save);
    const std::optional<MeowCall>& call = save.clock.meow_call;
    // The plan is checked at every query, so sleep ends a visit early. On a workday, a call at
    // 20:50 would run until 21:30, but the human dozes off in the armchair at 21:00. `from` and
    // `to` still describe the planned activity, not the call.
    if (is_active(call, now) && human.awake()) {
        human.activity = called;
        human.room = call->room;
    }
    return human;
}

}  // namespace tuft
