#include "figures/human.h"

#include "art/parts.h"
#include "figures/inside/human_shapes.h"

namespace tuft {

using namespace human;

namespace {

// On dark skin the face's lines are light.
Colour line_on(Colour skin) { return luminance(skin) < 0.35 ? mix(skin, "#F0B090", 0.55) : INK; }

constexpr Vec2 LEFT_HAND{-24, -46}, RIGHT_HAND{24, -46}, RAISED_HAND{-36, -63}, WAND_TOP{-48, -82};

// One human in one frame. It is drawn in layers, from the back to the front; each is recorded under what changes it.
class Figure {
public:
    Figure(Ctx& ctx, const HumanOptions& options)
        : c(ctx), o(options), state(options.state), busy(state == HumanMood::busy), hair_style(hair_of(options.m)), hair(HAIRS[options.m.hair]),
          skin(SKINS[options.m.skin]), top(TOPS[options.m.top]), hair_line(outline(hair)), ink(line_on(skin)) {
        look_key = hash_of(o.m.hstyle.index(), o.m.hface.index(), o.m.hglasses.index(), o.m.hair.index(), o.m.top.index(), o.m.skin.index());
        if (!busy && std::isfinite(o.look)) gaze = snapped(o.look, 1 / 64.);
    }
    void draw();

private:
    void in_head(const std::function<void()>& paint);
    void hand(Vec2 at);
    void arm(const Curve& along, bool in_front);

    void chair_and_legs();
    void back_hair();
    void arms_and_torso();
    void phone_screen();
    void front_arms();
    void wand();

    void head();
    void front_hair();
    void open_eye(double x);
    void eyes();
    void brow_lines();
    void mouth();

    void bubble();
    void hearts();
    void caption();

