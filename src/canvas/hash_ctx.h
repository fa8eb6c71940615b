// Contexts for tests, which show nothing. With NullCtx, a test can find out where a painter draws, and with HashCtx
// whether two drawings are the same.
#pragma once
#include "canvas/ctx.h"

namespace tuft {

// Ignores drawing and clipping, but keeps the transform, the path and the rest of the state as usual.
class NullCtx : public Ctx {
public:
    void fill(FillRule = FillRule::nonzero) override {}
    void stroke() override {}
    void fillRect(double, double, double, double) override {}
    void strokeRect(double, double, double, double) override {}
    void stroke_segments(std::span<const Vec2>, Colour, double, bool = true) override {}
    void stroke_device_polyline(std::span<const Vec2>, Colour, double, bool = true) override {}
    void clip(FillRule = FillRule::nonzero) override {}
    void scissor(const Rect&) override {}
    void fill_clip_minus(std::span<const Polygon>, const Paint&) override {}
    void fillText(std::string_view, double, double) override {}
    void strokeText(std::string_view, double, double) override {}
    void drawImage(const TexturePtr&, double, double) override {}
    void drawImage(const TexturePtr&, double, double, double, double) override {}
    void drawImage(const TexturePtr&, const Rect&, const Rect&) override {}
    void drawImage(const CanvasGradient&, const Rect&) override {}
    void drawImage(const Picture&, double = 0, double = 0) override {}
    void draw_tinted(const Picture&, Colour, std::optional<Composite> = {}) override {}
    void fill_textured(const TexturePtr&, std::span<const Vec2>, std::span<const Vec2>,
                       Colour = {1, 1, 1, 1}) override {}

protected:
    bool begin_group(double alpha) override { return alpha > 0; }
    void end_group() override {}
};

// Computes a hash of all drawing operations except fill_strip and draw_bent. Set `hash` to 0 before each drawing.
class HashCtx : public NullCtx {
public:
    uint64_t hash = 0;

    void fill(FillRule rule = FillRule::nonzero) override;
    void stroke() override;
    void fillRect(double x, double y, double w, double h) override;
    void strokeRect(double x, double y, double w, double h) override;
    void stroke_segments(std::span<const Vec2> pairs, Colour colour, double width, bool round_caps = true) override;
    void stroke_device_polyline(std::span<const Vec2> device_points, Colour colour, double width,
                                bool round_caps = true) override;
    void clip(FillRule rule = FillRule::nonzero) override { Ctx::clip(rule); }
    void scissor(const Rect& rect) override;
    void fill_clip_minus(std::span<const Polygon> polygons, const Paint& paint) override;
    void fillText(std::string_view text, double x, double y) override;
    void strokeText(std::string_view text, double x, double y) override;
    void drawImage(const TexturePtr& texture, double x, double y) override;
    void drawImage(const TexturePtr& texture, double x, double y, double w, double h) override;
    void drawImage(const TexturePtr& texture, const Rect& source, const Rect& target) override;
    void drawImage(const CanvasGradient& radial, const Rect& target) override;
    void drawImage(const Picture& picture, double x = 0, double y = 0) override;
    void draw_tinted(const Picture& picture, Colour tint, std::optional<Composite> composite = {}) override;
    void fill_textured(const TexturePtr& texture, std::span<const Vec2> device_points, std::span<const Vec2> uvs,
                       Colour tint = {1, 1, 1, 1}) override;

protected:
    bool begin_group(double alpha) override;
    void end_group() override;

private:
    // Adds one drawing operation to the hash: its name and arguments, and the state that affects every operation.
    template <class... Arguments>
    void add_operation(std::string_view name, const Arguments&... arguments);
};

}  // namespace tuft
