/*
 * Shows dialogs and toasts on a host control. The functions here give a host one Modal, which is a
 * direct child and is hidden and reused: open swaps its rows, and close hides it and calls
 * on_close. A toast is made anew each time, replaces the one before it, and removes itself after
 * fading out. The dialog nests a dimmed overlay, a centred card, a scroll area and a column, and
 * arrange fits the card to the view.
 */
#include "kit/modal.h"

#include "base/palette.h"
#include "kit/buttons.h"
#include "kit/page.h"
#include "kit/text.h"
#include "ui/root_view.h"

namespace tuft::kit {

namespace {

constexpr int MODAL_LAYER = 20, TOAST_LAYER = 30;
constexpr double MAX_CARD_WIDTH = 360;
constexpr double MIN_SPACE_BESIDE = 20;    // between the card and the left or right edge of the view
constexpr double MIN_SPACE_ABOVE = 12;     // between the top of the view and a card that was moved up
constexpr double HEIGHT_AROUND_ROWS = 84;  // height of the view that the rows can't fill; higher rows can be scrolled
constexpr Edges PADDING{20, 22, 20, 22};
constexpr Colour DIMMED = "rgba(74,52,64,.42)";

double view_width(const Control& control) { return control.root_view() ? control.root_view()->size().x : 540; }

// Finds a hidden modal as well, so is_modal_open has to ask the modal whether it is open.
Modal* find_modal(const Control& host) {
    for (const auto& child : host.children())
        if (auto* modal = dynamic_cast<Modal*>(child.get())) return modal;
    return nullptr;
}

// Gives the buttons in a row their style for dialogs, and makes fine print darker.
void restyle_for_dialog(Control& row) {
    row.visit_tree([](Control& c) {
        const BoxStyleSkin* skin = box_style_skin(c);
        const bool is_button = dynamic_cast<Button*>(&c) != nullptr;
        if (is_button && skin && skin->style.in_dialog) apply_style(c, *skin->style.in_dialog);
    });
    // Only a row that is itself a label gets darker. Buttons are restyled at any depth of the row.
    auto* label = dynamic_cast<Label*>(&row);
    if (label && label->has_mark("fine")) label->set_colour(INK.with_alpha(0.85f));
}

}  // namespace

Modal::Modal()
    : animation_(*this, CARD_GROW_SECONDS, ease::out_back, [this](double progress) {
          // The easing overshoots, so progress passes 1 for a moment and the card grows slightly
          // beyond its full size before it settles.
          const double scale = lerp(CARD_START_SCALE, 1, progress);
          card_->set_render_transform({.scale = {scale, scale}});
      }) {
    id = "overlay";
    touch_filter = TouchFilter::stop;
    fill_parent();
    set_layer(MODAL_LAYER);
    set_visible(false);
    add<ColourBox>(DIMMED);
    centre_ = &add<Centre>();
    card_ = &centre_->add(panel(DIALOG_STYLE, PADDING));
    card_->id = "modal";
    scroll_ = &card_->add<ScrollArea>(ScrollArea::Axis::off, ScrollArea::Axis::hidden);
    scroll_->fit_to_content(HEIGHT_AROUND_ROWS);
    column_ = &scroll_->add<Column>(12, LayoutAlign::centre);
    column_->id = "box";
}

void Modal::open(Rows rows, std::string_view new_kind, double guard_seconds) {
    column_->clear();
    for (auto& row : rows) {
        restyle_for_dialog(*row);
        column_->add(std::move(row));
    }
    kind = new_kind;
    // The scroll area is reused, so it may still be scrolled down from the previous rows.
    scroll_->scroll_to({});
    // Touches that began on the page are released when the dialog appears. New rows in a visible
    // dialog leave them alone.
    if (root_view() && !visible()) root_view()->release_touches();
    if (root_view() && guard_seconds > 0) root_view()->ignore_presses(*this, guard_seconds);
    animation_.show();
}

void Modal::keep_free_below(double height) {
    // Without a change there is no new layout, so repeated calls with the same height cost little.
    if (height == free_below_) return;
    free_below_ = height;
    relayout();
}

void Modal::close() {
    if (!visible()) return;
    animation_.hide();
    kind.clear();
    // on_close is emptied before it is called. It therefore runs at most once, and the callback
    // can open the dialog again and set a new on_close that isn't lost.
    if (const auto callback = std::exchange(on_close, nullptr)) callback();
}

void Modal::arrange() {
    // A view 540 units wide gives the full 360, and one of 375 gives 335. The column gets 40 less,
    // for the padding at both sides.
    const double card_width = std::min(MAX_CARD_WIDTH, view_width(*this) - 2 * MIN_SPACE_BESIDE);
    column_->set_min_size(card_width - PADDING.horizontal(), 0);
    Control::arrange();
    if (free_below_ <= 0) return;
    // The card is centred, so the space below it is half of the free height.
    const double space_below = (size().y - centre_->needed_height(size().x)) / 2;
    // With 200 units below the card, it can move up by at most 188, which leaves 12 above it. A
    // wish for 300 free units moves it by 100.
    const double max_shift = std::max(0.0, space_below - MIN_SPACE_ABOVE);
    const double shift = std::clamp(free_below_ - space_below, 0.0, max_shift);
    // Has to follow Control::arrange, which would otherwise put the card back in the centre.
    place_child(*centre_, {0, -shift, size().x, size().y});
}

Modal& get_or_add_modal(Control& host) {
    Modal* modal = find_modal(host);
    return modal ? *modal : host.add<Modal>();
}

Modal& open_modal(Control& host, Rows rows, std::string_view kind, double guard_seconds) {
    Modal& modal = get_or_add_modal(host);
    modal.open(std::move(rows), kind, guard_seconds);
    return modal;
}

bool close_modal(Control& host) {
    if (!is_modal_open(host)) return false;
    // Can't be null here, because is_modal_open has just found the modal.
    find_modal(host)->close();
    return true;
}

bool is_modal_open(const Control& host) {
    const Modal* modal = find_modal(host);
    return modal && modal->is_open();
}

// ---- toast ----

static void remove_toast(Control& host) {
    const auto is_toast = [](const auto& child) { return child->id == "toast"; };
    const auto toast = std::ranges::find_if(host.children(), is_toast);
    if (toast != host.children().end()) (*toast)->remove();
}

static Task fade(Panel* toast, double from, double to, double length) {
    for (double t = 0; t < length;) {
        // Time is added before alpha is set, and the share is capped at 1, so the last step lands
        // exactly on the final value.
        t += co_await next_frame();
        toast->set_alpha(lerp(from, to, std::min(1.0, t / length)));
    }
}

static Task show_then_remove(Panel* toast, double shown_seconds) {
    co_await fade(toast, 0, 1, 0.18);
    co_await seconds(shown_seconds);
    co_await fade(toast, 1, 0, 0.3);
    // Must stay the last step, since the toast may be gone afterwards.
    toast->remove();
}

Panel& show_toast(Control& host, std::string_view text, double seconds) {
    constexpr double SPACE_BESIDE = 16, HEIGHT_ABOVE_BOTTOM = 70;
    constexpr Edges TOAST_PADDING{18, 10, 18, 10};
    remove_toast(host);

    auto words = label(text, 16, PALETTE.cream, 600);
    words->set_align(Align::center);
    // A view 540 units wide leaves 540 - 32 - 36 = 472 for the words. Only longer text is wrapped,
    // so a short toast stays narrow.
    const double max_width = view_width(host) - 2 * SPACE_BESIDE - TOAST_PADDING.horizontal();
    if (words->needed_width() > max_width) {
        words->set_wrap(Wrap::words);
        words->set_min_size(max_width, 0);
    }

    auto toast = panel(PLUM_TOAST_STYLE, TOAST_PADDING);
    toast->id = "toast";
    toast->touch_filter = TouchFilter::ignore;
    toast->set_layer(TOAST_LAYER);
    toast->set_alpha(0);
    toast->add(std::move(words));
    // The bottom margin counts as at least 12, so the toast ends 82 units above the edge, or 104
    // with a safe margin of 34.
    toast->pin(0.5, 1, {0, -std::max(12.0, safe_margins(host).bottom) - HEIGHT_ABOVE_BOTTOM});

    Panel& added = host.add(std::move(toast));
    added.timeline().start(show_then_remove(&added, seconds));
    return added;
}

}  // namespace tuft::kit
