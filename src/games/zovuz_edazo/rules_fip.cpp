// The Fip: steered, on the lap, or going by itself.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/zovuz_edazo/rules.h"

namespace tuft::zovuz_edazo {

static constexpr double EDGE = 4;                  // it stands and lands so far beyond a shelf's ends
static constexpr double WALL = 16;                 // and stays so far from the room's
static constexpr double SKULKS = 115, RUNS = 240;  // units a second
static constexpr double KNEADS = 1.2, HOP = 0.22;  // seconds, with a hop onto the lap and one off it
static constexpr Vec2 BESIDE = {292, GROUND_Y};    // the chair, where it comes down

// ---- keys

ShelfRun::Act ShelfRun::act_of(std::string_view key) {
    static constexpr std::pair<std::string_view, Act> KEYS[] = {
        {"ArrowLeft", Act::left}, {"a", Act::left}, {"ArrowRight", Act::right}, {"d", Act::right}, {"ArrowUp", Act::jump}, {"w", Act::jump},
        {"ArrowDown", Act::drop}, {"s", Act::drop}, {" ", Act::swat},           {"x", Act::swat}};
    for (const auto& [name, act] : KEYS)
        if (name == key) return act;
    return Act::none;
}

double ShelfRun::steered() const {
    const bool left = is_key_down("ArrowLeft") || is_key_down("a");
    const bool right = is_key_down("ArrowRight") || is_key_down("d");
    return right - left;
}

bool ShelfRun::press_key(std::string_view name, bool repeat) {
    const Act what = act_of(name);
    if (!repeat && phase == Phase::play && !fip.busy()) act(what);
    return what != Act::none;
}

void ShelfRun::act(Act what) {
    if (what == Act::jump && fip.on_ground) {
        fip.on_ground = false;
        fip.board = IN_AIR;
        fip.velocity.y = -JUMP;
        fip.squash.value = -0.3;
        play_sound("jump");
        teach(1);
    } else if (what == Act::drop && fip.on_ground && fip.at.y < GROUND_Y) {
        fip.on_ground = false;
        fip.through = fip.board;
        fip.through_t = 0.22;
        fip.velocity.y = 60;
    } else if (what == Act::swat && lap_near()) {
        begin_knead();
    } else if (what == Act::swat && fip.swats <= 0) {
        fip.swats = SWAT;
        fip.sits_up = paw_on_thing();
        fip.since_moved = 0;
        play_sound("swat");
        swat();
    }
}

bool ShelfRun::paw_on_thing() const {
    if (!fip.on_ground || fip.moving || fip.busy() || fip.since_moved < 0.25) return false;
    const Thing* const thing = reached();
    const double away = thing ? std::abs(thing->at.x - fip.at.x) : 0;
    return thing && !thing->down && away > 12 && away < 38;
}

void ShelfRun::swat() {
    if (const Thing* const found = fip.on_ground ? reached() : nullptr) {
        Thing& thing = things[size_t(found - things.data())];
        thing.state = Thing::slides;
        thing.velocity.x = fip.turn.dir * (info(thing.item).rolls ? 380 : 340);
        teach(0);
    }
    if (human.state == Human::watch && !hidden()) suspect(45);
}

// ---- steps

void ShelfRun::move_fip(double dt) {
    if (fip.kneads > 0) return knead(dt);
    if (fip.busy()) return go_by_itself(dt);

    const double side = steered();
    fip.velocity.x = SPEED * side;
    if (side != 0) fip.turn.face(int(side));
    fip.at.x = std::clamp(fip.at.x + fip.velocity.x * dt, WALL, settings.stage.w - WALL);
    fip.moving = side != 0;
    if (fip.moving || !fip.on_ground) fip.since_moved = 0, fip.walk_phase += dt;
    else fip.since_moved += dt;
    fip.swats = std::max(0.0, fip.swats - dt);
    fip.through_t = std::max(0.0, fip.through_t - dt);

    if (fip.on_ground && fip.at.y < GROUND_Y && board_under(fip.at) < 0) {
        fip.on_ground = false;
        fip.velocity.y = 0;
    }
    if (!fip.on_ground) fly(dt);
}

int ShelfRun::board_under(Vec2 at) const {
    for (size_t i = 0; i < level.boards.size(); i++) {
        const Board& board = level.boards[i];
        if (std::abs(board.y - at.y) <= 1 && at.x >= board.x1 - EDGE && at.x <= board.x2 + EDGE) return int(i);
    }
    return ON_FLOOR;
}

// Shelves hold who comes from above and let through who comes from below.
void ShelfRun::fly(double dt) {
    const double before = fip.at.y;
    fip.at.y += (fip.velocity.y + GRAVITY * dt / 2) * dt;
    fip.velocity.y += GRAVITY * dt;
    if (fip.velocity.y <= 0) return;
    for (size_t i = 0; i < level.boards.size() && !fip.busy(); i++) {
        const Board& board = level.boards[i];
        if (fip.through_t > 0 && fip.through == int(i)) continue;
        if (before <= board.y && fip.at.y >= board.y && fip.at.x >= board.x1 - EDGE && fip.at.x <= board.x2 + EDGE) return land(board.y, int(i));
    }
    if (fip.at.y >= GROUND_Y) land(GROUND_Y, ON_FLOOR);
}

void ShelfRun::land(double y, int board) {
    if (fip.velocity.y > 300) {
        fip.squash.value = 0.3;
        emit_dust({fip.at.x, y}, 4);
    }
    fip.at.y = y;
    fip.velocity.y = 0;
    fip.on_ground = true;
    fip.board = board;
}

// Caught, it slinks back to where it began; lured, it runs to the feathers and bats at them. Nobody minds what it does then.
void ShelfRun::go_by_itself(double dt) {
    const double to = fip.skulks ? level.start.x : LAP_FROM;
    fip.through_t = fip.swats = 0;
    fip.since_moved = 1;
    if (!fip.on_floor()) {
        fip.on_ground = false;
        fip.moving = true;
        fly(dt);
    } else if (const double way = to - fip.at.x; std::abs(way) > 4) {
        const int side = way > 0 ? 1 : -1;
        fip.turn.face(side);
        fip.at.x += side * std::min(std::abs(way), (fip.skulks ? SKULKS : RUNS) * dt);
        fip.walk_phase += dt;
        fip.moving = true;
    } else {
        fip.turn.face(1);
        fip.moving = fip.skulks = false;
    }
    if (fip.plays <= 0) return;
    fip.plays = std::max(0.0, fip.plays - dt);
    if (fip.plays == 0) set_human_state(Human::busy, random_between(level.busy));
}

// ---- the lap

bool ShelfRun::beside_human() const { return fip.on_floor() && fip.at.x > LAP_FROM; }

bool ShelfRun::lap_near() const {
    return !fip.busy() && beside_human() && human.lap <= 0 && human.state != Human::scold && human.state != Human::bliss;
}

void ShelfRun::begin_knead() {
    fip.kneads = KNEADS;
    fip.hops_from = fip.at;
    fip.turn.face(-1);
    human.bliss_long = level.bliss + fip.kneads;
    human.lap = human.bliss_long + level.lap;
    set_human_state(Human::bliss, human.bliss_long);
    suspicion = 0;
    if (hint >= 0) hint = int(std::size(HINTS));
    play_sound("purr");
    effects.add_word({LAP.x - 32, LAP.y - 134}, "Making biscuits…", "#6B3E75");
}

void ShelfRun::knead(double dt) {
    fip.since_moved = 1;
    fip.kneads = std::max(0.0, fip.kneads - dt);
    const double up = std::min(1.0, (KNEADS - fip.kneads) / HOP), down = std::min(1.0, fip.kneads / HOP), u = std::min(up, down);
    const Vec2 from = up < 1 ? fip.hops_from : BESIDE;
    fip.at = from + (LAP - from) * smoothstep(u) - Vec2{0, 30 * deterministic::sin(PI * u)};
    fip.on_ground = u >= 1;
    if (fip.kneads > 0) return;
    fip.velocity = {};
    fip.on_ground = true;
    fip.board = ON_FLOOR;
}

}  // namespace tuft::zovuz_edazo
