// The save as it lies on the disk: replaced whole or not at all, and never over something that this game hasn't seen.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "platform/files.h"

namespace tuft {

class SaveFile {
public:
    explicit SaveFile(std::string path) : path_(std::move(path)) {}

    const std::string& path() const { return path_; }
    // What the file holds; nothing where there is none, or where it can't be read.
    std::optional<std::string> read();
    // What is to become of the file before it is written for the first time.
    enum class Old : uint8_t { replace, move, copy };
    void keep_old(Old how) { old_ = how; }

    // Replaces the file. Where another game, a backup or a late disk has put something there, that is set aside first, once in this game's life.
    // False where it can't be done: the file is as it was, and the log says why.
    bool write(std::string_view text);

private:
    bool set_aside();

    std::string path_;
    std::optional<FileMark> known_;  // as this game has read or written it last
    Old old_ = Old::replace;
    bool met_others_ = false;
};

}  // namespace tuft
