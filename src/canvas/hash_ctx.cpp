// A drawing's hash: what is drawn where, in device pixels, under which style, alpha and clip.
#include "canvas/hash_ctx.h"

namespace tuft {

static void take(Hash& h, double v) { h.add(v); }
static void take(Hash& h, const char* v) { h.add(v); }
static void take(Hash& h, std::string_view v) { h.add(v); }
static void take(Hash& h, const void* v) { h.add(uint64_t(reinterpret_cast<uintptr_t>(v))); }
static void take(Hash& h, Vec2 v) { h.add(v.x).add(v.y); }
static void take(Hash& h, const Rect& v) { h.add(v.x).add(v.y).add(v.w).add(v.h); }
static void take(Hash& h, const Transform& v) { h.add(v.a).add(v.b).add(v.c).add(v.d).add(v.e).add(v.f); }
static void take(Hash& h, Colour v) { h.add(double(v.r)).add(double(v.g)).add(double(v.b)).add(double(v.a)); }
static void take(Hash& h, const Font& v) { h.add(v.size).add(v.weight).add(v.face); }
static void take(Hash& h, std::span<const double> v) {
    h.add(v.size());
    for (double one : v) h.add(one);
}
static void take(Hash& h, std::span<const Vec2> v) {
    h.add(v.size());
    for (Vec2 one : v) take(h, one);
}
static void take(Hash& h, std::span<const Polygon> v) {
    h.add(v.size());
    for (const Polygon& one : v) take(h, std::span<const Vec2>(one));
}
static void take(Hash& h, const CanvasGradient& v) {
    h.add(v.radial);
    take(h, v.p0);
    take(h, v.p1);
    h.add(v.r0).add(v.r1);
    for (const ColourStop& stop : v.stops()) {
        h.add(double(stop.at));
        take(h, stop.colour);
    }
}
static void take(Hash& h, const Paint& v) {
    if (v.gradient()) take(h, *v.gradient());
    else take(h, v.colour());
}
static void take(Hash& h, const PathSnapshot& v) {
    take(h, std::span<const Vec2>(v.points));
    for (const auto& sub : v.finished) h.add(sub.end).add(sub.closed);
}

template <class... Parts>
void HashCtx::mix(const Parts&... parts) {
    Hash h{hash};
    (take(h, parts), ...);
    h.add(globalAlpha).add(globalCompositeOperation).add(blur).add(is_clipped());
    take(h, clip_polygons());
    hash = h.value;
}

void HashCtx::scissor(const Rect& rect) { mix("cut", rect, device_transform()); }
bool HashCtx::begin_group(double alpha) {
    mix("piece", alpha);
    return alpha > 0;
}
void HashCtx::end_group() { mix("whole"); }

void HashCtx::fill(FillRule rule) { mix("fill", path_polygons(), double(rule), fillStyle, device_transform()); }
void HashCtx::fillRect(double x, double y, double w, double h) { mix("rect", Rect{x, y, w, h}, fillStyle, device_transform()); }
void HashCtx::stroke() {
    mix("stroke", copy_path(), strokeStyle, lineWidth * device_transform().scale_factor(), double(lineCap), double(lineJoin), getLineDash(), lineDashOffset);
}
void HashCtx::strokeRect(double x, double y, double w, double h) {
    mix("frame", Rect{x, y, w, h}, device_transform(), strokeStyle, lineWidth, double(lineJoin), getLineDash(), lineDashOffset);
}
void HashCtx::fill_clip_minus(std::span<const Polygon> polygons, const Paint& paint) { mix("minus", polygons, paint, device_transform()); }
void HashCtx::stroke_segments(std::span<const Vec2> pairs, Colour colour, double width, bool) { mix("segments", pairs, colour, width, device_transform()); }
void HashCtx::stroke_device_polyline(std::span<const Vec2> points, Colour colour, double width, bool) { mix("line", points, colour, width); }

// An outline counts with the fill's paint, as the text that it stands around.
void HashCtx::fillText(std::string_view text, double x, double y) {
    mix("text", text, Vec2{x, y}, device_transform(), font, double(textAlign), double(textBaseline), fillStyle);
}
void HashCtx::strokeText(std::string_view text, double x, double y) {
    mix("outline", text, Vec2{x, y}, device_transform(), font, double(textAlign), double(textBaseline), fillStyle, lineWidth);
}

void HashCtx::drawImage(const Picture& picture, double x, double y) { mix("picture", (const void*)picture.list.get(), Vec2{x, y}, device_transform()); }
void HashCtx::drawImage(const TexturePtr& texture, double x, double y) { mix("img", (const void*)texture.get(), Vec2{x, y}, device_transform()); }
void HashCtx::drawImage(const TexturePtr& texture, double x, double y, double w, double h) {
    mix("img", (const void*)texture.get(), Rect{x, y, w, h}, device_transform());
}
void HashCtx::drawImage(const TexturePtr& texture, const Rect& source, const Rect& target) {
    mix("img", (const void*)texture.get(), source, target, device_transform());
}
void HashCtx::drawImage(const CanvasGradient& radial, const Rect& target) { mix("glow", radial, target, device_transform()); }
void HashCtx::draw_tinted(const Picture& picture, Colour tint, std::optional<Composite> blend) {
    mix("picture", (const void*)picture.list.get(), tint, double(blend ? int(*blend) : -1), device_transform());
}
void HashCtx::fill_textured(const TexturePtr& texture, std::span<const Vec2> points, std::span<const Vec2> uvs, Colour tint) {
    mix("textured", (const void*)texture.get(), points, uvs, tint);
}

}  // namespace tuft
