/*
 * Paints a human head from the front, from behind or from the side, in coordinates whose origin
 * lies near the middle of the face, with y pointing down. A short-lived painter derives the
 * colours from the look once, and its methods then lay parts over one another, so the order of
 * calls decides what covers what. From the front, the hair behind the face has an entry point of
 * its own, which must run before the head is drawn. The head itself consists of two cached
 * pictures, one of parts that rarely change and one of the features. The profile is a single
 * cached picture, while the view from behind and the back hair are painted directly.
 */
#include "figures/internal/human_head.h"

#include "art/light.h"
#include "art/shading.h"

namespace tuft {

using namespace human;

namespace {

// Returns the colour of lines in the face: light on dark skin, dark on any other.
Colour line_colour_on(Colour skin) { return is_dark(skin) ? mix(skin, "#F0B090", 0.55) : INK; }

// Keeps references to the canvas, the head and the head's look, so it must not outlive them. The
// functions at the end of the namespace create one as a temporary for a single call, from a head
// that stays alive during that call.
class HeadPainter {
public:
    HeadPainter(Ctx& ctx, const HumanHead& human_head)
        : c(ctx), head(human_head), look(head.look), mood(head.mood), is_busy(mood == HumanMood::busy),
          hair_style(hair_of(look)), hair(hair_colour(look)), skin(SKINS[look.skin]), hair_line(outline_colour(hair)),
          face_line(line_colour_on(skin)) {}

    // Draw the head from the front. Call these three functions in this order.
    void back_hair();
    void still_parts();  // all parts that look the same with any glance, during a blink, and in most moods
    void features();     // eyes, brows, mouth and nose

    // Needs no call before it. It paints the ears, the head and all the hair, and calls
    // back_hair() itself where a bun is needed.
    void back_view();

    // Must run before side_view(), so that the head covers the place where the bun or the ponytail
    // is attached.
    void back_hair_side();
    void side_view();

private:
    // ---- front
    void ears();
    void front_hair();
    void eye(double x);
    void closed_eye(double x);
    void laughing_eye(double x);
    void reading_eye(double x);
    void drowsy_eye(double x);
    void open_eye(double x);
    void brow_lines();
    void mouth();
    void yawning_mouth();
    void mouth_of_mood(Colour mouth_line);
    void beard();
    void lower_lip();
    void moustache();

    // ---- back
    void hair_cap(std::initializer_list<Strand> strands);

    // ---- side
    void front_hair_side();
    void eye_side();
    void beard_side();
    void moustache_side();
    void glasses_side();

    void hair_tie(double x, double y);
    // Return functions that draw fine lines in the hair, for PartStyle::pattern.
    DrawFunction hair_strands(std::initializer_list<Strand> strands) const {
        // The strands are copied into a vector because the array behind an initializer_list is
        // gone once the calling expression ends. The lambda also holds `this`, so the result may
        // only be used while the painter exists.
        return [this, copy = std::vector<Strand>(strands)](Ctx& c) { draw_strands(c, copy, hair_line, 1.2); };
    }
    DrawFunction shiny_hair_strands(std::initializer_list<Strand> strands) const {
        // Wraps the plain strands and adds the shine after them, so that the shine lies on top.
        return [draw = hair_strands(strands)](Ctx& c) {
            draw(c);
            fringe_shine(c, 3);
        };
    }

