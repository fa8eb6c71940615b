// Draws the curtains of the middle window, and the wind.
#include "art/lounge.h"
#include "base/hash.h"
#include "games/devuvar_adevad/picture.h"

namespace tuft::devuvar_adevad {

void draw_curtains(Ctx& c, double wind, double t) {
    const auto kept = c.scoped_save();
    for (const double side : {-1.0, 1.0}) {
        const double x = side < 0 ? 146 : 274;
        // Round to half units, so that only a few different pictures of the curtains have to be cached.
        const double blown = t > 0 ? std::round(2 * (18 * wind + 4 * std::sin(3 * t + x))) / 2 : 0;
        c.draw_cached(hash_of("feather curtain", side, blown), [&] {
            curtain(c, {x, 84}, {.side = side, .blown = blown});
        });
    }
    c.draw_cached(hash_of("feather rod"), [&] { curtain_rod(c, 112, 308, 82.5); });
}

void draw_gust(Ctx& c, Vec2 at) {
    c.beginPath();
    c.moveTo(at.x - 24, at.y + 3);
    c.quadraticCurveTo(at.x - 6, at.y - 5, at.x + 10, at.y);
    c.bezierCurveTo(at.x + 24, at.y + 4, at.x + 22, at.y - 13, at.x + 12, at.y - 9);
    c.quadraticCurveTo(at.x + 8, at.y - 7, at.x + 11, at.y - 4);
    c.stroke();
}

void draw_gusts(Ctx& c, const FeatherRun& run) {
    const auto kept = c.scoped_save();
    const double strength = std::min(1.0, std::abs(run.wind) / run.level.draught + 0.2);
    const double direction = run.wind < 0 ? -1 : 1;
    for (int i = 0; i < 3; i++) {
        const double progress = fraction(0.45 * run.t + i / 3.0);  // how far the gust has crossed the room, 0 to 1
        const Vec2 at = {170 + 170 * progress * direction, 230.0 + 60 * i + 10 * std::sin(2 * run.t + i)};
        c.globalAlpha = 0.8 * std::sin(progress * PI) * strength;
        // a darker edge, so that the gust can be seen on a light wall
        c.strokeStyle = PALETTE.sky_deep.with_alpha(0.4f);
        c.lineWidth = 5;
        draw_gust(c, at);
        c.strokeStyle = "#FFFFFF";
        c.lineWidth = 2.6;
        draw_gust(c, at);
    }
}

}  // namespace tuft::devuvar_adevad
