/*
 * Turns the state of the house into two posed figures, the human and the Fip, and paints them with
 * the things they use. update() keeps a pointer to the world and prepares both figures; the draw
 * methods read that pointer and the prepared options, so update() has to come first and the world
 * has to stay alive until drawing is done. For the human, an update first chooses view and pose,
 * and then blends position, size and angle towards the place where they lie. The options are kept,
 * so that props and sleep marks sit where the figure was actually put. The presents at the end
 * need only their arguments.
 */
#include "house/art/house_figures.h"

#include "art/light.h"
#include "art/shading.h"
#include "art/shapes.h"
#include "house/simulation/shapes.h"
#include "rules/motion.h"

namespace tuft::house {

using Pose = HumanSpot::Pose;

namespace {

constexpr double HUMAN_SCALE = 0.4, ARMCHAIR_SCALE = 0.42, BATH_SCALE = 0.34, SLEEPING_FIP_SCALE = 0.62;
constexpr double TURN_SECONDS = 0.18, LIE_DOWN_SECONDS = 0.12;
constexpr Colour HOOVER = "#E58A8C", TUBE = "#D5CFD9", CREAM = "#FFF6EC";

// ---- Marks above sleepers

// Draws two letters "z" that rise and fade, again and again.
void draw_snoring(Ctx& c, Vec2 at, const HouseWorld& world) {
    const auto kept = c.scoped_save();
    c.font = "700 13px Fredoka";
    c.textAlign = Align::center;
    c.fillStyle = world.sky.light < 0.5 ? Colour("#F3E6FF") : PALETTE.plum;
    // The two letters are half a cycle apart, so one is rising while the other fades. A cycle
    // takes 1 / 0.7, about 1.4 seconds.
    for (const double delay : {0.0, 0.5}) {
        const double progress = std::fmod(0.7 * world.t + delay, 1);
        // Opacity is 0 at both ends of the cycle, which hides the jump back to the start. It peaks
        // at 0.83 after a sixth of the way.
        c.globalAlpha = float(std::min(1.0, 6 * progress) * (1 - progress));
        c.fillText("z", at.x + 10 * progress, at.y - 16 * progress);
    }
}

void draw_rising_hearts(Ctx& c, Vec2 at, double t) {
    const auto kept = c.scoped_save();
    c.fillStyle = "#F0727A";
    for (int i = 0; i < 3; i++) {
        const double progress = std::fmod(0.45 * t + i / 3.0, 1);
        const double sway = 1.5 * std::sin(3 * t + 2 * i);
        // Squaring the progress keeps hearts visible for longer than the letters: halfway up,
        // their opacity is 0.75 instead of 0.5.
        c.globalAlpha = float(std::min(1.0, 6 * progress) * (1 - progress * progress));
        heart(c, at.x + 9 * (i - 1) + sway, at.y - 20 * progress, 4.6);
    }
}

// ---- Things that the human uses. `feet` is the point on the floor where the human stands. `dir` is 1 if the human
// faces right, and −1 if they face left.

void draw_tube(Ctx& c, Vec2 from, Vec2 to, double width) {
    line(c, outline_colour(TUBE), width + 1.4, {from, to});
    line(c, TUBE, width, {from, to});
}

void draw_hoover_body(Ctx& c, Vec2 feet, int dir) {
    const double behind = -11.0 * dir;
    soft_shadow(c, feet.x + behind, feet.y + 1, 8, 3, 0.18);
    cel_oval(c, feet + Vec2{behind, -6}, 7, 7.5, HOOVER, 1.3);
    cel_oval(c, feet + Vec2{behind, -11}, 3.2, 1.8, CREAM, 0.9);
}

// Draws the hoover's tube and nozzle, which move back and forth with the human's hand.
void draw_hoover_nozzle(Ctx& c, Vec2 feet, int dir, double t) {
    // `t` has to be the clock that the figure gets as its `pose_time`, or the tube would drift
    // away from the hand.
    const double swing = std::cos(HOOVER_RATE * t);
    // The hand is given in the figure's own units and then scaled. At a swing of 1 it is 36 * 0.4
    // = 14.4 units ahead of the feet and 20.8 above them, while the nozzle is 22 ahead.
    const Vec2 hand = feet + Vec2{dir * (30 + 6 * swing), -54 + 2 * swing} * HUMAN_SCALE;
    const double nozzle_x = feet.x + dir * (19 + 3 * swing);
    draw_tube(c, hand, {nozzle_x, feet.y - 3}, 1.6);
    soft_shadow(c, nozzle_x, feet.y + 1, 9, 2.5, 0.2);
    cel_oval(c, {nozzle_x, feet.y - 2}, 8, 4, HOOVER, 1.3);
}

// Relies on the order of HumanPose: whatever is declared between these two poses counts as
// carrying the hoover.
bool carries_hoover(HumanPose pose) { return pose >= HumanPose::stand_carry && pose <= HumanPose::walk_side_carry; }

void draw_carried_hoover(Ctx& c, Vec2 hand, int dir) {
    draw_tube(c, hand, hand + Vec2{1.5 * dir, 9}, 1.4);
    cel_oval(c, hand + Vec2{2.0 * dir, 11}, 5.5, 6.5, HOOVER, 1.3);
}

void draw_bath_foam(Ctx& c, Vec2 chin, double t) {
    for (int i = 0; const Vec2 bubble : {Vec2{-13, 3}, {13, 2}, {-8, 7}, {8, 7}, {-1, 9}}) {
        // Each bubble is one radian behind its neighbour in the list, so they don't bob together.
        const double bob = 0.6 * std::sin(1.7 * t + i++);
        cel_disc(c, chin + bubble + Vec2{0, bob}, 4.4, CREAM, 1);
    }
}

void draw_cup_of_tea(Ctx& c, Vec2 at, double t) {
    cel_box(c, {at.x - 4, at.y - 4, 8, 8}, 2.5, CREAM, 1.2);
    const float opacity = float(0.35 + 0.2 * std::sin(2 * t));
    const Vec2 bend{3 * std::sin(1.4 * t), -10};
    line(c, Colour("#FFFFFF").with_alpha(opacity), 1.5, {at + Vec2{0, -6}, at + bend, at + Vec2{0, -14}});  // steam
}

}  // namespace

void HouseFigures::update(const HouseWorld& world, double dt) {
    world_ = &world;
    update_fip(dt);
    update_human(dt);
}

// ---- The Fip

static FipPose pose_of(const HouseFip& fip) {
    constexpr double MIN_LEAP_HEIGHT = 4;  // units above the floor
    // Sleep has to be tested first, because a nap without sleep shows as a leap at any height. A
    // sleeping Fip must have a nap with a place. A place without a piece is a spot in the sun, as
    // in draw_fip().
    if (fip.is_asleep()) return fip.nap->place->piece ? FipPose::curl : FipPose::loaf;
    if (fip.nap || fip.height_above_ground() > MIN_LEAP_HEIGHT) return FipPose::leap;
    return fip.is_walking() ? FipPose::walk : FipPose::sit;
}

void HouseFigures::update_fip(double dt) {
    const HouseFip& fip = world_->fip;
    FipOptions figure{.look = world_->save.fip_look(),
                      .x = fip.shown_feet.at.x,
                      .y = fip.shown_feet.at.y,
                      .scale = HOUSE_FIP_SCALE,
                      .pose = pose_of(fip),
                      .dir = fip.dir,
                      .t = world_->t,
                      .walk_phase = fip.walk_phase,
                      .height = fip.height_above_ground(),
                      .happy = fip.happy_seconds_left > 0,
                      .ears = fip.puzzled_seconds_left > 0 ? FipEars::forward : FipEars::by_pose};
    if (fip.is_asleep()) {
        figure.scale = SLEEPING_FIP_SCALE;
        figure.eyes = FipEyes::closed;
    }
    fip_.update(figure, dt);
}

void HouseFigures::draw_fip(Ctx& c) {
    const HouseFip& fip = world_->fip;
    const Vec2 feet = fip.shown_feet.at;
    fip_.draw(c);
    if (fip.is_asleep()) {
        const bool naps_in_sun = !fip.nap->place->piece;
        if (naps_in_sun) additive_glow(c, feet - Vec2{0, 8}, 30, 30, "#FFE296", 0.28);
    } else if (fip.carried_present) {
        // The height is subtracted so that the present rises with the Fip during a leap.
        const Vec2 mouth = feet + Vec2{13.0 * fip.dir, -15 - fip.height_above_ground()};
        draw_present(c, fip.carried_present->item, mouth, 0.9, 0.3 * fip.dir);
    }
}

// ---- The human

void HouseFigures::turn_to(View view) {
    // Callers ask for their view in every update. Without this test, the turn would start again
    // each time and never finish.
    if (view_ == view) return;
    view_ = view;
    turn_progress_ = 0;
}

// Turns the human towards the next cell of their path. Doesn't turn them on the stairs.
void HouseFigures::face_next_cell() {
    const HouseHuman& human = world_->human;
    // The old view stays when there is no next cell, so the human doesn't swing round at the end
    // of a path.
    if (human.path.empty() || human.stair_trip) return;
    const Cell next = human.path.front().cell;
    const Vec2 to_next{next.x - human.at.x, next.y - human.at.y};
    // The factor favours the side view on diagonal steps. A next cell 1 to the right and 1.2 down
    // still gives the side view; with 1.4 down, the human faces the front.
    const bool is_sideways = std::abs(to_next.y) <= 1.3 * std::abs(to_next.x);
    if (is_sideways) turn_to(View::side);
    else turn_to(to_next.y > 0 ? View::front : View::back);
}

// Turns a standing human towards the furniture that they use, and sets their pose.
void HouseFigures::show_standing_activity(HumanFigureOptions& figure) {
    const HouseHuman& human = world_->human;
    const Activity activity = human.state.activity;
    const Piece* piece = human.spot.piece;
    const Cell cell = human.spot.access_cell.cell;
    // A piece is north if it ends at or above the human's row. With the human in row 4, a piece
    // with y = 2 and h = 2 is north, and one with y = 3 and h = 2 is beside them. A piece further
    // south, or no piece, makes them face the front.
    const bool is_piece_north = piece && piece->y + piece->h <= cell.y;
    const bool is_piece_beside = piece && !is_piece_north && piece->y <= cell.y;
    if (is_piece_north) turn_to(View::back);
    else turn_to(is_piece_beside ? View::side : View::front);
    figure.wears_apron = activity == Activity::cooking || activity == Activity::baking;
    if (view_ == View::back) figure.pose = figure.wears_apron ? HumanPose::stir : HumanPose::stand_back;
    // Comes after the back-view poses to replace them, because paint_human() draws the carried
    // hoover only for a carrying pose.
    if (activity == Activity::putaway) figure.pose = HumanPose::stand_carry;
}

// Sets the pose of a human who isn't walking, to show their activity. Some activities also change the position, the
// size or other options of the figure.
void HouseFigures::show_activity(HumanFigureOptions& figure) {
    const HouseHuman& human = world_->human;
    const Activity activity = human.state.activity;
    const Piece* piece = human.spot.piece;
    switch (human.spot.pose) {
        case Pose::out: return;
        case Pose::stand: return show_standing_activity(figure);
        case Pose::hoover: figure.pose = HumanPose::hoover; return;
        case Pose::desk:
            turn_to(View::back);
            figure.pose = HumanPose::desk;
            figure.y += 13.4;
            return;
        case Pose::bath:
            figure.pose = HumanPose::bath;
            figure.scale = BATH_SCALE;
            // The spot must have a piece here, and also for the two lying poses below.
            figure.y = top_of(*piece).bottom() + 13;
            return;
        case Pose::armchair:
            turn_to(View::front);
            figure.pose = HumanPose::sofa;
            figure.scale = ARMCHAIR_SCALE;
            if (human.is_asleep()) {
                figure.mood = HumanMood::bliss;
                figure.shows_hearts = false;  // draw_sleep_marks() draws the hearts
            }
            return;
        case Pose::sofa:
            turn_to(View::front);
            figure.pose = activity == Activity::reading ? HumanPose::sofa_read : HumanPose::sofa;
            figure.y += 5.4;
            return;
        case Pose::bed:
            // Only sets the goal. show_lying_down() moves the figure there, and uses the same goal
            // again as the starting point when the human gets up.
            lying_ = lying_pose(*piece);
            figure.pose = HumanPose::sleep;
            figure.shows_bedding = false;  // paint_piece paints the pillow and the blanket of a bed
            return;
        case Pose::sofa_lie:
            lying_ = lying_pose(*piece);
            figure.pose = HumanPose::sofa_lie;
            return;
    }
}

// Returns the pose of a human who lies on a bed or a sofa, at a scale at which they fit on it. Their feet are in the
// south, or in the east if the piece is wider than deep.
HouseFigures::LyingPose HouseFigures::lying_pose(const Piece& piece) {
    const bool is_bed = piece.kind != "sofa";
    // A square bed counts as running north to south, but a square sofa as running west to east.
    const bool runs_north_south = is_bed ? piece.h >= piece.w : piece.h > piece.w;
    const Rect top = top_of(piece).expanded(is_bed ? 0 : -2);
    const double length = runs_north_south ? top.h : top.w, width = runs_north_south ? top.w : top.h;
    const double human_length = is_bed ? 130 : 112, human_width = 92;  // at scale 1
    // The tightest of the three limits wins. A bed with a top of 40 by 70 allows 70 * 0.92 / 130 =
    // 0.50 by length and 40 * 0.95 / 92 = 0.41 by width, so the scale is 0.41 and the feet lie
    // about 44 units from the head end.
    const double scale = std::min({0.5, length * 0.92 / human_length, width * 0.95 / human_width});
    // The head lies on the bed's pillow, or beside the sofa's arm.
    const double feet_from_end = is_bed ? 106 * scale : 74 * scale + 13;
    if (runs_north_south) return {{top.centre().x, top.y + feet_from_end}, scale, 0};
    // A quarter turn to the left points the head west.
    return {{top.x + feet_from_end, top.centre().y}, scale, -PI / 2};
}

// Animates the human while they lie down or get up. Each of these movements takes LIE_DOWN_SECONDS.
void HouseFigures::show_lying_down(HumanFigureOptions& figure, double dt) {
    const bool lies = figure.pose == HumanPose::sleep || figure.pose == HumanPose::sofa_lie;
    // Progress runs towards 1 in a lying pose and back towards 0 in others, so a movement can
    // reverse halfway without a jump. After 0.03 seconds it is 0.25, which smoothstep() eases to
    // about 0.16. At 0 the figure keeps its standing place, and `lying_` has no effect.
    lying_progress_ = std::clamp(lying_progress_ + (lies ? dt : -dt) / LIE_DOWN_SECONDS, 0.0, 1.0);
    const double progress = smoothstep(lying_progress_);
    figure.x = lerp(figure.x, lying_.feet.x, progress);
    figure.y = lerp(figure.y, lying_.feet.y, progress);
    figure.scale = lerp(figure.scale, lying_.scale, progress);
    lying_angle_ = lying_.angle * progress;
}

void HouseFigures::update_human(double dt) {
    const HouseHuman& human = world_->human;
    const Vec2 feet = human.shown_feet();
    HumanFigureOptions figure{
        .look = world_->save.human, .x = feet.x, .y = feet.y, .scale = HUMAN_SCALE, .pose_time = world_->t};
    // Advances before the view can change below, so a new turn is first shown at progress 0, with
    // the figure at full width.
    turn_progress_ = std::min(1.0, turn_progress_ + dt / TURN_SECONDS);
    if (human.is_moving() || human.is_getting_in()) {
        using enum HumanPose;
        constexpr HumanPose WALKS[] = {walk, walk_back, walk_side};  // in the order of View
        constexpr HumanPose CARRYING_WALKS[] = {walk_carry, walk_back_carry, walk_side_carry};
        face_next_cell();
        const bool carries = human.state.activity == Activity::putaway;
        figure.pose = carries ? CARRYING_WALKS[size_t(view_)] : WALKS[size_t(view_)];
        // Walks are timed by the walk phase instead of the world's clock. paint_human() lifts the
        // carried hoover by the same phase.
        figure.pose_time = human.walk_phase;
    } else {
        show_activity(figure);
    }
    // Also runs while the human walks, so that getting up can finish after they have set off.
    show_lying_down(figure, dt);
    const bool has_direction =
        figure.pose == HumanPose::walk_side || figure.pose == HumanPose::hoover || carries_hoover(figure.pose);
    // In other poses the figure isn't mirrored, whichever way the human last walked.
    figure.facing = has_direction ? human.dir : 1;
    shown_human_ = figure;
    human_.update(shown_human_, dt);
}

void HouseFigures::draw_human(Ctx& c) {
    const HouseHuman& human = world_->human;
    const Vec2 feet = human.shown_feet();
    const auto kept = c.scoped_save();
    double opacity = human.opacity();
    if (human.stair_trip) {
        // The human shrinks and fades out on the stairs. On the other floor, they grow and fade in again.
        const double away = human.stair_trip->hidden_share();
        const bool goes_down = human.stair_trip->to_level < 0, is_leaving = human.stair_trip->progress < 0.5;
        // Down the stairs, the human leaves towards positive y (22) and arrives from negative y
        // (-22). Up the stairs, both signs are reversed, so the movement seems to continue across
        // the two floors.
        const double shift = goes_down == is_leaving ? 22 : -22;
        opacity *= 1 - 0.95 * away;
        // Moving to the feet and back makes the human shrink around their feet instead of the
        // origin.
        c.translate(feet.x, feet.y + shift * away);
        c.scale(1 - 0.2 * away);
        c.translate(-feet.x, -feet.y);
    }
    // Figure and props are painted as one group, so they fade together.
    c.draw_group(opacity, [&] { paint_human(c); });
}

// Draws the figure together with the hoover, foam or tea cup that the human uses.
void HouseFigures::paint_human(Ctx& c) {
    const HouseHuman& human = world_->human;
    const HumanFigureOptions& figure = shown_human_;
    const Vec2 feet = human.shown_feet();
    const double t = world_->t;
    const bool hoovers = figure.pose == HumanPose::hoover;
    // The hoover's body is painted before the figure and the nozzle after it, so the human stands
    // between them.
    if (hoovers) draw_hoover_body(c, feet, human.dir);
    {
        // The figure becomes narrower while it turns around.
        const double width = turn_progress_ < 1 ? 1 - 0.45 * std::sin(PI * turn_progress_) : 1;
        const auto kept = c.scoped_save();
        c.translate(figure.x, figure.y);
        // Rotating before scaling makes the turn narrow the figure across its own body, even while
        // it lies.
        c.rotate(lying_angle_);
        c.scale(width, 1);
        c.translate(-figure.x, -figure.y);
        human_.draw(c);
    }
    if (hoovers) draw_hoover_nozzle(c, feet, human.dir, t);
    if (carries_hoover(figure.pose)) {
        // The hand rises by up to 3 * 0.4 = 1.2 units with each stride, and stays still while the
        // human stands.
        const double step = human.is_moving() ? std::abs(std::sin(STRIDE_RATE * human.walk_phase)) : 0;
        const double hand_x = figure.pose == HumanPose::walk_side_carry ? 5.2 : 10.8;
        const Vec2 hand = feet + Vec2{hand_x * human.dir, -18.4 - 3 * HUMAN_SCALE * step};
        draw_carried_hoover(c, hand, human.dir);
    }
    // A human on the way to the bath or the armchair already has that spot, so foam and tea must
    // wait until they have arrived.
    if (human.is_moving() || human.is_getting_in()) return;
    if (human.spot.pose == Pose::bath) draw_bath_foam(c, {figure.x, figure.y - 92 * BATH_SCALE}, t);
    if (human.is_in_armchair() && human.state.activity == Activity::tea) draw_cup_of_tea(c, feet + Vec2{9, -20}, t);
}

void HouseFigures::draw_sleep_marks(Ctx& c) {
    const HouseFip& fip = world_->fip;
    if (fip.is_asleep()) draw_snoring(c, fip.shown_feet.at + Vec2{14, -26}, *world_);

    const HouseHuman& human = world_->human;
    // The human's marks appear only on the floor that is being shown.
    if (human.level != world_->level || human.is_moving() || !human.is_asleep()) return;
    const HumanFigureOptions& figure = shown_human_;
    // `up` points from the feet to the head: (0, -1) for an upright figure, and (-1, 0) for one
    // turned by -PI / 2.
    const Vec2 feet{figure.x, figure.y}, up{std::sin(lying_angle_), -std::cos(lying_angle_)};
    const Vec2 head = feet + up * (74 * figure.scale);
    draw_snoring(c, head + Vec2{13, -8}, *world_);
    if (human.spot.pose == Pose::armchair) {
        const double hair_top = (136 + extra_hair_height(figure.look)) * figure.scale;
        draw_rising_hearts(c, {figure.x, figure.y - hair_top}, world_->t);
    }
}

// ---- Presents, around (0, 0)

static void sock(Ctx& c) {
    const auto sock_path = [](Ctx& c) {
        c.moveTo(-5, -10);
        c.lineTo(3, -10);
        c.lineTo(3, 1);
        c.quadraticCurveTo(11, 2, 10, 7);
        c.quadraticCurveTo(6, 10, -2, 7);
        c.quadraticCurveTo(-6, 5, -5, 0);
        c.closePath();
    };
    // The stripes are wider than the sock's leg, from -6 to 4 against -5 to 3, and rely on cel()
    // to clip them.
    const auto stripes = [](Ctx& c) {
        fill_box(c, "#F4B3B0", {-6, -10, 10, 3}, 0);
        fill_box(c, "#F4B3B0", {-6, -4, 10, 2.4}, 0);
    };
    cel(c, sock_path, "#BFE3F5", -10, 10, 1.3, stripes);
}

static void toy_mouse(Ctx& c) {
    constexpr Colour GREY = "#C9C4D2";
    // Starts at the body's right edge, 1 + 8 = 9, and is painted first so that the body covers the
    // joint.
    line(c, outline_colour(GREY), 1.3, {{9, 1}, {14, 1}, {13, 6}});  // the tail
    cel_oval(c, {1, 0}, 8, 5.5, GREY, 1.3);
    const Vec2 ear{-3, -4};
    cel_disc(c, ear, 2.8, "#E3D3EE", 1.1);
    fill_disc(c, INK, {-5, -0.5}, 0.9);
    fill_disc(c, "#F4B3B0", {-8.6, 0.6}, 1.2);
}

static void autumn_leaf(Ctx& c) {
    const auto leaf_path = [](Ctx& c) {
        c.moveTo(-8, 7);
        c.bezierCurveTo(-9, -2, -1, -9, 9, -8);
        c.bezierCurveTo(9, 1, 2, 8, -8, 7);
        c.closePath();
    };
    const auto veins = [](Ctx& c) {
        line(c, "#B9653A", 1, {{-8, 7}, {6, -5}});
        line(c, "#B9653A", 1, {{-3, 2}, {-3, -3}});
        line(c, "#B9653A", 1, {{1, -1}, {5, 0}});
    };
    cel(c, leaf_path, "#E9935A", -9, 8, 1.3, veins);
}

void draw_present(Ctx& c, daily::Present item, Vec2 at, double scale, double angle) {
    const auto kept = c.scoped_save();
    // Moving first makes the present scale and turn around its own middle, which the painters
    // above place at (0, 0).
    c.translate(at.x, at.y);
    c.scale(scale);
    c.rotate(angle);
    switch (item) {
        case daily::Present::sock: return sock(c);
        case daily::Present::mouse: return toy_mouse(c);
        case daily::Present::leaf: return autumn_leaf(c);
        // Not a present, so nothing is painted.
        case daily::Present::count: return;
    }
}

void draw_present_on_floor(Ctx& c, const LyingPresent& present, double t) {
    const Vec2 at = middle_of(present.cell) + Vec2{0, 8};
    const double bob = 0.8 * std::sin(2.2 * t);
    const double angle = present.item == daily::Present::leaf ? 0.08 * std::sin(1.5 * t) : 0;
    soft_shadow(c, at.x + 1, at.y + 5, 11, 3.5, 0.2);
    // The present floats between 1.2 and 2.8 units above its place while the shadow stays still,
    // which makes it seem to hover.
    draw_present(c, present.item, at - Vec2{0, 2 - bob}, 1.15, angle);

    // The cycle takes 3 / 0.7, about 4.3 seconds, and the star shines during the first 0.6 / 0.7,
    // about 0.86 seconds. The sine below lets it fade in and out.
    const double twinkle = std::fmod(0.7 * t, 3) / 0.6;  // 0 to 1 while the star shines, and then up to 5
    if (twinkle >= 1) return;
    const auto kept = c.scoped_save();
    c.globalAlpha = float(std::sin(PI * twinkle));
    c.fillStyle = "#FFD97A";
    star(c, at.x + 10, at.y - 12, 4.5);
}

}  // namespace tuft::house
