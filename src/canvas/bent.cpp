// Shapes that change in every frame: pictures whose points are moved one by one, and strips.
#include "canvas/internal/ctx_impl.h"

namespace tuft {

void Ctx::draw_bent(const Picture& picture, FunctionRef<void(std::span<Vec2>)> bend) {
    Impl& impl = *impl_;
    const float alpha = clamped_alpha(globalAlpha);
    if (picture.empty() || alpha <= 0 || impl.transform.singular() || !impl.prepare_to_draw()) return;
    const DrawList& recorded = picture.list->list;
    std::vector<Vec2>& points = impl.bent_points;
    points.resize(recorded.vertices.size());
    for (size_t i = 0; i < points.size(); i++)
        points[i] = picture.pixels_to_units * Vec2{recorded.vertices[i].x, recorded.vertices[i].y};
    bend(points);

    DrawList& list = impl.out->list;
    const uint32_t first_vertex = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size());
    list.vertices.resize(first_vertex + points.size());
    for (size_t i = 0; i < points.size(); i++) {
        const Vec2 p = impl.transform * points[i];
        if (!finite(p.x) || !finite(p.y)) return list.vertices.resize(first_vertex);
        const Vertex& original = recorded.vertices[i];
        const uint32_t colour = with_scaled_alpha(original.colour, alpha);
        list.vertices[first_vertex + i] = {float(p.x), float(p.y), original.u, original.v, colour};
    }

    // Copy only triangles that use the atlas, so that they all fit into one draw call. Triangles with their own texture
    // are left out.
    list.indices.resize(first_index + recorded.indices.size());
    uint32_t* next_index = list.indices.data() + first_index;
    for (const DrawList::Command& command : recorded.commands) {
        const auto* triangles = std::get_if<DrawList::Triangles>(&command);
        const bool uses_atlas = triangles && !triangles->texture;
        if (!uses_atlas) continue;
        for (uint32_t i = triangles->first; i < triangles->first + triangles->count; i++)
            *next_index++ = first_vertex + recorded.indices[i];
    }
    list.indices.resize(size_t(next_index - list.indices.data()));
    list.draw_indices(first_index, uint32_t(list.indices.size()) - first_index, impl.blend());
    impl.out->resources.push_back(picture.list);
}

// Each pair of points gets three vertices, so that the far edge can fade out over one pixel:
//
//      from   0 ─────── 3 ─────── 6    full colour
//             │         │         │
//             1 ─────── 4 ─────── 7    full colour, half a pixel before `to`
//             2 ─────── 5 ─────── 8    transparent, half a pixel beyond `to`
void Ctx::fill_strip(std::span<const Vec2> from, std::span<const Vec2> to, Colour colour) {
    Impl& impl = *impl_;
    colour.a *= clamped_alpha(globalAlpha);
    if (from.size() < 2 || to.size() != from.size() || colour.a <= MIN_ALPHA) return;
    if (impl.transform.singular() || !impl.prepare_to_draw()) return;
    static const AtlasRegion white = white_region();
    DrawList& list = impl.out->list;
    const uint32_t first_vertex = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size());
    const uint32_t full_colour = pack_premultiplied(colour);
    list.vertices.resize(first_vertex + 3 * from.size());
    Vertex* next_vertex = list.vertices.data() + first_vertex;
    for (size_t i = 0; i < from.size(); i++) {
        const Vec2 near = impl.transform * from[i], far = impl.transform * to[i];
        if (!finite(near.x) || !finite(near.y) || !finite(far.x) || !finite(far.y))
            return list.vertices.resize(first_vertex);
        const double width = distance(near, far);
        const Vec2 half_pixel = width > 1e-9 ? (far - near) * (0.5 / width) : Vec2{};
        const Vec2 inner = width > 0.5 ? far - half_pixel : near, outer = far + half_pixel;
        // A strip that is thinner than a pixel is drawn fainter.
        const uint32_t colour_here = with_scaled_alpha(full_colour, float(width));
        *next_vertex++ = {float(near.x), float(near.y), white.u0, white.v0, colour_here};
        *next_vertex++ = {float(inner.x), float(inner.y), white.u0, white.v0, colour_here};
        *next_vertex++ = {float(outer.x), float(outer.y), white.u0, white.v0, 0};
    }
    list.indices.resize(first_index + 12 * (from.size() - 1));
    uint32_t* next_index = list.indices.data() + first_index;
    for (uint32_t i = 0; i + 1 < from.size(); i++)
        for (const uint32_t k : {0, 1, 3, 1, 4, 3, 1, 2, 4, 2, 5, 4}) *next_index++ = first_vertex + 3 * i + k;
    list.draw_indices(first_index, uint32_t(list.indices.size()) - first_index, impl.blend());
}

}  // namespace tuft
