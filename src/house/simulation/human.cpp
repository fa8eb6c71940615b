#include "house/simulation/human.h"

#include <algorithm>
#include <initializer_list>

#include "house/simulation/shapes.h"
#include "rules/motion.h"

namespace tuft::house {

using enum HumanSpot::Pose;

namespace {

constexpr double C = CELL_SIZE, DOOR_SECONDS = 0.25;

// The first of these kinds that the room has.
const Piece* first_of(const Room& room, std::initializer_list<std::string_view> kinds) {
    for (const std::string_view kind : kinds)
        if (const auto found = std::ranges::find(room.furniture, kind, &Piece::kind); found != room.furniture.end()) return &*found;
    return nullptr;
}

struct Use {
    const Piece* piece = nullptr;
    HumanSpot::Pose pose = stand;  // at it
};

Use seat_in(const Room& lounge, const HumanState& state) {
    if (const Piece* sofa = first_of(lounge, {"sofa"})) {
        if (state.activity == Activity::nap) return {sofa, sofa_lie};
        if (state.activity == Activity::reading || state.activity == Activity::film) return {sofa, HumanSpot::Pose::sofa};
    }
    if (const Piece* chair = first_of(lounge, {"armchair"}); chair && state.sitting()) return {chair, armchair};
    return {};
}

// What they do it with.
Use use_for(const HumanState& state, const Room& room) {
    const auto at = [&room](std::initializer_list<std::string_view> kinds, HumanSpot::Pose pose = stand) {
        const Piece* piece = first_of(room, kinds);
        return Use{piece, piece ? pose : stand};
    };
    if (state.in_bed()) return at({"bed", "single"}, bed);
    if (state.activity == Activity::hoover || state.activity == Activity::bighoover) return {first_of(room, {"rug"}), hoover};
    if (room.id == "lounge") return seat_in(room, state);
    if (room.id == "kitchen") {
        const bool cooks = state.activity == Activity::cooking || state.activity == Activity::baking;
        return cooks ? at({"counter"}) : at({"sink", "counter"});
    }
    if (room.id == "study") return first_of(room, {"chair"}) ? at({"chair"}, desk) : at({"desk"});
    if (room.id == "laundry") return at({"washer", "basket"});
    if (room.id == "bathroom") return at({"bath"}, bath);
    if (room.id == "garden") return at({"flowers", "tree"});
    if (room.id == "bedroom") return at({"wardrobe", "dresser", "bed"});
    if (room.id == "basement") return at({"shelving", "boxes", "crate"});
    return {};
}

// In front of a piece, where that's free.
Cell place_at(const Use& use, const Room& room) {
    if (!use.piece) return room.free_middle_cell();
    const Piece& piece = *use.piece;
    const Cell middle{piece.x + piece.w / 2, piece.y + piece.h / 2};
    if (use.pose == hoover && !room.is_blocked(middle)) return middle;
    return room.cell_in_front_of(piece).value_or(room.free_middle_cell());
}

// With both ends. On the stairs the same cell comes twice, once for each floor.
std::vector<HouseCell> path_between(HouseCell from, HouseCell to, const HouseMap& map, std::optional<HouseCell> fip) {
    std::vector<HouseCell> path;
    const auto add = [&](int level, Cell a, Cell b) {
        const std::vector<Cell> cells = map.find_path(level, a, {&b, 1}, Walker::human, fip);
        for (const Cell cell : cells) path.push_back({cell, level});
        return !cells.empty();
    };
    const bool found = from.level == to.level ? add(from.level, from.cell, to.cell)
                                              : add(from.level, from.cell, map.stairs()) && add(to.level, map.stairs(), to.cell);
    return found ? path : std::vector<HouseCell>();
}

Vec2 vec(Cell cell) { return {double(cell.x), double(cell.y)}; }

}  // namespace

HumanSpot human_spot_for(const HumanState& state, const HouseMap& map) {
    if (state.room == "out") return {.access_cell = {map.plan.front_door, 0}};
    const Room* room = map.plan.room(state.room);
    if (!room) room = map.plan.room("bedroom");  // a house without a bathroom
    const Use use = use_for(state, *room);
    return {use.pose, room, use.piece, {place_at(use, *room), room->level}};
}

Cell HouseHuman::cell() const {
    if (!is_moving()) return spot.access_cell.cell;
    return {int(std::floor(at.x + 0.5)), int(std::floor(at.y + 0.5))};
}

std::optional<HouseCell> HouseHuman::standing_cell() const {
    return !is_moving() && (spot.pose == stand || spot.pose == hoover) ? std::optional(spot.access_cell) : std::nullopt;
}

bool HouseHuman::is_getting_in() const {
    const bool gets_in_here = spot.pose == bed || spot.pose == sofa_lie || spot.pose == desk || spot.pose == bath;
    return gets_in_here && !is_moving() && shown_feet_.is_leaping();
}

const Piece* HouseHuman::occupied_piece() const { return is_moving() || is_getting_in() || spot.pose == stand || spot.pose == hoover ? nullptr : spot.piece; }

void HouseHuman::set_activity(const HouseMap& map, const HumanState& now, bool walks, std::optional<HouseCell> fip) {
    const HumanSpot next = human_spot_for(now, map);
    const bool first = state.room.empty();
    state = now;
    if (!first && next == spot) return;
    // Who is on the way already takes the step that they are in.
    const HouseCell from = stair_trip ? HouseCell{map.stairs(), stair_trip->to_level} : path.empty() ? spot.access_cell : path.front();
    if (!is_moving()) leaving_piece_ = occupied_piece();
    spot = next;
    std::vector<HouseCell> found = walks && !first ? path_between(from, next.access_cell, map, fip) : std::vector<HouseCell>();
    if (found.size() > 1) {
        const bool stood = !is_moving();
        speed = human_speed(double(found.size()));
        path = std::move(found);
        if (!stood) return;
        path.erase(path.begin());
        at = vec(from.cell), level = from.level;
        return shown_feet_.glide_to(actual_feet());
    }
    path.clear();
    stair_trip.reset();
    at = vec(next.access_cell.cell), level = next.access_cell.level;
    if (!found.empty()) return shown_feet_.glide_to(actual_feet());  // from sitting to lying
    shown_feet_.jump_to(actual_feet());
    opacity_ = is_in_house();
}

void HouseHuman::step(double dt) {
    t_ += dt;
    if (speech && (speech->secs_left -= dt) <= 0) speech.reset();
    const bool was_moving = is_moving();
    if (stair_trip) {
        stair_trip->progress += dt / HUMAN_STAIRS_SECONDS;
        if (stair_trip->progress >= 0.5) level = stair_trip->to_level;
        if (stair_trip->progress >= 1) stair_trip.reset();
    } else if (!path.empty() && path.front().level != level) {
        at = vec(path.front().cell);
        stair_trip = {0, path.front().level};
        path.erase(path.begin());
    } else if (!path.empty()) {
        const WalkStep step = human_walk_step(at.x, at.y, path.front().cell.x, path.front().cell.y, dt, speed);
        at = {step.x, step.y};
        if (step.dir) dir = step.dir;
        walk_phase += step.walk_phase_step;
        if (step.arrived) path.erase(path.begin());
    }
    const Vec2 feet = actual_feet();
    if (was_moving && !is_moving()) shown_feet_.glide_to(feet);  // and sits down
    shown_feet_.step(feet, dt);
    opacity_ = std::clamp(opacity_ + (is_in_house() ? dt : -dt) / DOOR_SECONDS, 0.0, 1.0);
}

Vec2 HouseHuman::actual_feet() const {
    const Piece* piece = spot.piece;
    if (is_moving() || !piece || spot.pose == stand) return middle_of(at) + Vec2{0, 14};
    const Vec2 middle{(piece->x + piece->w / 2.0) * C, (piece->y + piece->h / 2.0) * C};
    if (spot.pose == hoover) return middle + Vec2{0.6 * C * std::sin(1.3 * t_), 14};
    if (spot.pose == armchair) return {(piece->x + 0.5) * C, (piece->y + 1) * C - 6};
    return middle;
}

}  // namespace tuft::house
