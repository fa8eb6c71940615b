// Frames, the saved state and the transform.
#include "canvas/ctx.h"

#include "canvas/internal/ctx_impl.h"

namespace tuft {

Ctx::Ctx() : impl_(std::make_unique<Impl>(*this)) {}
Ctx::~Ctx() = default;

// ---- a frame ----

void Ctx::begin(double device_scale) {
    Impl& impl = *impl_;
    // Zero, negative, infinite and NaN scales are ignored, so pixels_per_unit keeps its last
    // value.
    if (device_scale > 0 && finite(device_scale)) pixels_per_unit = device_scale;
    impl.frame.list.clear();
    impl.frame.resources.clear();
    impl.frame.scissor.reset();
    impl.out = &impl.frame;
    impl.recording_depth = 0;
    impl.open_cache_entries.clear();
    impl.groups.clear();
    impl.open_blur = 0;
    impl.frame_number++;
    constexpr int FRAMES_PER_CLEANUP = 60;
    if (impl.frame_number % FRAMES_PER_CLEANUP == 0) impl.remove_expired_drawings();

    // Only the DrawingState part of this object is overwritten; pixels_per_unit and cache_enabled
    // survive. The transform has to be set after these two resets, or they would wipe it.
    static_cast<DrawingState&>(*this) = {};
    static_cast<PrivateState&>(impl) = {};
    impl.transform = impl.base = Transform::scaling(pixels_per_unit);
    // The entries stay in the vector, so that save can overwrite them instead of allocating new
    // ones.
    impl.saved_count = 0;
    impl.begin_path();
}

void Ctx::end() { impl_->end_scissor(); }

const DrawList& Ctx::commands() const {
    if (!is_recording()) impl_->end_scissor();
    return impl_->frame.list;
}

// ---- state ----

void Ctx::save() {
    Impl& impl = *impl_;
    if (impl.saved_count == impl.saved.size()) impl.saved.emplace_back();
    Impl::SavedState& saved = impl.saved[impl.saved_count++];
    saved.drawing = *this;
    saved.hidden = impl;
}

void Ctx::restore() {
    Impl& impl = *impl_;
    // A restore without a matching save changes nothing.
    if (impl.saved_count == 0) return;
    const Impl::SavedState& saved = impl.saved[--impl.saved_count];
    static_cast<DrawingState&>(*this) = saved.drawing;
    static_cast<PrivateState&>(impl) = saved.hidden;
}

void Ctx::setLineDash(std::span<const double> lengths) {
    std::vector<double>& dash = impl_->dash;
    // The span from getLineDash points into this very vector, so clearing it below would destroy
    // the lengths before they are copied.
    const bool is_current_dash = lengths.data() == dash.data() && lengths.size() == dash.size();
    if (is_current_dash) return;
    const bool are_valid = std::ranges::all_of(lengths, [](double length) { return length >= 0 && finite(length); });
    const bool has_length = std::ranges::any_of(lengths, [](double length) { return length > 0; });
    dash.clear();
    // An empty list has no positive length either, so it also gives solid lines.
    if (!are_valid || !has_length) return;
    dash.assign(lengths.begin(), lengths.end());
    // For example, 5, 3, 2 becomes 5, 3, 2, 5, 3, 2: dashes and gaps swap roles in the second
    // half.
    if (dash.size() % 2) dash.insert(dash.end(), lengths.begin(), lengths.end());
}

std::span<const double> Ctx::getLineDash() const { return impl_->dash; }

// ---- the transform ----

void Ctx::translate(double x, double y) { transform(Transform::translation(x, y)); }
void Ctx::rotate(double radians) { transform(Transform::rotation(radians)); }
void Ctx::scale(double x, double y) { transform(Transform::scaling(x, y)); }
// The new transform applies to points first, and the existing one after it: translate(10, 0) and
// then scale(2, 2) take x = 3 to 16 units.
void Ctx::transform(const Transform& t) { impl_->transform = impl_->transform * t; }
void Ctx::setTransform(const Transform& t) { impl_->transform = impl_->base * t; }
// Undoes the scale in base: at 2 pixels per unit, translate(10, 0) is stored as a shift by 20
// pixels, but returned as 10.
Transform Ctx::getTransform() const { return impl_->base.inverse() * impl_->transform; }
const Transform& Ctx::device_transform() const { return impl_->transform; }
void Ctx::set_device_transform(const Transform& t) { impl_->transform = t; }

}  // namespace tuft
