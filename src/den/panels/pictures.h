// Pictures that only the den's panels show: hearts, wishes and stickers. Most are SVG files in assets/icons. Where many
// pictures differ only in colours or numbers, they share one file with placeholders such as $disc.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "den/art/thing.h"
#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::den {

// These two return a heart that is filled from the bottom up: as an icon, whose `size` is in units, or as an SVG
// document. `fill` is clamped to the range from 0 (empty) to 1 (full).
Icon heart_icon(double fill, double size = 28);
std::string heart_svg(double fill);
// Adds an icon for each heart of the friendship to a row or grid: full ones, one that is partly filled, and empty ones.
void add_hearts(Control& row, const Save& save, double heart_size);

// Makes the icon of a wish in a round frame. `icon` is the value of daily::Wish::icon. If there is no drawing for it, a
// star is shown. With `done`, a tick shows that the wish has come true.
std::unique_ptr<Control> wish_icon(std::string_view icon, bool done, double frame_size = 32, double icon_size = 21);

// Makes a sticker of the album, with a white paper edge and a small shadow. `size` is its width and height in units.
std::unique_ptr<Control> sticker_picture(std::string_view id, double size, const SceneContext& context);
// Makes the picture of a sticker without the paper. To show the silhouette of a missing sticker, call set_tint() on it.
std::unique_ptr<Control> sticker_shape(std::string_view id, double size, const SceneContext& context);
// Returns the drawing of a sticker as an icon. Returns an empty icon if the sticker has no SVG file. Such a sticker is
// drawn by draw_sticker() in den/art/icons.h.
Icon sticker_icon(std::string_view id, double size);

}  // namespace tuft::den
