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
    // Makes the next `write` copy the current file before replacing it. The copy's name is the path with this ending, for
    // example ".bad", and also with a number if such a file already exists.
    void set_aside_before_writing(std::string_view ending) { ending_for_copy_ = ending; }
    // Replaces the file. If another program has changed the file since this object last read or wrote it, copies that
    // content first. Returns false and logs the reason if the file or the copy can't be written. The file is then unchanged.
    bool write(const std::string& text);
    // Returns a message for the player if a copy was made since the last call, otherwise an empty string.
    std::string take_message() { return std::exchange(message_, {}); }

private:
    bool set_aside_if_needed();

    std::string path_;
    std::optional<std::string> known_content_;  // the content that this object last read or wrote
    std::string ending_for_copy_;               // see `set_aside_before_writing`; empty if no copy is needed
    // Path of the copy of another program's content, or empty if there is none yet. Later copies replace this one.
    std::string foreign_copy_path_;
    std::string message_;
};

}  // namespace tuft
