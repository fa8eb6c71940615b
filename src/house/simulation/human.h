// The Fip's human in the house: what they do according to their plan for the day, and how they walk from one thing to
// the next.
//
//     human.set_activity(map, human_now(save, now), true);  // when the plan goes on, or the Fip calls
//     human.step(dt);                                       // in each step of the simulation
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/geometry.h"
#include "house/simulation/map.h"
#include "house/simulation/smooth_position.h"
#include "rules/world/human_day.h"

namespace tuft::house {

// The place where the human does something.
struct HumanSpot {
    enum class Pose : uint8_t {
        out,        // not at home
        stand,
        bed,        // sleeps in it
        sofa,       // sits on it
        sofa_lie,
        armchair,
        hoover,     // hoovers to and fro
        desk,       // sits at it
        bath,
    };

    Pose pose = Pose::out;
    const Room* room = nullptr;    // nullptr if they aren't at home
    const Piece* piece = nullptr;  // the piece that they use; nullptr if there is none
    HouseCell access_cell;         // the cell in which they stand, or from which they get into the piece

    bool operator==(const HumanSpot&) const = default;
};
HumanSpot human_spot_for(const HumanState& state, const HouseMap& map);

class HouseHuman {
public:
    // Makes the human do something else. If `walks` is true, they walk there, around the Fip if it is given. Otherwise,
    // and in the first call, they are there at once.
    void set_activity(const HouseMap& map, const HumanState& state, bool walks, std::optional<HouseCell> fip = {});
    void step(double dt);

    HumanState state;              // the current activity; while they walk, the one that they walk to
    HumanSpot spot;                // the place of this activity
    Vec2 at;                       // in cells
    int level = 0;
    int dir = 1;                   // 1 faces right, −1 left
    std::vector<HouseCell> path;   // while they walk: the cells ahead, nearest first
    double speed = 0;              // cells a second
    double walk_phase = 0;         // moves their legs

    // Set while they are on the stairs. They change levels halfway.
    struct StairTrip {
        double progress = 0;       // 0 to 1
        int to_level = 0;
        // Returns how far they are out of sight: 0 at both ends of the stairs, 1 halfway.
        double out_of_sight() const { return progress < 0.5 ? 2 * progress : 2 * (1 - progress); }
    };
    std::optional<StairTrip> stair_trip;

    struct Speech {
        std::string text;
        double secs_left = 0;      // until it disappears
    };
    std::optional<Speech> speech;  // in a bubble above them

    // ---- what they are doing
    bool is_moving() const { return stair_trip || !path.empty(); }  // walks, or is on the stairs
    bool is_in_house() const { return is_moving() || spot.pose != HumanSpot::Pose::out; }
    bool is_in_armchair() const { return !is_moving() && spot.pose == HumanSpot::Pose::armchair; }
    bool is_asleep() const { return !is_moving() && !is_getting_in() && state.asleep(); }
    // Returns whether they are just getting into bed, onto the sofa to lie down, onto the desk chair or into the bath.
    bool is_getting_in() const;
    bool is_available() const { return state.awake() && is_in_house() && !stair_trip; }  // for the Fip's presents

    // ---- where they are; Vec2 results are in units of the house
    Cell cell() const;                               // where they walk or stand; on furniture, the spot's access_cell
    std::optional<HouseCell> standing_cell() const;  // where they block the Fip's way; nullopt if they walk or sit
    Vec2 shown_feet() const { return shown_feet_.at; }  // the place where they are drawn
    Vec2 actual_feet() const;                        // the true place of their feet; shown_feet() follows a bit later
    double opacity() const { return opacity_; }      // 0 to 1; changes when they come in or go out at the front door

    // ---- how they are drawn together with furniture
    const Piece* occupied_piece() const;          // what they sit or lie in; nullptr if there is no such piece
    // Returns the piece that they are just getting into or out of. They are drawn on top of it. nullptr at other times.
    const Piece* climbed_piece() const {
        if (is_getting_in()) return spot.piece;
        return is_moving() && shown_feet_.is_leaping() ? leaving_piece_ : nullptr;
    }

private:
    void start_walk(std::vector<HouseCell> new_path);
    void step_on_stairs(double dt);
    void walk(double dt);

    SmoothPosition shown_feet_;
    const Piece* leaving_piece_ = nullptr;  // the piece that they sat or lay in before the current or last walk
    double opacity_ = 0;
    double t_ = 0;                          // seconds since the beginning; moves them while they hoover
};

}  // namespace tuft::house
