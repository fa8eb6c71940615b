// Ctx: the one drawing context. It has the state and the operations of the HTML canvas, under the canvas's names, and writes a command list.
//
//     c.begin(scale);
//     c.fillStyle = "#F6E3D3";
//     c.beginPath();
//     c.arc(270, 480, 40, 0, TAU);
//     c.fill();
//     c.end();
//
// Operations of the game's own are in snake_case. What the last frame drew stays until the next begin.
#pragma once
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"
#include "base/function_ref.h"
#include "base/geometry.h"
#include "base/hash.h"
#include "base/polygons.h"
#include "platform/atlas.h"
#include "platform/text.h"

namespace tuft {

struct StoredList;
class Texture;
using TexturePtr = std::shared_ptr<Texture>;

enum class Cap : uint8_t { butt, round, square };
enum class Join : uint8_t { miter, round };
enum class Align : uint8_t { left, center, right };
enum class Baseline : uint8_t { alphabetic, top, middle, bottom };
enum class FillRule : uint8_t { nonzero, evenodd };  // nonzero covers the union of all subpaths: only evenodd cuts holes
// How drawing meets what lies below. The last two work inside recordings: they keep, or take away, what the recording holds so far.
enum class Composite : uint8_t { source_over, lighter, multiply, destination_in, destination_out };

// Colours from p0 to p1, or from the circle (p0, r0) to the circle (p1, r1). Its points are read under the transform at the time of drawing.
struct CanvasGradient {
    bool radial = false;
    Vec2 p0, p1;
    double r0 = 0, r1 = 0;

    // Offsets are held to 0..1; equal ones keep their order and make a hard edge. Up to 8 stops.
    void addColorStop(double offset, Colour colour);
    std::span<const ColourStop> stops() const { return {stop, size_t(count)}; }

    ColourStop stop[8];
    int count = 0;
};

// What fills and strokes are painted with: c.fillStyle = "#F4B3B0", = some_colour, = some_gradient.
class Paint {
public:
    Paint() = default;
    Paint(Colour colour) : colour_(colour) {}
    Paint(float r, float g, float b, float a = 1) : colour_(r, g, b, a) {}
    Paint(const CanvasGradient& gradient) : gradient_(gradient) {}
    template <size_t N>
    consteval Paint(const char (&text)[N]) : colour_(text) {}

    const CanvasGradient* gradient() const { return gradient_ ? &*gradient_ : nullptr; }
    Colour colour() const { return colour_; }

private:
    Colour colour_;
    std::optional<CanvasGradient> gradient_;
};

// A drawing that was recorded once and can be placed again under another transform and alpha. Copies are the same drawing.
class Picture {
public:
    bool empty() const { return !list; }
    Rect bounds() const;  // in device pixels of the recording, its own transform included

    std::shared_ptr<const StoredList> list;
    Transform recorded_base_inverse;  // from the recording's device pixels back to its units
};

// Several pictures as one, each where its transform brings it: what is always seen together then costs one draw call.
struct PlacedPicture {
    Picture picture;
    Transform place;  // from the recording's units
};
Picture merged_picture(std::span<const PlacedPicture> parts);

// A path put aside: see copy_path. Its points are in device pixels, curves already cut into lines.
struct PathSnapshot {
    struct Loop { uint32_t first, last; };  // a whole ellipse in the midst of a subpath; its last point repeats its first
    struct Subpath {
        uint32_t first = 0, end = 0;            // its points
        uint32_t first_loop = 0, end_loop = 0;  // its loops
        bool closed = false, convex = false;
        Vec2 sets_off, arrives;                 // which way curves begin and end there; nothing: as their points do
    };
    std::vector<Vec2> points;
    std::vector<Loop> loops;
    std::vector<Subpath> finished;
    Subpath open;  // the one being drawn; its ends are those of the lists
};

// The part of a Ctx's state that is set directly: c.fillStyle = "#F6E3D3".
struct DrawingState {
    Paint fillStyle, strokeStyle;
    double lineWidth = 1;
    Cap lineCap = Cap::butt;
    Join lineJoin = Join::miter;
    double globalAlpha = 1;
    Composite globalCompositeOperation = Composite::source_over;
    Font font;
    Align textAlign = Align::left;
    Baseline textBaseline = Baseline::alphabetic;
    double blur = 0;  // softens what is drawn, in units; 0: none
    double lineDashOffset = 0;
    // How much wider and higher all is shown for a moment than it will be at rest: while two fingers zoom it, or when it lands with a squash.
    // Kept drawings are then scaled, not painted anew.
    Vec2 temporary_scale{1, 1};
};

class Ctx : public DrawingState {
public:
    Ctx();
    virtual ~Ctx();
    Ctx(const Ctx&) = delete;
    Ctx& operator=(const Ctx&) = delete;

