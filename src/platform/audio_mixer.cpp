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

static constexpr double LOUDEST_DB = 40;

double to_db(double factor) { return factor > 0.0001 ? 20 * std::log10(factor) : SILENCE_DB; }
double from_db(double db) { return db > SILENCE_DB ? std::pow(10, std::min(db, LOUDEST_DB) / 20) : 0; }

namespace {

constexpr int PIECE = 512;       // samples mixed at once
constexpr int TAIL = 256;        // a sound that is cut off sinks to nothing over so many samples
constexpr int MOST_BUSES = 8;
constexpr int DEVICE_BUFFER = 512;
constexpr int SINKS_MS = 30;     // until the device has what it needs to end in silence

// Bends the highest peaks so that none reaches full scale, where it would be cut off and crackle.
float rounded(float x) {
    constexpr float KNEE = 0.8f, ROOM = 1 - KNEE;
    const float high = std::abs(x), bent = 1 - ROOM * ROOM / (std::max(high, KNEE) - KNEE + ROOM);
    return high > KNEE ? std::copysign(bent, x) : x;
}

// Within low and high; what is no number counts as low.
double held(double x, double low, double high) { return std::min(std::max(low, x), high); }

struct Bus {
    std::string name;
    int into = 0;
    std::vector<Effect> effects;
    std::atomic<double> db = 0;
    std::atomic<int> slope = 0;  // samples until a new volume is reached
    std::atomic<bool> muted = false;

    // The mixing thread's own:
    float gain = 1;
    float aim = -1;    // where the gain goes; -1 before the first volume, which holds at once
    int to_go = 0;     // samples until it is there
    bool open = true;  // it can be heard, as can all that it plays into
    std::array<float, PIECE> samples{};
    std::array<float, TAIL> tail{};
    int tail_left = 0;
};

// What the game asks of a voice.
struct Order {
    enum Kind : uint8_t { play, fade, stop } kind = stop;
    Voice* voice = nullptr;
    uint32_t take = 0;
    // play
    const SoundData* sound = nullptr;
    SoundFeed* feed = nullptr;
    int bus = 0;
    bool loop = false;
    int wait = 0;
    double at = 0, step = 1, again = 0, db = 0;
    // fade
    std::array<FadingVolume::Step, FadingVolume::MOST_STEPS> steps{};
    int count = 0;
    bool then_stop = false;
};

}  // namespace

struct Mixer::Core {
    // The game's side
    Clock clock;
    SDL_AudioDeviceID device = 0;
    bool suspended = false;
    double frames_due = 0;             // a part of a sample left over from the last advance
    uint64_t sent = 0;                 // orders given so far
    std::deque<Order> waiting;         // didn't fit into the ring
    std::deque<std::pair<uint64_t, std::shared_ptr<const void>>> retired;  // may go once so many orders are done
    SNDFILE* recording = nullptr;
    bool recording_whole = true;

    // Between the two
    static constexpr size_t RING = 1024;
    std::array<Order, RING> ring;
    std::atomic<uint64_t> written = 0, done = 0;
    std::array<Bus, MOST_BUSES> buses;
    std::atomic<int> bus_count = 0;
    std::atomic<int> sounding = 0;

    // The mixing thread's side
    Voice* first = nullptr;

    void send(Order order) {
        sent++;
        waiting.push_back(std::move(order));
        pass_on();
    }

    void pass_on() {
        uint64_t at = written.load(std::memory_order_relaxed);
        for (; !waiting.empty() && at - done.load(std::memory_order_acquire) < RING; at++) {
            ring[at % RING] = waiting.front();
            waiting.pop_front();
            written.store(at + 1, std::memory_order_release);
        }
    }

    void retire(std::shared_ptr<const void> thing) {
        if (thing) retired.emplace_back(sent, std::move(thing));
    }

    void free_retired() {
        const uint64_t so_far = done.load(std::memory_order_acquire);
        while (!retired.empty() && retired.front().first <= so_far) retired.pop_front();
    }

    void obey_all();
    void obey(const Order& order);
    void cut(Voice& voice);
    void leave(Voice& voice);
    void mix(float* out, int n);
    void mix_bus(int number, int n);
    void advance(double dt);
    bool end_recording();
    bool open_device();
};

