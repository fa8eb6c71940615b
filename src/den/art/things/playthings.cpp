#include "den/art/things/playthings.h"

#include "art/sky.h"
#include "art/toys.h"
#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// Toys stand a little nearer to the middle of their cell than other things.
static double toy_foot(const Box& box) { return floor_y(box, 5); }

// Puts (0, 0) on the foot of a toy that leans when it is batted: it stands on its edge then, and its shadow stays on the floor.
static void stand(Ctx& c, const Box& box, double angle, double wide) {
    soft_shadow(c, 0, toy_foot(box) + 1, wide, 4.8, 0.2);
    c.translate(0, toy_foot(box) - 0.6 * wide * std::abs(std::sin(angle)));
    c.rotate(angle);
}

static void leaning(Ctx& c, const Box& box, const DrawState& state, double angle, double wide, DrawFunctionRef toy) {
    auto kept = c.scoped_save();
    stand(c, box, angle, wide);
    state.draw_cached_part(c, "toy", toy);
}

static void eye(Ctx& c, Vec2 at, double r = 1.7) {
    fill_disc(c, INK, at, r);
    fill_disc(c, "#FFFFFF", at + Vec2{-0.3 * r, -0.35 * r}, 0.38 * r);
}

// ---- the ball of yarn that is there from the start

void toy_yarn(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour YARN = VIOLET;
    const double r = 12.5, floor = -box.d / 2 + 3, wound = 0.7 + 0.2 * std::sin(state.motion.spin);
    const Vec2 ball = {0, floor - r + 1};
    soft_shadow(c, 0, floor, 15, 4.5, 0.2);
    // The loose end lags behind the ball and begins where the ball has turned it to.
    const Vec2 from = ball + Vec2{std::cos(wound), std::sin(wound)} * 9;
    const double end = 24 - 0.3 * state.motion.offset_x;
    c.beginPath();
    c.moveTo(from.x, from.y);
    c.bezierCurveTo(from.x + 3, floor + 6, end - 9, floor + 7, end - 4, floor + 1);
    c.quadraticCurveTo(end - 1, floor - 3, end, floor - 5);
    stroke_outlined(c, YARN, 1.5, 0.9);

    auto kept = c.scoped_save();
    c.translate(ball.x, ball.y);
    c.rotate(state.motion.spin);
    state.draw_cached_part(c, "ball", [&](Ctx& c) { yarn_ball(c, {}, r, YARN); });
}

// ---- the duck

static void duck(Ctx& c) {
    rubber_duck(c);
    // It came straight from the sink.
    for (const auto& [at, r] : {std::pair{Vec2{0, -37}, 3.6}, {Vec2{10, -37}, 3}, {Vec2{5, -39.5}, 4.6}}) {
        cel_disc(c, at, r, "#F4FBFF", 1.1);
        fill_oval(c, "rgba(155,211,240,.55)", at + Vec2{0.3 * r, 0.3 * r}, 0.4 * r, 0.3 * r);
    }
}

void drip_duck(Ctx& c, const Box& box, const DrawState& state) { leaning(c, box, state, rocking_angle(state) + 0.07 * std::sin(2.2 * state.t), 18, duck); }

// ---- socks

static void ribbed(Ctx& c, const Rect& cuff, double turned, Colour colour) {
    auto kept = c.scoped_save();
    c.translate(cuff.centre().x, cuff.centre().y);
    c.rotate(turned);
    cel_box(c, {-cuff.w / 2, -cuff.h / 2, cuff.w, cuff.h}, 2.6, colour, 1.3, [&](Ctx& c) {
        for (double x = -cuff.w / 2 + 2.5; x < cuff.w / 2; x += 2.6) line(c, mix(colour, INK, 0.22), 0.9, {{x, -cuff.h}, {x, cuff.h}});
    });
}

