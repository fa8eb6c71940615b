#include "den/panels/sheet.h"

#include "den/panels/panels.h"
#include "store/store.h"
#include "ui/root_view.h"

namespace tuft::den {

namespace {

constexpr int SHEET_LAYER = 10;              // below dialogs
constexpr double MAX_WIDTH = 560;            // maximum width of the card, in units
constexpr double MAX_HEIGHT = 0.86;          // maximum height of the card, as a share of the view's height
constexpr double HEAD_HEIGHT = 54, TABS_HEIGHT = 52;
constexpr Edges PADDING{16, 14, 16, 14};
constexpr Colour DIMMER = "rgba(74,52,64,.38)";
constexpr double SHOW_SECONDS = 0.26;
constexpr double SLIDE_DISTANCE = 90;        // units that the card slides up when the sheet opens

constexpr kit::BoxStyle sheet_style(Colour background) {
    return {.corners = {30, 30, 0, 0}, .shadow = {-6, 24, shadow_colour(0.22), true},
            .fill = background, .top_highlight = {2, "white"}};
}

}  // namespace

Sheet::Sheet(DenPanels& den_panels, const SheetKind& sheet_kind)
    : panels(den_panels), controller(den_panels.controller), save(store()->get_save()), kind(sheet_kind),
      animation_(*this, SHOW_SECONDS, ease::out_quad, [this](double progress) {
          card_->set_render_transform({.offset = {0, SLIDE_DISTANCE * (1 - progress)}});
      }) {
    const std::string name(kind.id);
    id = name;
    touch_filter = TouchFilter::stop;
    fill_parent();
    set_layer(SHEET_LAYER);
    set_visible(false);
    add<ColourBox>(DIMMER);

    card_ = &add(kit::panel(sheet_style(kind.background), PADDING));
    card_->pin(0.5, 1);
    Column& column = card_->add<Column>(0);
    Row& head = column.add<Row>(8);
    head.set_min_size(0, HEAD_HEIGHT);
    Label& title = head.add(kit::label(kind.title, 24, PALETTE.plum, 600));
    title.id = name + "Title";
    title.set_ellipsis(true);
    title.set_expand(true);
    title.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    beside_title_ = &head.add<Row>(5);
    beside_title_->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    Button& close_button = head.add(kit::icon_button("den/close", [this] { close(); }, CLOSE, 20));
    close_button.id = name + "Close";
    close_button.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);

    tab_strip_ = &column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    tab_strip_->set_min_size(0, TABS_HEIGHT);
    tabs_ = &tab_strip_->add<Row>(6);
    tabs_->id = name + "Tabs";
    scroll_ = &column.add<ScrollArea>();
    body_ = &scroll_->add<Column>(12);
    body_->id = name + "Body";
}

void Sheet::open() {
    scroll_->scroll_to({});
    highest_page_ = 0;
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

void Sheet::select_page(std::string_view page) {
    selected_id = page;
    scroll_->scroll_to({});
    is_turning_page = true;
    refresh();
}

void Sheet::close() {
    animation_.hide([this] { clear(); });
}

void Sheet::refresh() {
    // Filling the sheet can change the save, because new items are marked as seen. That calls this function again.
    if (is_filling_) return;
    // If a finger has just pressed a button, the sheet is filled at once, even if a thumb of the other hand rests on
    // it. Otherwise the player would see no change, and might buy the same thing again.
    const bool waits = root_view() && root_view()->is_touched(*this) && !has_finger_just_lifted_;
    set_updating(waits);  // tries again in the next frame
    if (is_open() && !waits) fill();
}

void Sheet::clear() {
    beside_title_->clear();
    tabs_->clear();
    body_->clear();
}

void Sheet::fill() {
    is_filling_ = true;
    clear();
    kind.fill(*this);
    is_turning_page = false;
    is_filling_ = false;
    tab_strip_->set_visible(!tabs_->children().empty());
}

bool Sheet::touch(const Touch& t) {
    if (t.phase == TouchEvent::down) closing_finger_ = t.finger;
    const bool is_tap = t.phase == TouchEvent::up && t.finger == closing_finger_ && t.would_tap;
    if (is_tap && !card_->box().contains(t.at)) close();
    return true;
}

// Observes the touches of all fingers on the sheet, including those on its buttons. Doesn't intercept any of them.
bool Sheet::intercept_touch(const Touch& t) {
    if (t.phase == TouchEvent::down) closing_finger_ = -1;
    has_finger_just_lifted_ = t.phase == TouchEvent::up;
    return false;
}

void Sheet::arrange() {
    Edges padding = PADDING;
    padding.bottom = std::max(padding.bottom, kit::safe_margins(*this).bottom);
    card_->set_padding(padding);
    card_->set_min_size(std::min(MAX_WIDTH, size().x), 0);

    const bool has_tabs = tab_strip_->visible();
    const double height_around_body = padding.vertical() + HEAD_HEIGHT + (has_tabs ? TABS_HEIGHT : 0);
    const double min_height_above_card = size().y * (1 - MAX_HEIGHT);
    scroll_->fit_to_content(min_height_above_card + height_around_body);
    const bool keeps_height = has_tabs && size() == last_size_;
    if (has_tabs) last_size_ = size();
    scroll_->set_min_size(0, keeps_height ? highest_page_ : 0);
    Control::arrange();
}

void Sheet::on_laid_out() { highest_page_ = scroll_->size().y; }

}  // namespace tuft::den
