// Contact sheets: pictures of many things that code paints, side by side, for the eye.
//
//     static const Sheet FIP{"fip", 1600, 1600, [](Ctx& c) { … }};
//
// A file here is named after the room whose things it shows.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "canvas/ctx.h"

namespace tuft {

struct Sheet {
    std::string name;
    double w, h;  // in units; a picture has as many pixels times --scale
    std::function<void(Ctx&)> paint;
    Colour ground;

    Sheet(std::string_view sheet_name, double width, double height, std::function<void(Ctx&)> painter, Colour behind = "#F6E3D3");
};

// What stands beside a picture. `x` is where it begins, or its middle.
void caption(Ctx& c, std::string_view text, double x, double y, int size = 9, Align align = Align::left);

}  // namespace tuft
