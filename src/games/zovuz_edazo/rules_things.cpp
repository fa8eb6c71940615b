// What stands on the shelves: pushed, pushing, falling, landing.
#include <algorithm>

#include "games/zovuz_edazo/rules.h"

namespace tuft::zovuz_edazo {

static constexpr double REACH = 50, BEHIND = 6;  // of the paw, ahead and behind
static constexpr double WALL = 12;               // things bounce so far from the room's ends
static constexpr double ROUND = 11;              // what rolls has this radius

// The nearest thing that a paw gets at from here.
const Thing* ShelfRun::reached() const {
    const Thing* nearest = nullptr;
    double least = REACH;
    for (const Thing& thing : things) {
        if (thing.state == Thing::broken || thing.state == Thing::falls || std::abs(thing.at.y - fip.at.y) > 6) continue;
        const double ahead = (thing.at.x - fip.at.x) * fip.turn.dir;
        if (ahead > -BEHIND && ahead < least) least = ahead, nearest = &thing;
    }
    return nearest;
}

void ShelfRun::move_thing(Thing& thing, double dt) {
    if (thing.state == Thing::slides) slide(thing, dt);
    else if (thing.state == Thing::falls) fall(thing, dt);
    if (thing.state != Thing::falls && !info(thing.item).rolls) thing.turned *= std::max(0.0, 1 - 25 * dt);  // it comes to stand on its foot
}

void ShelfRun::slide(Thing& thing, double dt) {
    const bool rolls = info(thing.item).rolls;
    const double side = thing.velocity.x < 0 ? -1 : 1, brake = rolls ? 260 : 520;
    const double moves = std::min(dt, std::abs(thing.velocity.x) / brake);  // it may come to rest within the step
    const double way = (thing.velocity.x - side * brake * moves / 2) * moves;
    thing.at.x += way;
    thing.velocity.x -= side * brake * moves;
    if (rolls) thing.turned += way / ROUND;
    if (moves < dt) {
        thing.velocity.x = 0;
        thing.state = Thing::rests;
    }
    if (thing.board == ON_FLOOR) return stay_inside(thing);
    const Board& board = level.boards[size_t(thing.board)];
    if (thing.at.x >= board.x1 - 2 && thing.at.x <= board.x2 + 2) return push_others(thing);
    thing.state = Thing::falls;
    thing.velocity.y = -40;
    thing.spin = rolls ? side * 9 : side * random_between(4, 8);
}

void ShelfRun::stay_inside(Thing& thing) const {
    const double inside = std::clamp(thing.at.x, WALL, settings.stage.w - WALL);
    if (inside != thing.at.x) thing.velocity.x *= -0.5;
    thing.at.x = inside;
}

// A push runs through a row of things, each a little slower than the one before.
void ShelfRun::push_others(Thing& thing) {
    if (thing.state != Thing::slides) return;
    for (Thing& other : things) {
        if (&other == &thing || other.state != Thing::rests || other.board != thing.board) continue;
        const double apart = other.at.x - thing.at.x, touch = (info(thing.item).w + info(other.item).w) / 2 - 2;
        if (std::abs(apart) >= touch || apart * thing.velocity.x <= 0) continue;
        other.state = Thing::slides;
        other.velocity.x = 0.85 * thing.velocity.x;
        thing.velocity.x *= 0.35;
        play_sound("thud");
    }
}

void ShelfRun::fall(Thing& thing, double dt) {
    const double before = thing.at.y;
    thing.at += {0.6 * thing.velocity.x * dt, (thing.velocity.y + GRAVITY * dt / 2) * dt};
    thing.velocity.y += GRAVITY * dt;
    thing.turned += thing.spin * dt;
    stay_inside(thing);
    for (size_t i = 0; i < level.boards.size(); i++) {
        const Board& board = level.boards[i];
        if (int(i) == thing.board || before > board.y || thing.at.y < board.y || thing.at.x < board.x1 || thing.at.x > board.x2) continue;
        thing.at.y = board.y;
        thing.board = int(i);
        thing.velocity = {0.4 * thing.velocity.x, 0};
        thing.turned = std::remainder(thing.turned, TAU);
        thing.state = std::abs(thing.velocity.x) > 20 ? Thing::slides : Thing::rests;
        return play_sound("thud");
    }
    if (thing.at.y >= GROUND_Y - 2) hit_floor(thing);
}

void ShelfRun::hit_floor(Thing& thing) {
    const ItemInfo& kind = info(thing.item);
    thing.at.y = GROUND_Y;
    thing.board = ON_FLOOR;
    thing.velocity.y = 0;
    thing.down = true;
    if (kind.breaks) {
        thing.state = Thing::broken;
        shake = kind.precious ? 10 : 5;
        play_sound("crash");
        shatter(thing);
    } else {
        thing.state = std::abs(thing.velocity.x) > 20 ? Thing::slides : Thing::rests;
        thing.turned = std::remainder(thing.turned, TAU);
        shake = std::max(shake, 2.0);
        play_sound("thud");
    }
    emit_dust(thing.at, 6);
    if (ending) return;

    const int points = kind.points + purr_bonus;
    knocked++;
    biscuits_earned += points;
    const bool before_human = std::abs(thing.at.x - LAP.x) < 50;  // the word rises: it stays below its face
    effects.add_word(thing.at - Vec2{0, before_human ? 12.0 : 40.0}, "+" + std::to_string(points), "#B8862C");
    after(0.12, [this] { play_sound("coin"); });
    hear(kind.precious);
}

void ShelfRun::shatter(const Thing& thing) {
    const ItemInfo& kind = info(thing.item);
    for (int i = 0; i < (kind.precious ? 26 : 16); i++) {
        const Vec2 v = {visual_random_between(-160, 160), visual_random_between(-380, -120)};
        const double turned = visual_random_between(0, TAU), spin = visual_random_between(-12, 12);
        const double size = visual_random_between(3, 7), life = visual_random_between(0.8, 1.6);
        const Colour colour = thing.item == Item::mug && i % 3 != 1 ? thing.colour : kind.shards[size_t(i) % kind.shards.size()];
        pieces.add({.kind = ParticleKind::scrap,
                    .at = thing.at - Vec2{0, 6},
                    .velocity = v,
                    .size = size,
                    .colour = colour,
                    .life = life,
                    .gravity = 0.6 * GRAVITY,
                    .angle = turned,
                    .spin = spin});
    }
}

}  // namespace tuft::zovuz_edazo
