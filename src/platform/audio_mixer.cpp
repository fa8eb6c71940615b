#include "platform/audio_mixer.h"

#include <SDL2/SDL.h>
#include <sndfile.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <deque>
#include <utility>

#include "platform/files.h"
#include "platform/internal/audio_effects.h"
#include "platform/internal/audio_voice.h"

namespace tuft {

static constexpr double MAX_DB = 40;

double to_db(double factor) { return factor > 0.0001 ? 20 * std::log10(factor) : SILENCE_DB; }
double from_db(double db) { return db > SILENCE_DB ? std::pow(10, std::min(db, MAX_DB) / 20) : 0; }

namespace {

constexpr int BLOCK_SAMPLES = 512;          // at most this many samples are mixed at once
constexpr int TAIL_SAMPLES = 256;           // length of the fade-out of a sound that is cut off
constexpr int DEVICE_BUFFER_SAMPLES = 512;  // samples that the sound device requests at once
constexpr int FADE_OUT_MS = 30;             // time for a fade-out before the device is closed
constexpr int MAX_BUSES = 8;

// Longer times are shortened to these, in seconds.
constexpr double MAX_DELAY = 60, MAX_BUS_FADE = 60, MAX_SOUND_FADE = 600, MAX_ADVANCE = 3600;

// Returns x, but compresses peaks above the knee so that they never reach 1. The device would cut off higher peaks,
// which crackles.
float soft_clip(float x) {
    constexpr float KNEE = 0.8f, ROOM = 1 - KNEE;
    const float peak = std::abs(x);
    const float compressed = 1 - ROOM * ROOM / (std::max(peak, KNEE) - KNEE + ROOM);
    return peak > KNEE ? std::copysign(compressed, x) : x;
}

// Like std::clamp, but returns `low` for NaN.
double clamped(double x, double low, double high) { return std::min(std::max(low, x), high); }

int to_samples(double seconds, double max_seconds) { return int(clamped(seconds, 0, max_seconds) * SOUND_RATE); }

struct Bus {
    std::string name;
    int output_bus = 0;  // number of the bus that this one plays into
    std::vector<Effect> effects;

    // Set by the game's thread.
    std::atomic<double> db = 0;
    std::atomic<int> fade_samples = 0;  // length of the fade to `db`
    std::atomic<bool> muted = false;

    // Everything below is used by the mixing thread alone.
    float gain = 1;
    float target_gain = -1;  // value that `gain` fades to; -1 before anything was mixed
    int fade_left = 0;       // samples until `gain` reaches `target_gain`
    bool is_audible = true;  // false if this bus, or one that it plays into, is silent
    std::array<float, BLOCK_SAMPLES> samples{};
    std::array<float, TAIL_SAMPLES> tail{};  // the fading ends of sounds that were cut off
    int tail_left = 0;
};

// A command from the game's thread to a voice.
struct Command {
    enum Kind : uint8_t { play, fade, stop } kind = stop;
    Voice* voice = nullptr;

    // For `play`. The fields of Voice explain them.
    uint32_t play_number = 0;
    const SoundData* sound = nullptr;
    SoundFeed* feed = nullptr;
    int bus = 0;
    bool loop = false;
    int delay = 0;
    double position = 0, speed = 1, loop_start = 0, db = 0;

    // For `fade`.
    std::array<FadingVolume::Step, FadingVolume::MAX_STEPS> steps{};
    int step_count = 0;
    bool then_stop = false;
};

}  // namespace

struct Mixer::Core {
    // ---- Used by the game's thread. Without a sound device, it also does the mixing. ----
    Clock clock;
    SDL_AudioDeviceID device = 0;  // 0 if no sound device is open
    bool suspended = false;
    // Number of samples that advance() still has to mix. It mixes whole samples only, and keeps the rest for the next
    // call.
    double samples_due = 0;
    uint64_t commands_sent = 0;            // number of commands so far
    std::deque<Command> waiting_commands;  // commands that don't fit into the ring yet
    // A sound or voice that the game no longer needs. The mixing thread may still use it until it has done all commands
    // that were sent before.
    struct Retired {
        uint64_t commands_sent;
        std::shared_ptr<const void> object;
    };
    std::deque<Retired> retired;
    SNDFILE* recording = nullptr;
    bool recording_is_complete = true;

