#include "canvas/ctx.h"

#include "canvas/internal/inner.h"

namespace tuft {

Ctx::Ctx() : in_(std::make_unique<Inner>(*this)) {}
Ctx::~Ctx() = default;

// ---- a frame ----

void Ctx::begin(double device_pixels) {
    Inner& in = *in_;
    if (device_pixels > 0 && finite(device_pixels)) pixels_per_unit = device_pixels;
    in.frame.list.clear();
    in.frame.keeps.clear();
    in.frame.scissor.reset();
    in.out = &in.frame;
    in.recording = 0;
    in.nested.clear();
    in.groups.clear();
    in.open_blur = 0;
    if (++in.frame_number % 60 == 0)
        std::erase_if(in.cache, [&](const auto& entry) { return entry.second.frame + uint64_t(entry.second.keep) < in.frame_number; });

    static_cast<DrawingState&>(*this) = {};
    static_cast<InnerState&>(in) = {};
    in.transform = in.base = Transform::scaling(pixels_per_unit);
    in.depth = 0;
    in.begin_path();
}

void Ctx::end() { in_->end_scissor(); }

const DrawList& Ctx::commands() const {
    if (!is_recording()) in_->end_scissor();
    return in_->frame.list;
}

// ---- state ----

void Ctx::save() {
    Inner& in = *in_;
    if (in.depth == in.saved.size()) in.saved.emplace_back();
    Inner::Saved& saved = in.saved[in.depth++];
    saved.drawing = *this;
    saved.inner = in;
}

void Ctx::restore() {
    Inner& in = *in_;
    if (in.depth == 0) return;
    const Inner::Saved& saved = in.saved[--in.depth];
    static_cast<DrawingState&>(*this) = saved.drawing;
    static_cast<InnerState&>(in) = saved.inner;
}

void Ctx::setLineDash(std::span<const double> lengths) {
    std::vector<double>& dash = in_->dash;
    if (lengths.data() == dash.data() && lengths.size() == dash.size()) return;
    double total = 0;
    for (double length : lengths) total += length >= 0 && finite(length) ? length : -1e300;
    dash.clear();
    if (!(total > 0)) return;
    dash.assign(lengths.begin(), lengths.end());
    if (dash.size() % 2) dash.insert(dash.end(), lengths.begin(), lengths.end());
}

std::span<const double> Ctx::getLineDash() const { return in_->dash; }

// ---- the transform ----

void Ctx::translate(double x, double y) { transform(Transform::translation(x, y)); }
void Ctx::rotate(double radians) { transform(Transform::rotation(radians)); }
void Ctx::scale(double x, double y) { transform(Transform::scaling(x, y)); }
void Ctx::transform(const Transform& t) { in_->transform = in_->transform * t; }
void Ctx::setTransform(const Transform& t) { in_->transform = in_->base * t; }
Transform Ctx::getTransform() const { return in_->base.inverse() * in_->transform; }
const Transform& Ctx::device_transform() const { return in_->transform; }
void Ctx::set_device_transform(const Transform& t) { in_->transform = t; }

}  // namespace tuft
