// Everything the game lets you hear. One engine lives as long as the game; pages, controls and mini-games ask it for sounds by name.
//
//     if (Audio* sound = audio()) sound->play("brrrt");
//     SoundHandle purr = audio()->loop("purr", {.volume = 0.4});
//     purr.stop(0.6);  // fades out
//
// An effect is asked for by its tag. Each tag has several recordings that take turns, and a shortest time between two starts, so a
// caller may ask as often as it likes. Music and the noises of the rooms run by themselves.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/recent_entries.h"
#include "base/operations.h"
#include "rules/world/clock.h"
#include "sound/sound_table.h"

namespace tuft {

class Audio;
class Mixer;
class Store;

// The running game's engine; null where there is none. Callers then go on in silence.
Audio* audio();

struct SoundOptions {
    double volume = 1;             // a factor on the tag's own volume
    double pitch = 1;              // a factor on its pitch
    bool force = false;            // also within the tag's gap, and beyond the number of effects that may sound at once
    bool prefer_prepared = false;  // the prepared file, even where there is a longer recording
    std::optional<int> variant = {};  // a certain one of its variants, from 0
};

// A sound that was started. An empty one stands for a sound that didn't; stopping that does nothing, and neither does stopping twice.
struct SoundHandle {
    std::string tag;
    int variant = 0;
    bool is_recording = false;  // a recording, not a prepared file
    double end = 0;             // when it ends, in seconds on the engine's clock; 0 for a loop

    explicit operator bool() const { return number != 0; }
    // Fades it out: an effect within 0.09 s, a loop within the given seconds.
    void stop(double fade = 0.4);

    uint32_t number = 0;  // its own, never used again
};

// One effect of the engine's table.
struct SoundTag {
    std::string_view tag;
    int gap_ms;              // between two starts
    double pitch_variation;  // its pitch varies by this much, up and down
    double volume;
    int variants;            // prepared variants
    std::string_view info;   // what it is
};
std::span<const SoundTag> sound_tags();
// The row of a tag or of one of its other names ("nope" is "fail"); null for a name that the engine doesn't know.
const SoundTag* find_sound(std::string_view name);

enum class SoundBus : uint8_t { sfx, music, ambience };

// The player's volumes, 0 to 1.
struct Volumes {
    double sfx = 0.8, music = 0.35, ambience = 0.5;
    bool operator==(const Volumes&) const = default;
};

// What the rooms sound like: birds or crickets, and rain.
struct AmbienceState {
    TimeOfDay time_of_day = TimeOfDay::day;
    bool rain = false;
    bool operator==(const AmbienceState&) const = default;
};

// A short piece of music: notes at seconds from its start.
struct Phrase {
    struct Note {
        double start;
        int midi;
        double volume;
    };
    std::vector<Note> notes;
    double seconds = 0;  // with the tail of the last note
};

struct SoundStats {
    template <class T>
    using ByTag = std::map<std::string, T, std::less<>>;

    ByTag<int> played;           // starts of effects and loops
    ByTag<int> limited;          // refused: within the tag's gap
    ByTag<int> variant;          // of the last start
    ByTag<std::string> source;   // of the last start: "sample" or "synth"
    int muted = 0;               // refused: sound is off
    std::vector<std::string> errors;  // the last hundred
    int total = 0;
    int capped = 0;               // refused: too many at once
    int substituted = 0;          // meows that became a brrrt
    int tones_and_noises = 0;     // tones and noises
    int ambience_plays = 0;
    ByTag<std::string> fallback;  // recordings that are missing
    ByTag<double> samples;        // recordings that are there, and their seconds

    // Of the moment:
    int voices = 0;              // effects that sound now
    AmbienceState ambience;
    std::vector<std::string> loops;
};

// What a prepared file holds.
struct PreparedFileMeasures {
    std::string tag;
    int variant = 0;
    double peak = 0, rms = 0, seconds = 0;
    bool missing = false;
};

class Audio {
public:
    // Reads volumes and the mute from the store's save. Without a sound device all goes on, unheard.
    // By frames: no device is opened, and update alone moves the sound, so that an outside driver can record it.
    explicit Audio(Store& store, bool by_frames = false);
    ~Audio();
    Audio(const Audio&) = delete;
    Audio& operator=(const Audio&) = delete;

    // Once a frame, on every page: music, ambience, repeated effects and late steps move by it.
    void update(double dt);
    // The application went to the background, or came back. Music and ambience wait; effects still sound.
    void set_hidden(bool hidden);

    // Effects
    SoundHandle play(std::string_view tag, const SoundOptions& options = {});
    // Repeats until stopped, also when the page changes. While a loop of the tag runs, answers that one.
    SoundHandle loop(std::string_view tag, const SoundOptions& options = {});
    void stop(const SoundHandle& handle, double fade);

    // Sounds of mini-games
    void play_tone(double hz, double seconds, Wave wave = Wave::sine, double volume = 0.15, double end_hz = 0);
    void play_noise(double seconds, double volume = 0.2, double low_cut_hz = 1200);
    // Plays a name of the game's table, or the engine's tag of that name when the table lacks it. What has begun sounds to its end.
    void play_game_sound(const SoundTable& table, std::string_view name);
    // The same as a function to hand to the game. The table must outlive it.
    std::function<void(std::string_view)> game_sound_player(const SoundTable& table);

    // The player's settings
    Volumes volumes() const;
    bool muted() const;
    // Heard at once; written to the save file now, or with its next writing.
    void set_volume(SoundBus bus, double value, bool persist = true);
    // A short sample, for the sliders.
    void preview(SoundBus bus);

    // Music: allowed from the start.
    void start_music();
    void stop_music();
    // For whoever makes music of their own: the game's pauses for as long as anybody keeps what this returns.
    [[nodiscard]] std::shared_ptr<void> pause_music();
    void pluck(int midi, double volume, SoundBus bus = SoundBus::music);

    // The rooms' own noises: off until a page turns them on.
    void start_ambience();
    void stop_ambience();
    // Holds the rooms at a state, or gives them back to the game's clock and weather.
    void override_ambience(std::optional<AmbienceState> state);
    AmbienceState current_ambience() const;

    // For measuring and for an outside driver
    SoundStats stats() const;
    void reset_stats();
    int variant_count(std::string_view tag) const;
    PreparedFileMeasures measure_prepared_file(std::string_view tag, int variant = 0) const;
    double time_offset_ms = 0;  // added to the engine's clock
    RecentEntries<std::string, 60> recent_requests;  // by name; also those that made no sound
    Operations operations;  // most of the above, for an outside driver: "play" ["meow", {"vol": 0.5}]

    // For sounds that a game makes sample by sample.
    Mixer& mixer();

private:
    void add_operations();
    struct Engine;
    std::unique_ptr<Engine> engine_;
};

}  // namespace tuft
