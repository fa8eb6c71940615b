#include "house/page/scene.h"

#include "art/effects.h"
#include "art/props.h"
#include "house/art/furniture.h"
#include "house/art/rooms.h"
#include "house/art/speech_signs.h"

namespace tuft::house {

namespace {
constexpr double C = CELL_SIZE;
constexpr double ACROSS = 11;                       // cells that fill a phone's width at first
constexpr double MOST = 1.9, WHEEL = 0.113;         // zoom; a notch zooms by e to this
constexpr double LET_GO = 2.5;                      // seconds until the view follows the Fip again
constexpr double GLIDES = 0.05;                     // units a frame: a view that moves less stands still
}  // namespace

HouseScene::HouseScene(HouseWorld& world)
    : signs(world, camera), world_(world), gestures_(camera, [this](Vec2 at) { tap(at); }), frame_(world, camera) {
    id = "stage";
    touch_filter = TouchFilter::stop;
}

void HouseScene::fit_camera() {
    const Rect all = box_of(world_.map.plan, world_.level);
    const Rect world{all.x - 36, all.y - 50, all.w + 72, all.h + 140};  // its front stands free of the buttons
    const double scale = std::min(size().x, 1.2 * size().y) / (ACROSS * C), whole = std::min(size().x / world.w, size().y / world.h);
    camera.set_limits({.view_size = size(), .world = world, .scale = scale, .min_zoom = std::min(1.0, whole / scale), .max_zoom = MOST, .covered_below = covered_height});
}

void HouseScene::show_fip() {
    fit_camera();
    camera.centre_on(fip_at(), {0.5, 0.45});
}

void HouseScene::update(double dt) {
    unseen_ += dt;
    const Vec2 corner = camera.top_left();
    camera.step(dt);
    if (!gestures_.is_touched() && camera.seconds_untouched() > LET_GO) camera.follow(fip_at(), {0.25, 0.28, 0.75, covered_height > 0 ? 0.4 : 0.62}, dt);
    allows_half_frame_rate_ = (world_.fip.is_resting() || world_.fip.is_asleep()) && !world_.human.is_moving() && distance(corner, camera.top_left()) < GLIDES;
    redraw();
}

// ---- touches

void HouseScene::tap(Vec2 at) {
    world_.delay_idle();
    const Vec2 world = camera.to_world(at);
    if (world_.pat_napping_fip(world)) return on_floor_tapped("purr");
    if (const Hotspot* spot = signs.sign_at(at)) return on_sign_tapped(*spot);
    on_floor_tapped(world_.tap(world));
}

bool HouseScene::wheel(Vec2 at, double notches) {
    camera.zoom_by(std::exp(WHEEL * notches), at);
    return true;
}

// ---- the picture

// Whoever is on this floor, each in its place among the furniture.
void HouseScene::draw_people(Ctx& c) {
    house_figures_.update(world_, std::exchange(unseen_, 0));
    std::vector<Figure> figures;
    if (const LyingPresent* present = world_.available_present(); present && world_.level == 0)
        figures.push_back({{present->cell.x + 0.5, present->cell.y + 0.6}, [=, this](Ctx& c) { draw_present_on_floor(c, *present, world_.t); }});
    const Piece* nest = world_.fip.nap ? world_.fip.nap->place->piece : world_.fip.leaving_piece;
    const bool in = world_.fip.nap && nest && fip_lies_inside(nest->kind);
    const auto draw_fip = [this](Ctx& c) { house_figures_.draw_fip(c); };
    figures.push_back({(fip_at() - Vec2{0, 4}) * (1 / C), draw_fip, in ? nest : nullptr, in ? nullptr : nest});
    const HouseHuman& human = world_.human;
    const auto draw_human = [this](Ctx& c) { house_figures_.draw_human(c); };
    if (human.opacity() > 0 && human.level == world_.level)
        figures.push_back({(human.shown_feet() - Vec2{0, 3}) * (1 / C), draw_human, human.occupied_piece(), human.climbed_piece()});
    std::ranges::stable_sort(figures, {}, [](const Figure& figure) { return figure.feet.y; });
    frame_.draw(c, size(), figures);
}

void HouseScene::paint(Ctx& c) {
    draw_people(c);
    const auto kept = c.scoped_save();
    c.transform(camera.to_view());
    const double k = 1 / camera.scale();
    house_figures_.draw_sleep_marks(c);
    draw_whereabouts(c, world_, k);
    signs.draw(c, world_.fip.is_walking() ? nullptr : hidden_sign);
    if (const auto& marker = world_.marker)
        tap_mark(c, middle_of(marker->at), marker->unreachable, marker->t, HouseWorld::Marker::SECONDS);
    draw_effects(c, world_.effects);
    draw_speech(c, world_, k, camera.visible_world());
}

}  // namespace tuft::house