    // ---- Shared by both threads ----
    static constexpr size_t RING_SIZE = 1024;
    std::array<Command, RING_SIZE> ring;  // a ring buffer of commands for the mixing thread
    std::atomic<uint64_t> commands_written = 0;  // number of commands that were ever written into the ring
    std::atomic<uint64_t> commands_done = 0;     // number of commands that the mixing thread has done
    std::array<Bus, MAX_BUSES> buses;
    std::atomic<int> bus_count = 0;
    std::atomic<int> playing_sounds = 0;

    // ---- Used by the mixing thread ----
    Voice* first_voice = nullptr;  // a linked list of the voices that are playing

    void send(Command command) {
        commands_sent++;
        waiting_commands.push_back(std::move(command));
        fill_ring();
    }

    void fill_ring() {
        uint64_t at = commands_written.load(std::memory_order_relaxed);
        for (; !waiting_commands.empty() && at - commands_done.load(std::memory_order_acquire) < RING_SIZE; at++) {
            ring[at % RING_SIZE] = waiting_commands.front();
            waiting_commands.pop_front();
            commands_written.store(at + 1, std::memory_order_release);
        }
    }

    // Keeps an object alive until the mixing thread no longer uses it.
    void retire(std::shared_ptr<const void> object) {
        if (object) retired.push_back({commands_sent, std::move(object)});
    }

    void free_retired() {
        const uint64_t done_so_far = commands_done.load(std::memory_order_acquire);
        while (!retired.empty() && retired.front().commands_sent <= done_so_far) retired.pop_front();
    }

    // For the game's thread.
    void advance(double dt);
    bool end_recording();
    bool open_device();

