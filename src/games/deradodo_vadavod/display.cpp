// Draws the display above the hall, the tutorial, and the cards.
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

// ---- the left card: the way to the bed, the stars and the biscuits ----

static constexpr double WAY_LEFT = 76, WAY_RIGHT = 218, WAY_Y = 25;  // the line that shows the way

// Returns the x on the line for a share of the way, 0 to 1.
static double x_on_way(double progress) { return lerp(WAY_LEFT, WAY_RIGHT, progress); }

// What is drawn here is kept under the key that progress_card() builds, so anything new that is
// read here and can change during a run has to go into that key too. Otherwise the card keeps
// showing an old picture.
static void progress_card_background(Ctx& c, const NightRun& run, bool has_won, bool is_quiet) {
    draw_card(c, {54, 4, 198, 64}, 18);
    fill_box(c, PALETTE.plum.with_alpha(0.16f), {WAY_LEFT - 3, WAY_Y - 3, WAY_RIGHT - WAY_LEFT + 6, 6}, 3);
    constexpr double FIP_BED_X = WAY_RIGHT + 14;
    cel_oval(c, {FIP_BED_X, WAY_Y + 3}, 12, 6, PALETTE.rose_deep, 1.3);
    cel_oval(c, {FIP_BED_X, WAY_Y + 1}, 8.5, 3.4, PALETTE.cream, 1.1);
    // Not every hall has a place below the human's bed. Without one, the line simply gets no mark.
    if (const auto& below_human = run.hall.below_human_bed) {
        const double human_bed_x = x_on_way(run.progress(below_human->x));
        fill_box(c, PALETTE.lilac_deep, {human_bed_x - 3, WAY_Y - 7, 6, 14}, 3);
    }
    constexpr Vec2 QUIET_STAR = {100, 52};  // the middle one of the three stars
    draw_goal_stars(c, run, QUIET_STAR, 21, 8, {has_won, is_quiet, run.has_all_biscuits()});
    const bool is_quiet_star_lost = !is_quiet;
    // The cross covers the middle star from (94, 46) to (106, 58) as soon as there has been one
    // crash.
    if (is_quiet_star_lost) line(c, PALETTE.rose_deep, 2.4, {QUIET_STAR - Vec2{6, 6}, QUIET_STAR + Vec2{6, 6}});
    draw_biscuit(c, {178, 52}, 7);
    c.fillStyle = INK;
    c.font = "700 14px Fredoka, sans-serif";
    const std::string eaten = number_text(run.biscuits_earned), total = number_text(double(run.hall.biscuits.size()));
    c.fillText(eaten + "/" + total, 190, 57);
}

// The parts that seldom change come from the cache. The filled part of the line and the round
// marker with the Fip move with the run, so they are drawn afresh on top each time.
static void progress_card(Ctx& c, const NightRun& run) {
    const bool is_quiet = run.crashes == 0, has_won = run.ending && run.ending->won;
    const uint64_t key =
        hash_of("night way", run.options.level_index, run.biscuits_earned, is_quiet, has_won, run.lost());
    c.draw_cached(key, [&] { progress_card_background(c, run, has_won, is_quiet); });
    const double x = x_on_way(run.progress());
    // The fill reaches 3 units past both ends of its stretch, like the groove below it. Halfway, x
    // is 147, so the fill is 77 wide and goes from 73 to 150. Within the first unit of the way it
    // is left out, as the marker covers that spot.
    if (x > WAY_LEFT + 1) fill_box(c, PALETTE.lilac_deep, {WAY_LEFT - 3, WAY_Y - 3, x - WAY_LEFT + 6, 6}, 3);
    draw_round_button(c, {x, WAY_Y}, 13, PALETTE.lilac);
    draw_fip_thumbnail(c, run.options.fip_look, {x - 12, WAY_Y - 12, 24, 24}, true);
}

// ---- the right card: the human in bed, and the noise ----

static constexpr Rect BEDROOM = {264, 10, 122, 56}, NOISE_BAR = {268, 74, 114, 10};

