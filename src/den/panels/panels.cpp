/*
 * Puts together the den's page and passes calls from the controller on to its parts. The
 * constructor creates the top bar, the view, the docks and the photo bar, while sheets are created
 * when they are first opened. After a change, refresh() reads the save and the controller's view
 * state, picks the dock to show and updates the parts. A bare page has nothing but the den's view,
 * so most methods check for a missing part and then do nothing.
 */
#include "den/panels/panels.h"

#include "den/panels/care_dock.h"
#include "den/panels/deco_dock.h"
#include "den/panels/den_view_box.h"
#include "den/panels/live_dock.h"
#include "den/panels/photo_bar.h"
#include "den/panels/top_bar.h"
#include "kit/happy_day_banner.h"
#include "kit/kit.h"
#include "store/store.h"

namespace tuft {

using namespace den;

namespace {

constexpr double MARGIN_ABOVE = 8, MARGIN_BELOW = 10;  // units between the panels and the edges of the page
constexpr double GAP = 8;                              // units between two panels
constexpr double TOAST_GAP = 12;                       // units between the upper edge of the den and a toast
constexpr int TOAST_LAYER = 25;                        // above sheets and dialogs, so that they don't hide toasts

}  // namespace

DenPanels::DenPanels(DenController& page, bool bare) : controller(page) {
    if (bare) {
        den_view_ = &add<Control>();
        return;
    }
    add(kit::page_background());
    Column& column = kit::app_margin(*this, MARGIN_ABOVE, MARGIN_BELOW).add<Column>(GAP);
    top_bar_ = &column.add<TopBar>(*this);
    den_view_box_ = &column.add<DenViewBox>(*this);
    den_view_box_->set_expand(true, true);
    den_view_ = &den_view_box_->den_view();
    live_dock_ = &column.add<LiveDock>(*this);
    care_dock_ = &column.add<CareDock>(*this);
    deco_dock_ = &column.add<DecoDock>(*this);
    photo_bar_ = &column.add<PhotoBar>(*this);

    // The order must match the values of DenController::Mode, because refresh() uses the mode as
    // an index into `dock_animations_`.
    for (Control* dock : std::initializer_list<Control*>{live_dock_, care_dock_, deco_dock_})
        dock_animations_.emplace_back(*dock, DOCK_SHOW_SECONDS, ease::out_quad, [this, dock](double progress) {
            if (dock->visible()) den_view_box_->follow_dock(*dock, progress);
            if (dock == live_dock_) return;
            // The other two docks slide up from below the view, over the live dock.
            const double slide_distance = dock->needed_height(dock->parent()->size().x) + MARGIN_BELOW;
            dock->set_render_transform({.offset = {0, (1 - progress) * slide_distance}});
        });

    banner_ = &add<kit::HappyDayBanner>();
    Control& toast_area = kit::app_margin(*this, MARGIN_ABOVE, MARGIN_BELOW).add<Control>();
    toast_area.parent()->set_layer(TOAST_LAYER);
    toast_ = &toast_area.add<kit::Toast>();
    // The top bar's height and one gap lead to the upper edge of the den, and TOAST_GAP goes below
    // that.
    toast_->pin(0.5, 0, {0, TopBar::HEIGHT + GAP + TOAST_GAP});
    kit::get_or_add_modal(*this);
}

void DenPanels::refresh() {
    if (!top_bar_) return;
    const Save& save = store()->get_save();
    const DenController::ViewState view = controller.view_state();
    top_bar_->set_visible(!view.photo);
    for (size_t mode = 0; mode < dock_animations_.size(); mode++) {
        // In photo mode this is false for each dock, so they are all hidden.
        const bool is_shown = mode == size_t(view.mode) && !view.photo;
        if (is_shown) dock_animations_[mode].show();
        else dock_animations_[mode].hide();
    }

    top_bar_->refresh(save);
    den_view_box_->refresh(save);
    live_dock_->refresh(save);
    care_dock_->refresh(save);
    deco_dock_->refresh(save);
    photo_bar_->refresh(save);
    // Closed sheets are left out, and open_sheet() deals with them when they are needed again.
    for (const auto& [id, sheet] : sheets_)
        if (sheet->is_open()) sheet->refresh();
}

// A smaller update than refresh(), for the passing of time: it leaves the docks' visibility and
// the open sheets alone.
void DenPanels::update_clock() {
    if (!top_bar_) return;
    den_view_box_->update_clock(store()->get_save());
    care_dock_->refresh(store()->get_save());
}

void DenPanels::toast(std::string_view text) {
    if (toast_) toast_->show_now(text);
}

void DenPanels::show_happy_day_banner(const Rect& fip) {
    if (banner_) banner_->show(store()->get_save(), fip);
}

void DenPanels::flash_view() {
    if (den_view_box_) den_view_box_->flash();
}

bool DenPanels::covers_den() const {
    const auto is_open = [](const auto& id_and_sheet) { return id_and_sheet.second->is_open(); };
    return kit::is_modal_open(*this) || std::ranges::any_of(sheets_, is_open);
}

// ---- sheets

void DenPanels::open_sheet(const SheetKind& kind) {
    if (!top_bar_) return;
    // Must run before the lookup below, which adds a null pointer for a new kind that this loop
    // would then follow. A sheet of the same exclusive kind is closed too, and opened again at the
    // end.
    for (const auto& [id, other] : sheets_)
        if (kind.is_exclusive && other->kind.is_exclusive) other->close();
    // A reference to the map's entry, so that the new sheet is stored by the assignment. Each kind
    // gets one sheet, which is used again from then on.
    Sheet*& sheet = sheets_[kind.id];
    if (!sheet) sheet = &add<Sheet>(*this, kind);
    sheet->open();
}

void DenPanels::close_sheets() {
    for (const auto& [id, sheet] : sheets_) sheet->close();
}

// ---- decorating

void DenPanels::open_coverings(std::optional<CoveringKind> kind) {
    if (deco_dock_) deco_dock_->open_coverings(kind);
}

void DenPanels::shake_tile(ThingId thing) {
    if (deco_dock_) deco_dock_->shake_tile(thing);
}

// ---- photo mode

void DenPanels::show_photo_bar(bool on) {
    if (!photo_bar_) return;
    if (on) photo_bar_->show();
    else photo_bar_->hide();
}

// Without a photo bar the answer is true.
bool DenPanels::is_photo_bar_shown() const { return !photo_bar_ || photo_bar_->is_shown(); }

// Needs a page that isn't bare. The gap is added so that the photo also leaves room between itself
// and the bar.
void DenPanels::enlarge_photo(double progress, double bar_height) {
    den_view_box_->enlarge_photo(progress, bar_height + GAP);
}

// Presses a button by its id, under the conditions a player would face: it must exist, be enabled,
// and have no hidden parent. Otherwise nothing happens and the result is false.
bool DenPanels::press_button(std::string_view id) {
    Button* button = find<Button>(id);
    if (!button || !button->enabled() || !button->visible_in_tree()) return false;
    button->press();
    return true;
}

}  // namespace tuft
