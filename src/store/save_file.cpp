#include "store/save_file.h"

#include <cstdlib>

#include "base/hash.h"
#include "rules/save.h"

namespace tuft {

static constexpr int64_t PAUSE = 600'000'000'000;  // nanoseconds in which nobody writes: then another evening begins

// The first name of its kind that is still free: "….bad", "….bad.2", "….bad.3".
static std::string free_name(const std::string& name) {
    std::string free = name;
    for (int n = 2; file_exists(free); n++) free = name + "." + std::to_string(n);
    return free;
}

std::optional<std::string> SaveFile::read() {
    clear_leftovers(path_ + ".");
    old_.clear();
    known_ = file_mark(path_);
    auto text = read_file(path_);
    text_ = next_ = text ? hash_of(*text) : 0;
    if (!known_) return text;
    // What is newer than the save was set aside as the last game ended: nobody has been told yet.
    const std::string folder = path_.substr(0, path_.rfind('/') + 1), others = path_ + ".other";
    for (const std::string& name : list_folder(folder)) {
        const std::string at = folder + name;
        const bool evening = at.starts_with(others) && at.find_first_not_of(".0123456789", others.size()) == at.npos;  // not the lock of who has played on one
        if (evening && file_mark(at).value_or(FileMark{}).written >= known_->written) tell_other(at);
    }
    return text;
}

void SaveFile::tell_other(const std::string& name) {
    log_line("the save " + path_ + " was played elsewhere, too: that evening is kept as " + name);
    kept_.others += (kept_.others.empty() ? "" : ", ") + name.substr(name.rfind('/') + 1);
}

bool SaveFile::is_own(std::string_view text) {
    const uint64_t there = hash_of(text);
    if (there == next_) text_ = there;
    return there == text_;
}

std::optional<SaveFile::Found> SaveFile::found() {
    const std::optional<FileMark> now = file_mark(path_);
    if (!now || now == known_) return {};
    auto text = read_file(path_);
    if (!text || is_own(*text)) return {};
    return Found{std::move(*text), *now};
}

void SaveFile::take_over(const Found& found) {
    old_.clear();
    known_ = found.mark;
    text_ = next_ = hash_of(found.text);
}

bool SaveFile::keep_own(std::string_view text) {
    const std::string name = free_name(path_ + ".other");
    if (!write_file(name, text)) return false;
    tell_other(name);
    return true;
}

// Whether nothing is lost when one text takes the other one's place. Half a file never takes that of a whole one.
static bool holds_all(std::string_view text, std::string_view other) {
    const auto save = read_save(text, 0, 0), before = read_save(other, 0, 0);
    return save && (!before || save->goes_on_from(*before));
}

bool SaveFile::set_aside() {
    const std::optional<FileMark> now = file_mark(path_);
    const bool touched = now != known_;
    if (now && (touched || !old_.empty())) {
        const auto text = read_file(path_);
        // The save stays where it is until the new one takes its place. What can't be read can still be moved.
        const auto keep_as = [&](const std::string& name) { return text ? write_file(name, *text) : rename_file(path_, name); };
        // Network disks and synced folders give a file new marks at will: its text tells whose it is.
        if (touched && !(text && is_own(*text))) {
            const bool same_evening = text && !others_.empty() && std::abs(now->written - others_written_) < PAUSE &&
                                      holds_all(*text, read_file(others_).value_or(""));
            const std::string name = same_evening ? others_ : free_name(path_ + ".other");
            if (!keep_as(name)) return false;
            others_written_ = now->written;
            if (!same_evening) tell_other(others_ = name);
        } else if (!old_.empty()) {
            const std::string name = free_name(path_ + old_);
            if (!keep_as(name)) return false;
            kept_.old = name.substr(name.rfind('/') + 1);
        }
    }
    old_.clear();
    return true;
}

bool SaveFile::write(std::string_view text) {
    std::optional<FileMark> mark;
    const bool written = write_file(path_, text, [&](const std::string& next) {
        mark = file_mark(next);  // it keeps it in its new place, where others may write as soon as it stands there
        if (!set_aside()) {
            log_line("can't set the old save aside, so nothing is written: " + path_);
            return false;
        }
        next_ = hash_of(text);
        return true;
    });
    if (written) known_ = mark, text_ = next_;
    return written;
}

}  // namespace tuft
