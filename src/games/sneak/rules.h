// Zuvod: the Fip sneaks cell by cell through the kitchen to the treat on the counter, while its human cooks, washes up and looks around. Who stays
// in view too long is laughed at and flies back to the door. There is no clock to beat and no way to lose: quick, unseen and with the small treat
// eaten are a star each.
#pragma once
#include <optional>
#include <vector>

#include "games/sneak/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::sneak {

inline constexpr RunSettings SETTINGS = {.stage = {.h = 780}, .end_card_after = 1.2, .result_after = 2.6, .seconds_after_result = 4, .shake_decay = 20};

// The floor on the stage: cells of 50, the counter's row at the top.
inline constexpr double CELL_SIZE = 50, BOARD_Y = 196;
constexpr Vec2 middle_of(Cell cell) { return {25 + CELL_SIZE * cell.x, BOARD_Y + 25 + CELL_SIZE * cell.y}; }
constexpr Vec2 feet_on(Cell cell) { return middle_of(cell) + Vec2{0, 12}; }

// What draws the human away from its work, until it ends by itself: `laugh` with the spotting, `win` never.
struct Distraction {
    enum Kind : uint8_t { curious, fetch, laugh, win } kind;
    Cell cell;         // where it looks
    double t = 0;
    Cell stand = {};   // fetch: the cell from which it reaches the spoon
    double bend = 0;   // and for how long it has bent down
};

struct Human {
    Vec2 at;                 // in cells
    double angle = -PI / 2;  // which way it looks: 0 to the right, down the screen π/2
    size_t chore = 0;
    double chore_t = 0;      // seconds at its place
    struct Step {
        Cell from, to;
        double progress = 0;
    };
    std::optional<Step> step;
    std::optional<Distraction> mind;
    double walk_phase = 0;   // seconds it has walked
    double carries = 0;      // seconds for which it still shows the spoon

    Cell cell() const { return nearest(at); }
    Vec2 feet() const { return {25 + CELL_SIZE * at.x, BOARD_Y + 39 + CELL_SIZE * at.y}; }
    bool back_to_us() const;  // it faces the counter
    bool has_spoon() const { return mind && mind->kind == Distraction::fetch && mind->bend > 0.55; }  // in its hand, still bent
};

struct Spoon {
    static constexpr double LAND = 0.18, PER_CELL = 0.1;  // seconds
    Cell at;                  // where it lies, or will
    bool taken = false;
    struct Slide {
        Cell from;
        double progress = 0, seconds = 0;
    };
    std::optional<Slide> slide = {};
    double spin = 0;
};

// The Fip on its way.
struct Fip {
    static constexpr double SPEED = 2.2, HOP = 0.44, BAT = 0.34, FLIGHT = 0.8, EATS = 1.6;  // cells a second, seconds
    enum State : uint8_t { idle, walks, hops, bats, flies, eats };

    Cell at;               // the cell that it stands on, or leaves
    Vec2 feet;
    double height = 0;     // on a chair or the counter
    struct Step {
        Cell to;
        bool hop = false;
        double progress = 0;
    };
    std::optional<Step> step;
    struct Flight {        // back to the door
        Vec2 from;
        double height, progress = 0;
    };
    std::optional<Flight> flight;
    struct Aim {
        Cell cell;
        bool bat = false;  // the spoon lies there
        bool operator==(const Aim&) const = default;
    };
    std::optional<Aim> aim;
    State state = idle;
    double state_t = 0;    // seconds in this state
    FipTurn turn;
    FipBlink blink;
    Spring squash;
    double walk_phase = 0, gaze = 0;

    // The cell that it counts as being on: halfway through a step the next one.
    Cell cell() const { return step && step->progress >= 0.5 ? step->to : at; }
    // Where it is on the stage: its feet on whatever lies below it, how high that is, and how high it flies above.
    struct Place {
        Vec2 feet;
        double height = 0, air = 0;
    };
    Place place(const Kitchen& kitchen) const;
};

