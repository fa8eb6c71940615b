// How buttons, cards and other boxes of the interface are painted. A BoxStyle is a record: a page that needs one of its own writes it down as a
// constant, beside the kit's in kit/box_styles.h. All boxes are built from the same layers: a soft shadow, a ledge under the face, a frame, the face
// itself, thin bands of light on it, and rings. Pressing a button moves its face down onto the ledge.
//
//     inline constexpr kit::BoxStyle LEAF = {.corners = 18, .press_depth = 2, .ledge = {4, PALETTE.done_deep}, .fill = PALETTE.done, .text_colour = "white"};
#pragma once
#include <array>
#include <functional>
#include <optional>
#include <span>

#include "base/palette.h"
#include "canvas/ctx.h"
#include "ui/control.h"

namespace tuft::kit {

inline constexpr double ROUND = 10000;  // a corner as round as its shape allows

// The radii of a shape's corners: one for all, or clockwise from the top left: {24, 24, 0, 0} is a sheet that comes up from below.
struct Corners {
    double top_left = 0, top_right = 0, bottom_right = 0, bottom_left = 0;

    constexpr Corners() = default;
    constexpr Corners(double all) : Corners(all, all, all, all) {}
    constexpr Corners(double tl, double tr, double br, double bl) : top_left(tl), top_right(tr), bottom_right(br), bottom_left(bl) {}
    // Those of a shape that reaches so much farther on all sides; a sharp one stays sharp inside.
    constexpr Corners grown(double by) const { return {more(top_left, by), more(top_right, by), more(bottom_right, by), more(bottom_left, by)}; }
    constexpr bool operator==(const Corners&) const = default;

private:
    static constexpr double more(double r, double by) { return std::max(0.0, r + by); }
};

// One colour, or a gradient from top to bottom.
struct Fill {
    std::array<ColourStop, 3> stops;

    constexpr Fill(Colour all = "transparent") : Fill(all, all) {}
    constexpr Fill(Colour top, Colour bottom) : stops{{{0, top}, {1, bottom}, {1, bottom}}} {}
    constexpr Fill(Colour top, Colour middle, Colour bottom) : stops{{{0, top}, {0.55f, middle}, {1, bottom}}} {}
    template <size_t N>
    consteval Fill(const char (&text)[N]) : Fill(Colour(text)) {}
    constexpr bool plain() const { return stops[0].colour == stops[1].colour; }
    constexpr bool opaque() const { return stops[0].colour.a == 1 && stops[1].colour.a == 1 && stops[2].colour.a == 1; }
    constexpr bool operator==(const Fill&) const = default;
};

struct BoxStyle {
    struct Shadow {
        double drop = 0, blur = 0;
        Colour colour = "transparent";
        bool always = false;  // else there is none while the button is pressed
        constexpr bool operator==(const Shadow&) const = default;
    };
    struct Ledge {
        double height = 0;
        Colour colour = "transparent";
        bool inside = false;  // it takes its height from the control's own; else it hangs below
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
        double inset = 0;  // how far inside the edge
        constexpr bool operator==(const Ring&) const = default;
    };

    Corners corners = {};
    double press_depth = 0;          // how far the face moves down when pressed, with all that lies on it
    Shadow shadow = {};
    Ledge ledge = {};
    Band frame = {};                 // the face is set into a frame of this width
    Fill fill = {};
    Band top_highlight = {};         // along the upper edge
    Band bottom_shade = {};          // along the lower edge
    std::array<Ring, 2> rings = {};  // lines on top of the face
    Colour text_colour = INK;        // what is written on it
    bool can_be_recoloured = false;  // BoxStyleSkin::fill_colour may replace the fill
    double disabled_alpha = 0.5;     // how strongly it shows, with all that lies on it, while it can't be pressed
    int corner_points = 10;          // of a corner

    // Used in its place, in these states and in a dialog; none: the same style.
    const BoxStyle *selected = nullptr, *pressed = nullptr, *disabled = nullptr, *in_dialog = nullptr;

    // The same with some changes: BIG_PRESSED_STYLE.with([](BoxStyle& style) { style.bottom_shade = {2, "rgba(90,50,96,.25)"}; })
    template <class Change>
    constexpr BoxStyle with(Change change) const {
        BoxStyle other = *this;
        change(other);
        return other;
    }
    constexpr bool operator==(const BoxStyle&) const = default;
};

using SwatchPainter = std::function<void(Ctx&, const Rect&)>;

// Paints a control in a BoxStyle.
class BoxStyleSkin : public Skin {
public:
    explicit BoxStyleSkin(const BoxStyle& worn) : style(worn) {}

    BoxStyle style;
    bool selected = false;
    SwatchPainter painter;              // paints in place of the fill
    std::optional<Colour> fill_colour;  // in place of the style's fill, where that can be recoloured

    // The style that it shows in this state.
    const BoxStyle& shown(const State& state) const;
    void paint(Ctx& c, const Rect& box, const State& state) const override;
    double disabled_alpha() const override { return style.disabled_alpha; }
};

// Gives the control a new skin with this style and answers it.
BoxStyleSkin& apply_style(Control& control, const BoxStyle& style);
// Its skin, where it has one of this kind; none otherwise.
BoxStyleSkin* box_style_skin(const Control& control);

// ---- what boxes are painted with; pages use it for boxes of their own ----

// The outline of a rounded rectangle, clockwise from the left edge, r below the top, `seg` + 1 points a corner; a sharp corner is one point.
Polygon rounded_rect_points(double x, double y, double w, double h, const Corners& r, int seg = 10);
void fill_points(Ctx& c, const Polygon& points, const Paint& paint);
// From the first stop at y0 to the last at y1.
void fill_vertical_gradient(Ctx& c, const Polygon& points, double y0, double y1, std::span<const ColourStop> stops);
// A soft shadow under a rounded rectangle, `oy` lower. `hidden`: an opaque face lies on it, so only its rim is painted.
void draw_soft_shadow(Ctx& c, double x, double y, double w, double h, const Corners& r, double oy, double blur, Colour colour, bool hidden = false);
// A band along the upper edge, dy deep; along the lower edge where dy is negative.
void draw_inner_band(Ctx& c, const Polygon& points, double dy, Colour colour);
// A line of this width along the inside of a rounded rectangle.
void draw_ring(Ctx& c, double x, double y, double w, double h, const Corners& r, double width, Colour colour);

}  // namespace tuft::kit