// The lamp is the only thing that varies here, which is why human_in_bed() can cache the room
// under that one flag.
static void bedroom_with_pillow(Ctx& c, bool is_lamp_on) {
    constexpr Colour DARK_TOP = "#4A4578", DARK_BOTTOM = "#6E6498", LIT_TOP = "#8A6C94", LIT_BOTTOM = "#C79AA0";
    const Colour top = is_lamp_on ? LIT_TOP : DARK_TOP, bottom = is_lamp_on ? LIT_BOTTOM : DARK_BOTTOM;
    c.fillStyle = vertical_gradient(BEDROOM.y, BEDROOM.bottom(), {{0, top}, {1, bottom}});
    fill_box(c, BEDROOM, 13);
    if (is_lamp_on) {
        light_spot(c, {BEDROOM.x + 100, BEDROOM.y + 22}, 22, 22, LAMPLIGHT, 0.6);
    } else {  // a crescent moon
        fill_disc(c, MOON, {BEDROOM.x + 104, BEDROOM.y + 15}, 6);
        // This disc has nearly the colour of the wall at that height. It lies a little up and to
        // the left of the moon and hides most of it, which leaves the crescent.
        fill_disc(c, "#4E4A7E", {BEDROOM.x + 101, BEDROOM.y + 13}, 5.2);
    }
    constexpr Rect PILLOW = {BEDROOM.x + 9, BEDROOM.y + 19, 46, 26};
    cel(c, [=](Ctx& c) { pillow_path(c, PILLOW); }, PALETTE.cream, PILLOW.y, PILLOW.bottom(), 1.3);
}

// `lift` moves only the control point of the upper edge, so the middle of the cloth rises by half
// of it, and the ends stay where they are. A lift of 1.5 raises the middle by 0.75.
static void small_duvet(Ctx& c, Colour cloth, double lift) {
    const double foot = BEDROOM.bottom();
    cel(c, [=](Ctx& c) {
        c.moveTo(BEDROOM.x + 13, foot);
        c.quadraticCurveTo(BEDROOM.x + 12, foot - 15, BEDROOM.x + 30, foot - 16);
        c.quadraticCurveTo(BEDROOM.x + 70, foot - 25 - lift, BEDROOM.right() - 1, foot - 16);
        c.lineTo(BEDROOM.right() - 1, foot - 12);
        c.quadraticCurveTo(BEDROOM.right() - 1, foot, BEDROOM.right() - 13, foot);
        c.closePath();
    }, cloth, foot - 24, foot, 1.4);
}

// Draws "?!" if the human is awake, "?" if the human has nearly woken, and otherwise two letters z that rise.
static void sleep_symbols(Ctx& c, const NightRun& run) {
    const bool is_awake = run.state == State::human_woke;
    // The centred alignment stays in force until draw_display() restores the context. The biscuit
    // count is drawn before this with the earlier alignment, so the order of the two cards
    // matters.
    c.textAlign = Align::center;
    if (is_awake || run.noise > NEARLY_WAKES) {
        c.fillStyle = is_awake ? PALETTE.cream : PALETTE.butter;
        c.font = "700 22px Fredoka, sans-serif";
        return c.fillText(is_awake ? "?!" : "?", BEDROOM.x + 74, BEDROOM.y + 27 + 2 * std::sin(8 * run.t));
    }
    for (int i = 0; i < 2; i++) {
        // The two letters are half a cycle apart, and a cycle lasts 2 seconds. At t = 0.5 their
        // progress is 0.25 and 0.75, and both have an opacity of about 0.71. The sine is 0 at both
        // ends of the cycle, so the jump back to the start can't be seen.
        const double progress = std::fmod(0.5 * run.t + 0.5 * i, 1);
        const Vec2 at = {BEDROOM.x + 54 + 18 * progress, BEDROOM.y + 32 - 18 * progress};
        draw_z(c, at, 14, std::sin(PI * progress));
    }
}

// Draws from back to front: the room, the head, the duvet over the lower part of the head, and
// last the symbols.
static void human_in_bed(Ctx& c, const NightRun& run) {
    const bool is_awake = run.state == State::human_woke;
    c.draw_cached(hash_of("night sleeper's room", is_awake), [&] { bedroom_with_pillow(c, is_awake); });
    {
        const auto kept = c.scoped_save();
        // The head may stick out 6 units above the room when the human sits up, but it is cut off
        // 2 units above the room's lower edge.
        c.scissor({BEDROOM.x, BEDROOM.y - 6, BEDROOM.w, BEDROOM.h + 4});
        draw_human_head(c, run, {BEDROOM.x + 32 + 8 * run.human.sitting_up(), BEDROOM.y + 24}, 13.5);
    }
    const double lift = duvet_lift(run);
    const auto top_colour = run.options.human_look.top_colour;
    // The lift comes in steps of 0.25 between -1.5 and 1.5, so one colour needs at most 13
    // pictures. With an unrounded lift, nearly every frame would add a new one.
    draw_cached(c, hash_of("night sleeper's duvet", top_colour.index(), lift), [&] {
        small_duvet(c, by_night(TOPS[top_colour], 0.08), lift);
    });
    sleep_symbols(c, run);
}

