#include "house/art/furniture_parts.h"

#include "art/light.h"
#include "art/props.h"
#include "house/art/render_options.h"

namespace tuft::house {

// Many small choices from one number.
static double part_of(uint64_t which, int i) { return share_of(hash_of(which, i)); }

void contact_shadow(Ctx& c, const Rect& floor) {
    for (const double far : {5.0, 3.4, 1.8}) {
        const Rect shadow{floor.x - far + 2.6, floor.y + 6, floor.w + 2 * far - 0.8, floor.h - 6 + far};
        fill_box(c, shadow_colour(0.065), shadow, 5 + far);
    }
}

void thin_contact_shadow(Ctx& c, const Rect& floor) {
    for (const double in : {0.0, 3.0}) {
        const Rect shadow{floor.x + 4 + in, floor.y + 10 + in, floor.w - 2 - 2 * in, floor.h - 10 - 1.5 * in};
        fill_box(c, shadow_colour(0.07), shadow, 7);
    }
}

void contact_shadow(Ctx& c, const Oval& foot) { soft_shadow(c, foot.at.x + 1.5, foot.at.y + 2, foot.rx + 5, foot.ry + 3, 0.22); }

// ---- wood

void grain(Ctx& c, const Rect& board, Colour wood, uint64_t which) {
    if (HouseRenderOptions::chosen().plain || luminance(wood) > 0.92) return;  // enamel has none
    const bool across = board.w >= board.h;
    const double length = across ? board.w : board.h, width = across ? board.h : board.w;
    const auto at = [&](double along, double beside) { return across ? Vec2{board.x + along, board.y + beside} : Vec2{board.x + beside, board.y + along}; };
    const Colour dark = mix(wood, INK, 0.3).with_alpha(0.4f), pale = mix(wood, PALETTE.cream, 0.6).with_alpha(0.5f);
    const int lines = std::max(1, int(width / 8));
    for (int i = 0; i < lines; i++) {
        const double y = (i + 0.25 + 0.5 * part_of(which, i)) * width / lines, bend = 3 * part_of(which, i + 60) - 1.5;
        const double from = length * 0.45 * part_of(which, i + 20), to = std::min(length, from + length * (0.35 + 0.3 * part_of(which, i + 40)));
        line(c, i % 3 == 2 ? pale : dark, 1, {at(from, y), at((from + to) / 2, y + bend), at(to, y)});
    }
}

void board(Ctx& c, const Rect& box, double r, Colour wood, uint64_t which, DrawFunctionRef on) {
    cel_box(c, box, r, wood, 1.5, [&](Ctx& c) {
        grain(c, box, wood, which);
        if (on) on(c);
    });
}

void cupboard_body(Ctx& c, const PieceView& view, Colour wood, DrawFunctionRef on_front, DrawFunctionRef on_top) {
    const Rect front = view.front(), top = view.top();
    cel_box(c, {front.x + 1, front.y - 8, front.w - 2, front.h + 8}, 4, mix(wood, INK, 0.1), 1.6, on_front);
    const Rect shade = {front.x, front.y, front.w, 3};
    fill_box(c, shadow_colour(0.22), shade, 1);
    cel_box(c, top, 6, mix(wood, PALETTE.cream, 0.14), 1.6, [&](Ctx& c) {
        grain(c, top, wood, view.own("top"));
        fill_box(c, "rgba(255,250,240,.4)", {top.x + 4, top.y + 2.5, top.w - 8, 2.4}, 1.2);
        if (on_top) on_top(c);
    });
}

void panel(Ctx& c, const Rect& box, Colour wood) {
    fill_box(c, outline_colour(wood, 0.42), box.expanded(0.6), 2.6);
    fill_box(c, mix(wood, PALETTE.cream, 0.16), box, 2);
    line(c, mix(wood, "#FFFFFF", 0.55), 1.1, {{box.x + 1.5, box.y + 1.4}, {box.right() - 1.5, box.y + 1.4}});
    line(c, mix(wood, INK, 0.2), 1.1, {{box.x + 1.5, box.bottom() - 1}, {box.right() - 1.5, box.bottom() - 1}});
}

void knob(Ctx& c, Vec2 at, Colour metal) { cel_disc(c, at, 1.9, metal, 0.9); }

void handle(Ctx& c, Vec2 at, double half, Colour metal) {
    line(c, outline_colour(metal), 3.2, {at - Vec2{half, 0}, at + Vec2{half, 0}});
    line(c, metal, 1.6, {at - Vec2{half, 0}, at + Vec2{half, 0}});
}

void leg(Ctx& c, Vec2 at, double height, Colour wood, double width) {
    cel_box(c, {at.x - width / 2, at.y - height, width, height}, std::min(width, height) / 3, mix(wood, INK, 0.16), 1.3);
}

// ---- cloth

void weave_pattern(Ctx& c, const Rect& cloth, Colour colour, Weave weave) {
    if (HouseRenderOptions::chosen().plain || weave == Weave::even) return;
    const Colour pale = mix(colour, "#FFFFFF", 0.5);
    const auto rows = [&](double step, auto&& mark) {
        int row = 0;
        for (double y = cloth.y + step / 2; y < cloth.bottom() + step / 2; y += step, row++)
            for (double x = cloth.x + (row % 2 ? step : step / 2); x < cloth.right() + step / 2; x += step) mark(Vec2{x, y});
    };
    c.fillStyle = pale;
    switch (weave) {
        case Weave::dots: return rows(9, [&](Vec2 at) { fill_disc(c, at, 1.5); });
        case Weave::stars: return rows(13, [&](Vec2 at) { star(c, at.x, at.y, 3); });
        case Weave::hearts: return rows(13, [&](Vec2 at) { heart(c, at.x, at.y - 2, 2.8); });
        case Weave::stripes:
            for (double x = cloth.x + 4; x < cloth.right(); x += 10) fill_box(c, pale.with_alpha(0.7f), {x, cloth.y, 4, cloth.h}, 0);
            return;
        case Weave::checks:
            for (double x = cloth.x + 3; x < cloth.right(); x += 12) fill_box(c, pale.with_alpha(0.45f), {x, cloth.y, 6, cloth.h}, 0);
            for (double y = cloth.y + 3; y < cloth.bottom(); y += 12) fill_box(c, pale.with_alpha(0.45f), {cloth.x, y, cloth.w, 6}, 0);
            return;
        case Weave::even: return;
    }
}

void padded_block(Ctx& c, const Rect& top, double high, double r, Colour colour, DrawFunctionRef on_top) {
    const Rect whole = {top.x, top.y, top.w, top.h + high};
    cel_box(c, whole, r, mix(colour, INK, 0.07), 1.6, [&](Ctx& c) {
        const Rect lit = {top.x + 0.5, top.y, top.w - 1, top.h};
        fill_box(c, mix(colour, INK, 0.26), {lit.x, lit.y, lit.w, lit.h + 1.3}, r);
        fill_box(c, mix(colour, PALETTE.cream, 0.16), lit, r);
        if (on_top) on_top(c);
        white_highlight(c, {top.x + 0.36 * top.w, top.y + 0.3 * top.h}, 0.26 * top.w, std::min(2.4, 0.14 * top.h), 0.4);
    });
}

void cushion(Ctx& c, const Rect& box, double r, Colour colour, DrawFunctionRef on) {
    cel_box(c, box, r, colour, 1.4, [&](Ctx& c) {
        if (on) on(c);
        white_highlight(c, {box.x + 0.38 * box.w, box.y + 0.24 * box.h}, 0.24 * box.w, 0.09 * box.h, 0.42);
    });
}

void thrown_cushion(Ctx& c, Vec2 at, double size, double turned, Colour colour, Weave weave) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(turned);
    const Rect box = {-size / 2, -0.42 * size, size, 0.84 * size};
    fill_oval(c, shadow_colour(0.16), {1.5, 0.42 * size}, 0.5 * size, 0.16 * size);
    cel(c, [&](Ctx& c) { pillow_path(c, box); }, colour, box.y, box.bottom(), 1.3, [&](Ctx& c) {
        weave_pattern(c, box, colour, weave);
        white_highlight(c, {-0.14 * size, -0.2 * size}, 0.18 * size, 1.4);
    });
}

