// Loops, tones, noises, and the sounds that mini-games put together from them.
#include "sound/internal/engine.h"
#include "sound/synth.h"

namespace tuft {

static constexpr double PURR_SKIPS = 0.05;  // seconds at the recording's start that its repeats leave out

SoundHandle Audio::loop(std::string_view name, const SoundOptions& options) {
    Engine& e = *engine_;
    const SoundTag* row = find_sound(name);
    const std::string tag(row ? row->tag : name);
    const bool recorded = !e.samples_for(tag).empty();
    if (const auto running = e.loops.find(tag); running != e.loops.end())
        return {.tag = tag, .is_recording = recorded, .number = running->second.number};
    if (e.muted()) {
        e.stats.muted++;
        return {};
    }
    Engine::Loop& loop = e.loops[tag];
    loop.number = ++e.last_number;
    if (tag == "purr") e.start_purr(loop, options);
    else e.repeat(tag, options.volume);
    e.stats.played[tag]++;
    e.stats.total++;
    e.stats.source[tag] = recorded ? "sample" : "synth";
    return {.tag = tag, .is_recording = recorded, .number = loop.number};
}

void Audio::Engine::start_purr(Loop& loop, const SoundOptions& options) {
    const auto recordings = samples_for("purr");
    const bool recorded = !recordings.empty();
    const bool long_one = recorded && !options.prefer_prepared;
    loop.voice = &take_voice();
    loop.voice->held = true;
    loop.voice->player.play(long_one ? recordings[0] : synth("purr", 1), {.bus = bus[size_t(SoundBus::sfx)],
                                                                         .db = -60,
                                                                         .start_at = recorded ? system_random() * 5 : 0,
                                                                         .loop = true,
                                                                         .loop_start = long_one ? PURR_SKIPS : 0});
    loop.voice->player.fade({{to_db(options.volume), 0.3}});
}

// Starts the effect, and itself again after the tag's gap and a little more.
void Audio::Engine::repeat(const std::string& tag, double volume) {
    owner.play(tag, {.volume = volume, .force = true});
    const SoundTag* row = find_sound(tag);
    const double gap = row ? std::max(row->gap_ms, 400) : 600;
    const double wait = (gap + system_random() * 300) / 1000;
    loops[tag].next_start = timeline.after(wait, [this, tag, volume] { repeat(tag, volume); });
}

void Audio::stop(const SoundHandle& handle, double fade) {
    if (!handle) return;
    Engine& e = *engine_;
    if (const auto loop = e.loops.find(handle.tag); loop != e.loops.end() && loop->second.number == handle.number) {
        e.timeline.cancel(loop->second.next_start);
        if (Engine::Voice* voice = loop->second.voice) {
            voice->held = false;
            voice->busy_until = e.now() + fade * 1000;  // the next sound leaves it the time to fade
            voice->player.fade({{-60, std::max(0.01, fade)}}, true);
        }
        e.loops.erase(loop);
        return;
    }
    for (Engine::Voice& voice : e.pool)
        if (voice.number == handle.number && voice.player.is_playing()) voice.player.fade({{-60, 0.09}}, true);
}

// ---- Tones and noises

// Games say with tones what to do now: with this they stand above the music, on a phone too, and the loudest is like the loudest effects.
static constexpr double TONE_LIFT = 2.5;

// Makes the sound when these numbers are first asked for, and plays the very same one each time after.
static void play_generated(auto& e, const std::string& key, double volume, const auto& make) {
    if (e.muted()) {
        e.stats.muted++;
        return;
    }
    SoundPtr& sound = e.generated[key];
    if (!sound) sound = make_sound(make());
    e.play_once(sound, SoundBus::sfx, volume);
    e.stats.tones_and_noises++;
}

static std::string key_of(std::initializer_list<double> numbers) {
    return {reinterpret_cast<const char*>(numbers.begin()), numbers.size() * sizeof(double)};
}

// All waves but the sine begin at their peak: a deep tone would click, on a phone louder than it sounds.
static std::vector<double> without_click(std::vector<double> samples) {
    constexpr size_t RISE = SOUND_RATE / 1000;
    for (size_t i = 0; i < std::min(RISE, samples.size()); i++) samples[i] *= double(i) / RISE;
    return samples;
}

void Audio::play_tone(double hz, double seconds, Wave wave, double volume, double end_hz) {
    play_generated(*engine_, key_of({hz, seconds, double(wave), volume, end_hz}), TONE_LIFT,
                   [&] { return without_click(tone_samples(hz, seconds, wave, volume, end_hz)); });
}

void Audio::play_noise(double seconds, double volume, double low_cut_hz) {
    play_generated(*engine_, key_of({seconds, volume, low_cut_hz}), 1,
                   [&] { return noise_samples(seconds, volume, low_cut_hz, [] { return system_random(); }); });
}

// ---- Sounds of mini-games

static void play_step(Audio& audio, const SoundStep& step) {
    if (const auto* tone = std::get_if<Tone>(&step)) audio.play_tone(tone->hz, tone->seconds, tone->wave, tone->volume, tone->end_hz);
    if (const auto* noise = std::get_if<Noise>(&step)) audio.play_noise(noise->seconds, noise->volume, noise->low_cut_hz);
    if (const auto* sfx = std::get_if<Sfx>(&step)) audio.play(sfx->tag, {.volume = sfx->volume, .force = sfx->force, .variant = sfx->variant});
}

void Audio::play_game_sound(const SoundTable& table, std::string_view name) {
    const auto entry = table.find(name);
    if (entry == table.end()) {
        play(name);
        return;
    }
    for (const SoundStep& step : entry->second) {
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
