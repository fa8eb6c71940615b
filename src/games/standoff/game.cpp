/*
 * Runs one mini-game by joining a simulation, which it only reads when it draws or reports, to
 * sounds, pictures and test operations. Each frame derives the options of three figures from the
 * run, advances them by the time since the last frame, and then paints from back to front. Scenery
 * that depends only on the view is cached in layers, and whatever moves is painted between or
 * above them. The test operations change the run directly, and the state report turns it into
 * short keys and names. The sound table and the levels reach the rest of the program through the
 * entry at the end.
 */
#include "games/common/game.h"
#include "games/standoff/picture.h"

namespace tuft {
namespace standoff {

// The blink sounds start their bells 110 ms apart, at 120, 230 and 340 ms. Since each bell lasts
// 350 ms, they overlap and ring as a rising chord.
static SoundStep bell(double delay_ms, double hz) {
    return Tone{.delay_ms = delay_ms, .hz = hz, .seconds = 0.35, .volume = 0.04};
}
// The chirp lasts 30 ms, so starts at 0, 60 and 120 ms leave 30 ms of silence between chirps.
static SoundStep cricket_chirp(double delay_ms) {
    return Tone{.delay_ms = delay_ms, .hz = 4200, .seconds = 0.03, .volume = 0.004};
}
static const SoundStep TAP = Tone{.hz = 660, .seconds = 0.05, .volume = 0.03, .end_hz = 700};
static const SoundStep FIP_CHIRP = Sfx{.tag = "chirp", .volume = 0.55};

// TAP and FIP_CHIRP must stay above this table. Objects in one file are initialised from top to
// bottom, and the table copies both.
static const SoundTable SOUNDS = {
    {"tap",      {TAP}},
    {"tick",     {TAP}},
    {"breath",   {Noise{.seconds = 0.28, .volume = 0.018, .low_cut_hz = 900}}},
    {"chime",    {Tone{.hz = 1047, .seconds = 0.5, .volume = 0.035},
                  Tone{.hz = 1568, .seconds = 0.35, .volume = 0.015}}},
    {"blink1",   {FIP_CHIRP, bell(120, 784)}},
    {"blink2",   {FIP_CHIRP, bell(120, 784), bell(230, 988)}},
    {"blink3",   {FIP_CHIRP, bell(120, 784), bell(230, 988), bell(340, 1175)}},
    {"nbChirp",  {Sfx{.tag = "chirp", .volume = 0.45}}},
    {"hmm",      {Sfx{.tag = "hmm", .volume = 0.4}}},
    // Phones can't play the deep tones of the next two sounds well, so each sound has a higher tone, too.
    {"grumble",  {Tone{.hz = 150, .seconds = 0.32, .wave = Wave::triangle, .volume = 0.04, .end_hz = 120},
                  Tone{.hz = 156, .seconds = 0.32, .volume = 0.02, .end_hz = 124},
                  Tone{.hz = 600, .seconds = 0.32, .volume = 0.02, .end_hz = 480}}},
    {"tense",    {Tone{.hz = 190, .seconds = 0.25, .wave = Wave::triangle, .volume = 0.035, .end_hz = 170},
                  Tone{.hz = 570, .seconds = 0.25, .volume = 0.02, .end_hz = 510}}},
    {"rustle",   {Sfx{.tag = "rustle", .volume = 0.3}}},
    {"flutter",  {Sfx{.tag = "flutter", .volume = 0.25}}},
    {"tweet",    {Sfx{.tag = "tweet", .volume = 0.45}}},
    {"call",     {Tone{.hz = 523, .seconds = 0.22, .volume = 0.05},
                  Tone{.delay_ms = 230, .hz = 392, .seconds = 0.36, .volume = 0.05}}},
    {"swat",     {Sfx{.tag = "swat", .volume = 0.35}}},
    {"slip",     {Sfx{.delay_ms = 250, .tag = "fail", .volume = 0.45}}},
    {"pads",     {Sfx{.tag = "footsteps", .volume = 0.25}}},
    {"hop",      {Sfx{.tag = "hop", .volume = 0.6}}},
    {"land",     {Sfx{.tag = "land", .volume = 0.6}}},
    {"boop",     {Tone{.hz = 1320, .seconds = 0.12, .volume = 0.05, .end_hz = 1760},
                  Tone{.hz = 660, .seconds = 0.2, .volume = 0.03}}},
    {"cricket",  {cricket_chirp(0), cricket_chirp(60), cricket_chirp(120)}},
    {"star",     {Sfx{.tag = "star", .volume = 0.4}}},
    {"chatter",  {Sfx{.tag = "chatter", .volume = 0.4}}},
};

// Names for a program that drives the game, in the order of the enums.
static constexpr std::string_view DISTRACTION_NAMES[] = {"moth", "leaf", "bird", "hedgehog", "human", "display"};
// The stage itself is the index into this list, so a new stage needs a name at the same position.
static constexpr std::string_view DISTRACTION_STAGE_NAMES[] = {"tele", "active", "leave"};
static constexpr std::string_view GAZE_NAMES[] = {"stare", "lead", "tell", "fake"};
static constexpr std::string_view WALK_REASON_NAMES[] = {"puff", "react", "look"};

// Returns the distraction with this name, or a moth if there is none.
static DistractionKind distraction_by_name(std::string_view name) {
    // The position becomes the enum value, so "bird" at index 2 gives DistractionKind::bird, and
    // "display" at index 5 gives DistractionKind::show_off.
    for (size_t i = 0; i < std::size(DISTRACTION_NAMES); i++)
        if (DISTRACTION_NAMES[i] == name) return DistractionKind(i);
    return DistractionKind::moth;
}

class StareGame final : public GameOf<StareRun> {
public:
    // The operations capture `this`, so they are only valid as long as this object stays where it
    // is.
    explicit StareGame(const GameOptions& options) : GameOf(options) { add_stare_operations(); }

private:
    // ---- drawing ----

