#include "figures/fip_figure.h"

#include "figures/rig/fip_poses.h"
#include "figures/rig/fip_rig.h"

namespace tuft {

struct FipFigure::Inner : FipRig {
    explicit Inner(bool plain) : plain(plain) {}

    // It turns around and blinks as the jointed one does.
    FipOptions live() const {
        FipOptions o = options();
        if (!motion_of(o.pose).faces_us) o.dir = 1, o.turn = (1 - facing()) / 2;
        if (o.pose == FipPose::curl) o.dir = facing() < 0 ? 1 : -1;  // draw_curled_fip has the head at the other end
        o.blink = o.blink || std::sin(1.7 * o.t) > 0.98;
        o.shows_paws = false;  // draw_paws draws them
        return o;
    }

    const bool plain;
};

FipFigure::FipFigure(bool plain) : in_(std::make_unique<Inner>(plain)) {}
FipFigure::~FipFigure() = default;
FipFigure::FipFigure(FipFigure&&) noexcept = default;
FipFigure& FipFigure::operator=(FipFigure&&) noexcept = default;

void FipFigure::update(const FipOptions& now, double dt) { in_->update(now, dt); }
void FipFigure::draw(Ctx& c) {
    if (in_->plain) draw_fip(c, in_->live());
    else in_->draw(c);
}
void FipFigure::draw_paws(Ctx& c) { in_->draw_paws(c); }
void FipFigure::look_at(std::optional<Vec2> point) { in_->gaze = point; }
void FipFigure::squash(double amount) { in_->squash(amount); }
Vec2 FipFigure::head() const { return in_->head(); }
double FipFigure::facing() const { return in_->facing(); }
bool FipFigure::has_look(const FipLook& look) const {
    return in_->plain ? in_->options().look == look : in_->has_look(look);
}

bool FipFigure::contains(Vec2 point) const {
    const FipOptions& o = in_->options();
    const double x = (point.x - o.x) / o.scale, y = (point.y - o.y + o.height) / o.scale;
    return std::abs(x) < 28 && y > -78 && y < 4;
}

}  // namespace tuft
