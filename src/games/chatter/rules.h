// The rules of the mini-game "chatter". The Fip sits at the window and talks to the birds in the garden. A bird sings a
// short call. The player answers by tapping the bird in the same rhythm, each time a closing ring reaches it. After
// enough successful talks, the bird becomes a friend, and the player gets its sticker.
//
// Magpies also tease: they add a false beat with a dashed ring, which the player must not answer.
//
// Mistimed taps make the Fip eager. After several of them it thumps on the glass, which scares all birds away for a
// while. In some levels, a squirrel occupies the feeder until the player taps it three times.
//
// All positions are in stage units, 400 wide and 740 high; y points down. Unless a comment says otherwise, times are in
// seconds of play, on the clock `play_t`.
#pragma once
#include <optional>
#include <vector>

#include "games/chatter/garden.h"
#include "games/chatter/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"
#include "rules/minigame/stickers.h"

namespace tuft::chatter {

inline constexpr RunSettings SETTINGS = {.stage = {.h = 740}, .end_card_after = 3};
inline constexpr double BIRD_SCALE = 2.6;

// A bird's flight along a quadratic Bézier curve.
struct Flight {
    Vec2 from, control, to;
    double began;    // time at which the flight began
    double seconds;  // length of the flight

    // Returns the position at the time `now`.
    Vec2 at(double now) const;
};

struct Bird {
    // is_in_garden(), is_friend() and can_be_tapped() rely on this order.
    enum State : uint8_t {
        // ---- a visitor ----
        arrives,
        settles,           // looks around after landing
        waits,             // waits for a talk
        calls,             // sings its call
        listens,           // waits for the answer
        // ---- a new friend ----
        flies_to_box,
        charms,            // shows its joy on the window box
        leaves_as_friend,
        // ---- frightened by a thump ----
        flees,
        away,              // out of sight; it will come back
        // ---- out of patience ----
        leaves,
        gone,              // to be removed
    };

    int id;
    Visitor kind;
    State state = arrives;
    double state_began = 0;        // time at which the state began
    Vec2 at = {};                  // position of the feet
    int dir = 1;                   // 1 if the bird looks to the right, −1 to the left
    const Perch* perch = nullptr;  // the perch on which the bird sits or will land; null if it has none
    Vec2 seat = {};                // position of a new friend's perch; a pigeon struts around this point
    std::optional<Flight> flight = {};
    int good_talks = 0;            // number of successful talks
    int patience = 0;              // number of failed talks until the bird leaves; repeated thumps reduce it, too

    // ---- animation ----
    double sing_seconds_left = 0;  // seconds until the bird closes its beak
    double peck_seconds_left = 0;  // seconds until the bird stops pecking
    double flinch = 0;             // how startled the bird is, 0 to 1
    double squash = 0;             // how much the landing squashes the bird, 0 to 1

    void set_state(State new_state, double now) {
        state = new_state;
        state_began = now;
    }
    const BirdKind& traits() const { return BIRDS[kind]; }
    // Returns whether the bird is a visitor that arrives, sits in the garden or talks.
    bool is_in_garden() const { return state <= listens; }
    bool is_friend() const { return state >= flies_to_box && state <= leaves_as_friend; }
    bool can_be_tapped() const { return state > arrives && is_in_garden(); }
    Vec2 middle() const { return at - Vec2{0, 9 * BIRD_SCALE * traits().size}; }
    Vec2 above_head() const { return at - Vec2{0, 16 * BIRD_SCALE * traits().size + 12}; }
    // Returns the radius of the dashed ring around the bird. The player should tap when a closing ring reaches it.
    double ring_radius() const { return 24 * traits().size + 4; }
};

// A bird's call and the player's answer.
struct Talk {
    // A moment at which the player should tap, or must not tap if it is a tease.
    struct Beat {
        enum Answer : uint8_t {
            open,    // not decided yet
            hit,     // answered in time
            missed,
            passed,  // the player rightly ignored a tease
            fooled,  // the player answered a tease
        };
        double time;
        bool is_tease = false;
        bool has_tease_sounded = false;  // whether the sound of the tease has been played
        Answer answer = open;
    };
    int number;                      // 1 for the first talk of the run
    int bird_id;
    std::vector<double> note_times;  // times at which the bird sings its notes
    size_t notes_sung = 0;
    double call_ends;                // time at which the bird begins to listen
    std::vector<Beat> beats;
    double ends;                     // time at which the talk is judged
};

struct Squirrel {
    enum State : uint8_t {
        runs,    // along the branch
        climbs,  // down to the feeder
        eats,
        flees,
    } state = runs;
    Vec2 at;                      // position of the feet
    double seconds_in_state = 0;
    int taps = 0;                 // number of times that the player has tapped the squirrel
    double puff = 0;              // how much the squirrel's tail is puffed up, 0 to 1
    double angle = 0;             // rotation of the climbing squirrel, in radians