    // ---- a frame ----
    // Starts a frame at so many device pixels a unit, with all state at its defaults.
    void begin(double device_pixels);
    void end();
    // What was drawn since begin, ready for the renderer.
    const DrawList& commands() const;
    double pixels_per_unit = 1;  // device pixels a unit; belongs into the keys of recorded pictures

    // ---- state; save keeps all of it, DrawingState, transform and clips included, and restore brings it back ----
    void setLineDash(std::span<const double> lengths);
    void setLineDash(std::initializer_list<double> lengths) { setLineDash(std::span(lengths.begin(), lengths.size())); }
    std::span<const double> getLineDash() const;

    void save();
    void restore();
    // Saves now and restores at the end of the scope: `auto kept = c.scoped_save();`
    class [[nodiscard]] ScopedSave {
    public:
        explicit ScopedSave(Ctx& ctx) : ctx_(ctx) { ctx_.save(); }
        ~ScopedSave() { ctx_.restore(); }
        ScopedSave(const ScopedSave&) = delete;

    private:
        Ctx& ctx_;
    };
    ScopedSave scoped_save() { return ScopedSave(*this); }

    // ---- the transform; each step applies before those already there ----
    void translate(double x, double y);
    void rotate(double radians);
    void scale(double x, double y);
    void scale(double k) { scale(k, k); }
    void transform(const Transform& t);
    void setTransform(const Transform& t = {});
    Transform getTransform() const;  // user units, without the device's scale
    // The full transform, to device pixels: read it, or replace it for a while and put it back.
    const Transform& device_transform() const;
    void set_device_transform(const Transform& t);

    // ---- paths ----
    void beginPath();
    void moveTo(double x, double y);
    void lineTo(double x, double y);
    void quadraticCurveTo(double cx, double cy, double x, double y);
    void bezierCurveTo(double c1x, double c1y, double c2x, double c2y, double x, double y);
    void arc(double x, double y, double r, double from, double to, bool anticlockwise = false);
    void ellipse(double x, double y, double rx, double ry, double rotation, double from, double to, bool anticlockwise = false);
    void rect(double x, double y, double w, double h);
    void roundRect(double x, double y, double w, double h, double r = 0);
    void roundRect(double x, double y, double w, double h, std::span<const double> radii);  // top left, top right, bottom right, bottom left
    void closePath();
    PathSnapshot copy_path() const;
    void set_path(const PathSnapshot& path);
    std::vector<Polygon> path_polygons() const;  // what fill would cover, in device pixels
    std::vector<Vec2> flatten_quad(double x0, double y0, double cx, double cy, double x1, double y1) const;  // device pixels

    // ---- drawing ----
    virtual void fill(FillRule rule = FillRule::nonzero);
    virtual void stroke();
    virtual void fillRect(double x, double y, double w, double h);
    virtual void strokeRect(double x, double y, double w, double h);
    // Cuts fills and strokes that follow; text, textures and pictures are never cut.
    virtual void clip(FillRule rule = FillRule::nonzero);
    // Cuts all that follows, text, textures and pictures too, to an upright rectangle, and to those set before. It costs next to nothing.
    // Under a turned transform it is the upright rectangle around it. Part of the state.
    virtual void scissor(const Rect& rect);
    bool is_clipped() const;
    std::span<const Polygon> clip_polygons() const;  // device pixels; empty where nothing is let through, or nothing is set
    // Fills the clip without these polygons: the crescents that shade a part.
    virtual void fill_clip_minus(std::span<const Polygon> polygons, const Paint& paint);
    // Many separate lines of one look, as pairs of points in user units; one line through device points. Both leave path and state alone.
    virtual void stroke_segments(std::span<const Vec2> pairs, Colour colour, double width, bool round_caps = true);
    virtual void stroke_device_polyline(std::span<const Vec2> device_points, Colour colour, double width, bool round_caps = true);

