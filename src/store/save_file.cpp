#include "store/save_file.h"

namespace tuft {

// The first name of its kind that is still free: "….bad", "….bad.2", "….bad.3".
static std::string free_name(const std::string& name) {
    std::string free = name;
    for (int n = 2; file_exists(free); n++) free = name + "." + std::to_string(n);
    return free;
}

std::optional<std::string> SaveFile::read() {
    clear_leftovers(path_);
    old_ = Old::replace;
    known_ = file_mark(path_);
    return read_file(path_);
}

bool SaveFile::set_aside() {
    const std::optional<FileMark> now = file_mark(path_);
    if (!now) return true;
    std::string name;
    if (now != known_) {
        if (std::exchange(met_others_, true)) return true;
        log_line("somebody else has written the save " + path_ + ": that one is kept beside it");
        name = free_name(path_ + ".other");
    } else if (old_ != Old::replace) {
        name = free_name(path_ + (old_ == Old::move ? ".bad" : ".newer"));
    } else {
        return true;
    }
    if (old_ == Old::move) return rename_file(path_, name);
    // A copy leaves the save where it is until the new one takes its place.
    const auto text = read_file(path_);
    return text ? write_file(name, *text) : rename_file(path_, name);
}

bool SaveFile::write(std::string_view text) {
    if (!set_aside()) {
        met_others_ = false;
        log_line("can't set the old save aside, so nothing is written: " + path_);
        return false;
    }
    old_ = Old::replace;
    if (!write_file(path_, text)) return false;
    known_ = file_mark(path_);
    return true;
}

}  // namespace tuft
