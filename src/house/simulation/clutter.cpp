#include "house/simulation/clutter.h"

#include <algorithm>
#include <cmath>

#include "house/simulation/shapes.h"
#include "rules/daily/presents.h"

namespace tuft::house {
namespace {

using enum Prop;

constexpr Prop HALL[] = {umbrella_stand, wellies, shoe_rack, coat_stand, side_table, plant_tall, storage_boxes};
constexpr Prop LOUNGE[] = {bookcase, plant_tall, floor_lamp, side_table, book_stack, plant_small, laundry_basket};
constexpr Prop KITCHEN[] = {bin, mop_bucket, veg_crate, stool, plant_small};
constexpr Prop BEDROOM[] = {laundry_basket, floor_lamp, plant_tall, side_table, storage_boxes, book_stack};
constexpr Prop BATHROOM[] = {towel_rail, hamper, plant_small, bin};
constexpr Prop STUDY[] = {filing_boxes, bin_paper, plant_tall, floor_lamp, book_stack, bookcase};
constexpr Prop LAUNDRY[] = {laundry_basket, mop_bucket, bottles, storage_boxes, hamper};
constexpr Prop SUNROOM[] = {plant_tall, watering_can, pot_trio, side_table, plant_small};
constexpr Prop SPARE[] = {toy_box, beanbag, storage_boxes, guitar, plant_small};
constexpr Prop BASEMENT[] = {storage_boxes, paint_tins, toolbox, mop_bucket, bottles};
constexpr Prop GARDEN[] = {pot_trio, watering_can, plant_tall};

struct RoomProps {
    std::string_view room;
    std::span<const Prop> kinds;
};
constexpr RoomProps ROOM_PROPS[] = {
    {"hall", HALL}, {"lounge", LOUNGE}, {"kitchen", KITCHEN}, {"bedroom", BEDROOM}, {"bathroom", BATHROOM}, {"study", STUDY},
    {"laundry", LAUNDRY}, {"sunroom", SUNROOM}, {"spare", SPARE}, {"basement", BASEMENT}, {"garden", GARDEN}};

constexpr std::string_view RUGS[] = {"rug", "runner", "mat", "bathmat", "sunspot"};  // furniture that is one
constexpr int MOST_IN_NORTH = 3;                                                     // props against the north wall
constexpr double FROM_WALL = 15;  // how far props keep off a wall

// Wide ones stand against the north wall only; tall ones never there, nor in the top row: they would hide the wall.
bool never_in_top_row(Prop kind) { return is_tall(kind) || kind == side_table || kind == towel_rail || kind == umbrella_stand; }

// ---- cells

// The cells of one floor of the house, as a set. Cells outside don't count.
class Cells {
public:
    explicit Cells(const HousePlan& plan) : w_(plan.width), h_(plan.height), on_(size_t(w_ * h_)) {}

