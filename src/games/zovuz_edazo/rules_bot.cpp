// The built-in player. It pushes down one thing after another, stops or hides when the human looks up, and kneads the
// human's lap now and then. It presses the same keys as a real player.
#include <algorithm>

#include "games/zovuz_edazo/rules.h"

namespace tuft::zovuz_edazo {

static constexpr double ARRIVED_DISTANCE = 3;  // how near to its target the Fip stops
static constexpr double MAX_JUMP_HEIGHT = 135;

void ShelfRun::update_bot(double dt) {
    // The Fip has to stop in time, even between two decisions.
    const bool has_arrived = bot_target_x_ && std::abs(*bot_target_x_ - fip.at.x) < ARRIVED_DISTANCE && fip.on_ground;
    if (has_arrived) bot_steer(0);
    since_bot_decision_ += dt;
    if (since_bot_decision_ < BOT_INTERVAL) return;
    since_bot_decision_ = 0;
    if (phase == Phase::play) bot_decide();
}

// ---- keys ----

void ShelfRun::bot_steer(int direction) {
    bot_target_x_.reset();
    key("ArrowLeft", direction < 0);
    key("ArrowRight", direction > 0);
}

// Stops walking, and presses a key for a moment.
void ShelfRun::bot_press(std::string_view name) {
    bot_steer(0);
    key(name, true);
    key(name, false);
}

void ShelfRun::bot_walk_to(double x) {
    const double offset = x - fip.at.x;
    const int direction = offset > 0 ? 1 : -1;
    bot_steer(std::abs(offset) < ARRIVED_DISTANCE ? 0 : direction);
    bot_target_x_ = x;
}

// ---- decisions ----

void ShelfRun::bot_decide() {
    constexpr int WANTED_KNEADS = 2;
    if (fip.ignores_player()) return bot_steer(0);
    if (bot_avoids_human() || !fip.on_ground) return;

    if (can_knead() && (bot_habits.likes_lap || bot_habits.is_going_to_lap)) {
        bot_habits.knead_count++;
        bot_habits.is_going_to_lap = false;
        return bot_press(" ");
    }
    const bool wants_to_knead = bot_habits.likes_lap && bot_habits.knead_count < WANTED_KNEADS && play_t > 6;
    if (wants_to_knead && human.state == Human::busy && human.until_lap_ready <= 0) bot_habits.is_going_to_lap = true;

    const auto next_thing = std::ranges::find_if(
        things, [](const Thing& thing) { return !thing.is_down && thing.state == Thing::resting; });
    if (bot_habits.is_going_to_lap || next_thing == things.end()) bot_go_to_lap();
    else bot_go_for(*next_thing);
}

bool ShelfRun::bot_avoids_human() {
    const bool is_scolding = human.state == Human::scolding;
    const bool is_alert = human.state == Human::looking_up || human.state == Human::watching;
    const bool is_nearly_caught = human.state == Human::watching && suspicion > 40;
    const bool is_in_danger = bot_habits.is_reckless ? is_nearly_caught : is_alert;
    if (!is_scolding && !is_in_danger) return false;

    const bool can_hide = bot_habits.hides && level.box && !is_scolding && fip.on_floor();
    if (can_hide) bot_walk_to((level.box->min + level.box->max) / 2);
    else bot_steer(0);
    return true;
}

void ShelfRun::bot_go_to_lap() {
    if (fip.at.y < GROUND_Y) bot_press("ArrowDown");
    else bot_walk_to(330);
}

// Brings the Fip a step nearer to a thing, or pushes it.
void ShelfRun::bot_go_for(const Thing& thing) {
    const bool is_below = thing.at.y > fip.at.y + 1;
    const bool is_above = thing.at.y < fip.at.y - 1;
    if (is_below) bot_press("ArrowDown");
    else if (is_above) bot_climb_towards(thing);
    else bot_push(thing);
}

// Pushes a thing at the Fip's own height, or walks to where the paw can reach it.
void ShelfRun::bot_push(const Thing& thing) {
    constexpr double PUSHING_DISTANCE = 22;  // from which the paw reaches the thing well
    const double distance_ahead = (thing.at.x - fip.at.x) * fip.turn.dir;
    const bool can_reach_thing = distance_ahead > -4 && distance_ahead < 40;
    if (can_reach_thing) return bot_press(" ");
    const int direction = thing.at.x >= fip.at.x ? 1 : -1;
    const double pushing_x = thing.at.x - PUSHING_DISTANCE * direction;
    const double distance = std::abs(pushing_x - fip.at.x);
    const bool only_has_to_turn = distance < 3 || (fip.turn.dir != direction && distance < 12);
    if (only_has_to_turn) bot_steer(direction);
    else bot_walk_to(pushing_x);
}

// ---- climbing ----

void ShelfRun::bot_climb_towards(const Thing& thing) {
    if (const Platform* const next = bot_next_platform(thing)) return bot_jump_to(*next, thing.at.x);
    // No platform is near enough, so the Fip goes down, and then walks until it is below the thing.
    if (fip.at.y < GROUND_Y) bot_press("ArrowDown");
    else bot_walk_to(thing.at.x);
}

const Platform* ShelfRun::bot_next_platform(const Thing& thing) const {
    const auto can_jump_to = [&](const Platform& platform) {
        return platform.y < fip.at.y - 1 && fip.at.y - platform.y <= MAX_JUMP_HEIGHT;
    };
    const auto distance_to_thing = [&](const Platform& platform) {
        return std::abs((platform.left + platform.right) / 2 - thing.at.x);
    };
    const Platform& goal = level.platforms[size_t(thing.platform)];
    if (can_jump_to(goal)) return &goal;
    const Platform* nearest = nullptr;
    for (const Platform& platform : level.platforms) {
        if (!can_jump_to(platform)) continue;
        if (!nearest || distance_to_thing(platform) < distance_to_thing(*nearest)) nearest = &platform;
    }
    return nearest;
}

// Jumps onto a higher platform, as near to x as possible. If a part of that platform is above the Fip's own one, the
// Fip jumps straight up. If not, the Fip takes a run and jumps from the end of its own platform.
void ShelfRun::bot_jump_to(const Platform& next, double x) {
    constexpr double EDGE_DISTANCE = 14;      // least distance from both platforms' ends, for a jump straight up
    constexpr double JUMP_OFF_DISTANCE = 18;  // distance from the end of the platform at which a running Fip jumps
    const Platform floor = {.left = 0, .right = settings.stage.w, .y = GROUND_Y};
    const Platform here = fip.platform >= 0 ? level.platforms[size_t(fip.platform)] : floor;
    const double min_x = std::max(next.left, here.left) + EDGE_DISTANCE;
    const double max_x = std::min(next.right, here.right) - EDGE_DISTANCE;
    if (min_x <= max_x) {
        const double jump_x = std::clamp(x, min_x, max_x);
        if (std::abs(jump_x - fip.at.x) < 8) bot_press("ArrowUp");
        else bot_walk_to(jump_x);
        return;
    }

    const int direction = next.left > here.left ? 1 : -1;
    bot_steer(direction);
    const double distance_to_end = direction > 0 ? here.right - fip.at.x : fip.at.x - here.left;
    if (distance_to_end > JUMP_OFF_DISTANCE) return;
    key("ArrowUp", true);  // jumps while the Fip goes on running
    key("ArrowUp", false);
}

}  // namespace tuft::zovuz_edazo
