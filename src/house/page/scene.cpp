#include "house/page/scene.h"

#include "art/effects.h"
#include "art/props.h"
#include "house/art/furniture.h"
#include "house/art/rooms.h"
#include "house/art/speech_signs.h"

namespace tuft::house {

namespace {
constexpr double C = CELL_SIZE;
constexpr double VISIBLE_CELLS = 11;      // number of cells across the width of a phone's screen at zoom 1
constexpr double MAX_ZOOM = 1.9;
constexpr double WHEEL_ZOOM = 0.113;      // natural logarithm of the zoom factor for one notch of the wheel
constexpr double FOLLOW_DELAY = 2.5;      // seconds after the last touch until the view follows the Fip again
// The view counts as resting if it moves less than this in a frame, in units of the house.
constexpr double MAX_RESTING_MOVE = 0.05;
}  // namespace

HouseScene::HouseScene(HouseWorld& world)
    : signs(world, camera), world_(world), gestures_(camera, [this](Vec2 at) { tap(at); }), frame_(world, camera) {
    id = "stage";
    touch_filter = TouchFilter::stop;
}

void HouseScene::fit_camera() {
    const Rect floor = box_of(world_.map.plan, world_.level);
    // The margin in the south is larger. So the player can scroll until the zoom buttons don't cover the house's
    // southern end.
    const Rect world{floor.x - 36, floor.y - 50, floor.w + 72, floor.h + 140};
    const double scale = std::min(size().x, 1.2 * size().y) / (VISIBLE_CELLS * C);
    const double scale_for_all = std::min(size().x / world.w, size().y / world.h);
    camera.set_limits({.view_size = size(),
                       .world = world,
                       .scale = scale,
                       .min_zoom = std::min(1.0, scale_for_all / scale),
                       .max_zoom = MAX_ZOOM,
                       .covered_below = covered_height});
}

void HouseScene::show_fip() {
    fit_camera();
    camera.centre_on(fip_feet(), {0.5, 0.45});
}

void HouseScene::update(double dt) {
    secs_since_paint_ += dt;
    const Vec2 previous_corner = camera.top_left();
    camera.step(dt);
    if (!gestures_.is_touched() && camera.seconds_untouched() > FOLLOW_DELAY) {
        const double bottom = covered_height > 0 ? 0.4 : 0.62;  // keeps the Fip above an open card
        camera.follow(fip_feet(), {.left = 0.25, .top = 0.28, .right = 0.75, .bottom = bottom}, dt);
    }
    const bool is_view_resting = distance(previous_corner, camera.top_left()) < MAX_RESTING_MOVE;
    const bool is_fip_resting = world_.fip.is_resting() || world_.fip.is_asleep();
    allows_half_frame_rate_ = is_fip_resting && !world_.human.is_moving() && is_view_resting;
    redraw();
}

// ---- touches ----

void HouseScene::tap(Vec2 at) {
    world_.delay_idle();
    const Vec2 in_house = camera.to_world(at);
    if (world_.pat_napping_fip(in_house)) return on_floor_tapped("purr");  // even if a sign is in front of the Fip
    if (const Hotspot* spot = signs.sign_at(at)) return on_sign_tapped(*spot);
    on_floor_tapped(world_.tap(in_house));
}

bool HouseScene::wheel(Vec2 at, double notches) {
    camera.zoom_by(std::exp(WHEEL_ZOOM * notches), at);
    return true;
}

// ---- drawing ----

Figure HouseScene::fip_figure() {
    const HouseFip& fip = world_.fip;
    const Piece* piece = fip.nap ? fip.nap->place->piece : fip.leaving_piece;
    const bool is_inside = fip.nap && piece && fip_lies_inside(piece->kind);
    return {.feet = (fip_feet() - Vec2{0, 4}) * (1 / C),
            .draw = [this](Ctx& c) { house_figures_.draw_fip(c); },
            .inside = is_inside ? piece : nullptr,
            .on_top_of = is_inside ? nullptr : piece};
}

// Draws the floor with the Fip, the human and a present among the furniture.
void HouseScene::draw_house(Ctx& c) {
    house_figures_.update(world_, secs_since_paint_);
    secs_since_paint_ = 0;

    std::vector<Figure> figures;
    const LyingPresent* present = world_.available_present();
    if (present && world_.level == 0) {
        figures.push_back({.feet = {present->cell.x + 0.5, present->cell.y + 0.6},
                           .draw = [=, this](Ctx& to) { draw_present_on_floor(to, *present, world_.t); }});
    }
    figures.push_back(fip_figure());
    const HouseHuman& human = world_.human;
    if (human.opacity() > 0 && human.level == world_.level) {
        figures.push_back({.feet = (human.shown_feet() - Vec2{0, 3}) * (1 / C),
                           .draw = [this](Ctx& to) { house_figures_.draw_human(to); },
                           .inside = human.occupied_piece(),
                           .on_top_of = human.climbed_piece()});
    }
    std::ranges::stable_sort(figures, {}, [](const Figure& figure) { return figure.feet.y; });
    frame_.draw(c, size(), figures);
}

void HouseScene::paint(Ctx& c) {
    draw_house(c);
    const auto kept = c.scoped_save();
    c.transform(camera.to_view());
    const double view_unit = 1 / camera.scale();  // in units of the house
    house_figures_.draw_sleep_marks(c);
    draw_whereabouts(c, world_, view_unit);
    signs.draw(c, world_.fip.is_walking() ? nullptr : hidden_sign);
    if (const auto& marker = world_.marker)
        tap_mark(c, middle_of(marker->at), marker->unreachable, marker->t, HouseWorld::Marker::SECONDS);
    draw_effects(c, world_.effects);
    draw_speech(c, world_, view_unit, camera.visible_world());
}

}  // namespace tuft::house
