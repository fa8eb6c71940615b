// The state of the Fip in its den: its place, its activity and its appearance.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "den/simulation/acts/playback.h"
#include "den/simulation/map.h"
#include "rules/fip_options.h"
#include "rules/motion.h"

namespace tuft::den {

// Activities that need neither furniture nor a toy. In `wand` and `cuddle`, the Fip's human plays with the Fip or
// strokes it. `tap` is the Fip's response when the player taps it.
enum class SelfAct : uint8_t {
    groom, look, nap, wand, cuddle, loaf, stretch, tailchase, sunbeam, stare, blink, sprawl, tap, count
};
static_assert(int(Act::count) - int(Act::self_groom) == int(SelfAct::count),
              "Act must end with the entries of SelfAct, in the same order");
constexpr Act act_of(SelfAct act) { return Act(int(Act::self_groom) + int(act)); }
// Returns the activity with this name, such as "nap", or nullopt if there is none. For find_act(), the name of the same
// activity is "self_nap".
std::optional<SelfAct> find_self_act(std::string_view name);

// The purpose of the Fip's current walk or activity.
struct Errand {
    enum class Purpose : uint8_t { nothing, use_thing, self_act, go_to_house } purpose = Purpose::nothing;
    ThingRef thing = {};                // for use_thing
    ThingId thing_id = {};              // for use_thing; if the thing is no longer of this kind, the errand ends
    SelfAct self_act = SelfAct::groom;  // for self_act
    bool directed = false;              // whether the player asked for the errand
    bool with_treat = false;            // whether the Fip gets a treat with its food
};

// A hop out of a place that is enclosed by furniture.
struct DenHop {
    Vec2 from;     // in cells
    Cell to;
    double t = 0;  // seconds since the hop began, multiplied by clock_speed()

    double progress() const { return hop_progress(t); }
    // Returns how much `t` grows in each second. This is less than 1 for a long hop, so that it takes more time.
    double clock_speed() const {
        constexpr double NORMAL_DISTANCE = 3;  // longest distance for which the speed is 1, in cells
        return NORMAL_DISTANCE / std::max(NORMAL_DISTANCE, distance(from, column_and_row(to)));
    }
};

// The activity that the Fip performs, and its movement in the current step.
//
// The Fip's places are stored as offsets from its home, in units. If the Fip is on a thing, the home is the seat of
// that thing. Otherwise, the home is the usual place of the Fip's feet in its cell.
struct ActState {
    ActPlayback playback = {};

    Vec2 offset = {};                     // the Fip's current place, from its home
    Vec2 step_start = {}, step_end = {};  // the Fip's places when the current step begins and ends, from its home
    double hop_height = 0;                // the Fip's current height above the ground, in units
    // From the usual home to the Fip's home in this activity, in units. It isn't (0, 0) if the Fip plays at a corner of
    // a toy, for instance.
    Vec2 home_offset = {};
    bool in_front = false;                // whether the Fip is drawn in front of the thing, not inside it

    // The place from which the Fip walked to the thing, in world units. Empty if
    // it didn't come from a free cell beside the thing, or has left the thing again.
    std::optional<Vec2> entry_feet = {};
    // The cell in which the current step ends. Only set while the Fip gets off a thing.
    std::optional<Cell> exit_cell = {};

    // When the Fip's ball rolls away, `chase_cell` is set to the cell from which the Fip can go on playing. While the
    // Fip runs to that cell, `chase_start` is the place where the run began, in cells. Both are empty again once the
    // Fip has arrived.
    std::optional<Cell> chase_cell = {};
    std::optional<Vec2> chase_start = {};

    std::optional<double> finger_x = {};  // for SelfAct::tap: where the player touched the Fip, in world units
};

// A short leap animation. It is shown when the Fip's place changes abruptly, because
// its next activity begins in a different place from where the last one ended.
struct Leap {
    static constexpr double LOW_SECONDS = 0.14, HIGH_SECONDS = 0.28;

    Vec2 start_offset;          // from the Fip's new place to the place where it was drawn before, in units
    double seconds = 0;         // duration of the leap: LOW_SECONDS or HIGH_SECONDS; 0 before the first leap
    double t = 0;               // seconds since the leap began
    ThingRef from_thing = {};   // the thing that the Fip leaves, or NO_THING
    bool lands_behind = false;  // whether the Fip leaps over the top of from_thing, to a cell behind it

