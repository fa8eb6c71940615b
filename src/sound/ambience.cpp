// The ambience of rooms: a quiet room tone, rain, birds by day and crickets by night.
#include "rules/world/weather.h"
#include "sound/internal/engine.h"

namespace tuft {

static constexpr double ROOM_VOLUME = 0.05, RAIN_VOLUME = 0.18;
static constexpr double RAIN_FADE_SECONDS = 3;
static constexpr int ANIMAL_CALL_VARIANTS = 3;  // the ambience only uses the first three variants of a call

void Audio::start_ambience() {
    engine_->is_ambience_on = true;
    engine_->apply_volumes();
}

void Audio::stop_ambience() {
    engine_->is_ambience_on = false;
    engine_->apply_volumes();
}

void Audio::override_ambience(std::optional<AmbienceState> state) {
    engine_->ambience_override = state;
    engine_->next_bird_ms = 0;
    engine_->next_cricket_ms = 0;
    engine_->update_ambience();
}

AmbienceState Audio::current_ambience() const {
    if (engine_->ambience_override) return *engine_->ambience_override;
    const Save& save = engine_->store.get_save();
    const double now = wall_clock_ms();
    return {.time_of_day = game_time(now, save).time_of_day, .rain = weather_at(now, save).rain};
}

// Starts the loops of the room tone and the rain. They never end: when the ambience is off, its bus is silent.
void Audio::Engine::start_ambience_loops() {
    const auto start_loop = [&](const char* file, double volume) {
        Voice& voice = take_free_voice();
        voice.is_reserved = true;
        voice.player.play(load(file), {.bus = buses[size_t(SoundBus::ambience)], .db = to_db(volume), .loop = true});
        return &voice;
    };
    ambience_loops.emplace();
    ambience_loops->room = start_loop("synth/room_loop.wav", ROOM_VOLUME);
    ambience_loops->rain = start_loop("synth/rain_loop.wav", 0);
}

// Fades the rain in or out if the weather has changed.
void Audio::Engine::update_rain() {
    if (ambience_loops->is_rain_audible == ambience.rain) return;
    ambience_loops->is_rain_audible = ambience.rain;
    const double volume = ambience.rain ? RAIN_VOLUME : 0;
    ambience_loops->rain->player.fade({{to_db(volume), RAIN_FADE_SECONDS}});
}

void Audio::Engine::play_animal_call(std::string_view name, double pitch) {
    const int variant = int(system_random() * ANIMAL_CALL_VARIANTS);
    const SoundPtr sound = load_prepared(name, variant);
    if (!sound) return;
    const double volume = random_between(0.25, 0.5);
    play_once(sound, SoundBus::ambience, volume, pitch);
    stats.ambience_plays++;
}

void Audio::Engine::update_ambience() {
    if (!is_bus_active(SoundBus::ambience)) return;
    if (!ambience_loops) start_ambience_loops();
    ambience = owner.current_ambience();
    update_rain();

    const double now = now_ms();
    const bool is_dawn = ambience.time_of_day == TimeOfDay::dawn;
    const bool is_light = is_dawn || ambience.time_of_day == TimeOfDay::day;
    if (is_light && now > next_bird_ms) {
        // Birds sing more often at dawn, and less often when it rains.
        next_bird_ms = now + random_between(4000, 10000) * (is_dawn ? 0.6 : 1) * (ambience.rain ? 3 : 1);
        if (system_random() < 0.6) play_animal_call("tweet", random_between(0.9, 1.15));
    }
    if (!is_light && now > next_cricket_ms) {
        next_cricket_ms = now + random_between(5000, 12000);
        const double probability = ambience.rain ? 0.15 : 0.5;
        if (system_random() < probability) play_animal_call("cricket", 1);
    }
}

}  // namespace tuft
