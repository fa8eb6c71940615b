#include "games/common/game.h"
#include "games/standoff/picture.h"

namespace tuft {
namespace standoff {

static SoundStep bell(double at, double hz) { return Tone{.delay_ms = at, .hz = hz, .seconds = 0.35, .volume = 0.04}; }
static SoundStep chirp(double at) { return Tone{.delay_ms = at, .hz = 4200, .seconds = 0.03, .volume = 0.004}; }
static const SoundStep TAP = Tone{.hz = 660, .seconds = 0.05, .volume = 0.03, .end_hz = 700}, HELLO = Sfx{.tag = "chirp", .volume = 0.55};

static const SoundTable SOUNDS = {
    {"tap",      {TAP}},
    {"tick",     {TAP}},
    {"breath",   {Noise{.seconds = 0.28, .volume = 0.018, .low_cut_hz = 900}}},
    {"chime",    {Tone{.hz = 1047, .seconds = 0.5, .volume = 0.035}, Tone{.hz = 1568, .seconds = 0.35, .volume = 0.015}}},
    {"blink1",   {HELLO, bell(120, 784)}},
    {"blink2",   {HELLO, bell(120, 784), bell(230, 988)}},
    {"blink3",   {HELLO, bell(120, 784), bell(230, 988), bell(340, 1175)}},
    {"nbChirp",  {Sfx{.tag = "chirp", .volume = 0.45}}},
    {"hmm",      {Sfx{.tag = "hmm", .volume = 0.4}}},
    {"grumble",  {Tone{.hz = 150, .seconds = 0.32, .wave = Wave::triangle, .volume = 0.04, .end_hz = 120},
                  Tone{.hz = 156, .seconds = 0.32, .volume = 0.02, .end_hz = 124},
                  Tone{.hz = 600, .seconds = 0.32, .volume = 0.02, .end_hz = 480}}},  // what a phone has of it
    {"tense",    {Tone{.hz = 190, .seconds = 0.25, .wave = Wave::triangle, .volume = 0.035, .end_hz = 170},
                  Tone{.hz = 570, .seconds = 0.25, .volume = 0.02, .end_hz = 510}}},  // what a phone has of it
    {"rustle",   {Sfx{.tag = "rustle", .volume = 0.3}}},
    {"flutter",  {Sfx{.tag = "flutter", .volume = 0.25}}},
    {"tweet",    {Sfx{.tag = "tweet", .volume = 0.45}}},
    {"call",     {Tone{.hz = 523, .seconds = 0.22, .volume = 0.05}, Tone{.delay_ms = 230, .hz = 392, .seconds = 0.36, .volume = 0.05}}},
    {"swat",     {Sfx{.tag = "swat", .volume = 0.35}}},
    {"slip",     {Sfx{.delay_ms = 250, .tag = "fail", .volume = 0.45}}},
    {"pads",     {Sfx{.tag = "footsteps", .volume = 0.25}}},
    {"hop",      {Sfx{.tag = "hop", .volume = 0.6}}},
    {"land",     {Sfx{.tag = "land", .volume = 0.6}}},
    {"boop",     {Tone{.hz = 1320, .seconds = 0.12, .volume = 0.05, .end_hz = 1760}, Tone{.hz = 660, .seconds = 0.2, .volume = 0.03}}},
    {"cricket",  {chirp(0), chirp(60), chirp(120)}},
    {"star",     {Sfx{.tag = "star", .volume = 0.4}}},
    {"chatter",  {Sfx{.tag = "chatter", .volume = 0.4}}},
};

static constexpr std::string_view LURES[] = {"moth", "leaf", "bird", "hedgehog", "human", "display"};

class StareGame final : public GameOf<StareRun> {
public:
    explicit StareGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    void draw(Ctx& c) override {
        human_.update(human_shown(run), since_drawn());
        neighbour_.update(neighbour_shown(run), since_drawn());
        fip_.update(fip_shown(run), since_drawn());
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_garden(c, view()); });
        paint_twinkles(c, run);
        paint_window(c, run, human_);
        paint_visitor(c, run, Depth::fence);
        paint_tell(c, run);
        neighbour_.draw(c);
        if (view().right() > BUSH - 210) draw_cached_layer(c, 1, paint_bush);
        paint_visitor(c, run, Depth::lawn);
        paint_fip(c, run, fip_);
        paint_visitor(c, run, Depth::air);
        draw_effects(c, run.effects);
        paint_display(c, run);
        paint_cards(c, run);
    }

