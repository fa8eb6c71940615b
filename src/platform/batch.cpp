#include "platform/internal/batch.h"

#include <algorithm>
#include <cmath>

namespace tuft {
namespace {

constexpr double WIDEST_BLUR = 200;  // sigma in pixels; beyond, the buffers would only grow

Rect whole_pixels(const Rect& r) {
    const double x = std::floor(r.x), y = std::floor(r.y);
    return {x, y, std::ceil(r.right()) - x, std::ceil(r.bottom()) - y};
}

// What a list does to the buffer it is drawn into, beyond adding to it.
struct Nature {
    bool rubs = false;    // erases or masks what the buffer holds: it needs one of its own
    bool linear = true;   // fading each triangle is the same as fading the whole
    bool blurs = false;
    bool grouped = false;
};

Nature nature_of(const DrawList& list, std::optional<Blend> blend) {
    Nature nature;
    int depth = 0;
    size_t drawn = 0;
    bool light = true;  // or shade: such a list has no body whose parts could shine through
    for (const DrawList::Command& command : list.commands) {
        if (const auto* triangles = std::get_if<DrawList::Triangles>(&command)) {
            drawn += triangles->count;
            const Blend own = triangles->blend == Blend::normal ? blend.value_or(Blend::normal) : triangles->blend;
            light = light && (own == Blend::add || own == Blend::multiply);
            nature.rubs = nature.rubs || (depth == 0 && triangles->blend == Blend::erase);
        } else if (const auto* group = std::get_if<DrawList::Group>(&command)) {
            nature.rubs = nature.rubs || (depth == 0 && (group->mode == DrawList::Group::mask || group->blend == Blend::erase));
            nature.blurs = nature.blurs || group->mode == DrawList::Group::blur;
            nature.linear = false;
            nature.grouped = true;
            depth++;
        } else if (std::holds_alternative<DrawList::End>(command)) {
            depth--;
        } else if (const auto* stored = std::get_if<DrawList::Stored>(&command)) {
            nature.linear = false;
            nature.blurs = nature.blurs || nature_of(stored->list->list, {}).blurs;
        }
    }
    // One rectangle never overlaps itself.
    nature.linear = nature.linear && (light || (drawn <= 6 && list.vertices.size() <= 4));
    return nature;
}

}  // namespace

void Batch::begin(const Rect& view) {
    vertices.clear();
    indices.clear();
    steps.clear();
    cuts.clear();
    open_.assign(1, {view, {}, -1, 0});
    cut_ = -1;
    unseen_ = 0;
}

void Batch::add(const DrawList& list) { add(list, Look{}, nullptr); }

void Batch::add(const DrawList& list, const Look& look, const std::shared_ptr<const StoredList>& large) {
    const size_t depth = open_.size();
    const int cut = cut_;
    const uint32_t base = large ? 0 : copy_vertices(list, look);
    for (const DrawList::Command& command : list.commands) {
        if (unseen_) {
            unseen_ += std::holds_alternative<DrawList::Group>(command) - std::holds_alternative<DrawList::End>(command);
        } else if (const auto* triangles = std::get_if<DrawList::Triangles>(&command)) {
            add(*triangles, list, base, look, large);
        } else if (const auto* stored = std::get_if<DrawList::Stored>(&command)) {
            add(*stored, look);
        } else if (const auto* group = std::get_if<DrawList::Group>(&command)) {
            open(*group, look.place);
        } else if (const auto* clip = std::get_if<DrawList::Clip>(&command)) {
            cut_ = open_.size() > depth ? -1 : cut;
            for (const auto& to : {clip->outer, clip->inner})
                if (to) cut_to({*to, look.place, look.place.map_rect(to->box)});
        } else if (open_.size() > depth) {
            close();
        }
    }
    unseen_ = 0;
    while (open_.size() > depth) close();
    cut_ = cut;
}

// Whether a part of a rounded frame, in device pixels, reaches into one of its corners.
static bool reaches_corner(const Batch::Cut& cut, const Rect& part) {
    const double r = cut.frame.radius;
    if (r <= 0 || part.empty()) return false;
    const Rect in = cut.place.inverse().map_rect(part), &box = cut.frame.box;
    const double x = std::min(in.x - box.x, box.right() - in.right()), y = std::min(in.y - box.y, box.bottom() - in.bottom());
    return x < r && y < r && std::hypot(r - x, r - y) > r;
}

// Whether a cut takes nothing from what lies in these device pixels.
bool Batch::spares(int cut, const Rect& part) const {
    if (cut < 0) return true;
    const Cut& by = cuts[size_t(cut)];
    return by.place.b == 0 && by.place.c == 0 && intersection(by.bounds, part) == part && !reaches_corner(by, part);
}

// Sets a cut inside the one in force. A plain one that keeps clear of round corners is one with what is around it. Of others the inner one is
// exact and the one around it holds for whole pixels; the other way round where a plain one would leave round corners open.
void Batch::cut_to(Cut inner) {
    auto straight = [](const Cut& cut) { return cut.place.b == 0 && cut.place.c == 0; };
    if (cut_ >= 0) {
        const Cut& outer = cuts[size_t(cut_)];
        inner.bounds = intersection(inner.bounds, outer.bounds);
        if (inner.frame.radius == 0 && straight(inner)) {
            if (reaches_corner(outer, inner.bounds)) inner.frame = outer.frame, inner.place = outer.place;
            else if (straight(outer)) inner = {{inner.bounds, 0}, {}, inner.bounds};
        }
    }
    cuts.push_back(inner);
    cut_ = int(cuts.size()) - 1;
}

// What is drawn now shows nowhere else.
Rect Batch::seen() const { return cut_ < 0 ? open_.back().area : intersection(open_.back().area, cuts[size_t(cut_)].bounds); }

uint32_t Batch::copy_vertices(const DrawList& list, const Look& look) {
    const size_t base = vertices.size(), count = list.vertices.size();
    vertices.resize(base + count);
    const Vertex* from = list.vertices.data();
    Vertex* to = vertices.data() + base;
    const Transform& t = look.place;
    const float a = float(t.a), b = float(t.b), c = float(t.c), d = float(t.d), e = float(t.e), f = float(t.f);
    if (t == Transform{}) std::copy_n(from, count, to);
    else
        for (size_t i = 0; i < count; i++) {
            const Vertex& v = from[i];
            to[i] = {a * v.x + c * v.y + e, b * v.x + d * v.y + f, v.u, v.v, v.colour};
        }
    if (const Tint& by = look.tint; by != Tint{})
        for (size_t i = 0; i < count; i++) to[i].colour = tinted(to[i].colour, by.r, by.g, by.b, by.a);
    return uint32_t(base);
}

void Batch::add(const DrawList::Triangles& triangles, const DrawList& list, uint32_t base, const Look& look,
                const std::shared_ptr<const StoredList>& large) {
    if (cut_ >= 0 && cuts[size_t(cut_)].bounds.empty()) return;
    const Blend blend = triangles.blend == Blend::normal ? look.blend.value_or(Blend::normal) : triangles.blend;
    Step step;
    step.blend = blend;
    step.cut = cut_;
    step.texture = triangles.texture;
    step.count = triangles.count;
    if (large) {
        step.first = triangles.first;
        step.large = large;
        step.place = look.place;
        step.tint = look.tint;
        steps.push_back(std::move(step));
        return;
    }
    step.first = uint32_t(indices.size());
    indices.resize(indices.size() + triangles.count);
    const uint32_t* from = list.indices.data() + triangles.first;
    uint32_t* to = indices.data() + step.first;
    for (uint32_t i = 0; i < triangles.count; i++) to[i] = from[i] + base;

    if (!steps.empty()) {
        Step& last = steps.back();
        if (last.kind == Step::draw && !last.large && last.blend == blend && last.cut == cut_ &&
            last.texture == step.texture && last.first + last.count == step.first) {
            last.count += step.count;
            return;
        }
    }
    steps.push_back(std::move(step));
}

void Batch::add(const DrawList::Stored& stored, const Look& outer) {
    if (!stored.list || stored.tint.a <= 0) return;
    const StoredList& list = *stored.list;
    Look look{outer.place * stored.to_pixels, outer.tint, stored.blend ? stored.blend : outer.blend};
    const Nature nature = nature_of(list.list, look.blend);
    const Rect bounds = list.bounds.empty() ? Rect{} : look.place.map_rect(list.bounds.expanded(2));
    if (!bounds.empty() && !nature.blurs && !bounds.intersects(seen())) return;

    const float alpha = std::min(stored.tint.a, 1.f);
    const bool whole = nature.rubs || (alpha < 1 && !nature.linear) || (nature.grouped && look.blend.value_or(Blend::normal) != Blend::normal);
    const float fade = whole ? 1 : alpha;
    look.tint = {look.tint.r * stored.tint.r * fade, look.tint.g * stored.tint.g * fade, look.tint.b * stored.tint.b * fade, look.tint.a * fade};
    if (whole) {
        DrawList::Group group;
        group.alpha = alpha;
        group.blend = look.blend.value_or(Blend::normal);
        group.bounds = nature.blurs ? Rect{} : bounds;
        look.blend.reset();
        open(group, {});
    }
    if (!unseen_) {
        // Where neither its own cut nor that of what was drawn last takes anything from it, the two are drawn in one go.
        const int cut = cut_;
        const Rect body = bounds.expanded(-3);  // without its soft edge
        if (!steps.empty() && steps.back().kind == Step::draw && !body.empty() && spares(cut_, body) && spares(steps.back().cut, body)) cut_ = steps.back().cut;
        add(list.list, look, list.list.vertices.size() > LARGE_LIST ? stored.list : nullptr);
        cut_ = cut;
        if (whole) close();
    }
    unseen_ = 0;
}

void Batch::open(DrawList::Group group, const Transform& place) {
    const Rect outer = seen();
    group.sigma = group.mode == DrawList::Group::blur ? std::min(std::max(0.0, group.sigma * place.scale_factor()), WIDEST_BLUR) : 0;
    const double reach = BLUR_REACH * group.sigma;
    Rect area = outer.expanded(reach);
    // A mask decides about all that the buffer around it holds.
    if (!group.bounds.empty() && group.mode != DrawList::Group::mask) area = intersection(area, place.map_rect(group.bounds).expanded(reach));
    if (area.empty()) {
        unseen_ = 1;
        return;
    }
    group.bounds = whole_pixels(area);
    open_.push_back({group.bounds, group, cut_, steps.size()});
    Step step;
    step.kind = Step::open;
    step.group = group;
    steps.push_back(std::move(step));
    cut_ = -1;
}

void Batch::close() {
    Step step;
    step.kind = Step::close;
    step.group = open_.back().group;
    step.blend = step.group.blend;
    step.cut = cut_ = open_.back().cut;
    steps[open_.back().step].first = uint32_t(steps.size());
    open_.pop_back();
    steps.push_back(std::move(step));
}

}  // namespace tuft
