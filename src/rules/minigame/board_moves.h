// Things on a board of square cells, and the finger that pushes them, one cell at a time.
#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>

#include "base/geometry.h"
#include "rules/grid.h"

namespace tuft {

enum class Direction : uint8_t { up, down, left, right };
inline constexpr Direction DIRECTIONS[] = {Direction::up, Direction::down, Direction::left, Direction::right};
constexpr Cell cell_step(Direction direction) {
    constexpr Cell STEPS[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
    return STEPS[int(direction)];
}

constexpr Vec2 to_vec(Cell cell) { return {double(cell.x), double(cell.y)}; }
constexpr Vec2 cell_centre(Cell cell) { return {cell.x + 0.5, cell.y + 0.5}; }
constexpr Vec2 unit_vector(Direction direction) { return to_vec(cell_step(direction)); }

// Where a board lies, and how large its cells are.
struct BoardLayout {
    Vec2 at;
    double cell_size = 50;
    int cols = 6, rows = 6;

    constexpr Vec2 to_stage(Vec2 cells) const { return at + cells * cell_size; }
    constexpr Rect area() const { return {at.x, at.y, cols * cell_size, rows * cell_size}; }
    // Nothing beside the board.
    std::optional<Cell> cell_at(Vec2 point) const;
};

// What a finger does to the thing with this number: it pushes it by one cell, or taps it.
struct BoardMove {
    int id = 0;
    std::optional<Direction> push = {};
    bool operator==(const BoardMove&) const = default;
};
// The same by the cell in which the thing lies at that moment: so solutions are written.
struct CellMove {
    Cell at;
    std::optional<Direction> push = {};
};

// A move that isn't possible: what is pushed against something gives way a little and comes back, what is tapped in vain shakes.
struct BlockedMove {
    static constexpr double BUMP_SECONDS = 0.25, SHAKE_SECONDS = 0.5;

    std::optional<Direction> direction = {};  // in which it was pushed
    double bump_t = 0;                        // seconds since then
    double shake_left = 0;                    // seconds for which it still shakes

    void bump(Direction against) { direction = against, bump_t = 0; }
    void shake() { shake_left = SHAKE_SECONDS; }
    void step(double dt) {
        if (direction && (bump_t += dt) > BUMP_SECONDS) direction.reset();
        shake_left = std::max(0.0, shake_left - dt);
    }
    Vec2 offset() const {
        if (!direction) return {};
        return unit_vector(*direction) * (5 * std::sin(bump_t / BUMP_SECONDS * PI));
    }
    double shake_swing() const { return shake_left * std::sin(30 * shake_left); }  // to and fro, ever less
};

// A finger on a board. It says when a thing that it holds has fallen so far behind that it has to follow.
class PushingFinger {
public:
    explicit PushingFinger(Vec2 at) : from_(at), at_(at), anchor_(at) {}

    void move(Vec2 to);
    // Where it pushes now, on a board with cells of this size.
    std::optional<Direction> push_direction(double cell_size) const;
    // What came of it.
    void note_push(Direction direction, double cell_size);
    // Answers whether that is news: it isn't while the finger goes on pushing there.
    bool note_refusal(Direction direction);

    bool has_strayed() const { return strayed_; }        // too far for a tap
    bool is_tap() const { return !strayed_ && !last_; }  // if it is lifted now

private:
    Vec2 from_, at_;
    Vec2 anchor_;  // moves along with each push
    std::optional<Direction> last_, refused_;
    bool strayed_ = false;
};

}  // namespace tuft
