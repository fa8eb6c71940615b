// The panels' own small pictures, beside the icons of the kit. Drawings are SVG files in assets/icons; families of them share one file, in
// which $words stand for what differs.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::den {

// A heart, filled from below: 0 is empty, 1 is full.
Icon heart(double full, double px = 28);
std::string heart_svg(double full);

// What a wish is about, in a round frame; a tick says that it has come true. `icon` is one of WISH_ICONS, any other shows the star.
std::unique_ptr<Control> wish_icon(std::string_view icon, bool done, double size = 32, double px = 21);

}  // namespace tuft::den
