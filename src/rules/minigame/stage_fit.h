// How the stage of a mini-game is fitted to the screen. Every game has a stage of a fixed size, in its own units. The
// stage is scaled until it fills the screen in width or height, and the game's scenery continues beyond it.
#pragma once
#include <limits>

#include "base/geometry.h"

namespace tuft {

struct StageSize {
    double w = 400, h = 640;
    double share_above = 0.5;  // share of the spare height that lies above the stage, 0 to 1
    // The top of the game's display lies `hud_gap` below the top of the screen, but between these two heights.
    double hud_gap = 12;
    double hud_min_y = -std::numeric_limits<double>::infinity();
    double hud_max_y = std::numeric_limits<double>::infinity();
};

struct StageFit {
    double w = 0, h = 0;  // size of the control that shows the stage, in the control's units
    double scale = 1;     // control units in a stage unit
    Vec2 origin;          // the stage's upper left corner, in control units
    Rect view;            // everything that can be seen, in stage units: the stage and what lies around it
    double hud_top = 0;   // y of the top of the game's display, in stage units

    constexpr Vec2 to_stage(Vec2 p) const { return (p - origin) * (1 / scale); }
    constexpr Vec2 to_control(Vec2 p) const { return origin + p * scale; }
};

// Fits the whole stage into a control of this size, as large as possible. A width or height of 0 means that the
// control has none yet; the stage's own is used instead.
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
