/*
 * Animates and draws the human and their hoover, working backwards from the place of the hoover's
 * head: the feet, the size, the pose, the hand and the dust can all follow from it. update() has
 * to run first in each frame, because it stores the activity and computes the scale, hand, can and
 * opacity that the drawing reads. add_to() then hands callbacks to a DepthSorter, which paints
 * them later among the furniture. The functions for the head, hose and nozzle keep no state, so
 * the lesson films use them too.
 */
#include "games/hoover/dodge/human.h"

#include <algorithm>

#include "art/light.h"
#include "art/shading.h"
#include "base/hash.h"
#include "games/hoover/dodge/route.h"

namespace tuft::hoover {

static constexpr double COVERING_OPACITY = 0.3;  // opacity of a human who covers something important
static constexpr Vec2 WALL_SOCKET = {202, 392};
static constexpr Colour LILAC = PALETTE.lilac_deep;

// ---- the hoover ----

void draw_hoover_head(Ctx& c, Vec2 at, double facing, double scale, bool is_on, double t) {
    const auto kept = c.scoped_save();
    // The shaking moves the whole head by up to half a unit and stays outside the cached drawing,
    // which therefore needn't change with `t`.
    const double vibration = is_on ? 0.5 * std::sin(60 * t) : 0;
    c.translate(at.x + vibration, at.y);
    c.scale(facing < 0 ? -scale : scale, scale);
    if (is_on) light_spot(c, {34, -3}, 22, 12, "#FFE9A8", 0.75);
    // The lamp's colour depends on `is_on`, so the key contains it; otherwise both states would
    // share one picture.
    draw_cached(c, hash_of("hoover head", is_on), [&] {
        soft_shadow(c, 0, 3, 32, 8, 0.2);
        fill_box(c, mix(LILAC, INK, 0.55), {-25, -4, 50, 7}, 3);
        // the body
        cel(c, [](Ctx& c) {
            c.moveTo(-27, 0);
            c.quadraticCurveTo(-28, -13, -14, -14);
            c.lineTo(12, -15);
            c.quadraticCurveTo(29, -14, 28, 0);
            c.closePath();
        }, LILAC, -15, 0);
        fill_box(c, "rgba(255,255,255,.4)", {-16, -11.5, 26, 3}, 1.5);
        // the lamp
        cel_oval(c, {22, -6}, 4.2, 3.8, is_on ? PALETTE.butter : mix(PALETTE.butter, "#FFFFFF", 0.4), 1.2);
    });
}

void draw_hose(Ctx& c, std::initializer_list<Vec2> points) {
    constexpr Colour HOSE = "#9A7DB8";
    // The wider line beneath leaves an outline of 1.2 units on each side: (7 - 4.6) / 2.
    line(c, outline_colour(HOSE), 7, points);
    line(c, HOSE, 4.6, points);
}

void draw_nozzle_tip(Ctx& c, Vec2 at, double side, double scale) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    // The origin is the tip's mouth, so the top leans towards the side from which the hose comes.
    c.rotate(0.4 * side);
    c.scale(scale);
    draw_cached(c, hash_of("hoover nozzle"), [&] {
        cel_box(c, {-5, -16, 10, 16}, 4, mix(LILAC, "#FFFFFF", 0.2), 1.5);
        cel_polygon(c, {{-6, -4}, {6, -4}, {12, 6}, {-12, 6}}, LILAC, 1.6);
    });
}

// ---- the human's movements ----

Vec2 HooveringHuman::feet() const { return now_.head - Vec2{now_.facing * HUMAN_DISTANCE * scale_, 2}; }

// Returns whether the human stands in front of a point and covers it.
bool HooveringHuman::covers(Vec2 at, double depth) const {
    // Things with a greater depth are drawn after the human, so they can't be covered.
    if (depth > feet().y) return false;
    const Vec2 offset = at - feet();
    return std::abs(offset.x) < 40 * scale_ && offset.y < 0 && offset.y > -134 * scale_;
}

bool HooveringHuman::covers_watched_thing() const {
    if (now_.watched && covers(now_.watched->at, now_.watched->depth)) return true;
    return now_.poke && covers(now_.poke->seat, now_.poke->depth);
}

static HumanPose walking_pose(Vec2 moved) {
    // On a tie, the side view wins.
    const bool walks_across = std::abs(moved.x) >= std::abs(moved.y);
    if (walks_across) return HumanPose::walk_side_carry;
    return moved.y < 0 ? HumanPose::walk_back_carry : HumanPose::walk_carry;
}

HumanFigureOptions HooveringHuman::figure_options(bool walks) const {
    HumanFigureOptions options{
        .look = now_.look, .x = feet().x, .y = feet().y, .scale = scale_, .shows_hearts = false};
    options.facing = now_.facing < 0 ? -1 : 1;
    options.pose = walks ? walking_pose(now_.moved) : HumanPose::stand_carry;
    options.mood = now_.is_pleased ? HumanMood::bliss : HumanMood::relaxed;
    double gaze = std::clamp(0.9 * now_.facing, -1.0, 1.0);
    if (now_.poke) gaze = now_.poke->seat.x < feet().x ? -0.8 : 0.8;
    // For a seat on the left of a human who faces left, -0.8 * -1 gives 0.8, which mirroring turns
    // back to the left.
    options.gaze = gaze * options.facing;  // a figure that faces left is mirrored, and its gaze with it
    if (walks) options.pose_time = walk_t_;
    return options;
}

