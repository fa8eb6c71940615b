// What a full page of controls costs: laying it out, painting all of it, showing it again with one change, and leaving it at rest.
#include "kit/kit.h"

#include <benchmark/benchmark.h>

#include "ui/stage.h"

namespace tuft {
namespace {

// As many controls as the busiest page has: tabs, chips, levels with stars, sliders, toys, buttons.
void fill(Control& page) {
    auto& column = kit::app_margin(page).add<Column>(12);
    column.add(kit::topbar(kit::button("Den", kit::BACK), "Diri", kit::pill(kit::bisc(128.0))));
    column.add(kit::p("Catch the drops before they reach the floor. Your Fip is thirsty, and it won't wait for ever."));
    auto& tabs = column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off).add<Row>(6);
    for (const char* name : {"Coat", "Eyes", "Collar", "Accessories", "Human", "Hair", "Tops", "Faces"}) tabs.add(kit::button(name, kit::TAB));
    auto& list = column.add<ScrollArea>();
    list.id = "list";
    list.set_expand(false, true);
    auto& grid = list.add<Grid>(2, 12);
    for (int i = 0; i < 12; i++) {
        Button& level = grid.add(kit::button(""));
        level.set_min_size(0, 96);
        level.set_expand(true);
        auto& words = level.add<Margin>(Edges(12)).add<Column>(0);
        words.add(kit::label("Level", 13, STYLE_D.plum));
        words.add(kit::label("The tap that never quite stops dripping", 17, INK, 600)).set_wrap(Wrap::words);
        words.add(kit::stars(i % 4, 18));
    }
    column.add(kit::card()).add(kit::audio_settings());
    column.add(kit::toy_box(12));
    column.add(kit::row2(kit::button("Back to house"), kit::button("Back to den")));
}

struct Full {
    Stage stage;
    int controls = 0;
    Full() {
        stage.fit(1080, 1920);
        stage.show_page(std::make_unique<Control>());
        fill(*stage.page());
        stage.step(0);
        stage.root().each([this](Control&) { controls++; });
    }
};

void lay_out(benchmark::State& state) {
    Full full;
    for (auto _ : state) {
        full.stage.root().each([](Control& c) { c.relayout(); });
        full.stage.step(0, false);
    }
    state.counters["controls"] = full.controls;
}
BENCHMARK(lay_out)->Unit(benchmark::kMicrosecond);

void paint_all(benchmark::State& state) {
    Full full;
    for (auto _ : state) {
        full.stage.root().each([](Control& c) { c.redraw(); });
        full.stage.step(0);
    }
}
BENCHMARK(paint_all)->Unit(benchmark::kMicrosecond);

void scroll_one_step(benchmark::State& state) {
    Full full;
    auto& list = *full.stage.page()->find<ScrollArea>("list");
    double y = 0;
    for (auto _ : state) {
        list.scroll_to({0, y = y > 100 ? 0 : y + 1});
        full.stage.step(1.0 / 60);
    }
}
BENCHMARK(scroll_one_step)->Unit(benchmark::kMicrosecond);

void rest(benchmark::State& state) {
    Full full;
    for (auto _ : state) {
        benchmark::DoNotOptimize(full.stage.rest());
        full.stage.step(1.0 / 60);
    }
}
BENCHMARK(rest)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tuft
