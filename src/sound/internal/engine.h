// The private part of the sound engine, which the files of this folder share.
#pragma once
#include <deque>
#include <future>
#include <unordered_map>

#include "base/function_ref.h"
#include "base/timeline.h"
#include "platform/audio_mixer.h"
#include "platform/clock.h"
#include "sound/audio.h"
#include "sound/music.h"
#include "store/store.h"

namespace tuft {

struct Audio::Engine {
    // A sound player that can be used for one sound after another.
    struct Voice {
        explicit Voice(Mixer& mixer) : player(mixer) {}
        SoundPlayer player;
        // The time until which the voice can't play another sound, in milliseconds of the engine's clock. For a loop,
        // which has no end, is_reserved is true instead.
        double busy_until_ms = 0;
        bool is_reserved = false;
        uint32_t handle_number = 0;  // SoundHandle::number of the effect that the voice plays; 0 for any other sound
    };
    // "purr" is a continuous sound with a voice of its own. All other loops start a short effect again and again.
    struct Loop {
        uint32_t handle_number = 0;       // number of the loop's SoundHandle
        Voice* voice = nullptr;           // null for repeated effects
        Timeline::Ticket next_start = 0;  // timer for a repeated effect; 0 for a continuous sound
    };
    // The two loops of the ambience. They play all the time, and only their volumes change.
    struct AmbienceLoops {
        Voice* room = nullptr;
        Voice* rain = nullptr;
        bool is_rain_audible = false;
    };
    struct Recordings {
        std::map<std::string_view, std::vector<SoundPtr>> sounds;  // the recordings of each tag
        SoundStats::ByTag<double> seconds;                         // length of each recording, by file name
        SoundStats::ByTag<std::string> missing;                    // recordings whose files are missing, by file name
    };
    enum class VolumeChange : uint8_t { gradual, immediate };

    Engine(Audio& engine_owner, Store& save_store, bool without_device);

    // ---- Shared by all sounds (audio.cpp)

    double now_ms() const { return steady_ms() + owner.time_offset_ms; }
    double now_seconds() const { return now_ms() / 1000; }
    bool muted() { return store.get_save().muted; }
    bool music_allowed() const { return is_music_on && music_pause.expired(); }
    // Returns whether the music or the ambience is switched on, and neither muted nor silenced in the background.
    bool is_bus_active(SoundBus music_or_ambience);
    // Passes the player's current volume settings on to the mixer.
    void apply_volumes(VolumeChange change = VolumeChange::gradual);

    // Loads a file from the folder assets/audio. Each file is read only once. Returns null if the file is missing.
    SoundPtr load(const std::string& file);
    SoundPtr load_prepared(std::string_view tag, int variant);
    static Recordings read_recordings();
    std::span<const SoundPtr> recordings_of(std::string_view tag) const;

    Voice& take_free_voice();
    // Plays a sound to its end, after `delay` seconds. Does nothing if the sound is null.
    void play_once(const SoundPtr& sound, SoundBus bus, double volume, double pitch = 1, double delay = 0);
    void pluck(int midi, double volume, SoundBus bus, double delay = 0);
    void add_error(std::string text);

    // ---- Effects (audio.cpp)

    bool is_within_gap(const SoundTag& tag) const;
    SoundHandle start_effect(const SoundTag& tag, const SoundOptions& options);
    // Returns the requested variant, or a random one other than the last.
    int choose_variant(std::string_view tag, int count, std::optional<int> requested);

    // ---- Loops, tones and noises (loops.cpp)

    void start_purr(Loop& loop, const SoundOptions& options);
    void start_repeatedly(const std::string& tag, double volume);
    // Plays a generated sound. Calls `make_samples` only if no sound was generated for this key yet.
    void play_generated(const std::string& key, double volume, FunctionRef<std::vector<double>()> make_samples);

    // ---- Ambience (ambience.cpp)

    void update_ambience();
    void start_ambience_loops();
    void update_rain();
    void play_animal_call(std::string_view name, double pitch);

    Audio& owner;
    Store& store;
    Mixer mixer;
    std::array<int, 3> buses{};  // the mixer's number of each bus, in the order of SoundBus
    bool is_music_on = true, is_ambience_on = false;
    bool is_hidden = false;           // whether the game is in the background
    std::weak_ptr<void> music_pause;  // the object that `pause_music` returned; empty once no caller holds it any more

    std::unordered_map<std::string, SoundPtr> files;      // loaded files by name; null for missing files
    std::unordered_map<std::string, SoundPtr> generated;  // generated tones and noises, by the keys of play_generated
    std::shared_future<Recordings> recordings;            // loaded in the background, because this takes long
    std::deque<Voice> voices;                             // a deque, so that pointers to voices stay valid

    std::map<std::string_view, double> last_start_ms;  // time at which each tag was last started, on the engine's clock
    std::map<std::string_view, int> last_variant;      // for each tag, the variant that was played last
    std::vector<double> effect_ends;  // end of each effect that is playing, in seconds of the engine's clock
    std::map<std::string, Loop, std::less<>> loops;  // running loops by tag
    Timeline timeline;  // starts repeated effects, and the delayed parts of mini-games' sounds
    uint32_t last_handle_number = 0;
    SoundStats stats;

    double seconds_since_ambience_update = 0, seconds_since_music_update = 0;
    MusicSchedule music;
    std::optional<AmbienceState> ambience_override;
    AmbienceState ambience;  // weather and time of day at the last update of the ambience
    std::optional<AmbienceLoops> ambience_loops;  // empty until the ambience starts for the first time
    double next_bird_ms = 0, next_cricket_ms = 0;  // earliest times of the next calls, on the engine's clock
};

// Returns a random number from a to just below b.
inline double random_between(double a, double b) { return a + (b - a) * system_random(); }

}  // namespace tuft