// Two socks in a knot: their feet point away from each other, their cuffs stick out above.
static void knotted_socks(Ctx& c) {
    for (const double side : {-1.0, 1.0}) {
        auto kept = c.scoped_save();
        c.scale(side, 1);
        ribbed(c, {2, -37, 12, 9}, 0.5, CREAM);
        const auto sock = [](Ctx& c) {
            c.moveTo(0, -25);
            c.lineTo(7, -25);
            c.bezierCurveTo(10, -17, 11, -14, 16, -13);
            c.bezierCurveTo(25, -11, 25, 0, 17, 0);
            c.lineTo(6, 0);
            c.bezierCurveTo(-1, 0, 0, -10, 0, -25);
            c.closePath();
        };
        cel(c, sock, CORAL, -25, 0, 1.6, [](Ctx& c) {
            for (const double y : {-17.5, -11.5}) line(c, CREAM, 2.8, {{-2, y}, {14, y - 1}});
            fill_oval(c, CREAM, {1, 0}, 6.5, 6);
            fill_oval(c, CREAM, {23, -5}, 6.5, 10);
        });
    }
    cel_oval(c, {0, -25}, 7.6, 5.6, mix(CORAL, PALETTE.rose_deep, 0.6), 1.5);
    line(c, mix(CORAL, INK, 0.4), 1.2, {{-4.5, -27}, {-1, -25}, {-4, -22.5}});
    line(c, mix(CORAL, INK, 0.4), 1.2, {{4.5, -27}, {1, -25}, {4, -22.5}});
}

void toes_sock_toy(Ctx& c, const Box& box, const DrawState& state) {
    const double pushed = std::clamp(0.3 * state.motion.sway + 0.22 * std::sin(state.motion.spin), -0.6, 0.6);
    leaning(c, box, state, pushed + 0.04 * std::sin(1.7 * state.t), 20, knotted_socks);
}

// A stuffed sock whose other one never came back from the laundry.
static void odd_sock(Ctx& c) {
    const auto sock = [](Ctx& c) {
        c.moveTo(-15, -31);
        c.lineTo(-1, -31);
        c.bezierCurveTo(-1, -22, 0, -17, 7, -15);
        c.bezierCurveTo(19, -13, 22, -1, 12, 0);
        c.lineTo(-6, 0);
        c.bezierCurveTo(-17, 0, -15, -14, -15, -31);
        c.closePath();
    };
    cel(c, sock, MINT, -31, 0, 1.6, [](Ctx& c) {
        for (int i = 0; i < 2; i++) line(c, CREAM, 3.2, {{-18, -21 + 7.5 * i}, {4, -21.5 + 7.5 * i}});
        fill_oval(c, ROSE, {-13, -1}, 9, 7.5);
        fill_oval(c, ROSE, {18, -5}, 8, 11);
    });
    ribbed(c, {-17, -36, 18, 8}, -0.04, ROSE);
    // two buttons make a face of it
    for (const double x : {3.0, 9.5}) cel_disc(c, {x, -9.5}, 2.3, x < 5 ? BUTTER : SKY, 1);
    for (const double x : {3.0, 9.5}) fill_disc(c, INK, {x, -9.5}, 0.8);
    smile(c, {6.5, -4.2});
}

void bc_odd_sock(Ctx& c, const Box& box, const DrawState& state) {
    auto kept = c.scoped_save();
    stand(c, box, rocking_angle(state), 19);
    state.draw_cached_part(c, "sock", odd_sock);
    c.translate(-19 + std::sin(6 * state.t) * (0.4 + 1.1 * std::min(1.0, state.motion.excitement)), -25);
    state.draw_cached_part(c, "bell", [](Ctx& c) {
        cel_disc(c, {0, 0}, 3.6, BUTTER, 1.2);
        line(c, outline_colour(GOLD), 1.1, {{-2.2, 0.6}, {2.2, 0.6}});
        fill_disc(c, outline_colour(GOLD), {0, 1.8}, 0.8);
    });
}

// ---- mice

