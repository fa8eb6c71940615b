// Contexts that don't draw: one follows drawing code to where it would draw, the other tells whether a drawing has changed.
#pragma once
#include "canvas/ctx.h"

namespace tuft {

// Runs drawing code for its transforms alone: nothing is drawn or clipped. Made for painters that are asked where they would draw.
class NullCtx : public Ctx {
public:
    void fill(FillRule = FillRule::nonzero) override {}
    void stroke() override {}
    void fillRect(double, double, double, double) override {}
    void strokeRect(double, double, double, double) override {}
    void clip(FillRule = FillRule::nonzero) override {}
    void scissor(const Rect&) override {}
    void fill_clip_minus(std::span<const Polygon>, const Paint&) override {}
    void stroke_segments(std::span<const Vec2>, Colour, double, bool = true) override {}
    void stroke_device_polyline(std::span<const Vec2>, Colour, double, bool = true) override {}
    void fillText(std::string_view, double, double) override {}
    void strokeText(std::string_view, double, double) override {}
    void drawImage(const Picture&, double = 0, double = 0) override {}
    void drawImage(const TexturePtr&, double, double) override {}
    void drawImage(const TexturePtr&, double, double, double, double) override {}
    void drawImage(const TexturePtr&, const Rect&, const Rect&) override {}
    void drawImage(const CanvasGradient&, const Rect&) override {}
    void draw_tinted(const Picture&, Colour, std::optional<Composite> = {}) override {}
    void fill_textured(const TexturePtr&, std::span<const Vec2>, std::span<const Vec2>, Colour = {1, 1, 1, 1}) override {}

protected:
    bool begin_group(double alpha) override { return alpha > 0; }
    void end_group() override {}
};

// Folds everything that would be drawn into a hash: drawings whose hashes agree look the same. Set it to 0 before each drawing.
class HashCtx : public NullCtx {
public:
    uint64_t hash = 0;

    void fill(FillRule rule = FillRule::nonzero) override;
    void stroke() override;
    void fillRect(double x, double y, double w, double h) override;
    void strokeRect(double x, double y, double w, double h) override;
    void clip(FillRule rule = FillRule::nonzero) override { Ctx::clip(rule); }
    void scissor(const Rect& rect) override;
    void fill_clip_minus(std::span<const Polygon> polygons, const Paint& paint) override;
    void stroke_segments(std::span<const Vec2> pairs, Colour colour, double width, bool round_caps = true) override;
    void stroke_device_polyline(std::span<const Vec2> device_points, Colour colour, double width, bool round_caps = true) override;
    void fillText(std::string_view text, double x, double y) override;
    void strokeText(std::string_view text, double x, double y) override;
    void drawImage(const Picture& picture, double x = 0, double y = 0) override;
    void drawImage(const TexturePtr& texture, double x, double y) override;
    void drawImage(const TexturePtr& texture, double x, double y, double w, double h) override;
    void drawImage(const TexturePtr& texture, const Rect& source, const Rect& target) override;
    void drawImage(const CanvasGradient& radial, const Rect& target) override;
    void draw_tinted(const Picture& picture, Colour tint, std::optional<Composite> blend = {}) override;
    void fill_textured(const TexturePtr& texture, std::span<const Vec2> device_points, std::span<const Vec2> uvs, Colour tint = {1, 1, 1, 1}) override;

protected:
    bool begin_group(double alpha) override;
    void end_group() override;

private:
    template <class... Parts>
    void mix(const Parts&... parts);
};

}  // namespace tuft
