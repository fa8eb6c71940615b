// Loops, generated tones and noises, and the sounds of mini-games.
#include "sound/internal/engine.h"
#include "sound/synth.h"

namespace tuft {

// ---- Loops

SoundHandle Audio::loop(std::string_view name, const SoundOptions& options) {
    Engine& engine = *engine_;
    const SoundTag* entry = find_sound(name);
    const std::string tag(entry ? entry->tag : name);
    const bool is_recording = !engine.recordings_of(tag).empty();
    if (const auto running = engine.loops.find(tag); running != engine.loops.end())
        return {.tag = tag, .is_recording = is_recording, .number = running->second.handle_number};
    if (engine.muted()) {
        engine.stats.muted++;
        return {};
    }

    Engine::Loop& loop = engine.loops[tag];
    loop.handle_number = ++engine.last_handle_number;
    if (tag == "purr") engine.start_purr(loop, options);
    else engine.start_repeatedly(tag, options.volume);
    engine.stats.played[tag]++;
    engine.stats.total++;
    engine.stats.source[tag] = is_recording ? "sample" : "synth";
    return {.tag = tag, .is_recording = is_recording, .number = loop.handle_number};
}

void Audio::Engine::start_purr(Loop& loop, const SoundOptions& options) {
    constexpr double MAX_START = 5;            // the loop begins up to this many seconds into the sound
    constexpr double REPEATS_START_AT = 0.05;  // each repetition begins here, just before the recording's first breath
    const std::span<const SoundPtr> recordings = recordings_of("purr");
    const bool has_recording = !recordings.empty();
    const bool uses_recording = has_recording && !options.prefer_prepared;
    const SoundPtr sound = uses_recording ? recordings[0] : load_prepared("purr", 1);
    const double start = has_recording ? system_random() * MAX_START : 0;

    Voice& voice = take_free_voice();
    voice.is_reserved = true;
    voice.player.play(sound, {.bus = buses[size_t(SoundBus::sfx)],
                              .db = -60,
                              .start_at = start,
                              .loop = true,
                              .loop_start = uses_recording ? REPEATS_START_AT : 0});
    voice.player.fade({{to_db(options.volume), 0.3}});
    loop.voice = &voice;
}

// Starts an effect, and repeats it each time when the tag's gap and a random pause have passed.
void Audio::Engine::start_repeatedly(const std::string& tag, double volume) {
    owner.play(tag, {.volume = volume, .force = true});
    const SoundTag* entry = find_sound(tag);
    const double gap_ms = entry ? std::max(entry->gap_ms, 400) : 600;
    const double seconds = (gap_ms + system_random() * 300) / 1000;
    loops[tag].next_start = timeline.after(seconds, [this, tag, volume] { start_repeatedly(tag, volume); });
}

void Audio::stop(const SoundHandle& handle, double fade) {
    if (!handle) return;
    Engine& engine = *engine_;
    const bool then_stop = true;
    const auto found = engine.loops.find(handle.tag);
    const bool is_loop = found != engine.loops.end() && found->second.handle_number == handle.number;
    if (is_loop) {
        const Engine::Loop& loop = found->second;
        engine.timeline.cancel(loop.next_start);
        if (loop.voice) {
            loop.voice->is_reserved = false;
            // Keep the voice busy during the fade, so that no other sound uses it.
            loop.voice->busy_until_ms = engine.now_ms() + fade * 1000;
            loop.voice->player.fade({{-60, std::max(0.01, fade)}}, then_stop);
        }
        engine.loops.erase(found);
        return;
    }
    for (Engine::Voice& voice : engine.voices)
        if (voice.handle_number == handle.number && voice.player.is_playing())
            voice.player.fade({{-60, 0.09}}, then_stop);
}

// ---- Tones and noises

// Makes tones louder than the music, because they tell the player when to act. The loudest tones are as loud as the
// loudest effects.
static constexpr double TONE_GAIN = 2.5;

void Audio::Engine::play_generated(const std::string& key, double volume,
                                   FunctionRef<std::vector<double>()> make_samples) {
    if (muted()) {
        stats.muted++;
        return;
    }
    SoundPtr& sound = generated[key];
    if (!sound) sound = make_sound(make_samples());
    play_once(sound, SoundBus::sfx, volume);
    stats.tones_and_noises++;
}

// Returns a key for Engine::generated: the bytes of these numbers as a string.
static std::string key_of(std::initializer_list<double> numbers) {
    return {reinterpret_cast<const char*>(numbers.begin()), numbers.size() * sizeof(double)};
}

// Fades in the first millisecond. All waves except the sine start at a peak, which would sound like a click.
static std::vector<double> without_click(std::vector<double> samples) {
    constexpr size_t FADE_SAMPLES = SOUND_RATE / 1000;
    for (size_t i = 0; i < std::min(FADE_SAMPLES, samples.size()); i++) samples[i] *= double(i) / FADE_SAMPLES;
    return samples;
}

void Audio::play_tone(double hz, double seconds, Wave wave, double volume, double end_hz) {
    const auto make_samples = [&] { return without_click(tone_samples(hz, seconds, wave, volume, end_hz)); };
    engine_->play_generated(key_of({hz, seconds, double(wave), volume, end_hz}), TONE_GAIN, make_samples);
}

void Audio::play_noise(double seconds, double volume, double low_cut_hz) {
    const auto make_samples = [&] {
        return noise_samples(seconds, volume, low_cut_hz, [] { return system_random(); });
    };
    engine_->play_generated(key_of({seconds, volume, low_cut_hz}), 1, make_samples);
}

// ---- Sounds of mini-games

static void play_step(Audio& audio, const SoundStep& step) {
    if (const auto* tone = std::get_if<Tone>(&step)) {
        audio.play_tone(tone->hz, tone->seconds, tone->wave, tone->volume, tone->end_hz);
    } else if (const auto* noise = std::get_if<Noise>(&step)) {
        audio.play_noise(noise->seconds, noise->volume, noise->low_cut_hz);
    } else if (const auto* effect = std::get_if<Sfx>(&step)) {
        audio.play(effect->tag, {.volume = effect->volume, .force = effect->force, .variant = effect->variant});
    }
}

void Audio::play_game_sound(const SoundTable& table, std::string_view name) {
    const auto sound = table.find(name);
    if (sound == table.end()) {
        play(name);
        return;
    }
    for (const SoundStep& step : sound->second) {
        const double delay_ms = std::visit([](const auto& s) { return s.delay_ms; }, step);
        if (delay_ms > 0) engine_->timeline.after(delay_ms / 1000, [this, step] { play_step(*this, step); });
        else play_step(*this, step);
    }
}

std::function<void(std::string_view)> Audio::game_sound_player(const SoundTable& table) {
    return [&table](std::string_view name) {
        if (Audio* sound = audio()) sound->play_game_sound(table, name);
    };
}

}  // namespace tuft
