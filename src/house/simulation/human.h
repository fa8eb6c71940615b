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
    HouseCell from;                // from where they get there

    bool operator==(const HumanSpot&) const = default;
};
HumanSpot spot_for(const HumanState& state, const HouseMap& map);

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

    struct Trip {                   // on the stairs
        double t = 0;               // 0 to 1
        int to = 0;                 // level
        double away() const { return t < 0.5 ? 2 * t : 2 * (1 - t); }  // 1 where nobody sees them
    };
    std::optional<Trip> stairs;

    struct Words {
        std::string text;
        double left = 0;            // seconds
    };
    std::optional<Words> says;

    bool moving() const { return stairs || !path.empty(); }
    bool in_house() const { return moving() || spot.pose != HumanSpot::Pose::out; }
    bool sits() const { return !moving() && spot.pose == HumanSpot::Pose::armchair; }
    bool asleep() const { return !moving() && !is_getting_in() && state.asleep(); }
    bool is_getting_in() const;     // to bed, onto the sofa or the desk chair, or into the bath
    // What they sit or lie in, if anything; and what they are just getting up from, or into: they are seen upon it.
    const Piece* in_piece() const;
    const Piece* on_piece() const {
        if (is_getting_in()) return spot.piece;
        return moving() && shown_feet_.leaps() ? leaving_piece_ : nullptr;
    }
    double opacity() const { return opacity_; }  // 0 to 1: they come in through the front door, or go out
    // At home, awake, and not on the stairs.
    bool is_available() const { return state.awake() && in_house() && !stairs; }
    Cell cell() const;                            // the one they are on, or from which they got where they are
    std::optional<HouseCell> stands() const;      // where the Fip walks round them
    Vec2 feet() const { return shown_feet_.at; }  // in units,
    Vec2 destination() const;                     // and where they will be in a moment: who sits down is still seen before the seat

private:
    SmoothPosition shown_feet_;
    const Piece* leaving_piece_ = nullptr;
    double opacity_ = 0;
    double t_ = 0;
};

}  // namespace tuft::house
