// The game's one kind of dialog, a card over a dimmed page, and the toast.
//
//     kit::open_modal(*this, kit::rows(kit::heading("Paused"), kit::button("Resume", kit::BIG, [this] { kit::close_modal(*this); })), "pause");
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "kit/show_hide_animation.h"
#include "ui/layout.h"
#include "ui/scroll.h"

namespace tuft::kit {

inline constexpr double PRESS_GUARD_SECONDS = 0.5;  // a dialog that comes up by itself takes no press for so long

using Rows = std::vector<std::unique_ptr<Control>>;
template <class... C>
Rows rows(std::unique_ptr<C>... each) {
    Rows list;
    (list.push_back(std::move(each)), ...);
    return list;
}

class Modal : public Control {
public:
    Modal();

    // Shows these rows in place of earlier ones. Taller ones than the view scroll. An open modal is simply refilled.
    // For one that comes up by itself pass PRESS_GUARD_SECONDS: the finger meant what was there before.
    void open(Rows rows, std::string_view kind = {}, double guard_seconds = 0);
    void close();
    // Moves the card up as far as it can go, so that so much of the view below it stays in sight.
    void keep_free_below(double free);
    bool is_open() const { return visible(); }

    std::string kind;                // names the open dialog; empty while closed
    std::function<void()> on_close;  // called once, when it closes next

    Column& column() { return *column_; }  // holds the rows

    // What happens on the dimmed page stays on it.
    bool touch(const Touch&) override { return true; }
    bool wheel(Vec2, double) override { return true; }

protected:
    void arrange() override;

private:
    Centre* place_;
    double free_below_ = 0;
    Panel* card_;
    ScrollArea* scroll_;
    Column* column_;
    ShowHideAnimation animation_;
};

// The host's modal, made when there is none. A host has at most one: its child "overlay".
Modal& get_or_add_modal(Control& host);
Modal& open_modal(Control& host, Rows rows, std::string_view kind = {}, double guard_seconds = 0);
bool close_modal(Control& host);  // false: none was open
bool is_modal_open(const Control& host);

// A message near the bottom of the host, for so many seconds; it takes the place of the last one.
Panel& show_toast(Control& host, std::string_view text, double seconds = 2.2);

}  // namespace tuft::kit