    // ---- for an outside driver

    void add_state(Json& state) const override {
        static constexpr std::string_view GAZES[] = {"stare", "lead", "tell", "fake"}, VISIT_STATES[] = {"tele", "active", "leave"};
        static constexpr std::string_view WHYS[] = {"puff", "react", "look"};
        const bool ended = run.phase == Run::Phase::end;
        const std::string_view mode = ended ? "friend" : run.walk ? "startled" : run.phase_name() == "blink" ? "blinkback" : GAZES[run.gaze.kind];
        const auto [feet, size] = run.fip_place();
        state.update({{"holding", run.holding()}, {"rel", run.breath ? Json(*run.breath) : Json()}, {"needUp", run.lift_first}, {"tension", run.tension},
                      {"friend", run.friendship}, {"need", run.level.goal}, {"blinks", run.grades}, {"wanders", run.walks}, {"misses", run.misses},
                      {"ignored", run.ignored}, {"avg", run.mean_grade()}, {"booped", run.touched()}});
        state["nb"] = {{"mode", mode}, {"t", run.gaze.t}, {"dur", run.gaze.length}, {"fake", run.gaze.false_one}, {"nextTell", run.until_blink()},
                       {"x", run.neighbour_x}, {"dir", run.neighbour.dir}, {"name", run.who.name}, {"mood", run.who.mood}};
        const double scene = run.scene_t();
        state["fip"] = json_point(feet, {{"s", size},
            {"state", scene < Meeting::CROUCHES ? "sit" : scene < Meeting::LEAPS ? "crouch" : scene < Meeting::LANDS ? "air" : "seat"}});
        state["level_"] = {{"need", run.level.goal},
                           {"win", run.level.answer_window},
                           {"lead", run.level.warning_seconds},
                           {"grace", run.level.grace},
                           {"tense", run.level.tense}};
        state["dis"] = run.visit ? Json{{"kind", LURES[int(run.visit->lure)]}, {"stage", VISIT_STATES[run.visit->state]}, {"t", run.visit->state_t},
                                        {"tele", run.visit->coming}, {"dur", run.visit->staying}} : Json();
        state["away"] = run.walk ? Json{{"why", WHYS[run.walk->why]}, {"t", run.walk->t}} : Json();
        if (run.ending && run.ending->won) state["end"]["avg"] = run.mean_grade();
    }

    void add_operations() {
        // [finger]: stares; dbg_release lets go
        operations.add("dbg_press", [this](const Arguments& a) { run.touch(Run::TouchPhase::down, {a.integer(0, 9), {200, 600}}); });
        operations.add("dbg_tell", [this] { run.blink_soon(); });
        // [kind]: a moth where none is named
        operations.add("dbg_distract", [this](const Arguments& a) {
            const std::string kind = a.text(0);
            const auto known = std::find(std::begin(LURES), std::end(LURES), kind);
            run.lure_with(known == std::end(LURES) ? Lure::moth : Lure(known - LURES));
        });
        operations.add("dbg_set_tension", [this](const Arguments& a) { run.tension = std::clamp(a.number(0), 0.0, 1.0); });
        operations.add("dbg_quiet", [this](const Arguments& a) { run.quiet = a.flag(0, true); });
    }

    HumanFigure human_;
    FipFigure neighbour_, fip_;
};

}  // namespace standoff

extern const GameEntry GAME_standoff;
const GameEntry GAME_standoff = game_entry<standoff::StareGame, standoff::LEVELS>("standoff", standoff::SOUNDS, "Vuvidavir Erori-zud");

}  // namespace tuft
