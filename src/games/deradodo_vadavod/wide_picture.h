// A picture that doesn't change and is wider than the screen, such as a whole house that scrolls by.
#pragma once
#include <functional>
#include <vector>

#include "canvas/ctx.h"
#include "rules/minigame/stage_fit.h"

namespace tuft::deradodo_vadavod {

// Records the picture in pieces, side by side. Pieces in view are recorded when they are first drawn. The others can be
// recorded ahead of time, one per frame, so that no single frame takes long.
class WidePicture {
public:
    // Draws the given part of the picture. The drawing may be larger than `part`, because it gets clipped.
    using Paint = std::function<void(Ctx&, const Rect& part)>;

    // `edges` are the x of all borders between pieces, from left to right, with both ends of the picture.
    WidePicture(std::vector<double> edges, Paint paint)
        : edges_(std::move(edges)), paint_(std::move(paint)), pieces_(edges_.size() - 1) {}

    // Draws the pieces between x0 and x1. The transform must put x = 0 on a whole pixel, or gaps may appear between the
    // pieces.
    void draw(Ctx& c, const StageFit& fit, double x0, double x1);
    // Records the next missing piece to the right of those drawn last. Returns false if no piece is missing there.
    bool record_next(Ctx& c, const StageFit& fit);

private:
    void record(Ctx& c, const StageFit& fit, size_t piece);

    std::vector<double> edges_;
    Paint paint_;
    std::vector<Picture> pieces_;  // empty pictures are yet to be recorded
    uint64_t screen_key_ = 0;      // hash of the screen size for which the pieces were recorded
    size_t next_ = 0;              // index of the first piece to the right of those drawn last
};

}  // namespace tuft::deradodo_vadavod
