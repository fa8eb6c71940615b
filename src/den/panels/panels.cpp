#include "den/panels/panels.h"

#include "kit/kit.h"
#include "platform/clock.h"
#include "store/store.h"

namespace tuft {

namespace {
constexpr double CORNER = 24;  // of the stage's frame

std::unique_ptr<Control> frame() {
    auto made = std::make_unique<Drawn>([](Ctx& c, Vec2 size) { kit::ring(c, 0, 0, size.x, size.y, CORNER, 3, "#FFF6EC"); });
    made->fill_parent();
    return made;
}
}  // namespace

DenPanels::DenPanels(DenDesk& desk) : desk_(desk) {
    add(kit::page_bg());
    auto& column = kit::app_margin(*this, 8, 10).add<Column>(8);

    auto& bar = column.add<Row>(8, Fit::centre);
    bar.set_min_size(0, 46);
    title_ = &bar.add(kit::label("", 24, STYLE_D.plum));
    title_->id = "denTitle";
    title_->set_ellipsis(true);
    title_->set_expand(true);
    title_->set_fit(Fit::fill, Fit::centre);
    auto& house = bar.add(kit::button("House", kit::SOFT, [this] { desk_.leave_for_house(); }));
    house.id = "houseBtn";
    kit::set_icon(house, "home");

    auto& box = column.add<Control>();
    box.set_expand(true, true);
    stage_ = &box.add<Control>();
    stage_->set_cut(CutTo::rounded, CORNER);
    box.add(frame());
    over_ = &box.add<Control>();
    over_->pointer = Pointer::ignore;
    clock_ = &over_->add(kit::clock_pill());
    clock_->pin(0, 1, {10, -10});
}

void DenPanels::refresh() {
    const Save& save = store()->get_save();
    title_->set_text(fip_name(save.look()) + "'s den");
    clock_->render(wall_ms(), save);
}

void DenPanels::toast(std::string_view text) { kit::toast(*over_, text); }

bool DenPanels::busy() const { return kit::modal_open(*this); }

}  // namespace tuft