static void mouse_body(Ctx& c) {
    c.moveTo(-15, -1);
    c.bezierCurveTo(-20, -17, -8, -22, 1, -21);
    c.bezierCurveTo(11, -20, 18, -12, 21, -6);
    c.bezierCurveTo(22, -2, 19, -1, 15, -1);
    c.closePath();
}

static void mouse_ear(Ctx& c, Vec2 at, double r, Colour colour) {
    cel_oval(c, at, r, 1.1 * r, colour, 1.4, 0.2);
    fill_oval(c, ROSE, at + Vec2{0.3, 0.5}, 0.58 * r, 0.66 * r, 0.2);
}

void windup_mouse(Ctx& c, const Box& box, const DrawState& state) {
    const double way = 2.5 * std::sin(0.9 * state.t), wound = 2.2 * state.t + 3 * state.motion.time_gained;
    soft_shadow(c, way, toy_foot(box) + 1, 18, 4.6, 0.2);
    auto kept = c.scoped_save();
    c.translate(way, toy_foot(box));
    c.rotate(0.6 * rocking_angle(state));
    {
        auto key = c.scoped_save();
        c.translate(-4, -20);
        state.draw_cached_part(c, "stem", [](Ctx& c) { cel_box(c, {-1.5, -8, 3, 10}, 1, VIOLET, 1.2); });
        const double turn = std::cos(wound);
        c.translate(0, -9);
        c.scale(std::copysign(std::max(0.16, std::abs(turn)), turn), 1);
        state.draw_cached_part(c, "key", [](Ctx& c) {
            cel(c, [](Ctx& c) { c.ellipse(-4.6, 0, 4.8, 4.2, 0, 0, TAU); c.ellipse(4.6, 0, 4.8, 4.2, 0, 0, TAU); }, BUTTER, -4, 4, 1.3);
            for (const double side : {-1.0, 1.0}) fill_disc(c, outline_colour(GOLD), {5 * side, 0}, 1.6);
        });
    }
    state.draw_cached_part(c, "mouse", [](Ctx& c) {
        c.beginPath();
        c.moveTo(-15, -6);
        c.bezierCurveTo(-25, -4, -26, -13, -19, -14);
        stroke_outlined(c, ROSE, 1.6, 1);
        mouse_ear(c, {3, -20.5}, 4.8, mix(MINT, INK, 0.12));
        cel(c, mouse_body, MINT, -22, -1, 1.6, [](Ctx& c) {
            line(c, mix(MINT, INK, 0.3), 1.1, {{-3, -24}, {-5, -11}, {-3, 0}});  // where its tin halves meet
            for (const double y : {-17.0, -11.0, -5.0}) fill_disc(c, mix(MINT, INK, 0.35), {-7.5, y}, 0.9);
        });
        mouse_ear(c, {8, -19}, 5.4, MINT);
        for (const double x : {-8.0, 8.0}) {
            cel_disc(c, {x, -3}, 4, BUTTER, 1.3);
            fill_disc(c, outline_colour(GOLD), {x, -3}, 1.1);
        }
        eye(c, {14, -11.5});
        fill_disc(c, PALETTE.rose_deep, {21, -6}, 2.1);
    });
}

