// Draws controls on a sheet.
#pragma once
#include <functional>
#include <memory>

#include "base/palette.h"
#include "canvas/ctx.h"
#include "platform/draw_list.h"
#include "ui/root_view.h"
#include "ui/widgets.h"

namespace tuft {

// Draws a page of the game into the rectangle `box` of the sheet. `add_controls` adds the page's controls. The page is
// drawn as it looks half a second after it has opened.
//
//     show_view(c, {0, 0, 200, 60}, [](Control& page, RootView&) { page.add(kit::button("Play")); });
inline void show_view(Ctx& c, const Rect& box, const std::function<void(Control& page, RootView&)>& add_controls,
                      Colour background = PALETTE.wall) {
    RootView root_view;
    root_view.fit_view({box.w, box.h}, c.pixels_per_unit);
    root_view.show_page(std::make_unique<Control>());
    Control& page = *root_view.page();
    page.set_clip(ClipShape::box);
    page.add<ColourBox>(background);
    add_controls(page, root_view);
    root_view.step(0);
    root_view.step(0.5);

    // The view's draw list is in pixels, so it is scaled back to the units of the sheet.
    auto pixels = std::make_shared<StoredList>();
    pixels->list = *root_view.draw_lists()[0];
    pixels->bounds = {0, 0, box.w * c.pixels_per_unit, box.h * c.pixels_per_unit};
    Picture picture;
    picture.list = pixels;
    picture.pixels_to_units = Transform::scaling(1 / c.pixels_per_unit);
    c.drawImage(picture, box.x, box.y);
}

}  // namespace tuft
