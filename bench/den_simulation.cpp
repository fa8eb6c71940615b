// Measures the den's simulation without its drawing.
#include <benchmark/benchmark.h>

#include "../tests/support/dens.h"
#include "den/simulation/world.h"

namespace tuft {
namespace {

constexpr double NOON = 1707134400000;  // 5 February 2024, 12:00 UTC
constexpr uint32_t SEED = 7;
constexpr int MANY_THINGS = 40;

Save save_with_full_den() {
    Save save = new_save(NOON, SEED);
    furnish_den(save, MANY_THINGS);
    return save;
}

// Measures a step of 1/60 second. The result is the average over an hour in which the player does nothing.
void step(benchmark::State& state, Save save) {
    den::DenWorld world(save, Mulberry32{SEED});
    world.sky = sky_at(NOON, save);
    for (auto _ : state) {
        world.step(1 / 60.0);
        benchmark::DoNotOptimize(world.fip_appearance());
        world.take_news();  // otherwise, the list of news would grow without end
    }
}
constexpr int STEPS_IN_AN_HOUR = 60 * 60 * 60;
BENCHMARK_CAPTURE(step, new_den, new_save(NOON, SEED))->Iterations(STEPS_IN_AN_HOUR);
BENCHMARK_CAPTURE(step, full_den, save_with_full_den())->Iterations(STEPS_IN_AN_HOUR);

// Measures finding the Fip's way through a full den. The player sends the Fip to each free cell in turn.
void send_fip_to_cell(benchmark::State& state) {
    Save save = save_with_full_den();
    den::DenWorld world(save, Mulberry32{SEED});
    const std::vector<Cell> cells = world.map.free_cells();
    size_t next_cell = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(world.go_to(cells[next_cell]));
        next_cell = (next_cell + 1) % cells.size();
    }
}
BENCHMARK(send_fip_to_cell);

// Measures the attempt to place one more plant in a den that is full of plants. This is the slowest case, because every
// cell is tried in vain.
void place_thing_without_room(benchmark::State& state) {
    Save save = new_save(NOON, SEED);
    add_room(save.den, save.inventory, "playroom");
    constexpr int MORE_THAN_FIT = 200;
    save.inventory.owned["plant_pot"].earned = MORE_THAN_FIT;
    den::DenWorld world(save, Mulberry32{SEED});
    const Vec2 middle = world.map.world_size() * 0.5;
    const auto place_plant = [&] { return world.decorator.place_spare("plant_pot", middle); };
    bool has_room = true;
    while (has_room) has_room = place_plant();
    for (auto _ : state) {
        benchmark::DoNotOptimize(place_plant());
        world.take_news();
    }
}
BENCHMARK(place_thing_without_room);

}  // namespace
}  // namespace tuft