void HooveringHuman::update(const Hoovering& now, double dt) {
    now_ = now;
    // Has to be set before figure_options() and covers_watched_thing(), which reach it through
    // feet().
    scale_ = 1.1 * scale_at(now.head.y);
    // The threshold of 0.4 units in 0.05 seconds is a speed of 8 units per second.
    const bool walks = now.is_on && now.moved.length() > 0.4;
    walk_t_ = walks ? walk_t_ + dt : 0;
    figure_.update(figure_options(walks), dt);

    hand_ = figure_.hand();
    const Vec2 stick_foot = now.head - Vec2{0, 10 * scale_};
    dust_can_ = stick_foot + (hand_ - stick_foot) * 0.42;

    const double target_opacity = covers_watched_thing() ? COVERING_OPACITY : 1;
    // Closes a share of the gap that depends on `dt`, not on the frame rate: about 75% in 0.1
    // seconds. As this never quite reaches 1, the next line snaps to it.
    opacity_ += (target_opacity - opacity_) * (1 - std::exp(-14 * dt));
    if (opacity_ > 0.99) opacity_ = 1;
}

// ---- drawing the human ----

void HooveringHuman::draw_cord(Ctx& c) const {
    const Vec2 behind_feet = feet() + Vec2{-50 * now_.facing, 20};
    line(c, PALETTE.plum, 1.8, {WALL_SOCKET, {206, 440}, behind_feet, dust_can_ + Vec2{0, 6 * scale_}});
}

// Draws the hose from the dust can to the seat, with the nozzle at its end.
void HooveringHuman::draw_nozzle(Ctx& c, double t) const {
    // Needs `now_.poke` to be set, which add_to() checks before it queues this.
    const Vec2 seat = now_.poke->seat + Vec2{14 * std::sin(9 * t), -8};
    const Vec2 tip = dust_can_ + (seat - dust_can_) * now_.poke->reach;
    const double side = dust_can_.x < seat.x ? -1 : 1;
    draw_hose(c, {dust_can_, tip + Vec2{24 * side, -58}, tip + Vec2{5 * side, -13}});
    draw_nozzle_tip(c, tip, side);
}

void HooveringHuman::draw_dust_can(Ctx& c, Vec2 stick_foot) const {
    const auto kept = c.scoped_save();
    c.translate(dust_can_.x, dust_can_.y);
    // For an upright stick, atan2 gives -PI / 2, so adding PI / 2 leaves the can unturned.
    c.rotate(std::atan2(hand_.y - stick_foot.y, hand_.x - stick_foot.x) + PI / 2);
    c.scale(scale_);
    draw_cached(c, hash_of("hoover can"), [&] {
        cel_box(c, {-8.5, -12, 17, 25}, 7.5, PALETTE.rose);
        fill_box(c, "rgba(255,255,255,.5)", {-4.8, -7, 3.2, 13}, 1.6);
        cel_disc(c, {2, 6.5}, 2.6, PALETTE.butter_deep, 1.1);
    });
}

// Draws the human, and the stick with the dust can in their hand.
void HooveringHuman::draw_human(Ctx& c) {
    figure_.draw(c);
    const Vec2 stick_foot = now_.head - Vec2{0, 10 * scale_};
    // Lets the stick stick out 9 scaled units beyond the hand. The minimum of 1 prevents a
    // division by zero if hand and foot coincide.
    const double above_hand = 9 * scale_ / std::max(1.0, distance(hand_, stick_foot));
    const Vec2 stick_end = hand_ + (hand_ - stick_foot) * above_hand;
    line(c, outline_colour(PALETTE.cream), 5.6 * scale_, {stick_foot, stick_end});
    line(c, PALETTE.cream, 3 * scale_, {stick_foot, stick_end});
    draw_dust_can(c, stick_foot);
    // the fingers, which close around the stick
    const double r = 6 * scale_;
    cel_oval(c, hand_, r, 0.92 * r, SKINS[now_.look.skin], 1.5);
}

void HooveringHuman::add_to(DepthSorter& things, Ctx& c, double t) {
    const bool shows_nozzle = now_.poke && now_.poke->reach > 0;
    // The callbacks read the members when the sorter paints, so this object and `c` have to live
    // until then.
    if (shows_nozzle) things.add(now_.poke->depth, [this, &c, t] { draw_nozzle(c, t); });
    things.add(feet().y, [this, &c, t] {
        c.draw_group(opacity_, [&] {
            draw_cord(c);
            draw_human(c);
        });
        // Outside the group, so the head stays opaque while the human is translucent.
        draw_hoover_head(c, now_.head, now_.facing, scale_, now_.is_on, t);
    });
}

}  // namespace tuft::hoover
