// What shopping and decorating cost in a full den: opening the shop, a frame in which it rises, one in which it rests, one of scrolling through all
// its cards, one of dragging a thing, one of the garden, in which everything moves, and one of a photo with birds on its frame.
// `below` is the den's own frame.
#include <benchmark/benchmark.h>

#include "../tests/support/dens.h"
#include "phone.h"
#include "ui/widgets.h"

namespace tuft {
namespace {

enum What { OPEN, RISE, REST, SCROLL, DRAG, GARDEN, PHOTO, BELOW };

void plant(Save& save) {
    save.garden.has_window_box = true;
    for (int i = 0; i < 3; i++) {
        save.garden.pots[size_t(i)] = GardenPot{.planted = Date{19000}};
        save.garden.pots[size_t(i)]->seed.set(i + 1);
    }
}

void shop(benchmark::State& state, What what) {
    Phone phone;
    App& app = *phone.app;
    furnish_den(app.store.get_save());
    const auto next = [&] { phone.next(); };
    const auto press = [&](const char* id) { app.root_view.root().find<Button>(id)->press(); };
    for (int i = 0; i < 240; i++) next();
    if (what == SCROLL || what == RISE || what == REST) press("shopBtn");
    if (what == DRAG) press("decoBtn");
    if (what == GARDEN) {
        plant(app.store.get_save());
        press("wishBtn");
        next();
        press("tGarden");
    }
    if (what == PHOTO) {
        for (const char* bird : {"b_robin", "b_wren", "b_sparrow"}) app.store.get_save().album.stickers[bird] = Date{};
        press("photoBtn");
        next();
        press("pf-birds");
    }
    for (int i = 0; i < 10; i++) next();
    const auto touch = [&](TouchEvent::Phase phase, double x) { app.root_view.handle(TouchEvent{phase, 0, {x, 880}, 0}); };
    if (what == DRAG) touch(TouchEvent::down, 480);
    for (int i = 0; auto _ : state) {
        if (what == OPEN) press("shopBtn");
        if (what == RISE && i++ % 12 == 0) {
            state.PauseTiming();
            press("shopClose");
            for (int n = 0; n < 10; n++) next();
            press("shopBtn");
            next();
            state.ResumeTiming();
        }
        if (what == SCROLL) app.root_view.handle(WheelEvent{{540, 1200}, i++ / 100 % 2 ? 1. : -1.});
        if (what == DRAG) touch(TouchEvent::move, 500 + 100 * std::sin(0.1 * i++));
        next();
        if (what != OPEN) continue;
        state.PauseTiming();
        press("shopClose");
        for (int n = 0; n < 10; n++) next();
        state.ResumeTiming();
    }
    if (what == DRAG && !app.root_view.root().find<Button>("awayBtn")->enabled()) state.SkipWithError("there was no thing under the finger");
}

BENCHMARK_CAPTURE(shop, first_open, OPEN)->Unit(benchmark::kMicrosecond)->Iterations(1);
BENCHMARK_CAPTURE(shop, open, OPEN)->Unit(benchmark::kMicrosecond)->Iterations(40);
BENCHMARK_CAPTURE(shop, rise, RISE)->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(shop, rest, REST)->Unit(benchmark::kMicrosecond)->Iterations(1000);
BENCHMARK_CAPTURE(shop, scroll, SCROLL)->Unit(benchmark::kMicrosecond)->Iterations(1000);
BENCHMARK_CAPTURE(shop, drag, DRAG)->Unit(benchmark::kMicrosecond)->Iterations(1000);
BENCHMARK_CAPTURE(shop, garden, GARDEN)->Unit(benchmark::kMicrosecond)->Iterations(1000);
BENCHMARK_CAPTURE(shop, photo, PHOTO)->Unit(benchmark::kMicrosecond)->Iterations(1000);
BENCHMARK_CAPTURE(shop, below, BELOW)->Unit(benchmark::kMicrosecond)->Iterations(1000);

}  // namespace
}  // namespace tuft
