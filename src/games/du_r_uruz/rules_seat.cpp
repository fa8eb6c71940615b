// Where the Fip fits, and the fewest moves until it does.
#include <algorithm>

#include "games/du_r_uruz/board.h"

namespace tuft::du_r_uruz {

// ---- its forms

struct PoseShape {
    std::array<Cell, 4> cell;
    int count, tail;
};
static constexpr PoseShape SHAPES[] = {
    /* loaf    */ {{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}}, 4, 3},
    /* curl    */ {{{{0, 0}, {1, 0}, {0, 1}}},         3, 1},
    /* stretch */ {{{{0, 0}, {1, 0}, {2, 0}, {3, 0}}}, 4, 3},
    /* sploot  */ {{{{1, 0}, {0, 1}, {1, 1}, {2, 1}}}, 4, 2},
};

static constexpr Form turned_form(const PoseShape& shape, int turns) {
    Form form{.cell = shape.cell, .count = shape.count, .tail = shape.tail};
    Cell low = {9, 9}, high = {-9, -9};
    for (int i = 0; i < form.count; i++) {
        Cell& cell = form.cell[size_t(i)];
        for (int turn = 0; turn < turns; turn++) cell = {-cell.y, cell.x};
        low = {std::min(low.x, cell.x), std::min(low.y, cell.y)};
        high = {std::max(high.x, cell.x), std::max(high.y, cell.y)};
    }
    for (int i = 0; i < form.count; i++) {
        Cell& cell = form.cell[size_t(i)];
        cell = {cell.x - low.x, cell.y - low.y};
        form.cells |= only(cell);
    }
    form.w = high.x - low.x + 1;
    form.h = high.y - low.y + 1;
    return form;
}

static constexpr auto FORMS = [] {
    std::array<std::array<Form, 4>, std::size(POSES)> forms;
    for (size_t pose = 0; pose < forms.size(); pose++)
        for (int turns = 0; turns < 4; turns++) forms[pose][size_t(turns)] = turned_form(SHAPES[pose], turns);
    return forms;
}();

const Form& form_of(Pose pose, int turns) { return FORMS[size_t(pose)][size_t(turns & 3)]; }

// ---- where it fits

// Whether the Fip, lying on these cells, can sit in this holder.
static bool sits_in(const Board& board, const Thing& holder, Cells fip) {
    return std::all_of(board.things.begin(), board.things.end(), [&](const Thing& other) {
        if (&other == &holder || !(other.cells & fip)) return true;
        return (other.holds() || !(other.cells & fip & ~holder.cells)) && (!(other.cells & fip & holder.cells) || other.surrounds(holder));
    });
}

std::optional<Seat> fit_at(const Board& board, Pose pose, int turns, Cell at) {
    const Form& form = form_of(pose, turns);
    if (at.x < 0 || at.y < 0 || at.x > board.cols - form.w || at.y > board.rows - form.h) return {};
    const Cells fip = moved(form.cells, at);
    std::optional<Seat> found;
    for (const Cell& cell : form.all())  // among equal holders the one nearest to its head
        for (size_t id = 0; id < board.things.size(); id++) {
            const Thing& holder = board.things[id];
            if (!holder.holds() || holder.closed || !(holder.cells & only(at + cell))) continue;
            const int over = std::popcount(fip & ~holder.cells);
            if ((found && found->over <= over) || board.hidden(holder) || !sits_in(board, holder, fip)) continue;
            found = Seat{pose, turns & 3, at, int(id), over};
        }
    return found;
}

std::optional<Seat> best_seat(const Board& board, std::span<const Pose> poses, int enough) {
    Cells open = 0, blocked = 0;
    for (const Thing& thing : board.things) {
        if (!thing.holds()) blocked |= thing.cells;
        else if (!thing.closed) open |= thing.cells;
    }
    std::optional<Seat> best;
    for (const Pose pose : poses)
        for (int turns = 0; turns < 4; turns++) {
            const Form& form = form_of(pose, turns);
            for (Cell at; at.y + form.h <= board.rows; at.y++)
                for (at.x = 0; at.x + form.w <= board.cols; at.x++) {
                    const Cells fip = moved(form.cells, at);
                    if (fip & blocked || !(fip & open)) continue;
                    const auto seat = fit_at(board, pose, turns, at);
                    if (!seat || (best && seat->over >= best->over)) continue;
                    best = seat;
                    if (best->over <= enough) return best;
                }
        }
    return best;
}

// ---- the solver

std::optional<Solution> solve(const Board& start, std::span<const Pose> poses, int max_over, size_t max_states) {
    std::optional<Seat> seat;
    const auto fits = [&](const Board& board) {
        seat = best_seat(board, poses, max_over);
        return seat && seat->over <= max_over;
    };
    if (fits(start)) return Solution{{}, *seat};

    Board board = start;
    const auto moves = shortest_solution(pack_board(start), max_states, [&](PackedBoard key, const auto& reach) {
        restore_board(board, key);
        const auto leads_to_seat = [&](const BoardMove& move) {
            if (!apply_move(board, move)) return false;
            const bool found = reach(pack_board(board), move, [&] { return fits(board); });
            restore_board(board, key);
            return found;
        };
        for (int id = 0; id < int(board.things.size()); id++) {
            const Thing& thing = board.things[size_t(id)];
            if (thing.closed && leads_to_seat({id, {}})) return true;
            if (!thing.push) continue;
            for (const Direction direction : DIRECTIONS)
                if (leads_to_seat({id, direction})) return true;
        }
        return false;
    });
    if (!moves) return {};
    return Solution{*moves, *seat};
}

}  // namespace tuft::du_r_uruz