static void felt(Ctx& c) {
    constexpr Colour GREY = "#CBBFD3";
    c.beginPath();
    c.moveTo(-14, -3);
    c.bezierCurveTo(-27, -1, -25, -16, -18, -13);
    c.bezierCurveTo(-14, -11, -18, -6, -21, -8);
    stroke_outlined(c, CORAL, 1.5, 1);
    mouse_ear(c, {1, -20}, 5.4, mix(GREY, INK, 0.1));
    cel(c, [](Ctx& c) { c.translate(0, 1); mouse_body(c); c.translate(0, -1); }, GREY, -21, 0, 1.6, [](Ctx& c) {
        cel_box(c, {-13, -13, 9, 8.5}, 2, ROSE, 0.9);  // patched where it has been loved most
        stitches(c, [](Ctx& c) { c.moveTo(-14, -3.6); c.quadraticCurveTo(2, -5, 17, -3.6); }, "rgba(122,74,126,.7)", 1, 2);
    });
    line(c, "rgba(122,74,126,.8)", 0.9, {{-10.5, -10.5}, {-6.5, -7}});
    line(c, "rgba(122,74,126,.8)", 0.9, {{-6.5, -10.5}, {-10.5, -7}});
    mouse_ear(c, {7, -17.5}, 6.4, GREY);
    cel_disc(c, {13.5, -10}, 2.1, PLUM, 0.8);  // a button for an eye
    for (const double x : {12.9, 14.1}) fill_disc(c, CREAM, {x, -10}, 0.4);
    cel_disc(c, {20.5, -4.5}, 2, CORAL, 1);
    for (const double y : {-7.0, -4.0}) line(c, mix(INK, CREAM, 0.4), 0.8, {{17, -5.2}, {24.5, y + 1 - (y < -5 ? 3 : 0)}});
}

void felt_mouse(Ctx& c, const Box& box, const DrawState& state) {
    leaning(c, box, state, rocking_angle(state), 18, felt);
}

// ---- what the hoover left

static constexpr Colour DUST = "#D9D2DE";

void plush_dustbunny(Ctx& c, const Box& box, const DrawState& state) {
    auto kept = c.scoped_save();
    stand(c, box, rocking_angle(state), 17);
    for (const double side : {-1.0, 1.0}) {
        auto ear = c.scoped_save();
        c.translate(6 * side, -21);
        c.rotate(0.25 * side + 0.05 * std::sin(2 * state.t + 6 * side));
        state.draw_cached_part(c, side < 0 ? "left ear" : "right ear", [side](Ctx& c) {
            if (side > 0) {  // this one has flopped
                const Curve bent = {{0, 2}, {0, -9}, {2, -17}, {10, -11}};
                cel(c, [&](Ctx& c) { tube_path(c, bent, 6, 7.5); }, DUST, -17, 0, 1.5);
                return;
            }
            cel_oval(c, {0, -7.5}, 4.2, 10, DUST, 1.5);
            fill_oval(c, ROSE, {0, -7.5}, 2, 6.5);
        });
    }
    state.draw_cached_part(c, "bunny", [](Ctx& c) {
        cel(c, [](Ctx& c) { scalloped_path(c, {{0, -12}, 16.5, 13.5}, 15, 0.13); }, DUST, -26, 1, 1.6, [](Ctx& c) {
            for (const Vec2 at : {Vec2{-9, -20}, {8, -3}, {-4, -2.5}, {11, -17}})
                line(c, "rgba(255,255,255,.75)", 1.4, {at, at + Vec2{1.5, -2.5}, at + Vec2{4.5, -1}});
        });
        for (const double side : {-1.0, 1.0}) {
            line(c, INK, 1.3, {{side * 5 - 2, -12}, {side * 5, -15.4}, {side * 5 + 2, -12}});
            fill_oval(c, BLUSH, {side * 9.5, -9}, 2.4, 1.4);
        }
        fill_oval(c, PALETTE.rose_deep, {0, -10}, 1.7, 1.2);
        smile(c, {0, -7}, 1.8);
        // what else lay under the sofa
        cel_disc(c, {13, -23}, 2.4, BUTTER, 1);
        line(c, CORAL, 1.3, {{-15, -6}, {-19, -3}, {-13, -1}, {-19, 1.5}});
    });
}

