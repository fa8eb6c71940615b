/*
 * Plays effects, music notes and ambience on a mixer, with volumes taken from the player's save. A
 * request for an effect is checked for its name, mute, gap and the number of running effects. Then
 * start_effect picks a recording or a prepared file and plays it on a voice from a pool that grows
 * on demand. Notes and the ambience preview take the shorter way through play_once. `update` has
 * to run in each frame, because it plans the music, starts due notes and brings the bus volumes in
 * line with the settings about once a second. The constructor starts the reading of the
 * recordings, and code that needs them waits for it.
 */
#include "sound/audio.h"

#include "platform/files.h"
#include "sound/internal/engine.h"

namespace tuft {

// Both tables have one value for each SoundBus, in the same order.
static constexpr double BUS_VOLUMES[] = {1.0, 0.55, 0.7};  // volume of a bus if the player's setting is 1
static constexpr double FADE_SECONDS[] = {0, 0.25, 0.25};  // how long a bus takes to change its volume

static constexpr int MASTER_BUS = 0;         // the mixer's first bus, into which all others play
static constexpr double MASTER_DB = 4;       // makes all sounds louder, because the loudspeaker of a phone is small
static constexpr double MUSIC_GAIN = 2.8;    // with default settings, the loudest notes are 10 dB quieter than effects
static constexpr size_t MAX_EFFECTS = 16;    // number of effects that can play at the same time
static constexpr size_t MAX_ERRORS = 100;    // number of error messages that the statistics keep
// How long a voice stays busy after the planned end of its sound, which may have started a little late.
static constexpr double VOICE_REST_MS = 30;
// Must stay the sum of the fade steps in start_effect, 0.15 + 0.9 + 0.35 = 1.4, because the end of
// the handle and the busy time of the voice are derived from it.
static constexpr double PURR_SECONDS = 1.4;  // length of a single purr, which is cut out of a long recording
static constexpr double AMBIENCE_UPDATE_SECONDS = 1, MUSIC_UPDATE_SECONDS = 0.4;

// The recordings, each with its tag. If all recordings of a tag are missing, the short files that the build generates
// for the tag are played instead.
static constexpr std::pair<std::string_view, std::string_view> RECORDINGS[] = {
    {"meow", "meow_1.mp3"}, {"meow", "meow_2.mp3"}, {"meow", "meow_3.mp3"}, {"purr", "purr_1.mp3"}};

static Audio* running_audio = nullptr;

Audio* audio() { return running_audio; }

Audio::Audio(Store& store, bool without_device) : engine_(std::make_unique<Engine>(*this, store, without_device)) {
    running_audio = this;
    add_operations();
    engine_->apply_volumes();
}

// If a second engine was created before this one is destroyed, audio() already returns the second
// one and must keep doing so. That is why the pointer is only cleared if it still points here.
Audio::~Audio() {
    if (running_audio == this) running_audio = nullptr;
}

Audio::Engine::Engine(Audio& engine_owner, Store& save_store, bool without_device)
    : owner(engine_owner), store(save_store), mixer(without_device ? Mixer::Clock::frames : Mixer::Clock::device) {
    // The master bus must be added first, because MASTER_BUS counts on it having index 0.
    mixer.add_bus("Master", {BusCompressor{.threshold_db = -6, .ratio = 12, .attack_ms = 3, .release_ms = 200}});
    mixer.set_volume(MASTER_BUS, MASTER_DB);
    // The order must be that of SoundBus, since a bus is looked up as buses[size_t(bus)].
    buses = {mixer.add_bus("Sfx"),
             mixer.add_bus("Music", {BusEcho{.delay_ms = 330, .level = 0.35, .feedback = 0.32, .low_pass_hz = 2400}}),
             mixer.add_bus("Amb")};
    // The task gets no access to the engine and hands over its result as a whole, so no lock is
    // needed. The first get() waits until the reading is done.
    recordings = std::async(read_recordings);
}

void Audio::update(double dt) {
    Engine& engine = *engine_;
    engine.seconds_since_ambience_update += dt;
    if (engine.seconds_since_ambience_update >= AMBIENCE_UPDATE_SECONDS) {
        engine.seconds_since_ambience_update = 0;
        // Also catches changes that nobody reports here, such as settings changed directly in the
        // save or the end of a music pause.
        engine.apply_volumes();
        engine.update_ambience();
    }
    engine.seconds_since_music_update += dt;
    if (engine.seconds_since_music_update >= MUSIC_UPDATE_SECONDS) {
        engine.seconds_since_music_update = 0;
        const bool is_music_audible = engine.is_bus_active(SoundBus::music) && volumes().music > 0;
        if (is_music_audible) engine.music.plan(engine.now_seconds(), [] { return system_random(); });
    }
    // Runs even if no music was planned above, so that notes planned earlier still leave the queue
    // on time. It comes after the planning, so that a new note that is due already isn't held back
    // until the next frame.
    engine.music.play_due_notes(engine.now_seconds(), [&engine](int midi, double volume, double delay) {
        engine.pluck(midi, volume, SoundBus::music, delay);
    });
    engine.timeline.step(dt);
    // Comes last, so that the notes started above are part of this step.
    engine.mixer.advance(dt);
}

void Audio::set_hidden(bool hidden) {
    engine_->is_hidden = hidden;
    engine_->apply_volumes();
}

Mixer& Audio::mixer() { return engine_->mixer; }

// ---- Shared by all sounds

void Audio::Engine::apply_volumes(VolumeChange change) {
    const Volumes settings = owner.volumes();
    // These arrays, BUS_VOLUMES and `buses` share the order of SoundBus. The default music setting
    // gives a factor of 0.35 * 0.55 = 0.1925, which is then converted to decibels.
    const double volumes[] = {settings.sfx, settings.music, settings.ambience};
    const bool is_on[] = {true, music_allowed() && !is_hidden, is_ambience_on && !is_hidden};
    // Mute acts on the master bus alone, so the buses below keep the right volumes for the moment
    // when the sound comes back.
    mixer.set_muted(MASTER_BUS, muted());
    for (size_t i = 0; i < buses.size(); i++) {
        const double db = is_on[i] ? to_db(volumes[i] * BUS_VOLUMES[i]) : SILENCE_DB;
        mixer.set_volume(buses[i], db, change == VolumeChange::immediate ? 0 : FADE_SECONDS[i]);
    }
}

// Tells whether planning sounds for the bus is worthwhile. Must not be called for effects, which
// would be treated as ambience. Unlike in apply_volumes, mute counts here too.
bool Audio::Engine::is_bus_active(SoundBus music_or_ambience) {
    const bool is_on = music_or_ambience == SoundBus::music ? music_allowed() : is_ambience_on;
    return is_on && !is_hidden && !muted();
}

// Keeps each file after its first use. A failed load is kept as null too, so a missing file is
// looked for only once and not at each request.
SoundPtr Audio::Engine::load(const std::string& file) {
    const auto [entry, is_new] = files.try_emplace(file);
    if (is_new) entry->second = load_sound(asset_path("audio/" + file));
    return entry->second;
}

SoundPtr Audio::Engine::load_prepared(std::string_view tag, int variant) {
    return load("synth/" + std::string(tag) + "_" + std::to_string(variant) + ".wav");
}

// A tag gets an entry only if at least one of its files could be read. If meow_2.mp3 is missing,
// "meow" has two variants. If all three are missing, it has no entry, and start_effect turns to
// the prepared files. Lengths are rounded to hundredths, so 3.14159 becomes 3.14.
Audio::Engine::Recordings Audio::Engine::read_recordings() {
    Recordings recordings;
    for (const auto& [tag, file_name] : RECORDINGS) {
        const std::string file(file_name);
        if (const SoundPtr sound = load_sound(asset_path("audio/" + file))) {
            recordings.sounds[tag].push_back(sound);
            recordings.seconds[file] = std::round(sound->seconds() * 100) / 100;
        } else {
            recordings.missing[file] = "missing";
        }
    }
    return recordings;
}

// Waits for the recordings if they are still being read. The result is empty for a tag without
// recordings.
std::span<const SoundPtr> Audio::Engine::recordings_of(std::string_view tag) const {
    const auto& sounds = recordings.get().sounds;
    const auto found = sounds.find(tag);
    if (found == sounds.end()) return {};
    return found->second;
}

// The caller must set busy_until_ms on the voice, or the next call may return the same one and cut
// off its sound. Reserved voices are passed over even if their time is up. Clearing the number
// separates the voice from the handle of its earlier sound.
Audio::Engine::Voice& Audio::Engine::take_free_voice() {
    const auto is_free = [now = now_ms()](const Voice& voice) {
        return voice.busy_until_ms <= now && !voice.is_reserved;
    };
    const auto found = std::find_if(voices.begin(), voices.end(), is_free);
    Voice& voice = found == voices.end() ? voices.emplace_back(mixer) : *found;
    voice.player.stop();
    voice.handle_number = 0;
    return voice;
}

// A missing sound is skipped without an error message. `pitch` must be above 0, as it shortens or
// lengthens the busy time: a sound of 1 s at pitch 2 with a delay of 0.2 s keeps the voice busy
// for (0.2 + 0.5) * 1000 + 30 = 730 ms.
void Audio::Engine::play_once(const SoundPtr& sound, SoundBus bus, double volume, double pitch, double delay) {
    if (!sound) return;
    Voice& voice = take_free_voice();
    voice.player.play(sound, {.bus = buses[size_t(bus)], .db = to_db(volume), .pitch = pitch, .delay = delay});
    voice.busy_until_ms = now_ms() + (delay + sound->seconds() / pitch) * 1000 + VOICE_REST_MS;
}

void Audio::Engine::add_error(std::string text) {
    if (stats.errors.size() == MAX_ERRORS) stats.errors.erase(stats.errors.begin());
    stats.errors.push_back(std::move(text));
}

// ---- Effects

SoundHandle Audio::play(std::string_view name, const SoundOptions& options) {
    Engine& engine = *engine_;
    // Comes before all checks, so that refused and unknown names are recorded too.
    recent_requests.add(std::string(name));
    const SoundTag* tag = find_sound(name);
    if (!tag) {
        engine.add_error("unknown tag " + std::string(name));
        return {};
    }
    // Checked before the gap, so a muted request doesn't start a gap.
    if (engine.muted()) {
        engine.stats.muted++;
        return {};
    }

    if (!options.force && engine.is_within_gap(*tag)) {
        engine.stats.limited[std::string(tag->tag)]++;
        // A refused "meow" becomes a quieter "brrrt", unless that is within its own gap as well.
        // The nested call can't substitute again, because its tag isn't "meow". It still passes
        // the limit on running effects and can be refused there.
        const bool can_substitute = tag->tag == "meow" && !engine.is_within_gap(*find_sound("brrrt"));
        if (!can_substitute) return {};
        engine.stats.substituted++;
        return play("brrrt", {.volume = options.volume * 0.8});
    }

    // Ended effects must go before the count is compared. Forced effects skip the limit but are
    // still in the list, so 16 of them block the next normal request.
    std::erase_if(engine.effect_ends, [now = engine.now_seconds()](double end) { return end <= now; });
    if (!options.force && engine.effect_ends.size() >= MAX_EFFECTS) {
        engine.stats.capped++;
        return {};
    }
    return engine.start_effect(*tag, options);
}

// A tag that has no recorded start is never within its gap. With a gap of 100 ms and a start at
// 1000, a request at 1099 is refused and one at 1100 is accepted.
bool Audio::Engine::is_within_gap(const SoundTag& tag) const {
    const auto last_start = last_start_ms.find(tag.tag);
    return last_start != last_start_ms.end() && now_ms() - last_start->second < tag.gap_ms;
}

// Remembers the last variant of each tag, starting from -1, which equals no index. A requested
// variant is clamped, so 5 of 3 becomes 2, and may repeat the last one.
int Audio::Engine::choose_variant(std::string_view tag, int count, std::optional<int> requested) {
    int& last = last_variant.try_emplace(tag, -1).first->second;
    if (requested) {
        last = std::clamp(*requested, 0, count - 1);
    } else if (count <= 1) {
        last = 0;
    } else {
        int variant = int(system_random() * count);
        if (variant == last) {
            // Moves on by 1 to count - 1 places, which can't lead back to the same variant. With 3
            // variants and 1 drawn twice in a row, the steps are 1 or 2 and the result is 2 or 0.
            const int steps = 1 + int(system_random() * (count - 1));
            variant = (variant + steps) % count;
        }
        last = variant;
    }
    return last;
}

SoundHandle Audio::Engine::start_effect(const SoundTag& tag, const SoundOptions& options) {
    const double now = now_ms();
    // Set before the sound is loaded, so a missing file also starts the gap and doesn't add an
    // error for each request.
    last_start_ms[tag.tag] = now;
    // Effects have a fade time of 0, so this one already starts with the current settings.
    apply_volumes();

    const std::span<const SoundPtr> tag_recordings = recordings_of(tag.tag);
    const bool is_recording = !tag_recordings.empty() && !options.prefer_prepared;
    const int count = is_recording ? int(tag_recordings.size()) : tag.variants;
    const int variant = choose_variant(tag.tag, count, options.variant);
    // The lower limit keeps the pitch above 0, because the length is divided by it below.
    const double pitch = std::max(options.pitch * (1 + random_between(-1, 1) * tag.pitch_variation), 0.01);
    const double volume = options.volume * tag.volume * random_between(0.9, 1.1);
    const SoundPtr sound = is_recording ? tag_recordings[size_t(variant)] : load_prepared(tag.tag, variant);
    if (!sound) {
        add_error(std::string(tag.tag) + ": no sound " + std::to_string(variant));
        return {};
    }

    Voice& voice = take_free_voice();
    const int bus = buses[size_t(SoundBus::sfx)];
    double seconds = sound->seconds() / pitch;
    const bool is_part_of_recording = is_recording && tag.tag == "purr";
    if (is_part_of_recording) {
        // Play a short part of the long recording, from a random place on. Fade it in and out.
        const double start = system_random() * std::max(0.0, sound->seconds() - 2);
        // A recording of 30 s starts somewhere in its first 28 s, and one shorter than 2 s starts
        // at 0. The 2 s held back are enough for a purr up to a pitch of about 1.4.
        voice.player.play(sound, {.bus = bus, .db = -60, .pitch = pitch, .start_at = start});
        const bool then_stop = true;
        voice.player.fade({{to_db(volume), 0.15}, {to_db(volume), 0.9}, {-60, 0.35}}, then_stop);
        seconds = PURR_SECONDS;
    } else {
        voice.player.play(sound, {.bus = bus, .db = to_db(volume), .pitch = pitch});
    }

    // The clock is in milliseconds and the end in seconds: a start at 12000 with a length of 0.5 s
    // ends at 12.5, and the voice is busy until 12530. The number is raised before use, since 0
    // marks an empty handle.
    SoundHandle handle{
        .tag = std::string(tag.tag),
        .variant = variant,
        .is_recording = is_recording,
        .end = now / 1000 + seconds,
        .number = ++last_handle_number,
    };
    voice.handle_number = handle.number;
    voice.busy_until_ms = handle.end * 1000 + VOICE_REST_MS;
    effect_ends.push_back(handle.end);

    stats.total++;
    stats.played[handle.tag]++;
    stats.variant[handle.tag] = variant;
    stats.source[handle.tag] = is_recording ? "sample" : "synth";
    return handle;
}

void SoundHandle::stop(double fade) {
    if (running_audio) running_audio->stop(*this, fade);
}

// ---- The player's settings

Volumes Audio::volumes() const {
    const std::optional<AudioSettings>& settings = engine_->store.get_save().audio;
    if (!settings) return {};
    return {.sfx = settings->sfx, .music = settings->music, .ambience = settings->ambience};
}

bool Audio::muted() const { return engine_->muted(); }

void Audio::set_volume(SoundBus bus, double value, bool persist) {
    Save& save = engine_->store.get_save();
    // The save has no audio settings until the first change. Until then, volumes() answers with
    // the defaults of Volumes.
    if (!save.audio) save.audio.emplace();
    // In the order of SoundBus. NaN is replaced by 0 first, because clamp would let it through.
    double* const settings[] = {&save.audio->sfx, &save.audio->music, &save.audio->ambience};
    *settings[size_t(bus)] = std::isnan(value) ? 0 : std::clamp(value, 0.0, 1.0);
    if (persist) engine_->store.mark_changed();
    // Don't fade to the new volume. The caller may play a preview next, which must already have that volume.
    engine_->apply_volumes(Engine::VolumeChange::immediate);
}

void Audio::preview(SoundBus bus) {
    switch (bus) {
        // Forced, so that each movement of a slider can be heard despite the gap. Mute still
        // applies.
        case SoundBus::sfx: play("brrrt", {.force = true}); break;
        case SoundBus::music: {
            constexpr int EXAMPLE_NOTE = 72;  // the C above middle C
            pluck(EXAMPLE_NOTE, 0.08);
            break;
        }
        case SoundBus::ambience:
            if (const SoundPtr bird = engine_->load_prepared("tweet", 0)) {
                engine_->play_once(bird, SoundBus::ambience, 1);
                engine_->stats.ambience_plays++;
            }
            break;
    }
}

// ---- Music

void Audio::start_music() {
    engine_->is_music_on = true;
    engine_->apply_volumes();
}

void Audio::stop_music() {
    engine_->is_music_on = false;
    engine_->apply_volumes();
}

// All callers share one object, and the engine holds only a weak pointer to it. So the pause lasts
// until the last caller lets go, in whatever order they do.
std::shared_ptr<void> Audio::pause_music() {
    std::shared_ptr<void> pause = engine_->music_pause.lock();
    if (!pause) {
        pause = std::make_shared<int>();
        engine_->music_pause = pause;
    }
    engine_->apply_volumes();
    return pause;
}

void Audio::pluck(int midi, double volume, SoundBus bus) { engine_->pluck(midi, volume, bus); }

void Audio::Engine::pluck(int midi, double volume, SoundBus bus, double delay) {
    const SoundPtr note = load("synth/pluck_" + std::to_string(midi) + ".wav");
    const double pitch = 1;
    // A volume of 0.08 becomes 2.8 * 0.08 / 0.5 = 0.448 before the volume of the bus is applied.
    play_once(note, bus, MUSIC_GAIN * volume / 0.5, pitch, delay);
}

// ---- Statistics

SoundStats Audio::stats() const {
    Engine& engine = *engine_;
    SoundStats stats = engine.stats;
    stats.samples = engine.recordings.get().seconds;
    stats.fallback = engine.recordings.get().missing;
    const auto is_playing = [now = engine.now_seconds()](double end) { return end > now; };
    // Counts instead of using the size of the list, which may still hold ended effects until the
    // next call of `play`.
    stats.voices = int(std::ranges::count_if(engine.effect_ends, is_playing));
    stats.ambience = engine.ambience;
    for (const auto& [tag, loop] : engine.loops) stats.loops.push_back(tag);
    return stats;
}

void Audio::reset_stats() {
    engine_->stats = {};
    // Without start times, no tag is within its gap. Running effects stay in effect_ends and still
    // count towards the limit.
    engine_->last_start_ms.clear();
}

int Audio::variant_count(std::string_view tag) const {
    const SoundTag* entry = find_sound(tag);
    if (!entry) return 0;
    const size_t recordings = engine_->recordings_of(entry->tag).size();
    return recordings > 0 ? int(recordings) : entry->variants;
}

}  // namespace tuft
