#include "house/simulation/plan.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "base/random.h"
#include "house/simulation/tables.h"
#include "rules/game_info.h"

namespace tuft::house {
namespace {

constexpr int HALL_W = 3, TALLEST = 10, TRIES = 200;

Side across(Side side) {
    constexpr Side OPPOSITE[] = {Side::S, Side::N, Side::W, Side::E};
    return OPPOSITE[int(side)];
}

// The cells of a room along one of its walls, from the west or the north.
std::vector<Cell> wall_cells(const Room& room, Side wall) {
    std::vector<Cell> cells;
    const bool level = wall == Side::N || wall == Side::S;
    for (int i = 0; i < (level ? room.w : room.h); i++)
        cells.push_back(level ? Cell{room.x + i, wall == Side::N ? room.y : room.y + room.h - 1} : Cell{wall == Side::W ? room.x : room.x + room.w - 1, room.y + i});
    return cells;
}

// The cells of one room, as a set.
class Cells {
public:
    explicit Cells(const Room& room) : room_(room), on_(size_t(room.w * room.h)) {}
    bool has(Cell c) const { return room_.contains(c) && on_[at(c)]; }
    void add(const Piece& piece, bool on = true) {
        for (int y = piece.y; y < piece.y + piece.h; y++)
            for (int x = piece.x; x < piece.x + piece.w; x++) on_[at({x, y})] = on;
    }
    void add(Cell c) { on_[at(c)] = 1; }
    bool meets(const Piece& piece) const {
        for (int y = piece.y; y < piece.y + piece.h; y++)
            for (int x = piece.x; x < piece.x + piece.w; x++)
                if (on_[at({x, y})]) return true;
        return false;
    }

private:
    size_t at(Cell c) const { return size_t((c.y - room_.y) * room_.w + c.x - room_.x); }
    const Room& room_;
    std::vector<uint8_t> on_;
};

// Whether one can walk from the room's first door to its other doors, to all free cells, and up to each solid piece.
bool all_reachable(const Room& room, const Cells& solid, const Piece& newest) {
    if (room.door_cells.empty()) return true;
    const Cell first = room.door_cells[0];
    if (solid.has(first)) return false;
    const auto blocked = [&](int x, int y) { return solid.has({room.x + x, room.y + y}); };
    const std::vector<uint8_t> reached = reachable_cells(room.w, room.h, blocked, {first.x - room.x, first.y - room.y});
    const auto is_reached = [&](Cell c) { return room.contains(c) && reached[size_t((c.y - room.y) * room.w + c.x - room.x)] && !solid.has(c); };
    for (int y = room.y; y < room.y + room.h; y++)
        for (int x = room.x; x < room.x + room.w; x++)
            if (!solid.has({x, y}) && !is_reached({x, y})) return false;
    for (const Cell& door : room.door_cells)
        if (!is_reached(door)) return false;
    const auto touched = [&](const Piece& piece) {
        for (int x = piece.x; x < piece.x + piece.w; x++)
            if (is_reached({x, piece.y - 1}) || is_reached({x, piece.y + piece.h})) return true;
        for (int y = piece.y; y < piece.y + piece.h; y++)
            if (is_reached({piece.x - 1, y}) || is_reached({piece.x + piece.w, y})) return true;
        return false;
    };
    return touched(newest) && std::ranges::all_of(room.furniture, [&](const Piece& piece) { return !piece.is_solid || touched(piece); });
}

// Where a room stands beside the hall.
struct InColumn {
    Side outer = Side::N;  // the wall away from the hall; N: it is in no column
    bool top = false, bottom = false;
};

class Builder {
public:
    explicit Builder(uint32_t seed) : random_{seed ^ 0x4D06} { plan_.seed = seed; }
    HousePlan build();

private:
    using Column = std::vector<std::string_view>;

