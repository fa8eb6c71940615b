#include "figures/internal/fip_head.h"

#include "art/shading.h"

namespace tuft {

namespace {

constexpr double EYE_Y = -2.2;
constexpr double EYE_ASPECT = 1.32;  // the height of an eye, divided by its width

// ---- ears ----

// Builds the path of an ear. The left end of its base is near x, and its tip leans to the right by `lean` units.
void ear_path(Ctx& c, Ears kind, double x, double lean) {
    switch (kind) {
        case Ears::round:
            c.moveTo(x - 3, -6);
            c.quadraticCurveTo(x - 2, -19, x + 3 + lean, -17);
            c.quadraticCurveTo(x + 9, -14, x + 7.3, -8);
            break;
        case Ears::folded:
            c.moveTo(x - 3, -8);
            c.quadraticCurveTo(x + 2, -17, x + 9, -10);
            c.lineTo(x + 6, -7);
            break;
        case Ears::pointy:
        case Ears::tufted:
            c.moveTo(x - 3, -6);
            c.quadraticCurveTo(x - 1, -14, x + 1 + lean, -20);
            c.quadraticCurveTo(x + 5, -14, x + 7.3, -8);
    }
    c.closePath();
}

void inner_ear(Ctx& c, const Coat& coat, bool is_round, double x, double lean) {
    CanvasGradient pink = c.createLinearGradient(0, -16, 0, -8);
    pink.addColorStop(0, PALETTE.rose);
    pink.addColorStop(1, PALETTE.rose_deep);
    c.fillStyle = pink;
    c.beginPath();
    c.moveTo(x, -8);
    c.quadraticCurveTo(x + 0.5, -12, x + 1.5 + lean, is_round ? -14 : -16);
    c.quadraticCurveTo(x + 4, -12, x + 5.5, -9);
    c.closePath();
    c.fill();
    const Colour hair = mix(coat.base, PALETTE.cream, 0.7);
    line(c, hair, 0.9, {{x + 0.6, -8.3}, {x + 1.4, -11.6}});
    line(c, hair, 0.9, {{x + 2.4, -8.4}, {x + 2.9, -12.4}});
    line(c, hair, 0.9, {{x + 4.2, -8.8}, {x + 3.9, -11.2}});
}

// Draws the dark tuft at the tip of an ear, like a single brush stroke.
void ear_tuft(Ctx& c, Colour ear_colour, double x, double lean) {
    const double tip = x + 1 + lean;
    c.fillStyle = mix(ear_colour, INK, 0.45);
    c.beginPath();
    c.moveTo(tip - 1.2, -16.6);
    c.quadraticCurveTo(tip - 0.5, -20, tip + 1.4 * lean, -26);
    c.quadraticCurveTo(tip + 0.9, -20, tip + 2.2, -17);
    c.quadraticCurveTo(tip + 0.2, -18.6, tip - 1.2, -16.6);
    c.fill();
}

void ear(Ctx& c, const Coat& coat, Ears kind, double x, double lean, Colour colour, double angle) {
    const auto kept = c.scoped_save();
    const Vec2 base{x + 2, -8};
    c.translate(base.x, base.y);
    c.rotate(angle);
    c.translate(-x - 2, 8);
    shaded_part(c, [&](Ctx& c) { ear_path(c, kind, x, lean); }, colour, -21, -6);
    if (kind != Ears::folded) inner_ear(c, coat, kind == Ears::round, x, lean);
    if (kind == Ears::tufted) ear_tuft(c, colour, x, lean);
}

// ---- the skull and its markings ----

void skull_path(Ctx& c, bool is_fluffy) {
    c.moveTo(0.5, -13);
    if (is_fluffy) {  // two soft locks on each cheek
        c.bezierCurveTo(9.5, -13, 14.7, -7.5, 14.7, 1.2);
        c.bezierCurveTo(17.9, 1.6, 18.9, 5.4, 15.9, 6.6);
        c.bezierCurveTo(17.1, 8.6, 14.5, 11.6, 9.1, 10.4);
        c.quadraticCurveTo(5.5, 12, 0.5, 12);
        c.quadraticCurveTo(-4.5, 12, -8.1, 10.4);
        c.bezierCurveTo(-13.5, 11.6, -16.1, 8.6, -14.9, 6.6);
        c.bezierCurveTo(-17.9, 5.4, -16.9, 1.6, -13.7, 1.2);
        c.bezierCurveTo(-13.7, -7.5, -8.5, -13, 0.5, -13);
        return c.closePath();
    }
    c.bezierCurveTo(9.5, -13, 15, -7.5, 15, 1);
    c.bezierCurveTo(15, 8, 9, 12, 1.5, 12);
    c.bezierCurveTo(-7, 12, -14, 8, -14, 1);
    c.bezierCurveTo(-14, -7, -8.5, -13, 0.5, -13);
    c.closePath();
}

// Draws a curved wedge that points up to the forehead. Its base is the line from (x0, base_y) to (x1, base_y). tip_y is
// the y coordinate of the curve's control point. The wedge itself is only half as high.
void wedge(Ctx& c, Colour colour, double x0, double x1, double base_y, double tip_y) {
    c.fillStyle = colour;
    c.beginPath();
    c.moveTo(x0, base_y);
    c.quadraticCurveTo((x0 + x1) / 2, tip_y, x1, base_y);
    c.closePath();
    c.fill();
}

void coat_marks(Ctx& c, const Coat& coat, double shift) {
    switch (coat.pattern) {
        case Pattern::tabby:
            line(c, coat.mark, 2.2, {{0, -13}, {1, -8}});
            line(c, coat.mark, 2.2, {{3.5, -13.5}, {3.5, -8.5}});
            line(c, coat.mark, 2.2, {{7, -13}, {6, -8}});
            line(c, coat.mark, 2.2, {{15, -0.5}, {11, 0.5}});
            line(c, coat.mark, 2.2, {{19, 3.5}, {11.5, 3.5}});
            line(c, coat.mark, 2.2, {{-14, -0.5}, {-10, 0.5}});
            line(c, coat.mark, 2.2, {{-18, 3.5}, {-10.5, 3.5}});
            break;
        case Pattern::patches: fill_oval(c, coat.second_mark, {-7, -7}, 8, 7); break;
        case Pattern::tuxedo:
            fill_oval(c, coat.mark, {4 + shift, 9}, 8.5, 6.5);
            wedge(c, coat.mark, 1.5 + shift, 5.5 + shift, 5, -9);
            break;
        case Pattern::bicolour:
            fill_oval(c, coat.mark, {3.5 + shift, 8}, 10.5, 7.5);
            wedge(c, coat.mark, 0.5 + shift, 6.5 + shift, 4, -13);
            break;
        case Pattern::points: {
            CanvasGradient mask = c.createRadialGradient(3.5 + shift, 4, 1, 3.5 + shift, 3, 13);
            mask.addColorStop(0, coat.mark);
            mask.addColorStop(0.55, coat.mark);
            mask.addColorStop(1, coat.mark.with_alpha(0));
            c.fillStyle = mask;
            c.fillRect(-15, -14, 32, 28);
            break;
        }
        case Pattern::spots:
            fill_disc(c, coat.mark, {-6, -7}, 1.8);
            fill_disc(c, coat.mark, {-9, -1}, 1.8);
            break;
        case Pattern::solid:
        case Pattern::socks: break;
    }
}

void face_marks(Ctx& c, const Coat& coat, FaceMark face, double shift) {
    switch (face) {
        case FaceMark::blaze: wedge(c, coat.face_mark, 1 + shift, 6 + shift, 5, -16); break;
        case FaceMark::mask: fill_oval(c, coat.face_mark.with_alpha(0.85f), {3.5 + shift, -1}, 13, 4.8); break;
        case FaceMark::eyebrow: fill_oval(c, coat.face_mark, {-2 + shift, -7}, 4, 2.6, -0.2); break;
        case FaceMark::none:
        case FaceMark::freckles: break;  // features() draws the freckles
    }
    if (coat.has_light_chest) {
        const Colour muzzle = mix(coat.base, "#ffffff", 0.6).with_alpha(0.6f);
        fill_oval(c, muzzle, {1.6 + shift, 6.4}, 3.9, 3.1);
        fill_oval(c, muzzle, {5.6 + shift, 6.4}, 3.9, 3.1);
    }
}

// ---- eyes ----

struct Eye {
    double x, rx, ry;
    Colour colour;
};

// How large the pupils of an open eye are.
struct EyeStyle {
    bool is_focused = false;  // whether the Fip watches something closely; its pupils are then larger, unless wide
    double pupil_size = 0;    // −1 is narrow, 0 is normal, 1 is wide
};

void open_eye(Ctx& c, const Eye& eye, const EyeStyle& style = {}) {
    const auto [x, rx, ry, colour] = eye;
    fill_oval(c, mix(colour, INK, 0.7), {x, EYE_Y}, rx, ry);
    CanvasGradient iris = c.createRadialGradient(x, EYE_Y + 0.55 * ry, 0.3, x, EYE_Y + 0.2 * ry, 1.05 * ry);
    iris.addColorStop(0, mix(colour, "#ffffff", 0.55));
    iris.addColorStop(0.55, colour);
    iris.addColorStop(1, mix(colour, INK, 0.42));
    c.fillStyle = iris;
    c.beginPath();
    c.ellipse(x, EYE_Y + 0.15, rx - 0.6, ry - 0.6, 0, 0, TAU);
    c.fill();

    const double pupil_width = lerp(style.is_focused ? 0.74 : 0.58, 0.9, style.pupil_size);
    const double pupil_height = lerp(style.is_focused ? 0.76 : 0.64, 0.9, style.pupil_size);
    fill_oval(c, INK, {x + 0.15, EYE_Y + 0.4}, pupil_width * rx, pupil_height * ry);

    // a large highlight above and a small one below
    const double r = ry / EYE_ASPECT;
    fill_oval(c, "#ffffff", {x - 0.3 * rx, EYE_Y - 0.34 * ry}, 0.38 * rx, 0.36 * r);
    fill_oval(c, "#ffffff", {x + 0.38 * rx, EYE_Y + 0.42 * ry}, 0.17 * rx, 0.17 * r);
}

// Draws the line above an open eye. The line is the upper half of an oval, shortened at both ends by `gap` × 180°.
void upper_lid(Ctx& c, const Eye& eye, Colour ink, double gap) {
    c.strokeStyle = ink;
    c.lineWidth = 1.6;
    c.beginPath();
    c.ellipse(eye.x, EYE_Y, eye.rx + 0.15, eye.ry + 0.15, 0, (1 + gap) * PI, (2 - gap) * PI);
    c.stroke();
}

// Draws an eye whose upper half is covered by its lid. The lid is arched, and lower on the side of the cheek, because a
// straight lid looks angry. `outward` is the direction toward that cheek: −1 for left, 1 for right.
void half_shut_eye(Ctx& c, const Eye& eye, Colour ink, int outward) {
    const double reach = eye.rx + 0.1, bottom = EYE_Y + eye.ry + 1;
    const Vec2 inner{eye.x - outward * reach, EYE_Y - 0.3}, outer{eye.x + outward * reach, EYE_Y + 1.5};
    const Vec2 top{eye.x, EYE_Y - 1.5};
    {
        const auto kept = c.scoped_save();
        c.beginPath();
        c.moveTo(inner.x, inner.y);
        c.quadraticCurveTo(top.x, top.y, outer.x, outer.y);
        c.lineTo(outer.x, bottom);
        c.lineTo(inner.x, bottom);
        c.clip();
        open_eye(c, eye);
    }
    line(c, ink, 1.7, {inner, top, outer});
}

void shut_eye(Ctx& c, const Eye& eye, Colour ink, bool is_happy) {
    if (!is_happy) {
        const double y = EYE_Y + 0.4;
        return line(c, ink, 1.8, {{eye.x - eye.rx, y}, {eye.x, EYE_Y + 3.2}, {eye.x + eye.rx, y}});
    }
    c.strokeStyle = ink;
    c.lineWidth = 1.9;
    c.beginPath();
    c.ellipse(eye.x, EYE_Y + 2.2, 0.95 * eye.rx, 0.95 * eye.ry / EYE_ASPECT, 0, 1.15 * PI, 1.85 * PI);
    c.stroke();
}

void eye(Ctx& c, const Coat& coat, const FipHead& head, const Eye& eye) {
    if (!head.eyes_are_open()) return shut_eye(c, eye, coat.eye_line, head.happy);
    const bool is_half_shut = head.eyes == FipEyes::half_closed || (head.drowsy && head.eyes == FipEyes::open);
    if (is_half_shut) return half_shut_eye(c, eye, coat.eye_line, eye.x < 3 ? -1 : 1);
    open_eye(c, eye, {.is_focused = head.eyes == FipEyes::focus, .pupil_size = head.pupils});
    // Wide eyes are so close together that their lines would meet, so these are shorter.
    const double gap = head.eyes == FipEyes::wide ? 0.2 : 0.06;
    upper_lid(c, eye, mix(INK, coat.base, 0.08), gap);
}

void eyes(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head) {
    const auto [far, near] = eyes_of(head);
    const auto far_colour = head.swaps_eye_colours ? look.right_eye : look.left_eye;
    const auto near_colour = head.swaps_eye_colours ? look.left_eye : look.right_eye;
    const double shift = head.feature_shift();  // eyes_of() adds this, but the context is already moved by it
    eye(c, coat, head, {far.at.x - shift, far.rx, far.ry, EYES[far_colour].colour});
    eye(c, coat, head, {near.at.x - shift, near.rx, near.ry, EYES[near_colour].colour});
}

// ---- the rest of the face ----

// The upper lip, from left to right: two curves that meet under the nose.
constexpr Vec2 LIP[] = {{1, 7.6}, {2.4, 9}, {3.6, 7.3}, {4.8, 9}, {6.2, 7.6}};

// Draws the inside of an open mouth, below the upper lip. `opening` is 0 to 1.
void open_mouth(Ctx& c, double opening) {
    const double depth = 1.5 + 2.6 * opening;
    c.fillStyle = INK;
    c.beginPath();
    c.moveTo(LIP[0].x, LIP[0].y);
    c.quadraticCurveTo(LIP[1].x, LIP[1].y, LIP[2].x, LIP[2].y);
    c.quadraticCurveTo(LIP[3].x, LIP[3].y, LIP[4].x, LIP[4].y);
    c.bezierCurveTo(LIP[4].x, LIP[4].y + 1.3 * depth, LIP[0].x, LIP[0].y + 1.3 * depth, LIP[0].x, LIP[0].y);
    c.fill();
    fill_oval(c, PALETTE.rose, {3.6, 7.6 + 0.72 * depth}, 1.5, 0.2 * depth);
}

void nose(Ctx& c, Colour colour) {
    c.fillStyle = colour;
    c.strokeStyle = outline_colour(colour, 0.5);
    c.lineWidth = 0.8;
    c.beginPath();
    c.moveTo(1.1, 3.5);
    c.quadraticCurveTo(3.6, 2.3, 6.1, 3.5);
    c.quadraticCurveTo(5.5, 5.6, 3.6, 6.4);
    c.quadraticCurveTo(1.7, 5.6, 1.1, 3.5);
    c.closePath();
    c.fill();
    c.stroke();
    fill_oval(c, "rgba(255,255,255,.7)", {3, 3.8}, 1.2, 0.55);
}

void mouth_and_nose(Ctx& c, const Coat& coat, Colour nose_colour, const FipHead& head) {
    if (head.mouth > 0.05) open_mouth(c, head.mouth);
    if (head.tongue) fill_oval(c, "#F48FAA", {6.6, 9.2}, 2.4, 1.5, 0.35);
    nose(c, nose_colour);
    line(c, coat.mouth_line, 1.2, {{3.6, 6.4}, {3.6, 7.3}});
    line(c, coat.mouth_line, 1.2, {LIP[2], LIP[1], LIP[0]});
    line(c, coat.mouth_line, 1.2, {LIP[2], LIP[3], LIP[4]});
}

void whiskers(Ctx& c, const Coat& coat, double front) {
    const Colour hair = (is_dark(coat.base) ? PALETTE.cream : mix(coat.base, INK, 0.42)).with_alpha(0.7f);
    const double left = -12 - 2 * front;
    struct Whisker {
        Vec2 root, tip;
    };
    const Whisker all[] = {
        {{11, 4.6}, {21, 2.6}}, {{11, 6.6}, {21, 7.8}}, {{-4, 4.6}, {left, 3 - 0.4 * front}}, {{-4, 6.6}, {left, 7.8}}};
    for (const auto& [root, tip] : all) {
        const Vec2 arch{(root.x + tip.x) / 2, (root.y + tip.y) / 2 - 1.2};
        line(c, hair, 0.75, {root, arch, tip});
    }
}

void features(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head) {
    const double shift = head.feature_shift();
    const auto kept = c.scoped_save();
    c.translate(shift, 0);
    eyes(c, coat, look, head);
    if (look.face == FaceMark::freckles)
        for (const Vec2 freckle : {Vec2{0, 7.5}, {2, 9.5}, {5.5, 9.5}, {7.5, 7.5}})
            fill_disc(c, shadow_colour(0.42), freckle, 0.8);
    mouth_and_nose(c, coat, NOSES[look.nose].colour, head);
    whiskers(c, coat, head.front);

    // pink cheeks, clipped to the face
    c.beginPath();
    c.translate(-shift, 0);
    skull_path(c, coat.is_fluffy);
    c.clip();
    for (const double x : {-5.8 + 0.8 * head.front, 11.8})
        fill_oval(c, "rgba(240,140,150,.45)", {x + shift, 4.9}, 3.1, 1.9);
}

}  // namespace

void head_marks(Ctx& c, const Coat& coat, FaceMark face, double shift) {
    coat_marks(c, coat, shift);
    face_marks(c, coat, face, shift);
}

std::array<FipEye, 2> eyes_of(const FipHead& head) {
    const auto eye = [&](double x, double r) {
        if (head.eyes == FipEyes::wide && head.eyes_are_open()) r *= 1.12;
        // An eye near the edge of the face looks narrower, as on a round head.
        constexpr double FACE_EDGE = 12.9;
        const double overlap = std::max(0.0, x + r + head.feature_shift() - FACE_EDGE);
        return FipEye{{x - overlap / 2 + head.feature_shift(), EYE_Y}, r - overlap / 2, r * EYE_ASPECT};
    };
    const double front = head.front;
    return {eye(-1.5 - 0.5 * front, 3.55 + 0.45 * front), eye(8.3 + 0.5 * front, 4.15 - 0.15 * front)};
}

uint64_t FipHead::key() const {
    return hash_of(front, gaze, ears, eyes, pupils, ear_flick, mouth, tongue, happy, blink, drowsy, swaps_eye_colours);
}

void draw_ears(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head) {
    double near_angle = 0, far_angle = 0;
    if (head.ears == FipEars::flat) {
        near_angle = look.ears == Ears::folded ? 0.3 : 0.9;  // folded ears are nearly flat already
        far_angle = -near_angle;
    } else if (head.ears == FipEars::forward || head.ears == FipEars::twitch) {
        near_angle = 0.2;
        far_angle = 0.12;
    }
    const double flick = head.ears == FipEars::twitch ? -head.ear_flick : 0;
    const Colour far_colour = mix(coat.ear, INK, 0.12 * (1 - head.front));
    if (head.front > 0.5) {  // from the front, the far ear is the mirror image of the near one
        const auto kept = c.scoped_save();
        c.translate(1, 0);
        c.scale(-1, 1);
        ear(c, coat, look.ears, 5, 1, far_colour, near_angle + flick);
    } else {
        ear(c, coat, look.ears, -9 - 2 * head.front, -1, far_colour, far_angle + flick);
    }
    ear(c, coat, look.ears, 5, 1, coat.ear, near_angle);
}

void draw_skull(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head) {
    const auto marks = [&](Ctx& c) { head_marks(c, coat, look.face, head.feature_shift()); };
    shaded_part(c, [&](Ctx& c) { skull_path(c, coat.is_fluffy); }, coat.base, -13, 12, {.pattern = marks});
    features(c, coat, look, head);
    draw_wear(c, look, head);
}

void draw_head(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head) {
    draw_ears(c, coat, look, head);
    draw_skull(c, coat, look, head);
}

}  // namespace tuft
