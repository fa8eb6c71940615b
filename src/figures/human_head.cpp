#include "figures/internal/human_head.h"

#include "art/light.h"
#include "art/shading.h"

namespace tuft {

using namespace human;

namespace {

// On dark skin the face's lines are light.
Colour line_on(Colour skin) { return is_dark(skin) ? mix(skin, "#F0B090", 0.55) : INK; }

class HeadPainter {
public:
    HeadPainter(Ctx& ctx, const HumanHead& h)
        : c(ctx), look(h.look), mood(h.mood), busy(h.mood == HumanMood::busy), blink(h.blink && !busy && h.mood != HumanMood::bliss),
          asleep(h.asleep), tense(h.is_waking), gaze(busy ? 0 : h.gaze), lid(h.lids_closed), yawn(h.yawn), rosy(h.blush), hair_style(hair_of(look)),
          hair(hair_colour(look)), skin(SKINS[look.skin]), hair_line(outline_colour(hair)), ink(line_on(skin)) {}

    void back_hair();
    void head();      // all of it that no look or blink changes
    void features();  // and what lies on it

    void behind();
    void back_hair_aside();
    void aside();

private:
    void front_hair();
    void open_eye(double x);
    void heavy_eye(double x);
    void eyes();
    void brow_lines();
    void beard();
    void lower_lip();
    void mouth();

    void ears();
    void cap(std::initializer_list<Strand> which);
    void hair_tie(double x, double y);
    void front_hair_aside();
    void eye_aside();
    DrawFunction lines(std::initializer_list<Strand> which) const {
        return [this, which = std::vector<Strand>(which)](Ctx& c) { strands(c, which, hair_line, 1.2); };
    }
    DrawFunction gleaming(std::initializer_list<Strand> which) const {
        return [lines = lines(which)](Ctx& c) {
            lines(c);
            fringe_shine(c, 3);
        };
    }

