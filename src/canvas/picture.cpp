// Text, textures, pictures and the draw cache.
#include <cmath>

#include "canvas/internal/inner.h"
#include "platform/atlas_texture.h"

namespace tuft {

// ---- text ----

TextSize Ctx::measureText(std::string_view text) const { return measure_text(font, text); }

void Ctx::fillText(std::string_view text, double x, double y) { in_->text(text, x, y, false); }
void Ctx::strokeText(std::string_view text, double x, double y) { in_->text(text, x, y, true); }

void Ctx::Inner::text(std::string_view text, double x, double y, bool outline) {
    if (text.empty() || transform.singular() || !finite(x) || !finite(y)) return;
    const Paint& paint = outline ? c.strokeStyle : c.fillStyle;
    const Colour colour = (paint.gradient() ? colour_at(paint.gradient()->stops(), 0.5f) : paint.colour()).with_scaled_alpha(held_alpha(c.globalAlpha));
    if (colour.a <= 0.002f || !ready()) return;

    // Glyphs are made at whole pixel sizes and brought to the rest by the transform.
    const double grown = transform.scale_factor();
    const int size = int(std::clamp(std::round(c.font.size * grown), 4.0, 512.0));
    if (c.textAlign != Align::left || c.textBaseline != Baseline::alphabetic) {
        const TextSize measured = measure_text_px(c.font.face, c.font.weight, size, text);
        const double width = measured.width / grown, ascent = measured.ascent / grown, descent = measured.descent / grown;
        if (c.textAlign == Align::center) x -= width / 2;
        if (c.textAlign == Align::right) x -= width;
        if (c.textBaseline == Baseline::middle) y += (ascent - descent) / 2;
        if (c.textBaseline == Baseline::top) y += ascent;
        if (c.textBaseline == Baseline::bottom) y -= descent;
    }
    const int edge = outline ? int(std::clamp(c.lineWidth * grown, 1.0, 256.0)) : 0;
    const Transform place = transform * Transform::translation(x, y) * Transform::scaling(1 / grown);
    if (!finite(place.e) || !finite(place.f)) return;
    const GlyphStyle style{.face = c.font.face, .weight = c.font.weight, .px = size, .outline = edge, .colour = colour, .blend = blend()};
    draw_glyphs(out->list, text, style, place, &out->keeps);
}

// ---- textures ----

void Ctx::drawImage(const TexturePtr& texture, double x, double y) {
    if (texture) drawImage(texture, x, y, texture->width(), texture->height());
}
void Ctx::drawImage(const TexturePtr& texture, double x, double y, double w, double h) {
    if (texture) drawImage(texture, Rect{0, 0, double(texture->width()), double(texture->height())}, Rect{x, y, w, h});
}
void Ctx::drawImage(const TexturePtr& texture, const Rect& source, const Rect& target) {
    if (!texture || texture->width() <= 0 || texture->height() <= 0) return;
    const double kx = 1.0 / texture->width(), ky = 1.0 / texture->height();
    in_->box(target, {source.x * kx, source.y * ky, source.w * kx, source.h * ky}, texture);
}

void Ctx::drawImage(const CanvasGradient& radial, const Rect& target) {
    if (!radial.radial) return;
    const auto [region, strength] = in_->shades_of(radial);
    if (!region) return;
    // The picture reaches a little beyond the outer circle.
    const double u = (region->u1 - region->u0) / 2, v = (region->v1 - region->v0) / 2;
    const double part = radial.r1 / reach_of(radial);
    const Rect uv{region->u0 + u * (1 - part), region->v0 + v * (1 - part), 2 * u * part, 2 * v * part};
    in_->box(target, uv, nullptr, strength);
}

const AtlasRegion* Ctx::Inner::keep_atlas_region(const TexturePtr& texture) {
    const AtlasRegion* const region = atlas_region_of(texture.get());
    if (region) out->keeps.push_back(texture);
    return region;
}

// A rectangle of a texture, or of the atlas.
void Ctx::Inner::box(const Rect& target, const Rect& uv, const TexturePtr& texture, float strength) {
    const uint32_t colour = pack_premultiplied({1, 1, 1, strength * held_alpha(c.globalAlpha)});
    if (transform.singular() || colour >> 24 == 0 || !ready()) return;
    if (const AtlasRegion* region = keep_atlas_region(texture)) {
        const double w = region->u1 - region->u0, h = region->v1 - region->v0;
        const Rect in_atlas{region->u0 + uv.x * w, region->v0 + uv.y * h, uv.w * w, uv.h * h};
        return box(target, in_atlas, nullptr, strength);
    }
    DrawList& list = out->list;
    const uint32_t first = uint32_t(list.vertices.size());
    for (Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}}) {
        const Vec2 p = transform * Vec2{target.x + corner.x * target.w, target.y + corner.y * target.h};
        if (!finite(p.x) || !finite(p.y)) return list.vertices.resize(first);
        list.vertices.push_back({float(p.x), float(p.y), float(uv.x + corner.x * uv.w), float(uv.y + corner.y * uv.h), colour});
    }
    list.draw_next_indices(6, blend(), texture);
    for (uint32_t k : {0, 1, 2, 0, 2, 3}) list.indices.push_back(first + k);
}

