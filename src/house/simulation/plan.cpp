#include "house/simulation/plan.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "base/random.h"
#include "house/simulation/tables.h"
#include "rules/game_info.h"

namespace tuft::house {
namespace {

constexpr int HALL_WIDTH = 3;                    // in cells
constexpr int MAX_ROOM_HEIGHT = 10;              // in cells
constexpr int MAX_STRETCH_TRIES = 200;           // tries to make the rooms left and right of the hall equally high
constexpr double DOOR_CHANCE = 0.3;              // chance of a door between two neighbours on the same side of the hall
constexpr double END_WINDOW_CHANCE = 0.6;        // chance of a window at the northern or southern end of these rooms
constexpr double SECOND_WINDOW_CHANCE = 0.5;     // chance of a second window in the outer wall of a high room
constexpr int MIN_HEIGHT_FOR_SECOND_WINDOW = 7;  // height of a room in the plan, in cells

Side opposite(Side side) {
    constexpr Side OPPOSITE[] = {Side::S, Side::N, Side::W, Side::E};
    return OPPOSITE[int(side)];
}

bool is_horizontal(Side wall) { return wall == Side::N || wall == Side::S; }

int steps_between(Cell a, Cell b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }

// Returns the cells of a room along one of its walls, from west to east or from north to south.
std::vector<Cell> wall_cells(const Room& room, Side wall) {
    const int east = room.x + room.w - 1, south = room.y + room.h - 1;
    std::vector<Cell> cells;
    if (is_horizontal(wall)) {
        for (int x = room.x; x <= east; x++) cells.push_back({x, wall == Side::N ? room.y : south});
    } else {
        for (int y = room.y; y <= south; y++) cells.push_back({wall == Side::W ? room.x : east, y});
    }
    return cells;
}

std::vector<Cell> cells_of(const Piece& piece) {
    std::vector<Cell> cells;
    for (int y = piece.y; y < piece.y + piece.h; y++)
        for (int x = piece.x; x < piece.x + piece.w; x++) cells.push_back({x, y});
    return cells;
}

// A set of cells within one room.
class CellSet {
public:
    explicit CellSet(const Room& room) : room_(room), has_(size_t(room.w * room.h)) {}

    bool has(Cell c) const { return room_.contains(c) && has_[index(c)]; }
    bool has_any_of(const Piece& piece) const {
        return std::ranges::any_of(cells_of(piece), [&](Cell c) { return has(c); });
    }
    void add(Cell c) { has_[index(c)] = 1; }
    void add(const Piece& piece) {
        for (const Cell c : cells_of(piece)) has_[index(c)] = 1;
    }
    void remove(const Piece& piece) {
        for (const Cell c : cells_of(piece)) has_[index(c)] = 0;
    }

private:
    size_t index(Cell c) const { return size_t((c.y - room_.y) * room_.w + c.x - room_.x); }

    const Room& room_;
    std::vector<uint8_t> has_;
};

// ---- furniture ----

// Places the furniture of one room.
class Furnisher {
public:
    // `blocked_wall_cells` are the cells at the room's north wall where nothing can hang, because of a door or a
    // window.
    Furnisher(Room& room, std::span<const Cell> blocked_wall_cells);

    // Adds a piece at the possible place nearest to the wished one. Adds nothing if there is no possible place.
    void add(const PieceRow& row);

private:
    Cell wished_cell(const PieceRow& row) const;
    std::vector<Cell> places_by_distance(const PieceRow& row) const;
    bool try_place(const Piece& piece);
    bool is_all_reachable(const Piece& new_piece) const;