static void hoover(Ctx& c) {
    c.beginPath();
    c.moveTo(-8, -30);
    c.bezierCurveTo(-22, -34, -21, -8, -12, -8);
    stroke_outlined(c, PALETTE.plum_light, 2.4, 1.2);
    c.beginPath();
    c.moveTo(0, -38);
    c.lineTo(-4, -52);
    stroke_outlined(c, LILAC, 2.6, 1.2);
    cel_box(c, {-11, -57, 13, 6.4}, 3.2, PLUM, 1.3);
    cel_box(c, {-8.5, -41, 17, 32}, 8, ROSE, 1.6, [](Ctx& c) {
        fill_box(c, "rgba(255,255,255,.5)", {-5.5, -37, 3, 20}, 1.5);
        fill_box(c, mix(ROSE, PALETTE.rose_deep, 0.7), {-9, -21, 18, 3}, 0);
    });
    paw_print(c, {1.5, -29}, 4.4, CREAM);
    for (const double x : {-12.0, 12.0}) cel_disc(c, {x, -3.2}, 3.8, PLUM, 1.3);
    const auto base = [](Ctx& c) { c.roundRect(-18, -15, 36, 13.5, std::array{7., 7., 3.5, 3.5}); };
    cel(c, base, LILAC, -15, -1, 1.6);
    for (const double side : {-1.0, 1.0}) eye(c, {7 * side, -9.5}, 1.9);
    smile(c, {0, -5.6}, 2.4);
}

void toy_hoover(Ctx& c, const Box& box, const DrawState& state) {
    auto kept = c.scoped_save();
    stand(c, box, rocking_angle(state, 0.25) / 2, 20);
    state.draw_cached_part(c, "hoover", hoover);
    light_spot(c, {0, -15}, 7, 6, "#FFC860", 0.35 + 0.15 * std::sin(3 * state.t));
    state.draw_cached_part(c, "lamp", [](Ctx& c) { cel_disc(c, {0, -14.5}, 2.6, BUTTER, 1.1); });
}

// ---- balls

void yarn_ball_set(Ctx& c, const Box& box, const DrawState& state) {
    soft_shadow(c, 0, toy_foot(box), 21, 5, 0.2);
    const double spin = state.motion.spin;
    auto kept = c.scoped_save();
    c.translate(0, toy_foot(box));
    c.beginPath();
    c.moveTo(11, -3);
    c.bezierCurveTo(20, 3, 15, -6, 24 - 0.3 * state.motion.offset_x, 2);  // the loose end trails behind
    stroke_outlined(c, LILAC, 1.3, 0.8);
    c.rotate(rocking_angle(state, 0.2));
    struct Ball { Vec2 at; double r; Colour wool; double turned; };
    for (const Ball& ball : {Ball{{-10, -9.5}, 10, MINT, 0.6 * spin}, {{10, -9}, 9.5, LILAC, -0.5 * spin}, {{0, -24}, 10, ROSE, spin}}) {
        auto placed = c.scoped_save();
        c.translate(ball.at.x, ball.at.y);
        c.rotate(ball.turned);
        state.draw_cached_part(c, "ball", [&](Ctx& c) { yarn_ball(c, {0, 0}, ball.r, ball.wool); }, hash_of(ball.at.x));
    }
}

void glow_ball(Ctx& c, const Box& box, const DrawState& state) {
    const double night = darkness(state.context.sky), y = -box.d / 2 - 9, r = 12;
    soft_shadow(c, 0, 3 - box.d / 2, 13, 4.4, 0.18);
    if (!state.is_icon) light_spot(c, {0, y}, 24 + 14 * night, 24 + 14 * night, "#A8F5C0", 0.16 + 0.5 * night);
    auto kept = c.scoped_save();
    c.translate(0, y);
    {
        auto rolled = c.scoped_save();
        c.rotate(state.motion.spin);
        state.draw_cached_part(c, "ball", [r](Ctx& c) {
            cel_disc(c, {0, 0}, r, "#B4EBC9", 1.6, [](Ctx& c) {
                for (const double x : {-13.0, 13.0}) {
                    c.beginPath();
                    c.ellipse(x, 0, 8, 14, 0, 0, TAU);
                    c.strokeStyle = "#F3FFF4";
                    c.lineWidth = 2.4;
                    c.stroke();
                }
                c.fillStyle = "#F3FFF4";
                star(c, 0, 0, 4.4);
            });
        });
    }
    if (night > 0) fill_disc(c, Colour("#E6FFE0").with_alpha(float(0.45 * night)), {0, 0}, r - 0.6);
    white_highlight(c, {-4, -6}, 3.4, 2, 0.75, -0.6);
}

