// Fills, and the colours, gradients, blend modes and blur that all drawing uses.
#include <cmath>

#include "canvas/internal/ctx_impl.h"

namespace tuft {

// In device pixels. Larger radial gradients need a finer image, or single texels would become visible.
static constexpr double FINE_IMAGE_REACH = 160;

// ---- gradients ----

void CanvasGradient::addColorStop(double offset, Colour colour) {
    // Infinite offsets are dropped here too, not clamped to 0 or 1. Once the array is full,
    // further stops are ignored.
    if (count == int(std::size(stop)) || !std::isfinite(offset)) return;
    const float at = float(std::clamp(offset, 0.0, 1.0));
    int place = count++;
    // Keeps the stops sorted by offset. With stops at 0 and 1, a new one at 0.5 moves the 1 to
    // slot 2 and takes slot 1. The strict comparison leaves stops with equal offsets in the order
    // they were added, which decides the colours on either side of a hard edge.
    for (; place > 0 && stop[place - 1].at > at; place--) stop[place] = stop[place - 1];
    stop[place] = {at, colour};
}

// Returns how far the image must extend from p1 to hold both circles, plus 4%. With r0 = 10, r1 =
// 20 and centres 30 apart, the start circle reaches 40, so the result is 41.6. The lower limit
// keeps it above zero, because callers divide by it. The image and its texture mapping must use
// the same reach.
double radial_image_reach(const CanvasGradient& g) {
    return std::max({g.r1, g.r0 + distance(g.p0, g.p1), 1e-6}) * 1.04;
}

// Returns a null region in two cases: if all stops are transparent, with an alpha of 0, and if the
// atlas has no room, with an alpha above 0. choose_brush tells them apart by the alpha.
Ctx::Impl::AtlasGradient Ctx::Impl::gradient_in_atlas(const CanvasGradient& gradient) {
    float max_alpha = 0;
    for (const ColourStop& stop : gradient.stops()) max_alpha = std::max(max_alpha, stop.colour.a);
    if (!(max_alpha > 0)) return {nullptr, max_alpha};
    CanvasGradient scaled_up = gradient;
    // Stops with alphas 0.2 and 0.4 become 0.5 and 1, and the 0.4 goes into the brush colour
    // instead. So gradients that differ only in overall opacity ask for the same image.
    for (int i = 0; i < gradient.count; i++) scaled_up.stop[i].colour.a /= max_alpha;

    std::shared_ptr<const AtlasRegion> region;
    if (gradient.radial) {
        const double reach = radial_image_reach(gradient);
        const bool is_shown_large = reach * transform.scale_factor() > FINE_IMAGE_REACH;
        // Lengths are given as fractions of the reach, relative to p1, so moving or scaling a
        // gradient doesn't change its image unless is_shown_large changes.
        region = atlas_radial_gradient({.stops = scaled_up.stops(),
                                        .start_centre = (gradient.p0 - gradient.p1) * (1 / reach),
                                        .start_radius = float(gradient.r0 / reach),
                                        .end_radius = float(gradient.r1 / reach),
                                        .is_shown_large = is_shown_large});
    } else {
        region = atlas_linear_gradient(scaled_up.stops());
    }
    // Take the raw pointer before the region is moved from below. It stays valid because
    // out->resources shares ownership of the region.
    const AtlasGradient result{region.get(), max_alpha};
    // Only the latest resource is compared, so repeated fills with one gradient add a single
    // entry, while alternating gradients add one each time.
    const bool is_kept = !out->resources.empty() && out->resources.back() == region;
    if (region && !is_kept) out->resources.push_back(std::move(region));
    return result;
}

// ---- the brush ----

Blend Ctx::Impl::blend() const {
    switch (c.globalCompositeOperation) {
        case Composite::lighter: return Blend::add;
        case Composite::multiply: return Blend::multiply;
        case Composite::destination_out: return Blend::erase;
        default: return Blend::normal;
    }
}

bool Ctx::Impl::choose_plain_brush(Colour colour, float alpha) {
    static const AtlasRegion white = white_region();
    colour.a *= alpha;
    brush.colour = pack_premultiplied(colour);
    brush.has_gradient = brush.clamp_to_region = false;
    brush.region = white;
    return colour.a > MIN_ALPHA;
}

// Returns false if nothing would be visible. The blend mode is set first because
// choose_plain_brush doesn't set it.
bool Ctx::Impl::choose_brush(const Paint& paint, double unclamped_alpha) {
    const float alpha = clamped_alpha(unclamped_alpha);
    brush.blend = blend();
    if (!paint.gradient()) return choose_plain_brush(paint.colour(), alpha);
    if (alpha <= MIN_ALPHA) return false;

    const CanvasGradient& gradient = *paint.gradient();
    const Vec2 from = transform * gradient.p0, direction = transform * gradient.p1 - from;
    const double squared_length = dot(direction, direction);
    // Written as a negated comparison so that NaN counts as having no direction, too. This also
    // protects the divisions by squared_length below.
    const bool has_no_direction = !gradient.radial && !(squared_length >= 1e-9);
    if (has_no_direction) return choose_plain_brush(colour_at(gradient.stops(), 0), alpha);
    const auto [region, gradient_alpha] = gradient_in_atlas(gradient);
    // This has to come before the check for a full atlas, because a fully transparent gradient has
    // no region either.
    if (gradient_alpha * alpha <= MIN_ALPHA) return false;
    const bool atlas_is_full = !region;
    if (atlas_is_full) return choose_plain_brush(colour_at(gradient.stops(), 0.5f), alpha);

    brush.colour = pack_premultiplied({1, 1, 1, gradient_alpha * alpha});
    brush.has_gradient = true;
    brush.clamp_to_region = gradient.radial;
    brush.region = *region;
    const double w = region->u1 - region->u0, h = region->v1 - region->v0;
    if (gradient.radial) {
        // Read the product from right to left: device pixels become user coordinates, then offsets
        // from p1, then texture coordinates. The point p1 lands in the middle of the region, and a
        // point one reach to its right lands on u1.
        const double reach = radial_image_reach(gradient);
        const Transform centre_to_texture{w / 2 / reach, 0, 0, h / 2 / reach, region->u0 + w / 2, region->v0 + h / 2};
        brush.to_texture =
            centre_to_texture * Transform::translation(-gradient.p1.x, -gradient.p1.y) * transform.inverse();
    } else {
        // u rises along the gradient's direction; v stays in the middle of the region's single row.
        const double u_per_x = direction.x / squared_length * w, u_per_y = direction.y / squared_length * w;
        // Makes u equal u0 at the start and u1 at the end. From (10, 0) to (110, 0) with w = 0.5,
        // u rises by 0.005 per pixel and is u0 - 0.05 at the origin, so x = 60 gives u0 + 0.25,
        // the middle.
        const double u_at_origin = region->u0 - u_per_x * from.x - u_per_y * from.y;
        brush.to_texture = {u_per_x, 0, u_per_y, 0, u_at_origin, region->v0 + h / 2};
    }
    const Transform& t = brush.to_texture;
    return finite(t.a) && finite(t.b) && finite(t.c) && finite(t.d) && finite(t.e) && finite(t.f);
}

// ---- blend modes and blur ----

bool Ctx::Impl::prepare_to_draw() {
    // All refusals come before the blur is touched, so a refused drawing leaves an open blur group
    // as it was.
    const Composite composite = c.globalCompositeOperation;
    if (composite == Composite::destination_in) return false;  // only pictures can be drawn as masks
    const bool can_erase = recording_depth > 0 && out->can_be_erased;
    if (composite == Composite::destination_out && !can_erase) return false;
    if (!apply_scissor()) return false;

    double sigma = 0;
    // Round the blur to a twentieth of a pixel, so that shapes with nearly the same blur share one Group command.
    if (c.blur > 0 && finite(c.blur)) sigma = std::round(c.blur * c.pixels_per_unit * 20) / 20;
    // Drawings with an equal blur join the open group. A blur below 0.025 pixels has been rounded
    // to 0 and is drawn sharp.
    if (sigma == open_blur) return true;
    close_blur();
    if (sigma > 0) {
        // Remembered as an index, since adding commands can move the vector's contents. The bounds
        // stay empty until close_blur knows what was drawn.
        blur_command = out->list.commands.size();
        blur_first_vertex = uint32_t(out->list.vertices.size());
        out->list.commands.push_back(DrawList::Group{DrawList::Group::blur, Blend::normal, 1, sigma, {}});
        open_blur = sigma;
    }
    return true;
}

void Ctx::Impl::close_blur() {
    if (open_blur <= 0) return;
    DrawList& list = out->list;
    std::get<DrawList::Group>(list.commands[blur_command]).bounds = covered_area(list, blur_first_vertex, blur_command);
    list.commands.push_back(DrawList::End{});
    open_blur = 0;
}

Rect covered_area(const DrawList& list, size_t first_vertex, size_t first_command) {
    Rect area;
    if (first_vertex < list.vertices.size()) {
        // Start from a real vertex rather than from zero, or the area would always include the
        // origin.
        float left = list.vertices[first_vertex].x, right = left, top = list.vertices[first_vertex].y, bottom = top;
        for (size_t k = first_vertex; k < list.vertices.size(); k++) {
            const Vertex& v = list.vertices[k];
            left = std::min(left, v.x);
            right = std::max(right, v.x);
            top = std::min(top, v.y);
            bottom = std::max(bottom, v.y);
        }
        area = {left, top, right - left, bottom - top};
    }
    for (size_t k = first_command; k < list.commands.size(); k++) {
        const DrawList::Command& command = list.commands[k];
        if (const auto* stored = std::get_if<DrawList::Stored>(&command)) {
            area = bounding_box(area, stored->to_pixels.map_rect(stored->list->bounds));
        } else if (const auto* group = std::get_if<DrawList::Group>(&command)) {
            // A group's bounds leave out the spread of its blur, so it is added here.
            area = bounding_box(area, group->bounds.expanded(BLUR_REACH * group->sigma));
        }
    }
    return area;
}

// ---- fills ----

void Ctx::fill(FillRule rule) {
    Impl& impl = *impl_;
    // A singular transform has no inverse, which radial gradients need.
    if (impl.transform.singular()) return;
    impl.collect_outlines();
    impl.fill_outlines(rule, fillStyle, globalAlpha);
}

std::array<Vec2, 4> Ctx::Impl::rect_corners(double x, double y, double w, double h) const {
    return {transform * Vec2{x, y}, transform * Vec2{x + w, y}, transform * Vec2{x + w, y + h},
            transform * Vec2{x, y + h}};
}

void Ctx::fillRect(double x, double y, double w, double h) {
    Impl& impl = *impl_;
    // Negative sizes are allowed. NaN passes this test and is caught by all_finite.
    if (impl.transform.singular() || w == 0 || h == 0) return;
    const std::array corners = impl.rect_corners(x, y, w, h);
    if (!all_finite(corners)) return;
    impl.outlines.assign(1, {corners, true});
    impl.fill_outlines(FillRule::nonzero, fillStyle, globalAlpha);
}

// Returns whether the bounding boxes of any two outlines overlap.
static bool may_overlap(std::span<const Outline> outlines) {
    thread_local std::vector<Rect> boxes;
    boxes.clear();
    for (const Outline& outline : outlines) {
        const Rect box = bounds_of(outline.points);
        // Boxes can overlap where the outlines don't. That only costs an unneeded union, never a
        // visible overlap.
        if (std::ranges::any_of(boxes, [&](const Rect& other) { return box.intersects(other); })) return true;
        boxes.push_back(box);
    }
    return false;
}

std::vector<Polygon> combine_outlines(std::span<const Outline> outlines, FillRule rule) {
    std::vector<Polygon> polygons;
    for (const Outline& outline : outlines) polygons.emplace_back(outline.points.begin(), outline.points.end());
    if (rule == FillRule::nonzero) return polygon_union(polygons);
    // polygon_xor needs outlines that don't cross themselves, and polygon_union removes the crossings of each.
    std::vector<Polygon> result = polygon_union({polygons.data(), 1});
    // An area covered by two outlines drops out, and a third one brings it back.
    for (size_t k = 1; k < polygons.size(); k++) result = polygon_xor(result, polygon_union({&polygons[k], 1}));
    return result;
}

void Ctx::Impl::fill_outlines(FillRule rule, const Paint& paint, double alpha) {
    // The brush is chosen first, so that an invisible paint doesn't open or close a blur group.
    if (outlines.empty() || !choose_brush(paint, alpha) || !prepare_to_draw()) return;
    DrawList& list = out->list;
    const ClipRegion* const region = clip_region();
    // Opaque outlines can be drawn on top of each other. With any other paint, the overlap would show.
    const bool overlap_would_show = brush.translucent() || blend() != Blend::normal;
    // At half opacity, two overlapping squares drawn separately would be 75% opaque where they
    // overlap. A single outline has no other to combine with, so it skips this step under either
    // rule.
    const bool must_combine =
        outlines.size() > 1 && (rule == FillRule::evenodd || (overlap_would_show && may_overlap(outlines)));
    if (must_combine) {
        std::vector<Polygon> polygons = combine_outlines(outlines, rule);
        // Clip after combining, so that the fill rule sees the whole outlines.
        if (region) polygons = polygon_intersection(polygons, region->polygons);
        return mesher.add_area(list, polygons, brush);
    }
    for (const Outline& outline : outlines) {
        if (region) fill_clipped(outline, *region);
        else mesher.add_polygon(list, outline.points, brush);
    }
}

}  // namespace tuft
