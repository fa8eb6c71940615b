#include "store/store.h"

#include "platform/clock.h"
#include "store/inside/writer.h"

namespace tuft {

static constexpr double TRY_AGAIN = 20;  // seconds after a failed write

static Store* the_store = nullptr;

std::string own_save() { return data_path("tuftwick.v1.json"); }

Store::Store(const std::string& path) : writer_(std::make_unique<Writer>(path)) {
    the_store = this;
    operations.add("get_save", [this] { return parse_json(save_text(get_save())); });
    operations.add("save", [this] { return save(); });
    operations.add("saved", [this] { return saved(); });
    operations.add("reload", [this] { return parse_json(save_text(reload())); });
}
Store::~Store() {
    finish();
    if (the_store == this) the_store = nullptr;
}

Store* store() { return the_store; }

Save& Store::get_save() { return loaded_ ? data_ : reload(); }

Save& Store::reload() {
    const double now = wall_ms();
    const uint32_t seed = chance_bits();
    SaveFile& file = writer_->file();
    loaded_ = true;
    changed_ = damaged_ = false;
    const auto text = file.read();
    if (!text && !file_exists(path())) return data_ = new_save(now, seed);

    auto stored = text ? read_save(*text, now, seed) : std::nullopt;
    if (!stored) {
        log_line("can't read the save " + path() + ": starting afresh, the old file will be kept");
        file.keep_old(".bad");
        damaged_ = true;
        return data_ = new_save(now, seed);
    }
    damaged_ = stored->cut_short;
    // A newer version's save that this version has written before is in its copy already.
    const bool newer = stored->schema > Save::SCHEMA;
    if (newer && !(file_exists(path() + ".newer") && save_text(*stored) == *text)) file.keep_old(".newer");
    else if (damaged_) file.keep_old(".bad");
    return data_ = std::move(*stored);
}

void Store::frame(double dt) {
    since_failure_ = saved() ? 0 : since_failure_ + dt;
    if (since_failure_ >= TRY_AGAIN) since_failure_ = 0, changed_ = true;
    if (std::exchange(changed_, false)) writer_->write(save_text(get_save()));
}

bool Store::finish() { return changed_ || !writer_->finish() ? save() : true; }

bool Store::save() {
    changed_ = false;
    writer_->write(save_text(get_save()));
    return writer_->finish();
}

bool Store::saved() const { return !writer_->failed(); }

KeptSaves Store::kept() {
    KeptSaves kept = writer_->kept();
    if (!damaged_) kept.old.clear();  // a newer version's save, of which nothing is missing
    for (std::string* path : {&kept.old, &kept.others}) path->erase(0, path->rfind('/') + 1);
    return kept;
}

void Store::use_path(const std::string& path) {
    writer_ = std::make_unique<Writer>(path);
    loaded_ = changed_ = false;
}

const std::string& Store::path() const { return writer_->path(); }

}  // namespace tuft
