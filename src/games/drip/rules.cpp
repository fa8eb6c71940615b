// The course of a level, and the built-in player.
#include "games/drip/rules.h"

#include <algorithm>

namespace tuft::drip {

static constexpr double FLIGHTS_PER_SECOND = 1.8;  // speed of the drops that fly to the thirst bar

DripRun::DripRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      time_left(level.time_limit),
      spout_x(level.spout_spots.empty() ? 200 : level.spout_spots[1]) {
    sway_t_ = random_between(0, 6);
    if (level.gush_interval) gush.until_next = random_between(*level.gush_interval) * 0.7 + 3;
    if (level.bubble_interval) until_bubble_ = random_between(2, 3.5);
    begin_intro(int(level.lessons.size()));
    update_spout_position(0);
}

void DripRun::update_always(double dt) {
    update_fip(dt);
    sink_effects.step(dt);
    for (Mark& mark : marks) mark.t += dt;
    std::erase_if(marks, [](const Mark& mark) { return mark.t >= Mark::SECONDS; });
    for (FlyingDrop& drop : flying_drops) drop.progress += FLIGHTS_PER_SECOND * dt;
    std::erase_if(flying_drops, [](const FlyingDrop& drop) { return drop.progress >= 1; });
}

void DripRun::update_play(double dt) {
    time_left -= dt;
    update_spout_position(dt);
    if (gush.state != Gush::water_gushes) update_dripping(dt);
    if (level.laps_automatically) lap_automatically();
    update_drops(dt);
    if (level.gush_interval) update_gush(dt);
    if (level.bubble_interval) update_bubbles(dt);

    if (caught >= level.goal) end_level(true);
    else if (time_left <= 0) end_level(false);
}

void DripRun::end_level(bool won) {
    time_left = std::max(0.0, time_left);
    drops.clear();
    bubbles.clear();
    forming_radius = 0;
    if (gush.state != Gush::off) gush = {.state = Gush::hand_leaves, .had_visit = true};
    fip.lap_seconds_left = fip.stun_seconds_left = 0;
    fip.target_x = fip.x;
    if (won) fip.happy_seconds_left = 99;  // longer than the closing scene
    play_ending_sound(won ? "win" : "fail");

    if (won) {
        const int stars = stars_if_won();
        finish({.won = true, .stars = stars, .biscuits = biscuits_earned() + BISCUITS_PER_STAR * stars});
    } else {
        finish({.won = false, .stars = 0, .biscuits = biscuits_earned() / 2});
    }
}

void DripRun::update_ending(double dt) {
    if (ending->quit) return;
    gush.seconds_in_state += dt;
    if (gush.state == Gush::hand_leaves && gush.seconds_in_state > Gush::LEAVING_SECONDS) gush.set_state(Gush::off);

    if (ending->won) {
        if (random() < 6 * dt) emit_delighted_heart(fip.face() - Vec2{0, 30});
        return;
    }
    // The human puts down a bowl of water. The Fip turns to the bowl, and then looks happy.
    constexpr double TURNS_AFTER = 1.4, HAPPY_AFTER = 1.6;
    if (since_end > TURNS_AFTER) fip.turn.face(bowl_x() > fip.x ? 1 : -1);
    if (since_end <= HAPPY_AFTER) return;
    fip.happy_seconds_left = 0.2;
    if (random() < 3 * dt) emit_ring(effects, {bowl_x() + random_between(-6, 6), RIM_Y - 12}, "#BFE6F7");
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

// Lets the built-in player act, five times a second. It drags the Fip under the lowest drop, and taps when a drop comes
// near.
void DripRun::update_bot(double dt) {
    constexpr int FINGER = 9;
    const auto finger_at = [](double x) { return StageTouch{.finger = FINGER, .at = {x, 600}}; };

    // The finger has to come down when play begins, and again after a new window size has released it.
    if (fingers().empty()) touch(TouchPhase::down, finger_at(bot_finger_x_));
    since_bot_acted_ += dt;
    if (since_bot_acted_ < 0.2 || has_reported()) return;
    since_bot_acted_ = 0;

    const double face_y = fip.face().y;
    const auto is_near_face = [&](const Drop& drop) { return drop.at.y > face_y - 150 && drop.at.y < face_y - 20; };
    if (!level.laps_automatically && std::any_of(drops.begin(), drops.end(), is_near_face)) {
        touch(TouchPhase::up, finger_at(bot_finger_x_));
        touch(TouchPhase::down, finger_at(bot_finger_x_));
    }

    const double wanted_x = drops.empty() ? spout_x : drops.front().at.x;
    bot_finger_x_ = std::clamp(bot_finger_x_ + (wanted_x - fip.face().x) / 1.15, 20.0, 380.0);
    touch(TouchPhase::move, finger_at(bot_finger_x_));
}

}  // namespace tuft::drip
