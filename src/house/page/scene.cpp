#include "house/page/scene.h"

#include "art/effects.h"
#include "art/props.h"
#include "house/art/badge.h"
#include "house/art/furniture.h"
#include "house/page/card.h"
#include "platform/clock.h"

namespace tuft::house {

namespace {
constexpr double C = HOUSE_CELL;
constexpr double ACROSS = 11;                       // cells that fill a phone's width at first
constexpr double MOST = 1.9, WHEEL = 0.113;         // zoom; a notch zooms by e to this
constexpr double LET_GO = 2.5;                      // seconds until the view follows the Fip again
constexpr double BADGE_REACH = 26;                  // units around a sign that count as it
constexpr Vec2 BADGE = {24, 27};                     // half the room that a sign takes, its name included, in units
constexpr double PLATES_FROM = 0.8;                 // zoom from which names are shown
}  // namespace

HouseScene::HouseScene(HouseWorld& life, const Save& save)
    : life_(life), save_(save), fingers_(camera, [this](Vec2 at) { tap(at); }), frame_(life.map, camera) {
    id = "stage";
    pointer = Pointer::take;
    for (const Hotspot& spot : life_.map.plan.hotspots) signs_.push_back({game_at(spot).name});
}

void HouseScene::fit() {
    Rect all;
    for (const Room& room : life_.map.plan.rooms)
        if (room.level == life_.level) all = united(all, {room.x * C, room.y * C, room.w * C, room.h * C});
    const Rect world{all.x - 36, all.y - 50, all.w + 72, all.h + 100};
    const double scale = std::min(size().x, 1.2 * size().y) / (ACROSS * C);
    camera.fit({.view = size(), .world = world, .scale = scale, .least = std::min(1.0, size().x / world.w / scale), .most = MOST, .covered = covered});
}

void HouseScene::show_fip() {
    fit();
    camera.centre_on(fip_at(), {0.5, 0.45});
}

Vec2 HouseScene::badge_home(const Hotspot& spot) const {
    const double k = 1 / camera.scale();
    const Piece* piece = life_.map.piece_of(spot);
    if (!piece || piece->layer == Piece::Layer::wall) return {(spot.at.x + 0.5) * C, (spot.at.y + 0.62) * C - 15 * k};
    if (piece->kind == "armchair") return {(spot.at.x + 1.15) * C, (spot.at.y + 0.2) * C - 15 * k};
    const double lift = piece->layer == Piece::Layer::object ? height_of(piece->kind) : 0;
    return {(spot.at.x + 0.5) * C, (spot.at.y + 0.25) * C - lift - 19 * k};
}

Vec2 HouseScene::badge_at(const Hotspot& spot) {
    if (placed_ != life_.level || placed_scale_ != camera.scale()) place_badges();
    return badges_[size_t(&spot - life_.map.plan.hotspots.data())];
}

// Signs that would hide one another are pushed apart, each within its own room.
void HouseScene::place_badges() {
    placed_ = life_.level, placed_scale_ = camera.scale();
    const double k = 1 / camera.scale(), wide = 2 * BADGE.x * k, high = 2 * BADGE.y * k;
    const std::vector<Hotspot>& spots = life_.map.plan.hotspots;
    badges_.clear();
    for (const Hotspot& spot : spots) badges_.push_back(badge_home(spot));
    const auto keep_in = [&](size_t i) {
        const Room& room = *life_.map.plan.room(spots[i].room);
        const double left = room.x * C + BADGE.x * k, right = (room.x + room.w) * C - BADGE.x * k;
        badges_[i].x = std::max(left, std::min(right, badges_[i].x));
        badges_[i].y = std::max(room.y * C - 0.3 * C, std::min((room.y + room.h) * C - BADGE.y * k, badges_[i].y));
    };
    for (size_t i = 0; i < spots.size(); i++) keep_in(i);
    bool apart = false;
    for (int pass = 0; pass < 90 && !apart; pass++) {
        apart = true;
        for (size_t i = 0; i < spots.size(); i++)
            for (size_t j = i + 1; j < spots.size(); j++) {
                if (spots[i].level != life_.level || spots[j].level != life_.level) continue;
                Vec2 &a = badges_[i], &b = badges_[j];
                const double x = wide - std::abs(a.x - b.x), y = high - std::abs(a.y - b.y);
                if (x <= 0 || y <= 0) continue;
                apart = false;
                // Sideways where that is the shorter way, at first; then always up and down.
                if (pass < 30 && x < y) (b.x >= a.x ? a : b).x -= x / 2, (b.x >= a.x ? b : a).x += x / 2;
                else (b.y >= a.y ? a : b).y -= y / 2, (b.y >= a.y ? b : a).y += y / 2;
            }
        for (size_t i = 0; i < spots.size(); i++) keep_in(i);
    }
}

void HouseScene::update(double dt) {
    unseen_ += dt;
    camera.step(dt);
    if (!fingers_.any() && camera.left_alone() > LET_GO) camera.follow(fip_at(), {0.25, 0.28, 0.75, covered > 0 ? 0.4 : 0.62}, dt);
    redraw();
}

// ---- touches

void HouseScene::tap(Vec2 at) {
    life_.touched();
    const Vec2 world = camera.to_world(at);
    if (life_.purrs_asleep(world)) return on_tap("purr");
    const Hotspot* nearest = nullptr;
    double best = BADGE_REACH;
    for (const Hotspot& spot : life_.map.plan.hotspots) {
        const double away = distance(camera.to_view(badge_at(spot)), at);
        if (spot.level == life_.level && away < best) best = away, nearest = &spot;
    }
    if (nearest) return on_badge(*nearest);
    on_tap(life_.tap(world));
}

bool HouseScene::wheel(Vec2 at, double notches) {
    camera.zoom_by(std::exp(WHEEL * notches), at);
    return true;
}

bool HouseScene::pinch(Vec2 at, double factor) {
    camera.zoom_by(factor, at);
    return true;
}

// ---- the picture

// Whoever is on this floor, each in its place among the furniture.
void HouseScene::draw_people(Ctx& c) {
    people_.update(life_, std::exchange(unseen_, 0));
    std::vector<Figure> figures;
    if (const LyingPresent* present = life_.present(); present && life_.level == 0)
        figures.push_back({present->cell.y + 0.6, [=, this](Ctx& c) { draw_lying_present(c, *present, life_.t); }});
    const auto& nap = life_.fip.nap;
    figures.push_back({(fip_at().y - 4) / C, [this](Ctx& c) { people_.draw_fip(c); }, nullptr, nap ? nap->place->piece : nullptr});
    const HouseHuman& human = life_.human;
    if (human.in_house() && human.level == life_.level)
        figures.push_back({(human.feet().y - 3) / C, [this](Ctx& c) { people_.draw_human(c); }, human.in_piece()});
    std::ranges::stable_sort(figures, {}, &Figure::feet);
    frame_.draw(c, size(), life_.level, figures);
}

// Gates look at the whole day of the human and the weather. They change with the minute of the game's clock, and when the human is called.
void HouseScene::ask_gates() {
    const double now = wall_ms();
    const uint64_t moment = hash_of(abs_min(now, save_), meow_active(save_, now, {}) ? save_.clock.meow->until : 0.0);
    if (std::exchange(moment_, moment) == moment) return;
    for (size_t i = 0; const Hotspot& spot : life_.map.plan.hotspots) signs_[i++].open = gate_of(spot, save_).open();
}

void HouseScene::draw_marks(Ctx& c) {
    const double k = 1 / camera.scale();
    if (const auto& mark = life_.mark) {
        const double fade = std::clamp(1.5 * (1.1 - mark->t), 0.0, 1.0), wobble = mark->bad ? 4 * std::sin(22 * mark->t) : 0;
        paw_print(c, {(mark->at.x + 0.5) * C + wobble, (mark->at.y + 0.5) * C}, 9 + 5 * mark->t, (mark->bad ? STYLE_D.roseDeep : STYLE_D.plum).with_alpha(float(fade)));
    }
    ask_gates();
    for (size_t i = 0; const Hotspot& spot : life_.map.plan.hotspots) {
        const Sign& sign = signs_[i++];
        if (spot.level != life_.level || (&spot == without && !life_.fip.walking())) continue;
        const Vec2 bob{0, 2.5 * k * std::sin(2.4 * life_.t + spot.at.x)};
        const Badge badge{sign.open, camera.zoom() >= PLATES_FROM ? std::string_view(sign.name) : std::string_view()};
        const Vec2 at = badge_at(spot) + bob;
        const auto kept = c.scope();
        c.translate(at.x, at.y);
        c.cached(hash_of("house badge", spot.id, badge.open, badge.name.empty(), k), [&] { paint_badge(c, {0, 0}, k, badge); });
    }
}

void HouseScene::paint(Ctx& c) {
    draw_people(c);
    const auto kept = c.scope();
    c.transform(camera.to_view());
    draw_effects(c, life_.effects);
    draw_marks(c);
}

}  // namespace tuft::house
