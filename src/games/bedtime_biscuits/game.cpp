// Shows the mini-game "bedtime_biscuits": plays its sounds, draws its parts in the right order, and offers operations
// to programs that drive the game.
#include "art/bedroom.h"
#include "games/bedtime_biscuits/picture.h"
#include "games/common/cards.h"
#include "games/common/game.h"

namespace tuft {
namespace bedtime_biscuits {

// ---- sounds. Notes are MIDI numbers, as in song.h. ----

static double note_hz(int note) { return 440 * std::exp2((note - 69) / 12.0); }

// Adds a note of the music box: its tone, and two quiet overtones that fade sooner.
static void add_chime(std::vector<SoundStep>& steps, int note, double delay_ms, double seconds, double volume) {
    const double hz = note_hz(note);
    steps.push_back(Tone{.delay_ms = delay_ms, .hz = hz, .seconds = seconds, .volume = volume});
    steps.push_back(Tone{
        .delay_ms = delay_ms, .hz = 2 * hz, .seconds = 0.45, .wave = Wave::triangle, .volume = 0.18 * volume});
    steps.push_back(Tone{.delay_ms = delay_ms, .hz = 3 * hz, .seconds = 0.25, .volume = 0.06 * volume});
}

static SoundTable make_sounds() {
    constexpr Tone PRESS = {.hz = 150, .seconds = 0.12, .volume = 0.07, .end_hz = 95};
    constexpr Noise CLOTH = {.seconds = 0.06, .volume = 0.05, .low_cut_hz = 600};
    SoundTable sounds = {
        {"knead",         {PRESS, CLOTH}},
        {"knead_perfect", {PRESS, CLOTH, Tone{.delay_ms = 40, .hz = note_hz(84), .seconds = 0.35, .volume = 0.035}}},
        {"roll",          {Tone{.hz = 160, .seconds = 0.5, .wave = Wave::triangle, .volume = 0.03, .end_hz = 120},
                           Noise{.seconds = 0.5, .volume = 0.03, .low_cut_hz = 300}}},
        {"yawn",          {Tone{.hz = 330, .seconds = 0.7, .volume = 0.03, .end_hz = 210}}},
        {"snore",         {Noise{.seconds = 0.5, .volume = 0.02, .low_cut_hz = 240},
                           Tone{.hz = 84, .seconds = 0.5, .volume = 0.035, .end_hz = 66}}},
    };
    // The song is quiet, so that the player can hear the kneads.
    for (const int note : {62, 64, 65, 67, 69, 70, 72, 74}) {
        add_chime(sounds["note" + std::to_string(note)], note, 0, 1.3, 0.045);
    }
    for (const int note : {41, 46, 48, 50}) {
        sounds["bass" + std::to_string(note)] = {Tone{.hz = note_hz(note), .seconds = 1.8, .volume = 0.03}};
    }
    double delay_ms = 0;
    for (const int note : {65, 69, 72, 77}) {
        add_chime(sounds["lullaby_end"], note, delay_ms, 1.8, 0.045);
        delay_ms += 260;
    }
    return sounds;
}
static const SoundTable SOUNDS = make_sounds();

// ---- the control ----

class LullabyGame final : public GameOf<LullabyRun> {
public:
    explicit LullabyGame(const GameOptions& options) : GameOf(options) {
        // dbg_autoplay [seconds]: makes the built-in player knead for every cue, with this delay. Without a number, the
        // built-in player stops.
        operations.add("dbg_autoplay", [this](const Arguments& a) {
            run.bot_delay = a.has(0) ? std::optional(a.number(0)) : std::nullopt;
        });
        // press [x, y, ms]: puts a finger down, `ms` milliseconds after the run's last step
        operations.add("press", [this](const Arguments& a) {
            const Vec2 at = {a.number(0), a.number(1, 420)};
            const double seconds_after_step = std::clamp(a.number(2) / 1000, 0.0, 0.1);
            run.touch(Run::TouchPhase::down, {.finger = 9, .at = at, .seconds_after_step = seconds_after_step});
        });
        operations.add("dbg_song", [this] { return song_json(); });
        operations.add_alias("dbg_finish_now", "dbg_send_now");
        operations.add_alias("dbg_end_now", "dbg_win");
    }

private:
    // The numbers of the cached layers.
    static constexpr int LIT_ROOM = 0, VIGNETTE = 1, DARK_ROOM = 2;

