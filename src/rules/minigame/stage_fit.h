// How a mini-game's stage, drawn in units of its own, stands on the screen.
#pragma once
#include <limits>

#include "base/geometry.h"

namespace tuft {

struct StageSize {
    double w = 400, h = 640;
    double share_above = 0.5;  // the share of spare height that lies above the stage
    // The top line of the display: so far below the top of what can be seen, and held between two heights.
    double hud_gap = 12;
    double hud_min_y = -std::numeric_limits<double>::infinity();
    double hud_max_y = std::numeric_limits<double>::infinity();
};

struct StageFit {
    double w = 0, h = 0;  // the control, in its own units
    double scale = 1;     // control units in a stage unit
    Vec2 origin;          // where the stage's (0, 0) lies in the control
    Rect view;            // what can be seen, in stage units: more than the stage where the screen has another shape
    double hud_top = 0;   // the display's top line

    constexpr Vec2 to_stage(Vec2 p) const { return (p - origin) * (1 / scale); }
    constexpr Vec2 to_control(Vec2 p) const { return origin + p * scale; }
};

// The whole stage, as large as it can be. A control that has no size yet counts as large as the stage.
constexpr StageFit fit_stage(const StageSize& stage, double w, double h) {
    StageFit fit;
    fit.w = w > 0 ? w : stage.w;
    fit.h = h > 0 ? h : stage.h;
    fit.scale = std::min(fit.w / stage.w, fit.h / stage.h);
    fit.origin = {(fit.w - stage.w * fit.scale) / 2, (fit.h - stage.h * fit.scale) * stage.share_above};
    fit.view = {-fit.origin.x / fit.scale, -fit.origin.y / fit.scale, fit.w / fit.scale, fit.h / fit.scale};
    fit.hud_top = std::min(stage.hud_max_y, std::max(stage.hud_min_y, fit.view.y + stage.hud_gap));
    return fit;
}

}  // namespace tuft
