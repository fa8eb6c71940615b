// The rooms' own noises: a quiet tone under everything, rain, birds by day and crickets by night.
#include "rules/world/weather.h"
#include "sound/internal/engine.h"

namespace tuft {

static constexpr double ROOM_VOLUME = 0.05, RAIN_VOLUME = 0.18;
static constexpr double RAIN_FADE = 3;  // seconds

void Audio::start_ambience() {
    engine_->ambience_switch = true;
    engine_->apply_volumes();
}

void Audio::stop_ambience() {
    engine_->ambience_switch = false;
    engine_->apply_volumes();
}

void Audio::override_ambience(std::optional<AmbienceState> state) {
    engine_->override_state = state;
    engine_->next_bird = engine_->next_cricket = 0;
    engine_->ambience_tick();
}

AmbienceState Audio::current_ambience() const {
    if (engine_->override_state) return *engine_->override_state;
    const Save& save = engine_->store.get_save();
    const double now = wall_ms();
    return {game_time(now, save).time_of_day, weather_at(now, save).rain};
}

// Begins once and then goes on for good: the bus alone decides whether it is heard.
void Audio::Engine::begin_bed() {
    const auto begin = [&](const char* file, double volume) {
        Voice& voice = take_voice();
        voice.held = true;
        voice.player.play(load(file), {.bus = bus[size_t(SoundBus::ambience)], .db = to_db(volume), .loop = true});
        return &voice;
    };
    bed = Bed();
    bed->room = begin("synth/room_loop.wav", ROOM_VOLUME);
    bed->rain = begin("synth/rain_loop.wav", 0);
}

void Audio::Engine::ambience_tick() {
    if (!may_sound(SoundBus::ambience)) return;
    if (!bed) begin_bed();
    ambience = owner.current_ambience();
    const bool rain = ambience.rain;
    if (bed->rain_on != rain) {
        bed->rain_on = rain;
        bed->rain->player.fade({{to_db(rain ? RAIN_VOLUME : 0), RAIN_FADE}});
    }

    const double at = now();
    const auto call = [&](std::string_view who, double pitch) {
        if (const SoundPtr sound = synth(who, int(system_random() * 3))) {
            play_once(sound, SoundBus::ambience, random_between(0.25, 0.5), pitch);
            stats.ambience_plays++;
        }
    };
    const bool dawn = ambience.time_of_day == TimeOfDay::dawn, light = dawn || ambience.time_of_day == TimeOfDay::day;
    if (light && at > next_bird) {
        next_bird = at + random_between(4000, 10000) * (dawn ? 0.6 : 1) * (rain ? 3 : 1);
        if (system_random() < 0.6) call("tweet", random_between(0.9, 1.15));
    }
    if (!light && at > next_cricket) {
        next_cricket = at + random_between(5000, 12000);
        if (system_random() < (rain ? 0.15 : 0.5)) call("cricket", 1);
    }
}

}  // namespace tuft
