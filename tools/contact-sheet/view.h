// Controls on a contact sheet.
#pragma once
#include <functional>
#include <memory>

#include "base/palette.h"
#include "canvas/ctx.h"
#include "platform/draw_list.h"
#include "ui/root_view.h"
#include "ui/widgets.h"

namespace tuft {

// Shows a page as a part of the sheet: a view of this size in units, filled by `fill`.
inline void show_view(Ctx& c, const Rect& view, const std::function<void(Control&, RootView&)>& fill, Colour ground = PALETTE.wall) {
    RootView root_view;
    root_view.fit_view({view.w, view.h}, c.pixels_per_unit);
    root_view.show_page(std::make_unique<Control>());
    root_view.page()->set_clip(ClipShape::box);
    root_view.page()->add<ColourBox>(ground);
    fill(*root_view.page(), root_view);
    root_view.step(0);
    root_view.step(0.5);
    auto list = std::make_shared<StoredList>();
    list->list = *root_view.draw_lists()[0];
    list->bounds = {0, 0, view.w * c.pixels_per_unit, view.h * c.pixels_per_unit};
    Picture picture;
    picture.list = list;
    picture.pixels_to_units = Transform::scaling(1 / c.pixels_per_unit);
    c.drawImage(picture, view.x, view.y);
}

}  // namespace tuft