    Room& room_;
    CellSet occupied_[3];  // one set for each Piece::Layer
    CellSet solid_, doors_;  // the cells of all solid pieces, and the cells at the doors
};

Furnisher::Furnisher(Room& room, std::span<const Cell> blocked_wall_cells)
    : room_(room), occupied_{CellSet(room), CellSet(room), CellSet(room)}, solid_(room), doors_(room) {
    for (const Cell cell : room.door_cells) doors_.add(cell);
    for (const Cell cell : blocked_wall_cells) occupied_[int(Piece::Layer::wall)].add(cell);
}

void Furnisher::add(const PieceRow& row) {
    if (row.w > room_.w || row.h > room_.h) return;
    Piece piece{.id = {}, .kind = row.kind, .w = row.w, .h = row.h, .layer = row.layer};
    piece.is_solid = row.is_solid && row.layer == Piece::Layer::object;
    for (const Cell place : places_by_distance(row)) {
        piece.x = place.x, piece.y = place.y;
        if (!try_place(piece)) continue;

        const auto same_kind = std::ranges::count(room_.furniture, row.kind, &Piece::kind);
        const std::string number = same_kind ? std::to_string(same_kind + 1) : "";
        piece.id = std::string(room_.id) + "." + std::string(row.kind) + number;
        const auto covers_cell_below = [&](Cell door) { return piece.covers(door + Cell{0, 1}); };
        const bool is_below_door = std::ranges::any_of(room_.door_cells, covers_cell_below);
        piece.has_reduced_height = piece.y == room_.y || is_below_door;
        room_.furniture.push_back(piece);
        return;
    }
}

// Returns the cell in which the piece's north-western corner should be, if possible.
Cell Furnisher::wished_cell(const PieceRow& row) const {
    if (row.kind == "chair") {  // stands at the desk, which has already been placed
        const auto desk = std::ranges::find(room_.furniture, "desk", &Piece::kind);
        const auto at_desk = desk != room_.furniture.end() ? room_.cell_in_front_of(*desk) : std::nullopt;
        if (at_desk) return *at_desk;
    }
    const double x = room_.is_mirrored ? 1 - row.wish_x : row.wish_x;
    const double y = row.layer == Piece::Layer::wall ? 0 : row.wish_y;
    return {room_.x + int(std::floor(x * (room_.w - row.w) + 0.5)),
            room_.y + int(std::floor(y * (room_.h - row.h) + 0.5))};
}

// Returns all cells where the piece's north-western corner can be without the piece leaving the room. The cells nearest
// to wished_cell() come first.
std::vector<Cell> Furnisher::places_by_distance(const PieceRow& row) const {
    const int last_x = room_.x + room_.w - row.w;
    const int last_y = row.layer == Piece::Layer::wall ? room_.y : room_.y + room_.h - row.h;
    std::vector<Cell> places;
    for (int y = room_.y; y <= last_y; y++)
        for (int x = room_.x; x <= last_x; x++) places.push_back({x, y});
    const Cell wished = wished_cell(row);
    std::ranges::stable_sort(places, {}, [&](Cell c) { return steps_between(c, wished); });
    return places;
}

// Marks the piece's cells as occupied. If the piece can't be there, changes nothing and returns false.
bool Furnisher::try_place(const Piece& piece) {
    CellSet& same_layer = occupied_[int(piece.layer)];
    if (same_layer.has_any_of(piece)) return false;
    const bool may_be_at_door = piece.layer != Piece::Layer::object || piece.kind == "stairs";
    if (!may_be_at_door && doors_.has_any_of(piece)) return false;
    if (piece.is_solid) {
        solid_.add(piece);
        if (!is_all_reachable(piece)) {
            solid_.remove(piece);
            return false;
        }
    }
    same_layer.add(piece);
    return true;
}

// Returns whether there is a way from the room's first door to all its other doors, to all free cells, and to a cell
// beside each solid piece, including the new one.
bool Furnisher::is_all_reachable(const Piece& new_piece) const {
    if (room_.door_cells.empty()) return true;
    const Cell start = room_.door_cells[0];
    if (solid_.has(start)) return false;

    const auto is_blocked = [&](int x, int y) { return solid_.has({room_.x + x, room_.y + y}); };
    const std::vector<uint8_t> reached =
        reachable_cells(room_.w, room_.h, is_blocked, {start.x - room_.x, start.y - room_.y});
    const auto is_reached = [&](Cell c) {
        return room_.contains(c) && reached[size_t((c.y - room_.y) * room_.w + c.x - room_.x)] && !solid_.has(c);
    };
    for (int y = room_.y; y < room_.y + room_.h; y++)
        for (int x = room_.x; x < room_.x + room_.w; x++)
            if (!solid_.has({x, y}) && !is_reached({x, y})) return false;
    if (!std::ranges::all_of(room_.door_cells, is_reached)) return false;

    const auto is_usable = [&](const Piece& piece) {
        for (int x = piece.x; x < piece.x + piece.w; x++)
            if (is_reached({x, piece.y - 1}) || is_reached({x, piece.y + piece.h})) return true;
        for (int y = piece.y; y < piece.y + piece.h; y++)
            if (is_reached({piece.x - 1, y}) || is_reached({piece.x + piece.w, y})) return true;
        return false;
    };
    const auto stays_usable = [&](const Piece& piece) { return !piece.is_solid || is_usable(piece); };
    return is_usable(new_piece) && std::ranges::all_of(room_.furniture, stays_usable);
}

// ---- the house ----

// Builds a house: the hall in the middle, a column of rooms on each side of it, the garden along the north, and the
// basement below the hall.
class Builder {
public:
    explicit Builder(uint32_t seed) : random_{seed ^ 0x4D06} { plan_.seed = seed; }
    HousePlan build();

private:
    // The types of rooms on one side of the hall, from north to south.
    using Column = std::vector<std::string_view>;
    // The position of a room among the rooms on its side of the hall.
    struct ColumnPlace {
        Side outer_wall = Side::W;  // the wall on the side that isn't next to the hall
        bool is_first = false, is_last = false;
    };
    struct CellBox {
        int x, y, w, h;
    };
    // The wall on one side of a cell, with a door or a window in it.
    struct WallPart {
        size_t room;
        Cell cell;
        Side wall;
        bool operator==(const WallPart&) const = default;
    };

