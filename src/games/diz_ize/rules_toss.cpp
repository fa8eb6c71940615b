// The things that the human throws: a treat during the level, and a toy mouse at the end.
#include "games/diz_ize/rules.h"

namespace tuft::diz_ize {

// Returns a point on the floor at which a thrown thing lands. Seen from the Fip, the point is `side_distance` units
// towards the middle of the room and `forward` units nearer to the player. If the table would hide the point, it is
// moved in front of the table.
Vec2 DotRun::landing_point(double side_distance, double forward) const {
    constexpr double BEFORE_TABLE_Y = 664;
    const double x = fip.at.x + (fip.at.x < 200 ? side_distance : -side_distance);
    Place place = floor_place_near({x, fip.at.floor_y + forward});
    const bool is_hidden = is_under_table(place) || !is_free_for_dot(place.feet());
    if (is_hidden) place = floor_place_near({place.x, BEFORE_TABLE_Y});
    return place.feet();
}

// ---- the treat ----

void DotRun::begin_treat() {
    if (!is_hunting()) return;
    had_treat = true;
    dot.is_lit = false;
    dot.pinned_seconds_left = 0;
    dot.slip.reset();
    twin.reset();
    pending_tap.reset();
    constexpr Vec2 BEFORE_SOFA = {110, 560};
    treat = Treat{.lands_at = fip.at.height > 0 ? BEFORE_SOFA : landing_point(70, 12)};
    human.set_mood(Mood::delighted, 2.4);
    play_sound("cool");
}

void DotRun::update_treat(double dt) {
    treat->t += dt;
    if (!treat->has_landed && treat->t >= Treat::FLIGHT_SECONDS) {
        treat->has_landed = true;
        play_sound("land");
        emit_dust(treat->lands_at, 4);
    }
    if (!treat->has_landed) return;

    if (treat->since_eaten) {
        *treat->since_eaten += dt;
        if (*treat->since_eaten > 0.6) bring_back_dot();
        return;
    }
    const bool fip_is_there = fip.at.height <= 0 && distance({fip.at.x, fip.at.floor_y}, treat->lands_at) <= 24;
    if (fip.action || !fip_is_there) return;
    fip.action = Action{.kind = Action::eat, .seconds = Treat::EATING_SECONDS};
    face(treat->lands_at.x);
    play_sound("crunch");
}

// Switches the dot on again after the Fip has eaten the treat. The hunt continues.
void DotRun::bring_back_dot() {
    treat.reset();
    dot.is_lit = true;
    dot.at = dot.aim = {280, 566};
    play_sound("click");
    start_trick(Trick::zip);
}

void DotRun::on_treat_eaten() {
    fip.action.reset();
    if (!treat) return;
    treat->since_eaten = 0;
    biscuits_earned += Treat::BISCUITS;
    fip.happy_seconds_left = 1.6;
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

// ---- the toy mouse ----

void DotRun::begin_finale() {
    if (!is_hunting()) return;
    twin.reset();
    pending_tap.reset();
    leading_finger = {};
    treat.reset();
    toy = Toy{.lands_at = fip.at.height > 0 ? RUG.centre : landing_point(110, random_between(-20, 30))};
    dot.is_lit = true;
    dot.pinned_seconds_left = dot.until_dodge = 0;
    dot.slip.reset();
    start_trick(Trick::to_toy);
    play_sound("click");
}

void DotRun::update_toy(double dt) {
    toy->t += dt;
    if (!toy->was_thrown && toy->t > Toy::THROWN_AT) {
        toy->was_thrown = true;
        human.set_mood(Mood::delighted, 2.5);
        play_sound("toss");
    }
    if (!toy->has_landed && toy->t >= Toy::LANDS_AT) {
        toy->has_landed = true;
        dot.is_lit = false;
        play_sound("squeak");
        emit_dust(toy->lands_at, 5);
    }
    if (!toy->since_caught) return;
    *toy->since_caught += dt;
    if (*toy->since_caught > 1.5) finish_level();
}

void DotRun::finish_level() {
    const Ending ending = *decided_ending();
    play_ending_sound(ending.won ? "win" : "soft");
    if (ending.won) emit_stars(fip.feet() - Vec2{0, 60}, 24);
    finish(ending);
}

void DotRun::on_toy_caught() {
    toy->since_caught = 0;
    biscuits_earned += TOY_BISCUITS;
    fip.has_toy = true;
    fip.action = Action{.kind = Action::got_toy, .seconds = 1};
    fip.happy_seconds_left = 9;
    effects.add_word(fip.above_head(), "Got it!", "#E0565B", true);
    emit_stars(fip.feet() - Vec2{0, 30}, 14);
    play_sound("got");
    human.set_mood(Mood::delighted, 3);
}

}  // namespace tuft::diz_ize
