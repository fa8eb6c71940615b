// Ctx is the drawing context that the whole game paints with. It has the state and the operations of the HTML canvas,
// under the same names, and writes a list of commands for the renderer.
//
//     c.begin(pixels_per_unit);
//     c.fillStyle = "#F6E3D3";
//     c.beginPath();
//     c.arc(270, 480, 40, 0, TAU);
//     c.fill();
//     c.end();
//
// Operations that the HTML canvas doesn't have are in snake_case.
//
// "Units" are the coordinates that callers draw in. "Device pixels" are those of the screen, after the transform.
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

// Which parts of a path with several subpaths are inside. Unlike on the HTML canvas, `nonzero` ignores the direction of
// the subpaths and covers their union: to cut a hole, use `evenodd`.
enum class FillRule : uint8_t { nonzero, evenodd };

// Blend modes: how new pixels are combined with the existing ones.
enum class Composite : uint8_t {
    source_over,
    lighter,
    multiply,
    destination_in,   // only inside `record`: erases what was recorded so far, except where the drawn picture is opaque
    destination_out,  // only inside `record`: erases what was recorded so far, wherever something is drawn
};

// A colour gradient from the point p0 to the point p1 or, if radial, from the circle (p0, r0) to the circle (p1, r1).
// These points are transformed when something is drawn with the gradient, not when the gradient is created.
struct CanvasGradient {
    bool radial = false;
    Vec2 p0, p1;
    double r0 = 0, r1 = 0;

    // Adds a colour at an offset, which is clamped to 0..1. To get a hard edge, add two colours at the same offset. A
    // gradient has at most eight colours: further ones are ignored.
    void addColorStop(double offset, Colour colour);
    std::span<const ColourStop> stops() const { return {stop, size_t(count)}; }

    ColourStop stop[8];
    int count = 0;
};

// The colour or gradient of fills and strokes: `c.fillStyle = "#F4B3B0"`.
class Paint {
public:
    Paint() = default;
    Paint(Colour colour) : colour_(colour) {}
    Paint(float r, float g, float b, float a = 1) : colour_(r, g, b, a) {}
    Paint(const CanvasGradient& gradient) : gradient_(gradient) {}
    template <size_t N>
    consteval Paint(const char (&text)[N]) : colour_(text) {}

    // Returns null if the paint is a colour.
    const CanvasGradient* gradient() const { return gradient_ ? &*gradient_ : nullptr; }
    Colour colour() const { return colour_; }

private:
    Colour colour_;
    std::optional<CanvasGradient> gradient_;
};

// A recorded drawing, made by Ctx::record. It can be drawn many times, under any transform and opacity.
// Copies share the same recording.
class Picture {
public:
    bool empty() const { return !list; }
    // Returns the area that the picture covers, in the device pixels of its recording. For a merged picture, this is in
    // units.
    Rect bounds() const;

    std::shared_ptr<const StoredList> list;
    Transform pixels_to_units;  // from the device pixels of the recording to the units in which the picture is drawn
};

struct PlacedPicture {
    Picture picture;
    Transform place;  // from the picture's units to those of the merged picture
};
// Returns one picture that contains all parts. This is cheaper to draw than each part by itself.
Picture merged_picture(std::span<const PlacedPicture> parts);

// A copy of a Ctx's path, which copy_path returns and set_path takes. Points are in device pixels, and curves are
// already cut into straight pieces.
struct PathSnapshot {
    // A whole ellipse that was added to a subpath with other points. `first` and `last` are the indices of its first
    // and last point, which are at the same place.
    struct Loop { uint32_t first, last; };
    struct Subpath {
        uint32_t first = 0, end = 0;            // range of `points`, without `end` itself
        uint32_t first_loop = 0, end_loop = 0;  // range of `loops`, without `end_loop` itself
        bool closed = false;
        bool convex = false;  // true for rectangles, rounded ones too, and for an ellipse that is the whole subpath
        // The directions in which a curve leaves the first point and reaches the last one. These vectors have any
        // length, and are zero where the subpath begins or ends with a straight line.
        Vec2 start_direction{}, end_direction{};
    };
    std::vector<Vec2> points;
    std::vector<Loop> loops;
    std::vector<Subpath> finished;
    // Whether the open subpath is a whole ellipse and nothing else. No other convex shape stays open.
    bool open_is_lone_ellipse() const { return open.convex; }
    Subpath open;  // the last subpath, which can still grow; it has all points and loops after the finished ones
};

// The part of a Ctx's state that callers set directly: `c.lineWidth = 2`.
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
    double blur = 0;  // standard deviation of a Gaussian blur, in units; 0 for none
    double lineDashOffset = 0;
    // The part of the transform's scale that lasts only for a moment, while two fingers zoom the view or while a thing
    // is squashed. draw_cached stretches its recording by these factors, instead of painting it again. Callers set this
    // in addition to calling `scale`.
    Vec2 temporary_scale{1, 1};
};

