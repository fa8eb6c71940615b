#include "den/panels/tile.h"

#include "den/panels/panels.h"
#include "den/panels/shop_items.h"

namespace tuft::den {

namespace {

constexpr Vec2 PICTURE_SIZE{70, 50};
constexpr int DRAGGED_LAYER = 5;  // above the docks
constexpr kit::BoxStyle COUNT_STYLE = {.corners = 9, .fill = PLUM_FILL};
constexpr double SIDE_PADDING = 5;  // units between the words and the sides of the tile

// Returns the smallest width at which the words fit on two lines without breaking a word. A third line wouldn't fit
// below the picture. The result is at least `min_width`, and at most about twice that.
double width_for_two_lines(const Font& font, std::string_view words, double min_width) {
    const auto fits_without_breaking_words = [&](double width) {
        const auto lines = wrap_lines(font, words, width, Wrap::words);
        return lines.size() == 1 || (lines.size() == 2 && lines[0] + " " + lines[1] == words);
    };
    double width = min_width;
    while (width < 2 * min_width && !fits_without_breaking_words(width)) width += 2;
    return width;
}

}  // namespace

// ---- Tile

Tile::Tile(std::string_view tile_id, std::string_view words, const kit::ButtonKind& kind,
           std::unique_ptr<Control> picture, kit::PressHandler press)
    : words_(words) {
    id = tile_id;
    kit::style_button(*this, kind);
    on_press = std::move(press);
    Column& column = add<Column>(2, LayoutAlign::end);
    column.touch_filter = TouchFilter::ignore;
    column.fill_parent(kind.padding);
    if (picture) column.add(std::move(picture)).set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    auto label = wrapped(kit::body_text(words, 11), Align::center);
    const double padding = 2 * SIDE_PADDING + kind.padding.horizontal();
    const double words_width = width_for_two_lines(label->font(), words, kind.min_size.x - padding);
    set_min_size(padding + words_width, kind.min_size.y);
    column.add<Margin>(Edges(SIDE_PADDING, 0, SIDE_PADDING, 0)).add(std::move(label));
}

// ---- SpareTile

SpareTile::SpareTile(DenPanels& panels, ThingId thing, int count)
    : Tile("tray-" + std::string(thing.text()), thing->name, TILE, picture_of(thing, PICTURE_SIZE),
           [&panels, thing] { panels.controller.place_spare(thing); }),
      panels_(panels), thing_(thing) {
    if (count < 2) return;
    Panel& tag = add(kit::panel(COUNT_STYLE, {6, 1, 6, 1}));
    tag.touch_filter = TouchFilter::ignore;
    tag.pin(1, 0, {-5, 4});
    tag.add(kit::label("×" + std::to_string(count), 11, PALETTE.cream, 600));
}

void SpareTile::shake() {
    timeline().tween(0.35, [this](double progress) {
        set_render_transform({.offset = {-4 * std::sin(2 * PI * progress), 0}});
    });
}

bool SpareTile::touch(const Touch& t) {
    if (t.phase == TouchEvent::down && finger_ < 0) {
        finger_ = t.finger;
        finger_start_ = t.at_in_view;
    }
    if (t.finger != finger_) return Button::touch(t);
    if (!is_dragging_ && starts_drag(t)) {
        is_dragging_ = true;
        cancel_press();
    }
    const bool is_over = t.phase == TouchEvent::up || t.phase == TouchEvent::cancel;
    if (is_over) finger_ = -1;
    if (!is_dragging_) return Button::touch(t);

    if (t.phase != TouchEvent::cancel) drag_to(t.at_in_view);
    if (!is_over) return true;
    end_drag();
    if (t.phase == TouchEvent::up) panels_.controller.drop_spare();
    else panels_.controller.cancel_carrying();
    return true;
}

// Returns whether the finger has moved up so far that it now drags the thing out of the tray. A finger that moves
// sideways scrolls the tray instead.
bool SpareTile::starts_drag(const Touch& t) const {
    const double distance_up = finger_start_.y - t.at_in_view.y;
    const double distance_sideways = std::abs(t.at_in_view.x - finger_start_.x);
    if (t.phase != TouchEvent::move || distance_up <= DRAG_DISTANCE) return false;
    // Once the finger has reached the den, it may have moved more sideways than up. This is only allowed if the tile is
    // still at the point where the finger came down. Otherwise the window has changed its size, and the den may have
    // moved under a finger that wasn't dragging anything.
    const bool is_over_den = t.at_in_view.y < panels_.den_view().view_box().bottom() - DRAG_DISTANCE;
    const bool is_tile_at_start = view_box().contains(finger_start_);
    const double max_sideways_per_up = is_over_den && is_tile_at_start ? 2.5 : 1;
    return distance_up * max_sideways_per_up > distance_sideways;
}

// Intercepts the finger that drags the thing, so that it doesn't scroll the tray.
bool SpareTile::intercept_touch(const Touch& t) {
    return is_dragging_ && t.finger == finger_ && (t.phase == TouchEvent::move || t.phase == TouchEvent::up);
}

void SpareTile::on_removed() {
    if (is_dragging_) panels_.controller.cancel_carrying();
    end_drag();
    finger_ = -1;
    Tile::on_removed();
}

void SpareTile::drag_to(Vec2 in_view) {
    if (!dragged_picture_) {
        ArtBox& picture = panels_.add(picture_of(thing_, PICTURE_SIZE));
        picture.set_layer(DRAGGED_LAYER);
        dragged_picture_ = picture;
    }
    const Vec2 finger = panels_.to_view().inverse() * in_view;
    // The middle of the picture's lower edge is at the finger.
    const Vec2 corner = finger - Vec2{PICTURE_SIZE.x / 2, PICTURE_SIZE.y};
    dragged_picture_->place_at({corner.x, corner.y, PICTURE_SIZE.x, PICTURE_SIZE.y});
    dragged_picture_->set_visible(in_view.y >= panels_.den_view().view_box().bottom());
    panels_.controller.carry_spare(thing_, in_view);
}

void SpareTile::end_drag() {
    is_dragging_ = false;
    if (dragged_picture_) dragged_picture_->remove();
}

}  // namespace tuft::den
