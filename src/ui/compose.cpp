// How a RootView puts its picture together: each control's kept painting is placed again; only what has changed is painted.
#include "ui/root_view.h"

namespace tuft {

namespace {

// Room around a control for shadows, ledges and whatever else its painting lets hang over.
constexpr double OVERHANG = 64;

// A clip inside another one. Where both have round corners, those of the clip that is cut into stay.
RoundedClip inner(const std::optional<RoundedClip>& outside, RoundedClip clip) {
    if (!outside) return clip;
    const Rect both = intersection(outside->box, clip.box);
    const double radius = both == clip.box ? clip.radius : both == outside->box ? outside->radius : std::max(clip.radius, outside->radius);
    return {both, std::min({radius, both.w / 2, both.h / 2})};
}

// Adds all of one list to another, moved by whole pixels. `within` is the clip in force around it.
void append(DrawList& to, const DrawList& from, Vec2 by, const std::optional<RoundedClip>& within) {
    const size_t vertices = to.vertices.size(), indices = to.indices.size();
    to.vertices.resize(vertices + from.vertices.size());
    for (size_t i = 0; i < from.vertices.size(); i++) {
        Vertex v = from.vertices[i];
        v.x += float(by.x);
        v.y += float(by.y);
        to.vertices[vertices + i] = v;
    }
    to.indices.resize(indices + from.indices.size());
    for (size_t i = 0; i < from.indices.size(); i++) to.indices[indices + i] = from.indices[i] + uint32_t(vertices);

    for (DrawList::Command command : from.commands) {
        if (auto* triangles = std::get_if<DrawList::Triangles>(&command)) triangles->first += uint32_t(indices);
        if (auto* stored = std::get_if<DrawList::Stored>(&command)) stored->to_pixels = Transform::translation(by.x, by.y) * stored->to_pixels;
        if (auto* group = std::get_if<DrawList::Group>(&command); group && !group->bounds.empty()) {
            group->bounds.x += by.x;
            group->bounds.y += by.y;
        }
        if (auto* clip = std::get_if<DrawList::Clip>(&command)) {
            if (clip->inner) clip->inner->box.x += by.x, clip->inner->box.y += by.y, clip->outer = within;
            else clip->inner = within;
        }
        to.commands.push_back(std::move(command));
    }
}

constexpr Colour times(Colour a, Colour b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

}  // namespace

class RootView::Composer {
public:
    Composer(RootView& root_view) : root_view_(root_view), frame_(root_view.frame_) {
        const Vec2 pixels = root_view.size_ * root_view.pixels_per_unit_;
        view_ = {0, 0, pixels.x, pixels.y};
        frame_.clear();
    }
    ~Composer() {
        if (recording_) root_view_.recorder_->end();
    }

    // `at` leads from the parent's units to pixels.
    void show(Control& c, Transform at, Colour tint, const std::optional<RoundedClip>& clip) {
        if (!c.visible_ && !c.lingering_) return;
        double alpha = c.alpha_;
        if (c.skin_ && !c.enabled_) alpha *= c.skin_->disabled_alpha();
        if (alpha <= 0 || (clip && clip->box.empty())) return;
        const bool grouped = c.fades_as_group_ && alpha < 1;
        if (grouped) begin_group(clip, std::exchange(alpha, 1));
        tint = times(tint, c.tint_.with_alpha(float(std::min(1.0, alpha))));
        at = at * c.to_parent();

        const Rect painted = device_box(c, at).expanded(OVERHANG * root_view_.pixels_per_unit_);
        const bool near_view = painted.intersects(clip ? clip->box : view_);
        if (near_view) {
            set_clip(clip);
            if (auto* scene = dynamic_cast<Scene*>(&c)) place(*scene, at, tint);
            else place(painting(c), at, tint);
        }

        const std::optional<RoundedClip> within = c.clip_ == ClipShape::none ? clip : inner(clip, clip_of(c, at));
        const Transform below = at * Transform::translation(c.children_offset_.x, c.children_offset_.y);
        for (size_t i = 0; i < c.children_.size(); i++) show(*c.children_[i], below, tint, within);

        if (near_view && c.paints_over()) {
            set_clip(clip);
            place(c.over_, at, tint);
        }
        if (grouped) end_group(clip);
    }

private:
    // Clips don't reach into a group, nor out of it.
    void begin_group(const std::optional<RoundedClip>& clip, double alpha) {
        set_clip(clip);
        frame_.commands.push_back(DrawList::Group{DrawList::Group::fade, Blend::normal, alpha, 0, {}});
        clip_.reset();
    }
    void end_group(const std::optional<RoundedClip>& clip) {
        frame_.commands.push_back(DrawList::End{});
        clip_ = clip;
    }

