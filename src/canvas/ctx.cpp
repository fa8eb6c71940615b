#include "canvas/ctx.h"

#include "canvas/inside/inner.h"

namespace tuft {

Ctx::Ctx() : in_(std::make_unique<Inner>(*this)) {}
Ctx::~Ctx() = default;

// ---- a frame ----

void Ctx::begin(double pixels_per_unit) {
    Inner& in = *in_;
    if (pixels_per_unit > 0 && finite(pixels_per_unit)) px = pixels_per_unit;
    in.frame.list.clear();
    in.frame.keeps.clear();
    in.frame.cut.reset();
    in.out = &in.frame;
    in.recording = 0;
    in.nested.clear();
    in.pieces.clear();
    in.open_blur = 0;
    if (++in.frame_number % 60 == 0)
        std::erase_if(in.cache, [&](const auto& entry) { return entry.second.frame + uint64_t(entry.second.keep) < in.frame_number; });

    fillStyle = strokeStyle = Paint();
    lineWidth = globalAlpha = 1;
    lineCap = Cap::butt;
    lineJoin = Join::miter;
    globalCompositeOperation = Composite::source_over;
    font = Font();
    textAlign = Align::left;
    textBaseline = Baseline::alphabetic;
    blur = lineDashOffset = 0;
    in.dash.clear();
    stretched = {1, 1};
    in.transform = in.base = Transform::scaled(px);
    in.depth = 0;
    in.cut.reset();
    in.clip = -1;
    in.clips_used = 0;
    in.begin_path();
}

void Ctx::end() { in_->end_cut(); }

const DrawList& Ctx::commands() const {
    if (!is_recording()) in_->end_cut();
    return in_->frame.list;
}

// ---- state ----

void Ctx::save() {
    Inner& in = *in_;
    if (in.depth == in.saved.size()) in.saved.emplace_back();
    State& s = in.saved[in.depth++];
    s.fill = fillStyle;
    s.stroke = strokeStyle;
    s.line_width = lineWidth;
    s.cap = lineCap;
    s.join = lineJoin;
    s.composite = globalCompositeOperation;
    s.align = textAlign;
    s.baseline = textBaseline;
    s.alpha = globalAlpha;
    s.blur = blur;
    s.dash_offset = lineDashOffset;
    s.font = font;
    s.dash = in.dash;
    s.stretched = stretched;
    s.transform = in.transform;
    s.cut = in.cut;
    s.clip = in.clip;
    s.clips_used = in.clips_used;
}

void Ctx::restore() {
    Inner& in = *in_;
    if (in.depth == 0) return;
    const State& s = in.saved[--in.depth];
    fillStyle = s.fill;
    strokeStyle = s.stroke;
    lineWidth = s.line_width;
    lineCap = s.cap;
    lineJoin = s.join;
    globalCompositeOperation = s.composite;
    textAlign = s.align;
    textBaseline = s.baseline;
    globalAlpha = s.alpha;
    blur = s.blur;
    lineDashOffset = s.dash_offset;
    font = s.font;
    in.dash = s.dash;
    stretched = s.stretched;
    in.transform = s.transform;
    in.cut = s.cut;
    in.clip = s.clip;
    in.clips_used = s.clips_used;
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

void Ctx::translate(double x, double y) { transform(Transform::moved(x, y)); }
void Ctx::rotate(double radians) { transform(Transform::turned(radians)); }
void Ctx::scale(double x, double y) { transform(Transform::scaled(x, y)); }
void Ctx::transform(const Transform& t) { in_->transform = in_->transform * t; }
void Ctx::setTransform(const Transform& t) { in_->transform = in_->base * t; }
Transform Ctx::getTransform() const { return in_->base.inverse() * in_->transform; }
const Transform& Ctx::device_transform() const { return in_->transform; }
void Ctx::set_device_transform(const Transform& t) { in_->transform = t; }

}  // namespace tuft