void Ctx::fill_textured(const TexturePtr& texture, std::span<const Vec2> device_points, std::span<const Vec2> uvs, Colour tint) {
    Inner& in = *in_;
    if (!texture || device_points.size() < 3 || uvs.size() != device_points.size() || !in.ready()) return;
    tint.a *= held_alpha(globalAlpha);
    const uint32_t colour = pack_premultiplied(tint);
    if (tint.a <= 0.002f) return;
    for (Vec2 p : device_points)
        if (!finite(p.x) || !finite(p.y)) return;
    const Polygon outline(device_points.begin(), device_points.end());
    DrawList& list = in.out->list;
    const std::vector<uint32_t> triangles = triangulate({&outline, 1});
    const ClipRegion* within = in.clip_region();
    const AtlasRegion* const region = in.keep_atlas_region(texture);
    const TexturePtr own = region ? nullptr : texture;
    auto add = [&, at = region ? *region : AtlasRegion{0, 0, 1, 1}](Vec2 p, Vec2 uv) {
        list.vertices.push_back({float(p.x), float(p.y), at.u0 + float(uv.x) * (at.u1 - at.u0), at.v0 + float(uv.y) * (at.v1 - at.v0), colour});
    };
    if (!within || (within->convex && within->free > 1 && trimmable(bounds_of(outline)))) {
        const uint32_t first = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size());
        for (size_t k = 0; k < outline.size(); k++) add(outline[k], uvs[k]);
        for (uint32_t k : triangles) list.indices.push_back(first + k);
        if (within) trim(list, first, first_index, *within);
        return list.draw_indices(first_index, uint32_t(list.indices.size()) - first_index, in.blend(), own);
    }
    // Every triangle is cut by itself: over one triangle the coordinates run evenly.
    for (size_t i = 0; i < triangles.size(); i += 3) {
        const uint32_t a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
        const Polygon triangle{outline[a], outline[b], outline[c]};
        const Vec2 ab = outline[b] - outline[a], ac = outline[c] - outline[a];
        const double whole = cross(ab, ac);
        if (std::abs(whole) < 1e-9) continue;
        const std::vector<Polygon> parts = polygon_intersection({&triangle, 1}, within->polygons);
        const std::vector<uint32_t> pieces = triangulate(parts);
        const uint32_t first = uint32_t(list.vertices.size());
        for (const Polygon& part : parts)
            for (Vec2 p : part) {
                const double s = cross(p - outline[a], ac) / whole, t = cross(ab, p - outline[a]) / whole;
                add(p, uvs[a] + (uvs[b] - uvs[a]) * s + (uvs[c] - uvs[a]) * t);
            }
        list.draw_next_indices(uint32_t(pieces.size()), in.blend(), own);
        for (uint32_t k : pieces) list.indices.push_back(first + k);
    }
}

// ---- recordings ----

void Ctx::Inner::start_recording(bool layered) {
    close_blur();
    if (recording == recordings.size()) recordings.push_back(std::make_unique<Recording>());
    out = recordings[recording++].get();
    out->list.clear();
    out->keeps.clear();
    out->layered = layered;
    out->scissor.reset();
    scissor.reset();  // a picture is cut where it is placed
}

// The list at its exact size: a walking Fip keeps hundreds of them.
std::shared_ptr<const StoredList> Ctx::Inner::end_recording() {
    close_blur();
    auto stored = std::make_shared<StoredList>();
    stored->list = out->list;
    stored->resources = out->keeps;
    stored->bounds = extent(out->list);
    out->list.clear();
    out->keeps.clear();
    recording--;
    out = recording ? recordings[recording - 1].get() : &frame;
    return stored;
}

