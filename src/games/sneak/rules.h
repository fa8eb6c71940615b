// The rules of the mini-game "sneak". The Fip sneaks through the kitchen to a treat on the counter, while its human
// does chores and looks around.
//
// The player taps a cell, and the Fip goes there step by step. The cells that the human sees are lit. If the Fip stays
// in view for too long, it is caught: the human laughs, and the Fip flies back to the door. Under tables and in other
// hiding places, the human can't see it. Noises attract the human's attention: packets of crisps crinkle when the Fip
// steps on them, and a wooden spoon clatters after the Fip has batted it away.
//
// The level can't be lost. There is a star each for being quick, for never being caught, and for eating the bonus treat
// on the floor.
//
// The functions of SneakRun are in three files: rules.cpp has the level's course and the built-in player,
// rules_human.cpp what the human does, sees and hears, and rules_fip.cpp the Fip's moves and the spoon.
#pragma once
#include <optional>
#include <vector>

#include "games/sneak/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::sneak {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 780},
    .end_card_after = 1.2,
    .result_after = 2.6,
    .seconds_after_result = 4,
    .shake_decay = 20,
};

// ---- places on the stage, in stage units ----

inline constexpr double CELL_SIZE = 50;
inline constexpr double GRID_TOP = 196;  // y of the upper edge of the kitchen's cells
constexpr Vec2 middle_of(Cell cell) { return {25 + CELL_SIZE * cell.x, GRID_TOP + 25 + CELL_SIZE * cell.y}; }
// Returns where the feet of a Fip or a piece of furniture on this cell are.
constexpr Vec2 feet_on(Cell cell) { return middle_of(cell) + Vec2{0, 12}; }
// Returns how high above the floor the Fip stands on a cell of this kind.
constexpr double standing_height(CellKind kind) {
    if (kind == CellKind::chair) return 20;
    return kind == CellKind::treat ? 40 : 0;
}

// ---- the human ----

// Something that interrupts the human's chores.
struct Distraction {
    enum Kind : uint8_t {
        curious,      // looks to where a noise came from
        fetch_spoon,  // goes to the spoon and picks it up
        laugh,        // laughs at the Fip that it has caught
        watch_meal,   // watches the Fip eat the treat, until the level is over
    } kind;
    Cell cell;             // the cell that the human looks at
    double t = 0;          // seconds since the distraction began
    // `reach_from` and `bend_t` are only used by `fetch_spoon`.
    Cell reach_from = {};  // the cell from which the human picks up the spoon
    double bend_t = 0;     // seconds since the human bent down to the spoon; 0 until then
};

// Returns whether this direction of gaze, in radians, is towards the counter at the top of the screen.
inline bool looks_at_counter(double angle) { return std::sin(angle) < -0.5; }

struct Human {
    Vec2 at;                  // position in cells; whole numbers are the middles of cells
    double angle = -PI / 2;   // direction of the human's gaze, in radians: 0 is right, π/2 is down the screen
    size_t chore_index = 0;   // index of the current chore in Level::chores
    double chore_t = 0;       // seconds that the human has spent on this chore so far, without the walk there
    struct Step {
        Cell from, to;        // neighbouring cells
        double progress = 0;  // 0 to 1
    };
    std::optional<Step> step;                // empty while the human stands
    std::optional<Distraction> distraction;  // empty while the human does its chores
    double walk_phase = 0;                   // seconds for which the human has walked so far, for the animation
    double carry_seconds_left = 0;           // seconds until the human puts away the spoon that it has picked up

    Cell cell() const { return nearest_cell(at); }
    // Returns where the human's feet are on the stage.
    Vec2 feet() const { return {25 + CELL_SIZE * at.x, GRID_TOP + 39 + CELL_SIZE * at.y}; }
    // Returns whether the player sees the human from behind.
    bool has_back_turned() const;
    // Returns whether the human is still bent down, with the spoon already in its hand.
    bool has_grasped_spoon() const {
        return distraction && distraction->kind == Distraction::fetch_spoon && distraction->bend_t > 0.55;
    }
};

// ---- the spoon ----

struct Spoon {
    Cell cell;              // the spoon's cell; while it slides, the one where it will stop
    bool is_taken = false;  // whether the human has picked it up
    struct Slide {
        Cell from;
        double progress = 0;  // 0 to 1
        double seconds = 0;   // duration of the slide
    };
    std::optional<Slide> slide = {};  // empty while the spoon lies still
    double angle = 0;                 // rotation of the sliding spoon, in radians
};

