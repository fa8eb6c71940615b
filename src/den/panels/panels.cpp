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
constexpr double ABOVE = 8, BELOW = 10, GAP = 8;  // the page's margins, and between its rows
constexpr int TOAST_LAYER = 25;                   // above sheets and dialogs: what is bought in one is told over it
}  // namespace

DenPanels::DenPanels(DenController& page, bool bare) : controller(page) {
    if (bare) {
        den_view_ = &add<Control>();
        return;
    }
    add(kit::page_background());
    Column& column = kit::app_margin(*this, ABOVE, BELOW).add<Column>(GAP);
    top_bar_ = &column.add<TopBar>(*this);
    den_view_box_ = &column.add<DenViewBox>(*this);
    den_view_box_->set_expand(true, true);
    den_view_ = &den_view_box_->den_view();
    live_dock_ = &column.add<LiveDock>(*this);
    care_dock_ = &column.add<CareDock>(*this);
    deco_dock_ = &column.add<DecoDock>(*this);
    photo_bar_ = &column.add<PhotoBar>(*this);
    for (Control* dock : std::initializer_list<Control*>{live_dock_, care_dock_, deco_dock_})
        docks_.emplace_back(*dock, DOCK_COMES, ease::out_quad, [this, dock](double there) {
            if (dock->visible()) den_view_box_->follow_dock(*dock, there);
            // The others slide over the one for ordinary days.
            if (dock != live_dock_) dock->set_render_transform({.offset = {0, (1 - there) * (dock->needed_height(dock->parent()->size().x) + BELOW)}});
        });

    banner_ = &add<kit::HappyDayBanner>();
    Control& news = kit::app_margin(*this, ABOVE, BELOW).add<Control>();
    news.parent()->set_layer(TOAST_LAYER);
    toast_ = &news.add<kit::Toast>();
    toast_->pin(0.5, 0, {0, TopBar::HEIGHT + GAP + 12});
    kit::get_or_add_modal(*this);
}

void DenPanels::refresh() {
    if (!top_bar_) return;
    const Save& save = store()->get_save();
    const DenController::ViewState now = controller.view_state();
    top_bar_->set_visible(!now.photo);
    using Mode = DenController::Mode;
    constexpr Mode DOCKS[] = {Mode::live, Mode::care, Mode::deco};
    for (size_t i = 0; i < docks_.size(); i++)
        if (now.mode == DOCKS[i] && !now.photo) docks_[i].show();
        else docks_[i].hide();

    top_bar_->refresh(save);
    den_view_box_->refresh(save);
    live_dock_->refresh(save);
    care_dock_->refresh(save);
    deco_dock_->refresh(save);
    photo_bar_->refresh(save);
    for (const auto& [id, sheet] : sheets_)
        if (sheet->is_open()) sheet->refresh();
}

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

bool DenPanels::covers_den() const {
    return kit::is_modal_open(*this) || std::ranges::any_of(sheets_, [](const auto& known) { return known.second->is_open(); });
}

void DenPanels::open_sheet(const SheetKind& kind) {
    if (!top_bar_) return;
    for (const auto& [id, sheet] : sheets_)
        if (kind.is_exclusive && sheet->kind.is_exclusive) sheet->close();
    Sheet*& sheet = sheets_[kind.id];
    if (!sheet) sheet = &add<Sheet>(*this, kind);
    sheet->open();
}

void DenPanels::close_sheets() {
    for (const auto& [id, sheet] : sheets_) sheet->close();
}

void DenPanels::open_coverings(std::optional<CoveringKind> kind) {
    if (deco_dock_) deco_dock_->open_coverings(kind);
}

void DenPanels::shake_tile(ThingId thing) {
    if (deco_dock_) deco_dock_->shake(thing);
}

void DenPanels::show_photo_bar(bool on) {
    if (photo_bar_) photo_bar_->set_shown(on);
}

bool DenPanels::is_photo_bar_shown() const { return !photo_bar_ || photo_bar_->is_shown(); }

void DenPanels::enlarge_photo(double share, double below) { den_view_box_->enlarge_photo(share, below + GAP); }

void DenPanels::flash_view() {
    if (den_view_box_) den_view_box_->flash();
}

bool DenPanels::press_button(std::string_view id) {
    Button* button = find<Button>(id);
    if (!button || !button->enabled() || !button->visible_in_tree()) return false;
    button->press();
    return true;
}

}  // namespace tuft
