/*
 * Paints the shared parts of which furniture is composed, from shadows and boards to baskets and
 * rows of books. The larger parts layer the smaller ones: a cel shape gives the outline and clips,
 * grain or weave goes inside it, and the caller's callback adds its own details. Random details
 * come from hashing a seed with an index, so the same seed repeats the same picture and nothing is
 * stored between calls. The plain rendering option leaves out grain, weave and wicker.
 */
#include "house/art/furniture_parts.h"

#include "art/light.h"
#include "art/props.h"
#include "house/art/render_options.h"

namespace tuft::house {

// Returns a number from 0 to 1 that looks random, but is always the same for this seed and index.
static double random_at(uint64_t seed, int index) { return hash_to_fraction(hash_of(seed, index)); }

void contact_shadow(Ctx& c, const Rect& floor) {
    for (const double spread : {5.0, 3.4, 1.8}) {
        const Rect shadow{floor.x - spread + 2.6, floor.y + 6, floor.w + 2 * spread - 0.8, floor.h - 6 + spread};
        fill_box(c, shadow_colour(0.065), shadow, 5 + spread);
    }
}

void contact_shadow(Ctx& c, const Oval& foot) {
    soft_shadow(c, foot.at.x + 1.5, foot.at.y + 2, foot.rx + 5, foot.ry + 3, 0.22);
}

void thin_contact_shadow(Ctx& c, const Rect& floor) {
    // The second box lies inside the first, so the middle of the shadow gets both layers and looks
    // darker than its rim.
    for (const double inset : {0.0, 3.0}) {
        const double w = floor.w - 2 - 2 * inset, h = floor.h - 10 - 1.5 * inset;
        const Rect shadow{floor.x + 4 + inset, floor.y + 10 + inset, w, h};
        fill_box(c, shadow_colour(0.07), shadow, 7);
    }
}

// ---- Wood

void wood_grain(Ctx& c, const Rect& board, Colour wood, uint64_t seed) {
    const bool is_painted_white = luminance(wood) > 0.92;
    if (HouseRenderOptions::chosen().plain || is_painted_white) return;
    const bool is_horizontal = board.w >= board.h;
    const double length = is_horizontal ? board.w : board.h, width = is_horizontal ? board.h : board.w;
    // Lets the code below think in `along` and `across`, whichever way the board runs.
    const auto point = [&](double along, double across) {
        return is_horizontal ? Vec2{board.x + along, board.y + across} : Vec2{board.x + across, board.y + along};
    };
    const Colour dark = mix(wood, INK, 0.3).with_alpha(0.4f), pale = mix(wood, PALETTE.cream, 0.6).with_alpha(0.5f);
    const int lines = std::max(1, int(width / 8));
    for (int i = 0; i < lines; i++) {
        // Each line starts in the middle half of its own strip, so lines don't bunch up. A board
        // 30 units wide has 3 strips of 10, and the first line starts between 2.5 and 7.5. The
        // offsets 20, 40 and 60 give independent random numbers for up to 20 lines.
        const double across = (i + 0.25 + 0.5 * random_at(seed, i)) * width / lines;
        const double bend = 3 * random_at(seed, i + 60) - 1.5;
        const double start = length * 0.45 * random_at(seed, i + 20);
        // A line covers 35 to 65 % of the length, but is cut off at the board's end.
        const double end = std::min(length, start + length * (0.35 + 0.3 * random_at(seed, i + 40)));
        const Colour colour = i % 3 == 2 ? pale : dark;
        line(c, colour, 1, {point(start, across), point((start + end) / 2, across + bend), point(end, across)});
    }
}

void board(Ctx& c, const Rect& box, double r, Colour wood, uint64_t seed, DrawFunctionRef pattern) {
    cel_box(c, box, r, wood, 1.5, [&](Ctx& c) {
        wood_grain(c, box, wood, seed);
        if (pattern) pattern(c);
    });
}

void cupboard_body(Ctx& c, const PieceView& view, Colour wood, DrawFunctionRef on_front, DrawFunctionRef on_top) {
    const Rect front = view.front(), top = view.top();
    const Rect front_and_edge{front.x + 1, front.y - 8, front.w - 2, front.h + 8};  // the top covers the upper 8 units
    cel_box(c, front_and_edge, 4, mix(wood, INK, 0.1), 1.6, on_front);
    // Painted after the front, so that it also darkens the doors or drawers that `on_front` added.
    const Rect shadow_under_top{front.x, front.y, front.w, 3};
    fill_box(c, shadow_colour(0.22), shadow_under_top, 1);
    cel_box(c, top, 6, mix(wood, PALETTE.cream, 0.14), 1.6, [&](Ctx& c) {
        wood_grain(c, top, wood, view.seed_for("top"));
        const Rect highlight{top.x + 4, top.y + 2.5, top.w - 8, 2.4};
        fill_box(c, "rgba(255,250,240,.4)", highlight, 1.2);
        if (on_top) on_top(c);
    });
}

void panel(Ctx& c, const Rect& box, Colour wood) {
    // The outline is a slightly larger box underneath, of which only a rim of 0.6 units stays
    // visible.
    fill_box(c, outline_colour(wood, 0.42), box.expanded(0.6), 2.6);
    fill_box(c, mix(wood, PALETTE.cream, 0.16), box, 2);
    const double left = box.x + 1.5, right = box.right() - 1.5, top = box.y + 1.4, bottom = box.bottom() - 1;
    line(c, mix(wood, "#FFFFFF", 0.55), 1.1, {{left, top}, {right, top}});
    line(c, mix(wood, INK, 0.2), 1.1, {{left, bottom}, {right, bottom}});
}

void knob(Ctx& c, Vec2 at, Colour metal) { cel_disc(c, at, 1.9, metal, 0.9); }

void handle(Ctx& c, Vec2 at, double half_width, Colour metal) {
    const Vec2 left = at - Vec2{half_width, 0}, right = at + Vec2{half_width, 0};
    // The wide dark line goes first. The metal covers its middle and leaves 0.8 units of outline
    // on each side.
    line(c, outline_colour(metal), 3.2, {left, right});
    line(c, metal, 1.6, {left, right});
}

void leg(Ctx& c, Vec2 foot, double height, Colour wood, double width) {
    // A third of the shorter side keeps the corners from meeting, even on a very short leg.
    const double corner = std::min(width, height) / 3;
    cel_box(c, {foot.x - width / 2, foot.y - height, width, height}, corner, mix(wood, INK, 0.16), 1.3);
}

// ---- Fabric

// Calls `paint_mark` in a grid over the cloth, in which every second row is shifted by half a step.
template <class PaintMark>
static void for_staggered_marks(const Rect& cloth, double step, PaintMark&& paint_mark) {
    int row = 0;
    // Rows and columns go on for up to half a step past the cloth, so that marks cut by the edge
    // fill the margin. With a step of 9, even rows start 4.5 units from the left and odd rows 9.
    for (double y = cloth.y + step / 2; y < cloth.bottom() + step / 2; y += step, row++) {
        const double first_x = cloth.x + (row % 2 ? step : step / 2);
        for (double x = first_x; x < cloth.right() + step / 2; x += step) paint_mark(Vec2{x, y});
    }
}

void weave_pattern(Ctx& c, const Rect& cloth, Colour colour, Weave weave) {
    if (HouseRenderOptions::chosen().plain || weave == Weave::plain) return;
    const Colour pale = mix(colour, "#FFFFFF", 0.5);
    const auto vertical_stripes = [&](double first, double step, double width, float alpha) {
        for (double x = cloth.x + first; x < cloth.right(); x += step) {
            fill_box(c, pale.with_alpha(alpha), {x, cloth.y, width, cloth.h}, 0);
        }
    };
    const auto horizontal_stripes = [&](double first, double step, double height, float alpha) {
        for (double y = cloth.y + first; y < cloth.bottom(); y += step) {
            fill_box(c, pale.with_alpha(alpha), {cloth.x, y, cloth.w, height}, 0);
        }
    };
    // Dots, stars and hearts are filled with the current style. The stripes pass their own colour
    // instead.
    c.fillStyle = pale;
    switch (weave) {
        case Weave::plain: return;
        case Weave::dots: return for_staggered_marks(cloth, 9, [&](Vec2 at) { fill_disc(c, at, 1.5); });
        case Weave::stars: return for_staggered_marks(cloth, 13, [&](Vec2 at) { star(c, at.x, at.y, 3); });
        case Weave::hearts: return for_staggered_marks(cloth, 13, [&](Vec2 at) { heart(c, at.x, at.y - 2, 2.8); });
        case Weave::stripes: return vertical_stripes(4, 10, 4, 0.7f);
        // Bands of 6 units alternate with gaps of 6 in both directions. Where two bands cross,
        // their opacities add up to 1 - 0.55 * 0.55, about 0.7, which makes the darker and lighter
        // squares of a check.
        case Weave::checks:
            vertical_stripes(3, 12, 6, 0.45f);
            horizontal_stripes(3, 12, 6, 0.45f);
            return;
    }
}

void padded_block(Ctx& c, const Rect& top, double front_height, double r, Colour colour, DrawFunctionRef on_top) {
    const Rect top_and_front = {top.x, top.y, top.w, top.h + front_height};
    // The whole block starts in the colour of its front. The seam and the lit top are then laid
    // over its upper part, so their order matters.
    cel_box(c, top_and_front, r, mix(colour, INK, 0.07), 1.6, [&](Ctx& c) {
        const Rect lit = {top.x + 0.5, top.y, top.w - 1, top.h};
        const Rect shaded_seam = {lit.x, lit.y, lit.w, lit.h + 1.3};  // shows as a thin line below the lit top
        fill_box(c, mix(colour, INK, 0.26), shaded_seam, r);
        fill_box(c, mix(colour, PALETTE.cream, 0.16), lit, r);
        if (on_top) on_top(c);
        const Vec2 highlight{top.x + 0.36 * top.w, top.y + 0.3 * top.h};
        // Comes after `on_top`, so the shine lies over a pattern too. Its height stops growing
        // once the top is about 17 units deep.
        white_highlight(c, highlight, 0.26 * top.w, std::min(2.4, 0.14 * top.h), 0.4);
    });
}

void cushion(Ctx& c, const Rect& box, double r, Colour colour, DrawFunctionRef pattern) {
    cel_box(c, box, r, colour, 1.4, [&](Ctx& c) {
        if (pattern) pattern(c);
        const Vec2 highlight{box.x + 0.38 * box.w, box.y + 0.24 * box.h};
        white_highlight(c, highlight, 0.24 * box.w, 0.09 * box.h, 0.42);
    });
}

void scatter_cushion(Ctx& c, Vec2 middle, double size, double angle, Colour colour, Weave weave) {
    const auto kept = c.scoped_save();
    c.translate(middle.x, middle.y);
    c.rotate(angle);
    const Rect box = {-size / 2, -0.42 * size, size, 0.84 * size};
    const Vec2 shadow{1.5, 0.42 * size};
    // Painted in the turned coordinates, so the shadow turns with the cushion.
    fill_oval(c, shadow_colour(0.16), shadow, 0.5 * size, 0.16 * size);
    cel(c, [&](Ctx& c) { pillow_path(c, box); }, colour, box.y, box.bottom(), 1.3, [&](Ctx& c) {
        weave_pattern(c, box, colour, weave);
        white_highlight(c, {-0.14 * size, -0.2 * size}, 0.18 * size, 1.4);
    });
}

// ---- Round furniture

Drum Drum::of(const PieceView& view, double flatness) {
    // The foot's centre lies `ry` above the origin, so the drum stays behind the piece's front
    // edge. For w = 40, d = 20 and h = 15, rx is 20 and ry is min(10, 12) = 10. The top is then
    // centred at y = -25 and the foot at y = -10.
    const double rx = view.w / 2, ry = std::min(view.d / 2, flatness * rx);
    return {.top = {{0, -ry - view.h}, rx, ry}, .foot = {{0, -ry}, 0.92 * rx, 0.92 * ry}};
}

void drum(Ctx& c, const Drum& drum, Colour colour, DrawFunctionRef pattern) {
    const double bottom = drum.foot.at.y + drum.foot.ry;
    cel(c, [&](Ctx& c) { cylinder_side_path(c, drum.top, drum.foot); }, colour, drum.top.at.y, bottom, 1.6, pattern);
}

void basket(Ctx& c, const PieceView& view, FunctionRef<void(Ctx&, const Oval& opening)> paint_lining) {
    constexpr Colour WILLOW = "#E8AE7C";
    const Drum body = Drum::of(view);
    const Oval& rim = body.top;
    // The shadow belongs to the back part alone, so painting the basket in two parts doesn't
    // darken the floor twice.
    if (view.paints_back()) {
        contact_shadow(c, body.foot);
        cel_oval(c, rim.at, rim.rx, rim.ry, mix(WILLOW, INK, 0.42));
        paint_lining(c, {rim.at, rim.rx - 2.5, rim.ry - 1});
    }
    if (!view.paints_front()) return;

    drum(c, body, WILLOW, [&](Ctx& c) {
        if (!view.plain) wicker(c, rim, view.h, WILLOW);
    });
    // the front half of the rim, and a handle on each side
    c.beginPath();
    // With y pointing down, the angles from 0 to PI pass through the front. The extra 0.05 at both
    // ends is hidden by the handles, which are painted afterwards.
    c.ellipse(rim.at.x, rim.at.y, rim.rx, rim.ry, 0, -0.05, PI + 0.05);
    stroke_outlined(c, mix(WILLOW, PALETTE.cream, 0.3), 3, 1.2);
    for (const double side : {-1.0, 1.0}) {
        const Rect handle{side * rim.rx - 3, rim.at.y - 3, 6, 9};
        cel_box(c, handle, 2.6, mix(WILLOW, INK, 0.12), 1.2);
    }
}

// ---- Books

void book_spines(Ctx& c, const Rect& shelf, uint64_t seed) {
    constexpr Colour COVERS[] = {PALETTE.rose_deep, PALETTE.sky_deep,   PALETTE.butter_deep, PALETTE.mint_deep,
                                 PALETTE.lilac_deep, PALETTE.plum_light, PALETTE.cream};
    constexpr double ORNAMENT_SPACE = 10;
    double x = shelf.x + 1;
    // Each round moves x by at least 3.9 units, so the loop ends. A shelf of 5 units or less stays
    // empty.
    for (int i = 0; x < shelf.right() - 4; i++) {
        const double w = 3.6 + 2.4 * random_at(seed, i);
        const double h = shelf.h * (0.66 + 0.3 * random_at(seed, i + 50));
        const double style = random_at(seed, i + 100);
        if (style > 0.9 && x + ORNAMENT_SPACE < shelf.right()) {  // a ball between the books
            // The remainder of 5 leaves out the last two covers, so a ball is never plum or cream.
            cel_disc(c, {x + 4.5, shelf.bottom() - 3}, 3, COVERS[hash_of(seed, i) % 5], 0.9);
            x += ORNAMENT_SPACE;
            continue;
        }
        // The last book is narrowed to fit: if it is 6 units wide with 4.5 left, it becomes 4.5.
        const Rect book = {x, shelf.bottom() - h, std::min(w, shelf.right() - x), h};
        const Colour cover = COVERS[hash_of(seed, i, "cover") % std::size(COVERS)];
        fill_box(c, outline_colour(cover, 0.5), book, 0.8);
        fill_box(c, cover, {book.x + 0.5, book.y + 0.6, book.w - 1, book.h - 0.6}, 0.6);
        const Rect title_band{book.x + 0.5, book.y + 3, book.w - 1, 1.3};
        if (style > 0.4) fill_box(c, "rgba(255,250,240,.7)", title_band, 0);
        x += w + 0.3;
    }
}

}  // namespace tuft::house
