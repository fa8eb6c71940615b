// What lies over the room: finds, socks and stars, how sleepy the Fip is, the opening's little films, the card at the end.
#include "figures/fip.h"
#include "figures/fip_limb_colours.h"
#include "games/basket_case/picture.h"
#include "games/common/cards.h"
#include "games/common/wordless_screens.h"

namespace tuft::basket_case {

// ---- the display

static void draw_counts(Ctx& c, const BasketRun& run, int stars) {
    draw_card(c, {60, 2, 270, 44}, 22);
    for (int i = 0; i < run.level.lives; i++) {  // each find is a cuddle, and the last one ends the level
        const bool found = i < run.times_found;
        c.fillStyle = found ? PALETTE.rose_deep : INK.with_alpha(0.13f);
        heart(c, 82 + 20.0 * i, 18, 7);
        if (!found) continue;
        c.strokeStyle = outline_colour(PALETTE.rose_deep);
        c.lineWidth = 1.2;
        c.stroke();
    }
    draw_lying_sock(c, {149, 24}, PALETTE.rose, 0, 0.72);
    const double gap = std::min(13.0, 88 / std::max(1.0, run.level.socks - 1.0));
    for (int i = 0; i < run.level.socks; i++) {
        const Vec2 at = {172 + gap * i, 24};
        const bool goal = i == run.level.sock_goal - 1;
        const double r = goal ? 5.8 : 4.2;
        if (i < run.socks_caught) {
            cel_disc(c, at, r, PALETTE.butter, 1.2);
            continue;
        }
        fill_disc(c, INK.with_alpha(0.14f), at, r);
        if (!goal) continue;
        c.strokeStyle = PALETTE.butter_deep;
        c.lineWidth = 1.8;
        c.stroke();
    }
    draw_star_row(c, {299, 24}, 18, 7.4, {stars > 0, stars > 1, stars > 2});
}

// Over the Fip, while it grows sleepy.
static void draw_drowsy(Ctx& c, const BasketRun& run) {
    const double drowsy = run.fip.drowsiness;
    if (run.level.drowsy_speed <= 0 || !run.is_undecided() || run.fip.dash || drowsy <= 0.15) return;
    const auto kept = c.scoped_save();
    c.globalAlpha *= std::clamp((drowsy - 0.15) * 4, 0.0, 1.0);
    c.translate(run.fip_spot().x, run.fip_spot().rim_y - 92);
    draw_card(c, {-27, -12, 54, 24}, 12);
    fill_box(c, PALETTE.lilac.with_alpha(0.7f), {-23, -8, 46, 16}, 8);
    if (drowsy > 0.2) fill_box(c, PALETTE.lilac_deep, {-23, -8, 46 * std::min(1.0, drowsy), 16}, 8);
    c.fillStyle = PALETTE.plum;
    c.font = "700 12px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText("z z", 0, 0);
}

// Who has only tapped so far is shown to hold on from when the human is about to look until it looks away.
static void draw_hint(Ctx& c, const BasketRun& run) {
    const bool looks = run.human.is(Task::look);
    if (run.options.level_index == 0 && run.is_undecided() && !run.has_hidden && !run.is_ducked() && (looks || run.human.is(Task::hum)))
        draw_finger_press(c, {run.fip_spot().x + 8, run.fip_spot().rim_y + 56}, {run.human.t + (looks ? 2 : -0.3), 99}, 1.1);
}

void draw_display(Ctx& c, const BasketRun& run) {
    const int stars = run.ending ? run.ending->stars : run.phase == Run::Phase::play ? run.stars(!run.finale || !run.finale->was_found) : 0;
    draw_drowsy(c, run);
    draw_hint(c, run);
    {
        const auto kept = c.scoped_save();
        c.translate(0, run.fit.hud_top);
        c.draw_cached(hash_of("washing display", run.options.level_index, run.times_found, run.socks_caught, stars), [&] { draw_counts(c, run, stars); });
    }
    const Vec2 clock = {std::min(run.fit.view.right(), 440.0) - 32, run.fit.hud_top + 24};
    draw_countdown(c, clock, run.time_left(), run.level.time_limit);
    draw_quit_button(c, run);
}

// ---- the opening

// The spots in the room stand behind the card. Their drawings are kept under keys of their own: the small ones need others.
static void small_spot(Ctx& c, SpotKind kind, Vec2 at, double size) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(size);
    c.draw_cached(hash_of("small washing", kind), [&] {
        draw_spot_back(c, {.kind = kind, .x = 0, .rim_y = 0, .floor_y = 0, .half_width = 0}, 0);
        draw_spot_front(c, kind);
    });
}

// The Fip in its basket, ducked or looking out.
static void small_basket(Ctx& c, const BasketRun& run, double y, bool ducked, double t) {
    const auto kept = c.scoped_save();
    c.translate(0, y);
    c.scale(0.44);
    if (ducked) draw_bump(c, SpotKind::basket, 1, t);
    c.draw_cached(hash_of("small basket"), [&] { draw_spot_front(c, SpotKind::basket); });
    if (!ducked) draw_fip(c, {.look = run.options.fip_look, .y = 7, .scale = 2.45, .pose = FipPose::peek, .t = t, .gaze = 0.4, .shadow = false});
}

