// Tests of the game clock and what depends on it: the human's day, the weather, the gates of the games and shopping
// trips.
#include <gtest/gtest.h>

#include <set>

#include "rules/den/catalogue.h"
#include "rules/game_info.h"
#include "rules/save.h"
#include "rules/trips.h"
#include "rules/world/gates.h"
#include "rules/world/weather.h"
#include "support/damage.h"
#include "support/full_save.h"

namespace tuft {
namespace {

constexpr double EPOCH = 1707134400000;  // real time at which the tests' houses begin; in February, when it can snow
constexpr double GAME_HOUR = 312500;     // real milliseconds of an hour on the game clock
constexpr bool IN_WINTER = true, IN_SUMMER = false;  // for weather_at_minute()

// Game minutes at which some of the first days begin. Day 0 is a Saturday.
constexpr int SATURDAY = 0, MONDAY = 2 * DAY_MINUTES, TUESDAY = 3 * DAY_MINUTES;
// Returns the minutes from midnight to this time.
constexpr int at(int hour, int minute) { return 60 * hour + minute; }

// Returns the human's plan for a day as text, with the minute at which each activity begins.
std::string plan_text(int64_t day, const Save& save) {
    std::string text;
    for (const PlanBlock& block : day_plan(day, save))
        text += std::to_string(block.from) + " " + std::string(activity_info(block.activity).id) + ", ";
    return text;
}

TEST(Clock, ConvertsRealTimeToGameTime) {
    const Save save = new_save(EPOCH, 0);
    const struct {
        double since_epoch;  // in real milliseconds
        const char* label;
        int64_t day;
        TimeOfDay time_of_day;
    } cases[] = {
        {0,                  "Sat 09:00", 0,  TimeOfDay::day},
        {24 * GAME_HOUR,     "Sun 09:00", 1,  TimeOfDay::day},
        {15 * GAME_HOUR,     "Sun 00:00", 1,  TimeOfDay::night},
        {9 * GAME_HOUR,      "Sat 18:00", 0,  TimeOfDay::dusk},
        {-1,                 "Sat 08:59", 0,  TimeOfDay::day},
        {-4 * GAME_HOUR,     "Sat 05:00", 0,  TimeOfDay::dawn},
        {-9 * GAME_HOUR - 1, "Fri 23:59", -1, TimeOfDay::night},
    };
    for (const auto& c : cases) {
        const GameTime time = game_time(EPOCH + c.since_epoch, save);
        EXPECT_EQ(time.label(), c.label);
        EXPECT_EQ(time.day, c.day) << c.label;
        EXPECT_EQ(time.time_of_day, c.time_of_day) << c.label;
    }
}

TEST(Clock, AGameMinuteBeginsAtAWholeMillisecond) {
    const Save save = new_save(EPOCH, 0);
    EXPECT_EQ(real_time_at(at(9, 1), save), EPOCH + 5209);
    for (int64_t minute = -5000; minute < 5000; minute += 7) {
        const double begins = real_time_at(minute, save);
        EXPECT_EQ(game_minute(begins, save), minute);
        EXPECT_EQ(game_minute(begins - 1, save), minute - 1);
    }
}

TEST(HumanDay, ThePlansOfTheFirstDaysStayTheSame) {
    const Save save = new_save(EPOCH, 0);
    EXPECT_EQ(plan_text(0, save),
              "0 liein, 510 breakfast, 540 tea, 600 bighoover, 645 putaway, 660 baking, 750 lunch, 810 reading, "
              "840 nap, 900 walk, 990 baking, 1050 cooking, 1170 film, 1380 asleep, ");
    EXPECT_EQ(plan_text(1, save),
              "0 liein, 510 breakfast, 540 tea, 600 study, 660 garden, 750 lunch, 810 reading, 840 nap, "
              "900 reading, 960 friends, 1050 cooking, 1170 film, 1380 asleep, ");
    EXPECT_EQ(plan_text(2, save),
              "0 asleep, 360 breakfast, 420 laundry, 450 emails, 495 work, 755 lunch, 810 work, 1035 cooking, "
              "1140 hoover, 1160 putaway, 1170 armchair, 1260 doze, 1350 bedtime, 1380 asleep, ");
    EXPECT_EQ(plan_text(3, save),
              "0 asleep, 360 breakfast, 420 laundry, 450 emails, 470 work, 755 lunch, 805 work, 920 shopping, "
              "1030 cooking, 1170 armchair, 1260 doze, 1350 bedtime, 1380 asleep, ");
}

TEST(HumanDay, EveryMinuteHasOneActivity) {
    for (uint32_t seed = 0; seed < 200; seed++) {
        const Save save = new_save(EPOCH, seed);
        for (int day = -7; day < 7; day++) {
            int planned_until = 0;
            Activity previous = Activity::called;  // never planned
            for (const PlanBlock& block : day_plan(day, save)) {
                EXPECT_EQ(block.from, planned_until);
                EXPECT_LT(block.from, block.to);
                EXPECT_NE(block.activity, previous);
                planned_until = block.to;
                previous = block.activity;
            }
            EXPECT_EQ(planned_until, DAY_MINUTES);
        }
    }
}

// Computes one hash of the plans, the weather and the open games in three houses during two weeks. The hash may change
// only if a change of the world is intended.
TEST(World, IsTheSameInEveryRun) {
    uint32_t hash = 2166136261u;  // FNV-1a
    const auto add = [&hash](std::string_view text) {
        for (char c : text) hash = (hash ^ uint8_t(c)) * 16777619u;
    };
    const auto thousandths = [](double value) { return std::to_string(int(value * 1000 + 0.5)); };
    std::set<std::string_view> gates;  // gates instead of games, so that a new game doesn't change the hash
    for (const GameInfo& game : all_games()) {
        gates.insert(game.gate);
        for (const GameMode& mode : game.modes) gates.insert(mode.gate);
    }
    for (uint32_t seed : {0u, 12345u, 4294967295u}) {
        const Save save = new_save(EPOCH, seed);
        for (int64_t day = -1; day < 13; day++) {
            add(plan_text(day, save));
            for (int64_t minute = day * DAY_MINUTES; minute < (day + 1) * DAY_MINUTES; minute += 30) {
                const Weather weather = weather_at_minute(minute, save, IN_WINTER);
                add(std::to_string(int(weather.kind)) + " " + thousandths(weather.cloud) + " " +
                    thousandths(weather.snow_cover));
                for (const std::string_view gate : gates)
                    if (availability_at_minute(gate, minute, save).open()) add(gate);
            }
        }
    }
    EXPECT_EQ(hash, 1257344131u)
        << "the days of every player would change: if that is intended, update the value expected here";
}

TEST(World, WorksWithEveryDamagedSave) {
    for (uint32_t seed = 0; seed < 500; seed++) {
        SCOPED_TRACE(seed);
        auto save = read_save(damaged_copy(FULL_SAVE, seed), EPOCH, seed);
        if (!save) continue;
        for (double now : {0.0, EPOCH, EPOCH + 1e11}) {
            update_world(*save, now);
            EXPECT_GE(save->inventory.treats, 0);
            const SkyState sky = sky_at(now, *save);
            EXPECT_TRUE(sky.light > 0 && sky.light <= 1);

            start_meow_call(*save, now, "hall");
            const bool can_come = planned_human_at(now, *save).awake();
            EXPECT_EQ(human_now(*save, now).called(), can_come);
            EXPECT_TRUE(availability_in_room("drip", "kitchen", now, *save).open());
        }
    }
}

// ---- weather and sky ----

TEST(Weather, SnowSettlesWhileItFallsAndThenMelts) {
    constexpr double MELT_MINUTES = 240;  // minutes in which a full cover of snow melts
    const struct {
        uint32_t seed;
        int from, to;  // game minutes between which it snows
    } snowfalls[] = {{0, 1770, 1830}, {0, 2460, 2520}, {12345, 240, 315}, {12345, 570, 675}};
    for (const auto& snowfall : snowfalls) {
        SCOPED_TRACE(testing::Message() << "seed " << snowfall.seed << ", minute " << snowfall.from);
        const Save save = new_save(EPOCH, snowfall.seed);
        const auto winter_weather = [&](int minute) { return weather_at_minute(minute, save, IN_WINTER); };

        // After 20 minutes, the new snow covers half of the ground, unless there is still more old snow.
        const double old_snow = winter_weather(snowfall.from - 1).snow_cover;
        const double old_snow_left = old_snow - 21 / MELT_MINUTES;
        EXPECT_EQ(winter_weather(snowfall.from + 20).snow_cover, std::max(0.5, old_snow_left));
        EXPECT_EQ(winter_weather(snowfall.to).snow_cover, 1);
        EXPECT_EQ(winter_weather(snowfall.to + 60).snow_cover, 0.75);

        for (int minute = snowfall.from; minute < snowfall.to; minute++) {
            const Weather weather = winter_weather(minute);
            EXPECT_NE(weather.snow, weather.rain);
            EXPECT_EQ(weather.cloud, 1);
            const Weather summer_weather = weather_at_minute(minute, save, IN_SUMMER);
            EXPECT_FALSE(summer_weather.snow || summer_weather.snow_cover > 0);
        }
        EXPECT_FALSE(winter_weather(snowfall.from - 1).snow || winter_weather(snowfall.to).snow);
    }
}

TEST(Weather, WinterFollowsTheRealCalendar) {
    const struct {
        const char* date;
        double now;
        int month;
    } cases[] = {
        {"the last millisecond of 2023", 1704067199999, 12},
        {"29 February 2024", 1709164800000, 2},
        {"1 March 2024", 1709251200000, 3},
        {"1 January 1970", 0, 1},
        {"31 December 1969", -1, 12},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(month_of(c.now), c.month) << c.date;
        const bool is_march = c.month == 3;
        EXPECT_EQ(is_winter(c.now), !is_march) << c.date;
    }
}

TEST(Sky, OfTheFirstMorningIsALittleGrey) {
    const SkyState morning = sky_at(EPOCH, new_save(EPOCH, 0));  // nine o'clock, and cloudy
    EXPECT_EQ(to_hex(morning.top), "#89bfe7");
    EXPECT_EQ(to_hex(morning.bottom), "#eae5d8");
    EXPECT_EQ(morning.light, 0.91);
    EXPECT_EQ(morning.tint_alpha, 0.036);
    EXPECT_EQ(morning.sun_progress, 0.222);
    EXPECT_TRUE(morning.sunbeam && !morning.stars);
}

TEST(Sky, SunAndStarsFollowTheTimeOfDay) {
    const Save save = new_save(EPOCH, 0);
    for (int64_t minute = 0; minute < 5 * DAY_MINUTES; minute += 10) {
        const SkyState sky = sky_at(real_time_at(minute, save), save);
        const int time = game_time_at_minute(minute).minute;  // in minutes since midnight
        const bool is_sun_up = time >= at(6, 0) && time <= at(19, 30);
        const bool is_dark = time < at(5, 30) || time >= at(20, 0);
        EXPECT_LE(sky.tint_alpha, 0.35);
        EXPECT_EQ(sky.sun_progress.has_value(), is_sun_up) << time;
        EXPECT_EQ(sky.stars, is_dark) << time;
        EXPECT_FALSE(sky.sunbeam && (sky.weather.rain || sky.weather.snow));
    }
}

// ---- when the games are open ----

TEST(Gates, OpenAtTheRightTimes) {
    using enum GameAvailability::Via;
    const Save save = new_save(EPOCH, 0);
    const struct {
        int64_t minute;
        const char* id;
        GameAvailability::Via via;
        const char *mode, *hint;
    } cases[] = {
        // time                  game                via     mode           hint
        {SATURDAY + at(1, 0),    "toes",             gate,   "",            ""},
        {SATURDAY + at(8, 40),   "toes",             closed, "",            "moon"},
        {MONDAY + at(21, 40),    "toes",             gate,   "",            ""},  // dozing counts as asleep
        {MONDAY + at(21, 40),    "deradodo_vadavod", gate,   "",            ""},
        {MONDAY + at(19, 50),    "deradodo_vadavod", closed, "",            "moon"},
        {MONDAY + at(19, 10),    "hoover",           gate,   "dodge",       ""},
        {MONDAY + at(10, 0),     "hoover",           gate,   "rodeo",       ""},
        {MONDAY + at(20, 0),     "hoover",           closed, "",            "hoover"},
        {SATURDAY + at(9, 10),   "shelf",            gate,   "",            ""},
        {MONDAY + at(18, 20),    "zovuz_edazo",      meow,   "",            ""},
        {MONDAY + at(10, 0),     "zovuz_edazo",      closed, "",            "armchair"},
        {MONDAY + at(18, 20),    "sneak",            gate,   "cooking",     ""},
        {MONDAY + at(6, 40),     "sneak",            gate,   "snack",       ""},
        {MONDAY + at(7, 40),     "rizeziva_viz",     gate,   "human",       ""},
        {MONDAY + at(10, 0),     "keyboard",         gate,   "solo",        ""},
        {MONDAY + at(18, 20),    "keyboard",         meow,   "human",       ""},
        {SATURDAY + at(6, 40),   "drip",             always, "fast",        ""},
        {SATURDAY + at(10, 0),   "drip",             always, "slow",        ""},
        {SATURDAY + at(10, 0),   "any",              always, "",            ""},
        {SATURDAY + at(18, 50),  "flutter",          always, "butterflies", ""},
        {SATURDAY + at(19, 10),  "flutter",          always, "moths",       ""},
        {SATURDAY + at(7, 20),   "chatter",          gate,   "rush",        ""},
        {SATURDAY + at(2, 50),   "vezazavo_vedu",    gate,   "",            ""},
        {SATURDAY + at(4, 30),   "vezazavo_vedu",    closed, "",            "rain"},
    };
    for (const auto& c : cases) {
        const GameAvailability state = availability_at_minute(c.id, c.minute, save);
        EXPECT_EQ(state.via, c.via) << c.id << " at " << c.minute;
        EXPECT_EQ(state.mode, c.mode) << c.id << " at " << c.minute;
        EXPECT_EQ(state.hint, c.hint) << c.id << " at " << c.minute;
    }
    EXPECT_TRUE(availability_at_minute("", 0, save).unknown);
    EXPECT_TRUE(availability_at_minute("teatime", 0, save).unknown);
}

TEST(Meow, CallsTheHumanToARoom) {
    Save save = new_save(EPOCH, 0);
    const double now = real_time_at(MONDAY + at(18, 20), save);  // the human is cooking
    const auto game_in_lounge = [&] { return availability_in_room("zovuz_edazo", "lounge", now, save); };
    EXPECT_TRUE(game_in_lounge().can_meow);
    EXPECT_FALSE(game_in_lounge().open());

    constexpr double CALL_MS = 208334;  // 40 game minutes, rounded up
    EXPECT_EQ(start_meow_call(save, now, "lounge").until, now + CALL_MS);
    const HumanState human = human_now(save, now);
    EXPECT_EQ(human.room, "lounge");
    EXPECT_EQ(human.label(), "Came over when you meowed");
    EXPECT_TRUE(human.sitting() && human.awake() && !human.in_bed());
    EXPECT_TRUE(game_in_lounge().called);
    EXPECT_TRUE(availability_in_room("zovuz_edazo", "study", now, save).can_meow) << "the human is in another room";
    EXPECT_EQ(availability_in_room("rizeziva_viz", "lounge", now, save).mode, "human");

    update_world(save, now + CALL_MS - 1);
    EXPECT_TRUE(save.clock.meow_call);
    update_world(save, now + CALL_MS);
    EXPECT_FALSE(save.clock.meow_call);
}

TEST(Meow, DoesntWakeTheHuman) {
    Save save = new_save(EPOCH, 0);
    const double now = real_time_at(MONDAY + at(21, 40), save);  // the human is dozing
    start_meow_call(save, now, "lounge");
    EXPECT_EQ(human_now(save, now).activity, Activity::doze);
    EXPECT_FALSE(is_meow_answered(save, now));
}

TEST(Meow, TheFeatherSpringReplacesTheHuman) {
    Save save = new_save(EPOCH, 0);
    const double working = real_time_at(MONDAY + at(10, 0), save);
    const double cooking = real_time_at(MONDAY + at(18, 20), save);
    const auto feather_game = [&](double now) { return availability_in_room("devuvar_adevad", "lounge", now, save); };
    EXPECT_EQ(feather_game(working).hint, "armchair");

    save.inventory.owned["feather_spring"].earned = 1;
    for (double now : {working, cooking}) {
        EXPECT_EQ(feather_game(now).via, GameAvailability::Via::den);
        EXPECT_EQ(feather_game(now).mode, "spring");
    }
    EXPECT_TRUE(availability_in_room("zovuz_edazo", "lounge", cooking, save).can_meow)
        << "other games still need the human";
    start_meow_call(save, cooking, "lounge");
    EXPECT_TRUE(feather_game(cooking).called) << "the human is there now";
}

// ---- shopping trips ----

TEST(Trips, BringTreatsHome) {
    const Save save = new_save(EPOCH, 0);
    const double comes_home = real_time_at(TUESDAY + at(17, 10), save);
    const double second = 1000;
    EXPECT_EQ(treats_after(0, comes_home - second, comes_home - 1, save), 0);
    EXPECT_EQ(treats_after(0, comes_home - second, comes_home, save), 3);
    EXPECT_EQ(treats_after(0, comes_home, comes_home + second, save), 0);
}

TEST(Trips, FillTheTreatJarButDontOverfillIt) {
    const Save save = new_save(EPOCH, 0);
    const double before_trip = real_time_at(TUESDAY + at(17, 10), save) - 1;
    const double week_later = before_trip + 1 + 7 * save.clock.day_ms;
    EXPECT_EQ(shopping_trips_between(before_trip, week_later, save), 3);
    constexpr int MAX_TRIPS = 2;
    EXPECT_EQ(shopping_trips_between(before_trip, week_later, save, MAX_TRIPS), 2);
    EXPECT_EQ(shopping_trips_between(week_later, before_trip + 1, save), 0) << "the times are in the wrong order";
    EXPECT_EQ(shopping_trips_between(-1e15, EPOCH, save), 0) << "there were no trips before the game began";

    EXPECT_EQ(treats_after(5, before_trip, week_later, save), 9);
    EXPECT_EQ(treats_after(12, before_trip, week_later, save), 12);
}

TEST(Trips, HappenWhileTheGameIsClosed) {
    constexpr double REAL_DAY = 86400000;  // in milliseconds
    Save save = new_save(EPOCH, 0);
    EXPECT_EQ(update_world(save, EPOCH + REAL_DAY), 9);
    EXPECT_EQ(save.inventory.treats, 9);
    EXPECT_EQ(save.clock.updated_at, EPOCH + REAL_DAY);
    EXPECT_EQ(update_world(save, EPOCH + REAL_DAY), 0) << "no time has passed since the last update";
}

}  // namespace
}  // namespace tuft
