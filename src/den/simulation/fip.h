// The Fip in its den: where it is, what it does, and how it looks while it does so.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "den/simulation/acts/player.h"
#include "den/simulation/map.h"
#include "rules/fip_options.h"
#include "rules/motion.h"

namespace tuft::den {

// Activities for which the Fip needs no thing. `wand`, `cuddle`
// and `tap` involve the player; it does all others by itself.
enum class SelfAct : uint8_t {
    groom, look, nap, wand, cuddle, loaf, stretch, tailchase, sunbeam, stare, blink, sprawl, tap, count
};
static_assert(int(Act::count) - int(Act::self_groom) == int(SelfAct::count),
              "the last activities of Act are those of SelfAct, in the same order");
constexpr Act act_of(SelfAct self) { return Act(int(Act::self_groom) + int(self)); }
// Finds an activity by a name such as "nap". In find_act, the same activity is called "self_nap".
std::optional<SelfAct> find_self_act(std::string_view name);

// The reason why the Fip walks somewhere, and the activity that follows.
struct Errand {
    enum class Purpose : uint8_t { nothing, use_thing, self_act, go_to_house } purpose = Purpose::nothing;
    ThingRef thing = {};                // for use_thing
    ThingId thing_id = {};              // for use_thing; if the thing is no longer of this kind, the errand ends
    SelfAct self_act = SelfAct::groom;  // for self_act
    bool directed = false;              // whether the player asked for it
    bool with_treat = false;            // whether there is a treat in the food bowl
};

// A hop out of a place that furniture shuts in.
struct DenHop {
    Vec2 from;     // in cells
    Cell to;
    double t = 0;  // seconds since the hop began, counted more slowly if it is far

    double progress() const { return hop_progress(t); }
    double clock_speed() const {
        constexpr double NORMAL_DISTANCE = 3;  // cells; a farther hop takes longer
        return NORMAL_DISTANCE / std::max(NORMAL_DISTANCE, distance(from, column_and_row(to)));
    }
};

// The activity that the Fip performs, and where its steps take it.
//
// Offsets are in units, from the Fip's home. That is its seat on the thing, or the usual place of its feet in its cell.
struct ActState {
    ActPlayer player = {};

    Vec2 offset = {};                     // the Fip's current place
    Vec2 step_start = {}, step_end = {};  // the offsets between which the current step moves it
    double hop_height = 0;                // how high it is in the air at the moment, in units
    Vec2 home_offset = {};                // moves the home itself, for instance to the side of a toy
    bool in_front = false;                // whether the Fip is drawn in front of the thing, not inside it

    // The place from which the Fip came to the thing, in world
    // units. Empty if it didn't walk there, or has left the thing.
    std::optional<Vec2> entry_feet = {};
    // The cell in which the current step ends. Only set while the Fip gets off a thing.
    std::optional<Cell> exit_cell = {};

    // When the Fip's ball rolls away, `chase_cell` is set to the cell from which the Fip can go on playing. While it
    // runs there, `chase_start` is the place where the run began, in cells. Both are empty again once it has arrived.
    std::optional<Cell> chase_cell = {};
    std::optional<Vec2> chase_start = {};

    std::optional<double> finger_x = {};  // for SelfAct::tap: where the player touched the Fip, in world units
};

// A quick leap on the screen. It hides that the Fip's place has changed at once, because one activity ended elsewhere
// than the next one begins.
struct Leap {
    static constexpr double LOW_SECONDS = 0.14, HIGH_SECONDS = 0.28;

    Vec2 start_offset;         // from the Fip's new place to where it was shown before, in units
    double seconds = 0;        // how long the leap takes: LOW_SECONDS or HIGH_SECONDS; 0 before the first one
    double t = 0;              // seconds since the leap began
    ThingRef from_thing = {};  // the thing that the Fip leaves, or NO_THING
    bool lands_behind = false;  // whether it leaps over the top of from_thing, into the cell behind

