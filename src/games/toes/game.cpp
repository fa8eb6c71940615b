// Shows the mini-game "toes": plays its sounds, draws its parts in the right order, and offers operations to programs
// that drive the game.
#include "art/bedroom.h"
#include "base/numbers.h"
#include "games/common/game.h"
#include "games/toes/picture.h"

namespace tuft {
namespace toes {

// Shared by "mumble" and "wake", so a change here alters both. The second tone starts at 200 ms,
// just before the first ends at 220 ms, which makes them run together.
static constexpr Tone MUMBLE[] = {
    {.hz = 200, .seconds = 0.22, .wave = Wave::triangle, .volume = 0.07, .end_hz = 170},
    {.delay_ms = 200, .hz = 185, .seconds = 0.3, .wave = Wave::triangle, .volume = 0.07, .end_hz = 140}};
// Both pat sounds begin with PAT and end with SPARK. They differ in the tones between: a perfect
// pat has a higher second tone and an additional third one.
static constexpr Tone PAT = {.hz = 620, .seconds = 0.07, .volume = 0.12, .end_hz = 900},
                      SPARK = {.delay_ms = 140, .hz = 1400, .seconds = 0.06, .volume = 0.05, .end_hz = 1800};

// The keys are the names that the rules pass to play_sound() and play_ending_sound(), such as
// "out_arm" or "wake". Rename a sound in both places.
static const SoundTable SOUNDS = {
    {"pat",         {PAT, Tone{.delay_ms = 60, .hz = 980, .seconds = 0.09, .volume = 0.08, .end_hz = 1100}, SPARK}},
    {"pat_perfect", {PAT, Tone{.delay_ms = 60, .hz = 1250, .seconds = 0.09, .volume = 0.08, .end_hz = 1500},
                     Tone{.delay_ms = 130, .hz = 1760, .seconds = 0.12, .wave = Wave::triangle, .volume = 0.04}, SPARK}},
    {"sock",        {Tone{.hz = 300, .seconds = 0.16, .wave = Wave::square, .volume = 0.05, .end_hz = 180}, Sfx{.tag = "thud", .volume = 0.45}}},
    {"thud",        {Sfx{.tag = "thud", .volume = 0.45}}},
    {"out_toes",    {Tone{.hz = 520, .seconds = 0.08, .volume = 0.04, .end_hz = 700}}},
    {"out_arm",     {Tone{.hz = 300, .seconds = 0.08, .volume = 0.04, .end_hz = 240}, Tone{.hz = 900, .seconds = 0.08, .volume = 0.035, .end_hz = 720}}},
    {"snore",       {Noise{.seconds = 0.45, .volume = 0.035, .low_cut_hz = 260}, Tone{.hz = 88, .seconds = 0.45, .volume = 0.05, .end_hz = 70}}},
    // Phones hardly play the low notes of the mumbling, so it has higher notes, too.
    {"mumble",      {MUMBLE[0], MUMBLE[1], Tone{.hz = 600, .seconds = 0.22, .volume = 0.03, .end_hz = 510},
                     Tone{.delay_ms = 200, .hz = 555, .seconds = 0.3, .volume = 0.03, .end_hz = 420}}},
    {"win",         {Sfx{.tag = "win"}, Sfx{.delay_ms = 700, .tag = "purr"}}},
    {"wake",        {MUMBLE[0], MUMBLE[1], Sfx{.delay_ms = 500, .tag = "hmm"}, Sfx{.delay_ms = 1300, .tag = "purr"}}},
    {"time",        {Tone{.hz = 330, .seconds = 0.3, .volume = 0.08, .end_hz = 240}}},
};

// Names for a program that drives the game, in the order of Target::Kind and Target::State.
static constexpr std::string_view KINDS[] = {"toes", "arm", "twitch", "sock"};
// targets_json() indexes this array with target.state(), so a new state needs its name at the same
// position here.
static constexpr std::string_view STATES[] = {"wait", "peek", "out", "tuck"};

// Connects the rules in ToesRun to the screen and to programs that drive the game. It has no
// fields of its own: what it draws and reports comes from `run`, so the pictures and the reported
// state agree.
class ToesGame final : public GameOf<ToesRun> {
public:
    explicit ToesGame(const GameOptions& options) : GameOf(options) {
        // dbg_spawn [kind, lane]: makes something come out of the bed. `kind` is one of KINDS.
        operations.add("dbg_spawn", [this](const Arguments& a) {
            // The position in KINDS becomes the enum value, so "arm" at index 1 gives
            // Target::Kind(1). An unknown name does nothing. The lane needs no check here, because
            // bring_out() clamps it to the existing lanes and removes whatever occupies it.
            const auto kind = std::find(std::begin(KINDS), std::end(KINDS), a.text(0));
            if (kind != std::end(KINDS)) run.bring_out(Target::Kind(kind - std::begin(KINDS)), a.integer(1, 1));
        });
        operations.add_alias("dbg_wake", "dbg_fail");
        operations.add_alias("dbg_finish_now", "dbg_send_now");
        operations.add_alias("snap", "state");
    }

private:
    // Paints from back to front, so the order of the calls decides what covers what.
    void draw(Ctx& c) override {
        const bool shows_glasses = run.options.human_look.glasses != 0;
        // Only the still background belongs in this cached layer. The fairy lights depend on
        // run.night_t, so they are drawn afresh on top of it.
        draw_cached_layer(c, 0, [&](Ctx& c) { night_bedroom(c, view(), {.shows_glasses = shows_glasses}); });
        fairy_lights(c, view(), run.night_t, hud_top() + 66);

        draw_sleeper(c, run);
        draw_targets_below_duvet(c, run);
        draw_duvet(c);
        draw_targets_on_duvet(c, run);
        // Once the hug begins, draw_fip_by_bed() draws nothing, so the Fip does not appear both in
        // the human's arms and at the foot of the bed.
        draw_hug(c, run);
        draw_fip_by_bed(c, run);
        draw_paw_prints(c, run);
        draw_effects(c, run.effects);
        draw_mumbling(c, run);

        // The vignette, the display and the cards keep still while the scene shakes. The lessons
        // come last, so that their veil also dims the display.
        draw_without_shake(c, [&](Ctx& c) {
            draw_cached_layer(c, 1, [&](Ctx& c) { vignette(c, view(), 0.3); });
            draw_display(c, run);
            draw_ending(c, run);
            draw_lessons(c, run);
        });
    }

