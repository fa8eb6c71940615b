#include "figures/human_figure.h"

#include "art/shading.h"
#include "figures/internal/human_head.h"
#include "figures/rig/human_moves.h"
#include "platform/clock.h"

namespace tuft {

using namespace human;

namespace {

constexpr double BLINK_SECONDS = 0.12;

// A rod that hangs down from (0, 0), with round ends.
void rod(Ctx& c, double length, double from, double to) {
    c.moveTo(-from / 2, 0);
    c.lineTo(-to / 2, length);
    c.arc(0, length, to / 2, PI, 0, true);
    c.lineTo(from / 2, 0);
    c.arc(0, 0, from / 2, 0, PI, true);
    c.closePath();
}

// Paints the parts of one look, each around the end of its bone.
class Painter {
public:
    Painter(Ctx& ctx, const HumanLook& look, bool is_far)
        : c(ctx), look(look), far(is_far), skin(shade(SKINS[look.skin])), top(shade(TOPS[look.top_colour])),
          sleeve(mix(top, INK, 0.08)), trousers(shade(TROUSERS)) {}
    void paint(Part part);

private:
    Colour shade(Colour colour) const { return far ? mix(colour, INK, 0.16) : colour; }
    void box(const Rect& r, double round, Colour colour, DrawFunctionRef pattern = {}) {
        shaded_part(c, [&](Ctx& c) { c.roundRect(r.x, r.y, r.w, r.h, round); }, colour, r.y, r.bottom(), {.pattern = pattern});
    }
    void limb(double length, double from, double to, Colour colour) {
        shaded_part(c, [&](Ctx& c) { rod(c, length, from, to); }, colour, -from / 2, length + to / 2);
    }

    void chair();
    void held(Part part);
    void bedding(Part part);
    void torso(Part part);
    void apron(Part part);
    void shoe(bool aside);