    static constexpr Vec2 EATS_AT = {HOOK.x + 26, FEEDER_FOOT - 4};
    static constexpr double CLIMB_UP_SECONDS = 0.45;  // when it flees, it first climbs from the feeder to the branch
    void set_state(State new_state) {
        state = new_state;
        seconds_in_state = 0;
    }
    // Returns 1 if the squirrel looks to the right, −1 to the left. It looks to the right only while it flees.
    int dir() const { return state == flees ? 1 : -1; }
    Vec2 middle() const { return at - Vec2{0, 6}; }
    bool is_at_feeder() const { return state == climbs || state == eats; }
};

// The Fip on its cushion.
struct Fip {
    FipTurn turn;
    double chatter_seconds_left = 0;  // seconds until the Fip stops chattering
    double thump_seconds_left = 0;    // seconds until the Fip has finished thumping on the glass
    double happy_seconds_left = 0;    // seconds until the Fip stops looking happy
    double wiggle_seconds_left = 0;   // seconds until the Fip stops wiggling after a mistimed tap
    double gaze = 0;                  // direction in which the Fip's eyes look, from −1 (backward) to 1 (forward)
    double crouch_progress = 0;       // how far the Fip has crouched, 0 to 1
};

// A ring that spreads and fades.
struct Ring {
    enum Kind : uint8_t {
        note,    // a bird sings a note
        answer,  // the player has answered in time
        thump,   // the Fip thumps on the glass
    } kind;
    Vec2 at;
    double radius;  // radius at the beginning; a thump has two rings with fixed sizes instead
    Colour colour;
    double t = 0;   // seconds since the ring appeared

    // Returns how long the ring is visible.
    double seconds() const {
        switch (kind) {
            case note: return 0.5;
            case answer: return 0.35;
            default: return 0.8;
        }
    }
};

// A friend that comes back to sing in the closing scene.
struct Guest {
    Visitor kind;
    Vec2 from, at;         // start of the guest's flight, and the guest's present position
    const Perch* place;    // perch on which the guest lands
    double wait;           // seconds from the beginning of the closing scene until the guest's flight begins
    bool is_flying = true;
    double sing_seconds_left = 0;  // seconds until the guest closes its beak
};

class ChatterRun : public Run {
public:
    explicit ChatterRun(const GameOptions& options);

    // ---- state, for the drawing to read ----
    const Level& level;
    const std::vector<Visitor> book;   // the kinds in the sticker book, in the order of `stickers`
    Stickers stickers;
    std::vector<Bird> birds;
    size_t visits_begun = 0;           // number of the level's visits that have begun
    std::optional<Talk> talk;          // empty between two talks
    std::optional<Squirrel> squirrel;
    Fip fip;
    std::vector<Ring> rings;
    std::vector<Guest> guests;
    std::vector<bool> became_friend;   // for each bird that became a friend or left for good: whether it is a friend
    int streak = 0, best_streak = 0;   // numbers of correct answers in a row
    int hits = 0, misses = 0;          // numbers of answered and missed beats
    double eagerness = 0;              // number of recent mistimed taps; it slowly falls back to 0
    int mistimed_taps = 0;             // number of mistimed taps in the whole level
    int thumps = 0;                    // number of times that the Fip has thumped on the glass
    int squirrels_shooed = 0;          // number of squirrels that the player has driven away

