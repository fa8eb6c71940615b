// Draws the Fip asleep and curled up: an oval body, with the tail around its front and the chin on the tail.
#include "art/shading.h"
#include "figures/fip.h"
#include "figures/internal/fip_head.h"

namespace tuft {

namespace {

// Places the markings for a body whose head end is on the left, so the fading mark of `points`
// sits at the rump, around x = 24. The tabby loop gives five stripes 7 units apart, with upper
// ends from x = −9 (i = −1) to x = 19 (i = 3).
void body_marks(Ctx& c, const Coat& coat) {
    switch (coat.pattern) {
        case Pattern::tabby:
            for (int i = -1; i <= 3; i++) line(c, coat.mark, 3, {{7. * i - 2, -24}, {7. * i + 3, -14}, {7. * i, -4}});
            break;
        case Pattern::patches:
            fill_oval(c, coat.mark, {10, -16}, 9, 7, 0.3);
            fill_oval(c, coat.second_mark, {-4, -6}, 7, 5);
            break;
        case Pattern::spots:
            for (const Vec2 spot : {Vec2{8, -17}, {16, -10}, {0, -18}, {12, -5}}) fill_disc(c, coat.mark, spot, 2.6);
            break;
        case Pattern::points: fading_mark(c, coat.mark, {24, -9}, 15, 15); break;
        case Pattern::tuxedo:
        case Pattern::bicolour:
        case Pattern::socks: fill_oval(c, coat.mark, {-6, -2}, 14, 6); break;
        case Pattern::solid: break;
    }
}

// The body comes first, so that the tail lies in front of it. The oval spans y = −23.5 to 1.5,
// which is roughly the range −24 to 1 given for the shading. If the oval changes, change that
// range too.
void body_and_tail(Ctx& c, const Coat& coat, Tail tail) {
    const auto smooth_path = [](Ctx& c) { c.ellipse(3, -11, 23, 12.5, 0, 0, TAU); };
    const auto marks = [&](Ctx& c) { body_marks(c, coat); };
    shaded_part(c, [&](Ctx& c) { fur_path(c, coat, smooth_path); }, coat.base, -24, 1, {.pattern = marks});

    // Each curve starts at the rump on the right. The long tail and the plume run left to the
    // chin, while the bob already ends at x = 16.
    switch (tail) {
        case Tail::long_tail: return draw_tail_along(c, coat, {24, -6, 22, 4, 0, 5, -20, 1}, tail, 8, 5);
        case Tail::plume: return draw_tail_along(c, coat, {24, -10, 22, -1, 0, -1.5, -18, -4}, tail, 7.5, 8);
        case Tail::bob: return draw_tail_along(c, coat, {24, -7, 26, -2, 22, 0, 16, -1}, tail, 8, 7);
    }
}

// Draws an ear whose base begins at x. Its tip leans to the right by `lean`.
void ear(Ctx& c, const Coat& coat, double x, double lean) {
    shaded_part(c, [&](Ctx& c) {
        c.moveTo(x - 2, -6);
        c.quadraticCurveTo(x, -13, x + 2 + lean, -16);
        c.quadraticCurveTo(x + 5, -12, x + 5.5, -7);
        c.closePath();
    }, coat.ear, -16, -6);

    // the inside of the ear
    c.fillStyle = PALETTE.rose;
    // Without a new path, the fill could also cover an outline that is still current on the
    // context.
    c.beginPath();
    c.moveTo(x - 0.5, -7);
    c.quadraticCurveTo(x + 1, -11.5, x + 2 + lean, -13);
    c.quadraticCurveTo(x + 3.6, -10.5, x + 5.5, -7.5);
    c.closePath();
    c.fill();
}

void face(Ctx& c, const Coat& coat, Colour nose) {
    // closed eyes
    c.strokeStyle = coat.eye_line;
    // Since y grows downward, these angles give the lower part of a circle, so the closed lids
    // sag. This sets only the stroke colour; the line width is the one the context already has.
    for (const double x : {-4.0, 5.0}) {
        c.beginPath();
        c.arc(x, -0.5, 3, 0.12 * PI, 0.88 * PI);
        c.stroke();
    }
    // whiskers
    const Colour whisker = mix(coat.base, PALETTE.cream, 0.55);
    // The face is symmetric about x = 0.5, not 0: the whiskers start at −6.5 and 7.5.
    for (const double side : {-1.0, 1.0}) {
        line(c, whisker, 0.8, {{7 * side + 0.5, 4}, {14 * side + 0.5, 3.5}});
        line(c, whisker, 0.8, {{7 * side + 0.5, 5.6}, {14 * side + 0.5, 6.1}});
    }
    fill_oval(c, nose, {0.5, 4}, 1.8, 1.3);
    // pink cheeks
    fill_oval(c, "rgba(229,138,140,.5)", {-8, 4.5}, 2.8, 1.6);
    fill_oval(c, "rgba(229,138,140,.5)", {9, 4.5}, 2.8, 1.6);
}

// The ears come first, so that the skull covers their bases. The shift of −3 centres the markings
// on this face: a tuxedo's patch moves from x = 4 to 1, and to 0.9 after the scaling.
void head(Ctx& c, const Coat& coat, const FipLook& look) {
    ear(c, coat, -9, -1);
    ear(c, coat, 5, 1);
    const auto marks = [&](Ctx& c) {
        c.scale(0.9, 0.92);  // head_marks() draws for the heads of the other poses, which are larger
        head_marks(c, coat, look.face, -3);
    };
    shaded_part(c, [](Ctx& c) { c.ellipse(0, 0, 13, 11, 0, 0, TAU); }, coat.base, -11, 11, {.pattern = marks});
    face(c, coat, NOSES[look.nose].colour);
}

}  // namespace

void draw_curled_fip(Ctx& c, double x, double y, const FipLook& look, double t, int dir, double scale) {
    const Coat coat(look);
    const auto kept = c.scoped_save();
    c.translate(x, y);
    c.scale((dir < 0 ? -1 : 1) * scale, scale);
    soft_shadow(c, 0, 1, 29, 6, 0.18);
    c.lineWidth = 1.7;
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    {
        const auto before_breath = c.scoped_save();
        // Scales about the ground line, so the body swells upward without leaving the ground. One
        // breath takes 2π / 1.6 ≈ 3.9 seconds. The scale stays outside the cached drawing, whose
        // key doesn't contain t.
        c.scale(1, 1 + 0.03 * std::sin(1.6 * t));
        draw_cached(c, hash_of("curled body", fip_look_key(look)), [&] { body_and_tail(c, coat, look.tail); });
    }
    draw_cached(c, hash_of("curled head", fip_look_key(look)), [&] {
        {
            // Ends before the paw is drawn, so the tilt of the head doesn't move the paw.
            const auto before_head = c.scoped_save();
            c.translate(-15, -12);
            c.rotate(-0.18);
            head(c, coat, look);
        }
        shaded_part(c, [](Ctx& c) { c.ellipse(-12, -1, 7, 3.6, 0, 0, TAU); }, coat.paw, -5, 3);  // a paw under the chin
    });
}

}  // namespace tuft
