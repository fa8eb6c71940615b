#include "games/deradodo_vadavod/wide_picture.h"

#include <algorithm>
#include <cmath>

namespace tuft::deradodo_vadavod {

void WidePicture::draw(Ctx& c, const StageFit& fit, double x0, double x1) {
    const uint64_t screen_key = hash_of(fit.w, fit.h, c.pixels_per_unit);
    if (screen_key != screen_key_) {
        std::fill(pieces_.begin(), pieces_.end(), Picture());
        screen_key_ = screen_key;
    }
    const auto kept = c.scoped_save();
    c.scale(1 / fit.scale);  // the pieces are recorded at their size on the screen
    for (size_t i = 0; i < pieces_.size(); i++) {
        const bool is_in_view = edges_[i + 1] >= x0 && edges_[i] <= x1;
        if (!is_in_view) continue;
        if (pieces_[i].empty()) record(c, fit, i);
        c.drawImage(pieces_[i]);
        next_ = i + 1;
    }
}

bool WidePicture::record_next(Ctx& c, const StageFit& fit) {
    const auto missing = std::find_if(pieces_.begin() + std::ptrdiff_t(next_), pieces_.end(),
                                      [](const Picture& piece) { return piece.empty(); });
    if (missing == pieces_.end()) return false;
    record(c, fit, size_t(missing - pieces_.begin()));
    return true;
}

void WidePicture::record(Ctx& c, const StageFit& fit, size_t piece) {
    // Pieces end between two pixels. If two pieces shared a pixel, each would cover only a part of it, and lower layers
    // of paint would show through as a thin line.
    const double pixels = fit.scale * c.pixels_per_unit;
    const auto edge = [&](size_t i) { return std::round(edges_[i] * pixels) / pixels; };
    const Rect part = {edge(piece), fit.view.y - 8, edge(piece + 1) - edge(piece), fit.view.h + 16};
    pieces_[piece] = c.record([&](Ctx& into) {
        into.setTransform(Transform::scaling(fit.scale));
        into.lineCap = Cap::round;
        into.lineJoin = Join::round;
        into.scissor(part);
        paint_(into, {part.x - 2, part.y, part.w + 4, part.h});
    });
}

}  // namespace tuft::deradodo_vadavod
