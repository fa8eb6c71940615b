// Measures the layout and painting of a page with about as many controls as the busiest page of the game.
#include "kit/kit.h"

#include <benchmark/benchmark.h>

#include "ui/root_view.h"

namespace tuft {
namespace {

void add_category_tabs(Control& page) {
    auto& tabs = page.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off).add<Row>(6);
    for (const char* name : {"Coat", "Eyes", "Collar", "Accessories", "Human", "Hair", "Tops", "Faces"})
        tabs.add(kit::button(name, kit::TAB));
}

// The button's own caption is empty, because the card's texts are child controls inside its
// margin.
void add_level_card(Control& grid, int stars) {
    Button& card = grid.add(kit::button(""));
    card.set_min_size(0, 96);
    card.set_expand(true);
    auto& texts = card.add<Margin>(Edges(12)).add<Column>(0);
    texts.add(kit::label("Level", 13, PALETTE.plum));
    texts.add(kit::label("The tap that never quite stops dripping", 17, INK, 600)).set_wrap(Wrap::words);
    texts.add(kit::star_row(stars, 18));
}

void add_level_list(Control& page) {
    auto& list = page.add<ScrollArea>();
    // frame_while_scrolling finds the list by this id, so both places must use the same string.
    list.id = "list";
    list.set_expand(false, true);
    constexpr int COLUMNS = 2, GAP = 12;
    auto& grid = list.add<Grid>(COLUMNS, GAP);
    // Twelve cards in two columns make six rows. At a minimum height of 96 with gaps of 12, they
    // need at least 6 * 96 + 5 * 12 = 636 units.
    for (int i = 0; i < 12; i++) {
        // Cycles through 0 to 3 stars, so each count appears on three cards; card 5, for example,
        // gets 1 star.
        const int stars = i % 4;
        add_level_card(grid, stars);
    }
}

void add_controls(Control& page) {
    auto& column = kit::app_margin(page).add<Column>(12);
    column.add(kit::top_bar(kit::button("Den", kit::BACK), "Diri", kit::pill(kit::biscuit_count(128.0))));
    column.add(kit::paragraph(
        "Catch the drops before they reach the floor. Your Fip is thirsty, and it won't wait for ever."));
    add_category_tabs(column);
    add_level_list(column);
    column.add(kit::card()).add(kit::audio_settings());
    column.add(kit::toy_box(12));
    column.add(kit::row_of_two(kit::button("Back to house"), kit::button("Back to den")));
}

// A page that is already shown and filled. The constructor runs a first step of zero seconds, so
// that the work of the first frame falls outside the measured loops.
struct FullPage {
    RootView root_view;

    FullPage() {
        root_view.fit(1080, 1920);
        root_view.show_page(std::make_unique<Control>());
        add_controls(*root_view.page());
        root_view.step(0);
    }
    // Starts at the root of the view, not at the page, so the root's own controls are visited and
    // counted too.
    void for_each_control(FunctionRef<void(Control&)> visit) { root_view.root().visit_tree(visit); }
};

// Measures computing the size and place of every control. The counter "controls" is the number of controls.
void lay_out_all(benchmark::State& state) {
    constexpr bool MAY_PAINT = false;
    FullPage page;
    for (auto _ : state) {
        page.for_each_control([](Control& control) { control.relayout(); });
        // Painting is switched off here, so that the time is that of the layout and of the walk
        // through the tree.
        page.root_view.step(0, MAY_PAINT);
    }
    int controls = 0;
    page.for_each_control([&](Control&) { controls++; });
    state.counters["controls"] = controls;
}
BENCHMARK(lay_out_all)->Unit(benchmark::kMicrosecond);

// Measures painting every control anew.
void paint_all(benchmark::State& state) {
    FullPage page;
    for (auto _ : state) {
        page.for_each_control([](Control& control) { control.redraw(); });
        page.root_view.step(0);
    }
}
BENCHMARK(paint_all)->Unit(benchmark::kMicrosecond);

// Measures a frame in which the list of levels scrolls down by one unit. After 100 units, the list returns to its top.
void frame_while_scrolling(benchmark::State& state) {
    FullPage page;
    auto& list = *page.root_view.page()->find<ScrollArea>("list");
    double y = 0;
    for (auto _ : state) {
        // y runs from 1 to 101 and then drops to 0, so the pattern repeats every 102 frames, and
        // the jump back to the top is measured as well.
        y = y > 100 ? 0 : y + 1;
        list.scroll_to({0, y});
        page.root_view.step(1.0 / 60);
    }
}
BENCHMARK(frame_while_scrolling)->Unit(benchmark::kMicrosecond);

// Measures an idle frame: no control is changed between steps. Asking when the next frame is due
// is part of the measured time, and DoNotOptimize keeps the compiler from dropping that unused
// result.
void frame_without_changes(benchmark::State& state) {
    FullPage page;
    for (auto _ : state) {
        benchmark::DoNotOptimize(page.root_view.seconds_until_next_frame());
        page.root_view.step(1.0 / 60);
    }
}
BENCHMARK(frame_without_changes)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tuft