    double progress() const { return t < seconds ? t / seconds : 1; }
    bool is_over() const { return progress() >= 1; }
    bool is_high() const { return seconds > LOW_SECONDS; }
    // Returns whether the Fip is drawn in front of from_thing. In a leap behind it, that is so until the highest point.
    bool is_in_front() const { return progress() < (lands_behind ? 0.5 : 1); }
    double lift() const {
        const double height = lands_behind ? 30 : 9;
        return is_high() && t < seconds ? height * std::sin(PI * progress()) : 0;
    }
};

// The human's arm. It reaches into the den with the wand or to cuddle the Fip, and is pulled back afterwards.
struct HumanReach {
    static constexpr double REACH_SECONDS = 0.2;

    enum Kind : uint8_t { none, wand, hand } kind = none;
    double progress = 0;  // 0: outside the den, 1: at the Fip
    Vec2 fip_feet;        // the place of the Fip's feet, in world units; no longer updated while the arm is pulled back
    int dir = 1;          // the Fip's direction, likewise
};

struct DenFip {
    static constexpr double BOLT_PACE = 1.8;  // above this pace the Fip runs with flat ears and a puffed tail
    static constexpr ThingRef FLOOR = NO_THING;  // for leap_from

    enum class State : uint8_t { resting, walking, hopping, using_thing, doing_self_act } state = State::resting;
    Vec2 at;                            // in cells; between two of them while it walks, hops or chases a ball
    Cell cell;                          // the cell that it entered last
    std::optional<Cell> previous_cell;  // the cell before that
    int dir = 1;                        // 1 faces right, −1 left
    Squash squash;

    std::vector<Cell> path;           // while walking: the cells ahead, nearest first
    double pace = 1;                  // factor of the normal walking speed
    double walk_phase = 0;            // moves the legs, as in FipOptions
    DenHop hop;                       // while hopping
    Errand errand;                    // the reason for the current walk or activity
    std::optional<ActState> acting;   // while it uses a thing or does a SelfAct
    std::optional<SelfAct> next_act;  // begins when the current SelfAct is over
    bool just_used = false;           // whether it has finished using a thing in this step of the simulation

    HumanReach human_reach;
    double happy_left = 0;            // seconds until it stops looking happy
    double puzzled_left = 0;          // seconds until the "?" above it disappears

    Vec2 shown_feet;                  // the point where its feet are drawn, in world units; in the air while it hops
    // Set to the thing that the Fip leaves, or FLOOR, when its place has changed at once. At the end of the
    // simulation's step, this begins a leap on the screen and is emptied.
    std::optional<ThingRef> leap_from;
    Leap leap;

    bool is_resting() const { return state == State::resting; }
    bool is_doing(SelfAct self) const { return state == State::doing_self_act && errand.self_act == self; }
    bool is_between_cells() const { return state == State::walking && at != column_and_row(cell); }
    Cell nearest_cell() const;
    Rect outline() const { return {shown_feet.x - 22, shown_feet.y - 50, 44, 56}; }  // roughly, in world units
    void face_column(double column);  // turns it there, unless it is in that column itself
};

// Everything that the Fip's picture depends on.
struct FipAppearance {
    FipOptions figure;           // for the figure's painter, in world units
    // The thing that the Fip is on, or NO_THING. It is drawn between the thing's back and its front, or after the whole
    // thing if `in_front` is set.
    ThingRef on_thing = {};
    bool in_front = false;
    // If the Fip is on no thing, it is drawn behind all things whose front edge is below this row.
    double depth_row = 0;
    bool has_roof = false;       // whether there is a roof above it, so that it has to keep low
    std::optional<Rect> clip;    // in a box or under a roof: the part of the world outside of which the Fip is hidden
    HumanReach human_reach;
    double puzzled_opacity = 0;  // opacity of the "?" above the Fip, 0 to 1
};

// Makes the Fip lie and look at the player where a roof or the sides of a box would hide its eyes.
void keep_face_visible(FipAppearance& fip);

}  // namespace tuft::den
