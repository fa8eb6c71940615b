// The save file on the disk. Each write replaces the whole file or leaves the old one. Content that the game can't read, or
// that another program has written, is never overwritten: it is kept in a copy first.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "platform/files.h"

namespace tuft {

class SaveFile {
public:
    // If the path is a link to a file, the save and all copies are stored where the link leads.
    explicit SaveFile(const std::string& path) : path_(follow_links(path)) {}

    const std::string& path() const { return path_; }
    // Returns the file's content, or nullopt if it is missing or can't be read.
    std::optional<std::string> read();
    // Keeps a copy of the file that was read, as soon as `write` is about to replace it. The copy's name is the path with
    // this ending (".bad"), and with a number if there is such a file already.
    void set_aside_before_writing(std::string_view ending) { ending_for_copy_ = ending; }
    // Replaces the file. If another program has changed it since, that content is copied first. Returns false if the file
    // or the copy can't be written: then the file is unchanged, and the log says why.
    bool write(const std::string& text);
    // Returns a message for the player about copies since the last call. Usually it is empty.
    std::string take_message() { return std::exchange(message_, {}); }

private:
    bool set_aside_if_needed();

    std::string path_;
    std::optional<std::string> known_content_;  // what this game has read or written last
    std::string ending_for_copy_;               // see `set_aside_before_writing`; empty if no copy is needed
    // Path of the copy of what other programs have written, empty before the first one. Later copies replace it.
    std::string foreign_copy_path_;
    std::string message_;
};

}  // namespace tuft
