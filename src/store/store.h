// The save file. There is one Store in the running game; everybody changes its document in place and then has it written.
//
//     store.get_save().biscuits += 5;
//     store.save();
//
// No save is ever lost: a file is replaced whole or not at all, and one that can't be read is set aside before anything is written.
#pragma once
#include <string>

#include "base/operations.h"
#include "rules/save.h"

namespace tuft {

class Store {
public:
    Store();                             // the player's own save
    explicit Store(std::string path);
    ~Store();
    Store(const Store&) = delete;

    // The live document; read from the file on the first call. Always the same object, also after use_path and reload.
    Save& get_save();

    // Writes the document. False where that failed: the file is as it was, the log says why, and the next call tries again.
    bool save();
    // Whether the last write worked, for whoever shows it to the player; true before the first.
    bool saved() const { return saved_; }

    // update([&](Save& s) { s.muted = true; });
    template <class Change>
    Save& update(Change&& change) {
        change(get_save());
        save();
        return data_;
    }

    // Goes on with another file, read with the next get_save. What wasn't written of the old document is dropped.
    void use_path(std::string path);
    const std::string& path() const { return path_; }
    Save& reload();

    Operations operations;  // for an outside driver: get_save, save, saved, reload

private:
    bool set_aside();

    std::string path_;
    Save data_;
    bool loaded_ = false;
    bool saved_ = true;
    enum class Before { nothing, move, copy } before_ = Before::nothing;  // what must happen to the old file before the first write
};

// The running game's store; null where there is none.
Store* store();

}  // namespace tuft
