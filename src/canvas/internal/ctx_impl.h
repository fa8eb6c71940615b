// Ctx's private state and helpers, which only the files of this folder use.
#pragma once
#include <array>
#include <unordered_map>

#include "canvas/ctx.h"
#include "canvas/internal/mesh.h"

namespace tuft {

inline constexpr float MIN_ALPHA = 0.002f;  // shapes with at most this opacity aren't drawn
inline constexpr double ON_EDGE = 1e-6;     // in device pixels: a point this close to a clip's edge counts as inside

// The area that fills and strokes are clipped to, in device pixels.
//
// Most clips are convex: circles, rectangles, rounded rectangles. Shapes are clipped to them edge by edge, which is
// much cheaper than the general polygon library. Only a convex region has a centre, an inner radius and edges.
struct ClipRegion {
    // The straight line through one side of the polygon. (nx, ny) is its unit normal, which points inside.
    struct Edge {
        double nx, ny, offset;
        // Returns the distance of p from the line. It is positive on the inner side.
        double depth(Vec2 p) const { return nx * p.x + ny * p.y - offset; }
    };

    std::vector<Polygon> polygons;  // outlines run clockwise, and holes counterclockwise
    Rect bounds;
    bool convex = false;
    Vec2 centre;
    double inner_radius = 0;  // radius of the largest circle around `centre` that fits inside
    std::vector<Edge> edges;

    // Returns whether all points are inside this convex region, and at least `margin` away from its edges.
    bool contains(std::span<const Vec2> points, double margin = 0) const;
};

// A closed polygon that is to be filled, in device pixels.
struct Outline {
    std::span<const Vec2> points;
    bool convex = false;  // true only if the outline is known to be convex
};

class DashPattern;

// The part of the drawing state that callers can't set directly.
struct PrivateState {
    Transform transform;  // from units to device pixels
    std::vector<double> dash;
    std::optional<Rect> scissor;  // in device pixels
    int clip = -1;                // index into Impl::clips; -1 for no clip
    int clips_used = 0;           // size of the part of Impl::clips that is in use
};

struct Ctx::Impl : PrivateState {
    explicit Impl(Ctx& owner) : c(owner) {}
    Ctx& c;

    // ---- state (ctx.cpp, clip.cpp) ----
    Transform base;  // the scale from units to device pixels, before callers change the transform
    struct SavedState { DrawingState drawing; PrivateState hidden; };
    std::vector<SavedState> saved;  // never shrinks, so that `save` seldom allocates
    size_t saved_count = 0;
    // All clips that are in use, and after them unused ones that keep their memory for later. `restore` makes those
    // unused that were added since the matching `save`.
    std::vector<ClipRegion> clips;

    const ClipRegion* clip_region() const { return clip < 0 ? nullptr : &clips[size_t(clip)]; }
    ClipRegion& add_clip();

    // ---- the path (path.cpp) ----
    PathSnapshot path;

    void begin_path();
    // Finishes the open subpath before another one begins, and drops it if it has only one point.
    void end_subpath();
    void finish_subpath(bool closed);
    // Finishes a rectangle, whose points were just added, and starts the next subpath.
    void finish_rectangle(Vec2 next_start);
    // If the open subpath is a whole ellipse and nothing else, adds that to path.loops. Call this before adding more
    // points.
    void turn_lone_ellipse_into_loop();
    // Adds a point to the open subpath, unless one of its coordinates isn't finite.
    void add_point(Vec2 device_point);
    // Adds points to the open subpath without setting them, and returns a pointer to the first. The caller sets them.
    Vec2* add_unset_points(int count);
    size_t open_point_count() const { return path.points.size() - path.open.first; }
    // Prepares the open subpath for a curve with these control points. If it has no points yet, the curve begins at its
    // first control point.
    void begin_curve(Vec2 first_control, Vec2 last_control, Vec2 end);

    std::vector<Outline> outlines;  // set by collect_outlines, valid until the path changes
    // Points of outlines whose subpath has loops. The other outlines refer to path.points directly.
    std::vector<Polygon> outlines_without_loops;
    void collect_outlines();
    void collect_plain_subpath(const PathSnapshot::Subpath& subpath, uint32_t end);
    bool collect_subpath_with_loops(const PathSnapshot::Subpath& subpath, uint32_t end, uint32_t end_loop,
                                    size_t polygon_index);

