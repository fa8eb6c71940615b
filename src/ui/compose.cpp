// How a RootView composes the picture of the whole view. Each control's painting is stored, and only painted again when
// the control changes. A frame is a list of stored paintings with their positions.
#include "ui/root_view.h"

namespace tuft {

namespace {

// How far the shadow and the ledge of a control may reach beyond its box, in units.
constexpr double OVERHANG = 64;

constexpr Colour multiply(Colour a, Colour b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

// Returns the intersection of two clips. It can only have one corner radius: that of the clip that is completely inside
// the other, or the larger one if they only overlap.
RoundedClip nested_clip(const std::optional<RoundedClip>& outer, const RoundedClip& inner) {
    if (!outer) return inner;
    const Rect both = intersection(outer->box, inner.box);
    double radius = std::max(inner.radius, outer->radius);
    if (both == outer->box) radius = outer->radius;
    if (both == inner.box) radius = inner.radius;
    return {both, std::min({radius, both.w / 2, both.h / 2})};
}

// Adjusts a command that is copied to the end of another list. Positions move by `offset`, indices by `first_index`,
// and clips apply within `outer_clip`.
void adjust_command(DrawList::Command& command, Vec2 offset, uint32_t first_index,
                    const std::optional<RoundedClip>& outer_clip) {
    if (auto* triangles = std::get_if<DrawList::Triangles>(&command)) {
        triangles->first += first_index;
    } else if (auto* stored = std::get_if<DrawList::Stored>(&command)) {
        stored->to_pixels = Transform::translation(offset.x, offset.y) * stored->to_pixels;
    } else if (auto* group = std::get_if<DrawList::Group>(&command)) {
        if (group->bounds.empty()) return;  // empty bounds mean the whole view
        group->bounds.x += offset.x;
        group->bounds.y += offset.y;
    } else if (auto* clip = std::get_if<DrawList::Clip>(&command)) {
        if (!clip->inner) {
            clip->inner = outer_clip;
            return;
        }
        clip->inner->box.x += offset.x;
        clip->inner->box.y += offset.y;
        clip->outer = outer_clip;
    }
}

// Appends a draw list to another, moved by `offset` (whole pixels). `outer_clip` is the clip that is in force.
void append(DrawList& to, const DrawList& from, Vec2 offset, const std::optional<RoundedClip>& outer_clip) {
    const size_t first_vertex = to.vertices.size(), first_index = to.indices.size();
    to.vertices.resize(first_vertex + from.vertices.size());
    for (size_t i = 0; i < from.vertices.size(); i++) {
        Vertex vertex = from.vertices[i];
        vertex.x += float(offset.x);
        vertex.y += float(offset.y);
        to.vertices[first_vertex + i] = vertex;
    }
    to.indices.resize(first_index + from.indices.size());
    for (size_t i = 0; i < from.indices.size(); i++)
        to.indices[first_index + i] = from.indices[i] + uint32_t(first_vertex);

    for (DrawList::Command command : from.commands) {
        adjust_command(command, offset, uint32_t(first_index), outer_clip);
        to.commands.push_back(std::move(command));
    }
}

}  // namespace

// Fills the RootView's frame_ with the commands for a new picture.
class RootView::Composer {
public:
    explicit Composer(RootView& root_view) : root_view_(root_view), frame_(root_view.frame_) {
        const Vec2 pixels = root_view.size_ * root_view.pixels_per_unit_;
        view_ = {0, 0, pixels.x, pixels.y};
        frame_.clear();
    }
    ~Composer() {
        if (is_recording_) root_view_.recorder_->end();
    }

    // Adds a control and everything below it. `parent_to_pixels` maps the position of the parent's children to pixels.
    void add(Control& control, const Transform& parent_to_pixels, Colour tint, const std::optional<RoundedClip>& clip) {
        if (!control.visible_ && !control.lingering_) return;
        double alpha = control.alpha_;
        if (control.skin_ && !control.enabled_) alpha *= control.skin_->disabled_alpha();
        const bool is_clipped_away = clip && clip->box.empty();
        if (alpha <= 0 || is_clipped_away) return;

        const Transform to_pixels = parent_to_pixels * control.to_parent();
        if (control.fades_as_group_ && alpha < 1) {
            begin_group(clip, alpha);
            add_with_children(control, to_pixels, multiply(tint, control.tint_.with_alpha(1)), clip);
            end_group(clip);
        } else {
            const auto opacity = float(std::min(1.0, alpha));
            add_with_children(control, to_pixels, multiply(tint, control.tint_.with_alpha(opacity)), clip);
        }
    }

private:
    void add_with_children(Control& control, const Transform& to_pixels, Colour tint,
                           const std::optional<RoundedClip>& clip) {
        const Rect painted_area = pixel_box(control, to_pixels).expanded(OVERHANG * root_view_.pixels_per_unit_);
        const bool can_be_seen = painted_area.intersects(clip ? clip->box : view_);
        if (can_be_seen) {
            set_clip(clip);
            if (auto* scene = dynamic_cast<Scene*>(&control)) add_scene(*scene, to_pixels, tint);
            else add_picture(painting_of(control), to_pixels, tint);
        }

        // Children may extend beyond their parent, so they are added even if the parent can't be seen.
        std::optional<RoundedClip> children_clip = clip;
        if (control.clip_ != ClipShape::none) children_clip = nested_clip(clip, clip_of(control, to_pixels));
        const Vec2 offset = control.children_offset_;
        const Transform children_to_pixels = to_pixels * Transform::translation(offset.x, offset.y);
        for (size_t i = 0; i < control.children_.size(); i++)
            add(*control.children_[i], children_to_pixels, tint, children_clip);

        if (can_be_seen && control.paints_over()) {
            set_clip(clip);
            add_picture(control.painting_over_, to_pixels, tint);
        }
    }

