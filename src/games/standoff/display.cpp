// Draws everything on top of the garden: the display, hints, the opening and the end card.
#include <algorithm>

#include "art/light.h"
#include "art/props.h"
#include "base/numbers.h"
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

struct LabelStyle {
    Colour colour = PALETTE.plum;
    double size = 17;
    Align align = Align::center;
};
// Draws text with a pale outline, so that it is readable on any background.
static void label(Ctx& c, Vec2 at, std::string_view text, const LabelStyle& style = {}) {
    const auto state = c.scoped_save();
    c.font = Font(style.size, 700);
    c.textAlign = style.align;
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 5;
    c.strokeText(text, at.x, at.y);
    c.fillStyle = style.colour;
    c.fillText(text, at.x, at.y);
}

// ---- hearts, stars and the neighbour's name ----

// Draws a heart that is filled from its tip upwards. `fill` is from 0 to 1.
static void filling_heart(Ctx& c, Vec2 at, double r, double fill) {
    const auto state = c.scoped_save();
    c.fillStyle = PALETTE.rose_deep.with_alpha(0.2f);
    heart(c, at.x, at.y, r);
    if (fill > 0) {
        const auto clip_state = c.scoped_save();
        const double fill_top = at.y - 0.2 * r + 1.4 * r * (1 - fill);
        c.scissor({at.x - 2 * r, fill_top, 4 * r, 4 * r});
        c.fillStyle = PALETTE.rose_deep;
        heart(c, at.x, at.y, r);
        fill_oval(c, "rgba(255,255,255,.55)", at + Vec2{-0.45, -0.1} * r, 0.24 * r, 0.15 * r, -0.6);
    }
    // The outline. heart() also fills, so the fill is transparent.
    c.fillStyle = PALETTE.rose_deep.with_alpha(0);
    heart(c, at.x, at.y, r);
    c.strokeStyle = outline_colour(PALETTE.rose);
    c.lineWidth = 1.3;
    c.stroke();
}

// Draws the card at the top, with the hearts of friendship and the stars.
static void friendship_card(Ctx& c, const StareRun& run) {
    const int goal = run.level.goal;
    const double w = goal * 27 + 94;
    const double quit_button_space = run.options.hosted ? 0 : 18;
    const double x = 200 - w / 2 + quit_button_space;
    draw_card(c, {x, 2, w, 44}, 22);
    for (int i = 0; i < goal; i++) {
        const double fill = std::clamp(run.friendship - i, 0.0, 1.0);
        filling_heart(c, {x + 26 + 27 * i, 18.5}, 10, fill);
    }
    const bool has_good_grades = run.mean_grade() >= MEAN_GRADE_FOR_STAR;
    draw_star_row(c, {x + w - 42, 24}, 20, 8, {true, has_good_grades, run.walks == 0});
}

// Draws the neighbour's name, on a sign that is screwed to the fence.
static void name_sign(Ctx& c, const StareRun& run) {
    const std::string_view name = run.traits.name;
    const auto state = c.scoped_save();
    c.font = "700 13px Fredoka, sans-serif";
    c.textAlign = Align::center;
    const double w = c.measureText(name).width + 26;
    cel_box(c, {NEIGHBOUR_SEAT_X - w / 2, FENCE_TOP + 26, w, 23}, 6, PALETTE.cream, 1.4);
    for (const double side : {-1.0, 1.0}) {
        const Vec2 screw = {NEIGHBOUR_SEAT_X + side * (w / 2 - 7), FENCE_TOP + 37.5};
        fill_disc(c, "#B98A68", screw, 1.7);
    }
    c.fillStyle = PALETTE.plum;
    c.fillText(name, NEIGHBOUR_SEAT_X, FENCE_TOP + 42);
}

// ---- the tension bar ----

static constexpr double BAR_X = 86, BAR_WIDTH = 228;
static constexpr double MEDIUM_TENSION = 0.6;  // above this tension, the bar is yellow; above HIGH_TENSION, it is red

