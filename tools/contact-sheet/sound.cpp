// Draws all sound files of the game, because faults are easier to see than to hear. Each file has its waveform, its spectrum
// from 60 Hz (bottom) to 16 kHz (top), and its length, peak and loudness. In a waveform, the middle is silence, and the top
// and bottom edges are the largest possible samples.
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

// The sheet has two halves side by side, each with 24 rows. A row has a name and up to four files.
constexpr double NAME_WIDTH = 78, FILE_WIDTH = 186, ROW_HEIGHT = 78, WAVE_HEIGHT = 26, SPECTRUM_HEIGHT = 34;
constexpr int FILES_PER_ROW = 4, ROWS = 24, HALVES = 2;
constexpr double HALF_WIDTH = NAME_WIDTH + FILES_PER_ROW * FILE_WIDTH;
constexpr double SHEET_WIDTH = HALVES * HALF_WIDTH + 10, SHEET_HEIGHT = ROWS * ROW_HEIGHT + 8;
constexpr int PIXELS_PER_UNIT = 2;  // of the waveforms and spectra

struct Row {
    std::string name;
    std::vector<std::string> files;
};

std::vector<Row> list_rows() {
    std::vector<Row> rows;
    for (const SoundTag& tag : sound_tags()) {
        Row& row = rows.emplace_back(Row{.name = std::string(tag.tag), .files = {}});
        for (int i = 0; i < tag.variants; i++) row.files.push_back("synth/" + row.name + "_" + std::to_string(i) + ".wav");
    }
    rows.push_back({"meow, purr", {"meow_1.mp3", "meow_2.mp3", "meow_3.mp3", "purr_1.mp3"}});
    rows.push_back({"cricket", {"synth/cricket_0.wav", "synth/cricket_1.wav", "synth/cricket_2.wav"}});
    rows.push_back({"room, rain", {"synth/room_loop.wav", "synth/rain_loop.wav"}});
    for (const int midi : {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71, 72, 74, 76, 77, 79, 81, 83, 84, 86, 88}) {
        const bool continues_row = rows.back().name.starts_with("pluck") && rows.back().files.size() < FILES_PER_ROW;
        if (!continues_row) rows.push_back({"pluck " + std::to_string(midi), {}});
        rows.back().files.push_back("synth/pluck_" + std::to_string(midi) + ".wav");
    }
    return rows;
}

// Replaces samples by their frequencies (fast Fourier transform). Their number must be a power of two.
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

// Both painters fill a rectangle of the image, in pixels.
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

void paint_spectrum(Image& image, const std::vector<double>& samples, const Rect& area) {
    constexpr size_t WINDOW = 1024;  // samples that each column analyses
    constexpr double MIN_HZ = 60, MAX_HZ_BY_MIN_HZ = 16000 / 60.0, RANGE_DB = 72;
    std::vector<std::complex<double>> window(WINDOW);
    for (int x = 0; x < int(area.w); x++) {
        const double middle = (x + 0.5) / area.w * double(samples.size());
        for (size_t i = 0; i < WINDOW; i++) {
            const double position = middle + double(i) - WINDOW / 2.0;
            const bool exists = position >= 0 && position < double(samples.size());
            const double weight = 0.5 - 0.5 * std::cos(TAU * double(i) / WINDOW);  // fades both ends of the window out
            window[i] = exists ? samples[size_t(position)] * weight : 0;
        }
        fourier_transform(window);
        for (int y = 0; y < int(area.h); y++) {
            const double hz = MIN_HZ * std::pow(MAX_HZ_BY_MIN_HZ, 1 - (y + 0.5) / area.h);
            const double end_hz = hz * std::pow(MAX_HZ_BY_MIN_HZ, 1 / area.h);
            double strength = 0;
            for (size_t k = size_t(hz * WINDOW / SOUND_RATE); k <= size_t(end_hz * WINDOW / SOUND_RATE); k++)
                strength = std::max(strength, std::abs(window[k]));
            const double brightness = std::clamp(1 + 20 * std::log10(strength / (WINDOW / 4) + 1e-9) / RANGE_DB, 0.0, 1.0);
            const double red = std::min(1.0, brightness * 1.5);
            const double green = brightness * brightness;
            const double blue = 0.25 + 0.3 * std::sin(brightness * 3);
            set_pixel(image, area.x + x, area.y + y, Colour(float(red), float(green), float(blue)));
        }
    }
}

struct Label {
    double x, y;
    std::string text;
    bool is_heading = false;
};

std::string describe(const SoundData& sound, const std::vector<double>& samples) {
    double peak = 0;
    for (const double sample : samples) peak = std::max(peak, std::abs(sample));
    char text[80];
    const double peak_db = 20 * std::log10(peak);
    std::snprintf(text, sizeof text, "%.2f s   peak %.1f   loud %.1f", sound.seconds(), peak_db, make::loudness(samples));
    return text;
}

// Paints one file with its left top corner at (x, y), in units of the sheet. Returns the label below it.
Label paint_file(Image& image, const std::string& file, double x, double y) {
    const SoundPtr sound = load_sound(asset_path("audio/" + file));
    if (!sound) return {.x = x, .y = y + 18, .text = "missing"};
    std::vector<double> samples;
    for (const int16_t sample : sound->samples) samples.push_back(sample / 32768.0);

    constexpr int SCALE = PIXELS_PER_UNIT;
    const double width = FILE_WIDTH - 8;
    paint_wave(image, samples, {x * SCALE, y * SCALE, width * SCALE, WAVE_HEIGHT * SCALE});
    paint_spectrum(image, samples, {x * SCALE, (y + WAVE_HEIGHT) * SCALE, width * SCALE, SPECTRUM_HEIGHT * SCALE});
    return {.x = x, .y = y + WAVE_HEIGHT + SPECTRUM_HEIGHT + 10, .text = describe(*sound, samples)};
}

void paint(Ctx& c) {
    Image image(int(SHEET_WIDTH * PIXELS_PER_UNIT), int(SHEET_HEIGHT * PIXELS_PER_UNIT));
    std::vector<Label> labels;
    const std::vector<Row> rows = list_rows();
    for (int i = 0; i < int(rows.size()); i++) {
        const double left = 6 + i / ROWS * HALF_WIDTH, top = 6 + i % ROWS * ROW_HEIGHT;
        labels.push_back({.x = left, .y = top + 18, .text = rows[size_t(i)].name, .is_heading = true});
        double x = left + NAME_WIDTH;
        for (const std::string& file : rows[size_t(i)].files) {
            labels.push_back(paint_file(image, file, x, top));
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

const Sheet SOUNDS{"sounds", SHEET_WIDTH, SHEET_HEIGHT, paint, "#FFF9F2"};

}  // namespace
}  // namespace tuft
