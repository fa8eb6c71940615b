// The inside of the sound engine, shared by the files that make it up.
#pragma once
#include <deque>
#include <future>
#include <unordered_map>

#include "base/timeline.h"
#include "platform/audio_mixer.h"
#include "platform/clock.h"
#include "sound/audio.h"
#include "sound/music.h"
#include "store/store.h"

namespace tuft {

struct Audio::Engine {
    // One of the players that all sounds share.
    struct Voice {
        explicit Voice(Mixer& mixer) : player(mixer) {}
        SoundPlayer player;
        double busy_until = 0;  // ms on the engine's clock
        bool held = false;      // by a loop or the rooms' noises: nobody else may take it
        uint32_t number = 0;    // of the effect that it plays, for that one's handle
    };
    struct Loop {
        uint32_t number = 0;
        Voice* voice = nullptr;           // a purr that goes on by itself …
        Timeline::Ticket next_start = 0;  // … or an effect that is started again and again
    };
    // The rooms' own noises, once they have begun.
    struct Bed {
        Voice* room = nullptr;
        Voice* rain = nullptr;
        bool rain_on = false;
    };

    struct Recordings {
        std::map<std::string_view, std::vector<SoundPtr>> sounds;  // by tag
        SoundStats::ByTag<double> seconds;                         // by file
        SoundStats::ByTag<std::string> missing;
    };

    Engine(Audio& engine_owner, Store& save_store, bool by_frames);

    // ---- what all sounds use (audio.cpp)
    double now() const { return steady_ms() + owner.time_offset_ms; }
    bool muted() { return store.get_save().muted; }
    void apply_volumes(bool at_once = false);
    bool music_allowed() const { return music_switch && music_pause.expired(); }
    bool may_sound(SoundBus bus);  // music and room noises: switched on, in the foreground, not muted
    SoundPtr load(const std::string& file);
    SoundPtr synth(std::string_view tag, int variant);
    static Recordings read_recordings();
    std::span<const SoundPtr> samples_for(std::string_view tag) const;
    Voice& take_voice();
    // Plays it once, to its end, after so many seconds.
    void play_once(const SoundPtr& sound, SoundBus bus, double volume, double pitch = 1, double wait = 0);
    void pluck(int midi, double volume, SoundBus bus, double wait = 0);
    void error(std::string text);

    // ---- loops (loops.cpp)
    void start_purr(Loop& loop, const SoundOptions& options);
    void repeat(const std::string& tag, double volume);

    // ---- the rooms (ambience.cpp)
    void ambience_tick();
    void begin_bed();

    Audio& owner;
    Store& store;
    Mixer mixer;
    std::array<int, 3> bus{};  // in the order of SoundBus
    bool music_switch = true, ambience_switch = false, hidden = false;
    std::weak_ptr<void> music_pause;  // kept by those who make music of their own

    std::unordered_map<std::string, SoundPtr> files;      // also those that are missing
    std::unordered_map<std::string, SoundPtr> generated;  // tones and noises by their numbers
    std::shared_future<Recordings> recordings;  // read beside the game's start: they are long
    std::deque<Voice> pool;  // grows as needed; a voice never moves

    std::map<std::string_view, double> last_start;
    std::map<std::string_view, int> last_variant;
    std::vector<double> ends;  // when the effects end that sound now, in seconds
    std::map<std::string, Loop, std::less<>> loops;
    Timeline timeline;  // repeated effects and late steps
    uint32_t last_number = 0;
    SoundStats stats;

    double since_ambience = 0, since_music = 0;
    MusicSchedule music;
    std::optional<AmbienceState> override_state;
    AmbienceState ambience;
    std::optional<Bed> bed;
    double next_bird = 0, next_cricket = 0;
};

// [a, b)
inline double random_between(double a, double b) { return a + (b - a) * system_random(); }

}  // namespace tuft
