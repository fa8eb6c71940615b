// DenController: the interface through which the den's panels send the player's commands to the den's page. The panels
// read the save themselves and show what it contains. To change something in the den, they call the controller:
//
//     const auto feed = [&controller] { controller.care_for(DenController::CareAction::feed); };
//     column.add(kit::button("Feed", kit::SOFT, feed));
//
// After each change the page calls DenPanels::refresh(), and all panels show the new state: see den/panels/panels.h.
#pragma once
#include <cstdint>
#include <string_view>

#include "base/geometry.h"
#include "den/art/photo.h"
#include "rules/daily/day.h"
#include "rules/daily/event.h"
#include "rules/den/coverings.h"
#include "rules/save.h"

namespace tuft {

class DenController {
public:
    enum class Mode : uint8_t {
        live,  // the normal mode: the Fip does what it likes, and the player can tap the Fip and its things
        care,  // like `live`, but the dock below the den shows the Fip's needs
        deco,  // the player decorates the den: things can be dragged, and the Fip doesn't begin anything on its own
    };
    enum class CareAction : uint8_t { feed, treat, wand, cuddle };

    // The state of the page, which isn't in the save.
    struct ViewState {
        Mode mode = Mode::live;
        const DenItem* selected = nullptr;   // the selected thing, or nullptr; valid until the den changes
        int room = 0;                        // index of the room in the middle of the view
        bool can_zoom_in = true, can_zoom_out = true;
        const den::Photo* photo = nullptr;   // the photo that the player arranges, or nullptr outside photo mode
    };
    virtual ViewState view_state() const = 0;

    virtual void set_mode(Mode mode) = 0;
    // Sends the Fip to its food, plays with it or cuddles it. If there is nothing to eat, a toast says why.
    virtual void care_for(CareAction action) = 0;
    // Sends the Fip to the door, and opens the page of the house when the Fip gets there. A second call opens it at
    // once. If there is an unread note on the fridge, a dialog shows the note first.
    virtual void leave_for_house() = 0;
    virtual void zoom(double factor) = 0;    // a factor above 1 zooms in
    virtual void show_room(int room) = 0;    // moves the view to the middle of a room

    // ---- notifications: the panels call these functions after something has happened
    // Call this when the player has done something that the daily rules may reward, such as watering the window box.
    virtual void on_daily_event(const daily::Event& event) = 0;
    // Call this when a panel has changed the save. The page stores the save and refreshes all panels.
    virtual void on_save_changed() = 0;
    // Call this when the player's Fip has taken on the look of a friend's Fip.
    virtual void on_fip_adopted() { on_save_changed(); }

    // Shows a short message over the den, in place of the current one.
    virtual void toast(std::string_view text) = 0;

    // ---- decorating: if something isn't possible, a toast says why
    // Puts a spare thing into the den, as near as possible to the middle of the view. Returns false if there is no
    // suitable place for it.
    virtual bool place_spare(ThingId thing) = 0;
    // Has to be called whenever the player moves a spare thing that they are dragging out of the tray. `in_view` is the
    // position of the finger, in view units. The thing only appears in the den while the finger is over the den.
    virtual void carry_spare(ThingId thing, Vec2 in_view) = 0;
    virtual void drop_spare() = 0;           // puts the dragged thing down, if it fits there
    virtual void cancel_carrying() = 0;      // returns the dragged thing to the tray
    virtual void turn_selected() = 0;
    virtual void put_away_selected() = 0;
    // Changes the wallpaper or the floor of a room. The player has to own it.
    virtual void apply_covering(int room, Covering covering) = 0;

    // ---- photo mode
    virtual void open_photo() = 0;
    virtual void close_photo() = 0;
    virtual void set_photo(const den::Photo& photo) = 0;
    virtual void snap_photo() = 0;           // takes the photo, and saves it as a file

protected:
    ~DenController() = default;
};

}  // namespace tuft