// Draws the empty bar, with a leaf at the calm end and a jagged star at the tense end.
static void tension_scale(Ctx& c) {
    draw_card(c, {BAR_X - 39, -11, BAR_WIDTH + 78, 24}, 12);
    leaf(c, {BAR_X - 28, 7}, 0.7, 18, 10, PALETTE.mint_deep);
    c.fillStyle = PALETTE.rose_deep;
    star(c, BAR_X + BAR_WIDTH + 23, 1, 8.6, 9);  // nine points, so that it doesn't look like a star to win
    c.strokeStyle = outline_colour(PALETTE.rose_deep);
    c.lineWidth = 1.3;
    c.stroke();
    fill_box(c, "rgba(140,203,176,.45)", {BAR_X, -5, 0.6 * BAR_WIDTH, 12}, 6);
    fill_box(c, "rgba(242,181,68,.4)", {BAR_X + 0.6 * BAR_WIDTH, -5, 0.24 * BAR_WIDTH, 12}, 0);
    const double high_x = BAR_X + HIGH_TENSION * BAR_WIDTH, high_width = (1 - HIGH_TENSION) * BAR_WIDTH;
    fill_box(c, "rgba(229,138,140,.5)", {high_x, -5, high_width, 12}, 6);
}

// Draws the face of a Fip around (0, 0). The eyes are wide open if `is_tense`, otherwise they are closed.
static void tension_face(Ctx& c, bool is_tense) {
    const auto head = [](Ctx& c) {
        c.moveTo(-12, -6);
        c.lineTo(-11, -19);
        c.lineTo(-4, -12);
        c.lineTo(4, -12);
        c.lineTo(11, -19);
        c.lineTo(12, -6);
        c.bezierCurveTo(16, 15, -16, 15, -12, -6);
        c.closePath();
    };
    cel(c, head, PALETTE.cream, -19, 11, 1.7);
    c.strokeStyle = INK;
    c.lineWidth = 1.8;
    for (const double side : {-1.0, 1.0}) {
        c.beginPath();
        if (is_tense) c.arc(5 * side, -2, 2.6, 0, TAU);
        else c.arc(5 * side, -3, 2.6, 0.2, PI - 0.2);
        c.stroke();
    }
    fill_oval(c, PALETTE.rose_deep, {0, 3}, 2, 1.5);
}

static Colour tension_colour(double tension) {
    if (tension > HIGH_TENSION) return PALETTE.rose_deep;
    return tension > MEDIUM_TENSION ? PALETTE.butter_deep : PALETTE.mint_deep;
}

static void tension_bar(Ctx& c, const StareRun& run) {
    const bool is_tense = run.tension > HIGH_TENSION;
    const double face_x = BAR_X + BAR_WIDTH * std::clamp(run.tension, 0.0, 1.0);
    const auto state = c.scoped_save();
    c.translate(0, run.fit.view.bottom() - 27);
    c.draw_cached(hash_of("stare calm"), [&] { tension_scale(c); });
    if (!run.is_staring()) c.globalAlpha *= 0.6;
    fill_box(c, tension_colour(run.tension), {BAR_X, -5, std::max(12.0, face_x - BAR_X), 12}, 6);
    const bool trembles = is_tense && run.has_eye_contact();
    c.translate(face_x + (trembles ? 1.2 * std::sin(40 * run.t) : 0), 0);
    c.draw_cached(hash_of("stare face", is_tense), [&] { tension_face(c, is_tense); });
}

// ---- hints ----

// Draws a hint for a player whose finger is down. The hint is to the left of the neighbour, where the finger doesn't
// cover it.
static void hint_beside_neighbour(Ctx& c, const StareRun& run, std::string_view text, Colour colour) {
    // In the pose `loaf`, the whiskers reach farther to the left.
    const double whiskers = run.traits.resting_pose == FipPose::loaf ? 80 : 55;
    label(c, run.neighbour_head() + Vec2{-whiskers, 38}, text, {.colour = colour, .align = Align::right});
}

