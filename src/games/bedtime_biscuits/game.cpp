#include "art/bedroom.h"
#include "games/bedtime_biscuits/picture.h"
#include "games/common/cards.h"
#include "games/common/game.h"

namespace tuft {
namespace bedtime_biscuits {

// ---- what is heard

static double hz(int note) { return 440 * std::exp2((note - 69) / 12.0); }

// A note of the music box, with its overtones.
static void ring(std::vector<SoundStep>& steps, int note, double at, double seconds, double volume) {
    steps.push_back(Tone{.delay_ms = at, .hz = hz(note), .seconds = seconds, .volume = volume});
    steps.push_back(Tone{.delay_ms = at, .hz = 2 * hz(note), .seconds = 0.45, .wave = Wave::triangle, .volume = 0.18 * volume});
    steps.push_back(Tone{.delay_ms = at, .hz = 3 * hz(note), .seconds = 0.25, .volume = 0.06 * volume});
}

static SoundTable sounds() {
    constexpr Tone PRESS = {.hz = 150, .seconds = 0.12, .volume = 0.07, .end_hz = 95};
    constexpr Noise CLOTH = {.seconds = 0.06, .volume = 0.05, .low_cut_hz = 600};
    SoundTable table = {
        {"knead",         {PRESS, CLOTH}},
        {"knead_perfect", {PRESS, CLOTH, Tone{.delay_ms = 40, .hz = hz(84), .seconds = 0.35, .volume = 0.035}}},
        {"roll",          {Tone{.hz = 160, .seconds = 0.5, .wave = Wave::triangle, .volume = 0.03, .end_hz = 120},
                           Noise{.seconds = 0.5, .volume = 0.03, .low_cut_hz = 300}}},
        {"yawn",          {Tone{.hz = 330, .seconds = 0.7, .volume = 0.03, .end_hz = 210}}},
        {"snore",         {Noise{.seconds = 0.5, .volume = 0.02, .low_cut_hz = 240}, Tone{.hz = 84, .seconds = 0.5, .volume = 0.035, .end_hz = 66}}},
    };
    // Softly: somebody is to fall asleep, and the kneads are to be heard.
    for (const int note : {62, 64, 65, 67, 69, 70, 72, 74}) ring(table["note" + std::to_string(note)], note, 0, 1.3, 0.045);
    for (const int note : {41, 46, 48, 50}) table["bass" + std::to_string(note)] = {Tone{.hz = hz(note), .seconds = 1.8, .volume = 0.03}};
    double at = 0;
    for (const int note : {65, 69, 72, 77}) ring(table["lullaby_end"], note, std::exchange(at, at + 260), 1.8, 0.045);
    return table;
}
static const SoundTable SOUNDS = sounds();

// ---- the game

class LullabyGame final : public GameOf<LullabyRun> {
public:
    explicit LullabyGame(const GameOptions& options) : GameOf(options) {
        // kneads at every cue, so many seconds late; without a number no more
        operations.add("dbg_autoplay", [this](const Arguments& a) { run.bot_delay = a.has(0) ? std::optional(a.number(0)) : std::nullopt; });
        // [x, y, ms]: a touch so many milliseconds after the last step
        operations.add("press", [this](const Arguments& a) {
            run.touch(Run::TouchPhase::down, {.finger = 9,
                                              .at = {a.number(0), a.number(1, 420)},
                                              .seconds_after_step = std::clamp(a.number(2) / 1000, 0.0, 0.1)});
        });
        operations.add("dbg_song", [this] {
            Json cues = Json::array();
            for (const Cue& cue : run.song.cues) cues.push_back(cue.at);
            const auto bars = [](const StaticVector<int>& all) { return Json::Array(all.begin(), all.end()); };
            return Json{{"cues", cues}, {"beats", run.song.beats.size()}, {"end", run.song.end}, {"shift", bars(run.level.shift)}, {"hush", bars(run.level.hush)}};
        });
        operations.add_alias("dbg_finish_now", "dbg_send_now");
        operations.add_alias("dbg_end_now", "dbg_win");
    }

private:
    void draw(Ctx& c) override {
        paint_room(c);
        fairy_lights(c, view(), run.t, hud_top() + 66);
        paint_human(c, run);
        paint_dents(c, run);
        paint_music_box(c, run);
        paint_rings(c, run, Half::far);
        paint_darkness(c, run);
        paint_fip(c, run, leaper_, since_drawn());
        paint_rings(c, run, Half::near);
        draw_effects(c, run.effects);
        draw_cached_layer(c, 1, [&](Ctx& c) { vignette(c, view(), 0.3); });
        c.draw_group(play_opacity(run), [&] { paint_bar(c, run); });
        paint_display(c, run);
        paint_end(c, run);
        paint_lesson(c, run);
    }

    void paint_room(Ctx& c) {
        const auto room = [&](bool lamp) {
            return [this, lamp](Ctx& c) { night_bedroom(c, view(), {.shows_glasses = run.options.human_look.glasses != 0, .lamp_is_on = lamp}); };
        };
        const double dark = run.dark();
        if (dark < 1) draw_cached_layer(c, 0, room(true));
        if (dark <= 0) return;
        const auto kept = c.scoped_save();
        c.globalAlpha = dark;
        draw_cached_layer(c, 2, room(false));
    }

    // The music box plays alone until the level is over, through pauses too.
    void update_looped_sounds(bool) override {
        Audio* const sound = audio();
        if (run.has_reported() || run.stopped()) music_rests_ = {};
        else if (!music_rests_ && sound && run.options.on_sound) music_rests_ = sound->pause_music();
    }

    void add_state(Json& state) const override {
        const auto next = std::find_if(run.song.cues.begin(), run.song.cues.end(), [](const Cue& cue) { return cue.judged == Cue::open; });
        state.update({{"cosy", run.cosy}, {"st", run.play_t}, {"end", run.song.end}, {"cues", run.song.cues.size()}, {"lid", run.human.lid},
                      {"perfect", run.perfect}, {"good", run.good}, {"miss", run.misses}, {"fumble", run.fumbles}, {"taps", run.kneads},
                      {"acc", run.accuracy()}, {"earned", run.biscuits_earned()}, {"lights", run.dark()}, {"stars", run.ending ? run.ending->stars : 0},
                      {"nextCue", next != run.song.cues.end() ? Json(next->at - run.play_t) : Json()},
                      {"fip", view_point(KNEADS - Vec2{0, 60})}, {"pause", view_point(run.quit_button())}, {"leave", view_point(run.overlay_quit_button())},
                      {"resume", view_point(run.resume_button())}});
    }

    std::shared_ptr<void> music_rests_;
    FipFigure leaper_;
};

}  // namespace bedtime_biscuits

extern const GameEntry GAME_bedtime_biscuits;
const GameEntry GAME_bedtime_biscuits =
    game_entry<bedtime_biscuits::LullabyGame, bedtime_biscuits::LEVELS>("bedtime_biscuits", bedtime_biscuits::SOUNDS);

}  // namespace tuft