// Returns the colour of the bar for a noise from 0 to 1. Near the end, the bar flashes.
static Colour noise_colour(double noise, double t) {
    if (noise < 0.4) return PALETTE.mint_deep;
    if (noise < NEARLY_WAKES / 100) return PALETTE.butter_deep;
    // A noise of exactly NEARLY_WAKES gets the steady deep rose, and only a higher one flashes, a
    // little over twice a second. This matches the "?" in sleep_symbols(), which also needs a
    // noise above the limit.
    const double flash = noise > NEARLY_WAKES / 100 ? 0.5 + 0.5 * std::sin(14 * t) : 0;
    return mix(PALETTE.rose_deep, PALETTE.rose, 0.6 * flash);
}

static void noise_bar(Ctx& c, const NightRun& run) {
    const double noise = run.noise / 100;
    c.draw_cached(hash_of("night noise"), [&] { fill_box(c, PALETTE.plum.with_alpha(0.16f), NOISE_BAR, 5); });
    if (noise > 0) {
        // The fill is never narrower than the bar is high, so that its round ends keep their
        // shape. A noise of 2 would give 2.28 units but is drawn 10 wide. There is no upper limit
        // here: the fill stays inside the bar because the noise is at most 100.
        const double width = std::max(NOISE_BAR.h, NOISE_BAR.w * noise);
        fill_box(c, noise_colour(noise, run.t), {NOISE_BAR.x, NOISE_BAR.y, width, NOISE_BAR.h}, 5);
    }
    // This has to agree with draw_human_head(), where noise begins to move the head above a share
    // of 0.5. The mark is at x = 325, and both marks are drawn after the fill so that it doesn't
    // hide them.
    constexpr double STARTS_TOSSING = 50;
    for (const double mark : {STARTS_TOSSING / 100, NEARLY_WAKES / 100}) {
        const double x = NOISE_BAR.x + mark * NOISE_BAR.w;
        line(c, PALETTE.plum.with_alpha(0.4f), 1.4, {{x, NOISE_BAR.y + 1}, {x, NOISE_BAR.bottom() - 1}});
    }
}

// The quit button is drawn before the context is moved, so the shift of the cards doesn't affect
// it. The second card's background has to come before the bedroom and the noise bar, which lie on
// it.
void draw_display(Ctx& c, const NightRun& run) {
    draw_quit_button(c, run);
    const auto kept = c.scoped_save();
    // If the host shows the quit button, there is none on the left, so the cards move to the middle.
    const double offset_x = run.options.hosted ? -23 : 0;
    c.translate(offset_x, run.fit.hud_top);
    progress_card(c, run);
    c.draw_cached(hash_of("night human's card"), [&] { draw_card(c, {258, 4, 134, 86}, 18); });
    human_in_bed(c, run);
    noise_bar(c, run);
}

// ---- the tutorial ----

void draw_tutorial(Ctx& c, const NightRun& run) {
    const bool is_slow_motion = run.in_tutorial && run.state == State::running && run.time_factor <= 0.8;
    if (!is_slow_motion) return;
    const auto kept = c.scoped_save();
    // The hint fades in as time slows down: its opacity is 0.4 at a time factor of 0.8, and full
    // from 0.5 downwards.
    c.globalAlpha *= std::min(1.0, 2 * (1 - run.time_factor));
    draw_finger_taps(c, {200, GROUND_Y + 62}, run.t, 1.5);
}

// ---- the opening: a small Fip shows the move. (0, 0) is the middle of the card. ----

static void small_fip(Ctx& c, const NightRun& run, Vec2 at, FipOptions options) {
    // These fields overwrite whatever the caller has set. A lesson therefore chooses only the
    // pose, its progress and the shadow.
    options.look = run.options.fip_look;
    options.x = at.x, options.y = at.y;
    options.scale = 0.62;
    options.t = run.t;
    options.walk_phase = 3 * run.t;
    options.ears = FipEars::flat;
    options.tail = FipTail::up;
    draw_fip(c, options);
}

// Draws dots along the arc of a leap.
static void leap_arc(Ctx& c, Vec2 start, double width, double height) {
    constexpr int DOTS = 9;
    for (int i = 0; i < DOTS; i++) {
        // Dividing by one less than the number of dots puts the first dot at the start of the arc
        // and the last exactly at its end. The 1.0 keeps the division from being done in whole
        // numbers.
        const double progress = i / (DOTS - 1.0);
        fill_disc(c, PALETTE.lilac_deep, start + Vec2{width * progress, -height * std::sin(PI * progress)}, 2);
    }
}

