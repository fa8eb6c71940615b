#include "figures/human.h"

#include "art/props.h"
#include "figures/internal/human_head.h"

namespace tuft {

using namespace human;

namespace {

constexpr Vec2 LEFT_HAND{-24, -46}, RIGHT_HAND{24, -46}, RAISED_HAND{-36, -63}, WAND_TOP{-48, -82};

// One human in one frame. It is drawn in layers, from the back to the front; each is recorded under what changes it.
class Figure {
public:
    Figure(Ctx& ctx, const HumanOptions& options)
        : c(ctx), o(options), mood(options.mood), busy(mood == HumanMood::busy), skin(SKINS[options.look.skin]),
          top(TOPS[options.look.top_colour]) {
        look_key = hash_of(o.look.hair_style.index(), o.look.facial_hair.index(), o.look.glasses.index(),
                           o.look.hair_colour.index(), o.look.top_colour.index(), o.look.skin.index());
        if (!busy && std::isfinite(o.gaze)) gaze = snapped(o.gaze, 1 / 64.);
    }
    void draw();

private:
    void in_head(FunctionRef<void()> paint);
    void hand(Vec2 at);
    void arm(const Curve& along, bool in_front);

    void chair_and_legs();
    void arms_and_torso();
    void phone_screen();
    void front_arms();
    void wand();

    void bubble();
    void caption();

