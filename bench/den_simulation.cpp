// Measures the den's simulation: the average step in an hour, and the slowest wishes of a player.
#include <benchmark/benchmark.h>

#include "../tests/support/dens.h"
#include "den/simulation/world.h"

namespace tuft {
namespace {

// `things`: 0 for the den of a new player; else the den has two rooms and this number of things.
void step(benchmark::State& state, int things) {
    constexpr double NOON = 1707134400000;
    Save save = new_save(NOON, 7);
    if (things) furnish_den(save, things);
    den::DenWorld world(save, Mulberry32{7});
    world.sky = sky_at(NOON, save);
    for (auto _ : state) {
        world.step(1 / 60.0);
        benchmark::DoNotOptimize(world.fip_appearance());
        world.take_news();
    }
}
BENCHMARK_CAPTURE(step, starting_den, 0)->Iterations(216'000);
BENCHMARK_CAPTURE(step, full_den, 40)->Iterations(216'000);

// The player sends the Fip to each free cell of a full den.
void go_to(benchmark::State& state) {
    Save save = new_save(1707134400000, 7);
    furnish_den(save);
    den::DenWorld world(save, Mulberry32{7});
    const std::vector<Cell> cells = world.map.free_cells();
    for (size_t i = 0; auto _ : state) benchmark::DoNotOptimize(world.go_to(cells[i++ % cells.size()]));
}
BENCHMARK(go_to);

// The player wants to place one more thing in a full den, so that every cell has to be tried.
void no_room_left(benchmark::State& state) {
    Save save = new_save(1707134400000, 7);
    add_room(save.den, save.inventory, "playroom");
    save.inventory.owned["plant_pot"].earned = 200;
    den::DenWorld world(save, Mulberry32{7});
    const Vec2 middle = world.map.world_size() * 0.5;
    while (world.decorator.place_spare("plant_pot", middle)) {}
    for (auto _ : state) {
        benchmark::DoNotOptimize(world.decorator.place_spare("plant_pot", middle));
        world.take_news();
    }
}
BENCHMARK(no_room_left);

}  // namespace
}  // namespace tuft
