// The display at the top, the hand that shows beginners what to do, and the cards.
#include <algorithm>

#include "games/common/cards.h"
#include "games/vazer_avuv/picture.h"

namespace tuft::vazer_avuv {

static constexpr Colour MOONLIGHT = "#FFF3CF";

// ---- the display. All y are measured from StageFit::hud_top. ----

// The display has a slot for each mouse that the player has to catch. Each caught mouse fills a slot with a biscuit.
// Returns the middle of a slot.
static Vec2 slot_place(const HuntRun& run, int slot) {
    const double spacing = 206.0 / std::max(1, run.level.goal - 1);
    return {86 + slot * spacing, 22};
}

static void biscuit_slots(Ctx& c, const HuntRun& run, int filled) {
    draw_card(c, {64, 4, 250, 36}, 18);
    for (int i = 0; i < run.level.goal; i++) {
        if (i < filled) draw_biscuit(c, slot_place(run, i), 7.5);
        else fill_disc(c, PALETTE.plum.with_alpha(0.12f), slot_place(run, i), 6.5);
    }
}

// Draws the stars that the player would get now. Below the third star, a dot lights up for each perfect pounce.
static void stars(Ctx& c, const HuntRun& run) {
    draw_card(c, {139, 30, 100, 46}, 14);  // partly behind the card with the slots
    const int perfects_needed = run.level.perfects_for_star;
    const bool has_few_misses = run.misses <= run.level.max_misses_for_star;
    const bool has_enough_perfects = run.perfects >= perfects_needed;
    draw_goal_stars(c, run, {189, 53}, 22, 7, {true, has_few_misses, has_enough_perfects});
    for (int i = 0; i < perfects_needed; i++) {
        const Vec2 dot = {211 + 7 * (i - (perfects_needed - 1) / 2.0), 67};
        fill_disc(c, i < run.perfects ? PALETTE.butter_deep : INK.with_alpha(0.3f), dot, 2.4);
    }
}

// Draws a disc with a moon. As the time runs out, the disc shrinks to a sector. In the last ten seconds, it pulses.
static void timer(Ctx& c, const HuntRun& run) {
    const Vec2 at = {std::min(run.fit.view.right(), 400.0) - 34, 22};
    const double time_left = run.time_left();
    const bool is_nearly_over = time_left < 10 && run.phase == Run::Phase::play;
    const double r = 17 + (is_nearly_over ? 1.5 * std::sin(10 * run.t) : 0);
    draw_round_button(c, at, 21);
    const auto kept = c.scoped_save();
    c.fillStyle = is_nearly_over ? PALETTE.rose_deep : Colour("#BFA6D8");
    c.beginPath();
    c.moveTo(at.x, at.y);
    c.arc(at.x, at.y, r - 2, -PI / 2, -PI / 2 + TAU * time_left / run.level.time_limit);
    c.closePath();
    if (time_left > 0) c.fill();
    fill_disc(c, MOONLIGHT, at + Vec2{6, -6}, 3.6);
    ring(c, outline_colour(is_nearly_over ? PALETTE.rose_deep : PALETTE.lilac_deep), 1.6, at, r);
}

static void flying_biscuits(Ctx& c, const HuntRun& run) {
    for (const HuntRun::FlyingBiscuit& biscuit : run.flying_biscuits) {
        const double progress = smoothstep(biscuit.progress);
        const Vec2 from = biscuit.from - Vec2{0, run.fit.hud_top};
        const Vec2 straight = from + (slot_place(run, biscuit.slot) - from) * progress;
        draw_biscuit(c, straight - Vec2{0, 70 * std::sin(PI * progress)}, 5 + 2 * progress);
    }
}

// Draws a hand that presses on a mouse. If the mouse is just behind the Fip, the hand would hide the Fip's face, so it
// comes from the side.
static void hand_on_mouse(Ctx& c, const HuntRun& run, Vec2 mouse) {
    const Vec2 offset = mouse - run.fip.at;
    double hides_face = 0;  // 0 not at all, 1 fully
    if (offset.y < 0) hides_face = smoothstep((130 + offset.y) / 30) * smoothstep((80 - std::abs(offset.x)) / 30);
    const auto kept = c.scoped_save();
    c.translate(mouse.x, mouse.y + 4 - 16 * hides_face);
    c.rotate(-1.3 * hides_face * std::clamp(offset.x / 12, -1.0, 1.0));
    draw_finger_hold(c, {0, 24}, run.t);
}

// Returns whether to show the player how to pounce: on the first two levels, until the first pounce. The hand isn't
// shown while the Fip crouches, because the player's own finger is down then.
static bool needs_help(const HuntRun& run) {
    if (run.phase != Run::Phase::play || run.options.level_index > 1) return false;
    const bool has_pounced = run.caught > 0 || !run.pounce_log.empty();
    return !has_pounced && run.fip.state != Fip::crouches;
}

void draw_display(Ctx& c, const HuntRun& run) {
    draw_quit_button(c, run);
    {
        const auto kept = c.scoped_save();
        c.translate(0, run.fit.hud_top);
        const int level = run.options.level_index;
        const bool has_few_misses = run.misses <= run.level.max_misses_for_star;
        const uint64_t stars_key = hash_of("vazer stars", level, has_few_misses, run.perfects, run.lost());
        c.draw_cached(stars_key, [&] { stars(c, run); });
        const int filled_slots = run.caught - int(run.flying_biscuits.size());
        c.draw_cached(hash_of("vazer slots", level, filled_slots), [&] { biscuit_slots(c, run, filled_slots); });
        timer(c, run);
        flying_biscuits(c, run);
    }
    if (!needs_help(run)) return;
    if (const Mouse* mouse = run.nearest_mouse(run.fip.at, 999)) hand_on_mouse(c, run, mouse->at);
}

// ---- the icons of the opening card, around (0, 0); `t` is in seconds

// Draws a finger that presses on a mouse, while the Fip wiggles. When the finger lifts, the Fip pounces.
static void hold_lesson(Ctx& c, const HuntRun& run, double t) {
    constexpr double LOOP_SECONDS = 1.7, FLIGHT_SECONDS = 0.25;
    constexpr Vec2 START = {-11, 19}, LANDING = {1, 0}, MOUSE = {14, -2};
    const FingerPress press = {.t = std::fmod(t, LOOP_SECONDS) - 0.25, .hold_seconds = 0.75};
    const double flight = std::clamp((press.t - press.hold_seconds) / FLIGHT_SECONDS, 0.0, 1.0);  // 0 to 1
    const bool is_flying = flight > 0 && flight < 1;
    const bool has_landed = flight == 1;
    const bool is_pressed = press.t >= 0 && flight <= 0;

    const Vec2 at = START + (LANDING - START) * flight - Vec2{0, 14 * std::sin(PI * flight)};
    FipOptions fip = {.look = run.options.fip_look,
                      .x = at.x,
                      .y = at.y,
                      .scale = 0.4,
                      .pose = FipPose::crouch,
                      .t = run.t,
                      .eyes = FipEyes::focus};
    fip.wiggle = is_pressed ? 1 + 2 * press.t / press.hold_seconds : 0;
    if (is_flying) {
        fip.pose = FipPose::pounce;
        fip.pose_progress = flight;
        fip.shadow = false;
    }
    draw_mouse_figure(c, MOUSE, {.size = 1.2, .t = t, .is_dizzy = has_landed});
    draw_fip(c, fip);
    if (has_landed) draw_star_row(c, {2, -26}, 12, 4.5, {true, true, true});
    draw_finger_press(c, MOUSE + Vec2{2, 19}, press, 0.6);
}

// Draws the ring at the aim, with a star above it. Both light up while a pounce would be perfect.
static void perfect_lesson(Ctx& c, double t) {
    const bool would_be_perfect = std::sin(6 * t) > 0.4;
    c.fillStyle = would_be_perfect ? PALETTE.butter : PALETTE.cream;
    fill_oval(c, {0, 10}, 24, 10);
    ring(c, would_be_perfect ? PALETTE.butter_deep : PALETTE.lilac_deep, 4, {0, 10}, 24, 10);
    draw_star(c, {0, -6}, would_be_perfect ? 16 : 12, would_be_perfect);
}

// Draws a mouse that runs out of a box.
static void box_lesson(Ctx& c, double t) {
    draw_box(c, {.x1 = -28, .x2 = 4, .back = 4, .front = 14, .height = 24, .standing_y = 0});
    const double x = lerp(2, 20, std::fmod(0.7 * t, 1));
    draw_mouse_figure(c, {x, 18}, {.size = 1.15, .t = t, .is_running = true, .has_crumb = true});
}

static void zigzag_lesson(Ctx& c, double t) {
    c.strokeStyle = PALETTE.plum.with_alpha(0.6f);
    c.lineWidth = 2.4;
    c.setLineDash({4, 4});
    c.beginPath();
    polyline_path(c, {{-28, -2}, {-16, -18}, {-4, -2}, {8, -18}, {20, -4}});
    c.stroke();
    c.setLineDash({});
    draw_mouse_figure(c, {2, 20},
                      {.kind = MouseKind::zigzag, .size = 1.5, .t = t, .is_running = true, .has_crumb = true});
}

static void dog_lesson(Ctx& c, double t) {
    const auto kept = c.scoped_save();
    c.translate(4, 13);
    c.scale(0.72);
    const MouseShelter dog = {
        .x1 = -34, .x2 = 34, .back = -20, .front = 4, .height = 20, .standing_y = 0, .is_dog = true};
    draw_dog(c, dog, false, t);
    const double snore = std::fmod(0.5 * t, 1);
    c.fillStyle = PALETTE.plum.with_alpha(float(1 - snore));
    c.font = "700 24px Fredoka, sans-serif";
    c.fillText("z", -26 + 12 * snore, -28 - 12 * snore);
}

// Draws two pairs of eyes that blink in the dark, below a crescent moon.
static void dark_lesson(Ctx& c, double t) {
    constexpr Colour NIGHT = "#4B3558";
    fill_disc(c, NIGHT, {0, 0}, 31);
    for (const Vec2 eyes : {Vec2{-12, 10}, {12, 2}}) {
        light_spot(c, eyes, 13, 9, "#FFF0BE", 0.5);
        const bool is_blinking = std::sin(2 * t + eyes.x) > 0.95;
        for (const double dx : {-3.4, 3.4}) fill_disc(c, "#FFF8D8", eyes + Vec2{dx, 0}, is_blinking ? 0.6 : 2.3);
    }
    fill_disc(c, MOONLIGHT, {4, -16}, 7);
    fill_disc(c, NIGHT, {7.4, -18}, 6.2);
}

static void lesson_icon(Ctx& c, const HuntRun& run, Lesson lesson, double t) {
    draw_round_button(c, {0, 0}, 36, "#F1E6F4");
    switch (lesson) {
        case Lesson::hold: hold_lesson(c, run, t); break;
        case Lesson::perfect: perfect_lesson(c, t); break;
        case Lesson::box: box_lesson(c, t); break;
        case Lesson::decoy:
            draw_mouse_figure(c, {-1, 12}, {.kind = MouseKind::decoy, .size = 2, .t = t, .is_running = true});
            break;
        case Lesson::zigzag: zigzag_lesson(c, t); break;
        case Lesson::cheeky:
            draw_mouse_figure(c, {-4, 14}, {.kind = MouseKind::cheeky, .size = 1.7, .t = t, .is_running = true});
            draw_biscuit(c, {20, 6}, 8);
            break;
        case Lesson::dog: dog_lesson(c, t); break;
        case Lesson::dark: dark_lesson(c, t); break;
    }
}

// ---- the cards

static std::string_view ending_title(const Ending& ending) {
    // For one, two and three stars.
    static constexpr std::string_view TITLES[] = {"Squeak!", "Squeak-tastic!", "Purr-fect pouncer!"};
    if (ending.quit) return "See you soon!";
    return ending.won ? TITLES[std::clamp(ending.stars, 1, 3) - 1] : "Night-night, mice!";
}

void draw_cards(Ctx& c, const HuntRun& run) {
    const auto draw_icon = [&](Ctx& c, int i, double t) { lesson_icon(c, run, run.level.lessons[size_t(i)], t); };
    draw_intro_card(c, run, {.min_width = 160,
                             .width_per_icon = 92,
                             .extra_width = 30,
                             .h = 148,
                             .draw_icon = draw_icon,
                             .icons_y = 14,
                             .level_marks_y = -54});
    if (!run.ending) return;
    // The end card is below the Fip if there is room, and else above it, so that the Fip's face stays visible.
    const double fip_y = run.fip.place().floor.y;
    const double card_y = fip_y < 428 ? fip_y + 104 : 250;
    draw_end_card(c, run, {.title = ending_title(*run.ending), .centre = {200, card_y}});
}

}  // namespace tuft::vazer_avuv
