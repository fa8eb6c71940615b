// What the human throws: a treat once in a level, and a toy mouse at its end.
#include "games/diz_ize/rules.h"

namespace tuft::diz_ize {

static constexpr double BEFORE_TABLE = 664;

// Where a thing lands for the Fip: toward the middle of the room, and where it can be seen.
Vec2 DotRun::beside_fip(double aside, double down) const {
    const double x = fip.at.x + (fip.at.x < 200 ? aside : -aside);
    Stand to = on_floor({x, fip.at.y + down});
    if (under_table(to) || !dot_may_be(to.feet())) to = on_floor({to.x, BEFORE_TABLE});
    return to.feet();
}

// ---- the treat

void DotRun::begin_treat() {
    if (!hunting()) return;
    had_treat = true;
    dot.lit = false;
    dot.pinned = 0;
    dot.slip.reset();
    twin.reset();
    wish.reset();
    treat = Treat{.to = fip.at.height > 0 ? Vec2{110, 560} : beside_fip(70, 12)};
    human.set_mood(Mood::bliss, 2.4);
    play_sound("cool");
}

void DotRun::feed(double dt) {
    treat->t += dt;
    if (!treat->landed && treat->t >= Treat::FLIGHT) {
        treat->landed = true;
        play_sound("land");
        emit_dust(treat->to, 4);
    }
    if (!treat->landed) return;
    if (!treat->eaten) {
        if (fip.act || fip.at.height > 0 || distance({fip.at.x, fip.at.y}, treat->to) > 24) return;
        fip.act = Act{.kind = Act::eat, .seconds = 1.8};
        face(treat->to.x);
        play_sound("crunch");
        return;
    }
    *treat->eaten += dt;
    if (*treat->eaten <= 0.6) return;
    treat.reset();
    dot.lit = true;
    dot.at = dot.aim = {280, 566};
    play_sound("click");
    start(Trick::zip);
}

void DotRun::eaten() {
    fip.act.reset();
    if (!treat) return;
    treat->eaten = 0;
    biscuits_earned += 3;
    fip.happy_left = 1.6;
    effects.add_word(fip.above_head(), "+3", "#C98A4E");
    for (int i = 0; i < 3; i++) {
        const Vec2 at = fip.above_head() + Vec2{24.0 * (i - 1) + random_between(-4, 4), -22};
        effects.add({.kind = ParticleKind::heart,
                     .at = at,
                     .velocity = {random_between(-20, 20), -36},
                     .size = 7,
                     .colour = "#E0565B",
                     .life = 1.2});
    }
    play_sound("purr");
}

// ---- the toy mouse

void DotRun::begin_finale() {
    if (!hunting()) return;
    twin.reset();
    wish.reset();
    lead = {};
    treat.reset();
    toy = Toy{.to = fip.at.height > 0 ? RUG.at : beside_fip(110, random_between(-20, 30))};
    dot.lit = true;
    dot.pinned = dot.dodge = 0;
    dot.slip.reset();
    start(Trick::to_toy);
    play_sound("click");
}

void DotRun::throw_toy(double dt) {
    toy->t += dt;
    if (!toy->thrown && toy->t > Toy::THROWN) {
        toy->thrown = true;
        human.set_mood(Mood::bliss, 2.5);
        play_sound("toss");
    }
    if (!toy->landed && toy->t >= Toy::LANDS) {
        toy->landed = true;
        dot.lit = false;
        play_sound("squeak");
        emit_dust(toy->to, 5);
    }
    if (!toy->got) return;
    *toy->got += dt;
    if (*toy->got <= 1.5) return;
    const Ending end = *decided_ending();
    play_ending_sound(end.won ? "win" : "soft");
    if (end.won) emit_stars(fip.feet() - Vec2{0, 60}, 24);
    finish(end);
}

void DotRun::got_toy() {
    toy->got = 0;
    biscuits_earned += TOY_BISCUITS;
    fip.has_toy = true;
    fip.act = Act{.kind = Act::got, .seconds = 1};
    fip.happy_left = 9;
    effects.add_word(fip.above_head(), "Got it!", "#E0565B", true);
    emit_stars(fip.feet() - Vec2{0, 30}, 14);
    play_sound("got");
    human.set_mood(Mood::bliss, 3);
}

}  // namespace tuft::diz_ize
