// The rules of the mini-game "rizeziva_viz". A sequence of keys lights up on the human's keyboard, and the player taps
// the same keys in the same order. The Fip walks or hops from key to key and types them.
//
// Each round adds a key to the sequence. After a mistake, the player may try the same sequence once more. A second
// mistake in it ends the level. In some levels, the human types as well, and the player must not tap the keys that it
// uses. In the mode "solo", the human is away.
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

// The places on the desk, in stage units. The keyboard is at the lower edge of the screen, and everything else is
// placed relative to it.
struct Desk {
    double keyboard_top = 0;
    double monitor_top = 0;

    // Returns the desk for a screen that shows this part of the stage.
    static Desk below(const Rect& view);
    // Returns the y of the desk's far edge, behind which the human sits.
    double edge() const { return keyboard_top - 74; }
    Rect monitor() const { return {58, monitor_top, 232, edge() - 6 - monitor_top}; }
    Rect keyboard() const { return {6, keyboard_top, 388, 252}; }
    Rect key(Key key) const;

    // ---- places for the Fip's feet ----
    Vec2 feet_on(Key pressed) const { return key(pressed).centre() + Vec2{0, 14}; }
    Vec2 home() const { return {96, keyboard_top - 6}; }          // the Fip waits here while the keys light up
    Vec2 lap() const { return {254, keyboard_top - 8}; }          // the Fip rests here at the end, with its human
    Vec2 warm_keys() const { return {200, keyboard_top + 112}; }  // the Fip rests here at the end, in the mode "solo"

    // Returns where one of the human's hands rests while it isn't typing. `i` is 0 for the hand on the left of the
    // screen, and 1 for the other one.
    Vec2 resting_hand(size_t i) const { return {i ? 378.0 : 310.0, edge() + 4}; }
};

// Seconds for which the human holds out its hands at the start of the closing scene, to catch the Fip.
inline constexpr double SECONDS_TO_CATCH_FIP = 1.6;

// The visible effects on a key. Each jumps to a value of at most 1, and then fades to 0.
struct KeyEffects {
    double press = 0;  // how far the key is pressed down
    double glow = 0;   // light that shows the player which key to repeat
    double right = 0;  // light after the Fip typed the right key
    double wrong = 0;  // red light after a wrong key
    double shake = 0;  // shaking of a key that is wrong, or that the player can't use now
    double tap = 0;    // ring that confirms the player's tap
};

// A place to which the Fip has to go: a key that the player tapped, or its waiting place behind the keyboard.
struct Errand {
    std::optional<Key> key = {};      // key that the Fip types when it arrives; nullopt for the waiting place
    bool is_right = true;             // whether the player was right to tap this key
    bool completes_sequence = false;  // whether this is the last key of the sequence, and all keys were right
};

// The Fip's way to its current errand, on foot or in a single hop.
struct Move {
    Errand errand;
    Vec2 from, to;
    double seconds;     // duration of the move
    double t = 0;       // seconds since the move began; below 0 while the Fip turns round first
    bool hops = false;  // false if the Fip walks
    double height = 0;  // height of the hop

    double progress() const { return std::clamp(t / seconds, 0.0, 1.0); }
};

struct Fip {
    Vec2 at;  // position of the feet, without the height of a hop
    FipTurn turn;
    Spring squash;
    std::deque<Errand> errands;  // errands that follow the current move, in order
    std::optional<Move> move;
    double walked_since_footstep = 0;  // units that the Fip has walked since its last audible footstep
    double happy_seconds_left = 0;     // seconds until the Fip stops looking happy
    double gaze = 0;                   // direction of the eyes: 1 forwards, −1 backwards

    bool is_idle() const { return !move && errands.empty(); }
};

struct Human {
    double t = 0;  // seconds since the level was opened, for animations
    bool is_blissful = false;       // whether the human looks blissful
    double bliss_seconds_left = 0;  // seconds until `is_blissful` becomes false; 0 if `is_blissful` doesn't change
    double gaze = 0;        // direction of the eyes: −1 left, 1 right
    double lean = 0;        // how far the human leans over the desk, 0 to 1
    std::array<Vec2, 2> hands;

    struct Typing {
        double since_stroke = 0;  // seconds since the last keystroke
        size_t hand = 0;          // index of the key in KeyboardRun::human_keys that was typed last, and of its hand
        size_t phrase = 0;        // number of phrases typed so far
        size_t letter = 0;        // index of the next letter in the current phrase
    } typing;
};

