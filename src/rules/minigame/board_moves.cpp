#include "rules/minigame/board_moves.h"

#include "base/numbers.h"

namespace tuft {

static constexpr double STILL = 10;  // a tap's finger moves no farther
// Of a cell: how far a finger has to be ahead of its thing to push it. On its way back it has to go farther, or the
// thing would jump to and fro under a slow finger: right after a push it is still 0.58 behind.
static constexpr double PUSH_FROM = 0.42, PUSH_BACK_FROM = 0.7;

std::optional<Cell> BoardLayout::cell_at(Vec2 point) const {
    const Vec2 in_cells = {(point.x - at.x) / cell_size, (point.y - at.y) / cell_size};
    const Cell cell = {to_int(std::floor(in_cells.x)), to_int(std::floor(in_cells.y))};
    return cell.x >= 0 && cell.y >= 0 && cell.x < cols && cell.y < rows ? std::optional(cell) : std::nullopt;
}

void PushingFinger::move(Vec2 to) {
    at_ = to;
    strayed_ |= distance(to, from_) > STILL;
}

std::optional<Direction> PushingFinger::push_direction(double cell_size) const {
    const Vec2 ahead = at_ - anchor_;
    const bool sideways = std::abs(ahead.x) > std::abs(ahead.y);
    const Direction across = ahead.x > 0 ? Direction::right : Direction::left;
    const Direction along = ahead.y > 0 ? Direction::down : Direction::up;
    const Direction direction = sideways ? across : along;
    const bool back = last_ && cell_step(*last_) + cell_step(direction) == Cell{};
    if (std::abs(sideways ? ahead.x : ahead.y) < (back ? PUSH_BACK_FROM : PUSH_FROM) * cell_size) return {};
    return direction;
}

void PushingFinger::note_push(Direction direction, double cell_size) {
    last_ = direction;
    anchor_ += unit_vector(direction) * cell_size;
    refused_.reset();
}

bool PushingFinger::note_refusal(Direction direction) {
    if (refused_ == direction) return false;
    refused_ = direction;
    return true;
}

}  // namespace tuft