    // ---- chance. The order of draws is the house: one more or less, and every house is another one.
    int rint(int low, int high) { return low + int(random_() * (high - low + 1)); }
    bool chance(double p) { return random_() < p; }
    template <class List>
    auto& pick(List& list) { return list[size_t(random_() * double(list.size()))]; }
    template <class List>
    void shuffle(List& list) {
        for (size_t i = list.size() - 1; i > 0; i--) std::swap(list[i], list[size_t(random_() * double(i + 1))]);
    }

    void choose_rooms();
    std::vector<int> heights(const Column& column);
    Room& add_room(std::string_view type, int x, int y, int w, int h, InColumn where = {}, std::optional<bool> mirror = {});
    void add_column(const Column& column, const std::vector<int>& heights, int x, int w, Side outer);
    void add_rooms();

    void add_door(Door::Kind kind, size_t a, size_t b, Cell at_a, Cell at_b);
    void add_doors();
    void take(size_t room, Cell cell, Side side) { taken_.push_back({room, cell, side}); }
    bool is_taken(size_t room, Cell cell, Side side) const;

    void add_window(size_t room, Side wall, int length, bool big = false, bool high = false, bool tight = false);
    void add_windows();

    void furnish(Room& room);
    void add_hotspots();
    bool approachable(const Room& room, Cell cell) const;
    void add_game_at_window(const GameSpot& spot);
    void add_game_at_piece(const GameSpot& spot);
    void add_hotspot(const GameSpot& spot, const Room& room, Cell at, std::string anchor, std::string window);

    size_t index_of(std::string_view id) const { return size_t(plan_.room(id) - plan_.rooms.data()); }

    struct Taken {
        size_t room;
        Cell cell;
        Side side;
        bool operator==(const Taken&) const = default;
    };

