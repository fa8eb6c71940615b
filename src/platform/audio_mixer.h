// The mixer of all sounds. Each SoundPlayer plays on a bus, which has a volume and effects of its own. The output of a
// bus goes to an earlier bus, and that of the first bus to the sound device.
//
//     Mixer mixer(Mixer::Clock::device);
//     int master = mixer.add_bus("Master", {BusCompressor{}});
//     int music = mixer.add_bus("Music", {}, master);
//     SoundPlayer player(mixer);
//     player.play(load_sound(asset_path("audio/synth/pluck_72.wav")), {.bus = music, .db = -16});
//
// Everything is mixed at 44100 Hz in a single channel, on the sound device's thread. So that the sound never stutters,
// that thread doesn't wait for the game's thread, allocate memory or read files. The game's thread sends it commands,
// and later frees the sounds that are no longer played.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/audio_stream.h"

namespace tuft {

// Volumes are in decibels: 0 leaves a sound as it is, and each -6 halves it.
inline constexpr double SILENCE_DB = -80;  // a sound with this volume, or a lower one, can't be heard
double to_db(double factor);               // SILENCE_DB for factors up to 0.0001
double from_db(double db);                 // 0 for SILENCE_DB and below

// A compressor. It makes sound above a threshold quieter: `ratio` dB above the threshold become 1 dB.
struct BusCompressor {
    double threshold_db = -6, ratio = 12;
    double attack_ms = 3, release_ms = 200;  // time constants of its response to louder and to quieter sound
};
// An echo that repeats, each time quieter and duller.
struct BusEcho {
    double delay_ms = 330;
    double level = 0.35;     // volume of the first echo, as a factor
    double feedback = 0.32;  // volume of each later echo, as a factor of the one before
    double low_pass_hz = 2400;
};
using BusEffect = std::variant<BusCompressor, BusEcho>;

class Mixer {
public:
    enum class Clock : uint8_t {
        device,  // the sound device sets the pace; if there is none, advance() does, and nothing is heard
        frames,  // only advance() moves time on, and the sound can be recorded; for tests, and when a program
                 // drives the game
    };
    explicit Mixer(Clock clock);
    ~Mixer();
    Mixer(const Mixer&) = delete;
    Mixer& operator=(const Mixer&) = delete;

    // Adds a bus whose output goes to the bus with the number `output_bus`. Returns the number of the new bus, which is
    // 0 for the first one. There can be at most 8 buses: after that, adds nothing and returns 0.
    int add_bus(std::string_view name, const std::vector<BusEffect>& effects = {}, int output_bus = 0);
    // Returns the number of a bus, or -1 if there is none with this name.
    int find_bus(std::string_view name) const;
    // Fades a bus to a volume. If nothing was mixed yet, the volume changes at once.
    void set_volume(int bus, double db, double seconds = 0);
    void set_muted(int bus, bool muted);
    double volume(int bus) const;  // the volume that was set last, in dB, even while the bus still fades to it
    bool is_muted(int bus) const;

    // Frees sounds that are no longer needed and, if there is no sound device, lets dt seconds pass. Call this once in
    // each frame.
    void advance(double dt);

    // Closes the sound device while the game is in the background, and opens it again. Sounds pause in between.
    void set_suspended(bool on);
    // Switches to the system's current sound device, after one was connected or removed. Sounds go on.
    void change_device();

    // Records the output to a WAV file, until the next call. An empty path only ends the recording. This works only
    // with Clock::frames. Returns false and logs the reason if the file can't be written.
    bool record(const std::string& path);

    bool has_device() const;
    // Returns how many players are playing, including inaudible ones.
    int playing_count() const;

private:
    friend class SoundPlayer;
    struct Core;
    std::unique_ptr<Core> core_;
};

// Plays one sound at a time.
class SoundPlayer {
public:
    struct Options {
        int bus = 0;            // number of the bus that the sound is played on
        double db = 0;          // volume
        double pitch = 1;       // speed as a factor, at least 0.01; 2 is an octave higher
        double start_at = 0;    // where playback starts, in seconds from the sound's beginning; ignored for a SoundFeed
        bool loop = false;      // whether the sound repeats until it is stopped; ignored for a SoundFeed
        double loop_start = 0;  // where each repeat starts, in seconds from the sound's beginning
        double delay = 0;       // seconds until the sound starts; more exact than calling play() later
    };
    struct Fade {
        double db;  // volume at the end of this fade
        double seconds;
    };

    explicit SoundPlayer(Mixer& mixer);  // the mixer must outlive the player
    ~SoundPlayer();                      // stops the sound
    SoundPlayer(SoundPlayer&& other) noexcept;
    SoundPlayer& operator=(SoundPlayer&& other) noexcept;

    // Plays a sound, or the samples that the game writes into a feed, in place of the current sound. Null only
    // stops the current sound.
    void play(SoundPtr sound, const Options& options);
    void play(FeedPtr feed, const Options& options);
    // Fades from the current volume through up to four others, one after another. Replaces an earlier fade. If
    // `then_stop`, the sound stops after the last one.
    void fade(std::initializer_list<Fade> steps, bool then_stop = false);
    void stop();
    // Returns false once the sound has ended or was stopped.
    bool is_playing() const;

private:
    struct Link;
    std::unique_ptr<Link> link_;
};

}  // namespace tuft
