// The program make-sounds, which makes the game's sound files. To add a sound, see recipes.h.
//
//     make-sounds FOLDER                  makes the files in FOLDER that are missing or older than this program
//     make-sounds FOLDER meow_0 star_2    makes only the files with these names, even if they are up to date
//
// Several builds may run the program at the same time, because it writes each file under a temporary name and then
// renames it.
#include <sndfile.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <string>
#include <system_error>

#include "loudness.h"
#include "recipes.h"

namespace make {

namespace fs = std::filesystem;

using Recipe = Samples (*)(int variant, RandomNumbers& random);

// ---- The list of files

struct Effect {
    const char* tag;  // the name in src/sound/tags.cpp
    int variants;
    Recipe recipe;
    double softer_by;  // dB below the usual loudness, for things that are quiet in reality
    double reverb;     // level of the room's echoes: IN_ROOM or DRY
};

constexpr double IN_ROOM = 0.16, DRY = 0;

static constexpr Effect EFFECTS[] = {
    // tag, number of variants, recipe, dB softer than usual, reverb
    {"brrrt",     4, brrrt,     0, IN_ROOM},
    {"purr",      2, purr,      2, DRY},
    {"meow",      3, meow,      0, IN_ROOM},
    {"chirp",     3, chirp,     0, IN_ROOM},
    {"chatter",   2, chatter,   1, IN_ROOM},
    {"yawn",      2, yawn,      1, IN_ROOM},
    {"sneeze",    2, sneeze,    1, IN_ROOM},
    {"crunch",    3, crunch,    1, IN_ROOM},
    {"lap",       3, lap,       2, IN_ROOM},
    {"pounce",    3, pounce,    0, IN_ROOM},
    {"land",      2, land,      2, IN_ROOM},
    {"thump",     2, thump,     0, IN_ROOM},
    {"hop",       2, hop,       2, IN_ROOM},
    {"swat",      3, swat,      1, IN_ROOM},
    {"scratch",   2, scratch,   1, IN_ROOM},
    {"rustle",    3, rustle,    2, IN_ROOM},
    {"boing",     2, boing,     0, IN_ROOM},
    {"bell",      3, bell,      1, IN_ROOM},
    {"roll",      2, roll,      1, IN_ROOM},
    {"squeak",    2, squeak,    2, IN_ROOM},
    {"footsteps", 2, footsteps, 3, IN_ROOM},
    {"flap",      2, flap,      0, IN_ROOM},
    {"tweet",     4, tweet,     2, IN_ROOM},
    {"flutter",   2, flutter,   1, IN_ROOM},
    {"drip",      3, drip,      1, IN_ROOM},
    {"splash",    2, splash,    0, IN_ROOM},
    {"tap",       2, tap,       3, DRY},
    {"pick",      1, pick_up,   2, DRY},
    {"drop",      1, put_down,  2, DRY},
    {"buy",       2, buy,       0, IN_ROOM},
    {"coin",      2, coin,      0, IN_ROOM},
    {"star",      3, star,      1, IN_ROOM},
    {"win",       2, win,       0, IN_ROOM},
    {"fail",      2, fail,      1, IN_ROOM},
    {"hmm",       2, hmm,       0, IN_ROOM},
    {"caught",    1, caught,    0, IN_ROOM},
    {"crash",     2, crash,     0, IN_ROOM},
    {"cricket",   3, cricket,   3, DRY},
};

// The notes that the music uses, as MIDI numbers.
static constexpr int MUSIC_NOTES[] = {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71,
                                      72, 74, 76, 77, 79, 81, 83, 84, 86, 88};

// The loudness of all effects, as measured by the function `loudness`. They are equally loud, so that none stands out.
constexpr double EFFECT_LOUDNESS = -22;
constexpr double MAX_EFFECT_PEAK = 0.75;  // 1 is the largest possible sample

// Notes and background loops are almost as loud as a file can be. The game makes them softer when it plays them.
constexpr double NOTE_PEAK = 0.89, ROOM_PEAK = 0.89, RAIN_PEAK = 0.95;

struct SoundFile {
    std::string path;  // within the folder of sounds
    Recipe recipe;
    int variant = 0;      // first argument of the recipe. For `pluck`, this is the note.
    double loudness = 0;  // wanted loudness of an effect, as measured by the function `loudness`
    double peak = 0;      // wanted peak of a note or a background loop; 0 for effects
    double reverb = DRY;
    bool is_loop = false;
};

static std::vector<SoundFile> list_files() {
    std::vector<SoundFile> files;
    for (const Effect& effect : EFFECTS)
        for (int variant = 0; variant < effect.variants; variant++)
            files.push_back({
                .path = "synth/" + std::string(effect.tag) + "_" + std::to_string(variant) + ".wav",
                .recipe = effect.recipe,
                .variant = variant,
                .loudness = EFFECT_LOUDNESS - effect.softer_by,
                .reverb = effect.reverb,
                .is_loop = effect.recipe == purr && variant == 1,
            });
    for (const int note : MUSIC_NOTES)
        files.push_back({
            .path = "synth/pluck_" + std::to_string(note) + ".wav",
            .recipe = pluck,
            .variant = note,
            .peak = NOTE_PEAK * std::exp2((50 - note) / 110.0),  // The ear is more sensitive to high notes.
        });
    files.push_back({.path = "synth/room_loop.wav", .recipe = room_loop, .peak = ROOM_PEAK, .is_loop = true});
    files.push_back({.path = "synth/rain_loop.wav", .recipe = rain_loop, .peak = RAIN_PEAK, .is_loop = true});
    for (int variant = 0; variant < 3; variant++)
        files.push_back({
            .path = "meow_" + std::to_string(variant + 1) + ".mp3",
            .recipe = long_meow,
            .variant = variant,
            .loudness = EFFECT_LOUDNESS,
            .reverb = 0.2,
        });
    files.push_back({.path = "purr_1.mp3", .recipe = long_purr, .loudness = EFFECT_LOUDNESS - 2, .is_loop = true});
    return files;
}

// ---- Making a file

static void scale_to_peak(Samples& samples, double peak) {
    double old_peak = 0;
    for (const double sample : samples) old_peak = std::max(old_peak, std::abs(sample));
    scale(samples, peak / std::max(old_peak, 1e-9));
}

// Gives an effect the wanted loudness. An effect with high peaks becomes softer than that, so that they aren't clipped.
static void scale_to_loudness(Samples& samples, double wanted_loudness) {
    scale_to_peak(samples, MAX_EFFECT_PEAK);
    const double excess = loudness(samples) - wanted_loudness;
    if (excess > 0) scale(samples, std::pow(10, -excess / 20));
}

// Removes frequencies that are too low to be heard but still move a loudspeaker.
static void remove_rumble(Samples& samples, bool is_loop) {
    constexpr double MIN_HZ = 25, Q = 0.7;
    Filter filter(MIN_HZ, Q);
    // A loop clicks when it repeats, unless the filter starts in the state that it has at the end of the loop.
    const auto settle_filter = [&] {
        for (const double sample : samples) filter.high_pass(sample);
    };
    if (is_loop) settle_filter();
    for (double& sample : samples) sample = filter.high_pass(sample);
}

// Returns a seed that depends only on the path (its FNV-1a hash), so that a sound stays the same when others are added.
static uint32_t seed_of(const SoundFile& file) {
    constexpr uint32_t FNV_START = 2166136261u, FNV_PRIME = 16777619u;
    uint32_t hash = FNV_START;
    for (const char c : file.path) hash = (hash ^ uint8_t(c)) * FNV_PRIME;
    return hash;
}

static Samples make_sound(const SoundFile& file) {
    RandomNumbers random(seed_of(file));
    Samples samples = file.recipe(file.variant, random);
    if (file.reverb > 0) add_reverb(samples, file.reverb);
    remove_rumble(samples, file.is_loop);
    if (!file.is_loop) fade_in_and_out(samples, 0.0005, 0.004);
    if (file.peak > 0) scale_to_peak(samples, file.peak);
    else scale_to_loudness(samples, file.loudness);
    return samples;
}

// Writes an MP3 or a WAV file. Returns whether everything was written.
static bool encode(const Samples& samples, const fs::path& path, bool is_mp3) {
    SF_INFO info{};
    info.samplerate = int(SAMPLE_RATE);
    info.channels = 1;
    info.format = is_mp3 ? SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file) return false;
    const auto count = sf_count_t(samples.size());
    const bool is_written = sf_write_double(file, samples.data(), count) == count;
    const bool is_closed = sf_close(file) == 0;
    return is_written && is_closed;
}

