#include "store/store.h"

#include "platform/clock.h"

namespace tuft {

static constexpr double RETRY_SECONDS = 20;  // time between a failed write and the next attempt

static Store* running_store = nullptr;

Store* store() { return running_store; }

std::string default_save_path() { return data_path("tuftwick.v1.json"); }

Store::Store(const std::string& path) : file_(path) {
    running_store = this;
    operations.add("get_save", [this] { return parse_json(save_text(get_save())); });
    operations.add("save", [this] { return save(); });
    operations.add("saved", [this] { return last_write_worked(); });
    operations.add("reload", [this] { return parse_json(save_text(reload())); });
}

Store::~Store() {
    write_pending();
    if (running_store == this) running_store = nullptr;
}

// ---- Loading

Save& Store::get_save() { return is_loaded_ ? save_ : reload(); }

Save& Store::reload() {
    finish_writing();
    is_loaded_ = true;
    has_changed_ = false;
    const double now = wall_clock_ms();
    const uint32_t seed = system_random_bits();
    const std::optional<std::string> text = file_.read();
    const bool is_first_start = !text && !file_exists(path());
    if (is_first_start) {
        save_ = new_save(now, seed);
        return save_;
    }

    std::optional<Save> loaded = text ? read_save(*text, now, seed) : std::nullopt;
    if (!loaded) {
        log_line("can't read the save " + path() + ", so a new game begins; the old file will be kept");
        file_.set_aside_before_writing(".bad");
        save_ = new_save(now, seed);
        return save_;
    }

    const bool is_from_newer_game = loaded->schema > Save::SCHEMA;
    // The save of a newer version of the game has to be copied only once. If the file has exactly the text that this
    // version would write, this version has already replaced the newer version's text, after copying it.
    const auto has_copy = [&] { return file_exists(path() + ".newer") && save_text(*loaded) == *text; };
    if (is_from_newer_game && !has_copy()) file_.set_aside_before_writing(".newer");
    else if (loaded->has_lost_rooms) file_.set_aside_before_writing(".bad");
    save_ = std::move(*loaded);
    return save_;
}

// ---- Writing

void Store::start_writing() {
    // `write` must be a variable, so that std::async copies it. If it were a temporary, std::async would move the text
    // out of it when it tries to start a thread. If no thread can be started, the function runs later, in
    // finish_writing, and its text would then be empty.
    const auto write = [this, text = save_text(get_save())] { return file_.write(text); };
    has_changed_ = false;
    running_write_ = std::async(write);
}

void Store::finish_writing() {
    if (running_write_.valid()) last_write_worked_ = running_write_.get();
}

void Store::end_frame(double dt) {
    constexpr std::chrono::seconds WITHOUT_WAITING(0);
    const bool is_writing =
        running_write_.valid() && running_write_.wait_for(WITHOUT_WAITING) == std::future_status::timeout;
    if (is_writing) return;
    finish_writing();

    seconds_since_failure_ = last_write_worked_ ? 0 : seconds_since_failure_ + dt;
    if (seconds_since_failure_ >= RETRY_SECONDS) {
        seconds_since_failure_ = 0;
        has_changed_ = true;
    }
    if (has_changed_) start_writing();
}

bool Store::write_pending() {
    finish_writing();
    if (has_changed_ || !last_write_worked_) start_writing();
    finish_writing();
    return last_write_worked_;
}

bool Store::save() {
    mark_changed();
    return write_pending();
}

std::string Store::take_message() {
    const bool is_writing = running_write_.valid();  // the background thread may be changing the message
    return is_writing ? "" : file_.take_message();
}

}  // namespace tuft