    Ctx& c;
    const HumanLook& look;
    const bool far;
    const Colour skin, top, sleeve, trousers;
};

void Painter::chair() {
    fill_oval(c, shadow_colour(0.2), {0, 1}, 56, 5);
    for (const double x : {-48.0, 40.0}) box({x, -6, 8, 7}, 2, CHAIR_FEET);
    box({-52, -94, 104, 90}, 24, CHAIR, chair_back_marks);
    box({-44, -40, 88, 26}, 10, mix(CHAIR, "#ffffff", 0.12));
}

void Painter::held(Part part) {
    if (part == Part::phone) {
        box({-10, -7.5, 20, 15}, 3.5, PHONE);
        return fill_box(c, PHONE_SCREEN.with_scaled_alpha(0.65f), {-7.5, -5.5, 15, 10}, 2);
    }
    if (part == Part::wand) {
        line(c, mix(WAND, INK, 0.4), 4.2, {{0, 0}, {-12, -19}});
        line(c, WAND, 2.8, {{0, 0}, {-12, -19}});
        return fill_disc(c, "#E9B44C", {-12, -19}, 1.8);
    }
    box({-18, -11, 36, 22}, 3, "#7CC2E8");
    for (const double side : {-1.0, 1.0}) {
        shaded_part(c, [&](Ctx& c) {
            c.moveTo(15 * side, -9);
            c.quadraticCurveTo(7 * side, -11, 0, -8);
            c.lineTo(0, 9);
            c.quadraticCurveTo(7 * side, 6, 15 * side, 8);
            c.closePath();
        }, "#FFF8EE", -10, 9);
        for (const double y : {-4.0, 0.0}) line(c, "rgba(122,74,126,.35)", 1, {{3 * side, y}, {12 * side, y - 0.5}});
    }
}

void Painter::bedding(Part part) {
    if (part == Part::pillow)
        return box({-50, -16, 100, 32}, 15, "#FFFCF7", [](Ctx& c) { line(c, "rgba(110,62,58,.12)", 1.4, {{-42, 9}, {0, 12}, {42, 9}}); });
    const Colour cover = mix(top, PALETTE.cream, 0.35);
    box({-42, 0, 84, 86}, 16, cover, [&](Ctx& c) {
        line(c, mix(cover, INK, 0.25).with_alpha(0.5f), 1.2, {{-30, 40}, {-10, 46}, {12, 40}});
        line(c, mix(cover, INK, 0.25).with_alpha(0.5f), 1.2, {{6, 64}, {22, 70}, {36, 62}});
    });
    box({-42, 0, 84, 15}, 7, mix(cover, "#ffffff", 0.45));
}

void Painter::torso(Part part) {
    if (part == Part::torso_side) {
        shaded_part(c, [](Ctx& c) {
            c.moveTo(3, -60);
            c.quadraticCurveTo(-17, -60, -18, -46);
            c.lineTo(-17, -2);
            c.quadraticCurveTo(-17, 6, -9, 6);
            c.lineTo(12, 6);
            c.quadraticCurveTo(20, 6, 20, -2);
            c.lineTo(19, -40);
            c.quadraticCurveTo(19, -59, 3, -60);
            c.closePath();
        }, top, -60, 6, {.pattern = [&](Ctx& c) {
            line(c, mix(top, INK, 0.3), 1.2, {{-17, -2}, {20, -2}});
            fill_oval(c, mix(top, "#ffffff", 0.35), {5, -59}, 8, 4);
        }});
        return;
    }
    // The seated human's, on a bone 32 above the floor.
    c.translate(0, 32);
    shaded_part(c, torso_path, top, -91, -26, {.pattern = [&](Ctx& c) {
        if (part == Part::torso_front) return torso_marks(c, top, 1.3);
        line(c, mix(top, INK, 0.3), 1.2, {{-26, -34}, {26, -34}});
        line(c, mix(top, INK, 0.3).with_alpha(0.6f), 1.2, {{-9, -90}, {0, -87}, {9, -90}});
        for (const double side : {-1.0, 1.0}) line(c, mix(top, INK, 0.25).with_alpha(0.3f), 1.2, {{14 * side, -78}, {10 * side, -68}});
    }});
}

void Painter::apron(Part part) {
    constexpr Colour CLOTH = PALETTE.rose, TIES = PALETTE.rose_deep;
    const auto stripes = [](Ctx& c) {
        for (double x = -20; x <= 20; x += 8) line(c, PALETTE.cream.with_alpha(0.6f), 3, {{x, -90}, {x, 10}});
    };
    if (part == Part::apron_side) {
        line(c, TIES, 2.4, {{-17, -16}, {9, -15}});
        for (const double angle : {0.7, -0.5}) fill_oval(c, CLOTH, {-19, -16 + 5 * angle}, 5, 3, angle);
        return shaded_part(c, [](Ctx& c) {
            c.moveTo(13, -50);
            c.quadraticCurveTo(20, -46, 20.5, -30);
            c.lineTo(21.5, 5);
            c.lineTo(5, 5);
            c.quadraticCurveTo(6, -30, 13, -50);
            c.closePath();
        }, CLOTH, -50, 5, {.pattern = stripes});
    }
    c.translate(0, 32);
    if (part == Part::apron_back) {
        line(c, TIES, 2.4, {{-26, -46}, {26, -46}});
        for (const double side : {-1.0, 1.0}) {
            line(c, TIES, 2.4, {{8 * side, -91}, {5 * side, -85}});
            line(c, TIES, 2.4, {{2 * side, -44}, {6 * side, -32}});
            shaded_part(c, [&](Ctx& c) { c.ellipse(7 * side, -46, 7, 4, 0.5 * side, 0, TAU); }, CLOTH, -51, -41);
        }
        return fill_disc(c, TIES, {0, -46}, 2.6);
    }
    for (const double side : {-1.0, 1.0}) {
        line(c, TIES, 2, {{12 * side, -82}, {6 * side, -93}});
        line(c, TIES, 2.4, {{19 * side, -48}, {26 * side, -50}});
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
    }, CLOTH, -84, -27, {.pattern = stripes});
    box({-9, -50, 18, 13}, 3.5, "#FFE8EA");
    c.fillStyle = PALETTE.butter_deep;
    heart(c, 0, -46, 3.6);
}

void Painter::shoe(bool aside) {
    const DrawFunction shape = aside ? DrawFunction([](Ctx& c) {
        c.moveTo(-7, -4);
        c.quadraticCurveTo(2, -6, 8, -2);
        c.quadraticCurveTo(15, -1, 15, 3);
        c.quadraticCurveTo(15, 6, 10, 6);
        c.lineTo(-6, 6);
        c.quadraticCurveTo(-9, 6, -9, 2);
        c.quadraticCurveTo(-9, -3, -7, -4);
        c.closePath();
    }) : DrawFunction([](Ctx& c) { c.ellipse(0, 1, 11, 5.5, 0, 0, TAU); });
    shaded_part(c, shape, shade(SHOES), -5, 6, {.pattern = [&](Ctx& c) { fill_oval(c, "rgba(255,255,255,.25)", {aside ? 5.0 : -2.0, aside ? -1.0 : -2.0}, 5, 1.5); }});
}

void Painter::paint(Part part) {
    switch (part) {
        case Part::chair: return chair();
        case Part::chair_arm:
            box({-13, -50, 26, 50}, 12, CHAIR_ARM);
            return shaded_part(c, [](Ctx& c) { c.ellipse(0, -49, 14, 6, 0, 0, TAU); }, mix(CHAIR_ARM, "#ffffff", 0.15), -55, -43);
        case Part::shadow: return soft_shadow(c, 0, 0, 44, 6, 0.2);
        case Part::phone:
        case Part::book:
        case Part::wand: return held(part);
        case Part::pillow:
        case Part::duvet: return bedding(part);
        case Part::torso_front:
        case Part::torso_back:
        case Part::torso_side: return torso(part);
        case Part::apron_front:
        case Part::apron_back:
        case Part::apron_side: return apron(part);
        case Part::neck:
            fill_box(c, skin, {-7, -9, 14, 12}, 4);
            return fill_box(c, skin_shadow(skin), {-7, -9, 14, 5}, 2);
        case Part::upper_arm: return limb(19, 15, 13, sleeve);
        case Part::fore_arm: return limb(16, 13, 11, sleeve);
        case Part::hand: return shaded_part(c, [](Ctx& c) { c.ellipse(0, 2, 6.2, 5.6, 0, 0, TAU); }, skin, -4, 8);
        case Part::thigh: return limb(14, 16, 15, trousers);
        case Part::shin: return limb(14, 15, 14, mix(trousers, INK, 0.06));
        case Part::thigh_sit: return box({-11, 0, 22, 18}, 9, trousers);
        case Part::shin_sit: return box({-9, 0, 18, 22}, 7, mix(trousers, INK, 0.12));
        case Part::shoe: return shoe(false);
        case Part::shoe_side: return shoe(true);
        case Part::back_hair: return draw_human_back_hair(c, look);
        case Part::back_hair_side: return draw_human_back_hair_side(c, look);
        case Part::head_behind: return draw_human_head_behind(c, look);
        case Part::armful:
        case Part::head:
        case Part::head_side: break;  // they change all the time
    }
}

bool of_head(Part part) { return part >= Part::back_hair; }
bool is_torso(Part part) { return part >= Part::torso_front && part <= Part::torso_side; }
// Hands and shoes turn with their bones, but never stretch.
bool keeps_its_shape(Part part) { return part == Part::hand || part == Part::shoe || part == Part::shoe_side || part == Part::wand; }

HumanMood mood_of(const HumanFigureOptions& now) {
    switch (now.pose) {
        case HumanPose::sit_busy:
        case HumanPose::sofa_read: return HumanMood::busy;
        case HumanPose::sit_wand: return HumanMood::coaxing;
        default: return now.mood;
    }
}

BodyPose bones_of(const HumanFigureOptions& now, BodyPose pose) {
    if (now.reach_target) {
        const Vec2 to = (*now.reach_target - Vec2{now.x, now.y}) * (1 / now.scale), chest = placed(SKELETON, pose)[CHEST].at();
        set_arm(pose, -1, {2, -47}, Vec2{now.facing < 0 ? -to.x : to.x, to.y} - chest);
    }
    return placed(SKELETON, pose);
}

}  // namespace

