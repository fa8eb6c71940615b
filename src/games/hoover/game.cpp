// The game's entry in the list of mini-games, with the sounds of both modes.
#include "games/hoover/picture.h"

namespace tuft {
namespace hoover {

static constexpr double SOFT = 0.03;  // usual volume of the robot's beeps

// Shortens the table below, where most beeps differ only in delay, pitch and length. The delay is
// in milliseconds but the length in seconds, so a beep of 0.08 lasts 80 ms.
static SoundStep beep(double delay_ms, double hz, double seconds, Wave wave = Wave::square, double volume = SOFT) {
    return Tone{.delay_ms = delay_ms, .hz = hz, .seconds = seconds, .wave = wave, .volume = volume};
}

// Maps the name of a sound to the steps that make it up. Steps without a delay start together, and
// delays count from the start of the whole sound, not from the previous step. In "go", beeps of 80
// ms start at 0, 110 and 220 ms, which leaves gaps of 30 ms; in "dock", notes of 120 ms start
// every 120 ms and so follow each other directly.
static const SoundTable SOUNDS = {
    {"hop",    {Sfx{.tag = "hop", .volume = 0.5}}},
    {"land",   {Sfx{.tag = "land", .volume = 0.45}}},
    {"grab",   {Sfx{.tag = "pick", .volume = 0.6}, Sfx{.tag = "chirp", .volume = 0.5}}},
    {"stash",  {Sfx{.tag = "coin", .volume = 0.55}, Sfx{.tag = "brrrt", .volume = 0.7}}},
    {"suck",   {Noise{.seconds = 0.35, .volume = 0.05, .low_cut_hz = 500}, Tone{.hz = 520, .seconds = 0.32, .volume = SOFT, .end_hz = 140}}},
    {"drop",   {Sfx{.tag = "drop", .volume = 0.5}}},
    {"dropit", {Sfx{.tag = "drop", .volume = 0.4}}},
    {"rustle", {Sfx{.tag = "rustle", .volume = 0.5}}},
    {"spook",  {Sfx{.tag = "caught", .volume = 0.55}, Sfx{.tag = "hop", .volume = 0.6}}},
    {"click",  {beep(0, 1800, 0.03), beep(40, 900, 0.04, Wave::square, 0.025)}},
    {"go",     {beep(0, 880, 0.08), beep(110, 1175, 0.08), beep(220, 1568, 0.08)}},
    {"bump",   {Sfx{.tag = "thump", .volume = 0.35}, beep(0, 660, 0.05, Wave::square, 0.02)}},
    {"spin",   {beep(0, 1046, 0.05, Wave::square, 0.02), beep(70, 1318, 0.05, Wave::square, 0.02), beep(140, 1046, 0.05, Wave::square, 0.02),
                beep(210, 1318, 0.05, Wave::square, 0.02)}},
    {"jam",    {Tone{.hz = 110, .seconds = 0.6, .wave = Wave::sawtooth, .volume = 0.04, .end_hz = 90},
                Noise{.seconds = 0.5, .volume = SOFT, .low_cut_hz = 1500}}},
    {"spit",   {Sfx{.tag = "boing", .volume = 0.5}}},
    {"dock",   {beep(0, 784, 0.12, Wave::sine), beep(120, 988, 0.12, Wave::sine), beep(240, 1175, 0.12, Wave::sine), beep(360, 1568, 0.12, Wave::sine)}},
    {"cliff",  {beep(0, 1400, 0.07), beep(150, 1400, 0.07), beep(300, 1400, 0.07)}},
    {"fall",   {Sfx{.tag = "land", .volume = 0.6}, Sfx{.tag = "hmm", .volume = 0.5}}},
    {"hopon",  {Sfx{.tag = "hop", .volume = 0.5}, Sfx{.tag = "brrrt", .volume = 0.6}}},
    {"lowbat", {beep(0, 660, 0.14, Wave::triangle), beep(220, 440, 0.14, Wave::triangle)}},
    {"dead",   {beep(0, 523, 0.2, Wave::triangle, 0.035), beep(240, 392, 0.2, Wave::triangle, 0.035), beep(480, 262, 0.2, Wave::triangle, 0.035)}},
    {"happy",  {beep(0, 784, 0.1, Wave::sine), beep(100, 988, 0.1, Wave::sine), beep(200, 1318, 0.1, Wave::sine), beep(300, 1568, 0.1, Wave::sine)}},
    {"dust",   {Noise{.seconds = 0.08, .volume = 0.02, .low_cut_hz = 2400}}},
    {"pick",   {Sfx{.tag = "pick", .volume = 0.5}}},
    {"star",   {Sfx{.tag = "star", .volume = 0.7}}},
    {"nope",   {Sfx{.tag = "fail", .volume = 0.5}}},
};

// Returns the name of a level. Without a mode, that is the name for the level list. Unknown modes count as "dodge".
static std::string_view level_name(int level, std::string_view mode) {
    // `level` is not checked here and must be from 0 to one less than the level count. The same
    // index can give three names: 2 is "Pocket Fluff" in the list, "Pocket Treats" in dodge and
    // "Odd Sock" in rodeo.
    if (mode.empty()) return LEVELS[level];
    return mode == "rodeo" ? RIDE_LEVELS[level].name : DODGE_LEVELS[level].name;
}

// Chooses by the same test as level_name(), so an unknown mode gets the name and the game of
// dodge. An empty mode starts dodge too. The caller owns the game.
static std::unique_ptr<Game> start(const GameOptions& options) {
    return options.mode == "rodeo" ? start_ride(options) : start_dodge(options);
}

}  // namespace hoover

// A const variable at namespace scope is visible only in its own source file by default. This
// declaration gives the entry external linkage, so that other source files can refer to it.
extern const GameEntry GAME_hoover;
// Holds the address of the sound table, which therefore has to be static. The level count comes
// from the shared list, so a new level needs a row there and in the tables of both modes.
const GameEntry GAME_hoover = {
    .id = "hoover",
    .sounds = &hoover::SOUNDS,
    .level_count = int(std::size(hoover::LEVELS)),
    .level_name = hoover::level_name,
    .start = hoover::start,
};

}  // namespace tuft
