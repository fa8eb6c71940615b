// The game clock and what depends on it: the human's day, the weather, the gates of the games and shopping trips.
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

constexpr double EPOCH = 1707134400000;  // in February, when it can snow

std::string plan_text(int64_t day, const Save& save) {
    std::string text;
    for (const PlanBlock& b : day_plan(day, save)) text += std::to_string(b.from) + " " + std::string(activity_info(b.activity).id) + ", ";
    return text;
}

TEST(Clock, ConvertsRealTimeToGameTime) {
    const Save save = new_save(EPOCH, 0);
    const struct {
        double ms_after_epoch;
        const char* label;
        int64_t day;
        TimeOfDay time_of_day;
    } cases[] = {
        {0, "Sat 09:00", 0, TimeOfDay::day},           {7500000, "Sun 09:00", 1, TimeOfDay::day},    {4687500, "Sun 00:00", 1, TimeOfDay::night},
        {-1, "Sat 08:59", 0, TimeOfDay::day},          {-2812501, "Fri 23:59", -1, TimeOfDay::night}, {-1250000, "Sat 05:00", 0, TimeOfDay::dawn},
        {2812500, "Sat 18:00", 0, TimeOfDay::dusk},
    };
    for (const auto& c : cases) {
        const GameTime time = game_time(EPOCH + c.ms_after_epoch, save);
        EXPECT_EQ(time.label(), c.label);
        EXPECT_EQ(time.day, c.day) << c.label;
        EXPECT_EQ(time.time_of_day, c.time_of_day) << c.label;
    }
    EXPECT_EQ(real_time_at(541, save), EPOCH + 5209);
    for (int64_t g = -5000; g < 5000; g += 7) {
        EXPECT_EQ(game_minute(real_time_at(g, save), save), g);
        EXPECT_EQ(game_minute(real_time_at(g, save) - 1, save), g - 1);
    }
}

TEST(HumanDay, PlansOfTheFirstDays) {
    const Save save = new_save(EPOCH, 0);
    EXPECT_EQ(plan_text(0, save), "0 liein, 510 breakfast, 540 tea, 600 bighoover, 645 putaway, 660 baking, 750 lunch, 810 reading, 840 nap, "
                                  "900 walk, 990 baking, 1050 cooking, 1170 film, 1380 asleep, ");
    EXPECT_EQ(plan_text(1, save), "0 liein, 510 breakfast, 540 tea, 600 study, 660 garden, 750 lunch, 810 reading, 840 nap, 900 reading, "
                                  "960 friends, 1050 cooking, 1170 film, 1380 asleep, ");
    EXPECT_EQ(plan_text(2, save), "0 asleep, 360 breakfast, 420 laundry, 450 emails, 495 work, 755 lunch, 810 work, 1035 cooking, 1140 hoover, "
                                  "1160 putaway, 1170 armchair, 1260 doze, 1350 bedtime, 1380 asleep, ");
    EXPECT_EQ(plan_text(3, save), "0 asleep, 360 breakfast, 420 laundry, 450 emails, 470 work, 755 lunch, 805 work, 920 shopping, 1030 cooking, "
                                  "1170 armchair, 1260 doze, 1350 bedtime, 1380 asleep, ");
}

TEST(HumanDay, EveryMinuteHasOneActivity) {
    for (uint32_t seed = 0; seed < 200; seed++) {
        const Save save = new_save(EPOCH, seed);
        for (int day = -7; day < 7; day++) {
            int at = 0;
            Activity before = Activity::called;
            for (const PlanBlock& b : day_plan(day, save)) {
                EXPECT_EQ(b.from, at);
                EXPECT_LT(b.from, b.to);
                EXPECT_NE(b.activity, before);
                at = b.to;
                before = b.activity;
            }
            EXPECT_EQ(at, DAY_MINUTES);
        }
    }
}

// Computes one hash of everything that happens in a few houses during two weeks. It may change only if a change of the
// world is intended.
TEST(World, IsTheSameInEveryRun) {
    uint32_t hash = 2166136261u;  // FNV-1a
    auto add = [&hash](std::string_view text) {
        for (char c : text) hash = (hash ^ uint8_t(c)) * 16777619u;
    };
    std::set<std::string_view> gates;  // instead of the games, so that a new game doesn't change the hash
    for (const GameInfo& game : all_games()) {
        gates.insert(game.gate);
        for (const GameMode& mode : game.modes) gates.insert(mode.gate);
    }
    for (uint32_t seed : {0u, 12345u, 4294967295u}) {
        const Save save = new_save(EPOCH, seed);
        for (int64_t day = -1; day < 13; day++) {
            add(plan_text(day, save));
            for (int64_t g = day * DAY_MINUTES; g < (day + 1) * DAY_MINUTES; g += 30) {
                const Weather w = weather_at_minute(g, save, true);
                add(std::to_string(int(w.kind)) + " " + std::to_string(int(w.cloud * 1000 + 0.5)) + " " + std::to_string(int(w.snow_cover * 1000 + 0.5)));
                for (const std::string_view gate : gates)
                    if (availability_at_minute(gate, g, save).open()) add(gate);
            }
        }
    }
    EXPECT_EQ(hash, 1257344131u)
        << "the days of every player would change: if that is intended, update the value expected here";
}

