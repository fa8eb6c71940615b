#include "house/simulation/human.h"

#include <algorithm>
#include <initializer_list>

#include "house/simulation/shapes.h"
#include "rules/motion.h"

namespace tuft::house {

using enum HumanSpot::Pose;

namespace {

constexpr double C = CELL_SIZE;
constexpr double FADE_SECONDS = 0.25;  // how long the human takes to fade in or out at the front door
constexpr double FEET_Y = 14;          // from the middle of the human's cell to their feet, in units of the house

// ---- what the human does where ----

// How the human uses a room: the piece of furniture for their activity, and their pose. If there is no piece, the human
// stands in the middle of the room.
struct FurnitureUse {
    const Piece* piece = nullptr;
    HumanSpot::Pose pose = stand;
};

// Returns a piece of the first of these kinds that is in the room, or nullptr.
const Piece* find_piece(const Room& room, std::initializer_list<std::string_view> kinds) {
    for (const std::string_view kind : kinds) {
        const auto found = std::ranges::find(room.furniture, kind, &Piece::kind);
        if (found != room.furniture.end()) return &*found;
    }
    return nullptr;
}

FurnitureUse furniture_use_in_lounge(const HumanState& state, const Room& lounge) {
    if (const Piece* couch = find_piece(lounge, {"sofa"})) {
        if (state.activity == Activity::nap) return {couch, sofa_lie};
        if (state.activity == Activity::reading || state.activity == Activity::film) return {couch, sofa};
    }
    const Piece* chair = find_piece(lounge, {"armchair"});
    if (chair && state.sitting()) return {chair, armchair};
    return {};
}

FurnitureUse furniture_use_for(const HumanState& state, const Room& room) {
    // stand_at() and get_in() choose a piece of the first of the `kinds` that is in the room.
    const auto stand_at = [&room](std::initializer_list<std::string_view> kinds) {
        return FurnitureUse{find_piece(room, kinds), stand};
    };
    const auto get_in = [&room](std::initializer_list<std::string_view> kinds, HumanSpot::Pose pose) {
        const Piece* piece = find_piece(room, kinds);
        return FurnitureUse{piece, piece ? pose : stand};
    };
    if (state.in_bed()) return get_in({"bed", "single"}, bed);
    const bool is_hoovering = state.activity == Activity::hoover || state.activity == Activity::bighoover;
    if (is_hoovering) return {find_piece(room, {"rug"}), hoover};
    if (room.id == "lounge") return furniture_use_in_lounge(state, room);
    if (room.id == "kitchen") {
        const bool is_cooking = state.activity == Activity::cooking || state.activity == Activity::baking;
        return is_cooking ? stand_at({"counter"}) : stand_at({"sink", "counter"});
    }
    if (room.id == "study") return find_piece(room, {"chair"}) ? get_in({"chair"}, desk) : stand_at({"desk"});
    if (room.id == "laundry") return stand_at({"washer", "basket"});
    if (room.id == "bathroom") return get_in({"bath"}, bath);
    if (room.id == "garden") return stand_at({"flowers", "tree"});
    if (room.id == "bedroom") return stand_at({"wardrobe", "dresser", "bed"});
    if (room.id == "basement") return stand_at({"shelving", "boxes", "crate"});
    return {};
}

Cell access_cell_for(const FurnitureUse& use, const Room& room) {
    if (!use.piece) return room.free_middle_cell();
    const Piece& piece = *use.piece;
    const Cell middle{piece.x + piece.w / 2, piece.y + piece.h / 2};
    if (use.pose == hoover && !room.is_blocked(middle)) return middle;
    return room.cell_in_front_of(piece).value_or(room.free_middle_cell());
}

// ---- paths ----

// Returns the path from `from` to `to`, including both cells, or an empty path if there is none. A path to the other
// floor contains the cell with the stairs twice, once for each level.
std::vector<HouseCell> path_between(HouseCell from, HouseCell to, const HouseMap& map, std::optional<HouseCell> fip) {
    std::vector<HouseCell> path;
    const auto add_way = [&](int level, Cell start, Cell end) {
        const std::vector<Cell> cells = map.find_path(level, start, {&end, 1}, Walker::human, fip);
        for (const Cell cell : cells) path.push_back({cell, level});
        return !cells.empty();
    };
    bool is_found = false;
    if (from.level == to.level) is_found = add_way(from.level, from.cell, to.cell);
    else is_found = add_way(from.level, from.cell, map.stairs()) && add_way(to.level, map.stairs(), to.cell);
    if (!is_found) path.clear();
    return path;
}

Vec2 column_and_row(Cell cell) { return {double(cell.x), double(cell.y)}; }

}  // namespace

HumanSpot human_spot_for(const HumanState& state, const HouseMap& map) {
    if (state.room == "out") return {.access_cell = {map.plan.front_door, 0}};
    const Room* room = map.plan.room(state.room);
    if (!room) room = map.plan.room("bedroom");  // not every house has a bathroom
    const FurnitureUse use = furniture_use_for(state, *room);
    const HouseCell access_cell{access_cell_for(use, *room), room->level};
    return {.pose = use.pose, .room = room, .piece = use.piece, .access_cell = access_cell};
}

// ---- a new activity ----

void HouseHuman::set_activity(const HouseMap& map, const HumanState& now, bool walks, std::optional<HouseCell> fip) {
    const HumanSpot next_spot = human_spot_for(now, map);
    const bool is_first = state.room.empty();
    state = now;
    if (!is_first && next_spot == spot) return;

    // If the human is already walking, they first finish the step to the next cell.
    HouseCell from = spot.access_cell;
    if (stair_trip) from = {map.stairs(), stair_trip->to_level};
    else if (!path.empty()) from = path.front();

    if (!is_moving()) leaving_piece_ = occupied_piece();
    spot = next_spot;
    std::vector<HouseCell> new_path;
    if (walks && !is_first) new_path = path_between(from, spot.access_cell, map, fip);
    if (new_path.size() > 1) return start_walk(std::move(new_path));

    path.clear();
    stair_trip.reset();
    at = column_and_row(spot.access_cell.cell);
    level = spot.access_cell.level;
    const bool stays_in_cell = !new_path.empty();  // for example, when the human lies down on the sofa where they sat
    if (stays_in_cell) {
        shown_feet_.glide_to(actual_feet());
    } else {
        shown_feet_.jump_to(actual_feet());
        opacity_ = is_in_house() ? 1 : 0;
    }
}

void HouseHuman::start_walk(std::vector<HouseCell> new_path) {
    const bool was_moving = is_moving();
    speed = human_speed(double(new_path.size()));
    path = std::move(new_path);
    if (was_moving) return;

    const HouseCell start = path.front();
    path.erase(path.begin());
    at = column_and_row(start.cell);
    level = start.level;
    shown_feet_.glide_to(actual_feet());  // out of the bed or seat that the human was in
}

// ---- each step ----

void HouseHuman::step(double dt) {
    t_ += dt;
    if (speech) {
        speech->secs_left -= dt;
        if (speech->secs_left <= 0) speech.reset();
    }

    const bool was_moving = is_moving();
    if (stair_trip) step_on_stairs(dt);
    else if (!path.empty()) walk(dt);

    const Vec2 feet = actual_feet();
    const bool has_arrived = was_moving && !is_moving();
    if (has_arrived) shown_feet_.glide_to(feet);  // into the bed or seat that the human walked to
    shown_feet_.step(feet, dt);
    opacity_ = std::clamp(opacity_ + (is_in_house() ? dt : -dt) / FADE_SECONDS, 0.0, 1.0);
}

void HouseHuman::step_on_stairs(double dt) {
    stair_trip->progress += dt / HUMAN_STAIRS_SECONDS;
    if (stair_trip->progress >= 0.5) level = stair_trip->to_level;
    if (stair_trip->progress >= 1) stair_trip.reset();
}

void HouseHuman::walk(double dt) {
    const HouseCell next = path.front();
    if (next.level != level) {
        at = column_and_row(next.cell);
        stair_trip = {.progress = 0, .to_level = next.level};
        path.erase(path.begin());
        return;
    }
    const WalkStep step = human_walk_step(at.x, at.y, next.cell.x, next.cell.y, dt, speed);
    at = {step.x, step.y};
    if (step.dir) dir = step.dir;
    walk_phase += step.walk_phase_step;
    if (step.arrived) path.erase(path.begin());
}

// ---- where they are ----

Cell HouseHuman::cell() const {
    if (!is_moving()) return spot.access_cell.cell;
    return {int(std::floor(at.x + 0.5)), int(std::floor(at.y + 0.5))};
}

std::optional<HouseCell> HouseHuman::standing_cell() const {
    const bool is_standing = !is_moving() && (spot.pose == stand || spot.pose == hoover);
    return is_standing ? std::optional(spot.access_cell) : std::nullopt;
}

Vec2 HouseHuman::actual_feet() const {
    const Piece* piece = spot.piece;
    if (is_moving() || !piece || spot.pose == stand) return middle_of(at) + Vec2{0, FEET_Y};
    const Vec2 middle{(piece->x + piece->w / 2.0) * C, (piece->y + piece->h / 2.0) * C};
    if (spot.pose == hoover) return middle + Vec2{0.6 * C * std::sin(1.3 * t_), FEET_Y};  // to and fro
    if (spot.pose == armchair) return {(piece->x + 0.5) * C, (piece->y + 1) * C - 6};
    return middle;
}

bool HouseHuman::is_getting_in() const {
    const bool has_to_climb = spot.pose == bed || spot.pose == sofa_lie || spot.pose == desk || spot.pose == bath;
    return has_to_climb && !is_moving() && shown_feet_.is_leaping();
}

const Piece* HouseHuman::occupied_piece() const {
    const bool is_inside = !is_moving() && !is_getting_in() && spot.pose != stand && spot.pose != hoover;
    return is_inside ? spot.piece : nullptr;
}

}  // namespace tuft::house
