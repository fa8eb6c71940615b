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
        until_visit_ -= dt;
        const bool room = gaze.kind == Gaze::stares && until_blink_ > lures.comes + lures.stays.max + 0.6;
        if (until_visit_ > 0 || !room) return;
        size_t which = size_t(level_random_() * double(lures.kinds.size()));
        if (lures.kinds[which] == last_lure_) which = (which + 1) % lures.kinds.size();
        return begin_visit(lures.kinds[which]);
    }
    visit->state_t += dt;
    const double lasts = visit->state == Visit::comes ? visit->coming : visit->state == Visit::stays ? visit->staying : Visit::GOING;
    if (visit->state_t < lasts) return;
    if (visit->state == Visit::goes) {
        visit.reset();
        until_visit_ = draw(lures.gap);
        return;
    }
    visit->state = Visit::State(visit->state + 1);
    visit->state_t = 0;
    hear(*visit);
    if (visit->state != Visit::goes || !staring()) return;
    // Not even looked. That is worth a little, but only a slow blink makes friends.
    ignored++;
    friendship = std::max(friendship, std::min(friendship + 0.1, level.goal - 0.3));
    emit_stars(fip_head() + Vec2{10, -40}, 5);
    play_sound("star");
}

void StareRun::begin_visit(Lure lure) {
    last_lure_ = lure;
    const double staying = draw(level.lures.stays);
    visit = Visit{.lure = lure, .coming = level.lures.comes, .staying = staying, .own = level_random_()};
    hear(*visit);
}

void StareRun::end_visit() {
    if (!visit || visit->state == Visit::goes) return;
    visit->state = Visit::goes;
    visit->state_t = 0;
}

void StareRun::hear(const Visit& visit) const {
    const std::string_view shows = who.display == Display::chatter ? "chatter" : who.display == Display::swat ? "swat" : "";
    const struct {
        Lure lure;
        std::string_view sounds[3];  // as it comes, stays and goes
    } HEARD[] = {{Lure::moth, {"flutter"}}, {Lure::leaf, {"rustle"}}, {Lure::bird, {"tweet", "tweet", "flutter"}}, {Lure::hedgehog, {"rustle", "rustle"}},
                 {Lure::human, {"", "call"}}, {Lure::display, {"", shows}}};
    for (const auto& [lure, sounds] : HEARD)
        if (lure == visit.lure && !sounds[visit.state].empty()) play_sound(sounds[visit.state]);
}

// ---- the neighbour's walk

void StareRun::take_a_walk(Walk::Why why) {
    state = State::away;
    walks++;
    breath.reset();
    lift_first = !fingers().empty();
    walk = Walk{.why = why, .lure = why == Walk::looked ? std::optional(visit->lure) : std::nullopt};
    if (why == Walk::tense) {
        fip.squash.value = 0.4;
        play_sound("tense");
    } else if (walk->lure == Lure::moth) {
        play_sound("swat");
    } else if (walk->lure == Lure::human) {
        fip.dir = -1;
    }
    turn_gaze(Gaze::stares);
    if (!visit || visit->lure != Lure::human) end_visit();  // the human calls on
    play_sound("slip");
}

// So far that neither nose nor tail shows; behind the bush it needn't go farther.
double StareRun::out_of_sight() const {
    constexpr double HALF = 48;  // its length, before its scale
    return std::min(fit.view.right() + HALF * who.scale, BUSH);
}

void StareRun::set_walk_state(Walk::State next) {
    walk->state = next;
    walk->state_t = 0;
}

void StareRun::step_walk(double dt) {
    constexpr double PACE = 150, STEP = 0.25;
    calm_down(0.15, 1.2, dt);
    Walk& w = *walk;
    const double before = std::exchange(w.t, w.t + dt);
    w.state_t += dt;
    if (w.why == Walk::looked && w.t > 1.3) fip.dir = 1;
    switch (w.state) {
        case Walk::startled:
            if (w.state_t < 0.55) return;
            neighbour.dir = 1;
            effects.add_word({neighbour_x, neighbour_head().y - 56}, std::string(who.bye), "#7A4A7E", true);
            return set_walk_state(Walk::turns);
        case Walk::turns:
            if (w.state_t >= 0.25) set_walk_state(Walk::leaves);
            return;
        case Walk::leaves:
            neighbour_x += PACE * dt;
            if (std::floor(w.t / STEP) > std::floor(before / STEP)) play_sound("pads");
            if (neighbour_x >= out_of_sight()) set_walk_state(Walk::gone);
            return;
        case Walk::gone:
            if (w.state_t < 1.1) return;
            neighbour_x = out_of_sight();  // the window may have another size now
            neighbour.dir = -1;
            return set_walk_state(Walk::returns);
        case Walk::returns:
            neighbour_x = std::max(POST, neighbour_x - PACE * dt);
            if (neighbour_x > POST) return;
            play_sound("nbChirp");
            return set_walk_state(Walk::back);
        case Walk::back:
            if (w.state_t < 0.45) return;
            walk.reset();
            to_rest();
            until_blink_ = draw(level.gap);
    }
}

// ---- for an outside driver

void StareRun::blink_soon() {
    if (!staring() || visit) return;
    turn_gaze(Gaze::dims, level.warning_seconds);
}

void StareRun::lure_with(Lure lure) {
    if (!staring()) return;
    if (lure == Lure::display && who.display == Display::none) lure = Lure::leaf;
    begin_visit(lure);
    until_blink_ = std::max(until_blink_, level.lures.comes + level.lures.stays.max + 1);
}

// ---- what floats up

void StareRun::emit_heart(Vec2 at) {
    effects.add({.kind = ParticleKind::heart,
                 .at = at + Vec2{random_between(-10, 10), 0},
                 .velocity = {random_between(-24, 24), -62},
                 .size = random_between(6, 9),
                 .colour = PALETTE.rose_deep,
                 .life = 1.3});
}

void StareRun::breathe_out() {
    if (t - breathed_ <= 0.5) return;
    breathed_ = t;
    play_sound("breath");
    for (int i = 0; i < 3; i++)
        effects.add({.kind = ParticleKind::dust,
                     .at = fip_head() + Vec2{30 + 6.0 * i, 14 + random_between(-3, 3)},
                     .velocity = {random_between(18, 34), random_between(-12, -4)},
                     .size = random_between(4, 6),
                     .colour = "rgba(255,255,255,.8)",
                     .life = 0.7});
}

}  // namespace tuft::standoff
