#include "store/store.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "platform/clock.h"
#include "store/inside/writer.h"

namespace tuft {

static constexpr double TRY_AGAIN = 20;  // seconds after a failed write
static constexpr double ALONE = 60000;   // ms without a touch: the player has left
static constexpr double PATIENCE = 600;  // seconds for which what comes about by itself may wait on a save that is shared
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
    changed_ = damaged_ = evening_begun_ = follows_ = false;
    touched_ = 0;
    waiting_.reset();
    elsewhere_.reset();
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

void Store::changed() {
    if (!left_alone()) changed_ = true;
    else if (!waiting_) waiting_ = 0;
}

// Whether somebody else has written the file, and what to do about it. `ending`: what was played here must be in it now.
void Store::look(bool ending) {
    looked_ = wall_ms();
    if (ending ? !loaded_ || changed_ : !left_alone() || writer_->busy()) return;  // neither a frame nor a touch waits for the disk
    SaveFile& file = writer_->file();
    const auto found = file.found();
    auto other = found ? read_save(found->text, wall_ms(), data_.house.seed) : std::nullopt;
    if (!other) {
        changed_ = ending && (found || (evening_begun_ && !file_exists(path())));  // before the end one may be just coming
        return;
    }
    // Of two evenings that know nothing of each other the later one goes on. What nobody has played may be no save at all.
    const Save& own = elsewhere_ ? *elsewhere_ : data_;
    const bool holds_ours = other->goes_on_from(own);
    const bool later = holds_ours ? !other->evenings.empty() : !own.goes_on_from(*other) && other->evenings.back().until >= own.evenings.back().until;
    if (!later || !left_alone()) {
        changed_ = !holds_ours;
        return;
    }
    if (!holds_ours && !file.keep_own(save_text(own))) return;
    file.take_over(*found);
    keep_what_gets_lost(*other, found->text);
    elsewhere_ = std::move(other);
}

void Store::touched() {
    look();
    follows_ = false;
    if (elsewhere_) return;
    if (waiting_) changed_ = true;
    touched_ = wall_ms();
}

void Store::take_over() {
    log_line("the save was played on elsewhere: this game goes on from there");
    changed_ = evening_begun_ = false;
    touched_ = 0;
    waiting_.reset();
    follows_ = true;
    data_ = *std::exchange(elsewhere_, {});
}

void Store::frame(double dt) {
    since_failure_ = saved() ? 0 : since_failure_ + dt;
    if (since_failure_ >= TRY_AGAIN) since_failure_ = 0, changed_ = true;
    const double since_look = std::fabs(wall_ms() - looked_);
    const bool woken = since_look > 2 * ALONE;  // a laptop; what was played elsewhere may still be on its way
    if (waiting_) *waiting_ = woken || follows_ ? 0 : *waiting_ + dt;
    const bool long_enough = waiting_ && *waiting_ > (shared_ ? PATIENCE : 0);
    if (since_look > ALONE || long_enough) look();
    if (changed_ || long_enough) write();
}

void Store::write() {
    Save& save = get_save();
    changed_ = false;
    waiting_.reset();
    if (elsewhere_) return;
    if (touched_ != 0) {
        std::vector<Evening>& evenings = save.evenings;
        // One whose clock is put back goes on as another: it could seem to end before it has.
        if (!std::exchange(evening_begun_, true) || touched_ < evenings.back().until) evenings.push_back({.from = touched_});
        if (evenings.size() > EVENINGS) evenings.erase(evenings.begin());
        evenings.back().until = touched_;
    }
    writer_->write(save_text(save));
}

bool Store::finish() {
    look(true);
    return changed_ || waiting_ || !writer_->finish() ? save() : true;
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
    loaded_ = changed_ = false;
    waiting_.reset();
    elsewhere_.reset();
    std::error_code none;
    shared_ = std::filesystem::weakly_canonical(writer_->path(), none) != own_save();  // one's own, on this machine's disk, is nobody else's
}

const std::string& Store::path() const { return writer_->path(); }

}  // namespace tuft
