// Vazer Avuv: mice run along the skirting and over the floor. A tap lets the Fip creep; a finger that stays down makes it crouch and wiggle, and
// when it lifts the Fip pounces. Who lets go in the sweet moment of the wiggle, with all its strength gathered, pounces perfectly. Mice in boxes and
// behind the sleeping dog are safe; wind-up ones cost time, cheeky ones steal biscuits.
#pragma once
#include <optional>
#include <vector>

#include "games/vazer_avuv/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::vazer_avuv {

inline constexpr RunSettings SETTINGS = {
    .background = "#E9CDB8",
    .intro_seconds = 3.4, .intro_seconds_without_icons = 1.6,
    .end_card_after = 1.2, .result_after = 2.6, .seconds_after_result = 4,
    .shake_decay = 20,
};

// The floor begins at the skirting's foot; what is nearer is larger.
inline constexpr double WALL_FOOT_Y = 330, NEAR = 614;
constexpr double nearness(double y) {
    const double share = std::clamp((y - WALL_FOOT_Y) / (NEAR - WALL_FOOT_Y), 0.0, 1.45);
    return lerp(0.8, 1.08, share);
}
constexpr double fip_scale(double y) { return 1.3 * nearness(y); }
constexpr double mouse_scale(double y) { return 1.95 * nearness(y); }
constexpr double arm(double y) { return 30 * fip_scale(y); }  // from the Fip's middle to its paws

// A chair stands in the corner: left of its x nobody gets farther back than its y.
inline constexpr Vec2 CHAIR = {108, WALL_FOOT_Y + 70};

// A pounce over so much of the floor: how long it takes, and how high it goes.
constexpr double pounce_seconds(double far) { return 0.3 + far / 900; }
constexpr double pounce_height(double far) { return 16 + 0.24 * far; }

// What mice hide in and the Fip can't stand in: a box, or the dog.
struct Cover {
    double x1, x2, back, front;  // on the floor
    double height;
    double before;               // the line on which one stands in front of it
    bool dog = false;

    bool contains(Vec2 p, double around = 0) const {
        return p.x > x1 - around && p.x < x2 + around && p.y > back - around && p.y < front + around;
    }
    double w() const { return x2 - x1; }
};

struct Hole {
    double x;
    double peek = 0;  // seconds for which somebody looks out
};

struct Mouse {
    enum State : uint8_t { emerges, runs, rests, grabs, bopped, scampers, enters, gone };
    enum End : uint8_t { hole, plate, box };  // of its way

    int id = 0;
    MouseKind kind = MouseKind::plain;
    Vec2 at, velocity = {};
    State state = emerges;
    double state_t = 0;            // seconds in this state
    std::vector<Vec2> path = {};   // it heads for path[next]
    std::vector<bool> stops = {};  // at which of these points it rests; none once it flees
    size_t next = 1;
    End end = hole;
    size_t home = 0;               // the hole it heads for
    double speed = 0;
    int dir = 1;
    double rest = 0;               // how long it stays where it rests
    bool crumb = false, biscuit = false, flees = false;
    double alarm = 0;              // seconds for which it shows its fright
    double beat = 0;               // so they don't run in step
    double shown = 1;              // 0: hidden by the dog
};

// The Fip on the hunt.
struct Fip {
    enum State : uint8_t { sits, creeps, crouches, flies, lands, catches, misses, perches };
    enum Blunder : uint8_t { roll, groom, splat, boing, off_dog };

    Vec2 at = {205, 530};
    double height = 0;      // on a box or the dog
    const Cover* on = nullptr;
    State state = sits;
    Blunder blunder = roll;
    double state_t = 0;     // seconds in this state
    FipTurn turn;
    Spring squash;
    double happy_left = 0;  // seconds
    Vec2 target;            // of its creeping

    double crouched = 0;           // seconds; the wiggle's clock
    double power = 0;              // 0 to 1
    bool sweet = false;            // now is the moment
    double ticked = 0;             // when that was last heard
    bool chattered = false;

    struct Flight {
        Vec2 from, to = {};        // of the body
        Vec2 paws = {};            // where they come down
        double from_height = 0, to_height = 0, arc = 0;
        double seconds = 0;
        bool perfect = false;
        bool hunts = false;        // not just a hop
        const Cover* onto = nullptr;
    };
    std::optional<Flight> flight;

    Vec2 paws() const { return at + Vec2{turn.dir * arm(at.y), 0}; }
    // Where it is: above which point of the floor, and how high.
    struct Place {
        Vec2 floor;
        double height;
    };
    Place place() const;
};