// ---- the others

void crinkle_toy(Ctx& c, const Box& box, const DrawState& state) {
    soft_shadow(c, 0, toy_foot(box), 18, 4.6, 0.2);
    auto kept = c.scoped_save();
    c.translate(0.6 * state.motion.excitement * std::sin(40 * state.t), -box.d / 2 - 7);
    c.rotate(-0.15 + rocking_angle(state, 0.35));
    constexpr Colour RIBBONS[] = {MINT, BUTTER, CORAL, SKY};
    for (int i = 0; i < 4; i++) {
        c.beginPath();
        c.moveTo(15, 0);
        c.quadraticCurveTo(21, 3 * i - 5, 26 + 1.5 * std::sin(3 * state.t + i), 5.4 * i - 8);
        stroke_outlined(c, RIBBONS[i], 1.8, 0.8);
    }
    state.draw_cached_part(c, "packet", [](Ctx& c) {
        constexpr double W = 15, H = 10;
        const auto foil = [](Ctx& c) {  // pinched at both ends, with teeth
            c.moveTo(-W - 4, -H + 1);
            c.lineTo(-W, -H + 2);
            c.quadraticCurveTo(0, -H - 5, W, -H + 2);
            c.lineTo(W + 4, -H + 1);
            for (int i = 0; i < 6; i++) c.lineTo(W + (i % 2 ? 4 : 1.8), -H + 1 + (i + 1) * 3);
            c.lineTo(W, H - 2);
            c.quadraticCurveTo(0, H + 5, -W, H - 2);
            for (int i = 5; i >= 0; i--) c.lineTo(-W - (i % 2 ? 4 : 1.8), -H + 1 + (i + 1) * 3);
            c.closePath();
        };
        cel(c, foil, mix(LILAC, VIOLET, 0.35), -12, 12, 1.6, [](Ctx& c) {
            fill_box(c, BUTTER, {-8.5, -14, 17, 28}, 0);
            for (const double side : {-1.0, 1.0}) line(c, "rgba(90,50,96,.35)", 1, {{side * W, -12}, {side * W, 12}});
            for (const Vec2 at : {Vec2{-12, -5}, {11.5, 4}, {-11, 5}}) line(c, "rgba(255,255,255,.85)", 1.3, {at, at + Vec2{2, -2.6}});
        });
        // a fish, or so the label says
        cel(c, [](Ctx& c) { c.ellipse(-1, 0, 5, 3.3, 0, 0, TAU); polyline_path(c, {{3, 0}, {7, -3}, {7, 3}}); c.closePath(); }, CORAL, -3, 3, 1);
        fill_disc(c, INK, {-3.4, -0.6}, 0.8);
    });
}

// The coil of a spring whose top leans by `lean`: the halves of its turns behind, then those in front.
static void coil(Ctx& c, Vec2 from, double height, double lean) {
    constexpr int TURNS = 6;
    const auto halves = [&](int first, Colour colour, double width) {
        c.beginPath();
        for (int k = first; k < 2 * TURNS; k += 2)
            for (int j = 0; j <= 8; j++) {
                const double u = PI * (k + j / 8.0), q = u / (TAU * TURNS);
                const Vec2 at = from + Vec2{6.8 * std::cos(u) + lean * q, 2.4 * std::sin(u) - height * q};
                j ? c.lineTo(at.x, at.y) : c.moveTo(at.x, at.y);
            }
        c.strokeStyle = colour;
        c.lineWidth = width;
        c.stroke();
    };
    halves(1, "#7F7790", 3.4);
    halves(1, "#ACA6BA", 1.5);
    halves(0, "#7F7790", 4.2);
    halves(0, "#EDEBF3", 2);
}

