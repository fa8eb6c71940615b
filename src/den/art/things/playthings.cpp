#include "den/art/things/playthings.h"

#include "art/sky.h"
#include "art/toys.h"
#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// Returns the y of the floor under a toy. Toys stand a little further back than other things.
static double toy_floor(const Box& box) { return floor_y(box, 5); }

// Draws a toy's shadow, then moves the origin to the middle of the toy's base and rotates the context by `angle`. A toy
// that leans rests on one edge of its base, so the middle is lifted a little.
static void stand_toy(Ctx& c, const Box& box, double angle, double half_width) {
    soft_shadow(c, 0, toy_floor(box) + 1, half_width, 4.8, 0.2);
    c.translate(0, toy_floor(box) - 0.6 * half_width * std::abs(std::sin(angle)));
    c.rotate(angle);
}

// Draws a toy that leans by `angle` and has no other moving parts.
static void leaning_toy(Ctx& c, const Box& box, const DrawState& state, double angle, double half_width,
                        DrawFunctionRef toy) {
    const auto kept = c.scoped_save();
    stand_toy(c, box, angle, half_width);
    state.draw_cached_part(c, "toy", toy);
}

// Draws a black eye with a highlight.
static void eye(Ctx& c, Vec2 at, double r = 1.7) {
    fill_disc(c, INK, at, r);
    fill_disc(c, "#FFFFFF", at + Vec2{-0.3 * r, -0.35 * r}, 0.38 * r);
}

// ---- yarn ball

void toy_yarn(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour YARN = VIOLET;
    constexpr double R = 12.5;
    const double floor = -box.d / 2 + 3;
    const Vec2 ball = {0, floor - R + 1};
    soft_shadow(c, 0, floor, 15, 4.5, 0.2);

    // The loose end of the thread trails behind the rolling ball. The place where it leaves the ball sways a little.
    const double angle = 0.7 + 0.2 * std::sin(state.motion.spin);
    const Vec2 thread_start = ball + Vec2{std::cos(angle), std::sin(angle)} * 9;
    const double thread_end_x = 24 - 0.3 * state.motion.offset_x;
    c.beginPath();
    c.moveTo(thread_start.x, thread_start.y);
    c.bezierCurveTo(thread_start.x + 3, floor + 6, thread_end_x - 9, floor + 7, thread_end_x - 4, floor + 1);
    c.quadraticCurveTo(thread_end_x - 1, floor - 3, thread_end_x, floor - 5);
    stroke_outlined(c, YARN, 1.5, 0.9);

    const auto kept = c.scoped_save();
    c.translate(ball.x, ball.y);
    c.rotate(state.motion.spin);
    state.draw_cached_part(c, "ball", [&](Ctx& c) { yarn_ball(c, {}, R, YARN); });
}

// ---- rubber duck, with foam on its head

static void duck_with_foam(Ctx& c) {
    rubber_duck(c);
    struct Bubble { Vec2 at; double r; };
    for (const auto& [at, r] : {Bubble{{0, -37}, 3.6}, {{10, -37}, 3}, {{5, -39.5}, 4.6}}) {
        cel_disc(c, at, r, "#F4FBFF", 1.1);
        fill_oval(c, "rgba(155,211,240,.55)", at + Vec2{0.3 * r, 0.3 * r}, 0.4 * r, 0.3 * r);
    }
}

void drip_duck(Ctx& c, const Box& box, const DrawState& state) {
    const double angle = rocking_angle(state) + 0.07 * std::sin(2.2 * state.t);
    leaning_toy(c, box, state, angle, 18, duck_with_foam);
}

// ---- socks

// Draws a sock's ribbed cuff, turned around its middle.
static void ribbed_cuff(Ctx& c, const Rect& cuff, double angle, Colour colour) {
    const auto kept = c.scoped_save();
    c.translate(cuff.centre().x, cuff.centre().y);
    c.rotate(angle);
    cel_box(c, {-cuff.w / 2, -cuff.h / 2, cuff.w, cuff.h}, 2.6, colour, 1.3, [&](Ctx& c) {
        for (double x = -cuff.w / 2 + 2.5; x < cuff.w / 2; x += 2.6)
            line(c, mix(colour, INK, 0.22), 0.9, {{x, -cuff.h}, {x, cuff.h}});
    });
}