    // ---- groups and clips ----

    // Starts a group: everything up to end_group() is blended as one image with this alpha. Clips from outside the
    // group don't apply inside it, and vice versa.
    void begin_group(const std::optional<RoundedClip>& clip, double alpha) {
        set_clip(clip);
        frame_.commands.push_back(DrawList::Group{DrawList::Group::fade, Blend::normal, alpha, 0, {}});
        current_clip_.reset();
    }

    void end_group(const std::optional<RoundedClip>& clip) {
        frame_.commands.push_back(DrawList::End{});
        current_clip_ = clip;
    }

    void set_clip(const std::optional<RoundedClip>& clip) {
        if (clip == current_clip_) return;
        current_clip_ = clip;
        frame_.commands.push_back(DrawList::Clip{clip});
    }

    // Returns the clip that a control sets for its children, in pixels.
    static RoundedClip clip_of(const Control& control, const Transform& to_pixels) {
        const Edges& margin = control.clip_margin_;
        const Rect box{-margin.left, -margin.top, control.box_.w + margin.horizontal(),
                       control.box_.h + margin.vertical()};
        const double radius = control.clip_ == ClipShape::rounded ? control.clip_radius_ * to_pixels.scale_factor() : 0;
        return {to_pixels.map_rect(box), radius};
    }

    static Rect pixel_box(const Control& control, const Transform& to_pixels) {
        const Transform& t = to_pixels;
        const bool is_upright = t.b == 0 && t.c == 0 && t.a > 0 && t.d > 0;
        // In this usual case, map_rect isn't needed.
        if (is_upright) return {t.e, t.f, t.a * control.box_.w, t.d * control.box_.h};
        return t.map_rect({0, 0, control.box_.w, control.box_.h});
    }

    // ---- paintings ----

    // Returns a control's stored painting, after painting it again if it has changed. Its coordinates are pixels
    // from the control's corner.
    const Picture& painting_of(Control& control) {
        if (!control.needs_paint_) return control.painting_;
        control.needs_paint_ = false;
        if (!is_recording_) root_view_.recorder_->begin(root_view_.pixels_per_unit_);
        is_recording_ = true;
        control.painting_ = root_view_.recorder_->record([&](Ctx& ctx) {
            paint_skin(control, ctx);
            control.paint(ctx);
        });
        if (control.paints_over())
            control.painting_over_ = root_view_.recorder_->record([&](Ctx& ctx) { control.paint_over(ctx); });
        return control.painting_;
    }

    static void paint_skin(Control& control, Ctx& ctx) {
        if (!control.skin_) return;
        const auto saved_state = ctx.scoped_save();
        control.skin_->paint(ctx, {0, 0, control.box_.w, control.box_.h}, control.skin_state());
    }

    void add_picture(const Picture& picture, const Transform& to_pixels, Colour tint) {
        if (picture.empty()) return;
        frame_.commands.push_back(DrawList::Stored{picture.list, painting_to_pixels(to_pixels), tint, {}});
    }

    void add_scene(Scene& scene, const Transform& to_pixels, Colour tint) {
        Ctx& ctx = scene.ctx();
        if (scene.needs_paint_) {
            scene.needs_paint_ = false;
            ctx.begin(root_view_.pixels_per_unit_);
            paint_skin(scene, ctx);
            scene.paint(ctx);
            ctx.end();
        }
        if (is_unscaled(to_pixels) && tint == Colour(1, 1, 1)) {
            append(frame_, ctx.commands(), whole_pixels(to_pixels), current_clip_);
            return;
        }
        // A scene that is faded, tinted, rotated or scaled has to be added as one stored list. This only happens
        // during short animations.
        auto stored = std::make_shared<StoredList>();
        stored->list = ctx.commands();
        frame_.commands.push_back(DrawList::Stored{std::move(stored), painting_to_pixels(to_pixels), tint, {}});
    }

    // ---- positions ----

    // Returns whether a control is neither rotated nor scaled.
    bool is_unscaled(const Transform& to_pixels) const {
        const double scale = root_view_.pixels_per_unit_;
        return to_pixels.a == scale && to_pixels.d == scale && to_pixels.b == 0 && to_pixels.c == 0;
    }

    static Vec2 whole_pixels(const Transform& to_pixels) { return {std::round(to_pixels.e), std::round(to_pixels.f)}; }

    // Returns where to show a stored painting, which is in pixels already. Paintings that are neither rotated nor
    // scaled are placed on whole pixels, which keeps letters and edges sharp.
    Transform painting_to_pixels(const Transform& to_pixels) const {
        const Transform& t = to_pixels;
        const double scale = root_view_.pixels_per_unit_;
        const Vec2 corner = is_unscaled(t) ? whole_pixels(t) : Vec2{t.e, t.f};
        return {t.a / scale, t.b / scale, t.c / scale, t.d / scale, corner.x, corner.y};
    }

    RootView& root_view_;
    DrawList& frame_;
    Rect view_;                                // in pixels
    std::optional<RoundedClip> current_clip_;  // the clip in force; empty if there is none
    bool is_recording_ = false;                // whether the recorder was started for this frame
};

void RootView::compose_picture() {
    Composer(*this).add(*root_, Transform::scaling(pixels_per_unit_), Colour(1, 1, 1), {});
}

}  // namespace tuft