    Ctx& c;
    const HumanHead& head;
    const HumanLook& look;
    // Members are initialised in the order of declaration, and some read earlier ones: is_busy
    // reads mood, hair_line reads hair, and face_line reads skin. Keep each of them below the
    // member it reads.
    const HumanMood mood;
    const bool is_busy;
    const Hair hair_style;
    const Colour hair, skin, hair_line, face_line;
};

// ---- from the front ----

void HeadPainter::back_hair() {
    // The face is painted later and covers the middle of these shapes. The two numbers after the
    // colour follow the top and bottom of the shape. The bun, for example, is a circle of radius
    // 10 around y = -27, which gives -37 and -17.
    switch (hair_style) {
        case Hair::bob: shaded_part(c, bob_shell_path, hair, -26, 22); break;
        case Hair::long_hair:
            shaded_part(c, long_shell_path, hair, -27, 50,
                        {.pattern = hair_strands({{{-20, 10}, {-22, 30}, {-18, 48}}, {{20, 10}, {22, 30}, {18, 48}}})});
            break;
        case Hair::bun:
            shaded_part(c, [](Ctx& c) { c.arc(0, -27, 10, 0, TAU); }, hair, -37, -17,
                        {.pattern = hair_strands({{{-6, -32}, {0, -24}, {6, -32}}})});
            fill_box(c, mix(hair, INK, 0.25), {-6, -19, 12, 4}, 2);  // a band around the bun
            break;
        case Hair::curly: curls(c, curly_ring(), hair); break;
        case Hair::ponytail: {
            // ponytail_path() starts at its own origin, so the canvas is moved to the place where
            // the hair is tied. The guard undoes the move at the end of the block. The hair tie at
            // (1, 2) therefore ends up at (20, -6) on the head.
            const auto kept = c.scoped_save();
            c.translate(19, -8);  // beside the face
            shaded_part(c, ponytail_path, hair, -2, 30, {.pattern = hair_strands({{{3, 4}, {8, 16}, {5, 26}}})});
            hair_tie(1, 2);
            break;
        }
        // Neither style has hair behind the face. The buzz cut is painted onto the skin as a mark
        // in still_parts().
        case Hair::short_cut:
        case Hair::buzz: break;
    }
}

// The result is cached under the key of the reduced head that draw_human_head() builds. That head
// keeps only the look, the blush and whether the mood is busy. Any other field read here would
// have its default value, so a part that depends on one belongs in features().
void HeadPainter::still_parts() {
    // The oval reaches 21.5 to each side, and the face only 19.5, so a narrow strip stays visible
    // beside the face.
    if (hair_style != Hair::buzz) fill_oval(c, mix(hair, INK, 0.25), {0, -4}, 21.5, 6);  // hair at the temples
    ears();
    // The shadow starts at y = 18 and the face ends at 23, so it darkens the chin. The glow comes
    // last, so that it also falls on a buzz cut.
    const auto marks = [&](Ctx& c) {
        fill_oval(c, skin_shadow(skin).with_alpha(0.5f), {0, 26}, 18, 8);
        if (hair_style == Hair::buzz) buzz_cut(c, View::front, hair);
        if (is_busy) additive_glow(c, {0, 20}, 24, 17, "#96DCFF", 0.14);  // light of the phone
    };
    shaded_part(c, face_path, skin, -21, 23, {.pattern = marks});
    // Blush makes the cheeks both stronger and larger. At 0 the opacity is 0.45 and the radii are
    // 4.4 and 2.6; at 1 they are 0.6, 5.2 and 3.1.
    const Colour cheek = Colour("#F08C96").with_alpha(float(0.45 + 0.15 * head.blush));
    for (const double x : {-13.5, 13.5}) fill_oval(c, cheek, {x, 11}, 4.4 + 0.8 * head.blush, 2.6 + 0.5 * head.blush);
    // The beard lies below the mouth, so it can be part of the still picture. The moustache has to
    // cover the mouth and is therefore drawn in features(). The front hair follows the beard and
    // covers the upper ends of the sideburns where they meet.
    if (look.facial_hair == 1) beard();
    front_hair();
}

void HeadPainter::features() {
    for (const double x : {-8.0, 8.0}) eye(x);
    brow_lines();
    mouth();
    const Colour nose_line = is_dark(skin) ? face_line : outline_colour(skin, 0.45);
    line(c, nose_line, 1.6, {{-0.5, 6}, {2.2, 9.5}, {-1, 10}});
    if (look.facial_hair == 2) moustache();
    // The glasses are drawn last, over eyes, brows and nose. A sleeping head wears none, whatever
    // the look says. Hair that covers the ears also hides the temples of the frame.
    const bool wears_glasses = look.glasses == 1 && !head.asleep;
    if (wears_glasses) glasses(c, {.frame = line_colour_on(skin), .shows_temples = !covers_ears(hair_style)});
}

void HeadPainter::ears() {
    // The factor -1 or 1 mirrors the ear. It spans 15 to 24 units from the middle, and the face,
    // which is painted afterwards, covers the inner part.
    for (const double side : {-1.0, 1.0}) {
        const auto inner_ear = [&](Ctx& c) { fill_oval(c, skin_shadow(skin), {19.5 * side, 3.5}, 2, 3.4); };
        shaded_part(c, [&](Ctx& c) { c.ellipse(19.5 * side, 3, 4.5, 6, 0, 0, TAU); }, skin, -3, 9,
                    {.pattern = inner_ear});
    }
}

void HeadPainter::front_hair() {
    if (hair_style == Hair::buzz) return;
    c.strokeStyle = hair_line;
    if (hair_style == Hair::curly) {
        // The argument 0 drops the curls of the ring whose centres are below y = 0, because here
        // they would lie on the cheeks. The five added curls run across the forehead as a fringe.
        std::vector<Curl> all = curly_ring(0);
        all.insert(all.end(), {{{-16, -8}, 5.5}, {{-9, -13}, 6.5}, {{0, -15}, 7}, {{9, -13}, 6.5}, {{16, -8}, 5.5}});
        return curls(c, all, hair);
    }
    const auto path = [&](Ctx& c) {
        if (frames_face(hair_style)) framing_hair_path(c, hair_style == Hair::long_hair);
        else swept_fringe_path(c);
    };
    // These are painted as the pattern of the hair shape, with the shine over the strands.
    const auto strands = [&](Ctx& c) {
        draw_strands(c, fringe_strands(hair_style), hair_line, 1.2);
        fringe_shine(c, 3);
    };
    shaded_part(c, path, hair, -26, 4, {.pattern = strands});
}

// ---- eyes ----

void HeadPainter::eye(double x) {
    // The first matching case wins. Sleep closes the eyes in every mood. A blink is ignored in the
    // moods busy and bliss, whose eyes are already half shut or closed. Partly closed lids count
    // only after those moods, so a busy human with lids_closed at 0.4 still gets the reading eye.
    const bool can_blink = !is_busy && mood != HumanMood::bliss;
    if (head.asleep || (head.blink && can_blink)) closed_eye(x);
    else if (mood == HumanMood::bliss) laughing_eye(x);
    else if (is_busy) reading_eye(x);
    else if (head.lids_closed > 0) drowsy_eye(x);
    else open_eye(x);
}

void HeadPainter::closed_eye(double x) {
    // The corners stay at y = 3.6, and the middle point decides how far the lid sags: 5.6 in a
    // blink, 7.2 in sleep, and an almost flat 3.8 when waking. A waking head is also asleep, so
    // is_waking must be tested last.
    double middle_y = 5.6;
    if (head.asleep) middle_y = 7.2;
    if (head.is_waking) middle_y = 3.8;
    line(c, face_line, 1.9, {{x - 4, 3.6}, {x, middle_y}, {x + 4, 3.6}});
}

void HeadPainter::laughing_eye(double x) {
    c.strokeStyle = face_line;
    c.lineWidth = 1.7;
    c.beginPath();
    // Because y points down, the angles from 1.15 to 1.85 PI run over the top of the circle, which
    // gives an arch like that of a laughing eye.
    c.arc(x, 5, 3.8, 1.15 * PI, 1.85 * PI);
    c.stroke();
}

// Draws an eye that is half shut and looks down at the phone.
void HeadPainter::reading_eye(double x) {
    c.fillStyle = "#ffffff";
    c.beginPath();
    // The angles 0 to PI give the lower half of the ellipse. The iris is cut in the same way, and
    // the lid is drawn last, over the flat upper edges.
    c.ellipse(x, 5, 4.1, 3.3, 0, 0, PI);
    c.fill();
    c.fillStyle = IRIS;
    c.beginPath();
    c.arc(x, 6, 2, 0, PI);
    c.fill();
    line(c, face_line, 2, {{x - 4.4, 4.6}, {x, 6}, {x + 4.4, 4.6}});
}

// Draws an eye under a heavy lid. The lid is arched, and lower on the side of the cheek, because a straight lid looks
// angry.
void HeadPainter::drowsy_eye(double x) {
    // The lid moves from the shape of open_eye() at 0 to a low one at 1. At 0 the curve peaks
    // halfway between the corners and the control point, at (2.6 - 7.4) / 2 = -2.4, which is also
    // the top of the normal open eye, 3.4 - 5.8. At 0.5 the control point is at -2.5, the inner
    // corner at 2.75 and the outer one at 4.2.
    const double lid = head.lids_closed, outward = x < 0 ? -1 : 1;
    const Vec2 inner = {x - 5.1 * outward, lerp(2.6, 2.9, lid)}, outer = {x + 5.1 * outward, lerp(2.6, 5.8, lid)};
    const Vec2 top = {x, lerp(-7.4, 2.4, lid)};
    // This shade has the size of the normal open eye. What the white leaves uncovered above the
    // lid line looks like the eyelid.
    fill_oval(c, skin_shadow(skin).with_alpha(0.45f), {x, 3.4}, 5.1, 5.8);
    {
        // The clip keeps the iris within the visible part of the eye. It has to end before the lid
        // is drawn, or it would cut off the outer half of that line.
        const auto kept = c.scoped_save();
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
    // The colour goes from the INK of open_eye() to the face_line of closed_eye(), so it doesn't
    // jump at either end.
    line(c, mix(INK, face_line, lid), 2.1, {inner, top, outer});
}

void HeadPainter::open_eye(double x) {
    const bool is_wide = mood == HumanMood::wide_eyed || mood == HumanMood::scolding;
    const double ry = is_wide ? 6.6 : 5.8;
    const double gaze = is_busy ? 0 : head.gaze;
    fill_oval(c, "#ffffff", {x, 3.4}, 5.1, ry);
    {
        const auto kept = c.scoped_save();
        c.beginPath();
        c.ellipse(x, 3.4, 5.1, ry, 0, 0, TAU);
        c.clip();
        // A gaze of 1 moves the iris by 2.2. With its radius of 4.3 it then reaches 6.5 from the
        // middle, past the white's 5.1, so the clip is needed.
        iris(c, x + 2.2 * gaze, 4.2);
    }
    c.strokeStyle = INK;
    c.lineWidth = 2.1;
    c.beginPath();
    // Only the upper edge gets a line, as the upper lid. It is drawn after the clip has ended, so
    // that it keeps its full width.
    c.ellipse(x, 3.4, 5.2, ry + 0.1, 0, 1.04 * PI, 1.96 * PI);
    c.stroke();
}

void HeadPainter::brow_lines() {
    // Sleeping heads get no brows here, which lets draw_human_in_bed() add a frown of its own
    // without drawing brows twice.
    if (is_busy || head.asleep || mood == HumanMood::bliss) return;
    Brows shape = Brows::relaxed;
    if (mood == HumanMood::suspicious) shape = Brows::suspicious;
    if (mood == HumanMood::scolding) shape = Brows::scolding;
    brows(c, shape, mix(hair, INK, 0.25), 2.8);
}

// ---- mouth and beard ----

void HeadPainter::mouth() {
    // The guard also restores the canvas on the early return for sleepers, so the shift by
    // mouth_offset() doesn't reach the nose, the moustache or the glasses that follow.
    const auto kept = c.scoped_save();
    const bool has_beard = look.facial_hair == 1;
    // With a beard the mouth lies on hair instead of skin, so its colour must stand out against
    // the hair.
    const Colour mouth_line = line_colour_on(has_beard ? hair : skin);
    c.translate(0, mouth_offset(look));
    if (has_beard) lower_lip();
    if (head.asleep) return line(c, mouth_line, 1.8, {{-2.4, 13}, {0, 14.4}, {2.4, 13}});
    // yawning_mouth() and mouth_of_mood() rely on these three settings. They are made after
    // lower_lip(), which paints with a colour of its own. A yawn replaces the mouth of the mood.
    c.strokeStyle = mouth_line;
    c.lineWidth = 2;
    c.fillStyle = "#7A3A4A";
    if (head.yawn > 0) yawning_mouth();
    else mouth_of_mood(mouth_line);
}

void HeadPainter::yawning_mouth() {
    const double yawn = head.yawn;
    c.beginPath();
    // The mouth opens mostly downwards. Its upper edge rises from 12.2 to 10.8 as the yawn goes
    // from 0 to 1, while its lower edge drops from 14.2 to 20.8. lower_lip() repeats the formula
    // of the lower edge, so change both together.
    c.ellipse(0, 13.2 + 2.6 * yawn, 2.6 + 1.8 * yawn, 1 + 4 * yawn, 0, 0, TAU);
    c.fill();
    c.stroke();
    fill_oval(c, "#F48FAA", {0, 14 + 4.2 * yawn}, 1.4 + 1.2 * yawn, 0.3 + 1.7 * yawn);  // the tongue
}

void HeadPainter::mouth_of_mood(Colour mouth_line) {
    // Most moods add their shape to this path and then paint it, while busy and suspicious use
    // line() instead. An arc from a small angle to PI minus that angle runs through the bottom of
    // the circle and so gives a smile. A larger angle makes the smile shorter.
    c.beginPath();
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
        case HumanMood::busy: line(c, mouth_line, 2, {{-3, 13}, {0, 14.5}, {3, 13}}); break;
        case HumanMood::suspicious: line(c, mouth_line, 2, {{-4, 14}, {4, 13}}); break;
        case HumanMood::scolding:
            c.ellipse(0, 14, 3.8, 4.3, 0, 0, TAU);
            c.fill();
            c.stroke();
            break;
        case HumanMood::coaxing:
            c.arc(0, 11, 4.5, 0.2, PI - 0.2);
            c.stroke();
            break;
        case HumanMood::relaxed:
            c.arc(0, 10.2, 4, 0.3, PI - 0.3);
            c.stroke();
            break;
        case HumanMood::wide_eyed:
            c.ellipse(0, 14, 2.8, 3, 0, 0, TAU);
            c.fill();
            break;
    }
}

void HeadPainter::beard() {
    const DrawFunction strands = hair_strands({{{-12, 15}, {-12.4, 19}, {-9.4, 21.6}},
                                               {{0, 21.6}, {0.8, 23}, {0, 24.8}},
                                               {{12, 15}, {12.4, 19}, {9.4, 21.6}}});
    shaded_part(c, [&](Ctx& c) { beard_path(c, hair_style); }, hair, 1, 28, {.pattern = strands});
}

// Draws the lower lip of a bearded human, below the mouth.
void HeadPainter::lower_lip() {
    // For open mouths, y is the lower edge of the mouth, so that half of the lip shows below it:
    // 14 + 3 = 17 for wide_eyed, 14 + 4.3 = 18.3 for scolding, and 14.2 + 6.6 * yawn for a yawn.
    // Adjust these when the ellipses of the mouth change.
    double y = 14.8;
    if (mood == HumanMood::wide_eyed) y = 17;
    if (mood == HumanMood::scolding) y = 18.3;
    if (head.asleep) y = 14;
    if (head.yawn > 0) y = 14.2 + 6.6 * head.yawn;
    fill_oval(c, mix(skin, "#D9707A", 0.25), {0, y}, 3.4, 1.9);
}

void HeadPainter::moustache() {
    // moustache_path() only adds to the current path, so a new one has to be started first.
    c.beginPath();
    moustache_path(c);
    c.fillStyle = hair;
    c.fill();
    c.strokeStyle = hair_line;
    c.lineWidth = 1.2;
    c.stroke();
}

void HeadPainter::hair_tie(double x, double y) {
    // The position is relative to the current transform, which is why the ponytails call this
    // before their guard restores the canvas.
    shaded_part(c, [&](Ctx& c) { c.arc(x, y, 3.4, 0, TAU); }, HAIR_TIE, y - 4, y + 4);
}

// ---- from behind ----

// Draws combed hair that covers the back of the head.
void HeadPainter::hair_cap(std::initializer_list<Strand> strands) {
    const DrawFunction pattern = hair_strands(strands);
    shaded_part(c, [](Ctx& c) {
        // The arc ends a little below its centre on both sides, at x = 23 * cos(0.07 PI) = 22.4
        // and y = -1 + 23 * sin(0.07 PI) = 4. The curves lead from there through the nape at y =
        // 15 to (-22.4, 4), where the arc began. If the radius or the angles change, that point
        // must follow.
        c.arc(0, -1, 23, 0.93 * PI, 2.07 * PI);
        c.quadraticCurveTo(14, 14, 0, 15);
        c.quadraticCurveTo(-14, 14, -22.4, 4);
        c.closePath();
    }, hair, -24, 15, {.pattern = pattern});
}

void HeadPainter::back_view() {
    ears();
    const auto marks = [&](Ctx& c) {
        if (hair_style == Hair::buzz) buzz_cut(c, View::behind, hair);
    };
    shaded_part(c, face_path, skin, -21, 23, {.pattern = marks});
    // The two strands mirror each other and meet at the nape.
    const Strand left = {{-14, -8}, {-6, 4}, {0, 12}}, right = {{14, -8}, {6, 4}, {0, 12}};
    switch (hair_style) {
        case Hair::buzz: break;
        case Hair::bob:
            shaded_part(c, bob_shell_path, hair, -26, 22,
                        {.pattern = hair_strands({{{-10, -18}, {-12, 2}, {-10, 20}},
                                                  {{0, -22}, {0, 0}, {0, 20}},
                                                  {{10, -18}, {12, 2}, {10, 20}}})});
            break;
        case Hair::long_hair:
            shaded_part(c, long_shell_path, hair, -27, 50,
                        {.pattern = hair_strands({{{-14, -10}, {-16, 20}, {-12, 46}},
                                                  {{0, -20}, {0, 14}, {0, 46}},
                                                  {{14, -10}, {16, 20}, {12, 46}}})});
            break;
        case Hair::bun:
            // From behind, the bun is in front of the head, so the order is the reverse of the
            // front view: first the cap, then back_hair(), which for this style paints just the
            // bun and its band.
            hair_cap({left, right});
            back_hair();
            break;
        case Hair::curly: {
            // The ring alone would leave the back of the head bare, so seven more curls fill the
            // middle.
            std::vector<Curl> all = curly_ring();
            all.insert(all.end(), {{{0, 16}, 8}, {{-9, 9}, 9}, {{9, 9}, 9}, {{-9, -7}, 10}, {{9, -7}, 10}, {{0, 2}, 9},
                                   {{0, -13}, 7}});
            curls(c, all, hair);
            break;
        }
        case Hair::ponytail:
            hair_cap({left, right});
            // The tail hangs down the middle and starts at y = 10. The hair tie is drawn after it
            // and covers that start.
            shaded_part(c, [](Ctx& c) {
                c.moveTo(-4, 10);
                c.bezierCurveTo(-10, 20, -6, 34, 0, 40);
                c.bezierCurveTo(6, 34, 10, 20, 4, 10);
                c.closePath();
            }, hair, 10, 40);
            hair_tie(0, 11);
            break;
        case Hair::short_cut: hair_cap({left, right, {{0, -20}, {0, -4}, {0, 12}}}); break;
    }
}

// ---- from the side, facing right ----

static void profile_path(Ctx& c) {
    // Runs clockwise from the crown. The bulge between y = -1 and y = 7 serves as the nose, for
    // which side_view() draws no separate line.
    c.moveTo(-2, -21);
    c.bezierCurveTo(12, -21, 19, -12, 19, -1);
    c.quadraticCurveTo(22, 4, 19.5, 7);
    c.bezierCurveTo(18, 16, 10, 22, 0, 22);
    c.bezierCurveTo(-12, 22, -20, 13, -20, 0);
    c.bezierCurveTo(-20, -12, -13, -21, -2, -21);
    c.closePath();
}

void HeadPainter::back_hair_side() {
    switch (hair_style) {
        case Hair::bun:
            shaded_part(c, [](Ctx& c) { c.arc(-14, -22, 10, 0, TAU); }, hair, -32, -12,
                        {.pattern = hair_strands({{{-20, -26}, {-14, -18}, {-8, -26}}})});
            break;
        case Hair::ponytail: {
            const auto kept = c.scoped_save();
            // Moving first and rotating second makes the tail turn around the point where it is
            // tied. The positive angle swings its lower end to the left, away from the face.
            c.translate(-18, 5);
            c.rotate(0.35);
            shaded_part(c, [](Ctx& c) {
                c.moveTo(0, 0);
                c.bezierCurveTo(-12, 4, -14, 22, -6, 32);
                c.bezierCurveTo(-2, 22, 6, 10, 0, 0);
                c.closePath();
            }, hair, 0, 32, {.pattern = hair_strands({{{-3, 4}, {-8, 16}, {-5, 26}}})});
            hair_tie(0, 1);
            break;
        }
        default: break;  // the other styles are drawn by front_hair_side()
    }
}

void HeadPainter::front_hair_side() {
    // side_view() paints the buzz cut onto the skin instead.
    if (hair_style == Hair::buzz) return;
    if (hair_style == Hair::curly) {
        static constexpr Curl CURLS[] = {
            {{-17, 13}, 7.5}, {{-21, 3}, 8.5}, {{-20, -8}, 8.5}, {{-14, -17}, 8.5}, {{-4, -21}, 8},
            {{6, -19}, 8},    {{14, -13}, 7},  {{-13, 3}, 7},    {{-10, -7}, 9},    {{0, -12}, 7}};
        return curls(c, CURLS, hair);
    }
    if (frames_face(hair_style)) {
        const bool is_long = hair_style == Hair::long_hair;
        // The lower limit of the shading follows the length of the hair, since long hair ends near
        // y = 38 and a bob near 23.
        return shaded_part(c, [&](Ctx& c) { framing_hair_side_path(c, is_long); }, hair, -26, is_long ? 38 : 23,
                           {.pattern = shiny_hair_strands({{{-6, -24}, {-20, -16}, {-18, 16}},
                                                           {{2, -23}, {-10, -14}, {-7.6, 16}},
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
    }, hair, -24, 15,
       {.pattern = shiny_hair_strands({{{12, -14}, {0, -18}, {-14, -12}}, {{6, -9}, {-6, -14}, {-16, -4}}})});
}

void HeadPainter::eye_side() {
    constexpr Vec2 AT = {11, 3};
    const auto kept = c.scoped_save();
    // Busy eyes count as shut here, although the front view shows them half open. These states
    // also remove the eyebrow, while a mere blink keeps it.
    const bool is_shut = head.asleep || is_busy || mood == HumanMood::bliss;
    if (!is_shut) line(c, mix(hair, INK, 0.25), 2.6, {{8, -4.4}, {11, -6.6}, {14.5, -5.4}});  // the eyebrow
    if (is_shut || head.blink) {
        // This is an offset from the centre of the eye. The negative value bends the line upwards
        // into a laughing eye, and the positive one lets it sag like a closed lid.
        const double middle_y = mood == HumanMood::bliss ? -3.8 : 2.4;
        return line(c, face_line, 1.8, {AT + Vec2{-2.4, -0.4}, AT + Vec2{0.4, middle_y}, AT + Vec2{2.6, -0.6}});
    }
    fill_oval(c, "#ffffff", AT, 3.6, 5.6);
    {
        const auto before_iris = c.scoped_save();
        c.beginPath();
        c.ellipse(AT.x, AT.y, 3.6, 5.6, 0, 0, TAU);
        c.clip();
        // The iris sits 1.2 towards the front, so that the eye looks ahead. It is wider than the
        // white, 4.3 against 3.6, and depends on the clip.
        iris(c, AT.x + 1.2, AT.y + 0.8);
    }
    c.strokeStyle = INK;
    c.lineWidth = 2;
    c.beginPath();
    c.ellipse(AT.x, AT.y, 3.7, 5.7, 0, 1.1 * PI, 1.95 * PI);
    c.stroke();
}

void HeadPainter::beard_side() {
    const DrawFunction strands = hair_strands({{{0, 14}, {0.4, 18}, {3.4, 20.6}}, {{12.6, 20}, {14, 22}, {12.6, 24}}});
    shaded_part(c, [&](Ctx& c) { beard_side_path(c, hair_style); }, hair, 1, 27, {.pattern = strands});
    // The beard covers the place of the mouth, so lip and mouth line are added on top of it here,
    // and side_view() draws its own mouth only without a beard.
    fill_oval(c, mix(skin, "#D9707A", 0.25), {17.4, 16.4}, 2.6, 1.7);  // the lower lip
    line(c, line_colour_on(hair), 1.7, {{14.2, 14.8}, {16.8, 16.4}, {19.6, 14.6}});
}

void HeadPainter::moustache_side() {
    shaded_part(c, [](Ctx& c) {
        c.moveTo(18.6, 9.6);
        c.quadraticCurveTo(13, 9, 9.4, 14);
        c.quadraticCurveTo(14.6, 14.6, 17.6, 12.4);
        c.closePath();
    }, hair, 8, 13);
}

void HeadPainter::glasses_side() {
    c.strokeStyle = line_colour_on(skin);
    c.lineWidth = 1.7;
    rounded_rect_path(c, 6.4, -3.6, 10.8, 13.6, 5.4);
    c.stroke();
    line(c, "rgba(255,255,255,.85)", 1.3, {{15.7, 0.8}, {15.4, -1}, {14, -1.8}});  // the glint
    // The temple ends at the edge of hair that covers the ears, or else at x = -4, just inside the
    // front edge of the ear at -3.
    const Vec2 temple_end = covers_ears(hair_style) ? Vec2{3.4, 1} : Vec2{-4, 0};
    line(c, line_colour_on(skin), 1.7, {{6.4, 1.5}, temple_end});
}

void HeadPainter::side_view() {
    const auto face_marks = [&](Ctx& c) {
        fill_oval(c, skin_shadow(skin).with_alpha(0.5f), {2, 25}, 16, 7);
        if (hair_style == Hair::buzz) buzz_cut(c, View::side, hair);
    };
    const auto inner_ear = [&](Ctx& c) { line(c, skin_shadow(skin), 1.3, {{-6, 0}, {-8.6, 2.5}, {-6.4, 6}}); };
    // The order builds up the layers: skin, ear, mouth or beard, eye, then the hair, which may
    // cover part of the ear, and finally the glasses.
    shaded_part(c, profile_path, skin, -21, 22, {.pattern = face_marks});
    shaded_part(c, [](Ctx& c) { c.ellipse(-7, 3, 4, 5.5, 0, 0, TAU); }, skin, -3, 9, {.pattern = inner_ear});
    fill_oval(c, "rgba(240,140,150,.45)", {9, 11}, 4, 2.4);  // the cheek
    if (look.facial_hair == 1) beard_side();
    else line(c, face_line, 1.7, {{11.8, 13.4}, {14.2, 15.2}, {16.4, 13.8}});  // the mouth
    if (look.facial_hair == 2) moustache_side();
    eye_side();
    front_hair_side();
    if (look.glasses == 1) glasses_side();
}

}  // namespace

uint64_t HumanHead::key() const {
    // Every field that changes the picture has to be included, or a cached picture of another head
    // would be shown. The colour of the top is left out because no part of the head shows it.
    // Values that change continuously create a new picture for each step, which is why
    // draw_human_in_bed() rounds them first.
    return hash_of(look.hair_style.index(), look.facial_hair.index(), look.glasses.index(), look.hair_colour.index(),
                   look.skin.index(), mood, gaze, blink, asleep, is_waking, lids_closed, yawn, blush);
}

void draw_human_back_hair(Ctx& c, const HumanLook& look) {
    const HumanHead head{.look = look};
    HeadPainter(c, head).back_hair();
}

void draw_human_head(Ctx& c, const HumanHead& head) {
    // The parts that don't move look the same in all moods, except in the mood `busy`: the light of the phone then
    // falls on the face.
    const HumanMood still_mood = head.mood == HumanMood::busy ? head.mood : HumanMood::relaxed;
    // Only these fields reach still_parts(). A blink, a yawn or a new gaze thus changes
    // features_key alone, and the still picture is reused.
    const HumanHead still_head{.look = head.look, .mood = still_mood, .blush = head.blush};
    // The line width is set by the caller and affects the outlines, so it belongs to the key. The
    // text keeps this picture apart from the features of a head with the same key.
    const uint64_t still_key = hash_of("human head", still_head.key(), c.lineWidth);
    draw_cached(c, still_key, [&] { HeadPainter(c, still_head).still_parts(); });
    const uint64_t features_key = hash_of("human features", head.key(), c.lineWidth);
    draw_cached(c, features_key, [&] { HeadPainter(c, head).features(); });
}

void draw_human_head_behind(Ctx& c, const HumanLook& look) {
    const HumanHead head{.look = look};
    HeadPainter(c, head).back_view();
}

void draw_human_back_hair_side(Ctx& c, const HumanLook& look) {
    const HumanHead head{.look = look};
    HeadPainter(c, head).back_hair_side();
}

void draw_human_head_side(Ctx& c, const HumanHead& head) {
    // The painter gets the same changed copy that the key is made from, so picture and key can't
    // disagree.
    HumanHead cached_head = head;
    cached_head.gaze = 0;  // not part of the cache key, because eyes that are seen from the side always look ahead
    const uint64_t key = hash_of("human profile", cached_head.key(), c.lineWidth);
    draw_cached(c, key, [&] { HeadPainter(c, cached_head).side_view(); });
}

}  // namespace tuft
