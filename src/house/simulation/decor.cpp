#include "house/simulation/decor.h"

#include <algorithm>

namespace tuft::house {
namespace {

using enum WallDecorKind;

struct WallRow {
    std::string_view room;
    size_t tidy_count;  // in a tidy house, only the first `tidy_count` of the kinds are used
    std::initializer_list<WallDecorKind> kinds;
};
constexpr WallRow WALLS[] = {
    {"hall", 4, {hooks, picture, clock, mirror, key_rack, photos}},
    {"lounge", 5, {picture, poster, clock, bunting, plant, shelf_books, photos}},
    {"kitchen", 4, {shelf_jars, clock, rail_pans, picture, calendar, shelf_books}},
    {"bedroom", 4, {picture, poster, bunting, mirror, photos, shelf_books}},
    {"bathroom", 3, {towels, mirror, shelf_jars, photos}},
    {"study", 4, {poster, cork, clock, picture, calendar, shelf_books}},
    {"laundry", 3, {shelf_jars, towels, clock, calendar}},
    {"sunroom", 3, {plant, picture, bunting, photos}},
    {"spare", 3, {poster, picture, cork, shelf_books, photos}},
    {"basement", 2, {pegboard, shelf_jars, calendar}},
};
constexpr double WALL_DECOR_CHANCE = 0.75, TIDY_WALL_DECOR_CHANCE = 0.6;  // for each free column of a wall
constexpr double TOP_DECOR_CHANCE = 0.75;                                 // for each piece of furniture in TOPS

struct TopRow {
    std::string_view furniture;
    std::initializer_list<TopDecorKind> kinds;
};
constexpr TopRow TOPS[] = {
    {"counter", {TopDecorKind::jars, TopDecorKind::pot_plant, TopDecorKind::fruit}},
    {"dresser", {TopDecorKind::pot_plant, TopDecorKind::books, TopDecorKind::frame}},
    {"drawers", {TopDecorKind::books, TopDecorKind::pot_plant, TopDecorKind::frame}},
    {"chest", {TopDecorKind::books, TopDecorKind::tins}},
    {"bookcase", {TopDecorKind::pot_plant, TopDecorKind::books}},
    {"shelving", {TopDecorKind::tins, TopDecorKind::books}},
    {"printer", {TopDecorKind::paper}},
    {"washer", {TopDecorKind::towels}},
    {"dryer", {TopDecorKind::towels}},
    {"boxes", {TopDecorKind::tins}},
    {"crate", {TopDecorKind::pot_plant}},
    {"basin", {TopDecorKind::pot_plant}},
};

// ---- things on the walls ----

// Returns the columns in which the north wall has no room for decoration, or in which a prop or furniture would hide
// it.
std::vector<int> hidden_wall_columns(const HousePlan& plan, const Room& room, const Clutter& clutter) {
    std::vector<int> columns = occupied_wall_columns(plan, room);
    for (const PlacedProp& prop : clutter.props) {
        const bool is_tall_in_second_row = is_tall(prop.kind) && prop.cell.y == room.y + 1;
        if (prop.is_in_top_row || is_tall_in_second_row) columns.push_back(prop.cell.x);
    }
    for (const Piece& piece : room.furniture) {
        if (!piece.is_solid || piece.y != room.y) continue;
        for (int x = piece.x; x < piece.x + piece.w; x++) columns.push_back(x);
    }
    return columns;
}

// Returns the index of the kind of which there are the fewest among the `things` on the wall. If several kinds are
// equally rare, returns the first of them, counted from the index `start`. Never returns the kind of the last thing.
size_t least_used_kind(std::span<const WallDecorKind> kinds, size_t start, const std::vector<WallDecor>& things) {
    constexpr std::ptrdiff_t PENALTY = 99;  // more than there can be things on a wall
    const auto uses = [&](size_t i) {
        const bool is_kind_of_last_thing = !things.empty() && things.back().kind == kinds[i];
        return std::ranges::count(things, kinds[i], &WallDecor::kind) + (is_kind_of_last_thing ? PENALTY : 0);
    };
    size_t best = start;
    for (size_t i = 1; i < kinds.size(); i++) {
        const size_t next = (start + i) % kinds.size();
        if (uses(next) < uses(best)) best = next;
    }
    return best;
}

std::vector<WallDecor> choose_wall_decor(const HousePlan& plan, const Room& room, const Clutter& clutter,
                                         DecorLevel decor_level) {
    const auto row = std::ranges::find(WALLS, room.id, &WallRow::room);
    if (row == std::end(WALLS)) return {};
    const std::vector<int> hidden = hidden_wall_columns(plan, room, clutter);
    const bool is_tidy = decor_level == DecorLevel::tidy;
    const std::span<const WallDecorKind> kinds(row->kinds.begin(), is_tidy ? row->tidy_count : row->kinds.size());
    const double chance = is_tidy ? TIDY_WALL_DECOR_CHANCE : WALL_DECOR_CHANCE;

    Mulberry32 random = generator_for(plan, "w|" + std::string(room.id));
    std::vector<WallDecor> things;
    for (int x = room.x; x < room.x + room.w; x++) {
        // Draw random numbers for hidden columns, too. Otherwise, furniture in one column would change the decoration
        // of all columns after it.
        const double presence = random(), choice = random(), variant = random();
        if (std::ranges::count(hidden, x) || presence > chance) continue;
        const size_t drawn = size_t(choice * double(kinds.size())) % kinds.size();
        const WallDecorKind kind = kinds[least_used_kind(kinds, drawn, things)];
        things.push_back({.kind = kind, .column = x, .variant = variant});
    }
    return things;
}

// ---- things on furniture ----

std::optional<TopDecor> choose_top_decor(const HousePlan& plan, const Piece& piece, DecorLevel decor_level) {
    if (piece.kind == "desk") {
        if (decor_level == DecorLevel::tidy) return {};
        return TopDecor{.piece_id = piece.id, .kind = TopDecorKind::desk_things, .variant = plan.seed % 2 ? 1.0 : 0.0};
    }
    const auto row = std::ranges::find(TOPS, piece.kind, &TopRow::furniture);
    if (row == std::end(TOPS)) return {};
    Mulberry32 random = generator_for(plan, "t|" + piece.id);
    const double presence = random(), choice = random();
    if (presence >= TOP_DECOR_CHANCE) return {};
    const TopDecorKind kind = row->kinds.begin()[size_t(choice * double(row->kinds.size()))];
    return TopDecor{.piece_id = piece.id, .kind = kind, .variant = random()};
}

// ---- the rooms' names ----

// Returns the column in which a room's name begins. The name is written in the southernmost row of the room. It needs
// two free cells, or one if there aren't two. If possible, no furniture in the room to the south hides it.
int choose_name_column(const HousePlan& plan, const Room& room, const Clutter& clutter) {
    const int south = room.y + room.h - 1;
    const auto has_furniture = [&](Cell cell) {
        const Room* there = plan.room_at(cell, room.level);
        return there && std::ranges::any_of(there->furniture, [&](const Piece& piece) {
            return piece.layer != Piece::Layer::wall && piece.covers(cell);
        });
    };
    const auto has_prop = [&](Cell cell) { return std::ranges::count(clutter.props, cell, &PlacedProp::cell) > 0; };
    const auto is_at_window = [&](Cell cell) {  // the Fip may nap there
        return std::ranges::any_of(room.windows, [&](size_t i) {
            const Window& window = plan.windows[i];
            return window.wall == Side::S && std::ranges::count(window.cells(), cell) > 0;
        });
    };
    const auto is_free = [&](int first, int cells, bool must_be_unhidden) {
        // The garden's name keeps clear of the sign above the cat flap: there is a free column between them.
        const int flap_column = plan.den_door.x;
        const bool is_near_flap_sign = first >= flap_column - 2 && first <= flap_column + 1;
        if (room.is_outdoor && is_near_flap_sign) return false;
        for (int x = first; x < first + cells; x++) {
            const Cell cell{x, south};
            if (has_furniture(cell) || has_prop(cell) || is_at_window(cell)) return false;
            const Cell cell_to_the_south = cell + Cell{0, 1};  // high furniture in this cell would hide the name
            if (must_be_unhidden && has_furniture(cell_to_the_south)) return false;
        }
        return true;
    };
    for (const int cells : {2, 1})
        for (const bool must_be_unhidden : {true, false})
            for (int x = room.x; x + cells <= room.x + room.w; x++)
                if (is_free(x, cells, must_be_unhidden)) return x;
    return room.x;
}

}  // namespace

const RoomDecor& HouseDecor::in_room(const Room& room) const {
    return *std::ranges::find(rooms, room.id, &RoomDecor::room_id);
}

const TopDecor* HouseDecor::on_piece(const Piece& piece) const {
    const auto found = std::ranges::find(tops, piece.id, &TopDecor::piece_id);
    return found == tops.end() ? nullptr : &*found;
}

HouseDecor make_decor(const HousePlan& plan, DecorLevel decor_level) {
    HouseDecor decor;
    std::vector<Clutter> clutter(plan.rooms.size());
    if (decor_level == DecorLevel::lived_in) clutter = make_clutter(plan);
    for (size_t i = 0; i < plan.rooms.size(); i++) {
        const Room& room = plan.rooms[i];
        RoomDecor& room_decor = decor.rooms.emplace_back();
        room_decor.props = std::move(clutter[i].props);
        room_decor.rug = clutter[i].rug;
        room_decor.room_id = room.id;
        room_decor.name_column = choose_name_column(plan, room, room_decor);
        if (decor_level == DecorLevel::bare) continue;
        room_decor.wall = choose_wall_decor(plan, room, room_decor, decor_level);
        for (const Piece& piece : room.furniture)
            if (const auto thing = choose_top_decor(plan, piece, decor_level)) decor.tops.push_back(*thing);
    }
    return decor;
}

}  // namespace tuft::house
