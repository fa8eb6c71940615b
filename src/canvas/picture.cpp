// Text, textures, pictures, groups and the cache.
#include <cmath>

#include "canvas/internal/ctx_impl.h"
#include "platform/atlas_texture.h"

namespace tuft {

// ---- text ----

TextSize Ctx::measureText(std::string_view text) const { return measure_text(font, text); }

void Ctx::fillText(std::string_view text, double x, double y) { impl_->draw_text(text, x, y, false); }
void Ctx::strokeText(std::string_view text, double x, double y) { impl_->draw_text(text, x, y, true); }

// Shared by fillText and strokeText. Glyphs are chosen at a whole pixel size, then placed by a
// matrix that works in those pixels. Text that would be invisible leaves before prepare_to_draw is
// called.
void Ctx::Impl::draw_text(std::string_view text, double x, double y, bool outline) {
    if (text.empty() || transform.singular() || !finite(x) || !finite(y)) return;
    const Paint& paint = outline ? c.strokeStyle : c.fillStyle;
    // A GlyphStyle holds a single colour, so a gradient is reduced to the colour at its middle.
    Colour colour = paint.gradient() ? colour_at(paint.gradient()->stops(), 0.5f) : paint.colour();
    colour = colour.with_scaled_alpha(clamped_alpha(c.globalAlpha));
    if (colour.a <= MIN_ALPHA || !prepare_to_draw()) return;

    // Glyphs are only rendered at whole pixel sizes. The transform then stretches them a little, if necessary.
    const double scale = transform.scale_factor();
    // A font size of 16 at scale 1.3 gives 20.8, so the glyphs are 21 pixels in size. Very small
    // and very large text ends at 4 and 512.
    const int size = int(std::clamp(std::round(c.font.size * scale), 4.0, 512.0));
    const Vec2 start = Vec2{x, y} + text_offset(text, size, scale);
    // The line width goes from canvas units to whole pixels, with at least 1 so that a thin
    // outline doesn't vanish. Filled text has 0 here.
    const int outline_width = outline ? int(std::clamp(c.lineWidth * scale, 1.0, 256.0)) : 0;
    // Glyph measurements are already in pixels, so 1 / scale cancels the scale within the
    // transform. Rotation, slant and uneven stretching remain.
    const Transform to_pixels =
        transform * Transform::translation(start.x, start.y) * Transform::scaling(1 / scale);
    // Finite coordinates can still overflow when they are multiplied by the transform, so the
    // result is checked again.
    if (!finite(to_pixels.e) || !finite(to_pixels.f)) return;
    const GlyphStyle style{.face = c.font.face,
                           .weight = c.font.weight,
                           .px = size,
                           .outline = outline_width,
                           .colour = colour,
                           .blend = blend()};
    draw_glyphs(out->list, text, style, to_pixels, &out->resources);
}

// Returns the way, in canvas units, from the point that the caller gave to the left end of the
// baseline. With a width of 40 pixels at scale 2, centred text moves by -10. With an ascent of 12
// and a descent of 4 units, the middle baseline moves it down by 4, so that it reaches from -8 to
// 8.
Vec2 Ctx::Impl::text_offset(std::string_view text, int pixel_size, double scale) const {
    // The default alignment needs no offset, which saves measuring the text.
    if (c.textAlign == Align::left && c.textBaseline == Baseline::alphabetic) return {};
    // Measured at the rounded pixel size that the glyphs are drawn with, not at the exact font
    // size. Otherwise centred and right-aligned text would be slightly off.
    const TextSize measured = measure_text_px(c.font.face, c.font.weight, pixel_size, text);
    const double width = measured.width / scale, ascent = measured.ascent / scale, descent = measured.descent / scale;
    Vec2 offset;
    if (c.textAlign == Align::center) offset.x = -width / 2;
    if (c.textAlign == Align::right) offset.x = -width;
    if (c.textBaseline == Baseline::middle) offset.y = (ascent - descent) / 2;
    if (c.textBaseline == Baseline::top) offset.y = ascent;
    if (c.textBaseline == Baseline::bottom) offset.y = -descent;
    return offset;
}

// ---- textures ----

void Ctx::drawImage(const TexturePtr& texture, double x, double y) {
    if (texture) drawImage(texture, x, y, texture->width(), texture->height());
}
void Ctx::drawImage(const TexturePtr& texture, double x, double y, double w, double h) {
    if (!texture) return;
    const Rect whole_texture{0, 0, double(texture->width()), double(texture->height())};
    drawImage(texture, whole_texture, Rect{x, y, w, h});
}
// `source` is in texture pixels and becomes a part of the texture from 0 to 1: in a texture 256
// pixels wide, x = 64 and w = 128 become 0.25 and 0.5. The check for an empty texture prevents a
// division by zero.
void Ctx::drawImage(const TexturePtr& texture, const Rect& source, const Rect& target) {
    if (!texture || texture->width() <= 0 || texture->height() <= 0) return;
    const double u_per_pixel = 1.0 / texture->width(), v_per_pixel = 1.0 / texture->height();
    const Rect uv{source.x * u_per_pixel, source.y * v_per_pixel, source.w * u_per_pixel, source.h * v_per_pixel};
    impl_->draw_textured_rect(target, uv, texture);
}

// Stretches the disc of a radial gradient over `target`, so that the outer circle touches its
// sides. Other gradients draw nothing, and neither does one for which the atlas has no region.
void Ctx::drawImage(const CanvasGradient& radial, const Rect& target) {
    if (!radial.radial) return;
    const auto [region, alpha] = impl_->gradient_in_atlas(radial);
    if (!region) return;
    // The image in the atlas is a little larger than the outer circle, so leave out its border.
    const double half_w = (region->u1 - region->u0) / 2, half_h = (region->v1 - region->v0) / 2;
    // The share of the image that the outer circle takes up. If the image reached 1.25 times as
    // far as r1, this would be 0.8, and a tenth of the width would be left out at each side.
    const double part = radial.r1 / radial_image_reach(radial);
    const Rect uv{region->u0 + half_w * (1 - part), region->v0 + half_h * (1 - part), 2 * half_w * part,
                  2 * half_h * part};
    // The uv rectangle already refers to the atlas, so there is no texture to pass. The alpha that
    // came with the region is applied here.
    impl_->draw_textured_rect(target, uv, nullptr, alpha);
}

// Returns the place of the texture in the atlas, or null if it has none. Commands that draw from
// the atlas don't hold the texture itself, so the reference in `resources` keeps it alive as long
// as the list needs it.
const AtlasRegion* Ctx::Impl::keep_atlas_region(const TexturePtr& texture) {
    const AtlasRegion* const region = atlas_region_of(texture.get());
    if (region) out->resources.push_back(texture);
    return region;
}

// Adds a rectangle as two triangles. `uv` is relative to the texture, or to the whole atlas if
// `texture` is null.
void Ctx::Impl::draw_textured_rect(const Rect& target, const Rect& uv, const TexturePtr& texture, float alpha) {
    // White leaves the colours of the texture as they are, so only the alpha has an effect. An
    // alpha that rounds to 0 in its byte counts as invisible.
    const uint32_t colour = pack_premultiplied({1, 1, 1, alpha * clamped_alpha(c.globalAlpha)});
    const bool is_invisible = colour >> 24 == 0;
    if (transform.singular() || is_invisible || !prepare_to_draw()) return;
    if (const AtlasRegion* region = keep_atlas_region(texture)) {
        // Puts the uv rectangle inside the region. With a region from 0.5 to 0.75, a uv.x of 0.5
        // and a uv.w of 0.5 become 0.625 and 0.125.
        const double w = region->u1 - region->u0, h = region->v1 - region->v0;
        const Rect uv_in_atlas{region->u0 + uv.x * w, region->v0 + uv.y * h, uv.w * w, uv.h * h};
        // Passes on the plain `alpha`, because the second call multiplies it by globalAlpha again.
        // That call has a null texture, for which no region may be found, or the recursion
        // wouldn't end.
        return draw_textured_rect(target, uv_in_atlas, nullptr, alpha);
    }
    DrawList& list = out->list;
    const uint32_t first = uint32_t(list.vertices.size());
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}}) {
        const Vec2 p = transform * Vec2{target.x + corner.x * target.w, target.y + corner.y * target.h};
        // Takes back the corners added so far. No command or index refers to them yet, so the list
        // is as it was before.
        if (!finite(p.x) || !finite(p.y)) return list.vertices.resize(first);
        const float u = float(uv.x + corner.x * uv.w), v = float(uv.y + corner.y * uv.h);
        list.vertices.push_back({float(p.x), float(p.y), u, v, colour});
    }
    // Announces the six indices that follow, so exactly that many must be added right after it.
    list.draw_next_indices(6, blend(), texture);
    for (const uint32_t k : {0, 1, 2, 0, 2, 3}) list.indices.push_back(first + k);
}