    // Draws the duvet, which moves with the sleeper's breath, or is lifted when the sleeper sits up.
    void draw_duvet(Ctx& c) {
        // `breaths` counts whole breaths, so its fraction sets the height of the duvet: .25 gives
        // a breath of 1, and .75 gives 0. In levels with snoring, one breath lasts one
        // snore_interval. As soon as the sleeper begins to sit up, the breath is held at 0 and
        // only the lift moves the duvet: half sat up gives a lift of 8.
        const double sitting_up = run.sitting_up();
        const double breath = sitting_up > 0 ? 0 : 0.5 + 0.5 * std::sin(TAU * run.breaths);
        duvet(c, {.breath = breath, .lift = 16 * sitting_up});
    }

    // Driving programs read these keys, several of which differ from the names of the fields:
    // "stir" is the wakefulness, and "thumps" counts the misses. `ending` is empty until the level
    // finishes, so "stars" is 0 until then, and also after a loss. Positions pass through
    // view_point() because the rules work in stage units.
    void add_state(Json& state) const override {
        state.update({{"stir", run.wakefulness},
                      {"stirred", run.has_mumbled},
                      {"pats", run.pats},
                      {"goal", run.level.goal},
                      {"time", run.time_left},
                      {"streak", run.streak},
                      {"best", run.best_streak},
                      {"thumps", run.misses},
                      {"socks", run.sock_pats},
                      {"earned", run.biscuits_earned},
                      {"targets", targets_json()},
                      {"beat", run.since_snore},
                      {"mumble", run.mumble_seconds_left},
                      {"stars", run.ending ? run.ending->stars : 0},
                      {"bed", view_point({200, 400})},
                      {"pause", view_point(run.quit_button())},
                      {"leave", view_point(run.overlay_quit_button())}});
        // "hop" is negative while the Fip crouches, from 0 to 1 in the air, and at least 1 on the
        // ground.
        state["fip"] = json_point(run.fip.at, {{"hop", run.fip.hop_progress},
                                               {"swat", run.fip.swat_seconds_left},
                                               {"dir", run.fip.turn.dir}});
    }

    // Lists the targets in the order of run.targets, which is the order in which they were added.
    // Use "lane" to tell them apart, not the index.
    Json targets_json() const {
        Json targets = Json::array();
        for (const Target& target : run.targets) {
            const Json at = view_point(target.tap_point());
            // Tells whether a pat would count as a hit, not whether it is wise: a sock in reach is
            // hittable, although patting it disturbs the sleeper. A patted target stays in the
            // list while it retreats, so it has to be excluded here.
            const bool is_hittable = target.kind != Target::twitch && target.is_in_reach() && !target.was_patted();
            targets.push_back({{"lane", target.lane},
                               {"kind", KINDS[target.kind]},
                               {"phase", STATES[target.state()]},
                               {"hittable", is_hittable},
                               {"x", at[0]},
                               {"y", at[1]}});
        }
        return targets;
    }
};

}  // namespace toes

// A const object at namespace scope is private to its source file by default. This declaration
// gives GAME_toes external linkage, so that other files can refer to it.
extern const GameEntry GAME_toes;
const GameEntry GAME_toes = game_entry<toes::ToesGame, toes::LEVELS>("toes", toes::SOUNDS);

}  // namespace tuft
