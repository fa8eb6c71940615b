// The squirrel, which occupies the feeder until the player shoos it away.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/chatter/rules.h"

namespace tuft::chatter {

static constexpr double START_X = 440;                  // outside the stage, on the right
static constexpr double LEAVES_BRANCH_X = HOOK.x + 10;  // x at which the squirrel climbs down to the feeder
static constexpr Vec2 CLIMB_TOP = {LEAVES_BRANCH_X, HOOK.y - 2};
static constexpr double CLIMB_ANGLE = -1.4;             // in radians; the squirrel climbs head first

// Returns the y of the squirrel's feet while it runs along the branch, at x. The squirrel leaps over the perch near the
// tip of the branch, because a bird may sit there.
static double run_y(double x) {
    constexpr double BRANCH_TIP_X = 362;
    constexpr double LEAP_HEIGHT = 52, LEAP_HALF_WIDTH = 80;
    const double perch_x = on_branch(0.86).x;
    const double nearness = std::max(0.0, 1 - std::abs(x - perch_x) / LEAP_HALF_WIDTH);
    return branch_top(std::min(x, BRANCH_TIP_X)) - LEAP_HEIGHT * deterministic::sin(PI / 2 * nearness);
}

// Makes the level's next squirrel come when it is due and no bird uses the feeder.
void ChatterRun::try_add_squirrel() {
    if (squirrels_arrived_ == level.squirrel_times.size() || play_t < level.squirrel_times[squirrels_arrived_]) return;
    const auto uses_feeder = [](const Bird& bird) {
        return bird.perch && bird.perch->kind == feeder && bird.state != Bird::away;
    };
    if (std::any_of(birds.begin(), birds.end(), uses_feeder)) return;
    squirrels_arrived_++;
    squirrel = Squirrel{.at = {START_X, branch_top(380)}};
}

void ChatterRun::update_squirrel(double dt) {
    constexpr double CLIMB_DOWN_SECONDS = 0.6, CLIMB_UP_SECONDS = Squirrel::CLIMB_UP_SECONDS;
    constexpr double EAT_SECONDS = 12;  // the squirrel leaves by itself after that
    constexpr double RUNNING_SPEED = 150, FLEEING_SPEED = 230;  // in units a second
    if (!squirrel) {
        try_add_squirrel();
        return;
    }
    Squirrel& s = *squirrel;
    s.seconds_in_state += dt;
    s.puff = std::max(0.0, s.puff - 2 * dt);
    switch (s.state) {
        case Squirrel::runs:
            s.at.x = std::max(LEAVES_BRANCH_X, START_X - RUNNING_SPEED * s.seconds_in_state);
            s.at.y = run_y(s.at.x);
            if (s.at.x <= LEAVES_BRANCH_X) s.set_state(Squirrel::climbs);
            break;
        case Squirrel::climbs: {
            const double progress = smoothstep(s.seconds_in_state / CLIMB_DOWN_SECONDS);
            s.at = CLIMB_TOP + (Squirrel::EATS_AT - CLIMB_TOP) * progress;
            s.angle = CLIMB_ANGLE * deterministic::sin(PI * progress);
            if (s.seconds_in_state >= CLIMB_DOWN_SECONDS) s.set_state(Squirrel::eats);
            break;
        }
        case Squirrel::eats:
            if (s.seconds_in_state >= EAT_SECONDS) s.set_state(Squirrel::flees);
            break;
        case Squirrel::flees:
            if (s.seconds_in_state < CLIMB_UP_SECONDS) {
                const double progress = smoothstep(s.seconds_in_state / CLIMB_UP_SECONDS);
                s.at = Squirrel::EATS_AT + (CLIMB_TOP - Squirrel::EATS_AT) * progress;
                s.angle = CLIMB_ANGLE * deterministic::sin(PI * progress);
                break;
            }
            s.angle = 0;
            s.at.x = LEAVES_BRANCH_X + FLEEING_SPEED * (s.seconds_in_state - CLIMB_UP_SECONDS);
            s.at.y = run_y(s.at.x);
            if (s.at.x > 450) squirrel.reset();
    }
}

void ChatterRun::tap_squirrel() {
    constexpr int TAPS_NEEDED = 3;
    Squirrel& s = *squirrel;
    s.taps++;
    s.puff = 1;
    chatter_at(s.at.x);
    play_sound("squeak");
    if (s.taps < TAPS_NEEDED) return;
    s.set_state(Squirrel::flees);
    squirrels_shooed++;
    play_sound("rustle");
    emit_sparks(s.at - Vec2{0, 10});
    send_sticker(Visitor::squirrel, s.at);
}

}  // namespace tuft::chatter
