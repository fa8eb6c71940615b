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
    {"hall", HALL},         {"lounge", LOUNGE}, {"kitchen", KITCHEN}, {"bedroom", BEDROOM},
    {"bathroom", BATHROOM}, {"study", STUDY},   {"laundry", LAUNDRY}, {"sunroom", SUNROOM},
    {"spare", SPARE},       {"basement", BASEMENT}, {"garden", GARDEN}};

// A room with one of these kinds of furniture gets no other rug.
constexpr std::string_view RUG_KINDS[] = {"rug", "runner", "mat", "bathmat", "sunspot"};
constexpr int MAX_AT_NORTH_WALL = 3;           // largest number of props against the north wall of a room
constexpr double WALL_DISTANCE = 15;           // from a side wall to the middle of a prop, in units of the house
// Distance from the northern edge of a cell to the foot of a prop in it, in units of the house.
constexpr double FOOT_Y = WALL_FACE_HEIGHT + 6;

// ---- cells on which no props may stand ----

// A set of cells on one floor of the house. Cells outside the house are ignored.
class FloorCells {
public:
    explicit FloorCells(const HousePlan& plan) : w_(plan.width), h_(plan.height), has_(size_t(w_ * h_)) {}

    bool has(Cell c) const { return is_inside(c) && has_[index(c)]; }
    void add(Cell c) {
        if (is_inside(c)) has_[index(c)] = 1;
    }
    void add_with_neighbours(Cell c) {
        add(c);
        for (const Cell step : GRID_DIRS) add(c + step);
    }
    // Adds the piece's cells, and those around them up to a distance of `margin` cells.
    void add(const Piece& piece, int margin = 0) {
        for (int y = piece.y - margin; y < piece.y + piece.h + margin; y++)
            for (int x = piece.x - margin; x < piece.x + piece.w + margin; x++) add(Cell{x, y});
    }

private:
    bool is_inside(Cell c) const { return c.x >= 0 && c.y >= 0 && c.x < w_ && c.y < h_; }
    size_t index(Cell c) const { return size_t(c.y * w_ + c.x); }

    int w_, h_;
    std::vector<uint8_t> has_;
};

// Returns whether the piece is so high that it would hide a prop in the cell `behind`, which is north of the piece.
bool hides_cell(const Piece& piece, Cell behind) {
    constexpr double MAX_HIDDEN = 9;  // how much of a prop may be hidden, from its foot up, in units of the house
    const bool has_high_leaves = piece.kind == "tree" || piece.kind == "plant";  // higher than in its PieceShape
    if (has_high_leaves) return true;
    return top_of(piece).y < behind.y * CELL_SIZE + FOOT_Y - MAX_HIDDEN;
}

void add_cells_at_doors(FloorCells& keep_clear, const HousePlan& plan, int level) {
    for (const Door& door : plan.doors) {
        if (door.kind == Door::Kind::stairs) {
            keep_clear.add_with_neighbours(door.cell_a);
        } else if (level == 0) {
            keep_clear.add_with_neighbours(door.cell_a);
            keep_clear.add_with_neighbours(door.cell_b);
        }
    }
    if (level != 0) return;
    const Cell below_flap = plan.den_door + Cell{0, 1};  // the Fip walks here when it comes in
    for (const Cell cell : {plan.den_door, below_flap, plan.front_door}) keep_clear.add_with_neighbours(cell);
}

void add_cells_for_games(FloorCells& keep_clear, const HousePlan& plan, int level) {
    for (const Hotspot& spot : plan.hotspots) {
        if (spot.level != level) continue;
        keep_clear.add_with_neighbours(spot.cell);
        const Room& room = *plan.room(spot.room);
        const auto is_free = [&](Cell c) { return room.contains(c) && !room.is_blocked(c); };
        const bool has_free_neighbour =
            std::ranges::any_of(GRID_DIRS, [&](Cell step) { return is_free(spot.cell + step); });
        if (!room.is_blocked(spot.cell) || has_free_neighbour) continue;
        // The Fip can begin this game from any side of the piece. So keep all sides free.
        for (const Piece& piece : room.furniture)
            if (piece.id == spot.piece_id) keep_clear.add(piece, 1);
    }
}

