#include "figures/fip_figure.h"

#include "figures/rig/fip_poses.h"
#include "figures/rig/fip_rig.h"

namespace tuft {

// The jointed Fip. If the figure is plain, draw_fip draws the Fip instead. The joints are then only animated to know
// how far the Fip has turned.
struct FipFigure::Inner : FipRig {
    explicit Inner(bool is_plain) : is_plain(is_plain) {}

    // Returns options with which draw_fip shows the Fip as far turned as the jointed figure, and blinking now and then.
    FipOptions plain_options() const {
        FipOptions plain = options();
        if (!motion_of(plain.pose).faces_viewer) {
            plain.dir = 1;
            plain.turn = (1 - facing()) / 2;
        }
        // A jointed Fip that faces right sleeps with its head on the right. With dir 1, draw_fip draws it on the left.
        if (plain.pose == FipPose::curl) plain.dir = facing() < 0 ? 1 : -1;
        plain.blink = plain.blink || std::sin(1.7 * plain.t) > 0.98;
        plain.shows_paws = false;  // because FipFigure::draw_paws draws the paws
        return plain;
    }

    const bool is_plain;
};

FipFigure::FipFigure(bool plain) : inner_(std::make_unique<Inner>(plain)) {}
FipFigure::~FipFigure() = default;
FipFigure::FipFigure(FipFigure&&) noexcept = default;
FipFigure& FipFigure::operator=(FipFigure&&) noexcept = default;

void FipFigure::update(const FipOptions& options, double dt) { inner_->update(options, dt); }
void FipFigure::draw(Ctx& c) {
    if (inner_->is_plain) draw_fip(c, inner_->plain_options());
    else inner_->draw(c);
}
void FipFigure::draw_paws(Ctx& c) { inner_->draw_paws(c); }
void FipFigure::look_at(std::optional<Vec2> point) { inner_->gaze = point; }
void FipFigure::squash(double amount) { inner_->squash(amount); }
Vec2 FipFigure::head() const { return inner_->head(); }
double FipFigure::facing() const { return inner_->facing(); }
bool FipFigure::has_look(const FipLook& look) const {
    return inner_->is_plain ? inner_->options().look == look : inner_->has_look(look);
}

bool FipFigure::contains(Vec2 point) const {
    constexpr double HALF_WIDTH = 28, TOP = -78, BOTTOM = 4;  // the hit box at scale 1
    const FipOptions& fip = inner_->options();
    const double x = (point.x - fip.x) / fip.scale, y = (point.y - fip.y + fip.height) / fip.scale;
    return std::abs(x) < HALF_WIDTH && y > TOP && y < BOTTOM;
}

}  // namespace tuft
