// Divive Dizi: the Fip hides in the warm washing and steals socks, while its human does the laundry and keeps looking round for it. A finger that
// stays down keeps the Fip ducked, a swipe has it dash to the next spot, a tap on a sock snatches it. Three finds end the level; in the end it is
// found anyway, and wrapped in a towel.
#pragma once
#include <deque>
#include <optional>
#include <vector>

#include "base/palette.h"
#include "games/basket_case/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::basket_case {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 760, .hud_min_y = -60}, .result_after = 1.4, .reports_when_stopped = true, .multi_touch = RunSettings::MultiTouch::all};

inline constexpr Colour CLOTHS[] = {PALETTE.sky, PALETTE.rose, PALETTE.butter, PALETTE.mint, PALETTE.lilac};  // of socks and washing

// ---- the room

inline constexpr double LINE = 476;  // along which the human works
inline constexpr double WASHER = 76, DRYER = 182, MIDDLE = 248, AIRER = 318;

struct SpotShape {
    double half, deep, floor;  // half its width, how far its rim is above the floor, and where that is
};
inline constexpr SpotShape SPOT_SHAPES[] = {{74, 66, 706}, {76, 76, 706}, {66, 64, 704}};  // as SpotKind, at full size

struct Spot {
    SpotKind kind;
    double x, rim, floor;   // behind the rim the Fip sits, on the floor the spot stands
    double half;            // its width
    int piled = 0;          // armfuls that were dropped on it, up to 3
    double warmth = 0.25;   // 0.2 to 1

    bool cosy() const { return warmth > 0.35; }
    Vec2 behind() const { return {x, rim - 22}; }  // where the human stands to reach into it
};

struct Sock {
    static constexpr double FALL = 0.45;  // seconds
    int id;
    size_t spot;
    Vec2 at;
    double seconds_left;  // until it is gone
    Colour colour;
    double falls = FALL;  // seconds until it lies there
    double turned = 0;
};

// ---- the human

enum class Task : uint8_t {
    hum,     // it will look round soon
    look,    // its gaze sweeps the room
    beep,    // the dryer calls
    walk,
    unload,  // the dryer
    gather,  // from the airer
    drop,    // what it carries, on a spot
    ask,     // "?": it will search this spot
    rummage,
    fold,
    aha,     // it has found the Fip
    towel,   // the end of the level
};

struct Chore {
    Task task;
    double seconds = 0;             // 0: until it is done
    std::optional<size_t> spot = {};  // which one it is about; a walk with one keeps an eye on it
    Vec2 to = {};                   // walk
    double warmth = 0;              // drop: of the washing
    bool sudden = false;            // hum: too short to be heard
    std::optional<double> first = {};  // look: there at first
};

struct Human {
    Vec2 at = {AIRER, LINE};
    int dir = 1;
    Chore now = {.task = Task::fold, .seconds = 3};
    double t = 0;                // seconds at it
    std::deque<Chore> next;
    double walk_phase = 0;       // seconds it has walked
    double carries = 0;          // of an armful, 0 to 1
    bool warm_load = false;      // out of the dryer
    bool reached = false;        // drop, rummage: its hands have been there
    double bows = 0;             // to what it searches, 0 to 1
    double gaze_x = 200;         // where a look rests
    std::deque<double> targets;  // and where it will
    double rested = 0;           // seconds
    std::string_view says = {};
    double says_for = 0;         // seconds left

    bool is(Task task) const { return now.task == task; }
    // It pays attention to this spot only.
    bool searches() const { return is(Task::ask) || is(Task::rummage) || (is(Task::walk) && now.spot); }
    bool watches() const { return is(Task::look) || is(Task::aha) || searches(); }
    double size() const { return 1.1 + 0.2 * std::clamp((at.y - LINE) / 136, 0.0, 1.0); }  // nearer to us it is larger
    Vec2 above() const { return at - Vec2{0, 150 * size()}; }
    double progress() const { return now.seconds > 0 ? std::clamp(t / now.seconds, 0.0, 1.0) : 0; }
};

// ---- the Fip

struct Fip {
    static constexpr double DASH = 0.55, REACH = 0.28, SNATCH = 0.6, NOD = 1.5, POP = 0.9;  // seconds

    size_t spot = 0;
    bool held = false;              // down, by fingers
    double buried = 0;              // down, by washing: seconds left
    struct Dash {
        size_t to;
        double t = 0;
    };
    std::optional<Dash> dash;
    struct Snatch {
        Sock sock;                  // as it lay there
        double t = 0;
        bool reached = false;       // and comes home with the paw
    };
    std::optional<Snatch> snatch;
    std::optional<int> wants;       // a sock, once it has landed
    double nod = 0;                 // asleep in plain sight: seconds left
    double drowsy = 0;              // at 1 it nods off
    bool tail_out = false;
    enum Hat : uint8_t { none, sock_on_head, jumper } hat = none;
    double hat_t = 0;               // seconds left
    double pops_up = 0, startled = 0, happy_left = 0;
    double ducked_for = 0;
    FipTurn turn;
    FipBlink blink = {.until_next = 2};
};

