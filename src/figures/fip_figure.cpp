#include "figures/fip_figure.h"

#include "figures/turn.h"
#include "platform/clock.h"
#include "rules/motion.h"

namespace tuft {

struct FipFigure::Inner {
    FipOptions shown;
    std::optional<Vec2> gaze;
    double clock = 0, blink_at = 2;
    int from = 1, to = 1;
    double turned = 1;  // 0 to 1, on its way from one side to the other
    bool fresh = true;
};

FipFigure::FipFigure() : in_(std::make_unique<Inner>()) {}
FipFigure::~FipFigure() = default;
FipFigure::FipFigure(FipFigure&&) noexcept = default;
FipFigure& FipFigure::operator=(FipFigure&&) noexcept = default;

void FipFigure::update(const FipOptions& now, double dt) {
    Inner& in = *in_;
    constexpr double BLINK = 0.16;
    in.clock += dt;
    if (in.clock > in.blink_at + BLINK) in.blink_at = in.clock + lerp(2.2, 4.8, chance());

    const int to = now.dir < 0 ? -1 : 1;
    if (in.fresh) in.from = in.to = to;
    if (to != in.to) {
        in.turned = in.turned < 1 ? 1 - in.turned : 0;  // one that is turned back half way goes on from there
        in.from = in.to;
        in.to = to;
    }
    in.turned = std::min(1.0, in.turned + dt / FIP_TURN_SECS);
    in.fresh = false;

    in.shown = now;
    const Turn turn = turn_tween(in.from, in.to, in.turned);
    in.shown.dir = turn.dir;
    in.shown.turn = turn.turn;
    in.shown.blink = now.blink || (in.clock > in.blink_at && now.eyes == FipEyes::by_pose);
    if (in.gaze && now.look == 0) in.shown.look = std::clamp((in.gaze->x - now.x) * in.to / (80 * now.scale), -1.0, 1.0);
}

void FipFigure::draw(Ctx& c) { draw_fip(c, in_->shown); }

void FipFigure::look_at(std::optional<Vec2> point) { in_->gaze = point; }

Vec2 FipFigure::head() const {
    const FipOptions& o = in_->shown;
    return {o.x + 6 * o.dir * o.scale, o.y - o.lift - 38 * o.scale};
}

bool FipFigure::holds(Vec2 point) const {
    const FipOptions& o = in_->shown;
    const double x = (point.x - o.x) / o.scale, y = (point.y - o.y + o.lift) / o.scale;
    return std::abs(x) < 28 && y > -78 && y < 4;
}

}  // namespace tuft
