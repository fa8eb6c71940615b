// What lies over the lounge: a card that says what the human does, and now and then a word to the player.
#include <cmath>

#include "games/zovuz_edazo/picture.h"

namespace tuft::zovuz_edazo {

static std::string in_seconds(std::string_view before, double seconds) { return std::string(before) + std::to_string(int(std::ceil(seconds))) + "s"; }

struct Mood {
    std::string_view word;
    Colour eye;
};
static constexpr Mood MOODS[] = {{"Busy on phone", "#8CCBB0"}, {"Hmm…?", "#F2B544"},       {"Watching! Freeze!", "#E58A8C"},
                                 {"Hey!", "#E58A8C"},          {"Chilled out ", "#7A4A7E"}, {"Wand out! Resist!", "#F2B544"}};

static void paint_eye(Ctx& c, Vec2 at, Colour colour, bool open) {
    c.fillStyle = colour;
    c.strokeStyle = outline_colour(colour);
    c.lineWidth = 1.3;
    c.beginPath();
    c.ellipse(at.x, at.y, 12, open ? 8 : 3, 0, 0, TAU);
    c.fill();
    c.stroke();
    if (!open) return;
    fill_disc(c, INK, at, 4);
    fill_disc(c, PALETTE.cream, at + Vec2{-1.4, -1.6}, 1.4);
}

static void paint_mood(Ctx& c, const ShelfRun& run) {
    const Human& human = run.human;
    const Mood& mood = MOODS[human.state];
    const bool busy = human.state == Human::busy, bliss = human.state == Human::bliss, wand = human.state == Human::wand;
    const auto kept = c.scoped_save();
    c.translate(12, run.fit.hud_top);
    if (human.state == Human::watch) {
        c.translate(85, 24);
        c.scale(1 + 0.03 * std::sin(12 * run.t));
        c.translate(-85, -24);
    }
    draw_card(c, {0, 0, 170, 48}, 14);
    paint_eye(c, {23, 19}, mood.eye, !busy);
    c.font = "700 14px Nunito, sans-serif";
    c.fillStyle = INK;
    std::string words(mood.word);
    if (busy && human.lap > 0) words = in_seconds("Busy · lap in ", human.lap);
    else if (bliss) words = in_seconds(mood.word, human.seconds_left);
    c.fillText(words, 42, 24);

    const double part = wand ? run.tempted / 100 : bliss ? human.seconds_left / human.bliss_long : run.suspicion / 100;
    fill_box(c, "#EBDDEE", {10, 34, 150, 7}, 3.5);
    if (part > 0.02) fill_box(c, wand ? Colour("#F2B544") : bliss ? Colour("#9A6A9E") : Colour("#E58A8C"), {10, 34, 150 * std::min(1.0, part), 7}, 3.5);
}

// ---- words

static void paint_lines(Ctx& c, std::string_view text, double y, double apart) {
    c.textAlign = Align::center;
    while (!text.empty()) {
        const size_t end = std::min(text.find('\n'), text.size());
        c.fillText(text.substr(0, end), 200, y);
        text.remove_prefix(std::min(end + 1, text.size()));
        y += apart;
    }
}
static double lines_in(std::string_view text) { return 1.0 + double(std::ranges::count(text, '\n')); }

static void paint_hint(Ctx& c, const ShelfRun& run) {
    const int hint = run.lesson();
    if (hint < 0) return;
    const std::string_view text = HINTS[hint];
    const double h = 18 + 17 * lines_in(text), y = run.fit.view.bottom() - 12 - h;
    const auto kept = c.scoped_save();
    fill_box(c, shadow_colour(0.25), {16, y + 3, 368, h}, 14);
    fill_box(c, PALETTE.plum.with_alpha(0.94f), {16, y, 368, h}, 14);
    c.font = "700 13px Nunito, sans-serif";
    c.fillStyle = PALETTE.cream;
    paint_lines(c, text, y + 21.5, 17);
}

static void paint_banner(Ctx& c, const ShelfRun& run) {
    if (!run.banner) return;
    const std::string_view text = run.banner->text;
    const double h = 16 + 18 * lines_in(text), y = run.fit.hud_top + 58;
    const auto kept = c.scoped_save();
    c.globalAlpha = std::clamp(BANNER_SECONDS - run.banner->t, 0.0, 1.0);
    draw_card(c, {30, y, 340, h}, 14, 0.2, PALETTE.butter);
    c.font = "700 14px Nunito, sans-serif";
    c.fillStyle = INK;
    paint_lines(c, text, y + 21.5, 18);
}

void paint_suspicion(Ctx& c, const ShelfRun& run) {
    const double sure = run.suspicion / 100;
    if (run.human.state != Human::watch || sure < 0.04) return;
    draw_speech_bubble(c, run.fip.at - Vec2{0, 62}, "!",
                       {.colour = PALETTE.rose_deep, .size = 0.7 + 0.4 * sure, .fill = sure});
}

void paint_lap_sign(Ctx& c, const ShelfRun& run) {
    const bool ready = run.lap_near();
    const bool waits = run.beside_human() && run.human.lap > 0 && run.human.state != Human::bliss;
    if (run.ending || (!ready && !waits)) return;
    const double w = ready ? 124 : 116, x = LAP.x - 36 - w / 2, y = run.fip.at.y - 86;  // beside the human's face
    const auto kept = c.scoped_save();
    fill_box(c, ready ? PALETTE.plum : PALETTE.cream.with_alpha(0.94f), {x - w / 2, y, w, 22}, 11);
    c.font = "700 12px Nunito, sans-serif";
    c.textAlign = Align::center;
    c.fillStyle = ready ? Colour("#FFF9F3") : INK;
    c.fillText(ready ? "Paw: make biscuits" : in_seconds("Lap ready in ", run.human.lap), x, y + 15.2);
}

void paint_display(Ctx& c, const ShelfRun& run) {
    if (run.ending) return;
    paint_mood(c, run);
    paint_hint(c, run);
    paint_banner(c, run);
}

}  // namespace tuft::zovuz_edazo