// ---- textured polygons ----

void Ctx::fill_textured(const TexturePtr& texture, std::span<const Vec2> device_points, std::span<const Vec2> uvs,
                        Colour tint) {
    // The points are already in device pixels, so the transform isn't applied to them. Each point
    // has its texture coordinates at the same position in `uvs`, which is why the two lengths must
    // match.
    Impl& impl = *impl_;
    if (!texture || device_points.size() < 3 || uvs.size() != device_points.size() || !impl.prepare_to_draw()) return;
    tint.a *= clamped_alpha(globalAlpha);
    if (tint.a <= MIN_ALPHA || !all_finite(device_points)) return;

    const Polygon outline(device_points.begin(), device_points.end());
    // There is just one polygon, so the triangles' indices are valid for `device_points` and `uvs`
    // alike.
    const std::vector<uint32_t> triangles = triangulate({&outline, 1});
    const AtlasRegion* const atlas_region = impl.keep_atlas_region(texture);
    Impl::TexturedPolygon polygon{.points = device_points, .uvs = uvs, .triangles = triangles,
                                  .colour = pack_premultiplied(tint)};
    // In the atlas case polygon.texture stays null. Otherwise the region keeps its default, which
    // has to leave texture coordinates unchanged, because add_textured_vertex applies the region
    // in both cases.
    if (atlas_region) polygon.region = *atlas_region;
    else polygon.texture = texture;

    const ClipRegion* const clip = impl.clip_region();
    const bool can_clip_quickly =
        clip && clip->convex && clip->inner_radius > 1 && can_clip_triangles(bounds_of(outline));
    // A suitable convex clip can cut the finished triangles in place. Other clips need a polygon
    // intersection for each triangle, which costs much more.
    if (!clip || can_clip_quickly) impl.add_textured_polygon(polygon, clip);
    else impl.add_textured_polygon_in_any_clip(polygon, *clip);
}

