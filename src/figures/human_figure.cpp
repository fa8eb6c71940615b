/*
 * Animates the human and draws it as a list of parts that hang on the bones of a skeleton.
 * HumanFigure::update() stores the options and steps a blender that mixes the old pose into the
 * new one. draw() turns the blended pose into placed bones, moves the context to each part of the
 * pose and paints it there, heads and armfuls directly and the rest through a cache. hand() works
 * out the same bones, so its result agrees with the drawing. Both use the state that update() left
 * behind, so call update() first in each frame.
 */
#include "figures/human_figure.h"

#include "art/shading.h"
#include "figures/internal/human_head.h"
#include "figures/rig/human_moves.h"
#include "platform/clock.h"

namespace tuft {

using namespace human;

namespace {

constexpr double BLINK_SECONDS = 0.12;

// Builds the path of a limb that hangs down from (0, 0), with round ends.
void limb_path(Ctx& c, double length, double top_width, double bottom_width) {
    // The outline runs down the left side, round the lower end, up the right side and over the
    // top. The half circles add to the length: an upper arm with length 19 and widths 15 and 13
    // reaches from y −7.5 to 25.5. limb() gives the same range to shaded_part().
    c.moveTo(-top_width / 2, 0);
    c.lineTo(-bottom_width / 2, length);
    c.arc(0, length, bottom_width / 2, PI, 0, true);
    c.lineTo(top_width / 2, 0);
    c.arc(0, 0, top_width / 2, 0, PI, true);
    c.closePath();
}

// Paints single parts of the human, each around the origin of its bone.
class PartPainter {
public:
    // The members are initialised in the order of their declaration, not of this list. is_far has
    // to stay declared before the colours, because shade() reads it, and top before sleeve, which
    // is mixed from it.
    PartPainter(Ctx& ctx, const HumanLook& human_look, bool is_on_far_side)
        : c(ctx), look(human_look), is_far(is_on_far_side), skin(shade(SKINS[look.skin])),
          top(shade(TOPS[look.top_colour])), sleeve(mix(top, INK, 0.08)), trousers(shade(TROUSERS)) {}
    void paint(Part part);

private:
    // Darkens a colour if the part is on the far side of the body.
    Colour shade(Colour colour) const { return is_far ? mix(colour, INK, 0.16) : colour; }
    void box(const Rect& r, double corner_radius, Colour colour, DrawFunctionRef pattern = {}) {
        // The parameter c hides the member c, so the path is built in the context that
        // shaded_part() passes in.
        const auto path = [&](Ctx& c) { c.roundRect(r.x, r.y, r.w, r.h, corner_radius); };
        shaded_part(c, path, colour, r.y, r.bottom(), {.pattern = pattern});
    }
    void limb(double length, double top_width, double bottom_width, Colour colour) {
        const auto path = [&](Ctx& c) { limb_path(c, length, top_width, bottom_width); };
        shaded_part(c, path, colour, -top_width / 2, length + bottom_width / 2);
    }

    void chair();
    void chair_arm();
    void phone();
    void wand();
    void book();
    void pillow();
    void duvet();
    void torso_front();
    void torso_back();
    void torso_side();
    void apron_front();
    void apron_back();
    void apron_side();
    void shoe(DrawFunctionRef path, Vec2 shine);
    void shoe_front();
    void shoe_side();

