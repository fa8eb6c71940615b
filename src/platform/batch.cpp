#include "platform/internal/batch.h"

#include <algorithm>
#include <cmath>

namespace tuft {
namespace {

constexpr double MAX_BLUR = 200;  // largest sigma, in pixels; limits the memory that a blur needs

// Returns the smallest rectangle of whole pixels around another one.
Rect whole_pixels(const Rect& r) {
    const double x = std::floor(r.x), y = std::floor(r.y);
    return {x, y, std::ceil(r.right()) - x, std::ceil(r.bottom()) - y};
}

Blend combined_blend(Blend own, std::optional<Blend> replacement) {
    return own == Blend::normal ? replacement.value_or(Blend::normal) : own;
}

// Properties of a stored list that decide whether it can be drawn directly, or needs a group.
struct ListTraits {
    bool erases = false;          // the list erases or masks; without a group, it would also erase the picture below it
    bool can_fade_parts = false;  // fading each triangle looks the same as fading the whole list
    bool has_blur = false;
    bool has_groups = false;
};

ListTraits traits_of(const DrawList& list, std::optional<Blend> blend) {
    ListTraits traits;
    int depth = 0;
    size_t index_count = 0;
    bool is_nested = false;  // whether the list contains groups or stored lists
    bool only_light_and_shade = true;
    for (const DrawList::Command& command : list.commands) {
        if (const auto* triangles = std::get_if<DrawList::Triangles>(&command)) {
            index_count += triangles->count;
            const Blend combined = combined_blend(triangles->blend, blend);
            if (combined != Blend::add && combined != Blend::multiply) only_light_and_shade = false;
            if (depth == 0 && triangles->blend == Blend::erase) traits.erases = true;
        } else if (const auto* group = std::get_if<DrawList::Group>(&command)) {
            const bool erases = group->mode == DrawList::Group::mask || group->blend == Blend::erase;
            if (depth == 0 && erases) traits.erases = true;
            if (group->mode == DrawList::Group::blur) traits.has_blur = true;
            traits.has_groups = true;
            is_nested = true;
            depth++;
        } else if (std::holds_alternative<DrawList::End>(command)) {
            depth--;
        } else if (const auto* stored = std::get_if<DrawList::Stored>(&command)) {
            is_nested = true;
            if (!traits.has_blur) traits.has_blur = traits_of(stored->list->list, {}).has_blur;
        }
    }
    // If each triangle fades on its own, overlapping ones shine through each other. That isn't visible with light and
    // shade, and a single rectangle doesn't overlap.
    const bool is_one_rectangle = index_count <= 6 && list.vertices.size() <= 4;
    traits.can_fade_parts = !is_nested && (only_light_and_shade || is_one_rectangle);
    return traits;
}

// Returns whether a clip's sides are parallel to the pixels.
bool is_upright(const Batch::Clip& clip) { return clip.to_pixels.b == 0 && clip.to_pixels.c == 0; }

// Returns whether an area, in device pixels, reaches into the part that a rounded corner cuts off.
bool reaches_corner(const Batch::Clip& clip, const Rect& area) {
    const double radius = clip.shape.radius;
    if (radius <= 0 || area.empty()) return false;
    const Rect inside = clip.to_pixels.inverse().map_rect(area), &box = clip.shape.box;
    // Distances of the area from the nearest vertical and horizontal side.
    const double x = std::min(inside.x - box.x, box.right() - inside.right());
    const double y = std::min(inside.y - box.y, box.bottom() - inside.bottom());
    return x < radius && y < radius && std::hypot(radius - x, radius - y) > radius;
}

}  // namespace

void Batch::begin(const Rect& view) {
    vertices.clear();
    indices.clear();
    steps.clear();
    clips.clear();
    open_groups_.assign(1, {.area = view, .group = {}});
    clip_ = NO_CLIP;
    skipped_groups_ = 0;
}

void Batch::add(const DrawList& list) { add_list(list, Style{}, nullptr); }

// Adds all commands of a list. Also copies the list's vertices, unless `large_list` is set: then they have a buffer of
// their own.
void Batch::add_list(const DrawList& list, const Style& style, const ListPtr& large_list) {
    const size_t outer_groups = open_groups_.size();
    const int outer_clip = clip_;
    const uint32_t first_vertex = large_list ? 0 : copy_vertices(list, style);
    for (const DrawList::Command& command : list.commands) {
        if (skipped_groups_) {
            if (std::holds_alternative<DrawList::Group>(command)) skipped_groups_++;
            if (std::holds_alternative<DrawList::End>(command)) skipped_groups_--;
        } else if (const auto* triangles = std::get_if<DrawList::Triangles>(&command)) {
            if (large_list) add_large_triangles(*triangles, style, large_list);
            else add_triangles(*triangles, list, first_vertex, style);
        } else if (const auto* stored = std::get_if<DrawList::Stored>(&command)) {
            add_stored(*stored, style);
        } else if (const auto* group = std::get_if<DrawList::Group>(&command)) {
            begin_group(*group, style.to_pixels);
        } else if (const auto* clip = std::get_if<DrawList::Clip>(&command)) {
            // The clip around this list still applies. Within a group it is left out, because it applies to the group
            // as a whole.
            const bool is_in_group = open_groups_.size() > outer_groups;
            clip_ = is_in_group ? NO_CLIP : outer_clip;
            for (const auto& shape : {clip->outer, clip->inner})
                if (shape) narrow_clip({*shape, style.to_pixels, style.to_pixels.map_rect(shape->box)});
        } else if (open_groups_.size() > outer_groups) {
            end_group();
        }
    }
    // Groups without an End finish with the list.
    skipped_groups_ = 0;
    while (open_groups_.size() > outer_groups) end_group();
    clip_ = outer_clip;
}

// ---- Clips ----

// Returns whether a clip cuts nothing off an area, in device pixels.
bool Batch::is_fully_visible(const Rect& area, int clip) const {
    if (clip == NO_CLIP) return true;
    const Clip& by = clips[size_t(clip)];
    return is_upright(by) && intersection(by.bounds, area) == area && !reaches_corner(by, area);
}

// Adds a clip within the current one. Only one of the two can have a shape with smooth edges. The other one is reduced
// to its bounds.
void Batch::narrow_clip(Clip inner) {
    if (clip_ != NO_CLIP) {
        const Clip& outer = clips[size_t(clip_)];
        inner.bounds = intersection(inner.bounds, outer.bounds);
        const bool is_upright_rectangle = inner.shape.radius == 0 && is_upright(inner);
        if (is_upright_rectangle && reaches_corner(outer, inner.bounds)) {
            inner.shape = outer.shape;
            inner.to_pixels = outer.to_pixels;
        } else if (is_upright_rectangle && is_upright(outer)) {
            // The two overlap in a plain rectangle, which can be smooth as a whole.
            inner = {.shape = {inner.bounds, 0}, .to_pixels = {}, .bounds = inner.bounds};
        }
    }
    clips.push_back(inner);
    clip_ = int(clips.size()) - 1;
}

// Returns the area outside of which nothing that is added now can be seen, in device pixels.
Rect Batch::visible_area() const {
    const Rect& area = open_groups_.back().area;
    return clip_ == NO_CLIP ? area : intersection(area, clips[size_t(clip_)].bounds);
}

// ---- Triangles ----

// Appends a list's vertices, moved and tinted. Returns the index of the first one.
uint32_t Batch::copy_vertices(const DrawList& list, const Style& style) {
    const size_t first = vertices.size(), count = list.vertices.size();
    vertices.resize(first + count);
    const Vertex* from = list.vertices.data();
    Vertex* to = vertices.data() + first;
    const Transform& t = style.to_pixels;
    const float a = float(t.a), b = float(t.b), c = float(t.c), d = float(t.d), e = float(t.e), f = float(t.f);
    if (t == Transform{}) {
        std::copy_n(from, count, to);
    } else {
        for (size_t i = 0; i < count; i++) {
            const Vertex& v = from[i];
            to[i] = {a * v.x + c * v.y + e, b * v.x + d * v.y + f, v.u, v.v, v.colour};
        }
    }
    const Tint& tint = style.tint;
    if (tint != Tint{})
        for (size_t i = 0; i < count; i++) to[i].colour = tinted(to[i].colour, tint.r, tint.g, tint.b, tint.a);
    return uint32_t(first);
}

// Appends triangles whose vertices were copied, as part of the last draw call if possible.
void Batch::add_triangles(const DrawList::Triangles& triangles, const DrawList& list, uint32_t first_vertex,
                          const Style& style) {
    if (clip_ != NO_CLIP && clips[size_t(clip_)].bounds.empty()) return;
    const auto first = uint32_t(indices.size()), count = triangles.count;
    indices.resize(first + count);
    const uint32_t* from = list.indices.data() + triangles.first;
    uint32_t* to = indices.data() + first;
    for (uint32_t i = 0; i < count; i++) to[i] = from[i] + first_vertex;

    const Blend blend = combined_blend(triangles.blend, style.blend);
    if (!steps.empty()) {
        Step& last = steps.back();
        const bool looks_the_same = last.blend == blend && last.clip == clip_ && last.texture == triangles.texture;
        const bool is_next_to_it = last.kind == Step::draw && !last.large_list && last.first + last.count == first;
        if (looks_the_same && is_next_to_it) {
            last.count += count;
            return;
        }
    }
    Step& step = steps.emplace_back();
    step.blend = blend;
    step.clip = clip_;
    step.texture = triangles.texture;
    step.first = first;
    step.count = count;
}

// Adds a draw call for triangles of a list that has its own buffer.
void Batch::add_large_triangles(const DrawList::Triangles& triangles, const Style& style, const ListPtr& large_list) {
    if (clip_ != NO_CLIP && clips[size_t(clip_)].bounds.empty()) return;
    Step& step = steps.emplace_back();
    step.blend = combined_blend(triangles.blend, style.blend);
    step.clip = clip_;
    step.texture = triangles.texture;
    step.first = triangles.first;
    step.count = triangles.count;
    step.large_list = large_list;
    step.to_pixels = style.to_pixels;
    step.tint = style.tint;
}

// ---- Stored lists ----

void Batch::add_stored(const DrawList::Stored& stored, const Style& outer) {
    if (!stored.list || stored.tint.a <= 0) return;
    const StoredList& list = *stored.list;
    Style style{outer.to_pixels * stored.to_pixels, outer.tint, stored.blend ? stored.blend : outer.blend};
    const ListTraits traits = traits_of(list.list, style.blend);
    const Rect bounds = list.bounds.empty() ? Rect{} : style.to_pixels.map_rect(list.bounds.expanded(2));
    const bool is_out_of_sight = !bounds.empty() && !traits.has_blur && !bounds.intersects(visible_area());
    if (is_out_of_sight) return;

    const float alpha = std::min(stored.tint.a, 1.f);
    const Blend blend = style.blend.value_or(Blend::normal);
    const bool must_fade_as_a_whole = alpha < 1 && !traits.can_fade_parts;
    const bool must_blend_as_a_whole = blend != Blend::normal && traits.has_groups;
    const bool needs_group = traits.erases || must_fade_as_a_whole || must_blend_as_a_whole;
    const float own_alpha = needs_group ? 1 : alpha;  // the group fades as a whole
    style.tint = {
        .r = outer.tint.r * stored.tint.r * own_alpha,
        .g = outer.tint.g * stored.tint.g * own_alpha,
        .b = outer.tint.b * stored.tint.b * own_alpha,
        .a = outer.tint.a * own_alpha,
    };
    if (needs_group) {
        style.blend.reset();
        begin_group({.blend = blend, .alpha = alpha, .bounds = traits.has_blur ? Rect{} : bounds}, {});
    }
    if (!skipped_groups_) {
        const int clip = clip_;
        clip_ = clip_for_joining(bounds);
        add_list(list.list, style, list.list.vertices.size() > LARGE_LIST_VERTICES ? stored.list : nullptr);
        clip_ = clip;
        if (needs_group) end_group();
    }
    skipped_groups_ = 0;
}

// Returns the clip for a stored list with these bounds: that of the last draw call if the list looks the same with it,
// so that both can share the call. Otherwise returns the current clip.
int Batch::clip_for_joining(const Rect& bounds) const {
    const Rect body = bounds.expanded(-3);  // the list's area without its soft edges
    if (steps.empty() || steps.back().kind != Step::draw || body.empty()) return clip_;
    const int last_clip = steps.back().clip;
    return is_fully_visible(body, clip_) && is_fully_visible(body, last_clip) ? last_clip : clip_;
}

// ---- Groups ----

void Batch::begin_group(DrawList::Group group, const Transform& to_pixels) {
    const bool is_blurred = group.mode == DrawList::Group::blur;
    group.sigma = is_blurred ? std::min(std::max(0.0, group.sigma * to_pixels.scale_factor()), MAX_BLUR) : 0;
    const double reach = BLUR_REACH * group.sigma;
    Rect area = visible_area().expanded(reach);
    // A mask covers the whole area, because it also hides everything outside its own drawing.
    const bool has_bounds = !group.bounds.empty() && group.mode != DrawList::Group::mask;
    if (has_bounds) area = intersection(area, to_pixels.map_rect(group.bounds).expanded(reach));
    if (area.empty()) {
        skipped_groups_ = 1;
        return;
    }
    group.bounds = whole_pixels(area);
    open_groups_.push_back({.area = group.bounds, .group = group, .clip = clip_, .begin_step = steps.size()});
    clip_ = NO_CLIP;
    Step& step = steps.emplace_back();
    step.kind = Step::begin_group;
    step.group = group;
}

void Batch::end_group() {
    const OpenGroup& ended = open_groups_.back();
    steps[ended.begin_step].group_end = steps.size();
    clip_ = ended.clip;
    Step& step = steps.emplace_back();
    step.kind = Step::end_group;
    step.blend = ended.group.blend;
    step.clip = clip_;
    step.group = ended.group;
    open_groups_.pop_back();
}

}  // namespace tuft