void Ctx::Impl::add_textured_vertex(const TexturedPolygon& polygon, Vec2 p, Vec2 uv) {
    const AtlasRegion& region = polygon.region;
    const float u = region.u0 + float(uv.x) * (region.u1 - region.u0);
    const float v = region.v0 + float(uv.y) * (region.v1 - region.v0);
    out->list.vertices.push_back({float(p.x), float(p.y), u, v, polygon.colour});
}

// The triangles share the polygon's vertices, so their indices only need to be shifted by the
// number of vertices already in the list. `convex_clip` is null if there is no clip.
void Ctx::Impl::add_textured_polygon(const TexturedPolygon& polygon, const ClipRegion* convex_clip) {
    DrawList& list = out->list;
    const uint32_t first_vertex = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size());
    for (size_t k = 0; k < polygon.points.size(); k++) add_textured_vertex(polygon, polygon.points[k], polygon.uvs[k]);
    for (const uint32_t k : polygon.triangles) list.indices.push_back(first_vertex + k);
    // Clipping can change the number of indices, so the draw command comes afterwards and counts
    // them then. It is only told where the new vertices and indices start, so they must be the
    // last ones in the list.
    if (convex_clip) clip_triangles(list, first_vertex, first_index, *convex_clip);
    list.draw_indices(first_index, uint32_t(list.indices.size()) - first_index, blend(), polygon.texture);
}