// ---- the Fip ----

struct Fip {
    static constexpr double WALK_SPEED = 2.2;  // cells a second
    static constexpr double HOP_SECONDS = 0.44, BAT_SECONDS = 0.34, FLIGHT_SECONDS = 0.8, MEAL_SECONDS = 1.6;

    enum State : uint8_t {
        idle,
        walks,
        hops,   // hops onto a chair or the counter, or down from it
        bats,   // bats the spoon
        flies,  // flies back to the door after it was caught
        eats,   // eats the treat on the counter; the level is won
    };
    State state = idle;
    double seconds_in_state = 0;

    Cell last_cell;         // the cell on which the Fip stands, or which it leaves with the current step
    Vec2 feet;              // the point on the floor below the feet of a Fip on `last_cell`, in stage units
    double height = 0;      // height of the chair or counter on `last_cell`, in units
    struct Step {
        Cell to;
        bool is_hop = false;
        double progress = 0;  // 0 to 1
    };
    std::optional<Step> step;  // empty while the Fip stands or flies
    struct Flight {
        Vec2 from;             // value of Place::feet at the start of the flight
        double height;         // value of Place::height at the start of the flight
        double progress = 0;   // 0 to 1
    };
    std::optional<Flight> flight;  // only set in the state `flies`

    // The target to which the player has sent the Fip.
    struct Target {
        Cell cell;
        bool is_spoon = false;  // whether the Fip should bat the spoon on that cell
        bool operator==(const Target&) const = default;
    };
    std::optional<Target> target;  // empty once the Fip has arrived

    // ---- for the animation ----
    FipTurn turn;
    FipBlink blink;
    Spring squash;
    double walk_phase = 0;  // number of cells that the Fip has walked so far
    double gaze = 0;        // direction of the eyes, from −1 (backwards) to 1 (forwards)

    // Returns the cell on which the Fip counts as standing. In the second half of a step, that is already the next one.
    Cell cell() const { return step && step->progress >= 0.5 ? step->to : last_cell; }
    // Returns the cell from which the Fip can begin its next step.
    Cell next_standing_cell() const { return step ? step->to : last_cell; }

    // A position on the stage, in units. The Fip is drawn at feet.y − height − air.
    struct Place {
        Vec2 feet;          // the point on the floor below its feet
        double height = 0;  // height of the chair or counter under it
        double air = 0;     // height of the feet above the floor, chair or counter, while the Fip hops or flies
    };
    Place place(const Kitchen& kitchen) const;
};

// ---- the level ----

// The three goals of a level. Each one earns a star.
struct StarGoals {
    bool is_quick;   // whether the Fip has reached the treat within Level::star_seconds
    bool is_unseen;  // whether the Fip was never caught
    bool has_bonus;  // whether the Fip has eaten the bonus treat
    // Returns the number of stars for reaching the treat, which is at least 1.
    int stars() const { return std::max(1, is_quick + is_unseen + has_bonus); }
};

class SneakRun : public Run {
public:
    explicit SneakRun(const GameOptions& options);

    const Level& level;
    const Kitchen kitchen;
    Human human;
    Fip fip;
    std::optional<Spoon> spoon;      // empty if the level has no spoon
    bool has_eaten_bonus = false;
    bool has_sent_fip = false;       // whether the player has sent the Fip anywhere yet

    // ---- what the human sees and hears ----
    CellSet visible_cells;                // the cells that the human sees
    std::array<float, CELLS> light = {};  // brightness of each cell, 0 to 1; follows `visible_cells` smoothly
    double suspicion = 0;                 // 0 to 1; at 1, the Fip is caught
    bool is_fip_in_view = false;
    double grace_seconds_left = 0;        // seconds for which the human doesn't notice the Fip
    std::optional<double> caught_t;       // seconds since the Fip was caught; empty unless the human is laughing at it
    int times_caught = 0;
    struct Noise {
        Cell cell;
        double t = 9;  // seconds since the noise
    } last_noise;

    // ---- statistics, for tests and programs that drive the game ----
    struct Catch {
        double play_t;  // the time at which the Fip was caught, in seconds of play
        Cell cell;
    };
    std::vector<Catch> catches;
    int crinkles = 0;  // how often the Fip has stepped onto a packet of crisps
    int bats = 0;      // how often the Fip has batted the spoon

