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

// Return a heart that is filled from below, as an icon of this size in units or as an SVG document. `fill` is from 0
// (empty) to 1 (full); values beyond that count as 0 or 1.
Icon heart_icon(double fill, double size = 28);
std::string heart_svg(double fill);
// Adds all hearts of the friendship to a row or grid, each of this size and as full as it is.
void add_hearts(Control& row, const Save& save, double heart_size);

// Makes the icon of a wish in a round frame. `icon` is from daily::Wish; if there is no such drawing, a star is shown.
// A wish that has come true (`done`) has a tick.
std::unique_ptr<Control> wish_icon(std::string_view icon, bool done, double frame_size = 32, double icon_size = 21);

// Makes a sticker of the album. It is cut out of white paper and has a small shadow. `size` is its width and height.
std::unique_ptr<Control> sticker_picture(std::string_view id, double size, const SceneContext& context);
// Makes the sticker's picture without the paper. With set_tint, it becomes the silhouette of a missing sticker.
std::unique_ptr<Control> sticker_shape(std::string_view id, double size, const SceneContext& context);
// Returns the sticker's drawing as an icon. It is empty if the sticker is painted by draw_sticker in den/art/icons.h.
Icon sticker_icon(std::string_view id, double size);

}  // namespace tuft::den
