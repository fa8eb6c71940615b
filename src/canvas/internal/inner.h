// What a Ctx keeps to itself. Only the files of this folder see it.
#pragma once
#include <unordered_map>

#include "canvas/ctx.h"
#include "canvas/internal/mesh.h"

namespace tuft {

// Where fills and strokes show: polygons with their holes, in device pixels.
struct ClipRegion {
    std::vector<Polygon> polygons;
    bool convex = false;    // one polygon without a dent
    Vec2 middle;            // of a convex one,
    double free = 0;        // with the radius of the circle around it that lies inside
    Rect bounds;
    struct Edge {
        double x, y, offset;
        double depth(Vec2 p) const { return x * p.x + y * p.y - offset; }  // how far inside p lies, in pixels
    };
    std::vector<Edge> edges;

    bool holds(std::span<const Vec2> points, double margin = 0) const;  // of a convex one
};
inline constexpr double ON_EDGE = 1e-6;  // px: what lies closer to a clip's edge lies on it

// A polygon of the path, or anywhere else.
struct Outline {
    std::span<const Vec2> points;
    bool convex = false;
};

// The part of the drawing state that a Ctx keeps to itself.
struct InnerState {
    Transform transform;
    std::vector<double> dash;
    std::optional<Rect> scissor;    // device pixels; the renderer cuts to it
    int clip = -1, clips_used = 0;  // in Inner::clips
};

struct Ctx::Inner : InnerState {
    explicit Inner(Ctx& owner) : c(owner) {}
    Ctx& c;

    // ---- state ----
    Transform base;
    struct Saved { DrawingState drawing; InnerState inner; };
    std::vector<Saved> saved;       // as many as were ever needed at once
    size_t depth = 0;               // so many of them count
    std::vector<ClipRegion> clips;  // reused: a clip lives until the restore behind its save

    const ClipRegion* clip_region() const { return clip < 0 ? nullptr : &clips[size_t(clip)]; }
    ClipRegion& new_clip();

    // ---- the path ----
    PathSnapshot path;

    void begin_path();
    void end_subpath();          // keeps it where it has more than a point
    void finish_subpath(bool closed);
    void settle_ellipse();       // a lone ellipse that is drawn on from becomes a loop
    bool add(Vec2 device_point);
    Vec2* add_room(int count);
    size_t open_count() const { return path.points.size() - path.open.first; }
    void curve_start(Vec2 first, Vec2 before_end, Vec2 end);

    std::vector<Outline> outlines;     // of the path, valid until the path changes
    std::vector<Polygon> main_outlines; // of subpaths that hold loops
    void collect_outlines();

    // ---- drawing ----
    struct Recording {
        DrawList list;
        std::vector<std::shared_ptr<const void>> keeps;
        bool layered = true;          // it may be masked and erased
        std::optional<Rect> scissor;  // in force at the end of its list
    };
    Recording frame;
    std::vector<std::unique_ptr<Recording>> recordings;  // reused, one for each level
    size_t recording = 0;
    Recording* out = &frame;

    // Opens or closes what the blend, the scissor and the blur ask for. False where this drawing can't show.
    bool ready();
    bool apply_scissor();  // the same for the scissor alone
    void end_scissor();
    struct OpenGroup { size_t command; uint32_t vertex; std::optional<Rect> scissor; };  // command -1: it is fully opaque
    std::vector<OpenGroup> groups;
    Blend blend() const;
    double open_blur = 0;  // sigma of the group that is open
    size_t blur_command = 0;
    uint32_t blur_vertex = 0;
    void close_blur();

    void text(std::string_view text, double x, double y, bool outline);
    void box(const Rect& target, const Rect& uv, const TexturePtr& texture, float strength = 1);
    // Returns where a texture lies in the atlas, and holds it there as long as what is drawn now. Null outside the atlas.
    const AtlasRegion* keep_atlas_region(const TexturePtr& texture);

    Mesher mesher;
    Brush brush;
    // Sets `brush`. False where nothing could be seen.
    bool choose(const Paint& paint, double alpha);
    // A gradient's colours in the atlas, where they stay as long as what is drawn now. They are there at full strength: so a glow that comes and
    // goes is painted once, and a faint one has fine steps.
    struct Shades { const AtlasRegion* region; float strength; };
    Shades shades_of(const CanvasGradient& gradient);

    void fill_outlines(FillRule rule, const Paint& paint, double alpha);
    void fill_clipped(std::span<const Vec2> outline, bool convex, const ClipRegion& within);
    void stroke_subpath(const PathSnapshot::Subpath& sub, uint32_t end, bool closed);
    void stroke_points(std::span<const Vec2> points, bool closed);
    void stroke_piece(std::span<const Vec2> points, bool closed, double width);
    std::vector<Vec2> eased, dashes, first_dash;
    int dashes_left = 0;

    std::span<const Vec2> shared(std::span<const Vec2> outline, const ClipRegion& within);
    std::span<const Vec2> left_bare(const Polygon& outline, Vec2 by);
    std::vector<Vec2> piece, uncut, near_side, far_side;
    std::vector<double> depths;

    // ---- pictures ----
    uint64_t frame_number = 0;
    struct Cached {
        std::shared_ptr<const StoredList> list;
        Transform transform, at_rest;
        uint64_t frame = 0;
        int keep = 0;
        bool rigid = false;
    };
    std::unordered_map<uint64_t, Cached> cache;
    struct Nested { uint64_t key = 0; bool records = false, rigid = false; int keep = 0; };
    std::vector<Nested> nested;

    void start_recording(bool layered);
    std::shared_ptr<const StoredList> end_recording();
    std::vector<Vec2> bent;  // working memory
    void show(std::shared_ptr<const StoredList> list, const Transform& place, Colour tint, std::optional<Blend> blend = {});
};

double reach_of(const CanvasGradient& radial);
// The union of outlines, or what an odd number of them covers.
std::vector<Polygon> combined(std::span<const Outline> outlines, FillRule rule);
// What a list covers, from these places on.
Rect extent(const DrawList& list, size_t first_vertex = 0, size_t first_command = 0);

inline bool finite(double v) { return std::abs(v) <= 1e12; }
inline float held_alpha(double alpha) { return alpha >= 1 ? 1.0f : alpha > 0 ? float(alpha) : 0.0f; }

}  // namespace tuft