// Each is a star.
struct Marks {
    bool quick, unseen, bonus;
    int stars() const { return std::max(1, quick + unseen + bonus); }
};

class SneakRun : public Run {
public:
    explicit SneakRun(const GameOptions& options);

    const Level& level;
    const Kitchen kitchen;
    Human human;
    Fip fip;
    std::optional<Spoon> spoon;
    bool bonus_eaten = false;
    Seen seen;                     // the cells in the human's view
    std::array<float, CELLS> lit = {};  // how far they show it, 0 to 1: light comes at once and fades
    double suspicion = 0;           // how sure the human is, 0 to 1: then the Fip is caught
    bool in_view = false;           // the Fip is, now
    double grace = 0;               // seconds for which nobody notices it
    std::optional<double> spotted;  // seconds since it was caught, until it may go on
    int times_spotted = 0;
    bool moved = false;             // the player has sent it somewhere
    struct Noise {
        Cell cell;
        double t = 9;               // seconds ago
    } noise;                        // the last one
    struct Spotting {
        double at;                  // of play time
        Cell cell;
    };
    std::vector<Spotting> log;
    int crinkles = 0, bats = 0;

    Marks marks() const { return {play_t <= level.par_seconds, times_spotted == 0, bonus_eaten}; }
    bool hidden() const { return hides(kitchen.at(fip.cell())); }
    std::optional<Cell> lying_spoon() const;                      // none while it slides, or once it is taken
    double sight_range() const { return sight_range_of(human); }  // how far the human sees, in cells
    // The cells that the Fip will go through to get to a cell, or as near as it can.
    std::vector<Cell> path_to(Cell cell) const;
    // Whether the human is about to turn to something else.
    bool turns_soon() const;
    // The cell under a point of the stage; the wall above the treat counts as the treat.
    std::optional<Cell> cell_at(Vec2 at) const;
    std::optional<Cell> touched() const { return finger_ && phase == Phase::play && !spotted ? cell_at(finger_->at) : std::nullopt; }

    // Sends the Fip there, as a tap on the cell does.
    void send_to(Cell cell);
    // What lies ahead of the human, step by step: the cells that it will see, if nothing disturbs it.
    struct Ahead {
        Seen seen;
        Cell human;
    };
    std::vector<Ahead> forecast(double seconds, double each) const;

    // For an outside driver; none does anything outside the kitchen.
    void crinkle_at(Cell cell);
    void put_fip(Cell cell);

    void win_now() override;
    int quit_biscuits() const override { return bonus_eaten ? 2 : 0; }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override { finger_ = touch; }
    void release(const StageTouch& touch, bool cancelled) override;
    bool press_key(std::string_view name, bool repeat) override;
    void update_bot(double dt) override;

private:
    // rules_human.cpp
    double sight_range_of(const Human& who) const;
    double facing(const Human& who, const Chore& chore) const;
    bool move_human(Human& who, double dt) const;  // answers whether it has just picked up the spoon
    Seen seen_by(const Human& who, Sight& sight) const;
    void hum(double dt);
    void watch(double dt);
    void spot();
    void be_spotted(double dt);
    void distract(Distraction::Kind kind, Cell cell);
    void make_noise(Cell cell, bool crinkle);

    // rules_fip.cpp
    void aim_at(const Fip::Aim& aim);
    void move_fip(double dt);
    void fly(double dt);
    void begin_step(Cell to);
    void arrive();
    void eat_bonus();
    void go_for_spoon();
    void bat(Cell towards);
    void slide_spoon(double dt);
    void spoon_landed();
    void win();
    void set_state(Fip::State state);
    void stand_on(Cell cell);

    Sight sight_;
    std::optional<StageTouch> finger_;
    int steps_ = 0;
    double until_note_ = 0;
    size_t note_ = 0;
    double since_bot_acted_ = 0;
    int bot_turns_ = 0;
};

// How high one stands on a cell.
constexpr double height_of(Spot spot) { return spot == Spot::chair ? 20 : spot == Spot::treat ? 40 : 0; }

}  // namespace tuft::sneak