// Writes a sound file, or prints an error and returns false.
static bool write(const Samples& samples, const fs::path& path) {
    fs::path temporary = path;
    temporary += "." + std::to_string(getpid());
    std::error_code error;
    if (encode(samples, temporary, path.extension() == ".mp3")) {
        fs::rename(temporary, path, error);
        if (!error) return true;
    }
    std::fprintf(stderr, "make-sounds: can't write %s\n", path.c_str());
    fs::remove(temporary, error);
    return false;
}

// ---- The program

// Returns whether a file exists and is at least as new as this program.
static bool is_up_to_date(const fs::path& path) {
    std::error_code error;
    const auto program_time = fs::last_write_time("/proc/self/exe", error);
    const auto file_time = fs::last_write_time(path, error);
    return !error && file_time >= program_time;
}

static bool has_name(const SoundFile& file, const std::string& name) { return fs::path(file.path).stem() == name; }

// Makes the files with the given names or, if `names` is empty, all files that aren't up to date. Returns the exit
// code.
static int run(const fs::path& folder, const std::vector<std::string>& names) {
    const std::vector<SoundFile> files = list_files();
    for (const std::string& name : names) {
        const bool exists = std::ranges::any_of(files, [&](const SoundFile& file) { return has_name(file, name); });
        if (exists) continue;
        std::fprintf(stderr, "make-sounds: there is no sound named %s\n", name.c_str());
        return 2;
    }

    std::error_code error;
    fs::create_directories(folder / "synth", error);
    int files_made = 0;
    for (const SoundFile& file : files) {
        const fs::path path = folder / file.path;
        const bool is_named = std::ranges::any_of(names, [&](const std::string& name) { return has_name(file, name); });
        const bool is_wanted = names.empty() ? !is_up_to_date(path) : is_named;
        if (!is_wanted) continue;
        if (!write(make_sound(file), path)) return 1;
        files_made++;
    }
    if (files_made > 0) std::printf("%d sounds made\n", files_made);
    return 0;
}

}  // namespace make

int main(int argc, char** argv) {
    if (argc < 2) {
        std::fprintf(stderr, "make-sounds FOLDER [NAME...]\n");
        return 2;
    }
    return make::run(argv[1], {argv + 2, argv + argc});
}
