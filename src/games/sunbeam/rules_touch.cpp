// Fingers on the board.
#include <algorithm>
#include <utility>

#include "games/sunbeam/rules.h"

namespace tuft::sunbeam {

bool SunbeamRun::held(int id) const {
    return board.objs[size_t(id)].push && std::any_of(drags_.begin(), drags_.end(), [id](const Drag& drag) { return drag.id == id; });
}

// The thing under a finger. Tall things reach up into the cell above their own.
int SunbeamRun::pick(Vec2 at) const {
    const std::optional<Cell> cell = layout.cell_at(at);
    if (!cell) return -1;
    if (const int id = obj_at(board, *cell); id >= 0) return id;
    const int below = obj_at(board, *cell + cell_step(Direction::down));
    const double depth = (at.y - BOARD_Y) / CELL_SIZE - cell->y;
    return below >= 0 && depth >= (board.objs[size_t(below)].pane() ? 0.6 : 0.45) ? below : -1;
}

void SunbeamRun::press(const StageTouch& touch) {
    if (phase != Phase::play || solved_at) return;
    if (press_buttons(touch.at)) return;
    const int id = pick(touch.at);
    // What one finger has, another can't take.
    if (id >= 0 && std::any_of(drags_.begin(), drags_.end(), [id](const Drag& drag) { return drag.id == id; })) return;
    drags_.push_back({touch.finger, PushingFinger(touch.at), layout.cell_at(touch.at), id});
    if (id >= 0 && board.objs[size_t(id)].push) play_sound("pick");
}

void SunbeamRun::drag(const StageTouch& touch) {
    const auto drag = std::find_if(drags_.begin(), drags_.end(), [&](const Drag& d) { return d.finger == touch.finger; });
    if (drag == drags_.end() || phase != Phase::play || solved_at) return;
    drag->hand.move(touch.at);
    if (drag->id < 0) return;
    BlockedMove& blocked_move = moving[size_t(drag->id)].blocked_move;
    if (board.objs[size_t(drag->id)].push) {
        push_thing(drag->hand, drag->id, blocked_move);
    } else if (drag->hand.has_strayed() && !std::exchange(drag->refused, true)) {
        blocked_move.shake();
        play_sound("bump");
    }
}

void SunbeamRun::release(const StageTouch& touch, bool cancelled) {
    const auto found = std::find_if(drags_.begin(), drags_.end(), [&](const Drag& d) { return d.finger == touch.finger; });
    if (found == drags_.end()) return;
    const Drag drag = *found;
    drags_.erase(found);
    if (cancelled || !drag.hand.is_tap() || phase != Phase::play || solved_at) return;

    if (drag.id >= 0) {
        if (!do_move({drag.id, {}})) moving[size_t(drag.id)].blocked_move.shake();
        return;
    }
    const Cell cushion = board.targets[nap].at;
    if (drag.cell && (*drag.cell == cushion || *drag.cell == cushion + cell_step(Direction::up))) stroke();
}

}  // namespace tuft::sunbeam
