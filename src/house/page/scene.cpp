#include "house/page/scene.h"

#include "art/effects.h"
#include "art/props.h"
#include "house/art/furniture.h"
#include "house/art/marks.h"
#include "house/art/rooms.h"

namespace tuft::house {

namespace {
constexpr double C = HOUSE_CELL;
constexpr double ACROSS = 11;                       // cells that fill a phone's width at first
constexpr double MOST = 1.9, WHEEL = 0.113;         // zoom; a notch zooms by e to this
constexpr double LET_GO = 2.5;                      // seconds until the view follows the Fip again
constexpr double GLIDES = 0.05;                     // units a frame: a view that moves less stands still
}  // namespace

HouseScene::HouseScene(HouseWorld& life)
    : signs(life, camera), life_(life), fingers_(camera, [this](Vec2 at) { tap(at); }), frame_(life, camera) {
    id = "stage";
    pointer = Pointer::take;
}

void HouseScene::fit() {
    const Rect all = box_of(life_.map.plan, life_.level);
    const Rect world{all.x - 36, all.y - 50, all.w + 72, all.h + 140};  // its front stands free of the buttons
    const double scale = std::min(size().x, 1.2 * size().y) / (ACROSS * C), whole = std::min(size().x / world.w, size().y / world.h);
    camera.fit({.view = size(), .world = world, .scale = scale, .least = std::min(1.0, whole / scale), .most = MOST, .covered = covered});
}

void HouseScene::show_fip() {
    fit();
    camera.centre_on(fip_at(), {0.5, 0.45});
}

void HouseScene::update(double dt) {
    unseen_ += dt;
    const Vec2 corner = camera.corner();
    camera.step(dt);
    if (!fingers_.any() && camera.left_alone() > LET_GO) camera.follow(fip_at(), {0.25, 0.28, 0.75, covered > 0 ? 0.4 : 0.62}, dt);
    calm_ = (life_.fip.rests() || life_.fip.asleep()) && !life_.human.moving() && distance(corner, camera.corner()) < GLIDES;
    redraw();
}

// ---- touches

void HouseScene::tap(Vec2 at) {
    life_.touched();
    const Vec2 world = camera.to_world(at);
    if (life_.purrs_asleep(world)) return on_tap("purr");
    if (const Hotspot* spot = signs.under(at)) return on_badge(*spot);
    on_tap(life_.tap(world));
}

bool HouseScene::wheel(Vec2 at, double notches) {
    camera.zoom_by(std::exp(WHEEL * notches), at);
    return true;
}

// ---- the picture

// Whoever is on this floor, each in its place among the furniture.
void HouseScene::draw_people(Ctx& c) {
    people_.update(life_, std::exchange(unseen_, 0));
    std::vector<Figure> figures;
    if (const LyingPresent* present = life_.present(); present && life_.level == 0)
        figures.push_back({{present->cell.x + 0.5, present->cell.y + 0.6}, [=, this](Ctx& c) { draw_lying_present(c, *present, life_.t); }});
    const Piece* nest = life_.fip.nap ? life_.fip.nap->place->piece : life_.fip.left;
    const bool in = life_.fip.nap && nest && holds_fip(nest->kind);
    figures.push_back({(fip_at() - Vec2{0, 4}) * (1 / C), [this](Ctx& c) { people_.draw_fip(c); }, in ? nest : nullptr, in ? nullptr : nest});
    const HouseHuman& human = life_.human;
    if (human.shown() > 0 && human.level == life_.level)
        figures.push_back({(human.feet() - Vec2{0, 3}) * (1 / C), [this](Ctx& c) { people_.draw_human(c); }, human.in_piece(), human.on_piece()});
    std::ranges::stable_sort(figures, {}, [](const Figure& figure) { return figure.feet.y; });
    frame_.draw(c, size(), figures);
}

void HouseScene::paint(Ctx& c) {
    draw_people(c);
    const auto kept = c.scope();
    c.transform(camera.to_view());
    const double k = 1 / camera.scale();
    people_.draw_dreams(c);
    draw_whereabouts(c, life_, k);
    signs.draw(c, life_.fip.walking() ? nullptr : without);
    if (const auto& mark = life_.mark) tap_mark(c, middle_of(mark->at), mark->bad, mark->t, HouseWorld::Mark::SECONDS);
    draw_effects(c, life_.effects);
    draw_words(c, life_, k, camera.seen());
}

}  // namespace tuft::house
