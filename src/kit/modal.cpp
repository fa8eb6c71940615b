#include "kit/modal.h"

#include "base/palette.h"
#include "kit/buttons.h"
#include "kit/page.h"
#include "kit/text.h"
#include "ui/stage.h"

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
    : entrance_(*this, CARD_GROWS, ease::out_back, [this](double there) {
          const double size = lerp(CARD_FROM, 1, there);
          card_->set_pose({.scale = {size, size}});
      }) {
    id = "overlay";
    pointer = Pointer::take;
    fill_parent();
    set_layer(MODAL_LAYER);
    set_visible(false);
    add<ColourBox>(DIMMER);
    place_ = &add<Centre>();
    card_ = &place_->add(panel(DIALOG_FACE, PADDING));
    card_->id = "modal";
    scroll_ = &card_->add<ScrollArea>(ScrollArea::Axis::off, ScrollArea::Axis::hidden);
    scroll_->hug_content(ROOM_ABOVE_AND_BELOW);
    box_ = &scroll_->add<Column>(12, Fit::centre);
    box_->id = "box";
}

void Modal::open(Rows rows, std::string_view new_kind, double rest) {
    box_->clear();
    for (auto& row : rows) {
        row->each([](Control& c) {
            const UiSkin* face = get_skin(c);
            if (dynamic_cast<Button*>(&c) && face && face->face.in_dialog) kit::skin(c, *face->face.in_dialog);
        });
        if (auto* label = dynamic_cast<Label*>(row.get()); label && label->marked("fine")) label->set_colour(INK.with_alpha(0.85f));
        box_->add(std::move(row));
    }
    kind = new_kind;
    scroll_->scroll_to({});
    if (stage() && !visible()) stage()->release_touches();
    if (stage() && rest > 0) stage()->shield(*this, rest);
    entrance_.come();
}

void Modal::leave_below(double free) {
    if (free == free_below_) return;
    free_below_ = free;
    relayout();
}

void Modal::close() {
    if (!visible()) return;
    entrance_.go();
    kind.clear();
    if (const auto call = std::exchange(on_close, nullptr)) call();
}

void Modal::arrange() {
    const double view = stage() ? stage()->size().x : 540;
    box_->set_min_size(std::min(WIDEST, view - 40) - PADDING.across(), 0);
    Control::arrange();
    if (free_below_ <= 0) return;
    const double around = (size().y - place_->needed_height(size().x)) / 2;  // above the card in the middle, and below it
    place_child(*place_, {0, -std::clamp(free_below_ - around, 0.0, std::max(0.0, around - LEAST_ABOVE)), size().x, size().y});
}

Modal& modal(Control& host) {
    Modal* known = modal_of(host);
    return known ? *known : host.add<Modal>();
}

Modal& open_modal(Control& host, Rows rows, std::string_view kind, double rest) {
    Modal& made = modal(host);
    made.open(std::move(rows), kind, rest);
    return made;
}

bool close_modal(Control& host) {
    if (!modal_open(host)) return false;
    modal_of(host)->close();
    return true;
}

bool modal_open(const Control& host) {
    const Modal* known = modal_of(host);
    return known && known->is_open();
}

// ---- toast ----

Panel& toast(Control& host, std::string_view text, double seconds) {
    for (const auto& child : host.children())
        if (child->id == "toast") {
            child->remove();
            break;
        }
    auto made = panel(TOAST_FACE, {18, 10, 18, 10});
    made->id = "toast";
    made->pointer = Pointer::ignore;
    made->set_layer(TOAST_LAYER);
    made->set_alpha(0);

    auto words = label(text, 16, STYLE_D.cream, 600);
    words->set_align(Align::center);
    // A long message breaks rather than running off a narrow view.
    const double room = (host.stage() ? host.stage()->size().x : 540) - 2 * 16 - 36;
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