    Ctx& c;
    const HumanOptions& o;
    const HumanMood state;
    const bool busy;
    const Hair hair_style;
    const Colour hair, skin, top, hair_line, ink;  // ink: the face's lines
    uint64_t look_key = 0;
    double gaze = 0;
};

void Figure::draw() {
    auto kept = c.scope();
    c.translate(o.x, o.y);
    c.lineWidth = STYLE_D.lineW + 0.1;
    c.strokeStyle = INK;
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    const auto layer = [&](const char* name, auto... changes) { return hash_of(name, look_key, changes...); };

    c.cached(layer("human back", busy, state == HumanMood::scold), [&] {
        chair_and_legs();
        in_head([&] { back_hair(); });
    });
    c.cached(layer("human torso", busy, o.wand.has_value()), [&] { arms_and_torso(); });
    if (busy) phone_screen();
    c.cached(layer("human arms", busy, o.wand.has_value()), [&] { front_arms(); });
    if (o.wand) wand();
    c.cached(layer("human head", state, gaze), [&] { in_head([&] { head(); }); });
    bubble();
    if (state == HumanMood::bliss) hearts();
    if (busy) caption();
}

void Figure::in_head(const std::function<void()>& paint) {
    auto kept = c.scope();
    c.translate(0, -106);
    c.rotate(busy ? 0.12 : state == HumanMood::scold ? -0.08 : 0);
    c.scale(1.2);
    paint();
}

// ---- chair and legs ----

void Figure::chair_and_legs() {
    fill_oval(c, shadow(0.2), {0, 1}, 66, 5);
    for (const double x : {-48.0, 40.0}) {
        rr(c, x, -6, 8, 7, 2);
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

// ---- hair ----

void Figure::back_hair() {
    const auto with = [&](std::initializer_list<Strand> which) {
        return [&, which = std::vector<Strand>(which)](Ctx& c) { strands(c, which, hair_line, 1.2); };
    };
    switch (hair_style) {
        case Hair::bob: shaded_part(c, bob_shell_path, hair, -26, 22); break;
        case Hair::long_hair:
            shaded_part(c, long_shell_path, hair, -27, 50, {.pattern = with({{{-20, 10}, {-22, 30}, {-18, 48}}, {{20, 10}, {22, 30}, {18, 48}}})});
            break;
        case Hair::bun:
            shaded_part(c, [](Ctx& c) { c.arc(0, -27, 10, 0, TAU); }, hair, -37, -17, {.pattern = with({{{-6, -32}, {0, -24}, {6, -32}}})});
            rr(c, -6, -19, 12, 4, 2);
            c.fillStyle = mix(hair, INK, 0.25);
            c.fill();
            break;
        case Hair::curly: shaded_part(c, curly_ring_path, hair, -30, 26); break;
        case Hair::ponytail: {
            auto kept = c.scope();
            c.translate(19, -8);  // it hangs beside the face
            shaded_part(c, ponytail_path, hair, -2, 30, {.pattern = with({{{3, 4}, {8, 16}, {5, 26}}})});
            shaded_part(c, [](Ctx& c) { c.arc(1, 2, 3.4, 0, TAU); }, HAIR_TIE, -2, 6);
            break;
        }
        case Hair::short_cut:
        case Hair::buzz: break;
    }
}

void Figure::front_hair() {
    if (hair_style == Hair::buzz) return buzz_cap(c, hair, 1);
    c.strokeStyle = hair_line;
    if (hair_style == Hair::curly) {
        for (int i = 0; i <= 6; i++) {
            const double angle = 1.08 * PI + i * PI / 8;
            shaded_part(c, [&](Ctx& c) { c.arc(17 * std::cos(angle), 17 * std::sin(angle) - 1, 7, 0, TAU); }, hair, -26, -6, {.outlined = false});
        }
        c.beginPath();
        c.arc(0, -1, 21.5, 1.05 * PI, 1.95 * PI);
        c.stroke();
        return;
    }
    shaded_part(c, hair_style == Hair::bob ? bob_fringe_path : swept_fringe_path, hair, -26, 4, {.pattern = [&](Ctx& c) {
        strands(c, fringe_strands(hair_style), hair_line, 1.2);
        fringe_shine(c, 3);
    }});
}

// ---- arms, torso, phone ----

void Figure::hand(Vec2 at) {
    shaded_part(c, [&](Ctx& c) { c.ellipse(at.x, at.y, 6.2, 5.6, 0, 0, TAU); }, skin, at.y - 6, at.y + 6);
}

void Figure::arm(const Curve& along, bool in_front) {
    const Colour sleeve = mix(top, INK, 0.08);
    const Vec2 shoulder = along.start;
    shaded_part(c, [&](Ctx& c) { tube(c, along, 15, 11); }, sleeve, shoulder.y - 6, along.end.y + 6, {.outlined = in_front});
    if (!in_front) {  // the line begins where the sleeve leaves the shoulder
        const PathSnapshot shape = c.take_path();
        auto kept = c.scope();
        c.beginPath();
        c.rect(-200, shoulder.y - 3, 400, 300);
        c.clip();
        c.set_path(shape);
        c.strokeStyle = outline(sleeve);
        c.stroke();
    }
    hand(along.end);
}

void Figure::arms_and_torso() {
    if (!busy) {
        if (o.wand) arm({-22, -80, -38, -72, -40, -66, RAISED_HAND.x, RAISED_HAND.y}, false);
        else arm({-22, -80, -31, -62, -30, -52, LEFT_HAND.x, LEFT_HAND.y}, false);
        arm({22, -80, 31, -62, 30, -52, RIGHT_HAND.x, RIGHT_HAND.y}, false);
    }
    shaded_part(c, torso_path, top, -91, -26, {.pattern = [&](Ctx& c) { torso_marks(c, top, 1.3); }});
    shaded_part(c, [](Ctx& c) { c.roundRect(-7, -100, 14, 12, 4); }, skin, -100, -88, {.pattern = [&](Ctx& c) {
        c.fillStyle = skin_shadow(skin);
        c.fillRect(-8, -100, 16, 5);
    }, .outlined = false});
    if (busy) {
        rr(c, -10, -64, 20, 15, 3.5);
        c.fillStyle = PHONE;
        c.fill();
        c.stroke();
    }
}

void Figure::phone_screen() {
    auto kept = c.scope();
    c.globalAlpha *= 0.55 + 0.15 * std::sin(4 * o.t);
    rr(c, -7.5, -62, 15, 10, 2);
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
    hand(RIGHT_HAND);
    if (!o.wand) hand(LEFT_HAND);
}

void Figure::wand() {
    const Vec2 tip = *o.wand - Vec2{o.x, o.y};
    line(c, WAND, 3, {RAISED_HAND, WAND_TOP});
    line(c, WAND, 1.4, {WAND_TOP, {(WAND_TOP.x + tip.x) / 2, std::min(WAND_TOP.y, tip.y) - 10}, tip});
    double hang = -0.6 + 0.3 * std::sin(9 * o.t);
    for (const Colour toy : TOYS) {
        auto kept = c.scope();
        c.translate(tip.x, tip.y);
        c.rotate(hang);
        c.beginPath();
        c.ellipse(0, 9, 3.5, 9, 0, 0, TAU);
        c.fillStyle = toy;
        c.strokeStyle = outline(toy);
        c.lineWidth = 1.4;
        c.fill();
        c.stroke();
        hang += 0.6;
    }
    c.cached(hash_of("human wand hand", look_key), [&] { hand(RAISED_HAND); });
}

// ---- the head ----

void Figure::head() {
    if (hair_style != Hair::buzz) fill_oval(c, mix(hair, INK, 0.25), {0, -4}, 21.5, 6);  // the temples, seen between fringe and ears
    for (const double side : {-1.0, 1.0})
        shaded_part(c, [&](Ctx& c) { c.ellipse(19.5 * side, 3, 4.5, 6, 0, 0, TAU); }, skin, -3, 9,
                    {.pattern = [&](Ctx& c) { fill_oval(c, skin_shadow(skin), {19.5 * side, 3.5}, 2, 3.4); }});
    shaded_part(c, face_path, skin, -21, 23, {.pattern = [&](Ctx& c) {
        fill_oval(c, skin_shadow(skin).with_alpha(0.5f), {0, 26}, 18, 8);
        if (o.m.hface == 1) beard(c, hair, skin);
        if (busy) fill_oval(c, "rgba(150,220,255,.16)", {0, 14}, 16, 10);
    }});
    front_hair();
    eyes();
    brow_lines();
    mouth();
    line(c, luminance(skin) < 0.35 ? ink : outline(skin, 0.45), 1.6, {{-0.5, 6}, {2.2, 9.5}, {-1, 10}});
    for (const double x : {-13.5, 13.5}) fill_oval(c, "rgba(240,140,150,.45)", {x, 11}, 4.4, 2.6);
    if (o.m.hface == 2) {
        c.beginPath();
        moustache_path(c);
        c.fillStyle = hair;
        c.fill();
        c.strokeStyle = hair_line;
        c.lineWidth = 1.2;
        c.stroke();
    }
    if (o.m.hglasses == 1) glasses(c, 1.8, 1.2);
}

void Figure::open_eye(double x) {
    const double ry = state == HumanMood::watch || state == HumanMood::scold ? 6.6 : 5.8;
    fill_oval(c, "#ffffff", {x, 3.4}, 5.1, ry);
    {
        auto kept = c.scope();
        c.beginPath();
        c.ellipse(x, 3.4, 5.1, ry, 0, 0, TAU);
        c.clip();
        iris(c, x + 2.2 * gaze, 4.2);
    }
    c.strokeStyle = INK;
    c.lineWidth = 2.1;
    c.beginPath();
    c.ellipse(x, 3.4, 5.2, ry + 0.1, 0, 1.04 * PI, 1.96 * PI);
    c.stroke();
}

void Figure::eyes() {
    for (const double x : {-8.0, 8.0}) {
        if (state == HumanMood::bliss) {
            c.strokeStyle = ink;
            c.lineWidth = 1.7;
            c.beginPath();
            c.arc(x, 5, 3.8, 1.15 * PI, 1.85 * PI);
            c.stroke();
        } else if (busy) {  // half shut, looking down
            c.fillStyle = "#ffffff";
            c.beginPath();
            c.ellipse(x, 5, 4, 2.6, 0, 0, PI);
            c.fill();
            c.fillStyle = IRIS;
            c.beginPath();
            c.arc(x, 6, 2, 0, PI);
            c.fill();
            line(c, ink, 2, {{x - 4.4, 4.6}, {x, 6}, {x + 4.4, 4.6}});
        } else {
            open_eye(x);
        }
    }
}

void Figure::brow_lines() {
    if (busy || state == HumanMood::bliss) return;
    const Brows how = state == HumanMood::warn ? Brows::warn : state == HumanMood::scold ? Brows::scold : Brows::soft;
    brows(c, how, mix(hair, INK, 0.25), 2.8);
}

void Figure::mouth() {
    c.strokeStyle = ink;
    c.lineWidth = 2;
    c.fillStyle = "#7A3A4A";
    c.beginPath();
    switch (state) {
        case HumanMood::bliss:
            c.lineWidth = 1.7;
            c.fillStyle = "#8A3A4E";
            c.arc(0, 10, 5, 0.1, PI - 0.1);
            c.closePath();
            c.fill();
            c.stroke();
            fill_oval(c, "#F48FAA", {0, 13}, 2.6, 1.4);
            break;
        case HumanMood::busy: line(c, ink, 2, {{-3, 13}, {0, 14.5}, {3, 13}}); break;
        case HumanMood::warn: line(c, ink, 2, {{-4, 14}, {4, 13}}); break;
        case HumanMood::scold:
            c.ellipse(0, 14, 3.8, 4.3, 0, 0, TAU);
            c.fill();
            c.stroke();
            break;
        case HumanMood::wand:
            c.arc(0, 11, 4.5, 0.2, PI - 0.2);
            c.stroke();
            break;
        case HumanMood::relaxed:  // a small smile
            c.arc(0, 10.2, 4, 0.3, PI - 0.3);
            c.stroke();
            break;
        case HumanMood::watch:
            c.ellipse(0, 14, 2.8, 3, 0, 0, TAU);
            c.fill();
            break;
    }
}

// ---- what floats above ----

void Figure::bubble() {
    struct Word { HumanMood state; std::string_view text; Colour colour; };
    static constexpr Word WORDS[] = {
        {HumanMood::wand, "Psst!", "#C98A1E"}, {HumanMood::warn, "?", "#C98A1E"}, {HumanMood::watch, "!", "#E0565B"}, {HumanMood::scold, "Hey!", "#E0565B"}};
    for (const Word& word : WORDS) {
        if (word.state != state) continue;
        c.cached(hash_of("human bubble", word.text), [&] {
            const double w = word.text.size() > 1 ? 70 : 36;
            rr(c, -26 - w / 2, -174, w, 34, 14);
            c.fillStyle = "#ffffff";
            c.fill();
            c.stroke();
            c.beginPath();
            c.moveTo(-31, -140.5);
            c.lineTo(-22, -131);
            c.lineTo(-19, -140.5);
            c.stroke();
            c.fillRect(-31, -143, 12, 3.2);  // it opens into the bubble
            c.fill();
            c.font = "700 22px Fredoka, sans-serif";
            c.textAlign = Align::center;
            c.textBaseline = Baseline::middle;
            c.fillStyle = word.colour;
            c.fillText(word.text, -26, -156.5);
        });
    }
}

void Figure::hearts() {
    const double alpha = c.globalAlpha;
    c.fillStyle = "#E0565B";
    for (int i = 0; i < 3; i++) {
        const double way = 0.7 * o.t + i / 3.0, q = way - std::floor(way);
        c.globalAlpha = alpha * (1 - q);
        heart(c, -18 + 18 * i, -140 - 40 * q, 6);
    }
    c.globalAlpha = alpha;
}

void Figure::caption() {
    if (std::sin(1.3 * o.t) <= 0.6) return;
    c.font = "700 13px Nunito, sans-serif";
    c.textAlign = Align::center;
    c.fillStyle = "rgba(107,62,117,.5)";
    const double above_hair = hair_style == Hair::bun ? 22 : hair_style == Hair::curly ? 8 : 0;
    c.fillText("scrolling…", 0, -140 - above_hair);
}

}  // namespace

void draw_human(Ctx& c, const HumanOptions& o) { Figure(c, o).draw(); }

}  // namespace tuft
