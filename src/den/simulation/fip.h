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

// Activities for which the Fip needs no thing. `wand`, `cuddle` and `tap` involve the player; it does all others by itself.
enum class SelfAct : uint8_t {
    groom, look, nap, wand, cuddle, loaf, stretch, tailchase, sunbeam, stare, blink, sprawl, tap, count
};
static_assert(int(Act::count) - int(Act::self_groom) == int(SelfAct::count),
              "the last activities of Act are those of SelfAct, in the same order");
constexpr Act act_of(SelfAct self) { return Act(int(Act::self_groom) + int(self)); }
std::optional<SelfAct> find_self_act(std::string_view name);  // by a name such as "nap"; find_act calls the same "self_nap"

// What the Fip is walking for, and then does.
struct Errand {
    enum class Purpose : uint8_t { nothing, use_thing, self_act, go_to_house } purpose = Purpose::nothing;
    ThingRef thing = {};                 // for use_thing
    ThingId thing_id = {};               // for use_thing: its kind. The errand ends if another thing has taken its place
    SelfAct self_act = SelfAct::groom;   // for self_act
    bool directed = false;               // whether the player asked for it
    bool with_treat = false;             // whether there is a treat in the food bowl
};

// A hop out of a place that furniture shuts in.
struct DenHop {
    Vec2 from;      // in cells
    Cell to;
    double t = 0;   // seconds, counted more slowly for a far hop

    double progress() const { return hop_progress(t); }
    double clock_speed() const {
        constexpr double NORMAL_DISTANCE = 3;  // cells; a farther hop takes longer
        return NORMAL_DISTANCE / std::max(NORMAL_DISTANCE, distance(from, column_and_row(to)));
    }
};

// The activity that the Fip performs, and where its steps take it.
//
// Offsets are in units and start at the Fip's home: its seat on the thing, or the place in its cell where its feet usually are.
struct ActState {
    ActPlayer player = {};

    Vec2 offset = {};                         // where the Fip is now
    Vec2 step_start = {}, step_end = {};      // the offsets between which the current step moves it
    double hop_height = 0;                    // units it is in the air at the moment
    Vec2 home_offset = {};                    // moves the home itself, for instance beside a toy that lies above the Fip's cell
    bool in_front = false;                    // whether the Fip is drawn in front of the thing that it is on, not inside it

    // Getting onto a thing, and off again
    std::optional<Vec2> entry_feet = {};      // where its feet were before it got onto the thing, in world units; empty once it has left
    std::optional<Cell> exit_cell = {};       // where the current step ends, if that leads off the thing

    // Running after a ball
    std::optional<Cell> chase_cell = {};      // where the Fip goes on playing; set when the ball rolls away, until the Fip is there
    std::optional<Vec2> chase_start = {};     // where the run began, in cells; set while the Fip runs

    std::optional<double> finger_x = {};      // for SelfAct::tap: where the player touched, in world units
};

// A quick leap on the screen, for when the Fip's place changes at once: an activity may end elsewhere than the next one begins.
struct Leap {
    static constexpr double LOW_SECONDS = 0.14, HIGH_SECONDS = 0.28;

    Vec2 start_offset;         // from the Fip's new place to where it was shown before, in units
    double seconds = 0;        // how long the leap takes: LOW_SECONDS or HIGH_SECONDS; 0 before the first one
    double t = 0;
    ThingRef from_thing = {};  // the thing that the Fip leaves, or NO_THING
    bool lands_behind = false; // whether it leaps over the top of from_thing, into the cell behind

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
    Vec2 fip_feet;        // where the Fip was when the arm was last wanted, in world units
    int dir = 1;          // the Fip's direction at that moment
};

struct DenFip {
    static constexpr double BOLT_PACE = 1.8;  // above this pace the Fip runs with flat ears and a puffed tail
    static constexpr ThingRef FLOOR = NO_THING;

    enum class State : uint8_t { resting, walking, hopping, using_thing, doing_self_act } state = State::resting;
    Vec2 at;                            // in cells; between two cells only while it walks, hops or chases a ball
    Cell cell;                          // the cell that it entered last
    std::optional<Cell> previous_cell;  // the cell before that
    int dir = 1;                        // 1 faces right, −1 left
    Squash squash;

    std::vector<Cell> path;           // while walking: the cells ahead, nearest first
    double pace = 1;                  // of its walk; 1 is normal
    double walk_phase = 0;            // of its leg movements
    DenHop hop;                       // while hopping
    Errand errand;                    // what it walks for, or is doing
    std::optional<ActState> acting;   // while it uses a thing or does a SelfAct
    std::optional<SelfAct> next_act;  // what it does after the current SelfAct
    bool just_used = false;           // whether it has finished using a thing in this step of the simulation

    HumanReach human_reach;
    double happy_left = 0;            // seconds until it stops looking happy
    double puzzled_left = 0;          // seconds until the "?" above it disappears

    Vec2 shown_feet;                  // where its feet were drawn last, in world units; in the air while it hops
    // Set when the Fip's place has changed at once, until the end of the simulation's step: it then leaps on the screen. Holds the
    // thing that it leaves, or FLOOR.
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
    FipOptions figure;           // its feet are in world units
    // The thing that the Fip is on, or NO_THING. It is drawn between the thing's back and its front, or after the whole thing if
    // `in_front` is set.
    ThingRef on_thing = {};
    bool in_front = false;
    double depth_row = 0;        // its place in the drawing order if it is on no thing. For things, that is the row of their front edge
    bool has_roof = false;       // whether there is a roof above it, so that it has to keep low
    std::optional<Rect> clip;    // in a box or under a roof: the part of the world outside of which the Fip is hidden
    HumanReach human_reach;
    double puzzled_opacity = 0;  // of the "?" above it, 0 to 1
};

// Makes the Fip lie and look at the player where a roof or the sides of a box would hide its eyes.
void keep_face_visible(FipAppearance& fip);

}  // namespace tuft::den
