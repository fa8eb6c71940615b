// Contact sheets: pictures of many things that code paints, side by side, for the eye.
//
//     static const Sheet FIP{"fip", 1600, 1600, [](Ctx& c) { … }};
//
// A file here is named after the room whose things it shows.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "base/colour.h"

namespace tuft {

class Ctx;

struct Sheet {
    std::string name;
    double w, h;  // in units; a picture has as many pixels times --scale
    std::function<void(Ctx&)> paint;
    Colour ground;

    Sheet(std::string_view sheet_name, double width, double height, std::function<void(Ctx&)> painter, Colour behind = "#F6E3D3");
};

}  // namespace tuft
