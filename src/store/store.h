// The save file. There is one Store in the running game; everybody changes its document in place and says so.
//
//     store()->get_save().biscuits += 5;
//     store()->changed();
//
// It is written beside the frames: replaced whole or not at all, and what can't be read, or comes from somebody else, is set aside first.
//
// Machines may share the file, and a game may be left open on each. A save tells of the evenings that were played on it, and so whether it goes on from
// another one. While nobody plays here, and just before somebody does, the file is looked at:
// - The evening that was played last goes on, on all machines. One that it knows nothing of is set aside.
// - A game that is behind goes on from what was played elsewhere, and then keeps quiet until it is touched.
// - What comes about by itself, as a Fip that gets hungry, is written later: it must not cross an evening that is on its way here.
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
    // what comes about while nobody plays waits for the next touch, for ten minutes at most; after take_over() for a touch or the end.
    void changed();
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
    // if the game had been started now: no page may be open then, for it may know parts of the old document. After that it is behind only once it is
    // touched: its page doesn't change all evening while somebody plays elsewhere.
    bool behind() const { return elsewhere_ && !follows_; }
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
    bool loaded_ = false;
    bool damaged_ = false;           // what the file held when it was read
    bool changed_ = false;           // to be written at the end of the frame
    std::optional<double> waiting_;  // seconds for which something waits to be written that has come about by itself
    double since_failure_ = 0;

    bool shared_ = false;            // other machines may write the file, too
    double looked_ = 0;              // when it was last compared with what this game knows,
    double touched_ = 0;             // and when the player last did something here; 0: not yet
    bool evening_begun_ = false;     // the last one that the document tells of is the one that is played here
    std::optional<Save> elsewhere_;  // as it was played on there
    bool follows_ = false;           // this game has taken that over, and nobody has touched it since
};

// The running game's store; null where there is none.
Store* store();

}  // namespace tuft
