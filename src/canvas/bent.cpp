// Pictures that bend with what they are painted on.
#include "canvas/inside/inner.h"

namespace tuft {

void Ctx::drawBent(const Picture& picture, const std::function<void(std::span<Vec2>)>& bend) {
    Inner& in = *in_;
    const float alpha = held_alpha(globalAlpha);
    const ClipRegion* within = in.region();
    if (picture.empty() || alpha <= 0 || in.transform.singular() || (within && within->polygons.empty()) || !in.ready()) return;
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
        to.x = float(p.x), to.y = float(p.y), to.colour = faded(to.colour, alpha);
    }
    for (const DrawList::Command& command : from.commands)
        if (const auto* triangles = std::get_if<DrawList::Triangles>(&command); triangles && !triangles->texture)
            for (uint32_t i = 0; i < triangles->count; i++) list.indices.push_back(first + from.indices[triangles->first + i]);
    if (within) trim(list, first, first_index, within->polygons[0]);
    list.extend_from(first_index, uint32_t(list.indices.size()) - first_index, in.blend());
    in.out->keeps.push_back(picture.list);
}

}  // namespace tuft
