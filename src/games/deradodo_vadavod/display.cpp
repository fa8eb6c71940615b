// What lies over the hall: how far it is to the bed, how deep the human sleeps, and the cards.
#include <algorithm>

#include "base/numbers.h"
#include "figures/fip.h"
#include "figures/fip_thumbnail.h"
#include "figures/human.h"
#include "games/common/cards.h"
#include "games/common/wordless_screens.h"
#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

using State = NightRun::State;

// ---- the way to the bed, the stars and the biscuits

static constexpr double WAY_FROM = 76, WAY_TO = 218, WAY_Y = 25;

static void paint_way(Ctx& c, const NightRun& run) {
    const bool clean = run.crashes == 0, all = run.has_all_biscuits(), won = run.ending && run.ending->won;
    c.draw_cached(hash_of("night way", run.options.level_index, run.biscuits_earned, clean, won, run.lost()), [&] {
        draw_card(c, {54, 4, 198, 64}, 18);
        fill_box(c, PALETTE.plum.with_alpha(0.16f), {WAY_FROM - 3, WAY_Y - 3, WAY_TO - WAY_FROM + 6, 6}, 3);
        cel_oval(c, {WAY_TO + 14, WAY_Y + 3}, 12, 6, PALETTE.rose_deep, 1.3);
        cel_oval(c, {WAY_TO + 14, WAY_Y + 1}, 8.5, 3.4, PALETTE.cream, 1.1);
        if (const auto& human = run.hall.below_human_bed) fill_box(c, PALETTE.lilac_deep, {lerp(WAY_FROM, WAY_TO, run.progress(human->x)) - 3, WAY_Y - 7, 6, 14}, 3);
        draw_goal_stars(c, run, {100, 52}, 21, 8, {won, clean, all});
        if (!clean) line(c, PALETTE.rose_deep, 2.4, {{94, 46}, {106, 58}});
        draw_biscuit(c, {178, 52}, 7);
        c.fillStyle = INK;
        c.font = "700 14px Fredoka, sans-serif";
        c.fillText(number_text(run.biscuits_earned) + "/" + number_text(double(run.hall.biscuits.size())), 190, 57);
    });
    const double x = lerp(WAY_FROM, WAY_TO, run.progress());
    if (x > WAY_FROM + 1) fill_box(c, PALETTE.lilac_deep, {WAY_FROM - 3, WAY_Y - 3, x - WAY_FROM + 6, 6}, 3);
    draw_round_button(c, {x, WAY_Y}, 13, PALETTE.lilac);
    draw_fip_thumbnail(c, run.options.fip_look, {x - 12, WAY_Y - 12, 24, 24}, true);
}

// ---- the human, and how much of the noise it takes

static constexpr Rect BED = {264, 10, 122, 56}, NOISE = {268, 74, 114, 10};

static void paint_sleeper(Ctx& c, const NightRun& run) {
    const bool woke = run.state == State::human_woke;
    c.draw_cached(hash_of("night sleeper's room", woke), [&] {
        const Colour top = woke ? Colour("#8A6C94") : Colour("#4A4578");
        const Colour bottom = woke ? Colour("#C79AA0") : Colour("#6E6498");
        c.fillStyle = vertical_gradient(BED.y, BED.bottom(), {{0, top}, {1, bottom}});
        fill_box(c, BED, 13);
        if (woke) light_spot(c, {BED.x + 100, BED.y + 22}, 22, 22, LAMPLIGHT, 0.6);
        else {
            fill_disc(c, MOON, {BED.x + 104, BED.y + 15}, 6);
            fill_disc(c, "#4E4A7E", {BED.x + 101, BED.y + 13}, 5.2);
        }
        constexpr Rect PILLOW = {BED.x + 9, BED.y + 19, 46, 26};
        cel(c, [=](Ctx& c) { pillow_path(c, PILLOW); }, PALETTE.cream, PILLOW.y, PILLOW.bottom(), 1.3);
    });
    {
        const auto kept = c.scoped_save();
        c.scissor({BED.x, BED.y - 6, BED.w, BED.h + 4});
        draw_human_head(c, run, {BED.x + 32 + 8 * run.human.sitting_up(), BED.y + 24}, 13.5);
    }
    const double breath = duvet_lift(run);
    draw_cached(c, hash_of("night sleeper's duvet", run.options.human_look.top_colour.index(), breath), [&] {
        const double foot = BED.bottom();
        cel(c, [=](Ctx& c) {
            c.moveTo(BED.x + 13, foot);
            c.quadraticCurveTo(BED.x + 12, foot - 15, BED.x + 30, foot - 16);
            c.quadraticCurveTo(BED.x + 70, foot - 25 - breath, BED.right() - 1, foot - 16);
            c.lineTo(BED.right() - 1, foot - 12);
            c.quadraticCurveTo(BED.right() - 1, foot, BED.right() - 13, foot);
            c.closePath();
        }, by_night(TOPS[run.options.human_look.top_colour], 0.08), foot - 24, foot, 1.4);
    });
    c.textAlign = Align::center;
    if (woke || run.noise > 75) {
        c.fillStyle = woke ? PALETTE.cream : PALETTE.butter;
        c.font = "700 22px Fredoka, sans-serif";
        return c.fillText(woke ? "?!" : "?", BED.x + 74, BED.y + 27 + 2 * std::sin(8 * run.t));
    }
    for (int i = 0; i < 2; i++) {
        const double p = std::fmod(0.5 * run.t + 0.5 * i, 1);
        draw_z(c, {BED.x + 54 + 18 * p, BED.y + 32 - 18 * p}, 14, std::sin(PI * p));
    }
}

