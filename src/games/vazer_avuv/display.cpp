// What lies over the room: the mice caught, the time and the stars as they stand, the tutorial, the cards.
#include <algorithm>

#include "games/common/cards.h"
#include "games/vazer_avuv/picture.h"

namespace tuft::vazer_avuv {

// ---- the display

static Vec2 slot(const HuntRun& run, int i) { return {86 + i * 206.0 / std::max(1, run.level.goal - 1), 22}; }

static void paint_slots(Ctx& c, const HuntRun& run, int filled) {
    draw_card(c, {64, 4, 250, 36}, 18);
    for (int i = 0; i < run.level.goal; i++) {
        if (i < filled) draw_biscuit(c, slot(run, i), 7.5);
        else fill_disc(c, PALETTE.plum.with_alpha(0.12f), slot(run, i), 6.5);
    }
}

static void paint_stars(Ctx& c, const HuntRun& run) {
    draw_card(c, {139, 30, 100, 46}, 14);  // hangs below the other
    const bool few_misses = run.misses <= run.level.max_misses_for_star;
    const bool enough_perfects = run.perfects >= run.level.perfects_for_star;
    draw_goal_stars(c, run, {189, 53}, 22, 7, {true, few_misses, enough_perfects});
    for (int i = 0; i < run.level.perfects_for_star; i++) {
        // below the star that they light
        const Vec2 at = {211 + 7 * (i - (run.level.perfects_for_star - 1) / 2.0), 67};
        fill_disc(c, i < run.perfects ? PALETTE.butter_deep : INK.with_alpha(0.3f), at, 2.4);
    }
}

// A pie that gets smaller, and a moon on it: when it is gone the night is over.
static void paint_time(Ctx& c, const HuntRun& run) {
    const Vec2 at = {std::min(run.fit.view.right(), 400.0) - 34, 22};
    const double left = run.time_left();
    const bool low = left < 10 && run.phase == Run::Phase::play;
    const double r = 17 + (low ? 1.5 * std::sin(10 * run.t) : 0);
    draw_round_button(c, at, 21);
    const auto kept = c.scoped_save();
    c.fillStyle = low ? PALETTE.rose_deep : Colour("#BFA6D8");
    c.beginPath();
    c.moveTo(at.x, at.y);
    c.arc(at.x, at.y, r - 2, -PI / 2, -PI / 2 + TAU * left / run.level.time_limit);
    c.closePath();
    if (left > 0) c.fill();
    fill_disc(c, "#FFF3CF", at + Vec2{6, -6}, 3.6);
    ring(c, outline_colour(low ? PALETTE.rose_deep : PALETTE.lilac_deep), 1.6, at, r);
}

// A mouse just behind the Fip is pointed at from aside: the hand would hide the Fip's face.
static void paint_tutorial(Ctx& c, const HuntRun& run, Vec2 mouse) {
    const Vec2 off = mouse - run.fip.at;
    const double hides = off.y < 0 ? smoothstep((130 + off.y) / 30) * smoothstep((80 - std::abs(off.x)) / 30) : 0;
    const auto kept = c.scoped_save();
    c.translate(mouse.x, mouse.y + 4 - 16 * hides);
    c.rotate(-1.3 * hides * std::clamp(off.x / 12, -1.0, 1.0));
    draw_finger_hold(c, {0, 24}, run.t);
}

void paint_display(Ctx& c, const HuntRun& run) {
    draw_quit_button(c, run);
    const int filled = run.caught - int(run.flying_biscuits.size());  // the others are still on their way
    {
        const auto kept = c.scoped_save();
        c.translate(0, run.fit.hud_top);
        const bool few_misses = run.misses <= run.level.max_misses_for_star;
        const uint64_t stars = hash_of("vazer stars", run.options.level_index, few_misses, run.perfects, run.lost());
        c.draw_cached(stars, [&] { paint_stars(c, run); });
        c.draw_cached(hash_of("vazer slots", run.options.level_index, filled), [&] { paint_slots(c, run, filled); });
        paint_time(c, run);
        for (const HuntRun::FlyingBiscuit& biscuit : run.flying_biscuits) {
            const double u = smoothstep(biscuit.progress);
            const Vec2 from = biscuit.from - Vec2{0, run.fit.hud_top};
            draw_biscuit(c, from + (slot(run, biscuit.slot) - from) * u - Vec2{0, 70 * std::sin(PI * u)}, 5 + 2 * u);
        }
    }
    if (run.phase != Run::Phase::play || run.options.level_index > 1 || run.caught || !run.pounce_log.empty() || run.fip.state == Fip::crouches) return;
    if (const Mouse* mouse = run.nearest_mouse(run.fip.at, 999)) paint_tutorial(c, run, mouse->at);
}

// ---- the opening

// A finger presses on the mouse while the Fip gathers its strength. When it lifts, the Fip pounces.
static void paint_hunt(Ctx& c, const HuntRun& run, double t) {
    constexpr double LOOP = 1.7, LEAPS = 0.25;
    constexpr Vec2 FROM = {-11, 19}, TO = {1, 0}, MOUSE = {14, -2};
    const FingerPress press = {std::fmod(t, LOOP) - 0.25, 0.75};
    const double u = std::clamp((press.t - press.hold_seconds) / LEAPS, 0.0, 1.0);
    FipOptions fip = {.look = run.options.fip_look,
                      .scale = 0.4,
                      .pose = FipPose::crouch,
                      .t = run.t,
                      .eyes = FipEyes::focus};
    const Vec2 at = FROM + (TO - FROM) * u - Vec2{0, 14 * std::sin(PI * u)};
    fip.x = at.x, fip.y = at.y;
    fip.wiggle = u > 0 || press.t < 0 ? 0 : 1 + 2 * press.t / press.hold_seconds;
    if (u > 0 && u < 1) fip.pose = FipPose::pounce, fip.pose_progress = u, fip.shadow = false;
    paint_mouse_shape(c, MOUSE, {.size = 1.2, .t = t, .dizzy = u == 1});
    draw_fip(c, fip);
    if (u == 1) draw_star_row(c, {2, -26}, 12, 4.5, {true, true, true});
    draw_finger_press(c, MOUSE + Vec2{2, 19}, press, 0.6);
}

static void paint_lesson(Ctx& c, const HuntRun& run, Lesson lesson, double t) {
    draw_round_button(c, {0, 0}, 36, "#F1E6F4");
    const auto mouse = [&](Vec2 feet, MouseKind kind, double size, bool runs = true) {
        paint_mouse_shape(c, feet, {.kind = kind, .size = size, .t = t, .running = runs, .crumb = kind != MouseKind::decoy && kind != MouseKind::cheeky});
    };
    switch (lesson) {
        case Lesson::hold: return paint_hunt(c, run, t);
        case Lesson::perfect: {
            const bool now = std::sin(6 * t) > 0.4;
            c.fillStyle = now ? PALETTE.butter : PALETTE.cream;
            fill_oval(c, {0, 10}, 24, 10);
            ring(c, now ? PALETTE.butter_deep : PALETTE.lilac_deep, 4, {0, 10}, 24, 10);
            return draw_star(c, {0, -6}, now ? 16 : 12, now);
        }
        case Lesson::box: {
            paint_box(c, {-28, 4, 4, 14, 24, 0});
            const double out = std::fmod(0.7 * t, 1);
            return mouse({lerp(2, 20, out), 18}, MouseKind::plain, 1.15);
        }
        case Lesson::decoy: return mouse({-1, 12}, MouseKind::decoy, 2);
        case Lesson::zig:
            c.strokeStyle = PALETTE.plum.with_alpha(0.6f);
            c.lineWidth = 2.4;
            c.setLineDash({4, 4});
            c.beginPath();
            polyline_path(c, {{-28, -2}, {-16, -18}, {-4, -2}, {8, -18}, {20, -4}});
            c.stroke();
            c.setLineDash({});
            return mouse({2, 20}, MouseKind::zig, 1.5);
        case Lesson::cheeky:
            mouse({-4, 14}, MouseKind::cheeky, 1.7);
            return draw_biscuit(c, {20, 6}, 8);
        case Lesson::dog: {
            const auto kept = c.scoped_save();
            c.translate(4, 13);
            c.scale(0.72);
            paint_dog(c, {-34, 34, -20, 4, 20, 0, true}, false, t);
            const double p = std::fmod(0.5 * t, 1);
            c.fillStyle = PALETTE.plum.with_alpha(float(1 - p));
            c.font = "700 24px Fredoka, sans-serif";
            return c.fillText("z", -26 + 12 * p, -28 - 12 * p);
        }
        case Lesson::dark:
            fill_disc(c, "#4B3558", {0, 0}, 31);
            for (const Vec2 eyes : {Vec2{-12, 10}, {12, 2}}) {
                light_spot(c, eyes, 13, 9, "#FFF0BE", 0.5);
                for (const double dx : {-3.4, 3.4}) fill_disc(c, "#FFF8D8", eyes + Vec2{dx, 0}, std::sin(2 * t + eyes.x) > 0.95 ? 0.6 : 2.3);
            }
            fill_disc(c, "#FFF3CF", {4, -16}, 7);
            return fill_disc(c, "#4B3558", {7.4, -18}, 6.2);
    }
}

void paint_cards(Ctx& c, const HuntRun& run) {
    static constexpr std::string_view WON[] = {"Squeak!", "Squeak-tastic!", "Purr-fect pouncer!"};
    const auto draw_icon = [&](Ctx& c, int i, double t) { paint_lesson(c, run, run.level.lessons[size_t(i)], t); };
    draw_intro_card(c, run, {.min_width = 160,
                             .width_per_icon = 92,
                             .extra_width = 30,
                             .h = 148,
                             .draw_icon = draw_icon,
                             .icons_y = 14,
                             .level_marks_y = -54});
    if (!run.ending) return;
    const Ending& end = *run.ending;
    const double feet = run.fip.place().floor.y;  // the card leaves its face in sight
    const std::string_view title = end.quit  ? "See you soon!"
                                   : end.won ? WON[std::clamp(end.stars, 1, 3) - 1]
                                             : "Night-night, mice!";
    draw_end_card(c, run, {.title = title, .centre = {200, feet < 428 ? feet + 104 : 250}});
}

}  // namespace tuft::vazer_avuv