// Draws a sock whose toe points to the right and whose cuff is above (0, 0).
static void striped_sock(Ctx& c) {
    ribbed_cuff(c, {2, -37, 12, 9}, 0.5, CREAM);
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
        fill_oval(c, CREAM, {1, 0}, 6.5, 6);     // the heel
        fill_oval(c, CREAM, {23, -5}, 6.5, 10);  // the toe
    });
}

// Draws two socks tied together, with their toes pointing outward.
static void knotted_socks(Ctx& c) {
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.scale(side, 1);
        striped_sock(c);
    }
    cel_oval(c, {0, -25}, 7.6, 5.6, mix(CORAL, PALETTE.rose_deep, 0.6), 1.5);  // the knot and its folds
    line(c, mix(CORAL, INK, 0.4), 1.2, {{-4.5, -27}, {-1, -25}, {-4, -22.5}});
    line(c, mix(CORAL, INK, 0.4), 1.2, {{4.5, -27}, {1, -25}, {4, -22.5}});
}

void toes_sock_toy(Ctx& c, const Box& box, const DrawState& state) {
    const double push = std::clamp(0.3 * state.motion.sway + 0.22 * std::sin(state.motion.spin), -0.6, 0.6);
    leaning_toy(c, box, state, push + 0.04 * std::sin(1.7 * state.t), 20, knotted_socks);
}

// Draws a stuffed sock whose foot has a face, with buttons for eyes.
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
        fill_oval(c, ROSE, {-13, -1}, 9, 7.5);  // the heel
        fill_oval(c, ROSE, {18, -5}, 8, 11);    // the toe
    });
    ribbed_cuff(c, {-17, -36, 18, 8}, -0.04, ROSE);
    constexpr Vec2 LEFT_EYE = {3, -9.5}, RIGHT_EYE = {9.5, -9.5};
    cel_disc(c, LEFT_EYE, 2.3, BUTTER, 1);
    cel_disc(c, RIGHT_EYE, 2.3, SKY, 1);
    fill_disc(c, INK, LEFT_EYE, 0.8);
    fill_disc(c, INK, RIGHT_EYE, 0.8);
    smiling_mouth(c, {6.5, -4.2});
}

// Draws a round bell around (0, 0).
static void bell(Ctx& c) {
    cel_disc(c, {0, 0}, 3.6, BUTTER, 1.2);
    line(c, outline_colour(GOLD), 1.1, {{-2.2, 0.6}, {2.2, 0.6}});
    fill_disc(c, outline_colour(GOLD), {0, 1.8}, 0.8);
}

void bc_odd_sock(Ctx& c, const Box& box, const DrawState& state) {
    const auto kept = c.scoped_save();
    stand_toy(c, box, rocking_angle(state), 19);
    state.draw_cached_part(c, "sock", odd_sock);
    const double jingle = std::sin(6 * state.t) * (0.4 + 1.1 * std::min(1.0, state.motion.excitement));
    c.translate(-19 + jingle, -25);
    state.draw_cached_part(c, "bell", bell);
}

// ---- mice; they look to the right

