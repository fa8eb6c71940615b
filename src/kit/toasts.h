// Short words over a page: answers to what the player does at once, news one after the other.
//
//     kit::Toast& toast = page.add<kit::Toast>();
//     kit::ToastQueue toasts([&](std::string_view text) { toast.say(text); });
//     toasts.add("New sticker: Toasty!");
//     toasts.step(dt);
#pragma once
#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::kit {

// Seconds for which a text stays: one can read some 17 letters in each.
inline double reading_time(std::string_view text) { return std::max(2.2, double(text.size()) / 17); }

class Toast : public Panel {
public:
    Toast();
    void show_now(std::string_view text);  // in place of what it says now
    std::string visible_text() const;      // empty while it can't be seen

private:
    void show(double strength);
    Label* words_;
    Timeline::Ticket showing_ = 0;
};

class ToastQueue {
public:
    static constexpr double GAP = 0.1;  // seconds between one and the next

    explicit ToastQueue(std::function<void(std::string_view)> show) : show_(std::move(show)) {}

    // Shows an answer to what the player just did, in place of whatever is there. Waiting news waits until that was read.
    void show_now(std::string_view text) {
        held_ = std::max(held_, reading_time(text) + GAP);
        last_ = text;
        show_(text);
    }
    // Shows it when its turn comes.
    void add(std::string text) { waiting_.push_back(std::move(text)); }
    void add(std::vector<std::string> texts) {
        for (std::string& text : texts) add(std::move(text));
    }
    // Takes away what still waits, for another page to tell.
    std::vector<std::string> take_waiting() {
        const auto waiting = std::exchange(waiting_, {});
        return {waiting.begin(), waiting.end()};
    }
    // Nothing that waits is shown for so many seconds.
    void wait(double seconds) { held_ = seconds; }

    void step(double dt) {
        held_ -= dt;
        if (held_ > 0 || waiting_.empty()) return;
        const std::string next = std::move(waiting_.front());
        waiting_.pop_front();
        show_now(next);
    }

    const std::string& last() const { return last_; }

private:
    std::function<void(std::string_view)> show_;
    std::deque<std::string> waiting_;
    std::string last_;
    double held_ = 0;
};

}  // namespace tuft::kit
