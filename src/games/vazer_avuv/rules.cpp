// The course of a level of the mini-game "vazer_avuv", its end, and the built-in player.
#include "games/vazer_avuv/rules.h"

#include <algorithm>

namespace tuft::vazer_avuv {

static constexpr double BISCUIT_FLIGHT_SECONDS = 0.625;  // duration of a biscuit's flight to the display
static constexpr double SNORE_INTERVAL = 2;              // seconds between two snores of the dog

static MouseShelter mouse_shelter_at(const Level::Box& box) {
    return {.x1 = box.x - box.w / 2,
            .x2 = box.x + box.w / 2,
            .back = box.front - 0.42 * box.w,
            .front = box.front,
            .height = 0.78 * box.w,
            .standing_y = box.front + 10};
}

static MouseShelter mouse_shelter_at(const Level::Dog& dog) {
    return {.x1 = dog.x1,
            .x2 = dog.x2,
            .back = dog.y - 20,
            .front = dog.y + 4,
            .height = 20,
            .standing_y = dog.y + 16,
            .is_dog = true};
}

static std::vector<MouseShelter> shelters_in(const Level& level) {
    std::vector<MouseShelter> shelters;
    for (const Level::Box& box : level.boxes) shelters.push_back(mouse_shelter_at(box));
    if (level.dog) shelters.push_back(mouse_shelter_at(*level.dog));
    return shelters;
}

HuntRun::HuntRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      shelters(shelters_in(level)),
      plate_biscuits(level.plate ? PLATE_SIZE : 0) {
    for (const double x : level.holes) holes.push_back({x});
    // Keep the Fip farther away from a dog in front of it, which would hide its face.
    if (level.dog && level.dog->y > fip.at.y) fip.at.y = 500;
    fip.at = outside_shelters(fip.at);
    effects.word_size = 15;
    begin_intro(int(level.lessons.size()));
}

void HuntRun::update_always(double dt) {
    fip.turn.step(dt);
    fip.squash.step(dt, 0, 320, 13);
    for (Hole& hole : holes) hole.peek_seconds_left = std::max(0.0, hole.peek_seconds_left - dt);
    for (FlyingBiscuit& biscuit : flying_biscuits) biscuit.progress += dt / BISCUIT_FLIGHT_SECONDS;
    std::erase_if(flying_biscuits, [](const FlyingBiscuit& biscuit) { return biscuit.progress >= 1; });
    dog_awake_seconds_left = std::max(0.0, dog_awake_seconds_left - dt);
    if (level.dog && dog_awake_seconds_left <= 0 && !ending) let_dog_snore(dt);
}

void HuntRun::let_dog_snore(double dt) {
    since_snore_ += dt;
    if (since_snore_ < SNORE_INTERVAL) return;
    since_snore_ = 0;
    effects.add({.kind = ParticleKind::text,
                 .at = {level.dog->x1 - 8, level.dog->y - 24},
                 .velocity = {-8, -12},
                 .size = 12,
                 .colour = "#7A4A7E",
                 .life = 2,
                 .growth = 3,
                 .text = "z"});
}

void HuntRun::update_play(double dt) {
    move_fip(dt);
    spawn_pause_seconds_left_ = std::max(0.0, spawn_pause_seconds_left_ - dt);
    spawn_when_due(dt);
    for (Mouse& mouse : mice) {
        move_mouse(mouse, dt);
        flee_if_impatient(mouse);
    }
    std::erase_if(mice, [](const Mouse& mouse) { return mouse.state == Mouse::gone; });
    if (caught >= level.goal) end_level(true);
    else if (time_left() <= 0) end_level(false);
}

// Keeps everything on the floor if the screen has become lower.
void HuntRun::resized() {
    const auto keep_on_floor = [end = floor_end()](Vec2& p) { p.y = std::min(p.y, end); };
    keep_on_floor(fip.at);
    keep_on_floor(fip.creep_target);
    if (fip.flight) {
        keep_on_floor(fip.flight->from);
        keep_on_floor(fip.flight->to);
        keep_on_floor(fip.flight->paws);
    }
    for (Mouse& mouse : mice) {
        keep_on_floor(mouse.at);
        for (Vec2& p : mouse.path) keep_on_floor(p);
    }
}

// ---- the end

void HuntRun::end_level(bool won) {
    finger_.reset();
    for (Mouse& mouse : mice)
        if (mouse.state != Mouse::enters) flee(mouse, 1.4);
    if (!fip.flight) get_up();
    if (won) fip.happy_seconds_left = 99;
    play_ending_sound(won ? "win" : "fail");
    if (!won) return finish({.won = false, .biscuits = biscuits_earned / 2});

    const bool has_few_misses = misses <= level.max_misses_for_star;
    const bool has_enough_perfects = perfects >= level.perfects_for_star;
    const int stars = 1 + has_few_misses + has_enough_perfects;
    finish({.won = true, .stars = stars, .biscuits = biscuits_earned + 5 * stars + 2 * plate_biscuits});
}

void HuntRun::update_ending(double dt) {
    if (ending->quit) return;
    fip.seconds_in_state += dt;
    if (fip.flight && fip.seconds_in_state >= fip.flight->seconds) {
        finish_flight();
        fip.squash.value = 0.4;
        get_up();
    }
    for (Mouse& mouse : mice) move_mouse(mouse, dt);
    std::erase_if(mice, [](const Mouse& mouse) { return mouse.state == Mouse::gone; });

    const double peeks_per_second = ending->won ? 0.8 : 0.6;
    for (Hole& hole : holes)
        if (visual_random() < peeks_per_second * dt) hole.peek_seconds_left = 1.2;

    if (!ending->won) comfort_fip();
    else if (visual_random() < 5 * dt) emit_heart(fip.at - Vec2{0, fip.height + 80 * fip_scale(fip.at.y)});
}

// Moves a wind-up mouse from the first hole to the Fip, which then plays with it. The mouse stops far enough away that
// the Fip's head doesn't cover the mouse when the Fip rolls over.
void HuntRun::comfort_fip() {
    const double progress = (since_end - 0.6) / 1.4;
    if (progress <= 0 || fip.flight) return;
    if (!comfort_toy) play_sound("tiny");
    const Vec2 from = {holes[0].x, WALL_FOOT_Y + 12};
    const Vec2 to = fip.at + Vec2{2.3 * fip.turn.dir * arm_length(fip.at.y), 0};
    comfort_toy = from + (to - from) * smoothstep(progress);
    if (progress >= 1) fip.happy_seconds_left = 1;
    else if (progress < 0.7) fip.turn.face(comfort_toy->x < fip.at.x ? -1 : 1);
}

void HuntRun::win_now() {
    skip_intro();
    if (phase == Phase::play) caught = level.goal;
}

void HuntRun::fail_now() {
    skip_intro();
    if (phase == Phase::play) play_t = level.time_limit;
}

// ---- the built-in player: it creeps nearer, aims at a mouse with a small error, and often pounces in a perfect moment

static constexpr int BOT_FINGER = 9;
static constexpr double BOT_INTERVAL = 1.0 / 30;      // seconds between its decisions
static constexpr double BOT_AIM_INTERVAL = 0.35;      // seconds between corrections of its aim
static constexpr double BOT_MAX_HOLD_SECONDS = 1.5;   // after this time, the bot pounces at any moment

// Returns the mouse that the built-in player hunts, or nullptr. It prefers the mouse that it hunts already, then mice
// with a stolen biscuit, then the nearest mouse.
const Mouse* HuntRun::choose_bot_prey() const {
    const Vec2 paws = fip.paws();
    const auto priority = [&](const Mouse& mouse) {
        const double target_bonus = mouse.id == bot_.target_id ? 2e4 : 0;
        const double thief_bonus = mouse.has_biscuit ? 1e4 : 0;
        return target_bonus + thief_bonus - distance(mouse.at, paws);
    };
    const Mouse* best = nullptr;
    for (const Mouse& mouse : mice) {
        if (!is_catchable(mouse) || mouse.kind == MouseKind::decoy) continue;
        if (!best || priority(mouse) > priority(*best)) best = &mouse;
    }
    return best;
}

void HuntRun::update_bot(double dt) {
    bot_.t += dt;
    bot_.since_acted += dt;
    if (bot_.since_acted < BOT_INTERVAL - 1e-9) return;
    bot_.since_acted = 0;
    if (phase != Phase::play) return;
    const bool is_fip_free = fip.state == Fip::sits || fip.state == Fip::creeps;
    if (bot_.pressed_at) bot_aims();
    else if (is_fip_free && bot_.t >= bot_.next_action) bot_starts_hunt();
}

// Moves the built-in player's finger after the mouse, and lifts the finger for a pounce.
void HuntRun::bot_aims() {
    if (const Mouse* mouse = choose_bot_prey(); mouse && bot_.t >= bot_.next_action) {
        bot_.target_id = mouse->id;
        bot_.next_action = bot_.t + BOT_AIM_INTERVAL;
        touch(TouchPhase::move, {BOT_FINGER, mouse->at + bot_.aim_error});
    }
    const bool uses_perfect_moment = is_perfect_moment() && bot_.chance() < 0.15;
    const bool has_waited_enough = bot_.t - *bot_.pressed_at >= BOT_MAX_HOLD_SECONDS;
    if (fip.state != Fip::crouches || (!uses_perfect_moment && !has_waited_enough)) return;
    touch(TouchPhase::up, {BOT_FINGER, {}});
    bot_.pressed_at.reset();
    bot_.target_id = 0;
    bot_.next_action = bot_.t + lerp(0.3, 0.5, bot_.chance());
}

// Puts the built-in player's finger down on a mouse, or makes the Fip creep nearer first if the mouse is too far away.
void HuntRun::bot_starts_hunt() {
    bot_.next_action = bot_.t + 0.2;
    const Mouse* mouse = choose_bot_prey();
    if (!mouse) return;
    if (distance(mouse->at, fip.paws()) > 0.8 * pounce_reach(1)) {
        const Vec2 nearer = fip.at + (mouse->at - fip.at) * 0.55;
        touch(TouchPhase::down, {BOT_FINGER, nearer});
        touch(TouchPhase::up, {BOT_FINGER, nearer});
        bot_.next_action = bot_.t + 0.5;
        return;
    }
    bot_.aim_error = {lerp(-14, 14, bot_.chance()), lerp(-10, 10, bot_.chance())};
    bot_.target_id = mouse->id;
    bot_.pressed_at = bot_.t;
    bot_.next_action = bot_.t + BOT_AIM_INTERVAL;
    touch(TouchPhase::down, {BOT_FINGER, mouse->at + bot_.aim_error});
}

}  // namespace tuft::vazer_avuv
