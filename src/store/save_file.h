// The save as it lies on the disk: replaced whole or not at all, and never over something that this game hasn't seen.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "platform/files.h"

namespace tuft {

// The names under which something has been set aside; empty where nothing was.
struct KeptSaves {
    std::string old;     // what the file held at the start, and this version can't keep whole
    std::string others;  // evenings that the save doesn't go on from, with a comma between them
};

class SaveFile {
public:
    // Where the path is a link, say into a synced folder, the save and all that is set aside lie where it leads to.
    explicit SaveFile(const std::string& path) : path_(follow_links(path)) {}

    const std::string& path() const { return path_; }
    // What the file holds; nothing where there is none, or where it can't be read.
    std::optional<std::string> read();
    // What somebody else has written since; nothing where it is as this game has left it, or gone.
    struct Found {
        std::string text;
        FileMark mark;
    };
    std::optional<Found> found();
    // From now on that is what this game goes on from.
    void take_over(const Found& found);
    // Sets aside what was played here, before another evening is taken over. False where it can't be written.
    bool keep_own(std::string_view text);
    // Before the file is written for the first time, it is copied beside itself: under the first free name with this ending.
    void keep_old(std::string_view ending) { old_ = ending; }
    // What has been set aside since this was last asked.
    KeptSaves kept() { return std::exchange(kept_, {}); }

    // Replaces the file. Whatever another game, a backup or a late disk has put there is set aside first: each evening under a free name, which
    // keeps the last of it. False where it can't be done: the file is as it was, and the log says why.
    bool write(std::string_view text);

private:
    bool set_aside();
    void tell_other(const std::string& name);
    bool is_own(std::string_view text);

    std::string path_;
    std::optional<FileMark> known_;  // as this game has read or written it last,
    uint64_t text_ = 0;              // the hash of what it held then,
    uint64_t next_ = 0;              // and of what was to take its place: a disk far away may have done that, and not said so
    std::string old_;
    KeptSaves kept_;
    std::string others_;          // the name for what others have written, once there was any,
    int64_t others_written_ = 0;  // and when they wrote it
};

}  // namespace tuft
