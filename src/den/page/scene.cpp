#include "den/page/scene.h"

#include "ui/root_view.h"

namespace tuft::den {

namespace {
// The usual range of the zoom. The minimum is lower if that is needed to show all rooms.
constexpr double MIN_ZOOM = 0.6, MAX_ZOOM = 1.6;
// If the view is taller than the den, the den is enlarged up to this scale, even if its sides are then outside the
// view.
constexpr double MAX_CROPPED_SCALE = 1.15;
// The mouse wheel multiplies the zoom by e to the power of this, for each notch.
constexpr double ZOOM_PER_NOTCH = 0.15;

constexpr double PHOTO_ZOOM = 2.4, MAX_PHOTO_ZOOM = 4;  // the zoom when photo mode begins, and its maximum
constexpr Vec2 FIP_IN_PHOTO{0.5, 0.66};  // where the Fip's feet are in a new photo, as fractions of its size

constexpr double FOLLOW_AFTER = 2;          // seconds without a touch until the view follows the Fip again
constexpr double MIN_VIEW_MOVEMENT = 0.05;  // units a frame; a view that moves less counts as still
// The part of the view in which the Fip can walk without moving the view, as fractions of the view's width and height.
constexpr Camera::Frame FREE_AREA{.left = 0.25, .top = 0.3, .right = 0.75, .bottom = 0.75};
}  // namespace

DenScene::DenScene(DenWorld& world, std::function<void(Vec2)> on_tap)
    : dragger(world, camera, gestures_),
      world_(world),
      gestures_(camera,
                [this, tap = std::move(on_tap)](Vec2 at) {
                    if (world_.decorator.is_on()) world_.decorator.select_at(camera.to_world(at));
                    else tap(camera.to_world(at));
                }),
      frame_(world, camera) {
    id = "den";
    touch_filter = TouchFilter::stop;
}

void DenScene::fit_camera() {
    const Vec2 view = size(), world = world_.map.world_size();
    const double scale_for_width = view.x / world.x, scale_for_height = view.y / world.y;
    const double scale_for_all = std::min(scale_for_width, scale_for_height);
    const double scale = std::max({1.0, scale_for_all, std::min(MAX_CROPPED_SCALE, scale_for_height)});
    const double margin = photo_ ? Frame::PHOTO_MARGIN - MARGIN_X : 0;
    camera.set_limits({.view_size = view,
                       .world = {-margin, 0, world.x + 2 * margin, world.y},
                       .scale = scale,
                       .min_zoom = std::min(MIN_ZOOM, scale_for_all / scale),
                       .max_zoom = photo_ ? MAX_PHOTO_ZOOM : MAX_ZOOM});
}

void DenScene::update(double dt) {
    constexpr double ABOVE_FEET = 20;  // units
    secs_since_paint_ += dt;
    const Vec2 top_left_before = camera.top_left();
    camera.step(dt);
    dragger.step(dt);
    const bool is_untouched = !gestures_.is_touched() && camera.seconds_untouched() > FOLLOW_AFTER;
    // In photo mode, the view only follows a walking Fip. Otherwise, it stays as the player has arranged it.
    const bool may_move = !photo_ || world_.fip.state == DenFip::State::walking;
    if (follows_fip && is_untouched && may_move) {
        const Vec2 fip_middle = feet_on(world_.fip.at) - Vec2{0, ABOVE_FEET};
        camera.follow(fip_middle, FREE_AREA, dt);
    }
    is_view_moving_ = distance(top_left_before, camera.top_left()) > MIN_VIEW_MOVEMENT;
    redraw();
}

void DenScene::update_figure(const FipAppearance& shown) {
    fip_.update(shown.figure, secs_since_paint_);
    secs_since_paint_ = 0;
}

void DenScene::paint(Ctx& c) {
    const FipAppearance shown = fip_appearance();
    const FipPose pose = shown.figure.pose;
    const bool is_lying = pose == FipPose::curl || pose == FipPose::lie || pose == FipPose::loaf;
    const bool is_fip_still = world_.fip.is_resting() || is_lying;
    const bool is_arm_away = shown.human_reach.progress == 0;
    allows_half_frame_rate_ =
        is_fip_still && !is_view_moving_ && is_arm_away && std::ranges::none_of(world_.things, &PlacedThing::is_moving);
    update_figure(shown);
    frame_.draw(c, size(), shown, fip_, photo_);
}

FipAppearance DenScene::fip_appearance() const {
    FipAppearance shown = world_.fip_appearance();
    const bool has_pose = photo_ && !photo_->pose.empty();
    const bool is_still = world_.fip.is_resting() && world_.fip.leap.is_over();
    if (has_pose && is_still) {
        set_photo_pose(shown.figure, photo_->pose);
        keep_face_visible(shown);
    }
    return shown;
}

// In photo mode, keeps the same point in the middle, even if the view becomes larger and then smaller again.
void DenScene::on_resized() {
    const bool is_unmoved = photo_ && camera.top_left() == photo_view_.top_left;
    const Vec2 middle = is_unmoved ? photo_view_.wanted_middle : camera.visible_world().centre();
    fit_camera();
    if (!photo_) return;
    camera.centre_on(middle);
    photo_view_ = {.top_left = camera.top_left(), .wanted_middle = middle};
}

// Centres the view on the Fip, but doesn't show more of the next room than needed.
void DenScene::look_at_fip() {
    const DenMap& map = world_.map;
    const Vec2 feet = feet_on(world_.fip.at);
    const int room = map.nearest_room(feet.x);
    const double left = cell_corner(map.first_column(room), 0).x - Frame::PHOTO_MARGIN;
    const double width = world_.save.den.rooms[size_t(room)].w * CELL_WIDTH + 2 * Frame::PHOTO_MARGIN;
    const double half_view = std::min(width, camera.visible_world().w) / 2;
    camera.centre_on({std::clamp(feet.x, left + half_view, left + width - half_view), feet.y}, FIP_IN_PHOTO);
}

void DenScene::show_photo(const Photo* photo) {
    const bool was_on = photo_ != nullptr, is_on = photo != nullptr;
    photo_ = photo;
    if (is_on == was_on) return;
    if (is_on) zoom_before_photo_ = camera.zoom();
    fit_camera();
    camera.zoom_to(is_on ? PHOTO_ZOOM : zoom_before_photo_, camera.limits().view_size * 0.5);
    camera.forget_touch();
    look_at_fip();
}

Image DenScene::render_photo() {
    Ctx& c = ctx();
    c.begin(root_view()->pixels_per_unit());
    const FipAppearance shown = fip_appearance();
    update_figure(shown);
    frame_.draw_full_quality(c, size(), shown, fip_, photo_);
    c.end();
    const Vec2 pixels = root_view()->to_pixels(size());
    const TexturePtr picture = render_texture(c.commands(), int(pixels.x), int(pixels.y));
    return picture ? read_back(*picture) : Image();
}

bool DenScene::wheel(Vec2 at, double notches) {
    world_.delay_idle();
    camera.zoom_by(std::exp(ZOOM_PER_NOTCH * notches), at);
    return true;
}

}  // namespace tuft::den
