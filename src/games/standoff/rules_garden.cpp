// What else goes on: who comes by, and where the neighbour goes when it has had enough.
#include <algorithm>
#include <utility>

#include "games/standoff/rules.h"

namespace tuft::standoff {

// ---- what draws the eyes away

void StareRun::step_visit(double dt) {
    const Level::Lures& lures = level.lures;
    if (!visit) {
        if (!staring() || quiet) return;
        next_visit_ -= dt;
        const bool room = gaze.kind == Gaze::stares && next_blink_ > lures.comes + lures.stays.high + 0.6;
        if (next_visit_ > 0 || !room) return;
        size_t which = size_t(chance_() * double(lures.kinds.size()));
        if (lures.kinds[which] == last_lure_) which = (which + 1) % lures.kinds.size();
        return begin_visit(lures.kinds[which]);
    }
    visit->t += dt;
    const double lasts = visit->stage == Visit::comes ? visit->coming : visit->stage == Visit::stays ? visit->staying : Visit::GOING;
    if (visit->t < lasts) return;
    if (visit->stage == Visit::goes) {
        visit.reset();
        next_visit_ = draw(lures.gap);
        return;
    }
    visit->stage = Visit::Stage(visit->stage + 1);
    visit->t = 0;
    hear(*visit);
    if (visit->stage != Visit::goes || !staring()) return;
    // Not even looked. That is worth a little, but only a slow blink makes friends.
    ignored++;
    friendship = std::max(friendship, std::min(friendship + 0.1, level.need - 0.3));
    sparkle(fip_head() + Vec2{10, -40}, 5);
    sound("star");
}

void StareRun::begin_visit(Lure lure) {
    last_lure_ = lure;
    const double staying = draw(level.lures.stays);
    visit = Visit{.lure = lure, .coming = level.lures.comes, .staying = staying, .own = chance_()};
    hear(*visit);
}

void StareRun::end_visit() {
    if (!visit || visit->stage == Visit::goes) return;
    visit->stage = Visit::goes;
    visit->t = 0;
}

void StareRun::hear(const Visit& visit) const {
    const std::string_view shows = who.display == Display::chatter ? "chatter" : who.display == Display::swat ? "swat" : "";
    const struct {
        Lure lure;
        std::string_view sounds[3];  // as it comes, stays and goes
    } HEARD[] = {{Lure::moth, {"flutter"}}, {Lure::leaf, {"rustle"}}, {Lure::bird, {"tweet", "tweet", "flutter"}}, {Lure::hedgehog, {"rustle", "rustle"}},
                 {Lure::human, {"", "call"}}, {Lure::display, {"", shows}}};
    for (const auto& [lure, sounds] : HEARD)
        if (lure == visit.lure && !sounds[visit.stage].empty()) sound(sounds[visit.stage]);
}

// ---- the neighbour's walk

void StareRun::take_a_walk(Walk::Why why) {
    state = State::away;
    walks++;
    breath.reset();
    lift_first = !fingers().empty();
    walk = Walk{.why = why, .lure = why == Walk::looked ? std::optional(visit->lure) : std::nullopt};
    if (why == Walk::tense) {
        fip.squash.at = 0.4;
        sound("tense");
    } else if (walk->lure == Lure::moth) {
        sound("swat");
    } else if (walk->lure == Lure::human) {
        fip.dir = -1;
    }
    turn_gaze(Gaze::stares);
    if (!visit || visit->lure != Lure::human) end_visit();  // the human calls on
    sound("slip");
}

// So far that neither nose nor tail shows; behind the bush it needn't go farther.
double StareRun::out_of_sight() const {
    constexpr double HALF = 48;  // its length, before its scale
    return std::min(fit.view.right() + HALF * who.scale, BUSH);
}

void StareRun::next_leg(Walk::Leg leg) {
    walk->leg = leg;
    walk->leg_t = 0;
}

void StareRun::step_walk(double dt) {
    constexpr double PACE = 150, STEP = 0.25;
    calm_down(0.15, 1.2, dt);
    Walk& w = *walk;
    const double before = std::exchange(w.t, w.t + dt);
    w.leg_t += dt;
    if (w.why == Walk::looked && w.t > 1.3) fip.dir = 1;
    switch (w.leg) {
        case Walk::startled:
            if (w.leg_t < 0.55) return;
            neighbour.dir = 1;
            effects.say({neighbour_x, neighbour_head().y - 56}, std::string(who.bye), "#7A4A7E", true);
            return next_leg(Walk::turns);
        case Walk::turns:
            if (w.leg_t >= 0.25) next_leg(Walk::leaves);
            return;
        case Walk::leaves:
            neighbour_x += PACE * dt;
            if (std::floor(w.t / STEP) > std::floor(before / STEP)) sound("pads");
            if (neighbour_x >= out_of_sight()) next_leg(Walk::gone);
            return;
        case Walk::gone:
            if (w.leg_t < 1.1) return;
            neighbour_x = out_of_sight();  // the window may have another size now
            neighbour.dir = -1;
            return next_leg(Walk::returns);
        case Walk::returns:
            neighbour_x = std::max(POST, neighbour_x - PACE * dt);
            if (neighbour_x > POST) return;
            sound("nbChirp");
            return next_leg(Walk::back);
        case Walk::back:
            if (w.leg_t < 0.45) return;
            walk.reset();
            to_rest();
            next_blink_ = draw(level.gap);
    }
}

// ---- for an outside driver

void StareRun::blink_soon() {
    if (!staring() || visit) return;
    turn_gaze(Gaze::dims, level.lead);
}

void StareRun::lure_with(Lure lure) {
    if (!staring()) return;
    if (lure == Lure::display && who.display == Display::none) lure = Lure::leaf;
    begin_visit(lure);
    next_blink_ = std::max(next_blink_, level.lures.comes + level.lures.stays.high + 1);
}

// ---- what floats up

void StareRun::heart(Vec2 at) {
    effects.add({.kind = Speck::heart, .at = at + Vec2{rnd(-10, 10), 0}, .v = {rnd(-24, 24), -62}, .size = rnd(6, 9), .colour = STYLE_D.roseDeep, .life = 1.3});
}

void StareRun::breathe_out() {
    if (t - breathed_ <= 0.5) return;
    breathed_ = t;
    sound("breath");
    for (int i = 0; i < 3; i++)
        effects.add({.kind = Speck::dust, .at = fip_head() + Vec2{30 + 6.0 * i, 14 + rnd(-3, 3)}, .v = {rnd(18, 34), rnd(-12, -4)}, .size = rnd(4, 6),
                     .colour = "rgba(255,255,255,.8)", .life = 0.7});
}

}  // namespace tuft::standoff
