/*
 * Builds the bar of photo mode and turns its taps into changes of the photo. The photo belongs to
 * the controller's view state: a tap on a choice or on undo copies it, changes the copy and passes
 * that to set_photo(), while refresh() reads the state back and updates the chips and the marks. A
 * null photo means that photo mode is off, so the handlers that dereference it may run only in
 * photo mode. Two animations move the bar through the same render transform, one for entering and
 * leaving photo mode and one for sliding out and back, and is_shown_ decides which of them may set
 * it.
 */
#include "den/panels/photo_bar.h"

#include "base/hash.h"
#include "den/panels/panels.h"
#include "den/panels/tile.h"
#include "kit/kit.h"
#include "store/store.h"

namespace tuft::den {

namespace {
constexpr Vec2 PICTURE_SIZE{56, 48};
constexpr double SLIDE_SECONDS = 0.22;
constexpr double OPENING_DISTANCE = 90;  // units that the bar slides up when photo mode begins
constexpr double LOCKED_OPACITY = 0.35;  // opacity of a choice that the player hasn't earned yet
// Indexed by Tab, so the order must match the enum. The first letters must stay distinct, because
// chip_id() builds its prefixes from them.
constexpr std::string_view TABS[] = {"frames", "poses", "stamps"};
}  // namespace

PhotoBar::PhotoBar(DenPanels& panels)
    : Panel(Edges(10, 10, 10, 14)), panels_(panels),
      animation_(*this, DOCK_SHOW_SECONDS, ease::out_quad, [this](double progress) {
          // After the bar has slid out, slide() owns the transform. Without this check, leaving
          // photo mode with a hidden bar would put it at an offset of at most 90 units, back in
          // the view.
          if (is_shown_) set_render_transform({.offset = {0, OPENING_DISTANCE * (1 - progress)}});
      }) {
    id = "photoBar";
    kit::apply_style(*this, DOCK_STYLE);
    Column& column = add<Column>(8);
    add_tabs(column);
    add_choices(column);
    add_buttons(column);
}

void PhotoBar::add_tabs(Column& column) {
    Row& row = column.add<Row>(6);
    for (size_t i = 0; i < tab_buttons_.size(); i++) {
        std::string text(TABS[i]);
        // Works for a lowercase ASCII letter only: "frames" becomes "Frames", while the id below
        // keeps the lowercase name.
        text[0] = char(text[0] - 'a' + 'A');
        tab_buttons_[i] = &row.add(kit::button(text, kit::TAB, [this, i] { select_tab(Tab(i)); }));
        tab_buttons_[i]->id = "pt-" + std::string(TABS[i]);
        tab_buttons_[i]->set_expand(true);
    }
}

void PhotoBar::add_choices(Column& column) {
    Row& row = column.add<Row>(8);
    const auto undo = [this] { remove_last_stamp(); };
    undo_ = &row.add<Tile>("ps-undo", "Undo", PHOTO_CHIP, kit::icon("den/undo", 34), undo);
    strip_ = &row.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    strip_->set_expand(true);
    chips_ = &strip_->add<Row>(8);
    chips_->id = "pChips";
}

void PhotoBar::add_buttons(Column& column) {
    Row& row = column.add<Row>(8);
    struct BarButton {
        std::string_view id, text, icon;
        const kit::ButtonKind& kind = PHOTO;
        double width = 1;  // relative to the other buttons
    };
    const auto add_button = [&](const BarButton& bar_button, kit::PressHandler press) {
        Button& button = row.add(kit::button(bar_button.text, bar_button.kind, std::move(press)));
        button.id = bar_button.id;
        button.set_expand(true, false, bar_button.width);
        kit::set_icon(button, bar_button.icon, 22);
    };
    DenController& controller = panels_.controller;
    // The local reference is captured by reference, which binds to the controller itself, so the
    // handler stays usable after this function returns.
    add_button({"pDone", "Done", "den/done"}, [&controller] { controller.close_photo(); });
    add_button({"pSnap", "Snap", "den/snap", SNAP, 1.4}, [&controller] { controller.snap_photo(); });
    add_button({"pHide", "Hide", "den/hide"}, [this] {
        hide_and_enlarge_photo();
        panels_.controller.toast("Tap the picture to bring the buttons back");
    });
}

// ---- showing and hiding

void PhotoBar::open_or_close(bool is_photo_mode) {
    // A slide that is still running would go on moving the bar and resizing the photo after the
    // reset below.
    timeline().cancel(slide_);
    if (is_photo_mode) {
        // Has to come before show(), because the callback of animation_ moves the bar only while
        // this is true.
        is_shown_ = true;
        animation_.show();
    } else {
        animation_.hide();
    }
    // Makes refresh() fill the chips again whenever photo mode begins, even if the tab and the
    // earned choices are the same as last time.
    filled_key_ = 0;
    panels_.enlarge_photo(0, 0);
}

void PhotoBar::show() {
    // Leaves enlarges_photo_ as slide_out() set it, so a photo that grew on the way out shrinks
    // again on the way in.
    if (!is_shown_) slide(true);
}

void PhotoBar::slide_out(bool enlarges_photo) {
    if (!is_shown_) return;
    enlarges_photo_ = enlarges_photo;
    slide(false);
}

void PhotoBar::slide(bool in) {
    // Changes when the slide starts, not when it ends, so a second call in the same direction does
    // nothing.
    is_shown_ = in;
    timeline().cancel(slide_);
    slide_ = timeline().tween(SLIDE_SECONDS, [this, in](double progress) {
        constexpr double BELOW_VIEW = 40;  // units that the bar moves in addition to its height
        // 0 is fully in view and 1 fully out. A bar 150 units high ends 190 units lower, and a
        // quarter of the way back in the share is 0.75, which is 142.5 units.
        const double hidden_share = in ? 1 - progress : progress;
        set_render_transform({.offset = {0, hidden_share * (size().y + BELOW_VIEW)}});
        if (enlarges_photo_) panels_.enlarge_photo(hidden_share, size().y);
    });
}

// ---- the choices

void PhotoBar::refresh(const Save& save) {
    const Photo* photo = panels_.controller.view_state().photo;
    const bool is_photo_mode = photo != nullptr;
    if (visible() != is_photo_mode) open_or_close(is_photo_mode);
    if (!photo) return;

    // While there is no stamp to remove, the undo button is disabled but not hidden, so that the choices don't move.
    undo_->set_visible(tab_ == Tab::stamps);
    undo_->set_enabled(!photo->stamps.empty());

    const daily::PhotoKit kit = daily::photo_kit(save);
    // Must be in the order of Tab, which is the index below.
    const std::vector<daily::PhotoKitEntry>* const choices_of_tabs[] = {&kit.frames, &kit.poses, &kit.stamps};
    const std::vector<daily::PhotoKitEntry>& choices = *choices_of_tabs[size_t(tab_)];
    // The key covers the tab and which entries are earned, but not the selection. A tap on a
    // choice therefore keeps the chips and only moves the mark. Anything else that should rebuild
    // them has to be added here.
    Hash key;
    key.add(int(tab_));
    for (const daily::PhotoKitEntry& entry : choices) key.add(entry.is_earned);
    if (key.value != filled_key_) {
        filled_key_ = key.value;
        fill(choices, save.fip_look());
    }
    // With no pose chosen, the id is empty and gives "pp-none", which is the "Free" tile.
    const std::string selected_chip = chip_id(selected_id());
    for (const auto& chip : chips_->children()) kit::set_selected(*chip, chip->id == selected_chip);
}

void PhotoBar::select_tab(Tab tab) {
    // Comes before the early return, so tapping the current tab again scrolls its choices back to
    // the start.
    strip_->scroll_to({});
    if (tab == tab_) return;
    tab_ = tab;
    Photo photo = *panels_.controller.view_state().photo;
    // set_photo() would make the Fip stop and take its pose again, so it is only called if the photo changes.
    if (tab == Tab::stamps || photo.selected_stamp.empty()) {
        panels_.refresh();
        return;
    }
    photo.selected_stamp = {};
    panels_.controller.set_photo(photo);
}

std::string_view PhotoBar::selected_id() const {
    const Photo& photo = *panels_.controller.view_state().photo;
    switch (tab_) {
        case Tab::frames: return photo.frame;
        case Tab::poses: return photo.pose;
        case Tab::stamps: return photo.selected_stamp;
    }
    return {};
}

void PhotoBar::tap_choice(std::string_view id) {
    Photo photo = *panels_.controller.view_state().photo;
    // Tapping the selected frame "gold" again gives an empty id, which removes the frame. Poses
    // use `id` itself below, so "loaf" stays "loaf".
    const std::string_view new_id = id == selected_id() ? "" : id;
    switch (tab_) {
        case Tab::frames: photo.frame = new_id; break;
        case Tab::poses: photo.pose = id; break;  // a second tap on a pose makes the Fip take it again
        case Tab::stamps:
            photo.selected_stamp = new_id;
            if (!new_id.empty()) panels_.controller.toast("Tap the picture to stick it on");
            break;
    }
    kit::play_sound("pick");
    panels_.controller.set_photo(photo);
}

void PhotoBar::remove_last_stamp() {
    Photo photo = *panels_.controller.view_state().photo;
    // pop_back() needs a stamp to remove, so the check stays even though refresh() disables the
    // button when there is none.
    if (!photo.stamps.empty()) photo.stamps.pop_back();
    kit::play_sound("pick");
    panels_.controller.set_photo(photo);
}

// Returns the id of the control for a choice in the current tab: "pf-gold" for the frame "gold", "pp-loaf" for the pose
// "loaf", and "ps-none" for no stamp.
std::string PhotoBar::chip_id(std::string_view choice) const {
    const char tab_letter = TABS[size_t(tab_)][0];
    return std::string("p") + tab_letter + "-" + std::string(choice.empty() ? "none" : choice);
}

void PhotoBar::fill(const std::vector<daily::PhotoKitEntry>& choices, const FipLook& fip) {
    // Marking the tabs here is enough, because the tab is part of the key and a change of tab
    // leads to a new filling.
    for (size_t i = 0; i < tab_buttons_.size(); i++) kit::set_selected(*tab_buttons_[i], Tab(i) == tab_);
    chips_->clear();
    // A second tap doesn't deselect a pose, so this tile is the way back to none.
    if (tab_ == Tab::poses) {
        const auto clear_pose = [this] { tap_choice(""); };
        chips_->add<Tile>(chip_id(""), "Free", PHOTO_CHIP, kit::icon("den/free", 34), clear_pose);
    }
    for (const daily::PhotoKitEntry& entry : choices) add_choice(entry, fip);
}

void PhotoBar::add_choice(const daily::PhotoKitEntry& entry, const FipLook& fip) {
    // The painter keeps copies of the tab, the id and the look, so it doesn't depend on tab_ or on
    // the caller's data when it runs later.
    auto picture = art_box([tab = tab_, id = entry.id, fip](Ctx& c, const Rect& box) {
        if (tab == Tab::frames) draw_frame_chip(c, id, box);
        if (tab == Tab::poses) draw_pose_chip(c, id, box, fip);
        if (tab == Tab::stamps) draw_stamp_chip(c, id, box);
    }, PICTURE_SIZE);
    // Must happen before `picture` is moved into the tile.
    if (!entry.is_earned) picture->set_alpha(LOCKED_OPACITY);
    // Copies the entry, because the kit that holds it is a local variable of refresh(). A locked
    // chip still takes taps, so that it can show its hint.
    Tile& chip = chips_->add<Tile>(chip_id(entry.id), entry.name, PHOTO_CHIP, std::move(picture), [this, entry] {
        if (entry.is_earned) {
            tap_choice(entry.id);
            return;
        }
        kit::play_sound("nope");
        panels_.controller.toast(entry.hint.empty() ? "Not yet" : entry.hint);
    });
    if (!entry.is_earned) chip.add(kit::icon("lock", 16)).pin(1, 0, {-5, 5});
}

}  // namespace tuft::den