Rect Picture::bounds() const { return list ? list->bounds : Rect{}; }

Picture Ctx::record(FunctionRef<void(Ctx&)> paint) {
    Inner& in = *in_;
    const size_t depth = in.depth;
    save();
    in.start_recording(true);
    paint(*this);
    Picture picture{in.end_recording(), in.base.inverse()};
    while (in.depth > depth) restore();
    return picture;
}

Picture merged_picture(std::span<const PlacedPicture> parts) {
    auto whole = std::make_shared<StoredList>();
    DrawList& to = whole->list;
    size_t vertices = 0, indices = 0;
    for (const auto& [picture, by] : parts)
        if (!picture.empty()) vertices += picture.list->list.vertices.size(), indices += picture.list->list.indices.size();
    to.vertices.reserve(vertices);
    to.indices.reserve(indices);
    for (const auto& [picture, by] : parts) {
        if (picture.empty()) continue;
        const DrawList& from = picture.list->list;
        const Transform place = by * picture.recorded_base_inverse;
        const uint32_t first = uint32_t(to.vertices.size()), first_index = uint32_t(to.indices.size());
        to.vertices.resize(first + from.vertices.size());
        std::ranges::transform(from.vertices, to.vertices.begin() + first, [&place](const Vertex& v) {
            const Vec2 at = place * Vec2{v.x, v.y};
            return Vertex{float(at.x), float(at.y), v.u, v.v, v.colour};
        });
        to.indices.resize(first_index + from.indices.size());
        std::ranges::transform(from.indices, to.indices.begin() + first_index, [first](uint32_t index) { return first + index; });
        bool cut = false;
        for (DrawList::Command command : from.commands) {
            if (auto* triangles = std::get_if<DrawList::Triangles>(&command)) {
                to.draw_indices(first_index + triangles->first, triangles->count, triangles->blend, triangles->texture);
                continue;
            }
            if (auto* stored = std::get_if<DrawList::Stored>(&command)) stored->to_pixels = place * stored->to_pixels;
            if (auto* group = std::get_if<DrawList::Group>(&command)) {
                group->sigma *= place.scale_factor();
                if (!group->bounds.empty()) group->bounds = place.map_rect(group->bounds);
            }
            if (auto* clip = std::get_if<DrawList::Clip>(&command)) {
                cut = clip->inner.has_value();
                if (cut) clip->inner = {place.map_rect(clip->inner->box), clip->inner->radius * place.scale_factor()};
            }
            to.commands.push_back(std::move(command));
        }
        if (cut) to.commands.push_back(DrawList::Clip{});
        whole->bounds = bounding_box(whole->bounds, place.map_rect(picture.list->bounds));
        whole->resources.insert(whole->resources.end(), picture.list->resources.begin(), picture.list->resources.end());
    }
    if (to.empty()) return {};
    return {std::move(whole), {}};
}

bool Ctx::is_recording() const { return in_->recording > 0; }

void Ctx::Inner::show(std::shared_ptr<const StoredList> list, const Transform& place, Colour tint, std::optional<Blend> blend) {
    if (list->list.empty() || !apply_scissor()) return;
    close_blur();
    out->list.commands.push_back(DrawList::Stored{std::move(list), place, tint, blend});
}

void Ctx::drawImage(const Picture& picture, double x, double y) {
    Inner& in = *in_;
    if (picture.empty() || in.transform.singular() || !finite(x) || !finite(y)) return;
    const Transform place = in.transform * Transform::translation(x, y) * picture.recorded_base_inverse;
    if (in.recording) {
        // Inside a recording a picture can only mask what is there.
        if (globalCompositeOperation != Composite::destination_in || !in.out->layered) return;
        if (!in.apply_scissor()) return;
        in.close_blur();
        in.out->list.commands.push_back(DrawList::Group{DrawList::Group::mask, Blend::normal, 1, 0, {}});
        in.show(picture.list, place, {1, 1, 1, 1});
        in.out->list.commands.push_back(DrawList::End{});
        return;
    }
    if (globalCompositeOperation == Composite::destination_in || globalCompositeOperation == Composite::destination_out) return;
    in.show(picture.list, place, {1, 1, 1, held_alpha(globalAlpha)});
}