static void add_mouse_body(Ctx& c) {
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

static void bent_tail(Ctx& c) {
    c.beginPath();
    c.moveTo(-15, -6);
    c.bezierCurveTo(-25, -4, -26, -13, -19, -14);
    stroke_outlined(c, ROSE, 1.6, 1);
}

// Draws a tin mouse on two wheels.
static void tin_mouse(Ctx& c) {
    bent_tail(c);
    mouse_ear(c, {3, -20.5}, 4.8, mix(MINT, INK, 0.12));
    const auto seam_with_rivets = [](Ctx& c) {
        line(c, mix(MINT, INK, 0.3), 1.1, {{-3, -24}, {-5, -11}, {-3, 0}});
        for (const double rivet_y : {-17.0, -11.0, -5.0}) fill_disc(c, mix(MINT, INK, 0.35), {-7.5, rivet_y}, 0.9);
    };
    cel(c, add_mouse_body, MINT, -22, -1, 1.6, seam_with_rivets);
    mouse_ear(c, {8, -19}, 5.4, MINT);
    for (const double wheel_x : {-8.0, 8.0}) {
        cel_disc(c, {wheel_x, -3}, 4, BUTTER, 1.3);
        fill_disc(c, outline_colour(GOLD), {wheel_x, -3}, 1.1);
    }
    eye(c, {14, -11.5});
    fill_disc(c, PALETTE.rose_deep, {21, -6}, 2.1);  // the nose
}

// Draws the two wings of a wind-up key around (0, 0), each with a hole.
static void windup_key(Ctx& c) {
    const auto wings = [](Ctx& c) {
        c.ellipse(-4.6, 0, 4.8, 4.2, 0, 0, TAU);
        c.ellipse(4.6, 0, 4.8, 4.2, 0, 0, TAU);
    };
    cel(c, wings, BUTTER, -4, 4, 1.3);
    for (const double side : {-1.0, 1.0}) fill_disc(c, outline_colour(GOLD), {5 * side, 0}, 1.6);
}

void windup_mouse(Ctx& c, const Box& box, const DrawState& state) {
    const double x = 2.5 * std::sin(0.9 * state.t);  // the mouse rolls to and fro
    soft_shadow(c, x, toy_floor(box) + 1, 18, 4.6, 0.2);
    const auto kept = c.scoped_save();
    c.translate(x, toy_floor(box));
    c.rotate(0.6 * rocking_angle(state));
    {
        const auto kept_mouse = c.scoped_save();
        c.translate(-4, -20);
        state.draw_cached_part(c, "stem", [](Ctx& c) { cel_box(c, {-1.5, -8, 3, 10}, 1, VIOLET, 1.2); });
        // The flat key gets narrower and is mirrored, as if it turned. It never gets so narrow that it disappears.
        const double turn = std::cos(2.2 * state.t + 3 * state.motion.time_gained);
        c.translate(0, -9);
        c.scale(std::copysign(std::max(0.16, std::abs(turn)), turn), 1);
        state.draw_cached_part(c, "key", windup_key);
    }
    state.draw_cached_part(c, "mouse", tin_mouse);
}

static void curled_tail(Ctx& c) {
    c.beginPath();
    c.moveTo(-14, -3);
    c.bezierCurveTo(-27, -1, -25, -16, -18, -13);
    c.bezierCurveTo(-14, -11, -18, -6, -21, -8);
    stroke_outlined(c, CORAL, 1.5, 1);
}

static void button_eye(Ctx& c, Vec2 at) {
    cel_disc(c, at, 2.1, PLUM, 0.8);
    for (const double hole_x : {at.x - 0.6, at.x + 0.6}) fill_disc(c, CREAM, {hole_x, at.y}, 0.4);
}

static void cross_stitch(Ctx& c, const Rect& r) {
    constexpr Colour YARN = "rgba(122,74,126,.8)";
    line(c, YARN, 0.9, {{r.x, r.y}, {r.right(), r.bottom()}});
    line(c, YARN, 0.9, {{r.right(), r.y}, {r.x, r.bottom()}});
}

// Draws a grey mouse of felt, with a patch and a button for an eye.
static void sewn_mouse(Ctx& c) {
    constexpr Colour GREY = "#CBBFD3";
    curled_tail(c);
    mouse_ear(c, {1, -20}, 5.4, mix(GREY, INK, 0.1));
    const auto body = [](Ctx& c) {
        c.translate(0, 1);
        add_mouse_body(c);
        c.translate(0, -1);
    };
    const auto seam = [](Ctx& c) {
        c.moveTo(-14, -3.6);
        c.quadraticCurveTo(2, -5, 17, -3.6);
    };
    constexpr Rect PATCH = {-13, -13, 9, 8.5};
    cel(c, body, GREY, -21, 0, 1.6, [&](Ctx& c) {
        cel_box(c, PATCH, 2, ROSE, 0.9);
        stitches(c, seam, "rgba(122,74,126,.7)", 1, 2);
    });
    cross_stitch(c, {-10.5, -10.5, 4, 3.5});  // on the patch
    mouse_ear(c, {7, -17.5}, 6.4, GREY);
    button_eye(c, {13.5, -10});

    constexpr Vec2 NOSE = {20.5, -4.5}, WHISKER_ROOT = {17, -5.2};
    cel_disc(c, NOSE, 2, CORAL, 1);
    line(c, THREAD, 0.8, {WHISKER_ROOT, {24.5, -9}});
    line(c, THREAD, 0.8, {WHISKER_ROOT, {24.5, -3}});
}

void felt_mouse(Ctx& c, const Box& box, const DrawState& state) {
    leaning_toy(c, box, state, rocking_angle(state), 18, sewn_mouse);
}

// ---- dust-bunny plush

static constexpr Colour DUST = "#D9D2DE";

// Draws an upright ear that grows from (0, 0).
static void upright_ear(Ctx& c) {
    cel_oval(c, {0, -7.5}, 4.2, 10, DUST, 1.5);
    fill_oval(c, ROSE, {0, -7.5}, 2, 6.5);
}

// Draws an ear that grows from (0, 0) and hangs down to the right.
static void floppy_ear(Ctx& c) {
    constexpr Curve BENT = {{0, 2}, {0, -9}, {2, -17}, {10, -11}};
    cel(c, [&](Ctx& c) { tube_path(c, BENT, 6, 7.5); }, DUST, -17, 0, 1.5);
}

static void dustbunny_body(Ctx& c) {
    const auto fluff = [](Ctx& c) { scalloped_path(c, {{0, -12}, 16.5, 13.5}, 15, 0.13); };
    cel(c, fluff, DUST, -26, 1, 1.6, [](Ctx& c) {
        for (const Vec2 hair : {Vec2{-9, -20}, {8, -3}, {-4, -2.5}, {11, -17}})
            line(c, white(0.75), 1.4, {hair, hair + Vec2{1.5, -2.5}, hair + Vec2{4.5, -1}});
    });
    for (const double side : {-1.0, 1.0}) {
        const double eye_x = side * 5, cheek_x = side * 9.5;
        line(c, INK, 1.3, {{eye_x - 2, -12}, {eye_x, -15.4}, {eye_x + 2, -12}});
        fill_oval(c, BLUSH, {cheek_x, -9}, 2.4, 1.4);
    }
    fill_oval(c, PALETTE.rose_deep, {0, -10}, 1.7, 1.2);  // the nose
    smiling_mouth(c, {0, -7}, 1.8);
    // a button and a thread that got caught in the fluff
    cel_disc(c, {13, -23}, 2.4, BUTTER, 1);
    line(c, CORAL, 1.3, {{-15, -6}, {-19, -3}, {-13, -1}, {-19, 1.5}});
}

void plush_dustbunny(Ctx& c, const Box& box, const DrawState& state) {
    const auto kept = c.scoped_save();
    stand_toy(c, box, rocking_angle(state), 17);
    for (const double side : {-1.0, 1.0}) {
        const auto kept_body = c.scoped_save();
        c.translate(6 * side, -21);
        c.rotate(0.25 * side + 0.05 * std::sin(2 * state.t + 6 * side));
        if (side < 0) state.draw_cached_part(c, "left ear", upright_ear);
        else state.draw_cached_part(c, "right ear", floppy_ear);
    }
    state.draw_cached_part(c, "bunny", dustbunny_body);
}

// ---- toy hoover

static void hoover_cable(Ctx& c) {
    c.beginPath();
    c.moveTo(-8, -30);
    c.bezierCurveTo(-22, -34, -21, -8, -12, -8);
    stroke_outlined(c, PALETTE.plum_light, 2.4, 1.2);
}

static void hoover_handle(Ctx& c) {
    c.beginPath();
    c.moveTo(0, -38);
    c.lineTo(-4, -52);
    stroke_outlined(c, LILAC, 2.6, 1.2);
    cel_box(c, {-11, -57, 13, 6.4}, 3.2, PLUM, 1.3);
}

static void dust_bag(Ctx& c) {
    cel_box(c, {-8.5, -41, 17, 32}, 8, ROSE, 1.6, [](Ctx& c) {
        fill_box(c, white(0.5), {-5.5, -37, 3, 20}, 1.5);
        fill_box(c, mix(ROSE, PALETTE.rose_deep, 0.7), {-9, -21, 18, 3}, 0);
    });
    paw_print(c, {1.5, -29}, 4.4, CREAM);
}

static void hoover(Ctx& c) {
    hoover_cable(c);
    hoover_handle(c);
    dust_bag(c);
    for (const double wheel_x : {-12.0, 12.0}) cel_disc(c, {wheel_x, -3.2}, 3.8, PLUM, 1.3);
    const auto foot = [](Ctx& c) { c.roundRect(-18, -15, 36, 13.5, std::array{7., 7., 3.5, 3.5}); };
    cel(c, foot, LILAC, -15, -1, 1.6);
    // a face on the foot
    for (const double eye_x : {-7.0, 7.0}) eye(c, {eye_x, -9.5}, 1.9);
    smiling_mouth(c, {0, -5.6}, 2.4);
}

void toy_hoover(Ctx& c, const Box& box, const DrawState& state) {
    const auto kept = c.scoped_save();
    stand_toy(c, box, rocking_angle(state, 0.25) / 2, 20);
    state.draw_cached_part(c, "hoover", hoover);
    light_spot(c, {0, -15}, 7, 6, "#FFC860", 0.35 + 0.15 * std::sin(3 * state.t));
    state.draw_cached_part(c, "lamp", [](Ctx& c) { cel_disc(c, {0, -14.5}, 2.6, BUTTER, 1.1); });
}

// ---- yarn-ball set: a pile of three

void yarn_ball_set(Ctx& c, const Box& box, const DrawState& state) {
    soft_shadow(c, 0, toy_floor(box), 21, 5, 0.2);
    const double spin = state.motion.spin;
    const auto kept = c.scoped_save();
    c.translate(0, toy_floor(box));

    // the loose end, which trails behind the rolling balls
    const double thread_end_x = 24 - 0.3 * state.motion.offset_x;
    c.beginPath();
    c.moveTo(11, -3);
    c.bezierCurveTo(20, 3, 15, -6, thread_end_x, 2);
    stroke_outlined(c, LILAC, 1.3, 0.8);

    c.rotate(rocking_angle(state, 0.2));
    struct Ball { Vec2 at; double r; Colour wool; double angle; };
    const Ball balls[] = {
        {{-10, -9.5}, 10, MINT, 0.6 * spin}, {{10, -9}, 9.5, LILAC, -0.5 * spin}, {{0, -24}, 10, ROSE, spin},
    };
    for (const Ball& ball : balls) {
        const auto kept_pile = c.scoped_save();
        c.translate(ball.at.x, ball.at.y);
        c.rotate(ball.angle);
        const auto yarn = [&](Ctx& c) { yarn_ball(c, {0, 0}, ball.r, ball.wool); };
        state.draw_cached_part(c, "ball", yarn, hash_of(ball.at.x));
    }
}

// ---- glow-in-the-dark ball

// Draws a ball with two curved stripes and a star.
static void star_ball(Ctx& c, double r) {
    constexpr Colour PALE = "#F3FFF4";
    cel_disc(c, {0, 0}, r, "#B4EBC9", 1.6, [&](Ctx& c) {
        for (const double stripe_x : {-13.0, 13.0}) {
            c.beginPath();
            c.ellipse(stripe_x, 0, 8, 14, 0, 0, TAU);
            c.strokeStyle = PALE;
            c.lineWidth = 2.4;
            c.stroke();
        }
        c.fillStyle = PALE;
        star(c, 0, 0, 4.4);
    });
}

void glow_ball(Ctx& c, const Box& box, const DrawState& state) {
    constexpr double R = 12;
    const double darkness_now = darkness(state.context.sky), y = -box.d / 2 - 9;
    soft_shadow(c, 0, 3 - box.d / 2, 13, 4.4, 0.18);
    if (!state.is_icon) {
        const double glow_radius = 24 + 14 * darkness_now;
        light_spot(c, {0, y}, glow_radius, glow_radius, "#A8F5C0", 0.16 + 0.5 * darkness_now);
    }
    const auto kept = c.scoped_save();
    c.translate(0, y);
    {
        const auto kept_upright = c.scoped_save();
        c.rotate(state.motion.spin);
        state.draw_cached_part(c, "ball", [](Ctx& c) { star_ball(c, R); });
    }
    if (darkness_now > 0) fill_disc(c, Colour("#E6FFE0").with_alpha(float(0.45 * darkness_now)), {0, 0}, R - 0.6);
    white_highlight(c, {-4, -6}, 3.4, 2, 0.75, -0.6);
}

// ---- crinkle packet, with ribbons at its right end

// Draws the packet around (0, 0), with a fish on its label.
static void foil_packet(Ctx& c) {
    constexpr double W = 15, H = 10;       // half the size of the packet, without its zigzag ends
    constexpr double TIP = 4, NOTCH = 1.8;  // how far the points and the notches of the zigzag stick out
    const auto foil = [](Ctx& c) {
        const auto zigzag_x = [](int i) { return W + (i % 2 ? TIP : NOTCH); };
        const auto zigzag_y = [](int i) { return -H + 1 + (i + 1) * 3; };
        c.moveTo(-W - 4, -H + 1);
        c.lineTo(-W, -H + 2);
        c.quadraticCurveTo(0, -H - 5, W, -H + 2);
        c.lineTo(W + 4, -H + 1);
        for (int i = 0; i < 6; i++) c.lineTo(zigzag_x(i), zigzag_y(i));
        c.lineTo(W, H - 2);
        c.quadraticCurveTo(0, H + 5, -W, H - 2);
        for (int i = 5; i >= 0; i--) c.lineTo(-zigzag_x(i), zigzag_y(i));
        c.closePath();
    };
    cel(c, foil, mix(LILAC, VIOLET, 0.35), -12, 12, 1.6, [](Ctx& c) {
        fill_box(c, BUTTER, {-8.5, -14, 17, 28}, 0);  // the label
        for (const double side : {-1.0, 1.0}) line(c, "rgba(90,50,96,.35)", 1, {{side * W, -12}, {side * W, 12}});
        for (const Vec2 glint : {Vec2{-12, -5}, {11.5, 4}, {-11, 5}})
            line(c, white(0.85), 1.3, {glint, glint + Vec2{2, -2.6}});
    });

    const auto fish = [](Ctx& c) {
        c.ellipse(-1, 0, 5, 3.3, 0, 0, TAU);
        polyline_path(c, {{3, 0}, {7, -3}, {7, 3}});
        c.closePath();
    };
    cel(c, fish, CORAL, -3, 3, 1);
    fill_disc(c, INK, {-3.4, -0.6}, 0.8);
}

void crinkle_toy(Ctx& c, const Box& box, const DrawState& state) {
    soft_shadow(c, 0, toy_floor(box), 18, 4.6, 0.2);
    const auto kept = c.scoped_save();
    c.translate(0.6 * state.motion.excitement * std::sin(40 * state.t), -box.d / 2 - 7);
    c.rotate(-0.15 + rocking_angle(state, 0.35));

    constexpr Colour RIBBONS[] = {MINT, BUTTER, CORAL, SKY};
    for (int i = 0; i < 4; i++) {
        const double end_x = 26 + 1.5 * std::sin(3 * state.t + i);
        c.beginPath();
        c.moveTo(15, 0);
        c.quadraticCurveTo(21, 3 * i - 5, end_x, 5.4 * i - 8);
        stroke_outlined(c, RIBBONS[i], 1.8, 0.8);
    }
    state.draw_cached_part(c, "packet", foil_packet);
}

// ---- feather on a spring

// Draws a coiled spring that stands on `foot`. Its top is `lean` units further to the right than its foot. The rear
// half of each turn is drawn first, and darker.
static void coil_spring(Ctx& c, Vec2 foot, double height, double lean) {
    constexpr int TURNS = 6;
    const auto draw_halves = [&](bool in_front, Colour colour, double width) {
        c.beginPath();
        for (int half_turn = in_front ? 0 : 1; half_turn < 2 * TURNS; half_turn += 2)
            for (int step = 0; step <= 8; step++) {
                const double angle = PI * (half_turn + step / 8.0);
                const double up = angle / (TAU * TURNS);  // 0 at the foot, 1 at the top
                const double x = 6.8 * std::cos(angle) + lean * up, y = 2.4 * std::sin(angle) - height * up;
                if (step == 0) c.moveTo(foot.x + x, foot.y + y);
                else c.lineTo(foot.x + x, foot.y + y);
            }
        c.strokeStyle = colour;
        c.lineWidth = width;
        c.stroke();
    };
    constexpr Colour OUTLINE = "#7F7790";
    draw_halves(false, OUTLINE, 3.4);
    draw_halves(false, "#ACA6BA", 1.5);
    draw_halves(true, OUTLINE, 4.2);
    draw_halves(true, "#EDEBF3", 2);
}

// Draws the dome that the spring stands on.
static void spring_foot(Ctx& c, double floor) {
    const auto dome = [=](Ctx& c) {
        c.moveTo(-15, floor);
        c.bezierCurveTo(-15, floor - 11, -8, floor - 15, 0, floor - 15);
        c.bezierCurveTo(8, floor - 15, 15, floor - 11, 15, floor);
        c.quadraticCurveTo(0, floor + 4, -15, floor);
        c.closePath();
    };
    const auto highlight = [=](Ctx& c) { white_highlight(c, {-5, floor - 10.5}, 5, 2.2, 0.45, -0.3); };
    cel(c, dome, CORAL, floor - 15, floor + 2, 1.6, highlight);
    paw_print(c, {0.5, floor - 5.5}, 4, CREAM);
}

void feather_spring(Ctx& c, const Box& box, const DrawState& state) {
    const double floor = 4 - box.d / 2, t = state.t;
    const double lean = std::clamp(state.motion.bob, -26.0, 26.0) + 2.2 * std::sin(2 * t);
    const double stretch = std::clamp(14 * state.motion.squash, -8.0, 10.0) + 0.6 * std::sin(2 * t + 1);
    soft_shadow(c, 0, floor + 2, 18, 5, 0.2);
    coil_spring(c, {0, floor - 11}, 36 + stretch, lean);
    state.draw_cached_part(c, "foot", [floor](Ctx& c) { spring_foot(c, floor); });

    // a fan of feathers on top of the spring, the outer ones behind
    const auto kept = c.scoped_save();
    c.translate(lean, floor - 48 - stretch);
    c.rotate(0.05 * lean);
    constexpr Colour FEATHERS[] = {CORAL, "#F7B27A", GOLD, GREEN, BLUE, VIOLET};
    for (const int i : {0, 5, 1, 4, 2, 3}) {
        const auto kept_fan = c.scoped_save();
        c.rotate(0.36 * (i - 2.5) + 0.05 * std::sin(3 * t + i));
        state.draw_cached_part(c, "plume", [&](Ctx& c) { feather(c, {0, 0}, 0, 25, FEATHERS[i]); }, hash_of(i));
    }
    state.draw_cached_part(c, "knob", [](Ctx& c) { cel_disc(c, {0, 0}, 4, BUTTER, 1.3); });
}

// ---- wand stand: three wands in a basket. From each wand hangs a lure: feathers, ribbons or a pompom.

static void feather_lure(Ctx& c) {
    feather(c, {0, 0}, PI + 0.5, 16, SKY);
    feather(c, {0, 0}, PI - 0.5, 16, BUTTER);
    feather(c, {0, 0}, PI, 16, CORAL);
}

static void ribbon_lure(Ctx& c) {
    const auto ribbon = [&](double side, Colour colour) {
        c.beginPath();
        c.moveTo(0, 0);
        c.bezierCurveTo(5 * side + 3, 5, 4 * side - 4, 10, 4 * side + 1, 16);
        stroke_outlined(c, colour, 2.2, 0.9);
    };
    ribbon(-1, CORAL);
    ribbon(1, GREEN);
    ribbon(0, BUTTER);
}

static void pompom_lure(Ctx& c) {
    cel(c, [](Ctx& c) { scalloped_path(c, {{0, 5}, 6, 6}, 10, 0.16); }, ROSE, -1, 11, 1.3);
}

static void wand_basket(Ctx& c, double foot) {
    const Oval top = {{0, foot - 25}, 14, 3.4}, bottom = {{0, foot - 2}, 10.5, 2.6};
    cel_oval(c, top.at, top.rx, top.ry, mix(WILLOW, INK, 0.4), 1.3);
    const auto front = [&](Ctx& c) { cylinder_side_path(c, top, bottom); };
    cel(c, front, WILLOW, foot - 25, foot, 1.6, [&](Ctx& c) { wicker(c, top, 24, WILLOW); });
    c.beginPath();
    c.ellipse(top.at.x, top.at.y, top.rx, top.ry, 0, 0, PI);
    stroke_outlined(c, "#F2CB92", 3, 1.2);
    c.fillStyle = CORAL;
    heart(c, 0, foot - 15.5, 4.6);
    c.strokeStyle = outline_colour(CORAL);
    c.lineWidth = 1;
    c.stroke();
}

void wand_stand(Ctx& c, const Box& box, const DrawState& state) {
    struct Wand { double x, angle, length; Colour colour; double phase, lure_x; void (*lure)(Ctx&); };
    constexpr Wand WANDS[] = {
        {-5, -0.3, 50, VIOLET, 0,   -5, feather_lure},
        {5,  0.3,  46, BLUE,   1.7, 5,  ribbon_lure},
        {0,  0,    60, GOLD,   3.1, 5,  pompom_lure},
    };
    const double foot = toy_floor(box) + 1;
    const double sway = std::clamp(0.22 * state.motion.sway, -0.5, 0.5) + 0.04 * std::sin(1.4 * state.t);
    soft_shadow(c, 0, foot, 17, 5, 0.2);
    for (int i = 0; i < 3; i++) {
        const Wand& wand = WANDS[i];
        const double wand_sway = sway * (1 + 0.3 * wand.phase);
        const auto kept = c.scoped_save();
        c.translate(wand.x, foot - 18);
        c.rotate(wand.angle + wand_sway);
        c.beginPath();
        c.moveTo(0, 0);
        c.lineTo(0, -wand.length);
        stroke_outlined(c, wand.colour, 2.4, 1);

        // Turn back at the wand's tip, so that the lure hangs straight down.
        c.translate(0, -wand.length);
        c.rotate(-wand.angle - wand_sway);
        const double swing = std::sin(2.6 * state.t + wand.phase) * (2.5 + 3 * std::min(2.0, state.motion.excitement));
        const Vec2 lure = {wand.lure_x + swing, 10};
        line(c, mix(INK, CREAM, 0.3), 1.1, {{0, 0}, {wand.lure_x + swing / 2, 3}, lure});
        c.translate(lure.x, lure.y);
        c.rotate(-0.05 * swing);
        state.draw_cached_part(c, "lure", wand.lure, hash_of(i));
    }
    state.draw_cached_part(c, "pot", [foot](Ctx& c) { wand_basket(c, foot); });
}

// ---- toy laptop

static void laptop(Ctx& c, double foot) {
    soft_shadow(c, 0, foot - 1, 25, 6, 0.2);
    // the lid with its screen
    cel(c, [foot](Ctx& c) { c.roundRect(-20, foot - 47, 40, 31, 4); }, CREAM, foot - 47, foot - 16, 1.6);
    c.fillStyle = vertical_gradient(foot - 44, foot - 20, {{0, "#B9A2DC"}, {1, "#9AD0EE"}});
    fill_box(c, {-16.5, foot - 43.5, 33, 23.5}, 2);
    c.strokeStyle = outline_colour(CREAM);
    c.lineWidth = 1;
    c.stroke();
    paw_print(c, {0, foot - 31}, 8, CREAM);

    // the keyboard, whose rows get wider toward the front
    cel_polygon(c, {{-20, foot - 16}, {20, foot - 16}, {24, foot - 3}, {-24, foot - 3}}, CREAM, 1.6, [foot](Ctx& c) {
        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 8; column++) {
                const double x = -17.6 - 0.9 * row + column * (4.45 + 0.25 * row);
                const bool is_coral = row == 1 && column == 5;
                const Colour colour = is_coral ? CORAL : mix(MINT, PALETTE.mint_deep, 0.5);
                fill_box(c, colour, {x, foot - 14.2 + 3.1 * row, 3.5, 2.3}, 0.7);
            }
        fill_box(c, BUTTER, {-5, foot - 4.9, 10, 1.6}, 0.8);  // the space bar
    });
    cel_box(c, {-24.5, foot - 3.5, 49, 4.2}, 2, mix(CREAM, PALETTE.wall_deep, 0.7), 1.5);
}

void toy_laptop(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = toy_floor(box) + 7;
    const auto kept = c.scoped_save();
    tremble(c, state, foot);
    state.draw_cached_part(c, "laptop", [foot](Ctx& c) { laptop(c, foot); });

    // two stars on the screen while the Fip plays with it
    const double excitement = std::min(1.5, state.motion.excitement);
    if (excitement <= 0.05) return;
    c.globalAlpha *= std::min(1.0, excitement);
    c.fillStyle = "#FFF4C2";
    star(c, -10 + 3 * std::sin(9 * state.t), foot - 38, 3.2);
    star(c, 10, foot - 27 + 2 * std::cos(7 * state.t), 2.8);
}

}  // namespace tuft::den