    // ---- where drawing goes (paint.cpp, picture.cpp) ----
    // The commands that are being written for a frame or a picture, and everything that they need.
    struct Recording {
        DrawList list;
        std::vector<std::shared_ptr<const void>> resources;  // glyphs, gradients and textures that the list uses
        bool can_be_erased = true;  // whether Composite::destination_in and destination_out have an effect
        std::optional<Rect> scissor;                         // the scissor that the list's last commands use
    };
    Recording frame;
    std::vector<std::unique_ptr<Recording>> recordings;  // one for each level of nested recordings; they are reused
    size_t recording_depth = 0;
    Recording* out = &frame;  // where drawing goes at the moment: to the frame, or to the innermost recording

    // Adds the commands that the current blend mode, scissor and blur need before something is drawn. Returns false if
    // drawing would show nothing.
    bool prepare_to_draw();
    // Adds a command if the scissor has changed. Returns false if the scissor hides everything.
    bool apply_scissor();
    // Adds the commands that end the current blur and scissor. Call this at the end of a frame.
    void end_scissor();
    Blend blend() const;

    struct OpenGroup {
        size_t command;  // index of the Group command, or NO_COMMAND if the group is fully opaque and needs none
        uint32_t first_vertex;
        std::optional<Rect> scissor;  // the scissor before the group
    };
    static constexpr size_t NO_COMMAND = size_t(-1);
    std::vector<OpenGroup> groups;

    // Shapes that are drawn one after the other with the same blur share one Group command. These three members
    // describe that command.
    double open_blur = 0;            // standard deviation in device pixels; 0 if no blur is open
    size_t blur_command = 0;         // index of the Group command
    uint32_t blur_first_vertex = 0;  // index of the first vertex that is blurred
    void close_blur();

    // ---- fills (paint.cpp, clip.cpp) ----
    Mesher mesher;
    Brush brush;
    // Sets `brush`. Returns false if the paint would be invisible.
    bool choose_brush(const Paint& paint, double unclamped_alpha);
    bool choose_plain_brush(Colour colour, float alpha);
    // A gradient's colours in the atlas. They are stored with their highest opacity scaled up to 1, and have to be
    // drawn with the opacity `alpha`. So a pulsating glow needs only one image, and a faint glow has no visible steps.
    struct AtlasGradient {
        const AtlasRegion* region;  // null if nothing would be visible, or if the atlas is full
        float alpha;
    };
    AtlasGradient gradient_in_atlas(const CanvasGradient& gradient);

    // Returns the corners, in device pixels, of a rectangle that is given in units.
    std::array<Vec2, 4> rect_corners(double x, double y, double w, double h) const;
    void fill_outlines(FillRule rule, const Paint& paint, double alpha);
    void fill_clipped(const Outline& outline, const ClipRegion& region);

    // clip_convex and crescent return points in working memory, which the next call overwrites.
    std::span<const Vec2> clip_convex(std::span<const Vec2> outline, const ClipRegion& region);
    std::span<const Vec2> crescent(const Polygon& outline, Vec2 offset);
    bool split_into_sides(const Polygon& outline, Vec2 ahead);

    // ---- strokes (stroke.cpp) ----
    // Sets `brush` and calls prepare_to_draw. Returns false if a line with this paint and width would be invisible.
    bool prepare_to_stroke(const Paint& paint, double width);
    void stroke_subpath(const PathSnapshot::Subpath& subpath, uint32_t end, bool closed);
    void stroke_points(std::span<const Vec2> points, bool closed);
    void stroke_dashes(std::span<const Vec2> points, bool closed, double width, DashPattern& pattern);
    void stroke_line(std::span<const Vec2> points, bool closed, double width);
    bool stroke_line_in_convex_clip(std::span<const Vec2> points, bool closed, const LineStyle& style, const Rect& box,
                                    const ClipRegion& region);
    void stroke_line_in_any_clip(std::span<const Vec2> points, bool closed, const LineStyle& style,
                                 const ClipRegion& region);
    int dashes_left = 0;  // how many more dashes the current call of `stroke` may draw

