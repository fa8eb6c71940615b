// The engine as an outside driver sees it, and a look into the prepared files.
#include <nlohmann/json.hpp>

#include "platform/files.h"
#include "sound/audio.h"

namespace tuft {

// Reads an unsigned number whose lowest byte comes first, so the bytes 0x10 0x27 give 0x2710 =
// 10000. The caller must make sure that `size` bytes exist at `at`. Without the cast to uint8_t, a
// byte from 0x80 on could be negative and spoil the higher bits.
static uint32_t number_at(std::string_view bytes, size_t at, int size) {
    uint32_t value = 0;
    for (int i = size - 1; i >= 0; i--) value = value << 8 | uint8_t(bytes[at + size_t(i)]);
    return value;
}

// What the first "data" chunk holds, as far as the file goes.
static std::string_view wav_data(std::string_view bytes) {
    // The chunks of a WAV file begin after a header of 12 bytes, each with a name of 4 bytes and a
    // size of 4 bytes. After a format chunk of 16 bytes, the next chunk is at 12 + 8 + 16 = 36,
    // and its samples begin at 44. The result points into `bytes`, which must outlive it.
    for (size_t at = 12; at + 8 <= bytes.size();) {
        // Cuts a size that reaches beyond the end of the file. The condition of the loop keeps the
        // subtraction from going below 0.
        const size_t size = std::min<size_t>(number_at(bytes, at + 4, 4), bytes.size() - at - 8);
        if (bytes.substr(at, 4) == "data") return bytes.substr(at + 8, size);
        at += 8 + size;
    }
    return {};
}

// Resolves an alias first, so the result for "nope" carries the tag "fail". An unknown name is
// kept as it is.
RenderCheck Audio::render_check(std::string_view name, int variant) const {
    const SoundTag* row = find_sound(name);
    RenderCheck check{.tag = std::string(row ? row->tag : name), .variant = variant};
    const auto file = read_file(asset_path("audio/synth/" + check.tag + "_" + std::to_string(variant) + ".wav"));
    // A file too short for the usual 44 bytes before the samples counts as missing, and the
    // measures stay 0.
    if (!file || file->size() < 44) {
        check.missing = true;
        return check;
    }
    const std::string_view data = wav_data(*file);
    // Each sample has 16 bits. An odd byte at the end is dropped.
    const size_t count = data.size() / 2;
    double sum = 0;
    for (size_t i = 0; i < count; i++) {
        // The cast restores the sign: 0xC000 is 49152 unsigned and -16384 as int16_t, which gives
        // 0.5. Dividing before taking the absolute value lets -32768 become exactly 1.
        const double x = std::abs(int16_t(number_at(data, i * 2, 2)) / 32768.0);
        check.peak = std::max(check.peak, x);
        sum += x * x;
    }
    // The lower limit of 1 gives 0 for a file without samples instead of dividing 0 by 0. The
    // samples 0.5 and 0 give the root of 0.25 / 2, about 0.354.
    check.rms = std::sqrt(sum / double(std::max<size_t>(count, 1)));
    // Counts on one channel with 44100 samples per second, as the format chunk isn't read. So
    // 22050 samples last 0.5 s.
    check.seconds = double(count) / 44100;
    return check;
}

// ---- Operations by name

static const Json& at(const Json& list, size_t i) {
    // A shared null stands in for a missing element, so that calls can be nested without checks.
    // It is static because a reference to it is returned.
    static const Json none;
    return list.is_array() && i < list.size() ? list[i] : none;
}

static const Json& member(const Json& record, const char* key) {
    static const Json none;
    // Looks the key up with find, because operator[] on a constant object requires that the key
    // exists.
    const auto found = record.is_object() ? record.find(key) : record.end();
    return record.is_object() && found != record.end() ? *found : none;
}

// Any other type gives an empty string, where get would throw an exception.
static std::string text(const Json& value) { return value.is_string() ? value.get<std::string>() : std::string(); }
// Only null, and thus a missing argument, leads to the default.
static double number(const Json& value, double otherwise) { return value.is_null() ? otherwise : n0(value); }
// Clamped before the conversion, which is undefined for values that an int can't hold. 1e12
// becomes 1000000000.
static int whole(const Json& value) { return int(std::clamp(n0(value), -1e9, 1e9)); }

static SoundOptions options_of(const Json& value) {
    SoundOptions options{.vol = number(member(value, "vol"), 1), .rate = number(member(value, "rate"), 1)};
    options.force = truthy(member(value, "force"));
    options.synth = truthy(member(value, "synth"));
    // Left empty if the key is missing, so that a variant is chosen at random.
    if (const Json& variant = member(value, "variant"); !variant.is_null()) options.variant = whole(variant);
    return options;
}

// A refused sound becomes null. Otherwise the answer holds the tag and the number, which "stop"
// needs to find the sound again.
static Json json_of(const SoundHandle& handle) {
    if (!handle) return nullptr;
    return {{"tag", handle.tag}, {"variant", handle.variant}, {"source", handle.sample ? "sample" : "synth"}, {"end", handle.end}, {"number", handle.number}};
}

static Json json_of(const AmbienceState& state) { return {{"phase", PHASES[size_t(state.phase)]}, {"rain", state.rain}}; }

static Json json_of(const SoundStats& s) {
    // "preGesture" and "context" are constants and don't come from the statistics.
    return {{"played", s.played}, {"limited", s.limited}, {"variant", s.variant}, {"source", s.source}, {"muted", s.muted}, {"preGesture", 0},
            {"errors", s.errors}, {"total", s.total}, {"capped", s.capped}, {"substituted", s.substituted}, {"legacy", s.legacy},
            {"ambience_plays", s.ambience_plays}, {"fallback", s.fallback}, {"samples", s.samples}, {"voices", s.voices},
            {"ambience", json_of(s.ambience)}, {"context", "running"}, {"loops", s.loops}};
}

// Empty for an unknown name, and the caller decides what follows: "preview" falls back to music,
// while "settings_set" changes nothing.
static std::optional<SoundBus> bus_of(const Json& key) {
    const std::string name = text(key);
    if (name == "sfx") return SoundBus::sfx;
    if (name == "music") return SoundBus::music;
    if (name == "amb") return SoundBus::amb;
    return {};
}

static std::optional<AmbienceState> ambience_of(const Json& value) {
    if (!value.is_object()) return {};
    // The position in PHASES is the value of Phase, so both must have the same order. json_of uses
    // the table in the other direction. An unknown name counts as day.
    const auto phase = std::ranges::find(PHASES, text(member(value, "phase")));
    return AmbienceState{phase == PHASES.end() ? Phase::day : Phase(phase - PHASES.begin()), truthy(member(value, "rain"))};
}

// An empty optional means that the operation doesn't exist. An operation without a result answers
// with a JSON null instead, so callers can tell the two apart.
std::optional<Json> Audio::drive(std::string_view operation, const Json& arguments) {
    using Operation = Json (*)(Audio&, const Json& a);
    // Built at the first call and then shared by all engines. This works because the functions
    // capture nothing and get the engine as an argument.
    static const std::map<std::string_view, Operation> OPERATIONS = {
        {"play", [](Audio& s, const Json& a) { return json_of(s.play(text(at(a, 0)), options_of(at(a, 1)))); }},
        {"loop", [](Audio& s, const Json& a) { return json_of(s.loop(text(at(a, 0)), options_of(at(a, 1)))); }},
        // stop [what play or loop answered, seconds]
        {"stop", [](Audio& s, const Json& a) {
             s.stop({.tag = text(member(at(a, 0), "tag")), .number = uint32_t(whole(member(at(a, 0), "number")))}, number(at(a, 1), 0.4));
             return Json();
         }},
        {"preview", [](Audio& s, const Json& a) { return s.preview(bus_of(at(a, 0)).value_or(SoundBus::music)), Json(); }},
        {"music_on", [](Audio& s, const Json&) { return s.music_on(), Json(); }},
        {"music_off", [](Audio& s, const Json&) { return s.music_off(), Json(); }},
        {"ambience_on", [](Audio& s, const Json&) { return s.ambience_on(), Json(); }},
        {"ambience_off", [](Audio& s, const Json&) { return s.ambience_off(), Json(); }},
        {"ambience_preview", [](Audio& s, const Json& a) { return s.ambience_preview(ambience_of(at(a, 0))), Json(); }},
        {"ambience_now", [](Audio& s, const Json&) { return json_of(s.ambience_now()); }},
        {"muted", [](Audio& s, const Json&) { return Json(s.muted()); }},
        {"vols", [](Audio& s, const Json&) {
             const Volumes v = s.vols();
             return Json{{"sfx", v.sfx}, {"music", v.music}, {"amb", v.amb}};
         }},
        {"settings_set", [](Audio& s, const Json& a) {
             // A missing third argument means that the change is saved: ["sfx", 0.5] persists, and
             // ["sfx", 0.5, false] doesn't.
             if (const auto bus = bus_of(at(a, 0))) s.settings_set(*bus, n0(at(a, 1)), at(a, 2).is_null() || truthy(at(a, 2)));
             return Json();
         }},
        {"tags", [](Audio&, const Json&) {
             // Starts as an array, because a default Json would stay null if there were no tags.
             Json tags = Json::array();
             for (const SoundTag& row : sound_tags()) tags.push_back(row.tag);
             return tags;
         }},
        {"info", [](Audio&, const Json& a) {
             const SoundTag* row = find_sound(text(at(a, 0)));
             return row ? Json{{"gap", row->gap}, {"pv", row->pv}, {"v", row->v}, {"n", row->n}, {"info", row->info}} : Json();
         }},
        {"variants", [](Audio& s, const Json& a) { return Json(s.variants(text(at(a, 0)))); }},
        {"stats", [](Audio& s, const Json&) { return json_of(s.stats()); }},
        {"reset_stats", [](Audio& s, const Json&) { return s.reset_stats(), Json(); }},
        {"render_check", [](Audio& s, const Json& a) {
             const RenderCheck c = s.render_check(text(at(a, 0)), whole(at(a, 1)));
             Json json{{"tag", c.tag}, {"variant", c.variant}, {"source", "synth"}, {"peak", c.peak}, {"rms", c.rms}, {"seconds", c.seconds}};
             if (c.missing) json["missing"] = true;
             return json;
         }},
        // time_offset_ms [ms] sets it
        {"time_offset_ms", [](Audio& s, const Json& a) { return Json(s.time_offset_ms = number(at(a, 0), s.time_offset_ms)); }},
    };
    const auto found = OPERATIONS.find(operation);
    if (found == OPERATIONS.end()) return {};
    return found->second(*this, arguments);
}

}  // namespace tuft
