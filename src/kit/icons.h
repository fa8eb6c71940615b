// The game's icons. They are SVG files in assets/icons. Each icon is rendered for the density of the screen, so that it
// is always sharp.
//
// The name of an icon is its path without the ending: "pause" is assets/icons/pause.svg, and "den/close" is in the
// subfolder "den". If there is no such file, the biscuit "bisc" is shown.
#pragma once
#include <memory>
#include <string_view>

#include "ui/widgets.h"

namespace tuft::kit {

// Returns an icon of this size in units. If `grey` is true, the icon is grey and pale. Use that for things that the
// player doesn't have yet.
Icon icon_texture(std::string_view name, double size = 20, bool grey = false);
// Returns the picture of any SVG document. If the document can't be read, logs an error and returns an empty picture.
Icon svg_texture(std::string_view svg, double w, double h, bool grey = false);
// Makes a control that shows an icon. In a row it is centred vertically.
std::unique_ptr<PictureBox> icon(std::string_view name, double size = 20);

// Returns how many pixels per unit an icon has on a screen of this density: a multiple of 0.5 from 1 to 4. So only a
// few versions of each icon have to be rendered.
double icon_scale(double pixels_per_unit);

}  // namespace tuft::kit