static void paint_noise(Ctx& c, const NightRun& run) {
    const double n = run.noise / 100;
    c.draw_cached(hash_of("night noise"), [&] { fill_box(c, PALETTE.plum.with_alpha(0.16f), NOISE, 5); });
    if (n > 0) {
        const double hot = n > 0.75 ? 0.5 + 0.5 * std::sin(14 * run.t) : 0;
        const Colour colour = n < 0.4 ? PALETTE.mint_deep : n < 0.75 ? PALETTE.butter_deep : mix(PALETTE.rose_deep, PALETTE.rose, 0.6 * hot);
        fill_box(c, colour, {NOISE.x, NOISE.y, std::max(NOISE.h, NOISE.w * n), NOISE.h}, 5);
    }
    for (const double at : {0.5, 0.75}) {  // here it tosses, and here it nearly wakes
        const double x = NOISE.x + at * NOISE.w;
        line(c, PALETTE.plum.with_alpha(0.4f), 1.4, {{x, NOISE.y + 1}, {x, NOISE.bottom() - 1}});
    }
}

void draw_display(Ctx& c, const NightRun& run) {
    draw_quit_button(c, run);
    const auto kept = c.scoped_save();
    const double x = run.options.hosted ? -23 : 0;  // both cards are centred if no quit button needs room
    c.translate(x, run.fit.hud_top);
    paint_way(c, run);
    c.draw_cached(hash_of("night human's card"), [&] { draw_card(c, {258, 4, 134, 86}, 18); });
    paint_sleeper(c, run);
    paint_noise(c, run);
}

// ---- the tutorial

void draw_tutorial(Ctx& c, const NightRun& run) {
    if (!run.in_tutorial || run.state != State::running || run.time_factor > 0.8) return;
    const auto kept = c.scoped_save();
    c.globalAlpha *= std::min(1.0, 2 * (1 - run.time_factor));
    draw_finger_taps(c, {200, GROUND_Y + 62}, run.t, 1.5);
}

// ---- the opening: the Fip shows each move

static void small_fip(Ctx& c, const NightRun& run, Vec2 at, FipOptions look) {
    look.look = run.options.fip_look;
    look.x = at.x, look.y = at.y;
    look.scale = 0.62;
    look.t = run.t;
    look.walk_phase = 3 * run.t;
    look.ears = FipEars::flat;
    look.tail = FipTail::up;
    draw_fip(c, look);
}

static void dots(Ctx& c, Vec2 from, double wide, double high, int count) {
    for (int i = 0; i < count; i++) {
        const double u = i / (count - 1.0);
        fill_disc(c, PALETTE.lilac_deep, from + Vec2{wide * u, -high * std::sin(PI * u)}, 2);
    }
}

static void paint_leap(Ctx& c, const NightRun& run, const Thing& over, double high, double held) {
    constexpr double FOOT = 16;
    const double p = std::fmod(run.intro_t / 1.5, 1), u = std::clamp((p - 0.2) / 0.6, 0.0, 1.0), x = lerp(-42, 42, p);
    dots(c, {-28, FOOT - 8}, 54, high + 6, 9);
    {
        const auto small = c.scoped_save();
        c.translate(0, FOOT);
        c.scale(0.8);
        c.translate(0, -GROUND_Y);
        draw_thing(c, over, run.t);
    }
    if (u > 0 && u < 1) small_fip(c, run, {x, FOOT - high * std::sin(PI * u)}, {.pose = FipPose::pounce, .pose_progress = u, .shadow = false});
    else small_fip(c, run, {x, FOOT}, {.pose = FipPose::walk});
    draw_finger_press(c, {0, 44}, {1.5 * (p - 0.17), 1.5 * held}, 0.6);
}

