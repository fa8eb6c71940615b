// Modal is the game's dialog: a card above a dimmed page. The host of a dialog is the control over which it appears,
// usually a page. A host has a single Modal, which gets new contents for each dialog. This file also has show_toast,
// for short messages.
//
//     auto resume = kit::button("Resume", kit::BIG, [this] { kit::close_modal(*this); });
//     kit::open_modal(*this, kit::rows(kit::heading("Paused"), std::move(resume)), "pause");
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

// How long a dialog ignores presses if it opens without the player's request. The player may just then have wanted to
// press something on the page.
inline constexpr double PRESS_GUARD_SECONDS = 0.5;

// The contents of a dialog, from top to bottom.
using Rows = std::vector<std::unique_ptr<Control>>;
template <class... C>
Rows rows(std::unique_ptr<C>... controls) {
    Rows list;
    (list.push_back(std::move(controls)), ...);
    return list;
}

class Modal : public Control {
public:
    Modal();

    // Shows a dialog with these rows. If another dialog is open, its rows are replaced. If the rows are higher than the
    // view, the player can scroll them. Presses are ignored for `guard_seconds`. Pass PRESS_GUARD_SECONDS if the dialog
    // opens without the player's request.
    void open(Rows rows, std::string_view kind = {}, double guard_seconds = 0);
    void close();
    // Moves the card up so that at least this height below it stays free, or as far as the view allows.
    void keep_free_below(double height);
    bool is_open() const { return visible(); }

    std::string kind;                // name of the open dialog, such as "pause"; empty while no dialog is open
    std::function<void()> on_close;  // called once, when the dialog closes

    Column& column() { return *column_; }  // contains the rows

    // Touches and wheel turns on the dimmed page have no effect.
    bool touch(const Touch&) override { return true; }
    bool wheel(Vec2, double) override { return true; }

protected:
    void arrange() override;

private:
    Centre* centre_;
    Panel* card_;
    ScrollArea* scroll_;
    Column* column_;
    double free_below_ = 0;  // the height that was last passed to keep_free_below()
    ShowHideAnimation animation_;
};

// Returns the host's Modal. If the host has none yet, adds a closed Modal to it.
Modal& get_or_add_modal(Control& host);
Modal& open_modal(Control& host, Rows rows, std::string_view kind = {}, double guard_seconds = 0);
bool close_modal(Control& host);  // returns false if no dialog was open
bool is_modal_open(const Control& host);

// Shows a message near the bottom of the host for some seconds. It replaces the message that the host showed before.
Panel& show_toast(Control& host, std::string_view text, double seconds = 2.2);

}  // namespace tuft::kit