// Takes a voice off the list in the middle of its sound, and leaves the bus a short tail of it, so that it doesn't click.
void Mixer::Core::cut(Voice& voice) {
    if (!voice.listed) return;
    Bus& bus = buses[size_t(voice.bus)];
    if (bus.open) {
        std::array<float, TAIL> rest{};
        voice.volume.clear_steps();
        voice.stop_after_fade = false;
        voice.add_to(rest.data(), TAIL);
        for (size_t i = 0; i < TAIL; i++) bus.tail[i] += rest[i] * (1 - float(i) / TAIL);
        bus.tail_left = TAIL;
    }
    leave(voice);
}

void Mixer::Core::leave(Voice& voice) {
    for (Voice** link = &first; *link; link = &(*link)->next) {
        if (*link != &voice) continue;
        *link = voice.next;
        break;
    }
    voice.listed = false;
    voice.sound = nullptr;
    voice.feed = nullptr;
    voice.ended.store(voice.take, std::memory_order_release);
}

void Mixer::Core::obey(const Order& order) {
    Voice& voice = *order.voice;
    if (order.kind == Order::play) {
        cut(voice);
        voice.take = order.take;
        voice.sound = order.sound;
        voice.feed = order.feed;
        voice.bus = order.bus;
        voice.loop = order.loop;
        voice.at = order.at;
        voice.step = order.step;
        voice.end = order.sound ? double(order.sound->samples.size()) : 0;
        voice.again = order.again;
        voice.wait = order.wait;
        voice.heard = {};
        voice.volume.set(order.db);
        voice.stop_after_fade = false;
        voice.next = first;
        voice.listed = true;
        first = &voice;
    } else if (!voice.listed) {
        return;
    } else if (order.kind == Order::fade) {
        voice.volume.clear_steps();
        for (int i = 0; i < order.count; i++) voice.volume.add(order.steps[size_t(i)]);
        voice.stop_after_fade = order.then_stop;
    } else {
        cut(voice);
    }
}

void Mixer::Core::obey_all() {
    uint64_t at = done.load(std::memory_order_relaxed);
    const uint64_t until = written.load(std::memory_order_acquire);
    for (; at < until; at++) obey(ring[at % RING]);
    done.store(at, std::memory_order_release);
}

// Its voices have been added: runs the effects and passes the sum on.
void Mixer::Core::mix_bus(int number, int n) {
    Bus& bus = buses[size_t(number)];
    const float before = bus.gain, wanted = bus.muted.load(std::memory_order_relaxed) ? 0 : float(from_db(bus.db.load(std::memory_order_acquire)));
    if (const float last = std::exchange(bus.aim, wanted); last >= 0 && last != wanted) bus.to_go = bus.slope.load(std::memory_order_relaxed);
    bus.gain = bus.to_go > n ? before + (wanted - before) * float(n) / float(bus.to_go) : wanted;
    bus.to_go = std::max(bus.to_go - n, 0);
    if (!bus.open) return;
    if (bus.tail_left > 0) {
        const int now = std::min(n, bus.tail_left);
        for (int i = 0; i < now; i++) bus.samples[size_t(i)] += bus.tail[size_t(i)];
        std::shift_left(bus.tail.begin(), bus.tail.end(), now);
        std::fill(bus.tail.end() - now, bus.tail.end(), 0.0f);
        bus.tail_left -= now;
    }
    for (Effect& effect : bus.effects) std::visit([&](auto& e) { e.run({bus.samples.data(), size_t(n)}); }, effect);
    const float change = (bus.gain - before) / float(n);
    float* to = buses[size_t(bus.into)].samples.data();
    float* from = bus.samples.data();
    for (int i = 0; i < n; i++) {
        const float x = from[i] * (before + change * float(i + 1));
        if (number == 0) from[i] = rounded(x);
        else to[i] += x;
    }
}