    virtual void fillText(std::string_view text, double x, double y);
    virtual void strokeText(std::string_view text, double x, double y);
    TextSize measureText(std::string_view text) const;

    // ---- gradients ----
    CanvasGradient createLinearGradient(double x0, double y0, double x1, double y1) const { return {false, {x0, y0}, {x1, y1}, 0, 0, {}, 0}; }
    CanvasGradient createRadialGradient(double x0, double y0, double r0, double x1, double y1, double r1) const {
        return {true, {x0, y0}, {x1, y1}, r0, r1, {}, 0};
    }

    // ---- pictures and textures ----
    // Records what `paint` draws; state is kept, nothing shows until the picture is placed. The recording begins with the transform in force, and
    // drawImage takes the device's scale out of it alone: a picture recorded under translate(10, 0) and placed under it again stands at 20.
    // A scissor doesn't reach into it: the picture is cut where it is placed. Inside a recording drawImage can only mask what
    // is there, with destination_in: another picture that is simply drawn, or placed, doesn't show.
    Picture record(FunctionRef<void(Ctx&)> paint);
    virtual void drawImage(const Picture& picture, double x = 0, double y = 0);
    virtual void drawImage(const TexturePtr& texture, double x, double y);
    virtual void drawImage(const TexturePtr& texture, double x, double y, double w, double h);
    virtual void drawImage(const TexturePtr& texture, const Rect& source, const Rect& target);
    // Places a picture with another blend or a tint over all of it.
    virtual void draw_tinted(const Picture& picture, Colour tint, std::optional<Composite> blend = {});
    // Places a picture whose points are moved one by one: `bend` gets them in the recording's units and leaves them in the current ones. So marks
    // bend with a figure's joints. Textures, blurs and masks in it don't show.
    virtual void draw_bent(const Picture& picture, FunctionRef<void(std::span<Vec2>)> bend);
    // Fills between two lines of as many points, hard along the first and soft along the second, at a fraction of a path's cost: for fur, light and
    // shade on what moves. Like a picture it is cut by scissor alone.
    virtual void fill_strip(std::span<const Vec2> from, std::span<const Vec2> to, Colour colour);
    // A radial gradient as a picture, its outer circle touching the target's sides: the cheapest glow. Like a texture it isn't clipped.
    virtual void drawImage(const CanvasGradient& radial, const Rect& target);
    bool is_recording() const;
    // Shows what `paint` draws as one group with this opacity: nothing shines through where its parts overlap. globalAlpha and the blend in force
    // count for the whole group, and state is kept. A group that is fully opaque costs nothing; a faded one a buffer of its size.
    template <class F>
    void draw_group(double alpha, F&& paint) {
        const auto kept = scoped_save();
        if (!begin_group(alpha)) return;
        paint();
        end_group();
    }

    // Draws what `paint` draws; after the first time from the cache, while the transform stays near the one it was recorded under.
    // `key` holds everything that changes the look; a drawing not shown for `keep` frames is forgotten.
    template <class F>
    void draw_cached(uint64_t key, F&& paint, int keep = 120) {
        if (cache_begin(key, keep, false)) paint();
        cache_end();
    }
    // Like draw_cached, but the drawing may also turn freely.
    template <class F>
    void draw_cached_any_angle(uint64_t key, F&& paint, int keep = 120) {
        if (cache_begin(key, keep, true)) paint();
        cache_end();
    }
    void clear_cache();
    bool cache_enabled = true;

    // ---- for figures and pages that add geometry of their own ----
    // Textured polygons, in device pixels, with texture coordinates 0..1; under the current blend and alpha, cut by the clip.
    virtual void fill_textured(const TexturePtr& texture, std::span<const Vec2> device_points, std::span<const Vec2> uvs, Colour tint = {1, 1, 1, 1});

    // cache_begin answers whether to draw now; every call has its cache_end. Prefer `draw_cached`.
    bool cache_begin(uint64_t key, int keep, bool rigid);
    void cache_end();

protected:
    virtual bool begin_group(double alpha);  // false where nothing of it would be seen
    virtual void end_group();

private:
    struct Inner;
    std::unique_ptr<Inner> in_;
};

}  // namespace tuft