    double progress() const { return t < seconds ? t / seconds : 1; }
    bool is_over() const { return progress() >= 1; }
    bool is_high() const { return seconds > LOW_SECONDS; }
    // Returns whether the Fip is drawn in front of from_thing: during the whole leap, or,
    // if the Fip lands behind the thing, only until the leap's highest point.
    bool is_in_front() const { return progress() < (lands_behind ? 0.5 : 1); }
    // Returns the current height of the leap, in units. A low leap stays at 0.
    double height_above_ground() const {
        const double height = lands_behind ? 30 : 9;
        return is_high() && t < seconds ? height * std::sin(PI * progress()) : 0;
    }
};

// The human's arm. It reaches into the den with the wand or to cuddle the Fip, and is pulled back afterwards.
struct HumanReach {
    static constexpr double REACH_SECONDS = 0.2;

    enum Kind : uint8_t { none, wand, hand } kind = none;
    double progress = 0;  // 0: outside the den, 1: at the Fip
    // The place of the Fip's feet in world units, and the direction in which the Fip faces. While the arm is pulled
    // back, both keep their last values.
    Vec2 fip_feet;
    int dir = 1;
};

struct DenFip {
    static constexpr double BOLT_PACE = 1.8;     // a Fip with a higher `pace` has flat ears and a puffed tail
    static constexpr ThingRef FLOOR = NO_THING;  // the value of leap_from if the Fip doesn't leave a thing

    enum class State : uint8_t { resting, walking, hopping, using_thing, doing_self_act } state = State::resting;
    Vec2 at;                            // the Fip's place in cells; between two cells while it walks or hops
    Cell cell;                          // the cell that the Fip entered last
    std::optional<Cell> previous_cell;  // the cell that the Fip entered before `cell`
    int dir = 1;                        // 1 if the Fip faces right, −1 if it faces left
    Squash squash;

    std::vector<Cell> path;           // while walking: the cells ahead, nearest first
    double pace = 1;                  // factor of the normal walking speed
    double walk_phase = 0;            // phase of the legs' movement: see FipOptions::walk_phase
    DenHop hop;                       // only used while hopping
    Errand errand;
    std::optional<ActState> acting;   // the current activity; empty unless the Fip uses a thing or does a SelfAct
    std::optional<SelfAct> next_act;  // the SelfAct that follows the current one
    bool just_used = false;           // whether the Fip finished using a thing in this step of the simulation

    HumanReach human_reach;
    double happy_seconds_left = 0;    // seconds until the Fip stops looking happy
    double puzzled_seconds_left = 0;  // seconds until the "?" above the Fip disappears

    Vec2 shown_feet;                  // position of the Fip's feet as drawn, in world units; in the air during a hop
    // Has to be called when the Fip's place changes abruptly. The Fip is then shown leaping to its new place.
    void leap_to_new_place() { leap_from = FLOOR; }
    // Only set between such a change and the end of the simulation's step, when `leap` begins. It is the thing that the
    // Fip leaves, or FLOOR.
    std::optional<ThingRef> leap_from;
    Leap leap;

    bool is_resting() const { return state == State::resting; }
    bool is_doing(SelfAct act) const { return state == State::doing_self_act && errand.self_act == act; }
    bool is_between_cells() const { return state == State::walking && at != column_and_row(cell); }
    Cell nearest_cell() const;
    // Returns an approximate rectangle around the drawn Fip, in world units.
    Rect outline() const { return {shown_feet.x - 22, shown_feet.y - 50, 44, 56}; }
    // Turns the Fip to the left or right, towards a column. Does nothing if the Fip is in that column.
    void face_column(double column);
};

// Everything that the Fip's picture depends on.
struct FipAppearance {
    FipOptions figure;           // for the figure's painter, in world units
    // The thing that the Fip is on, or NO_THING. The Fip is drawn between the thing's back and its front. If `in_front`
    // is set, it is drawn after the whole thing.
    ThingRef on_thing = {};
    bool in_front = false;
    // The Fip's place in the drawing order if it isn't on a thing. Things whose front edge is in a row greater than
    // this are drawn in front of the Fip.
    double depth_row = 0;
    bool has_roof = false;       // whether a roof above the Fip leaves no room for most poses
    std::optional<Rect> clip;    // the area in which the Fip is visible, in world units; empty if nothing hides it
    HumanReach human_reach;
    double puzzled_opacity = 0;  // opacity of the "?" above the Fip, 0 to 1
};

// Changes the Fip's pose if a roof or the sides of a box would hide its face. The Fip then lies and looks at the
// player.
void keep_face_visible(FipAppearance& fip);

}  // namespace tuft::den