// ---- round things

Drum Drum::of(const PieceView& view, double flat) {
    const double rx = view.w / 2, ry = std::min(view.d / 2, flat * rx);
    return {.top = {{0, -ry - view.h}, rx, ry}, .foot = {{0, -ry}, 0.92 * rx, 0.92 * ry}};
}

void drum(Ctx& c, const Drum& d, Colour side, DrawFunctionRef on) {
    cel(c, [&](Ctx& c) { cylinder_side_path(c, d.top, d.foot); }, side, d.top.at.y, d.foot.at.y + d.foot.ry, 1.6, on);
}

void basket(Ctx& c, const PieceView& view, FunctionRef<void(Ctx&, const Oval& opening)> inside) {
    constexpr Colour WILLOW = "#E8AE7C";
    const Drum d = Drum::of(view);
    const Oval& rim = d.top;
    if (view.behind()) {
        contact_shadow(c, d.foot);
        cel_oval(c, rim.at, rim.rx, rim.ry, mix(WILLOW, INK, 0.42));
        inside(c, {rim.at, rim.rx - 2.5, rim.ry - 1});
    }
    if (!view.before()) return;
    drum(c, d, WILLOW, [&](Ctx& c) {
        if (!view.plain) wicker(c, rim, view.h, WILLOW);
    });
    c.beginPath();
    c.ellipse(rim.at.x, rim.at.y, rim.rx, rim.ry, 0, -0.05, PI + 0.05);
    stroke_outlined(c, mix(WILLOW, PALETTE.cream, 0.3), 3, 1.2);
    for (const double side : {-1.0, 1.0}) cel_box(c, {side * rim.rx - 3, rim.at.y - 3, 6, 9}, 2.6, mix(WILLOW, INK, 0.12), 1.2);
}

