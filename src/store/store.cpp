#include "store/store.h"

#include "platform/clock.h"

namespace tuft {

static constexpr double TRY_AGAIN = 20;  // seconds after a failed write

static Store* the_store = nullptr;

std::string default_save_path() { return data_path("tuftwick.v1.json"); }

Store::Store(const std::string& path) : file_(path) {
    the_store = this;
    operations.add("get_save", [this] { return parse_json(save_text(get_save())); });
    operations.add("save", [this] { return save(); });
    operations.add("saved", [this] { return last_write_worked(); });
    operations.add("reload", [this] { return parse_json(save_text(reload())); });
}
Store::~Store() {
    write_pending();
    if (the_store == this) the_store = nullptr;
}

Store* store() { return the_store; }

// ---- reading

Save& Store::get_save() { return loaded_ ? data_ : reload(); }

Save& Store::reload() {
    wait();
    loaded_ = true;
    changed_ = false;
    const double now = wall_ms();
    const uint32_t seed = system_random_bits();
    const auto text = file_.read();
    if (!text && !file_exists(path())) return data_ = new_save(now, seed);

    auto stored = text ? read_save(*text, now, seed) : std::nullopt;
    if (!stored) {
        log_line("can't read the save " + path() + ": starting afresh, the old file will be kept");
        file_.set_aside_before_writing(".bad");
        return data_ = new_save(now, seed);
    }
    // A newer version's save that this version has written before is in its copy already.
    const bool newer = stored->schema > Save::SCHEMA;
    if (newer && !(file_exists(path() + ".newer") && save_text(*stored) == *text)) file_.set_aside_before_writing(".newer");
    else if (stored->cut_short) file_.set_aside_before_writing(".bad");
    return data_ = std::move(*stored);
}

// ---- writing

void Store::write() {
    // It has a name, so that it is copied: where no thread can be had it runs in wait(), and a temporary's text would be gone by then.
    const auto write = [this, text = save_text(get_save())] { return file_.write(text); };
    changed_ = false;
    writing_ = std::async(write);
}

void Store::wait() {
    if (writing_.valid()) last_write_worked_ = writing_.get();
}

void Store::end_frame(double dt) {
    if (writing_.valid() && writing_.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) return;
    wait();
    since_failure_ = last_write_worked_ ? 0 : since_failure_ + dt;
    if (since_failure_ >= TRY_AGAIN) since_failure_ = 0, changed_ = true;
    if (changed_) write();
}

bool Store::write_pending() {
    wait();
    if (changed_ || !last_write_worked_) write();
    wait();
    return last_write_worked_;
}

bool Store::save() {
    mark_changed();
    return write_pending();
}

std::string Store::take_message() { return writing_.valid() ? "" : file_.take_message(); }

}  // namespace tuft
