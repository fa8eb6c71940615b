// The opening page: a short animation that explains the level without words. It shows a bar of the song again and
// again, with a Fip that kneads and a finger that taps.
#include <algorithm>

#include "art/bedroom.h"
#include "figures/fip.h"
#include "figures/human.h"
#include "games/bedtime_biscuits/picture.h"
#include "games/common/cards.h"

namespace tuft::bedtime_biscuits {

// Positions on the page, from the centre of its card.
static constexpr Vec2 PAWS = {-44, 20}, FINGER = {96, 8};

static constexpr double SECONDS_PER_BEAT = 0.9;

// The bar that the animation repeats. All times are in beats.
struct RepeatedBar {
    std::vector<BeatKind> beats;
    double t;  // beats since the animation began

    int current_beat() const { return int(t); }
    // Returns what happens on a beat, counted from the beginning of the animation.
    BeatKind kind(int beat) const { return beats[size_t(beat) % beats.size()]; }
    bool has_knead(int beat) const { return kind(beat) == BeatKind::knead || kind(beat) == BeatKind::knead_twice; }

    // Returns the number of beats since the last knead, or 99 before the first one.
    double since_knead() const {
        for (int beat = current_beat(); beat >= 0; beat--) {
            const double second_knead = beat + 0.5;
            if (kind(beat) == BeatKind::knead_twice && t >= second_knead) return t - beat - 0.5;
            if (has_knead(beat)) return t - beat;
        }
        return 99;
    }
    // Returns the number of beats until the next knead. Must only be called if `beats` contains a knead.
    double until_knead() const {
        const double second_knead = current_beat() + 0.5;
        if (kind(current_beat()) == BeatKind::knead_twice && t < second_knead) return second_knead - t;
        int next = current_beat() + 1;
        while (!has_knead(next)) next++;
        return next - t;
    }
};

static std::vector<BeatKind> beats_for(Lesson lesson) {
    using enum BeatKind;
    switch (lesson) {
        case Lesson::rest: return {knead, knead, rest, knead};
        case Lesson::roll_over: return {roll_over, roll_over, roll_over, roll_over};
        case Lesson::waltz: return {knead, knead, knead};
        case Lesson::knead_twice: return {knead, knead_twice};
        case Lesson::knead:
        case Lesson::silence: break;
    }
    return {knead, knead, knead, knead};
}

// Draws a piece of the duvet under the Fip. Its upper edge is raised by `lift`.
static void duvet_under_fip(Ctx& c, double lift) {
    duvet_piece(c, {PAWS.x - 80, PAWS.y - 2 - lift, 160, 24 + lift});
}

// Draws half of the dashed ring around the paws, and of the ring that closes in on it. `until_knead` is in beats. The
// ring appears one beat before the knead.
static void rings(Ctx& c, double until_knead, Half half) {
    const auto stroke_half = [&](double rx, double ry) {
        const double from = half == Half::near ? 0 : PI;
        c.beginPath();
        c.ellipse(PAWS.x, PAWS.y + 2, rx, ry, 0, from, from + PI);
        c.stroke();
    };
    c.strokeStyle = Colour(PALETTE.plum).with_alpha(0.4f);
    c.lineWidth = 2;
    c.setLineDash({4, 5});
    stroke_half(36, 12);
    c.setLineDash({});
    if (until_knead > 1) return;
    c.strokeStyle = until_knead < 0.2 ? PALETTE.butter_deep : PALETTE.plum;
    c.lineWidth = 3.6;
    stroke_half(36 + 46 * until_knead, 12 + 15 * until_knead);
}

// Draws the marks of the bar, as draw_bar() does during play.
static void beat_marks(Ctx& c, const RepeatedBar& bar) {
    constexpr double Y = 64;
    const size_t count = bar.beats.size();
    const size_t current = size_t(bar.current_beat()) % count;
    const double first_x = -MARK_SPACING * (double(count) - 1) / 2;
    for (size_t i = 0; i < count; i++) {
        const bool is_current = i == current;
        const double glow = is_current ? 1 - (bar.t - bar.current_beat()) : 0;
        draw_beat_mark(c, {first_x + MARK_SPACING * double(i), Y}, bar.beats[i], is_current, glow);
    }
}

// Draws two hearts that rise beside the Fip after a knead.
static void rising_hearts(Ctx& c, double since_knead) {
    constexpr double BEATS = 0.8;
    if (since_knead > BEATS) return;
    c.fillStyle = Colour("#F2A7B8").with_alpha(float(1 - since_knead / BEATS));
    for (const double side : {-1.0, 1.0}) heart(c, PAWS.x + 62 * side, PAWS.y - 44 - 30 * since_knead, 6);
}

// Draws the Fip, which kneads in time with a tapping finger.
static void kneading_fip(Ctx& c, const LullabyRun& run, const RepeatedBar& bar) {
    const double since_knead = bar.since_knead(), until_knead = bar.until_knead();
    const bool is_pressing = since_knead < 0.3;
    const double pressing_paw = bar.current_beat() % 2 ? 0 : 1;
    duvet_under_fip(c, 0);
    rings(c, until_knead, Half::far);
    draw_fip(c, {.look = run.options.fip_look,
                 .x = PAWS.x,
                 .y = PAWS.y + 2,
                 .scale = 1.9,
                 .pose = FipPose::knead,
                 .turn = 0.5,
                 .t = run.t,
                 .pose_progress = is_pressing ? pressing_paw : 0.5,
                 .squash = is_pressing ? 0.22 : 0,
                 .happy = is_pressing});
    rings(c, until_knead, Half::near);
    rising_hearts(c, since_knead);
    // The finger begins to come down shortly before the knead.
    const double since_tap = until_knead < 0.2 ? -until_knead : since_knead;
    draw_finger_press(c, FINGER, {.t = since_tap}, 1.3);
}

// Draws the human, who rolls from side to side under a startled Fip, and a finger that is crossed out.
static void rolling_human(Ctx& c, const LullabyRun& run, double t) {
    constexpr Vec2 HEAD = PAWS + Vec2{-30, -34};
    const double roll = std::sin(2.2 * t);  // −1 (left) to 1 (right)
    const double lift = 8 * std::abs(roll);

    // a curved line above the head, which swings with it
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 3.4;
    c.beginPath();
    c.arc(HEAD.x, HEAD.y, 46, -2.5 + 0.3 * roll, -0.9 + 0.3 * roll);
    c.stroke();
    {
        const auto kept = c.scoped_save();
        c.scissor({HEAD.x - 80, HEAD.y - 80, 160, 120});  // keeps long hair from hanging out below the duvet
        c.translate(HEAD.x, HEAD.y);
        c.rotate(0.35 * roll);
        draw_human_face(c, run.options.human_look, {0, 0}, 27, true);
    }
    duvet_under_fip(c, lift);
    draw_fip(c, {.look = run.options.fip_look,
                 .x = PAWS.x + 46,
                 .y = PAWS.y + 2 - lift,
                 .scale = 1.5,
                 .pose = FipPose::knead,
                 .turn = 0.5,
                 .t = run.t,
                 .pose_progress = 0.5,
                 .ears = FipEars::flat,
                 .eyes = FipEyes::wide});
    draw_finger(c, FINGER + Vec2{0, 7}, 1.3);
    line(c, PALETTE.rose_deep, 7, {FINGER + Vec2{-22, -26}, FINGER + Vec2{22, 30}});
}

// Draws a note that is crossed out: the music box is silent, but the Fip kneads on.
static void crossed_out_note(Ctx& c) {
    c.font = "700 32px Fredoka, sans-serif";
    c.fillText("♪", FINGER.x, -62);
    line(c, PALETTE.rose_deep, 4, {{FINGER.x - 16, -86}, {FINGER.x + 16, -58}});
}

// Draws a "z" beside the Fip, for a beat without a knead.
static void rest_sign(Ctx& c) {
    c.font = "700 24px Fredoka, sans-serif";
    c.fillText("z", PAWS.x + 62, -56);
}

void draw_lesson(Ctx& c, const LullabyRun& run) {
    const auto paint = [&](Ctx& c, int, double t) {
        const Lesson lesson = run.level.lesson;
        const RepeatedBar bar = {.beats = beats_for(lesson), .t = t / SECONDS_PER_BEAT};
        if (lesson == Lesson::roll_over) rolling_human(c, run, t);
        else kneading_fip(c, run, bar);
        beat_marks(c, bar);

        c.textAlign = Align::center;
        c.fillStyle = PALETTE.plum;
        const bool is_rest = bar.kind(bar.current_beat()) == BeatKind::rest;
        if (lesson == Lesson::silence) crossed_out_note(c);
        if (lesson == Lesson::rest && is_rest) rest_sign(c);
    };
    draw_intro_page(c, run, {.box = {50, 210, 300, 240}, .veil = "rgba(42,36,72,.5)", .paint = paint});
}

}  // namespace tuft::bedtime_biscuits