// ---- what stands about

void book_spines(Ctx& c, const Rect& shelf, uint64_t which) {
    constexpr Colour COVERS[] = {PALETTE.rose_deep, PALETTE.sky_deep, PALETTE.butter_deep, PALETTE.mint_deep, PALETTE.lilac_deep, PALETTE.plum_light, PALETTE.cream};
    double x = shelf.x + 1;
    for (int i = 0; x < shelf.right() - 4; i++) {
        const double w = 3.6 + 2.4 * part_of(which, i), h = shelf.h * (0.66 + 0.3 * part_of(which, i + 50)), kind = part_of(which, i + 100);
        if (kind > 0.9 && x + 10 < shelf.right()) {  // a gap, with something small in it
            cel_disc(c, {x + 4.5, shelf.bottom() - 3}, 3, COVERS[hash_of(which, i) % 5], 0.9);
            x += 10;
            continue;
        }
        const Rect book = {x, shelf.bottom() - h, std::min(w, shelf.right() - x), h};
        const Colour cover = COVERS[hash_of(which, i, "cover") % std::size(COVERS)];
        fill_box(c, outline_colour(cover, 0.5), book, 0.8);
        fill_box(c, cover, {book.x + 0.5, book.y + 0.6, book.w - 1, book.h - 0.6}, 0.6);
        if (kind > 0.4) fill_box(c, "rgba(255,250,240,.7)", {book.x + 0.5, book.y + 3, book.w - 1, 1.3}, 0);
        x += w + 0.3;
    }
}

}  // namespace tuft::house
