#include "games/common/cards.h"

#include <algorithm>

#include "base/numbers.h"
#include "games/common/hud_parts.h"
#include "kit/show_hide_animation.h"

namespace tuft {

// Makes room for a card around its middle. As long as it grows, what it shows is stretched from the size at which it
// was painted first; at its full size it is painted anew once.
static void make_room(Ctx& c, Vec2 centre, double size, double first, bool grows) {
    c.translate(centre.x, centre.y);
    c.scale(size);
    if (grows) c.temporary_scale = c.temporary_scale * (size / first);
}

static void grow(Ctx& c, Vec2 centre, double from, double t) {
    const double size = from + (1 - from) * smoothstep(3 * t);
    make_room(c, centre, size, from, size < 1);
}

void apply_card_pop_in(Ctx& c, const Run& run, Vec2 centre, double t) {
    using kit::CARD_START_SCALE, kit::CARD_GROW_SECONDS;
    const bool grows = t < CARD_GROW_SECONDS;
    c.globalAlpha = std::clamp(t / kit::FADE_IN_SECONDS, 0.0, 1.0) * (1 - run.host_card_opacity);
    const double size = grows ? lerp(CARD_START_SCALE, 1, ease::out_back(t / CARD_GROW_SECONDS)) : 1;
    make_room(c, centre, size, CARD_START_SCALE, grows);
}

// ---- the opening

double intro_opacity(const Run& run) {
    if (run.phase == Run::Phase::intro) return 1;
    return run.phase == Run::Phase::play && run.intro_t > 0 ? std::max(0.0, 1 - run.play_t / kit::FADE_IN_SECONDS) : 0;
}

double play_opacity(const Run& run) {
    constexpr double FADES = 0.25;
    return run.phase == Run::Phase::play ? 1 : run.phase == Run::Phase::end ? std::max(0.0, 1 - run.end_t / FADES) : 0;
}

void draw_intro_card(Ctx& c, const Run& run, const IntroCard& look) {
    c.draw_group(intro_opacity(run), [&] {
        const int icons = run.intro_icons;
        const double t = run.intro_t, alpha = std::clamp(4 * std::min(t, run.intro_length() - t), 0.0, 1.0);
        c.globalAlpha = alpha;
        grow(c, look.centre, 0.8, t);
        const double w = std::max(look.min_width, look.width_per_icon * icons + look.extra_width);
        draw_card(c, {-w / 2, -look.h / 2, w, look.h}, 26);

        if (!look.title.empty()) {
            c.fillStyle = PALETTE.plum;
            c.font = "700 20px Fredoka, sans-serif";
            c.textAlign = Align::center;
            c.fillText(look.title, 0, look.title_y);
            c.font = "600 15px Fredoka, sans-serif";
            c.fillStyle = PALETTE.plum_light;
            c.fillText(look.subtitle, 0, look.title_y + 20);
        }
        for (int i = 0; i < run.level_count; i++) {
            const Vec2 at = {(i - (run.level_count - 1) / 2.0) * look.level_mark_spacing, look.level_marks_y};
            c.globalAlpha = i <= run.options.level_index ? alpha : 0.25 * alpha;
            if (look.draw_level_mark) look.draw_level_mark(c, at);
            else draw_biscuit(c, at, 5.5);
        }
        c.globalAlpha = alpha;
        if (icons == 0 && look.draw_without_icons) look.draw_without_icons(c);
        for (int i = 0; i < icons && look.draw_icon; i++) {
            const auto place = c.scoped_save();
            c.translate((i - (icons - 1) / 2.0) * look.width_per_icon, look.icons_y);
            look.draw_icon(c, i, t);
        }
    });
}

void draw_intro_page(Ctx& c, const Run& run, const IntroPage& look) {
    const double there = intro_opacity(run), shown = std::min(there, 4 * run.intro_t);
    if (there <= 0 || run.intro_icons == 0) return;
    const int page = std::min(run.intro_page, run.intro_icons - 1);  // the last one goes on while it fades
    const double card_there = page ? there : shown;                  // a page that is turned changes only what is on it
    const auto kept = c.scoped_save();
    fill_view(c, run.fit.view, look.veil.with_scaled_alpha(float(card_there)));
    c.globalAlpha = card_there;
    draw_card(c, look.box, 28, 0.25);
    for (int i = 0; i < run.intro_icons; i++) {
        c.fillStyle = i == page ? PALETTE.plum : PALETTE.lilac;
        fill_disc(c, {look.box.centre().x + (i - (run.intro_icons - 1) / 2.0) * 18, look.box.bottom() - 22}, 5);
    }
    if (look.paint) {  // above the dots: a pointing hand may pass over them
        const auto place = c.scoped_save();
        const Vec2 middle = look.box.centre();
        c.translate(middle.x, middle.y);
        c.globalAlpha = shown;
        look.paint(c, page, run.intro_t);
    }
}

// ---- the display

void draw_level_dots(Ctx& c, const Run& run, Vec2 middle, double apart, double r) {
    for (int i = 0; i < run.level_count; i++) {
        const bool is_current = i == run.options.level_index, is_earlier = i < run.options.level_index;
        const Colour other = is_earlier ? PALETTE.lilac_deep : PALETTE.plum.with_alpha(0.22f);
        const Vec2 at = {middle.x + apart * (i - (run.level_count - 1) / 2.0), middle.y};
        fill_disc(c, is_current ? PALETTE.plum : other, at, is_current ? r : 0.78 * r);
    }
}

void draw_goal_stars(Ctx& c, const Run& run, Vec2 middle, double apart, double r, const std::array<bool, 3>& met) {
    const bool kept = !run.lost();
    draw_star_row(c, middle, apart, r, {kept && met[0], kept && met[1], kept && met[2]});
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
    if (!run.ending || run.host_card_opacity >= 1 || (run.options.hosted && run.ending->quit)) return -1;
    return run.ending->quit ? 99 : run.end_t - run.settings.end_card_after;
}

void draw_end_card(Ctx& c, const Run& run, const EndCard& look) {
    const double t = end_card_t(run);
    if (t <= 0) return;
    const Ending& end = *run.ending;
    const auto kept = c.scoped_save();
    apply_card_pop_in(c, run, look.centre, t);
    const double more = look.draw_star_reasons && !end.quit ? 16 : 0;  // above and below
    draw_card(c, {-130, -86 - more, 260, 172 + 2 * more}, 28);
    c.strokeStyle = end.won ? PALETTE.butter_deep : Colour("#BFE5D3");
    c.lineWidth = 3;
    rounded_rect_path(c, -124, -80 - more, 248, 160 + 2 * more, 24);
    c.stroke();
    if (end.biscuits <= 0) c.translate(0, 20);  // what is there takes their room
    if (more > 0) {
        const auto place = c.scoped_save();
        c.translate(0, 22);
        look.draw_star_reasons(c);
    }
    c.translate(0, -more);

    c.fillStyle = PALETTE.plum;
    c.textAlign = Align::center;
    c.font = "700 26px Fredoka, sans-serif";
    const double title_width = c.measureText(look.title).width;
    if (title_width > 228) c.font = Font(std::floor(26 * 228 / title_width), 700);
    c.fillText(look.title, 0, -38);
    c.textAlign = Align::left;

    for (int i = 0; i < 3; i++) {
        const Vec2 at = {(i - 1) * 46.0, 0};
        const bool won = i < end.stars;
        const double pop = won ? smoothstep(4 * (t - 0.25 - 0.22 * i)) : 0;
        const double r = !won ? 15 : 17 * (0.6 + 0.4 * pop) + (pop < 1 ? 6 * std::sin(pop * PI) : 0);
        draw_star(c, at, r, pop > 0);
    }
    if (end.biscuits > 0) draw_biscuits_won(c, {0, 50 + 2 * more}, end.biscuits * smoothstep(1.5 * t));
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

static void banner_stars(Ctx& c, const Run& run, const EndBanner& look, double y, double t) {
    for (int i = 0; i < 3; i++) {
        const double since = t - SECONDS_BETWEEN_STARS * (i + 1), r = look.mark_radius * (1.4 - 0.4 * std::min(1.0, since / 0.25));
        if (since > 0) (look.draw_mark ? look.draw_mark : draw_star)(c, {50.0 * (i - 1), y}, r, i < run.ending->stars);
    }
}

void draw_end_banner(Ctx& c, const Run& run, const EndBanner& look) {
    constexpr double COUNTED = 1.3;  // once the last star is there
    const double t = end_card_t(run) - look.delay;
    if (t <= 0 || run.ending->quit) return;
    const double top = std::max(run.fit.hud_top + 70, look.min_top);
    const double h = look.h + (run.lost() ? 8 : 0);  // a heart is higher than stars
    const auto kept = c.scoped_save();
    apply_card_pop_in(c, run, {run.settings.stage.w / 2, top + h / 2}, t);
    c.translate(0, -h / 2);
    draw_card(c, {-130, 0, 260, h}, 26, 0.18, look.fill);
    c.fillStyle = INK;
    c.font = "700 24px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText(look.title, 0, 33);
    if (look.draw_subtitle) {
        const auto place = c.scoped_save();
        c.translate(0, 33);
        look.draw_subtitle(c);
    }
    if (run.lost()) draw_lost_heart(c, {0, h - 33}, 24, run.t);
    else banner_stars(c, run, look, h - 31, t);
    if (t <= COUNTED || run.ending->biscuits <= 0) return;
    apply_card_pop_in(c, run, {0, h + 7}, t - COUNTED);
    draw_card(c, {-42, -17, 84, 34}, 16, 0.18);
    draw_biscuit(c, {-22, 0}, 10);
    c.fillStyle = INK;
    c.font = "700 18px Fredoka, sans-serif";
    c.textAlign = Align::left;
    c.fillText("+" + number_text(run.ending->biscuits), -7, 7);
}

// ---- leaving without a host

static void cross(Ctx& c, Vec2 at) {
    c.beginPath();
    c.moveTo(at.x - 6, at.y - 6);
    c.lineTo(at.x + 6, at.y + 6);
    c.moveTo(at.x + 6, at.y - 6);
    c.lineTo(at.x - 6, at.y + 6);
    c.stroke();
}

void draw_quit_button(Ctx& c, const Run& run) {
    if (run.options.hosted) return;
    const Vec2 at = run.quit_button();
    const bool armed = run.quit_confirm_left > 0;
    const auto kept = c.scoped_save();
    draw_round_button(c, at, armed ? 22 : 19, armed ? PALETTE.rose_deep : PALETTE.cream);
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.lineWidth = 3.4;
    c.strokeStyle = armed ? PALETTE.cream : PALETTE.plum;
    if (run.settings.quit_mode == RunSettings::QuitMode::pause_overlay) {
        c.fillStyle = PALETTE.plum;
        fill_box(c, {at.x - 7, at.y - 8, 5, 16}, 1.5);
        fill_box(c, {at.x + 2, at.y - 8, 5, 16}, 1.5);
    } else if (!armed) {
        cross(c, at);
    } else {
        c.beginPath();
        c.moveTo(at.x - 9, at.y);
        c.lineTo(at.x - 3, at.y + 6);
        c.lineTo(at.x + 9, at.y - 7);
        c.stroke();
    }
}

// Both buttons of the pause overlay: a triangle to resume, a door with an arrow to quit.
static void overlay(Ctx& c, const Run& run) {
    const double y = run.settings.overlay_buttons_y;
    fill_view(c, run.fit.view, "rgba(90,50,96,.45)");
    for (const Vec2 at : {run.resume_button(), run.overlay_quit_button()}) {
        c.fillStyle = "rgba(60,30,60,.25)";
        fill_disc(c, at + Vec2{0, 4}, 46);
        cel_disc(c, at, 46, at.x < 200 ? PALETTE.mint_deep : PALETTE.cream);
    }
    c.fillStyle = PALETTE.cream;
    c.beginPath();
    c.moveTo(118, y - 18);
    c.lineTo(118, y + 18);
    c.lineTo(148, y);
    c.fill();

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
    if (run.phase == Run::Phase::pause) return overlay(c, run);
    if (run.quit_confirm_left <= 0) return;
    const Rect& view = run.fit.view;
    const double top = run.fit.hud_top + 52;
    fill_view(c, {view.x, top + 2, view.w, view.bottom() - top}, "rgba(74,52,64,.32)");
    ring(c, PALETTE.rose_deep, 3, run.quit_button(), 24 + 2 * std::sin(8 * run.t));
}

}  // namespace tuft
