// The kit's icons: hand-drawn SVG files in assets/icons, as pictures that stay sharp on every screen.
#pragma once
#include <memory>
#include <string_view>

#include "ui/widgets.h"

namespace tuft::kit {

// bisc home snd_on snd_off pause left right drop jump swat paw_on paw_off clock_dawn clock_day clock_dusk clock_night clock_rain clock_snow
// clock_sunny aud_sfx aud_music aud_amb, toy_ball toy_wand toy_mouse toy_throne knob lock. Any other name shows the biscuit.
Icon icon_texture(std::string_view name, double px = 20, bool grey = false);
// The same of any SVG document. One that can't be read shows nothing, and the log says so.
Icon svg_texture(std::string_view svg, double w, double h, bool grey = false);
// An icon as a control of its size, centred in the height of its row.
std::unique_ptr<PictureBox> icon(std::string_view name, double px = 20);

// At how many times their size icons are drawn on a screen with so many pixels a unit: half steps from 1 to 4.
double icon_scale(double pixels_per_unit);

}  // namespace tuft::kit
