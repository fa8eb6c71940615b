#include "den/panels/den_view_box.h"

#include "den/panels/panels.h"
#include "platform/clock.h"

namespace tuft::den {

namespace {

constexpr double CORNER = 24, EDGE = 10;    // of the frame; from it to what lies on the den
constexpr double ZOOM_STEP = 1.25;
constexpr double PHOTO_SHAPE = 1.4;         // a photo is no taller than that for its width
constexpr double FLASH = 0.9, FADE = 0.45;  // how bright; seconds
constexpr kit::BoxStyle ZOOM_PANEL = {.corners = 25, .shadow = {3, 8, shadow_colour(0.1), true},
                                      .ledge = {3, "rgba(200,160,140,.45)", true}, .fill = "#FFFAF3"};

void draw_frame(Ctx& c, Vec2 size) { kit::draw_ring(c, 0, 0, size.x, size.y, CORNER, 3, PALETTE.cream); }

}  // namespace

DenViewBox::DenViewBox(DenPanels& panels) : panels_(panels) {
    picture_ = &add<Control>();
    den_view_ = &picture_->add<Control>();
    den_view_->id = "cv";
    den_view_->set_clip(ClipShape::rounded, CORNER + 3);  // its corners end below the frame, none shines out around it
    flash_ = &den_view_->add<ColourBox>(Colour("#FFFFFF"));
    flash_->set_layer(1);  // over the den
    flash_->set_visible(false);
    picture_->add<PaintBox>(draw_frame);

    clock_ = &picture_->add(kit::clock_pill());
    clock_->pin(0, 1, {EDGE, -EDGE});

    zoom_ = &picture_->add(kit::panel(ZOOM_PANEL, {3, 3, 3, 6}));
    zoom_->pin(1, 1, {-EDGE, -EDGE});
    Row& row = zoom_->add<Row>(4);
    const auto button = [&](std::string_view name, std::string_view icon, std::string_view tip, double factor) {
        Button& made = row.add(kit::icon_button(icon, [this, factor] { panels_.controller.zoom(factor); }, ZOOM, 20));
        made.id = name;
        made.tooltip = tip;
        return &made;
    };
    farther_ = button("zoomOut", "den/minus", "Farther", 1 / ZOOM_STEP);
    closer_ = button("zoomIn", "den/plus", "Closer", ZOOM_STEP);
}

void DenViewBox::refresh(const Save& save) {
    const DenController::ViewState now = panels_.controller.view_state();
    update_clock(save);
    zoom_->set_visible(!now.photo);
    closer_->set_enabled(now.can_zoom_in);
    farther_->set_enabled(now.can_zoom_out);
}

void DenViewBox::update_clock(const Save& save) {
    clock_->show_time(wall_ms(), save);
    clock_->set_visible(!panels_.controller.view_state().photo);
}

void DenViewBox::flash() {
    timeline().tween(FADE, [this](double t) {
        flash_->set_visible(t < 1);
        flash_->set_alpha(FLASH * (1 - t));
    }, ease::linear);
}

void DenViewBox::enlarge_photo(double share, double below) {
    if (std::exchange(spread_, share) == share) return;
    below_ = below;
    relayout();
}

void DenViewBox::follow_dock(const Control& dock, double there) {
    if (dock_ != &dock) from_ = picture_->size().y;
    dock_ = there < 1 ? &dock : nullptr;
    there_ = there;
    relayout();
}

void DenViewBox::arrange() {
    const bool photo = panels_.controller.view_state().photo;
    const double high = photo ? std::min(size().y, PHOTO_SHAPE * size().x) : size().y;
    if (photo) dock_ = nullptr;
    const double now = dock_ ? lerp(from_, high, there_) : lerp(high, size().y + below_, spread_);
    place_child(*picture_, {0, (1 - spread_) * (size().y - high) / 2, size().x, now});
}

}  // namespace tuft::den
