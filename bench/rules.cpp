// Measures rules that run in every frame, every few seconds or once a day.
#include <benchmark/benchmark.h>

#include "rules/daily/daily.h"
#include "rules/den/layout.h"
#include "rules/den/rooms.h"
#include "rules/game_info.h"
#include "rules/world/gates.h"
#include "rules/world/weather.h"

namespace tuft {
namespace {

constexpr double START = 1707134400000;  // 5 February 2024, 12:00 UTC
constexpr double FRAME_MS = 16, DAY_MS = 24 * 60 * 60 * 1000;

Save example_save() { return new_save(START, 12345); }

// Measures computing one day of the game: the human's plan for the day, and for each half hour the weather and which
// mini-games are open.
void day_of_the_world(benchmark::State& state) {
    constexpr bool IS_WINTER = true;
    const Save save = example_save();
    int64_t day = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(day_plan(day, save));
        const int64_t midnight = day * DAY_MINUTES;
        for (int64_t minute = midnight; minute < midnight + DAY_MINUTES; minute += 30) {
            benchmark::DoNotOptimize(weather_at_minute(minute, save, IS_WINTER));
            for (const GameInfo& game : all_games())
                benchmark::DoNotOptimize(availability_at_minute(game.id, minute, save));
        }
        day++;
    }
}
BENCHMARK(day_of_the_world)->Unit(benchmark::kMicrosecond);

// Measures computing the sky's colours, light and weather, as it is done in each frame.
void sky(benchmark::State& state) {
    const Save save = example_save();
    double now = START;
    for (auto _ : state) {
        now += FRAME_MS;
        benchmark::DoNotOptimize(sky_at(now, save));
    }
}
BENCHMARK(sky);

// Measures computing whether a mini-game is open in a room of the house.
void availability_of_game(benchmark::State& state) {
    const Save save = example_save();
    double now = START;
    for (auto _ : state) {
        now += FRAME_MS;
        benchmark::DoNotOptimize(availability_in_room("hoover", "lounge", now, save));
    }
}
BENCHMARK(availability_of_game);

// Measures finding the Fip's way from one end of a den with two rooms to the other.
void path_through_den(benchmark::State& state) {
    constexpr Cell IN_FIRST_ROOM = {0, 7}, IN_SECOND_ROOM[] = {{16, 0}};
    Save save = example_save();
    add_room(save.den, save.inventory, "playroom");
    const DenLayout layout = den_layout(save.den);
    for (auto _ : state) {
        const IsBlocked blocked = den_blocked(save.den, layout);
        benchmark::DoNotOptimize(grid_path(layout.width, layout.height, blocked, IN_FIRST_ROOM, IN_SECOND_ROOM));
    }
}
BENCHMARK(path_through_den);

// A player who has opened the den on each of the last 400 days.
struct FaithfulPlayer {
    FaithfulPlayer() {
        for (int day = 0; day < 400; day++) open_den_next_day();
    }
    daily::Outcome open_den_next_day() {
        now += DAY_MS;
        return daily::open_den(save, {.now = now});
    }

    Save save = example_save();
    double now = START;
};

// Measures opening the den on a new day. The game then chooses new wishes, and writes a page of the diary.
void open_den_next_day(benchmark::State& state) {
    FaithfulPlayer player;
    for (auto _ : state) benchmark::DoNotOptimize(player.open_den_next_day());
}
BENCHMARK(open_den_next_day)->Unit(benchmark::kMicrosecond);

// Measures updating the daily rules, as the den's page does every two seconds.
void update_day(benchmark::State& state) {
    FaithfulPlayer player;
    for (auto _ : state) {
        constexpr double TWO_SECONDS_MS = 2000;
        player.now += TWO_SECONDS_MS;
        benchmark::DoNotOptimize(daily::update_day(player.save, {.now = player.now}));
    }
}
BENCHMARK(update_day)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tuft
