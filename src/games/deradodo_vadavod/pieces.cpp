/*
 * Plays back a wide drawing from recorded pictures, one for each piece between two neighbouring
 * edges_. draw() records visible pieces that are still empty and leaves next_ just after the last
 * one drawn. go_on() starts there and records one missing piece per call, until none is left to
 * the right.
 */
#include "games/deradodo_vadavod/pieces.h"

#include <algorithm>
#include <cmath>

namespace tuft::deradodo_vadavod {

void Pieces::draw(Ctx& c, const StageFit& fit, double x0, double x1) {
    // Recordings fit only one size and pixel density, so a change of either empties them all.
    if (const uint64_t size = hash_of(fit.w, fit.h, c.pixels_per_unit); size != size_) {
        std::fill(pictures_.begin(), pictures_.end(), Picture());
        size_ = size;
    }
    const auto kept = c.scoped_save();
    // record() has already applied fit.scale, so it is undone here.
    c.scale(1 / fit.scale);
    for (size_t i = 0; i < pictures_.size(); i++) {
        if (edges_[i + 1] < x0 || edges_[i] > x1) continue;
        if (pictures_[i].empty()) record(c, fit, i);
        c.drawImage(pictures_[i]);
        next_ = i + 1;
    }
}

bool Pieces::go_on(Ctx& c, const StageFit& fit) {
    const auto missing = std::find_if(pictures_.begin() + std::ptrdiff_t(next_), pictures_.end(), [](const Picture& picture) { return picture.empty(); });
    if (missing == pictures_.end()) return false;
    record(c, fit, size_t(missing - pictures_.begin()));
    return true;
}

void Pieces::record(Ctx& c, const StageFit& fit, size_t piece) {
    // They meet between two pixels: one that both had a share of would show what lies below their uppermost paint.
    const double pixels = fit.scale * c.pixels_per_unit;
    // At 1.5 pixels a unit, an edge at 100.3 moves to 100, which is pixel 150.
    const auto edge = [&](size_t i) { return std::round(edges_[i] * pixels) / pixels; };
    const Rect part = {edge(piece), fit.view.y - 8, edge(piece + 1) - edge(piece), fit.view.h + 16};
    pictures_[piece] = c.record([&](Ctx& into) {
        into.setTransform(Transform::scaling(fit.scale));
        into.lineCap = Cap::round;
        into.lineJoin = Join::round;
        into.scissor(part);
        paint_(into, {part.x - 2, part.y, part.w + 4, part.h});
    });
}

}  // namespace tuft::deradodo_vadavod