class Ctx : public DrawingState {
public:
    Ctx();
    virtual ~Ctx();
    Ctx(const Ctx&) = delete;
    Ctx& operator=(const Ctx&) = delete;

    // ---- a frame ----
    // Starts a frame and resets all state to its defaults. The scale is in device pixels per unit. If it isn't
    // positive, the last frame's scale is used.
    void begin(double device_scale);
    void end();
    // Returns the commands that were drawn since `begin`. They stay valid after `end`, until the next `begin`.
    const DrawList& commands() const;
    // The scale of this frame. If you keep pictures between frames, record them again when it changes.
    double pixels_per_unit = 1;

    // ---- state ----
    // Sets the lengths of dashes and gaps, which alternate. An odd number of lengths is repeated, to make it even. If
    // one length is negative, or all are 0, lines are solid.
    void setLineDash(std::span<const double> lengths);
    void setLineDash(std::initializer_list<double> lengths) { setLineDash(std::span(lengths.begin(), lengths.size())); }
    std::span<const double> getLineDash() const;

    // Saves all state except the path: DrawingState, line dash, transform, clip and scissor.
    void save();
    void restore();
    // Saves the state now and restores it at the end of the scope: `const auto kept = c.scoped_save();`
    class [[nodiscard]] ScopedSave {
    public:
        explicit ScopedSave(Ctx& ctx) : ctx_(ctx) { ctx_.save(); }
        ~ScopedSave() { ctx_.restore(); }
        ScopedSave(const ScopedSave&) = delete;

    private:
        Ctx& ctx_;
    };
    ScopedSave scoped_save() { return ScopedSave(*this); }

    // ---- the transform ----
    // The next functions move, turn or stretch everything drawn later, in addition to the current transform.
    void translate(double x, double y);
    void rotate(double radians);
    void scale(double x, double y);
    void scale(double k) { scale(k, k); }
    void transform(const Transform& t);
    // Replaces the current transform. `t` doesn't contain the frame's scale to device pixels, and neither does the
    // result of getTransform.
    void setTransform(const Transform& t = {});
    Transform getTransform() const;
    // Returns the full transform from units to device pixels.
    const Transform& device_transform() const;
    void set_device_transform(const Transform& t);

    // ---- paths ----
    void beginPath();
    void moveTo(double x, double y);
    void lineTo(double x, double y);
    void quadraticCurveTo(double cx, double cy, double x, double y);
    void bezierCurveTo(double c1x, double c1y, double c2x, double c2y, double x, double y);
    void arc(double x, double y, double r, double from, double to, bool anticlockwise = false);
    void ellipse(double x, double y, double rx, double ry, double rotation, double from, double to,
                 bool anticlockwise = false);
    void rect(double x, double y, double w, double h);
    void roundRect(double x, double y, double w, double h, double r = 0);
    // Four radii are those of the top left, top right, bottom right and bottom left corner. Fewer are repeated as on
    // the HTML canvas.
    void roundRect(double x, double y, double w, double h, std::span<const double> radii);
    void closePath();
    PathSnapshot copy_path() const;
    void set_path(const PathSnapshot& path);
    // Returns the polygons that `fill` would cover, in device pixels.
    std::vector<Polygon> path_polygons() const;
    // Returns points along a quadratic curve, in device pixels. The arguments are in units. The current path isn't
    // changed.
    std::vector<Vec2> flatten_quad(double x0, double y0, double cx, double cy, double x1, double y1) const;

    // ---- shapes and lines ----
    virtual void fill(FillRule rule = FillRule::nonzero);
    virtual void stroke();
    virtual void fillRect(double x, double y, double w, double h);
    virtual void strokeRect(double x, double y, double w, double h);
    // Draws a separate line between the two points of each pair: from point 0 to 1, from 2 to 3 and so on. The current
    // path isn't changed.
    virtual void stroke_segments(std::span<const Vec2> pairs, Colour colour, double width, bool round_caps = true);
    // Draws a line with round joins through points in device pixels. The width is in units.
    virtual void stroke_device_polyline(std::span<const Vec2> device_points, Colour colour, double width,
                                        bool round_caps = true);
    // Fills the strip between two lines with the same number of points. Its edge is hard along `from`, and antialiased
    // along `to`. This is much cheaper than filling a path, so use it for shapes that change in every frame.
    virtual void fill_strip(std::span<const Vec2> from, std::span<const Vec2> to, Colour colour);