// Clips each triangle by itself, because texture coordinates are linear only within a triangle.
void Ctx::Impl::add_textured_polygon_in_any_clip(const TexturedPolygon& polygon, const ClipRegion& clip) {
    DrawList& list = out->list;
    for (size_t i = 0; i < polygon.triangles.size(); i += 3) {
        const uint32_t a = polygon.triangles[i], b = polygon.triangles[i + 1], c = polygon.triangles[i + 2];
        const Vec2 start = polygon.points[a], ab = polygon.points[b] - start, ac = polygon.points[c] - start;
        const Vec2 uv = polygon.uvs[a], uv_ab = polygon.uvs[b] - uv, uv_ac = polygon.uvs[c] - uv;
        const double twice_area = cross(ab, ac);
        // Such a thin triangle covers practically nothing, and its area is the divisor below.
        if (std::abs(twice_area) < 1e-9) continue;
        const Polygon triangle{start, polygon.points[b], polygon.points[c]};
        const std::vector<Polygon> parts = polygon_intersection({&triangle, 1}, clip.polygons);
        // The indices count through the points of all parts in a row, so the loop below must add
        // the vertices in that same order.
        const std::vector<uint32_t> part_triangles = triangulate(parts);
        const uint32_t first_vertex = uint32_t(list.vertices.size());
        for (const Polygon& part : parts)
            for (const Vec2 p : part) {
                // Finds s and t so that p = start + ab · s + ac · t, and the texture coordinates
                // follow with the same weights. With start at (0, 0), ab = (10, 0) and ac = (0,
                // 10), the point (2, 5) has s = 20 / 100 = 0.2 and t = 50 / 100 = 0.5.
                const double s = cross(p - start, ac) / twice_area, t = cross(ab, p - start) / twice_area;
                add_textured_vertex(polygon, p, uv + uv_ab * s + uv_ac * t);
            }
        list.draw_next_indices(uint32_t(part_triangles.size()), blend(), polygon.texture);
        for (const uint32_t k : part_triangles) list.indices.push_back(first_vertex + k);
    }
}

// ---- recording ----

void Ctx::Impl::start_recording(bool can_be_erased) {
    // From here on, drawing goes to a new list until end_recording. An open blur belongs to the
    // previous list, so it is closed before `out` changes. The current scissor is lost, so callers
    // save the state first and restore it after the recording.
    close_blur();
    // There is one Recording for each nesting depth, and it is used again later. They are held by
    // pointers, so that `out` stays valid when the vector grows.
    if (recording_depth == recordings.size()) recordings.push_back(std::make_unique<Recording>());
    out = recordings[recording_depth++].get();
    out->list.clear();
    out->resources.clear();
    out->can_be_erased = can_be_erased;
    out->scissor.reset();
    scissor.reset();  // the current scissor will clip the picture when it is drawn, not while it is recorded
}

std::shared_ptr<const StoredList> Ctx::Impl::end_recording() {
    close_blur();
    // Copy the list instead of moving it, because a copy has no spare capacity. The pictures of a walking Fip need
    // hundreds of these lists.
    auto stored = std::make_shared<StoredList>();
    stored->list = out->list;
    stored->resources = out->resources;
    // The bounds are in device pixels, like the vertices, and must be computed before the list is
    // cleared.
    stored->bounds = covered_area(out->list);
    // Clearing keeps the memory for the next recording at this depth, but lets go of the textures,
    // which now belong to the stored list.
    out->list.clear();
    out->resources.clear();
    recording_depth--;
    // Goes back to the enclosing recording, or to the frame after the outermost one. When the
    // depth falls from 2 to 1, that is recordings[0].
    out = recording_depth ? recordings[recording_depth - 1].get() : &frame;
    return stored;
}