    // For the mixing thread.
    void run_commands();
    void run_command(const Command& command);
    void start_sound(const Command& command);
    void cut_off(Voice& voice);
    void remove_voice(Voice& voice);
    void mix(float* out, int n);
    void prepare_bus(int number, int n, bool is_heard);
    void mix_voices(int n);
    void mix_bus(int number, int n);
};

// ---- The mixing thread ----

void Mixer::Core::run_commands() {
    uint64_t at = commands_done.load(std::memory_order_relaxed);
    const uint64_t end = commands_written.load(std::memory_order_acquire);
    for (; at < end; at++) run_command(ring[at % RING_SIZE]);
    commands_done.store(at, std::memory_order_release);
}

void Mixer::Core::run_command(const Command& command) {
    Voice& voice = *command.voice;
    if (command.kind == Command::play) return start_sound(command);
    if (!voice.is_listed) return;  // the sound has ended already
    if (command.kind == Command::stop) return cut_off(voice);
    voice.volume.stop_fading();
    for (int i = 0; i < command.step_count; i++) voice.volume.add(command.steps[size_t(i)]);
    voice.stop_after_fade = command.then_stop;
}

void Mixer::Core::start_sound(const Command& command) {
    Voice& voice = *command.voice;
    cut_off(voice);
    voice.play_number = command.play_number;
    voice.sound = command.sound;
    voice.feed = command.feed;
    voice.bus = command.bus;
    voice.loop = command.loop;
    voice.position = command.position;
    voice.speed = command.speed;
    voice.end = command.sound ? double(command.sound->samples.size()) : 0;
    voice.loop_start = command.loop_start;
    voice.delay = command.delay;
    voice.recent_samples = {};
    voice.volume.set(command.db);
    voice.stop_after_fade = false;
    voice.next = first_voice;
    voice.is_listed = true;
    first_voice = &voice;
}

// Ends a voice's sound early. Its next samples still fade out on the bus, as a sudden end would click.
void Mixer::Core::cut_off(Voice& voice) {
    if (!voice.is_listed) return;
    Bus& bus = buses[size_t(voice.bus)];
    if (bus.is_audible) {
        std::array<float, TAIL_SAMPLES> rest{};
        voice.volume.stop_fading();
        voice.stop_after_fade = false;
        voice.mix(rest.data(), TAIL_SAMPLES);
        for (size_t i = 0; i < TAIL_SAMPLES; i++) bus.tail[i] += rest[i] * (1 - float(i) / TAIL_SAMPLES);
        bus.tail_left = TAIL_SAMPLES;
    }
    remove_voice(voice);
}

void Mixer::Core::remove_voice(Voice& voice) {
    for (Voice** link = &first_voice; *link; link = &(*link)->next) {
        if (*link != &voice) continue;
        *link = voice.next;
        break;
    }
    voice.is_listed = false;
    voice.sound = nullptr;
    voice.feed = nullptr;
    voice.finished_play.store(voice.play_number, std::memory_order_release);
}

// Mixes the next n samples, at most BLOCK_SAMPLES. If `out` is null, all sounds advance without being heard.
void Mixer::Core::mix(float* out, int n) {
    const int count = bus_count.load(std::memory_order_acquire);
    for (int i = 0; i < count; i++) prepare_bus(i, n, out != nullptr);
    mix_voices(n);
    for (int i = count - 1; i >= 0; i--) mix_bus(i, n);  // backwards, as each bus plays into an earlier one
    if (!out) return;
    if (count > 0 && buses[0].is_audible) std::copy_n(buses[0].samples.begin(), n, out);
    else std::fill_n(out, n, 0.0f);
}

// Clears a bus for the next n samples, and finds out whether it is audible.
void Mixer::Core::prepare_bus(int number, int n, bool is_heard) {
    Bus& bus = buses[size_t(number)];
    const bool is_muted = bus.muted.load(std::memory_order_relaxed);
    const bool is_turned_down = bus.db.load(std::memory_order_relaxed) <= SILENCE_DB;
    const bool is_silent = bus.gain == 0 && (is_muted || is_turned_down);
    const bool was_audible = bus.is_audible;
    bus.is_audible = is_heard && !is_silent && (number == 0 || buses[size_t(bus.output_bus)].is_audible);
    if (bus.is_audible) {
        std::fill_n(bus.samples.begin(), n, 0.0f);
    } else if (was_audible) {
        bus.tail_left = 0;
        bus.tail.fill(0);
        for (Effect& effect : bus.effects) std::visit([](auto& e) { e.reset(); }, effect);
    }
}

// Adds the next n samples of each voice to its bus, and removes the voices that have ended.
void Mixer::Core::mix_voices(int n) {
    int count = 0;
    for (Voice *voice = first_voice, *next; voice; voice = next) {
        next = voice->next;
        Bus& bus = buses[size_t(voice->bus)];
        const bool goes_on = voice->mix(bus.is_audible ? bus.samples.data() : nullptr, n);
        if (goes_on) count++;
        else remove_voice(*voice);
    }
    playing_sounds.store(count, std::memory_order_relaxed);
}

// Advances the bus's fade by n samples.
static void advance_fade(Bus& bus, int n) {
    const bool is_muted = bus.muted.load(std::memory_order_relaxed);
    const float target = is_muted ? 0 : float(from_db(bus.db.load(std::memory_order_acquire)));
    const bool is_new_target = bus.target_gain >= 0 && bus.target_gain != target;
    if (is_new_target) bus.fade_left = bus.fade_samples.load(std::memory_order_relaxed);
    bus.target_gain = target;
    if (bus.fade_left > n) bus.gain += (target - bus.gain) * float(n) / float(bus.fade_left);
    else bus.gain = target;
    bus.fade_left = std::max(bus.fade_left - n, 0);
}

// Adds the next n samples of the sounds that were cut off.
static void add_tail(Bus& bus, int n) {
    if (bus.tail_left <= 0) return;
    const int count = std::min(n, bus.tail_left);
    for (int i = 0; i < count; i++) bus.samples[size_t(i)] += bus.tail[size_t(i)];
    std::shift_left(bus.tail.begin(), bus.tail.end(), count);
    std::fill(bus.tail.end() - count, bus.tail.end(), 0.0f);
    bus.tail_left -= count;
}

// Applies a bus's effects and volume to the samples that voices and other buses have added to it. Then adds the result
// to the bus that it plays into.
void Mixer::Core::mix_bus(int number, int n) {
    Bus& bus = buses[size_t(number)];
    const float gain = bus.gain;
    advance_fade(bus, n);
    if (!bus.is_audible) return;
    add_tail(bus, n);
    for (Effect& effect : bus.effects) std::visit([&](auto& e) { e.run({bus.samples.data(), size_t(n)}); }, effect);
    const float gain_step = (bus.gain - gain) / float(n);
    float* from = bus.samples.data();
    float* to = buses[size_t(bus.output_bus)].samples.data();
    for (int i = 0; i < n; i++) {
        const float x = from[i] * (gain + gain_step * float(i + 1));
        if (number == 0) from[i] = soft_clip(x);
        else to[i] += x;
    }
}

// ---- The game's thread ----

// Mixes dt seconds of sound. It isn't heard, but may be recorded.
void Mixer::Core::advance(double dt) {
    samples_due += clamped(dt, 0, MAX_ADVANCE) * SOUND_RATE;
    std::array<float, BLOCK_SAMPLES> mixed;
    std::array<int16_t, BLOCK_SAMPLES> converted;
    while (samples_due >= 1) {
        const int n = int(std::min<double>(BLOCK_SAMPLES, samples_due));
        samples_due -= n;
        mix(recording ? mixed.data() : nullptr, n);
        if (!recording) continue;
        for (size_t i = 0; i < size_t(n); i++) converted[i] = int16_t(std::lround(mixed[i] * 32767));
        recording_is_complete &= sf_write_short(recording, converted.data(), n) == n;
    }
}

// Ends the recording, if there is one. Returns false if it couldn't be written completely.
bool Mixer::Core::end_recording() {
    if (!recording) return true;
    recording_is_complete &= sf_close(recording) == 0;
    recording = nullptr;
    if (!recording_is_complete) log_line("the recording couldn't be written completely");
    return recording_is_complete;
}

bool Mixer::Core::open_device() {
    SDL_AudioSpec spec{};
    spec.freq = SOUND_RATE;
    spec.format = AUDIO_F32SYS;
    spec.channels = 1;
    spec.samples = DEVICE_BUFFER_SAMPLES;
    spec.userdata = this;
    spec.callback = [](void* data, Uint8* bytes, int size) {
        Core& core = *static_cast<Core*>(data);
        core.run_commands();
        float* out = reinterpret_cast<float*>(bytes);
        for (int left = size / int(sizeof(float)); left > 0;) {
            const int n = std::min(left, BLOCK_SAMPLES);
            core.mix(out, n);
            out += n;
            left -= n;
        }
    };
    device = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
    if (device) SDL_PauseAudioDevice(device, 0);
    return device != 0;
}

Mixer::Mixer(Clock clock) : core_(std::make_unique<Core>()) {
    core_->clock = clock;
    if (clock != Clock::device) return;
    const bool has_opened = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && core_->open_device();
    if (!has_opened) log_line(std::string("no sound device: ") + SDL_GetError());
    SDL_FlushEvent(SDL_AUDIODEVICEADDED);  // SDL also reports the devices that were connected before
}

Mixer::~Mixer() {
    set_suspended(true);
    if (core_->clock == Clock::device && SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    core_->end_recording();
}

int Mixer::add_bus(std::string_view name, const std::vector<BusEffect>& effects, int output_bus) {
    const int number = core_->bus_count.load();
    if (number == MAX_BUSES) return 0;
    Bus& bus = core_->buses[size_t(number)];
    bus.name = name;
    const auto add_effect = [&bus](const auto& settings) { bus.effects.emplace_back(settings); };
    for (const BusEffect& effect : effects) std::visit(add_effect, effect);
    bus.output_bus = std::clamp(output_bus, 0, std::max(number - 1, 0));
    core_->bus_count.store(number + 1, std::memory_order_release);
    return number;
}

int Mixer::find_bus(std::string_view name) const {
    for (int i = 0; i < core_->bus_count.load(); i++)
        if (core_->buses[size_t(i)].name == name) return i;
    return -1;
}

static size_t valid_bus(int number) { return size_t(std::clamp(number, 0, MAX_BUSES - 1)); }

void Mixer::set_volume(int number, double db, double seconds) {
    Bus& bus = core_->buses[valid_bus(number)];
    db = std::max(db, SILENCE_DB);
    if (db == bus.db) return;  // don't restart a fade to the same volume
    bus.fade_samples = to_samples(seconds, MAX_BUS_FADE);
    bus.db = db;
}
void Mixer::set_muted(int bus, bool muted) { core_->buses[valid_bus(bus)].muted = muted; }
double Mixer::volume(int bus) const { return core_->buses[valid_bus(bus)].db; }
bool Mixer::is_muted(int bus) const { return core_->buses[valid_bus(bus)].muted; }
bool Mixer::has_device() const { return core_->device != 0; }
int Mixer::playing_count() const { return core_->playing_sounds; }

void Mixer::advance(double dt) {
    core_->fill_ring();
    if (!core_->device && !core_->suspended) {
        core_->run_commands();
        core_->advance(dt);
    }
    core_->free_retired();
}

// Closes the device instead of pausing it, because a paused device still wakes its thread about a hundred times a
// second.
void Mixer::set_suspended(bool on) {
    if (core_->clock != Clock::device || on == core_->suspended) return;
    core_->suspended = on;
    if (!on) {
        core_->open_device();
        return;
    }
    if (!core_->device) return;
    const bool was_muted = is_muted(0);
    if (!was_muted && playing_count() > 0) {  // fades out first, as a sudden end would click
        set_muted(0, true);
        SDL_Delay(FADE_OUT_MS);
    }
    SDL_CloseAudioDevice(std::exchange(core_->device, 0));
    set_muted(0, was_muted);
}

void Mixer::change_device() {
    if (core_->suspended) return;  // the device is opened again later anyway
    set_suspended(true);
    set_suspended(false);
}

bool Mixer::record(const std::string& path) {
    const bool was_complete = core_->end_recording();
    if (path.empty()) return was_complete;
    if (core_->clock != Clock::frames) {
        log_line("sound can only be recorded while the game is driven from outside");
        return false;
    }
    SF_INFO info{};
    info.samplerate = SOUND_RATE;
    info.channels = 1;
    info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    core_->recording = sf_open(path.c_str(), SFM_WRITE, &info);
    core_->recording_is_complete = true;
    if (!core_->recording) log_line("can't record to " + path + ": " + sf_strerror(nullptr));
    return core_->recording != nullptr;
}

// Connects a player with its voice, and keeps the voice's sound alive.
struct SoundPlayer::Link {
    Mixer::Core& core;
    std::shared_ptr<Voice> voice = std::make_shared<Voice>();
    std::shared_ptr<const void> source;  // the sound or the feed; null after stop()
    uint32_t play_number = 0;

    explicit Link(Mixer::Core& mixer_core) : core(mixer_core) {}
    ~Link() {
        stop();
        core.retire(std::move(voice));
    }

    void stop() {
        if (source) core.send({.kind = Command::stop, .voice = voice.get()});
        core.retire(std::move(source));
        source = nullptr;
    }

    // Sends a command that plays `new_source`, after filling in what sounds and feeds have in common.
    void play(Command command, std::shared_ptr<const void> new_source, const Options& options, int rate) {
        command.kind = Command::play;
        command.voice = voice.get();
        command.play_number = ++play_number;
        command.bus = std::clamp(options.bus, 0, std::max(core.bus_count.load() - 1, 0));
        command.db = options.db;
        command.delay = to_samples(options.delay, MAX_DELAY);
        command.speed = clamped(options.pitch, 0.01, 100) * rate / SOUND_RATE;
        core.send(command);
        core.retire(std::move(source));
        source = std::move(new_source);
    }
};

SoundPlayer::SoundPlayer(Mixer& mixer) : link_(std::make_unique<Link>(*mixer.core_)) {}
SoundPlayer::~SoundPlayer() = default;
SoundPlayer::SoundPlayer(SoundPlayer&&) noexcept = default;
SoundPlayer& SoundPlayer::operator=(SoundPlayer&&) noexcept = default;

void SoundPlayer::play(SoundPtr sound, const Options& options) {
    if (!sound || sound->samples.empty()) return stop();
    Command command{.sound = sound.get(), .loop = options.loop};
    const double size = double(sound->samples.size());
    command.loop_start = clamped(options.loop_start * sound->rate, 0, size - 1);
    command.position = clamped(options.start_at * sound->rate, 0, 1e12);
    if (options.loop && command.position >= size) command.position = std::fmod(command.position, size);
    const int rate = sound->rate;
    link_->play(command, std::move(sound), options, rate);
}

void SoundPlayer::play(FeedPtr feed, const Options& options) {
    if (!feed) return stop();
    const Command command{.feed = feed.get()};
    const int rate = feed->rate();
    link_->play(command, std::move(feed), options, rate);
}

void SoundPlayer::fade(std::initializer_list<Fade> steps, bool then_stop) {
    Command command{.kind = Command::fade, .voice = link_->voice.get(), .then_stop = then_stop};
    for (const Fade& step : steps) {
        if (command.step_count == FadingVolume::MAX_STEPS) break;
        command.steps[size_t(command.step_count)] = {step.db, to_samples(step.seconds, MAX_SOUND_FADE)};
        command.step_count++;
    }
    link_->core.send(command);
}

void SoundPlayer::stop() { link_->stop(); }

bool SoundPlayer::is_playing() const {
    return link_->source && link_->voice->finished_play.load(std::memory_order_acquire) != link_->play_number;
}

}  // namespace tuft
