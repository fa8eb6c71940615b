// What lies on the lounge's floor: toys, socks and fluff.
#include "art/props.h"
#include "art/toys.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

static void paint_ball(Ctx& c) {
    cel_disc(c, {0, -8}, 8, PALETTE.rose_deep, 1.3, [](Ctx& c) {
        fill_box(c, PALETTE.cream, {-10, -10.5, 20, 5}, 0);
        fill_oval(c, "rgba(255,255,255,.5)", {-3, -12}, 2.6, 1.8, -0.5);
    });
}

static void paint_feather(Ctx& c) {
    line(c, PALETTE.plum, 1.6, {{-9, 0}, {-3, -6}});
    feather(c, {-4, -5}, 0.95, 22, PALETTE.sky_deep);
    feather(c, {-4, -4}, 0.5, 15, PALETTE.rose);
}

void paint_toy(Ctx& c, Vec2 at, Toy toy, double size, double turned) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y - 6 * size);
    c.rotate(turned);
    c.scale(size);
    c.translate(0, 6);
    draw_cached(c, hash_of("hoover toy", toy), [&] {
        switch (toy) {
            case Toy::treat: return fish_treat(c, {0, -6}, 1.05, "#F2B46A");
            case Toy::mouse: return toy_mouse(c, {2, -1}, 0.85);
            case Toy::ball: return paint_ball(c);
            case Toy::feather: return paint_feather(c);
        }
    });
}

void paint_sock(Ctx& c, Vec2 at, double size, double turned) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(turned);
    c.scale(size);
    draw_cached(c, hash_of("hoover sock"), [&] {
        soft_shadow(c, 0, 1, 20, 4, 0.16);
        c.translate(0, -10);
        c.rotate(-0.7);
        sock(c, "#FFFAF2");
    });
}

void paint_dust(Ctx& c, Vec2 at, double r) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(r / 9);
    draw_cached(c, hash_of("hoover dust"), [&] {
        soft_shadow(c, 0, 1, 9, 2.6, 0.12);
        c.beginPath();
        for (int i = 0; i < 14; i++) {
            const double out = i % 2 ? 7.2 : 9.8, angle = i * TAU / 14;
            c.lineTo(out * std::cos(angle), -5 + 0.75 * out * std::sin(angle));
        }
        c.closePath();
        c.fillStyle = "#EFE6EA";
        c.fill();
        c.strokeStyle = "rgba(110,80,100,.35)";
        c.lineWidth = 1;
        c.stroke();
        for (const double x : {-2.6, 2.6}) fill_disc(c, INK.with_alpha(0.6f), {x, -6}, 0.95);
    });
}

}  // namespace tuft::hoover
