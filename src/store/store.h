// Loads the save, and writes it when it has changed. The running game has one Store. Its save is changed like this:
//
//     store()->get_save().biscuits += 5;
//     store()->mark_changed();
//
// The file is written in the background, so that no frame has to wait for the disk.
#pragma once
#include <future>
#include <string>

#include "base/operations.h"
#include "rules/save.h"
#include "store/save_file.h"

namespace tuft {

// Returns the path of the player's save file.
std::string default_save_path();

class Store {
public:
    explicit Store(const std::string& path);
    ~Store();  // writes the last changes
    Store(const Store&) = delete;

    // Returns the save, and loads it first if necessary. The reference stays valid as long as the Store exists, even
    // after `reload`.
    Save& get_save();

    // Makes the next call of `end_frame` write the save.
    void mark_changed() { has_changed_ = true; }
    // Changes the save and marks it as changed: update([&](Save& save) { save.muted = true; });
    template <class Change>
    Save& update(Change&& change) {
        change(get_save());
        mark_changed();
        return save_;
    }

    // Starts to write the save if it has changed, unless the last write is still running. Call this at the end of each
    // frame. If a write has failed, tries again after 20 seconds.
    void end_frame(double dt);
    // Writes changes that aren't on the disk yet, and waits until they are written. Call this before the game is
    // suspended or closed. Returns false if writing failed.
    bool write_pending();
    // Writes the save even if nothing has changed, and waits until it is written. Returns false and logs the reason if
    // writing failed. The old file is then unchanged, and `end_frame` tries again later.
    bool save();
    // Returns whether the last write succeeded. Also returns true if nothing has been written yet.
    bool last_write_worked() const { return last_write_worked_; }

    // Returns a message for the player about an old save that was copied since the last call, or an empty string if
    // there is no message.
    std::string take_message();

    const std::string& path() const { return file_.path(); }
    // Loads the save from the file again. Changes that haven't been written are lost.
    Save& reload();

    Operations operations;  // for programs that drive the game: get_save, save, saved, reload

private:
    void start_writing();
    void finish_writing();

    SaveFile file_;                // while `running_write_` is valid, only the background thread may use this
    std::future<bool> running_write_;
    Save save_;
    bool is_loaded_ = false, has_changed_ = false, last_write_worked_ = true;
    double seconds_since_failure_ = 0;
};

// Returns the running game's store, or null if there is none.
Store* store();

}  // namespace tuft