// Shows how to begin a stare.
static void rest_hints(Ctx& c, const StareRun& run) {
    if (run.must_lift_first) return hint_beside_neighbour(c, run, "Lift, then hold", PALETTE.plum);
    draw_finger_hold(c, {296, 635}, run.t);
    label(c, {292, 700}, run.friendship > 0 ? "Hold to stare again" : "Hold to stare");
}

static void stare_hints(Ctx& c, const StareRun& run) {
    if (run.gaze.kind == Gaze::blinks) {
        const Vec2 head = run.neighbour_head();
        const double finger_height = smoothstep(std::fmod(2 * run.t, 1));
        draw_finger(c, head - Vec2{84, 0}, 0.95, finger_height);
        return label(c, head + Vec2{-84, 54}, "Let go!", {.colour = "#D4666C", .size = 20});
    }
    if (!run.has_eye_contact()) return;
    const bool needs_breath = run.tension > 0.62 && run.gaze.kind == Gaze::stares;
    if (run.is_tempted()) hint_beside_neighbour(c, run, "Keep holding…", "#3F8268");
    else if (needs_breath) hint_beside_neighbour(c, run, "Lift for a breath", "#B9701F");
}

// ---- the display ----

void draw_display(Ctx& c, const StareRun& run) {
    draw_quit_button(c, run);
    {
        const auto state = c.scoped_save();
        c.translate(0, run.fit.hud_top);
        const bool has_good_grades = run.mean_grade() >= MEAN_GRADE_FOR_STAR;
        const uint64_t shown_values = hash_of("stare hearts", run.friendship, has_good_grades, run.walks > 0);
        c.draw_cached(shown_values, [&] { friendship_card(c, run); });
    }
    const double name_opacity = run.phase == Run::Phase::intro ? 1 : play_opacity(run);
    c.draw_group(name_opacity, [&] {
        c.draw_cached(hash_of("stare name", run.traits.name), [&] { name_sign(c, run); });
    });
    c.draw_group(play_opacity(run), [&] { tension_bar(c, run); });
    if (run.phase != Run::Phase::play) return;
    if (run.state == StareRun::State::rest) rest_hints(c, run);
    else if (run.level.has_hints && run.is_staring()) stare_hints(c, run);
}

// ---- icons of the opening: each shows a face in a circle, and a hand that demonstrates what to do ----
// `loop_t` is the time since an icon's short animation began again, in seconds.

static constexpr double ICON_RADIUS = 41;
static constexpr Vec2 ICON_HAND = {23, 25};

static void face(Ctx& c, const FipLook& look, FipEyes eyes, FipEars ears = FipEars::by_pose) {
    c.draw_cached(hash_of("stare cue", fip_look_key(look), eyes, ears), [&] {
        fill_disc(c, "#F1E6F4", {0, 0}, ICON_RADIUS);
        const auto state = c.scoped_save();
        c.beginPath();
        c.arc(0, 0, ICON_RADIUS, 0, TAU);
        c.clip();
        draw_fip(c, {.look = look,
                     .y = 68,
                     .scale = 1.75,
                     .pose = FipPose::front,
                     .ears = ears,
                     .eyes = eyes,
                     .shadow = false});
    });
}

static void hold_icon(Ctx& c, const FipLook& fip, double t) {
    face(c, fip, FipEyes::focus, FipEars::forward);
    draw_finger_hold(c, ICON_HAND, t, 0.58);
}

static void blink_icon(Ctx& c, const FipLook& neighbour, double t) {
    const double loop_t = std::fmod(t, 1.7);
    const bool is_blinking = loop_t > 0.9;
    face(c, neighbour, is_blinking ? FipEyes::closed : FipEyes::focus);
    draw_finger_press(c, ICON_HAND, {.t = loop_t - 0.15, .hold_seconds = 0.85}, 0.58);
    if (!is_blinking) return;
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 0, -37, 8);
}