class HuntRun : public Run {
public:
    explicit HuntRun(const GameOptions& options);

    const Level& level;
    const std::vector<Cover> covers;  // the boxes, then the dog
    std::vector<Hole> holes;
    Fip fip;
    std::vector<Mouse> mice;
    double dog_awake = 0;             // seconds left
    int caught = 0, misses = 0, perfects = 0, decoys = 0, stolen = 0;
    int biscuits_earned = 0;
    int plate = 0;                    // biscuits on the plate
    struct Crumb {                    // on its way to the display
        Vec2 from;
        int slot;
        double t = 0;                 // 0 to 1
    };
    std::vector<Crumb> crumbs;
    std::optional<Vec2> toy;          // that consoles the Fip after a lost level
    struct Pounce {
        double t, power;
        bool perfect;
        Vec2 paws;
    };
    std::vector<Pounce> log;          // the last forty

    double time_left() const { return std::max(0.0, level.time_limit - play_t); }
    double floor_end() const { return std::clamp(fit.view.bottom() - 50, NEAR - 14, NEAR + 110); }
    double reach(double power) const { return level.reach * (0.32 + 0.68 * power); }
    // The wiggle is at its height, and all strength gathered.
    bool sweet_now() const;
    std::optional<Vec2> finger() const { return finger_ ? std::optional(finger_->at) : std::nullopt; }
    // Where the paws would come down if the finger let go now; nothing while nobody aims.
    std::optional<Vec2> aim() const;
    bool in_cover(Vec2 p, double around = 0) const;
    bool catchable(const Mouse& mouse) const;
    const Mouse* nearest_mouse(Vec2 to, double within) const;
    // Where it will be in so many seconds, if nothing scares it.
    Vec2 ahead(const Mouse& mouse, double seconds) const;

    // A mouse comes out; of any kind that the level has, where none is given.
    const Mouse& spawn(std::optional<MouseKind> kind = {});

    void win_now() override;
    void fail_now() override;
    int quit_biscuits() const override { return biscuits_earned / 2; }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override { finger_ = {touch.finger, touch.at, t}; }
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return finger_.has_value(); }
    bool press_key(std::string_view name, bool repeat) override;
    void release_key(std::string_view name, bool cancelled) override;
    void resized() override;
    void update_bot(double dt) override;

private:
    const Mouse* prey() const;
    void bot_waits();
    void bot_hunts();
    void end_level(bool won);
    void console();

    // rules_fip.cpp
    void move_fip(double dt);
    void walk_by_keys();
    void creep(double dt);
    void crouch(double dt);
    void watch_mice();
    Vec2 above_head() const;
    void set_state(Fip::State state);
    void get_up();
    void send_to(Vec2 to);
    Vec2 before_covers(Vec2 to, double around = 6) const;
    Vec2 aimed_at(Vec2 finger) const;
    void let_fly(Vec2 finger);
    void hop(Vec2 to);
    Fip::Flight touch_down();
    void land();
    void miss(const Fip::Flight& flight);
    void blunder(Fip::Blunder how, double squash);

    // rules_mice.cpp
    void come_out(double dt);
    MouseKind any_kind();
    size_t any_hole() { return size_t(random() * double(holes.size())); }
    size_t nearest_hole(double x) const;
    Vec2 free_point(std::optional<Vec2> away_from = {});
    std::vector<Vec2> darting(const std::vector<Vec2>& path) const;
    void plan_path(Mouse& mouse, size_t from);
    void move_mouse(Mouse& mouse, double dt);
    void run_on_path(Mouse& mouse, double distance);
    void arrive(Mouse& mouse);
    void go_home(Mouse& mouse, size_t hole);
    void flee(Mouse& mouse, double faster);
    void startle(Vec2 at, double within);
    void spook(Mouse& mouse);
    void bop(Mouse& mouse, bool perfect);

    struct Finger {
        int id;
        Vec2 at;
        double since;  // of t
    };
    std::optional<Finger> finger_;
    double until_mouse_ = 0.9, hush_ = 0;  // seconds; in a hush no mouse dares to come out
    size_t next_cheeky_ = 0;
    int last_id_ = 0;
    double snored_ = 0;

    struct Bot {
        Mulberry32 chance{7};
        double t = 0, since_acted = 0, next = 0;
        std::optional<double> pressed;  // since when
        Vec2 off;                       // how far beside its target it aims
        int target = 0;
    } bot_;
};

}  // namespace tuft::vazer_avuv