    // ---- text and textures (picture.cpp) ----
    void draw_text(std::string_view text, double x, double y, bool outline);
    // Returns the offset from the point given to fillText to the text's left end on its baseline, in units. It depends
    // on textAlign and textBaseline.
    Vec2 text_offset(std::string_view text, int pixel_size, double scale) const;
    // Draws a part of a texture, or of the atlas if `texture` is null. `uv` is that part in texture coordinates, which
    // go from 0 to 1.
    void draw_textured_rect(const Rect& target, const Rect& uv, const TexturePtr& texture, float alpha = 1);
    // Returns the texture's region of the atlas, and keeps the region as long as the current list exists. Returns null
    // if the texture isn't in the atlas.
    const AtlasRegion* keep_atlas_region(const TexturePtr& texture);

    struct TexturedPolygon {
        std::span<const Vec2> points;  // in device pixels
        std::span<const Vec2> uvs;     // texture coordinates, 0 to 1
        std::span<const uint32_t> triangles;
        uint32_t colour = 0;
        TexturePtr texture{};            // null if the texture is in the atlas
        AtlasRegion region{0, 0, 1, 1};  // the texture's part of the atlas, or the whole of an ordinary texture
    };
    void add_textured_polygon(const TexturedPolygon& polygon, const ClipRegion* convex_clip);
    void add_textured_polygon_in_any_clip(const TexturedPolygon& polygon, const ClipRegion& clip);
    void add_textured_vertex(const TexturedPolygon& polygon, Vec2 p, Vec2 uv);

    // ---- pictures and the cache (picture.cpp) ----
    void start_recording(bool can_be_erased);
    std::shared_ptr<const StoredList> end_recording();
    void draw_stored_list(std::shared_ptr<const StoredList> list, const Transform& to_pixels, Colour tint,
                          std::optional<Blend> blend = {});
    void draw_mask(const Picture& picture, const Transform& to_pixels);

    uint64_t frame_number = 0;
    struct CachedDrawing {
        std::shared_ptr<const StoredList> list;
        Transform transform;          // to device pixels, at the time of the recording
        Transform resting_transform;  // `transform` without temporary_scale
        uint64_t last_shown = 0;      // number of the last frame that showed the drawing
        int keep_frames = 0;
        bool any_angle = false;
    };
    std::unordered_map<uint64_t, CachedDrawing> cache;
    void remove_expired_drawings();
    // A call of begin_cached for which end_cached wasn't called yet. The fields after `records` are only set if
    // `records` is true.
    struct OpenCacheEntry {
        bool records = false;  // whether the drawing is being recorded for the cache
        uint64_t key = 0;
        int keep_frames = 0;
        bool any_angle = false;
    };
    std::vector<OpenCacheEntry> open_cache_entries;

    // ---- working memory, kept between calls so that drawing doesn't allocate ----
    std::vector<Vec2> points_with_square_ends;  // for stroke_subpath
    std::vector<Vec2> dash_points, first_dash;  // for stroke_dashes
    std::vector<Vec2> result_points;            // for clip_convex and crescent
    std::vector<double> depths;                 // for clip_convex and crescent
    std::vector<Vec2> unclipped;                // for clip_convex
    std::vector<Vec2> near_side, far_side;      // for crescent
    std::vector<Vec2> bent_points;              // for draw_bent
};

// Returns half the side length of the square image that the atlas stores for a radial gradient, in units. The image is
// a little larger than both circles, so that its edge has the gradient's last colour all around.
double radial_image_reach(const CanvasGradient& radial);
// Returns the area that these outlines cover together under a fill rule.
std::vector<Polygon> combine_outlines(std::span<const Outline> outlines, FillRule rule);
// Returns the bounding box of what a list draws, from this vertex and this command on.
Rect covered_area(const DrawList& list, size_t first_vertex = 0, size_t first_command = 0);

// Returns whether a number is finite and small enough for geometry: at most 10¹².
inline bool finite(double v) { return std::abs(v) <= 1e12; }
inline bool all_finite(std::span<const Vec2> points) {
    return std::ranges::all_of(points, [](Vec2 p) { return finite(p.x) && finite(p.y); });
}
inline float clamped_alpha(double alpha) { return alpha >= 1 ? 1.0f : alpha > 0 ? float(alpha) : 0.0f; }

}  // namespace tuft
