// Every sound file of the game, since eyes find what ears tire of: its waveform, what it is made of from 60 Hz (below) to 16 kHz (above),
// and its length, highest peak and loudness. The line in the middle of a waveform is silence; its edges are full scale.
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

constexpr double NAME_W = 78, CELL_W = 186, ROW_H = 78, WAVE_H = 26, SPECTRUM_H = 34;
constexpr int PER_ROW = 4, ROWS = 24, HALVES = 2, SHARP = 2;
constexpr double SHEET_W = HALVES * (NAME_W + PER_ROW * CELL_W) + 10, SHEET_H = ROWS * ROW_H + 8;

struct Row {
    std::string name;
    std::vector<std::string> files;
};

std::vector<Row> rows() {
    std::vector<Row> rows;
    for (const SoundTag& tag : sound_tags()) {
        rows.push_back({std::string(tag.tag), {}});
        for (int i = 0; i < tag.variants; i++) rows.back().files.push_back("synth/" + rows.back().name + "_" + std::to_string(i) + ".wav");
    }
    rows.push_back({"meow, purr", {"meow_1.mp3", "meow_2.mp3", "meow_3.mp3", "purr_1.mp3"}});
    rows.push_back({"cricket", {"synth/cricket_0.wav", "synth/cricket_1.wav", "synth/cricket_2.wav"}});
    rows.push_back({"room, rain", {"synth/room_loop.wav", "synth/rain_loop.wav"}});
    for (const int midi : {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71, 72, 74, 76, 77, 79, 81, 83, 84, 86, 88}) {
        if (rows.back().name.substr(0, 5) != "pluck" || rows.back().files.size() == PER_ROW) rows.push_back({"pluck " + std::to_string(midi), {}});
        rows.back().files.push_back("synth/pluck_" + std::to_string(midi) + ".wav");
    }
    return rows;
}

void fourier(std::vector<std::complex<double>>& x) {
    const size_t n = x.size();
    if (n < 2) return;
    std::vector<std::complex<double>> even(n / 2), odd(n / 2);
    for (size_t i = 0; i < n; i++) (i % 2 ? odd : even)[i / 2] = x[i];
    fourier(even);
    fourier(odd);
    for (size_t i = 0; i < n / 2; i++) {
        const auto turned = std::polar(1.0, -TAU * double(i) / double(n)) * odd[i];
        x[i] = even[i] + turned;
        x[i + n / 2] = even[i] - turned;
    }
}

void put(Image& image, double x, double y, Colour colour) {
    if (x < 0 || y < 0 || x >= image.w || y >= image.h) return;
    uint8_t* p = image.at(int(x), int(y));
    const float parts[] = {float(colour.r), float(colour.g), float(colour.b), 1};
    for (int i = 0; i < 4; i++) p[i] = uint8_t(parts[i] * 255);
}

void paint_wave(Image& image, const std::vector<double>& samples, double x0, double y0, double w, double h) {
    for (int x = 0; x < int(w); x++) {
        const size_t from = size_t(x / w * double(samples.size())), to = std::max(from + 1, size_t((x + 1) / w * double(samples.size())));
        const auto [low, high] = std::minmax_element(samples.begin() + long(from), samples.begin() + long(std::min(to, samples.size())));
        for (double y = (1 - *high) / 2 * h; y <= (1 - *low) / 2 * h; y++) put(image, x0 + x, y0 + y, "#6B3E75");
    }
}

void paint_spectrum(Image& image, const std::vector<double>& samples, double x0, double y0, double w, double h) {
    constexpr size_t WINDOW = 1024;
    std::vector<std::complex<double>> part(WINDOW);
    for (int x = 0; x < int(w); x++) {
        const double middle = (x + 0.5) / w * double(samples.size());
        for (size_t i = 0; i < WINDOW; i++) {
            const double at = middle + double(i) - WINDOW / 2.0;
            part[i] = at >= 0 && at < double(samples.size()) ? samples[size_t(at)] * (0.5 - 0.5 * std::cos(TAU * double(i) / WINDOW)) : 0;
        }
        fourier(part);
        for (int y = 0; y < int(h); y++) {
            const double hz = 60 * std::pow(16000 / 60.0, 1 - (y + 0.5) / h), next = hz * std::pow(16000 / 60.0, 1 / h);
            double power = 0;
            for (size_t k = size_t(hz * WINDOW / SOUND_RATE); k <= size_t(next * WINDOW / SOUND_RATE); k++) power = std::max(power, std::abs(part[k]));
            const double heat = std::clamp(1 + 20 * std::log10(power / (WINDOW / 4) + 1e-9) / 72, 0.0, 1.0);  // 72 dB from dark to bright
            put(image, x0 + x, y0 + y, Colour(float(std::min(1.0, heat * 1.5)), float(heat * heat), float(0.25 + 0.3 * std::sin(heat * 3)), 1));
        }
    }
}

void paint(Ctx& c) {
    Image image(int(SHEET_W * SHARP), int(SHEET_H * SHARP));
    struct Note { double x, y; std::string text; bool heading; };
    std::vector<Note> notes;
    int line = 0;
    for (const Row& row : rows()) {
        const double left = 6 + line / ROWS * (NAME_W + PER_ROW * CELL_W), top = 6 + line % ROWS * ROW_H;
        line++;
        notes.push_back({left, top + 18, row.name, true});
        for (size_t i = 0; i < row.files.size(); i++) {
            const double x = left + NAME_W + double(i) * CELL_W, w = CELL_W - 8;
            const SoundPtr sound = load_sound(asset_path("audio/" + row.files[i]));
            if (!sound) {
                notes.push_back({x, top + 18, "missing", false});
                continue;
            }
            std::vector<double> samples;
            for (const int16_t s : sound->samples) samples.push_back(s / 32768.0);
            paint_wave(image, samples, x * SHARP, top * SHARP, w * SHARP, WAVE_H * SHARP);
            paint_spectrum(image, samples, x * SHARP, (top + WAVE_H) * SHARP, w * SHARP, SPECTRUM_H * SHARP);
            double peak = 0;
            for (const double s : samples) peak = std::max(peak, std::abs(s));
            char text[80];
            std::snprintf(text, sizeof text, "%.2f s   peak %.1f   loud %.1f", sound->seconds(), 20 * std::log10(peak), make::loudness(samples));
            notes.push_back({x, top + WAVE_H + SPECTRUM_H + 10, text, false});
        }
    }
    c.drawImage(make_texture(image), 0, 0, SHEET_W, SHEET_H);
    for (const Note& note : notes) {
        c.fillStyle = "#3B2A40";
        c.font = note.heading ? Font("700 13px Nunito") : Font("600 9px Nunito");
        c.fillText(note.text, note.x, note.y);
    }
}

const Sheet SOUNDS{"sounds", SHEET_W, SHEET_H, paint, "#FFF9F2"};

}  // namespace
}  // namespace tuft
