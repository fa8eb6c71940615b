// The sound engine. The running game has one of these. All pages play sounds by their names:
//
//     if (Audio* sound = audio()) sound->play("brrrt");
//     SoundHandle purr = audio()->loop("purr", {.volume = 0.4});
//     purr.stop(0.6);  // fades out
//
// The name of an effect is called its tag. Most tags have several variants, so that an effect doesn't sound the same
// every time. Each tag also has a gap, which is the minimum time between two starts. Requests within the gap are
// ignored, so callers needn't limit how often they play an effect.
//
// Effects, notes and ambience are files that are generated when the game is built. Each variant of an effect is a short
// file, which is called a prepared file here. "meow" and "purr" also have longer and richer files, which are called
// recordings. They are preferred to the prepared files.
//
// Music and ambience need no requests: `update` plays them.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/operations.h"
#include "base/recent_entries.h"
#include "rules/world/clock.h"
#include "sound/sound_table.h"

namespace tuft {

class Audio;
class Mixer;
class Store;

// Returns the running game's sound engine, or null if there is none. The game then plays without sound.
Audio* audio();

struct SoundOptions {
    double volume = 1;             // factor on the tag's own volume
    double pitch = 1;              // factor on the tag's own pitch; 2 is an octave higher
    bool force = false;            // whether to play even within the tag's gap, or if too many effects are playing
    bool prefer_prepared = false;  // whether to play a prepared file even if the tag has a recording
    std::optional<int> variant = {};  // index of the variant, or empty for a random one
};

// An effect or a loop that was started. If it couldn't be started, the handle is empty and converts to false.
struct SoundHandle {
    std::string tag;
    int variant = 0;
    bool is_recording = false;  // whether the sound is a recording, and not a prepared file
    double end = 0;             // time at which an effect ends, in seconds of the engine's clock; 0 for a loop

    explicit operator bool() const { return number != 0; }
    // Fades the sound out. The loop "purr" fades within `fade` seconds, and an effect within 0.09 seconds. Any other
    // loop isn't repeated again. Does nothing if the handle is empty or the sound has ended.
    void stop(double fade = 0.4);

    uint32_t number = 0;  // unique for each started sound; 0 for an empty handle
};

// An entry in the engine's table of effects.
struct SoundTag {
    std::string_view tag;
    int gap_ms;              // minimum time between two starts
    double pitch_variation;  // each start changes the pitch at random by up to this share, up or down
    double volume;
    int variants;            // number of the tag's prepared files
    std::string_view info;   // description for programs that drive the game
};
std::span<const SoundTag> sound_tags();
// Returns the entry of a tag, or of one of its aliases ("nope" is "fail"). Returns null for an unknown name.
const SoundTag* find_sound(std::string_view name);

// The three groups of sounds that have their own volume.
enum class SoundBus : uint8_t { sfx, music, ambience };

// The player's volume settings, from 0 to 1.
struct Volumes {
    double sfx = 0.8, music = 0.35, ambience = 0.5;
    bool operator==(const Volumes&) const = default;
};

// The conditions on which the ambience depends. By day, birds sing. By night, crickets chirp. When it rains, the rain
// can be heard.
struct AmbienceState {
    TimeOfDay time_of_day = TimeOfDay::day;
    bool rain = false;
    bool operator==(const AmbienceState&) const = default;
};

// A short piece of music.
struct Phrase {
    struct Note {
        double start;  // seconds between the start of the phrase and this note
        int midi;      // pitch as a MIDI note number; 60 is middle C
        double volume;
    };
    std::vector<Note> notes;  // in the order of their starts
    double seconds = 0;       // length of the phrase, until its last note has faded
};

struct SoundStats {
    template <class T>
    using ByTag = std::map<std::string, T, std::less<>>;

    // Effects and loops that were started since the last reset
    int total = 0;
    ByTag<int> played;          // how often each effect was started
    ByTag<int> variant;         // the variant with which each effect was last started
    ByTag<std::string> source;  // "sample" if the last start played a recording, "synth" if it played a prepared file
    int tones_and_noises = 0;
    int ambience_plays = 0;     // calls of birds and crickets

    // Requests that were refused or changed since the last reset
    ByTag<int> limited;   // refused requests within the gap of an effect
    int substituted = 0;  // requests for "meow" within its gap, for which "brrrt" was played
    int capped = 0;       // requests that were refused because too many effects were playing
    int muted = 0;        // requests that were refused because the sound was off
    std::vector<std::string> errors;  // the last 100 error messages

