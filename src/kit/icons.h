// The game's icons. They are SVG files in assets/icons, and are drawn for each
// screen density, so that they are always sharp.
//
// Names: bisc (a biscuit), home, snd_on, snd_off, pause, left, right, drop, jump, swat, paw_on, paw_off,
// clock_dawn, clock_day, clock_dusk, clock_night, clock_rain, clock_snow, clock_sunny, aud_sfx,
// aud_music, aud_amb, toy_ball, toy_wand, toy_mouse, toy_throne, knob, lock. Icons in subfolders have
// names such as "den/close". If there is no icon with the name, the biscuit is shown.
#pragma once
#include <memory>
#include <string_view>

#include "ui/widgets.h"

namespace tuft::kit {

// Returns an icon of this size in units. With `grey`, it is grey and pale,
// for something that the player doesn't have yet.
Icon icon_texture(std::string_view name, double size = 20, bool grey = false);
// Returns the picture of any SVG document. It is empty, with a line in the log, if the document can't be read.
Icon svg_texture(std::string_view svg, double w, double h, bool grey = false);
// Makes a control that shows an icon. In a row it is centred vertically.
std::unique_ptr<PictureBox> icon(std::string_view name, double size = 20);

// Returns how many pixels icons have per unit on a screen of this density. Only half steps from 1 to 4 are used, so
// that few versions are made.
double icon_scale(double pixels_per_unit);

}  // namespace tuft::kit
