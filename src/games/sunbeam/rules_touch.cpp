// Handles fingers on the board. A tap turns a thing or strokes the Fip, and a drag pushes a thing.
#include <algorithm>

#include "games/sunbeam/rules.h"

namespace tuft::sunbeam {

// Returns the thing that is drawn at a point of the stage, or NO_THING. Things are taller than their cell: their upper
// part covers the lower part of the cell above.
int SunbeamRun::thing_under(Vec2 point) const {
    const std::optional<Cell> cell = layout.cell_at(point);
    if (!cell) return NO_THING;
    const int here = thing_at(board, *cell);
    if (here != NO_THING) return here;

    const int below = thing_at(board, *cell + cell_step(Direction::down));
    if (below == NO_THING) return NO_THING;
    // 0 at the upper edge of the cell, 1 at the lower one
    const double depth_in_cell = (point.y - BOARD_Y) / CELL_SIZE - cell->y;
    const double thing_top = board.things[size_t(below)].is_pane() ? 0.6 : 0.45;
    return depth_in_cell >= thing_top ? below : NO_THING;
}

bool SunbeamRun::is_touched(int id) const {
    return std::ranges::any_of(fingers_, [id](const BoardFinger& finger) { return finger.thing == id; });
}

bool SunbeamRun::is_held(int id) const { return board.things[size_t(id)].can_slide && is_touched(id); }

std::vector<SunbeamRun::BoardFinger>::iterator SunbeamRun::find_board_finger(const StageTouch& touch) {
    return std::ranges::find(fingers_, touch.finger, &BoardFinger::finger);
}

void SunbeamRun::press(const StageTouch& touch) {
    if (!accepts_moves()) return;
    if (press_buttons(touch.at)) return;
    const int id = thing_under(touch.at);
    if (id != NO_THING && is_touched(id)) return;  // another finger has it
    fingers_.push_back({
        .finger = touch.finger,
        .pushing = PushingFinger(touch.at),
        .cell = layout.cell_at(touch.at),
        .thing = id,
    });
    if (id != NO_THING && board.things[size_t(id)].can_slide) play_sound("pick");
}

void SunbeamRun::drag(const StageTouch& touch) {
    const auto finger = find_board_finger(touch);
    if (finger == fingers_.end() || !accepts_moves()) return;
    finger->pushing.move(touch.at);
    if (finger->thing == NO_THING) return;

    BlockedMove& blocked_move = motions[size_t(finger->thing)].blocked_move;
    if (board.things[size_t(finger->thing)].can_slide) {
        push_thing(finger->pushing, finger->thing, blocked_move);
    } else if (finger->pushing.has_strayed() && !finger->has_shown_refusal) {
        finger->has_shown_refusal = true;
        blocked_move.shake();
        play_sound("bump");
    }
}

void SunbeamRun::release(const StageTouch& touch, bool cancelled) {
    const auto found = find_board_finger(touch);
    if (found == fingers_.end()) return;
    const BoardFinger finger = *found;
    fingers_.erase(found);
    if (!cancelled && finger.pushing.is_tap() && accepts_moves()) tap(finger);
}

void SunbeamRun::tap(const BoardFinger& finger) {
    if (finger.thing != NO_THING) {
        const bool has_turned = do_move({.id = finger.thing});
        if (!has_turned) motions[size_t(finger.thing)].blocked_move.shake();
        return;
    }
    // The Fip is two cells high.
    const Cell cushion = board.targets[fip_target].at;
    const Cell above_cushion = cushion + cell_step(Direction::up);
    if (finger.cell == cushion || finger.cell == above_cushion) stroke_fip();
}

}  // namespace tuft::sunbeam
