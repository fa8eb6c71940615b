// Toasts are short messages that appear over the den and the house. Each of these pages has one Toast, which shows the
// messages, and a ToastQueue, which decides when a message is shown. For messages on any other page, see show_toast in
// kit/modal.h.
//
//     kit::Toast& toast = page.add<kit::Toast>();
//     kit::ToastQueue toasts([&](std::string_view text) { toast.show_now(text); });
//     toasts.add("New sticker: Toasty!");
//     toasts.step(dt);  // in every frame
#pragma once
#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::kit {

// Returns how many seconds a message stays visible: a second for every 17 letters, but at least 2.2.
inline double reading_time(std::string_view text) { return std::max(2.2, double(text.size()) / 17); }

class Toast : public Panel {
public:
    Toast();
    void show_now(std::string_view text);  // replaces the current message
    std::string visible_text() const;      // empty while the toast is hidden

private:
    void set_text(std::string_view text);
    void set_opacity(double opacity);
    Task show_for(double seconds);

    Label* label_;
    Timeline::Ticket animation_ = 0;
};

class ToastQueue {
public:
    static constexpr double GAP = 0.1;  // seconds between two messages

    explicit ToastQueue(std::function<void(std::string_view)> show) : show_(std::move(show)) {}

    // Shows a message at once, because it responds to something that the player just did. The messages in the queue
    // wait until the player has had time to read it.
    void show_now(std::string_view text) {
        seconds_until_next_ = std::max(seconds_until_next_, reading_time(text) + GAP);
        last_ = text;
        show_(text);
    }
    // Add messages to the end of the queue.
    void add(std::string text) { queue_.push_back(std::move(text)); }
    void add(std::vector<std::string> texts) {
        for (std::string& text : texts) add(std::move(text));
    }
    // Empties the queue and returns the messages that were in it, so that another page can show them.
    std::vector<std::string> take_waiting() {
        const auto waiting = std::exchange(queue_, {});
        return {waiting.begin(), waiting.end()};
    }
    // Makes the queue wait this many seconds before it shows its next message.
    void wait(double seconds) { seconds_until_next_ = seconds; }

    // Advances the queue by dt seconds. Shows its next message if the last one has been visible long enough.
    void step(double dt) {
        seconds_until_next_ -= dt;
        if (seconds_until_next_ > 0 || queue_.empty()) return;
        const std::string next = std::move(queue_.front());
        queue_.pop_front();
        show_now(next);
    }

    // Returns the message that was shown last.
    const std::string& last() const { return last_; }

private:
    std::function<void(std::string_view)> show_;
    std::deque<std::string> queue_;
    std::string last_;
    double seconds_until_next_ = 0;
};

}  // namespace tuft::kit
