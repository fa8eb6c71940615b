#include "rules/minigame/board_moves.h"

#include "base/numbers.h"

namespace tuft {

static constexpr double MAX_TAP_DISTANCE = 10;  // stage units by which a finger may move during a tap

// Distances in cells by which a finger has to be ahead of its thing to push it. To push it back, the finger has to go
// farther: right after a push, it is 0.58 cells behind the thing, and a slow finger would otherwise make the thing jump
// back and forth.
static constexpr double PUSH_DISTANCE = 0.42, PUSH_BACK_DISTANCE = 0.7;

std::optional<Cell> BoardLayout::cell_at(Vec2 point) const {
    const Vec2 cells = {(point.x - at.x) / cell_size, (point.y - at.y) / cell_size};
    const Cell cell = {to_int(std::floor(cells.x)), to_int(std::floor(cells.y))};
    const bool is_on_board = cell.x >= 0 && cell.y >= 0 && cell.x < cols && cell.y < rows;
    if (!is_on_board) return {};
    return cell;
}

void PushingFinger::move(Vec2 to) {
    at_ = to;
    if (distance(to, start_) > MAX_TAP_DISTANCE) strayed_ = true;
}

std::optional<Direction> PushingFinger::push_direction(double cell_size) const {
    const Vec2 ahead = at_ - thing_;
    const bool is_horizontal = std::abs(ahead.x) > std::abs(ahead.y);
    const Direction horizontal = ahead.x > 0 ? Direction::right : Direction::left;
    const Direction vertical = ahead.y > 0 ? Direction::down : Direction::up;
    const Direction direction = is_horizontal ? horizontal : vertical;

    const bool goes_back = last_push_ && cell_step(*last_push_) + cell_step(direction) == Cell{};
    const double distance_ahead = std::abs(is_horizontal ? ahead.x : ahead.y);
    const double distance_needed = (goes_back ? PUSH_BACK_DISTANCE : PUSH_DISTANCE) * cell_size;
    if (distance_ahead < distance_needed) return {};
    return direction;
}

void PushingFinger::note_push(Direction direction, double cell_size) {
    last_push_ = direction;
    thing_ += unit_vector(direction) * cell_size;
    refused_.reset();
}

bool PushingFinger::note_refusal(Direction direction) {
    if (refused_ == direction) return false;
    refused_ = direction;
    return true;
}

}  // namespace tuft