    // ---- random choices. Their number and order must stay the same, or every player's house would change.
    int random_int(int min, int max) { return min + int(random_() * (max - min + 1)); }
    bool random_bool(double chance) { return random_() < chance; }
    template <class List>
    auto& random_item(List& list) { return list[size_t(random_() * double(list.size()))]; }
    template <class List>
    void shuffle(List& list) {
        for (size_t i = list.size() - 1; i > 0; i--) std::swap(list[i], list[size_t(random_() * double(i + 1))]);
    }

    // ---- rooms
    void choose_rooms();
    std::vector<int> random_heights(const Column& column);
    void stretch(std::vector<int>& heights, int total);
    void add_rooms();
    void add_column(const Column& column, const std::vector<int>& heights, int x, int w, Side outer_wall);
    Room& add_room(std::string_view type, CellBox box, std::optional<ColumnPlace> place = {});
    size_t index_of(std::string_view id) const { return size_t(plan_.room(id) - plan_.rooms.data()); }

    // ---- doors
    void add_doors();
    void add_hall_doors();
    void add_doors_within_columns();
    void add_door(Door::Kind kind, size_t room_a, size_t room_b, Cell cell_a, Cell cell_b);
    void use_wall(size_t room, Cell cell, Side wall) { used_walls_.push_back({room, cell, wall}); }
    bool is_wall_used(size_t room, Cell cell, Side wall) const;

    // ---- windows
    void add_windows();
    void add_column_windows(size_t room, ColumnPlace place);
    void add_window(size_t room, Side wall, int length, int min_gap = 1);

    void furnish(Room& room);

    // ---- mini-games
    void add_hotspots();
    void add_game_at_window(const GameSpot& spot);
    void add_game_at_piece(const GameSpot& spot);
    Hotspot& add_hotspot(const GameSpot& spot, const Room& room, Cell cell);

