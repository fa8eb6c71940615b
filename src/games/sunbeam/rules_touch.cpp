// Fingers on the board, keys, and the built-in player's finger.
#include <algorithm>

#include "base/numbers.h"
#include "games/sunbeam/rules.h"

namespace tuft::sunbeam {

static constexpr double STILL = 10;          // a tap's finger moves no farther
// Of a cell: how far a finger has to be ahead of its thing to push it. On its way back it has to go farther, or the thing would jump to and
// fro under a slow finger: right after a push it is still 0.58 behind.
static constexpr double PUSH_FROM = 0.42, PUSH_BACK_FROM = 0.7;
static constexpr double REACH = 12;          // how far around a button a press still counts

static std::optional<Cell> cell_at(const BeamBoard& board, Vec2 at) {
    const Cell cell = {whole(std::floor((at.x - GX) / CS)), whole(std::floor((at.y - GY) / CS))};
    return in_grid(board, cell) ? std::optional(cell) : std::nullopt;
}

bool SunbeamRun::held(int id) const {
    return board.objs[size_t(id)].push && std::any_of(drags_.begin(), drags_.end(), [id](const Drag& drag) { return drag.id == id; });
}

// The thing under a finger. Tall things reach up into the cell above their own.
int SunbeamRun::pick(Vec2 at) const {
    const std::optional<Cell> cell = cell_at(board, at);
    if (!cell) return -1;
    if (const int id = obj_at(board, *cell); id >= 0) return id;
    const int below = obj_at(board, *cell + step(Way::down));
    const double depth = (at.y - GY) / CS - cell->y;
    return below >= 0 && depth >= (board.objs[size_t(below)].pane() ? 0.6 : 0.45) ? below : -1;
}

void SunbeamRun::press(const StageTouch& touch) {
    if (phase != Phase::play || win) return;
    if (distance(touch.at, undo_button()) < BUTTON_R + REACH) return undo();
    if (distance(touch.at, reset_button()) < BUTTON_R + REACH) return reset();
    const int id = pick(touch.at);
    // What one finger has, another can't take.
    if (id >= 0 && std::any_of(drags_.begin(), drags_.end(), [id](const Drag& drag) { return drag.id == id; })) return;
    drags_.push_back({.finger = touch.finger, .from = touch.at, .anchor = touch.at, .cell = cell_at(board, touch.at), .id = id});
    if (id >= 0 && board.objs[size_t(id)].push) sound("pick");
}

void SunbeamRun::drag(const StageTouch& touch) {
    const auto drag = std::find_if(drags_.begin(), drags_.end(), [&](const Drag& d) { return d.finger == touch.finger; });
    if (drag == drags_.end() || phase != Phase::play || win) return;
    drag->far |= distance(touch.at, drag->from) > STILL;
    if (drag->id < 0 || !board.objs[size_t(drag->id)].push) return;

    const Vec2 way = touch.at - drag->anchor;
    const bool sideways = std::abs(way.x) > std::abs(way.y);
    const Way push = sideways ? (way.x > 0 ? Way::right : Way::left) : way.y > 0 ? Way::down : Way::up;
    const bool back = drag->pushed && step(*drag->pushed) + step(push) == Cell{};
    if (std::abs(sideways ? way.x : way.y) < (back ? PUSH_BACK_FROM : PUSH_FROM) * CS) return;
    if (do_move({drag->id, push})) {
        drag->pushed = push;
        drag->anchor += unit(push) * CS;
        drag->blocked.reset();
    } else if (drag->blocked != push) {
        drag->blocked = push;
        moving[size_t(drag->id)].bump = push;
        moving[size_t(drag->id)].bump_t = 0;
        sound("bump");
    }
}

void SunbeamRun::lift(const StageTouch& touch, bool taken_away) {
    const auto found = std::find_if(drags_.begin(), drags_.end(), [&](const Drag& d) { return d.finger == touch.finger; });
    if (found == drags_.end()) return;
    const Drag drag = *found;
    drags_.erase(found);
    if (taken_away || drag.pushed || drag.far || phase != Phase::play || win) return;

    if (drag.id >= 0) {
        if (!do_move({drag.id, {}})) moving[size_t(drag.id)].wig = Moving::WIGGLE_SECONDS;
        return;
    }
    const Cell cushion = board.targets[nap].at;
    if (drag.cell && (*drag.cell == cushion || *drag.cell == cushion + step(Way::up))) stroke();
}

bool SunbeamRun::press_key(std::string_view name, bool repeat) {
    if (phase != Phase::play || repeat) return false;
    if (name == "z" || name == "Z" || name == "Backspace") undo();
    else if (name == "r" || name == "R") reset();
    else return false;
    return true;
}

// ---- the built-in player replays the level's solution, with a finger like any other

void SunbeamRun::plan_bot() {
    double at = 0;
    const auto add = [&](double later, Finger what, Vec2 where) { script_.push_back({at + later, what, where}); };
    for (size_t page = 0; page < level.intro.size(); page++) {
        at += 1.8;
        add(0, Finger::down, {200, 500});
        add(0.1, Finger::up, {200, 500});
    }
    at += 1;
    for (const CellMove& move : level.sol) {
        const Vec2 from = cell_px(move.at);
        add(0, Finger::down, from);
        if (move.push) {
            const Vec2 way = unit(*move.push) * CS;
            for (int i = 1; i <= 6; i++) add(0.05 * i, Finger::move, from + way * (i / 6.0));
            add(0.4, Finger::up, from + way);
        } else {
            add(0.1, Finger::up, from);
        }
        at += 1.1;
    }
}

void SunbeamRun::bot(double dt) {
    constexpr int FINGER = 9;
    script_t_ += dt;
    for (; script_at_ < script_.size() && script_[script_at_].at <= script_t_; script_at_++)
        touch(script_[script_at_].what, {FINGER, script_[script_at_].where});
}

}  // namespace tuft::sunbeam