void add_cells_for_naps(FloorCells& keep_clear, const HousePlan& plan, int level) {
    const auto is_nap_place = [](const Room& room, const Piece& piece) {
        if (piece.layer != Piece::Layer::object) return false;
        return std::ranges::any_of(daily::NAP_SPOTS, [&](const daily::NapSpot& nap) {
            return nap.room == room.id && nap.furniture == piece.kind;
        });
    };
    for (const Room& room : plan.rooms) {
        if (room.level != level || room.is_outdoor) continue;
        for (const size_t window : room.windows)
            for (const Cell cell : plan.windows[window].cells())
                if (!room.is_blocked(cell)) keep_clear.add_with_neighbours(cell);
        for (const Piece& piece : room.furniture)
            if (is_nap_place(room, piece)) keep_clear.add(piece, 1);
    }
}

void add_cells_for_furniture(FloorCells& keep_clear, const Room& room) {
    for (const Piece& piece : room.furniture) {
        if (piece.layer != Piece::Layer::wall) keep_clear.add(piece, piece.kind == "stairs" ? 1 : 0);
        if (piece.layer != Piece::Layer::object) continue;
        if (const auto cell = room.cell_in_front_of(piece)) keep_clear.add(*cell);
        for (int x = piece.x; x < piece.x + piece.w; x++) {
            const Cell behind{x, piece.y - 1};
            if (hides_cell(piece, behind)) keep_clear.add(behind);
        }
    }
}

// Returns the cells of a floor on which no props may stand.
FloorCells cells_to_keep_clear(const HousePlan& plan, int level) {
    FloorCells keep_clear(plan);
    add_cells_at_doors(keep_clear, plan, level);
    add_cells_for_games(keep_clear, plan, level);
    add_cells_for_naps(keep_clear, plan, level);
    for (const Room& room : plan.rooms) {
        if (room.level != level) continue;
        for (const size_t window : room.windows)
            for (const Cell cell : plan.windows[window].cells()) keep_clear.add(cell);
        keep_clear.add(room.free_middle_cell());  // the human stands here if there is nothing for them to use
        add_cells_for_furniture(keep_clear, room);
    }
    return keep_clear;
}

// ---- props ----

// A place for a prop: a cell, and the wall against which the prop would stand. In a corner, one cell gives two places.
struct PropPlace {
    Cell cell;
    Side wall;
};

std::vector<PropPlace> prop_places(const HousePlan& plan, const Room& room, const FloorCells& keep_clear) {
    const std::vector<int> occupied_columns = occupied_wall_columns(plan, room);
    const int south = room.y + room.h - 1, east = room.x + room.w - 1;
    std::vector<PropPlace> places;
    for (int y = room.y; y <= south; y++) {
        for (int x = room.x; x <= east; x++) {
            if (keep_clear.has({x, y}) || room.is_blocked({x, y})) continue;
            // The room's name is written in the southernmost row. Leave two cells free for it, or the whole row if the
            // room has fewer than three rows.
            const bool is_for_room_name = y == south && (x < room.x + 2 || room.h < 3);
            if (is_for_room_name) continue;
            const bool is_at_north_wall = y == room.y && !room.is_outdoor;
            const bool is_wall_free = !std::ranges::count(occupied_columns, x);
            if (is_at_north_wall && is_wall_free) places.push_back({{x, y}, Side::N});
            if (x == room.x) places.push_back({{x, y}, Side::W});
            if (x == east) places.push_back({{x, y}, Side::E});
        }
    }
    return places;
}

template <class T>
void shuffle(std::vector<T>& list, Mulberry32& random) {
    for (size_t i = list.size(); i-- > 1;) std::swap(list[i], list[size_t(random() * double(i + 1)) % (i + 1)]);
}

Vec2 foot_of(PropPlace place, double variant) {
    constexpr double C = CELL_SIZE;
    const double y = place.cell.y * C + FOOT_Y;
    if (place.wall == Side::W) return {place.cell.x * C + WALL_THICKNESS / 2 + WALL_DISTANCE, y};
    if (place.wall == Side::E) return {(place.cell.x + 1) * C - WALL_THICKNESS / 2 - WALL_DISTANCE, y};
    const double sideways = (variant - 0.5) * 8;  // prevents props at the north wall from standing in a regular row
    return {(place.cell.x + 0.5) * C + sideways, y};
}