    void draw(Ctx& c) override {
        // All three figures are updated before anything is painted, because draw_window and
        // draw_fip_figure below paint them in the state they have by then.
        human_.update(human_options(run), since_drawn());
        neighbour_.update(neighbour_options(run), since_drawn());
        fip_.update(fip_options(run), since_drawn());
        // The drawing function gets nothing but the view. Anything that depends on the run or on
        // time would freeze in the cached picture, which is why the twinkling is painted
        // separately on top.
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_garden(c, view()); });
        draw_twinkling(c, run);
        draw_window(c, run, human_);
        // This depth comes before the neighbour, so a distraction at the fence passes behind it.
        // The lawn depth passes in front of the neighbour and the bush but behind the Fip, and the
        // front depth covers the Fip, too.
        draw_distraction(c, run, Depth::fence);
        draw_blink_glow(c, run);
        neighbour_.draw(c);
        // The widest puffs of the bush reach 195 to the left of BUSH_X: 100 units, scaled by 1.95.
        // The limit of 210 leaves a margin of 15, and must grow if the bush does.
        const bool is_bush_visible = view().right() > BUSH_X - 210;
        if (is_bush_visible) draw_cached_layer(c, 1, draw_bush);
        draw_distraction(c, run, Depth::lawn);
        draw_fip_figure(c, run, fip_);
        draw_distraction(c, run, Depth::front);
        draw_effects(c, run.effects);
        draw_display(c, run);
        draw_cards(c, run);
    }

    // ---- for a program that drives the game ----

    // Adds the operations that only this game has:
    //   dbg_press [finger]         puts a finger down, which begins a stare; the operation dbg_release lifts it
    //   dbg_tell                   makes the neighbour announce a slow blink
    //   dbg_distract [name]        begins a distraction
    //   dbg_set_tension [tension]  sets the tension, 0 to 1
    //   dbg_quiet [on]             whether blinks and distractions no longer begin on their own
    void add_stare_operations() {
        // The caller chooses only the finger. The touch itself is always at the point (200, 600).
        operations.add("dbg_press", [this](const Arguments& a) {
            run.touch(Run::TouchPhase::down, {a.integer(0, 9), {200, 600}});
        });
        operations.add("dbg_tell", [this] { run.announce_blink(); });
        operations.add("dbg_distract", [this](const Arguments& a) {
            run.distract_with(distraction_by_name(a.text(0)));
        });
        // A value out of range is moved to the nearest limit, so 1.4 sets 1 and -0.2 sets 0.
        operations.add("dbg_set_tension", [this](const Arguments& a) {
            run.tension = std::clamp(a.number(0), 0.0, 1.0);
        });
        operations.add("dbg_quiet", [this](const Arguments& a) { run.has_no_events = a.flag(0, true); });
    }