// The last scene: the human comes with a towel, and the Fip pops out of it. Nothing can change the result any more.
struct Finale {
    static constexpr double TOWEL = 0.7, POP = 0.55, CARD = 2.4;  // seconds since the human is there
    bool found;                     // else the time was up
    double time_left;               // of the level, when it began
    double t = 0;
    std::optional<double> there = {};  // seconds since the human has arrived
    bool popped() const { return there && *there > POP; }
};

struct Counts {
    int checks = 0, rummages = 0, drops = 0, dryers = 0, squeaks = 0, tails = 0, tucks = 0, nods = 0, dashes = 0, snatches = 0, doubles = 0;
    std::vector<bool> searched = {};  // for each time that it was found: by a search, not by a look
};

class BasketRun : public Run {
public:
    explicit BasketRun(const GameOptions& options);

    Level level;
    std::vector<Spot> spots;
    size_t home = 0;                // the Fip's own basket
    double spot_size = 1;           // three of them are smaller
    Human human;
    Fip fip;
    std::vector<Sock> socks;        // that lie about
    int caught = 0, strikes = 0;
    double suspicion = 0;           // 0 to 1: then the Fip is found
    double cosy = 0;                // seconds hidden where it is warm
    bool has_hidden = false;        // for a moment at least: the player knows how
    bool dryer_runs = true;
    double beeps = 0;               // the dryer's lamp blinks: seconds left
    std::optional<Finale> finale;
    Counts counts;

    const Spot& fip_spot() const { return spots[fip.spot]; }
    bool playing() const { return phase == Phase::play && !finale; }  // the result is still open
    double fip_x() const;
    bool ducked() const;
    double visible() const;         // how much there is to see of the Fip: 0 nothing, 1 all, more while it dashes
    std::optional<double> watched_x() const;  // the place that the human looks at
    double time_left() const { return finale ? finale->time_left : std::max(0.0, level.time_limit - play_t); }
    Vec2 tail_tip(const Spot& spot) const;  // where it is tucked in
    size_t socks_to_come() const { return planned_.size(); }
    int stars(bool lasted) const { return lasted ? 1 + (strikes == 0) + (caught >= level.sock_goal) : 0; }
    int biscuits_earned() const;            // without those for stars
    std::string_view phase_name() const override { return phase == Phase::play && finale ? "fin" : Run::phase_name(); }

    std::optional<Ending> decided_ending() const override;
    int quit_biscuits() const override { return biscuits_earned() / 2; }
    double purr_volume() const override;
    void win_now() override;
    void fail_now() override;

    // ---- for an outside driver
    // How the built-in player plays: as well as it can; always ducked, and away only from a search; not at all.
    enum class BotHabits : uint8_t { careful, hold, idle } bot_habits = BotHabits::careful;
    int put_sock(size_t spot, int side);
    void have_human(std::vector<Chore> chores);  // at once, and nothing else after them
    void search(size_t spot);
    void bring_washing(size_t spot);
    void empty_dryer();
    void squeak();
    void swipe(int way);

protected:
    void update_always(double dt) override;
    void on_play_begin() override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    void update_bot(double dt) override;

private:
    size_t any_spot() { return std::min(spots.size() - 1, size_t(random() * double(spots.size()))); }

    // rules_human.cpp
    Chore fold() { return {.task = Task::fold, .seconds = random_between(level.folds)}; }
    void plan();
    void plan_chores(double chance);
    void plan_search(size_t spot);
    void next_chore();
    void begin_look();
    void move_human(double dt);
    bool walk_to(Vec2 to, double step, double dt);
    void sweep(double dt);
    void rummage();
    void drop_washing();
    void say(std::string_view words, double seconds);
    void sense(double dt);
    void find(bool searched);

    // rules_fip.cpp
    void move_fip(double dt);
    void hide(double dt);
    void move_dash(double dt);
    void move_snatch(double dt);
    bool dash(int way);
    void snatch(const Sock& sock);
    void face(double x);
    void move_socks(double dt);
    const Sock* sock_of(int id) const;
    Vec2 above_head(const Spot& spot) const;  // where words rise: none hides a face
    void emit_lint(const Spot& spot, int count);

    // rules.cpp
    void plan_socks();
    void end_level(bool found);
    void play_finale(double dt);

    struct PlannedSock {
        double at;  // of play time
        size_t spot;
        int side;
    };
    std::deque<PlannedSock> planned_;
    std::deque<double> dryer_;
    int drops_left_ = 0, next_id_ = 1;
    double until_drone_ = 0;
    std::optional<StageTouch> finger_;  // the finger that came last, from where it began its swipe
    std::vector<int> hiding_;           // fingers that keep the Fip down: all but those that took a sock
    double until_bot_acts_ = 0;
    bool bot_holds_ = false;
};

}  // namespace tuft::basket_case
