// How the Fip moves: by the player's keys, on the human's lap, or without listening to the player.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/zovuz_edazo/rules.h"

namespace tuft::zovuz_edazo {

static constexpr double JUMP_SPEED = 730, WALK_SPEED = 170;  // in units a second
static constexpr double SKULK_SPEED = 115, RUN_SPEED = 240;  // in units a second, while the Fip ignores the player
static constexpr double EDGE_TOLERANCE = 4;      // the Fip can stand this far beyond the ends of a platform
static constexpr double WALL_DISTANCE = 16;      // smallest distance from the Fip to the side walls
static constexpr double KNEAD_SECONDS = 1.2;     // length of a visit to the lap, including both hops
static constexpr double HOP_SECONDS = 0.22;      // length of the hop onto the lap, and of the hop off it
static constexpr Vec2 BESIDE_CHAIR = {292, GROUND_Y};  // landing point of the hop off the lap

// Returns whether the platform holds a Fip at this x. If not, the Fip falls past its end.
static bool is_above(const Platform& platform, double x) {
    return x >= platform.left - EDGE_TOLERANCE && x <= platform.right + EDGE_TOLERANCE;
}

// ---- keys ----

ShelfRun::Action ShelfRun::action_for(std::string_view key) {
    static constexpr std::pair<std::string_view, Action> KEYS[] = {
        {"ArrowLeft", Action::walk_left},   {"a", Action::walk_left},
        {"ArrowRight", Action::walk_right}, {"d", Action::walk_right},
        {"ArrowUp", Action::jump},          {"w", Action::jump},
        {"ArrowDown", Action::drop},        {"s", Action::drop},
        {" ", Action::swat},                {"x", Action::swat},
    };
    for (const auto& [name, action] : KEYS) {
        if (name == key) return action;
    }
    return Action::none;
}

int ShelfRun::walking_direction() const {
    const bool left = is_key_down("ArrowLeft") || is_key_down("a");
    const bool right = is_key_down("ArrowRight") || is_key_down("d");
    return int(right) - int(left);
}

bool ShelfRun::press_key(std::string_view name, bool repeat) {
    const Action action = action_for(name);
    if (!repeat && phase == Phase::play && !fip.ignores_player()) perform(action);
    return action != Action::none;
}

void ShelfRun::perform(Action action) {
    switch (action) {
        case Action::jump:
            if (fip.on_ground) jump();
            break;
        case Action::drop:
            if (fip.on_ground && fip.at.y < GROUND_Y) drop_through_shelf();
            break;
        case Action::swat:
            if (can_knead()) begin_kneading();
            else if (fip.swat_seconds_left <= 0) swat();
            break;
        case Action::walk_left:
        case Action::walk_right:  // see walk()
        case Action::none: break;
    }
}

void ShelfRun::jump() {
    fip.on_ground = false;
    fip.platform = IN_AIR;
    fip.velocity.y = -JUMP_SPEED;
    fip.squash.value = -0.3;
    play_sound("jump");
    complete_hint(HINT_JUMP);
}

void ShelfRun::drop_through_shelf() {
    fip.on_ground = false;
    fip.dropping_through = fip.platform;
    fip.drop_seconds_left = 0.22;
    fip.velocity.y = 60;
}

// ---- pushing things ----

// Stretches out the paw, and pushes the nearest thing in reach.
void ShelfRun::swat() {
    constexpr double PUSH_SPEED = 340, ROLLING_PUSH_SPEED = 380;  // in units a second
    constexpr double SUSPICION_PER_SWAT = 45;                     // if the human is watching
    fip.swat_seconds_left = SWAT_SECONDS;
    fip.swats_upright = holds_paw_to_thing();
    fip.since_moved = 0;
    play_sound("swat");

    const std::optional<size_t> index = fip.on_ground ? thing_in_reach() : std::nullopt;
    if (index) {
        Thing& thing = things[*index];
        thing.state = Thing::sliding;
        thing.velocity.x = fip.turn.dir * (info(thing.item).rolls ? ROLLING_PUSH_SPEED : PUSH_SPEED);
        complete_hint(HINT_SWAT);
    }
    if (human.state == Human::watching && !is_hidden()) add_suspicion(SUSPICION_PER_SWAT);
}

bool ShelfRun::holds_paw_to_thing() const {
    constexpr double SITS_AFTER = 0.25;  // the Fip sits down after this many seconds without a movement
    const bool is_sitting = fip.on_ground && !fip.is_moving && !fip.ignores_player() && fip.since_moved >= SITS_AFTER;
    if (!is_sitting) return false;
    const std::optional<size_t> index = thing_in_reach();
    if (!index || things[*index].is_down) return false;
    const double distance = std::abs(things[*index].at.x - fip.at.x);
    return distance > 12 && distance < 38;  // neither too near nor out of reach
}

// ---- walking, jumping and falling ----

void ShelfRun::update_fip(double dt) {
    if (fip.knead_seconds_left > 0) return update_kneading(dt);
    if (fip.ignores_player()) return move_without_player(dt);

    walk(dt);
    fip.swat_seconds_left = std::max(0.0, fip.swat_seconds_left - dt);
    fip.drop_seconds_left = std::max(0.0, fip.drop_seconds_left - dt);

    const bool has_left_platform = fip.on_ground && fip.at.y < GROUND_Y && platform_under(fip.at) == ON_FLOOR;
    if (has_left_platform) {
        fip.on_ground = false;
        fip.velocity.y = 0;
    }
    if (!fip.on_ground) fly(dt);
}

// Moves the Fip sideways as the keys say, on the ground and in the air.
void ShelfRun::walk(double dt) {
    const int direction = walking_direction();
    fip.velocity.x = WALK_SPEED * direction;
    if (direction != 0) fip.turn.face(direction);
    fip.at.x = std::clamp(fip.at.x + fip.velocity.x * dt, WALL_DISTANCE, settings.stage.w - WALL_DISTANCE);
    fip.is_moving = direction != 0;
    if (fip.is_moving || !fip.on_ground) {
        fip.since_moved = 0;
        fip.walk_phase += dt;
    } else {
        fip.since_moved += dt;
    }
}

int ShelfRun::platform_under(Vec2 fip_at) const {
    for (size_t i = 0; i < level.platforms.size(); i++) {
        const Platform& platform = level.platforms[i];
        if (std::abs(platform.y - fip_at.y) <= 1 && is_above(platform, fip_at.x)) return int(i);
    }
    return ON_FLOOR;
}

// Moves the Fip up or down. The Fip passes through platforms on its way up, and lands on them on its way down. While it
// ignores the player, it falls past all platforms to the floor.
void ShelfRun::fly(double dt) {
    const double previous_y = fip.at.y;
    fip.at.y += (fip.velocity.y + GRAVITY * dt / 2) * dt;
    fip.velocity.y += GRAVITY * dt;
    if (fip.velocity.y <= 0) return;

    for (size_t i = 0; i < level.platforms.size() && !fip.ignores_player(); i++) {
        const Platform& platform = level.platforms[i];
        const bool drops_through = fip.drop_seconds_left > 0 && fip.dropping_through == int(i);
        const bool has_passed = previous_y <= platform.y && fip.at.y >= platform.y;
        if (!drops_through && has_passed && is_above(platform, fip.at.x)) return land(platform.y, int(i));
    }
    if (fip.at.y >= GROUND_Y) land(GROUND_Y, ON_FLOOR);
}

void ShelfRun::land(double y, int platform) {
    constexpr double HARD_LANDING_SPEED = 300;
    if (fip.velocity.y > HARD_LANDING_SPEED) {
        fip.squash.value = 0.3;
        emit_dust({fip.at.x, y}, 4);
    }
    fip.at.y = y;
    fip.velocity.y = 0;
    fip.on_ground = true;
    fip.platform = platform;
}

// ---- moving without the player ----

// Moves a Fip that was caught, or that plays with the feather wand. It falls to the floor first. A caught Fip then
// skulks back to where the level began; a playing one runs to the feathers. Meanwhile, the human doesn't mind movement.
void ShelfRun::move_without_player(double dt) {
    const double target_x = fip.is_skulking ? level.start.x : LAP_REACH_X;
    fip.drop_seconds_left = 0;
    fip.swat_seconds_left = 0;
    fip.since_moved = 1;
    if (!fip.on_floor()) {
        fip.on_ground = false;
        fip.is_moving = true;
        fly(dt);
    } else if (std::abs(target_x - fip.at.x) > 4) {
        run_to(target_x, dt);
    } else {
        fip.turn.face(1);
        fip.is_moving = false;
        fip.is_skulking = false;
    }

    if (fip.play_seconds_left <= 0) return;
    fip.play_seconds_left = std::max(0.0, fip.play_seconds_left - dt);
    if (fip.play_seconds_left == 0) set_human_state(Human::busy, random_between(level.busy_seconds));
}

void ShelfRun::run_to(double x, double dt) {
    const double distance = std::abs(x - fip.at.x);
    const double speed = fip.is_skulking ? SKULK_SPEED : RUN_SPEED;
    const int direction = x > fip.at.x ? 1 : -1;
    fip.turn.face(direction);
    fip.at.x += direction * std::min(distance, speed * dt);
    fip.walk_phase += dt;
    fip.is_moving = true;
}

// ---- kneading the human's lap ----

bool ShelfRun::is_beside_human() const { return fip.on_floor() && fip.at.x > LAP_REACH_X; }

bool ShelfRun::can_knead() const {
    const bool human_agrees = human.state != Human::scolding && human.state != Human::blissful;
    return !fip.ignores_player() && is_beside_human() && human.until_lap_ready <= 0 && human_agrees;
}

void ShelfRun::begin_kneading() {
    fip.knead_seconds_left = KNEAD_SECONDS;
    fip.knead_start = fip.at;
    fip.turn.face(-1);
    human.bliss_length = level.bliss_seconds + KNEAD_SECONDS;
    human.until_lap_ready = human.bliss_length + level.extra_lap_seconds;
    set_human_state(Human::blissful, human.bliss_length);
    suspicion = 0;
    if (next_hint != NO_HINT) next_hint = HINT_COUNT;  // a player who has found the lap needs no more hints
    play_sound("purr");
    effects.add_word({LAP.x - 32, LAP.y - 134}, "Making biscuits…", "#6B3E75");
}

// Moves the Fip onto the lap in a hop, keeps it there, and makes it hop off beside the armchair.
void ShelfRun::update_kneading(double dt) {
    fip.since_moved = 1;
    fip.knead_seconds_left = std::max(0.0, fip.knead_seconds_left - dt);
    // The hop onto the lap goes from 0 to 1, and the hop off it from 1 to 0.
    const double hop_on = std::min(1.0, (KNEAD_SECONDS - fip.knead_seconds_left) / HOP_SECONDS);
    const double hop_off = std::min(1.0, fip.knead_seconds_left / HOP_SECONDS);
    const double nearness = std::min(hop_on, hop_off);  // 1 while the Fip is on the lap
    const Vec2 ground = hop_on < 1 ? fip.knead_start : BESIDE_CHAIR;
    const double height = 30 * deterministic::sin(PI * nearness);
    fip.at = ground + (LAP - ground) * smoothstep(nearness) - Vec2{0, height};
    fip.on_ground = nearness >= 1;
    if (fip.knead_seconds_left > 0) return;
    fip.velocity = {};
    fip.on_ground = true;
    fip.platform = ON_FLOOR;
}

}  // namespace tuft::zovuz_edazo
