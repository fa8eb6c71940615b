#include "den/panels/photo_bar.h"

#include "base/hash.h"
#include "den/panels/panels.h"
#include "den/panels/tile.h"
#include "kit/kit.h"
#include "store/store.h"

namespace tuft::den {

namespace {
constexpr Vec2 PICTURE{56, 48};
constexpr double SLIDE = 0.22;   // seconds
constexpr double FROM = 90;      // units below its place
constexpr double LOCKED = 0.35;  // how clearly a choice shows that isn't earned yet
constexpr std::string_view TABS[] = {"frames", "poses", "stamps"};
}  // namespace

PhotoBar::PhotoBar(DenPanels& panels) : Panel(Edges(10, 10, 10, 14)), panels_(panels),
      animation_(*this, DOCK_COMES, ease::out_quad, [this](double there) { if (shown_) set_render_transform({.offset = {0, FROM * (1 - there)}}); }) {
    id = "photoBar";
    kit::apply_style(*this, DOCK_STYLE);
    Column& column = add<Column>(8);
    Row& tabs = column.add<Row>(6);
    for (size_t i = 0; i < tabs_.size(); i++) {
        std::string word(TABS[i]);
        word[0] = char(word[0] - 'a' + 'A');
        tabs_[i] = &tabs.add(kit::button(word, kit::TAB, [this, i] { select_tab(Tab(i)); }));
        tabs_[i]->id = "pt-" + std::string(TABS[i]);
        tabs_[i]->set_expand(true);
    }
    Row& choices = column.add<Row>(8);
    undo_ = &choices.add<Tile>("ps-undo", "Undo", PHOTO_CHIP, kit::icon("den/undo", 34), [this] { undo(); });
    strip_ = &choices.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    strip_->set_expand(true);
    chips_ = &strip_->add<Row>(8);
    chips_->id = "pChips";

    Row& row = column.add<Row>(8);
    const auto button = [&](std::string_view name, std::string_view text, std::string_view icon,
                            const kit::ButtonKind& kind, double share, kit::PressHandler press) {
        Button& made = row.add(kit::button(text, kind, std::move(press)));
        made.id = name;
        made.set_expand(true, false, share);
        kit::set_icon(made, icon, 22);
    };
    button("pDone", "Done", "den/done", PHOTO, 1, [&panels] { panels.controller.close_photo(); });
    button("pSnap", "Snap", "den/snap", SNAP, 1.4, [&panels] { panels.controller.snap_photo(); });
    button("pHide", "Hide", "den/hide", PHOTO, 1, [this] {
        set_shown(false, true);
        panels_.controller.toast("Tap the picture to bring the buttons back");
    });
}

void PhotoBar::refresh(const Save& save) {
    const Photo* photo = panels_.controller.view_state().photo;
    if (visible() != (photo != nullptr)) {
        timeline().cancel(sliding_);
        if (photo) {
            shown_ = true;
            animation_.show();
        } else animation_.hide();
        filled_ = 0;
        panels_.enlarge_photo(0, 0);
    }
    if (!photo) return;
    const daily::PhotoKit kit = daily::photo_kit(save);
    const auto& choices = tab_ == Tab::frames ? kit.frames : tab_ == Tab::poses ? kit.poses : kit.stamps;
    undo_->set_visible(tab_ == Tab::stamps);
    undo_->set_enabled(!photo->stamps.empty());  // and keeps its place: a hurried finger finds the stamps where they were
    Hash now;
    now.add(int(tab_));
    for (const auto& entry : choices) now.add(entry.is_earned);
    if (std::exchange(filled_, now.value) != now.value) fill(choices, save.fip_look());
    const std::string on = chip_id(selected_id());
    for (const auto& chip : chips_->children()) kit::set_selected(*chip, chip->id == on);
}

void PhotoBar::set_shown(bool on, bool make_room) {
    if (std::exchange(shown_, on) == on) return;
    if (!on) makes_room_ = make_room;
    timeline().cancel(sliding_);
    sliding_ = timeline().tween(SLIDE, [this, on](double t) {
        const double away = on ? 1 - t : t;
        set_render_transform({.offset = {0, away * (size().y + 40)}});
        if (makes_room_) panels_.enlarge_photo(away, size().y);
    });
}

void PhotoBar::select_tab(Tab tab) {
    strip_->scroll_to({});
    if (std::exchange(tab_, tab) == tab) return;
    Photo photo = *panels_.controller.view_state().photo;
    if (tab == Tab::stamps || photo.selected_stamp.empty()) return panels_.refresh();  // the photo is the same: nothing calls the Fip back from its toy
    photo.selected_stamp = {};  // a tap on the picture sticks no more
    panels_.controller.set_photo(photo);
}

std::string_view PhotoBar::selected_id() const {
    const Photo& photo = *panels_.controller.view_state().photo;
    return tab_ == Tab::frames ? photo.frame : tab_ == Tab::poses ? photo.pose : photo.selected_stamp;
}

// Choosing once more what is chosen takes it off again; a pose stays until another one is asked for.
void PhotoBar::tap_choice(std::string_view id) {
    Photo photo = *panels_.controller.view_state().photo;
    const std::string_view other = id == selected_id() ? "" : id;
    if (tab_ == Tab::frames) photo.frame = other;
    if (tab_ == Tab::poses) photo.pose = id;
    if (tab_ == Tab::stamps) {
        photo.selected_stamp = other;
        if (!other.empty()) panels_.controller.toast("Tap the picture to stick it on");
    }
    kit::play_sound("pick");
    panels_.controller.set_photo(photo);
}

void PhotoBar::undo() {
    Photo photo = *panels_.controller.view_state().photo;
    if (!photo.stamps.empty()) photo.stamps.pop_back();
    kit::play_sound("pick");
    panels_.controller.set_photo(photo);
}

std::string PhotoBar::chip_id(std::string_view choice) const {
    return std::string("p") + TABS[size_t(tab_)][0] + "-" + std::string(choice.empty() ? "none" : choice);
}

void PhotoBar::fill(const std::vector<daily::PhotoKitEntry>& choices, const FipLook& fip) {
    for (size_t i = 0; i < tabs_.size(); i++) kit::set_selected(*tabs_[i], Tab(i) == tab_);
    chips_->clear();
    if (tab_ == Tab::poses) chips_->add<Tile>(chip_id(""), "Free", PHOTO_CHIP, kit::icon("den/free", 34), [this] { tap_choice(""); });
    for (const daily::PhotoKitEntry& entry : choices) add_choice(entry, fip);
}

void PhotoBar::add_choice(const daily::PhotoKitEntry& entry, const FipLook& fip) {
    auto picture = art_box([tab = tab_, id = entry.id, fip](Ctx& c, const Rect& box) {
        if (tab == Tab::frames) draw_frame_chip(c, id, box);
        if (tab == Tab::poses) draw_pose_chip(c, id, box, fip);
        if (tab == Tab::stamps) draw_stamp_chip(c, id, box);
    }, PICTURE);
    if (!entry.is_earned) picture->set_alpha(LOCKED);
    Tile& chip = chips_->add<Tile>(chip_id(entry.id), entry.name, PHOTO_CHIP, std::move(picture), [this, entry] {
        if (entry.is_earned) return tap_choice(entry.id);
        kit::play_sound("nope");
        panels_.controller.toast(entry.hint.empty() ? "Not yet" : entry.hint);
    });
    if (!entry.is_earned) chip.add(kit::icon("lock", 16)).pin(1, 0, {-5, 5});
}

}  // namespace tuft::den
