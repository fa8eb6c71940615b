#include "den/page/scene.h"

#include "ui/root_view.h"

namespace tuft::den {

namespace {
constexpr double LEAST = 0.6, MOST = 1.6;        // zoom; farther where it takes more to see all rooms
constexpr double PORTRAIT = 2.4, CLOSEST = 4;    // photos: how close they begin, and how close one can get
constexpr Vec2 SITTER{0.5, 0.66};                // there its feet stand in the picture, as shares of it
constexpr double LARGEST = 1.15;                 // a tall view shows the den so much larger, even if its sides are cut
constexpr double WHEEL = 0.15;                   // a notch zooms by e to this
constexpr double LET_GO = 2;                     // seconds until the view follows the Fip again
constexpr double GLIDES = 0.05;                  // units a frame: a view that moves less stands still
constexpr Camera::Frame FREE{0.25, 0.3, 0.75, 0.75};  // of the view: there the Fip walks without moving it
}  // namespace

DenScene::DenScene(DenWorld& world, std::function<void(Vec2)> on_tap)
    : dragger(world, camera, gestures_), world_(world), gestures_(camera, [this, tap = std::move(on_tap)](Vec2 at) {
          if (world_.decorator.is_on()) world_.decorator.select_at(camera.to_world(at));
          else tap(camera.to_world(at));
      }),
      frame_(world, camera) {
    id = "den";
    touch_filter = TouchFilter::stop;
}

void DenScene::fit_camera() {
    const Vec2 view = size(), world = world_.map.world_size();
    const double wide = view.x / world.x, high = view.y / world.y;
    const double scale = std::max({1.0, std::min(wide, high), std::min(LARGEST, high)});
    const double least = std::min(LEAST, std::min(wide, high) / scale);
    const double beyond = photo_ ? Frame::PHOTO_MARGIN - MARGIN_X : 0;
    camera.set_limits({.view_size = view, .world = {-beyond, 0, world.x + 2 * beyond, world.y}, .scale = scale, .min_zoom = least, .max_zoom = photo_ ? CLOSEST : MOST});
}

void DenScene::update(double dt) {
    unseen_ += dt;
    const Vec2 corner = camera.top_left();
    camera.step(dt);
    dragger.step(dt);
    // A photo that the player has arranged stays so, until the Fip walks out of it.
    const bool let_go = camera.seconds_untouched() > LET_GO && (!photo_ || world_.fip.state == DenFip::State::walking);
    if (follows_fip && !gestures_.is_touched() && let_go) camera.follow(feet_on(world_.fip.at) - Vec2{0, 20}, FREE, dt);
    glides_ = distance(corner, camera.top_left()) > GLIDES;
    redraw();
}

void DenScene::paint(Ctx& c) {
    const FipAppearance now = fip_appearance();
    const FipPose pose = now.figure.pose;
    const bool rests = world_.fip.is_resting() || pose == FipPose::curl || pose == FipPose::lie || pose == FipPose::loaf;
    allows_half_frame_rate_ =
        rests && !glides_ && now.human_reach.progress == 0 && std::ranges::none_of(world_.things, &PlacedThing::is_moving);
    fip_.update(now.figure, std::exchange(unseen_, 0));
    frame_.draw(c, size(), now, fip_, photo_);
}

// For a photo it holds still, as long as it has nothing else to do.
FipAppearance DenScene::fip_appearance() const {
    FipAppearance now = world_.fip_appearance();
    if (photo_ && !photo_->pose.empty() && world_.fip.is_resting() && world_.fip.leap.progress() >= 1) {
        set_photo_pose(now.figure, photo_->pose);
        keep_face_visible(now);
    }
    return now;
}

// A photo stays as it was arranged, also when its picture grows and shrinks again in between.
void DenScene::on_resized() {
    const Vec2 middle = photo_ && camera.top_left() == framed_.corner ? framed_.middle : camera.visible_world().centre();
    fit_camera();
    if (!photo_) return;
    camera.centre_on(middle);
    framed_ = {camera.top_left(), middle};
}

// The picture stays inside the room, so it may sit beside its middle.
void DenScene::look_at_fip() {
    const DenMap& map = world_.map;
    const Vec2 feet = feet_on(world_.fip.at);
    const int room = map.nearest_room(feet.x);
    const double left = cell_corner(map.first_column(room), 0).x - Frame::PHOTO_MARGIN, wide = world_.save.den.rooms[size_t(room)].w * CELL_WIDTH + 2 * Frame::PHOTO_MARGIN;
    const double half = std::min(wide, camera.visible_world().w) / 2;
    camera.centre_on({std::clamp(feet.x, left + half, left + wide - half), feet.y}, SITTER);
}

void DenScene::show_photo(const Photo* photo) {
    const bool on = photo, was_on = std::exchange(photo_, photo);
    if (on == was_on) return;
    if (on) zoom_before_ = camera.zoom();
    fit_camera();
    camera.zoom_to(on ? PORTRAIT : zoom_before_, camera.limits().view_size * 0.5);
    camera.forget_touch();
    look_at_fip();
}

Image DenScene::render_photo() {
    Ctx& c = ctx();
    c.begin(root_view()->pixels_per_unit());
    const FipAppearance now = fip_appearance();
    fip_.update(now.figure, std::exchange(unseen_, 0));
    frame_.draw_full_quality(c, size(), now, fip_, photo_);
    c.end();
    const Vec2 pixels = root_view()->to_pixels(size());
    const TexturePtr picture = render_texture(c.commands(), int(pixels.x), int(pixels.y));
    return picture ? read_back(*picture) : Image();
}

bool DenScene::wheel(Vec2 at, double notches) {
    world_.delay_idle();
    camera.zoom_by(std::exp(WHEEL * notches), at);
    return true;
}

}  // namespace tuft::den
