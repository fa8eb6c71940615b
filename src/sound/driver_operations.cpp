// The engine as an outside driver sees it, and a look into the prepared files.
#include <algorithm>

#include "base/numbers.h"
#include "platform/files.h"
#include "sound/audio.h"

namespace tuft {

static uint32_t number_at(std::string_view bytes, size_t at, int size) {
    uint32_t value = 0;
    for (int i = size - 1; i >= 0; i--) value = value << 8 | uint8_t(bytes[at + size_t(i)]);
    return value;
}

// What the first "data" chunk holds, as far as the file goes.
static std::string_view wav_data(std::string_view bytes) {
    for (size_t at = 12; at + 8 <= bytes.size();) {
        const size_t size = std::min<size_t>(number_at(bytes, at + 4, 4), bytes.size() - at - 8);
        if (bytes.substr(at, 4) == "data") return bytes.substr(at + 8, size);
        at += 8 + size;
    }
    return {};
}

PreparedFileMeasures Audio::measure_prepared_file(std::string_view name, int variant) const {
    const SoundTag* row = find_sound(name);
    PreparedFileMeasures check{.tag = std::string(row ? row->tag : name), .variant = variant};
    const auto file = read_file(asset_path("audio/synth/" + check.tag + "_" + std::to_string(variant) + ".wav"));
    if (!file || file->size() < 44) {
        check.missing = true;
        return check;
    }
    const std::string_view data = wav_data(*file);
    const size_t count = data.size() / 2;
    double sum = 0;
    for (size_t i = 0; i < count; i++) {
        const double x = std::abs(int16_t(number_at(data, i * 2, 2)) / 32768.0);
        check.peak = std::max(check.peak, x);
        sum += x * x;
    }
    check.rms = std::sqrt(sum / double(std::max<size_t>(count, 1)));
    check.seconds = double(count) / 44100;
    return check;
}

// ---- Operations by name

static double number(const Json& value, double otherwise) {
    return value.is_null() ? otherwise : number_or_zero(value);
}

static SoundOptions options_of(const Json& value) {
    SoundOptions options{.volume = number(value["vol"], 1), .pitch = number(value["rate"], 1)};
    options.force = truthy(value["force"]);
    options.prefer_prepared = truthy(value["synth"]);
    if (const Json& variant = value["variant"]; !variant.is_null()) options.variant = to_int(number_or_zero(variant));
    return options;
}

static Json json_of(const SoundHandle& handle) {
    if (!handle) return nullptr;
    return {{"tag", handle.tag}, {"variant", handle.variant}, {"source", handle.is_recording ? "sample" : "synth"}, {"end", handle.end}, {"number", handle.number}};
}

static Json json_of(const AmbienceState& state) {
    return {{"phase", TIMES_OF_DAY[size_t(state.time_of_day)]}, {"rain", state.rain}};
}

template <class T>
static Json json_of(const std::map<std::string, T, std::less<>>& all) {
    Json::Object told;
    for (const auto& [tag, value] : all) told.push_back({tag, value});
    return told;
}

static Json json_of(const SoundStats& s) {
    return {{"played", json_of(s.played)}, {"limited", json_of(s.limited)}, {"variant", json_of(s.variant)}, {"source", json_of(s.source)},
            {"muted", s.muted}, {"preGesture", 0}, {"errors", s.errors}, {"total", s.total}, {"capped", s.capped}, {"substituted", s.substituted},
            {"legacy", s.tones_and_noises}, {"ambience_plays", s.ambience_plays}, {"fallback", json_of(s.fallback)}, {"samples", json_of(s.samples)},
            {"voices", s.voices}, {"ambience", json_of(s.ambience)}, {"context", "running"}, {"loops", s.loops}};
}

static std::optional<SoundBus> bus_of(const Json& key) {
    const std::string name = text_or(key);
    if (name == "sfx") return SoundBus::sfx;
    if (name == "music") return SoundBus::music;
    if (name == "amb") return SoundBus::ambience;
    return {};
}

static std::optional<AmbienceState> ambience_of(const Json& value) {
    if (!value.is_object()) return {};
    const auto found = std::ranges::find(TIMES_OF_DAY, text_or(value["phase"]));
    const TimeOfDay time = found == TIMES_OF_DAY.end() ? TimeOfDay::day : TimeOfDay(found - TIMES_OF_DAY.begin());
    return AmbienceState{time, truthy(value["rain"])};
}

void Audio::add_operations() {
    operations.add("play", [this](const Arguments& a) { return json_of(play(a.text(0), options_of(a[1]))); });
    operations.add("loop", [this](const Arguments& a) { return json_of(loop(a.text(0), options_of(a[1]))); });
    // [what play or loop answered, seconds]
    operations.add("stop", [this](const Arguments& a) {
        const int number = to_int(number_or_zero(a[0]["number"]));
        stop({.tag = text_or(a[0]["tag"]), .number = uint32_t(number)}, a.number(1, 0.4));
    });
    operations.add("preview", [this](const Arguments& a) { preview(bus_of(a[0]).value_or(SoundBus::music)); });
    operations.add("music_on", [this] { start_music(); });
    operations.add("music_off", [this] { stop_music(); });
    operations.add("ambience_on", [this] { start_ambience(); });
    operations.add("ambience_off", [this] { stop_ambience(); });
    operations.add("ambience_preview", [this](const Arguments& a) { override_ambience(ambience_of(a[0])); });
    operations.add("ambience_now", [this] { return json_of(current_ambience()); });
    operations.add("muted", [this] { return muted(); });
    operations.add("vols", [this] {
        const Volumes v = volumes();
        return Json{{"sfx", v.sfx}, {"music", v.music}, {"amb", v.ambience}};
    });
    operations.add("settings_set", [this](const Arguments& a) {
        if (const auto bus = bus_of(a[0])) set_volume(*bus, a.number(1), a.flag(2));
    });
    operations.add("tags", [] {
        Json tags = Json::array();
        for (const SoundTag& row : sound_tags()) tags.push_back(row.tag);
        return tags;
    });
    operations.add("info", [](const Arguments& a) {
        const SoundTag* row = find_sound(a.text(0));
        return row ? Json{{"gap", row->gap_ms}, {"pv", row->pitch_variation}, {"v", row->volume}, {"n", row->variants}, {"info", row->info}} : Json();
    });
    operations.add("variants", [this](const Arguments& a) { return variant_count(a.text(0)); });
    operations.add("stats", [this] { return json_of(stats()); });
    operations.add("reset_stats", [this] { reset_stats(); });
    operations.add("render_check", [this](const Arguments& a) {
        const PreparedFileMeasures c = measure_prepared_file(a.text(0), a.integer(1));
        Json json{{"tag", c.tag}, {"variant", c.variant}, {"source", "synth"}, {"peak", c.peak}, {"rms", c.rms}, {"seconds", c.seconds}};
        if (c.missing) json["missing"] = true;
        return json;
    });
    // [ms] sets it
    operations.add("time_offset_ms", [this](const Arguments& a) { return time_offset_ms = a.number(0, time_offset_ms); });
}

}  // namespace tuft
