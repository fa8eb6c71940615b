// The signs of the games over the plan. They keep their size at every zoom, make room for one another, and tell what is open now.
#pragma once
#include <string>
#include <vector>

#include "canvas/ctx.h"
#include "house/simulation/world.h"
#include "rules/world/gates.h"
#include "ui/camera.h"

namespace tuft::house {

class Signs {
public:
    Signs(const HouseWorld& world, const Camera& camera);

    Vec2 position_of(const Hotspot& spot);  // its middle, in the house's units
    const Hotspot* sign_at(Vec2 finger);    // a point of the view
    const GateState& gate_state(const Hotspot& spot);  // as it is now
    // Those that can be seen, in the house's units, for an outside driver.
    struct VisibleSign {
        const Hotspot* spot;
        Vec2 at, home;         // where it stands, and where it belongs
        bool is_moved;         // farther from there than a little
        Rect box, name_plate;  // its face with what belongs to it, and its name; empty where that isn't shown
    };
    std::vector<VisibleSign> visible_signs();
    // In the house's units. The sign of `without` isn't shown: its card is open.
    void draw(Ctx& c, const Hotspot* without);

private:
    struct Sign {
        const Hotspot* spot;
        std::string_view name;
        Vec2 home = {}, at = {};          // where it belongs, and where there was room
        Rect plate = {};                  // of its name, around its middle in screen units; empty where there is none
        double wide = 0;                  // the name's
        GateState gate = {};
    };
    bool shown(const Sign& sign) const { return sign.spot->level == world_.level && world_.map.is_open(*world_.map.plan.room(sign.spot->room)); }
    Vec2 home_of(const Hotspot& spot) const;
    void keep_in_room(Sign& sign) const;
    bool clear(Sign& sign, const std::vector<Rect>& parts) const;
    Rect resting_face() const;
    Rect napper() const;
    std::vector<Rect> room_names() const;
    void place();
    void place_plates(Ctx& c, const Hotspot* without);
    void ask_gates();
    double strength(const Sign& sign) const;

    const HouseWorld& world_;
    const Camera& camera_;
    std::vector<Sign> signs_;             // by hotspot
    uint64_t change_key_ = 0, placed_ = 0, named_ = 0;  // for which all this is right
};

}  // namespace tuft::house
