// Tests of the game clock, and of what depends on the time: the human's day, the weather, the opening times of the
// mini-games, and shopping trips.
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

constexpr double EPOCH = 1707134400000;  // Unix time in ms at which each save begins; in February, so that it can snow
constexpr double GAME_HOUR = 312500;     // length of an hour on the game clock, in real milliseconds
constexpr bool IN_WINTER = true, IN_SUMMER = false;  // for weather_at_minute()

// Game minutes at which three of the first days begin. A save begins on a Saturday.
constexpr int SATURDAY = 0, MONDAY = 2 * DAY_MINUTES, TUESDAY = 3 * DAY_MINUTES;
// Returns the minutes from midnight to this time.
constexpr int at(int hour, int minute) { return 60 * hour + minute; }

// Returns the human's plan for a day as text, such as "0 asleep, 360 breakfast, ". Each number is the minute of the day
// at which the activity begins.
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
    const Save save = new_save(EPOCH, 0);  // begins at nine o'clock
    constexpr double GAME_MINUTE_ROUNDED_UP = 5209;  // GAME_HOUR / 60 is 5208.3
    EXPECT_EQ(real_time_at(at(9, 1), save), EPOCH + GAME_MINUTE_ROUNDED_UP);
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

TEST(HumanDay, TheHumanHasOneActivityInEveryMinute) {
    for (uint32_t seed = 0; seed < 200; seed++) {
        const Save save = new_save(EPOCH, seed);
        for (int day = -7; day < 7; day++) {
            int planned_until = 0;
            Activity previous = Activity::called;  // an activity that is never in a plan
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

// Computes a single hash of the human's plans, the weather and the open mini-games in three saves, over two weeks. If
// the hash changes, every player's world has changed.
TEST(World, IsTheSameInEveryRun) {
    uint32_t hash = 2166136261u;  // FNV-1a
    const auto add = [&hash](std::string_view text) {
        for (char c : text) hash = (hash ^ uint8_t(c)) * 16777619u;
    };
    const auto thousandths = [](double value) { return std::to_string(int(value * 1000 + 0.5)); };
    // A gate says at which times a mini-game is open. Several games can share one, so a new game with an existing gate
    // doesn't change the hash.
    std::set<std::string_view> gates;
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
            const bool is_awake = planned_human_at(now, *save).awake();
            EXPECT_EQ(human_now(*save, now).called(), is_awake) << "only a human who is awake comes when called";
            EXPECT_TRUE(availability_in_room("drip", "kitchen", now, *save).open());
        }
    }
}

// ---- weather and sky ----

TEST(Weather, SnowSettlesWhileItFallsAndThenMelts) {
    constexpr double MELT_MINUTES = 240;  // game minutes in which a full cover of snow melts
    const struct {
        uint32_t seed;  // the save's seed
        int from, to;   // game minutes between which it snows; found by trying
    } snowfalls[] = {
        {.seed = 0, .from = 1770, .to = 1830},
        {.seed = 0, .from = 2460, .to = 2520},
        {.seed = 12345, .from = 240, .to = 315},
        {.seed = 12345, .from = 570, .to = 675},
    };
    for (const auto& snowfall : snowfalls) {
        SCOPED_TRACE(testing::Message() << "seed " << snowfall.seed << ", minute " << snowfall.from);
        const Save save = new_save(EPOCH, snowfall.seed);
        const auto winter_weather = [&](int minute) { return weather_at_minute(minute, save, IN_WINTER); };

        // After 20 minutes, new snow covers half of the ground. If more than that is left of an earlier snowfall, the
        // old snow counts.
        const int before_snowfall = snowfall.from - 1, twenty_minutes_later = snowfall.from + 20;
        const double melted = (twenty_minutes_later - before_snowfall) / MELT_MINUTES;
        const double old_snow_left = winter_weather(before_snowfall).snow_cover - melted;
        EXPECT_EQ(winter_weather(twenty_minutes_later).snow_cover, std::max(0.5, old_snow_left));

        const int hour_after_snowfall = snowfall.to + 60;
        EXPECT_EQ(winter_weather(snowfall.to).snow_cover, 1);
        EXPECT_EQ(winter_weather(hour_after_snowfall).snow_cover, 1 - 60 / MELT_MINUTES);

        for (int minute = snowfall.from; minute < snowfall.to; minute++) {
            const Weather weather = winter_weather(minute);
            EXPECT_NE(weather.snow, weather.rain);
            EXPECT_EQ(weather.cloud, 1);
            const Weather summer_weather = weather_at_minute(minute, save, IN_SUMMER);
            EXPECT_FALSE(summer_weather.snow || summer_weather.snow_cover > 0);
        }
        EXPECT_FALSE(winter_weather(before_snowfall).snow || winter_weather(snowfall.to).snow);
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

TEST(Sky, TheSkyOfTheFirstMorningIsALittleGrey) {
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

// ---- when the mini-games are open ----

TEST(Gates, EachMiniGameIsOpenAtItsOwnTimes) {
    using enum GameAvailability::Via;
    const Save save = new_save(EPOCH, 0);
    const struct {
        int64_t minute;             // on the game clock
        const char* id;             // id of a mini-game or a gate
        GameAvailability::Via via;  // why the game is open, or `closed`
        const char* mode;           // empty for most games
        const char* opening_icon;   // icon that shows when a closed game will open
    } cases[] = {
        // time                  game                via     mode           opening icon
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
        EXPECT_EQ(state.opening_icon, c.opening_icon) << c.id << " at " << c.minute;
    }
    for (const char* no_such_game : {"", "teatime"})
        EXPECT_TRUE(availability_at_minute(no_such_game, 0, save).unknown) << no_such_game;
}

// The human is cooking. Then the Fip meows, which calls the human to the lounge.
class MeowTest : public testing::Test {
protected:
    GameAvailability game_in_lounge() { return availability_in_room("zovuz_edazo", "lounge", now, save); }

    static constexpr double STAY_MS = 208334;  // 40 game minutes; in real milliseconds, rounded up
    Save save = new_save(EPOCH, 0);
    const double now = real_time_at(MONDAY + at(18, 20), save);
};

TEST_F(MeowTest, TheHumanComesToTheRoom) {
    EXPECT_EQ(start_meow_call(save, now, "lounge").until, now + STAY_MS);
    const HumanState human = human_now(save, now);
    EXPECT_EQ(human.room, "lounge");
    EXPECT_EQ(human.label(), "Came over when you meowed");
    EXPECT_TRUE(human.sitting() && human.awake() && !human.in_bed());
}

TEST_F(MeowTest, GamesThatNeedTheHumanOpenInThatRoom) {
    EXPECT_TRUE(game_in_lounge().can_meow);
    EXPECT_FALSE(game_in_lounge().open());
    start_meow_call(save, now, "lounge");
    EXPECT_TRUE(game_in_lounge().called);
    EXPECT_TRUE(availability_in_room("zovuz_edazo", "study", now, save).can_meow) << "the human is in another room";
    EXPECT_EQ(availability_in_room("rizeziva_viz", "lounge", now, save).mode, "human");
}

TEST_F(MeowTest, TheHumanLeavesAfterAWhile) {
    start_meow_call(save, now, "lounge");
    update_world(save, now + STAY_MS - 1);
    EXPECT_TRUE(save.clock.meow_call);
    update_world(save, now + STAY_MS);
    EXPECT_FALSE(save.clock.meow_call);
}

TEST(Meow, AMeowDoesntWakeTheHuman) {
    Save save = new_save(EPOCH, 0);
    const double now = real_time_at(MONDAY + at(21, 40), save);  // the human is dozing
    start_meow_call(save, now, "lounge");
    EXPECT_EQ(human_now(save, now).activity, Activity::doze);
    EXPECT_FALSE(is_meow_answered(save, now));
}

// In the mini-game Devuvar Adevad, the human waves a feather. A player who owns the feather spring can also play alone.
TEST(Meow, TheFeatherGameNeedsNoHumanIfThePlayerHasTheFeatherSpring) {
    Save save = new_save(EPOCH, 0);
    const double working = real_time_at(MONDAY + at(10, 0), save);
    const double cooking = real_time_at(MONDAY + at(18, 20), save);
    const auto feather_game = [&](double now) { return availability_in_room("devuvar_adevad", "lounge", now, save); };
    EXPECT_EQ(feather_game(working).opening_icon, "armchair");

    save.inventory.owned["feather_spring"].earned = 1;
    for (double now : {working, cooking}) {
        EXPECT_EQ(feather_game(now).via, GameAvailability::Via::den);
        EXPECT_EQ(feather_game(now).mode, "spring");
    }
    EXPECT_TRUE(availability_in_room("zovuz_edazo", "lounge", cooking, save).can_meow)
        << "other games still need the human";
    start_meow_call(save, cooking, "lounge");
    EXPECT_TRUE(feather_game(cooking).called) << "the human has come, so they play together";
}

// ---- shopping trips ----

constexpr int COMES_HOME = TUESDAY + at(17, 10);  // game minute at which the human returns from the first shopping trip

TEST(Trips, TheHumanBringsThreeTreatsHome) {
    constexpr int EMPTY_JAR = 0;
    const Save save = new_save(EPOCH, 0);
    const double comes_home = real_time_at(COMES_HOME, save);
    const double second_before = comes_home - 1000, second_after = comes_home + 1000;
    EXPECT_EQ(treats_after(EMPTY_JAR, second_before, comes_home - 1, save), 0);
    EXPECT_EQ(treats_after(EMPTY_JAR, second_before, comes_home, save), 3);
    EXPECT_EQ(treats_after(EMPTY_JAR, comes_home, second_after, save), 0);
}

// The week that begins just before the human comes home from the shops.
class WeekOfTripsTest : public testing::Test {
protected:
    const Save save = new_save(EPOCH, 0);
    const double comes_home = real_time_at(COMES_HOME, save);
    const double just_before = comes_home - 1, week_later = comes_home + 7 * save.clock.day_ms;
};

TEST_F(WeekOfTripsTest, TheHumanGoesToTheShopsThreeTimes) {
    EXPECT_EQ(shopping_trips_between(just_before, week_later, save), 3);
    constexpr int MAX_TRIPS = 2;
    EXPECT_EQ(shopping_trips_between(just_before, week_later, save, MAX_TRIPS), 2);
    EXPECT_EQ(shopping_trips_between(week_later, comes_home, save), 0) << "the times are in the wrong order";
    const double long_ago = -1e15;
    EXPECT_EQ(shopping_trips_between(long_ago, EPOCH, save), 0) << "there were no trips before the game began";
}

TEST_F(WeekOfTripsTest, TheHumanFillsTheTreatJarButDoesntOverfillIt) {
    constexpr int FULL_JAR = 9, OVERFULL_JAR = 12;
    EXPECT_EQ(treats_after(5, just_before, week_later, save), FULL_JAR);
    EXPECT_EQ(treats_after(OVERFULL_JAR, just_before, week_later, save), OVERFULL_JAR) << "no treat may be taken away";
}

TEST(Trips, TheHumanAlsoGoesShoppingWhileTheGameIsClosed) {
    constexpr double REAL_DAY = 86400000;  // in milliseconds
    Save save = new_save(EPOCH, 0);
    EXPECT_EQ(update_world(save, EPOCH + REAL_DAY), 9);
    EXPECT_EQ(save.inventory.treats, 9);
    EXPECT_EQ(save.clock.updated_at, EPOCH + REAL_DAY);
    EXPECT_EQ(update_world(save, EPOCH + REAL_DAY), 0) << "no time has passed since the last update";
}

}  // namespace
}  // namespace tuft
