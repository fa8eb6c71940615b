// Fills, colours and gradients.
#include <cmath>

#include "canvas/internal/inner.h"

namespace tuft {

static constexpr double COARSE = 160;  // px: radial gradients that reach further are painted finer, or their texels would show

// ---- gradients ----

void CanvasGradient::addColorStop(double offset, Colour colour) {
    if (count == int(std::size(stop)) || !std::isfinite(offset)) return;
    const float at = float(std::clamp(offset, 0.0, 1.0));
    int place = count++;
    for (; place > 0 && stop[place - 1].at > at; place--) stop[place] = stop[place - 1];
    stop[place] = {at, colour};
}

// Half the side of the square that a radial gradient's picture covers: both circles, and enough beyond that its edge has the last colour all round.
double reach_of(const CanvasGradient& g) { return std::max({g.r1, g.r0 + distance(g.p0, g.p1), 1e-6}) * 1.04; }

Ctx::Inner::Shades Ctx::Inner::shades_of(const CanvasGradient& g) {
    Shades shades{nullptr, 0};
    for (const ColourStop& stop : g.stops()) shades.strength = std::max(shades.strength, stop.colour.a);
    if (!(shades.strength > 0)) return shades;
    CanvasGradient full = g;
    for (int i = 0; i < g.count; i++) full.stop[i].colour.a /= shades.strength;

    std::shared_ptr<const AtlasRegion> region;
    if (g.radial) {
        const double reach = reach_of(g);
        const bool fine = reach * transform.scale_factor() > COARSE;
        const Vec2 from = (g.p0 - g.p1) * (1 / reach);
        region = atlas_radial_gradient({.stops = full.stops(), .start_centre = from, .start_radius = float(g.r0 / reach),
                                        .end_radius = float(g.r1 / reach), .is_shown_large = fine});
    } else {
        region = atlas_linear_gradient(full.stops());
    }
    shades.region = region.get();
    if (region && (out->keeps.empty() || out->keeps.back() != region)) out->keeps.push_back(std::move(region));
    return shades;
}

// ---- what to paint with ----

Blend Ctx::Inner::blend() const {
    switch (c.globalCompositeOperation) {
        case Composite::lighter: return Blend::add;
        case Composite::multiply: return Blend::multiply;
        case Composite::destination_out: return Blend::erase;
        default: return Blend::normal;
    }
}

bool Ctx::Inner::choose(const Paint& paint, double alpha) {
    static const AtlasRegion white = white_region();
    const float a = held_alpha(alpha);
    brush.blend = blend();
    const CanvasGradient* gradient = paint.gradient();
    auto plain = [&](Colour colour) {
        colour.a *= a;
        brush.colour = pack_premultiplied(colour);
        brush.mapped = brush.held = false;
        brush.region = white;
        return colour.a > 0.002f;
    };
    if (!gradient) return plain(paint.colour());
    if (a <= 0.002f) return false;

    const CanvasGradient& g = *gradient;
    const Vec2 from = transform * g.p0, along = transform * g.p1 - from;
    const double square = dot(along, along);
    if (!g.radial && !(square >= 1e-9)) return plain(colour_at(g.stops(), 0));
    const auto [region, strength] = shades_of(g);
    if (strength * a <= 0.002f) return false;
    if (!region) return plain(colour_at(g.stops(), 0.5f));
    brush.colour = pack_premultiplied({1, 1, 1, strength * a});
    brush.mapped = true;
    brush.held = g.radial;
    brush.region = *region;
    const double w = region->u1 - region->u0, h = region->v1 - region->v0;
    if (g.radial) {
        const double reach = reach_of(g);
        const Transform to_texture{w / 2 / reach, 0, 0, h / 2 / reach, region->u0 + w / 2, region->v0 + h / 2};
        brush.map = to_texture * Transform::translation(-g.p1.x, -g.p1.y) * transform.inverse();
    } else {
        const double kx = along.x / square * w, ky = along.y / square * w;
        brush.map = {kx, 0, ky, 0, region->u0 - kx * from.x - ky * from.y, region->v0 + h / 2};
    }
    const Transform& m = brush.map;
    return finite(m.a) && finite(m.b) && finite(m.c) && finite(m.d) && finite(m.e) && finite(m.f);
}

// ---- where drawing goes ----

bool Ctx::Inner::ready() {
    const bool inside = recording > 0;
    switch (c.globalCompositeOperation) {
        case Composite::destination_in: return false;  // only a picture can mask
        case Composite::destination_out:
            if (!inside || !out->layered) return false;
            break;
        default: break;
    }
    if (!apply_scissor()) return false;
    const double sigma = c.blur > 0 && finite(c.blur) ? std::round(c.blur * c.pixels_per_unit * 20) / 20 : 0;
    if (sigma != open_blur) {
        close_blur();
        if (sigma > 0) {
            blur_command = out->list.commands.size();
            blur_vertex = uint32_t(out->list.vertices.size());
            out->list.commands.push_back(DrawList::Group{DrawList::Group::blur, Blend::normal, 1, sigma, {}});
            open_blur = sigma;
        }
    }
    return true;
}

Rect extent(const DrawList& list, size_t first_vertex, size_t first_command) {
    Rect all;
    if (first_vertex < list.vertices.size()) {
        float left = list.vertices[first_vertex].x, right = left, top = list.vertices[first_vertex].y, bottom = top;
        for (size_t k = first_vertex; k < list.vertices.size(); k++) {
            const Vertex& v = list.vertices[k];
            left = std::min(left, v.x), right = std::max(right, v.x), top = std::min(top, v.y), bottom = std::max(bottom, v.y);
        }
        all = {left, top, right - left, bottom - top};
    }
    for (size_t k = first_command; k < list.commands.size(); k++) {
        const DrawList::Command& command = list.commands[k];
        if (const auto* stored = std::get_if<DrawList::Stored>(&command)) {
            all = bounding_box(all, stored->to_pixels.map_rect(stored->list->bounds));
        } else if (const auto* group = std::get_if<DrawList::Group>(&command)) {
            all = bounding_box(all, group->bounds.expanded(BLUR_REACH * group->sigma));
        }
    }
    return all;
}

void Ctx::Inner::close_blur() {
    if (open_blur <= 0) return;
    DrawList& list = out->list;
    std::get<DrawList::Group>(list.commands[blur_command]).bounds = extent(list, blur_vertex, blur_command);
    list.commands.push_back(DrawList::End{});
    open_blur = 0;
}

// ---- fills ----

void Ctx::fill(FillRule rule) {
    Inner& in = *in_;
    if (in.transform.singular()) return;
    in.collect_outlines();
    in.fill_outlines(rule, fillStyle, globalAlpha);
}

void Ctx::fillRect(double x, double y, double w, double h) {
    Inner& in = *in_;
    if (in.transform.singular() || w == 0 || h == 0) return;
    const Vec2 corners[] = {in.transform * Vec2{x, y}, in.transform * Vec2{x + w, y}, in.transform * Vec2{x + w, y + h}, in.transform * Vec2{x, y + h}};
    for (Vec2 p : corners)
        if (!finite(p.x) || !finite(p.y)) return;
    in.outlines.assign(1, {corners, true});
    in.fill_outlines(FillRule::nonzero, fillStyle, globalAlpha);
}

static bool overlap(std::span<const Outline> outlines) {
    thread_local std::vector<Rect> boxes;
    boxes.clear();
    for (const auto& outline : outlines) {
        const Rect box = bounds_of(outline.points);
        for (const Rect& other : boxes)
            if (box.intersects(other)) return true;
        boxes.push_back(box);
    }
    return false;
}

std::vector<Polygon> combined(std::span<const Outline> outlines, FillRule rule) {
    std::vector<Polygon> polygons;
    for (const auto& outline : outlines) polygons.emplace_back(outline.points.begin(), outline.points.end());
    if (rule == FillRule::nonzero) return polygon_union(polygons);
    std::vector<Polygon> result = polygon_union({polygons.data(), 1});
    for (size_t k = 1; k < polygons.size(); k++) result = polygon_xor(result, polygon_union({&polygons[k], 1}));
    return result;
}

void Ctx::Inner::fill_outlines(FillRule rule, const Paint& paint, double alpha) {
    if (outlines.empty() || !choose(paint, alpha) || !ready()) return;
    DrawList& list = out->list;
    const ClipRegion* within = clip_region();
    if (outlines.size() > 1 && (rule == FillRule::evenodd || ((brush.translucent() || blend() != Blend::normal) && overlap(outlines)))) {
        std::vector<Polygon> whole = combined(outlines, rule);
        if (within) whole = polygon_intersection(whole, within->polygons);
        mesher.area(list, whole, brush);
        return;
    }
    for (const Outline& outline : outlines) {
        if (within) fill_clipped(outline.points, outline.convex, *within);
        else mesher.polygon(list, outline.points, brush);
    }
}

}  // namespace tuft
