#include "den/page/pictures.h"

namespace tuft {

namespace {
constexpr int A_FRAME = 1;    // drawings that are painted anew in one frame
constexpr int KEEP = 240;     // frames that an unseen one stays
constexpr double REST = 0.2;  // seconds without a finger on the view
}  // namespace

void Pictures::begin(Ctx&, const Camera& camera) {
    frame_++;
    painted_ = renewed_ = 0;
    rests_ = camera.left_alone() > REST;
}

void Pictures::show(Ctx& c, uint64_t name, uint64_t follows, const Drawing& paint) {
    Kept& kept = kept_[name];
    const double scale = c.getTransform().scale_factor();
    const bool fresh = kept.scale == 0;
    const bool old = rests_ && (kept.follows != follows || kept.scale != scale || kept.px != c.px);
    if (fresh || (old && renewed_ < A_FRAME)) {
        renewed_ += !fresh;
        painted_++;
        auto recording = c.scope();
        c.setTransform(Transform::scaled(scale));
        kept = {c.record(paint), follows, scale, c.px, frame_};
    }
    kept.seen = frame_;
    auto placed = c.scope();
    c.scale(1 / kept.scale);
    c.drawImage(kept.picture);
}

void Pictures::end() {
    if (frame_ % KEEP == 0) std::erase_if(kept_, [this](const auto& entry) { return entry.second.seen < frame_ - KEEP; });
}

}  // namespace tuft
