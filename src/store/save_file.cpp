#include "store/save_file.h"

namespace tuft {

// Returns the first of "path", "path.2", "path.3" and so on that doesn't exist yet.
static std::string unused_path(const std::string& path) {
    std::string candidate = path;
    for (int n = 2; file_exists(candidate); n++) candidate = path + "." + std::to_string(n);
    return candidate;
}

std::optional<std::string> SaveFile::read() {
    ending_for_copy_.clear();
    known_content_ = read_file(path_);
    return known_content_;
}

// Copies the current file if its content must not be lost. Returns false if the copy fails.
bool SaveFile::set_aside_if_needed() {
    const std::optional<std::string> content = read_file(path_);
    const bool is_foreign = content != known_content_;
    const bool needs_copy = is_foreign || !ending_for_copy_.empty();
    if (!file_exists(path_) || !needs_copy) return true;

    if (is_foreign && foreign_copy_path_.empty()) foreign_copy_path_ = unused_path(path_ + ".other");
    const std::string copy_path = is_foreign ? foreign_copy_path_ : unused_path(path_ + ending_for_copy_);
    // Copy the file, so that there is a save until the new one replaces it. A file that can't be read is moved instead.
    const bool is_kept = content ? write_file(copy_path, *content) : rename_file(path_, copy_path);
    if (!is_kept) return false;
    // The content is kept now. If the new save can't be written, the next attempt must not make another copy.
    known_content_ = content;

    log_line("the previous save file is kept as " + copy_path);
    const std::string copy_name = copy_path.substr(copy_path.rfind('/') + 1);
    if (is_foreign) {
        message_ = "Another program has changed your save file. Its version is kept as " + copy_name;
    } else if (ending_for_copy_ == ".bad") {
        message_ = "Your save couldn't be read completely. The old file is kept as " + copy_name;
    }
    return true;
}

bool SaveFile::write(const std::string& text) {
    if (!set_aside_if_needed()) {
        log_line("can't keep a copy of the old save, so nothing has been saved: " + path_);
        return false;
    }
    ending_for_copy_.clear();
    if (!write_file(path_, text)) return false;
    known_content_ = text;
    return true;
}

}  // namespace tuft