// Places the props of one room.
class PropPlacer {
public:
    PropPlacer(const HousePlan& plan, const Room& room, const FloorCells& keep_clear);
    std::vector<PlacedProp> place_all(std::span<const Prop> kinds);

private:
    struct Limits {
        int max_of_kind = 1;             // how many props of this kind the room may have
        bool allows_neighbours = false;  // whether there may be other props in the neighbouring cells
    };
    void try_add(Prop kind, Limits limits);
    bool fits(Prop kind, PropPlace place, Limits limits) const;
    bool has_prop(Cell cell) const { return std::ranges::count(props_, cell, &PlacedProp::cell) > 0; }
    bool has_tall_prop(Cell cell) const {
        const auto prop = std::ranges::find(props_, cell, &PlacedProp::cell);
        return prop != props_.end() && is_tall(prop->kind);
    }

    const Room& room_;
    Mulberry32 random_;
    std::vector<PropPlace> places_;
    std::vector<PlacedProp> props_;
    size_t wanted_count_;  // 3 in the garden, 3 to 6 in other rooms, depending on their size
};

PropPlacer::PropPlacer(const HousePlan& plan, const Room& room, const FloorCells& keep_clear)
    : room_(room),
      random_(generator_for(plan, "prop|" + std::string(room.id))),
      places_(prop_places(plan, room, keep_clear)),
      wanted_count_(room.is_outdoor ? 3 : size_t(std::clamp(room.w * room.h / 7 + 2, 3, 6))) {
    shuffle(places_, random_);
}

std::vector<PlacedProp> PropPlacer::place_all(std::span<const Prop> room_kinds) {
    std::vector<Prop> kinds(room_kinds.begin(), room_kinds.end());
    shuffle(kinds, random_);
    for (const Prop kind : kinds) try_add(kind, {});
    // If the room still has too few props, allow each small one twice, and then allow props in neighbouring cells.
    for (const Prop kind : kinds)
        if (!is_wide(kind) && !is_tall(kind)) try_add(kind, {.max_of_kind = 2});
    for (const Prop kind : kinds) try_add(kind, {.allows_neighbours = true});
    return std::move(props_);
}

void PropPlacer::try_add(Prop kind, Limits limits) {
    if (props_.size() >= wanted_count_) return;
    if (std::ranges::count(props_, kind, &PlacedProp::kind) >= limits.max_of_kind) return;
    const auto place = std::ranges::find_if(places_, [&](PropPlace place) { return fits(kind, place, limits); });
    if (place == places_.end()) return;
    const double variant = random_();
    props_.push_back({.kind = kind,
                      .cell = place->cell,
                      .wall = place->wall,
                      .is_in_top_row = place->cell.y == room_.y,
                      .variant = variant,
                      .foot = foot_of(*place, variant)});
}

bool PropPlacer::fits(Prop kind, PropPlace place, Limits limits) const {
    if (has_prop(place.cell)) return false;

    // Wide props can only stand against the north wall. Tall props can't stand there, because they would hide the
    // things that hang on it.
    if (place.wall == Side::N) {
        const bool is_wall_full = std::ranges::count(props_, Side::N, &PlacedProp::wall) >= MAX_AT_NORTH_WALL;
        if (is_wall_full || is_tall(kind)) return false;
    } else if (is_wide(kind)) {
        return false;
    }
    const bool hides_wall = is_tall(kind) || kind == side_table || kind == towel_rail || kind == umbrella_stand;
    if (place.cell.y == room_.y && (room_.is_outdoor || hides_wall)) return false;

    // A tall prop would hide a prop in the cell behind it.
    const Cell behind = place.cell + Cell{0, -1}, in_front = place.cell + Cell{0, 1};
    if (is_tall(kind) && has_prop(behind)) return false;
    if (has_tall_prop(in_front)) return false;

    if (limits.allows_neighbours) return true;
    return std::ranges::none_of(GRID_DIRS, [&](Cell step) { return has_prop(place.cell + step); });
}

std::vector<PlacedProp> make_props(const HousePlan& plan, const Room& room, const FloorCells& keep_clear) {
    const auto row = std::ranges::find(ROOM_PROPS, room.id, &RoomProps::room);
    if (row == std::end(ROOM_PROPS)) return {};
    return PropPlacer(plan, room, keep_clear).place_all(row->kinds);
}

// ---- rugs ----

bool overlaps(const PlacedRug& rug, const Piece& piece) {
    return piece.x < rug.x + rug.w && rug.x < piece.x + piece.w && piece.y < rug.y + rug.h && rug.y < piece.y + piece.h;
}

