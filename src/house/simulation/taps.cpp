// What a tap in the house leads to.
#include "base/text.h"
#include "house/simulation/shapes.h"
#include "house/simulation/world.h"

namespace tuft::house {

static constexpr double C = CELL_SIZE;

// Whether a tap is meant for who or what stands there.
static bool meant_for(Vec2 at, Vec2 feet, double wide, double high, double below) {
    return std::abs(at.x - feet.x) < wide && at.y > feet.y - high && at.y < feet.y + below;
}

void HouseWorld::go_to_game(const Hotspot& spot) {
    const auto open = [this, &spot] {
        fip.face_column(spot.cell.x);
        pending_news.reached_game = &spot;
    };
    const std::vector<Cell> goals = spot.level == level ? map.use_cells(spot) : std::vector<Cell>();
    // Where the human stands it is hidden behind them: it goes beside them.
    const auto stands = human.standing_cell();
    if (stands && stands->level == level && std::ranges::count(goals, stands->cell) && walk_to_human(open)) return;
    if (goals.empty() || !walk_to(goals, open)) open();  // also from the other floor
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
    const auto climb = [this, stairs, then = std::move(then)] {
        place_fip(stairs, level == 0 ? -1 : 0);
        play_sound("jump");
        pending_news.toasts.push_back(level < 0 ? "Down to the basement" : "Back up to the hall");
        if (then) return then();
        // It makes room: who taps the stairs again wants to go back.
        const Piece* piece = map.piece_at(stairs, level);
        if (const auto before = piece ? map.room_at(stairs, level)->cell_in_front_of(*piece) : std::nullopt) walk_to({&*before, 1}, {});
    };
    if (!walk_to({&stairs, 1}, climb, stairs)) no_way(stairs);
}

void HouseWorld::go_to_closed(const Room& room) {
    const std::string words = "The " + lower_first(room.name) + " is coming soon";
    const auto tell = [this, words] { pending_news.toasts.push_back(words); };
    std::vector<Cell> doors;
    for (const size_t i : room.doors) {
        const Door& door = map.plan.doors[i];
        const bool first = door.room_a == room.id;
        if (const Room* other = map.plan.room(first ? door.room_b : door.room_a); door.kind != Door::Kind::stairs && other && map.is_open(*other))
            doors.push_back(first ? door.cell_b : door.cell_a);
    }
    if (doors.empty() || !walk_to(doors, tell)) tell();
}

void HouseWorld::go_to_fridge(const Room& room, const Piece& fridge) {
    const auto read = [this, x = fridge.x] {
        fip.face_column(x);
        pending_news.at_fridge = true;
    };
    if (!walk_to(map.free_cells_beside(room, fridge), read)) read();
}

void HouseWorld::go_to_human() {
    if (fip.carried_present) return carry_to_human();
    if (!walk_to_human([this] { greet_human(); })) greet_human();
}

void HouseWorld::greet_human() {
    if (human.is_moving()) return;
    fip.face_column(human.cell().x);
    if (human.state.asleep()) return pending_news.toasts.push_back("Shh… " + lower_first(human.state.label()));
    pending_news.toasts.push_back(std::string(human.state.label()) + ". A scratch behind the ears!");
    purr(human.shown_feet() - Vec2{0, 60});
}

// ---- what lies under the finger

bool HouseWorld::pat_napping_fip(Vec2 at) {
    if (!fip.is_asleep() || !meant_for(at, fip.actual_feet(), 22, 30, 6)) return false;
    purr(fip.actual_feet() - Vec2{0, 26});
    return true;
}

std::string HouseWorld::tap(Vec2 at) {
    if (pat_napping_fip(at)) return "purr";
    if (fip.is_asleep()) wake();
    if (level == 0 && meant_for(at, middle_of(map.plan.den_door), 0.55 * C, C / 2 + 30, -C / 2 + 30)) {
        go_to_den_door();
        return "den";
    }
    if (const LyingPresent* lies = available_present(); lies && level == 0 && meant_for(at, middle_of(lies->cell), 0.6 * C, 0.6 * C - 6, 0.6 * C + 6)) {
        fetch_present();
        return "present";
    }
    if (fip.is_resting() && fip.outline().contains(at)) {
        purr(fip.actual_feet() - Vec2{0, 36});
        return "purr";
    }
    const bool stands = human.is_in_house() && human.level == level && !human.stair_trip && !human.is_in_armchair();
    if (stands && meant_for(at, human.shown_feet(), 20, 58, 6)) {
        go_to_human();
        return "human";
    }
    const Piece* piece = standing_at(at);
    return tap_cell(piece ? Cell{piece->x, piece->y} : Cell{int(std::floor(at.x / C)), int(std::floor(at.y / C))});
}

// The frontmost piece that is drawn there, with whoever sits in it.
const Piece* HouseWorld::standing_at(Vec2 at) const {
    constexpr double SEATED = 60;
    const Piece* front = nullptr;
    for (const Room& room : map.plan.rooms) {
        if (room.level != level || !map.is_open(room)) continue;
        for (const Piece& piece : room.furniture) {
            const double high = shape_of(piece.kind).height + (human.is_in_armchair() && human.spot.piece == &piece ? SEATED : 0);
            const Rect drawn{piece.x * C, piece.y * C - high, piece.w * C, piece.h * C + high};
            if (piece.layer == Piece::Layer::object && drawn.contains(at) && (!front || piece.y + piece.h > front->y + front->h)) front = &piece;
        }
    }
    return front;
}

std::string HouseWorld::tap_cell(Cell cell) {
    const Room* room = map.room_at(cell, level);
    if (!room) {
        no_way(cell);
        return "nothing";
    }
    if (!map.is_open(*room)) {
        go_to_closed(*room);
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
        if (!walk_to({&cell, 1}, [this] { pending_news.toasts.push_back("The front door. Fips stay cosy inside."); }, cell)) no_way(cell);
        return "front";
    }
    const bool solid = piece && piece->is_solid;
    const std::vector<Cell> goals = solid ? map.free_cells_beside(*room, *piece) : std::vector{cell};
    if (!walk_to(goals, {}, cell)) no_way(cell);
    return solid ? "furniture" : "walk";
}

}  // namespace tuft::house
