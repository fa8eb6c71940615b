/*
 * Turns the clocks and results stored in a run into cards, dots and buttons on the canvas. No
 * animation state is kept between frames: sizes, opacities and star pops are computed anew from
 * the run's times. The growing cards move the origin to their centre through move_to_card, and
 * their content is then placed relative to it. end_card_t is the clock of both the end card and
 * the banner, and a positive value also tells them that run.ending is set.
 */
#include "games/common/cards.h"

#include <algorithm>

#include "base/numbers.h"
#include "games/common/hud_parts.h"
#include "kit/show_hide_animation.h"

namespace tuft {

// Moves the origin to the centre of a card, and scales the card by `size`. While the card grows, its shapes are
// computed for the size `first_size` and then stretched, which is cheaper than computing new shapes in each frame. At
// full size they are computed again.
static void move_to_card(Ctx& c, Vec2 centre, double size, double first_size, bool is_growing) {
    // The move has to come before the scaling, or the centre would be scaled too. Nothing is
    // undone here, so the caller must limit how long the change lasts.
    c.translate(centre.x, centre.y);
    c.scale(size);
    if (is_growing) c.temporary_scale = c.temporary_scale * (size / first_size);
}

void apply_card_pop_in(Ctx& c, const Run& run, Vec2 centre, double t) {
    using kit::CARD_START_SCALE, kit::CARD_GROW_SECONDS;
    // Time decides this and not the size, because the overshoot takes the size above 1 before the
    // growth is over.
    const bool is_growing = t < CARD_GROW_SECONDS;
    const double size = is_growing ? lerp(CARD_START_SCALE, 1, ease::out_back(t / CARD_GROW_SECONDS)) : 1;
    // This replaces the opacity instead of multiplying it, so a value set by the caller is lost.
    // The last factor fades the card out as the host's card becomes opaque: at a host opacity of
    // 0.3, at most 0.7 is left.
    c.globalAlpha = std::clamp(t / kit::FADE_IN_SECONDS, 0.0, 1.0) * (1 - run.host_card_opacity);
    move_to_card(c, centre, size, CARD_START_SCALE, is_growing);
}

// Returns the x of thing `i` in a row of `count` things, whose middle is at x = 0.
static double x_in_row(int i, int count, double spacing) { return (i - (count - 1) / 2.0) * spacing; }

// ---- the opening

double intro_opacity(const Run& run) {
    if (run.phase == Run::Phase::intro) return 1;
    // If no time has passed on the opening's clock, there was no opening. Without this test, it
    // would flash up when play starts.
    const bool had_intro = run.intro_t > 0;
    if (run.phase != Run::Phase::play || !had_intro) return 0;
    return std::max(0.0, 1 - run.play_t / kit::FADE_IN_SECONDS);
}

// Phases other than play and end, such as the pause, give 0. At 0.1 seconds after the end, the
// opacity is 0.6.
double play_opacity(const Run& run) {
    constexpr double FADE_OUT_SECONDS = 0.25;
    if (run.phase == Run::Phase::play) return 1;
    if (run.phase == Run::Phase::end) return std::max(0.0, 1 - run.since_end / FADE_OUT_SECONDS);
    return 0;
}

static void draw_intro_title(Ctx& c, const IntroCard& look) {
    c.fillStyle = PALETTE.plum;
    c.font = "700 20px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText(look.title, 0, look.title_y);
    c.font = "600 15px Fredoka, sans-serif";
    c.fillStyle = PALETTE.plum_light;
    c.fillText(look.subtitle, 0, look.title_y + 20);
}

static void draw_level_marks(Ctx& c, const Run& run, const IntroCard& look, double alpha) {
    for (int i = 0; i < run.level_count; i++) {
        const Vec2 at = {x_in_row(i, run.level_count, look.level_mark_spacing), look.level_marks_y};
        // The current level counts as reached. Setting globalAlpha replaces the card's opacity, so
        // that has to be multiplied in again for the faded marks.
        c.globalAlpha = i <= run.options.level_index ? alpha : 0.25 * alpha;
        if (look.draw_level_mark) look.draw_level_mark(c, at);
        else draw_biscuit(c, at, 5.5);
    }
    // The icons are drawn next and must not inherit the opacity of a faded mark.
    c.globalAlpha = alpha;
}

void draw_intro_card(Ctx& c, const Run& run, const IntroCard& look) {
    c.draw_group(intro_opacity(run), [&] {
        constexpr double START_SIZE = 0.8;
        const int icons = run.intro_icons;
        const double t = run.intro_t, seconds_left = run.intro_length() - t;
        // The nearer end of the opening sets the opacity. In an opening of 2 seconds, both 0.1 and
        // 1.9 seconds give 0.4, and a time past the end gives 0.
        const double alpha = std::clamp(4 * std::min(t, seconds_left), 0.0, 1.0);  // fades in and out in 0.25 seconds
        // Full size is reached after a third of a second. This curve doesn't overshoot, so a size
        // below 1 is enough to tell that the card still grows.
        const double size = START_SIZE + (1 - START_SIZE) * smoothstep(3 * t);
        c.globalAlpha = alpha;
        // While the card grows, its shapes are computed for START_SIZE and then stretched.
        move_to_card(c, look.centre, size, START_SIZE, size < 1);

        // With the default look, two icons need 240 and get the minimum of 250, while three icons
        // get 340.
        const double w = std::max(look.min_width, look.width_per_icon * icons + look.extra_width);
        draw_card(c, {-w / 2, -look.h / 2, w, look.h}, 26);
        if (!look.title.empty()) draw_intro_title(c, look);
        draw_level_marks(c, run, look, alpha);
        if (icons == 0 && look.draw_without_icons) look.draw_without_icons(c);
        for (int i = 0; i < icons && look.draw_icon; i++) {
            // Without a saved state for each icon, the shifts would add up. Three icons of width
            // 100 stand at x = -100, 0 and 100.
            const auto kept = c.scoped_save();
            c.translate(x_in_row(i, icons, look.width_per_icon), look.icons_y);
            look.draw_icon(c, i, t);
        }
    });
}

void draw_intro_page(Ctx& c, const Run& run, const IntroPage& look) {
    const double opacity = intro_opacity(run);
    // Without icons, there is no page to show, and the page number below would become -1.
    if (opacity <= 0 || run.intro_icons == 0) return;
    const int page = std::min(run.intro_page, run.intro_icons - 1);  // the last page stays while the opening fades out
    // intro_t counts from the moment the page appeared, so each page fades in over a quarter of a
    // second, but never beyond the opacity of the whole opening.
    const double page_opacity = std::min(opacity, 4 * run.intro_t);
    const double card_opacity = page == 0 ? page_opacity : opacity;  // the card only fades in once, with the first page
    const Vec2 centre = look.box.centre();

    const auto kept = c.scoped_save();
    fill_view(c, run.fit.view, look.veil.with_scaled_alpha(float(card_opacity)));
    c.globalAlpha = card_opacity;
    draw_card(c, look.box, 28, 0.25);
    for (int i = 0; i < run.intro_icons; i++) {
        c.fillStyle = i == page ? PALETTE.plum : PALETTE.lilac;
        fill_disc(c, {centre.x + x_in_row(i, run.intro_icons, 18), look.box.bottom() - 22}, 5);
    }
    if (!look.paint) return;
    c.translate(centre.x, centre.y);
    c.globalAlpha = page_opacity;
    look.paint(c, page, run.intro_t);
}

// ---- the display

void draw_level_dots(Ctx& c, const Run& run, Vec2 middle, double spacing, double r) {
    for (int i = 0; i < run.level_count; i++) {
        const Vec2 at = {middle.x + x_in_row(i, run.level_count, spacing), middle.y};
        const int current = run.options.level_index;
        if (i == current) fill_disc(c, PALETTE.plum, at, r);
        else fill_disc(c, i < current ? PALETTE.lilac_deep : PALETTE.plum.with_alpha(0.22f), at, 0.78 * r);
    }
}

void draw_goal_stars(Ctx& c, const Run& run, Vec2 middle, double spacing, double r, const std::array<bool, 3>& met) {
    if (run.lost()) draw_star_row(c, middle, spacing, r, {false, false, false});
    else draw_star_row(c, middle, spacing, r, {met[0], met[1], met[2]});
}

void draw_surplus(Ctx& c, int caught, int goal, Vec2 at) {
    if (caught <= goal) return;
    const auto kept = c.scoped_save();
    c.fillStyle = PALETTE.plum;
    c.font = "700 15px Fredoka, sans-serif";
    c.textAlign = Align::left;
    c.fillText("+" + std::to_string(caught - goal), at.x, at.y);
}

// ---- the end

double end_card_t(const Run& run) {
    constexpr double NO_CARD = -1, ALL_ANIMATIONS_FINISHED = 99;
    // While the host's card is only partly opaque, the time still counts, so that
    // apply_card_pop_in can fade this card out.
    if (!run.ending || run.host_card_opacity >= 1) return NO_CARD;
    if (run.ending->quit) return run.options.hosted ? NO_CARD : ALL_ANIMATIONS_FINISHED;
    // This is negative until the delay has passed: with a delay of 1.5 seconds, 1 second after the
    // end gives -0.5.
    return run.since_end - run.settings.end_card_after;
}

// Draws the title of an end card, in a smaller font if it is too wide for the card.
static void draw_end_title(Ctx& c, std::string_view title) {
    constexpr double MAX_WIDTH = 228;
    c.fillStyle = PALETTE.plum;
    c.textAlign = Align::center;
    c.font = "700 26px Fredoka, sans-serif";
    const double width = c.measureText(title).width;
    // A title that is 300 wide at 26 pixels gets floor(19.76) = 19 pixels. Rounding down keeps it
    // within the limit.
    if (width > MAX_WIDTH) c.font = Font(std::floor(26 * MAX_WIDTH / width), 700);
    c.fillText(title, 0, -38);
    c.textAlign = Align::left;
}

// Draws the stars of an end card. Each star that was won is larger for a moment as it lights up.
static void draw_end_stars(Ctx& c, int stars, double t) {
    for (int i = 0; i < 3; i++) {
        const Vec2 at = {(i - 1) * 46.0, 0};
        // Each won star takes a quarter of a second, starting at 0.25, 0.47 and 0.69 seconds, so
        // the pops overlap a little.
        const double pop = i < stars ? smoothstep(4 * (t - 0.25 - 0.22 * i)) : 0;
        double r = 15;
        // A won star waits unlit at radius 10.2, passes 19.6 halfway through its pop and settles
        // at 17. One that wasn't won stays at 15.
        if (i < stars) r = 17 * (0.6 + 0.4 * pop) + (pop < 1 ? 6 * std::sin(pop * PI) : 0);
        draw_star(c, at, r, pop > 0);
    }
}

void draw_end_card(Ctx& c, const Run& run, const EndCard& look) {
    const double t = end_card_t(run);
    if (t <= 0) return;
    const Ending& end = *run.ending;
    const auto kept = c.scoped_save();
    apply_card_pop_in(c, run, look.centre, t);

    // The row of reasons makes the card higher, above and below its centre.
    const bool shows_reasons = look.draw_star_reasons && !end.quit;
    const double extra = shows_reasons ? 16 : 0;
    draw_card(c, {-130, -86 - extra, 260, 172 + 2 * extra}, 28);
    c.strokeStyle = end.won ? PALETTE.butter_deep : Colour("#BFE5D3");
    c.lineWidth = 3;
    rounded_rect_path(c, -124, -80 - extra, 248, 160 + 2 * extra, 24);
    c.stroke();

    if (end.biscuits <= 0) c.translate(0, 20);  // no biscuits are shown, so centre the rest on the card
    if (shows_reasons) {
        const auto kept_inner = c.scoped_save();
        c.translate(0, 22);
        look.draw_star_reasons(c);
    }
    // With reasons, this moves the title and the stars up by 16. The biscuits, placed at 50 + 32,
    // end up at 66, which is 16 lower than usual. The reasons fill the gap in between.
    c.translate(0, -extra);
    draw_end_title(c, look.title);
    draw_end_stars(c, end.stars, t);
    // The amount counts up and is complete after two thirds of a second: 10 biscuits are at 5
    // after one third.
    if (end.biscuits > 0) draw_biscuits_won(c, {0, 50 + 2 * extra}, end.biscuits * smoothstep(1.5 * t));
}

void draw_lost_heart(Ctx& c, Vec2 middle, double size, double t) {
    const auto kept = c.scoped_save();
    c.translate(middle.x, middle.y);
    c.scale(1 + 0.05 * std::sin(4 * t));
    c.lineJoin = Join::round;
    c.lineWidth = 1.8;
    c.fillStyle = PALETTE.rose_deep;
    c.strokeStyle = outline_colour(PALETTE.rose_deep);
    heart(c, 0, -0.52 * size, size);
    c.stroke();
}

static void draw_banner_marks(Ctx& c, const Run& run, const EndBanner& look, double y, double t) {
    for (int i = 0; i < 3; i++) {
        // The first mark waits for one interval as well. Marks that weren't won arrive in the same
        // rhythm, unlike on the end card, where those stars are there from the start.
        const double mark_t = t - SECONDS_BETWEEN_STARS * (i + 1);
        if (mark_t <= 0) continue;
        const Vec2 at = {50.0 * (i - 1), y};
        const double r = look.mark_radius * (1.4 - 0.4 * std::min(1.0, mark_t / 0.25));
        const bool won = i < run.ending->stars;
        if (look.draw_mark) look.draw_mark(c, at, r, won);
        else draw_star(c, at, r, won);
    }
}

// Draws the biscuits won, on a small card of their own.
static void draw_banner_biscuits(Ctx& c, int biscuits) {
    draw_card(c, {-42, -17, 84, 34}, 16, 0.18);
    draw_biscuit(c, {-22, 0}, 10);
    c.fillStyle = INK;
    c.font = "700 18px Fredoka, sans-serif";
    c.textAlign = Align::left;
    c.fillText("+" + number_text(biscuits), -7, 7);
}

void draw_end_banner(Ctx& c, const Run& run, const EndBanner& look) {
    constexpr double BISCUITS_AFTER = 1.3;  // seconds from the banner to the biscuits, which appear after the last star
    // The delay must not be negative, because a positive t is what proves below that run.ending is
    // set.
    const double t = end_card_t(run) - look.delay;
    // After a quit without a host, end_card_t returns its large value, so the time alone wouldn't
    // hide the banner.
    if (t <= 0 || run.ending->quit) return;
    const double top = std::max(run.fit.hud_top + 70, look.min_top);
    const double h = look.h + (run.lost() ? 8 : 0);  // a heart needs more space than stars
    const auto kept = c.scoped_save();
    // The banner grows about its middle. Then the origin moves to its upper edge, from which the y
    // values below count down.
    apply_card_pop_in(c, run, {run.settings.stage.w / 2, top + h / 2}, t);
    c.translate(0, -h / 2);
    draw_card(c, {-130, 0, 260, h}, 26, 0.18, look.fill);

    c.fillStyle = INK;
    c.font = "700 24px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText(look.title, 0, 33);
    if (look.draw_subtitle) {
        const auto kept_inner = c.scoped_save();
        c.translate(0, 33);
        look.draw_subtitle(c);
    }
    if (run.lost()) draw_lost_heart(c, {0, h - 33}, 24, run.t);
    else draw_banner_marks(c, run, look, h - 31, t);

    if (t <= BISCUITS_AFTER || run.ending->biscuits <= 0) return;
    // This builds on the banner's origin and replaces its opacity, so it has to come last. The
    // small card is 34 high and centred 7 below the banner's lower edge, so it overlaps the banner
    // by 10.
    apply_card_pop_in(c, run, {0, h + 7}, t - BISCUITS_AFTER);
    draw_banner_biscuits(c, run.ending->biscuits);
}

// ---- leaving a game without a host

static void draw_pause_sign(Ctx& c, Vec2 at) {
    c.fillStyle = PALETTE.plum;
    fill_box(c, {at.x - 7, at.y - 8, 5, 16}, 1.5);
    fill_box(c, {at.x + 2, at.y - 8, 5, 16}, 1.5);
}

// Like the tick, this takes its colour, line width and line ends from the caller.
static void draw_cross(Ctx& c, Vec2 at) {
    c.beginPath();
    c.moveTo(at.x - 6, at.y - 6);
    c.lineTo(at.x + 6, at.y + 6);
    c.moveTo(at.x + 6, at.y - 6);
    c.lineTo(at.x - 6, at.y + 6);
    c.stroke();
}

static void draw_tick(Ctx& c, Vec2 at) {
    c.beginPath();
    c.moveTo(at.x - 9, at.y);
    c.lineTo(at.x - 3, at.y + 6);
    c.lineTo(at.x + 9, at.y - 7);
    c.stroke();
}

void draw_quit_button(Ctx& c, const Run& run) {
    if (run.options.hosted) return;
    const Vec2 at = run.quit_button();
    const bool needs_confirmation = run.quit_confirm_seconds_left > 0;
    const auto kept = c.scoped_save();
    draw_round_button(c, at, needs_confirmation ? 22 : 19, needs_confirmation ? PALETTE.rose_deep : PALETTE.cream);
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.lineWidth = 3.4;
    c.strokeStyle = needs_confirmation ? PALETTE.cream : PALETTE.plum;
    // The mode is tested first: with a pause overlay the sign stays the same, while otherwise the
    // first press turns the cross into a tick.
    if (run.settings.quit_mode == RunSettings::QuitMode::pause_overlay) draw_pause_sign(c, at);
    else if (needs_confirmation) draw_tick(c, at);
    else draw_cross(c, at);
}

static void draw_pause_overlay(Ctx& c, const Run& run) {
    // Only the height of the pictures comes from the settings; their x values are fixed. The discs
    // follow the run's button positions, so moving a button sideways means changing both places.
    const double y = run.settings.overlay_buttons_y;
    const auto button = [&](Vec2 at, Colour fill) {
        c.fillStyle = "rgba(60,30,60,.25)";
        fill_disc(c, at + Vec2{0, 4}, 46);
        cel_disc(c, at, 46, fill);
    };
    fill_view(c, run.fit.view, "rgba(90,50,96,.45)");
    button(run.resume_button(), PALETTE.mint_deep);
    button(run.overlay_quit_button(), PALETTE.cream);

    // a triangle: resume
    c.fillStyle = PALETTE.cream;
    c.beginPath();
    c.moveTo(118, y - 18);
    c.lineTo(118, y + 18);
    c.lineTo(148, y);
    c.fill();

    // a door, and an arrow that leaves through it: quit
    cel_box(c, {256, y - 22, 24, 44}, 4, "#D59E74");
    c.fillStyle = INK;
    fill_disc(c, {274, y + 2}, 2.2);
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 4;
    c.beginPath();
    c.moveTo(280, y);
    c.lineTo(298, y);
    c.moveTo(291, y - 7);
    c.lineTo(298, y);
    c.lineTo(291, y + 7);
    c.stroke();
}

void draw_quit_overlay(Ctx& c, const Run& run) {
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    // The pause overlay takes precedence over a waiting confirmation. The line ends set above
    // serve its arrow too.
    if (run.phase == Run::Phase::pause) return draw_pause_overlay(c, run);
    if (run.quit_confirm_seconds_left <= 0) return;

    // Dim everything below the display, and draw a ring around the button that waits for its second press.
    const Rect& view = run.fit.view;
    const double top = run.fit.hud_top + 52;
    fill_view(c, {view.x, top + 2, view.w, view.bottom() - top}, "rgba(74,52,64,.32)");
    // The radius swings between 22 and 26. At its smallest, it equals the radius that
    // draw_quit_button gives the waiting button.
    ring(c, PALETTE.rose_deep, 3, run.quit_button(), 24 + 2 * std::sin(8 * run.t));
}

}  // namespace tuft
