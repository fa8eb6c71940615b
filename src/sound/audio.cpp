#include "sound/audio.h"

#include "platform/files.h"
#include "sound/internal/engine.h"

namespace tuft {

static constexpr double LEVEL[] = {1.0, 0.55, 0.7};  // what a full setting stands for on its bus, in the order of SoundBus
static constexpr double MASTER_DB = 4;               // on top of all, for the small loudspeaker of a phone
static constexpr double SLOPE[] = {0, 0.25, 0.25};   // seconds until a bus has a new volume: music and rain don't break off where a page opens
static constexpr size_t MOST_EFFECTS = 16;           // that may sound at once
static constexpr size_t MOST_ERRORS = 100;
static constexpr double REST_MS = 30;                // a player stays taken a little beyond its sound's end
static constexpr double PURR_SECONDS = 1.4;          // how much of the long recording one purr is

// The long recordings. A tag without one, or whose files are missing, uses the prepared files.
static constexpr std::pair<std::string_view, std::string_view> RECORDINGS[] = {
    {"meow", "meow_1.mp3"}, {"meow", "meow_2.mp3"}, {"meow", "meow_3.mp3"}, {"purr", "purr_1.mp3"}};

// So that a phone's loudspeaker lets it be heard: at the volumes that players begin with, its loudest moments lie 10 dB below the effects.
static constexpr double MUSIC_LIFT = 2.8;

static Audio* running = nullptr;

Audio* audio() { return running; }

Audio::Audio(Store& store, bool by_frames) : engine_(std::make_unique<Engine>(*this, store, by_frames)) {
    running = this;
    add_operations();
    engine_->apply_volumes();
}

Audio::~Audio() {
    if (running == this) running = nullptr;
}

Audio::Engine::Engine(Audio& engine_owner, Store& save_store, bool by_frames)
    : owner(engine_owner), store(save_store), mixer(by_frames ? Mixer::Clock::frames : Mixer::Clock::device) {
    mixer.add_bus("Master", {BusCompressor{.threshold_db = -6, .ratio = 12, .attack_ms = 3, .release_ms = 200}});
    mixer.set_volume(0, MASTER_DB);
    bus = {mixer.add_bus("Sfx"), mixer.add_bus("Music", {BusEcho{.delay_ms = 330, .level = 0.35, .feedback = 0.32, .low_pass_hz = 2400}}),
           mixer.add_bus("Amb")};
    recordings = std::async(read_recordings);
}

// ---- What all sounds use

void Audio::Engine::apply_volumes(bool at_once) {
    const Volumes set = owner.volumes();
    const double volumes[] = {set.sfx, set.music, set.ambience};
    const bool on[] = {true, music_allowed() && !hidden, ambience_switch && !hidden};
    mixer.set_muted(0, muted());
    for (size_t i = 0; i < 3; i++) mixer.set_volume(bus[i], on[i] ? to_db(volumes[i] * LEVEL[i]) : SILENCE_DB, at_once ? 0 : SLOPE[i]);
}

bool Audio::Engine::may_sound(SoundBus which) { return (which == SoundBus::music ? music_allowed() : ambience_switch) && !hidden && !muted(); }

SoundPtr Audio::Engine::load(const std::string& file) {
    const auto [known, is_new] = files.try_emplace(file);
    if (is_new) known->second = load_sound(asset_path("audio/" + file));
    return known->second;
}

SoundPtr Audio::Engine::synth(std::string_view tag, int variant) {
    return load("synth/" + std::string(tag) + "_" + std::to_string(variant) + ".wav");
}

Audio::Engine::Recordings Audio::Engine::read_recordings() {
    Recordings all;
    for (const auto& [tag, name] : RECORDINGS) {
        const std::string file(name);
        if (const SoundPtr sound = load_sound(asset_path("audio/" + file))) {
            all.sounds[tag].push_back(sound);
            all.seconds[file] = std::round(sound->seconds() * 100) / 100;
        } else {
            all.missing[file] = "missing";
        }
    }
    return all;
}

std::span<const SoundPtr> Audio::Engine::samples_for(std::string_view tag) const {
    const auto& sounds = recordings.get().sounds;
    const auto found = sounds.find(tag);
    return found == sounds.end() ? std::span<const SoundPtr>{} : found->second;
}

Audio::Engine::Voice& Audio::Engine::take_voice() {
    const auto free = std::find_if(pool.begin(), pool.end(), [at = now()](const Voice& v) { return v.busy_until <= at && !v.held; });
    Voice& voice = free == pool.end() ? pool.emplace_back(mixer) : *free;
    voice.player.stop();
    voice.number = 0;
    return voice;
}

void Audio::Engine::play_once(const SoundPtr& sound, SoundBus which, double volume, double pitch, double wait) {
    if (!sound) return;
    Voice& voice = take_voice();
    voice.player.play(sound, {.bus = bus[size_t(which)], .db = to_db(volume), .pitch = pitch, .delay = wait});
    voice.busy_until = now() + (wait + sound->seconds() / pitch) * 1000 + REST_MS;
}

void Audio::Engine::error(std::string text) {
    if (stats.errors.size() == MOST_ERRORS) stats.errors.erase(stats.errors.begin());
    stats.errors.push_back(std::move(text));
}

void Audio::update(double dt) {
    Engine& e = *engine_;
    e.since_ambience += dt;
    if (e.since_ambience >= 1) {
        e.since_ambience = 0;
        e.apply_volumes();
        e.ambience_tick();
    }
    e.since_music += dt;
    if (e.since_music >= 0.4) {
        e.since_music = 0;
        const bool is_heard = e.may_sound(SoundBus::music) && volumes().music > 0;
        if (is_heard) e.music.plan(e.now() / 1000, [] { return system_random(); });
    }
    e.music.flush(e.now() / 1000, [&e](int midi, double volume, double wait) { e.pluck(midi, volume, SoundBus::music, wait); });
    e.timeline.step(dt);
    e.mixer.advance(dt);
}

void Audio::set_hidden(bool hidden) {
    engine_->hidden = hidden;
    engine_->apply_volumes();
}

Mixer& Audio::mixer() { return engine_->mixer; }

// ---- Effects

// Another one than last time, where there are several.
static int choose_variant(int last, int n) {
    if (n <= 1) return 0;
    const int v = int(system_random() * n);
    return v == last ? (v + 1 + int(system_random() * (n - 1))) % n : v;
}

SoundHandle Audio::play(std::string_view name, const SoundOptions& options) {
    Engine& e = *engine_;
    recent_requests.add(std::string(name));
    const SoundTag* tag = find_sound(name);
    if (!tag) {
        e.error("unknown tag " + std::string(name));
        return {};
    }
    if (e.muted()) {
        e.stats.muted++;
        return {};
    }
    const double now = e.now(), at = now / 1000;
    if (!options.force) {
        const auto since = [&](std::string_view which) { return e.last_start.contains(which) ? now - e.last_start[which] : 1e18; };
        if (since(tag->tag) < tag->gap_ms) {
            e.stats.limited[std::string(tag->tag)]++;
            if (tag->tag != "meow" || since("brrrt") < find_sound("brrrt")->gap_ms) return {};
            e.stats.substituted++;
            return play("brrrt", {.volume = options.volume * 0.8});
        }
    }
    std::erase_if(e.ends, [&](double end) { return end <= at; });
    if (e.ends.size() >= MOST_EFFECTS && !options.force) {
        e.stats.capped++;
        return {};
    }
    e.last_start[tag->tag] = now;
    e.apply_volumes();

    const auto recordings = e.samples_for(tag->tag);
    const bool recorded = !recordings.empty() && !options.prefer_prepared;
    const int n = recorded ? int(recordings.size()) : tag->variants;
    int& last = e.last_variant.try_emplace(tag->tag, -1).first->second;
    const int variant = last = options.variant ? std::clamp(*options.variant, 0, n - 1) : choose_variant(last, n);
    const double pitch = std::max(options.pitch * (1 + random_between(-1, 1) * tag->pitch_variation), 0.01);
    const double volume = options.volume * tag->volume * random_between(0.9, 1.1);
    const SoundPtr sound = recorded ? recordings[size_t(variant)] : e.synth(tag->tag, variant);
    if (!sound) {
        e.error(std::string(tag->tag) + ": no sound " + std::to_string(variant));
        return {};
    }

    Engine::Voice& voice = e.take_voice();
    SoundHandle handle{std::string(tag->tag), variant, recorded, at + sound->seconds() / pitch, ++e.last_number};
    const int bus = e.bus[size_t(SoundBus::sfx)];
    if (recorded && tag->tag == "purr") {  // a piece from somewhere in the long recording
        voice.player.play(sound, {.bus = bus, .db = -60, .pitch = pitch, .start_at = system_random() * std::max(0.0, sound->seconds() - 2)});
        voice.player.fade({{to_db(volume), 0.15}, {to_db(volume), 0.9}, {-60, 0.35}}, true);
        handle.end = at + PURR_SECONDS;
    } else {
        voice.player.play(sound, {.bus = bus, .db = to_db(volume), .pitch = pitch});
    }
    voice.number = handle.number;
    voice.busy_until = handle.end * 1000 + REST_MS;
    e.ends.push_back(handle.end);

    e.stats.total++;
    e.stats.played[handle.tag]++;
    e.stats.variant[handle.tag] = variant;
    e.stats.source[handle.tag] = recorded ? "sample" : "synth";
    return handle;
}

void SoundHandle::stop(double fade) {
    if (running) running->stop(*this, fade);
}

// ---- The player's settings

Volumes Audio::volumes() const {
    const auto& set = engine_->store.get_save().audio;
    return set ? Volumes{set->sfx, set->music, set->ambience} : Volumes{};
}

bool Audio::muted() const { return engine_->muted(); }

void Audio::set_volume(SoundBus bus, double value, bool persist) {
    Save& save = engine_->store.get_save();
    if (!save.audio) save.audio.emplace();
    double* const places[] = {&save.audio->sfx, &save.audio->music, &save.audio->ambience};
    *places[size_t(bus)] = std::isnan(value) ? 0 : std::clamp(value, 0.0, 1.0);
    if (persist) engine_->store.mark_changed();
    engine_->apply_volumes(true);  // the sample that may follow is as loud as what it shows
}

void Audio::preview(SoundBus bus) {
    if (bus == SoundBus::sfx) {
        play("brrrt", {.force = true});
    } else if (bus == SoundBus::music) {
        pluck(72, 0.08);
    } else if (const SoundPtr bird = engine_->synth("tweet", 0)) {
        engine_->play_once(bird, SoundBus::ambience, 1);
        engine_->stats.ambience_plays++;
    }
}

// ---- Music

void Audio::start_music() {
    engine_->music_switch = true;
    engine_->apply_volumes();
}

void Audio::stop_music() {
    engine_->music_switch = false;
    engine_->apply_volumes();
}

std::shared_ptr<void> Audio::pause_music() {
    std::shared_ptr<void> pause = engine_->music_pause.lock();
    if (!pause) engine_->music_pause = pause = std::make_shared<int>();
    engine_->apply_volumes();
    return pause;
}

void Audio::pluck(int midi, double volume, SoundBus bus) { engine_->pluck(midi, volume, bus); }

void Audio::Engine::pluck(int midi, double volume, SoundBus which, double wait) {
    play_once(load("synth/pluck_" + std::to_string(midi) + ".wav"), which, MUSIC_LIFT * volume / 0.5, 1, wait);
}

// ---- For measuring

SoundStats Audio::stats() const {
    Engine& e = *engine_;
    SoundStats stats = e.stats;
    stats.samples = e.recordings.get().seconds;
    stats.fallback = e.recordings.get().missing;
    stats.voices = int(std::count_if(e.ends.begin(), e.ends.end(), [at = e.now() / 1000](double end) { return end > at; }));
    stats.ambience = e.ambience;
    for (const auto& [tag, loop] : e.loops) stats.loops.push_back(tag);
    return stats;
}

void Audio::reset_stats() {
    engine_->stats = {};
    engine_->last_start.clear();
}

int Audio::variant_count(std::string_view tag) const {
    const SoundTag* row = find_sound(tag);
    if (!row) return 0;
    const auto recordings = engine_->samples_for(row->tag);
    return recordings.empty() ? row->variants : int(recordings.size());
}

}  // namespace tuft