static void squeaking_duck(Ctx& c, double t) {
    const double squeezed = std::max(0.0, std::sin(6 * t));
    const auto kept = c.scoped_save();
    c.translate(0, 22);
    c.scale(1 + 0.08 * squeezed, 1 - 0.16 * squeezed);
    rubber_duck(c);
    if (squeezed < 0.2) return;
    for (const double angle : {-2.75, -2.35, -1.95}) {  // around its head
        const Vec2 out = {std::cos(angle), std::sin(angle)};
        line(c, PALETTE.rose_deep, 2.4, {Vec2{6, -27} + out * 16, Vec2{6, -27} + out * 25});
    }
}

static void draw_lesson(Ctx& c, const BasketRun& run, Lesson lesson, double t) {
    const auto words = [&](std::string_view text, Vec2 at, double size, Colour colour) {
        c.fillStyle = colour;
        c.font = Font(size, 700);
        c.textAlign = Align::center;
        c.fillText(text, at.x, at.y);
    };
    const auto part = [&](double a_second) { return std::fmod(a_second * t, 1); };
    switch (lesson) {
        case Lesson::hold: {
            const double p = part(0.5);
            const bool down = p > 0.2 && p < 0.75;
            small_basket(c, run, 2, down, t);
            return draw_finger_press(c, {22, 17}, {2 * (p - 0.2), 1.1}, 0.62);
        }
        case Lesson::sock:
            c.draw_cached(hash_of("sock to take"), [&] { draw_lying_sock(c, {-6, -8}, PALETTE.sky, 0.1, 1.35); });
            return draw_finger_taps(c, {12, 12}, t, 0.62);
        case Lesson::swipe: {
            const double x = -18 + 36 * smoothstep(part(0.8));
            c.lineWidth = 3;
            arrow(c, {-12, -14}, {-30, -14}, PALETTE.plum);
            arrow(c, {12, -14}, {30, -14}, PALETTE.plum);
            return draw_finger(c, {x, 13}, 0.62);
        }
        case Lesson::search:
            small_spot(c, SpotKind::basket, {0, 4}, 0.4);
            draw_human_face(c, run.options.human_look, {-11, -17}, 10, false, HumanMood::suspicious);
            return words("?", {13, -8 + 2 * std::sin(4 * t)}, 27, PALETTE.rose_deep);
        case Lesson::tail: {
            small_basket(c, run, -8, true, t);
            const double wag = 3 * std::sin(5 * t);
            cel(c, [&](Ctx& c) { tube_path(c, {12, -6, 20, -3, 23 + wag, 6, 19 + wag, 16}, 7, 6); }, fip_limb_colours(run.options.fip_look).tail, -6, 20, 1.3);
            return draw_finger_taps(c, {20, 27}, t, 0.5);
        }
        case Lesson::squeak: return squeaking_duck(c, t);
        case Lesson::sudden_look:
            draw_human_face(c, run.options.human_look, {0, 2}, 13, false, HumanMood::wide_eyed);
            c.strokeStyle = PALETTE.plum;
            c.lineWidth = 3;
            c.beginPath();
            c.arc(0, 2, 28, -0.75 * PI, 0.05 * PI);
            c.stroke();
            c.beginPath();
            polyline_path(c, {{22, -1}, {28, 7}, {34, -2}});
            c.stroke();
            return words("!", {-26, 22}, 24, PALETTE.rose_deep);
        case Lesson::drowsy: {
            small_basket(c, run, 4, std::sin(2 * t) > 0, t);
            for (int i = 0; i < 2; i++) {
                const double up = std::fmod(0.8 * t + 0.5 * i, 1);
                words("z", {-22 + 10 * up + 4 * i, -14 - 16 * up}, 15 + 3 * i, PALETTE.lilac_deep);
            }
            return;
        }
    }
}

// ---- the cards

void draw_cards(Ctx& c, const BasketRun& run) {
    draw_intro_card(c, run, {.centre = {200, 226}, .title = run.level.name, .draw_icon = [&](Ctx& c, int i, double t) {
        fill_disc(c, "#F1E6F4", {0, 0}, 42);
        {
            const auto kept = c.scoped_save();
            draw_lesson(c, run, run.level.lessons[size_t(i)], t);
        }
    }, .draw_without_icons = [](Ctx& c) {
        for (const auto& [kind, x] : {std::pair{SpotKind::heap, -78.0}, {SpotKind::basket, 0.0}, {SpotKind::tub, 76.0}}) small_spot(c, kind, {x, 22}, 0.46);
    }, .draw_level_mark = [](Ctx& c, Vec2 at) {
        const auto kept = c.scoped_save();
        c.translate(at.x, at.y);
        c.draw_cached(hash_of("level's sock"), [&] { draw_lying_sock(c, {}, PALETTE.sky, 0, 0.42); });
    }});
    if (run.phase != Run::Phase::end) return;
    static constexpr std::string_view TITLES[] = {"Snug as a bug!", "Warm and cosy!", "Master of hiding!"};
    const Ending& end = *run.ending;
    draw_end_card(c, run, {.title = end.quit ? "See you soon!" : end.won ? TITLES[std::clamp(end.stars, 1, 3) - 1] : "Found you! Cuddles!"});
}

}  // namespace tuft::basket_case
