// Measures the rules of the world, the den and the daily layer: those that run in every frame, and those that run once
// a day.
#include <benchmark/benchmark.h>

#include "rules/daily/daily.h"
#include "rules/den/layout.h"
#include "rules/den/rooms.h"
#include "rules/game_info.h"
#include "rules/world/gates.h"
#include "rules/world/weather.h"

namespace tuft {
namespace {

constexpr double NOW = 1707134400000;

// Computes the human's plan for one game day, and the weather and the gates of all games for each half hour.
void a_day_of_the_world(benchmark::State& state) {
    const Save save = new_save(NOW, 12345);
    int64_t day = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(day_plan(day, save));
        for (int minute = 0; minute < DAY_MINUTES; minute += 30) {
            benchmark::DoNotOptimize(weather_at_minute(day * DAY_MINUTES + minute, save, true));
            for (const GameInfo& game : all_games())
                benchmark::DoNotOptimize(availability_at_minute(game.id, day * DAY_MINUTES + minute, save));
        }
        day++;
    }
}
BENCHMARK(a_day_of_the_world)->Unit(benchmark::kMicrosecond);

void the_sky(benchmark::State& state) {
    const Save save = new_save(NOW, 12345);
    double now = NOW;
    for (auto _ : state) benchmark::DoNotOptimize(sky_at(now += 16, save));
}
BENCHMARK(the_sky);

void a_gate(benchmark::State& state) {
    const Save save = new_save(NOW, 12345);
    double now = NOW;
    for (auto _ : state) benchmark::DoNotOptimize(availability_in_room("hoover", "lounge", now += 16, save));
}
BENCHMARK(a_gate);

void path_through_the_den(benchmark::State& state) {
    Save save = new_save(NOW, 12345);
    add_room(save.den, save.inventory, "playroom");
    const DenLayout layout = den_layout(save.den);
    const Cell goal[] = {{16, 0}};
    for (auto _ : state) {
        const IsBlocked blocked = den_blocked(save.den, layout);
        benchmark::DoNotOptimize(grid_path(layout.width, layout.height, blocked, {0, 7}, goal));
    }
}
BENCHMARK(path_through_the_den);

// Opens the den after a day away, in the second year of the game. This makes new wishes and writes a page of the diary.
void opening_a_day(benchmark::State& state) {
    Save save = new_save(NOW, 12345);
    double now = NOW;
    const auto next_day = [&] { return daily::open_den(save, {now += 86400000, 0}); };
    for (int day = 0; day < 400; day++) next_day();
    for (auto _ : state) benchmark::DoNotOptimize(next_day());
}
BENCHMARK(opening_a_day)->Unit(benchmark::kMicrosecond);

// Pages call this every two seconds.
void the_daily_check(benchmark::State& state) {
    Save save = new_save(NOW, 12345);
    double now = NOW;
    for (int day = 0; day < 400; day++) daily::open_den(save, {now += 86400000, 0});
    for (auto _ : state) benchmark::DoNotOptimize(daily::update_day(save, {now += 2000, 0}));
}
BENCHMARK(the_daily_check)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tuft
