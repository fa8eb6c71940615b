// Measures a page with many controls: its layout, painting all of it, scrolling, and a frame in which nothing changes.
#include "kit/kit.h"

#include <benchmark/benchmark.h>

#include "ui/root_view.h"

namespace tuft {
namespace {

// Adds about as many controls as the busiest page of the game has.
void add_controls(Control& page) {
    auto& column = kit::app_margin(page).add<Column>(12);
    column.add(kit::top_bar(kit::button("Den", kit::BACK), "Diri", kit::pill(kit::biscuit_count(128.0))));
    column.add(kit::paragraph("Catch the drops before they reach the floor. Your Fip is thirsty, and it won't wait for ever."));
    auto& tabs = column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off).add<Row>(6);
    for (const char* name : {"Coat", "Eyes", "Collar", "Accessories", "Human", "Hair", "Tops", "Faces"})
        tabs.add(kit::button(name, kit::TAB));
    auto& list = column.add<ScrollArea>();
    list.id = "list";
    list.set_expand(false, true);
    auto& grid = list.add<Grid>(2, 12);
    for (int i = 0; i < 12; i++) {
        Button& level = grid.add(kit::button(""));
        level.set_min_size(0, 96);
        level.set_expand(true);
        auto& texts = level.add<Margin>(Edges(12)).add<Column>(0);
        texts.add(kit::label("Level", 13, PALETTE.plum));
        texts.add(kit::label("The tap that never quite stops dripping", 17, INK, 600)).set_wrap(Wrap::words);
        texts.add(kit::star_row(i % 4, 18));
    }
    column.add(kit::card()).add(kit::audio_settings());
    column.add(kit::toy_box(12));
    column.add(kit::row_of_two(kit::button("Back to house"), kit::button("Back to den")));
}

struct FullPage {
    RootView root_view;
    int controls = 0;

    FullPage() {
        root_view.fit(1080, 1920);
        root_view.show_page(std::make_unique<Control>());
        add_controls(*root_view.page());
        root_view.step(0);
        root_view.root().visit_tree([this](Control&) { controls++; });
    }
};

void lay_out(benchmark::State& state) {
    FullPage full;
    for (auto _ : state) {
        full.root_view.root().visit_tree([](Control& c) { c.relayout(); });
        full.root_view.step(0, false);
    }
    state.counters["controls"] = full.controls;
}
BENCHMARK(lay_out)->Unit(benchmark::kMicrosecond);

void paint_all(benchmark::State& state) {
    FullPage full;
    for (auto _ : state) {
        full.root_view.root().visit_tree([](Control& c) { c.redraw(); });
        full.root_view.step(0);
    }
}
BENCHMARK(paint_all)->Unit(benchmark::kMicrosecond);

void scroll_one_step(benchmark::State& state) {
    FullPage full;
    auto& list = *full.root_view.page()->find<ScrollArea>("list");
    double y = 0;
    for (auto _ : state) {
        y = y > 100 ? 0 : y + 1;
        list.scroll_to({0, y});
        full.root_view.step(1.0 / 60);
    }
}
BENCHMARK(scroll_one_step)->Unit(benchmark::kMicrosecond);

void rest(benchmark::State& state) {
    FullPage full;
    for (auto _ : state) {
        benchmark::DoNotOptimize(full.root_view.seconds_until_next_frame());
        full.root_view.step(1.0 / 60);
    }
}
BENCHMARK(rest)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tuft
