// What bends with a figure's joints: pictures that were painted on it, and strips of fur, light and shade.
#include "canvas/internal/inner.h"

namespace tuft {

void Ctx::draw_bent(const Picture& picture, FunctionRef<void(std::span<Vec2>)> bend) {
    Inner& in = *in_;
    const float alpha = held_alpha(globalAlpha);
    if (picture.empty() || alpha <= 0 || in.transform.singular() || !in.ready()) return;
    const DrawList& from = picture.list->list;
    std::vector<Vec2>& points = in.bent;
    points.resize(from.vertices.size());
    for (size_t i = 0; i < points.size(); i++) points[i] = picture.recorded_base_inverse * Vec2{from.vertices[i].x, from.vertices[i].y};
    bend(points);

    DrawList& list = in.out->list;
    const uint32_t first = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size());
    list.vertices.resize(first + points.size());
    for (size_t i = 0; i < points.size(); i++) {
        const Vec2 p = in.transform * points[i];
        if (!finite(p.x) || !finite(p.y)) return list.vertices.resize(first);
        Vertex& to = list.vertices[first + i];
        to = from.vertices[i];
        to.x = float(p.x), to.y = float(p.y), to.colour = with_scaled_alpha(to.colour, alpha);
    }
    list.indices.resize(first_index + from.indices.size());
    uint32_t* to = list.indices.data() + first_index;
    for (const DrawList::Command& command : from.commands)
        if (const auto* triangles = std::get_if<DrawList::Triangles>(&command); triangles && !triangles->texture)
            for (uint32_t i = triangles->first; i < triangles->first + triangles->count; i++) *to++ = first + from.indices[i];
    list.indices.resize(size_t(to - list.indices.data()));  // without the textures'
    list.draw_indices(first_index, uint32_t(list.indices.size()) - first_index, in.blend());
    in.out->keeps.push_back(picture.list);
}

void Ctx::fill_strip(std::span<const Vec2> from, std::span<const Vec2> to, Colour colour) {
    Inner& in = *in_;
    colour.a *= held_alpha(globalAlpha);
    if (from.size() < 2 || to.size() != from.size() || colour.a <= 0.002f || in.transform.singular() || !in.ready()) return;
    static const AtlasRegion white = white_region();
    DrawList& list = in.out->list;
    const uint32_t first = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size()), solid = pack_premultiplied(colour);
    list.vertices.resize(first + 3 * from.size());
    Vertex* v = list.vertices.data() + first;
    for (size_t i = 0; i < from.size(); i++) {
        const Vec2 a = in.transform * from[i], b = in.transform * to[i];
        if (!finite(a.x) || !finite(a.y) || !finite(b.x) || !finite(b.y)) return list.vertices.resize(first);
        // The far edge fades over one pixel; where the strip is thinner than that it is fainter.
        const double wide = distance(a, b);
        const Vec2 half = wide > 1e-9 ? (b - a) * (0.5 / wide) : Vec2{};
        const Vec2 inner = wide > 0.5 ? b - half : a, outer = b + half;
        const uint32_t near = with_scaled_alpha(solid, float(wide));
        *v++ = {float(a.x), float(a.y), white.u0, white.v0, near};
        *v++ = {float(inner.x), float(inner.y), white.u0, white.v0, near};
        *v++ = {float(outer.x), float(outer.y), white.u0, white.v0, 0};
    }
    list.indices.resize(first_index + 12 * (from.size() - 1));
    uint32_t* index = list.indices.data() + first_index;
    for (uint32_t i = first; i + 3 < first + 3 * from.size(); i += 3)
        for (const uint32_t k : {0, 1, 3, 1, 4, 3, 1, 2, 4, 2, 5, 4}) *index++ = i + k;
    list.draw_indices(first_index, uint32_t(list.indices.size()) - first_index, in.blend());
}

}  // namespace tuft
