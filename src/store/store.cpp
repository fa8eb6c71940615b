#include "store/store.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "platform/clock.h"
#include "store/inside/writer.h"

namespace tuft {

static constexpr double TRY_AGAIN = 20;  // seconds after a failed write
static constexpr double ALONE = 60000;   // ms without a touch: the player has left
static constexpr double PATIENCE = 600;  // seconds for which what comes about by itself then may wait
static constexpr size_t EVENINGS = 30;   // that a save tells of

static Store* the_store = nullptr;

std::string own_save() { return data_path("tuftwick.v1.json"); }

Store::Store(const std::string& path) {
    use_path(path);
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
    changed_ = drifted_ = damaged_ = evening_ = follows_ = false;
    touched_ = 0;
    later_.reset();
    const auto text = file.read();
    if (!text && !file_exists(path())) return data_ = new_save(now, seed);

    auto stored = text ? read_save(*text, now, seed) : std::nullopt;
    if (!stored) {
        log_line("can't read the save " + path() + ": starting afresh, the old file will be kept");
        file.keep_old(".bad");
        damaged_ = true;
        return data_ = new_save(now, seed);
    }
    keep_what_gets_lost(*stored, *text);
    return data_ = std::move(*stored);
}

void Store::keep_what_gets_lost(const Save& stored, std::string_view text) {
    damaged_ = stored.cut_short;
    // A newer version's save that this version has written before is in its copy already.
    const bool newer = stored.schema > Save::SCHEMA;
    if (newer && !(file_exists(path() + ".newer") && save_text(stored) == text)) writer_->file().keep_old(".newer");
    else if (damaged_) writer_->file().keep_old(".bad");
}

// By the wall clock, since a laptop may have slept meanwhile. What the player did is on the disk then.
bool Store::left_alone() const { return loaded_ && !changed_ && saved() && std::fabs(wall_ms() - touched_) > ALONE; }

void Store::look(bool ending) {
    looked_ = wall_ms();
    if (!ending && writer_->busy()) return;  // neither a frame nor a touch waits for the disk
    const bool alone = left_alone();
    if (!alone && !(ending && loaded_ && !changed_)) return;
    SaveFile& file = writer_->file();
    const auto found = file.found();
    auto save = found ? read_save(found->text, wall_ms(), data_.house.seed) : std::nullopt;
    if (!save) {
        changed_ = ending && (found || (evening_ && !file_exists(path())));  // it may be just coming, but must not be left so
        return;
    }
    if (const Save& own = later_ ? *later_ : data_; !save->goes_on_from(own)) {
        // What was played here has gone from the file. Of two evenings that know nothing of each other the later one goes on, on all machines.
        changed_ = !alone || own.goes_on_from(*save) || save->evenings.back().until < own.evenings.back().until;
        if (changed_ || !file.keep_own(save_text(own))) return;
    } else if (!alone || save->evenings.empty()) return;  // what nobody has played may be no save at all
    file.take_over(*found);
    keep_what_gets_lost(*save, found->text);
    later_ = std::move(save);
}

void Store::touched() {
    look();
    follows_ = false;
    if (later_) return;
    changed_ |= std::exchange(drifted_, false);
    touched_ = wall_ms();
}

void Store::take_over() {
    log_line("the save was played on elsewhere: this game goes on from there");
    changed_ = drifted_ = evening_ = false;
    touched_ = waited_ = 0;
    follows_ = true;
    data_ = *std::exchange(later_, {});
}

void Store::frame(double dt) {
    since_failure_ = saved() ? 0 : since_failure_ + dt;
    if (since_failure_ >= TRY_AGAIN) since_failure_ = 0, changed_ = true;
    const double since = std::fabs(wall_ms() - looked_);
    const bool woken = since > 2 * ALONE;  // a laptop; what was played elsewhere may still be on its way
    waited_ = drifted_ && !woken && !follows_ ? waited_ + dt : 0;
    if (since > ALONE || waited_ > patience_) look();
    if (waited_ > patience_) changed_ |= std::exchange(drifted_, false);
    if (changed_) write();
}

void Store::write() {
    Save& save = get_save();
    changed_ = drifted_ = false;
    waited_ = 0;
    if (later_) return;
    if (touched_ != 0) {
        // One whose clock is put back goes on as another: it could seem to end before it has.
        if (!std::exchange(evening_, true) || touched_ < save.evenings.back().until) save.evenings.push_back({.from = touched_});
        if (save.evenings.size() > EVENINGS) save.evenings.erase(save.evenings.begin());
        save.evenings.back().until = touched_;
    }
    writer_->write(save_text(save));
}

bool Store::finish() {
    look(true);
    return changed_ || drifted_ || !writer_->finish() ? save() : true;
}

bool Store::save() {
    write();
    return writer_->finish();
}

bool Store::saved() const { return !writer_->failed(); }

KeptSaves Store::kept() {
    KeptSaves kept = writer_->kept();
    if (!damaged_) kept.old.clear();  // a newer version's save, of which nothing is missing
    return kept;
}

void Store::use_path(const std::string& path) {
    writer_ = std::make_unique<Writer>(path);
    loaded_ = changed_ = drifted_ = false;
    later_.reset();
    std::error_code none;
    patience_ = std::filesystem::weakly_canonical(path, none) == own_save() ? 0 : PATIENCE;  // one's own, on this machine's disk, is nobody else's
}

const std::string& Store::path() const { return writer_->path(); }

}  // namespace tuft
