#include "kit/modal.h"

#include "base/palette.h"
#include "kit/buttons.h"
#include "kit/page.h"
#include "kit/text.h"
#include "ui/root_view.h"

namespace tuft::kit {

namespace {
constexpr int MODAL_LAYER = 20, TOAST_LAYER = 30;
constexpr double WIDEST = 360;               // card
constexpr double ROOM_ABOVE_AND_BELOW = 84;  // a dialog's rows may be as high as the view less this
constexpr double LEAST_ABOVE = 12;           // of a card that is moved up
constexpr Edges PADDING{20, 22, 20, 22};
constexpr Colour DIMMER = "rgba(74,52,64,.42)";

Modal* modal_of(const Control& host) {
    for (const auto& child : host.children())
        if (auto* modal = dynamic_cast<Modal*>(child.get())) return modal;
    return nullptr;
}
}  // namespace

Modal::Modal()
    : animation_(*this, CARD_GROW_SECONDS, ease::out_back, [this](double there) {
          const double size = lerp(CARD_START_SCALE, 1, there);
          card_->set_render_transform({.scale = {size, size}});
      }) {
    id = "overlay";
    touch_filter = TouchFilter::stop;
    fill_parent();
    set_layer(MODAL_LAYER);
    set_visible(false);
    add<ColourBox>(DIMMER);
    place_ = &add<Centre>();
    card_ = &place_->add(panel(DIALOG_STYLE, PADDING));
    card_->id = "modal";
    scroll_ = &card_->add<ScrollArea>(ScrollArea::Axis::off, ScrollArea::Axis::hidden);
    scroll_->fit_to_content(ROOM_ABOVE_AND_BELOW);
    column_ = &scroll_->add<Column>(12, LayoutAlign::centre);
    column_->id = "box";
}

void Modal::open(Rows rows, std::string_view new_kind, double guard_seconds) {
    column_->clear();
    for (auto& row : rows) {
        row->visit_tree([](Control& c) {
            const BoxStyleSkin* worn = box_style_skin(c);
            if (dynamic_cast<Button*>(&c) && worn && worn->style.in_dialog) kit::apply_style(c, *worn->style.in_dialog);
        });
        if (auto* label = dynamic_cast<Label*>(row.get()); label && label->has_mark("fine")) label->set_colour(INK.with_alpha(0.85f));
        column_->add(std::move(row));
    }
    kind = new_kind;
    scroll_->scroll_to({});
    if (root_view() && !visible()) root_view()->release_touches();
    if (root_view() && guard_seconds > 0) root_view()->ignore_presses(*this, guard_seconds);
    animation_.show();
}

void Modal::keep_free_below(double free) {
    if (free == free_below_) return;
    free_below_ = free;
    relayout();
}

void Modal::close() {
    if (!visible()) return;
    animation_.hide();
    kind.clear();
    if (const auto call = std::exchange(on_close, nullptr)) call();
}

void Modal::arrange() {
    const double view = root_view() ? root_view()->size().x : 540;
    column_->set_min_size(std::min(WIDEST, view - 40) - PADDING.horizontal(), 0);
    Control::arrange();
    if (free_below_ <= 0) return;
    const double around = (size().y - place_->needed_height(size().x)) / 2;  // above the card in the middle, and below it
    place_child(*place_, {0, -std::clamp(free_below_ - around, 0.0, std::max(0.0, around - LEAST_ABOVE)), size().x, size().y});
}

Modal& get_or_add_modal(Control& host) {
    Modal* known = modal_of(host);
    return known ? *known : host.add<Modal>();
}

Modal& open_modal(Control& host, Rows rows, std::string_view kind, double guard_seconds) {
    Modal& made = get_or_add_modal(host);
    made.open(std::move(rows), kind, guard_seconds);
    return made;
}

bool close_modal(Control& host) {
    if (!is_modal_open(host)) return false;
    modal_of(host)->close();
    return true;
}

bool is_modal_open(const Control& host) {
    const Modal* known = modal_of(host);
    return known && known->is_open();
}

// ---- toast ----

Panel& show_toast(Control& host, std::string_view text, double seconds) {
    for (const auto& child : host.children())
        if (child->id == "toast") {
            child->remove();
            break;
        }
    auto made = panel(PLUM_TOAST_STYLE, {18, 10, 18, 10});
    made->id = "toast";
    made->touch_filter = TouchFilter::ignore;
    made->set_layer(TOAST_LAYER);
    made->set_alpha(0);

    auto words = label(text, 16, PALETTE.cream, 600);
    words->set_align(Align::center);
    // A long message breaks rather than running off a narrow view.
    const double room = (host.root_view() ? host.root_view()->size().x : 540) - 2 * 16 - 36;
    if (words->needed_width() > room) {
        words->set_wrap(Wrap::words);
        words->set_min_size(room, 0);
    }
    made->add(std::move(words));
    made->pin(0.5, 1, {0, -std::max(12.0, safe_margins(host).bottom) - 70});

    Panel& shown = host.add(std::move(made));
    shown.timeline().start([](Panel* toast, double hold) -> Task {
        auto fade = [toast](double from, double to, double length) -> Task {
            for (double t = 0; t < length;) {
                t += co_await next_frame();
                toast->set_alpha(lerp(from, to, std::min(1.0, t / length)));
            }
        };
        co_await fade(0, 1, 0.18);
        co_await tuft::seconds(hold);
        co_await fade(1, 0, 0.3);
        toast->remove();
    }(&shown, seconds));
    return shown;
}

}  // namespace tuft::kit