    HousePlan plan_;
    Mulberry32 random_;
    int left_w_ = 0, right_w_ = 0, garden_h_ = 0;    // in cells; left is west of the hall
    Column left_, right_;
    bool are_stairs_left_ = false;                   // whether the stairs are on the hall's west side
    int stairs_x_ = 0;
    std::vector<std::optional<ColumnPlace>> column_places_;  // for each room; empty for hall, garden and basement
    std::vector<WallPart> used_walls_;               // all parts of walls with a door or a window
};

HousePlan Builder::build() {
    choose_rooms();
    add_rooms();
    add_doors();
    add_windows();
    for (Room& room : plan_.rooms) furnish(room);
    add_hotspots();
    return std::move(plan_);
}

// ---- rooms ----

void Builder::choose_rooms() {
    left_w_ = random_int(7, 9), right_w_ = random_int(7, 9), garden_h_ = random_int(5, 7);
    const int max_left = random_int(3, 4), max_right = random_int(3, 4);  // numbers of rooms on each side of the hall

    Column types = {"lounge", "bedroom", "sunroom", "study", "laundry"};
    Column optional_types(std::begin(OPTIONAL_ROOMS), std::end(OPTIONAL_ROOMS));
    shuffle(optional_types);
    const int other_rooms = max_left + max_right - 1;  // all except the kitchen
    for (size_t i = 0; int(types.size()) < other_rooms; i++) types.push_back(optional_types[i]);
    shuffle(types);

    // The kitchen is the northernmost room on its side of the hall, because its back door leads to the garden.
    (random_bool(0.5) ? left_ : right_).push_back("kitchen");
    for (const std::string_view type : types) {
        const bool is_left_full = int(left_.size()) >= max_left, is_right_full = int(right_.size()) >= max_right;
        const bool goes_left = !is_left_full && (is_right_full || random_bool(0.5));
        (goes_left ? left_ : right_).push_back(type);
    }
}

std::vector<int> Builder::random_heights(const Column& column) {
    std::vector<int> heights;
    for (const std::string_view type : column) heights.push_back(random_int(room_type(type).min_h, 7));
    return heights;
}

static int sum(const std::vector<int>& numbers) { return std::accumulate(numbers.begin(), numbers.end(), 0); }

// Makes random rooms on one side of the hall higher, until their heights add up to `total` if possible.
void Builder::stretch(std::vector<int>& heights, int total) {
    for (int tries = 0; sum(heights) < total && tries < MAX_STRETCH_TRIES; tries++) {
        int& height = heights[size_t(random_int(0, int(heights.size()) - 1))];
        if (height < MAX_ROOM_HEIGHT) height++;
    }
}

void Builder::add_rooms() {
    std::vector<int> left_heights = random_heights(left_), right_heights = random_heights(right_);
    const int house_h = std::max(sum(left_heights), sum(right_heights));
    stretch(left_heights, house_h);
    stretch(right_heights, house_h);
    are_stairs_left_ = random_bool(0.5);

    const int top = garden_h_, hall_x = left_w_;
    plan_.width = left_w_ + HALL_WIDTH + right_w_;
    plan_.height = garden_h_ + house_h;
    add_room("garden", {0, 0, plan_.width, garden_h_}).is_outdoor = true;
    // In tables.cpp, the stairs are on the west side of the hall and the basement. If they are on the east side of this
    // house, both rooms are mirrored.
    add_room("hall", {hall_x, top, HALL_WIDTH, house_h}).is_mirrored = !are_stairs_left_;
    add_column(left_, left_heights, 0, left_w_, Side::W);
    add_column(right_, right_heights, hall_x + HALL_WIDTH, right_w_, Side::E);

    stairs_x_ = are_stairs_left_ ? hall_x : hall_x + HALL_WIDTH - 1;
    const int basement_w = random_int(7, 10), basement_h = random_int(5, 7);
    const int basement_x = are_stairs_left_ ? stairs_x_ : stairs_x_ - basement_w + 1;
    Room& basement = add_room("basement", {basement_x, top, basement_w, basement_h});
    basement.is_mirrored = !are_stairs_left_;
    basement.level = -1;
}

void Builder::add_column(const Column& column, const std::vector<int>& heights, int x, int w, Side outer_wall) {
    int y = garden_h_;
    for (size_t i = 0; i < column.size(); i++) {
        const ColumnPlace place{.outer_wall = outer_wall, .is_first = i == 0, .is_last = i + 1 == column.size()};
        add_room(column[i], {x, y, w, heights[i]}, place);
        y += heights[i];
    }
}

Room& Builder::add_room(std::string_view type_id, CellBox box, std::optional<ColumnPlace> place) {
    const RoomType& type = room_type(type_id);
    Room room;
    room.id = type.id, room.name = type.name;
    room.x = box.x, room.y = box.y, room.w = box.w, room.h = box.h;
    room.furnishing = random_int(0, int(type.furnishings.size()) - 1);
    room.is_mirrored = random_bool(0.5);
    room.tint = random_int(0, 3);
    column_places_.push_back(place);
    return plan_.rooms.emplace_back(std::move(room));
}

// ---- doors ----

void Builder::add_doors() {
    add_hall_doors();
    add_doors_within_columns();

    const size_t hall = index_of("hall"), kitchen = index_of("kitchen");
    const Room& kitchen_room = plan_.rooms[kitchen];
    const int x = random_int(kitchen_room.x + 1, kitchen_room.x + kitchen_room.w - 2);
    add_door(Door::Kind::back, kitchen, index_of("garden"), {x, kitchen_room.y}, {x, kitchen_room.y - 1});

    const Room& hall_room = plan_.rooms[hall];
    const int top = hall_room.y, bottom = top + hall_room.h - 1, west = hall_room.x, east = west + HALL_WIDTH - 1;
    add_door(Door::Kind::stairs, hall, index_of("basement"), {stairs_x_, top}, {stairs_x_, top});
    plan_.front_door = {west + 1, bottom};
    plan_.den_door = {are_stairs_left_ ? east : west, top};
    use_wall(hall, plan_.front_door, Side::S);
    use_wall(hall, plan_.den_door, Side::N);
}

// Adds a door between the hall and each of the rooms to its left and right.
void Builder::add_hall_doors() {
    const size_t hall = index_of("hall");
    const int west = plan_.rooms[hall].x, east = west + HALL_WIDTH - 1, below_stairs = plan_.rooms[hall].y + 2;
    for (size_t i = 0; i < plan_.rooms.size(); i++) {
        if (!column_places_[i]) continue;
        const Room& room = plan_.rooms[i];
        const bool is_left = column_places_[i]->outer_wall == Side::W;
        const bool is_at_stairs = is_left == are_stairs_left_;
        const int min_y = is_at_stairs ? std::max(room.y + 1, below_stairs) : room.y + 1;
        const int y = random_int(min_y, room.y + room.h - 2);
        const Cell in_room{is_left ? room.x + room.w - 1 : room.x, y}, in_hall{is_left ? west : east, y};
        add_door(Door::Kind::door, i, hall, in_room, in_hall);
    }
}

// Adds doors between some of the rooms that are neighbours on the same side of the hall.
void Builder::add_doors_within_columns() {
    for (size_t i = 0; i < plan_.rooms.size(); i++) {
        const auto& place = column_places_[i];
        if (!place || place->is_last || !random_bool(DOOR_CHANCE)) continue;
        const Room& room = plan_.rooms[i];
        const int x = random_int(room.x + 1, room.x + room.w - 2), south = room.y + room.h - 1;
        add_door(Door::Kind::door, i, i + 1, {x, south}, {x, south + 1});
    }
}

void Builder::add_door(Door::Kind kind, size_t room_a, size_t room_b, Cell cell_a, Cell cell_b) {
    const size_t index = plan_.doors.size();
    plan_.doors.push_back({.id = "d" + std::to_string(index),
                           .kind = kind,
                           .room_a = plan_.rooms[room_a].id,
                           .room_b = plan_.rooms[room_b].id,
                           .cell_a = cell_a,
                           .cell_b = cell_b});
    for (const size_t room : {room_a, room_b}) plan_.rooms[room].doors.push_back(index);
    if (kind == Door::Kind::stairs) return;

    Side wall = cell_a.y < cell_b.y ? Side::S : Side::N;
    if (cell_a.x != cell_b.x) wall = cell_a.x < cell_b.x ? Side::E : Side::W;
    use_wall(room_a, cell_a, wall);
    use_wall(room_b, cell_b, opposite(wall));
}

bool Builder::is_wall_used(size_t room, Cell cell, Side wall) const {
    return std::ranges::count(used_walls_, WallPart{room, cell, wall}) > 0;
}

// ---- windows ----

void Builder::add_windows() {
    for (size_t i = 0; i < plan_.rooms.size(); i++) {
        const Room& room = plan_.rooms[i];
        if (room.is_outdoor) continue;
        if (const auto& place = column_places_[i]) {
            add_column_windows(i, *place);
        } else {
            // The hall is so narrow that its window has to be right beside the cat flap.
            const int min_gap = room.id == "hall" ? 0 : 1;
            add_window(i, Side::N, 1, min_gap);
        }
    }
}

void Builder::add_column_windows(size_t index, ColumnPlace place) {
    const Room& room = plan_.rooms[index];
    const bool is_sunroom = room.id == "sunroom";
    if (is_sunroom) {
        add_window(index, place.outer_wall, std::min(3, room.h - 2));
    } else {
        add_window(index, place.outer_wall, random_int(1, 2));
        const bool is_high = room.h >= MIN_HEIGHT_FOR_SECOND_WINDOW;
        if (is_high && random_bool(SECOND_WINDOW_CHANCE)) add_window(index, place.outer_wall, 1);
    }
    if (place.is_first && random_bool(END_WINDOW_CHANCE)) add_window(index, Side::N, 1);
    if (place.is_last && (random_bool(END_WINDOW_CHANCE) || is_sunroom))
        add_window(index, Side::S, is_sunroom ? 2 : 1);
    if (room.windows.empty()) add_window(index, place.outer_wall, 1);
}

// Adds a window at a random place in the wall. The place isn't at a corner, and at least `min_gap` cells away from
// doors and other windows. Adds nothing if there is no such place.
void Builder::add_window(size_t room, Side wall, int length, int min_gap) {
    const std::vector<Cell> cells = wall_cells(plan_.rooms[room], wall);
    const int count = int(cells.size());
    const auto is_free = [&](int first) {
        const int begin = std::max(0, first - min_gap), end = std::min(count, first + length + min_gap);
        for (int i = begin; i < end; i++)
            if (is_wall_used(room, cells[size_t(i)], wall)) return false;
        return true;
    };
    std::vector<int> places;
    for (int first = 1; first + length <= count - 1; first++)
        if (is_free(first)) places.push_back(first);
    if (places.empty()) return;

    const int first = random_item(places);
    for (int i = first; i < first + length; i++) use_wall(room, cells[size_t(i)], wall);
    const size_t index = plan_.windows.size();
    const Cell at = cells[size_t(first)];
    plan_.windows.push_back({.id = "w" + std::to_string(index),
                             .room = plan_.rooms[room].id,
                             .wall = wall,
                             .x = at.x,
                             .y = at.y,
                             .length = length});
    plan_.rooms[room].windows.push_back(index);
}

// ---- furniture ----

void Builder::furnish(Room& room) {
    for (const size_t i : room.doors) {
        const Door& door = plan_.doors[i];
        room.door_cells.push_back(door.room_a == room.id ? door.cell_a : door.cell_b);
    }
    if (room.id == "hall") room.door_cells.insert(room.door_cells.end(), {plan_.front_door, plan_.den_door});

    std::vector<Cell> blocked_wall_cells;
    for (const WallPart& part : used_walls_)
        if (part.wall == Side::N && &plan_.rooms[part.room] == &room) blocked_wall_cells.push_back(part.cell);

    Furnisher furnisher(room, blocked_wall_cells);
    for (const PieceRow& row : room_type(room.id).furnishings[size_t(room.furnishing)]) furnisher.add(row);
}

// ---- where games begin ----

// Returns whether the Fip can stand on the cell, or beside it in the same room.
static bool is_approachable(const Room& room, Cell cell) {
    const auto is_free = [&](Cell c) { return room.contains(c) && !room.is_blocked(c); };
    return !room.is_blocked(cell) || std::ranges::any_of(GRID_DIRS, [&](Cell step) { return is_free(cell + step); });
}

void Builder::add_hotspots() {
    for (const GameSpot& spot : game_spots()) {
        if (spot.window_rooms.empty()) add_game_at_piece(spot);
        else add_game_at_window(spot);
    }
}

Hotspot& Builder::add_hotspot(const GameSpot& spot, const Room& room, Cell cell) {
    Hotspot hotspot{.id = std::string(spot.game),
                    .game = spot.game,
                    .mode = spot.mode,
                    .room = room.id,
                    .level = room.level,
                    .cell = cell,
                    .piece_id = {},
                    .window_id = {},
                    .opening_rule = spot.game};
    for (const GameMode& mode : find_game_info(spot.game)->modes) {
        if (mode.id != spot.mode) continue;
        hotspot.id += "_" + std::string(mode.id);
        hotspot.opening_rule = mode.gate;
    }
    return plan_.hotspots.emplace_back(std::move(hotspot));
}

// Makes a game begin at a random window. If the Fip can't get to that window, the game begins at another one that the
// Fip can get to.
void Builder::add_game_at_window(const GameSpot& spot) {
    std::vector<const Room*> rooms;
    for (const std::string_view id : spot.window_rooms)
        if (const Room* room = plan_.room(id); room && !room->windows.empty()) rooms.push_back(room);
    const Room* chosen_room = random_item(rooms);
    const size_t chosen = chosen_room->windows[size_t(random_int(0, int(chosen_room->windows.size()) - 1))];

    // The windows to try: first the chosen one, then the others of its room, then those of the other rooms.
    std::vector<size_t> windows = {chosen};
    for (const size_t window : chosen_room->windows)
        if (window != chosen) windows.push_back(window);
    for (const Room* room : rooms)
        if (room != chosen_room) windows.insert(windows.end(), room->windows.begin(), room->windows.end());

    for (const size_t i : windows) {
        const Window& window = plan_.windows[i];
        const Room& room = *plan_.room(window.room);
        for (const Cell cell : window.cells()) {
            if (!is_approachable(room, cell)) continue;
            add_hotspot(spot, room, cell).window_id = window.id;
            return;
        }
    }
    const Window& window = plan_.windows[chosen];
    add_hotspot(spot, *chosen_room, {window.x, window.y}).window_id = window.id;
}

// Makes a game begin at a piece of furniture, on the cell of the piece that GameSpot::dx and dy select. If the Fip
// can't get to that cell, the game begins on the nearest cell of the piece that the Fip can get to.
void Builder::add_game_at_piece(const GameSpot& spot) {
    const Room* room = plan_.room(spot.room);
    if (!room) return;
    const auto piece = std::ranges::find(room->furniture, spot.piece_kind, &Piece::kind);
    if (piece == room->furniture.end()) return;

    const int dx = std::min(spot.dx, piece->w - 1), dy = std::min(spot.dy, piece->h - 1);
    const Cell wished{piece->x + (room->is_mirrored ? piece->w - 1 - dx : dx), piece->y + dy};
    std::vector<Cell> cells = cells_of(*piece);
    std::ranges::stable_sort(cells, {}, [&](Cell c) { return steps_between(c, wished); });
    const auto best = std::ranges::find_if(cells, [&](Cell c) { return is_approachable(*room, c); });
    add_hotspot(spot, *room, best == cells.end() ? wished : *best).piece_id = piece->id;
}

}  // namespace

// ---- the plan's own functions ----

std::vector<Cell> Window::cells() const {
    std::vector<Cell> cells;
    for (int i = 0; i < length; i++) cells.push_back(is_horizontal(wall) ? Cell{x + i, y} : Cell{x, y + i});
    return cells;
}

bool Room::is_blocked(Cell c) const {
    return std::ranges::any_of(furniture, [&](const Piece& piece) { return piece.is_solid && piece.covers(c); });
}

template <class Use>
static void for_each_cell(const Room& room, Use&& use) {
    for (int y = room.y; y < room.y + room.h; y++)
        for (int x = room.x; x < room.x + room.w; x++) use(Cell{x, y});
}

Cell Room::free_middle_cell() const {
    const Cell middle{x + w / 2, y + h / 2};
    Cell best{x, y};
    int best_steps = w + h;
    for_each_cell(*this, [&](Cell c) {
        const int steps = steps_between(c, middle);
        if (steps >= best_steps || is_blocked(c)) return;
        best = c;
        best_steps = steps;
    });
    return best;
}

std::optional<Cell> Room::cell_in_front_of(const Piece& piece) const {
    const auto is_beside = [&](Cell c) {
        const bool is_in_columns = c.x >= piece.x && c.x < piece.x + piece.w;
        const bool is_in_rows = c.y >= piece.y && c.y < piece.y + piece.h;
        const bool is_west_or_east = c.x == piece.x - 1 || c.x == piece.x + piece.w;
        const bool is_north_or_south = c.y == piece.y - 1 || c.y == piece.y + piece.h;
        return (is_in_rows && is_west_or_east) || (is_in_columns && is_north_or_south);
    };
    const auto columns_from_middle = [&](Cell c) { return std::abs(c.x - (piece.x + piece.w / 2.0 - 0.5)); };
    const auto is_better = [&](Cell a, Cell b) {
        return a.y > b.y || (a.y == b.y && columns_from_middle(a) < columns_from_middle(b));
    };
    std::optional<Cell> best;
    for_each_cell(*this, [&](Cell c) {
        if (is_beside(c) && !is_blocked(c) && (!best || is_better(c, *best))) best = c;
    });
    return best;
}

const Room* HousePlan::room(std::string_view id) const {
    const auto found = std::ranges::find(rooms, id, &Room::id);
    return found == rooms.end() ? nullptr : &*found;
}

const Room* HousePlan::room_at(Cell cell, int level) const {
    const auto found =
        std::ranges::find_if(rooms, [&](const Room& room) { return room.level == level && room.contains(cell); });
    return found == rooms.end() ? nullptr : &*found;
}

HousePlan make_plan(uint32_t seed) { return Builder(seed).build(); }

}  // namespace tuft::house