static void breathe_icon(Ctx& c, const FipLook& fip, double t) {
    const double loop_t = std::fmod(t, 1.5);
    const bool is_breathing = loop_t > 0.9;
    if (is_breathing) face(c, fip, FipEyes::half_closed);
    else face(c, fip, FipEyes::wide, FipEars::flat);
    draw_finger_press(c, ICON_HAND, {.t = loop_t - 0.15, .hold_seconds = 0.7}, 0.58);
    // The tension bar.
    const Colour colour = is_breathing ? PALETTE.mint_deep : PALETTE.rose_deep;
    const double tension_width = is_breathing ? 18 : 46;
    fill_box(c, PALETTE.cream, {-27, -37, 54, 9}, 4.5);
    fill_box(c, colour, {-25, -35, tension_width, 5}, 2.5);
}

static void feint_icon(Ctx& c, const FipLook& neighbour, double t) {
    const bool is_feinting = std::fmod(0.6 * t, 1) > 0.45;
    face(c, neighbour, is_feinting ? FipEyes::half_closed : FipEyes::focus, FipEars::flat);
    draw_finger(c, ICON_HAND, 0.58);
    if (is_feinting) label(c, {-24, -18}, "?", {.size = 24});
}

static void ignore_icon(Ctx& c, const FipLook& fip, double t) {
    const double angle = 3.4 * t;
    face(c, fip, FipEyes::focus, FipEars::forward);
    draw_finger(c, ICON_HAND, 0.58);
    const Vec2 moth = {26 * std::cos(angle), -31 + 6 * std::sin(1.3 * angle)};
    draw_moth(c, moth, 0.9, 0.35 + 0.65 * std::abs(std::sin(22 * t)));
}

static void lesson_icon(Ctx& c, const StareRun& run, Lesson lesson, double t) {
    const FipLook &fip = run.options.fip_look, &neighbour = run.traits.look;
    const auto state = c.scoped_save();
    switch (lesson) {
        case Lesson::hold: hold_icon(c, fip, t); break;
        case Lesson::blink: blink_icon(c, neighbour, t); break;
        case Lesson::breathe: breathe_icon(c, fip, t); break;
        case Lesson::feint: feint_icon(c, neighbour, t); break;
        case Lesson::ignore: ignore_icon(c, fip, t); break;
    }
    ring(c, outline_colour(PALETTE.lilac), 1.5, {0, 0}, ICON_RADIUS);
}

// ---- cards ----

static void opening_card(Ctx& c, const StareRun& run) {
    const auto draw_icon = [&](Ctx& c, int i, double t) {
        c.scale(0.84);
        lesson_icon(c, run, run.level.lessons[size_t(i)], t);
    };
    const std::string mood = "is " + std::string(run.traits.mood);
    const bool has_icons = !run.level.lessons.empty();
    // The card ends above the neighbour's ears.
    const double top = std::max(run.fit.hud_top, 0.0) + 49, h = has_icons ? 157 : 108;
    draw_intro_card(c, run,
                    {.centre = {200, top + h / 2},
                     .h = h,
                     .title = run.traits.name,
                     .title_y = has_icons ? -37.0 : 6,
                     .subtitle = mood,
                     .draw_icon = draw_icon,
                     .icons_y = 33,
                     .level_marks_y = has_icons ? -64.0 : -32});
}

static void closing_card(Ctx& c, const StareRun& run) {
    // For one, two and three stars.
    static constexpr std::string_view TITLES[] = {"New friend!", "Fence friends!", "Best of friends!"};
    const Ending& ending = *run.ending;
    if (ending.quit) return draw_end_card(c, run, {.title = "See you soon!", .centre = {200, 300}});
    const std::string_view title = TITLES[std::clamp(ending.stars, 1, 3) - 1];
    const double y = std::min(620.0, run.fit.view.bottom() - 110);  // below the two friends
    draw_end_card(c, run, {.title = title, .centre = {200, y}});
}

void draw_cards(Ctx& c, const StareRun& run) {
    opening_card(c, run);
    if (run.phase == Run::Phase::end) closing_card(c, run);
}

}  // namespace tuft::standoff