    Ctx& c;
    const HumanLook& look;
    const bool is_far;
    const Colour skin, top, sleeve, trousers;
};

// ---- furniture and things in the hands ----

void PartPainter::chair() {
    fill_oval(c, shadow_colour(0.2), {0, 1}, 56, 5);
    // The feet come first, so that the back, which ends at y −4, covers their upper 2 units.
    for (const double x : {-48.0, 40.0}) box({x, -6, 8, 7}, 2, CHAIR_FEET);
    box({-52, -94, 104, 90}, 24, CHAIR, chair_back_marks);
    box({-44, -40, 88, 26}, 10, mix(CHAIR, "#ffffff", 0.12));
}

void PartPainter::chair_arm() {
    box({-13, -50, 26, 50}, 12, CHAIR_ARM);
    // The lighter oval on top of the armrest is centred at y −49 with a radius of 6, which gives
    // the range −55 to −43.
    shaded_part(c, [](Ctx& c) { c.ellipse(0, -49, 14, 6, 0, 0, TAU); }, mix(CHAIR_ARM, "#ffffff", 0.15), -55, -43);
}

void PartPainter::phone() {
    box({-10, -7.5, 20, 15}, 3.5, PHONE);
    fill_box(c, PHONE_SCREEN.with_scaled_alpha(0.65f), {-7.5, -5.5, 15, 10}, 2);
}

// wand() and draw_wand_string() share this position. If they differed, the string would come loose
// from the wand.
constexpr Vec2 WAND_TIP{-12, -19};  // position of the wand's tip, relative to the hand

void PartPainter::wand() {
    // The darker line is 1.4 units wider than the one over it, which leaves an outline of 0.7
    // units on each side.
    line(c, mix(WAND, INK, 0.4), 4.2, {{0, 0}, WAND_TIP});
    line(c, WAND, 2.8, {{0, 0}, WAND_TIP});
    fill_disc(c, "#E9B44C", WAND_TIP, 1.8);
}

void PartPainter::book() {
    box({-18, -11, 36, 22}, 3, "#7CC2E8");  // the cover
    // Each page is the mirror image of the other, and they meet at x 0.
    for (const double side : {-1.0, 1.0}) {
        shaded_part(c, [&](Ctx& c) {  // a page
            c.moveTo(15 * side, -9);
            c.quadraticCurveTo(7 * side, -11, 0, -8);
            c.lineTo(0, 9);
            c.quadraticCurveTo(7 * side, 6, 15 * side, 8);
            c.closePath();
        }, "#FFF8EE", -10, 9);
        for (const double y : {-4.0, 0.0}) line(c, "rgba(122,74,126,.35)", 1, {{3 * side, y}, {12 * side, y - 0.5}});
    }
}

void PartPainter::pillow() {
    const auto fold = [](Ctx& c) { line(c, "rgba(110,62,58,.12)", 1.4, {{-42, 9}, {0, 12}, {42, 9}}); };
    box({-50, -16, 100, 32}, 15, "#FFFCF7", fold);
}

void PartPainter::duvet() {
    // The cover takes its colour from the human's top, so the duvet's cache key has to contain the
    // top's colour. draw() adds that to look_key.
    const Colour cover = mix(top, PALETTE.cream, 0.35);
    const auto folds = [&](Ctx& c) {
        line(c, mix(cover, INK, 0.25).with_alpha(0.5f), 1.2, {{-30, 40}, {-10, 46}, {12, 40}});
        line(c, mix(cover, INK, 0.25).with_alpha(0.5f), 1.2, {{6, 64}, {22, 70}, {36, 62}});
    };
    box({-42, 0, 84, 86}, 16, cover, folds);
    box({-42, 0, 84, 15}, 7, mix(cover, "#ffffff", 0.45));  // the hem
}

// ---- torso ----

// The front and the back of the torso are drawn with torso_path(), which is made for the seated human. Its y 0 is the
// floor, which is this many units below the seated human's chest bone.
constexpr double SEATED_FLOOR = 32;

void PartPainter::torso_front() {
    // This moves the path's range of y −91 to −26 to −59 to 6 around the chest bone, close to the
    // −60 to 6 that torso_side() uses directly.
    c.translate(0, SEATED_FLOOR);
    shaded_part(c, torso_path, top, -91, -26, {.pattern = [&](Ctx& c) { torso_marks(c, top, 1.3); }});
}

void PartPainter::torso_back() {
    c.translate(0, SEATED_FLOOR);
    const auto hem_and_folds = [&](Ctx& c) {
        line(c, mix(top, INK, 0.3), 1.2, {{-26, -34}, {26, -34}});
        line(c, mix(top, INK, 0.3).with_alpha(0.6f), 1.2, {{-9, -90}, {0, -87}, {9, -90}});
        for (const double side : {-1.0, 1.0})
            line(c, mix(top, INK, 0.25).with_alpha(0.3f), 1.2, {{14 * side, -78}, {10 * side, -68}});
    };
    shaded_part(c, torso_path, top, -91, -26, {.pattern = hem_and_folds});
}

void PartPainter::torso_side() {
    // The side view looks to the right: the chest is at positive x and the back at negative x.
    // HumanFigure::draw() mirrors it for the other direction.
    const auto path = [](Ctx& c) {
        c.moveTo(3, -60);
        c.quadraticCurveTo(-17, -60, -18, -46);
        c.lineTo(-17, -2);
        c.quadraticCurveTo(-17, 6, -9, 6);
        c.lineTo(12, 6);
        c.quadraticCurveTo(20, 6, 20, -2);
        c.lineTo(19, -40);
        c.quadraticCurveTo(19, -59, 3, -60);
        c.closePath();
    };
    const auto hem_and_collar = [&](Ctx& c) {
        line(c, mix(top, INK, 0.3), 1.2, {{-17, -2}, {20, -2}});
        fill_oval(c, mix(top, "#ffffff", 0.35), {5, -59}, 8, 4);
    };
    shaded_part(c, path, top, -60, 6, {.pattern = hem_and_collar});
}

// ---- apron ----

constexpr Colour APRON = PALETTE.rose, APRON_TIES = PALETTE.rose_deep;

void apron_stripes(Ctx& c) {
    // Six stripes, from x −20 to 20. They are long enough for both users: the front of the apron
    // covers y −84 to −27, and its side, which is not moved by SEATED_FLOOR, covers −50 to 5.
    for (double x = -20; x <= 20; x += 8) line(c, PALETTE.cream.with_alpha(0.6f), 3, {{x, -90}, {x, 10}});
}

void PartPainter::apron_front() {
    c.translate(0, SEATED_FLOOR);
    for (const double side : {-1.0, 1.0}) {
        line(c, APRON_TIES, 2, {{12 * side, -82}, {6 * side, -93}});
        line(c, APRON_TIES, 2.4, {{19 * side, -48}, {26 * side, -50}});
    }
    shaded_part(c, [](Ctx& c) {
        c.moveTo(-11, -84);
        c.lineTo(11, -84);
        c.quadraticCurveTo(13, -60, 20, -50);
        c.lineTo(21, -31);
        c.quadraticCurveTo(21, -27, 17, -27);
        c.lineTo(-17, -27);
        c.quadraticCurveTo(-21, -27, -21, -31);
        c.lineTo(-20, -50);
        c.quadraticCurveTo(-13, -60, -11, -84);
        c.closePath();
    }, APRON, -84, -27, {.pattern = apron_stripes});
    // a pocket with a heart
    box({-9, -50, 18, 13}, 3.5, "#FFE8EA");
    c.fillStyle = PALETTE.butter_deep;
    heart(c, 0, -46, 3.6);
}

void PartPainter::apron_back() {
    c.translate(0, SEATED_FLOOR);
    line(c, APRON_TIES, 2.4, {{-26, -46}, {26, -46}});
    for (const double side : {-1.0, 1.0}) {
        line(c, APRON_TIES, 2.4, {{8 * side, -91}, {5 * side, -85}});
        line(c, APRON_TIES, 2.4, {{2 * side, -44}, {6 * side, -32}});
        // one loop of the bow
        shaded_part(c, [&](Ctx& c) { c.ellipse(7 * side, -46, 7, 4, 0.5 * side, 0, TAU); }, APRON, -51, -41);
    }
    // The knot comes last, because it hides the place where the two loops meet at x 0.
    fill_disc(c, APRON_TIES, {0, -46}, 2.6);
}

void PartPainter::apron_side() {
    // The tie has the same height as in the front view: y −48 there plus SEATED_FLOOR is −16 here.
    line(c, APRON_TIES, 2.4, {{-17, -16}, {9, -15}});
    for (const double angle : {0.7, -0.5}) fill_oval(c, APRON, {-19, -16 + 5 * angle}, 5, 3, angle);  // the bow
    shaded_part(c, [](Ctx& c) {
        c.moveTo(13, -50);
        c.quadraticCurveTo(20, -46, 20.5, -30);
        c.lineTo(21.5, 5);
        c.lineTo(5, 5);
        c.quadraticCurveTo(6, -30, 13, -50);
        c.closePath();
    }, APRON, -50, 5, {.pattern = apron_stripes});
}

// ---- shoes ----

void PartPainter::shoe(DrawFunctionRef path, Vec2 shine) {
    const auto pattern = [&](Ctx& c) { fill_oval(c, "rgba(255,255,255,.25)", shine, 5, 1.5); };
    // The constructor prepares no colour for shoes, so the far shoe is darkened here.
    shaded_part(c, path, shade(SHOES), -5, 6, {.pattern = pattern});
}

void PartPainter::shoe_front() {
    shoe([](Ctx& c) { c.ellipse(0, 1, 11, 5.5, 0, 0, TAU); }, {-2, -2});
}

void PartPainter::shoe_side() {
    const auto path = [](Ctx& c) {
        c.moveTo(-7, -4);
        c.quadraticCurveTo(2, -6, 8, -2);
        c.quadraticCurveTo(15, -1, 15, 3);
        c.quadraticCurveTo(15, 6, 10, 6);
        c.lineTo(-6, 6);
        c.quadraticCurveTo(-9, 6, -9, 2);
        c.quadraticCurveTo(-9, -3, -7, -4);
        c.closePath();
    };
    shoe(path, {5, -1});
}

// ---- all parts ----

void PartPainter::paint(Part part) {
    // The switch has no default, so that a compiler that checks switches over enums can warn about
    // a Part without a case.
    switch (part) {
        case Part::chair: return chair();
        case Part::chair_arm: return chair_arm();
        case Part::shadow: return soft_shadow(c, 0, 0, 44, 6, 0.2);
        case Part::phone: return phone();
        case Part::book: return book();
        case Part::wand: return wand();
        case Part::pillow: return pillow();
        case Part::duvet: return duvet();
        case Part::torso_front: return torso_front();
        case Part::torso_back: return torso_back();
        case Part::torso_side: return torso_side();
        case Part::apron_front: return apron_front();
        case Part::apron_back: return apron_back();
        case Part::apron_side: return apron_side();
        case Part::neck:
            fill_box(c, skin, {-7, -9, 14, 12}, 4);
            // The darker strip covers the upper 5 of the neck's 12 units, just under the head.
            return fill_box(c, skin_shadow(skin), {-7, -9, 14, 5}, 2);
        case Part::upper_arm: return limb(19, 15, 13, sleeve);
        case Part::forearm: return limb(16, 13, 11, sleeve);
        case Part::hand: return shaded_part(c, [](Ctx& c) { c.ellipse(0, 2, 6.2, 5.6, 0, 0, TAU); }, skin, -4, 8);
        case Part::thigh: return limb(14, 16, 15, trousers);
        case Part::shin: return limb(14, 15, 14, mix(trousers, INK, 0.06));
        case Part::seated_thigh: return box({-11, 0, 22, 18}, 9, trousers);
        case Part::seated_shin: return box({-9, 0, 18, 22}, 7, mix(trousers, INK, 0.12));
        case Part::shoe: return shoe_front();
        case Part::shoe_side: return shoe_side();
        case Part::back_hair: return draw_human_back_hair(c, look);
        case Part::back_hair_side: return draw_human_back_hair_side(c, look);
        case Part::head_behind: return draw_human_head_behind(c, look);
        case Part::armful:
        case Part::head:
        case Part::head_side: break;  // draw_part() draws heads and armfuls, because they can change in every frame
    }
}

// is_on_head, is_torso and is_bedding depend on the order of Part.
bool is_on_head(Part part) { return part >= Part::back_hair; }
// draw_part() also needs the order front, back, side here, and the same order for the three
// aprons.
bool is_torso(Part part) { return part >= Part::torso_front && part <= Part::torso_side; }
bool is_bedding(Part part) { return part == Part::pillow || part == Part::duvet; }

// Returns whether a part moves and turns with its bone, but isn't stretched with it.
bool is_rigid(Part part) {
    return part == Part::hand || part == Part::shoe || part == Part::shoe_side || part == Part::wand;
}

// Lying on the sofa counts as sleep too. Both poses pass this on to the head, and neither shows
// hearts.
bool is_asleep(HumanPose pose) { return pose == HumanPose::sleep || pose == HumanPose::sofa_lie; }

// Returns the mood that the face shows. Some poses ignore the mood in the options.
HumanMood mood_of(const HumanFigureOptions& options) {
    // Face, tilt of the head and hearts all follow this result. With the pose sofa_read and the
    // mood bliss, for example, the human looks busy and no hearts rise.
    switch (options.pose) {
        case HumanPose::sit_busy:
        case HumanPose::sofa_read: return HumanMood::busy;
        case HumanPose::sit_wand: return HumanMood::coaxing;
        default: return options.mood;
    }
}

// Converts a local pose to a figure pose (see rig/skeleton.h). If the options contain a target to reach for, the near
// arm points at it.
BodyPose place_bones(const HumanFigureOptions& options, BodyPose pose) {
    if (options.reach_target) {
        // Undoes the transform of HumanFigure::draw(), so scale must not be 0. With the figure at
        // (270, 800), scale 2 and facing −1, the target (310, 700) becomes (20, −50) and,
        // mirrored, (−20, −50).
        Vec2 target = (*options.reach_target - Vec2{options.x, options.y}) * (1 / options.scale);
        if (options.facing < 0) target.x = -target.x;
        constexpr int NEAR_ARM = -1;
        constexpr Vec2 SHOULDER = {2, -47};  // position of the near shoulder, relative to the chest bone
        // The chest moves with the pose, so the bones are placed once just to find it.
        // point_arm_at() then changes the local pose, which is a copy, and the return below places
        // all bones again with the new arm.
        const Vec2 chest = to_figure_pose(SKELETON, pose)[CHEST].at();
        point_arm_at(pose, NEAR_ARM, SHOULDER, target - chest);
    }
    return to_figure_pose(SKELETON, pose);
}

// Moves the context to where a part is painted, and sets the width of its outlines.
void move_to_part(Ctx& c, const HumanFigureOptions& options, const PlacedPart& entry, const BodyPose& bones) {
    // Parts on FLOOR follow no bone. Their position is relative to the figure's own origin.
    if (entry.bone != FLOOR) {
        BonePose bone = bones[size_t(entry.bone)];
        // Takes the stretch out of the bone but keeps its position and angle, so that a hand or
        // shoe keeps its shape when the bone is stretched.
        if (is_rigid(entry.part)) bone.scale_x = bone.scale_y = 1;
        c.transform(bone.transform());
    }
    c.translate(entry.x, entry.y);
    c.scale(entry.mirrored ? -entry.scale : entry.scale, entry.scale);
    c.lineWidth = options.line_width;
    if (!is_on_head(entry.part)) return;
    const HumanMood mood = mood_of(options);
    // The tilt applies to every part on the head, so that hair and face turn together. 0.12
    // radians is about 7° clockwise, or anticlockwise if the figure is mirrored.
    if (mood == HumanMood::busy) c.rotate(0.12);
    if (mood == HumanMood::scolding) c.rotate(-0.08);
    c.scale(HUMAN_HEAD);
    // Outlines are scaled along with the context. The division cancels the scale by HUMAN_HEAD, so
    // that the head's outlines are as wide as the body's.
    c.lineWidth = options.line_width / HUMAN_HEAD;
}

void draw_part(Ctx& c, const HumanFigureOptions& options, const PlacedPart& entry, const HumanHead& head,
               uint64_t look_key) {
    switch (entry.part) {
        case Part::armful:
            if (options.draw_armful) options.draw_armful(c);
            return;
        case Part::head: return draw_human_head(c, head);
        case Part::head_side: return draw_human_head_side(c, head);
        default: break;
    }
    // The key has to contain everything that PartPainter uses for the part. If a part starts to
    // depend on another option, add that option here, or an old picture will be shown for the new
    // value.
    const uint64_t key = hash_of("human part", look_key, entry.part, entry.is_far, options.line_width);
    draw_cached(c, key, [&] { PartPainter(c, options.look, entry.is_far).paint(entry.part); });

    if (!options.wears_apron || !is_torso(entry.part)) return;
    // For torso_side the view is 2, and apron_front plus 2 is apron_side.
    const int view = int(entry.part) - int(Part::torso_front);  // 0 from the front, 1 from behind, 2 from the side
    const Part apron = Part(int(Part::apron_front) + view);
    // The aprons use fixed colours and never shade(), so neither the look nor the far side is in
    // this key. An apron that used them would need them here.
    const uint64_t apron_key = hash_of("human apron", apron, options.line_width);
    draw_cached(c, apron_key, [&] { PartPainter(c, options.look, entry.is_far).paint(apron); });
}

void draw_wand_string(Ctx& c, const HumanFigureOptions& options, const BonePose& hand, double t) {
    // The hand's scale is left out, as move_to_part() does for the wand.
    const Vec2 tip = BonePose{hand.x, hand.y, hand.angle}.transform() * WAND_TIP;
    // Without a given end, the string hangs 24 to 28 units below the tip and swings between 12
    // units left of it and straight below. The two rates differ, so that the movement doesn't look
    // like a simple loop.
    const Vec2 swinging_end = tip + Vec2{-6 + 6 * std::sin(1.6 * t), 26 + 2 * std::cos(2.1 * t)};
    wand_string(c, tip, options.wand_string_end.value_or(swinging_end), t);
}

}  // namespace

// The constructor, destructor and moves are defined here because PoseBlender is incomplete in the
// header, and unique_ptr needs the whole type to delete it. A figure that was moved from has no
// blender and may only be assigned to or destroyed.
HumanFigure::HumanFigure() : blender_(std::make_unique<PoseBlender>()) {}
HumanFigure::~HumanFigure() = default;
HumanFigure::HumanFigure(HumanFigure&&) noexcept = default;
HumanFigure& HumanFigure::operator=(HumanFigure&&) noexcept = default;

void HumanFigure::update(const HumanFigureOptions& options, double dt) {
    // This has to be compared before options_ is overwritten below. Passing the same pose again
    // doesn't restart it, so a second `bend` needs another pose in between, or its own pose_time.
    const bool pose_changed = is_new_ || options.pose != options_.pose;
    if (pose_changed) blender_->begin_transition(is_new_ ? 0 : 0.12);
    pose_time_ = pose_changed ? 0 : pose_time_ + dt;
    clock_ += dt;
    until_blink_ -= dt;
    // The eyes are shut while the value is between −BLINK_SECONDS and 0. If system_random() gives
    // 0.4, the next blink starts in 3.5 seconds. A long frame can skip a blink: from 0.05, a dt of
    // 0.2 gives −0.15, which starts a new wait at once.
    if (until_blink_ < -BLINK_SECONDS) until_blink_ = 2.5 + 2.5 * system_random();
    options_ = options;
    is_new_ = false;
    const AnimationClip& clip = clip_of(options.pose);
    // A pose_time in the options replaces only the time within the clip. The transition between
    // poses still runs on dt.
    blender_->step(clip(options.pose_time.value_or(pose_time_)), dt);
}

Vec2 HumanFigure::hand() const {
    // A reaching figure uses the left hand in every pose, because place_bones() points that arm at
    // the target.
    const bool uses_left_hand = options_.pose == HumanPose::walk_side_carry || options_.reach_target;
    const BodyPose bones = place_bones(options_, blender_->pose());
    const Vec2 at = bones[uses_left_hand ? HAND_L : HAND_R].at() * options_.scale;
    // Applies the scale, mirroring and position of draw() by hand. With the figure at (270, 800),
    // scale 2 and facing −1, a hand at (24, −50) is returned as (222, 700).
    return {options_.x + (options_.facing < 0 ? -at.x : at.x), options_.y + at.y};
}

void HumanFigure::draw(Ctx& c) {
    const BodyPose bones = place_bones(options_, blender_->pose());
    const HumanMood mood = mood_of(options_);
    // The gaze is limited to −1 to 1 and then snapped to steps of 1/32, so that tiny changes of it
    // don't each make a different head.
    const HumanHead head{.look = options_.look,
                         .mood = mood,
                         .gaze = snapped(std::clamp(options_.gaze, -1.0, 1.0), 1 / 32.),
                         .blink = until_blink_ < 0,
                         .asleep = is_asleep(options_.pose)};
    // This head has only its look set, so the key stays the same while mood, gaze and blinking
    // change, and the cached body parts remain usable.
    const uint64_t look_key = hash_of(HumanHead{options_.look}.key(), options_.look.top_colour.index());

    const auto kept = c.scoped_save();
    c.translate(options_.x, options_.y);
    c.scale(options_.facing < 0 ? -options_.scale : options_.scale, options_.scale);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    // The order of the list decides what covers what: later parts are painted over earlier ones.
    for (const PlacedPart& entry : parts_of(options_.pose)) {
        if (is_bedding(entry.part) && !options_.shows_bedding) continue;
        // Undoes the part's transform and line width before the next part, which starts from the
        // figure's origin again.
        const auto before_part = c.scoped_save();
        move_to_part(c, options_, entry, bones);
        draw_part(c, options_, entry, head, look_key);
    }
    // The string is drawn after the loop, in the figure's own units, which are those of
    // wand_string_end. It therefore lies over all parts.
    if (options_.pose == HumanPose::sit_wand) draw_wand_string(c, options_, bones[HAND_L], clock_);
    if (mood == HumanMood::bliss && !head.asleep && options_.shows_hearts)
        rising_hearts(c, clock_, extra_hair_height(options_.look));
}

}  // namespace tuft
