#include "games/drip/rules.h"

#include <algorithm>

namespace tuft::drip {

static constexpr double SIGN_SECONDS = 0.9, FLIGHT = 1.8;  // flyers need 1 / FLIGHT seconds

DripRun::DripRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      time_left(level.time_limit),
      tip(level.spots.empty() ? 200 : level.spots[1]) {
    sway_t_ = random_between(0, 6);
    if (level.gushes) gush.until_next = random_between(*level.gushes) * 0.7 + 3;
    if (level.bubbles) until_bubble_ = random_between(2, 3.5);
    begin_intro(int(level.lessons.size()));
    move_spout(0);
}

void DripRun::update_always(double dt) {
    move_fip(dt);
    in_sink.step(dt);
    for (Sign& sign : signs) sign.t += dt;
    std::erase_if(signs, [](const Sign& sign) { return sign.t >= SIGN_SECONDS; });
    for (Flyer& flyer : flyers) flyer.t += FLIGHT * dt;
    std::erase_if(flyers, [](const Flyer& flyer) { return flyer.t >= 1; });
}

void DripRun::update_play(double dt) {
    time_left -= dt;
    move_spout(dt);
    if (gush.state != Gush::gush) drip(dt);
    lap_alone();
    fall(dt);
    if (level.gushes) move_gush(dt);
    if (level.bubbles) move_bubbles(dt);
    if (caught >= level.goal) end_level(true);
    else if (time_left <= 0) end_level(false);
}

void DripRun::end_level(bool won) {
    time_left = std::max(0.0, time_left);
    drops.clear();
    bubbles.clear();
    forming = 0;
    if (gush.state != Gush::off) gush = {.state = Gush::leave, .known = true};
    fip.lap = fip.stunned = 0;
    fip.target = fip.x;
    if (won) fip.happy_left = 99;
    play_ending_sound(won ? "win" : "fail");
    const int stars = won ? stars_now() : 0;
    finish({.won = won, .stars = stars, .biscuits = won ? biscuits_earned() + 5 * stars : biscuits_earned() / 2});
}

void DripRun::update_ending(double dt) {
    if (ending->quit) return;
    gush.state_t += dt;
    if (gush.state == Gush::leave && gush.state_t > 0.6) gush.state = Gush::off, gush.state_t = 0;
    if (ending->won) {
        if (random() < 6 * dt) emit_heart(fip.face() - Vec2{0, 30});
        return;
    }
    // The human puts a bowl of water down. The Fip looks up from its puddle, turns to it and is content.
    if (end_t > 1.4) fip.turn.face(bowl_x() > fip.x ? 1 : -1);
    if (end_t <= 1.6) return;
    fip.happy_left = 0.2;
    if (random() < 3 * dt) emit_ring(effects, {bowl_x() + random_between(-6, 6), RIM - 12}, "#BFE6F7");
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
void DripRun::update_bot(double dt) {
    constexpr int FINGER = 9;
    constexpr double Y = 600;
    if (fingers().empty()) touch(TouchPhase::down, {FINGER, {bot_x_, Y}});  // at first, and after a new window size took it away
    if ((since_bot_acted_ += dt) < 0.2 || has_reported()) return;
    since_bot_acted_ = 0;

    const double face_y = fip.face().y;
    const bool near = std::any_of(drops.begin(), drops.end(), [&](const Drop& d) { return d.at.y > face_y - 150 && d.at.y < face_y - 20; });
    if (near && !level.laps_alone) {
        touch(TouchPhase::up, {FINGER, {bot_x_, Y}});
        touch(TouchPhase::down, {FINGER, {bot_x_, Y}});
    }
    const double aim = drops.empty() ? tip : drops.front().at.x;
    bot_x_ = std::clamp(bot_x_ + (aim - fip.face().x) / 1.15, 20.0, 380.0);
    touch(TouchPhase::move, {FINGER, {bot_x_, Y}});
}

}  // namespace tuft::drip
