// The save file. There is one Store in the running game; everybody changes its document in place and says so.
//
//     store()->get_save().biscuits += 5;
//     store()->changed();
//
// It is written beside the frames: replaced whole or not at all, and what can't be read, or comes from somebody else, is set aside first.
#pragma once
#include <memory>
#include <string>

#include "base/operations.h"
#include "rules/save.h"
#include "store/save_file.h"

namespace tuft {

class Writer;

// Where the player's own save lies.
std::string own_save();

class Store {
public:
    explicit Store(const std::string& path);
    ~Store();  // what has changed is written
    Store(const Store&) = delete;

    // The live document; read from the file on the first call. Always the same object, also after use_path and reload.
    Save& get_save();

    // The document isn't what was written any more. It goes to the disk at the end of the frame, at no cost to it. On a save that machines may share,
    // what comes about while nobody plays waits for the next touch, for ten minutes at most: an evening may come from elsewhere meanwhile. After
    // take_over() it waits for a touch or the end: of two games that are left open, the one that was played last goes on undisturbed.
    void changed() { (left_alone() ? drifted_ : changed_) = true; }
    // The player does something here.
    void touched();
    // Nobody has for a minute, and what was done is on the disk.
    bool left_alone() const;
    // At the end of each frame: hands on what has changed. Once in a while it tries again what failed.
    void frame(double dt);
    // Writes what has changed, or failed before, and waits for it: before the game is put aside, or ends. False where it isn't on the disk.
    bool finish();

    // Writes the document now and waits for it. False where that failed: the file is as it was, the log says why, and it is tried again.
    bool save();
    // Whether the last write worked, for whoever shows it to the player; true before the first.
    bool saved() const;

    // update([&](Save& s) { s.muted = true; });
    template <class Change>
    Save& update(Change&& change) {
        change(get_save());
        save();
        return data_;
    }

    // Nobody has touched this game for a while, and it was played elsewhere. Nothing is written any more until take_over(), which goes on from there as
    // if the game had been started now: no page may be open then, for it may know parts of the old document. What the other game didn't know of what
    // was played here is set aside. Once it has gone on so, it waits for a touch: its page doesn't change all evening while somebody plays elsewhere.
    bool behind() const { return later_ && !follows_; }
    void take_over();

    // The names under which a save that couldn't be read, or not all of it, and what somebody else has written were set aside; told once, for the player.
    KeptSaves kept();

    // Goes on with another file, read with the next get_save. What wasn't written of the old document is dropped.
    void use_path(const std::string& path);
    const std::string& path() const;
    Save& reload();

    Operations operations;  // for an outside driver: get_save, save, saved, reload

private:
    void look(bool ending = false);
    void write();
    void keep_what_gets_lost(const Save& stored, std::string_view text);

    std::unique_ptr<Writer> writer_;
    Save data_;
    std::optional<Save> later_;  // as it was played elsewhere
    bool loaded_ = false, changed_ = false;
    bool drifted_ = false;       // changed, but only by itself,
    double waited_ = 0;          // for so many seconds
    bool damaged_ = false;       // what the file held when it was read
    double patience_ = 0;        // at most,
    bool follows_ = false;       // unless this goes on from elsewhere, and nobody has touched it since
    double touched_ = 0, looked_ = 0;  // when the player last did something here, and when the file was last compared
    bool evening_ = false;       // the document tells of the one that is played here
    double since_failure_ = 0;
};

// The running game's store; null where there is none.
Store* store();

}  // namespace tuft