    // ---- clips ----
    // Clips later fills, strokes and textured polygons to the path, within the earlier clips. Text, images,
    // pictures, strips and stroke_device_polyline aren't clipped.
    virtual void clip(FillRule rule = FillRule::nonzero);
    // Clips everything drawn later to a rectangle, within the earlier scissor rectangles. This costs almost nothing.
    // Under a rotated transform, the smallest upright rectangle around it is used.
    virtual void scissor(const Rect& rect);
    bool is_clipped() const;
    // Returns the area of the current clip, in device pixels. The result is empty if there is no clip, and also if the
    // clip hides everything.
    std::span<const Polygon> clip_polygons() const;
    // Fills the part of the clip that is outside these polygons, which are in device pixels. To paint a crescent of
    // light or shade along the clip's edge, pass a copy of clip_polygons that is moved a little.
    virtual void fill_clip_minus(std::span<const Polygon> polygons, const Paint& paint);

    // ---- text ----
    // If the fill or stroke style is a gradient, text has the single colour in the middle of that gradient.
    virtual void fillText(std::string_view text, double x, double y);
    virtual void strokeText(std::string_view text, double x, double y);
    TextSize measureText(std::string_view text) const;

    // ---- gradients ----
    CanvasGradient createLinearGradient(double x0, double y0, double x1, double y1) const {
        return {false, {x0, y0}, {x1, y1}, 0, 0, {}, 0};
    }
    CanvasGradient createRadialGradient(double x0, double y0, double r0, double x1, double y1, double r1) const {
        return {true, {x0, y0}, {x1, y1}, r0, r1, {}, 0};
    }

    // ---- images and textures ----
    virtual void drawImage(const TexturePtr& texture, double x, double y);
    virtual void drawImage(const TexturePtr& texture, double x, double y, double w, double h);
    // The source rectangle is in the texture's pixels.
    virtual void drawImage(const TexturePtr& texture, const Rect& source, const Rect& target);
    // Draws a radial gradient whose outer circle touches the sides of `target`. This is the cheapest way to draw a
    // glow.
    virtual void drawImage(const CanvasGradient& radial, const Rect& target);
    // Draws a textured polygon. `uvs` has the texture coordinates of each point, from 0 to 1.
    virtual void fill_textured(const TexturePtr& texture, std::span<const Vec2> device_points,
                               std::span<const Vec2> uvs, Colour tint = {1, 1, 1, 1});

    // ---- pictures ----
    // Records what `paint` draws, without showing it, and restores the state afterwards.
    //
    // The current transform becomes part of the picture: if you record and draw it under translate(10, 0), it appears
    // at x = 20. The current scissor doesn't.
    //
    // Inside `paint`, other pictures can't be drawn. They only work as masks: drawImage(picture) with
    // Composite::destination_in.
    Picture record(FunctionRef<void(Ctx&)> paint);
    bool is_recording() const;
    virtual void drawImage(const Picture& picture, double x = 0, double y = 0);
    // Draws a picture with its colours multiplied by `tint`. Shapes in the picture that were drawn with source_over use
    // `composite` instead, if it is set.
    virtual void draw_tinted(const Picture& picture, Colour tint, std::optional<Composite> composite = {});
    // Draws a picture after `bend` has moved its points, so that the marks on a figure's skin can follow its joints.
    // `bend` gets all points in the picture's units, and replaces them by points in the current units. Textures that
    // are too large for the atlas aren't drawn, and the picture's blend modes, blurs, masks and scissors have no
    // effect.
    virtual void draw_bent(const Picture& picture, FunctionRef<void(std::span<Vec2>)> bend);

    // ---- groups and the cache ----
    // Draws everything that `paint` draws as one group with this opacity, so that overlapping parts don't shine through
    // each other. The current globalAlpha and blend mode also apply to the group as a whole. The state is restored
    // afterwards. A group needs a buffer on the GPU, unless it is fully opaque: then its parts are drawn directly.
    template <class F>
    void draw_group(double alpha, F&& paint) {
        const auto kept = scoped_save();
        if (!begin_group(alpha)) return;
        paint();
        end_group();
    }

    // Calls `paint` and records what it draws. Later calls with the same key show the recording instead, as long as
    // the drawing's size and rotation on the screen are nearly the same. The key must depend on everything else that
    // changes the drawing. A recording that isn't shown for `keep_frames` frames is deleted. Under a clip, or inside
    // another recording, nothing is cached.
    template <class F>
    void draw_cached(uint64_t key, F&& paint, int keep_frames = 120) {
        if (begin_cached(key, keep_frames, false)) paint();
        end_cached();
    }
    // Like draw_cached, but the recording is also shown at any other rotation.
    template <class F>
    void draw_cached_any_angle(uint64_t key, F&& paint, int keep_frames = 120) {
        if (begin_cached(key, keep_frames, true)) paint();
        end_cached();
    }
    void clear_cache();
    bool cache_enabled = true;

protected:
    // Returns false if the group would be invisible. In that case, draw nothing and don't call end_group.
    virtual bool begin_group(double alpha);
    virtual void end_group();

private:
    // Shows the recording with this key. Returns true if there is none that fits: then the caller has to paint the
    // drawing. Call end_cached afterwards in both cases.
    bool begin_cached(uint64_t key, int keep_frames, bool any_angle);
    void end_cached();

    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}  // namespace tuft
