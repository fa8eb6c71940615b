// Boards of square cells, and the things on them, which a finger pushes from cell to cell. All puzzles use them: see
// puzzle_run.h.
#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>

#include "base/geometry.h"
#include "rules/grid.h"

namespace tuft {

enum class Direction : uint8_t { up, down, left, right };
inline constexpr Direction DIRECTIONS[] = {Direction::up, Direction::down, Direction::left, Direction::right};

// Returns the step to the next cell in a direction.
constexpr Cell cell_step(Direction direction) {
    constexpr Cell STEPS[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
    return STEPS[int(direction)];
}

// Return positions on a board, measured in cells: the upper left corner of a cell, its centre, and a step of one cell.
constexpr Vec2 to_vec(Cell cell) { return {double(cell.x), double(cell.y)}; }
constexpr Vec2 cell_centre(Cell cell) { return {cell.x + 0.5, cell.y + 0.5}; }
constexpr Vec2 unit_vector(Direction direction) { return to_vec(cell_step(direction)); }

// The place of a board on the stage.
struct BoardLayout {
    Vec2 at;                // upper left corner, in stage units
    double cell_size = 50;  // in stage units
    int cols = 6, rows = 6;

    // Converts a position on the board, measured in cells, to stage units.
    constexpr Vec2 to_stage(Vec2 cells) const { return at + cells * cell_size; }
    constexpr Rect area() const { return {at.x, at.y, cols * cell_size, rows * cell_size}; }
    // Returns the cell at a point of the stage, or nullopt if the point is off the board.
    std::optional<Cell> cell_at(Vec2 point) const;
};

// A move of the thing with index `id`: a push by one cell, or a tap if `push` is empty.
struct BoardMove {
    int id = 0;
    std::optional<Direction> push = {};
    bool operator==(const BoardMove&) const = default;
};

// A move of whichever thing is on cell `at` when the move is made: a push by one cell, or a tap if `push` is empty.
// Lists of moves, such as stored solutions, have this form.
struct CellMove {
    Cell at;
    std::optional<Direction> push = {};
};

// Animates a thing that can't move. If it was pushed, it bumps against the obstacle; if it was tapped, it shakes.
struct BlockedMove {
    static constexpr double BUMP_SECONDS = 0.25, SHAKE_SECONDS = 0.5;

    std::optional<Direction> direction = {};  // direction of the bump; empty when the bump is over
    double bump_t = 0;                        // seconds since the bump began
    double shake_seconds_left = 0;            // seconds until the shaking ends

    void bump(Direction against) {
        direction = against;
        bump_t = 0;
    }
    void shake() { shake_seconds_left = SHAKE_SECONDS; }
    void step(double dt) {
        if (direction) {
            bump_t += dt;
            if (bump_t > BUMP_SECONDS) direction.reset();
        }
        shake_seconds_left = std::max(0.0, shake_seconds_left - dt);
    }
    // Returns the offset of the thing during a bump, in stage units: up to 5, then back to 0.
    Vec2 offset() const {
        if (!direction) return {};
        return unit_vector(*direction) * (5 * std::sin(bump_t / BUMP_SECONDS * PI));
    }
    // Returns a value that swings between −0.5 and 0.5 at first, and fades out. Drawing code rotates the thing by a
    // multiple of this value.
    double shake_swing() const { return shake_seconds_left * std::sin(30 * shake_seconds_left); }
};

// A finger that drags a thing over a board. The thing moves by whole cells, so the finger is usually a little ahead of
// it. PushingFinger decides when the finger is far enough ahead to push the thing by another cell:
//
//     finger.move(touch.at);
//     if (const auto direction = finger.push_direction(cell_size)) {
//         if (push(thing, *direction)) finger.note_push(*direction, cell_size);
//         else if (finger.note_refusal(*direction)) …  // show once that something is in the way
//     }
class PushingFinger {
public:
    explicit PushingFinger(Vec2 at) : start_(at), at_(at), thing_(at) {}

    void move(Vec2 to);
    // Returns the direction in which to push the thing now, or nullopt if the finger isn't far enough ahead.
    std::optional<Direction> push_direction(double cell_size) const;
    // Call this after the thing has moved by a cell.
    void note_push(Direction direction, double cell_size);
    // Call this if the thing couldn't move. Returns false if the same push was refused before and the finger is still
    // trying.
    bool note_refusal(Direction direction);

    bool has_strayed() const { return strayed_; }               // whether the finger has ever moved too far for a tap
    bool is_tap() const { return !strayed_ && !last_push_; }    // whether lifting the finger now would be a tap

private:
    Vec2 start_, at_;
    Vec2 thing_;  // where the finger would be if it had moved exactly as far as the thing
    std::optional<Direction> last_push_, refused_;
    bool strayed_ = false;
};

}  // namespace tuft
