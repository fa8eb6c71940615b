/*
 * Paints a face as a stack of polygons from the bottom up: shadow, lip, face, light and, for some
 * kinds, an outline. UiSkin::paint finds the row of its kind in a constant table and passes the
 * row's sizes and colours to the free functions, which work on outlines from rrect_pts. These
 * functions keep nothing between calls, but they replace the current path and the styles of the
 * canvas. What the table can't express is decided by kind inside paint.
 */
#include "kit/skin.h"

#include <array>

#include "base/palette.h"

namespace tuft::kit {

namespace {

// Negative, so that neither marker can be taken for a real radius. paint turns them into one: a
// box of 100 by 40 gets 20 from both. A box of 40 by 100 gets 20 from ROUND but 50 from HALF,
// which rrect_pts then cuts to 20.
constexpr double HALF = -1;   // radius: half the height
constexpr double ROUND = -2;  // half the shorter side
constexpr Colour NONE = "transparent", WHITE = "white";

struct Shadow {
    double drop = 0, blur = 0;
    Colour colour = NONE;
    bool always = false;  // else only while it isn't pressed
};

// Colours of a face, from its top to its bottom.
using Stops = std::array<ColourStop, 3>;
// Stops always has three entries, so the spare one repeats the end. paint takes a face for flat if
// its first two colours are equal, and then never looks at the third.
constexpr Stops flat(Colour colour) { return {{{0, colour}, {1, colour}, {1, colour}}}; }
constexpr Stops fading(Colour top, Colour bottom) { return {{{0, top}, {1, bottom}, {1, bottom}}}; }
constexpr Stops CREAMY = {{{0, "#FFFDF8"}, {0.55f, "#FFF6EC"}, {1, "#FBE8D8"}}};

// One face.
struct FaceRow {
    SkinKind kind;
    double radius;
    // No row sinks further than its lip is deep. Otherwise the pressed face would cover the lip
    // and stick out below it.
    double sink = 0;  // how far it moves down when pressed
    Shadow shadow = {};
    double lip = 0;   // how far the lip lies below the face
    Colour lip_colour = NONE;
    Stops face = flat(NONE);
    double band = 0;  // light along the upper edge
    Colour band_colour = NONE;
    bool dyed = false;          // face_col may replace the face
    // paint doesn't apply this itself. It is only handed out by disabled_alpha.
    double disabled = 0.5;      // alpha
};

constexpr Shadow SOFT_SHADOW{6, 10, shadow(0.1)}, SMALL_SHADOW{5, 10, shadow(0.1)};
constexpr Colour GLEAM = "rgba(255,255,255,.85)";

// The values are matched to the fields of FaceRow by position, so a field inserted in the middle
// shifts every row. Fields left out at the end keep their defaults: tab stops after its face, so
// it has no band, can't be dyed and gets a disabled alpha of 0.5.
constexpr std::array<FaceRow, 20> FACES = {{
    {SkinKind::soft, 18, 2, SOFT_SHADOW, 4, STYLE_D.wallDeep, CREAMY, 2, GLEAM, true},
    {SkinKind::big, 22, 3, {8, 14, "rgba(90,50,96,.22)"}, 5, STYLE_D.plumDeep, {{{0, "#A272A6"}, {0.55f, "#86548A"}, {1, "#7A4A7E"}}}, 3, "rgba(255,255,255,.28)", true},
    {SkinKind::modal, 18, 2, SOFT_SHADOW, 4, STYLE_D.wallDeep, fading("#FFFFFF", "#FFF8F0"), 2, GLEAM, true},
    {SkinKind::flat, 18, 2, SOFT_SHADOW, 4, STYLE_D.wallDeep, CREAMY, 2, GLEAM, true},
    {SkinKind::back, 16, 2, SMALL_SHADOW, 3, STYLE_D.wallDeep, CREAMY, 2, GLEAM, true},
    {SkinKind::icon, 16, 2, SMALL_SHADOW, 3, STYLE_D.wallDeep, CREAMY, 2, GLEAM, true},
    {SkinKind::chip, HALF, 0, {}, 0, NONE, flat(STYLE_D.wall), 0, NONE, false, 0.45},
    {SkinKind::tab, 14, 0, {}, 3, STYLE_D.wallDeep, flat(STYLE_D.cream)},
    {SkinKind::card, 22, 0, {8, 16, shadow(0.1), true}, 4, STYLE_D.wallDeep, flat(STYLE_D.cream), 2, "rgba(255,255,255,.8)", true, 0.45},
    {SkinKind::lv, 20, 0, {}, 4, STYLE_D.wallDeep, flat(STYLE_D.cream), 0, NONE, true, 0.45},
    {SkinKind::cb, ROUND, 3, {}, 4, STYLE_D.wallDeep, flat(STYLE_D.cream)},
    {SkinKind::swat, ROUND, 3, {}, 5, STYLE_D.plumDeep, flat(STYLE_D.plum)},
    {SkinKind::sw, ROUND, 0, {}, 0, NONE, flat(WHITE), 0, NONE, true},
    {SkinKind::gold, 14, 2, {}, 3, "#B8862C", flat(STYLE_D.butterDeep)},
    {SkinKind::pill, 14, 0, {}, 3, STYLE_D.wallDeep, flat(STYLE_D.cream), 0, NONE, true},
    {SkinKind::modal_panel, 30, 0, {14, 30, "rgba(110,62,58,.28)", true}, 7, STYLE_D.wallDeep, fading("#FFFBF5", STYLE_D.cream), 3, WHITE},
    {SkinKind::clockpill, HALF, 0, {5, 10, shadow(0.1), true}, 3, "rgba(200,160,140,.45)", fading("rgba(255,253,248,.95)", "rgba(255,246,236,.92)"), 2, GLEAM},
    {SkinKind::codebox, 12, 0, {}, 0, NONE, flat(STYLE_D.wall)},
    {SkinKind::input, 14, 0, {}, 0, NONE, flat(STYLE_D.wallDeep)},
    {SkinKind::toast, HALF, 0, {5, 12, shadow(0.18), true}, 0, NONE, flat(STYLE_D.plum.with_alpha(0.96f))},
}};
// paint and disabled_alpha use the kind as an index without searching, so the rows must be in the
// order of the enum. The loop runs over rows, not kinds: a kind added at the end of the enum also
// needs a larger array.
static_assert([] {
    for (size_t i = 0; i < FACES.size(); i++)
        if (FACES[i].kind != SkinKind(i)) return false;
    return true;
}());

// Leaves the path on the canvas for the caller to fill or stroke. The first lineTo only sets the
// starting point, because the path is empty.
void trace(Ctx& c, const Polygon& points) {
    c.beginPath();
    for (const Vec2& p : points) c.lineTo(p.x, p.y);
    c.closePath();
}

Polygon shifted(Polygon points, double dy) {
    for (Vec2& p : points) p.y += dy;
    return points;
}

}  // namespace

// ---- what faces are painted with ----

Polygon rrect_pts(double x, double y, double w, double h, double r, int seg) {
    // std::clamp requires an upper bound that isn't below the lower one. The inner max ensures
    // this when soft_box asks for a layer of negative size, which happens if the box is smaller
    // than the blur.
    r = std::clamp(r, 0.0, std::max(0.0, std::min(w, h) / 2));
    if (r <= 0.01) return {{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}};
    Polygon points;
    // The centres of the corner arcs, in the order in which the loop visits them: top left, top
    // right, bottom right, bottom left.
    const Vec2 middles[] = {{x + r, y + r}, {x + w - r, y + r}, {x + w - r, y + h - r}, {x + r, y + h - r}};
    for (int corner = 0; corner < 4; corner++)
        for (int i = 0; i <= seg; i++) {
            // y points down, so growing angles run clockwise, and PI is the left side. Corner 1
            // starts at 1.5 PI, straight above its centre, at (x + w - r, y). Each corner includes
            // both of its ends, which gives 44 points for a seg of 10. The straight edges are the
            // lines between the corners.
            const double a = PI + (corner + double(i) / seg) * PI / 2;
            points.push_back(middles[corner] + Vec2{std::cos(a), std::sin(a)} * r);
        }
    return points;
}

void fill_pts(Ctx& c, const Polygon& points, const Paint& paint) {
    if (points.size() < 3 || (!paint.gradient() && paint.colour().a <= 0.001f)) return;
    trace(c, points);
    c.fillStyle = paint;
    c.fill();
}

void fill_vgrad(Ctx& c, const Polygon& points, double y0, double y1, std::span<const ColourStop> stops) {
    // The end is kept a little below the start, because a canvas paints nothing for a gradient of
    // no length.
    CanvasGradient colours = c.createLinearGradient(0, y0, 0, std::max(y1, y0 + 0.001));
    for (const ColourStop& stop : stops) colours.addColorStop(stop.at, stop.colour);
    fill_pts(c, points, colours);
}

void soft_box(Ctx& c, double x, double y, double w, double h, double r, double oy, double blur, Colour colour) {
    // Layers on top of each other, each a little larger than the last: the wider the blur, the more, so that no steps show.
    const int layers = std::max(4, int(blur / 2.5));
    for (int i = 0; i < layers; i++) {
        // g is how far a layer reaches beyond the box. A blur of 10 gives 4 layers with -3.75,
        // -1.25, 1.25 and 3.75, so fewer and fewer layers overlap towards the outside and the edge
        // fades.
        const double g = blur * (i + 0.5) / layers - blur / 2;
        fill_pts(c, rrect_pts(x - g, y + oy - g, w + 2 * g, h + 2 * g, r + std::max(0.0, g)), colour.faded(1.15f / float(layers)));
    }
}

// Cuts a copy of the outline, moved by dy, out of the outline itself. With a dy of 2, what remains
// is a strip 2 deep under the upper edge that thins out round the corners. The cut can leave
// several pieces, and each is filled.
void inset_band(Ctx& c, const Polygon& points, double dy, Colour colour) {
    if (dy == 0 || colour.a <= 0.001f) return;
    // Just short of opaque: solid shapes get a soft rim, which would reach beyond the face here.
    colour.a = std::min(colour.a, 0.89f);
    const Polygon moved = shifted(points, dy);
    for (const Polygon& band : polygon_difference(std::span(&points, 1), std::span(&moved, 1))) fill_pts(c, band, colour);
}

void ring(Ctx& c, double x, double y, double w, double h, double r, double width, Colour colour) {
    // A stroke lies half on each side of its path, so the path is moved inwards by half the width.
    // With a width of 2, a box 100 wide gets a path 98 wide, and the outer side of the line meets
    // the edge of the box.
    trace(c, rrect_pts(x + width / 2, y + width / 2, w - width, h - width, std::max(0.0, r - width / 2), 16));
    c.strokeStyle = colour;
    c.lineWidth = width;
    c.stroke();
}

// ---- the painter ----

double UiSkin::disabled_alpha() const { return FACES[size_t(kind)].disabled; }

void UiSkin::paint(Ctx& c, const Rect& box, const State& state) const {
    const FaceRow& row = FACES[size_t(kind)];
    const bool down = state.enabled && state.pressed;
    // Chips and tabs aren't dyed, so a face_col can't hide that they are selected. A selected
    // swatch gets a ring further down instead.
    const bool plum = selected && (kind == SkinKind::chip || kind == SkinKind::tab);
    const auto [x, y, w, h] = box;
    const double r = row.radius == HALF ? h / 2 : row.radius == ROUND ? std::min(w, h) / 2 : row.radius;
    const double d = down ? row.sink : 0;
    const int seg = kind == SkinKind::sw ? 16 : 10;

    if (row.shadow.always || !down) soft_box(c, x, y, w, h, r, row.shadow.drop, row.shadow.blur, row.shadow.colour);
    // The lip stays where it is while the face sinks onto it.
    if (row.lip > 0) fill_pts(c, rrect_pts(x, y + row.lip, w, h, r, seg), plum ? STYLE_D.plumDeep : row.lip_colour);

    // The first case that applies wins. A painter gets the plain box and no clip, so it has to
    // keep to the rounded outline itself.
    const Polygon face = rrect_pts(x, y + d, w, h, r, seg);
    if (kind == SkinKind::sw && painter) painter(c, box);
    else if (face_col && row.dyed) fill_pts(c, face, *face_col);
    else if (plum) fill_pts(c, face, STYLE_D.plum);
    else if (down && kind == SkinKind::cb) fill_pts(c, face, Colour("#F3E9F4"));
    else if (down && kind == SkinKind::swat) fill_pts(c, face, Colour("#7E4C89"));
    else if (row.face[0].colour == row.face[1].colour) fill_pts(c, face, row.face[0].colour);
    else fill_vgrad(c, face, y + d, y + d + h, row.face);

    // This uses the outline that has already sunk, so the light moves with the face. A pressed big
    // button gets a weaker band, and below it loses the dark one at its lower edge.
    inset_band(c, face, row.band, down && kind == SkinKind::big ? Colour("rgba(255,255,255,.22)") : row.band_colour);
    switch (kind) {
        case SkinKind::big:
            if (!down) inset_band(c, face, -2, "rgba(90,50,96,.25)");
            break;
        case SkinKind::modal:
            ring(c, x, y + d, w, h, r, 2, STYLE_D.wall);
            break;
        case SkinKind::sw:
            // This line covers the units from 3 to 5 inside the edge, and the ring of a selected
            // swatch those from 0 to 3, so they touch without overlapping. Both are drawn after
            // the painter, which would otherwise cover them.
            ring(c, x + 3, y + 3, w - 6, h - 6, r - 3, 2, "rgba(0,0,0,.12)");
            if (selected) ring(c, x, y, w, h, r, 3, STYLE_D.plum);
            break;
        case SkinKind::input: {
            // The face painted before stays visible as a frame 2 wide. The radius is 14 - 2, so
            // that both curves run parallel.
            const Polygon paper = rrect_pts(x + 2, y + 2, w - 4, h - 4, 12);
            fill_pts(c, paper, WHITE);
            inset_band(c, paper, 2, shadow(0.1));
            break;
        }
        default:
            break;
    }
}

// The new skin starts with defaults: selected, painter and face_col of an earlier one are not
// carried over. The local pointer ends here, so the reference is good only while the control keeps
// this skin.
UiSkin& skin(Control& control, SkinKind kind) {
    auto fresh = std::make_shared<UiSkin>(kind);
    control.set_skin(fresh);
    return *fresh;
}

// The cast gives null both for a control without a skin and for one with another class of skin.
// The pointer is borrowed from the control.
UiSkin* get_skin(const Control& control) { return dynamic_cast<UiSkin*>(control.skin()); }

}  // namespace tuft::kit
