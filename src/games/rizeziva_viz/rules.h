// Rizeziva Viz: keys of the human's keyboard light up one after another, and the Fip plays them back with its feet. Each row is the last one and a
// key more. One mistake is forgiven in every row. On some levels the human types along and needs a few keys for itself; in the mode "solo" it is
// away, and the Fip has the desk for itself.
#pragma once
#include <array>
#include <deque>
#include <optional>
#include <vector>

#include "games/rizeziva_viz/document.h"
#include "games/rizeziva_viz/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::rizeziva_viz {

inline constexpr RunSettings SETTINGS = {
    .background = "#EBD3C2",
    .end_card_after = 3,
    .multi_touch = RunSettings::MultiTouch::all,
};

// Where all stands. The keyboard lies along the lower edge of what can be seen; the desk's edge, the monitor and the Fip's places follow it.
struct Desk {
    double keys = 0;         // the keyboard's upper edge
    double monitor_top = 0;

    static Desk below(const Rect& view);
    double edge() const { return keys - 74; }
    Rect monitor() const { return {58, monitor_top, 232, edge() - 6 - monitor_top}; }
    Rect keyboard() const { return {6, keys, 388, 252}; }
    Rect key(Key key) const;
    Vec2 feet_on(Key of) const { return key(of).centre() + Vec2{0, 14}; }
    Vec2 home() const { return {96, keys - 6}; }    // here the Fip waits
    Vec2 lap() const { return {254, keys - 8}; }    // here the human sets it down at the end
    Vec2 curl() const { return {200, keys + 112}; } // here it lies down, alone at the end
    Vec2 resting_hand(size_t i) const { return {i ? 378.0 : 310.0, edge() + 4}; }
};

inline constexpr double HANDS_OUT = 1.6;  // so long into the closing scene the human holds out its hands

// What a key shows, each from 1 down to 0.
struct KeyShow {
    double press = 0, glow = 0, right = 0, wrong = 0, shake = 0, tap = 0;
};

// Where the Fip is to go next, and what it types there.
struct Errand {
    std::optional<Key> key;  // none: home
    bool right = true, last = false;
};

struct Step {
    Errand errand;
    Vec2 from, to;
    double seconds;
    double t = 0;      // below 0 it waits for the Fip to turn around
    bool hop = false;  // or it walks
    double height = 0;

    double progress() const { return std::clamp(t / seconds, 0.0, 1.0); }
};

struct Fip {
    Vec2 at;
    FipTurn turn;
    Spring squash;
    std::deque<Errand> errands;
    std::optional<Step> step;
    double pace = 0;        // units since the last footstep was heard
    double happy_left = 0;  // seconds
    double gaze = 0;

    bool idle() const { return !step && errands.empty(); }
};

struct Human {
    bool bliss = false;
    double seconds_left = 0;  // seconds of it; 0: until something else happens
    double t = 0, gaze = 0;
    double lean = 0;          // over the desk, 0 to 1
    std::array<Vec2, 2> hands;
    // Its typing: the seconds since the last stroke, which of the keys it was on, and how far it is in what it writes.
    double since = 0;
    size_t hand = 0, phrase = 0, letter = 0;
};

struct Remark {
    std::string_view text;
    double seconds;
    double t = 0;
};

// The Fip on its way to where it rests at the end: its human's lap, or the warm keys.
struct LastHop {
    Vec2 at;
    double progress = 0;  // 0: not yet on the way, 1: there
};

class KeyboardRun : public Run {
public:
    enum class State : uint8_t {
        home,   // the Fip goes back to where it waits
        show,   // the row lights up
        input,  // the player taps
        react,  // the row was right
        oops,   // a key was wrong
    };

    explicit KeyboardRun(const GameOptions& options);

    const Level& level;
    const bool solo;
    Desk desk;
    State state = State::home;
    double state_t = 0;                   // seconds in this state

    std::vector<Key> row;                // grows by a key each round
    int entered = 0;                     // how many of them have been tapped
    bool locked = false;                 // no more taps: the row is complete, or a key was wrong
    std::optional<Key> lit;              // while the row is shown
    int longest = 0, misses = 0;
    bool second_try = false;             // this row's mistake has been forgiven
    std::vector<Key> busy;               // the human's, from left to right

    std::array<KeyShow, KEY_COUNT> keys;
    Fip fip;
    Human human;
    Document document{LETTER};
    std::optional<Remark> remark;        // the human's; the Fip's on the screen where it is alone
    std::optional<Vec2> hops_from;       // at the end, to where it rests
    Vec2 rest() const { return solo ? desk.curl() : desk.lap(); }

    bool in_play(Key key) const { return level.keys.find(KEYS[size_t(key)]) != std::string_view::npos; }
    bool listens() const { return phase == Phase::play && state == State::input && !locked; }
    int stars() const;
    std::optional<LastHop> last_hop() const;
    bool settled() const;                // it rests there
    // The key below a finger, or right beside it.
    std::optional<Key> key_at(Vec2 point) const;

    void win_now() override;
    void fail_now() override { end_level(false); }
    std::optional<Ending> decided_ending() const override;
    int quit_biscuits() const override { return longest; }
    double purr_volume() const override { return settled() ? 0.4 : 0; }
    std::string_view phase_name() const override;

protected:
    void update_always(double dt) override;
    void on_play_begin() override { next_round(); }
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void update_bot(double dt) override;
    void resized() override;

private:
    // rules_rounds.cpp
    void next_round();
    void choose_busy();
    Key choose_next();
    void show_row();
    void set_state(State next);
    void light();
    void tap(Key key);
    void row_done();
    void oops();
    Ending how_it_ends(bool won) const;
    void end_level(bool won);

    // rules_typing.cpp
    void move_fip(double dt);
    void set_off(const Errand& errand);
    void arrive(const Errand& errand);
    void type(Key key);
    void type(const std::string& letters, Writer by);
    void move_human(double dt);
    void human_types(double dt);

    void say(std::string_view text, double seconds) { remark = Remark{text, seconds}; }
    void please(double seconds) { human.bliss = true, human.seconds_left = seconds; }
    void sound_of(std::string_view kind, Key key) const;

    size_t rows_done_ = 0;     // picks phrases and remarks
    double since_bot_acted_ = 0;
};

}  // namespace tuft::rizeziva_viz