// Draws a Fip that leaps over a thing again and again, while a finger taps or holds.
static void leap_lesson(Ctx& c, const NightRun& run, const Thing& thing, double height, double hold_seconds) {
    constexpr double FLOOR = 16;
    const double progress = std::fmod(run.intro_t / 1.5, 1);
    // One round lasts 1.5 seconds, and the leap fills the part from 0.2 to 0.8, which is 0.3 to
    // 1.2 seconds. Meanwhile the Fip goes from x = -25.2 to 25.2, close to the dotted arc from -28
    // to 26.
    const double leap_progress = std::clamp((progress - 0.2) / 0.6, 0.0, 1.0);
    const double fip_x = lerp(-42, 42, progress);
    leap_arc(c, {-28, FLOOR - 8}, 54, height + 6);
    {
        const auto small = c.scoped_save();
        // The moves apply to the thing in reverse order: its floor goes from GROUND_Y to 0, then
        // it shrinks, then it lands on the lesson's floor. Scaling first would also scale GROUND_Y
        // and put the thing at the wrong height.
        c.translate(0, FLOOR);
        c.scale(0.8);
        c.translate(0, -GROUND_Y);
        draw_thing(c, thing, run.t);
    }
    const bool is_in_air = leap_progress > 0 && leap_progress < 1;
    if (is_in_air) {
        const Vec2 at = {fip_x, FLOOR - height * std::sin(PI * leap_progress)};
        small_fip(c, run, at, {.pose = FipPose::pounce, .pose_progress = leap_progress, .shadow = false});
    } else {
        small_fip(c, run, {fip_x, FLOOR}, {.pose = FipPose::walk});
    }
    // The finger comes down at a progress of 0.17, 0.045 seconds before the Fip takes off, so that
    // the touch is seen as the cause. Its time is negative until then. The factor 1.5 turns shares
    // of a round into seconds: 0.36 becomes a hold of 0.54 seconds.
    draw_finger_press(c, {0, 44}, {.t = 1.5 * (progress - 0.17), .hold_seconds = 1.5 * hold_seconds}, 0.6);
}

// Draws a Fip that slinks again and again, while a finger swipes down. `floor` is the y of its feet.
static void slink_lesson(Ctx& c, const NightRun& run, double floor) {
    const double progress = std::fmod(run.intro_t / 1.7, 1);
    const double swipe_progress = smoothstep((progress - 0.08) / 0.1);
    // The Fip goes down during the swipe, which runs from 0.08 to 0.18, and gets up again shortly
    // before the round ends. It therefore walks both in and out.
    const bool is_slinking = progress > 0.14 && progress < 0.86;
    small_fip(c, run, {lerp(-42, 42, progress), floor}, {.pose = is_slinking ? FipPose::skulk : FipPose::walk});
    c.lineWidth = 3;
    arrow(c, {19, 24}, {19, 46}, PALETTE.plum);
    draw_finger(c, {0, 33 + 11 * swipe_progress}, 0.6);
}

static void creaky_boards_lesson(Ctx& c, const NightRun& run) {
    constexpr double FLOOR = -8;
    {
        const auto small = c.scoped_save();
        c.translate(0, FLOOR);
        c.scale(0.72);
        for (int i = -1; i <= 1; i++) {
            const double x = CELL_WIDTH * i;
            // These boards have their floor at 0, so they need no shift by GROUND_Y as in
            // leap_lesson(). The scale ends with this block, and the Fip is then drawn at its
            // usual size on the same floor.
            const Thing board = {.kind = Thing::board, .x0 = x - 19, .x1 = x + 19, .top = 0, .floor = 0, .x = x,
                                 .variant = i};
            draw_thing(c, board, run.t);
        }
    }
    slink_lesson(c, run, FLOOR);
}

static void coats_lesson(Ctx& c, const NightRun& run) {
    // The Fip comes first so that the coats hang in front of it. The smaller scale set below isn't
    // undone in this function, so anything else at normal size has to be drawn before it as well.
    slink_lesson(c, run, 12);
    c.translate(0, 2);
    c.scale(0.34);
    cel_box(c, {-56, -COAT_RAIL_HEIGHT, 112, 9}, 4, "#A97FA8", 1.5);
    const Thing coats = {.kind = Thing::coats, .x0 = -50, .x1 = 50, .top = -COAT_RAIL_HEIGHT, .floor = 0, .x = 0,
                         .variant = 0};
    draw_thing(c, coats, run.t);
}

