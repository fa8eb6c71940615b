/*
 * Draws a human in an armchair, and also a human's face on its own at a chosen size. For the
 * seated figure, a SeatedHuman is made for one call: its constructor derives colours, gaze and
 * look_key, and draw() then paints the layers from back to front. Still layers are cached under
 * look_key plus the settings that alter them, while moving things such as the glow of the phone
 * and the string of the wand are drawn anew. The arms are spread over two layers, because sleeves
 * go behind the torso but hands lie on top of the chair's arms.
 */
#include "figures/human.h"

#include <algorithm>

#include "art/props.h"
#include "figures/internal/human_head.h"

namespace tuft {

using namespace human;

namespace {

// Relative to the middle of the chair at ground level. The sleeves end at these points and the
// hands are drawn there again in a later layer, so both must use the same constants.
constexpr Vec2 LEFT_HAND{-24, -46}, RIGHT_HAND{24, -46}, RAISED_HAND{-36, -63}, WAND_TIP{-48, -82};

// Draws the human in the armchair for one frame, in layers from back to front. Layers that don't move are cached.
class SeatedHuman {
public:
    SeatedHuman(Ctx& ctx, const HumanOptions& human_options)
        : c(ctx), options(human_options), mood(options.mood), is_busy(mood == HumanMood::busy),
          skin(SKINS[options.look.skin]), top(TOPS[options.look.top_colour]),
          sleeve(mix(top, INK, 0.08)) {
        const HumanLook& look = options.look;
        // Stands for the look in the keys of the cached layers. A part of the look that changes
        // such a layer but is missing here would leave an outdated picture in use.
        look_key = hash_of(look.hair_style.index(), look.facial_hair.index(), look.glasses.index(),
                           look.hair_colour.index(), look.top_colour.index(), look.skin.index());
        // The gaze stays 0 for a busy human, who looks at the phone, and for a value that is
        // infinite or not a number.
        if (!is_busy && std::isfinite(options.gaze)) gaze = snapped(options.gaze, 1 / 64.);
    }
    void draw();

private:
    void chair_and_legs();
    void leg(int side);
    void arms_and_torso();
    void torso();
    void phone_screen();
    void chair_arms_and_hands();  // also draws the arms of a busy human, because they are in front of the torso
    void arm_in_front(const Curve& along);
    void arm_behind_torso(const Curve& along);
    void hand(Vec2 at);
    void wand();
    // Calls `paint` with the context moved to the head and scaled to its units.
    void paint_in_head(FunctionRef<void()> paint);
    void speech_bubble();
    void caption();

