#include "store/save_file.h"

namespace tuft {

// The first name of its kind that is still free: "….bad", "….bad.2", "….bad.3".
static std::string free_name(const std::string& name) {
    std::string free = name;
    for (int n = 2; file_exists(free); n++) free = name + "." + std::to_string(n);
    return free;
}

std::optional<std::string> SaveFile::read() {
    old_.clear();
    return known_ = read_file(path_);
}

bool SaveFile::set_aside() {
    const auto there = read_file(path_);
    const bool others = there != known_;
    if (!file_exists(path_) || (!others && old_.empty())) return true;

    if (others && other_.empty()) other_ = free_name(path_ + ".other");
    const std::string name = others ? other_ : free_name(path_ + old_);
    // The save stays where it is until the new one takes its place. What can't be read can still be moved.
    if (!(there ? write_file(name, *there) : rename_file(path_, name))) return false;
    known_ = there;  // a full disk may refuse the write that follows: the next try needs no other copy
    log_line("what was in the save's place is kept as " + name);
    const std::string told = name.substr(name.rfind('/') + 1);
    if (others) message_ = "Something else has written your save: that one is kept as " + told;
    else if (old_ == ".bad") message_ = "Your save couldn't be read in full: the old one is kept as " + told;
    return true;
}

bool SaveFile::write(const std::string& text) {
    if (!set_aside()) {
        log_line("can't set the old save aside, so nothing is written: " + path_);
        return false;
    }
    old_.clear();
    if (!write_file(path_, text)) return false;
    known_ = text;
    return true;
}

}  // namespace tuft
