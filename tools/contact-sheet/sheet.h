// A sheet is a picture that shows many things of the game side by side, such as every pose of the Fip. Developers draw
// all sheets before and after a change, and compare the files to find out what the change has altered.
//
// To add a sheet, define a Sheet in a source file of this folder. Its constructor adds it to the program's list:
//
//     static const Sheet AWAKE{"awake", 100, 80, [](Ctx& c) {
//         draw_fip(c, {.x = 50, .y = 70});
//         caption(c, "awake", 6, 12);
//     }};
//
//     ninja -C build contact-sheet && build/contact-sheet awake awake.png
//
// A sheet has to look the same each time it is drawn, so its painter must not read the real clock. Random numbers are
// the same each time, as long as they come from a seeded generator or from system_random().
//
// Sheets of mini-games are made with filmstrip.h, and those of controls with view.h.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "canvas/ctx.h"

namespace tuft {

struct Sheet {
    std::string name;
    double width, height;              // in units. With `--scale=2`, a unit is two pixels long
    std::function<void(Ctx&)> paint;
    Colour background;

    Sheet(std::string_view sheet_name, double sheet_width, double sheet_height, std::function<void(Ctx&)> painter,
          Colour background_colour = "#F6E3D3");
    Sheet(const Sheet&) = delete;  // the program's list has the addresses of all sheets
};

// Writes a short text beside a picture. `x` is the text's left end, or its middle with Align::center. `y` is the line
// on which the letters stand.
void caption(Ctx& c, std::string_view text, double x, double y, int size = 9, Align align = Align::left);

}  // namespace tuft
