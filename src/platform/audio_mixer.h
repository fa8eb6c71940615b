// The sound device and what is mixed for it: players play sounds on buses, and each bus passes on to another one, at last to the first.
//
//     Mixer mixer(Mixer::Clock::device);
//     int master = mixer.add_bus("Master", {BusCompressor{}});
//     int music = mixer.add_bus("Music", {}, master);
//     SoundPlayer player(mixer);
//     player.play(load_sound(asset_path("audio/synth/pluck_72.wav")), {.bus = music, .db = -16});
//
// All is mixed at 44100 Hz in one channel: nothing in the game stands left or right. The device's thread mixes. It never waits for the
// game's thread, takes no memory and reads no file: what it needs is handed to it, and what it has done with is freed by the game's thread.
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

inline constexpr double SILENCE_DB = -80;  // this and less is silence
double to_db(double factor);    // -80 for 0.0001 and less
double from_db(double db);      // 0 for -80 and less

// Turns down what is louder than the threshold: the part above it grows only by 1/ratio. Hard knee, no make-up gain.
struct BusCompressor {
    double threshold_db = -6, ratio = 12;
    double attack_ms = 3, release_ms = 200;
};
// An echo, and echoes of it, each duller than the one before.
struct BusEcho {
    double ms = 330;
    double level = 0.35;     // of the first echo
    double feedback = 0.32;  // of each further one
    double low_pass_hz = 2400;
};
// What a bus can do to the sound that passes through it.
using BusEffect = std::variant<BusCompressor, BusEcho>;

class Mixer {
public:
    enum class Clock : uint8_t {
        device,  // the sound device asks for samples; where there is none, sounds pass unheard
        frames,  // advance moves the sound, as fast as the caller likes; it is computed only while it is recorded
    };
    explicit Mixer(Clock clock);
    ~Mixer();
    Mixer(const Mixer&) = delete;
    Mixer& operator=(const Mixer&) = delete;

    // Up to 8 buses. The first one is heard; each further one plays into an earlier one.
    int add_bus(std::string_view name, const std::vector<BusEffect>& effects = {}, int into = 0);
    int bus(std::string_view name) const;  // -1 where there is none
    void set_volume(int bus, double db, double seconds = 0);  // reached after so many
    void set_muted(int bus, bool muted);
    double volume(int bus) const;  // in dB
    bool muted(int bus) const;

    // Once a frame: frees what the device has done with, and, where no device asks for samples, moves the sound by dt seconds.
    void advance(double dt);

    // Lets go of the sound device while nobody is there to listen, and takes it up again. Sounds stand still meanwhile.
    void set_suspended(bool on);
    // Opens the sound device anew, the one that is right by now. Sounds go on.
    void change_device();

    // Writes what is heard from now on to a WAV file, until the next call; an empty path only ends it. Works on frames alone.
    // False where the file can't be written.
    bool record(const std::string& path);

    bool has_device() const;
    int voices() const;  // players that sound now

private:
    friend class SoundPlayer;
    struct Core;
    std::unique_ptr<Core> core_;
};

// Sounds one thing at a time. Volumes are in dB.
class SoundPlayer {
public:
    struct Options {
        int bus = 0;
        double db = 0;
        double pitch = 1;      // at least 0.01; 2 is an octave higher, and twice as fast
        double from = 0;       // seconds into the sound
        bool loop = false;
        double loop_from = 0;  // seconds into the sound at which each repeat begins
        double wait = 0;       // seconds until it begins: more exact than a later call
    };
    struct Fade {
        double db;       // to this volume
        double seconds;  // evenly in dB
    };

    explicit SoundPlayer(Mixer& mixer);  // the mixer must outlive it
    ~SoundPlayer();                      // falls silent at once
    SoundPlayer(SoundPlayer&& other) noexcept;
    SoundPlayer& operator=(SoundPlayer&& other) noexcept;

    // Instead of what it played before. Null is silence.
    void play(SoundPtr sound, const Options& options);
    void play(FeedPtr feed, const Options& options);
    // From the present volume through up to four others, one after the other; replaces a fade that runs.
    void fade(std::initializer_list<Fade> steps, bool then_stop = false);
    void stop();
    bool playing() const;

private:
    struct Link;
    std::unique_ptr<Link> link_;
};

}  // namespace tuft