// At most PIECE samples. Without a place to put them, time passes unheard.
void Mixer::Core::mix(float* out, int n) {
    const int count = bus_count.load(std::memory_order_acquire);
    for (int i = 0; i < count; i++) {
        Bus& bus = buses[size_t(i)];
        const bool silent = bus.gain == 0 && (bus.muted.load(std::memory_order_relaxed) || bus.db.load(std::memory_order_relaxed) <= SILENCE_DB);
        const bool open = out && !silent && (i == 0 || buses[size_t(bus.into)].open);
        if (bus.open && !open) {
            bus.tail_left = 0;
            bus.tail.fill(0);
            for (Effect& effect : bus.effects) std::visit([](auto& e) { e.reset(); }, effect);
        }
        bus.open = open;
        if (open) std::fill_n(bus.samples.begin(), n, 0.0f);
    }
    int voices = 0;
    for (Voice *voice = first, *next; voice; voice = next) {
        next = voice->next;
        Bus& bus = buses[size_t(voice->bus)];
        if (voice->add_to(bus.open ? bus.samples.data() : nullptr, n)) voices++;
        else leave(*voice);
    }
    sounding.store(voices, std::memory_order_relaxed);
    for (int i = count - 1; i >= 0; i--) mix_bus(i, n);
    if (!out) return;
    if (count > 0 && buses[0].open) std::copy_n(buses[0].samples.begin(), n, out);
    else std::fill_n(out, n, 0.0f);
}

void Mixer::Core::advance(double dt) {
    frames_due += held(dt, 0, 3600) * SOUND_RATE;
    std::array<float, PIECE> out;
    std::array<int16_t, PIECE> written_out;
    while (frames_due >= 1) {
        const int n = int(std::min<double>(PIECE, frames_due));
        frames_due -= n;
        mix(recording ? out.data() : nullptr, n);
        if (!recording) continue;
        for (size_t i = 0; i < size_t(n); i++) written_out[i] = int16_t(std::lround(out[i] * 32767));
        recording_whole &= sf_write_short(recording, written_out.data(), n) == n;
    }
}

bool Mixer::Core::end_recording() {
    if (!recording) return true;
    recording_whole &= sf_close(recording) == 0;
    recording = nullptr;
    if (!recording_whole) log_line("the recording could not be written whole");
    return recording_whole;
}