HumanFigure::HumanFigure() : blender_(std::make_unique<PoseBlender>()) {}
HumanFigure::~HumanFigure() = default;
HumanFigure::HumanFigure(HumanFigure&&) noexcept = default;
HumanFigure& HumanFigure::operator=(HumanFigure&&) noexcept = default;

void HumanFigure::update(const HumanFigureOptions& now, double dt) {
    const bool changed = fresh_ || now.pose != now_.pose;
    if (changed) blender_->change(fresh_ ? 0 : 0.12);
    since_ = changed ? 0 : since_ + dt;
    clock_ += dt;
    blink_ -= dt;
    if (blink_ < -BLINK_SECONDS) blink_ = 2.5 + 2.5 * system_random();
    now_ = now;
    fresh_ = false;
    blender_->step(clip_of(now.pose)(now.pose_time.value_or(since_)), dt);
}

Vec2 HumanFigure::hand() const {
    const Vec2 at = bones_of(now_, blender_->pose())[now_.pose == HumanPose::walk_side_carry || now_.reach_target ? HAND_L : HAND_R].at() * now_.scale;
    return {now_.x + (now_.facing < 0 ? -at.x : at.x), now_.y + at.y};
}

void HumanFigure::draw(Ctx& c) {
    const BodyPose bones = bones_of(now_, blender_->pose());
    const HumanMood mood = mood_of(now_);
    const bool asleep = now_.pose == HumanPose::sleep || now_.pose == HumanPose::sofa_lie;
    const HumanHead head{now_.look, mood, snapped(std::clamp(now_.gaze, -1.0, 1.0), 1 / 32.), blink_ < 0, asleep};
    const double tilt = mood == HumanMood::busy ? 0.12 : mood == HumanMood::scolding ? -0.08 : 0;
    const uint64_t look = hash_of(HumanHead{now_.look}.key(), now_.look.top_colour.index());

    auto kept = c.scoped_save();
    c.translate(now_.x, now_.y);
    c.scale(now_.facing < 0 ? -now_.scale : now_.scale, now_.scale);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    for (const Placed& p : parts_of(now_.pose)) {
        if (!now_.shows_bedding && (p.part == Part::pillow || p.part == Part::duvet)) continue;
        auto on_bone = c.scoped_save();
        if (p.bone != FLOOR) {
            BonePose bone = bones[size_t(p.bone)];
            if (keeps_its_shape(p.part)) bone.sx = bone.sy = 1;
            c.transform(bone.transform());
        }
        c.translate(p.x, p.y);
        c.scale(p.mirrored ? -p.size : p.size, p.size);
        if (of_head(p.part)) {
            c.rotate(tilt);
            c.scale(HUMAN_HEAD);
        }
        c.lineWidth = now_.line_width / (of_head(p.part) ? HUMAN_HEAD : 1);
        if (p.part == Part::armful) {
            if (now_.draw_armful) now_.draw_armful(c);
            continue;
        }
        if (p.part == Part::head) draw_human_head(c, head);
        else if (p.part == Part::head_side) draw_human_head_side(c, head);
        else draw_cached(c, hash_of("human part", look, p.part, p.far, now_.line_width), [&] { Painter(c, now_.look, p.far).paint(p.part); });
        if (!now_.wears_apron || !is_torso(p.part)) continue;
        const Part apron = Part(int(Part::apron_front) + int(p.part) - int(Part::torso_front));
        const uint64_t apron_key = hash_of("human apron", apron, now_.line_width);
        draw_cached(c, apron_key, [&] { Painter(c, now_.look, false).paint(apron); });
    }
    if (now_.pose == HumanPose::sit_wand) {
        const BonePose& hand = bones[HAND_L];
        const Vec2 top = BonePose{hand.x, hand.y, hand.angle}.transform() * Vec2{-12, -19};
        wand_string(c, top, now_.wand_string_end.value_or(top + Vec2{-6 + 6 * std::sin(1.6 * clock_), 26 + 2 * std::cos(2.1 * clock_)}), clock_);
    }
    if (mood == HumanMood::bliss && !asleep && now_.shows_hearts) hearts(c, clock_, extra_hair_height(now_.look));
}

}  // namespace tuft
