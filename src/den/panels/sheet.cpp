#include "den/panels/sheet.h"

#include "den/panels/panels.h"
#include "store/store.h"
#include "ui/root_view.h"

namespace tuft::den {

namespace {
constexpr int SHEET_LAYER = 10;                 // below dialogs
constexpr double WIDEST = 560, HIGHEST = 0.86;  // units; of the view's height
constexpr double HEAD = 54, TABS = 52;
constexpr Edges PADDING{16, 14, 16, 14};
constexpr Colour DIMMER = "rgba(74,52,64,.38)";
constexpr double COMES = 0.26, FROM = 90;  // seconds; units below its place

constexpr kit::BoxStyle sheet_style(Colour background) {
    return {.corners = {30, 30, 0, 0}, .shadow = {-6, 24, shadow_colour(0.22), true},
            .fill = background, .top_highlight = {2, "white"}};
}
}  // namespace

Sheet::Sheet(DenPanels& p, const SheetKind& k)
    : panels(p), controller(p.controller), save(store()->get_save()), kind(k),
      animation_(*this, COMES, ease::out_quad, [this](double there) { card_->set_render_transform({.offset = {0, FROM * (1 - there)}}); }) {
    const std::string name(k.id);
    id = name;
    touch_filter = TouchFilter::stop;
    fill_parent();
    set_layer(SHEET_LAYER);
    set_visible(false);
    add<ColourBox>(DIMMER);

    card_ = &add(kit::panel(sheet_style(k.background), PADDING));
    card_->pin(0.5, 1);
    Column& column = card_->add<Column>(0);
    Row& head = column.add<Row>(8);
    head.set_min_size(0, HEAD);
    Label& title = head.add(kit::label(k.title, 24, PALETTE.plum, 600));
    title.id = name + "Title";
    title.set_ellipsis(true);
    title.set_expand(true);
    title.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    extra_ = &head.add<Row>(5);
    extra_->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    Button& shut = head.add(kit::icon_button("den/close", [this] { close(); }, CLOSE, 20));
    shut.id = name + "Close";
    shut.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);

    tab_strip_ = &column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    tab_strip_->set_min_size(0, TABS);
    tabs_ = &tab_strip_->add<Row>(6);
    tabs_->id = name + "Tabs";
    scroll_ = &column.add<ScrollArea>();
    body_ = &scroll_->add<Column>(12);
    body_->id = name + "Body";
}

void Sheet::open() {
    scroll_->scroll_to({});
    highest_ = 0;
    new_items.clear();
    if (root_view() && !visible()) {
        root_view()->release_touches();
        root_view()->ignore_presses(*this);
    }
    animation_.show();
    is_opening = true;
    fill();
    is_opening = false;
}

void Sheet::select_page(std::string_view to) {
    selected_id = to;
    scroll_->scroll_to({});
    is_turning_page = true;
    refresh();
}

void Sheet::close() {
    animation_.hide([this] { empty(); });
}

void Sheet::refresh() {
    if (filling_) return;  // it notes what it shows as seen
    // What a finger has just pressed shows at once, though the other hand's thumb may rest on the sheet: else one buys again and again.
    const bool held = root_view() && root_view()->is_touched(*this) && !lifts_;
    set_updating(held);  // asks again in the next frame
    if (is_open() && !held) fill();
}

void Sheet::empty() {
    extra_->clear();
    tabs_->clear();
    body_->clear();
}

void Sheet::fill() {
    filling_ = true;
    empty();
    kind.fill(*this);
    is_turning_page = false;
    filling_ = false;
    tab_strip_->set_visible(!tabs_->children().empty());
}

bool Sheet::touch(const Touch& t) {
    if (t.phase == TouchEvent::down) closes_ = t.finger;
    if (t.phase == TouchEvent::up && t.finger == closes_ && t.would_tap && !card_->box().contains(t.at)) close();
    return true;
}

// Sees all fingers, wherever they are on the sheet.
bool Sheet::intercept_touch(const Touch& t) {
    if (t.phase == TouchEvent::down) closes_ = -1;
    lifts_ = t.phase == TouchEvent::up;
    return false;
}

void Sheet::arrange() {
    const Edges safe = kit::safe_margins(*this);
    Edges padding = PADDING;
    padding.bottom = std::max(padding.bottom, safe.bottom);
    card_->set_padding(padding);
    card_->set_min_size(std::min(WIDEST, size().x), 0);
    const double around = padding.vertical() + HEAD + (tab_strip_->visible() ? TABS : 0);
    scroll_->fit_to_content(size().y * (1 - HIGHEST) + around);
    const bool paged = tab_strip_->visible() && std::exchange(seen_in_, size()) == size();
    scroll_->set_min_size(0, paged ? highest_ : 0);
    Control::arrange();
}

void Sheet::on_laid_out() { highest_ = scroll_->size().y; }

}  // namespace tuft::den