Picture Ctx::record(FunctionRef<void(Ctx&)> paint) {
    Impl& impl = *impl_;
    // Counted before `save`, so that the loop at the end undoes this `save` too.
    const size_t saved_before = impl.saved_count;
    save();
    impl.start_recording(true);
    paint(*this);
    // The list is recorded in device pixels. The inverse of `base` goes with it, so that the
    // picture can later be placed in canvas units.
    Picture picture{impl.end_recording(), impl.base.inverse()};
    while (impl.saved_count > saved_before) restore();  // `paint` may have called `save` without `restore`
    return picture;
}

bool Ctx::is_recording() const { return impl_->recording_depth > 0; }

// ---- drawing pictures ----

Rect Picture::bounds() const { return list ? list->bounds : Rect{}; }

// Adds a reference to the list instead of copying its vertices, so drawing a big picture costs one
// command. The shared pointer keeps the list alive even if the cache drops it. `list` must not be
// null.
void Ctx::Impl::draw_stored_list(std::shared_ptr<const StoredList> list, const Transform& to_pixels, Colour tint,
                                 std::optional<Blend> blend) {
    if (list->list.empty() || !apply_scissor()) return;
    close_blur();
    out->list.commands.push_back(DrawList::Stored{std::move(list), to_pixels, tint, blend});
}

void Ctx::drawImage(const Picture& picture, double x, double y) {
    Impl& impl = *impl_;
    if (picture.empty() || impl.transform.singular() || !finite(x) || !finite(y)) return;
    // Read from right to left: recorded pixels become units, move by (x, y), and then go through
    // the current transform. If pixels_to_units halves, pixel 40 is unit 20. With x = 5 and a
    // current scale of 3, it lands at 75.
    const Transform to_pixels = impl.transform * Transform::translation(x, y) * picture.pixels_to_units;
    const Composite composite = globalCompositeOperation;
    // Within a recording, a picture can only serve as a mask, and only if the recording may be
    // erased. In other cases nothing is drawn.
    if (is_recording()) {
        const bool is_mask = composite == Composite::destination_in && impl.out->can_be_erased;
        if (is_mask) impl.draw_mask(picture, to_pixels);
        return;
    }
    // Both modes would erase what is already in the frame, so they are ignored outside a
    // recording.
    if (composite == Composite::destination_in || composite == Composite::destination_out) return;
    impl.draw_stored_list(picture.list, to_pixels, {1, 1, 1, clamped_alpha(globalAlpha)});
}

void Ctx::Impl::draw_mask(const Picture& picture, const Transform& to_pixels) {
    if (!apply_scissor()) return;
    close_blur();
    // The bounds stay empty, which stands for the whole view, because a mask also removes what
    // lies outside the picture.
    out->list.commands.push_back(DrawList::Group{DrawList::Group::mask, Blend::normal, 1, 0, {}});
    draw_stored_list(picture.list, to_pixels, {1, 1, 1, 1});
    out->list.commands.push_back(DrawList::End{});
}

// Uses the composite argument and ignores globalCompositeOperation. Without one, or with one that
// isn't listed below, `blend` stays empty. Nothing is drawn during a recording.
void Ctx::draw_tinted(const Picture& picture, Colour tint, std::optional<Composite> composite) {
    Impl& impl = *impl_;
    if (picture.empty() || is_recording() || impl.transform.singular()) return;
    std::optional<Blend> blend;
    if (composite == Composite::lighter) blend = Blend::add;
    if (composite == Composite::multiply) blend = Blend::multiply;
    if (composite == Composite::source_over) blend = Blend::normal;
    const Colour faded_tint = tint.with_scaled_alpha(clamped_alpha(globalAlpha));
    impl.draw_stored_list(picture.list, impl.transform * picture.pixels_to_units, faded_tint, blend);
}