// A swipe, and the Fip gets down.
static void paint_slink(Ctx& c, const NightRun& run, double foot) {
    const double p = std::fmod(run.intro_t / 1.7, 1), x = lerp(-42, 42, p), down = smoothstep((p - 0.08) / 0.1);
    const bool slinks = p > 0.14 && p < 0.86;
    small_fip(c, run, {x, foot}, {.pose = slinks ? FipPose::skulk : FipPose::walk});
    c.lineWidth = 3;
    arrow(c, {19, 24}, {19, 46}, PALETTE.plum);
    draw_finger(c, {0, 33 + 11 * down}, 0.6);
}

static void paint_lesson(Ctx& c, const NightRun& run) {
    const Thing shoe{Thing::shoe, -15, 15, GROUND_Y - 17, GROUND_Y, 0, 0}, basket{Thing::basket, -28, 28, GROUND_Y - 58, GROUND_Y, 0, 0};
    switch (run.level.lesson) {
        case Lesson::hop: return paint_leap(c, run, shoe, 26, 0.08);
        case Lesson::leap: return paint_leap(c, run, basket, 50, 0.36);
        case Lesson::creak: {
            const auto small = c.scoped_save();
            c.translate(0, -8);
            c.scale(0.72);
            for (int i = -1; i < 2; i++) draw_thing(c, {Thing::board, 40.0 * i - 19, 40.0 * i + 19, 0, 0, 40.0 * i, i}, run.t);
            c.scale(1 / 0.72);
            c.translate(0, 8);
            return paint_slink(c, run, -8);
        }
        case Lesson::coats:
            paint_slink(c, run, 12);
            c.translate(0, 2);
            c.scale(0.34);
            cel_box(c, {-56, -COAT_RAIL_HEIGHT, 112, 9}, 4, "#A97FA8", 1.5);
            return draw_thing(c, {Thing::coats, -50, 50, -COAT_RAIL_HEIGHT, 0, 0, 0}, run.t);
        case Lesson::stairs: {  // above sleeps the human, and hears
            for (int i = 0; i < 4; i++) cel_box(c, {-48.0 + 17 * i, 30 - 11.0 * i, 17, 16 + 11.0 * i}, 2, "#B4A3D2", 1.4);
            cel_box(c, {20, -3, 30, 49}, 2, "#B4A3D2", 1.4);
            draw_human_face(c, run.options.human_look, {24, -32}, 13, true);
            const double p = std::fmod(0.7 * run.t, 1);
            c.lineWidth = 2.6;
            for (const double r : {10.0, 19.0}) {
                c.strokeStyle = PALETTE.rose_deep.with_alpha(float(1 - p));
                c.beginPath();
                c.arc(-8, 2, r + 6 * p, -1.3, 0.1);
                c.stroke();
            }
            return small_fip(c, run, {-26, 18}, {.pose = FipPose::skulk});
        }
        case Lesson::dash: {
            for (int i = 0; i < 3; i++) {
                const double p = std::fmod(1.6 * run.t + i / 3.0, 1);
                line(c, PALETTE.lilac_deep.with_alpha(float(1 - p)), 3, {{-16 - 26 * p, -6 + 11.0 * i}, {-30 - 22 * p, -6 + 11.0 * i}});
            }
            draw_star(c, {0, -34}, 13, true);
            return small_fip(c, run, {12, 24}, {.pose = FipPose::walk});
        }
    }
}

void draw_cards(Ctx& c, const NightRun& run) {
    draw_intro_films(c, run, {.top = 200, .h = 150, .tile = {120, 126}, .apart = 130, .veil = "rgba(40,26,56,.3)",
                              .draw_film = [&](Ctx& c, int) { paint_lesson(c, run); }});
    draw_wordless_end_card(c, run, {.veil = "rgba(46,34,70,.4)", .draw_lost = [](Ctx& c) {  // the night isn't over
        fill_disc(c, "#F7DC92", {-14, -24}, 23);
        fill_disc(c, PALETTE.cream, {-5, -31}, 20);
        c.fillStyle = PALETTE.lilac_deep;
        c.font = "700 22px Fredoka, sans-serif";
        c.fillText("z", 16, -18);
        c.font = "700 16px Fredoka, sans-serif";
        c.fillText("z", 32, -34);
    }});
}

}  // namespace tuft::deradodo_vadavod
