// The save file on the disk. Each write either replaces the whole file or leaves it unchanged. If the file has content
// that the game can't read, or that another program has written, that content is copied to another file first.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "platform/files.h"

namespace tuft {

class SaveFile {
public:
    // If the path is a symbolic link to a file, the save and all copies are stored in the folder of that file.
    explicit SaveFile(const std::string& path) : path_(follow_links(path)) {}

    const std::string& path() const { return path_; }
    // Returns the file's content, or nullopt if it is missing or can't be read.
    std::optional<std::string> read();
    // Makes the next `write` copy the current file before replacing it. The name of the copy is the path followed by
    // `ending`, for example ".bad". If such a file already exists, a number is added.
    void set_aside_before_writing(std::string_view ending) { ending_for_copy_ = ending; }
    // Replaces the file. If another program has changed the file since this object last read or wrote it, copies that
    // content first. Returns false and logs the reason if the file or the copy can't be written. The file is then
    // unchanged.
    bool write(const std::string& text);
    // Returns a message for the player about a copy that `write` has made since the last call, or an empty string if
    // there is no message.
    std::string take_message() { return std::exchange(message_, {}); }

private:
    bool set_aside_if_needed();

    std::string path_;
    std::optional<std::string> known_content_;  // the file's content when this object last read or wrote it
    std::string ending_for_copy_;               // ending for a copy that the next `write` makes; empty for no copy
    // Path of the copy of content that another program has written, or empty if there is no such copy yet. Later copies
    // replace the first one.
    std::string foreign_copy_path_;
    std::string message_;                       // for `take_message`
};

}  // namespace tuft