// ---- merging pictures ----

// Returns a command with its coordinates and lengths transformed. Triangles commands don't contain any.
static DrawList::Command transformed(DrawList::Command command, const Transform& t) {
    // `t` stands on the left because it acts after the transform that the command already has.
    if (auto* stored = std::get_if<DrawList::Stored>(&command)) stored->to_pixels = t * stored->to_pixels;
    if (auto* group = std::get_if<DrawList::Group>(&command)) {
        group->sigma *= t.scale_factor();
        // Empty bounds have a meaning of their own, so they must stay empty and not be mapped.
        const bool is_whole_view = group->bounds.empty();
        if (!is_whole_view) group->bounds = t.map_rect(group->bounds);
    }
    if (auto* clip = std::get_if<DrawList::Clip>(&command); clip && clip->inner)
        clip->inner = {t.map_rect(clip->inner->box), clip->inner->radius * t.scale_factor()};
    return command;
}

static void append_transformed(DrawList& to, const DrawList& from, const Transform& t) {
    // Indices and commands of `from` count from its own start, so both are shifted. If `to`
    // already has 100 vertices, index 3 becomes 103.
    const uint32_t first_vertex = uint32_t(to.vertices.size()), first_index = uint32_t(to.indices.size());
    to.vertices.resize(first_vertex + from.vertices.size());
    std::ranges::transform(from.vertices, to.vertices.begin() + first_vertex, [&t](const Vertex& v) {
        const Vec2 p = t * Vec2{v.x, v.y};
        return Vertex{float(p.x), float(p.y), v.u, v.v, v.colour};
    });
    to.indices.resize(first_index + from.indices.size());
    std::ranges::transform(from.indices, to.indices.begin() + first_index,
                           [first_vertex](uint32_t index) { return first_vertex + index; });
    bool is_clipped = false;
    for (const DrawList::Command& command : from.commands) {
        if (const auto* triangles = std::get_if<DrawList::Triangles>(&command)) {
            to.draw_indices(first_index + triangles->first, triangles->count, triangles->blend, triangles->texture);
            continue;
        }
        // Only the last clip matters: it tells whether clipping is still on when this list ends.
        if (const auto* clip = std::get_if<DrawList::Clip>(&command)) is_clipped = clip->inner.has_value();
        to.commands.push_back(transformed(command, t));
    }
    if (is_clipped) to.commands.push_back(DrawList::Clip{});  // so that the next picture isn't clipped
}

// Joins the pictures into one list, in the order given. The first loop only adds up the sizes, so
// that the vertices and indices are allocated once.
Picture merged_picture(std::span<const PlacedPicture> parts) {
    auto merged = std::make_shared<StoredList>();
    size_t vertices = 0, indices = 0;
    for (const PlacedPicture& part : parts) {
        if (part.picture.empty()) continue;
        vertices += part.picture.list->list.vertices.size();
        indices += part.picture.list->list.indices.size();
    }
    merged->list.vertices.reserve(vertices);
    merged->list.indices.reserve(indices);
    for (const PlacedPicture& part : parts) {
        if (part.picture.empty()) continue;
        const StoredList& stored = *part.picture.list;
        const Transform to_merged = part.place * part.picture.pixels_to_units;
        append_transformed(merged->list, stored.list, to_merged);
        merged->bounds = bounding_box(merged->bounds, to_merged.map_rect(stored.bounds));
        // The merged list needs the textures of its parts even after the parts themselves are
        // gone.
        merged->resources.insert(merged->resources.end(), stored.resources.begin(), stored.resources.end());
    }
    if (merged->list.empty()) return {};
    // The coordinates are already in units of the merged picture, so no conversion goes with it.
    return {std::move(merged), {}};
}

