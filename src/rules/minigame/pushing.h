// Things on a board of square cells, and the finger that pushes them, one cell at a time.
#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>

#include "base/geometry.h"
#include "rules/grid.h"

namespace tuft {

enum class Way : uint8_t { up, down, left, right };
inline constexpr Way WAYS[] = {Way::up, Way::down, Way::left, Way::right};
constexpr Cell step(Way way) {
    constexpr Cell STEPS[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
    return STEPS[int(way)];
}

constexpr Vec2 corner(Cell cell) { return {double(cell.x), double(cell.y)}; }
constexpr Vec2 centre(Cell cell) { return {cell.x + 0.5, cell.y + 0.5}; }
constexpr Vec2 unit(Way way) { return corner(step(way)); }

// Where a board lies, and how large its cells are.
struct BoardPlace {
    Vec2 at;
    double cs = 50;
    int cols = 6, rows = 6;

    constexpr Vec2 operator()(Vec2 in_cells) const { return at + in_cells * cs; }
    constexpr Rect area() const { return {at.x, at.y, cols * cs, rows * cs}; }
    // Nothing beside the board.
    std::optional<Cell> cell_at(Vec2 point) const;
};

// What a finger does to the thing with this number: it pushes it by one cell, or taps it.
struct BoardMove {
    int id = 0;
    std::optional<Way> push = {};
    bool operator==(const BoardMove&) const = default;
};
// The same by the cell in which the thing lies at that moment: so solutions are written.
struct CellMove {
    Cell at;
    std::optional<Way> push = {};
};

// A move that isn't possible: what is pushed against something gives way a little and comes back, what is tapped in vain shakes.
struct Refusal {
    static constexpr double BUMP_SECONDS = 0.25, SHAKE_SECONDS = 0.5;

    std::optional<Way> way = {};  // in which it was pushed
    double t = 0;                 // seconds since then
    double wig = 0;               // seconds for which it still shakes

    void bump(Way against) { way = against, t = 0; }
    void shake() { wig = SHAKE_SECONDS; }
    void step(double dt) {
        if (way && (t += dt) > BUMP_SECONDS) way.reset();
        wig = std::max(0.0, wig - dt);
    }
    Vec2 offset() const { return way ? unit(*way) * (5 * std::sin(t / BUMP_SECONDS * PI)) : Vec2(); }
    double lean() const { return wig * std::sin(30 * wig); }  // to and fro, ever less
};

// A finger on a board. It says when a thing that it holds has fallen so far behind that it has to follow.
class PushingFinger {
public:
    explicit PushingFinger(Vec2 at) : from_(at), at_(at), anchor_(at) {}

    void move(Vec2 to);
    // Where it pushes now, on a board with cells of this size.
    std::optional<Way> pushes(double cs) const;
    // What came of it.
    void pushed(Way way, double cs);
    // Answers whether that is news: it isn't while the finger goes on pushing there.
    bool refused(Way way);

    bool strayed() const { return strayed_; }                // too far for a tap
    bool tapped() const { return !strayed_ && !last_; }      // if it is lifted now

private:
    Vec2 from_, at_;
    Vec2 anchor_;  // moves along with each push
    std::optional<Way> last_, refused_;
    bool strayed_ = false;
};

}  // namespace tuft
