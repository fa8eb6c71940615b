// The program contact-sheet. It draws the sheets that the other files of this folder define: see sheet.h.
//
//     contact-sheet                          lists the names of all sheets
//     contact-sheet fip fip.png --scale=2    draws the sheet "fip" at twice its size
//     contact-sheet all FOLDER               draws each sheet into the file FOLDER/NAME.png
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

// The list is inside a function, so that it exists as soon as the first sheet is constructed.
static std::vector<const Sheet*>& all_sheets() {
    static std::vector<const Sheet*> sheets;
    return sheets;
}

Sheet::Sheet(std::string_view sheet_name, double sheet_width, double sheet_height, std::function<void(Ctx&)> painter,
             Colour background_colour)
    : name(sheet_name), width(sheet_width), height(sheet_height), paint(std::move(painter)),
      background(background_colour) {
    all_sheets().push_back(this);
}

static const Sheet* find_sheet(std::string_view name) {
    for (const Sheet* sheet : all_sheets())
        if (sheet->name == name) return sheet;
    return nullptr;
}

void caption(Ctx& c, std::string_view text, double x, double y, int size, Align align) {
    c.fillStyle = INK;
    c.font = Font(size, 600, Typeface::nunito);
    c.textAlign = align;
    c.fillText(text, x, y);
}

// Draws a sheet and saves it as a PNG file. Returns whether that worked. A window has to be open.
static bool paint_into_file(const Sheet& sheet, const std::string& file, double scale) {
    Ctx c;
    c.begin(scale);
    c.fillStyle = sheet.background;
    c.fillRect(-1, -1, sheet.width + 2, sheet.height + 2);  // wider than the sheet, to keep its edges sharp
    c.fillStyle = "#000000";
    sheet.paint(c);
    c.end();
    const TexturePtr picture = render_texture(c.commands(), int(sheet.width * scale), int(sheet.height * scale));
    return picture && save_png(read_back(*picture), file);
}

static bool draw_sheet(const Sheet& sheet, const std::string& file, double scale) {
    seed_system_random(1);
    const bool has_window = open_window({.w = 64, .h = 64, .offscreen = true});  // sheets are drawn into textures
    if (!has_window) return false;
    const bool is_drawn = paint_into_file(sheet, file, scale);
    close_window();
    return is_drawn;
}

// Draws all sheets into a folder, several at once. Returns whether that worked for each of them. Every sheet is drawn
// in a process of its own, because caches that one sheet has filled could change the next one.
static bool draw_all_sheets(const std::string& folder, double scale) {
    std::filesystem::create_directories(folder);
    const unsigned max_processes = std::max(1u, std::thread::hardware_concurrency());
    unsigned running_processes = 0;
    bool all_drawn = true;
    const auto wait_for_a_process = [&] {
        int status = EXIT_FAILURE;  // for the case that wait() fails
        wait(&status);
        if (status != EXIT_SUCCESS) all_drawn = false;
        running_processes--;
    };
    for (const Sheet* sheet : all_sheets()) {
        if (running_processes == max_processes) wait_for_a_process();
        const bool is_child = fork() == 0;
        if (is_child) {
            const bool is_drawn = draw_sheet(*sheet, folder + "/" + sheet->name + ".png", scale);
            std::exit(is_drawn ? EXIT_SUCCESS : EXIT_FAILURE);
        }
        running_processes++;
    }
    while (running_processes > 0) wait_for_a_process();
    return all_drawn;
}

static void print_usage() {
    std::cerr << "contact-sheet NAME FILE.png [--scale=2]\ncontact-sheet all FOLDER [--scale=2]\n";
    for (const Sheet* sheet : all_sheets()) std::cerr << "  " << sheet->name << "\n";
}

}  // namespace tuft

int main(int argc, char** argv) {
    using namespace tuft;
    constexpr std::string_view SCALE_OPTION = "--scale=";
    constexpr int EXIT_WRONG_USAGE = 2;

    double scale = 1;
    std::vector<std::string> arguments;  // without options
    for (int i = 1; i < argc; i++) {
        const std::string argument = argv[i];
        if (argument.starts_with(SCALE_OPTION)) {
            scale = std::clamp(std::atof(argument.c_str() + SCALE_OPTION.size()), 0.1, 8.0);
        } else {
            arguments.push_back(argument);
        }
    }

    if (arguments.size() == 2) {
        const std::string& name = arguments[0];
        const std::string& target = arguments[1];
        if (name == "all") return draw_all_sheets(target, scale) ? EXIT_SUCCESS : EXIT_FAILURE;
        const Sheet* sheet = find_sheet(name);
        if (sheet) return draw_sheet(*sheet, target, scale) ? EXIT_SUCCESS : EXIT_FAILURE;
        std::fprintf(stderr, "there is no sheet \"%s\"; without arguments, contact-sheet lists them all\n",
                     name.c_str());
        return EXIT_WRONG_USAGE;
    }
    print_usage();
    return arguments.empty() ? EXIT_SUCCESS : EXIT_WRONG_USAGE;
}
