// The painted faces of the interface. All 20 are built from the same layers: a soft shadow, a lip that shows as a ledge under the face, the
// face, and thin bands of light on it. Pressing a button moves its face down onto the lip.
#pragma once
#include <functional>
#include <optional>
#include <span>

#include "canvas/ctx.h"
#include "ui/control.h"

namespace tuft::kit {

enum class SkinKind : uint8_t {
    // These 14 are also kinds of buttons: kit/buttons.h.
    soft,   // ordinary buttons
    big,    // what a page is for: "Play", "Resume"
    modal,  // a soft button in a dialog
    flat,
    back,   // small buttons of the top bar
    icon,   // a square with an icon
    chip,   // an option
    tab,
    card,
    lv,     // a level
    cb,     // a round control button
    swat,   // the large round one
    sw,     // a swatch: a colour or a little picture
    gold,
    // And these are worn by panels.
    pill,
    modal_panel,
    clockpill,
    codebox,
    input,
    toast,
};
using ButtonKind = SkinKind;

using SwatchPainter = std::function<void(Ctx&, const Rect&)>;

class UiSkin : public Skin {
public:
    explicit UiSkin(SkinKind kind = SkinKind::soft) : kind(kind) {}

    SkinKind kind;
    bool selected = false;           // chips, tabs and swatches show it
    SwatchPainter painter;           // paints the face of a swatch
    std::optional<Colour> face_col;  // in place of the kind's own face; toast, chip, tab, cb, swat, gold and the frames ignore it

    void paint(Ctx& c, const Rect& box, const State& state) const override;
    double disabled_alpha() const override;
};

// Gives the control a new skin of this kind and answers it.
UiSkin& skin(Control& control, SkinKind kind);
// Its skin, where it wears one of the kit's; none otherwise.
UiSkin* get_skin(const Control& control);

// ---- what the faces are painted with; pages use it for faces of their own ----

// The outline of a rounded rectangle, clockwise from the left edge, r below the top; four points where r is next to nothing.
Polygon rrect_pts(double x, double y, double w, double h, double r, int seg = 10);
void fill_pts(Ctx& c, const Polygon& points, const Paint& paint);
// From the first stop at y0 to the last at y1.
void fill_vgrad(Ctx& c, const Polygon& points, double y0, double y1, std::span<const ColourStop> stops);
// A soft shadow under a rounded rectangle, `oy` lower.
void soft_box(Ctx& c, double x, double y, double w, double h, double r, double oy, double blur, Colour colour);
// A band along the upper edge, dy deep; along the lower edge where dy is negative.
void inset_band(Ctx& c, const Polygon& points, double dy, Colour colour);
// A line of this width along the inside of a rounded rectangle.
void ring(Ctx& c, double x, double y, double w, double h, double r, double width, Colour colour);

}  // namespace tuft::kit