void Ctx::draw_tinted(const Picture& picture, Colour tint, std::optional<Composite> blend) {
    Inner& in = *in_;
    if (picture.empty() || in.recording || in.transform.singular()) return;
    std::optional<Blend> meets;
    if (blend == Composite::lighter) meets = Blend::add;
    if (blend == Composite::multiply) meets = Blend::multiply;
    if (blend == Composite::source_over) meets = Blend::normal;
    const Colour faded_tint = tint.with_scaled_alpha(held_alpha(globalAlpha));
    in.show(picture.list, in.transform * picture.recorded_base_inverse, faded_tint, meets);
}

// ---- groups ----

bool Ctx::begin_group(double alpha) {
    Inner& in = *in_;
    const float whole = held_alpha(alpha) * held_alpha(globalAlpha);
    const bool rubs = globalCompositeOperation == Composite::destination_out && !(in.recording && in.out->layered);
    if (whole <= 0 || rubs || globalCompositeOperation == Composite::destination_in) return false;
    if (!in.apply_scissor()) return false;
    if (whole >= 1) {
        in.groups.push_back({size_t(-1), 0, {}});
        return true;
    }
    in.close_blur();
    in.groups.push_back({in.out->list.commands.size(), uint32_t(in.out->list.vertices.size()), in.out->scissor});
    in.out->list.commands.push_back(DrawList::Group{DrawList::Group::fade, in.blend(), whole, 0, {}});
    globalAlpha = 1;
    globalCompositeOperation = Composite::source_over;
    return true;
}

void Ctx::end_group() {
    Inner& in = *in_;
    const Inner::OpenGroup group = in.groups.back();
    in.groups.pop_back();
    if (group.command == size_t(-1)) return;
    in.close_blur();
    DrawList& list = in.out->list;
    in.out->scissor = group.scissor;
    if (list.commands.size() == group.command + 1) return list.commands.pop_back();
    const Rect bounds = extent(list, group.vertex, group.command + 1).expanded(1);
    std::get<DrawList::Group>(list.commands[group.command]).bounds = bounds;
    list.commands.push_back(DrawList::End{});
}

// ---- the draw cache ----

static constexpr double NEAR_SCALE = 0.06, NEAR_TURN = 0.08;  // a drawing may be shown so much larger, smaller or turned (rad)

static bool near(const Transform& change, bool rigid) {
    const double x = std::hypot(change.a, change.b), y = std::hypot(change.c, change.d);
    return std::abs(x - 1) <= NEAR_SCALE && std::abs(y - 1) <= NEAR_SCALE && change.determinant() > 0 &&
           (rigid || std::abs(std::atan2(change.b, change.a)) <= NEAR_TURN);
}

// A mirrored drawing is another one.
static uint64_t mirrored_key(uint64_t key) { return ~key * 0x9E3779B97F4A7C15ull; }

static Transform at_rest(const Ctx& c) { return Transform::scaling(1 / c.temporary_scale.x, 1 / c.temporary_scale.y) * c.device_transform(); }

bool Ctx::cache_begin(uint64_t key, int keep, bool rigid) {
    Inner& in = *in_;
    in.nested.push_back({});
    if (!cache_enabled || in.clip >= 0 || in.recording || in.transform.singular()) return true;
    if (in.transform.determinant() < 0) key = mirrored_key(key);
    const auto found = in.cache.find(key);
    if (found != in.cache.end()) {
        Inner::Cached& known = found->second;
        if (near(at_rest(*this) * known.at_rest.inverse(), known.rigid)) {
            known.frame = in.frame_number;
            in.show(known.list, in.transform * known.transform.inverse(), {1, 1, 1, held_alpha(globalAlpha)});
            return false;
        }
        if (known.frame == in.frame_number) return true;  // two sizes of one drawing would record each other away
        rigid = rigid || known.rigid;
        keep = known.keep;
    }
    in.nested.back() = {key, true, rigid, keep};
    save();
    in.start_recording(false);
    globalAlpha = 1;
    return true;
}

void Ctx::cache_end() {
    Inner& in = *in_;
    if (in.nested.empty()) return;
    const Inner::Nested ending = in.nested.back();
    in.nested.pop_back();
    if (!ending.records) return;
    auto list = in.end_recording();
    restore();
    in.cache[ending.key] = {list, in.transform, at_rest(*this), in.frame_number, ending.keep, ending.rigid};
    in.show(std::move(list), {}, {1, 1, 1, held_alpha(globalAlpha)});
}

void Ctx::clear_cache() { in_->cache.clear(); }

}  // namespace tuft