// Draws a Fip that sneaks up the stairs, with waves of sound that reach the sleeping human.
static void stairs_lesson(Ctx& c, const NightRun& run) {
    constexpr Colour STAIRS = "#B4A3D2";
    // Each step is 11 units higher than the last and also 11 taller, so all of them end at y = 46.
    // The tops are at 30, 19, 8 and -3, and the landing continues at -3. The Fip's feet at (-26,
    // 18) are on the second step.
    for (int i = 0; i < 4; i++) cel_box(c, {-48.0 + 17 * i, 30 - 11.0 * i, 17, 16 + 11.0 * i}, 2, STAIRS, 1.4);
    cel_box(c, {20, -3, 30, 49}, 2, STAIRS, 1.4);
    draw_human_face(c, run.options.human_look, {24, -32}, 13, true);
    const double progress = std::fmod(0.7 * run.t, 1);
    c.lineWidth = 2.6;
    // Both arcs grow by 6 units and fade out together in about 1.4 seconds. Their angles open up
    // and to the right, towards the face.
    for (const double radius : {10.0, 19.0}) {
        c.strokeStyle = PALETTE.rose_deep.with_alpha(float(1 - progress));
        c.beginPath();
        c.arc(-8, 2, radius + 6 * progress, -1.3, 0.1);
        c.stroke();
    }
    small_fip(c, run, {-26, 18}, {.pose = FipPose::skulk});
}

static void dash_lesson(Ctx& c, const NightRun& run) {
    for (int i = 0; i < 3; i++) {  // speed lines
        // The three lines are a third of a cycle apart. Each one drifts left while it fades and
        // shrinks from 14 to 10 units.
        const double progress = std::fmod(1.6 * run.t + i / 3.0, 1), y = -6 + 11.0 * i;
        const Colour colour = PALETTE.lilac_deep.with_alpha(float(1 - progress));
        line(c, colour, 3, {{-16 - 26 * progress, y}, {-30 - 22 * progress, y}});
    }
    draw_star(c, {0, -34}, 13, true);
    small_fip(c, run, {12, 24}, {.pose = FipPose::walk});
}

static void lesson(Ctx& c, const NightRun& run) {
    static constexpr Thing SHOE = {.kind = Thing::shoe, .x0 = -15, .x1 = 15, .top = GROUND_Y - 17, .floor = GROUND_Y,
                                   .x = 0, .variant = 0};
    static constexpr Thing BASKET = {.kind = Thing::basket, .x0 = -28, .x1 = 28, .top = GROUND_Y - 58,
                                     .floor = GROUND_Y, .x = 0, .variant = 0};
    // The leap heights have to clear the things at the scale of 0.8 in leap_lesson(). The shoe is
    // 13.6 high there against a leap of 26, and the basket 46.4 against 50. A lesson without a
    // case draws nothing.
    switch (run.level.lesson) {
        case Lesson::hop: return leap_lesson(c, run, SHOE, 26, 0.08);
        case Lesson::leap: return leap_lesson(c, run, BASKET, 50, 0.36);
        case Lesson::creak: return creaky_boards_lesson(c, run);
        case Lesson::coats: return coats_lesson(c, run);
        case Lesson::stairs: return stairs_lesson(c, run);
        case Lesson::dash: return dash_lesson(c, run);
    }
}

// ---- the cards ----

// Draws a moon and two letters z, for the card of a lost level.
static void moon_and_zs(Ctx& c) {
    fill_disc(c, "#F7DC92", {-14, -24}, 23);
    // The second disc cuts the moon to a crescent. That works only on a card of the same cream
    // colour.
    fill_disc(c, PALETTE.cream, {-5, -31}, 20);
    c.fillStyle = PALETTE.lilac_deep;
    c.font = "700 22px Fredoka, sans-serif";
    c.fillText("z", 16, -18);
    c.font = "700 16px Fredoka, sans-serif";
    c.fillText("z", 32, -34);
}

void draw_cards(Ctx& c, const NightRun& run) {
    draw_intro_films(c, run, {.top = 200, .h = 150, .tile = {120, 126}, .tile_spacing = 130,
                              .veil = "rgba(40,26,56,.3)",
                              .draw_film = [&](Ctx& c, int) { lesson(c, run); }});
    draw_wordless_end_card(c, run, {.veil = "rgba(46,34,70,.4)", .draw_lost = moon_and_zs});
}

}  // namespace tuft::deradodo_vadavod