void feather_spring(Ctx& c, const Box& box, const DrawState& state) {
    const double y = 4 - box.d / 2, t = state.t;
    const double lean = std::clamp(state.motion.bob, -26.0, 26.0) + 2.2 * std::sin(2 * t);
    const double taller = std::clamp(14 * state.motion.squash, -8.0, 10.0) + 0.6 * std::sin(2 * t + 1);
    soft_shadow(c, 0, y + 2, 18, 5, 0.2);
    coil(c, {0, y - 11}, 36 + taller, lean);
    state.draw_cached_part(c, "foot", [y](Ctx& c) {
        const auto dome = [y](Ctx& c) {
            c.moveTo(-15, y);
            c.bezierCurveTo(-15, y - 11, -8, y - 15, 0, y - 15);
            c.bezierCurveTo(8, y - 15, 15, y - 11, 15, y);
            c.quadraticCurveTo(0, y + 4, -15, y);
            c.closePath();
        };
        const auto highlight = [y](Ctx& c) { white_highlight(c, {-5, y - 10.5}, 5, 2.2, 0.45, -0.3); };
        cel(c, dome, CORAL, y - 15, y + 2, 1.6, highlight);
        paw_print(c, {0.5, y - 5.5}, 4, CREAM);
    });
    c.translate(lean, y - 48 - taller);
    c.rotate(0.05 * lean);
    constexpr Colour PLUMES[] = {CORAL, "#F7B27A", GOLD, GREEN, BLUE, VIOLET};
    for (const int i : {0, 5, 1, 4, 2, 3}) {
        auto plume = c.scoped_save();
        c.rotate(0.36 * (i - 2.5) + 0.05 * std::sin(3 * t + i));
        state.draw_cached_part(c, "plume", [&](Ctx& c) { feather(c, {0, 0}, 0, 25, PLUMES[i]); }, hash_of(i));
    }
    state.draw_cached_part(c, "knob", [](Ctx& c) { cel_disc(c, {0, 0}, 4, BUTTER, 1.3); });
    c.rotate(-0.05 * lean);
    c.translate(-lean, -(y - 48 - taller));
}

void wand_stand(Ctx& c, const Box& box, const DrawState& state) {
    struct Wand { double x, lean, length; Colour colour; double later; };
    constexpr Wand WANDS[] = {{-5, -0.3, 50, VIOLET, 0}, {5, 0.3, 46, BLUE, 1.7}, {0, 0, 60, GOLD, 3.1}};
    const double y = toy_foot(box) + 1, sway = std::clamp(0.22 * state.motion.sway, -0.5, 0.5) + 0.04 * std::sin(1.4 * state.t);
    soft_shadow(c, 0, y, 17, 5, 0.2);
    for (int i = 0; i < 3; i++) {
        const Wand& wand = WANDS[i];
        const double swing = std::sin(2.6 * state.t + wand.later) * (2.5 + 3 * std::min(2.0, state.motion.excitement));
        auto kept = c.scoped_save();
        c.translate(wand.x, y - 18);
        c.rotate(wand.lean + sway * (1 + 0.3 * wand.later));
        c.beginPath();
        c.moveTo(0, 0);
        c.lineTo(0, -wand.length);
        stroke_outlined(c, wand.colour, 2.4, 1);
        // its lure hangs down, however the wand leans
        c.translate(0, -wand.length);
        c.rotate(-wand.lean - sway * (1 + 0.3 * wand.later));
        const double out = i == 0 ? -5 : 5;
        line(c, mix(INK, CREAM, 0.3), 1.1, {{0, 0}, {out + swing / 2, 3}, {out + swing, 10}});
        c.translate(out + swing, 10);
        c.rotate(-0.05 * swing);
        state.draw_cached_part(c, "lure", [i](Ctx& c) {
            if (i == 0)
                for (const double side : {1.0, -1.0, 0.0}) feather(c, {0, 0}, PI + 0.5 * side, 16, side > 0 ? SKY : side < 0 ? BUTTER : CORAL);
            else if (i == 1)
                for (const double side : {-1.0, 1.0, 0.0}) {
                    c.beginPath();
                    c.moveTo(0, 0);
                    c.bezierCurveTo(5 * side + 3, 5, 4 * side - 4, 10, 4 * side + 1, 16);
                    stroke_outlined(c, side < 0 ? CORAL : side > 0 ? GREEN : BUTTER, 2.2, 0.9);
                }
            else cel(c, [](Ctx& c) { scalloped_path(c, {{0, 5}, 6, 6}, 10, 0.16); }, ROSE, -1, 11, 1.3);
        }, hash_of(i));
    }
    state.draw_cached_part(c, "pot", [y](Ctx& c) {
        const Oval top = {{0, y - 25}, 14, 3.4};
        cel_oval(c, top.at, top.rx, top.ry, mix(WILLOW, INK, 0.4), 1.3);
        cel(c, [&](Ctx& c) { cylinder_side_path(c, top, {{0, y - 2}, 10.5, 2.6}); }, WILLOW, y - 25, y, 1.6, [&](Ctx& c) { wicker(c, top, 24, WILLOW); });
        c.beginPath();
        c.ellipse(0, y - 25, 14, 3.4, 0, 0, PI);
        stroke_outlined(c, "#F2CB92", 3, 1.2);
        c.fillStyle = CORAL;
        heart(c, 0, y - 15.5, 4.6);
        c.strokeStyle = outline_colour(CORAL);
        c.lineWidth = 1;
        c.stroke();
    });
}