bool Mixer::Core::open_device() {
    SDL_AudioSpec spec{};
    spec.freq = SOUND_RATE;
    spec.format = AUDIO_F32SYS;
    spec.channels = 1;
    spec.samples = DEVICE_BUFFER;
    spec.userdata = this;
    spec.callback = [](void* data, Uint8* bytes, int size) {
        Core& core = *static_cast<Core*>(data);
        core.obey_all();
        float* out = reinterpret_cast<float*>(bytes);
        for (int left = size / int(sizeof(float)); left > 0;) {
            const int n = std::min(left, PIECE);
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
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || !core_->open_device()) log_line(std::string("no sound device: ") + SDL_GetError());
    SDL_FlushEvent(SDL_AUDIODEVICEADDED);  // those that were there before
}

// A device that is only paused still wakes its thread a hundred times a second.
void Mixer::set_suspended(bool on) {
    if (core_->clock != Clock::device || on == core_->suspended) return;
    core_->suspended = on;
    if (!on) {
        core_->open_device();
    } else if (core_->device) {
        const bool was = is_muted(0);
        if (!was && playing_count() > 0) {  // it sinks to nothing first, in place of breaking off in the middle of a wave
            set_muted(0, true);
            SDL_Delay(SINKS_MS);
        }
        SDL_CloseAudioDevice(std::exchange(core_->device, 0));
        set_muted(0, was);
    }
}

void Mixer::change_device() {
    if (core_->suspended) return;  // it will be taken up anew anyway
    set_suspended(true);
    set_suspended(false);
}

Mixer::~Mixer() {
    set_suspended(true);
    if (core_->clock == Clock::device && SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    core_->end_recording();
}

int Mixer::add_bus(std::string_view name, const std::vector<BusEffect>& effects, int into) {
    const int number = core_->bus_count.load();
    if (number == MOST_BUSES) return 0;
    Bus& bus = core_->buses[size_t(number)];
    bus.name = name;
    for (const BusEffect& effect : effects) std::visit([&](const auto& settings) { bus.effects.emplace_back(settings); }, effect);
    bus.into = std::clamp(into, 0, std::max(number - 1, 0));
    core_->bus_count.store(number + 1, std::memory_order_release);
    return number;
}

int Mixer::find_bus(std::string_view name) const {
    for (int i = 0; i < core_->bus_count.load(); i++)
        if (core_->buses[size_t(i)].name == name) return i;
    return -1;
}

static size_t in_range(int bus) { return size_t(std::clamp(bus, 0, MOST_BUSES - 1)); }

void Mixer::set_volume(int bus, double db, double seconds) {
    Bus& b = core_->buses[in_range(bus)];
    db = std::max(db, SILENCE_DB);
    if (db == b.db) return;  // asked for again: the first one's time holds
    b.slope = int(held(seconds, 0, 60) * SOUND_RATE);
    b.db = db;
}
void Mixer::set_muted(int bus, bool muted) { core_->buses[in_range(bus)].muted = muted; }
double Mixer::volume(int bus) const { return core_->buses[in_range(bus)].db; }
bool Mixer::is_muted(int bus) const { return core_->buses[in_range(bus)].muted; }
bool Mixer::has_device() const { return core_->device != 0; }
int Mixer::playing_count() const { return core_->sounding; }

void Mixer::advance(double dt) {
    core_->pass_on();
    if (!core_->device && !core_->suspended) {
        core_->obey_all();
        core_->advance(dt);
    }
    core_->free_retired();
}

bool Mixer::record(const std::string& path) {
    const bool whole = core_->end_recording();
    if (path.empty()) return whole;
    if (core_->clock != Clock::frames) {
        log_line("only a sound that is moved by frames can be recorded");
        return false;
    }
    SF_INFO info{};
    info.samplerate = SOUND_RATE;
    info.channels = 1;
    info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    core_->recording = sf_open(path.c_str(), SFM_WRITE, &info);
    core_->recording_whole = true;
    if (!core_->recording) log_line("can't record to " + path + ": " + sf_strerror(nullptr));
    return core_->recording != nullptr;
}

// The game's end of a voice. It keeps alive what the voice reads.
struct SoundPlayer::Link {
    Mixer::Core& core;
    std::shared_ptr<Voice> voice = std::make_shared<Voice>();
    std::shared_ptr<const void> source;
    uint32_t take = 0;
    bool stopped = true;

    explicit Link(Mixer::Core& mixer_core) : core(mixer_core) {}
    ~Link() {
        stop();
        core.retire(std::move(voice));
    }

    void stop() {
        if (source) core.send({.kind = Order::stop, .voice = voice.get()});
        core.retire(std::move(source));
        source = nullptr;
        stopped = true;
    }

    void start(Order order, std::shared_ptr<const void> new_source, const Options& options, int rate) {
        order.kind = Order::play;
        order.voice = voice.get();
        order.take = ++take;
        order.bus = std::clamp(options.bus, 0, std::max(core.bus_count.load() - 1, 0));
        order.db = options.db;
        order.wait = int(held(options.delay, 0, 60) * SOUND_RATE);
        order.step = held(options.pitch, 0.01, 100) * rate / SOUND_RATE;
        core.send(order);
        core.retire(std::exchange(source, std::move(new_source)));
        stopped = false;
    }
};

SoundPlayer::SoundPlayer(Mixer& mixer) : link_(std::make_unique<Link>(*mixer.core_)) {}
SoundPlayer::~SoundPlayer() = default;
SoundPlayer::SoundPlayer(SoundPlayer&&) noexcept = default;
SoundPlayer& SoundPlayer::operator=(SoundPlayer&&) noexcept = default;

void SoundPlayer::play(SoundPtr sound, const Options& options) {
    if (!sound || sound->samples.empty()) return stop();
    Order order{.sound = sound.get(), .loop = options.loop};
    const double size = double(sound->samples.size());
    order.again = held(options.loop_start * sound->rate, 0, size - 1);
    order.at = held(options.start_at * sound->rate, 0, 1e12);
    if (options.loop && order.at >= size) order.at = std::fmod(order.at, size);
    const int rate = sound->rate;
    link_->start(order, std::move(sound), options, rate);
}

void SoundPlayer::play(FeedPtr feed, const Options& options) {
    if (!feed) return stop();
    Order order{.feed = feed.get()};
    const int rate = feed->rate();
    link_->start(order, std::move(feed), options, rate);
}

void SoundPlayer::fade(std::initializer_list<Fade> steps, bool then_stop) {
    Order order{.kind = Order::fade, .voice = link_->voice.get(), .then_stop = then_stop};
    for (const Fade& step : steps)
        if (order.count < FadingVolume::MOST_STEPS)
            order.steps[size_t(order.count++)] = {step.db, int(held(step.seconds, 0, 600) * SOUND_RATE)};
    link_->core.send(order);
}

void SoundPlayer::stop() { link_->stop(); }

bool SoundPlayer::is_playing() const { return !link_->stopped && link_->voice->ended.load(std::memory_order_acquire) != link_->take; }

}  // namespace tuft
