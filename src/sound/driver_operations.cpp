// The sound engine's operations for programs that drive the game, and measurements of the prepared files.
#include <algorithm>

#include "base/numbers.h"
#include "platform/files.h"
#include "sound/audio.h"

namespace tuft {

// ---- Measuring WAV files

// Reads a little-endian number of `size` bytes.
static uint32_t read_little_endian(std::string_view bytes, size_t start, int size) {
    uint32_t value = 0;
    // Starts at the last byte, so that the first one ends up lowest: the bytes 34 12 (hex) give
    // 0x12, then 0x1234. Without the cast to uint8_t, a byte from 0x80 up could be negative and
    // would set all higher bits. The caller must make sure that all `size` bytes exist.
    for (int i = size - 1; i >= 0; i--) value = value << 8 | uint8_t(bytes[start + size_t(i)]);
    return value;
}

// Returns the bytes of all samples in a WAV file. If the end of the file is missing, returns the bytes that are there.
static std::string_view find_wav_samples(std::string_view file) {
    constexpr size_t FILE_HEADER = 12, CHUNK_HEADER = 8;
    size_t chunk = FILE_HEADER;
    // Goes on only while a whole chunk header is left. This also keeps the subtraction of
    // `content` below from wrapping around.
    while (chunk + CHUNK_HEADER <= file.size()) {
        const size_t content = chunk + CHUNK_HEADER;
        // The size field follows the four letters of the chunk's name. It is cut to what is left
        // of the file, so neither the result nor the next position can lie behind the end.
        const size_t size = std::min<size_t>(read_little_endian(file, chunk + 4, 4), file.size() - content);
        if (file.substr(chunk, 4) == "data") return file.substr(content, size);
        // Moves on by at least the 8 bytes of the header, so the loop ends even if chunks are
        // empty.
        chunk = content + size;
    }
    return {};
}

// A name that isn't in the table of effects is used as the tag itself. If the file can't be read
// or is too short, the result has only `missing`, the tag and the variant filled in.
PreparedFileMeasures Audio::measure_prepared_file(std::string_view name, int variant) const {
    constexpr size_t WAV_HEADER = 44;
    const SoundTag* entry = find_sound(name);
    PreparedFileMeasures measures{.tag = std::string(entry ? entry->tag : name), .variant = variant};
    const auto file = read_file(asset_path("audio/synth/" + measures.tag + "_" + std::to_string(variant) + ".wav"));
    if (!file || file->size() < WAV_HEADER) {
        measures.missing = true;
        return measures;
    }

    const std::string_view samples = find_wav_samples(*file);
    // A sample has two bytes. The division drops an odd last byte, which keeps the reads below
    // within the data.
    const size_t count = samples.size() / 2;
    double sum_of_squares = 0;
    for (size_t i = 0; i < count; i++) {
        // The cast to int16_t restores the sign: 0x4000 becomes 0.5, and 0x8000 becomes -1.
        const double sample = int16_t(read_little_endian(samples, i * 2, 2)) / 32768.0;
        measures.peak = std::max(measures.peak, std::abs(sample));
        sum_of_squares += sample * sample;
    }
    // The divisor is at least 1, so a file without samples gets 0 instead of the invalid 0 / 0.
    measures.rms = std::sqrt(sum_of_squares / double(std::max<size_t>(count, 1)));
    // The rate isn't read from the header. The length is right only for files with one channel and
    // 44100 samples per second.
    measures.seconds = double(count) / 44100;
    return measures;
}

// ---- Conversion from and to JSON

static double number_or(const Json& value, double fallback) {
    // Only null gives the fallback. A volume of 0 stays 0 and doesn't become 1.
    return value.is_null() ? fallback : number_or_zero(value);
}

static SoundOptions options_from_json(const Json& value) {
    SoundOptions options{
        .volume = number_or(value["vol"], 1),
        .pitch = number_or(value["rate"], 1),
        .force = truthy(value["force"]),
        .prefer_prepared = truthy(value["synth"]),
    };
    const Json& variant = value["variant"];
    // Without this key the variant stays unset, and the engine chooses one itself.
    if (!variant.is_null()) options.variant = to_int(number_or_zero(variant));
    return options;
}

static Json to_json(const SoundHandle& handle) {
    // There is no handle if nothing was started, for example when a loop is requested while the
    // sound is muted.
    if (!handle) return nullptr;
    return {{"tag", handle.tag},
            {"variant", handle.variant},
            {"source", handle.is_recording ? "sample" : "synth"},
            {"end", handle.end},
            {"number", handle.number}};
}

static Json to_json(const AmbienceState& state) {
    // The enum's value is the index into TIMES_OF_DAY, so both must have the same order.
    // ambience_from_json relies on this too.
    return {{"phase", TIMES_OF_DAY[size_t(state.time_of_day)]}, {"rain", state.rain}};
}

template <class T>
static Json to_json(const std::map<std::string, T, std::less<>>& map) {
    Json::Object members;
    for (const auto& [key, value] : map) members.push_back({key, value});
    return members;
}

static Json to_json(const SoundStats& stats) {
    // "preGesture" and "context" are constants and say nothing about the engine's state. "legacy"
    // counts the generated tones and noises.
    return {{"played", to_json(stats.played)},
            {"limited", to_json(stats.limited)},
            {"variant", to_json(stats.variant)},
            {"source", to_json(stats.source)},
            {"muted", stats.muted},
            {"preGesture", 0},
            {"errors", stats.errors},
            {"total", stats.total},
            {"capped", stats.capped},
            {"substituted", stats.substituted},
            {"legacy", stats.tones_and_noises},
            {"ambience_plays", stats.ambience_plays},
            {"fallback", to_json(stats.fallback)},
            {"samples", to_json(stats.samples)},
            {"voices", stats.voices},
            {"ambience", to_json(stats.ambience)},
            {"context", "running"},
            {"loops", stats.loops}};
}

static std::optional<SoundBus> bus_from_json(const Json& value) {
    const std::string name = text_or(value);
    if (name == "sfx") return SoundBus::sfx;
    if (name == "music") return SoundBus::music;
    if (name == "amb") return SoundBus::ambience;
    // Callers decide what an unknown name means: "settings_set" ignores it, and "preview" uses the
    // music instead.
    return {};
}

// Returns nullopt if the value isn't an object. An unknown time of day is read as day.
static std::optional<AmbienceState> ambience_from_json(const Json& value) {
    if (!value.is_object()) return {};
    const auto found = std::ranges::find(TIMES_OF_DAY, text_or(value["phase"]));
    // Must be checked before the conversion below, because the end of the table corresponds to no
    // time of day.
    const bool is_known = found != TIMES_OF_DAY.end();
    return AmbienceState{
        .time_of_day = is_known ? TimeOfDay(found - TIMES_OF_DAY.begin()) : TimeOfDay::day,
        .rain = truthy(value["rain"]),
    };
}

// ---- Operations

void Audio::add_operations() {
    // The arguments of "play" and "loop" are [tag, options].
    operations.add("play", [this](const Arguments& a) { return to_json(play(a.text(0), options_from_json(a[1]))); });
    // Loops that repeat an effect use only the volume from the options; "purr" also uses "synth".
    // If the tag's loop is already running, the options have no effect, and the result has the
    // number of the running loop.
    operations.add("loop", [this](const Arguments& a) { return to_json(loop(a.text(0), options_from_json(a[1]))); });
    // The arguments are [the result of "play" or "loop", seconds to fade].
    operations.add("stop", [this](const Arguments& a) {
        const int number = to_int(number_or_zero(a[0]["number"]));
        // Tag and number are all that Audio::stop needs. A loop must match in both, so an old
        // handle can't stop a newer loop of the same tag. The fade time applies to loops only;
        // other effects fade out in 0.09 seconds.
        stop({.tag = text_or(a[0]["tag"]), .number = uint32_t(number)}, a.number(1, 0.4));
    });

    // Music and ambience
    operations.add("music_on", [this] { start_music(); });
    operations.add("music_off", [this] { stop_music(); });
    operations.add("ambience_on", [this] { start_ambience(); });
    operations.add("ambience_off", [this] { stop_ambience(); });
    operations.add("ambience_preview", [this](const Arguments& a) { override_ambience(ambience_from_json(a[0])); });
    operations.add("ambience_now", [this] { return to_json(current_ambience()); });

    // The player's settings
    operations.add("muted", [this] { return muted(); });
    operations.add("vols", [this] {
        const Volumes v = volumes();
        return Json{{"sfx", v.sfx}, {"music", v.music}, {"amb", v.ambience}};
    });
    // The arguments are [bus, volume, whether to save it].
    operations.add("settings_set", [this](const Arguments& a) {
        if (const auto bus = bus_from_json(a[0])) set_volume(*bus, a.number(1), a.flag(2));
    });
    operations.add("preview", [this](const Arguments& a) { preview(bus_from_json(a[0]).value_or(SoundBus::music)); });

    // The table of effects and its files
    operations.add("tags", [] {
        Json tags = Json::array();
        for (const SoundTag& entry : sound_tags()) tags.push_back(entry.tag);
        return tags;
    });
    // The return type must be written out, because it can't be deduced from nullptr and a braced
    // list.
    operations.add("info", [](const Arguments& a) -> Json {
        const SoundTag* entry = find_sound(a.text(0));
        if (!entry) return nullptr;
        return {{"gap", entry->gap_ms},
                {"pv", entry->pitch_variation},
                {"v", entry->volume},
                {"n", entry->variants},
                {"info", entry->info}};
    });
    operations.add("variants", [this](const Arguments& a) { return variant_count(a.text(0)); });
    operations.add("render_check", [this](const Arguments& a) {
        const PreparedFileMeasures file = measure_prepared_file(a.text(0), a.integer(1));
        Json json{{"tag", file.tag},
                  {"variant", file.variant},
                  {"source", "synth"},
                  {"peak", file.peak},
                  {"rms", file.rms},
                  {"seconds", file.seconds}};
        // The key is present only if the file is missing or too short, so callers should test for
        // it before they use the measurements.
        if (file.missing) json["missing"] = true;
        return json;
    });

    // Statistics and time
    operations.add("stats", [this] { return to_json(stats()); });
    operations.add("reset_stats", [this] { reset_stats(); });
    // Sets Audio::time_offset_ms if there is an argument. Returns its value.
    operations.add("time_offset_ms", [this](const Arguments& a) {
        // The engine adds this offset to the steady clock, so a change shifts gaps between effects
        // and the times until which voices are busy. The argument replaces the old offset: two
        // calls with 5000 leave 5000, not 10000. Without an argument, the current value is
        // assigned to itself.
        time_offset_ms = a.number(0, time_offset_ms);
        return time_offset_ms;
    });
}

}  // namespace tuft
