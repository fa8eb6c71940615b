// The Fip's human in the house. They follow the plan for their day (rules/world/human_day.h), and walk to the place of
// each activity.
//
//     human.set_activity(map, human_now(save, now), true);  // when the next activity begins, or the Fip calls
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
        bed,        // lies in the bed
        sofa,       // sits on the sofa
        sofa_lie,
        armchair,
        hoover,     // walks to and fro with the hoover
        desk,       // sits at the desk
        bath,
    };

    Pose pose = Pose::out;
    const Room* room = nullptr;    // nullptr if the human isn't at home
    const Piece* piece = nullptr;  // the piece of furniture that the human uses; nullptr if there is none
    HouseCell access_cell;         // the cell in which the human stands, or from which they get into the piece

    bool operator==(const HumanSpot&) const = default;
};
// Returns the place in this house for the human's activity.
HumanSpot human_spot_for(const HumanState& state, const HouseMap& map);

class HouseHuman {
public:
    // Changes the human's activity, and sends them to the place for it. They are there at once in the first call, if
    // `walks` is false, or if there is no path. Otherwise they walk. Their path leads around the Fip's cell `fip`,
    // unless that would be a long detour.
    void set_activity(const HouseMap& map, const HumanState& state, bool walks, std::optional<HouseCell> fip = {});
    void step(double dt);

    HumanState state;              // the human's activity; they may still be walking to the place for it
    HumanSpot spot;                // the place of the activity in `state`
    Vec2 at;                       // position in cells
    int level = 0;                 // 0: ground floor, −1: basement
    int dir = 1;                   // 1 faces right, −1 left
    std::vector<HouseCell> path;   // the cells that the human still has to walk to, nearest first
    double speed = 0;              // walking speed, in cells a second
    double walk_phase = 0;         // moves the legs, as in WalkStep

    // The human's way up or down the stairs. `level` changes halfway.
    struct StairTrip {
        double progress = 0;       // 0 to 1
        int to_level = 0;          // the floor to which the stairs take the human
        // Returns how much of the human is hidden: from 0 at both ends of the stairs to 1 halfway.
        double hidden_share() const { return progress < 0.5 ? 2 * progress : 2 * (1 - progress); }
    };
    std::optional<StairTrip> stair_trip;  // only set while the human is on the stairs

    struct Speech {
        std::string text;
        double secs_left = 0;      // seconds until the speech bubble disappears
    };
    std::optional<Speech> speech;  // shown in a speech bubble

    // ---- what they are doing
    bool is_moving() const { return stair_trip || !path.empty(); }  // walks, or is on the stairs
    bool is_in_house() const { return is_moving() || spot.pose != HumanSpot::Pose::out; }
    bool is_in_armchair() const { return !is_moving() && spot.pose == HumanSpot::Pose::armchair; }
    bool is_asleep() const { return !is_moving() && !is_getting_in() && state.asleep(); }
    // Returns whether the human is just getting into bed or the bath, onto the desk chair, or onto the sofa to lie
    // down.
    bool is_getting_in() const;
    // Returns whether the human could accept a present from the Fip.
    bool is_available() const { return state.awake() && is_in_house() && !stair_trip; }

    // ---- where they are; Vec2 results are in units of the house
    Cell cell() const;                               // the human's cell; on furniture, the spot's access_cell
    std::optional<HouseCell> standing_cell() const;  // the cell where they stand or hoover; nullopt at other times
    Vec2 shown_feet() const { return shown_feet_.at; }  // the place where the human's feet are drawn
    Vec2 actual_feet() const;                        // the place of their feet; shown_feet() follows with a short delay
    double opacity() const { return opacity_; }      // 0 to 1; below 1 while the human comes home or leaves the house

    // ---- how they are drawn together with furniture
    const Piece* occupied_piece() const;          // the piece that the human sits or lies in; nullptr if there is none
    // Returns the piece that the human is just getting into or out of. They are then drawn on top of it. Returns
    // nullptr at other times.
    const Piece* climbed_piece() const {
        if (is_getting_in()) return spot.piece;
        return is_moving() && shown_feet_.is_leaping() ? leaving_piece_ : nullptr;
    }

private:
    void start_walk(std::vector<HouseCell> new_path);
    void step_on_stairs(double dt);
    void walk(double dt);

    SmoothPosition shown_feet_;
    const Piece* leaving_piece_ = nullptr;  // the piece that the human sat or lay in before the current or last walk
    double opacity_ = 0;
    double t_ = 0;                          // seconds since the visit began; animates hoovering
};

}  // namespace tuft::house
