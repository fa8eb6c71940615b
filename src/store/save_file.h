// The save as it lies on the disk: replaced whole or not at all, and never over something that this game has neither read nor written.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "platform/files.h"

namespace tuft {

class SaveFile {
public:
    // Where the path is a link to a file, the save and all that is set aside lie where it leads to.
    explicit SaveFile(const std::string& path) : path_(follow_links(path)) {}

    const std::string& path() const { return path_; }
    // What the file holds; nothing where there is none, or where it can't be read.
    std::optional<std::string> read();
    // What was read is set aside before the file is written for the first time: under the first free name with this ending.
    void set_aside_before_writing(std::string_view ending) { old_ = ending; }
    // Replaces the file. What somebody else has put there is set aside first. False where it can't be done: the file is as it was, and the log says why.
    bool write(const std::string& text);
    // A sentence for the player about what has been set aside since this was last asked.
    std::string take_message() { return std::exchange(message_, {}); }

private:
    bool set_aside();

    std::string path_;
    std::optional<std::string> known_;  // what this game has read or written last
    std::string old_;
    std::string other_;  // the name for what others have written, once there was any: it holds the last of it
    std::string message_;
};

}  // namespace tuft
