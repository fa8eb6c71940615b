#include <algorithm>
#include <array>

#include "games/sunbeam/light.h"

namespace tuft::sunbeam {

static constexpr size_t MOST_BEAMS = 64;

// The end of a beam that is still on its way.
struct Head {
    Cell cell;
    Direction direction;
    double s;
    Vec2 from;         // where its present stretch begins
    double gone;       // from the sun to there
};

static constexpr Vec2 entry_edge(Cell cell, Direction direction) {
    return cell_centre(cell) - unit_vector(direction) * 0.5;
}

double BeamTrace::length() const {
    double longest = 0;
    for (const BeamSegment& seg : segs) longest = std::max(longest, seg.d1);
    return longest;
}

bool BeamTrace::touches(int id) const {
    return std::any_of(hits.begin(), hits.end(), [id](const BeamHit& hit) { return hit.id == id; });
}

void trace(const BeamBoard& board, BeamTrace& into) {
    into.segs.clear();
    into.hits.clear();
    into.lit = into.dim = 0;

    std::array<Head, MOST_BEAMS> beams;  // prisms add to them
    size_t count = 0;
    for (const SunSource& sun : board.sources) {
        const Cell first = sun.at + cell_step(sun.d);
        if (count < MOST_BEAMS) beams[count++] = {first, sun.d, 1, entry_edge(first, sun.d), 0};
    }
    std::array<uint8_t, 128> seen = {};  // for each cell the ways in which light has entered it

    for (size_t i = 0; i < count; i++) {
        Head& beam = beams[i];
        const auto close = [&](Vec2 to, BeamSegment::End end, int id) {
            const double length = std::abs(to.x - beam.from.x) + std::abs(to.y - beam.from.y);
            if (length > 0) into.segs.push_back({beam.from, to, beam.s, end, id, beam.gone, beam.gone + length});
            beam.from = to;
            beam.gone += length;
        };
        for (;; beam.cell = beam.cell + cell_step(beam.direction)) {
            const Vec2 edge = entry_edge(beam.cell, beam.direction), middle = cell_centre(beam.cell);
            if (!in_grid(board, beam.cell)) {
                close(edge, BeamSegment::exit, -1);
                break;
            }
            uint8_t& ways = seen[size_t(beam.cell.y * board.cols + beam.cell.x)];
            const uint8_t way = uint8_t(1 << int(beam.direction));
            if (ways & way) {
                close(edge, BeamSegment::loop, -1);
                break;
            }
            ways |= way;

            const int id = obj_at(board, beam.cell);
            if (id < 0) {
                for (size_t target = 0; target < board.targets.size(); target++)
                    if (board.targets[target].at == beam.cell) (beam.s >= 1 ? into.lit : into.dim) |= 1u << target;
                continue;
            }
            const BeamObject& thing = board.objs[size_t(id)];
            if (thing.block) {
                close(edge, BeamSegment::block, id);
                into.hits.push_back({id, beam.direction});
                break;
            }
            into.hits.push_back({id, {}});
            if (thing.shade) {
                close(middle, BeamSegment::shade, id);
                beam.s /= 2;
                continue;
            }
            const Direction aside = reflect(thing.o, beam.direction);
            close(middle, thing.kind == Kind::prism ? BeamSegment::split : BeamSegment::turn, id);
            if (thing.kind == Kind::mirror) {
                beam.direction = aside;
            } else if (count < MOST_BEAMS) {
                beams[count++] = {beam.cell + cell_step(aside), aside, beam.s, middle, beam.gone};
            }
        }
    }
    into.dim &= ~into.lit;
    into.done = !board.targets.empty() && into.lit == (1u << board.targets.size()) - 1;
}

BeamTrace trace(const BeamBoard& board) {
    BeamTrace made;
    trace(board, made);
    return made;
}

}  // namespace tuft::sunbeam
