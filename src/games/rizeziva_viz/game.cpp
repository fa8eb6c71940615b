#include "games/common/game.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft {
namespace rizeziva_viz {

// Returns a syllable of the human's laughter, which glides from one pitch to another.
static Tone giggle(double delay_ms, double from_hz, double to_hz, double seconds) {
    return {.delay_ms = delay_ms,
            .hz = from_hz,
            .seconds = seconds,
            .wave = Wave::triangle,
            .volume = 0.035,
            .end_hz = to_hz};
}

// Adds three sounds for each key to a table. For the key A, these are "key_A" when the Fip types the key, "keysoft_A"
// when the key lights up, and "oops_A" when the Fip types it by mistake.
static SoundTable with_key_sounds(SoundTable sounds) {
    for (Key key = 0; key < KEY_COUNT; key++) {
        const double hz = note_of(key);
        const std::string id(KEYS.substr(size_t(key), 1));
        const Tone octave = {.hz = 2 * hz, .seconds = 0.14, .wave = Wave::triangle, .volume = 0.012};
        const Noise click = {.seconds = 0.025, .volume = 0.018, .low_cut_hz = 4200};
        const Noise soft_click = {.seconds = 0.025, .volume = 0.01, .low_cut_hz = 4200};
        std::vector<SoundStep> typed = {Tone{.hz = hz, .seconds = 0.42, .volume = 0.07}, octave, click};
        std::vector<SoundStep> shown = {Tone{.hz = hz, .seconds = 0.32, .volume = 0.05}, octave, soft_click};
        // Phones can't play deep notes well, so these get overtones.
        if (hz < 350) {
            for (const double multiple : {3, 4}) {
                typed.push_back(Tone{.hz = multiple * hz, .seconds = 0.3, .volume = 0.02});
                shown.push_back(Tone{.hz = multiple * hz, .seconds = 0.25, .volume = 0.016});
            }
        }
        sounds["key_" + id] = typed;
        sounds["keysoft_" + id] = shown;
        sounds["oops_" + id] = {Tone{.hz = 0.94 * hz,
                                     .seconds = 0.3,
                                     .wave = Wave::triangle,
                                     .volume = 0.045,
                                     .end_hz = 0.82 * hz}};
    }
    return sounds;
}

static const SoundTable SOUNDS = with_key_sounds({
    {"clack",   {Noise{.seconds = 0.03, .volume = 0.014, .low_cut_hz = 3800}}},
    {"tock",    {Tone{.hz = 300, .seconds = 0.05, .volume = 0.03, .end_hz = 260}}},
    {"hop",     {Sfx{.tag = "hop", .volume = 0.45}}},
    {"land",    {Sfx{.tag = "land", .volume = 0.5}}},
    {"step",    {Sfx{.tag = "footsteps", .volume = 0.18}}},
    {"chuckle", {giggle(0, 520, 560, 0.08), giggle(130, 490, 530, 0.08), giggle(260, 460, 500, 0.08)}},
    {"laugh",   {giggle(0, 600, 660, 0.07), giggle(110, 660, 660, 0.07), giggle(220, 600, 660, 0.07),
                 giggle(330, 660, 660, 0.07)}},
    {"round",   {Sfx{.tag = "star", .volume = 0.5}, Sfx{.delay_ms = 160, .tag = "chirp", .volume = 0.55}}},
    {"soft",    {Sfx{.tag = "fail", .volume = 0.45}}},
    {"tick",    {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
    {"mrrp",    {Tone{.hz = 620, .seconds = 0.14, .wave = Wave::triangle, .volume = 0.04, .end_hz = 470}}},
});

static Json letters(const std::vector<Key>& keys) {
    Json list = Json::array();
    for (const Key key : keys) list.push_back(KEYS.substr(size_t(key), 1));
    return list;
}

// Returns the key whose letter is the first argument of an operation. The space bar is "_". Also returns the space bar
// if there is no such key.
static Key key_argument(const Arguments& a) {
    const std::string name = a.text(0);
    const size_t index = name.size() == 1 ? KEYS.find(name[0]) : std::string_view::npos;
    return index == std::string_view::npos ? SPACE : Key(index);
}

class KeyboardGame final : public GameOf<KeyboardRun> {
public:
    explicit KeyboardGame(const GameOptions& options) : GameOf(options) { add_keyboard_operations(); }

private:
    // ---- drawing ----

    void draw(Ctx& c) override {
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_wall(c, view(), run); });
        if (!run.solo) draw_human(c, run);
        draw_cached_layer(c, 1, [&](Ctx& c) { draw_desk(c, view(), run); });
        draw_screen(c, run);
        draw_steam(c, run.desk, run.t);
        draw_keys(c, run);
        if (!run.solo) draw_reaching_arms(c, run);
        draw_fip_figure(c, run, fip_, since_drawn());
        if (!run.solo) draw_scratching_arm(c, run);
        draw_effects(c, run.effects);
        if (run.solo) draw_remark_on_screen(c, run);
        else draw_spoken_remark(c);
        draw_display(c, run);
        draw_cards(c, run);
    }

    // Draws what the human says in a speech bubble, which rises a little as it appears.
    void draw_spoken_remark(Ctx& c) {
        if (!run.remark) return;
        const Remark& remark = *run.remark;
        const double below_place = 6 * (1 - smoothstep(4 * remark.t));
        c.draw_group(remark_opacity(remark), [&] {
            draw_speech_bubble(c, above_human(run) + Vec2{0, below_place}, remark.text);
        });
    }

    // ---- for a program that drives the game ----

    // Adds the operations that only this game has:
    //   dbg_tap KEY   taps a key
    //   key_rect KEY  returns the place of a key
    void add_keyboard_operations() {
        operations.add("dbg_tap", [this](const Arguments& a) {
            run.touch(Run::TouchPhase::down, {0, run.desk.key(key_argument(a)).centre()});
        });
        operations.add("key_rect", [this](const Arguments& a) {
            const Rect r = run.desk.key(key_argument(a));
            return Json{{"x", r.x}, {"y", r.y}, {"w", r.w}, {"h", r.h}, {"cx", r.centre().x}, {"cy", r.centre().y}};
        });
    }

    void add_state(Json& state) const override {
        std::vector<Key> keys_in_play;
        for (Key key = 0; key < KEY_COUNT; key++)
            if (run.is_in_play(key)) keys_in_play.push_back(key);
        const Json lit_key = run.lit_key ? Json(KEYS.substr(size_t(*run.lit_key), 1)) : Json();
        const Json remark = run.remark ? Json(run.remark->text) : Json();
        const Fip& fip = run.fip;
        state.update({{"mode", run.solo ? "solo" : "human"}, {"pattern", letters(run.sequence)},
                      {"len", run.sequence.size()}, {"inIdx", run.entered},
                      {"inputOpen", run.accepts_taps()}, {"lit", lit_key},
                      {"keys", letters(keys_in_play)}, {"busy", letters(run.human_keys)}, {"longest", run.longest},
                      {"target", run.level.goal}, {"stars", run.stars()}, {"retryUsed", run.is_second_try},
                      {"replay", run.is_second_try}, {"mistakes", run.mistakes}, {"text", run.document.text()}});
        state["human"] = {{"state", run.human.is_blissful ? "bliss" : "idle"}, {"say", remark}};
        state["fip"] = json_point(fip.at, {{"dir", fip.turn.dir}, {"moving", fip.move.has_value()},
                                           {"queue", fip.errands.size()}});
    }

    FipFigure fip_;
};

}  // namespace rizeziva_viz

extern const GameEntry GAME_rizeziva_viz;
const GameEntry GAME_rizeziva_viz =
    game_entry<rizeziva_viz::KeyboardGame, rizeziva_viz::LEVELS>("rizeziva_viz", rizeziva_viz::SOUNDS);

}  // namespace tuft