    void add_state(Json& state) const override {
        const Level& level = run.level;
        // Without a breath, the key "rel" stays in the report with an empty value, so a reader
        // needn't check whether the key exists.
        const Json breath = run.breath_t ? Json(*run.breath_t) : Json();
        state.update({{"holding", run.has_eye_contact()}, {"rel", breath}, {"needUp", run.must_lift_first},
                      {"tension", run.tension}, {"friend", run.friendship}, {"need", level.goal},
                      {"blinks", run.grades}, {"wanders", run.walks}, {"misses", run.missed_blinks},
                      {"ignored", run.ignored_distractions}, {"avg", run.mean_grade()},
                      {"booped", run.have_touched_noses()}});
        state["nb"] = neighbour_state();
        const auto [feet, size] = run.fip_place();
        state["fip"] = json_point(feet, {{"s", size}, {"state", fip_state_name()}});
        // These keys differ from the names of the fields. The first entry of LEVELS gives need 3,
        // win 1.8, lead 1.1, grace 0.75 and tense 0.055.
        state["level_"] = {{"need", level.goal}, {"win", level.blink_seconds}, {"lead", level.warning_seconds},
                           {"grace", level.max_breath_seconds}, {"tense", level.tension_speed}};
        state["dis"] = run.distraction ? distraction_state(*run.distraction) : Json();
        // The key is emptied first and filled only during a walk, so that it is always present.
        state["away"] = Json();
        if (run.walk) state["away"] = {{"why", WALK_REASON_NAMES[run.walk->reason]}, {"t", run.walk->t}};
        if (run.ending && run.ending->won) state["end"]["avg"] = run.mean_grade();
    }

    // The order of the checks decides which name wins if several apply: the end hides a walk, a
    // walk hides the blink phase, and the kind of gaze counts only if none of these holds.
    std::string_view neighbour_mode_name() const {
        if (run.phase == Run::Phase::end) return "friend";
        if (run.walk) return "startled";
        if (run.phase_name() == "blink") return "blinkback";
        return GAZE_NAMES[run.gaze.kind];
    }

    Json neighbour_state() const {
        const Gaze& gaze = run.gaze;
        return {{"mode", neighbour_mode_name()}, {"t", gaze.t}, {"dur", gaze.length}, {"fake", gaze.will_feint},
                {"nextTell", run.until_blink()}, {"x", run.neighbour_x}, {"dir", run.neighbour.dir},
                {"name", run.traits.name}, {"mood", run.traits.mood}};
    }

    // The limits are checked in ascending order, and a time exactly on a limit belongs to the
    // later state: at Meeting::LEAP the answer is already "air".
    std::string_view fip_state_name() const {
        const double t = run.meeting_t();
        if (t < Meeting::CROUCH) return "sit";
        if (t < Meeting::LEAP) return "crouch";
        return t < Meeting::LAND ? "air" : "seat";
    }

    static Json distraction_state(const Distraction& distraction) {
        return {{"kind", DISTRACTION_NAMES[int(distraction.kind)]},
                {"stage", DISTRACTION_STAGE_NAMES[distraction.stage]},
                {"t", distraction.seconds_in_stage},
                {"tele", distraction.approach_seconds},
                {"dur", distraction.stay_seconds}};
    }

    // The figures are members, not locals of draw, because each update continues from the state
    // that the previous frame left.
    HumanFigure human_;
    FipFigure neighbour_, fip_;
};

}  // namespace standoff

// A const object at namespace scope is private to its file by default. This declaration makes the
// entry visible to other files.
extern const GameEntry GAME_standoff;
const GameEntry GAME_standoff =
    game_entry<standoff::StareGame, standoff::LEVELS>("standoff", standoff::SOUNDS, "Vuvidavir Erori-zud");

}  // namespace tuft