TEST(World, WorksWithEveryDamagedSave) {
    for (uint32_t seed = 0; seed < 500; seed++) {
        auto save = read_save(Damage(seed).done_to(FULL_SAVE), EPOCH, seed);
        if (!save) continue;
        for (double now : {0.0, EPOCH, EPOCH + 1e11}) {
            update_world(*save, now);
            EXPECT_GE(save->inventory.treats, 0);
            const SkyState sky = sky_at(now, *save);
            EXPECT_TRUE(sky.light > 0 && sky.light <= 1) << seed;
            start_meow_call(*save, now, "hall");
            EXPECT_EQ(human_now(*save, now).called(), planned_human_at(now, *save).awake()) << seed;
            EXPECT_TRUE(availability_in_room("drip", "kitchen", now, *save).open());
        }
    }
}

TEST(Weather, SnowSettlesAndMelts) {
    const struct {
        uint32_t seed;
        int from, to;  // game minutes in which it snows
    } snowfalls[] = {{0, 1770, 1830}, {0, 2460, 2520}, {12345, 240, 315}, {12345, 570, 675}};
    for (const auto& f : snowfalls) {
        const Save save = new_save(EPOCH, f.seed);
        const double before = weather_at_minute(f.from - 1, save, true).snow_cover;
        EXPECT_EQ(weather_at_minute(f.from + 20, save, true).snow_cover, std::max(0.5, before - 21 / 240.0)) << f.from;
        EXPECT_EQ(weather_at_minute(f.to, save, true).snow_cover, 1);
        EXPECT_EQ(weather_at_minute(f.to + 60, save, true).snow_cover, 0.75);
        for (int g = f.from; g < f.to; g++) {
            const Weather w = weather_at_minute(g, save, true);
            EXPECT_NE(w.snow, w.rain);
            EXPECT_EQ(w.cloud, 1);
            const Weather summer = weather_at_minute(g, save, false);
            EXPECT_FALSE(summer.snow || summer.snow_cover > 0);
        }
        EXPECT_FALSE(weather_at_minute(f.from - 1, save, true).snow || weather_at_minute(f.to, save, true).snow);
    }
}

TEST(Weather, WinterFollowsTheRealCalendar) {
    const struct {
        double now;
        int month;
    } cases[] = {{1704067199999, 12}, {1709164800000, 2}, {1709251200000, 3}, {0, 1}, {-1, 12}};
    for (const auto& c : cases) {
        EXPECT_EQ(month_of(c.now), c.month) << c.now;
        EXPECT_EQ(is_winter(c.now), c.month != 3);
    }
}

TEST(Sky, ChangesWithTheTimeOfDay) {
    Save save = new_save(EPOCH, 0);
    const SkyState morning = sky_at(EPOCH, save);
    EXPECT_EQ(to_hex(morning.top), "#89bfe7");  // a little grey, because it is cloudy
    EXPECT_EQ(to_hex(morning.bottom), "#eae5d8");
    EXPECT_EQ(morning.light, 0.91);
    EXPECT_EQ(morning.tint_alpha, 0.036);
    EXPECT_EQ(morning.sun_progress, 0.222);
    EXPECT_TRUE(morning.sunbeam && !morning.stars);

    for (int64_t g = 0; g < 5 * DAY_MINUTES; g += 10) {
        const SkyState sky = sky_at(real_time_at(g, save), save);
        const int m = game_time_at_minute(g).minute;
        EXPECT_LE(sky.tint_alpha, 0.35);
        EXPECT_EQ(sky.sun_progress.has_value(), m >= 360 && m <= 1170) << m;
        EXPECT_EQ(sky.stars, m < 330 || m >= 1200) << m;
        EXPECT_FALSE(sky.sunbeam && (sky.weather.rain || sky.weather.snow));
    }
}

