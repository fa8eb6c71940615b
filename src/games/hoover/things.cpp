// Draws things on the floor of the lounge: toys, socks and dust bunnies.
#include "art/props.h"
#include "art/toys.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

static void striped_ball(Ctx& c) {
    cel_disc(c, {0, -8}, 8, PALETTE.rose_deep, 1.3, [](Ctx& c) {
        fill_box(c, PALETTE.cream, {-10, -10.5, 20, 5}, 0);
        fill_oval(c, "rgba(255,255,255,.5)", {-3, -12}, 2.6, 1.8, -0.5);
    });
}

static void feather_toy(Ctx& c) {
    line(c, PALETTE.plum, 1.6, {{-9, 0}, {-3, -6}});
    feather(c, {-4, -5}, 0.95, 22, PALETTE.sky_deep);
    feather(c, {-4, -4}, 0.5, 15, PALETTE.rose);
}

void draw_toy(Ctx& c, Vec2 at, ToyKind kind, double size, double angle) {
    constexpr double CENTRE_HEIGHT = 6;  // the toy turns about this height
    const auto kept = c.scoped_save();
    // The origin goes to the turning point, and the shift after scaling brings the floor back to y
    // = 0. With size 2, this line moves up by 12 and the later shift moves down by 6 * 2 = 12, so
    // an unturned toy stands exactly on `at`.
    c.translate(at.x, at.y - CENTRE_HEIGHT * size);
    c.rotate(angle);
    c.scale(size);
    c.translate(0, CENTRE_HEIGHT);
    // Place, angle and size are in the transform, so the kind is enough as a key. Anything else
    // that changes the drawing would have to become part of the key.
    draw_cached(c, hash_of("hoover toy", kind), [&] {
        switch (kind) {
            case ToyKind::treat: return fish_treat(c, {0, -6}, 1.05, "#F2B46A");
            case ToyKind::mouse: return toy_mouse(c, {2, -1}, 0.85);
            case ToyKind::ball: return striped_ball(c);
            case ToyKind::feather: return feather_toy(c);
        }
    });
}

void draw_loose_sock(Ctx& c, Vec2 at, double size, double angle) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    c.scale(size);
    draw_cached(c, hash_of("hoover sock"), [&] {
        // Drawn before the inner shift and turn, so the shadow lies level when `angle` is 0, but
        // it does turn with `angle`.
        soft_shadow(c, 0, 1, 20, 4, 0.16);
        c.translate(0, -10);
        c.rotate(-0.7);
        sock(c, "#FFFAF2");
    });
}

// Traces a flat star with many blunt points, like the fringe of a ball of fluff.
static void fluff_path(Ctx& c) {
    for (int i = 0; i < 14; i++) {
        // Even steps reach out to 9.8 and odd ones only to 7.2, so 14 corners make 7 points. The
        // caller has to begin the path first.
        const double r = i % 2 ? 7.2 : 9.8, angle = i * TAU / 14;
        c.lineTo(r * std::cos(angle), -5 + 0.75 * r * std::sin(angle));
    }
    c.closePath();
}

void draw_dust_bunny(Ctx& c, Vec2 at, double r) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    // The drawing is made for a radius of about 9, so r = 18 doubles it, and all sizes share one
    // cached picture.
    c.scale(r / 9);
    draw_cached(c, hash_of("hoover dust"), [&] {
        soft_shadow(c, 0, 1, 9, 2.6, 0.12);
        c.beginPath();
        fluff_path(c);
        c.fillStyle = "#EFE6EA";
        c.fill();
        c.strokeStyle = "rgba(110,80,100,.35)";
        c.lineWidth = 1;
        c.stroke();
        for (const double eye_x : {-2.6, 2.6}) fill_disc(c, INK.with_alpha(0.6f), {eye_x, -6}, 0.95);
    });
}

}  // namespace tuft::hoover
