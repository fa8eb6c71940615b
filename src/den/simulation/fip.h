// The Fip in its den: where it is and what it does.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "den/simulation/acts/player.h"
#include "den/simulation/map.h"
#include "rules/fip_options.h"
#include "rules/motion.h"

namespace tuft::den {

// What it does without any thing.
enum class SelfAct : uint8_t {
    groom, look, nap, wand, cuddle, loaf, stretch, tailchase, sunbeam, stare, blink, sprawl, tap, count
};
static_assert(int(Act::count) - int(Act::self_groom) == int(SelfAct::count),
              "what it does by itself ends both lists, in the same order");
constexpr Act act_of(SelfAct self) { return Act(int(Act::self_groom) + int(self)); }
std::optional<SelfAct> find_self_act(std::string_view name);  // "nap", where find_act has "self_nap"

// What it walks for, and then does.
struct Errand {
    enum class For : uint8_t { nothing, use, self, house } what = For::nothing;
    ThingRef thing = {};            // to use,
    ThingId id = {};                // and what that was when it set off
    SelfAct self = SelfAct::groom;
    bool directed = false;          // the player wants it
    bool treat = false;             // there's a treat in the bowl
};

struct DenHop {
    static constexpr double FAR = 3;  // cells: a hop beyond that takes longer
    Vec2 from;                        // in cells
    Cell to;
    double t = 0;
    double progress() const { return hop_progress(t); }
    double pace() const { return FAR / std::max(FAR, distance(from, column_and_row(to))); }
};

// A plan that it plays, and where that takes it. Places are offsets from its home: its seat on the thing, or where its
// feet are.
struct ActState {
    ActPlayer player = {};
    std::optional<Vec2> came_from = {};       // where it came from, in world units
    std::optional<double> tap_x = {};         // and where the finger was
    Vec2 from = {}, to = {}, offset = {};
    Vec2 home_offset = {};                    // of its home from its cell: to a corner of its toy, for instance
    double arc = 0;                           // how high it is in a hop
    bool in_front = false;                    // before the thing on which it is, not in it
    std::optional<Cell> exit_cell = {};       // the cell onto which it gets off
    std::optional<Cell> ball_left_cell = {};  // the cell that its ball has just left,
    std::optional<Vec2> chase_from = {};      // and from where it runs there
};

// What ends may leave the Fip elsewhere than the next thing begins. It gets there in a quick leap.
struct Leap {
    Vec2 start_offset;         // units it is still seen away from its place, at the start
    double secs = 0, t = 0;
    ThingRef from_thing = {};  // it leaps down from this thing,
    bool behind = false;       // over its top, to the cell behind it

    double progress() const { return t < secs ? t / secs : 1; }
    bool high() const { return secs > 0.2; }
    bool before() const { return progress() < (behind ? 0.5 : 1); }  // the thing: it goes behind one in the air
    double lift() const { return high() && t < secs ? (behind ? 30 : 9) * std::sin(PI * progress()) : 0; }
};

// The human plays with it, or strokes it: wand and hand reach in, and go back to where they came from.
struct HumanHelp {
    static constexpr double REACHES = 0.2;  // seconds
    enum What : uint8_t { none, wand, hand } what = none;
    double progress = 0;  // how far it has come in, 0 to 1
    Vec2 feet;            // of the Fip, when it was last wanted there
    int dir = 1;
};

struct DenFip {
    enum class State : uint8_t { rests, walks, hops, uses, acts } state = State::rests;
    Vec2 at;                            // in cells of the whole den; between them only on its way
    Cell cell;                          // the last one it entered,
    std::optional<Cell> previous_cell;  // and the one before that
    int dir = 1;                        // 1 faces right, −1 left
    Squash squash;

    std::vector<Cell> path;           // walks: what lies ahead, nearest first
    double pace = 1;                  // above 1.8 it bolts
    double walk_phase = 0;            // moves its legs
    DenHop hop;
    Errand errand;                    // what it walks for, or does
    std::optional<ActState> acting;   // while it uses or acts
    std::optional<SelfAct> next_act;  // what it does by itself after that
    bool just_used = false;           // it has finished with a thing in this step

    HumanHelp human;
    double happy_left = 0, puzzled_left = 0;     // seconds for which it beams, and for which it wonders with a "?"

    Vec2 shown_feet;                    // where its feet were last, in world units; in the air when it hops
    std::optional<ThingRef> leap_from;  // something has just ended, on this thing or on none
    Leap leap;

    bool resting() const { return state == State::rests; }
    bool does(SelfAct self) const { return state == State::acts && errand.self == self; }
    bool between_cells() const { return state == State::walks && at != column_and_row(cell); }
    Cell nearest() const;           // the cell under it
    Rect outline() const { return {shown_feet.x - 22, shown_feet.y - 50, 44, 56}; }  // about, in world units
    void look_towards(double x);    // a column
};

// How it shows: everything its picture follows from.
struct FipShown {
    FipOptions figure;           // in world units
    ThingRef on = {};            // the thing it is on: that one draws it between its back and its front,
    bool in_front = false;       // or it is drawn right after it
    bool has_roof = false;       // there is a roof over it: whatever it does, it keeps low
    double row = 0;              // its depth where no thing draws it. A thing's is that of its front edge, y + h
    std::optional<Rect> within;  // inside a box or under a roof: nothing of it is seen beyond this part of the world
    HumanHelp human;
    double puzzled_opacity = 0;  // how clearly a "?" is seen above it
};

// Where a roof or the sides of a box would hide its eyes it lies and looks out at us.
void keep_low(FipShown& fip);

}  // namespace tuft::den
