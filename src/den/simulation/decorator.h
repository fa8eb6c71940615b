// Decorating: the player chooses a thing, drags it, turns it, puts it away, or takes a spare one out.
//
//     decorator.grab(thing, finger);   // or carry(id, finger): a spare one
//     decorator.move(finger);          // `carried` tells where the thing would stand; the den itself doesn't change yet
//     decorator.drop();
//
// Whatever changes the den goes through try_change. What can't be leaves it as it was, and the player learns why.
#pragma once
#include <optional>
#include <string_view>

#include "den/simulation/map.h"
#include "rules/den/coverings.h"

namespace tuft::den {

class DenWorld;

struct Placement {
    int room = 0;
    DenItem item;
};

struct Change {
    ThingRef thing;               // that stands in the den; nothing: a spare one comes out
    std::optional<Placement> to;  // where it shall stand; nothing: it is put away
};

class Decorator {
public:
    explicit Decorator(DenWorld& world) : world_(world) {}

    void begin();  // the Fip ends whatever it does, and waits
    void end();
    bool on() const { return on_; }

    // Does it, or says what is in the way and changes nothing.
    PlacementVerdict try_change(const Change& change);

    void tap(Vec2 at);                       // selects what lies there, or nothing
    void select(ThingRef thing);

    // ---- the player's wishes; each answers whether it was done, and tells why not
    // A spare one, where there is room nearest to this point of the world: it neither stands in the Fip's way nor hides anything.
    bool place(ThingId id, Vec2 near);
    bool turn();                                             // the selected thing, by one step
    bool put_away();
    bool apply_covering(int room, Covering covering);  // papers a wall or lays a floor

    // ---- a finger drags a thing; points are the finger's, in world units
    ThingRef grabbable_at(Vec2 at) const;  // what it takes there: what stands in front, or the selected thing where that is hidden
    void grab(ThingRef thing, Vec2 at);
    void carry(ThingId spare, Vec2 at);
    void move(Vec2 at);
    bool drop();                           // it stands there from now on, or where it stood before
    void cancel_drag();                    // it was never meant

    // ---- what is seen of it
    ThingRef selected;
    struct Carried {
        ThingRef thing;   // the one that stands in the den until it is dropped; nothing for a spare one
        Placement place;  // where it would stand,
        bool fits = false;
        Vec2 at;          // and where the finger holds it: its upper left corner, in cells of the whole den
        Cell grip;        // the cell of it under the finger; above it, row −1 and less, for a tall thing that is held by its top
        DenItem was;      // as it stood
        Vec2 from;        // and where, seen from the finger; it is lifted off there
        double t = 0;     // seconds since then

        Vec2 seen() const { return at + from * (1 - smoothstep(std::min(1.0, t / 0.12))); }
    };
    std::optional<Carried> carried;
    struct Refused {
        static constexpr double SECONDS = 0.7;
        Placement place;
        double t = 0;
    };
    std::optional<Refused> refused;          // for a moment

    void step(double dt);
    void rebuild();                            // the den has changed

private:
    const DenRoom& room(int r) const;
    PlacementVerdict verdict(const Change& change) const;
    bool attempt(const Change& change, std::string_view sound, std::string_view why_not = {});
    bool refuse(std::string_view why, const std::optional<Placement>& at = {});

    DenWorld& world_;
    bool on_ = false;
};

}  // namespace tuft::den
