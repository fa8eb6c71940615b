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
    treat = Treat{.to = fip.at.high > 0 ? Vec2{110, 560} : beside_fip(70, 12)};
    human.feel(Mood::bliss, 2.4);
    sound("cool");
}

void DotRun::feed(double dt) {
    treat->t += dt;
    if (!treat->landed && treat->t >= Treat::FLIGHT) {
        treat->landed = true;
        sound("land");
        puff(treat->to, 4);
    }
    if (!treat->landed) return;
    if (!treat->eaten) {
        if (fip.act || fip.at.high > 0 || distance({fip.at.x, fip.at.y}, treat->to) > 24) return;
        fip.act = Act{.kind = Act::eat, .seconds = 1.8};
        face(treat->to.x);
        sound("crunch");
        return;
    }
    *treat->eaten += dt;
    if (*treat->eaten <= 0.6) return;
    treat.reset();
    dot.lit = true;
    dot.at = dot.aim = {280, 566};
    sound("click");
    start(Trick::zip);
}

void DotRun::eaten() {
    fip.act.reset();
    if (!treat) return;
    treat->eaten = 0;
    earned += 3;
    fip.happy = 1.6;
    effects.say(fip.above_ears(), "+3", "#C98A4E");
    for (int i = 0; i < 3; i++) {
        const Vec2 at = fip.above_ears() + Vec2{24.0 * (i - 1) + rnd(-4, 4), -22};
        effects.add({.kind = Speck::heart, .at = at, .v = {rnd(-20, 20), -36}, .size = 7, .colour = "#E0565B", .life = 1.2});
    }
    sound("purr");
}

// ---- the toy mouse

void DotRun::begin_finale() {
    if (!hunting()) return;
    twin.reset();
    wish.reset();
    lead = {};
    treat.reset();
    toy = Toy{.to = fip.at.high > 0 ? RUG.at : beside_fip(110, rnd(-20, 30))};
    dot.lit = true;
    dot.pinned = dot.dodge = 0;
    dot.slip.reset();
    start(Trick::to_toy);
    sound("click");
}

void DotRun::throw_toy(double dt) {
    toy->t += dt;
    if (!toy->thrown && toy->t > Toy::THROWN) {
        toy->thrown = true;
        human.feel(Mood::bliss, 2.5);
        sound("toss");
    }
    if (!toy->landed && toy->t >= Toy::LANDS) {
        toy->landed = true;
        dot.lit = false;
        sound("squeak");
        puff(toy->to, 5);
    }
    if (!toy->got) return;
    *toy->got += dt;
    if (*toy->got <= 1.5) return;
    const Ending end = *sure_ending();
    sound_ending(end.won ? "win" : "soft");
    if (end.won) sparkle(fip.feet() - Vec2{0, 60}, 24);
    finish(end);
}

void DotRun::got_toy() {
    toy->got = 0;
    earned += TOY_BISCUITS;
    fip.has_toy = true;
    fip.act = Act{.kind = Act::got, .seconds = 1};
    fip.happy = 9;
    effects.say(fip.above_ears(), "Got it!", "#E0565B", true);
    sparkle(fip.feet() - Vec2{0, 30}, 14);
    sound("got");
    human.feel(Mood::bliss, 3);
}

}  // namespace tuft::diz_ize