TEST(Gates, OpenAtTheRightTimes) {
    using enum GameAvailability::Via;
    const Save save = new_save(EPOCH, 0);
    constexpr int SATURDAY = 0, MONDAY = 2 * DAY_MINUTES;
    const struct {
        int64_t minute;
        const char* id;
        GameAvailability::Via via;
        const char *mode, *hint;
    } cases[] = {
        {SATURDAY + 60, "toes", gate, "", ""},
        {SATURDAY + 520, "toes", closed, "", "moon"},
        {MONDAY + 1300, "toes", gate, "", ""},               // dozing in the armchair counts as asleep
        {MONDAY + 1300, "deradodo_vadavod", gate, "", ""},
        {MONDAY + 1190, "deradodo_vadavod", closed, "", "moon"},
        {MONDAY + 1150, "hoover", gate, "dodge", ""},
        {MONDAY + 600, "hoover", gate, "rodeo", ""},
        {MONDAY + 1200, "hoover", closed, "", "hoover"},
        {SATURDAY + 550, "shelf", gate, "", ""},
        {MONDAY + 1100, "zovuz_edazo", meow, "", ""},
        {MONDAY + 600, "zovuz_edazo", closed, "", "armchair"},
        {MONDAY + 1100, "sneak", gate, "cooking", ""},
        {MONDAY + 400, "sneak", gate, "snack", ""},
        {MONDAY + 460, "rizeziva_viz", gate, "human", ""},
        {MONDAY + 600, "keyboard", gate, "solo", ""},
        {MONDAY + 1100, "keyboard", meow, "human", ""},
        {400, "drip", always, "fast", ""},
        {600, "drip", always, "slow", ""},
        {600, "any", always, "", ""},
        {1130, "flutter", always, "butterflies", ""},
        {1150, "flutter", always, "moths", ""},
        {440, "chatter", gate, "rush", ""},
        {170, "vezazavo_vedu", gate, "", ""},
        {270, "vezazavo_vedu", closed, "", "rain"},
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
    using enum GameAvailability::Via;
    Save save = new_save(EPOCH, 0);
    const double cooking = real_time_at(2 * DAY_MINUTES + 1100, save);
    EXPECT_TRUE(availability_in_room("zovuz_edazo", "lounge", cooking, save).can_meow);
    EXPECT_FALSE(availability_in_room("zovuz_edazo", "lounge", cooking, save).open());

    EXPECT_EQ(start_meow_call(save, cooking, "lounge").until, cooking + 208334);
    const HumanState human = human_now(save, cooking);
    EXPECT_EQ(human.room, "lounge");
    EXPECT_EQ(human.label(), "Came over when you meowed");
    EXPECT_TRUE(human.sitting() && human.awake() && !human.in_bed());
    EXPECT_TRUE(availability_in_room("zovuz_edazo", "lounge", cooking, save).called);
    // the human was called to another room
    EXPECT_TRUE(availability_in_room("zovuz_edazo", "study", cooking, save).can_meow);
    EXPECT_EQ(availability_in_room("rizeziva_viz", "lounge", cooking, save).mode, "human");

    update_world(save, cooking + 208333);
    EXPECT_TRUE(save.clock.meow_call);
    update_world(save, cooking + 208334);
    EXPECT_FALSE(save.clock.meow_call);

    const double dozing = real_time_at(2 * DAY_MINUTES + 1300, save);
    start_meow_call(save, dozing, "lounge");
    EXPECT_EQ(human_now(save, dozing).activity, Activity::doze);
    EXPECT_FALSE(is_meow_answered(save, dozing));
}

TEST(Meow, FeatherSpringReplacesTheHuman) {
    Save save = new_save(EPOCH, 0);
    const double working = real_time_at(2 * DAY_MINUTES + 600, save);
    const double cooking = real_time_at(2 * DAY_MINUTES + 1100, save);
    EXPECT_EQ(availability_in_room("devuvar_adevad", "lounge", working, save).hint, "armchair");
    save.inventory.owned["feather_spring"].earned = 1;
    for (double now : {working, cooking}) {
        const GameAvailability spring = availability_in_room("devuvar_adevad", "lounge", now, save);
        EXPECT_EQ(spring.via, GameAvailability::Via::den);
        EXPECT_EQ(spring.mode, "spring");
    }
    EXPECT_TRUE(availability_in_room("zovuz_edazo", "lounge", cooking, save).can_meow);
    start_meow_call(save, cooking, "lounge");
    EXPECT_TRUE(availability_in_room("devuvar_adevad", "lounge", cooking, save).called);
}

TEST(Trips, BringTreatsHome) {
    Save save = new_save(EPOCH, 0);
    const double home = real_time_at(3 * DAY_MINUTES + 1030, save);  // when the human comes back from shopping on Tuesday
    EXPECT_EQ(treats_after(0, home - 1000, home - 1, save), 0);
    EXPECT_EQ(treats_after(0, home - 1000, home, save), 3);
    EXPECT_EQ(treats_after(0, home, home + 1000, save), 0);

    const double week_later = home + 7 * save.clock.day_ms;
    EXPECT_EQ(shopping_trips_between(home - 1, week_later, save), 3);
    EXPECT_EQ(shopping_trips_between(home - 1, week_later, save, 2), 2);
    EXPECT_EQ(shopping_trips_between(week_later, home, save), 0);
    EXPECT_EQ(shopping_trips_between(-1e15, EPOCH, save), 0);  // before the game began
    EXPECT_EQ(treats_after(5, home - 1, week_later, save), 9);
    EXPECT_EQ(treats_after(12, home - 1, week_later, save), 12);

    EXPECT_EQ(update_world(save, EPOCH + 86400000), 9);  // a real day later
    EXPECT_EQ(save.inventory.treats, 9);
    EXPECT_EQ(save.clock.updated_at, EPOCH + 86400000);
    EXPECT_EQ(update_world(save, EPOCH + 86400000), 0);
}

}  // namespace
}  // namespace tuft
