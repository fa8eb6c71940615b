#include "figures/internal/fip_head.h"

#include "art/shading.h"

namespace tuft {

namespace {

constexpr double EYE_Y = -2.2, EYE_HEIGHT = 1.32;  // the height goes by the width

// ---- ears ----

// The ear whose base begins at x; its tip leans by `lean`.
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

void inner_ear(Ctx& c, const Coat& coat, bool round, double x, double lean) {
    CanvasGradient pink = c.createLinearGradient(0, -16, 0, -8);
    pink.addColorStop(0, PALETTE.rose);
    pink.addColorStop(1, PALETTE.rose_deep);
    c.fillStyle = pink;
    c.beginPath();
    c.moveTo(x, -8);
    c.quadraticCurveTo(x + 0.5, -12, x + 1.5 + lean, round ? -14 : -16);
    c.quadraticCurveTo(x + 4, -12, x + 5.5, -9);
    c.closePath();
    c.fill();
    const Colour hair = mix(coat.base, PALETTE.cream, 0.7);
    line(c, hair, 0.9, {{x + 0.6, -8.3}, {x + 1.4, -11.6}});
    line(c, hair, 0.9, {{x + 2.4, -8.4}, {x + 2.9, -12.4}});
    line(c, hair, 0.9, {{x + 4.2, -8.8}, {x + 3.9, -11.2}});
}

void ear(Ctx& c, const Coat& coat, Ears kind, double x, double lean, Colour colour, double angle) {
    auto kept = c.scoped_save();
    c.translate(x + 2, -8);
    c.rotate(angle);
    c.translate(-x - 2, 8);
    shaded_part(c, [&](Ctx& c) { ear_path(c, kind, x, lean); }, colour, -21, -6);
    if (kind != Ears::folded) inner_ear(c, coat, kind == Ears::round, x, lean);
    if (kind == Ears::tufted) {  // one stroke of a brush
        const double tip = x + 1 + lean;
        c.fillStyle = mix(colour, INK, 0.45);
        c.beginPath();
        c.moveTo(tip - 1.2, -16.6);
        c.quadraticCurveTo(tip - 0.5, -20, tip + 1.4 * lean, -26);
        c.quadraticCurveTo(tip + 0.9, -20, tip + 2.2, -17);
        c.quadraticCurveTo(tip + 0.2, -18.6, tip - 1.2, -16.6);
        c.fill();
    }
}

// ---- the skull and its markings ----

void skull_path(Ctx& c, bool fluffy) {
    c.moveTo(0.5, -13);
    if (fluffy) {  // two soft locks on each cheek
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

// A wedge up the forehead, from the foot at x0 over the tip to the foot at x1.
void wedge(Ctx& c, Colour colour, double x0, double x1, double foot, double tip) {
    c.fillStyle = colour;
    c.beginPath();
    c.moveTo(x0, foot);
    c.quadraticCurveTo((x0 + x1) / 2, tip, x1, foot);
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
        case FaceMark::freckles: break;  // features() dots them between eyes and mouth
    }
    if (coat.light_chest) {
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

void open_eye(Ctx& c, const Eye& eye, bool focus = false, double widened = 0) {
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
    fill_oval(c, INK, {x + 0.15, EYE_Y + 0.4}, lerp(focus ? 0.74 : 0.58, 0.9, widened) * rx, lerp(focus ? 0.76 : 0.64, 0.9, widened) * ry);
    const double r = ry / EYE_HEIGHT;
    fill_oval(c, "#ffffff", {x - 0.3 * rx, EYE_Y - 0.34 * ry}, 0.38 * rx, 0.36 * r);
    fill_oval(c, "#ffffff", {x + 0.38 * rx, EYE_Y + 0.42 * ry}, 0.17 * rx, 0.17 * r);
}

// The line over an open eye. It stops early by `end` of a half turn.
void upper_lid(Ctx& c, const Eye& eye, Colour ink, double end) {
    c.strokeStyle = ink;
    c.lineWidth = 1.6;
    c.beginPath();
    c.ellipse(eye.x, EYE_Y, eye.rx + 0.15, eye.ry + 0.15, 0, (1 + end) * PI, (2 - end) * PI);
    c.stroke();
}

// An eye that a heavy lid covers down to its middle: the coat goes on over it. The lid is arched and hangs toward the cheek (`outward`, −1 or
// 1); a straight one looks cross.
void half_shut_eye(Ctx& c, const Eye& eye, Colour ink, int outward) {
    const double reach = eye.rx + 0.1, bottom = EYE_Y + eye.ry + 1;
    const Vec2 inner{eye.x - outward * reach, EYE_Y - 0.3}, outer{eye.x + outward * reach, EYE_Y + 1.5}, top{eye.x, EYE_Y - 1.5};
    {
        auto kept = c.scoped_save();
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

void shut_eye(Ctx& c, const Eye& eye, Colour ink, bool happy) {
    if (!happy) return line(c, ink, 1.8, {{eye.x - eye.rx, EYE_Y + 0.4}, {eye.x, EYE_Y + 3.2}, {eye.x + eye.rx, EYE_Y + 0.4}});
    c.strokeStyle = ink;
    c.lineWidth = 1.9;
    c.beginPath();
    c.ellipse(eye.x, EYE_Y + 2.2, 0.95 * eye.rx, 0.95 * eye.ry / EYE_HEIGHT, 0, 1.15 * PI, 1.85 * PI);
    c.stroke();
}

void eyes(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& h) {
    const Colour ink = coat.eye_line;
    const auto [far, near] = eyes_of(h);
    const auto [far_one, near_one] =
        h.swaps_eye_colours ? std::pair(look.right_eye, look.left_eye) : std::pair(look.left_eye, look.right_eye);
    for (const auto& [place, colour] : {std::pair(far, EYES[far_one].colour), {near, EYES[near_one].colour}}) {
        const Eye e{place.at.x - h.feature_shift(), place.rx, place.ry, colour};
        if (!h.eyes_are_open()) {
            shut_eye(c, e, ink, h.happy);
        } else if (h.eyes == FipEyes::slow || (h.drowsy && h.eyes == FipEyes::open)) {
            half_shut_eye(c, e, ink, e.x < 3 ? -1 : 1);
        } else {
            open_eye(c, e, h.eyes == FipEyes::focus, h.pupils);
            upper_lid(c, e, mix(INK, coat.base, 0.08), h.eyes == FipEyes::wide ? 0.2 : 0.06);  // the lids of wide eyes would meet over the nose
        }
    }
}

// ---- the rest of the face ----

void mouth_and_nose(Ctx& c, Colour ink, Colour nose, const FipHead& h) {
    // The jaw drops from the upper lip, which stays.
    constexpr Vec2 LIP[] = {{1, 7.6}, {2.4, 9}, {3.6, 7.3}, {4.8, 9}, {6.2, 7.6}};
    if (h.mouth > 0.05) {
        const double low = 1.5 + 2.6 * h.mouth;
        c.fillStyle = INK;
        c.beginPath();
        c.moveTo(LIP[0].x, LIP[0].y);
        c.quadraticCurveTo(LIP[1].x, LIP[1].y, LIP[2].x, LIP[2].y);
        c.quadraticCurveTo(LIP[3].x, LIP[3].y, LIP[4].x, LIP[4].y);
        c.bezierCurveTo(LIP[4].x, LIP[4].y + 1.3 * low, LIP[0].x, LIP[0].y + 1.3 * low, LIP[0].x, LIP[0].y);
        c.fill();
        fill_oval(c, PALETTE.rose, {3.6, 7.6 + 0.72 * low}, 1.5, 0.2 * low);
    }
    if (h.tongue) fill_oval(c, "#F48FAA", {6.6, 9.2}, 2.4, 1.5, 0.35);

    c.fillStyle = nose;
    c.strokeStyle = outline_colour(nose, 0.5);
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

    line(c, ink, 1.2, {{3.6, 6.4}, {3.6, 7.3}});
    line(c, ink, 1.2, {LIP[2], LIP[1], LIP[0]});
    line(c, ink, 1.2, {LIP[2], LIP[3], LIP[4]});
}

void whiskers(Ctx& c, const Coat& coat, double front) {
    const Colour hair = (is_dark(coat.base) ? PALETTE.cream : mix(coat.base, INK, 0.42)).with_alpha(0.7f);
    const double left = -12 - 2 * front;
    const Vec2 lines[][2] = {{{11, 4.6}, {21, 2.6}}, {{11, 6.6}, {21, 7.8}}, {{-4, 4.6}, {left, 3 - 0.4 * front}}, {{-4, 6.6}, {left, 7.8}}};
    for (const auto& [root, tip] : lines) line(c, hair, 0.75, {root, {(root.x + tip.x) / 2, (root.y + tip.y) / 2 - 1.2}, tip});
}

void features(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& h) {
    auto kept = c.scoped_save();
    c.translate(h.feature_shift(), 0);
    eyes(c, coat, look, h);
    if (look.face == FaceMark::freckles)
        for (const Vec2 p : {Vec2{0, 7.5}, {2, 9.5}, {5.5, 9.5}, {7.5, 7.5}}) fill_disc(c, shadow_colour(0.42), {p.x, p.y}, 0.8);
    mouth_and_nose(c, coat.mouth_line, NOSES[look.nose].colour, h);
    whiskers(c, coat, h.front);

    c.beginPath();
    c.translate(-h.feature_shift(), 0);
    skull_path(c, coat.fluffy);
    c.clip();  // a blush stays on the face
    for (const double x : {-5.8 + 0.8 * h.front, 11.8}) fill_oval(c, "rgba(240,140,150,.45)", {x + h.feature_shift(), 4.9}, 3.1, 1.9);
}

}  // namespace

void head_marks(Ctx& c, const Coat& coat, FaceMark face, double shift) {
    coat_marks(c, coat, shift);
    face_marks(c, coat, face, shift);
}

std::array<FipEye, 2> eyes_of(const FipHead& h) {
    const auto eye = [&](double x, double r) {
        if (h.eyes == FipEyes::wide && h.eyes_are_open()) r *= 1.12;
        // An eye that comes near the edge of the face narrows, as it would on a round head.
        const double over = std::max(0.0, x + r + h.feature_shift() - 12.9);
        return FipEye{{x - over / 2 + h.feature_shift(), EYE_Y}, r - over / 2, r * EYE_HEIGHT};
    };
    return {eye(-1.5 - 0.5 * h.front, 3.55 + 0.45 * h.front), eye(8.3 + 0.5 * h.front, 4.15 - 0.15 * h.front)};
}

uint64_t FipHead::key() const {
    return hash_of(front, gaze, ears, eyes, pupils, ear_flick, mouth, tongue, happy, blink, drowsy, swaps_eye_colours);
}

void draw_ears(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& h) {
    const bool flat = h.ears == FipEars::flat, pricked = h.ears == FipEars::forward || h.ears == FipEars::twitch;
    const double laid = look.ears == Ears::folded ? 0.3 : 0.9;  // folded ears lie nearly flat as they are
    const double near_angle = flat ? laid : pricked ? 0.2 : 0;
    const double flick = h.ears == FipEars::twitch ? -h.ear_flick : 0;
    const Colour far_colour = mix(coat.ear, INK, 0.12 * (1 - h.front));
    if (h.front > 0.5) {  // a front face has two equal ears
        auto kept = c.scoped_save();
        c.translate(1, 0);
        c.scale(-1, 1);
        ear(c, coat, look.ears, 5, 1, far_colour, near_angle + flick);
    } else {
        ear(c, coat, look.ears, -9 - 2 * h.front, -1, far_colour, (flat ? -laid : pricked ? 0.12 : 0) + flick);
    }
    ear(c, coat, look.ears, 5, 1, coat.ear, near_angle);
}

void draw_skull(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& h) {
    shaded_part(c, [&](Ctx& c) { skull_path(c, coat.fluffy); }, coat.base, -13, 12,
                {.pattern = [&](Ctx& c) { head_marks(c, coat, look.face, h.feature_shift()); }});
    features(c, coat, look, h);
    draw_wear(c, look, h);
}

void draw_head(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& h) {
    draw_ears(c, coat, look, h);
    draw_skull(c, coat, look, h);
}

}  // namespace tuft
