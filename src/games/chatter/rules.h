// Radodud: the Fip talks to the birds at the window. A bird sings a short call; whoever taps it back in the same rhythm is understood, and who is
// understood often enough has a friend. Taps out of time make the Fip eager, until it thumps on the glass and the garden is empty for a while.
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

// A way through the air, in seconds of play.
struct Flight {
    Vec2 from, over, to;
    double began, seconds;

    Vec2 at(double now) const;
};

struct Bird {
    enum State : uint8_t {
        comes, settles, waits, calls, listens,  // in the garden
        hops, charms, parts,                    // a friend: to the window box, on it, and away
        flees, away,                            // scared
        leaves, gone,
    };

    int id;
    Visitor kind;
    State state = comes;
    double state_began = 0;        // when that began
    Vec2 at = {};                  // its feet
    int dir = 1;
    const Perch* perch = nullptr;  // where it sits, or will; a friend's is on the window box
    Vec2 seat = {};                // a friend's place, about which it struts
    std::optional<Flight> flight = {};
    int talks = 0;                 // good ones
    int patience = 0;
    // What it shows; each runs down to 0.
    double sings = 0, pecks = 0;   // seconds
    double flinch = 0, squash = 0; // 1 to 0

    void set_state(State next, double now) { state = next, state_began = now; }
    const BirdKind& traits() const { return BIRDS[kind]; }
    bool in_garden() const { return state <= listens; }
    bool is_friend() const { return state >= hops && state <= parts; }
    bool can_be_tapped() const { return state > comes && in_garden(); }
    Vec2 middle() const { return at - Vec2{0, 9 * BIRD_SCALE * traits().size}; }
    Vec2 above_head() const { return at - Vec2{0, 16 * BIRD_SCALE * traits().size + 12}; }
    double reach() const { return 24 * traits().size + 4; }
};

// A call and its answer, on one clock: seconds of play.
struct Talk {
    struct Beat {
        enum Answer : uint8_t { open, hit, missed, passed, fooled };  // passed, fooled: of a tease, which wants no answer
        double at;
        bool tease = false, teased = false;  // teased: it has sounded
        Answer answer = open;
    };
    int number;
    int bird;                    // its id
    std::vector<double> notes;   // when the call's notes sound
    size_t sung = 0;
    double call_ends;
    std::vector<Beat> beats;
    double ends;
};

struct Squirrel {
    enum State : uint8_t { runs, climbs, eats, flees } state = runs;
    Vec2 at;
    double state_t = 0;
    int taps = 0;
    double puff = 0, turned = 0;

    static constexpr Vec2 REACH = {HOOK.x + 26, FEEDER_FOOT - 4};  // where it sits and eats
    void set_state(State next) { state = next, state_t = 0; }
    int dir() const { return state == flees ? 1 : -1; }  // it comes from the right, and goes back there
    Vec2 middle() const { return at - Vec2{0, 6}; }
    bool at_feeder() const { return state == climbs || state == eats; }
};

// The Fip on its cushion.
struct Fip {
    FipTurn turn;
    double chats = 0, thumps = 0, happy_left = 0, wiggles = 0;  // seconds left
    double gaze = 0;
    double low = 0;         // how far it has crouched, 0 to 1
};

// Rings that spread: from a bird that sings, from an answer that is right, from a thump on the glass.
struct Ring {
    enum Kind : uint8_t { note, answer, thump } kind;
    Vec2 at;
    double radius;
    Colour colour;
    double t = 0;

    double seconds() const { return kind == note ? 0.5 : kind == answer ? 0.35 : 0.8; }
};

// Friends who come back when all is over.
struct Guest {
    Visitor kind;
    Vec2 from, at;
    const Perch* place;
    double wait;
    bool flies = true;
    double sings = 0;
};

class ChatterRun : public Run {
public:
    explicit ChatterRun(const GameOptions& options);

    const Level& level;
    const std::vector<Visitor> book;  // whose stickers there are, in order
    Stickers stickers;
    std::vector<Bird> birds;
    size_t arrived = 0;               // of the level's visits
    std::optional<Talk> talk;
    std::optional<Squirrel> squirrel;
    Fip fip;
    std::vector<Ring> rings;
    std::vector<Guest> guests;
    std::vector<bool> parted;         // who has left so far: as a friend or not
    int streak = 0, best_streak = 0, hits = 0, misses = 0;
    double eager = 0;                 // taps out of time, which are forgotten slowly
    int eager_taps = 0;               // of these in all
    int thumps = 0, shooed = 0;

    int friends() const;
    int stars() const { return stars_for(level, friends(), best_streak); }
    const Bird* singer() const;
    bool crouches() const;            // the Fip, to leap at who sings
    const Bird* bird(int id) const;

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
    // rules_birds.cpp
    bool taken(const Perch& perch) const;
    const Perch* free_perch(Visitor kind, const Perch* rather = nullptr);
    Vec2 edge(double near_x);
    void fly(Bird& bird, Vec2 to, double seconds, Bird::State state);
    void land(Bird& bird);
    void arrive(double dt);
    bool spawn(Visitor kind);
    void move(Bird& bird, double dt);
    void charm(Bird& bird, double dt);
    void befriend(Bird& bird);
    void leave(Bird& bird);

    // rules_talk.cpp
    Bird& talker();
    void begin_talk(double dt);
    void go_on_talking();
    void judge();
    void answer(Bird& bird);
    void miss(Talk::Beat& beat);

    // rules_fip.cpp
    void move_fip(double dt);
    void chatter_at(double x);
    void face(double x);
    void jump_the_gun(Bird& bird, bool fooled);
    void thump(Bird& tapped);
    void emit_small_heart(Vec2 at);
    void emit_sparks(Vec2 at);
    void note(const Bird& bird, Colour colour);
    void send_sticker(Visitor kind, Vec2 from);

    // rules_squirrel.cpp
    void move_squirrel(double dt);
    void tap_squirrel();

    void end_level();

    int next_id_ = 1, talks_ = 0;
    double until_arrival_ = 0.6, until_talk_ = 0.4, calm_after_ = 0;
    size_t squirrels_ = 0;            // that have come
    bool said_above_ = false;
    std::pair<int, size_t> bot_last_ = {};  // talk and beat it has answered
    double bot_squirrel_ = -9;
};

}  // namespace tuft::chatter
