// Controls on a contact sheet.
#pragma once
#include <functional>
#include <memory>

#include "base/palette.h"
#include "canvas/ctx.h"
#include "platform/draw_list.h"
#include "ui/stage.h"
#include "ui/widgets.h"

namespace tuft {

// Shows a stage as a part of the sheet: a view of this size in units, filled by `fill`.
inline void show_view(Ctx& c, const Rect& view, const std::function<void(Control&, Stage&)>& fill, Colour ground = STYLE_D.wall) {
    Stage stage;
    stage.fit_view({view.w, view.h}, c.px);
    stage.show_page(std::make_unique<Control>());
    stage.page()->set_cut(CutTo::box);
    stage.page()->add<ColourBox>(ground);
    fill(*stage.page(), stage);
    stage.step(0);
    stage.step(0.5);
    auto list = std::make_shared<StoredList>();
    list->list = *stage.lists()[0];
    list->bounds = {0, 0, view.w * c.px, view.h * c.px};
    Picture picture;
    picture.list = list;
    picture.recorded_base_inverse = Transform::scaled(1 / c.px);
    c.drawImage(picture, view.x, view.y);
}

}  // namespace tuft
