#include "games/common/game.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft {
namespace rizeziva_viz {

static Tone giggle(double at, double hz, double to, double seconds) {
    return {.delay_ms = at, .hz = hz, .seconds = seconds, .wave = Wave::triangle, .volume = 0.035, .end_hz = to};
}

// Each key has its note, a softer one for when it is shown, and one that slips.
static SoundTable with_keys(SoundTable sounds) {
    for (Key key = 0; key < KEY_COUNT; key++) {
        const double hz = note_of(key);
        const std::string id(KEYS.substr(size_t(key), 1));
        const Tone above = {.hz = 2 * hz, .seconds = 0.14, .wave = Wave::triangle, .volume = 0.012};
        sounds["key_" + id] = {Tone{.hz = hz, .seconds = 0.42, .volume = 0.07}, above, Noise{.seconds = 0.025, .volume = 0.018, .low_cut_hz = 4200}};
        sounds["keysoft_" + id] = {Tone{.hz = hz, .seconds = 0.32, .volume = 0.05}, above, Noise{.seconds = 0.025, .volume = 0.01, .low_cut_hz = 4200}};
        if (hz < 350)  // a small loudspeaker has only the overtones of a deep note
            for (const double times : {3, 4}) {
                sounds["key_" + id].push_back(Tone{.hz = times * hz, .seconds = 0.3, .volume = 0.02});
                sounds["keysoft_" + id].push_back(Tone{.hz = times * hz, .seconds = 0.25, .volume = 0.016});
            }
        sounds["oops_" + id] = {Tone{.hz = 0.94 * hz, .seconds = 0.3, .wave = Wave::triangle, .volume = 0.045, .end_hz = 0.82 * hz}};
    }
    return sounds;
}

static const SoundTable SOUNDS = with_keys({
    {"clack",   {Noise{.seconds = 0.03, .volume = 0.014, .low_cut_hz = 3800}}},
    {"tock",    {Tone{.hz = 300, .seconds = 0.05, .volume = 0.03, .end_hz = 260}}},
    {"hop",     {Sfx{.tag = "hop", .volume = 0.45}}},
    {"land",    {Sfx{.tag = "land", .volume = 0.5}}},
    {"step",    {Sfx{.tag = "footsteps", .volume = 0.18}}},
    {"chuckle", {giggle(0, 520, 560, 0.08), giggle(130, 490, 530, 0.08), giggle(260, 460, 500, 0.08)}},
    {"laugh",   {giggle(0, 600, 660, 0.07), giggle(110, 660, 660, 0.07), giggle(220, 600, 660, 0.07), giggle(330, 660, 660, 0.07)}},
    {"round",   {Sfx{.tag = "star", .volume = 0.5}, Sfx{.delay_ms = 160, .tag = "chirp", .volume = 0.55}}},
    {"soft",    {Sfx{.tag = "fail", .volume = 0.45}}},
    {"tick",    {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
    {"mrrp",    {Tone{.hz = 620, .seconds = 0.14, .wave = Wave::triangle, .volume = 0.04, .end_hz = 470}}},
});

static Json letters(const std::vector<Key>& keys) {
    Json told = Json::array();
    for (const Key key : keys) told.push_back(KEYS.substr(size_t(key), 1));
    return told;
}

static Key key_asked(const Arguments& a) {
    const std::string id = a.text(0);
    const size_t found = id.size() == 1 ? KEYS.find(id[0]) : std::string_view::npos;
    return found == std::string_view::npos ? SPACE : Key(found);
}

class KeyboardGame final : public GameOf<KeyboardRun> {
public:
    explicit KeyboardGame(const GameOptions& options) : GameOf(options) {
        // a key by its letter; the space bar is "_"
        operations.add("dbg_tap", [this](const Arguments& a) { run.touch(Run::TouchPhase::down, {0, run.desk.key(key_asked(a)).centre()}); });
        operations.add("key_rect", [this](const Arguments& a) {
            const Rect r = run.desk.key(key_asked(a));
            return Json{{"x", r.x}, {"y", r.y}, {"w", r.w}, {"h", r.h}, {"cx", r.centre().x}, {"cy", r.centre().y}};
        });
    }

private:
    void draw(Ctx& c) override {
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_wall(c, view(), run); });
        if (!run.solo) paint_human(c, run);
        draw_cached_layer(c, 1, [&](Ctx& c) { paint_desk(c, view(), run); });
        paint_screen(c, run);
        paint_steam(c, run.desk, run.t);
        paint_keys(c, run);
        if (!run.solo) paint_hands(c, run);
        paint_fip(c, run, fip_, since_drawn());
        if (!run.solo) paint_scratching_hand(c, run);
        draw_effects(c, run.effects);
        if (run.solo) paint_remark_on_screen(c, run);
        else paint_remark(c);
        paint_display(c, run);
        paint_cards(c, run);
    }

    void paint_remark(Ctx& c) {
        if (!run.remark) return;
        const Remark& remark = *run.remark;
        c.draw_group(std::clamp(std::min(6 * remark.t, 4 * (remark.seconds - remark.t)), 0.0, 1.0), [&] {
            draw_speech_bubble(c, above_head(run) + Vec2{0, 6 * (1 - smoothstep(4 * remark.t))}, remark.text);
        });
    }

    void add_state(Json& state) const override {
        const Fip& fip = run.fip;
        std::vector<Key> in_play;
        for (Key key = 0; key < KEY_COUNT; key++)
            if (run.is_in_play(key)) in_play.push_back(key);
        state.update({{"mode", run.solo ? "solo" : "human"}, {"pattern", letters(run.row)}, {"len", run.row.size()}, {"inIdx", run.entered},
                      {"inputOpen", run.accepts_taps()}, {"lit", run.lit_key ? Json(KEYS.substr(size_t(*run.lit_key), 1)) : Json()}, {"keys", letters(in_play)},
                      {"busy", letters(run.human_keys)}, {"longest", run.longest}, {"target", run.level.goal}, {"stars", run.stars()},
                      {"retryUsed", run.is_second_try}, {"replay", run.is_second_try}, {"mistakes", run.mistakes}, {"text", run.document.text()}});
        state["human"] = {{"state", run.human.is_blissful ? "bliss" : "idle"}, {"say", run.remark ? Json(run.remark->text) : Json()}};
        state["fip"] = json_point(fip.at, {{"dir", fip.turn.dir}, {"moving", fip.move.has_value()}, {"queue", fip.errands.size()}});
    }

    FipFigure fip_;
};

}  // namespace rizeziva_viz

extern const GameEntry GAME_rizeziva_viz;
const GameEntry GAME_rizeziva_viz = game_entry<rizeziva_viz::KeyboardGame, rizeziva_viz::LEVELS>("rizeziva_viz", rizeziva_viz::SOUNDS);

}  // namespace tuft
