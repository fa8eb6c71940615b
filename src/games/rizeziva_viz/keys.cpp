// The keys: they sink, shine, blush and shake by what has happened to them.
#include <algorithm>

#include "art/props.h"
#include "base/hash.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

static constexpr double BASE = 6;  // how far a cap stands out

struct CapLook {
    bool in_play;
    double right, wrong, glow;  // in steps, so that its drawings come round soon
};

static void paint_cap(Ctx& c, Key key, const Rect& cap, const CapLook& look) {
    const auto kept = c.scoped_save();
    Colour colour = look.in_play ? PALETTE.cream : "#DCEBE2";
    colour = mix(mix(mix(colour, "#7FDFAC", look.right), PALETTE.rose_deep, look.wrong), PALETTE.butter, look.glow);
    cel_box(c, cap, 11, colour, look.in_play ? 1.8 : 1.3);
    fill_box(c, "rgba(255,255,255,.55)", {cap.x + 9, cap.y + 3, cap.w - 18, 3}, 1.5);
    if (key == SPACE) return fill_box(c, PALETTE.plum.with_alpha(look.in_play ? 0.45f : 0.18f), {cap.centre().x - 32, cap.centre().y - 2, 64, 4}, 2);
    c.fillStyle = PALETTE.plum.with_alpha(look.in_play ? 1 : 0.28f);
    c.font = Font(look.in_play ? 21 : 16, 700);
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(KEYS.substr(size_t(key), 1), cap.centre().x, cap.centre().y + 0.5);
}

static void ring(Ctx& c, const Rect& cap, Colour colour, double width) {
    c.strokeStyle = colour;
    c.lineWidth = width;
    rounded_rect_path(c, cap.x - 2, cap.y - 2, cap.w + 4, cap.h + 4, 13);
    c.stroke();
}

static void paint_key(Ctx& c, const KeyboardRun& run, Key key) {
    const KeyEffects& show = run.keys[size_t(key)];
    const bool busy = std::find(run.human_keys.begin(), run.human_keys.end(), key) != run.human_keys.end();
    const Rect all = run.desk.key(key);
    const double down = 4 * std::max(show.press, busy ? 0.35 : 0.0), aside = 5.5 * show.shake * std::sin(22 * show.shake);
    const Rect cap = {all.x, all.y, all.w, all.h - BASE};
    const CapLook look = {run.is_in_play(key), snapped(show.right, 0.125), snapped(std::min(1.0, 1.5 * show.wrong), 0.125), snapped(show.glow, 0.125)};

    const auto kept = c.scoped_save();
    c.translate(aside, down);
    const auto halo = [&](Colour light, double strength) {
        if (strength > 0.05) light_spot(c, cap.centre(), 0.5 * cap.w + 24, 50, light, strength);
    };
    halo(PALETTE.butter, 0.75 * show.glow);
    halo("#FFF8DC", 0.9 * show.right);
    halo(PALETTE.rose_deep, 0.7 * show.wrong);
    c.draw_cached(hash_of("key cap", key, look.in_play, look.right, look.wrong, look.glow), [&] { paint_cap(c, key, cap, look); });
    if (show.glow > 0.05) {
        const Vec2 mark = key == SPACE ? cap.centre() : Vec2{cap.right() - 11, cap.bottom() - 12};
        paw_print(c, mark, key == SPACE ? 9 : 5.5, mix(PALETTE.butter_deep, INK, 0.35).with_alpha(float(show.glow)));
    }
    if (show.right > 0) ring(c, cap, PALETTE.cream.with_alpha(float(show.right)), 4);  // the Fip hides most of the key
    if (show.tap > 0) ring(c, cap, PALETTE.plum.with_alpha(float(0.7 * show.tap)), 3);
}

// In the first row of the first level the next key says so itself.
static std::optional<Key> hinted(const KeyboardRun& run) {
    if (run.options.level_index > 0 || run.longest > 0 || !run.accepts_taps()) return {};
    return run.row[size_t(run.entered)];
}

void paint_keys(Ctx& c, const KeyboardRun& run) {
    const auto kept = c.scoped_save();
    for (Key key = 0; key < KEY_COUNT; key++) paint_key(c, run, key);
    if (const auto key = hinted(run)) {
        const Rect all = run.desk.key(*key);
        ring(c, {all.x, all.y, all.w, all.h - BASE}, mix(PALETTE.mint_deep, "#2F9C78", 0.7).with_alpha(float(0.7 + 0.3 * std::sin(5 * run.t))), 4);
        if (run.state_t > 2.5 && run.entered == 0) draw_finger_taps(c, all.centre() + Vec2{0, 28}, run.t, 0.9);  // nobody has tapped yet
    }
}

void paint_small_key(Ctx& c, Vec2 at, std::string_view letter, double lit) {
    const auto kept = c.scoped_save();
    if (lit > 0.1) light_spot(c, at, 24, 22, PALETTE.butter, 0.7 * lit);
    fill_box(c, mix("#E6D3C6", INK, 0.2), {at.x - 14.6, at.y - 8, 29.2, 21}, 7);
    cel_box(c, {at.x - 14, at.y - 12, 28, 21}, 7, mix(PALETTE.cream, PALETTE.butter, lit), 1.4);
    c.fillStyle = PALETTE.plum;
    c.font = "700 13px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(letter, at.x, at.y - 1);
}

}  // namespace tuft::rizeziva_viz
