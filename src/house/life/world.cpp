/*
 * Turns wishes about the Fip into a path of cells, and passing time into movement along that path.
 * A wish that needs walking goes through walk_to(), which stores the way in fip.path and the
 * action for its end in then_. step() uses up the path cell by cell, and arrive() runs the stored
 * action once. A new walk or put() replaces both, so the action of an interrupted walk is dropped.
 * What happens collects in news_ until news() takes it.
 */
#include "house/life/world.h"

#include <cmath>

#include "base/text.h"
#include "rules/motion.h"

namespace tuft::house {

static constexpr double MARK_SECONDS = 1.1, HAPPY = 1.6, PUZZLED = 1.3;

// While the Fip walks, this is the cell it is entering, so a new route starts there. At rest its
// position is rounded: x = 2.5 gives 3, x = 2.4 gives 2.
Cell HouseWorld::Fip::cell() const { return path.empty() ? Cell{int(std::floor(at.x + 0.5)), int(std::floor(at.y + 0.5))} : path.front(); }

// It comes in through its flap.
HouseWorld::HouseWorld(uint32_t seed) : map(seed) {
    const Cell flap = map.plan.den_door;
    fip.at = {double(flap.x), double(flap.y)};
    fip.path = {{flap.x, flap.y + 1}};
}

void HouseWorld::put(Cell cell, int on) {
    level = on;
    fip.at = {double(cell.x), double(cell.y)};
    // The path and its action go together. If the path stayed, the Fip would walk on from the new
    // place along the old way.
    fip.path.clear();
    then_ = {};
    news_.new_level = true;
}

void HouseWorld::step(double dt) {
    fip.happy = std::max(0.0, fip.happy - dt);
    fip.puzzled = std::max(0.0, fip.puzzled - dt);
    if (mark && (mark->t += dt) > MARK_SECONDS) mark.reset();
    if (fip.path.empty()) return;
    const WalkStep step = house_walk_step(fip.at.x, fip.at.y, fip.path[0].x, fip.path[0].y, dt);
    fip.at = {step.x, step.y};
    if (step.dir) fip.dir = step.dir;
    fip.walk += step.walk_add;
    if (!step.arrived) return;
    fip.path.erase(fip.path.begin());
    if (fip.path.empty()) arrive();
}

void HouseWorld::arrive() {
    // then_ is emptied before the call, because the action may start another walk with an action
    // of its own.
    if (const auto then = std::exchange(then_, {})) then();
}

void HouseWorld::no_way(std::optional<Cell> at) {
    news_.sounds.push_back("hmm");
    fip.puzzled = PUZZLED;
    if (at) mark = Mark{*at, 0, true};
}

bool HouseWorld::walk_to(std::span<const Cell> goals, std::function<void()> then, std::optional<Cell> at) {
    std::vector<Cell> way = map.route(level, fip.cell(), goals);
    // A failed search leaves the current walk and its action as they were.
    if (way.empty()) return false;
    if (!fip.walking()) way.erase(way.begin());  // else it finishes the step that it is in
    fip.path = std::move(way);
    then_ = std::move(then);
    if (at) mark = Mark{*at};
    // If the Fip already stands on a goal, no cells remain, and the action runs before this
    // returns.
    if (fip.path.empty()) arrive();
    return true;
}

void HouseWorld::pat() {
    fip.happy = HAPPY;
    news_.sounds.push_back("purr");
}

void HouseWorld::go_to_game(const Hotspot& spot) {
    // Keeps a reference to the spot, and the news keeps its address, so the spot must outlive both
    // the walk and the news.
    const auto open = [this, &spot] {
        face(spot.at.x);
        news_.card = &spot;
    };
    const std::vector<Cell> goals = spot.level == level ? map.goals(spot) : std::vector<Cell>();
    if (goals.empty() || !walk_to(goals, open)) open();  // also from the other floor
}

void HouseWorld::go_to_den() {
    const auto leave = [this] {
        news_.sounds.push_back("jump");
        news_.den = true;
    };
    const Cell flap = map.plan.den_door;
    if (level != 0 || !walk_to({&flap, 1}, leave, flap)) leave();
}

void HouseWorld::go_stairs() {
    const Cell stairs = map.stairs();
    const auto climb = [this, stairs] {
        put(stairs, level == 0 ? -1 : 0);
        news_.sounds.push_back("jump");
        // Read after put() has changed the level, so this names the floor that the Fip has come
        // to.
        news_.toasts.push_back(level < 0 ? "Down to the basement" : "Back up to the hall");
    };
    if (!walk_to({&stairs, 1}, climb, stairs)) no_way(stairs);
}

void HouseWorld::go_to_closed(const Room& room) {
    const std::string words = "The " + lower_case(room.name) + " is coming soon";
    const auto tell = [this, words] { news_.toasts.push_back(words); };
    std::vector<Cell> doors;
    for (const size_t i : room.doors) {
        const Door& door = map.plan.doors[i];
        const bool first = door.a == room.id;
        // Collects the cell on the other side of each door, in the neighbouring open room, since
        // the Fip can't enter the closed one.
        if (const Room* other = map.plan.room(first ? door.b : door.a); door.kind != Door::Kind::stairs && other && map.open(*other))
            doors.push_back(first ? door.at_b : door.at_a);
    }
    if (doors.empty() || !walk_to(doors, tell)) tell();
}

std::string HouseWorld::tap(Cell cell) {
    const Room* room = map.room_at(cell, level);
    if (!room) return no_way(cell), "nothing";
    if (!map.open(*room)) return go_to_closed(*room), "closed";
    if (const Hotspot* spot = map.spot_at(cell, level)) return go_to_game(*spot), "hotspot:" + spot->id;
    if (level == 0 && cell == map.plan.den_door) return go_to_den(), "den";
    const Piece* piece = map.piece_at(cell, level);
    if (piece && piece->kind == "stairs") return go_stairs(), "stairs";
    if (level == 0 && cell == map.plan.front_door) {
        if (!walk_to({&cell, 1}, [this] { news_.toasts.push_back("The front door. Fips stay cosy inside."); }, cell)) no_way(cell);
        return "front";
    }
    const bool solid = piece && piece->solid;
    const std::vector<Cell> goals = solid ? map.beside(*room, *piece) : std::vector{cell};
    if (!walk_to(goals, {}, cell)) no_way(cell);
    return solid ? "furniture" : "walk";
}

}  // namespace tuft::house