    static Rect device_box(const Control& c, const Transform& at) {
        if (at.b == 0 && at.c == 0 && at.a > 0 && at.d > 0) return {at.e, at.f, at.a * c.box_.w, at.d * c.box_.h};  // nearly all
        return at.map_rect({0, 0, c.box_.w, c.box_.h});
    }

    RoundedClip clip_of(const Control& c, const Transform& at) const {
        const double scale = at.scale_factor();
        const Edges& room = c.clip_margin_;
        const Rect box = at.map_rect({-room.left, -room.top, c.box_.w + room.horizontal(), c.box_.h + room.vertical()});
        return {box, c.clip_ == ClipShape::rounded ? c.radius_ * scale : 0};
    }

    // Its painting, made anew where it has changed. Always in pixels of the screen, beginning at (0, 0).
    const Picture& painting(Control& c) {
        if (!c.stale_) return c.painting_;
        c.stale_ = false;
        if (!recording_) root_view_.recorder_->begin(root_view_.pixels_per_unit_);
        recording_ = true;
        c.painting_ = root_view_.recorder_->record([&](Ctx& ctx) {
            paint_skin(c, ctx);
            c.paint(ctx);
        });
        if (c.paints_over()) c.over_ = root_view_.recorder_->record([&](Ctx& ctx) { c.paint_over(ctx); });
        return c.painting_;
    }

    static void paint_skin(Control& c, Ctx& ctx) {
        if (!c.skin_) return;
        const auto kept = ctx.scoped_save();
        c.skin_->paint(ctx, {0, 0, c.box_.w, c.box_.h}, c.skin_state());
    }

    // Whether it is neither turned nor scaled. Its painting then stands on whole pixels, so that letters and edges stay sharp wherever it is moved to.
    bool upright(const Transform& at) const {
        const double px = root_view_.pixels_per_unit_;
        return at.a == px && at.d == px && at.b == 0 && at.c == 0;
    }
    static Vec2 snapped(const Transform& at) { return {std::round(at.e), std::round(at.f)}; }

    // `at` for what was painted in pixels.
    Transform placed(const Transform& at) const {
        const double px = root_view_.pixels_per_unit_;
        const Vec2 corner = upright(at) ? snapped(at) : Vec2{at.e, at.f};
        return {at.a / px, at.b / px, at.c / px, at.d / px, corner.x, corner.y};
    }

    void place(const Picture& picture, const Transform& at, Colour tint) {
        if (!picture.empty()) frame_.commands.push_back(DrawList::Stored{picture.list, placed(at), tint, {}});
    }

    void place(Scene& scene, const Transform& at, Colour tint) {
        Ctx& ctx = scene.ctx();
        if (scene.stale_) {
            scene.stale_ = false;
            ctx.begin(root_view_.pixels_per_unit_);
            paint_skin(scene, ctx);
            scene.paint(ctx);
            ctx.end();
        }
        if (upright(at) && tint == Colour(1, 1, 1)) {
            append(frame_, ctx.commands(), snapped(at), clip_);
            return;
        }
        // Faded, tinted, turned or scaled for a moment: as one stored list.
        auto whole = std::make_shared<StoredList>();
        whole->list = ctx.commands();
        frame_.commands.push_back(DrawList::Stored{std::move(whole), placed(at), tint, {}});
    }

    void set_clip(const std::optional<RoundedClip>& clip) {
        if (clip == clip_) return;
        clip_ = clip;
        frame_.commands.push_back(DrawList::Clip{clip});
    }

    RootView& root_view_;
    DrawList& frame_;
    Rect view_;
    std::optional<RoundedClip> clip_;
    bool recording_ = false;
};

void RootView::paint(Control& control) {
    Composer(*this).show(control, Transform::scaling(pixels_per_unit_), Colour(1, 1, 1), {});
}

}  // namespace tuft
