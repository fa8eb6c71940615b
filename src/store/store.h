// The save file. There is one Store in the running game; everybody changes its document in place and says so.
//
//     store()->get_save().biscuits += 5;
//     store()->mark_changed();
//
// It is written beside the frames: replaced whole or not at all, and what can't be read, or comes from somebody else, is set aside first.
#pragma once
#include <future>
#include <string>

#include "base/operations.h"
#include "rules/save.h"
#include "store/save_file.h"

namespace tuft {

// Where the player's own save lies.
std::string default_save_path();

class Store {
public:
    explicit Store(const std::string& path);
    ~Store();  // what has changed is written
    Store(const Store&) = delete;

    // The live document; read from the file on the first call. Always the same object, also after reload.
    Save& get_save();

    // The document isn't what was written any more. It goes to the disk at the end of the frame, at no cost to it.
    void mark_changed() { changed_ = true; }
    // At the end of each frame: hands on what has changed, once the last write is done. Once in a while it tries again what failed.
    void end_frame(double dt);
    // Writes what has changed, or failed before, and waits for it: before the game is put aside, or ends. False where it isn't on the disk.
    bool write_pending();

    // Writes the document now and waits for it. False where that failed: the file is as it was, the log says why, and it is tried again.
    bool save();
    // Whether the last write worked, for whoever shows it to the player; true before the first.
    bool last_write_worked() const { return last_write_worked_; }

    // Changes the document and says so: update([&](Save& s) { s.muted = true; });
    template <class Change>
    Save& update(Change&& change) {
        change(get_save());
        mark_changed();
        return data_;
    }

    // A sentence for the player about a save that was set aside, told once; mostly empty.
    std::string take_message();

    const std::string& path() const { return file_.path(); }
    Save& reload();

    Operations operations;  // for an outside driver: get_save, save, saved, reload

private:
    void write();
    void wait();

    SaveFile file_;  // belongs to the write while one runs
    std::future<bool> writing_;
    Save data_;
    bool loaded_ = false, changed_ = false, last_write_worked_ = true;
    double since_failure_ = 0;
};

// The running game's store; null where there is none.
Store* store();

}  // namespace tuft
