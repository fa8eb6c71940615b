#include "art/decor.h"

namespace tuft {

void house_plant(Ctx& c, Vec2 base, const HousePlant& plant) {
    // A large one has larger leaves, with lines hardly wider than those of a small one.
    const double k = std::pow(std::max(1.0, plant.size), 0.75);
    const auto kept = c.scoped_save();
    c.translate(base.x, base.y);
    c.scale(plant.size / k);
    if (plant.has_long_leaves) {
        static constexpr struct { double x, turned, len; } BLADES[] = {{-5, -0.22, 22}, {4, 0.2, 26}, {-1.5, -0.06, 32}, {2, 0.1, 20}};
        for (const auto& blade : BLADES) {
            const double half = 2.6 * k, bulge = 3.6 * k, len = blade.len * k;
            const auto place = c.scoped_save();
            c.translate(blade.x * k, -12 * k);
            c.rotate(blade.turned);
            cel(c, [&](Ctx& c) {
                c.moveTo(-half, 0);
                c.quadraticCurveTo(-bulge, -0.6 * len, 0, -len);
                c.quadraticCurveTo(bulge, -0.6 * len, half, 0);
                c.closePath();
            }, "#A9DBBF", -len, 0, 1.2);
        }
    } else {
        for (int i = 0; i < 5; i++) leaf(c, {0, -12 * k}, -0.9 + 0.45 * i, (i % 2 ? 18 : 14) * k, 8 * k, i % 2 ? PALETTE.mint : "#9BD3B4");
    }
    pot(c, {0, 0}, 16 * k, 13 * k, plant.pot);
}

void trailing_plant(Ctx& c, Vec2 at, double len, double bend) {
    const auto kept = c.scoped_save();
    const Vec2 middle = at + Vec2{9 * std::sin(bend), len / 2}, end = at + Vec2{3 * std::sin(bend), len};
    c.strokeStyle = "#7CBF9C";
    c.lineWidth = 1.6;
    c.beginPath();
    c.moveTo(at.x, at.y);
    c.quadraticCurveTo(middle.x, middle.y, end.x, end.y);
    c.stroke();
    for (int i = 0; i < 6; i++) {
        const double q = (i + 0.7) / 6, side = i % 2 ? 1 : -1;
        const Vec2 on = at * ((1 - q) * (1 - q)) + middle * (2 * q * (1 - q)) + end * (q * q);
        leaf(c, on, side * 1.9, 8, 4, "#A9DBBF");
    }
}

void standing_books(Ctx& c, Vec2 base, std::initializer_list<Colour> colours, const StandingBooks& books) {
    static constexpr double HIGH[] = {22, 26, 19, 24, 21}, WIDE[] = {7, 8, 6, 9, 7};
    const double k = books.height / 26, line = std::max(0.9, 1.2 * k);
    double x = base.x;
    for (size_t i = 0; i < colours.size(); i++) {
        const double w = books.width * k * WIDE[i % 5], h = k * HIGH[i % 5];
        const auto kept = c.scoped_save();
        if (books.last_leans && i > 0 && i + 1 == colours.size()) {
            c.translate(x - 1 + k * HIGH[(i - 1) % 5] * std::tan(0.28), base.y);  // it rests on the corner of the one before
            c.rotate(-0.28);
            cel_box(c, {0, -h, w, h}, 1.5 * k, colours.begin()[i], line);
            return;
        }
        cel_box(c, {x, base.y - h, w, h}, 1.5 * k, colours.begin()[i], line);
        fill_box(c, "rgba(255,250,240,.6)", {x + 1.2 * k, base.y - h + 4 * k, w - 2.4 * k, 2.2 * k}, 0);
        x += w + k;
    }
}

void chest_of_drawers(Ctx& c, const Rect& box, int drawers, Colour wood) {
    const Colour front = mix(wood, PALETTE.cream, 0.35);
    const double middle = box.centre().x, high = (box.h - 32) / drawers;
    soft_shadow(c, middle + 3, box.bottom() + 1, 0.6 * box.w, 7, 0.2);
    for (const double leg : {box.x + 8, box.right() - 18}) cel_box(c, {leg, box.bottom() - 17, 10, 17}, 3, "#C98A6A", 1.4);
    cel_box(c, {box.x, box.y + 8, box.w, box.h - 23}, 9, wood, 1.8);
    for (int i = 0; i < drawers; i++) {
        const Rect drawer = {box.x + 8, box.y + 16 + high * i, box.w - 16, high - 4};
        cel_box(c, drawer, 7, front, 1.4);
        for (const double side : {-1.0, 1.0}) cel_disc(c, {middle + 0.22 * box.w * side, drawer.centre().y}, 3.8, PALETTE.butter, 1.3);
    }
    cel_box(c, {box.x - 7, box.y, box.w + 14, 12}, 6, front, 1.7);
}

void wall_shelf(Ctx& c, double x1, double x2, double y) {
    soft_shadow(c, (x1 + x2) / 2, y + 12, (x2 - x1) / 2, 4, 0.12);
    for (const double x : {x1 + 12, x2 - 12}) cel_polygon(c, {{x - 3, y + 7}, {x + 3, y + 7}, {x, y + 19}}, "#C98A6A", 1.2);
    cel_box(c, {x1, y, x2 - x1, 8}, 4, "#E2A57E", 1.5);
    const auto kept = c.scoped_save();
    c.fillStyle = "rgba(255,246,236,.55)";
    fill_box(c, {x1 + 5, y + 1.4, x2 - x1 - 10, 1.8}, 0.9);
}

// ---- pictures

static void paint_hills(Ctx& c, const Rect& r) {
    c.fillStyle = "#DDF0F7";
    c.fillRect(r.x, r.y, r.w, r.h);
    c.fillStyle = PALETTE.butter;
    fill_disc(c, {r.x + 0.7 * r.w, r.y + 0.3 * r.h}, 0.13 * r.w);
    c.fillStyle = "#A9DBBF";
    fill_oval(c, {r.x + 0.25 * r.w, r.bottom()}, 0.5 * r.w, 0.5 * r.h);
    c.fillStyle = PALETTE.mint_deep;
    fill_oval(c, {r.x + 0.8 * r.w, r.bottom() + 2}, 0.5 * r.w, 0.38 * r.h);
}

static void paint_head(Ctx& c, const Rect& r) {
    c.fillStyle = "#F9D5D3";
    c.fillRect(r.x, r.y, r.w, r.h);
    const Vec2 at = {r.centre().x, r.y + 0.6 * r.h};
    const double k = 0.3 * std::min(r.w, r.h);
    c.fillStyle = "#7A4A7E";
    c.globalAlpha *= 0.75;
    c.beginPath();
    c.moveTo(at.x - 0.95 * k, at.y - 0.2 * k);
    c.lineTo(at.x - 0.85 * k, at.y - 1.35 * k);
    c.lineTo(at.x - 0.25 * k, at.y - 0.8 * k);
    c.lineTo(at.x + 0.25 * k, at.y - 0.8 * k);
    c.lineTo(at.x + 0.85 * k, at.y - 1.35 * k);
    c.lineTo(at.x + 0.95 * k, at.y - 0.2 * k);
    c.bezierCurveTo(at.x + 1.2 * k, at.y + 1.1 * k, at.x - 1.2 * k, at.y + 1.1 * k, at.x - 0.95 * k, at.y - 0.2 * k);
    c.fill();
}

static void paint_fish(Ctx& c, const Rect& r) {
    c.fillStyle = PALETTE.lilac;
    c.fillRect(r.x, r.y, r.w, r.h);
    const Vec2 at = r.centre() - Vec2{0.06 * r.w, 0};
    const double k = 0.27 * r.w;
    c.fillStyle = "#F2A65A";
    c.beginPath();
    c.moveTo(at.x + 0.7 * k, at.y);
    c.lineTo(at.x + 1.6 * k, at.y - 0.6 * k);
    c.lineTo(at.x + 1.6 * k, at.y + 0.6 * k);
    c.closePath();
    c.fill();
    fill_oval(c, at, k, 0.62 * k);
    c.fillStyle = "rgba(255,250,240,.5)";
    fill_oval(c, at + Vec2{0.1 * k, 0.25 * k}, 0.5 * k, 0.18 * k);
    c.fillStyle = INK;
    fill_disc(c, at - Vec2{0.5 * k, 0.1 * k}, 0.1 * k);
    ring(c, "rgba(255,255,255,.8)", 0.08 * k, at - Vec2{k, 0.72 * k}, 0.16 * k);
    ring(c, "rgba(255,255,255,.8)", 0.08 * k, at - Vec2{1.3 * k, 1.04 * k}, 0.11 * k);
}

static void paint_heart(Ctx& c, const Rect& r) {
    c.fillStyle = PALETTE.mint;
    c.fillRect(r.x, r.y, r.w, r.h);
    c.fillStyle = "#F2A7B8";
    heart(c, r.centre().x, r.y + 0.2 * r.h, 0.27 * r.w);
}

void framed_picture(Ctx& c, const Rect& frame, PictureMotif motif, const PictureFrame& look) {
    static constexpr void (*PAINTERS[])(Ctx&, const Rect&) = {paint_hills, paint_head, paint_fish, paint_heart};  // in the order of PictureMotif
    framed_picture(c, frame, PAINTERS[size_t(motif)], look);
}

void framed_picture(Ctx& c, const Rect& frame, FunctionRef<void(Ctx&, const Rect&)> paint, const PictureFrame& look) {
    soft_shadow(c, frame.centre().x + 0.4 * look.width, frame.bottom() + 0.4 * look.width, 0.52 * frame.w, 0.8 * look.width, 0.14);
    cel_box(c, frame, look.width, look.wood, 1.6);
    const Rect inside = frame.expanded(-look.width);
    const auto kept = c.scoped_save();
    {
        const auto cut = c.scoped_save();
        rounded_rect_path(c, inside.x, inside.y, inside.w, inside.h, 2);
        c.clip();
        paint(c, inside);
    }
    c.strokeStyle = outline_colour("#E8CDB8", 0.35);
    c.lineWidth = 1;
    rounded_rect_path(c, inside.x, inside.y, inside.w, inside.h, 2);
    c.stroke();
}

}  // namespace tuft
