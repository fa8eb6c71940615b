/*
 * Lays out the framed den with the controls over it, and animates its height. enlarge_photo() and
 * follow_dock() only store their progress and ask for a new layout. arrange() then works out the
 * rectangle from these values and from whether the controller has a photo. The den, frame, clock
 * and zoom buttons share one parent, so placing that parent moves them together.
 */
#include "den/panels/den_view_box.h"

#include "den/panels/panels.h"
#include "platform/clock.h"

namespace tuft::den {

namespace {

constexpr double FRAME_CORNER_RADIUS = 24;
constexpr double FRAME_WIDTH = 3;
constexpr double EDGE_GAP = 10;             // units from the frame to the clock and to the zoom buttons
constexpr double ZOOM_STEP = 1.25;          // factor by which each press zooms
constexpr double MAX_PHOTO_SHAPE = 1.4;     // maximum height of a photo, as a multiple of its width
constexpr double FLASH_OPACITY = 0.9, FLASH_SECONDS = 0.45;
constexpr kit::BoxStyle ZOOM_PANEL_STYLE = {.corners = 25, .shadow = {3, 8, shadow_colour(0.1), true},
                                            .ledge = {3, "rgba(200,160,140,.45)", true}, .fill = "#FFFAF3"};

void draw_frame(Ctx& c, Vec2 size) {
    kit::draw_ring(c, 0, 0, size.x, size.y, FRAME_CORNER_RADIUS, FRAME_WIDTH, PALETTE.cream);
}

}  // namespace

DenViewBox::DenViewBox(DenPanels& panels) : panels_(panels) {
    framed_ = &add<Control>();
    den_view_ = &framed_->add<Control>();
    den_view_->id = "cv";
    // The den's corners are rounder than the outer corners of the frame, so that the den doesn't stick out behind the
    // frame.
    den_view_->set_clip(ClipShape::rounded, FRAME_CORNER_RADIUS + FRAME_WIDTH);
    flash_ = &den_view_->add<ColourBox>(Colour("#FFFFFF"));
    // The den is added later, through den_view(), so the order of adding can't be relied on here.
    flash_->set_layer(1);  // above the den
    flash_->set_visible(false);
    framed_->add<PaintBox>(draw_frame);

    clock_ = &framed_->add(kit::clock_pill());
    clock_->pin(0, 1, {EDGE_GAP, -EDGE_GAP});

    zoom_panel_ = &framed_->add(kit::panel(ZOOM_PANEL_STYLE, {3, 3, 3, 6}));
    zoom_panel_->pin(1, 1, {-EDGE_GAP, -EDGE_GAP});
    Row& row = zoom_panel_->add<Row>(4);
    const auto add_button = [&](std::string_view name, std::string_view icon, std::string_view tip, double factor) {
        const auto zoom = [this, factor] { panels_.controller.zoom(factor); };
        Button& button = row.add(kit::icon_button(icon, zoom, ZOOM, 20));
        button.id = name;
        button.tooltip = tip;
        return &button;
    };
    // The factor is 1 / 1.25 = 0.8, so pressing both buttons once gives the old zoom again, unless
    // a limit is reached.
    zoom_out_ = add_button("zoomOut", "den/minus", "Zoom out", 1 / ZOOM_STEP);
    zoom_in_ = add_button("zoomIn", "den/plus", "Zoom in", ZOOM_STEP);
}

void DenViewBox::refresh(const Save& save) {
    const DenController::ViewState view = panels_.controller.view_state();
    update_clock(save);
    zoom_panel_->set_visible(!view.photo);
    zoom_in_->set_enabled(view.can_zoom_in);
    zoom_out_->set_enabled(view.can_zoom_out);
}

void DenViewBox::update_clock(const Save& save) {
    clock_->show_time(wall_clock_ms(), save);
    // Asks the controller itself, so that a call without refresh() also keeps the clock hidden
    // over a photo.
    clock_->set_visible(!panels_.controller.view_state().photo);
}

void DenViewBox::flash() {
    // The opacity falls evenly from 0.9 through 0.45 at half time to 0, where the box is hidden.
    timeline().tween(FLASH_SECONDS, [this](double progress) {
        flash_->set_visible(progress < 1);
        flash_->set_alpha(FLASH_OPACITY * (1 - progress));
    }, ease::linear);
}

void DenViewBox::enlarge_photo(double progress, double height_below) {
    // Calls with the same progress do nothing, even if height_below differs.
    if (progress == photo_progress_) return;
    photo_progress_ = progress;
    height_below_ = height_below;
    relayout();
}

void DenViewBox::follow_dock(const Control& dock, double progress) {
    // Measured only when a dock begins to appear, before relayout() changes the height. If another
    // dock takes over halfway, its animation starts from the height reached so far.
    if (dock_ != &dock) old_height_ = framed_->size().y;
    // The pointer only tells docks apart and is never followed. It is cleared at the end, so that
    // the same dock can start afresh later.
    dock_ = progress < 1 ? &dock : nullptr;
    dock_progress_ = progress;
    relayout();
}

void DenViewBox::arrange() {
    const bool is_photo = panels_.controller.view_state().photo;
    // A photo has its own height, so an unfinished dock animation is dropped.
    if (is_photo) dock_ = nullptr;
    // In a box 400 wide and 700 high, a photo is 1.4 × 400 = 560 high and starts at 70, which
    // centres it. With 100 units below and a progress of 0.5, the height is 680 and the top 35. At
    // 1 the photo goes from 0 to 800, past the lower edge of this box.
    const double usual_height = is_photo ? std::min(size().y, MAX_PHOTO_SHAPE * size().x) : size().y;
    const double enlarged_height = size().y + height_below_;
    double height = lerp(usual_height, enlarged_height, photo_progress_);
    // Without a photo, usual_height is the full height and top is 0, so only the lower edge moves.
    if (dock_) height = lerp(old_height_, usual_height, dock_progress_);
    const double top = (1 - photo_progress_) * (size().y - usual_height) / 2;
    place_child(*framed_, {0, top, size().x, height});
}

}  // namespace tuft::den