    bool has(Cell c) const { return inside(c) && on_[at(c)]; }
    void add(Cell c) {
        if (inside(c)) on_[at(c)] = 1;
    }
    void add_around(Cell c) {
        add(c);
        for (const Cell& way : GRID_DIRS) add(c + way);
    }
    void add(const Piece& piece, int around = 0) {
        for (int y = piece.y - around; y < piece.y + piece.h + around; y++)
            for (int x = piece.x - around; x < piece.x + piece.w + around; x++) add(Cell{x, y});
    }

private:
    bool inside(Cell c) const { return c.x >= 0 && c.y >= 0 && c.x < w_ && c.y < h_; }
    size_t at(Cell c) const { return size_t(c.y * w_ + c.x); }
    int w_, h_;
    std::vector<uint8_t> on_;
};

// How far down a cell things stand in it.
constexpr double FOOT = WALL_FACE_HEIGHT + 6;

// Whether a piece is so high that one doesn't see what stands in the cell behind it.
bool hides(const Piece& piece, Cell behind) {
    if (piece.kind == "tree" || piece.kind == "plant") return true;  // their leaves rise higher than what stands there
    return top_of(piece).y < behind.y * CELL_SIZE + FOOT - 9;
}

// ---- what others need of the floor

void add_games(Cells& needed, const HousePlan& plan, int level) {
    for (const Hotspot& spot : plan.hotspots) {
        if (spot.level != level) continue;
        needed.add_around(spot.cell);
        const Room& room = *plan.room(spot.room);
        const bool beside = std::ranges::any_of(GRID_DIRS, [&](Cell way) { return room.contains(spot.cell + way) && !room.is_blocked(spot.cell + way); });
        if (!room.is_blocked(spot.cell) || beside) continue;
        for (const Piece& piece : room.furniture)
            if (piece.id == spot.piece_id) needed.add(piece, 1);
    }
}

void add_naps(Cells& needed, const HousePlan& plan, int level) {
    for (const Room& room : plan.rooms) {
        if (room.level != level || room.is_outdoor) continue;
        for (const size_t window : room.windows)
            for (const Cell& sill : plan.windows[window].cells())
                if (!room.is_blocked(sill)) needed.add_around(sill);
        for (const Piece& piece : room.furniture)
            for (const daily::NapSpot& nap : daily::NAP_SPOTS)
                if (nap.room == room.id && nap.furniture == piece.kind && piece.layer == Piece::Layer::object) needed.add(piece, 1);
    }
}

Cells needed_floor(const HousePlan& plan, int level) {
    Cells needed(plan);
    for (const Door& door : plan.doors) {
        if (door.kind == Door::Kind::stairs) needed.add_around(door.cell_a);
        else if (level == 0) {
            needed.add_around(door.cell_a);
            needed.add_around(door.cell_b);
        }
    }
    if (level == 0)
        for (const Cell& way_in : {plan.den_door, plan.den_door + Cell{0, 1}, plan.front_door}) needed.add_around(way_in);
    add_games(needed, plan, level);
    add_naps(needed, plan, level);
    for (const Room& room : plan.rooms) {
        if (room.level != level) continue;
        for (const size_t window : room.windows)
            for (const Cell& cell : plan.windows[window].cells()) needed.add(cell);
        needed.add(room.free_middle_cell());
        for (const Piece& piece : room.furniture) {
            if (piece.layer != Piece::Layer::wall) needed.add(piece, piece.kind == "stairs" ? 1 : 0);
            if (piece.layer != Piece::Layer::object) continue;
            if (const auto cell = room.cell_in_front_of(piece)) needed.add(*cell);
            for (int x = piece.x; x < piece.x + piece.w; x++)
                if (hides(piece, {x, piece.y - 1})) needed.add({x, piece.y - 1});
        }
    }
    return needed;
}

// ---- props

struct Slot {
    Cell at;
    Side wall;
};

std::vector<Slot> slots(const HousePlan& plan, const Room& room, const Cells& needed) {
    std::vector<Slot> all;
    const std::vector<int> busy = busy_columns(plan, room);
    const int front = room.y + room.h - 1, east = room.x + room.w - 1;
    for (int y = room.y; y <= front; y++)
        for (int x = room.x; x <= east; x++) {
            if (needed.has({x, y}) || room.is_blocked({x, y})) continue;
            if (y == front && (x < room.x + 2 || room.h < 3)) continue;  // there is the room's name
            if (y == room.y && !room.is_outdoor && !std::ranges::count(busy, x)) all.push_back({{x, y}, Side::N});
            if (x == room.x) all.push_back({{x, y}, Side::W});
            if (x == east) all.push_back({{x, y}, Side::E});
        }
    return all;
}

template <class T>
void shuffle(std::vector<T>& list, Mulberry32& random) {
    for (size_t i = list.size(); i-- > 1;) std::swap(list[i], list[size_t(random() * double(i + 1)) % (i + 1)]);
}

Vec2 foot(Slot slot, double v) {
    constexpr double C = CELL_SIZE;
    const double y = slot.at.y * C + FOOT;
    if (slot.wall == Side::W) return {slot.at.x * C + WALL_THICKNESS / 2 + FROM_WALL, y};
    if (slot.wall == Side::E) return {(slot.at.x + 1) * C - WALL_THICKNESS / 2 - FROM_WALL, y};
    return {(slot.at.x + 0.5) * C + (v - 0.5) * 8, y};
}

std::vector<PlacedProp> props_of(const HousePlan& plan, const Room& room, const Cells& needed) {
    const auto row = std::ranges::find(ROOM_PROPS, room.id, &RoomProps::room);
    if (row == std::end(ROOM_PROPS)) return {};
    std::vector<Slot> places = slots(plan, room, needed);
    std::vector<Prop> kinds(row->kinds.begin(), row->kinds.end());
    Mulberry32 random = random_for(plan, "prop|" + std::string(room.id));
    shuffle(places, random);
    shuffle(kinds, random);

    std::vector<PlacedProp> props;
    const size_t wanted = room.is_outdoor ? 3 : size_t(std::clamp(room.w * room.h / 7 + 2, 3, 6));
    const auto taken = [&](Cell c) { return std::ranges::count(props, c, &PlacedProp::cell) > 0; };
    const auto add = [&](Prop kind, bool spaced, int most) {
        if (props.size() >= wanted || std::ranges::count(props, kind, &PlacedProp::kind) >= most) return;
        const bool north_full = std::ranges::count(props, Side::N, &PlacedProp::wall) >= MOST_IN_NORTH;
        const auto fits = [&](const Slot& slot) {
            const bool north = slot.wall == Side::N, top = slot.at.y == room.y;
            if (taken(slot.at) || (north ? north_full || is_tall(kind) : is_wide(kind))) return false;
            if (top && (room.is_outdoor || never_in_top_row(kind))) return false;
            // A tall one hides what is behind it.
            const auto before = std::ranges::find(props, slot.at + Cell{0, 1}, &PlacedProp::cell);
            if ((is_tall(kind) && taken(slot.at + Cell{0, -1})) || (before != props.end() && is_tall(before->kind))) return false;
            return !spaced || std::ranges::none_of(GRID_DIRS, [&](Cell way) { return taken(slot.at + way); });
        };
        const auto place = std::ranges::find_if(places, fits);
        if (place == places.end()) return;
        const double v = random();
        props.push_back({kind, place->at, place->wall, place->at.y == room.y, v, foot(*place, v)});
    };
    for (const Prop kind : kinds) add(kind, true, 1);
    for (const Prop kind : kinds)
        if (!is_wide(kind) && !is_tall(kind)) add(kind, true, 2);
    for (const Prop kind : kinds) add(kind, false, 1);
    return props;
}

// ---- rugs

// A rug as large as the furniture allows, near the middle of the room.
std::optional<PlacedRug> rug_of(const HousePlan& plan, const Room& room) {
    if (room.is_outdoor || std::ranges::any_of(room.furniture, [](const Piece& piece) { return std::ranges::count(RUGS, piece.kind) > 0; })) return {};
    const auto is_free = [&](const PlacedRug& rug) {
        return std::ranges::none_of(room.furniture, [&](const Piece& piece) {
            return piece.layer != Piece::Layer::wall && piece.x < rug.x + rug.w && rug.x < piece.x + piece.w && piece.y < rug.y + rug.h &&
                   rug.y < piece.y + piece.h;
        });
    };
    const auto away = [&](const PlacedRug& rug) {
        const double dx = rug.x + rug.w / 2.0 - (room.x + room.w / 2.0), dy = rug.y + rug.h / 2.0 - (room.y + room.h / 2.0);
        return dx * dx + dy * dy;
    };
    constexpr Cell SIZES[] = {{2, 2}, {3, 1}, {2, 1}, {1, 2}};
    for (const Cell size : SIZES) {
        std::vector<PlacedRug> places;
        for (int y = room.y + 1; y + size.y <= room.y + room.h; y++)
            for (int x = room.x; x + size.x <= room.x + room.w; x++)
                if (const PlacedRug rug{x, y, size.x, size.y}; is_free(rug)) places.push_back(rug);
        if (places.empty()) continue;
        std::ranges::stable_sort(places, {}, away);
        Mulberry32 random = random_for(plan, "prop|rug|" + std::string(room.id));
        PlacedRug rug = places[size_t(random() * double(std::min<size_t>(3, places.size())))];
        rug.variant = random();
        return rug;
    }
    return {};
}

}  // namespace

uint32_t text_hash(std::string_view text) {
    uint32_t hash = 5381;
    for (const char letter : text) hash = hash * 33 + uint8_t(letter);
    return hash;
}

Mulberry32 random_for(const HousePlan& plan, std::string_view what) { return {(plan.seed ^ text_hash(what)) & 0x7FFFFFFF}; }

std::vector<int> busy_columns(const HousePlan& plan, const Room& room) {
    std::vector<int> busy;
    const auto add = [&](int x, int w) {
        for (int i = 0; i < w; i++) busy.push_back(x + i);
    };
    for (const Piece& piece : room.furniture)
        if (piece.layer == Piece::Layer::wall) add(piece.x, piece.w);
    for (const size_t i : room.windows)
        if (const Window& window = plan.windows[i]; window.wall == Side::N) add(window.x, window.length);
    for (const size_t i : room.doors) {
        const Door& door = plan.doors[i];
        if (door.kind == Door::Kind::stairs) continue;
        const Cell here = door.room_a == room.id ? door.cell_a : door.cell_b, there = door.room_a == room.id ? door.cell_b : door.cell_a;
        if (there.y < here.y) add(here.x, 1);
    }
    if (room.id == "hall") add(plan.den_door.x, 1);
    return busy;
}

std::vector<Clutter> make_clutter(const HousePlan& plan) {
    const Cells needed[] = {needed_floor(plan, 0), needed_floor(plan, -1)};
    std::vector<Clutter> all;
    for (const Room& room : plan.rooms) all.push_back({props_of(plan, room, needed[room.level < 0]), rug_of(plan, room)});
    return all;
}

}  // namespace tuft::house