void toy_laptop(Ctx& c, const Box& box, const DrawState& state) {
    const double y = toy_foot(box) + 7;
    const auto still = c.scoped_save();
    tremble(c, state, y);
    state.draw_cached_part(c, "laptop", [y](Ctx& c) {
        soft_shadow(c, 0, y - 1, 25, 6, 0.2);
        cel(c, [y](Ctx& c) { c.roundRect(-20, y - 47, 40, 31, 4); }, CREAM, y - 47, y - 16, 1.6);
        c.fillStyle = vertical_gradient(y - 44, y - 20, {{0, "#B9A2DC"}, {1, "#9AD0EE"}});
        fill_box(c, {-16.5, y - 43.5, 33, 23.5}, 2);
        c.strokeStyle = outline_colour(CREAM);
        c.lineWidth = 1;
        c.stroke();
        paw_print(c, {0, y - 31}, 8, CREAM);
        cel_polygon(c, {{-20, y - 16}, {20, y - 16}, {24, y - 3}, {-24, y - 3}}, CREAM, 1.6, [y](Ctx& c) {
            for (int row = 0; row < 3; row++)
                for (int i = 0; i < 8; i++) {
                    const Rect key = {-17.6 - 0.9 * row + i * (4.45 + 0.25 * row), y - 14.2 + 3.1 * row, 3.5, 2.3};
                    fill_box(c, row == 1 && i == 5 ? CORAL : mix(MINT, PALETTE.mint_deep, 0.5), key, 0.7);
                }
            fill_box(c, BUTTER, {-5, y - 4.9, 10, 1.6}, 0.8);
        });
        cel_box(c, {-24.5, y - 3.5, 49, 4.2}, 2, mix(CREAM, PALETTE.wall_deep, 0.7), 1.5);
    });
    const double e = std::min(1.5, state.motion.excitement);
    if (e <= 0.05) return;
    c.globalAlpha *= std::min(1.0, e);
    c.fillStyle = "#FFF4C2";
    star(c, -10 + 3 * std::sin(9 * state.t), y - 38, 3.2);
    star(c, 10, y - 27 + 2 * std::cos(7 * state.t), 2.8);
    c.globalAlpha /= std::min(1.0, e);
}

}  // namespace tuft::den