    Ctx& c;
    const HumanLook& look;
    const HumanMood mood;
    const bool busy, blink, asleep, tense;
    const double gaze, lid, yawn, rosy;
    const Hair hair_style;
    const Colour hair, skin, hair_line, ink;  // ink: the face's lines
};

// ---- toward us ----

void HeadPainter::back_hair() {
    switch (hair_style) {
        case Hair::bob: shaded_part(c, bob_shell_path, hair, -26, 22); break;
        case Hair::long_hair:
            shaded_part(c, long_shell_path, hair, -27, 50, {.pattern = lines({{{-20, 10}, {-22, 30}, {-18, 48}}, {{20, 10}, {22, 30}, {18, 48}}})});
            break;
        case Hair::bun:
            shaded_part(c, [](Ctx& c) { c.arc(0, -27, 10, 0, TAU); }, hair, -37, -17, {.pattern = lines({{{-6, -32}, {0, -24}, {6, -32}}})});
            fill_box(c, mix(hair, INK, 0.25), {-6, -19, 12, 4}, 2);
            break;
        case Hair::curly: curls(c, curly_ring(), hair); break;
        case Hair::ponytail: {
            auto kept = c.scoped_save();
            c.translate(19, -8);  // it hangs beside the face
            shaded_part(c, ponytail_path, hair, -2, 30, {.pattern = lines({{{3, 4}, {8, 16}, {5, 26}}})});
            hair_tie(1, 2);
            break;
        }
        case Hair::short_cut:
        case Hair::buzz: break;
    }
}

void HeadPainter::front_hair() {
    if (hair_style == Hair::buzz) return;
    c.strokeStyle = hair_line;
    if (hair_style == Hair::curly) {
        std::vector<Curl> all = curly_ring(0);
        all.insert(all.end(), {{{-16, -8}, 5.5}, {{-9, -13}, 6.5}, {{0, -15}, 7}, {{9, -13}, 6.5}, {{16, -8}, 5.5}});
        return curls(c, all, hair);
    }
    DrawFunction shape = swept_fringe_path;
    if (frames_face(hair_style)) shape = [&](Ctx& c) { framing_hair_path(c, hair_style == Hair::long_hair); };
    shaded_part(c, shape, hair, -26, 4, {.pattern = [&](Ctx& c) {
        strands(c, fringe_strands(hair_style), hair_line, 1.2);
        fringe_shine(c, 3);
    }});
}

void HeadPainter::head() {
    if (hair_style != Hair::buzz) fill_oval(c, mix(hair, INK, 0.25), {0, -4}, 21.5, 6);  // the temples, seen between fringe and ears
    ears();
    shaded_part(c, face_path, skin, -21, 23, {.pattern = [&](Ctx& c) {
        fill_oval(c, skin_shadow(skin).with_alpha(0.5f), {0, 26}, 18, 8);
        if (hair_style == Hair::buzz) buzz_cut(c, View::front, hair);
        if (busy) additive_glow(c, {0, 20}, 24, 17, "#96DCFF", 0.14);  // of the phone
    }});
    for (const double x : {-13.5, 13.5}) fill_oval(c, Colour("#F08C96").with_alpha(float(0.45 + 0.15 * rosy)), {x, 11}, 4.4 + 0.8 * rosy, 2.6 + 0.5 * rosy);
    if (look.facial_hair == 1) beard();
    front_hair();
}

void HeadPainter::features() {
    eyes();
    brow_lines();
    mouth();
    line(c, is_dark(skin) ? ink : outline_colour(skin, 0.45), 1.6, {{-0.5, 6}, {2.2, 9.5}, {-1, 10}});
    if (look.facial_hair == 2) {
        c.beginPath();
        moustache_path(c);
        c.fillStyle = hair;
        c.fill();
        c.strokeStyle = hair_line;
        c.lineWidth = 1.2;
        c.stroke();
    }
    if (look.glasses == 1 && !asleep) glasses(c, line_on(skin), 1.8, 1.4, !covers_ears(hair_style));  // nobody sleeps in them
}

void HeadPainter::open_eye(double x) {
    const double ry = mood == HumanMood::wide_eyed || mood == HumanMood::scolding ? 6.6 : 5.8;
    fill_oval(c, "#ffffff", {x, 3.4}, 5.1, ry);
    {
        auto kept = c.scoped_save();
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

// The lid stays arched and hangs toward the cheek: a straight one looks cross.
void HeadPainter::heavy_eye(double x) {
    const double outward = x < 0 ? -1 : 1;
    const Vec2 inner = {x - 5.1 * outward, lerp(2.6, 2.9, lid)}, outer = {x + 5.1 * outward, lerp(2.6, 5.8, lid)}, top = {x, lerp(-7.4, 2.4, lid)};
    fill_oval(c, skin_shadow(skin).with_alpha(0.45f), {x, 3.4}, 5.1, 5.8);
    {
        auto kept = c.scoped_save();
        c.beginPath();
        c.moveTo(inner.x, inner.y);
        c.quadraticCurveTo(top.x, top.y, outer.x, outer.y);
        c.bezierCurveTo(outer.x, 11, inner.x, 11, inner.x, inner.y);
        c.closePath();
        c.fillStyle = "#ffffff";
        c.fill();
        c.clip();
        iris(c, x, 4.2);
    }
    line(c, mix(INK, ink, lid), 2.1, {inner, top, outer});
}

void HeadPainter::eyes() {
    for (const double x : {-8.0, 8.0}) {
        if (asleep || blink) {
            line(c, ink, 1.9, {{x - 4, 3.6}, {x, tense ? 3.8 : asleep ? 7.2 : 5.6}, {x + 4, 3.6}});
        } else if (mood == HumanMood::bliss) {
            c.strokeStyle = ink;
            c.lineWidth = 1.7;
            c.beginPath();
            c.arc(x, 5, 3.8, 1.15 * PI, 1.85 * PI);
            c.stroke();
        } else if (busy) {  // half shut, looking down
            c.fillStyle = "#ffffff";
            c.beginPath();
            c.ellipse(x, 5, 4.1, 3.3, 0, 0, PI);
            c.fill();
            c.fillStyle = IRIS;
            c.beginPath();
            c.arc(x, 6, 2, 0, PI);
            c.fill();
            line(c, ink, 2, {{x - 4.4, 4.6}, {x, 6}, {x + 4.4, 4.6}});
        } else if (lid > 0) {
            heavy_eye(x);
        } else {
            open_eye(x);
        }
    }
}

void HeadPainter::brow_lines() {
    if (busy || asleep || mood == HumanMood::bliss) return;
    const Brows how = mood == HumanMood::suspicious ? Brows::suspicious : mood == HumanMood::scolding ? Brows::scolding : Brows::relaxed;
    brows(c, how, mix(hair, INK, 0.25), 2.8);
}

void HeadPainter::beard() {
    shaded_part(c, [&](Ctx& c) { beard_path(c, hair_style); }, hair, 1, 28,
                {.pattern = lines({{{-12, 15}, {-12.4, 19}, {-9.4, 21.6}}, {{0, 21.6}, {0.8, 23}, {0, 24.8}}, {{12, 15}, {12.4, 19}, {9.4, 21.6}}})});
}

// Of a bearded mouth, below what mouth() paints.
void HeadPainter::lower_lip() {
    const double low = yawn > 0 ? 14.2 + 6.6 * yawn : asleep ? 14 : mood == HumanMood::scolding ? 18.3 : mood == HumanMood::wide_eyed ? 17 : 14.8;
    fill_oval(c, mix(skin, "#D9707A", 0.25), {0, low}, 3.4, 1.9);
}

void HeadPainter::mouth() {
    const auto kept = c.scoped_save();
    const Colour ink = line_on(look.facial_hair == 1 ? hair : skin);
    c.translate(0, mouth_offset(look));
    if (look.facial_hair == 1) lower_lip();
    if (asleep) return line(c, ink, 1.8, {{-2.4, 13}, {0, 14.4}, {2.4, 13}});
    c.strokeStyle = ink;
    c.lineWidth = 2;
    c.fillStyle = "#7A3A4A";
    c.beginPath();
    if (yawn > 0) {
        c.ellipse(0, 13.2 + 2.6 * yawn, 2.6 + 1.8 * yawn, 1 + 4 * yawn, 0, 0, TAU);
        c.fill();
        c.stroke();
        return fill_oval(c, "#F48FAA", {0, 14 + 4.2 * yawn}, 1.4 + 1.2 * yawn, 0.3 + 1.7 * yawn);
    }
    switch (mood) {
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
        case HumanMood::suspicious: line(c, ink, 2, {{-4, 14}, {4, 13}}); break;
        case HumanMood::scolding:
            c.ellipse(0, 14, 3.8, 4.3, 0, 0, TAU);
            c.fill();
            c.stroke();
            break;
        case HumanMood::coaxing:
            c.arc(0, 11, 4.5, 0.2, PI - 0.2);
            c.stroke();
            break;
        case HumanMood::relaxed:  // a small smile
            c.arc(0, 10.2, 4, 0.3, PI - 0.3);
            c.stroke();
            break;
        case HumanMood::wide_eyed:
            c.ellipse(0, 14, 2.8, 3, 0, 0, TAU);
            c.fill();
            break;
    }
}

void HeadPainter::ears() {
    for (const double side : {-1.0, 1.0})
        shaded_part(c, [&](Ctx& c) { c.ellipse(19.5 * side, 3, 4.5, 6, 0, 0, TAU); }, skin, -3, 9,
                    {.pattern = [&](Ctx& c) { fill_oval(c, skin_shadow(skin), {19.5 * side, 3.5}, 2, 3.4); }});
}

void HeadPainter::hair_tie(double x, double y) {
    shaded_part(c, [&](Ctx& c) { c.arc(x, y, 3.4, 0, TAU); }, HAIR_TIE, y - 4, y + 4);
}

// ---- from behind ----

void HeadPainter::cap(std::initializer_list<Strand> which) {
    shaded_part(c, [](Ctx& c) {
        c.arc(0, -1, 23, 0.93 * PI, 2.07 * PI);
        c.quadraticCurveTo(14, 14, 0, 15);
        c.quadraticCurveTo(-14, 14, -22.4, 4);
        c.closePath();
    }, hair, -24, 15, {.pattern = lines(which)});
}

void HeadPainter::behind() {
    ears();
    shaded_part(c, face_path, skin, -21, 23, {.pattern = [&](Ctx& c) {
        if (hair_style == Hair::buzz) buzz_cut(c, View::behind, hair);
    }});
    const Strand left = {{-14, -8}, {-6, 4}, {0, 12}}, right = {{14, -8}, {6, 4}, {0, 12}};
    switch (hair_style) {
        case Hair::buzz: break;
        case Hair::bob:
            shaded_part(c, bob_shell_path, hair, -26, 22,
                        {.pattern = lines({{{-10, -18}, {-12, 2}, {-10, 20}}, {{0, -22}, {0, 0}, {0, 20}}, {{10, -18}, {12, 2}, {10, 20}}})});
            break;
        case Hair::long_hair:
            shaded_part(c, long_shell_path, hair, -27, 50,
                        {.pattern = lines({{{-14, -10}, {-16, 20}, {-12, 46}}, {{0, -20}, {0, 14}, {0, 46}}, {{14, -10}, {16, 20}, {12, 46}}})});
            break;
        case Hair::bun:
            cap({left, right});
            back_hair();
            break;
        case Hair::curly: {
            std::vector<Curl> all = curly_ring();
            all.insert(all.end(), {{{0, 16}, 8}, {{-9, 9}, 9}, {{9, 9}, 9}, {{-9, -7}, 10}, {{9, -7}, 10}, {{0, 2}, 9}, {{0, -13}, 7}});
            curls(c, all, hair);
            break;
        }
        case Hair::ponytail:
            cap({left, right});
            shaded_part(c, [](Ctx& c) {
                c.moveTo(-4, 10);
                c.bezierCurveTo(-10, 20, -6, 34, 0, 40);
                c.bezierCurveTo(6, 34, 10, 20, 4, 10);
                c.closePath();
            }, hair, 10, 40);
            hair_tie(0, 11);
            break;
        case Hair::short_cut: cap({left, right, {{0, -20}, {0, -4}, {0, 12}}}); break;
    }
}

// ---- facing right ----

static void profile_path(Ctx& c) {
    c.moveTo(-2, -21);
    c.bezierCurveTo(12, -21, 19, -12, 19, -1);
    c.quadraticCurveTo(22, 4, 19.5, 7);
    c.bezierCurveTo(18, 16, 10, 22, 0, 22);
    c.bezierCurveTo(-12, 22, -20, 13, -20, 0);
    c.bezierCurveTo(-20, -12, -13, -21, -2, -21);
    c.closePath();
}

void HeadPainter::back_hair_aside() {
    switch (hair_style) {
        case Hair::bun:
            shaded_part(c, [](Ctx& c) { c.arc(-14, -22, 10, 0, TAU); }, hair, -32, -12, {.pattern = lines({{{-20, -26}, {-14, -18}, {-8, -26}}})});
            break;
        case Hair::ponytail: {
            auto kept = c.scoped_save();
            c.translate(-18, 5);
            c.rotate(0.35);
            shaded_part(c, [](Ctx& c) {
                c.moveTo(0, 0);
                c.bezierCurveTo(-12, 4, -14, 22, -6, 32);
                c.bezierCurveTo(-2, 22, 6, 10, 0, 0);
                c.closePath();
            }, hair, 0, 32, {.pattern = lines({{{-3, 4}, {-8, 16}, {-5, 26}}})});
            hair_tie(0, 1);
            break;
        }
        default: break;  // all of it is seen in front
    }
}

void HeadPainter::front_hair_aside() {
    if (hair_style == Hair::buzz) return;
    if (hair_style == Hair::curly) {
        static constexpr Curl CURLS[] = {{{-17, 13}, 7.5}, {{-21, 3}, 8.5}, {{-20, -8}, 8.5}, {{-14, -17}, 8.5}, {{-4, -21}, 8}, {{6, -19}, 8}, {{14, -13}, 7},
                                         {{-13, 3}, 7}, {{-10, -7}, 9}, {{0, -12}, 7}};
        return curls(c, CURLS, hair);
    }
    if (frames_face(hair_style)) {
        const bool is_long = hair_style == Hair::long_hair;
        return shaded_part(c, [&](Ctx& c) { framing_hair_side_path(c, is_long); }, hair, -26, is_long ? 38 : 23,
                           {.pattern = gleaming({{{-6, -24}, {-20, -16}, {-18, 16}}, {{2, -23}, {-10, -14}, {-7.6, 16}},
                                                 {{6, -23}, {12, -18}, {11.6, -10.4}}})});
    }
    shaded_part(c, [&](Ctx& c) {
        c.moveTo(18, -6);
        c.bezierCurveTo(18, -18, 8, -24, -3, -23);
        c.bezierCurveTo(-16, -23, -23, -12, -22, -2);
        c.quadraticCurveTo(-21.6, 9, -14.4, 15.4);  // down to the nape, behind the ear
        c.quadraticCurveTo(-9.8, 11, -11.4, 3);
        c.quadraticCurveTo(-11, -5.6, -2, -9);
        c.quadraticCurveTo(8, -11, 12, -5);
        c.quadraticCurveTo(16, -3, 18, -6);
        c.closePath();
    }, hair, -24, 15, {.pattern = gleaming({{{12, -14}, {0, -18}, {-14, -12}}, {{6, -9}, {-6, -14}, {-16, -4}}})});
}

void HeadPainter::eye_aside() {
    constexpr Vec2 AT = {11, 3};
    const auto style = c.scoped_save();
    const bool shut = asleep || busy || mood == HumanMood::bliss;
    if (!shut) line(c, mix(hair, INK, 0.25), 2.6, {{8, -4.4}, {11, -6.6}, {14.5, -5.4}});
    if (shut || blink)
        return line(c, ink, 1.8, {AT + Vec2{-2.4, -0.4}, AT + Vec2{0.4, mood == HumanMood::bliss ? -3.8 : 2.4}, AT + Vec2{2.6, -0.6}});
    fill_oval(c, "#ffffff", AT, 3.6, 5.6);
    {
        auto kept = c.scoped_save();
        c.beginPath();
        c.ellipse(AT.x, AT.y, 3.6, 5.6, 0, 0, TAU);
        c.clip();
        iris(c, AT.x + 1.2, AT.y + 0.8);
    }
    c.strokeStyle = INK;
    c.lineWidth = 2;
    c.beginPath();
    c.ellipse(AT.x, AT.y, 3.7, 5.7, 0, 1.1 * PI, 1.95 * PI);
    c.stroke();
}

void HeadPainter::aside() {
    shaded_part(c, profile_path, skin, -21, 22, {.pattern = [&](Ctx& c) {
        fill_oval(c, skin_shadow(skin).with_alpha(0.5f), {2, 25}, 16, 7);
        if (hair_style == Hair::buzz) buzz_cut(c, View::side, hair);
    }});
    shaded_part(c, [](Ctx& c) { c.ellipse(-7, 3, 4, 5.5, 0, 0, TAU); }, skin, -3, 9,
                {.pattern = [&](Ctx& c) { line(c, skin_shadow(skin), 1.3, {{-6, 0}, {-8.6, 2.5}, {-6.4, 6}}); }});
    fill_oval(c, "rgba(240,140,150,.45)", {9, 11}, 4, 2.4);
    if (look.facial_hair == 1) {
        shaded_part(c, [&](Ctx& c) { beard_side_path(c, hair_style); }, hair, 1, 27,
                    {.pattern = lines({{{0, 14}, {0.4, 18}, {3.4, 20.6}}, {{12.6, 20}, {14, 22}, {12.6, 24}}})});
        fill_oval(c, mix(skin, "#D9707A", 0.25), {17.4, 16.4}, 2.6, 1.7);
        line(c, line_on(hair), 1.7, {{14.2, 14.8}, {16.8, 16.4}, {19.6, 14.6}});
    } else {
        line(c, ink, 1.7, {{11.8, 13.4}, {14.2, 15.2}, {16.4, 13.8}});
    }
    if (look.facial_hair == 2)
        shaded_part(c, [](Ctx& c) {
            c.moveTo(18.6, 9.6);
            c.quadraticCurveTo(13, 9, 9.4, 14);
            c.quadraticCurveTo(14.6, 14.6, 17.6, 12.4);
            c.closePath();
        }, hair, 8, 13);
    eye_aside();
    front_hair_aside();
    if (look.glasses != 1) return;
    c.strokeStyle = line_on(skin);
    c.lineWidth = 1.7;
    rounded_rect_path(c, 6.4, -3.6, 10.8, 13.6, 5.4);
    c.stroke();
    line(c, "rgba(255,255,255,.85)", 1.3, {{15.7, 0.8}, {15.4, -1}, {14, -1.8}});
    line(c, line_on(skin), 1.7, {{6.4, 1.5}, covers_ears(hair_style) ? Vec2{3.4, 1} : Vec2{-4, 0}});
}

}  // namespace

uint64_t HumanHead::key() const {
    return hash_of(look.hair_style.index(), look.facial_hair.index(), look.glasses.index(), look.hair_colour.index(), look.skin.index(),
                   mood, gaze, blink, asleep, is_waking, lids_closed, yawn, blush);
}

void draw_human_back_hair(Ctx& c, const HumanLook& look) { HeadPainter(c, {.look = look}).back_hair(); }
void draw_human_head(Ctx& c, const HumanHead& h) {
    const HumanMood still_mood = h.mood == HumanMood::busy ? h.mood : HumanMood::relaxed;
    const HumanHead still{.look = h.look, .mood = still_mood, .blush = h.blush};
    draw_cached(c, hash_of("human head", still.key(), c.lineWidth), [&] { HeadPainter(c, still).head(); });
    draw_cached(c, hash_of("human features", h.key(), c.lineWidth), [&] { HeadPainter(c, h).features(); });
}
void draw_human_head_behind(Ctx& c, const HumanLook& look) { HeadPainter(c, {.look = look}).behind(); }
void draw_human_back_hair_side(Ctx& c, const HumanLook& look) { HeadPainter(c, {.look = look}).back_hair_aside(); }
void draw_human_head_side(Ctx& c, const HumanHead& h) {
    HumanHead ahead = h;
    ahead.gaze = 0;
    draw_cached(c, hash_of("human profile", ahead.key(), c.lineWidth), [&] { HeadPainter(c, ahead).aside(); });
}

}  // namespace tuft
