// What a step of the den's simulation costs, an hour on average: in the starting den, and in a full one with
// both rooms and 40 things.
#include <benchmark/benchmark.h>

#include "../tests/support/dens.h"
#include "den/simulation/world.h"

namespace tuft {
namespace {

void step(benchmark::State& state, int things) {
    constexpr double NOON = 1707134400000;
    Save save = new_save(NOON, 7);
    if (things) furnish(save, things);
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

// The dearest wish: to the far end of the den.
void a_wish(benchmark::State& state) {
    Save save = new_save(1707134400000, 7);
    furnish(save);
    den::DenWorld world(save, Mulberry32{7});
    const std::vector<Cell> cells = world.map.free_cells();
    for (size_t i = 0; auto _ : state) benchmark::DoNotOptimize(world.go_to(cells[i++ % cells.size()]));
}
BENCHMARK(a_wish);

// The dearest "Place it": where no room is left, each place has been tried.
void no_room_left(benchmark::State& state) {
    Save save = new_save(1707134400000, 7);
    add_room(save.den, save.inventory, "playroom");
    save.inventory.owned["plant_pot"].earn = 200;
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