    Ctx& c;
    const HumanOptions& o;
    const HumanMood mood;
    const bool busy;
    const Colour skin, top;
    uint64_t look_key = 0;
    double gaze = 0;
};

void Figure::draw() {
    auto kept = c.scoped_save();
    c.translate(o.x, o.y);
    c.lineWidth = PALETTE.line_width + 0.1;
    c.strokeStyle = INK;
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    const auto layer = [&](const char* name, auto... changes) { return hash_of(name, look_key, changes...); };

    c.draw_cached(layer("human back", busy, mood == HumanMood::scolding), [&] {
        chair_and_legs();
        in_head([&] { draw_human_back_hair(c, o.look); });
    });
    c.draw_cached(layer("human torso", busy, o.wand_string_end.has_value(), o.draws_left_arm, o.draws_right_arm), [&] { arms_and_torso(); });
    if (busy) phone_screen();
    c.draw_cached(layer("human arms", busy, o.wand_string_end.has_value(), o.draws_left_arm, o.draws_right_arm), [&] { front_arms(); });
    if (o.wand_string_end) wand();
    in_head([&] { draw_human_head(c, {.look = o.look, .mood = mood, .gaze = gaze}); });
    bubble();
    if (mood == HumanMood::bliss) hearts(c, o.t, extra_hair_height(o.look));
    if (busy) caption();
}

void Figure::in_head(FunctionRef<void()> paint) {
    auto kept = c.scoped_save();
    c.translate(0, -106);
    c.rotate(busy ? 0.12 : mood == HumanMood::scolding ? -0.08 : 0);
    c.scale(HUMAN_HEAD);
    paint();
}

// ---- chair and legs ----

void Figure::chair_and_legs() {
    fill_oval(c, shadow_colour(0.2), {0, 1}, 66, 5);
    for (const double x : {-48.0, 40.0}) {
        rounded_rect_path(c, x, -6, 8, 7, 2);
        c.fillStyle = CHAIR_FEET;
        c.fill();
        c.stroke();
    }
    shaded_part(c, [](Ctx& c) { c.roundRect(-52, -94, 104, 90, 24); }, CHAIR, -94, -4, {.pattern = chair_back_marks});
    shaded_part(c, [](Ctx& c) { c.roundRect(-44, -40, 88, 26, 10); }, mix(CHAIR, "#ffffff", 0.12), -40, -14);
    for (const double side : {-1.0, 1.0}) {
        const double thigh = side < 0 ? -25 : 3;
        shaded_part(c, [&](Ctx& c) { c.roundRect(thigh, -36, 22, 18, 9); }, TROUSERS, -36, -18);
        shaded_part(c, [&](Ctx& c) { c.roundRect(thigh + 2, -24, 18, 22, 7); }, mix(TROUSERS, INK, 0.12), -24, -2);
        shaded_part(c, [&](Ctx& c) { c.ellipse(15 * side, -3, 11, 5.5, 0, 0, TAU); }, SHOES, -8, 2,
                    {.pattern = [&](Ctx& c) { fill_oval(c, "rgba(255,255,255,.25)", {12 * side, -6}, 5, 1.6); }});
    }
}

// ---- arms, torso, phone ----

void Figure::hand(Vec2 at) {
    shaded_part(c, [&](Ctx& c) { c.ellipse(at.x, at.y, 6.2, 5.6, 0, 0, TAU); }, skin, at.y - 6, at.y + 6);
}

void Figure::arm(const Curve& along, bool in_front) {
    const Colour sleeve = mix(top, INK, 0.08);
    const Vec2 shoulder = along.start;
    shaded_part(c, [&](Ctx& c) { tube_path(c, along, 15, 11); }, sleeve, shoulder.y - 6, along.end.y + 6, {.outlined = in_front});
    if (!in_front) {  // the line begins where the sleeve leaves the shoulder
        const PathSnapshot shape = c.copy_path();
        auto kept = c.scoped_save();
        c.beginPath();
        c.rect(-200, shoulder.y - 3, 400, 300);
        c.clip();
        c.set_path(shape);
        c.strokeStyle = outline_colour(sleeve);
        c.stroke();
    }
    hand(along.end);
}

void Figure::arms_and_torso() {
    if (!busy) {
        if (o.wand_string_end) arm({-22, -80, -38, -72, -40, -66, RAISED_HAND.x, RAISED_HAND.y}, false);
        else if (o.draws_left_arm) arm({-22, -80, -31, -62, -30, -52, LEFT_HAND.x, LEFT_HAND.y}, false);
        if (o.draws_right_arm) arm({22, -80, 31, -62, 30, -52, RIGHT_HAND.x, RIGHT_HAND.y}, false);
    }
    shaded_part(c, torso_path, top, -91, -26, {.pattern = [&](Ctx& c) { torso_marks(c, top, 1.3); }});
    shaded_part(c, [](Ctx& c) { c.roundRect(-7, -100, 14, 12, 4); }, skin, -100, -88, {.pattern = [&](Ctx& c) {
        c.fillStyle = skin_shadow(skin);
        c.fillRect(-8, -100, 16, 5);
    }, .outlined = false});
    if (busy) {
        rounded_rect_path(c, -10, -64, 20, 15, 3.5);
        c.fillStyle = PHONE;
        c.fill();
        c.stroke();
    }
}

void Figure::phone_screen() {
    auto kept = c.scoped_save();
    c.globalAlpha *= 0.55 + 0.15 * std::sin(4 * o.t);
    rounded_rect_path(c, -7.5, -62, 15, 10, 2);
    c.fillStyle = PHONE_SCREEN;
    c.fill();
}

void Figure::front_arms() {
    if (busy) {
        arm({-20, -82, -34, -62, -24, -52, -11, -55}, true);
        arm({20, -82, 34, -62, 24, -52, 11, -55}, true);
    }
    for (const double x : {-64.0, 38.0}) {
        shaded_part(c, [&](Ctx& c) { c.roundRect(x, -50, 26, 50, 12); }, CHAIR_ARM, -50, 0);
        shaded_part(c, [&](Ctx& c) { c.ellipse(x + 13, -49, 14, 6, 0, 0, TAU); }, mix(CHAIR_ARM, "#ffffff", 0.15), -55, -43);
    }
    if (busy) return;
    if (o.draws_right_arm) hand(RIGHT_HAND);
    if (!o.wand_string_end && o.draws_left_arm) hand(LEFT_HAND);
}

void Figure::wand() {
    const Vec2 tip = *o.wand_string_end - Vec2{o.x, o.y};
    line(c, WAND, 3, {RAISED_HAND, WAND_TOP});
    wand_string(c, WAND_TOP, tip, o.t);
    c.draw_cached(hash_of("human wand hand", look_key), [&] { hand(RAISED_HAND); });
}

// ---- what floats above ----

void Figure::bubble() {
    struct Word { HumanMood mood; std::string_view text; Colour colour; };
    static constexpr Word WORDS[] = {
        {HumanMood::coaxing, "Psst!", "#C98A1E"}, {HumanMood::suspicious, "?", "#C98A1E"},
        {HumanMood::wide_eyed, "!", "#E0565B"}, {HumanMood::scolding, "Hey!", "#E0565B"}};
    for (const Word& word : WORDS) {
        if (word.mood != mood) continue;
        const double hair = extra_hair_height(o.look), beside_bun = std::min(hair, 8.0);
        c.draw_cached(hash_of("human bubble", word.text, o.bubble_on_right, hair), [&] {
            const double w = word.text.size() > 1 ? 70 : 36, x = o.bubble_on_right ? 20 : -26;
            draw_empty_speech_bubble(c, {x - w / 2, -174 - hair, w, 34}, {o.bubble_on_right ? 17.0 : -22.0, -131 - beside_bun}, INK);
            c.font = "700 22px Fredoka, sans-serif";
            c.textAlign = Align::center;
            c.textBaseline = Baseline::middle;
            c.fillStyle = word.colour;
            c.fillText(word.text, x, -156.5 - hair);
        });
    }
}

void Figure::caption() {
    if (std::sin(1.3 * o.t) <= 0.6) return;
    c.font = "700 13px Nunito, sans-serif";
    c.textAlign = Align::center;
    c.fillStyle = "rgba(107,62,117,.5)";
    c.fillText("scrolling…", 0, -140 - extra_hair_height(o.look));
}

}  // namespace

double extra_hair_height(const HumanLook& look) {
    const Hair hair = hair_of(look);
    return hair == Hair::bun ? 22 : hair == Hair::curly ? 8 : 0;
}

void draw_seated_human(Ctx& c, const HumanOptions& o) { Figure(c, o).draw(); }

void draw_human_face(Ctx& c, const HumanLook& look, Vec2 middle, double r, bool asleep, HumanMood mood) {
    const HumanHead head{.look = look, .mood = mood, .asleep = asleep};
    const double size = r / 19.5;
    auto kept = c.scoped_save();
    c.translate(middle.x, middle.y);
    c.scale(size);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    c.lineWidth = std::max(1.4, 1.2 / size);  // a small one needs bolder lines
    c.draw_cached(hash_of("human small face", head.key(), r), [&] {
        draw_human_back_hair(c, look);
        draw_human_head(c, head);
    });
}

}  // namespace tuft
