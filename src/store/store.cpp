#include "store/store.h"

#include <nlohmann/json.hpp>

#include "platform/clock.h"
#include "platform/files.h"

namespace tuft {

static Store* the_store = nullptr;

// The first name of its kind that is still free: "….bad", "….bad.2", "….bad.3".
static std::string free_name(const std::string& name) {
    std::string free = name;
    for (int n = 2; file_exists(free); n++) free = name + "." + std::to_string(n);
    return free;
}

Store::Store() : Store(data_path("tuftwick.v1.json")) {}
Store::Store(std::string path) : path_(std::move(path)) {
    the_store = this;
    operations.add("get_save", [this] { return parse_json(save_text(get_save())); });
    operations.add("save", [this] { return save(); });
    operations.add("saved", [this] { return saved(); });
    operations.add("reload", [this] { return parse_json(save_text(reload())); });
}
Store::~Store() {
    if (the_store == this) the_store = nullptr;
}

Store* store() { return the_store; }

Save& Store::get_save() { return loaded_ ? data_ : reload(); }

Save& Store::reload() {
    const double now = wall_ms();
    const uint32_t seed = chance_bits();
    loaded_ = true;
    before_ = Before::nothing;
    if (!file_exists(path_)) return data_ = new_save(now, seed);

    const auto text = read_file(path_);
    auto stored = text ? read_save(*text, now, seed) : std::nullopt;
    if (!stored) {
        log_line("can't read the save " + path_ + ": starting afresh, the old file will be kept");
        before_ = Before::move;
        return data_ = new_save(now, seed);
    }
    // A newer version's save that this version has written before is in its copy already.
    const bool newer = stored->schema > Save::SCHEMA;
    if (newer && !(file_exists(path_ + ".newer") && save_text(*stored) == *text)) before_ = Before::copy;
    return data_ = std::move(*stored);
}

bool Store::set_aside() {
    if (before_ == Before::nothing || !file_exists(path_)) return true;
    bool done = false;
    if (before_ == Before::move) {
        done = rename_file(path_, free_name(path_ + ".bad"));
    } else if (const auto text = read_file(path_)) {
        done = write_file(free_name(path_ + ".newer"), *text);
    }
    if (!done) log_line("can't set the old save aside, so nothing is written: " + path_);
    return done;
}

bool Store::save() {
    const std::string text = save_text(get_save());
    saved_ = set_aside();
    if (!saved_) return false;
    before_ = Before::nothing;
    return saved_ = write_file(path_, text);
}

void Store::use_path(std::string path) {
    path_ = std::move(path);
    loaded_ = false;
}

}  // namespace tuft
