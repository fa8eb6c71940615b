// The part of HouseWorld that responds to the player's taps.
#include "base/text.h"
#include "house/simulation/shapes.h"
#include "house/simulation/world.h"

namespace tuft::house {

static constexpr double C = CELL_SIZE;

// The area in which a tap counts for a figure or thing: distances from its position, in units of the house.
struct TapReach {
    double sideways, above, below;
};
static bool is_within(const TapReach& reach, Vec2 tap, Vec2 thing) {
    return std::abs(tap.x - thing.x) < reach.sideways && tap.y > thing.y - reach.above && tap.y < thing.y + reach.below;
}

// ---- where taps send the Fip ----

void HouseWorld::go_to_game(const Hotspot& spot) {
    const auto open_game = [this, &spot] {
        fip.face_column(spot.cell.x);
        pending_news.reached_game = &spot;
    };
    if (spot.level != level) return open_game();  // the Fip needn't walk to a game on the other floor
    const std::vector<Cell> goals = map.use_cells(spot);

    // If the human stands on one of the goals, they would hide the Fip there. So the Fip walks to a cell next to them.
    const auto human_cell = human.standing_cell();
    const bool is_human_there =
        human_cell && human_cell->level == level && std::ranges::count(goals, human_cell->cell) > 0;
    if (is_human_there && walk_to_human(open_game)) return;

    if (goals.empty() || !walk_to(goals, open_game)) open_game();
}

void HouseWorld::go_to_den_door() {
    const auto leave = [this] {
        play_sound("jump");
        pending_news.at_den_door = true;
    };
    const Cell flap = map.plan.den_door;
    if (level != 0 || !walk_to({&flap, 1}, leave, flap)) leave();
}

void HouseWorld::take_stairs(std::function<void()> then) {
    const Cell stairs = map.stairs();
    const auto change_level = [this, stairs, then = std::move(then)] {
        place_fip(stairs, level == 0 ? -1 : 0);
        play_sound("jump");
        pending_news.toasts.push_back(level < 0 ? "Down to the basement" : "Back up to the hall");
        if (then) return then();

        // The Fip steps off the stairs. Otherwise, a tap on the stairs would be a tap on the Fip.
        const Piece* piece = map.piece_at(stairs, level);
        const auto cell_in_front = piece ? map.room_at(stairs, level)->cell_in_front_of(*piece) : std::nullopt;
        if (cell_in_front) walk_to({&*cell_in_front, 1}, {});
    };
    if (!walk_to({&stairs, 1}, change_level, stairs)) show_puzzled(stairs);
}

// Sends the Fip to a door of the room, from outside.
void HouseWorld::go_to_closed_room(const Room& room) {
    const std::string text = "The " + lower_first(room.name) + " is coming soon";
    const auto show_text = [this, text] { pending_news.toasts.push_back(text); };
    std::vector<Cell> cells_outside;
    for (const size_t i : room.doors) {
        const Door& door = map.plan.doors[i];
        if (door.kind == Door::Kind::stairs) continue;
        const bool is_room_a = door.room_a == room.id;
        const Room* next_room = map.plan.room(is_room_a ? door.room_b : door.room_a);
        if (next_room && map.is_open(*next_room)) cells_outside.push_back(is_room_a ? door.cell_b : door.cell_a);
    }
    if (cells_outside.empty() || !walk_to(cells_outside, show_text)) show_text();
}

void HouseWorld::go_to_fridge(const Room& room, const Piece& fridge) {
    const auto read_note = [this, x = fridge.x] {
        fip.face_column(x);
        pending_news.at_fridge = true;
    };
    if (!walk_to(map.free_cells_beside(room, fridge), read_note)) read_note();
}

void HouseWorld::go_to_front_door() {
    const Cell door = map.plan.front_door;
    const auto show_text = [this] { pending_news.toasts.push_back("The front door. Fips stay cosy inside."); };
    if (!walk_to({&door, 1}, show_text, door)) show_puzzled(door);
}

// ---- taps ----

bool HouseWorld::pat_napping_fip(Vec2 at) {
    constexpr TapReach NAPPING_FIP{.sideways = 22, .above = 30, .below = 6};
    if (!fip.is_asleep() || !is_within(NAPPING_FIP, at, fip.actual_feet())) return false;
    purr(fip.actual_feet() - Vec2{0, 26});
    return true;
}

std::string HouseWorld::tap(Vec2 at) {
    // The cat flap is in the wall above its cell, so its area reaches farther up than down.
    constexpr TapReach FLAP{.sideways = 0.55 * C, .above = C / 2 + 30, .below = -C / 2 + 30};
    constexpr TapReach PRESENT{.sideways = 0.6 * C, .above = 0.6 * C - 6, .below = 0.6 * C + 6};
    constexpr TapReach STANDING_HUMAN{.sideways = 20, .above = 58, .below = 6};

    if (pat_napping_fip(at)) return "purr";
    if (fip.is_asleep()) wake();
    if (level == 0 && is_within(FLAP, at, middle_of(map.plan.den_door))) {
        go_to_den_door();
        return "den";
    }
    const LyingPresent* present = available_present();
    if (present && level == 0 && is_within(PRESENT, at, middle_of(present->cell))) {
        fetch_present();
        return "present";
    }
    if (fip.is_resting() && fip.outline().contains(at)) {
        purr(fip.actual_feet() - Vec2{0, 36});
        return "purr";
    }
    // A tap on a human in the armchair counts for the armchair, where a game begins.
    const bool is_human_here = human.is_in_house() && human.level == level && !human.stair_trip;
    if (is_human_here && !human.is_in_armchair() && is_within(STANDING_HUMAN, at, human.shown_feet())) {
        go_to_human();
        return "human";
    }
    if (const Piece* piece = front_piece_at(at)) return tap_cell({piece->x, piece->y});
    return tap_cell({int(std::floor(at.x / C)), int(std::floor(at.y / C))});
}

// Returns the piece of furniture that the player sees at this point, or nullptr. Only finds pieces that stand on the
// floor. A human in the armchair counts as a part of the armchair.
const Piece* HouseWorld::front_piece_at(Vec2 at) const {
    constexpr double SITTING_HUMAN_HEIGHT = 60;
    const Piece* front = nullptr;
    for (const Room& room : map.plan.rooms) {
        if (room.level != level || !map.is_open(room)) continue;
        for (const Piece& piece : room.furniture) {
            if (piece.layer != Piece::Layer::object) continue;
            const bool has_human = human.is_in_armchair() && human.spot.piece == &piece;
            const double height = shape_of(piece.kind).height + (has_human ? SITTING_HUMAN_HEIGHT : 0);
            const Rect outline{piece.x * C, piece.y * C - height, piece.w * C, piece.h * C + height};
            const bool is_in_front = !front || piece.y + piece.h > front->y + front->h;
            if (is_in_front && outline.contains(at)) front = &piece;
        }
    }
    return front;
}

std::string HouseWorld::tap_cell(Cell cell) {
    const Room* room = map.room_at(cell, level);
    if (!room) {
        show_puzzled(cell);
        return "nothing";
    }
    if (!map.is_open(*room)) {
        go_to_closed_room(*room);
        return "closed";
    }
    const Piece* piece = map.piece_at(cell, level);
    if (const Hotspot* spot = map.hotspot_at(cell, level)) {
        go_to_game(*spot);
        return "hotspot:" + spot->id;
    }
    if (const NapPlace* place = nap_place_at(cell, piece)) {
        go_to_nap(*place);
        return "nap:" + std::string(place->spot->id);
    }
    if (level == 0 && cell == map.plan.den_door) {
        go_to_den_door();
        return "den";
    }
    if (piece && piece->kind == "stairs") {
        take_stairs();
        return "stairs";
    }
    if (piece && piece->kind == "fridge") {
        go_to_fridge(*room, *piece);
        return "fridge";
    }
    if (level == 0 && cell == map.plan.front_door) {
        go_to_front_door();
        return "front";
    }
    const bool is_solid = piece && piece->is_solid;
    const std::vector<Cell> goals = is_solid ? map.free_cells_beside(*room, *piece) : std::vector{cell};
    if (!walk_to(goals, {}, cell)) show_puzzled(cell);
    return is_solid ? "furniture" : "walk";
}

}  // namespace tuft::house