    HousePlan plan_;
    Mulberry32 random_;
    int left_w_ = 0, right_w_ = 0, garden_h_ = 0, most_left_ = 0, most_right_ = 0;
    Column left_, right_;
    bool kitchen_left_ = false, stairs_left_ = false;
    int stairs_x_ = 0;
    std::vector<InColumn> where_;  // for each room
    std::vector<Taken> taken_;     // walls that have a door or a window
};

void Builder::choose_rooms() {
    left_w_ = rint(7, 9), right_w_ = rint(7, 9), garden_h_ = rint(5, 7);
    most_left_ = rint(3, 4), most_right_ = rint(3, 4);

    Column types = {"lounge", "bedroom", "sunroom", "study", "laundry"}, extras(std::begin(OPTIONAL_ROOMS), std::end(OPTIONAL_ROOMS));
    shuffle(extras);
    for (size_t i = 0; int(types.size()) + 1 < most_left_ + most_right_; i++) types.push_back(extras[i]);
    shuffle(types);
    kitchen_left_ = chance(0.5);
    (kitchen_left_ ? left_ : right_).push_back("kitchen");
    for (const std::string_view type : types) {
        const bool left_has_room = int(left_.size()) < most_left_, right_is_full = int(right_.size()) >= most_right_;
        (left_has_room && (right_is_full || chance(0.5)) ? left_ : right_).push_back(type);
    }
}

std::vector<int> Builder::heights(const Column& column) {
    std::vector<int> all;
    for (const std::string_view type : column) all.push_back(rint(std::max(5, room_type(type).min_h), 7));
    return all;
}

static int sum(const std::vector<int>& all) { return std::accumulate(all.begin(), all.end(), 0); }

Room& Builder::add_room(std::string_view type, int x, int y, int w, int h, InColumn where, std::optional<bool> mirror) {
    const RoomType& row = room_type(type);
    Room room;
    room.id = row.id, room.name = row.name;
    room.x = x, room.y = y, room.w = w, room.h = h;
    room.furnishing = rint(0, int(row.furnishings.size()) - 1);
    room.is_mirrored = chance(0.5);
    if (mirror) room.is_mirrored = *mirror;
    room.tint = rint(0, 3);
    where_.push_back(where);
    return plan_.rooms.emplace_back(std::move(room));
}

void Builder::add_column(const Column& column, const std::vector<int>& heights, int x, int w, Side outer) {
    int y = garden_h_;
    for (size_t i = 0; i < column.size(); i++) {
        add_room(column[i], x, y, w, heights[i], {outer, i == 0, i + 1 == column.size()});
        y += heights[i];
    }
}

void Builder::add_rooms() {
    std::vector<int> left = heights(left_), right = heights(right_);
    const int tall = std::max(sum(left), sum(right));
    for (std::vector<int>* column : {&left, &right})
        for (int tries = 0; sum(*column) < tall && tries < TRIES; tries++)
            if (int& h = (*column)[size_t(rint(0, int(column->size()) - 1))]; h < TALLEST) h++;
    stairs_left_ = chance(0.5);

    const int top = garden_h_, hall_x = left_w_;
    plan_.width = left_w_ + HALL_W + right_w_, plan_.height = garden_h_ + tall;
    add_room("garden", 0, 0, plan_.width, garden_h_).is_outdoor = true;
    add_room("hall", hall_x, top, HALL_W, tall, {}, !stairs_left_);
    add_column(left_, left, 0, left_w_, Side::W);
    add_column(right_, right, hall_x + HALL_W, right_w_, Side::E);
    stairs_x_ = stairs_left_ ? hall_x : hall_x + 2;
    const int w = rint(7, 10), h = rint(5, 7);
    add_room("basement", stairs_left_ ? stairs_x_ : stairs_x_ - w + 1, top, w, h, {}, !stairs_left_).level = -1;
}

// ---- doors ----

void Builder::add_door(Door::Kind kind, size_t a, size_t b, Cell at_a, Cell at_b) {
    const size_t index = plan_.doors.size();
    plan_.doors.push_back({"d" + std::to_string(index), kind, plan_.rooms[a].id, plan_.rooms[b].id, at_a, at_b});
    for (const size_t room : {a, b}) plan_.rooms[room].doors.push_back(index);
    if (kind == Door::Kind::stairs) return;
    const Side side = at_a.x < at_b.x ? Side::E : at_a.x > at_b.x ? Side::W : at_a.y < at_b.y ? Side::S : Side::N;
    take(a, at_a, side);
    take(b, at_b, across(side));
}

void Builder::add_doors() {
    const size_t hall = index_of("hall");
    const int hall_x = plan_.rooms[hall].x, top = plan_.rooms[hall].y, bottom = top + plan_.rooms[hall].h - 1;
    for (size_t i = 0; i < plan_.rooms.size(); i++) {
        const Room& room = plan_.rooms[i];
        if (where_[i].outer == Side::N) continue;
        const bool left = where_[i].outer == Side::W;
        const int low = left == stairs_left_ ? std::max(room.y + 1, top + 2) : room.y + 1;  // not into the stairs
        const int y = rint(low, room.y + room.h - 2);
        add_door(Door::Kind::door, i, hall, {left ? room.x + room.w - 1 : room.x, y}, {left ? hall_x : hall_x + 2, y});
    }
    for (size_t i = 0; i + 1 < plan_.rooms.size(); i++) {
        if (where_[i].outer == Side::N || where_[i].bottom || !chance(0.3)) continue;
        const Room& upper = plan_.rooms[i];
        const int x = rint(upper.x + 1, upper.x + upper.w - 2);
        add_door(Door::Kind::door, i, i + 1, {x, upper.y + upper.h - 1}, {x, upper.y + upper.h});
    }
    const size_t kitchen = index_of("kitchen");
    const Room& cooking = plan_.rooms[kitchen];
    const int x = rint(cooking.x + 1, cooking.x + cooking.w - 2);
    add_door(Door::Kind::back, kitchen, index_of("garden"), {x, cooking.y}, {x, cooking.y - 1});
    add_door(Door::Kind::stairs, hall, index_of("basement"), {stairs_x_, top}, {stairs_x_, top});

    plan_.front_door = {hall_x + 1, bottom};
    plan_.den_door = {stairs_left_ ? hall_x + 2 : hall_x, top};
    take(hall, plan_.front_door, Side::S);
    take(hall, plan_.den_door, Side::N);
}

bool Builder::is_taken(size_t room, Cell cell, Side side) const { return std::ranges::count(taken_, Taken{room, cell, side}) > 0; }

// ---- windows ----

void Builder::add_window(size_t room, Side wall, int length, bool big, bool high, bool tight) {
    const std::vector<Cell> cells = wall_cells(plan_.rooms[room], wall);
    const int n = int(cells.size()), gap = tight ? 0 : 1;
    std::vector<int> free;
    for (int i = 1; i + length <= n - 1; i++) {
        bool taken = false;
        for (int j = std::max(0, i - gap); j < std::min(n, i + length + gap); j++) taken |= is_taken(room, cells[size_t(j)], wall);
        if (!taken) free.push_back(i);
    }
    if (free.empty()) return;
    const int first = pick(free);
    for (int i = first; i < first + length; i++) take(room, cells[size_t(i)], wall);
    const size_t index = plan_.windows.size();
    const Cell at = cells[size_t(first)];
    plan_.windows.push_back({"w" + std::to_string(index), plan_.rooms[room].id, wall, at.x, at.y, length, high, big});
    plan_.rooms[room].windows.push_back(index);
}

void Builder::add_windows() {
    for (size_t i = 0; i < plan_.rooms.size(); i++) {
        const Room& room = plan_.rooms[i];
        if (room.is_outdoor) continue;
        const auto [outer, top, bottom] = where_[i];
        if (outer == Side::N) {
            add_window(i, Side::N, 1, false, room.level < 0, room.level == 0);
            continue;
        }
        const bool sunny = room.id == "sunroom";
        if (sunny) {
            add_window(i, outer, std::min(3, room.h - 2), true);
        } else {
            add_window(i, outer, rint(1, 2));
            if (room.h >= 7 && chance(0.5)) add_window(i, outer, 1);
        }
        if (top && chance(0.6)) add_window(i, Side::N, 1);
        if (bottom && (chance(0.6) || sunny)) add_window(i, Side::S, sunny ? 2 : 1, sunny);
        if (room.windows.empty()) add_window(i, outer, 1);
    }
}

// ---- furniture ----

// Where in the room a piece would like to stand.
static Cell wish_of(const PieceRow& row, const Room& room) {
    if (row.kind == "chair") {  // wherever the desk has gone, who sits there reaches it
        const auto desk = std::ranges::find(room.furniture, "desk", &Piece::kind);
        const std::optional<Cell> before = desk != room.furniture.end() ? room.cell_in_front_of(*desk) : std::nullopt;
        if (before) return {before->x - room.x, before->y - room.y};
    }
    const double ax = room.is_mirrored ? 1 - row.wish_x : row.wish_x, ay = row.layer == Piece::Layer::wall ? 0 : row.wish_y;
    return {int(std::floor(ax * (room.w - row.w) + 0.5)), int(std::floor(ay * (room.h - row.h) + 0.5))};
}

void Builder::furnish(Room& room) {
    for (const size_t i : room.doors) room.door_cells.push_back(plan_.doors[i].room_a == room.id ? plan_.doors[i].cell_a : plan_.doors[i].cell_b);
    if (room.id == "hall") room.door_cells.insert(room.door_cells.end(), {plan_.front_door, plan_.den_door});

    Cells occupied[3] = {Cells(room), Cells(room), Cells(room)}, solid(room), doors(room);
    for (const Cell& cell : room.door_cells) doors.add(cell);
    for (const Taken& taken : taken_)  // doors, windows and the flap
        if (taken.side == Side::N && &plan_.rooms[taken.room] == &room) occupied[int(Piece::Layer::wall)].add(taken.cell);

    for (const PieceRow& row : room_type(room.id).furnishings[size_t(room.furnishing)]) {
        if (row.w > room.w || row.h > room.h) continue;

        // The places for it, the nearest to where it would like to stand first.
        const bool hangs = row.layer == Piece::Layer::wall;
        const Cell wish = wish_of(row, room);
        std::vector<Cell> places;
        for (int y = 0; y <= (hangs ? 0 : room.h - row.h); y++)
            for (int x = 0; x <= room.w - row.w; x++) places.push_back({x, y});
        std::ranges::stable_sort(places, {}, [&](Cell c) { return std::abs(c.x - wish.x) + std::abs(c.y - wish.y); });

        Piece piece{.id = {}, .kind = row.kind, .w = row.w, .h = row.h, .layer = row.layer, .is_solid = row.is_solid && row.layer == Piece::Layer::object};
        for (const Cell& place : places) {
            piece.x = room.x + place.x, piece.y = room.y + place.y;
            if (occupied[int(row.layer)].meets(piece)) continue;
            if (row.layer == Piece::Layer::object && row.kind != "stairs" && doors.meets(piece)) continue;
            if (piece.is_solid) {
                solid.add(piece);
                if (!all_reachable(room, solid, piece)) {
                    solid.add(piece, false);
                    continue;
                }
            }
            const auto before = std::ranges::count(room.furniture, row.kind, &Piece::kind);
            piece.id = std::string(room.id) + "." + std::string(row.kind) + (before ? std::to_string(before + 1) : "");
            piece.is_drawn_low = place.y == 0 || std::ranges::any_of(room.door_cells, [&](Cell door) { return piece.covers({door.x, door.y + 1}); });
            occupied[int(row.layer)].add(piece);
            room.furniture.push_back(piece);
            break;
        }
    }
}

// ---- where games begin ----

// The Fip can stand there, or beside it.
bool Builder::approachable(const Room& room, Cell cell) const {
    return !room.is_blocked(cell) || std::ranges::any_of(GRID_DIRS, [&](Cell way) { return room.contains(cell + way) && !room.is_blocked(cell + way); });
}

void Builder::add_hotspot(const GameSpot& spot, const Room& room, Cell at, std::string anchor, std::string window) {
    std::string id(spot.game);
    std::string_view gate = spot.game;
    for (const GameMode& mode : find_game_info(spot.game)->modes)
        if (mode.id == spot.mode) id += "_" + std::string(mode.id), gate = mode.gate;
    plan_.hotspots.push_back({id, spot.game, spot.mode, room.id, room.level, at, std::move(anchor), std::move(window), gate});
}

void Builder::add_game_at_window(const GameSpot& spot) {
    std::vector<const Room*> choices;
    for (const std::string_view id : spot.window_rooms)
        if (const Room* room = plan_.room(id); room && !room->windows.empty()) choices.push_back(room);
    const Room* chosen = pick(choices);
    const size_t window = chosen->windows[size_t(rint(0, int(chosen->windows.size()) - 1))];

    std::vector<std::pair<const Room*, size_t>> all = {{chosen, window}};
    for (const size_t other : chosen->windows)
        if (other != window) all.push_back({chosen, other});
    for (const Room* room : choices)
        if (room != chosen)
            for (const size_t other : room->windows) all.push_back({room, other});
    for (const auto& [room, i] : all)
        for (const Cell& cell : plan_.windows[i].cells())
            if (approachable(*room, cell)) return add_hotspot(spot, *room, cell, {}, plan_.windows[i].id);
    const Window& first = plan_.windows[window];
    add_hotspot(spot, *chosen, {first.x, first.y}, {}, first.id);
}

void Builder::add_game_at_piece(const GameSpot& spot) {
    const Room* room = plan_.room(spot.room);
    if (!room) return;
    const auto piece = std::ranges::find(room->furniture, spot.piece_kind, &Piece::kind);
    if (piece == room->furniture.end()) return;
    const int dx = std::min(spot.dx, piece->w - 1), dy = std::min(spot.dy, piece->h - 1);
    const Cell target = {piece->x + (room->is_mirrored ? piece->w - 1 - dx : dx), piece->y + dy};
    std::vector<Cell> cells;
    for (int y = piece->y; y < piece->y + piece->h; y++)
        for (int x = piece->x; x < piece->x + piece->w; x++) cells.push_back({x, y});
    std::ranges::stable_sort(cells, {}, [&](Cell c) { return std::abs(c.x - target.x) + std::abs(c.y - target.y); });
    const auto best = std::ranges::find_if(cells, [&](Cell c) { return approachable(*room, c); });
    add_hotspot(spot, *room, best == cells.end() ? target : *best, piece->id, {});
}

void Builder::add_hotspots() {
    for (const GameSpot& spot : game_spots())
        if (spot.window_rooms.empty()) add_game_at_piece(spot);
        else add_game_at_window(spot);
}

HousePlan Builder::build() {
    plan_.rooms.reserve(12);
    choose_rooms();
    add_rooms();
    add_doors();
    add_windows();
    for (Room& room : plan_.rooms) furnish(room);
    add_hotspots();
    return std::move(plan_);
}

}  // namespace

std::vector<Cell> Window::cells() const {
    std::vector<Cell> all;
    const bool level = wall == Side::N || wall == Side::S;
    for (int i = 0; i < length; i++) all.push_back(level ? Cell{x + i, y} : Cell{x, y + i});
    return all;
}

bool Room::is_blocked(Cell c) const {
    return std::ranges::any_of(furniture, [&](const Piece& piece) { return piece.is_solid && piece.covers(c); });
}

template <class Use>
static void each_cell(const Room& room, Use&& use) {
    for (int y = room.y; y < room.y + room.h; y++)
        for (int x = room.x; x < room.x + room.w; x++) use(Cell{x, y});
}

Cell Room::free_middle_cell() const {
    Cell best{x, y};
    int nearest = w + h;
    each_cell(*this, [&](Cell c) {
        const int away = std::abs(c.x - (x + w / 2)) + std::abs(c.y - (y + h / 2));
        if (away < nearest && !is_blocked(c)) best = c, nearest = away;
    });
    return best;
}

std::optional<Cell> Room::cell_in_front_of(const Piece& piece) const {
    std::optional<Cell> best;
    const auto aside = [&](Cell c) { return std::abs(c.x - (piece.x + piece.w / 2.0 - 0.5)); };
    each_cell(*this, [&](Cell c) {
        const bool along_x = c.x >= piece.x && c.x < piece.x + piece.w, along_y = c.y >= piece.y && c.y < piece.y + piece.h;
        const bool beside = (along_y && (c.x == piece.x - 1 || c.x == piece.x + piece.w)) || (along_x && (c.y == piece.y - 1 || c.y == piece.y + piece.h));
        if (beside && !is_blocked(c) && (!best || c.y > best->y || (c.y == best->y && aside(c) < aside(*best)))) best = c;
    });
    return best;
}

const Room* HousePlan::room(std::string_view id) const {
    const auto found = std::ranges::find(rooms, id, &Room::id);
    return found == rooms.end() ? nullptr : &*found;
}

const Room* HousePlan::room_at(Cell cell, int level) const {
    const auto found = std::ranges::find_if(rooms, [&](const Room& room) { return room.level == level && room.contains(cell); });
    return found == rooms.end() ? nullptr : &*found;
}

HousePlan make_plan(uint32_t seed) { return Builder(seed).build(); }

}  // namespace tuft::house
