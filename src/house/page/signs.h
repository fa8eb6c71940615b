// The round signs over the places where games begin. They show which games are open now.
//
// Signs have the same size on the screen at every zoom. A sign that would hide another sign, a room's name or the
// resting human's face is moved aside, but stays in its room.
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

    // Draws the signs on the visible floor, except that of the game `hidden`, which may be nullptr. The context has to
    // be in units of the house.
    void draw(Ctx& c, const Hotspot* hidden);

    const Hotspot* sign_at(Vec2 finger);         // the sign nearest to a point of the view; nullptr if none is near
    Vec2 position_of(const Hotspot& spot);       // the middle of the sign, in units of the house
    const GameAvailability& availability_of(const Hotspot& spot);  // whether the game is open now, and in which mode

    // A sign on the visible floor, for programs that drive the game. All positions are in units of the house.
    struct VisibleSign {
        const Hotspot* spot;
        Vec2 at;          // the sign's middle
        Vec2 home;        // the best place for the sign's middle; differs from `at` if the sign was moved aside
        bool is_moved;    // whether a line connects `at` and `home`, because they are far apart
        Rect box;         // the sign without its name
        Rect name_plate;  // empty if no name is shown
    };
    std::vector<VisibleSign> visible_signs();

private:
    struct Sign {
        const Hotspot* spot;
        std::string_view name;
        Vec2 home = {}, at = {};  // as in VisibleSign
        Rect name_plate = {};     // in view units, relative to the sign's middle; empty if no name is shown
        double name_width = 0;    // width of the plate, in view units; 0 until it has been measured
        GameAvailability availability = {};
    };
    // Returns how many units of the house a view unit is long.
    double view_unit() const { return 1 / camera_.scale(); }
    bool is_shown(const Sign& sign) const;
    Rect sign_box(const Sign& sign) const;  // in units of the house, without the name
    void draw_sign(Ctx& c, const Sign& sign) const;
    double opacity_of(const Sign& sign) const;

    // ---- what signs and names must not hide, in units of the house
    Rect resting_human_face() const;      // empty if the human is on the other floor, walks, or uses no furniture
    Rect napping_fip() const;             // empty if the Fip is awake
    std::vector<Rect> room_names() const;

    // ---- updates; these functions return at once if nothing has changed that their results depend on
    void place_signs();
    void place_names(Ctx& c, const Hotspot* hidden);
    void update_availability();

    // ---- parts of place_signs()
    Vec2 home_of(const Hotspot& spot) const;
    void keep_in_room(Sign& sign) const;
    bool push_apart(Sign& a, Sign& b, bool may_go_sideways) const;
    bool move_away_from(Sign& sign, const std::vector<Rect>& areas) const;

    // ---- parts of place_names()
    std::vector<Rect> areas_that_names_avoid() const;
    Rect best_name_plate(const Sign& sign, const std::vector<Rect>& areas) const;

    const HouseWorld& world_;
    const Camera& camera_;
    std::vector<Sign> signs_;  // one for each hotspot of the plan
    // Hashes of everything that update_availability(), place_signs() and place_names() depended on when they last did
    // their work.
    uint64_t availability_key_ = 0, places_key_ = 0, names_key_ = 0;
};

}  // namespace tuft::house