    Ctx& c;
    // Only a reference, so the options must outlive this object.
    const HumanOptions& options;
    // Members are initialised in the order of their declaration: is_busy reads `mood`, and
    // `sleeve` reads `top`, so they have to come after them.
    const HumanMood mood;
    const bool is_busy;
    const Colour skin, top, sleeve;
    uint64_t look_key = 0;
    double gaze = 0;
};

void SeatedHuman::draw() {
    const auto kept = c.scoped_save();
    c.translate(options.x, options.y);
    c.lineWidth = PALETTE.line_width + 0.1;
    c.strokeStyle = INK;
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;

    const bool holds_wand = options.wand_string_end.has_value();
    // Busy and scolding are part of the key because paint_in_head() tilts the head for these two
    // moods, and the back hair with it.
    const uint64_t back_key = hash_of("human back", look_key, is_busy, mood == HumanMood::scolding);
    const auto key_with_arms = [&](const char* layer) {
        return hash_of(layer, look_key, is_busy, holds_wand, options.draws_left_arm, options.draws_right_arm);
    };

    c.draw_cached(back_key, [&] {
        chair_and_legs();
        paint_in_head([&] { draw_human_back_hair(c, options.look); });
    });
    c.draw_cached(key_with_arms("human torso"), [&] { arms_and_torso(); });
    // The glow changes with time, so it can't be in a cached layer. It goes over the phone, which
    // is part of the torso layer, and under the hands.
    if (is_busy) phone_screen();
    c.draw_cached(key_with_arms("human arms"), [&] { chair_arms_and_hands(); });
    if (holds_wand) wand();
    paint_in_head([&] { draw_human_head(c, {.look = options.look, .mood = mood, .gaze = gaze}); });
    speech_bubble();
    if (mood == HumanMood::bliss) rising_hearts(c, options.t, extra_hair_height(options.look));
    if (is_busy) caption();
}

// Back hair and head are painted in different layers, but both through this method, so they get
// the same place, tilt and scale.
void SeatedHuman::paint_in_head(FunctionRef<void()> paint) {
    const auto kept = c.scoped_save();
    c.translate(0, -106);
    if (is_busy) c.rotate(0.12);
    if (mood == HumanMood::scolding) c.rotate(-0.08);
    c.scale(HUMAN_HEAD);
    paint();
}

// ---- chair and legs ----

void SeatedHuman::chair_and_legs() {
    fill_oval(c, shadow_colour(0.2), {0, 1}, 66, 5);
    for (const double x : {-48.0, 40.0}) {  // the chair's feet
        rounded_rect_path(c, x, -6, 8, 7, 2);
        c.fillStyle = CHAIR_FEET;
        c.fill();
        c.stroke();
    }
    shaded_part(c, [](Ctx& c) { c.roundRect(-52, -94, 104, 90, 24); }, CHAIR, -94, -4, {.pattern = chair_back_marks});
    const Colour cushion = mix(CHAIR, "#ffffff", 0.12);
    shaded_part(c, [](Ctx& c) { c.roundRect(-44, -40, 88, 26, 10); }, cushion, -40, -14);
    leg(-1);
    leg(1);
}

void SeatedHuman::leg(int side) {
    // The thighs are 22 wide and mirror each other: from -25 to -3 and from 3 to 25.
    const double x = side < 0 ? -25 : 3;  // the left edge of the thigh
    const auto shine = [&](Ctx& c) { fill_oval(c, "rgba(255,255,255,.25)", {12.0 * side, -6}, 5, 1.6); };
    shaded_part(c, [&](Ctx& c) { c.roundRect(x, -36, 22, 18, 9); }, TROUSERS, -36, -18);
    // Begins 6 above the lower edge of the thigh, so that the two overlap at the knee.
    shaded_part(c, [&](Ctx& c) { c.roundRect(x + 2, -24, 18, 22, 7); }, mix(TROUSERS, INK, 0.12), -24, -2);
    shaded_part(c, [&](Ctx& c) { c.ellipse(15 * side, -3, 11, 5.5, 0, 0, TAU); }, SHOES, -8, 2, {.pattern = shine});
}

// ---- arms and torso ----

void SeatedHuman::hand(Vec2 at) {
    shaded_part(c, [&](Ctx& c) { c.ellipse(at.x, at.y, 6.2, 5.6, 0, 0, TAU); }, skin, at.y - 6, at.y + 6);
}

// Draws an arm and its hand. `along` begins at the shoulder.
void SeatedHuman::arm_in_front(const Curve& along) {
    shaded_part(c, [&](Ctx& c) { tube_path(c, along, 15, 11); }, sleeve, along.start.y - 6, along.end.y + 6);
    hand(along.end);
}

// Like arm_in_front, but without the outline at the shoulder, so that no line crosses the jumper.
void SeatedHuman::arm_behind_torso(const Curve& along) {
    const Vec2 shoulder = along.start;
    shaded_part(c, [&](Ctx& c) { tube_path(c, along, 15, 11); }, sleeve, shoulder.y - 6, along.end.y + 6,
                {.outlined = false});
    // The sleeve's path must be copied before beginPath() replaces it with the rectangle for the
    // clip.
    const PathSnapshot sleeve_path = c.copy_path();
    {
        const auto kept = c.scoped_save();
        c.beginPath();
        // Cuts the outline off 3 above the shoulder; for a shoulder at -80, nothing above -83 is
        // stroked.
        c.rect(-200, shoulder.y - 3, 400, 300);
        c.clip();
        c.set_path(sleeve_path);
        c.strokeStyle = outline_colour(sleeve);
        c.stroke();
    }
    // Drawn outside the clip and after the sleeve's outline, so that it covers the end of the
    // sleeve.
    hand(along.end);
}

void SeatedHuman::arms_and_torso() {
    if (is_busy) {  // chair_arms_and_hands draws the arms, which are in front of the torso
        torso();
        rounded_rect_path(c, -10, -64, 20, 15, 3.5);
        c.fillStyle = PHONE;
        c.fill();
        c.stroke();
        return;
    }
    // A wand takes precedence: the left arm is then raised, even if draws_left_arm is not set. The
    // arms come before the torso, so that the jumper covers their shoulders.
    if (options.wand_string_end) arm_behind_torso({-22, -80, -38, -72, -40, -66, RAISED_HAND.x, RAISED_HAND.y});
    else if (options.draws_left_arm) arm_behind_torso({-22, -80, -31, -62, -30, -52, LEFT_HAND.x, LEFT_HAND.y});
    if (options.draws_right_arm) arm_behind_torso({22, -80, 31, -62, 30, -52, RIGHT_HAND.x, RIGHT_HAND.y});
    torso();
}

void SeatedHuman::torso() {
    shaded_part(c, torso_path, top, -91, -26, {.pattern = [&](Ctx& c) { torso_marks(c, top, 1.3); }});
    const auto shadow_of_head = [&](Ctx& c) {
        c.fillStyle = skin_shadow(skin);
        c.fillRect(-8, -100, 16, 5);
    };
    const PartStyle neck_style{.pattern = shadow_of_head, .outlined = false};
    // The neck reaches down to -88 and the jumper begins at -91, so the neck has to be painted
    // after it to overlap its collar.
    shaded_part(c, [](Ctx& c) { c.roundRect(-7, -100, 14, 12, 4); }, skin, -100, -88, neck_style);
}

void SeatedHuman::phone_screen() {
    const auto kept = c.scoped_save();
    // Multiplied, not assigned, to respect an alpha that the caller has set. The factor swings
    // between 0.4 and 0.7.
    c.globalAlpha *= 0.55 + 0.15 * std::sin(4 * options.t);
    rounded_rect_path(c, -7.5, -62, 15, 10, 2);
    c.fillStyle = PHONE_SCREEN;
    c.fill();
}

void SeatedHuman::chair_arms_and_hands() {
    if (is_busy) {  // both hands hold the phone
        arm_in_front({-20, -82, -34, -62, -24, -52, -11, -55});
        arm_in_front({20, -82, 34, -62, 24, -52, 11, -55});
    }
    // The chair's arms cover the lower sleeves, so the resting hands must follow them.
    for (const double x : {-64.0, 38.0}) {
        const Colour cushion = mix(CHAIR_ARM, "#ffffff", 0.15);
        shaded_part(c, [&](Ctx& c) { c.roundRect(x, -50, 26, 50, 12); }, CHAIR_ARM, -50, 0);
        shaded_part(c, [&](Ctx& c) { c.ellipse(x + 13, -49, 14, 6, 0, 0, TAU); }, cushion, -55, -43);
    }
    // arm_in_front() has already drawn the hands of a busy human.
    if (is_busy) return;
    if (options.draws_right_arm) hand(RIGHT_HAND);
    // The hand that holds a wand is left to wand().
    if (!options.wand_string_end && options.draws_left_arm) hand(LEFT_HAND);
}

void SeatedHuman::wand() {
    // The string's end is given in the same coordinates as options.x and options.y, but draw() has
    // moved the origin there. With the human at (200, 300), an end at (120, 260) becomes (-80,
    // -40). May be called only if wand_string_end is set, which draw() checks.
    const Vec2 string_end = *options.wand_string_end - Vec2{options.x, options.y};
    line(c, WAND, 3, {RAISED_HAND, WAND_TIP});
    wand_string(c, WAND_TIP, string_end, options.t);
    // Painted after the stick, so that the hand closes over it.
    c.draw_cached(hash_of("human wand hand", look_key), [&] { hand(RAISED_HAND); });
}

// ---- words above the head ----

void SeatedHuman::speech_bubble() {
    struct Word {
        HumanMood mood;
        std::string_view text;
        Colour colour;
    };
    static constexpr Word WORDS[] = {{HumanMood::coaxing, "Psst!", "#C98A1E"},
                                     {HumanMood::suspicious, "?", "#C98A1E"},
                                     {HumanMood::wide_eyed, "!", "#E0565B"},
                                     {HumanMood::scolding, "Hey!", "#E0565B"}};
    // A mood that isn't in the table has no bubble.
    const auto word = std::ranges::find(WORDS, mood, &Word::mood);
    if (word == std::end(WORDS)) return;

    const double hair = extra_hair_height(options.look);
    const bool on_right = options.bubble_on_right;
    // The hair's height is in the key because the bubble and its text move up with it.
    c.draw_cached(hash_of("human bubble", word->text, on_right, hair), [&] {
        const bool is_whole_word = word->text.size() > 1;  // not only "?" or "!"
        const double width = is_whole_word ? 70 : 36;
        const double x = on_right ? 20 : -26;
        // If the human has a bun, the bubble's tail points at the hair beside the bun.
        const Vec2 tail_tip{on_right ? 17.0 : -22.0, -131 - std::min(hair, 8.0)};
        // Without extra hair the bubble spans y -174 to -140 and its tail ends at -131. With a
        // bun, which adds 22, it spans -196 to -162, but the tail ends at -139.
        draw_empty_speech_bubble(c, {x - width / 2, -174 - hair, width, 34}, tail_tip, INK);
        c.font = "700 22px Fredoka, sans-serif";
        c.textAlign = Align::center;
        c.textBaseline = Baseline::middle;
        c.fillStyle = word->colour;
        c.fillText(word->text, x, -156.5 - hair);
    });
}

void SeatedHuman::caption() {
    const bool is_hidden = std::sin(1.3 * options.t) <= 0.6;  // the caption shows for 1.4 of every 4.8 seconds
    if (is_hidden) return;
    // Font and alignment are left changed here; the scoped save in draw() restores them.
    c.font = "700 13px Nunito, sans-serif";
    c.textAlign = Align::center;
    c.fillStyle = "rgba(107,62,117,.5)";
    c.fillText("scrolling…", 0, -140 - extra_hair_height(options.look));
}

}  // namespace

// Tells how far bubble and caption must move up to clear the hair; rising_hearts() gets the same
// value. Styles that aren't listed need no extra room.
double extra_hair_height(const HumanLook& look) {
    switch (hair_of(look)) {
        case Hair::bun: return 22;
        case Hair::curly: return 8;
        default: return 0;
    }
}

void draw_seated_human(Ctx& c, const HumanOptions& options) { SeatedHuman(c, options).draw(); }

// `half_width` must be greater than zero, because the line width is divided by the scale that
// comes from it.
void draw_human_face(Ctx& c, const HumanLook& look, Vec2 centre, double half_width, bool asleep, HumanMood mood) {
    constexpr double HALF_FACE = 19.5;  // half the width of the face, in the units of the head
    const HumanHead head{.look = look, .mood = mood, .asleep = asleep};
    const double scale = half_width / HALF_FACE;
    const auto kept = c.scoped_save();
    c.translate(centre.x, centre.y);
    c.scale(scale);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    // At a half_width of 39 the scale is 2 and the width stays 1.4. At 9.75 the scale is 0.5 and
    // the width becomes 2.4, which is 1.2 after scaling.
    c.lineWidth = std::max(1.4, 1.2 / scale);  // a small face needs bolder lines
    // The key includes half_width because the line width in the picture depends on it.
    c.draw_cached(hash_of("human small face", head.key(), half_width), [&] {
        draw_human_back_hair(c, look);
        draw_human_head(c, head);
    });
}

}  // namespace tuft
