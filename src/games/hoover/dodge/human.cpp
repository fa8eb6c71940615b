#include "games/hoover/dodge/human.h"

#include <algorithm>

#include "art/light.h"
#include "art/shading.h"
#include "base/hash.h"
#include "games/hoover/dodge/route.h"

namespace tuft::hoover {

static constexpr double FAINT = 0.3;  // where one sees through them
static constexpr Vec2 SOCKET = {202, 392};
static constexpr Colour LILAC = PALETTE.lilac_deep;

void paint_hoover_head(Ctx& c, Vec2 at, double dir, double size, bool on, double t) {
    const auto kept = c.scoped_save();
    c.translate(at.x + (on ? 0.5 * std::sin(60 * t) : 0), at.y);
    c.scale(dir < 0 ? -size : size, size);
    if (on) light_spot(c, {34, -3}, 22, 12, "#FFE9A8", 0.75);
    draw_cached(c, hash_of("hoover head", on), [&] {
        soft_shadow(c, 0, 3, 32, 8, 0.2);
        fill_box(c, mix(LILAC, INK, 0.55), {-25, -4, 50, 7}, 3);
        cel(c, [](Ctx& c) {
            c.moveTo(-27, 0);
            c.quadraticCurveTo(-28, -13, -14, -14);
            c.lineTo(12, -15);
            c.quadraticCurveTo(29, -14, 28, 0);
            c.closePath();
        }, LILAC, -15, 0);
        fill_box(c, "rgba(255,255,255,.4)", {-16, -11.5, 26, 3}, 1.5);
        cel_oval(c, {22, -6}, 4.2, 3.8, on ? PALETTE.butter : mix(PALETTE.butter, "#FFFFFF", 0.4), 1.2);
    });
}

void paint_hose(Ctx& c, std::initializer_list<Vec2> points) {
    constexpr Colour HOSE = "#9A7DB8";
    line(c, outline_colour(HOSE), 7, points);
    line(c, HOSE, 4.6, points);
}

void paint_nozzle_tip(Ctx& c, Vec2 at, double side, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(0.4 * side);
    c.scale(size);
    draw_cached(c, hash_of("hoover nozzle"), [&] {
        cel_box(c, {-5, -16, 10, 16}, 4, mix(LILAC, "#FFFFFF", 0.2), 1.5);
        cel_polygon(c, {{-6, -4}, {6, -4}, {12, 6}, {-12, 6}}, LILAC, 1.6);
    });
}

Vec2 HooveringHuman::feet() const { return now_.head - Vec2{now_.dir * HUMAN_BEHIND * size_, 2}; }

bool HooveringHuman::hides(Vec2 at, double depth) const {
    if (depth > feet().y) return false;
    const Vec2 off = at - feet();
    return std::abs(off.x) < 40 * size_ && off.y < 0 && off.y > -134 * size_;
}

void HooveringHuman::update(const Hoovering& now, double dt) {
    now_ = now;
    size_ = 1.1 * scale_at(now.head.y);
    const bool moves = now.on && now.moved.length() > 0.4, aside = std::abs(now.moved.x) >= std::abs(now.moved.y);
    walked_ = moves ? walked_ + dt : 0;
    HumanFigureOptions show{.look = now.look, .x = feet().x, .y = feet().y, .scale = size_, .shows_hearts = false};
    show.facing = now.dir < 0 ? -1 : 1;
    show.pose = !moves            ? HumanPose::stand_carry
                 : aside           ? HumanPose::walk_side_carry
                 : now.moved.y < 0 ? HumanPose::walk_back_carry
                                   : HumanPose::walk_carry;
    show.mood = now.pleased ? HumanMood::bliss : HumanMood::relaxed;
    const double look = now.poke ? (now.poke->seat.x < feet().x ? -0.8 : 0.8) : std::clamp(0.9 * now.dir, -1.0, 1.0);
    show.gaze = look * show.facing;  // a mirrored figure looks the other way
    if (moves) show.pose_time = walked_;
    figure_.update(show, dt);
    hand_ = figure_.hand();
    const Vec2 foot = now.head - Vec2{0, 10 * size_};
    can_ = foot + (hand_ - foot) * 0.42;
    const bool in_front = (now.pet && hides(now.pet->face, now.pet->depth)) || (now.poke && hides(now.poke->seat, now.poke->depth));
    there_ += ((in_front ? FAINT : 1) - there_) * (1 - std::exp(-14 * dt));
    if (there_ > 0.99) there_ = 1;
}

void HooveringHuman::paint_cord(Ctx& c) const {
    const Vec2 feet = this->feet();
    line(c, PALETTE.plum, 1.8, {SOCKET, {206, 440}, feet + Vec2{-50 * now_.dir, 20}, can_ + Vec2{0, 6 * size_}});
}

void HooveringHuman::paint_nozzle(Ctx& c, double t) const {
    const Vec2 seat = now_.poke->seat + Vec2{14 * std::sin(9 * t), -8}, tip = can_ + (seat - can_) * now_.poke->reach;
    const double side = can_.x < seat.x ? -1 : 1;
    paint_hose(c, {can_, tip + Vec2{24 * side, -58}, tip + Vec2{5 * side, -13}});
    paint_nozzle_tip(c, tip, side);
}

// With the stick in their hand.
void HooveringHuman::paint_figure(Ctx& c) {
    figure_.draw(c);
    const Vec2 foot = now_.head - Vec2{0, 10 * size_};
    const Vec2 grip = hand_ + (hand_ - foot) * (9 * size_ / std::max(1.0, distance(hand_, foot)));
    line(c, outline_colour(PALETTE.cream), 5.6 * size_, {foot, grip});
    line(c, PALETTE.cream, 3 * size_, {foot, grip});
    {
        const auto kept = c.scoped_save();
        c.translate(can_.x, can_.y);
        c.rotate(std::atan2(hand_.y - foot.y, hand_.x - foot.x) + PI / 2);
        c.scale(size_);
        draw_cached(c, hash_of("hoover can"), [&] {
            cel_box(c, {-8.5, -12, 17, 25}, 7.5, PALETTE.rose);
            fill_box(c, "rgba(255,255,255,.5)", {-4.8, -7, 3.2, 13}, 1.6);
            cel_disc(c, {2, 6.5}, 2.6, PALETTE.butter_deep, 1.1);
        });
    }
    const double r = 6 * size_;
    cel_oval(c, hand_, r, 0.92 * r, SKINS[now_.look.skin], 1.5);
}

void HooveringHuman::add_to(DepthSorter& things, Ctx& c, double t) {
    if (now_.poke && now_.poke->reach > 0) things.add(now_.poke->depth, [this, &c, t] { paint_nozzle(c, t); });
    things.add(feet().y, [this, &c, t] {
        c.draw_group(there_, [&] {
            paint_cord(c);
            paint_figure(c);
        });
        paint_hoover_head(c, now_.head, now_.dir, size_, now_.on, t);
    });
}

}  // namespace tuft::hoover
