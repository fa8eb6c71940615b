/*
 * Folds a drawing into one 64-bit number instead of showing it. The overrides hand a short name
 * and their arguments to add_operation, which feeds them through the add_to overloads into a Hash
 * that starts from the running value, then stores the result back. The number therefore depends on
 * the order of the calls as well as on their content. Clipping with `clip` leaves no entry of its
 * own: it shows up through the clip polygons added with the operations that follow.
 */
#include "canvas/hash_ctx.h"

namespace tuft {

// ---- adding arguments to a hash ----

static void add_to(Hash& h, double v) { h.add(v); }
static void add_to(Hash& h, std::string_view v) { h.add(v); }
// Hashes the address, not what it points to, so such hashes can only be compared within one run
// and while the objects stay alive.
static void add_to(Hash& h, const void* v) { h.add(uint64_t(reinterpret_cast<uintptr_t>(v))); }
static void add_to(Hash& h, Vec2 v) { h.add(v.x).add(v.y); }
static void add_to(Hash& h, const Rect& v) { h.add(v.x).add(v.y).add(v.w).add(v.h); }
static void add_to(Hash& h, const Transform& v) { h.add(v.a).add(v.b).add(v.c).add(v.d).add(v.e).add(v.f); }
static void add_to(Hash& h, Colour v) { h.add(double(v.r)).add(double(v.g)).add(double(v.b)).add(double(v.a)); }
static void add_to(Hash& h, const Font& v) { h.add(v.size).add(v.weight).add(v.face); }
static void add_to(Hash& h, std::span<const double> values) {
    h.add(values.size());
    for (const double v : values) h.add(v);
}
static void add_to(Hash& h, std::span<const Vec2> points) {
    h.add(points.size());
    for (const Vec2 p : points) add_to(h, p);
}
static void add_to(Hash& h, std::span<const Polygon> polygons) {
    // The counts keep the boundaries between polygons in the hash: three points split as 2 + 1
    // feed in 2, 2, …, 1, …, but split as 1 + 2 they feed in 2, 1, …, 2, ….
    h.add(polygons.size());
    for (const Polygon& polygon : polygons) add_to(h, std::span<const Vec2>(polygon));
}
static void add_to(Hash& h, const CanvasGradient& gradient) {
    h.add(gradient.radial);
    add_to(h, gradient.p0);
    add_to(h, gradient.p1);
    h.add(gradient.r0).add(gradient.r1);
    for (const ColourStop& stop : gradient.stops()) {
        h.add(double(stop.at));
        add_to(h, stop.colour);
    }
}
static void add_to(Hash& h, const Paint& paint) {
    // A gradient is hashed by its content, so two gradients built separately with the same values
    // match.
    if (paint.gradient()) add_to(h, *paint.gradient());
    else add_to(h, paint.colour());
}
static void add_to(Hash& h, const PathSnapshot& path) {
    add_to(h, std::span<const Vec2>(path.points));
    for (const PathSnapshot::Subpath& subpath : path.finished) h.add(subpath.end).add(subpath.closed);
}
// Pictures and textures are only equal if they are the same object. Their content isn't compared.
static void add_to(Hash& h, const Picture& picture) { add_to(h, static_cast<const void*>(picture.list.get())); }
static void add_to(Hash& h, const TexturePtr& texture) { add_to(h, static_cast<const void*>(texture.get())); }

template <class... Arguments>
void HashCtx::add_operation(std::string_view name, const Arguments&... arguments) {
    Hash h{hash};
    h.add(name);
    (add_to(h, arguments), ...);
    // is_clipped() keeps a drawing without a clip apart from one whose clip has no polygons left.
    h.add(globalAlpha).add(globalCompositeOperation).add(blur).add(is_clipped());
    add_to(h, clip_polygons());
    hash = h.value;
}

// ---- drawing operations ----

void HashCtx::fill(FillRule rule) {
    // Enums are passed as double because add_to has no overload for them.
    add_operation("fill", path_polygons(), double(rule), fillStyle, device_transform());
}
void HashCtx::stroke() {
    // The path's points are already in device pixels, so the width is converted too: a lineWidth
    // of 2 at scale 3 counts as 6, like a lineWidth of 6 at scale 1.
    const double device_width = lineWidth * device_transform().scale_factor();
    add_operation("stroke", copy_path(), strokeStyle, device_width, double(lineCap), double(lineJoin), getLineDash(),
                  lineDashOffset);
}
void HashCtx::fillRect(double x, double y, double w, double h) {
    // The rectangle stays in units beside the transform. So x = 10 without a translation and x = 0
    // translated by 10 give different hashes, though they cover the same pixels.
    add_operation("rect", Rect{x, y, w, h}, fillStyle, device_transform());
}
void HashCtx::strokeRect(double x, double y, double w, double h) {
    add_operation("frame", Rect{x, y, w, h}, device_transform(), strokeStyle, lineWidth, double(lineJoin),
                  getLineDash(), lineDashOffset);
}
void HashCtx::stroke_segments(std::span<const Vec2> pairs, Colour colour, double width, bool) {
    add_operation("segments", pairs, colour, width, device_transform());
}
void HashCtx::stroke_device_polyline(std::span<const Vec2> device_points, Colour colour, double width, bool) {
    // These points are in device pixels, so the transform isn't added.
    add_operation("line", device_points, colour, width);
}

void HashCtx::scissor(const Rect& rect) { add_operation("cut", rect, device_transform()); }
void HashCtx::fill_clip_minus(std::span<const Polygon> polygons, const Paint& paint) {
    add_operation("minus", polygons, paint, device_transform());
}

void HashCtx::fillText(std::string_view text, double x, double y) {
    add_operation("text", text, Vec2{x, y}, device_transform(), font, double(textAlign), double(textBaseline),
                  fillStyle);
}
void HashCtx::strokeText(std::string_view text, double x, double y) {
    add_operation("outline", text, Vec2{x, y}, device_transform(), font, double(textAlign), double(textBaseline),
                  strokeStyle, lineWidth);
}

void HashCtx::drawImage(const TexturePtr& texture, double x, double y) {
    add_operation("img", texture, Vec2{x, y}, device_transform());
}
void HashCtx::drawImage(const TexturePtr& texture, double x, double y, double w, double h) {
    add_operation("img", texture, Rect{x, y, w, h}, device_transform());
}
void HashCtx::drawImage(const TexturePtr& texture, const Rect& source, const Rect& target) {
    add_operation("img", texture, source, target, device_transform());
}
void HashCtx::drawImage(const CanvasGradient& radial, const Rect& target) {
    add_operation("glow", radial, target, device_transform());
}
void HashCtx::fill_textured(const TexturePtr& texture, std::span<const Vec2> device_points, std::span<const Vec2> uvs,
                            Colour tint) {
    add_operation("textured", texture, device_points, uvs, tint);
}

void HashCtx::drawImage(const Picture& picture, double x, double y) {
    add_operation("picture", picture, Vec2{x, y}, device_transform());
}
void HashCtx::draw_tinted(const Picture& picture, Colour tint, std::optional<Composite> composite) {
    // -1 marks a call without a composite.
    add_operation("picture", picture, tint, double(composite ? int(*composite) : -1), device_transform());
}

bool HashCtx::begin_group(double alpha) {
    // The group's start and end are hashed as operations, so the same shapes inside and outside a
    // group differ. This happens even if alpha is 0 and the result is false.
    add_operation("piece", alpha);
    return alpha > 0;
}
void HashCtx::end_group() { add_operation("whole"); }

}  // namespace tuft