// Returns the square of the distance between the middles of the rug and the room, in cells.
double squared_distance_from_middle(const PlacedRug& rug, const Room& room) {
    const double dx = rug.x + rug.w / 2.0 - (room.x + room.w / 2.0), dy = rug.y + rug.h / 2.0 - (room.y + room.h / 2.0);
    return dx * dx + dy * dy;
}

// Returns all places where a rug of this size covers no furniture. The places nearest to the room's middle come first.
std::vector<PlacedRug> rug_places(const Room& room, Cell size) {
    const auto is_free = [&](const PlacedRug& rug) {
        return std::ranges::none_of(room.furniture, [&](const Piece& piece) {
            return piece.layer != Piece::Layer::wall && overlaps(rug, piece);
        });
    };
    std::vector<PlacedRug> places;
    for (int y = room.y + 1; y + size.y <= room.y + room.h; y++) {
        for (int x = room.x; x + size.x <= room.x + room.w; x++) {
            const PlacedRug rug{.x = x, .y = y, .w = size.x, .h = size.y};
            if (is_free(rug)) places.push_back(rug);
        }
    }
    std::ranges::stable_sort(places, {}, [&](const PlacedRug& rug) { return squared_distance_from_middle(rug, room); });
    return places;
}

// Returns a rug near the middle of the room, of the first one of the SIZES that fits. Returns nullopt if none fits, for
// the garden, and for rooms whose furniture includes a rug.
std::optional<PlacedRug> make_rug(const HousePlan& plan, const Room& room) {
    const auto is_rug = [](const Piece& piece) { return std::ranges::count(RUG_KINDS, piece.kind) > 0; };
    if (room.is_outdoor || std::ranges::any_of(room.furniture, is_rug)) return {};
    constexpr Cell SIZES[] = {{2, 2}, {3, 1}, {2, 1}, {1, 2}};
    constexpr size_t MAX_CHOICES = 3;  // one of the three places nearest to the middle is chosen
    for (const Cell size : SIZES) {
        const std::vector<PlacedRug> places = rug_places(room, size);
        if (places.empty()) continue;
        Mulberry32 random = generator_for(plan, "prop|rug|" + std::string(room.id));
        PlacedRug rug = places[size_t(random() * double(std::min(MAX_CHOICES, places.size())))];
        rug.variant = random();
        return rug;
    }
    return {};
}

}  // namespace

// Computes the djb2 hash. With any other hash, every player's house would have different clutter.
uint32_t djb2_hash(std::string_view text) {
    uint32_t hash = 5381;
    for (const char letter : text) hash = hash * 33 + uint8_t(letter);
    return hash;
}

Mulberry32 generator_for(const HousePlan& plan, std::string_view purpose) {
    return {(plan.seed ^ djb2_hash(purpose)) & 0x7FFFFFFF};
}

std::vector<int> occupied_wall_columns(const HousePlan& plan, const Room& room) {
    std::vector<int> occupied;
    const auto add_columns = [&](int x, int count) {
        for (int i = 0; i < count; i++) occupied.push_back(x + i);
    };
    for (const Piece& piece : room.furniture)
        if (piece.layer == Piece::Layer::wall) add_columns(piece.x, piece.w);
    for (const size_t i : room.windows)
        if (const Window& window = plan.windows[i]; window.wall == Side::N) add_columns(window.x, window.length);
    for (const size_t i : room.doors) {
        const Door& door = plan.doors[i];
        if (door.kind == Door::Kind::stairs) continue;
        const bool is_room_a = door.room_a == room.id;
        const Cell inside = is_room_a ? door.cell_a : door.cell_b, outside = is_room_a ? door.cell_b : door.cell_a;
        const bool is_in_north_wall = outside.y < inside.y;
        if (is_in_north_wall) add_columns(inside.x, 1);
    }
    if (room.id == "hall") add_columns(plan.den_door.x, 1);  // the cat flap
    return occupied;
}

std::vector<Clutter> make_clutter(const HousePlan& plan) {
    const FloorCells ground_floor = cells_to_keep_clear(plan, 0), basement = cells_to_keep_clear(plan, -1);
    std::vector<Clutter> clutter;
    for (const Room& room : plan.rooms) {
        const FloorCells& keep_clear = room.level < 0 ? basement : ground_floor;
        clutter.push_back({.props = make_props(plan, room, keep_clear), .rug = make_rug(plan, room)});
    }
    return clutter;
}

}  // namespace tuft::house
