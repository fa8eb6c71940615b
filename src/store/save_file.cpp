#include "store/save_file.h"

namespace tuft {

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
    return read_file(path_);
}

// The save stays where it is until the new one takes its place. What can't be read can still be moved.
bool SaveFile::copy_to(const std::string& name) {
    const auto text = read_file(path_);
    return text ? write_file(name, *text) : rename_file(path_, name);
}

bool SaveFile::set_aside() {
    const std::optional<FileMark> now = file_mark(path_);
    if (now && now != known_) {
        if (others_.empty()) {
            others_ = free_name(path_ + ".other");
            log_line("somebody else has written the save " + path_ + ": what it held is kept as " + others_);
        }
        if (!copy_to(others_)) return false;
    } else if (now && !old_.empty()) {
        const std::string name = free_name(path_ + old_);
        if (!copy_to(name)) return false;
        kept_ = name;
    }
    old_.clear();
    return true;
}

bool SaveFile::write(std::string_view text) {
    std::optional<FileMark> mark;
    const bool written = write_file(path_, text, [&](const std::string& next) {
        mark = file_mark(next);  // it keeps it in its new place, where others may write as soon as it stands there
        if (set_aside()) return true;
        log_line("can't set the old save aside, so nothing is written: " + path_);
        return false;
    });
    if (written) known_ = mark;
    return written;
}

}  // namespace tuft