    // Returns how many birds have become friends.
    int friends() const;
    int stars() const { return stars_for(level, friends(), best_streak); }
    // Returns the bird that takes part in the current talk, or null if there is no talk.
    const Bird* singer() const;
    // Returns whether the Fip crouches, ready to leap.
    bool is_crouching() const;
    // Returns null if there is no bird with this id.
    const Bird* find_bird(int id) const;

    double purr_volume() const override { return phase == Phase::end && !ending->quit ? 0.4 : 0; }
    int quit_biscuits() const override { return friends(); }
    void win_now() override;
    void fail_now() override;

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void update_bot(double dt) override;

private:
    // ---- rules_birds.cpp ----
    // Returns whether the perch can't be used now, because a bird has it. The perches on the feeder are also taken
    // while the squirrel is there or on its way.
    bool is_taken(const Perch& perch) const;
    // Returns `preferred` if it is free, or else a random free perch that suits the kind. Returns null if all are
    // taken.
    const Perch* choose_perch(Visitor kind, const Perch* preferred = nullptr);
    // Returns a random point off the left or right edge of the stage, usually the edge that is nearer to `near_x`.
    Vec2 random_point_outside(double near_x);
    void begin_flight(Bird& bird, Vec2 to, double seconds, Bird::State state);
    void land(Bird& bird);
    void update_arrivals(double dt);
    // Makes a new bird fly in. Returns false if it has no free perch.
    bool try_add_bird(Visitor kind);
    void update_bird(Bird& bird, double dt);
    void return_to_garden(Bird& bird);
    // Returns the free perch on the window box that is nearest to the bird, or null if all are taken.
    const Perch* nearest_free_box_perch(const Bird& bird) const;
    void befriend(Bird& bird);
    void update_charming(Bird& bird, double dt);
    void leave_for_good(Bird& bird);

    // ---- rules_talk.cpp ----
    // Returns the bird of the current talk. There must be one.
    Bird& talking_bird();
    void update_talk_pause(double dt);
    Bird* next_singer();
    void begin_talk(Bird& bird);
    void update_talk();
    void sing_due_notes(Bird& bird);
    void update_beat(Talk::Beat& beat, Bird& bird);
    void end_talk();
    void tap_bird(Bird& bird);
    void hit_beat(Talk::Beat& beat, const Bird& bird);
    void miss_beat(Talk::Beat& beat);

    // ---- rules_fip.cpp ----
    void update_fip(double dt);
    const Bird* watched_bird() const;
    void chatter_at(double x);
    void face(double x);
    // Responds to a tap at the wrong time. `fooled` means that the player has answered a tease.
    void count_mistimed_tap(Bird& bird, bool fooled);
    void thump_on_glass(Bird& tapped);
    void frighten(Bird& bird);
    void emit_small_heart(Vec2 at);
    void emit_sparks(Vec2 at);
    void emit_note(const Bird& bird, Colour colour);
    void send_sticker(Visitor kind, Vec2 from);

    // ---- rules_squirrel.cpp ----
    void update_squirrel(double dt);
    void try_add_squirrel();
    void tap_squirrel();

    // ---- rules.cpp ----
    void end_level();
    void invite_guests();
    void update_guest(Guest& guest, double dt);
    void bot_tap(Vec2 at);
    void bot_answer_bird();
    void bot_shoo_squirrel();

    int next_id_ = 1;                 // id of the next bird
    int talks_ = 0;                   // number of talks so far
    double until_arrival_ = 0.6;      // seconds until the next bird may arrive
    double until_talk_ = 0.4;         // seconds until the next talk may begin
    double until_calming_ = 0;        // seconds until the Fip's eagerness begins to fall
    size_t squirrels_arrived_ = 0;    // number of squirrels that have appeared so far
    bool last_word_was_above_ = false;  // whether the Fip's last word appeared above its head, not beside it

    // ---- the built-in player ----
    // The beat that the built-in player answered last: the number of its talk, and its index there.
    std::pair<int, size_t> bot_last_beat_ = {};
    double bot_tapped_squirrel_at_ = -9;  // time at which the built-in player last tapped a squirrel, on the clock `t`
};

}  // namespace tuft::chatter
