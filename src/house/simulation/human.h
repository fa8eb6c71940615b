// The Fip's human in the house: what the day plan has them do there, and their way from one thing to the next.
//
//     human.set_activity(map, human_now(save, now), true);  // whenever the clock or the Fip calls for something else
//     human.step(dt);                                       // and there they go
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/geometry.h"
#include "house/simulation/map.h"
#include "house/simulation/smooth_position.h"
#include "rules/world/human_day.h"

namespace tuft::house {

// Where they do it.
struct HumanSpot {
    enum class Pose : uint8_t { out, stand, bed, sofa, sofa_lie, armchair, hoover, desk, bath };

    Pose pose = Pose::out;
    const Room* room = nullptr;    // none: out of the house
    const Piece* piece = nullptr;  // in, on or at which
    HouseCell access_cell;         // from where they get there

    bool operator==(const HumanSpot&) const = default;
};
HumanSpot human_spot_for(const HumanState& state, const HouseMap& map);

class HouseHuman {
public:
    // From now on they do this. They walk there, round the Fip where it sits, or are there at once.
    void set_activity(const HouseMap& map, const HumanState& state, bool walks, std::optional<HouseCell> fip = {});
    void step(double dt);

    HumanState state;              // what they do
    HumanSpot spot;
    Vec2 at;                       // in cells
    int level = 0;
    int dir = 1;                   // 1 faces right, −1 left
    std::vector<HouseCell> path;   // what lies ahead, nearest first
    double speed = 0;              // cells a second
    double walk_phase = 0;         // moves their legs

    struct StairTrip {        // on the stairs
        double progress = 0;  // 0 to 1
        int to_level = 0;     // level
        double out_of_sight() const { return progress < 0.5 ? 2 * progress : 2 * (1 - progress); }  // 1 where nobody sees them
    };
    std::optional<StairTrip> stair_trip;

    struct Speech {
        std::string text;
        double secs_left = 0;            // seconds
    };
    std::optional<Speech> speech;

    bool is_moving() const { return stair_trip || !path.empty(); }
    bool is_in_house() const { return is_moving() || spot.pose != HumanSpot::Pose::out; }
    bool is_in_armchair() const { return !is_moving() && spot.pose == HumanSpot::Pose::armchair; }
    bool is_asleep() const { return !is_moving() && !is_getting_in() && state.asleep(); }
    bool is_getting_in() const;     // to bed, onto the sofa or the desk chair, or into the bath
    // What they sit or lie in, if anything; and what they are just getting up from, or into: they are seen upon it.
    const Piece* occupied_piece() const;
    const Piece* climbed_piece() const {
        if (is_getting_in()) return spot.piece;
        return is_moving() && shown_feet_.is_leaping() ? leaving_piece_ : nullptr;
    }
    double opacity() const { return opacity_; }  // 0 to 1: they come in through the front door, or go out
    // At home, awake, and not on the stairs.
    bool is_available() const { return state.awake() && is_in_house() && !stair_trip; }
    Cell cell() const;                                  // the one they are on, or from which they got where they are
    std::optional<HouseCell> standing_cell() const;     // where the Fip walks round them
    Vec2 shown_feet() const { return shown_feet_.at; }  // in units,
    Vec2 actual_feet() const;                           // and where they will be in a moment: who sits down is still seen before the seat

private:
    SmoothPosition shown_feet_;
    const Piece* leaving_piece_ = nullptr;
    double opacity_ = 0;
    double t_ = 0;
};

}  // namespace tuft::house
