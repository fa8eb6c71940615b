#include "games/vazer_avuv/rules.h"

#include <algorithm>

namespace tuft::vazer_avuv {

static constexpr double CRUMB_SECONDS = 0.625;

static std::vector<Cover> covers_of(const Level& level) {
    std::vector<Cover> covers;
    for (const auto& [x, front, w] : level.boxes) covers.push_back({x - w / 2, x + w / 2, front - 0.42 * w, front, 0.78 * w, front + 10});
    if (const auto& dog = level.dog) covers.push_back({dog->x1, dog->x2, dog->y - 20, dog->y + 4, 20, dog->y + 16, true});
    return covers;
}

HuntRun::HuntRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      covers(covers_of(level)),
      plate(level.plate ? 3 : 0) {
    for (const double x : level.holes) holes.push_back({x});
    if (level.dog && level.dog->y > fip.at.y) fip.at.y = 500;  // behind the dog, whose face would be hidden
    fip.at = before_covers(fip.at);
    effects.word_size = 15;
    begin_intro(int(level.lessons.size()));
}

void HuntRun::update_always(double dt) {
    fip.turn.step(dt);
    fip.squash.step(dt, 0, 320, 13);
    for (Hole& hole : holes) hole.peek = std::max(0.0, hole.peek - dt);
    for (Crumb& crumb : crumbs) crumb.t += dt / CRUMB_SECONDS;
    std::erase_if(crumbs, [](const Crumb& crumb) { return crumb.t >= 1; });
    dog_awake = std::max(0.0, dog_awake - dt);
    if (!level.dog || dog_awake > 0 || ending || (snored_ += dt) < 2) return;
    snored_ = 0;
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
    hush_ = std::max(0.0, hush_ - dt);
    come_out(dt);
    for (Mouse& mouse : mice) {
        move_mouse(mouse, dt);
        spook(mouse);
    }
    std::erase_if(mice, [](const Mouse& mouse) { return mouse.state == Mouse::gone; });
    if (caught >= level.goal) end_level(true);
    else if (time_left() <= 0) end_level(false);
}

// Nobody stays below the edge of a lower screen.
void HuntRun::resized() {
    const auto keep = [end = floor_end()](Vec2& p) { p.y = std::min(p.y, end); };
    keep(fip.at);
    keep(fip.target);
    if (fip.flight)
        for (Vec2* p : {&fip.flight->from, &fip.flight->to, &fip.flight->paws}) keep(*p);
    for (Mouse& mouse : mice) {
        keep(mouse.at);
        for (Vec2& p : mouse.path) keep(p);
    }
}

// ---- the end

void HuntRun::end_level(bool won) {
    finger_.reset();
    for (Mouse& mouse : mice)
        if (mouse.state != Mouse::enters) flee(mouse, 1.4);
    const int stars = won ? 1 + (misses <= level.misses_for_star) + (perfects >= level.perfects_for_star) : 0;
    const int biscuits = won ? biscuits_earned + 5 * stars + 2 * plate : biscuits_earned / 2;
    if (!fip.flight) get_up();
    if (won) fip.happy_left = 99;
    play_ending_sound(won ? "win" : "fail");
    finish({.won = won, .stars = stars, .biscuits = biscuits});
}

void HuntRun::update_ending(double dt) {
    if (ending->quit) return;
    fip.state_t += dt;
    if (fip.flight && fip.state_t >= fip.flight->seconds) {
        touch_down();
        fip.squash.value = 0.4;
        get_up();
    }
    for (Mouse& mouse : mice) move_mouse(mouse, dt);
    std::erase_if(mice, [](const Mouse& mouse) { return mouse.state == Mouse::gone; });
    for (Hole& hole : holes)
        if (visual_random() < (ending->won ? 0.8 : 0.6) * dt) hole.peek = 1.2;
    if (!ending->won) console();
    else if (visual_random() < 5 * dt) emit_heart(fip.at - Vec2{0, fip.height + 80 * fip_scale(fip.at.y)});
}

// The wind-up mouse comes by itself, and the Fip rolls over before it. It stops where the Fip's head won't lie on it.
void HuntRun::console() {
    const double k = (end_t - 0.6) / 1.4;
    if (k <= 0 || fip.flight) return;
    const Vec2 from = {holes[0].x, WALL_FOOT_Y + 12}, to = fip.at + Vec2{2.3 * fip.turn.dir * arm(fip.at.y), 0};
    if (!toy) play_sound("tiny");
    toy = from + (to - from) * smoothstep(k);
    if (k >= 1) fip.happy_left = 1;
    else if (k < 0.7) fip.turn.face(toy->x < fip.at.x ? -1 : 1);
}

void HuntRun::win_now() {
    skip_intro();
    if (phase == Phase::play) caught = level.goal;
}

void HuntRun::fail_now() {
    skip_intro();
    if (phase == Phase::play) play_t = level.time_limit;
}

// ---- the built-in player: it creeps nearer, follows a mouse with a little error, and often lets go at the right moment

static constexpr int BOT_FINGER = 9;

// What it goes for: the mouse it is after as long as that can be caught, else thieves first, else the nearest.
const Mouse* HuntRun::prey() const {
    const Vec2 paws = fip.paws();
    const auto wish = [&](const Mouse& mouse) { return (mouse.id == bot_.target ? 2e4 : 0) + (mouse.biscuit ? 1e4 : 0) - distance(mouse.at, paws); };
    const Mouse* best = nullptr;
    for (const Mouse& mouse : mice)
        if (catchable(mouse) && mouse.kind != MouseKind::decoy && (!best || wish(mouse) > wish(*best))) best = &mouse;
    return best;
}

void HuntRun::update_bot(double dt) {
    constexpr double BOT_INTERVAL = 1.0 / 30;
    bot_.t += dt;
    if ((bot_.since_acted += dt) < BOT_INTERVAL - 1e-9) return;
    bot_.since_acted = 0;
    if (phase != Phase::play) return;
    if (bot_.pressed) bot_waits();
    else if (bot_.t >= bot_.next && (fip.state == Fip::sits || fip.state == Fip::creeps)) bot_hunts();
}

void HuntRun::bot_waits() {
    if (const Mouse* mouse = prey(); mouse && bot_.t >= bot_.next) {
        bot_.target = mouse->id;
        bot_.next = bot_.t + 0.35;
        touch(TouchPhase::move, {BOT_FINGER, mouse->at + bot_.off});
    }
    const bool now = sweet_now() && bot_.chance() < 0.15;
    if (fip.state != Fip::crouches || (!now && bot_.t - *bot_.pressed < 1.5)) return;
    touch(TouchPhase::up, {BOT_FINGER, {}});
    bot_.pressed.reset();
    bot_.target = 0;
    bot_.next = bot_.t + lerp(0.3, 0.5, bot_.chance());
}

void HuntRun::bot_hunts() {
    bot_.next = bot_.t + 0.2;
    const Mouse* mouse = prey();
    if (!mouse) return;
    if (distance(mouse->at, fip.paws()) > 0.8 * reach(1)) {
        const Vec2 nearer = fip.at + (mouse->at - fip.at) * 0.55;
        touch(TouchPhase::down, {BOT_FINGER, nearer});
        touch(TouchPhase::up, {BOT_FINGER, nearer});
        bot_.next = bot_.t + 0.5;
        return;
    }
    bot_.off = {lerp(-14, 14, bot_.chance()), lerp(-10, 10, bot_.chance())};
    bot_.target = mouse->id;
    bot_.pressed = bot_.t;
    bot_.next = bot_.t + 0.35;
    touch(TouchPhase::down, {BOT_FINGER, mouse->at + bot_.off});
}

}  // namespace tuft::vazer_avuv
