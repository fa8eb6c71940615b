// make-sounds FOLDER [NAME…]: makes the game's sound files in FOLDER, those that are missing or older than this program; with names,
// these whatever their age. Several builds may run at once: each file takes its place whole.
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

// Effects sit at a like loudness, so that no tag jumps out. What the engine plays at a volume of its own is as loud as its peak allows.
constexpr double LOUDNESS = -22, EFFECT_PEAK = 0.75;
constexpr double FULL = 0.89, RAIN = 0.95;  // peaks

using Recipe = Samples (*)(int variant, Dice& dice);

struct Effect {
    const char* tag;
    int n;
    Recipe recipe;
    double softer = 0;    // dB below the others, for what is small by nature
    double room = 0.16;   // how much of the room is heard; what a finger does isn't in one
};

static constexpr Effect EFFECTS[] = {
    {"brrrt", 4, brrrt},
    {"purr", 2, purr, 2, 0},
    {"meow", 3, meow},
    {"chirp", 3, chirp},
    {"chatter", 2, chatter, 1},
    {"yawn", 2, yawn, 1},
    {"sneeze", 2, sneeze, 1},
    {"crunch", 3, crunch, 1},
    {"lap", 3, lap, 2},
    {"pounce", 3, pounce},
    {"land", 2, land, 2},
    {"thump", 2, thump},
    {"hop", 2, hop, 2},
    {"swat", 3, swat, 1},
    {"scratch", 2, scratch, 1},
    {"rustle", 3, rustle, 2},
    {"boing", 2, boing},
    {"bell", 3, bell, 1},
    {"roll", 2, roll, 1},
    {"squeak", 2, squeak, 2},
    {"footsteps", 2, footsteps, 3},
    {"flap", 2, flap},
    {"tweet", 4, tweet, 2},
    {"flutter", 2, flutter, 1},
    {"drip", 3, drip, 1},
    {"splash", 2, splash},
    {"tap", 2, tap, 3, 0},
    {"pick", 1, pick, 2, 0},
    {"drop", 1, drop, 2, 0},
    {"buy", 2, buy},
    {"coin", 2, coin},
    {"star", 3, star, 1},
    {"win", 2, win},
    {"fail", 2, fail, 1},
    {"hmm", 2, hmm},
    {"caught", 1, caught},
    {"crash", 2, crash},
    {"cricket", 3, cricket, 3, 0},
};

static constexpr int NOTES[] = {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71, 72, 74, 76, 77, 79, 81, 83, 84, 86, 88};

struct File {
    std::string name;
    Recipe recipe;
    int variant;
    double level;  // below 0 its loudness in dB, above 0 its highest peak
    double room = 0;
    bool loop = false;
};

static std::vector<File> all_files() {
    std::vector<File> files;
    for (const Effect& e : EFFECTS)
        for (int i = 0; i < e.n; i++)
            files.push_back({"synth/" + std::string(e.tag) + "_" + std::to_string(i) + ".wav", e.recipe, i, LOUDNESS - e.softer, e.room,
                             e.recipe == purr && i == 1});
    for (const int midi : NOTES)  // the ear hears high notes better
        files.push_back({"synth/pluck_" + std::to_string(midi) + ".wav", pluck, midi, FULL * std::exp2((50 - midi) / 110.0)});
    files.push_back({"synth/room_loop.wav", room_loop, 0, FULL, 0, true});
    files.push_back({"synth/rain_loop.wav", rain_loop, 0, RAIN, 0, true});
    for (int i = 0; i < 3; i++) files.push_back({"meow_" + std::to_string(i + 1) + ".mp3", long_meow, i, LOUDNESS, 0.2});
    files.push_back({"purr_1.mp3", long_purr, 0, LOUDNESS - 2, 0, true});
    return files;
}

static void to_peak(Samples& samples, double peak) {
    double most = 0;
    for (double x : samples) most = std::max(most, std::abs(x));
    for (double& x : samples) x *= peak / std::max(most, 1e-9);
}

static void to_loudness(Samples& samples, double wanted) {
    to_peak(samples, EFFECT_PEAK);
    const double too_much = loudness(samples) - wanted;
    if (too_much > 0)
        for (double& x : samples) x *= std::pow(10, -too_much / 20);
}

// What is below 25 Hz moves a loudspeaker, but nobody hears it. A loop must not change at its seam, so it goes through twice.
static void without_rumble(Samples& samples, bool loop) {
    Filter filter(25, 0.7);
    if (loop)
        for (double x : samples) filter.run(x);
    for (double& x : samples) x = filter.take_high(x);
}

static Samples make_file(const File& file) {
    uint32_t seed = 2166136261u;  // from its name: no file changes when another is added
    for (const char c : file.name) seed = (seed ^ uint8_t(c)) * 16777619u;
    Dice dice(seed);
    Samples samples = file.recipe(file.variant, dice);
    if (file.room > 0) in_a_room(samples, file.room);
    without_rumble(samples, file.loop);
    if (!file.loop) soften_ends(samples, 0.0005, 0.004);
    if (file.level < 0) to_loudness(samples, file.level);
    else to_peak(samples, file.level);
    return samples;
}

static bool write(const Samples& samples, const fs::path& path) {
    const bool mp3 = path.extension() == ".mp3";
    SF_INFO info{};
    info.samplerate = int(RATE);
    info.channels = 1;
    info.format = mp3 ? SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    fs::path beside = path;
    beside += "." + std::to_string(getpid());
    SNDFILE* file = sf_open(beside.c_str(), SFM_WRITE, &info);
    bool done = file && sf_write_double(file, samples.data(), sf_count_t(samples.size())) == sf_count_t(samples.size());
    if (file) done &= sf_close(file) == 0;
    std::error_code error;
    if (done) fs::rename(beside, path, error);
    if (done && !error) return true;
    std::fprintf(stderr, "make-sounds: can't write %s\n", path.c_str());
    fs::remove(beside, error);
    return false;
}

static int run(const fs::path& folder, const std::vector<std::string>& names) {
    std::error_code error;
    fs::create_directories(folder / "synth", error);
    const auto own_age = fs::last_write_time("/proc/self/exe", error);
    int made = 0;
    for (const File& file : all_files()) {
        const fs::path path = folder / file.name;
        const bool asked = std::find(names.begin(), names.end(), path.stem()) != names.end();
        const auto age = fs::last_write_time(path, error);
        if (names.empty() ? !error && age >= own_age : !asked) continue;
        if (!write(make_file(file), path)) return 1;
        made++;
    }
    if (made > 0) std::printf("%d sounds made\n", made);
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
