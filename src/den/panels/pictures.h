// The panels' own small pictures, beside the icons of the kit. Drawings are SVG files in assets/icons; families of them share one file, in
// which $words stand for what differs.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "den/art/thing.h"
#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::den {

// A heart, filled from below: 0 is empty, 1 is full.
Icon heart_icon(double full, double px = 28);
std::string heart_svg(double full);
// All hearts of the bond, as full as they are.
void add_hearts(Control& row, const Save& save, double px);

// What a wish is about, in a round frame; a tick says that it has come true. `icon` is a name from the wishes' table; where there is no
// such drawing, a star stands in.
std::unique_ptr<Control> wish_icon(std::string_view icon, bool done, double size = 32, double px = 21);

// A sticker of the album, as large as that on each side: cut out of white paper, it casts a little shadow.
std::unique_ptr<Control> sticker_picture(std::string_view id, double size, const SceneContext& context);
// What it shows, without the paper: set_tint makes it the shadow of one that is still missing.
std::unique_ptr<Control> sticker_shape(std::string_view id, double size, const SceneContext& context);
// The drawing alone; empty for stickers that show a thing, a plant or the Fip, which the den's art paints.
Icon sticker_icon(std::string_view id, double px);

}  // namespace tuft::den