    // Recordings
    ByTag<double> samples;        // length of each recording in seconds, by file name
    ByTag<std::string> fallback;  // files that are missing, by file name; the value is always "missing"

    // Current state
    int voices = 0;  // number of effects that are playing
    AmbienceState ambience;
    std::vector<std::string> loops;  // tags of the running loops
};

// Measurements of a prepared file, so that programs that drive the game can check it.
struct PreparedFileMeasures {
    std::string tag;
    int variant = 0;
    double peak = 0, rms = 0;  // loudest sample, and root mean square of all samples, 0 to 1
    double seconds = 0;
    bool missing = false;
};

class Audio {
public:
    // Reads the volumes and the mute setting from the store's save. If there is no sound device, everything works
    // silently. If `without_device` is true, no sound device is opened. The sound then advances only when `update` is
    // called, and can be recorded.
    explicit Audio(Store& store, bool without_device = false);
    ~Audio();
    Audio(const Audio&) = delete;
    Audio& operator=(const Audio&) = delete;

    // Advances music, ambience, repeated effects and delayed sounds. Call it once in each frame, on every page.
    void update(double dt);
    // Silences music and ambience while the game is in the background. Effects can still be heard.
    void set_hidden(bool hidden);

    // ---- Effects

    // Plays an effect once. Returns an empty handle if it was refused: see SoundStats for the reasons.
    SoundHandle play(std::string_view tag, const SoundOptions& options = {});
    // Repeats an effect until it is stopped, even if the page changes. If the tag has a loop already, returns that one.
    SoundHandle loop(std::string_view tag, const SoundOptions& options = {});
    void stop(const SoundHandle& handle, double fade);  // see SoundHandle::stop

    // ---- Sounds of mini-games

    // Plays a tone that fades away. If `end_hz` is above 0, the tone glides to that frequency.
    void play_tone(double hz, double seconds, Wave wave = Wave::sine, double volume = 0.15, double end_hz = 0);
    // Plays white noise without the frequencies below `low_cut_hz`.
    void play_noise(double seconds, double volume = 0.2, double low_cut_hz = 1200);
    // Plays the sound with this name from a mini-game's table. If the table has no such sound, plays the effect with
    // this tag.
    void play_game_sound(const SoundTable& table, std::string_view name);
    // Returns a function that calls play_game_sound. The table must exist as long as the function is used. This engine
    // needn't: without an engine, the function does nothing.
    std::function<void(std::string_view)> game_sound_player(const SoundTable& table);

    // ---- The player's settings

    Volumes volumes() const;
    bool muted() const;
    // Changes a volume at once, clamped to 0..1. If `persist` is false, this doesn't cause the save to be written, but
    // the next write includes the new volume.
    void set_volume(SoundBus bus, double value, bool persist = true);
    // Plays an example of a group's sounds, for the volume sliders.
    void preview(SoundBus bus);

    // ---- Music. It is switched on from the start.

    void start_music();
    void stop_music();
    // Silences the music until the returned object, and all others from this function, are destroyed. Mini-games with
    // music of their own use this.
    [[nodiscard]] std::shared_ptr<void> pause_music();
    // Plays a single note, given as a MIDI note number. Only the notes of the game's music have a sound.
    void pluck(int midi, double volume, SoundBus bus = SoundBus::music);

    // ---- Ambience. It is switched off until a page starts it.

    void start_ambience();
    void stop_ambience();
    // Replaces the time of day and the weather for the ambience, or restores the real ones if `state` is empty.
    void override_ambience(std::optional<AmbienceState> state);
    AmbienceState current_ambience() const;

    // ---- For tests and programs that drive the game

    SoundStats stats() const;
    void reset_stats();  // also makes every effect ready to start again at once
    // Returns the number of a tag's recordings, or of its prepared files if it has no recordings.
    int variant_count(std::string_view tag) const;
    PreparedFileMeasures measure_prepared_file(std::string_view tag, int variant = 0) const;
    double time_offset_ms = 0;                       // milliseconds that are added to the engine's clock
    RecentEntries<std::string, 60> recent_requests;  // names with which `play` was called, even if nothing was heard
    Operations operations;                           // call this class by name, such as "play" ["meow", {"vol": 0.5}]

    // Returns the mixer, for mini-games that generate their sound sample by sample.
    Mixer& mixer();

private:
    void add_operations();
    struct Engine;
    std::unique_ptr<Engine> engine_;
};

}  // namespace tuft
