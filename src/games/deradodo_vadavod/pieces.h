// A picture that is longer than any screen, recorded in pieces: those in sight at once, the others ahead of time, so that no frame has much to do.
#pragma once
#include <functional>
#include <vector>

#include "canvas/ctx.h"
#include "rules/minigame/stage_fit.h"

namespace tuft::deradodo_vadavod {

class Pieces {
public:
    // Paints at least what lies in `part`. It may go beyond: a piece ends at its edges.
    using Paint = std::function<void(Ctx&, const Rect& part)>;

    Pieces(std::vector<double> edges, Paint paint) : edges_(std::move(edges)), paint_(std::move(paint)), pictures_(edges_.size() - 1) {}

    // Draws what is seen from x0 to x1, under a transform that brings x 0 to a whole pixel.
    void draw(Ctx& c, const StageFit& fit, double x0, double x1);
    // Records one more that isn't in sight yet. Answers whether there was one.
    bool go_on(Ctx& c, const StageFit& fit);

private:
    void record(Ctx& c, const StageFit& fit, size_t piece);

    std::vector<double> edges_;
    Paint paint_;
    std::vector<Picture> pictures_;
    uint64_t size_ = 0;   // of the screen for which they are
    size_t next_ = 0;     // the first one to the right of what was seen
};

}  // namespace tuft::deradodo_vadavod