    StarGoals star_goals() const { return {play_t <= level.star_seconds, times_caught == 0, has_eaten_bonus}; }
    bool is_fip_hidden() const { return hides_fip(kitchen.at(fip.cell())); }
    // Returns the cell on which the spoon lies still, or nullopt if there is none.
    std::optional<Cell> resting_spoon_cell() const;
    // Returns how far the human sees at this moment, in cells.
    double sight_range() const { return sight_range_of(human); }
    // Returns whether the human will soon walk away or look in a very different direction.
    bool is_human_about_to_turn() const;

    // Returns the cells through which the Fip will go to reach a cell, without the one on which it starts. If it can't
    // get there, the path leads as near as possible.
    std::vector<Cell> find_fip_path(Cell to) const;
    // Sends the Fip to a cell, as a tap on the cell does. If the spoon lies there, the Fip will bat it.
    void send_fip_to(Cell cell);

    // Returns the cell under a point of the stage. The wall above the treat counts as the treat. Returns nullopt for
    // the rest of the wall.
    std::optional<Cell> cell_at_point(Vec2 point) const;
    // Returns the cell to which the Fip will be sent when the player lifts the finger.
    std::optional<Cell> touched_cell() const {
        const bool can_send = finger_ && phase == Phase::play && !caught_t;
        return can_send ? cell_at_point(finger_->at) : std::nullopt;
    }

    // ---- for a program that drives the game ----

    // A prediction for one moment.
    struct Forecast {
        CellSet visible_cells;
        Cell human_cell;
    };
    // Predicts what the human will see in the next `seconds`, if nothing new distracts it. The first prediction is for
    // this moment, and the others follow at intervals of `interval` seconds.
    std::vector<Forecast> forecast(double seconds, double interval) const;
    // Makes the noise of a packet of crisps on this cell. Does nothing for cells outside the kitchen.
    void crinkle_at(Cell cell);
    // Puts the Fip on a cell at once. Does nothing for cells outside the kitchen, or after the end of the level.
    void put_fip(Cell cell);

    void win_now() override;
    int quit_biscuits() const override { return has_eaten_bonus ? 2 : 0; }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override { finger_ = touch; }
    void release(const StageTouch& touch, bool cancelled) override;
    bool press_key(std::string_view name, bool repeat) override;
    void update_bot(double dt) override;

private:
    // ---- rules.cpp ----
    void tap(Cell cell);
    std::optional<Cell> find_nearest_hiding_place() const;

    // ---- rules_human.cpp ----
    // In these functions, `who` is either `human`, or a copy of it with which forecast() looks into the future.
    struct HumanPlan;
    bool move_human(Human& who, double dt) const;
    HumanPlan follow_or_end_distraction(Human& who, double dt) const;
    HumanPlan do_chore(Human& who, double dt) const;
    double walk_human(Human& who, double dt) const;
    double chore_angle(const Human& who, const Chore& chore) const;
    double sight_range_of(const Human& who) const;
    CellSet find_visible_cells(const Human& who, Sight& sight) const;
    void update_hum(double dt);
    void update_suspicion(double dt);
    void catch_fip();
    void update_caught(double dt);
    void throw_fip_back();
    void distract_human(Distraction::Kind kind, Cell cell);
    void make_noise(Cell cell, bool is_crinkle);

    // ---- rules_fip.cpp ----
    void set_target(const Fip::Target& target);
    void move_fip(double dt);
    void update_flight(double dt);
    void begin_next_step();
    void begin_step(Cell to);
    void end_step();
    void eat_bonus();
    void approach_spoon();
    std::optional<Cell> find_cell_beside_spoon() const;
    void bat_spoon(Cell direction);
    void slide_spoon(double dt);
    void land_spoon();
    void send_human_to_spoon();
    void win();
    void set_state(Fip::State state);
    void stand_on(Cell cell);

    Sight sight_;
    std::optional<StageTouch> finger_;  // the finger that is down, with the point where it came down
    int steps_since_sent_ = 0;          // steps of the Fip since the player last sent it somewhere
    double until_note_ = 0;             // seconds until the human hums its next note
    size_t note_index_ = 0;             // index of the note that the human hummed last
    double since_bot_acted_ = 0;        // seconds since the built-in player's last turn
    int bot_turns_ = 0;                 // number of times that the built-in player could have sent the Fip somewhere
};

}  // namespace tuft::sneak
