#include "store/save_file.h"

#include <cstdlib>

#include "base/hash.h"
#include "base/json.h"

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
    return text;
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

bool SaveFile::set_aside() {
    const std::optional<FileMark> now = file_mark(path_);
    const bool touched = now != known_;
    if (now && (touched || !old_.empty())) {
        const auto text = read_file(path_);
        // The save stays where it is until the new one takes its place. What can't be read can still be moved.
        const auto keep_as = [&](const std::string& name) { return text ? write_file(name, *text) : rename_file(path_, name); };
        // Network disks and synced folders give a file new marks at will: its text tells whose it is.
        if (touched && !(text && is_own(*text))) {
            // Half a file never takes the place of a whole one.
            const bool whole = text && parse_json(*text).is_object();
            const bool same_evening = whole && !others_.empty() && std::abs(now->written - others_written_) < PAUSE;
            const std::string name = same_evening ? others_ : free_name(path_ + ".other");
            if (!keep_as(name)) return false;
            others_written_ = now->written;
            if (!same_evening) {
                log_line("somebody else has written the save " + path_ + ": what it held is kept as " + name);
                kept_.others = others_ = name;
            }
        } else if (!old_.empty()) {
            const std::string name = free_name(path_ + old_);
            if (!keep_as(name)) return false;
            kept_.old = name;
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
