// Measures what the player does in a full den: shopping, decorating, gardening and taking photos. For comparison,
// `untouched_den` measures the den alone.
#include <benchmark/benchmark.h>

#include "../tests/support/dens.h"
#include "phone.h"

namespace tuft {
namespace {

// The game with many things in the den. The den has been on screen for long enough to fill its caches.
struct FullDen : Phone {
    FullDen() {
        constexpr int FOUR_SECONDS = 240;  // in frames
        furnish_den(save());
        play_frames(FOUR_SECONDS);
    }

    void open_shop() { press_button("shopBtn"); }
    void close_shop() {
        press_button("shopClose");
        play_frames(10);
    }
};

void measure_frames(benchmark::State& state, FullDen& den) {
    for (auto _ : state) den.next_frame();
}

// Measures opening the shop, until its first frame is drawn.
void open_shop(benchmark::State& state) {
    FullDen den;
    for (auto _ : state) {
        den.open_shop();
        den.next_frame();
        state.PauseTiming();
        den.close_shop();
        state.ResumeTiming();
    }
}
// The first opening is measured alone. It takes longest, because no picture of the shop is in a cache yet.
BENCHMARK(open_shop)->Name("open_shop_first_time")->Unit(benchmark::kMicrosecond)->Iterations(1);
BENCHMARK(open_shop)->Unit(benchmark::kMicrosecond)->Iterations(40);

// Measures a frame in which the shop slides up over the den.
void rising_shop(benchmark::State& state) {
    constexpr int FRAMES_OF_RISE = 12;
    FullDen den;
    den.open_shop();
    den.play_frames(10);
    int frame = 0;
    for (auto _ : state) {
        const bool is_at_top = frame % FRAMES_OF_RISE == 0;
        if (is_at_top) {
            state.PauseTiming();
            den.close_shop();
            den.open_shop();
            den.next_frame();
            state.ResumeTiming();
        }
        den.next_frame();
        frame++;
    }
}
BENCHMARK(rising_shop)->Unit(benchmark::kMicrosecond)->Iterations(1200);

// Measures a frame of the open shop, while nothing moves.
void resting_shop(benchmark::State& state) {
    FullDen den;
    den.open_shop();
    den.play_frames(10);
    measure_frames(state, den);
}
BENCHMARK(resting_shop)->Unit(benchmark::kMicrosecond)->Iterations(1000);

// Measures a frame in which the player scrolls through the shop. The direction changes every 100 frames.
void scrolled_shop(benchmark::State& state) {
    constexpr double UP = 1, DOWN = -1;          // notches of the mouse wheel
    constexpr Vec2 ON_LIST_OF_GOODS{540, 1200};  // in pixels
    FullDen den;
    den.open_shop();
    den.play_frames(10);
    int frame = 0;
    for (auto _ : state) {
        const bool scrolls_up = frame / 100 % 2 == 1;
        den.root_view().handle(WheelEvent{ON_LIST_OF_GOODS, scrolls_up ? UP : DOWN});
        den.next_frame();
        frame++;
    }
}
BENCHMARK(scrolled_shop)->Unit(benchmark::kMicrosecond)->Iterations(1000);

// Measures a frame in which the player, while decorating the den, drags a thing to and fro.
void dragged_thing(benchmark::State& state) {
    constexpr Vec2 ON_A_THING{480, 880};  // measured, in pixels
    FullDen den;
    den.press_button("decoBtn");
    den.play_frames(10);
    den.root_view().handle(TouchEvent{.phase = TouchEvent::down, .at = ON_A_THING});
    int frame = 0;
    for (auto _ : state) {
        const Vec2 finger_at{500 + 100 * std::sin(0.1 * frame), ON_A_THING.y};
        den.root_view().handle(TouchEvent{.phase = TouchEvent::move, .at = finger_at});
        den.next_frame();
        frame++;
    }
    const Button& put_thing_away = *den.root_view().root().find<Button>("awayBtn");
    const bool is_thing_selected = put_thing_away.enabled();
    if (!is_thing_selected) state.SkipWithError("there was no thing under the finger");
}
BENCHMARK(dragged_thing)->Unit(benchmark::kMicrosecond)->Iterations(1000);

// Fills the window box with three different plants, which are fully grown.
void fill_window_box(Garden& garden) {
    constexpr Date YEARS_AGO{19000};
    garden.has_window_box = true;
    for (int i = 0; i < 3; i++) {
        garden.pots[size_t(i)] = GardenPot{.planted = YEARS_AGO};
        garden.pots[size_t(i)]->seed.set(i + 1);
    }
}

// Opens the sheet of wishes, and from there the garden.
void open_garden(FullDen& den) {
    den.press_button("wishBtn");
    den.next_frame();
    den.press_button("tGarden");
}

// Measures a frame of the garden, in which everything moves.
void garden(benchmark::State& state) {
    FullDen den;
    fill_window_box(den.save().garden);
    open_garden(den);
    den.play_frames(10);
    measure_frames(state, den);
}
BENCHMARK(garden)->Unit(benchmark::kMicrosecond)->Iterations(1000);

// Collects three stickers of birds. With them, the player earns a border with birds for photos.
void earn_border_with_birds(Album& album) {
    for (const char* sticker : {"b_robin", "b_wren", "b_sparrow"}) album.stickers[sticker] = Date{};
}

// Measures a frame of the photo mode, while a border with birds surrounds the photo.
void photo_with_birds(benchmark::State& state) {
    constexpr const char* BORDER_WITH_BIRDS = "pf-birds";
    FullDen den;
    earn_border_with_birds(den.save().album);
    den.press_button("photoBtn");
    den.next_frame();
    den.press_button(BORDER_WITH_BIRDS);
    den.play_frames(10);
    measure_frames(state, den);
}
BENCHMARK(photo_with_birds)->Unit(benchmark::kMicrosecond)->Iterations(1000);

void untouched_den(benchmark::State& state) {
    FullDen den;
    measure_frames(state, den);
}
BENCHMARK(untouched_den)->Unit(benchmark::kMicrosecond)->Iterations(1000);

}  // namespace
}  // namespace tuft
