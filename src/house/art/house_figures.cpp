#include "house/art/house_figures.h"

#include "art/light.h"
#include "art/shading.h"
#include "art/shapes.h"
#include "house/simulation/shapes.h"
#include "rules/motion.h"

namespace tuft::house {

using Pose = HumanSpot::Pose;

namespace {

constexpr double STANDING = 0.4, SEATED = 0.42, IN_BATH = 0.34, NAPPING = 0.62;  // how large they are
constexpr double TURN_SECONDS = 0.18, LIE_SECONDS = 0.12;
constexpr Colour HOOVER = "#E58A8C", TUBE = "#D5CFD9", FOAM = "#FFF6EC";

// Letters that rise from who sleeps there.
void zzz(Ctx& c, Vec2 at, const HouseWorld& world) {
    const auto kept = c.scoped_save();
    const double t = world.t;
    c.font = "700 13px Fredoka";
    c.textAlign = Align::center;
    c.fillStyle = world.sky.light < 0.5 ? Colour("#F3E6FF") : PALETTE.plum;
    for (const double o : {0.0, 0.5}) {
        const double p = std::fmod(0.7 * t + o, 1);
        c.globalAlpha = float(std::min(1.0, 6 * p) * (1 - p));
        c.fillText("z", at.x + 10 * p, at.y - 16 * p);
    }
}

void hearts(Ctx& c, Vec2 at, double t) {
    const auto kept = c.scoped_save();
    c.fillStyle = "#F0727A";
    for (int i = 0; i < 3; i++) {
        const double p = std::fmod(0.45 * t + i / 3.0, 1);
        c.globalAlpha = float(std::min(1.0, 6 * p) * (1 - p * p));
        heart(c, at.x + 9 * (i - 1) + 1.5 * std::sin(3 * t + 2 * i), at.y - 20 * p, 4.6);
    }
}

void tube(Ctx& c, Vec2 from, Vec2 to, double width) {
    line(c, outline_colour(TUBE), width + 1.4, {from, to});
    line(c, TUBE, width, {from, to});
}

void hoover_body(Ctx& c, Vec2 at, int dir) {
    soft_shadow(c, at.x - 11 * dir, at.y + 1, 8, 3, 0.18);
    cel_oval(c, at + Vec2{-11.0 * dir, -6}, 7, 7.5, HOOVER, 1.3);
    cel_oval(c, at + Vec2{-11.0 * dir, -11}, 3.2, 1.8, FOAM, 0.9);
}

bool carries_hoover(HumanPose doing) { return doing >= HumanPose::stand_carry && doing <= HumanPose::walk_side_carry; }

// Goes to and fro with the hand.
void hoover_wand(Ctx& c, Vec2 at, int dir, double t) {
    const double w = std::cos(HOOVER_RATE * t), x = at.x + dir * (19 + 3 * w);
    tube(c, at + Vec2{dir * (30 + 6 * w), -54 + 2 * w} * STANDING, {x, at.y - 3}, 1.6);
    soft_shadow(c, x, at.y + 1, 9, 2.5, 0.2);
    cel_oval(c, {x, at.y - 2}, 8, 4, HOOVER, 1.3);
}

void carried_hoover(Ctx& c, Vec2 at, int dir, bool aside, double step) {
    const Vec2 hand = at + Vec2{(aside ? 5.2 : 10.8) * dir, -18.4 - 3 * STANDING * step};
    tube(c, hand, hand + Vec2{1.5 * dir, 9}, 1.4);
    cel_oval(c, hand + Vec2{2.0 * dir, 11}, 5.5, 6.5, HOOVER, 1.3);
}

void foam(Ctx& c, Vec2 at, double t) {
    for (int i = 0; const Vec2 by : {Vec2{-13, 3}, {13, 2}, {-8, 7}, {8, 7}, {-1, 9}})
        cel_disc(c, at + by + Vec2{0, 0.6 * std::sin(1.7 * t + i++)}, 4.4, FOAM, 1);
}

void cup_of_tea(Ctx& c, Vec2 at, double t) {
    cel_box(c, {at.x - 4, at.y - 4, 8, 8}, 2.5, FOAM, 1.2);
    const float steam = float(0.35 + 0.2 * std::sin(2 * t));
    line(c, Colour("#FFFFFF").with_alpha(steam), 1.5, {at + Vec2{0, -6}, at + Vec2{3 * std::sin(1.4 * t), -10}, at + Vec2{0, -14}});
}

}  // namespace

LyingPose lying_pose(const Piece& piece) {
    const bool bed = piece.kind != "sofa", upright = bed ? piece.h >= piece.w : piece.h > piece.w;
    const Rect top = top_of(piece).expanded(bed ? 0 : -2);
    const double along = upright ? top.h : top.w, across = upright ? top.w : top.h;
    const double scale = std::min({0.5, along * 0.92 / (bed ? 130 : 112), across * 0.95 / 92});
    const double head = bed ? 106 * scale : 74 * scale + 13;  // on the pillow; on a sofa beside its arm
    if (upright) return {{top.centre().x, top.y + head}, scale, 0};
    return {{top.x + head, top.centre().y}, scale, -PI / 2};
}

void HouseFigures::update(const HouseWorld& world, double dt) {
    world_ = &world;
    show_fip(dt);
    show_human(dt);
}

// ---- the Fip

void HouseFigures::show_fip(double dt) {
    const HouseFip& fip = world_->fip;
    FipOptions now{.look = world_->save.fip_look(), .x = fip.shown_feet.at.x, .y = fip.shown_feet.at.y,
                   .scale = HOUSE_FIP_SCALE, .pose = FipPose::sit, .dir = fip.dir, .t = world_->t,
                   .walk_phase = fip.walk_phase, .height = fip.lift(),
                   .happy = fip.happy_left > 0, .ears = fip.puzzled_left > 0 ? FipEars::forward : FipEars::by_pose};
    if (fip.is_asleep()) {
        now.pose = fip.nap->place->piece ? FipPose::curl : FipPose::loaf;
        now.scale = NAPPING;
        now.eyes = FipEyes::closed;
    } else if (fip.nap || now.height > 4) now.pose = FipPose::leap;
    else if (fip.is_walking()) now.pose = FipPose::walk;
    fip_.update(now, dt);
}

void HouseFigures::draw_fip(Ctx& c) {
    const HouseFip& fip = world_->fip;
    const Vec2 at = fip.shown_feet.at;
    fip_.draw(c);
    if (fip.is_asleep()) {
        if (!fip.nap->place->piece) additive_glow(c, at - Vec2{0, 8}, 30, 30, "#FFE296", 0.28);
    } else if (fip.carried_present) draw_present(c, fip.carried_present->item, at + Vec2{13.0 * fip.dir, -15 - fip.lift()}, 0.9, 0.3 * fip.dir);
}

// ---- the human

void HouseFigures::show_human(double dt) {
    const HouseHuman& human = world_->human;
    const Vec2 at = human.shown_feet();
    HumanFigureOptions now{.look = world_->save.human, .x = at.x, .y = at.y, .scale = STANDING, .pose_time = world_->t};
    turn_ = std::min(1.0, turn_ + dt / TURN_SECONDS);
    const Piece* piece = human.spot.piece;
    const bool carries = human.state.activity == Activity::putaway;
    const auto face = [this](View view) {
        if (std::exchange(view_, view) != view) turn_ = 0;
    };
    if (human.is_moving() || human.is_getting_in()) {
        if (!human.path.empty() && !human.stair_trip) {
            const Cell next = human.path.front().cell;
            const Vec2 way{next.x - human.at.x, next.y - human.at.y};
            face(std::abs(way.y) <= 1.3 * std::abs(way.x) ? View::side : way.y > 0 ? View::front : View::back);
        }
        using enum HumanPose;
        constexpr HumanPose WALKS[2][3] = {{walk, walk_back, walk_side}, {walk_carry, walk_back_carry, walk_side_carry}};
        now.pose = WALKS[carries][size_t(view_)];
        now.pose_time = human.walk_phase;
    } else {
        switch (human.spot.pose) {
            case Pose::out: break;
            case Pose::stand: {
                // They look at what they do it with.
                const Cell cell = human.spot.access_cell.cell;
                face(piece && piece->y + piece->h <= cell.y ? View::back : piece && piece->y <= cell.y ? View::side : View::front);
                const Activity does = human.state.activity;
                now.wears_apron = does == Activity::cooking || does == Activity::baking;
                if (view_ == View::back) now.pose = now.wears_apron ? HumanPose::stir : HumanPose::stand_back;
                if (carries) now.pose = HumanPose::stand_carry;
                break;
            }
            case Pose::hoover: now.pose = HumanPose::hoover; break;
            case Pose::desk: face(View::back), now.pose = HumanPose::desk, now.y += 13.4; break;
            case Pose::bath: now.pose = HumanPose::bath, now.scale = IN_BATH, now.y = top_of(*piece).bottom() + 13; break;
            case Pose::armchair:
                face(View::front);
                now.pose = HumanPose::sofa, now.scale = SEATED;
                if (human.is_asleep()) now.mood = HumanMood::bliss, now.shows_hearts = false;  // dozes with a smile; see draw_dreams
                break;
            case Pose::sofa:
                face(View::front);
                now.pose = human.state.activity == Activity::reading ? HumanPose::sofa_read : HumanPose::sofa, now.y += 5.4;
                break;
            case Pose::bed:
            case Pose::sofa_lie:
                lying_ = lying_pose(*piece);
                now.pose = human.spot.pose == Pose::bed ? HumanPose::sleep : HumanPose::sofa_lie;
                now.shows_bedding = human.spot.pose == Pose::sofa_lie;  // the bed has its own
                break;
        }
    }
    const bool lies = now.pose == HumanPose::sleep || now.pose == HumanPose::sofa_lie;
    lies_ = std::clamp(lies_ + (lies ? dt : -dt) / LIE_SECONDS, 0.0, 1.0);
    const double down = smoothstep(lies_);
    now.x = lerp(now.x, lying_.at.x, down), now.y = lerp(now.y, lying_.at.y, down), now.scale = lerp(now.scale, lying_.scale, down);
    turned_ = lying_.turned * down;
    const bool mirrors = now.pose == HumanPose::walk_side || now.pose == HumanPose::hoover || carries_hoover(now.pose);
    now.facing = mirrors ? human.dir : 1;
    human_.update(shown_ = now, dt);
}

void HouseFigures::draw_human(Ctx& c) {
    const HouseHuman& human = world_->human;
    const Vec2 at = human.shown_feet();
    const auto kept = c.scoped_save();
    double there = human.opacity();
    if (human.stair_trip) {  // down and away, and out again on the other floor
        const double away = human.stair_trip->out_of_sight(), down = (human.stair_trip->to_level < 0) == (human.stair_trip->progress < 0.5) ? 22 : -22;
        there *= 1 - 0.95 * away;
        c.translate(at.x, at.y + down * away);
        c.scale(1 - 0.2 * away);
        c.translate(-at.x, -at.y);
    }
    c.draw_group(there, [&] { paint_human(c); });
}

void HouseFigures::paint_human(Ctx& c) {
    const HouseHuman& human = world_->human;
    const Vec2 at = human.shown_feet();
    const double t = world_->t;
    const bool hoovers = shown_.pose == HumanPose::hoover;
    if (hoovers) hoover_body(c, at, human.dir);
    {
        const auto upright = c.scoped_save();
        c.translate(shown_.x, shown_.y);
        c.rotate(turned_);
        c.scale(turn_ < 1 ? 1 - 0.45 * std::sin(PI * turn_) : 1, 1);
        c.translate(-shown_.x, -shown_.y);
        human_.draw(c);
    }
    if (hoovers) hoover_wand(c, at, human.dir, t);
    if (carries_hoover(shown_.pose)) {
        const double step = human.is_moving() ? std::abs(std::sin(9 * human.walk_phase)) : 0;
        carried_hoover(c, at, human.dir, shown_.pose == HumanPose::walk_side_carry, step);
    }
    if (human.is_moving() || human.is_getting_in()) return;
    if (human.spot.pose == Pose::bath) foam(c, {shown_.x, shown_.y - 92 * IN_BATH}, t);  // up to the chin
    if (human.is_in_armchair() && human.state.activity == Activity::tea) cup_of_tea(c, at + Vec2{9, -20}, t);
}

void HouseFigures::draw_dreams(Ctx& c) {
    const HouseFip& fip = world_->fip;
    if (fip.is_asleep()) zzz(c, fip.shown_feet.at + Vec2{14, -26}, *world_);
    const HouseHuman& human = world_->human;
    if (human.level != world_->level || human.is_moving() || !human.is_asleep()) return;
    const double up = 74 * shown_.scale;  // how far the head is from the figure's ground point
    const Vec2 head = Vec2{shown_.x, shown_.y} + Vec2{std::sin(turned_), -std::cos(turned_)} * up;
    zzz(c, head + Vec2{13, -8}, *world_);
    if (human.spot.pose == Pose::armchair) hearts(c, {shown_.x, shown_.y - (136 + extra_hair_height(shown_.look)) * shown_.scale}, world_->t);
}

// ---- presents

void draw_present(Ctx& c, daily::Present item, Vec2 at, double scale, double turned) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(scale);
    c.rotate(turned);
    switch (item) {
        case daily::Present::sock:
            return cel(c, [](Ctx& c) {
                c.moveTo(-5, -10);
                c.lineTo(3, -10);
                c.lineTo(3, 1);
                c.quadraticCurveTo(11, 2, 10, 7);
                c.quadraticCurveTo(6, 10, -2, 7);
                c.quadraticCurveTo(-6, 5, -5, 0);
                c.closePath();
            }, "#BFE3F5", -10, 10, 1.3, [](Ctx& c) {
                fill_box(c, "#F4B3B0", {-6, -10, 10, 3}, 0);
                fill_box(c, "#F4B3B0", {-6, -4, 10, 2.4}, 0);
            });
        case daily::Present::mouse:
            line(c, outline_colour("#C9C4D2"), 1.3, {{9, 1}, {14, 1}, {13, 6}});
            cel_oval(c, {1, 0}, 8, 5.5, "#C9C4D2", 1.3);
            cel_disc(c, {-3, -4}, 2.8, "#E3D3EE", 1.1);
            fill_disc(c, INK, {-5, -0.5}, 0.9);
            return fill_disc(c, "#F4B3B0", {-8.6, 0.6}, 1.2);
        case daily::Present::leaf:
            return cel(c, [](Ctx& c) {
                c.moveTo(-8, 7);
                c.bezierCurveTo(-9, -2, -1, -9, 9, -8);
                c.bezierCurveTo(9, 1, 2, 8, -8, 7);
                c.closePath();
            }, "#E9935A", -9, 8, 1.3, [](Ctx& c) {
                line(c, "#B9653A", 1, {{-8, 7}, {6, -5}});
                line(c, "#B9653A", 1, {{-3, 2}, {-3, -3}});
                line(c, "#B9653A", 1, {{1, -1}, {5, 0}});
            });
        case daily::Present::count: break;
    }
}

void draw_lying_present(Ctx& c, const LyingPresent& present, double t) {
    const Vec2 at = middle_of(present.cell) + Vec2{0, 8};
    soft_shadow(c, at.x + 1, at.y + 5, 11, 3.5, 0.2);
    draw_present(c, present.item, at - Vec2{0, 2 - 0.8 * std::sin(2.2 * t)}, 1.15, present.item == daily::Present::leaf ? 0.08 * std::sin(1.5 * t) : 0);
    const double twinkle = std::fmod(0.7 * t, 3) / 0.6;
    if (twinkle >= 1) return;
    const auto kept = c.scoped_save();
    c.globalAlpha = float(std::sin(PI * twinkle));
    c.fillStyle = "#FFD97A";
    star(c, at.x + 10, at.y - 12, 4.5);
}

}  // namespace tuft::house
