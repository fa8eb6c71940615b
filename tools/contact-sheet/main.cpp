// contact-sheet NAME FILE.png [--scale=2]: draws a named sheet; without arguments it lists them. contact-sheet all FOLDER draws each into a file of its name.
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <thread>
#include <vector>

#include "base/palette.h"
#include "platform/clock.h"
#include "platform/image.h"
#include "platform/renderer.h"
#include "platform/window.h"
#include "sheet.h"

namespace tuft {

static std::vector<const Sheet*>& sheets() {
    static std::vector<const Sheet*> all;
    return all;
}

Sheet::Sheet(std::string_view sheet_name, double width, double height, std::function<void(Ctx&)> painter, Colour behind)
    : name(sheet_name), w(width), h(height), paint(std::move(painter)), ground(behind) {
    sheets().push_back(this);
}

void caption(Ctx& c, std::string_view text, double x, double y, int size, Align align) {
    c.fillStyle = INK;
    c.font = Font(size, 600, Typeface::nunito);
    c.textAlign = align;
    c.fillText(text, x, y);
}

static int draw_sheet(const Sheet& sheet, const std::string& file, double scale) {
    seed_system_random(1);  // a sheet is the same each time, and can be compared
    if (!open_window({.w = 64, .h = 64, .offscreen = true})) return 1;
    const int w = int(sheet.w * scale), h = int(sheet.h * scale);
    bool written = false;
    {
        Ctx c;
        c.begin(scale);
        c.fillStyle = sheet.ground;
        c.fillRect(-1, -1, sheet.w + 2, sheet.h + 2);
        c.fillStyle = "#000000";
        sheet.paint(c);
        c.end();
        if (const TexturePtr picture = render_texture(c.commands(), w, h)) written = save_png(read_back(*picture), file);
    }
    close_window();
    return written ? 0 : 1;
}

// Each in a process of its own: what one sheet leaves in the caches would show in the next.
static int draw_all(const std::string& folder, double scale) {
    std::filesystem::create_directories(folder);
    int failed = 0;
    unsigned drawing = 0;
    const auto await_one = [&] {
        int how = 1;
        wait(&how);
        failed += how != 0;
        drawing--;
    };
    for (const Sheet* sheet : sheets()) {
        if (drawing == std::max(1u, std::thread::hardware_concurrency())) await_one();
        if (fork() == 0) std::exit(draw_sheet(*sheet, folder + "/" + sheet->name + ".png", scale));
        drawing++;
    }
    while (drawing > 0) await_one();
    return failed > 0;
}

}  // namespace tuft

int main(int argc, char** argv) {
    using namespace tuft;
    double scale = 1;
    std::vector<std::string> words;
    for (int i = 1; i < argc; i++) {
        const std::string word = argv[i];
        if (word.starts_with("--scale=")) scale = std::clamp(std::atof(word.c_str() + 8), 0.1, 8.0);
        else words.push_back(word);
    }
    if (words.size() == 2 && words[0] == "all") return draw_all(words[1], scale);
    for (const Sheet* sheet : sheets())
        if (words.size() == 2 && sheet->name == words[0]) return draw_sheet(*sheet, words[1], scale);
    std::cerr << "contact-sheet NAME FILE.png [--scale=2]\ncontact-sheet all FOLDER [--scale=2]\n";
    for (const Sheet* sheet : sheets()) std::cerr << "  " << sheet->name << "\n";
    return words.empty() ? 0 : 2;
}
