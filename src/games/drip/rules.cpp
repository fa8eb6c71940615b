#include "games/drip/rules.h"

#include <algorithm>

namespace tuft::drip {

static constexpr double SIGN_SECONDS = 0.9, FLIGHT = 1.8;  // flyers need 1 / FLIGHT seconds

DripRun::DripRun(const GameOptions& given)
    : Run(FRAME, given, int(std::size(LEVELS))), level(LEVELS[options.level]), time_left(level.time), tip(level.spots.empty() ? 200 : level.spots[1]) {
    sway_t_ = rnd(0, 6);
    if (level.gushes) gush.next = rnd(level.gushes->least, level.gushes->most) * 0.7 + 3;
    if (level.bubbles) bubble_t_ = rnd(2, 3.5);
    open_with(int(level.lessons.size()));
    move_spout(0);
}

void DripRun::always(double dt) {
    move_fip(dt);
    in_sink.step(dt);
    for (Sign& sign : signs) sign.t += dt;
    std::erase_if(signs, [](const Sign& sign) { return sign.t >= SIGN_SECONDS; });
    for (Flyer& flyer : flyers) flyer.t += FLIGHT * dt;
    std::erase_if(flyers, [](const Flyer& flyer) { return flyer.t >= 1; });
}

void DripRun::play(double dt) {
    time_left -= dt;
    move_spout(dt);
    if (gush.state != Gush::gush) drip(dt);
    lap_alone();
    fall(dt);
    if (level.gushes) move_gush(dt);
    if (level.bubbles) move_bubbles(dt);
    if (caught >= level.goal) end(true);
    else if (time_left <= 0) end(false);
}

void DripRun::end(bool won) {
    time_left = std::max(0.0, time_left);
    drops.clear();
    bubbles.clear();
    forming = 0;
    if (gush.state != Gush::off) gush = {.state = Gush::leave, .known = true};
    fip.lap = fip.stunned = 0;
    fip.target = fip.x;
    if (won) fip.happy = 99;
    sound_ending(won ? "win" : "fail");
    const int stars = won ? stars_now() : 0;
    finish({.won = won, .stars = stars, .biscuits = won ? earned() + 5 * stars : earned() / 2});
}

void DripRun::closing(double dt) {
    if (ending->quit) return;
    gush.t += dt;
    if (gush.state == Gush::leave && gush.t > 0.6) gush.state = Gush::off, gush.t = 0;
    if (ending->won) {
        if (random() < 6 * dt) heart(fip.face() - Vec2{0, 30});
        return;
    }
    // The human puts a bowl of water down. The Fip looks up from its puddle, turns to it and is content.
    if (end_t > 1.4) fip.turn.face(bowl_x() > fip.x ? 1 : -1);
    if (end_t <= 1.6) return;
    fip.happy = 0.2;
    if (random() < 3 * dt) ring(effects, {bowl_x() + rnd(-6, 6), RIM - 12}, "#BFE6F7");
}

void DripRun::win_now() {
    if (phase == Phase::end) return;
    skip_intro();
    caught = level.goal;
}

void DripRun::fail_now() {
    if (phase == Phase::end) return;
    skip_intro();
    time_left = 0;
}

// The built-in player drags the Fip under the lowest drop and laps as it comes near. It looks up five times a second.
void DripRun::bot(double dt) {
    constexpr int FINGER = 9;
    constexpr double Y = 600;
    if (fingers().empty()) touch(Finger::down, {FINGER, {bot_x_, Y}});  // at first, and after a new window size took it away
    if ((bot_t_ += dt) < 0.2 || reported()) return;
    bot_t_ = 0;

    const double face_y = fip.face().y;
    const bool near = std::any_of(drops.begin(), drops.end(), [&](const Drop& d) { return d.at.y > face_y - 150 && d.at.y < face_y - 20; });
    if (near && !level.laps_alone) {
        touch(Finger::up, {FINGER, {bot_x_, Y}});
        touch(Finger::down, {FINGER, {bot_x_, Y}});
    }
    const double aim = drops.empty() ? tip : drops.front().at.x;
    bot_x_ = std::clamp(bot_x_ + (aim - fip.face().x) / 1.15, 20.0, 380.0);
    touch(Finger::move, {FINGER, {bot_x_, Y}});
}

}  // namespace tuft::drip