// Words in a speech bubble of the human. In the mode "solo", they are shown on the monitor.
struct Remark {
    std::string_view text;
    double seconds;  // how long the remark is shown
    double t = 0;    // seconds since the remark appeared
};

// The Fip's hop in the closing scene, to the place where it rests.
struct LastHop {
    Vec2 at;              // position of the feet in the air
    double progress = 0;  // 0 before the hop, 1 after it
};

class KeyboardRun : public Run {
public:
    // The stages of a round.
    enum class State : uint8_t {
        home,   // the Fip goes back to its waiting place
        show,   // the keys of the sequence light up, one after another
        input,  // the player taps the keys
        react,  // the Fip has typed the whole sequence, and is happy about it with its human
        oops,   // the Fip has typed a wrong key
    };

    explicit KeyboardRun(const GameOptions& options);

    const Level& level;
    const bool solo;  // whether the human is away
    Desk desk;
    State state = State::home;
    double seconds_in_state = 0;

    // ---- the sequence ----
    std::vector<Key> sequence;
    int entered = 0;              // number of keys in the sequence that the player has tapped correctly
    bool input_is_over = false;   // whether the player has tapped the whole sequence or a wrong key
    std::optional<Key> lit_key;   // key of the sequence that is lit now, while the sequence is shown
    bool is_second_try = false;   // whether the player has already made a mistake in this sequence
    int longest = 0;              // length of the longest sequence that was typed correctly
    int mistakes = 0;             // number of wrong keys tapped in the whole level
    std::vector<Key> human_keys;  // keys that the human uses in this round, from left to right; at most two

    std::array<KeyEffects, KEY_COUNT> keys;
    Fip fip;
    Human human;
    Document document{LETTER_START};
    std::optional<Remark> remark;

    // Returns whether the sequences of this level can contain the key.
    bool is_in_play(Key key) const { return level.keys.find(KEYS[size_t(key)]) != std::string_view::npos; }
    bool accepts_taps() const { return phase == Phase::play && state == State::input && !input_is_over; }
    // Returns the key at a point of the stage, or the nearest one if it is close enough. Returns nullopt otherwise.
    std::optional<Key> key_at(Vec2 point) const;
    int stars() const;

    // ---- the closing scene ----
    std::optional<Vec2> last_hop_from;  // start of the last hop; empty during play, and if the player left the level
    Vec2 resting_place() const { return solo ? desk.warm_keys() : desk.lap(); }
    // Returns the last hop, or nullopt if `last_hop_from` is empty.
    std::optional<LastHop> last_hop() const;
    // Returns whether the Fip has reached its resting place.
    bool has_settled() const;

    void win_now() override;
    void fail_now() override { end_level(false); }
    std::optional<Ending> decided_ending() const override;
    int quit_biscuits() const override { return longest; }
    double purr_volume() const override { return has_settled() ? 0.4 : 0; }
    std::string_view phase_name() const override;

protected:
    void update_always(double dt) override;
    void on_play_begin() override { begin_round(); }
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void update_bot(double dt) override;
    void resized() override;

private:
    void fade_key_effects(double dt);
    Ending make_ending(bool won) const;
    void end_level(bool won);
    void say(std::string_view text, double seconds) { remark = Remark{text, seconds}; }

    // ---- rules_rounds.cpp ----
    void begin_round();
    void choose_human_keys();
    Key choose_next_key();
    void begin_showing_sequence();
    void set_state(State next);
    void update_lit_key();
    void tap(Key key);
    void refuse_tap(Key key);
    void complete_sequence();
    void type_fip_phrase(std::string_view phrase);
    void react_to_mistake();

    // ---- rules_typing.cpp ----
    void update_fip(double dt);
    void begin_move(const Errand& errand);
    void advance_move(double dt);
    void finish_errand(const Errand& errand);
    void type_right_key(Key key);
    void type_wrong_key(Key key);
    void type_letters(const std::string& letters, Writer by);
    void emit_note(Key key);
    void update_human(double dt);
    double wanted_human_lean() const;
    void update_human_typing(double dt);
    // Makes the human look blissful for some seconds, or without a time limit if `seconds` is 0.
    void please_human(double seconds);
    // Plays one of a key's own sounds. `kind` is "key_", "keysoft_" or "oops_".
    void play_key_sound(std::string_view kind, Key key) const;

    size_t sequences_done_ = 0;   // number of sequences that were typed correctly
    double since_bot_acted_ = 0;  // seconds since the built-in player's last turn
};

}  // namespace tuft::rizeziva_viz