// ---- groups ----

bool Ctx::begin_group(double alpha) {
    // Returns false if nothing in the group could be seen. No entry is added then, so end_group
    // may only be called after a result of true.
    Impl& impl = *impl_;
    const float whole_alpha = clamped_alpha(alpha) * clamped_alpha(globalAlpha);
    const bool can_erase = is_recording() && impl.out->can_be_erased;
    if (whole_alpha <= 0 || globalCompositeOperation == Composite::destination_in) return false;
    if (globalCompositeOperation == Composite::destination_out && !can_erase) return false;
    if (!impl.apply_scissor()) return false;
    // A fully opaque group needs no fading as a whole, so its content is drawn directly. The entry
    // without a command keeps begin_group and end_group in pairs.
    if (whole_alpha >= 1) {
        impl.groups.push_back({Impl::NO_COMMAND, 0, {}});
        return true;
    }
    impl.close_blur();
    DrawList& list = impl.out->list;
    // Remembers where the group starts, so that end_group can find its command and measure only
    // its own content.
    impl.groups.push_back({list.commands.size(), uint32_t(list.vertices.size()), impl.out->scissor});
    list.commands.push_back(DrawList::Group{DrawList::Group::fade, impl.blend(), whole_alpha, 0, {}});
    // The group's command already contains globalAlpha and the blend mode, so they must not act on
    // each shape again. With alpha 0.5 and globalAlpha 0.8, the whole group fades to 0.4.
    // end_group doesn't bring the old values back: that takes a `save` before and a `restore`
    // after.
    globalAlpha = 1;
    globalCompositeOperation = Composite::source_over;
    return true;
}

void Ctx::end_group() {
    Impl& impl = *impl_;
    const Impl::OpenGroup group = impl.groups.back();
    impl.groups.pop_back();
    if (group.command == Impl::NO_COMMAND) return;
    impl.close_blur();
    impl.out->scissor = group.scissor;
    DrawList& list = impl.out->list;
    // Only the group's own command is there, so it is removed instead of leaving a group without
    // content.
    const bool is_empty = list.commands.size() == group.command + 1;
    if (is_empty) return list.commands.pop_back();
    const Rect bounds = covered_area(list, group.first_vertex, group.command + 1).expanded(1);
    // Found by its index, because a pointer to the command could have become invalid as the list
    // grew.
    std::get<DrawList::Group>(list.commands[group.command]).bounds = bounds;
    list.commands.push_back(DrawList::End{});
}

// ---- the cache ----

// Returns whether a cached drawing still looks good after this change of the transform since it was recorded.
static bool is_small_change(const Transform& change, bool any_angle) {
    constexpr double MAX_STRETCH = 0.06;   // as a part of the drawing's size
    constexpr double MAX_ROTATION = 0.08;  // radians
    // The lengths of the two transformed unit vectors, so a rotation doesn't affect them. A
    // stretch of 1.05 is accepted, and one of 1.08 isn't.
    const double stretch_x = std::hypot(change.a, change.b), stretch_y = std::hypot(change.c, change.d);
    // Written as a negation so that a NaN fails the test, too. The determinant below is handled in
    // the same way.
    if (!(std::abs(stretch_x - 1) <= MAX_STRETCH && std::abs(stretch_y - 1) <= MAX_STRETCH)) return false;
    const bool is_mirrored = !(change.determinant() > 0);
    if (is_mirrored) return false;
    return any_angle || std::abs(std::atan2(change.b, change.a)) <= MAX_ROTATION;
}

// A drawing and its mirror image are cached under different keys, so that they don't replace each other.
static uint64_t mirrored_key(uint64_t key) { return ~key * 0x9E3779B97F4A7C15ull; }

