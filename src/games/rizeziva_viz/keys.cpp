// The keys. They light up when the game shows them, when the player taps them, and when the Fip types them.
#include <algorithm>

#include "art/props.h"
#include "base/hash.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

static constexpr double CAP_HEIGHT = 6;  // how far a key cap rises above the keyboard

// The look of a key cap. The three effects are from 0 to 1, in steps of 1/8, so that only a few drawings need to be
// cached.
struct CapLook {
    bool is_in_play;
    double right, wrong, glow;
};

static CapLook cap_look(const KeyboardRun& run, Key key) {
    const KeyEffects& shown = run.keys[size_t(key)];
    return {.is_in_play = run.is_in_play(key),
            .right = snapped(shown.right, 0.125),
            .wrong = snapped(std::min(1.0, 1.5 * shown.wrong), 0.125),
            .glow = snapped(shown.glow, 0.125)};
}

// Returns the upper surface of a key's cap while the key isn't pressed.
static Rect cap_box(const KeyboardRun& run, Key key) {
    const Rect box = run.desk.key(key);
    return {box.x, box.y, box.w, box.h - CAP_HEIGHT};
}

static void key_cap(Ctx& c, Key key, const Rect& cap, const CapLook& look) {
    const auto state = c.scoped_save();
    Colour colour = look.is_in_play ? PALETTE.cream : "#DCEBE2";
    colour = mix(colour, "#7FDFAC", look.right);
    colour = mix(colour, PALETTE.rose_deep, look.wrong);
    colour = mix(colour, PALETTE.butter, look.glow);
    cel_box(c, cap, 11, colour, look.is_in_play ? 1.8 : 1.3);
    fill_box(c, "rgba(255,255,255,.55)", {cap.x + 9, cap.y + 3, cap.w - 18, 3}, 1.5);
    if (key == SPACE) {
        const Colour bar = PALETTE.plum.with_alpha(look.is_in_play ? 0.45f : 0.18f);
        return fill_box(c, bar, {cap.centre().x - 32, cap.centre().y - 2, 64, 4}, 2);
    }
    c.fillStyle = PALETTE.plum.with_alpha(look.is_in_play ? 1 : 0.28f);
    c.font = Font(look.is_in_play ? 21 : 16, 700);
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(KEYS.substr(size_t(key), 1), cap.centre().x, cap.centre().y + 0.5);
}

static void outline(Ctx& c, const Rect& cap, Colour colour, double width) {
    c.strokeStyle = colour;
    c.lineWidth = width;
    rounded_rect_path(c, cap.x - 2, cap.y - 2, cap.w + 4, cap.h + 4, 13);
    c.stroke();
}

// Draws the light around a key that is shown or typed.
static void halos(Ctx& c, const Rect& cap, const KeyEffects& shown) {
    const auto halo = [&](Colour light, double strength) {
        if (strength > 0.05) light_spot(c, cap.centre(), 0.5 * cap.w + 24, 50, light, strength);
    };
    halo(PALETTE.butter, 0.75 * shown.glow);
    halo("#FFF8DC", 0.9 * shown.right);
    halo(PALETTE.rose_deep, 0.7 * shown.wrong);
}

// Draws a paw print on a key that lights up.
static void paw_mark(Ctx& c, Key key, const Rect& cap, double glow) {
    const Vec2 mark = key == SPACE ? cap.centre() : Vec2{cap.right() - 11, cap.bottom() - 12};
    const double size = key == SPACE ? 9 : 5.5;
    paw_print(c, mark, size, mix(PALETTE.butter_deep, INK, 0.35).with_alpha(float(glow)));
}

static void draw_key(Ctx& c, const KeyboardRun& run, Key key) {
    const KeyEffects& shown = run.keys[size_t(key)];
    const bool is_humans = std::find(run.human_keys.begin(), run.human_keys.end(), key) != run.human_keys.end();
    const double min_press = is_humans ? 0.35 : 0;  // the human's finger rests on the key
    const double down = 4 * std::max(shown.press, min_press);
    const double shake = 5.5 * shown.shake * std::sin(22 * shown.shake);
    const Rect cap = cap_box(run, key);
    const CapLook look = cap_look(run, key);

    const auto state = c.scoped_save();
    c.translate(shake, down);
    halos(c, cap, shown);
    const uint64_t cap_key = hash_of("key cap", key, look.is_in_play, look.right, look.wrong, look.glow);
    c.draw_cached(cap_key, [&] { key_cap(c, key, cap, look); });
    if (shown.glow > 0.05) paw_mark(c, key, cap, shown.glow);
    // The Fip hides most of a key that it types, so the outline lights up, too.
    if (shown.right > 0) outline(c, cap, PALETTE.cream.with_alpha(float(shown.right)), 4);
    if (shown.tap > 0) outline(c, cap, PALETTE.plum.with_alpha(float(0.7 * shown.tap)), 3);
}

// Returns the key that the player has to tap next, if the game gives a hint. That is only so in the first sequence of
// the first level.
static std::optional<Key> hinted_key(const KeyboardRun& run) {
    if (run.options.level_index > 0 || run.longest > 0 || !run.accepts_taps()) return {};
    return run.sequence[size_t(run.entered)];
}

static void draw_hint(Ctx& c, const KeyboardRun& run, Key key) {
    const double opacity = 0.7 + 0.3 * std::sin(5 * run.t);
    outline(c, cap_box(run, key), mix(PALETTE.mint_deep, "#2F9C78", 0.7).with_alpha(float(opacity)), 4);
    const bool player_hesitates = run.seconds_in_state > 2.5 && run.entered == 0;
    if (player_hesitates) draw_finger_taps(c, run.desk.key(key).centre() + Vec2{0, 28}, run.t, 0.9);
}

void draw_keys(Ctx& c, const KeyboardRun& run) {
    const auto state = c.scoped_save();
    for (Key key = 0; key < KEY_COUNT; key++) draw_key(c, run, key);
    if (const auto key = hinted_key(run)) draw_hint(c, run, *key);
}

void draw_small_key(Ctx& c, Vec2 centre, std::string_view letter, double glow) {
    const auto state = c.scoped_save();
    const auto [x, y] = centre;
    if (glow > 0.1) light_spot(c, centre, 24, 22, PALETTE.butter, 0.7 * glow);
    fill_box(c, mix("#E6D3C6", INK, 0.2), {x - 14.6, y - 8, 29.2, 21}, 7);
    cel_box(c, {x - 14, y - 12, 28, 21}, 7, mix(PALETTE.cream, PALETTE.butter, glow), 1.4);
    c.fillStyle = PALETTE.plum;
    c.font = "700 13px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(letter, x, y - 1);
}

}  // namespace tuft::rizeziva_viz
