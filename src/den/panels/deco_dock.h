// DecoDock: the dock below the den while the player decorates. It has a tray, which contains either the player's spare
// things or all wallpapers and floors. The buttons below the tray turn the selected thing in the den, put it away, and
// finish decorating.
#pragma once
#include <optional>

#include "den/panels/style.h"
#include "rules/den/coverings.h"
#include "ui/scroll.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class DecoDock : public Column {
public:
    explicit DecoDock(DenPanels& panels);
    void refresh(const Save& save);
    void update(double) override;  // only called while a finger on the tray delays refresh()

    // Shows the wallpapers and floors in the tray, scrolled to the first one of this kind. A tap on a wallpaper or
    // floor puts it into the room in the middle of the view.
    void open_coverings(std::optional<CoveringKind> kind = {});
    // Shakes the tile of a spare thing, to show that there is no place for it in the den.
    void shake_tile(ThingId thing);

private:
    void refresh_tray(const Save& save);
    uint64_t tray_key(const Save& save, int room) const;

    // ---- the tray with things
    void add_things(const Save& save);
    void add_empty_note();

    // ---- the tray with wallpapers and floors, in deco_coverings.cpp
    void add_coverings(const Save& save);
    void add_room_switch(const Save& save);
    void add_covering(const Save& save, Covering covering, const DenRoom& room);
    void close_coverings();
    void switch_room(int room_count);
    // Responds to a tap on a wallpaper or floor: puts it into the room, offers to sell it, or says how to unlock it.
    void tap_covering(Covering covering);
    void open_buy_dialog(const CoveringState& state);

    DenPanels& panels_;
    ScrollArea* scroll_;
    Row* tray_;
    Button *turn_, *put_away_;

    bool shows_coverings_ = false;
    uint64_t shown_key_ = 0;       // tray_key() when the tray was last filled; 0 if the tray has to be filled again

    // Index of the room that gets a new wallpaper or floor. This is usually the room in the middle of the view. But the
    // view can't always be centred on a room at the edge of the den, so the player can also switch rooms with a button.
    int room_ = 0;
    // Index of the room that was in the middle of the view when `room_` was set. As soon as another room is in the
    // middle, `room_` changes to that room.
    int room_in_view_ = 0;
};

}  // namespace tuft::den
