// Decorating the den: the player selects things, drags them, turns them, puts them away, or adds spare ones. Spare
// things are those that the player owns, but that aren't in the den.
//
//     decorator.grab(thing, finger);   // or carry_spare(id, finger)
//     decorator.move_carried(finger);  // `carried` says where the thing would stand; the den doesn't change yet
//     decorator.drop_carried();
//
// If a change isn't possible, the den stays the same, and a toast says why.
#pragma once
#include <optional>
#include <string_view>

#include "den/simulation/map.h"
#include "rules/den/coverings.h"

namespace tuft::den {

class DenWorld;

// A thing and the room in which it stands, or would stand.
struct Placement {
    int room = 0;
    DenItem item;
};

// A change to the things in the den: one of them is moved or put away, or a spare thing is added.
struct Change {
    ThingRef thing = NO_THING;         // a thing in the den, or NO_THING to add one that the player hasn't placed yet
    std::optional<Placement> to = {};  // the thing's new place, or nullopt to put it away
};

class Decorator {
public:
    explicit Decorator(DenWorld& world) : world_(world) {}

    void begin();  // begins decorating, and stops the Fip
    void end();
    bool is_on() const { return is_on_; }

    // ---- selecting
    void select_at(Vec2 at);      // selects the thing at this point, in world units; if there is none, selects nothing
    void select(ThingRef thing);  // with NO_THING, selects nothing

    // ---- commands of the player; they return whether the den has changed
    // Puts a spare thing into the den, as near as possible to a point in world units. Only chooses places where the
    // thing neither blocks the Fip's way nor hides other things.
    bool place_spare(ThingId id, Vec2 near);
    bool turn_selected();
    bool put_away_selected();
    bool apply_covering(int room, Covering covering);  // changes the wallpaper or the floor

    // ---- dragging; all points are the finger's, in world units
    // Returns the thing that a finger at this point would drag. This is the frontmost thing, with one exception: if the
    // selected thing is hidden behind others, it can be dragged at any point of its outline.
    ThingRef grabbable_at(Vec2 at) const;
    void grab(ThingRef thing, Vec2 at);
    void carry_spare(ThingId spare, Vec2 at);
    void move_carried(Vec2 at);
    bool drop_carried();  // returns false if the thing can't stand there; it then stays where it was
    void cancel_drag();

    // ---- what the page draws
    ThingRef selected;

    struct Carried {
        // The carried thing in the den, which stays unchanged until the drop. NO_THING if the player drags a new thing
        // into the den, from the things that they own but haven't placed.
        ThingRef thing;
        DenItem original;       // the thing as it was before it was dragged
        Placement place;        // the place where the thing would stand if it was dropped now
        bool fits = false;      // whether the thing can stand at `place`
        // The cell of the thing that the finger touches, counted from the thing's upper left cell. The row is below 0
        // if the finger touches the top of a tall thing.
        Cell grip = {};
        Vec2 corner = {};       // the place of the thing's upper left corner, in cells of the whole den
        // From the first value of `corner` to the thing's old place, in cells. When the drag begins, the thing is still
        // drawn at its old place, and then glides to the finger.
        Vec2 lift_offset = {};
        double t = 0;           // seconds since the drag began

        // Returns where the thing's upper left corner is drawn, in cells of the whole den.
        Vec2 shown_corner() const {
            constexpr double GLIDE_SECONDS = 0.12;
            return corner + lift_offset * (1 - smoothstep(std::min(1.0, t / GLIDE_SECONDS)));
        }
    };
    std::optional<Carried> carried;

    // A place where the player tried to put a thing, but where it can't stand. The place is marked for a moment.
    struct Refused {
        static constexpr double SECONDS = 0.7;
        Placement place;
        double t = 0;        // seconds since the player tried to put the thing there
    };
    std::optional<Refused> refused;

    // ---- called by DenWorld
    void step(double dt);
    void on_den_changed();

private:
    // How the game responds when the player tries to change the den.
    struct Feedback {
        std::string_view sound;              // name of the sound to play if the den has changed
        std::string_view refusal_text = {};  // toast to show if the change isn't possible; empty for the usual text
    };
    const DenRoom& room(int r) const;
    PlacementVerdict check(const Change& change) const;
    bool try_change(const Change& change, const Feedback& feedback);
    ThingRef apply(const Change& change);
    std::optional<Placement> find_place(ThingId id, Vec2 near) const;
    void refuse(std::string_view text, const std::optional<Placement>& place = {});

    DenWorld& world_;
    bool is_on_ = false;
};

}  // namespace tuft::den