// Returns the transform to device pixels without temporary_scale.
static Transform resting_transform(const Ctx& c) {
    // begin_cached compares drawings by this transform, so a change of temporary_scale alone
    // stretches the cached drawing instead of recording it again.
    return Transform::scaling(1 / c.temporary_scale.x, 1 / c.temporary_scale.y) * c.device_transform();
}

// Returns true if the caller has to paint, and false if the cached drawing was shown instead.
bool Ctx::begin_cached(uint64_t key, int keep_frames, bool any_angle) {
    Impl& impl = *impl_;
    // Added before any return, so end_cached must follow in every case, even after false. By
    // default it has nothing to store.
    impl.open_cache_entries.push_back({.records = false});
    if (!cache_enabled || is_clipped() || is_recording() || impl.transform.singular()) return true;
    const bool is_mirrored = impl.transform.determinant() < 0;
    if (is_mirrored) key = mirrored_key(key);
    const auto found = impl.cache.find(key);
    if (found != impl.cache.end()) {
        Impl::CachedDrawing& cached = found->second;
        // The change since the recording, which is the identity if nothing moved. Recorded at
        // scale 2, a drawing is still used at 2.1, a stretch of 1.05, but not at 2.2.
        const Transform change = resting_transform(*this) * cached.resting_transform.inverse();
        if (is_small_change(change, cached.any_angle)) {
            cached.last_shown = impl.frame_number;
            // Unlike the comparison, this uses the full transforms: the list holds pixels of the
            // old one, which go back to units and then through the current one.
            const Transform to_pixels = impl.transform * cached.transform.inverse();
            impl.draw_stored_list(cached.list, to_pixels, {1, 1, 1, clamped_alpha(globalAlpha)});
            return false;
        }
        // If one frame shows the same drawing at two sizes, they would replace each other all the time. So the second
        // one isn't recorded.
        if (cached.last_shown == impl.frame_number) return true;
        // A new recording takes over the settings of the old entry: any_angle stays on once it was
        // set, and the old keep_frames replaces the argument.
        any_angle = any_angle || cached.any_angle;
        keep_frames = cached.keep_frames;
    }
    impl.open_cache_entries.back() = {.records = true, .key = key, .keep_frames = keep_frames, .any_angle = any_angle};
    save();
    impl.start_recording(false);
    // The list is recorded opaque, and globalAlpha is applied when it is drawn. So one recording
    // serves for every alpha.
    globalAlpha = 1;
    return true;
}

void Ctx::end_cached() {
    Impl& impl = *impl_;
    if (impl.open_cache_entries.empty()) return;
    const Impl::OpenCacheEntry entry = impl.open_cache_entries.back();
    impl.open_cache_entries.pop_back();
    if (!entry.records) return;
    // The recording ends before the state is restored, and the transform is read only after that.
    // So the entry gets the transform from begin_cached, even if the painting code changed it.
    std::shared_ptr<const StoredList> list = impl.end_recording();
    restore();
    impl.cache[entry.key] = {.list = list,
                             .transform = impl.transform,
                             .resting_transform = resting_transform(*this),
                             .last_shown = impl.frame_number,
                             .keep_frames = entry.keep_frames,
                             .any_angle = entry.any_angle};
    // The list was recorded in device pixels under this same transform, so it needs no conversion.
    impl.draw_stored_list(std::move(list), {}, {1, 1, 1, clamped_alpha(globalAlpha)});
}

void Ctx::Impl::remove_expired_drawings() {
    std::erase_if(cache, [this](const auto& entry) {
        const CachedDrawing& cached = entry.second;
        // With last_shown = 100 and keep_frames = 3, a drawing stays through frame 103 and is
        // removed in frame 104.
        return cached.last_shown + uint64_t(cached.keep_frames) < frame_number;
    });
}

// Lists that the current frame already refers to stay alive, because its commands share ownership
// of them.
void Ctx::clear_cache() { impl_->cache.clear(); }

}  // namespace tuft
