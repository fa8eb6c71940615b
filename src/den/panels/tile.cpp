#include "den/panels/tile.h"

#include "den/panels/panels.h"
#include "den/panels/shop_items.h"

namespace tuft::den {

namespace {
constexpr Vec2 PICTURE{70, 50};
constexpr int HELD_LAYER = 5;  // above the docks
constexpr kit::BoxStyle COUNT_STYLE = {.corners = 9, .fill = PLUM_FILL};
constexpr double SIDES = 5;  // free beside the words

// From this width on the words stand in two lines, none of them broken: a third one wouldn't fit below the picture.
double width_for(const Font& font, std::string_view words, double width) {
    const auto fits = [&] {
        const auto lines = wrap_lines(font, words, width, Wrap::words);
        return lines.size() == 1 || (lines.size() == 2 && lines[0] + " " + lines[1] == words);
    };
    for (const double widest = 2 * width; width < widest && !fits();) width += 2;
    return width;
}
}  // namespace

Tile::Tile(std::string_view name, std::string_view words, const kit::ButtonKind& kind, std::unique_ptr<Control> picture,
           kit::PressHandler press)
    : words_(words) {
    id = name;
    kit::style_button(*this, kind);
    on_press = std::move(press);
    Column& column = add<Column>(2, LayoutAlign::end);
    column.touch_filter = TouchFilter::ignore;
    column.fill_parent(kind.padding);
    if (picture) column.add(std::move(picture)).set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    auto label = wrapped(kit::body_text(words, 11), Align::center);
    const double beside = 2 * SIDES + kind.padding.horizontal();
    set_min_size(beside + width_for(label->font(), words, kind.min_size.x - beside), kind.min_size.y);
    column.add<Margin>(Edges(SIDES, 0, SIDES, 0)).add(std::move(label));
}

SpareTile::SpareTile(DenPanels& panels, ThingId thing, int count)
    : Tile("tray-" + std::string(thing.text()), thing->name, TILE, picture_of(thing, PICTURE), [&panels, thing] { panels.controller.place_spare(thing); }),
      panels_(panels), thing_(thing) {
    if (count < 2) return;
    Panel& tag = add(kit::panel(COUNT_STYLE, {6, 1, 6, 1}));
    tag.touch_filter = TouchFilter::ignore;
    tag.pin(1, 0, {-5, 4});
    tag.add(kit::label("×" + std::to_string(count), 11, PALETTE.cream, 600));
}

bool SpareTile::touch(const Touch& t) {
    if (t.phase == TouchEvent::down && finger_ < 0) finger_ = t.finger, start_ = t.at_in_view;
    if (t.finger != finger_) return Button::touch(t);
    const Vec2 way = t.at_in_view - start_;
    // Well over the den it comes on a flatter way, too; but not where the den has come to the finger, with a new size of the window.
    const bool over_den = t.at_in_view.y < panels_.den_view().view_box().bottom() - PULL && view_box().contains(start_);
    if (t.phase == TouchEvent::move && !pulled_ && -way.y > PULL && -way.y * (over_den ? 2.5 : 1) > std::abs(way.x)) {
        pulled_ = true;
        cancel_press();
    }
    const bool ends = t.phase == TouchEvent::up || t.phase == TouchEvent::cancel;
    if (ends) finger_ = -1;
    if (!pulled_) return Button::touch(t);
    if (t.phase != TouchEvent::cancel) hold(t.at_in_view);
    if (!ends) return true;
    let_go();
    if (t.phase == TouchEvent::up) panels_.controller.drop_spare();
    else panels_.controller.cancel_carrying();
    return true;
}

// What has come out stays with the finger, whichever way that goes on: the tray no longer follows.
bool SpareTile::intercept_touch(const Touch& t) {
    return pulled_ && t.finger == finger_ && (t.phase == TouchEvent::move || t.phase == TouchEvent::up);
}

void SpareTile::on_removed() {
    if (pulled_) panels_.controller.cancel_carrying();
    let_go();
    finger_ = -1;
    Tile::on_removed();
}

void SpareTile::hold(Vec2 in_view) {
    if (!held_) {
        ArtBox& picture = panels_.add(picture_of(thing_, PICTURE));
        picture.set_layer(HELD_LAYER);
        held_ = picture;
    }
    const Vec2 at = panels_.to_view().inverse() * in_view;
    held_->place_at({at.x - PICTURE.x / 2, at.y - PICTURE.y, PICTURE.x, PICTURE.y});
    held_->set_visible(in_view.y >= panels_.den_view().view_box().bottom());
    panels_.controller.carry_spare(thing_, in_view);
}

void SpareTile::let_go() {
    pulled_ = false;
    if (held_) held_->remove();
}

void SpareTile::shake() {
    timeline().tween(0.35, [this](double k) { set_render_transform({.offset = {-4 * std::sin(2 * PI * k), 0}}); });
}

}  // namespace tuft::den
