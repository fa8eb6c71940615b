// BoxStyle describes how a button, card or other box of the interface is painted. The shared styles are in
// kit/box_styles.h. A page that needs a style of its own declares it as a constant:
//
//     inline constexpr kit::BoxStyle LEAF = {
//         .corners = 18, .press_depth = 2, .ledge = {4, PALETTE.done_deep}, .fill = PALETTE.done};
//
// All boxes consist of the same layers, from bottom to top:
// - a soft shadow
// - a ledge, which shows below the face; a pressed button sinks onto it
// - a frame around the face
// - the face, filled with a colour or a gradient
// - a highlight along the face's upper edge, and a shade along its lower edge
// - rings, which are lines on the face parallel to its edge
#pragma once
#include <array>
#include <functional>
#include <optional>
#include <span>

#include "base/palette.h"
#include "canvas/ctx.h"
#include "ui/control.h"

namespace tuft::kit {

inline constexpr double ROUND = 10000;  // a corner radius that makes a pill or a circle

// The radii of a box's corners, in units: one for all, or one each, clockwise from the top left. With {24, 24, 0, 0},
// only the upper corners are round.
struct Corners {
    double top_left = 0, top_right = 0, bottom_right = 0, bottom_left = 0;

    constexpr Corners() = default;
    constexpr Corners(double all) : Corners(all, all, all, all) {}
    constexpr Corners(double tl, double tr, double br, double bl)
        : top_left(tl), top_right(tr), bottom_right(br), bottom_left(bl) {}
    // Returns the corners of a parallel outline at this distance around the box, or inside the box if `by` is negative.
    constexpr Corners grown(double by) const {
        return {grown(top_left, by), grown(top_right, by), grown(bottom_right, by), grown(bottom_left, by)};
    }
    // Returns the corners with no radius larger than `radius`.
    constexpr Corners limited_to(double radius) const {
        return {std::min(top_left, radius), std::min(top_right, radius), std::min(bottom_right, radius),
                std::min(bottom_left, radius)};
    }
    constexpr bool operator==(const Corners&) const = default;

private:
    static constexpr double grown(double radius, double by) { return std::max(0.0, radius + by); }
};

// One colour, or a gradient from top to bottom.
struct Fill {
    std::array<ColourStop, 3> stops;

    constexpr Fill(Colour all = "transparent") : Fill(all, all) {}
    constexpr Fill(Colour top, Colour bottom) : stops{{{0, top}, {1, bottom}, {1, bottom}}} {}
    constexpr Fill(Colour top, Colour middle, Colour bottom) : stops{{{0, top}, {0.55f, middle}, {1, bottom}}} {}
    template <size_t N>
    consteval Fill(const char (&text)[N]) : Fill(Colour(text)) {}
    constexpr bool is_plain() const { return stops[0].colour == stops[1].colour; }  // whether it is a single colour
    constexpr bool is_opaque() const {
        return stops[0].colour.a == 1 && stops[1].colour.a == 1 && stops[2].colour.a == 1;
    }
    constexpr bool operator==(const Fill&) const = default;
};

// Lengths are in units.
struct BoxStyle {
    struct Shadow {
        double drop = 0, blur = 0;  // distance below the box, and width of the soft edge
        Colour colour = "transparent";
        bool always = false;        // whether a pressed button keeps the shadow
        constexpr bool operator==(const Shadow&) const = default;
    };
    struct Ledge {
        double height = 0;
        Colour colour = "transparent";
        bool inside = false;  // whether the ledge is part of the control's height; otherwise it hangs below the control
        constexpr bool operator==(const Ledge&) const = default;
    };
    struct Band {
        double depth = 0;
        Colour colour = "transparent";
        constexpr bool operator==(const Band&) const = default;
    };
    struct Ring {
        double width = 0;
        Colour colour = "transparent";
        double inset = 0;  // distance from the face's edge
        constexpr bool operator==(const Ring&) const = default;
    };

    Corners corners = {};
    double press_depth = 0;          // how far the face and its contents move down when the button is pressed
    Shadow shadow = {};
    Ledge ledge = {};
    Band frame = {};                 // all around the face
    Fill fill = {};
    Band top_highlight = {};
    Band bottom_shade = {};
    std::array<Ring, 2> rings = {};
    Colour text_colour = INK;
    bool can_be_recoloured = false;  // whether BoxStyleSkin::fill_colour replaces the fill
    double disabled_alpha = 0.5;     // opacity of a disabled control and its contents
    int corner_points = 10;          // line segments per corner

    // Styles that replace this one in certain states, and for buttons in a dialog. Null keeps this style.
    const BoxStyle *selected = nullptr, *pressed = nullptr, *disabled = nullptr, *in_dialog = nullptr;

    // Returns a copy with some changes: FLAT_STYLE.with([](BoxStyle& style) { style.corners = 16; })
    template <class Change>
    constexpr BoxStyle with(Change change) const {
        BoxStyle copy = *this;
        change(copy);
        return copy;
    }
    constexpr bool operator==(const BoxStyle&) const = default;
};

using SwatchPainter = std::function<void(Ctx&, const Rect&)>;

// A skin that paints a control in a BoxStyle.
class BoxStyleSkin : public Skin {
public:
    explicit BoxStyleSkin(const BoxStyle& initial_style) : style(initial_style) {}

    BoxStyle style;
    bool selected = false;
    // Both replace the style's fill. `painter` has priority. `fill_colour` only works if the style can be recoloured.
    SwatchPainter painter;
    std::optional<Colour> fill_colour;

    // Returns the style for this state: `style` itself, or one of those that replace it.
    const BoxStyle& shown(const State& state) const;
    void paint(Ctx& c, const Rect& box, const State& state) const override;
    double disabled_alpha() const override { return style.disabled_alpha; }

private:
    const Colour* replaced_fill(const BoxStyle& shown_style) const;
    void paint_face(Ctx& c, const BoxStyle& shown_style, const Rect& box, const Corners& corners) const;
};

// Gives the control a new BoxStyleSkin with this style, and returns the skin.
BoxStyleSkin& apply_style(Control& control, const BoxStyle& style);
// Returns the control's BoxStyleSkin, or null if it has none.
BoxStyleSkin* box_style_skin(const Control& control);

// ---- the layers of a box, for pages that paint boxes of their own ----

// Returns the outline of a rounded rectangle, clockwise from the lower end of the top left corner. A corner has
// `segments` + 1 points, or a single one if it is sharp.
Polygon rounded_rect_points(double x, double y, double w, double h, const Corners& corners, int segments = 10);
void fill_points(Ctx& c, const Polygon& points, const Paint& paint);
// Fills a polygon with a gradient whose first stop is at the height `top`, and its last at `bottom`.
void fill_vertical_gradient(Ctx& c, const Polygon& points, double top, double bottom,
                            std::span<const ColourStop> stops);
// Draws the soft shadow of a rounded rectangle. If an opaque face will cover the
// box, only the part around the face is painted.
void draw_soft_shadow(Ctx& c, const Rect& box, const Corners& corners, const BoxStyle::Shadow& shadow,
                      bool has_opaque_face = false);
// Draws a band inside a polygon, along its upper edge, or along its lower edge if the depth is negative.
void draw_inner_band(Ctx& c, const Polygon& points, double depth, Colour colour);
// Draws a line along the inside of a rounded rectangle's edge.
void draw_ring(Ctx& c, double x, double y, double w, double h, const Corners& corners, double width, Colour colour);

}  // namespace tuft::kit
