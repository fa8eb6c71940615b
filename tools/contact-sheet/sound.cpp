// Pictures of all sound files of the game, for comparing them before and after a change. For each file, it shows the
// waveform, the spectrum from 60 Hz (bottom) to 16 kHz (top), the length, the peak and the loudness. In the middle of a
// waveform the samples are 0, and at its top and bottom edges they have their largest possible values.
#include <complex>

#include "../make-sounds/loudness.h"
#include "canvas/ctx.h"
#include "platform/audio_stream.h"
#include "platform/files.h"
#include "platform/image.h"
#include "sheet.h"
#include "sound/audio.h"

namespace tuft {
namespace {

// ---- the layout, in units: two halves side by side, each with 24 rows. A row has a name and up to four files.

constexpr double NAME_WIDTH = 78, FILE_WIDTH = 186, ROW_HEIGHT = 78, WAVE_HEIGHT = 26, SPECTRUM_HEIGHT = 34;
constexpr int FILES_PER_ROW = 4, ROWS = 24, HALVES = 2;
constexpr double HALF_WIDTH = NAME_WIDTH + FILES_PER_ROW * FILE_WIDTH;
constexpr double SHEET_WIDTH = HALVES * HALF_WIDTH + 10, SHEET_HEIGHT = ROWS * ROW_HEIGHT + 8;
constexpr int PIXELS_PER_UNIT = 2;  // resolution of the waveforms and spectra

// A row of the sheet, which shows up to FILES_PER_ROW sound files side by side.
struct Row {
    std::string name;
    std::vector<std::string> sound_files;  // paths in the folder of the game's sounds
};

// Adds a row for each sound effect, with all its variants.
void add_effects(std::vector<Row>& rows) {
    for (const SoundTag& tag : sound_tags()) {
        Row row = {.name = std::string(tag.tag), .sound_files = {}};
        for (int i = 0; i < tag.variants; i++)
            row.sound_files.push_back("synth/" + row.name + "_" + std::to_string(i) + ".wav");
        rows.push_back(row);
    }
}

// Adds the notes of the music, four in a row. A row is named after its first note.
void add_notes(std::vector<Row>& rows) {
    constexpr int MIDI_NOTES[] = {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71, 72, 74, 76, 77, 79, 81, 83, 84, 86, 88};
    for (int i = 0; const int midi : MIDI_NOTES) {
        if (i % FILES_PER_ROW == 0) rows.push_back({"pluck " + std::to_string(midi), {}});
        rows.back().sound_files.push_back("synth/pluck_" + std::to_string(midi) + ".wav");
        i++;
    }
}

std::vector<Row> list_rows() {
    std::vector<Row> rows;
    add_effects(rows);
    rows.push_back({"meow, purr", {"meow_1.mp3", "meow_2.mp3", "meow_3.mp3", "purr_1.mp3"}});
    rows.push_back({"cricket", {"synth/cricket_0.wav", "synth/cricket_1.wav", "synth/cricket_2.wav"}});
    rows.push_back({"room, rain", {"synth/room_loop.wav", "synth/rain_loop.wav"}});
    add_notes(rows);
    return rows;
}

// ---- waveforms and spectra

// Replaces samples by the strength and phase of each frequency (a fast Fourier transform). The number of samples must
// be a power of two.
void fourier_transform(std::vector<std::complex<double>>& x) {
    const size_t n = x.size();
    if (n < 2) return;
    std::vector<std::complex<double>> even(n / 2), odd(n / 2);
    for (size_t i = 0; i < n; i++) (i % 2 ? odd : even)[i / 2] = x[i];
    fourier_transform(even);
    fourier_transform(odd);
    for (size_t i = 0; i < n / 2; i++) {
        const auto rotated = std::polar(1.0, -TAU * double(i) / double(n)) * odd[i];
        x[i] = even[i] + rotated;
        x[i + n / 2] = even[i] - rotated;
    }
}

void set_pixel(Image& image, double x, double y, Colour colour) {
    if (x < 0 || y < 0 || x >= image.w || y >= image.h) return;
    uint8_t* pixel = image.at(int(x), int(y));
    const float channels[] = {colour.r, colour.g, colour.b, 1};
    for (int i = 0; i < 4; i++) pixel[i] = uint8_t(channels[i] * 255);
}

// Paints the waveform. `area` is a rectangle of the image, in pixels.
void paint_wave(Image& image, const std::vector<double>& samples, const Rect& area) {
    for (int x = 0; x < int(area.w); x++) {
        const size_t first = size_t(x / area.w * double(samples.size()));
        const size_t end = std::max(first + 1, size_t((x + 1) / area.w * double(samples.size())));
        const std::span column = std::span(samples).subspan(first, std::min(end, samples.size()) - first);
        const auto [low, high] = std::ranges::minmax(column);
        const double top = (1 - high) / 2 * area.h, bottom = (1 - low) / 2 * area.h;
        for (double y = top; y <= bottom; y++) set_pixel(image, area.x + x, area.y + y, "#6B3E75");
    }
}

constexpr size_t WINDOW = 1024;  // number of samples that are analysed for each column of a spectrum

// Returns the strength and phase of all frequencies in the samples around the index `middle`. The result is in the
// first half of the vector, from low to high.
std::vector<std::complex<double>> frequencies_at(const std::vector<double>& samples, double middle) {
    std::vector<std::complex<double>> window(WINDOW);
    for (size_t i = 0; i < WINDOW; i++) {
        const double position = middle + double(i) - WINDOW / 2.0;
        const bool exists = position >= 0 && position < double(samples.size());
        const double weight = 0.5 - 0.5 * std::cos(TAU * double(i) / WINDOW);
        window[i] = exists ? samples[size_t(position)] * weight : 0;
    }
    fourier_transform(window);
    return window;
}

// Returns a colour for the strength of a frequency: dark blue for 72 dB or more below the loudest possible tone, and
// bright yellow for that tone.
Colour spectrum_colour(double strength) {
    constexpr double LARGEST_STRENGTH = WINDOW / 4, RANGE_DB = 72;
    const double db = 20 * std::log10(strength / LARGEST_STRENGTH + 1e-9);
    const double brightness = std::clamp(1 + db / RANGE_DB, 0.0, 1.0);
    const double red = std::min(1.0, brightness * 1.5);
    const double green = brightness * brightness;
    const double blue = 0.25 + 0.3 * std::sin(brightness * 3);
    return Colour(float(red), float(green), float(blue));
}

// Paints the spectrum. `area` is a rectangle of the image, in pixels. Each row of pixels has a range of frequencies,
// and shows the strongest one.
void paint_spectrum(Image& image, const std::vector<double>& samples, const Rect& area) {
    constexpr double MIN_HZ = 60, MAX_HZ_BY_MIN_HZ = 16000 / 60.0;
    const auto index_of = [](double hz) { return size_t(hz * WINDOW / SOUND_RATE); };
    for (int x = 0; x < int(area.w); x++) {
        const double middle = (x + 0.5) / area.w * double(samples.size());
        const auto frequencies = frequencies_at(samples, middle);
        for (int y = 0; y < int(area.h); y++) {
            const double lowest_hz = MIN_HZ * std::pow(MAX_HZ_BY_MIN_HZ, 1 - (y + 0.5) / area.h);
            const double highest_hz = lowest_hz * std::pow(MAX_HZ_BY_MIN_HZ, 1 / area.h);
            double strength = 0;
            for (size_t i = index_of(lowest_hz); i <= index_of(highest_hz); i++)
                strength = std::max(strength, std::abs(frequencies[i]));
            set_pixel(image, area.x + x, area.y + y, spectrum_colour(strength));
        }
    }
}

// ---- the sheet

struct Label {
    double x, y;
    std::string text;
    bool is_heading = false;
};

// Returns the length, peak and loudness of a sound as text.
std::string describe(const SoundData& sound, const std::vector<double>& samples) {
    double peak = 0;
    for (const double sample : samples) peak = std::max(peak, std::abs(sample));
    const double peak_db = 20 * std::log10(peak), loudness = make::loudness(samples);
    char text[80];
    std::snprintf(text, sizeof text, "%.2f s   peak %.1f   loud %.1f", sound.seconds(), peak_db, loudness);
    return text;
}

// Paints the waveform and spectrum of a sound. (x, y) is their top left corner, in units of the sheet. Returns the
// label to draw below them.
Label paint_wave_and_spectrum(Image& image, const std::string& sound_file, double x, double y) {
    const SoundPtr sound = load_sound(asset_path("audio/" + sound_file));
    if (!sound) return {.x = x, .y = y + 18, .text = "missing"};
    std::vector<double> samples;
    for (const int16_t sample : sound->samples) samples.push_back(sample / 32768.0);  // −1 to 1

    constexpr int SCALE = PIXELS_PER_UNIT;
    const double width = FILE_WIDTH - 8;
    paint_wave(image, samples, {x * SCALE, y * SCALE, width * SCALE, WAVE_HEIGHT * SCALE});
    paint_spectrum(image, samples, {x * SCALE, (y + WAVE_HEIGHT) * SCALE, width * SCALE, SPECTRUM_HEIGHT * SCALE});
    return {.x = x, .y = y + WAVE_HEIGHT + SPECTRUM_HEIGHT + 10, .text = describe(*sound, samples)};
}

void paint_all_sounds(Ctx& c) {
    Image image(int(SHEET_WIDTH * PIXELS_PER_UNIT), int(SHEET_HEIGHT * PIXELS_PER_UNIT));
    std::vector<Label> labels;
    const std::vector<Row> rows = list_rows();
    for (int i = 0; const Row& row : rows) {
        const int half = i / ROWS, row_in_half = i % ROWS;
        i++;
        const double left = 6 + half * HALF_WIDTH, top = 6 + row_in_half * ROW_HEIGHT;
        labels.push_back({.x = left, .y = top + 18, .text = row.name, .is_heading = true});
        double x = left + NAME_WIDTH;
        for (const std::string& sound_file : row.sound_files) {
            const Label length_and_loudness = paint_wave_and_spectrum(image, sound_file, x, top);
            labels.push_back(length_and_loudness);
            x += FILE_WIDTH;
        }
    }
    c.drawImage(make_texture(image), 0, 0, SHEET_WIDTH, SHEET_HEIGHT);
    for (const Label& label : labels) {
        c.fillStyle = "#3B2A40";
        c.font = label.is_heading ? Font("700 13px Nunito") : Font("600 9px Nunito");
        c.fillText(label.text, label.x, label.y);
    }
}

const Sheet SOUNDS{"sounds", SHEET_WIDTH, SHEET_HEIGHT, paint_all_sounds, "#FFF9F2"};

}  // namespace
}  // namespace tuft
