// Follows the light from cell to cell.
#include <algorithm>
#include <array>

#include "games/sunbeam/light.h"

namespace tuft::sunbeam {

double Light::length() const {
    double longest = 0;
    for (const LightSegment& segment : segments) longest = std::max(longest, segment.to_distance);
    return longest;
}

bool Light::hits_thing(int id) const {
    return std::ranges::any_of(hits, [id](const LightHit& hit) { return hit.thing == id; });
}

// Returns the middle of the edge through which light enters a cell.
static constexpr Vec2 entry_edge(Cell cell, Direction direction) {
    return cell_centre(cell) - unit_vector(direction) * 0.5;
}

namespace {

// The front end of a beam, which moves on from cell to cell.
struct Beam {
    Cell cell;           // the next cell that the beam enters
    Direction direction;
    double strength;     // as in LightSegment
    Vec2 segment_start;  // start of the current segment, in cells
    double distance;     // length of the path from the sun to `segment_start`, in cells
};

class LightTracer {
public:
    LightTracer(const Board& board, Light& light) : board_(board), light_(light) {}

    void trace() {
        for (const Sun& sun : board_.suns) {
            const Cell first = sun.at + cell_step(sun.direction);
            add_beam({.cell = first, .direction = sun.direction, .strength = 1,
                      .segment_start = entry_edge(first, sun.direction), .distance = 0});
        }
        // Prisms add beams while this loop runs.
        for (size_t i = 0; i < beam_count_; i++) {
            Beam& beam = beams_[i];
            while (cross_cell(beam)) beam.cell = beam.cell + cell_step(beam.direction);
        }
    }

private:
    static constexpr size_t MAX_BEAMS = 64;

    void add_beam(const Beam& beam) {
        if (beam_count_ < MAX_BEAMS) beams_[beam_count_++] = beam;
    }

    // Moves a beam through its next cell. Returns false if the beam ends there.
    bool cross_cell(Beam& beam) {
        const Vec2 edge = entry_edge(beam.cell, beam.direction);
        if (!is_on_board(board_, beam.cell)) {
            end_segment(beam, edge, LightSegment::exit, NO_THING);
            return false;
        }
        if (!note_entry(beam)) {
            end_segment(beam, edge, LightSegment::loop, NO_THING);
            return false;
        }
        const int id = thing_at(board_, beam.cell);
        if (id == NO_THING) {
            light_target(beam);
            return true;
        }
        const Thing& thing = board_.things[size_t(id)];
        if (thing.blocks_light) {
            end_segment(beam, edge, LightSegment::block, id);
            light_.hits.push_back({.thing = id, .stopped_in = beam.direction});
            return false;
        }
        light_.hits.push_back({.thing = id, .stopped_in = {}});
        if (thing.weakens_light) {
            end_segment(beam, cell_centre(beam.cell), LightSegment::shade, id);
            beam.strength /= 2;
        } else {
            meet_pane(beam, id);
        }
        return true;
    }

    // Records that the beam enters its cell. Returns false if light has entered it in the same direction before.
    bool note_entry(const Beam& beam) {
        uint8_t& entered = entered_[size_t(beam.cell.y * board_.cols + beam.cell.x)];
        const uint8_t direction_bit = uint8_t(1 << int(beam.direction));
        if (entered & direction_bit) return false;
        entered |= direction_bit;
        return true;
    }

    // Marks the target in the beam's cell, if there is one, as reached by full or by weakened light.
    void light_target(const Beam& beam) {
        uint32_t& reached = beam.strength >= 1 ? light_.lit_targets : light_.dim_targets;
        for (size_t i = 0; i < board_.targets.size(); i++)
            if (board_.targets[i].at == beam.cell) reached |= 1u << i;
    }

    // Reflects a beam at a mirror. At a prism, the beam goes straight on, and a reflected beam is added.
    void meet_pane(Beam& beam, int id) {
        const Thing& pane = board_.things[size_t(id)];
        const Vec2 middle = cell_centre(beam.cell);
        const Direction reflected = reflect(pane.is_backslash, beam.direction);
        if (pane.kind == ThingKind::mirror) {
            end_segment(beam, middle, LightSegment::turn, id);
            beam.direction = reflected;
            return;
        }
        end_segment(beam, middle, LightSegment::split, id);
        add_beam({.cell = beam.cell + cell_step(reflected), .direction = reflected, .strength = beam.strength,
                  .segment_start = middle, .distance = beam.distance});
    }

    // Ends the beam's current segment at `to`, where the next one begins. Segments without length are left out.
    void end_segment(Beam& beam, Vec2 to, LightSegment::End end, int id) {
        const Vec2 from = beam.segment_start;
        const double length = std::abs(to.x - from.x) + std::abs(to.y - from.y);
        const double to_distance = beam.distance + length;
        if (length > 0) light_.segments.push_back({from, to, beam.strength, end, id, beam.distance, to_distance});
        beam.segment_start = to;
        beam.distance = to_distance;
    }

    const Board& board_;
    Light& light_;
    std::array<Beam, MAX_BEAMS> beams_;
    size_t beam_count_ = 0;
    std::array<uint8_t, 128> entered_ = {};  // for each cell, a bit for each direction in which light has entered it
};

}  // namespace

void trace_light(const Board& board, Light& light) {
    light.segments.clear();
    light.hits.clear();
    light.lit_targets = light.dim_targets = 0;
    LightTracer(board, light).trace();

    light.dim_targets &= ~light.lit_targets;
    const uint32_t all_targets = (1u << board.targets.size()) - 1;
    light.all_lit = !board.targets.empty() && light.lit_targets == all_targets;
}

Light trace_light(const Board& board) {
    Light light;
    trace_light(board, light);
    return light;
}

}  // namespace tuft::sunbeam
