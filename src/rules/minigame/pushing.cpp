#include "rules/minigame/pushing.h"

#include "base/numbers.h"

namespace tuft {

static constexpr double STILL = 10;  // a tap's finger moves no farther
// Of a cell: how far a finger has to be ahead of its thing to push it. On its way back it has to go farther, or the thing would jump to and
// fro under a slow finger: right after a push it is still 0.58 behind.
static constexpr double PUSH_FROM = 0.42, PUSH_BACK_FROM = 0.7;

std::optional<Cell> BoardPlace::cell_at(Vec2 point) const {
    const Cell cell = {whole(std::floor((point.x - at.x) / cs)), whole(std::floor((point.y - at.y) / cs))};
    return cell.x >= 0 && cell.y >= 0 && cell.x < cols && cell.y < rows ? std::optional(cell) : std::nullopt;
}

void PushingFinger::move(Vec2 to) {
    at_ = to;
    strayed_ |= distance(to, from_) > STILL;
}

std::optional<Way> PushingFinger::pushes(double cs) const {
    const Vec2 ahead = at_ - anchor_;
    const bool sideways = std::abs(ahead.x) > std::abs(ahead.y);
    const Way way = sideways ? (ahead.x > 0 ? Way::right : Way::left) : ahead.y > 0 ? Way::down : Way::up;
    const bool back = last_ && step(*last_) + step(way) == Cell{};
    if (std::abs(sideways ? ahead.x : ahead.y) < (back ? PUSH_BACK_FROM : PUSH_FROM) * cs) return {};
    return way;
}

void PushingFinger::pushed(Way way, double cs) {
    last_ = way;
    anchor_ += unit(way) * cs;
    refused_.reset();
}

bool PushingFinger::refused(Way way) {
    if (refused_ == way) return false;
    refused_ = way;
    return true;
}

}  // namespace tuft
