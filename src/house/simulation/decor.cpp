#include "house/simulation/decor.h"

#include <algorithm>

namespace tuft::house {
namespace {

using enum WallDecorKind;

// A tidy house has the first so many of them.
struct WallRow {
    std::string_view room;
    size_t tidy;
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
// How often there is something, in each free column of a wall and on each piece of furniture.
constexpr double WALL_DECOR_CHANCE = 0.75, TIDY_WALL_DECOR_CHANCE = 0.6, TOP_DECOR_CHANCE = 0.75;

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

std::vector<WallDecor> choose_wall_decor(const HousePlan& plan, const Room& room, const Clutter& clutter,
                                         DecorLevel decor_level) {
    const auto row = std::ranges::find(WALLS, room.id, &WallRow::room);
    if (row == std::end(WALLS)) return {};
    std::vector<int> busy = busy_columns(plan, room);
    for (const PlacedProp& prop : clutter.props)
        if (prop.is_in_top_row || (is_tall(prop.kind) && prop.cell.y == room.y + 1)) busy.push_back(prop.cell.x);  // it would be hidden
    for (const Piece& piece : room.furniture)
        for (int x = piece.x; piece.is_solid && piece.y == room.y && x < piece.x + piece.w; x++) busy.push_back(x);

    const bool is_tidy = decor_level == DecorLevel::tidy;
    const size_t kinds = is_tidy ? row->tidy : row->kinds.size();
    const double chance = is_tidy ? TIDY_WALL_DECOR_CHANCE : WALL_DECOR_CHANCE;
    Mulberry32 random = random_for(plan, "w|" + std::string(room.id));
    std::vector<WallDecor> things;
    for (int x = room.x; x < room.x + room.w; x++) {
        // Drawn for busy columns too: so a thing that comes or goes changes little further on.
        const double is_there = random(), which = random(), v = random();
        if (std::ranges::count(busy, x) || is_there > chance) continue;
        // The next kind that hangs there least: nothing comes twice before all have come, and two neighbours are never alike.
        const auto hangs = [&](size_t kind) {
            const WallDecorKind thing = row->kinds.begin()[kind];
            const bool neighbour = !things.empty() && things.back().kind == thing;
            return std::ranges::count(things, thing, &WallDecor::kind) + (neighbour ? 99 : 0);
        };
        const size_t drawn = size_t(which * double(kinds)) % kinds;
        size_t kind = drawn;
        for (size_t i = 1; i < kinds; i++)
            if (const size_t next = (drawn + i) % kinds; hangs(next) < hangs(kind)) kind = next;
        things.push_back({row->kinds.begin()[kind], x, v});
    }
    return things;
}

std::optional<TopDecor> choose_top_decor(const HousePlan& plan, const Piece& piece, DecorLevel decor_level) {
    if (piece.kind == "desk") {
        if (decor_level == DecorLevel::tidy) return {};
        return TopDecor{piece.id, TopDecorKind::desk_things, plan.seed % 2 ? 1.0 : 0.0};
    }
    const auto row = std::ranges::find(TOPS, piece.kind, &TopRow::furniture);
    if (row == std::end(TOPS)) return {};
    Mulberry32 random = random_for(plan, "t|" + piece.id);
    const double is_there = random(), which = random();
    if (is_there >= TOP_DECOR_CHANCE) return {};
    return TopDecor{piece.id, row->kinds.begin()[size_t(which * double(row->kinds.size()))], random()};
}

// The first two cells of the front row in which nothing stands or lies and nobody naps at a window, and before which nothing rises from the next
// room, where there are any; else one. The garden's keep away from the sign over the flap to the den.
int column_for_name(const HousePlan& plan, const Room& room, const Clutter& clutter) {
    const int front = room.y + room.h - 1;
    const auto free = [&](Cell c, int level) {
        const Room* there = plan.room_at(c, level);
        return !there || std::ranges::none_of(there->furniture, [&](const Piece& piece) { return piece.layer != Piece::Layer::wall && piece.covers(c); });
    };
    const auto in_use = [&](Cell c) {
        const auto sill = [&](size_t i) { return plan.windows[i].wall == Side::S && std::ranges::count(plan.windows[i].cells(), c) > 0; };
        return std::ranges::count(clutter.props, c, &PlacedProp::cell) > 0 || std::ranges::any_of(room.windows, sill);
    };
    for (const int cells : {2, 1})
        for (const bool next_room : {true, false})
            for (int x = room.x; x + cells <= room.x + room.w; x++) {
                bool all = !room.is_outdoor || x + 2 < plan.den_door.x || x > plan.den_door.x + 1;
                for (Cell c{x, front}; c.x < x + cells; c.x++) all &= free(c, room.level) && !in_use(c) && (!next_room || free(c + Cell{0, 1}, room.level));
                if (all) return x;
            }
    return room.x;
}

}  // namespace

const RoomDecor& HouseDecor::in_room(const Room& room) const { return *std::ranges::find(rooms, room.id, &RoomDecor::room_id); }

const TopDecor* HouseDecor::on_piece(const Piece& piece) const {
    const auto found = std::ranges::find(tops, piece.id, &TopDecor::piece_id);
    return found == tops.end() ? nullptr : &*found;
}

HouseDecor make_decor(const HousePlan& plan, DecorLevel decor_level) {
    HouseDecor decor;
    std::vector<Clutter> clutter(plan.rooms.size());
    if (decor_level == DecorLevel::lived_in) clutter = make_clutter(plan);
    for (size_t i = 0; const Room& room : plan.rooms) {
        RoomDecor& room_decor = decor.rooms.emplace_back();
        static_cast<Clutter&>(room_decor) = std::move(clutter[i++]);
        room_decor.room_id = room.id;
        room_decor.name_column = column_for_name(plan, room, room_decor);
        if (decor_level == DecorLevel::bare) continue;
        room_decor.wall = choose_wall_decor(plan, room, room_decor, decor_level);
        for (const Piece& piece : room.furniture)
            if (const auto thing = choose_top_decor(plan, piece, decor_level)) decor.tops.push_back(*thing);
    }
    return decor;
}

}  // namespace tuft::house
