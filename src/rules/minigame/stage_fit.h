// Fits the stage of a mini-game to the screen. The stage has a fixed size in units of its own. It is scaled until it
// fills the width or the height of the screen, and the scenery continues beyond its edges.
#pragma once
#include <limits>

#include "base/geometry.h"

namespace tuft {

struct StageSize {
    double w = 400, h = 640;
    double share_above = 0.5;  // share of the spare height that is above the stage, 0 to 1
    // The game's display begins `hud_gap` below the top of the screen, but never outside the range from `hud_min_y` to
    // `hud_max_y`.
    double hud_gap = 12;
    double hud_min_y = -std::numeric_limits<double>::infinity();
    double hud_max_y = std::numeric_limits<double>::infinity();
};

struct StageFit {
    double w = 0, h = 0;  // size of the control that shows the stage, in the control's units
    double scale = 1;     // size of a stage unit in control units
    Vec2 origin;          // the stage's upper left corner, in control units
    Rect view;            // the visible area in stage units: the stage and the scenery around it
    double hud_top = 0;   // y at which the game's display begins, in stage units

    constexpr Vec2 to_stage(Vec2 p) const { return (p - origin) * (1 / scale); }
    constexpr Vec2 to_control(Vec2 p) const { return origin + p * scale; }
};

// Fits the whole stage into a control of this size, as large as possible. If the control has no width or height yet,
// the stage's own is used instead.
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