    void draw(Ctx& c) override {
        draw_room(c);
        fairy_lights(c, view(), run.t, hud_top() + 66);
        draw_human(c, run);
        draw_dents(c, run);
        draw_music_box(c, run);
        draw_rings(c, run, Half::far);
        draw_darkness(c, run);
        draw_fip_on_bed(c, run, fip_figure_, since_drawn());
        draw_rings(c, run, Half::near);
        draw_effects(c, run.effects);
        draw_cached_layer(c, VIGNETTE, [&](Ctx& c) { vignette(c, view(), 0.3); });
        c.draw_group(play_opacity(run), [&] { draw_bar(c, run); });
        draw_display(c, run);
        draw_end(c, run);
        draw_lesson(c, run);
    }

    // Draws the bedroom. When the lamp goes out, the dark room fades in over the lit one.
    void draw_room(Ctx& c) {
        const double darkness = run.darkness();
        if (darkness < 1) draw_cached_layer(c, LIT_ROOM, [&](Ctx& c) { draw_bedroom(c, true); });
        if (darkness <= 0) return;
        const auto kept = c.scoped_save();
        c.globalAlpha = darkness;
        draw_cached_layer(c, DARK_ROOM, [&](Ctx& c) { draw_bedroom(c, false); });
    }
    void draw_bedroom(Ctx& c, bool lamp_is_on) {
        const bool wears_glasses = run.options.human_look.glasses != 0;
        night_bedroom(c, view(), {.shows_glasses = wears_glasses, .lamp_is_on = lamp_is_on});
    }

    // Pauses the usual music until the host has the result, because the music box plays its own.
    void update_looped_sounds(bool) override {
        Audio* const sound = audio();
        const bool is_over = run.has_reported() || run.stopped();
        if (is_over) music_pause_ = {};
        else if (!music_pause_ && sound && run.options.on_sound) music_pause_ = sound->pause_music();
    }

    // ---- for a program that drives the game ----

    Json song_json() const {
        const auto bars_json = [](const StaticVector<int>& bars) { return Json::Array(bars.begin(), bars.end()); };
        Json cues = Json::array();
        for (const Cue& cue : run.song.cues) cues.push_back(cue.at);
        return {{"cues", cues},
                {"beats", run.song.beats.size()},
                {"end", run.song.end},
                {"shift", bars_json(run.level.roll_over_bars)},
                {"hush", bars_json(run.level.silent_bars)}};
    }

    // Returns the seconds until the next open cue, or null if there is none.
    Json until_next_cue() const {
        for (const Cue& cue : run.song.cues) {
            if (cue.outcome == Cue::open) return cue.at - run.play_t;
        }
        return {};
    }

    void add_state(Json& state) const override {
        state.update({{"cosy", run.cosy},
                      {"st", run.play_t},
                      {"end", run.song.end},
                      {"cues", run.song.cues.size()},
                      {"lid", run.human.drowsiness},
                      {"perfect", run.perfect},
                      {"good", run.good},
                      {"miss", run.misses},
                      {"fumble", run.fumbles},
                      {"taps", run.kneads},
                      {"acc", run.accuracy()},
                      {"earned", run.biscuits_earned()},
                      {"lights", run.darkness()},
                      {"stars", run.ending ? run.ending->stars : 0},
                      {"nextCue", until_next_cue()},
                      {"fip", view_point(KNEADING_PLACE - Vec2{0, 60})},
                      {"pause", view_point(run.quit_button())},
                      {"leave", view_point(run.overlay_quit_button())},
                      {"resume", view_point(run.resume_button())}});
    }

    std::shared_ptr<void> music_pause_;  // the usual music is paused as long as this exists
    FipFigure fip_figure_;               // for the closing scene
};

}  // namespace bedtime_biscuits

extern const GameEntry GAME_bedtime_biscuits;
const GameEntry GAME_bedtime_biscuits =
    game_entry<bedtime_biscuits::LullabyGame, bedtime_biscuits::LEVELS>("bedtime_biscuits", bedtime_biscuits::SOUNDS);

}  // namespace tuft
