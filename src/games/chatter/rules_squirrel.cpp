// The squirrel that empties the feeder until somebody shoos it away.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/chatter/rules.h"

namespace tuft::chatter {

static constexpr double HX = HOOK.x + 10;           // where it leaves the branch
static constexpr double DIVES = -1.4;               // radians: head first along the string
static constexpr double EATS = 12;                  // seconds until it has had enough
static constexpr double LEAPS = 52, LEAP_FROM = 80;  // how high it leaps over the branch's perch, as a bird may sit there, and from how far

// Where its feet are as it runs along the branch.
static double runs_at(double x) {
    const double near = std::max(0.0, 1 - std::abs(x - on_branch(0.86).x) / LEAP_FROM);
    return branch_top(std::min(x, 362.0)) - LEAPS * deterministic::sin(PI / 2 * near);
}

void ChatterRun::move_squirrel(double dt) {
    if (!squirrel) {
        if (squirrels_ == level.squirrels.size() || play_t < level.squirrels[squirrels_]) return;
        const auto at_feeder = [](const Bird& bird) { return bird.perch && bird.perch->ground == feeder && bird.state != Bird::away; };
        if (std::any_of(birds.begin(), birds.end(), at_feeder)) return;
        squirrels_++;
        squirrel = Squirrel{.at = {440, branch_top(380)}};
        return;
    }
    Squirrel& s = *squirrel;
    s.state_t += dt;
    s.puff = std::max(0.0, s.puff - 2 * dt);
    const Vec2 top = {HX, HOOK.y - 2};
    switch (s.state) {
        case Squirrel::runs:
            s.at.x = std::max(HX, 440 - 150 * s.state_t);
            s.at.y = runs_at(s.at.x);
            if (s.at.x <= HX) s.set_state(Squirrel::climbs);
            break;
        case Squirrel::climbs: {
            const double u = smoothstep(s.state_t / 0.6);
            s.at = top + (Squirrel::REACH - top) * u;
            s.turned = DIVES * deterministic::sin(PI * u);
            if (s.state_t >= 0.6) s.set_state(Squirrel::eats);
            break;
        }
        case Squirrel::eats:
            if (s.state_t >= EATS) s.set_state(Squirrel::flees);
            break;
        case Squirrel::flees:
            if (s.state_t < 0.45) {
                const double u = smoothstep(s.state_t / 0.45);
                s.at = Squirrel::REACH + (top - Squirrel::REACH) * u;
                s.turned = DIVES * deterministic::sin(PI * u);
                break;
            }
            s.turned = 0;
            s.at.x = HX + 230 * (s.state_t - 0.45);
            s.at.y = runs_at(s.at.x);
            if (s.at.x > 450) squirrel.reset();
    }
}

void ChatterRun::tap_squirrel() {
    Squirrel& s = *squirrel;
    s.taps++;
    s.puff = 1;
    chatter_at(s.at.x);
    play_sound("squeak");
    if (s.taps < 3) return;
    s.set_state(Squirrel::flees);
    shooed++;
    play_sound("rustle");
    emit_sparks(s.at - Vec2{0, 10});
    send_sticker(Visitor::squirrel, s.at);
}

}  // namespace tuft::chatter
