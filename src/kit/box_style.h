// BoxStyle describes how a button, card or other box of the interface is painted. The styles that several pages use are
// in kit/box_styles.h. A page declares all other styles as constants:
//
//     inline constexpr kit::BoxStyle LEAF = {
//         .corners = 18, .press_depth = 2, .ledge = {4, PALETTE.done_deep}, .fill = PALETTE.done};
//
// All boxes consist of the same layers, from bottom to top:
// - a soft shadow
// - a ledge, which is visible below the face; the face of a pressed button sinks onto the ledge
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

// A corner radius that is larger than any box. The box becomes a pill, or a circle if it is square.
inline constexpr double ROUND = 10000;

// The radii of a box's corners, in units. Give one radius for all corners, or four radii clockwise from the upper left
// corner. For example, only the upper corners of {24, 24, 0, 0} are round.
struct Corners {
    double top_left = 0, top_right = 0, bottom_right = 0, bottom_left = 0;

    constexpr Corners() = default;
    constexpr Corners(double all) : Corners(all, all, all, all) {}
    constexpr Corners(double tl, double tr, double br, double bl)
        : top_left(tl), top_right(tr), bottom_right(br), bottom_left(bl) {}
    // Returns the corners of a larger box, which is at the distance `by` around this one on all sides. If `by` is
    // negative, the other box is smaller.
    constexpr Corners grown(double by) const {
        return {grown(top_left, by), grown(top_right, by), grown(bottom_right, by), grown(bottom_left, by)};
    }
    // Returns the corners, but with `radius` in place of all radii that are larger.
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
    constexpr bool is_plain() const { return stops[0].colour == stops[1].colour; }  // whether this is a single colour
    constexpr bool is_opaque() const {
        return stops[0].colour.a == 1 && stops[1].colour.a == 1 && stops[2].colour.a == 1;
    }
    constexpr bool operator==(const Fill&) const = default;
};

// How a box is painted. All lengths are in units.
struct BoxStyle {
    struct Shadow {
        double drop = 0;  // how much lower the shadow is than the box
        double blur = 0;  // width of the shadow's soft edge
        Colour colour = "transparent";
        bool stays_when_pressed = false;  // whether a button has the shadow even while it is pressed
        constexpr bool operator==(const Shadow&) const = default;
    };
    struct Ledge {
        double height = 0;
        Colour colour = "transparent";
        bool inside = false;  // whether the ledge is part of the control's height; otherwise it hangs below the control
        constexpr bool operator==(const Ledge&) const = default;
    };
    // A coloured strip along the edge of the face.
    struct Band {
        double depth = 0;  // width of the strip
        Colour colour = "transparent";
        constexpr bool operator==(const Band&) const = default;
    };
    struct Ring {
        double width = 0;
        Colour colour = "transparent";
        double inset = 0;  // distance between the ring and the face's edge
        constexpr bool operator==(const Ring&) const = default;
    };

    Corners corners = {};
    double press_depth = 0;          // how far the face and its contents move down when the button is pressed
    Shadow shadow = {};
    Ledge ledge = {};
    Band frame = {};                 // a strip all around the face
    Fill fill = {};
    Band top_highlight = {};
    Band bottom_shade = {};
    std::array<Ring, 2> rings = {};
    Colour text_colour = INK;
    bool can_be_recoloured = false;  // whether BoxStyleSkin::fill_colour replaces the fill
    double disabled_alpha = 0.5;     // opacity of a disabled control and its contents
    int corner_points = 10;          // number of straight lines that make a round corner

    // Styles that replace this one while the control is selected, pressed or disabled, and for buttons in a dialog. A
    // null pointer means that this style doesn't change in that case.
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
    // `painter` and `fill_colour` replace the style's fill. If both are set, `painter` is used. `fill_colour` only has
    // an effect if the style's can_be_recoloured is true.
    SwatchPainter painter;
    std::optional<Colour> fill_colour;

    // Returns the style in which the control is painted in this state: `style` itself, or a style that replaces it.
    const BoxStyle& style_for(const State& state) const;
    void paint(Ctx& c, const Rect& box, const State& state) const override;
    double disabled_alpha() const override { return style.disabled_alpha; }

private:
    const Colour* replacement_fill(const BoxStyle& shown_style) const;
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
// Fills a polygon with a vertical gradient. `top` and `bottom` are the y coordinates of its first and its last stop.
void fill_vertical_gradient(Ctx& c, const Polygon& points, double top, double bottom,
                            std::span<const ColourStop> stops);
// Draws the soft shadow of a rounded rectangle. If has_opaque_face is true, the caller draws an opaque face over the
// rectangle afterwards. The part of the shadow that the face will hide is then left out.
void draw_soft_shadow(Ctx& c, const Rect& box, const Corners& corners, const BoxStyle::Shadow& shadow,
                      bool has_opaque_face = false);
// Draws a band of colour inside a polygon, along its upper edge, or along its lower edge if the depth is negative.
void draw_inner_band(Ctx& c, const Polygon& points, double depth, Colour colour);
// Draws a line along the inside of a rounded rectangle's edge.
void draw_ring(Ctx& c, double x, double y, double w, double h, const Corners& corners, double width, Colour colour);

}  // namespace tuft::kit
