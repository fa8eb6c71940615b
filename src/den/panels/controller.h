// What the den's panels ask of the page they lie on. They read the save by themselves and show what it holds; whatever shall happen in the
// den goes through here:
//
//     const auto feed = [&controller] { controller.care_for(DenController::CareAction::feed); };
//     grid.add(kit::button("Feed", kit::SOFT, feed));
//
// The page knows no button. After each change it says `refresh()`, and every panel shows what is: den/panels/panels.h.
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
        live,  // the Fip goes about its day, and taps reach it and its things
        care,  // the same, with the needs in view
        deco,  // the Fip waits, and touches move things
    };
    enum class CareAction : uint8_t { feed, treat, wand, cuddle };

    // What no save holds.
    struct ViewState {
        Mode mode = Mode::live;
        const DenItem* selected = nullptr;             // the thing that Turn and Put away mean; good until the next change
        int room = 0;                                  // in the middle of the view
        bool can_zoom_in = true, can_zoom_out = true;  // the view can still be zoomed so
        const den::Photo* photo = nullptr;             // that is being made: all but its bar is out of the way
    };
    virtual ViewState view_state() const = 0;

    virtual void set_mode(Mode mode) = 0;
    // Sends the Fip to its bowl, or plays with it. What can't be is told by the page.
    virtual void care_for(CareAction action) = 0;
    // The Fip walks to the door, and the house opens; at once when it is on its way already.
    virtual void leave_for_house() = 0;
    virtual void zoom(double factor) = 0;
    virtual void show_room(int room) = 0;

    // Something happened in a panel: the window box was watered, a wall papered. What the day makes of it is told.
    virtual void on_daily_event(const daily::Event& event) = 0;
    // A panel has changed the save: it gets written, and everything shows it.
    virtual void on_save_changed() = 0;
    // The Fip has taken a friend's look.
    virtual void on_fip_adopted() { on_save_changed(); }
    // A short word over the den, at once.
    virtual void toast(std::string_view text) = 0;

    // ---- decorating; the page tells why something can't be
    virtual bool place_spare(ThingId thing) = 0;                   // a spare one, where there is room in view. Answers whether there was any
    virtual void carry_spare(ThingId thing, Vec2 in_view) = 0;     // a finger drags a spare one over the den
    virtual void drop_spare() = 0;                                 // places the carried thing where the finger was lifted
    virtual void cancel_carrying() = 0;                            // returns the carried thing to the tray
    virtual void turn_selected() = 0;                              // the selected thing
    virtual void put_away_selected() = 0;
    virtual void apply_covering(int room, Covering covering) = 0;  // a wallpaper or a floor that the player has

    // ---- photo mode
    virtual void open_photo() = 0;
    virtual void close_photo() = 0;
    virtual void set_photo(const den::Photo& photo) = 0;  // how it shall look
    virtual void snap_photo() = 0;

protected:
    ~DenController() = default;
};

}  // namespace tuft
