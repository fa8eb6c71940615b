#include "house/art/furniture.h"

#include "art/light.h"
#include "art/props.h"

namespace tuft::house {
namespace {

constexpr double C = HOUSE_CELL;

enum class Top : uint8_t { plain, sofa, bed, leaves, rack, flowers, tree, porthole, books, knobs };
struct Furniture {
    std::string_view kind;
    Colour colour;
    double height, inset;  // how high it stands; how far it keeps from its cells' edges
    bool round;
    Top top;
};
constexpr Furniture FURNITURE[] = {
    {"box", "#E8AE7C", 16, 4, false, Top::plain},
    {"coatstand", "#B79BD0", 34, 4, true, Top::plain},
    {"shoerack", "#D79A6A", 12, 4, false, Top::plain},
    {"sofa", "#F2A6A2", 16, 4, false, Top::sofa},
    {"armchair", "#F2A6A2", 16, 4, false, Top::sofa},
    {"woolbasket", "#E8AE7C", 12, 4, true, Top::plain},
    {"robovac", "#7D7085", 6, 12, true, Top::plain},
    {"plant", "#E4906A", 14, 12, true, Top::leaves},
    {"lamp", "#FFE29A", 30, 12, true, Top::plain},
    {"sink", "#F3EEEA", 22, 4, false, Top::plain},
    {"counter", "#F3EEEA", 22, 4, false, Top::plain},
    {"fridge", "#FBF6F1", 34, 4, false, Top::plain},
    {"table", "#D79A6A", 14, 4, false, Top::plain},
    {"bed", "#CDB3E3", 12, 4, false, Top::bed},
    {"single", "#7CC2E8", 12, 4, false, Top::bed},
    {"bedside", "#D79A6A", 16, 4, false, Top::plain},
    {"wardrobe", "#C98C62", 34, 4, false, Top::knobs},
    {"dresser", "#D79A6A", 20, 4, false, Top::plain},
    {"drawers", "#D79A6A", 18, 4, false, Top::plain},
    {"chest", "#B97E58", 16, 4, false, Top::knobs},
    {"chaise", "#F5BE55", 12, 4, false, Top::plain},
    {"perch", "#E8AE7C", 30, 10, true, Top::plain},
    {"desk", "#D79A6A", 18, 4, false, Top::plain},
    {"chair", "#7CC2E8", 12, 10, true, Top::plain},
    {"beanbag", "#F4B3B0", 12, 6, true, Top::plain},
    {"bookcase", "#C98C62", 34, 4, false, Top::books},
    {"shelving", "#B9B2C2", 30, 4, false, Top::books},
    {"printer", "#F3EEEA", 14, 4, false, Top::plain},
    {"basket", "#E8AE7C", 14, 6, true, Top::plain},
    {"washer", "#FBF6F1", 24, 4, false, Top::porthole},
    {"dryer", "#FBF6F1", 24, 4, false, Top::porthole},
    {"airing", "#D5CFD9", 20, 4, false, Top::rack},
    {"rack", "#D5CFD9", 20, 4, false, Top::rack},
    {"bath", "#FBF6F1", 16, 4, false, Top::plain},
    {"basin", "#FBF6F1", 20, 4, false, Top::plain},
    {"loo", "#FBF6F1", 14, 8, true, Top::plain},
    {"boxes", "#E8AE7C", 22, 4, false, Top::plain},
    {"crate", "#D79A6A", 16, 4, false, Top::plain},
    {"boiler", "#FBF6F1", 30, 4, false, Top::plain},
    {"paint", "#B9B2C2", 12, 10, true, Top::plain},
    {"basket2", "#E8AE7C", 14, 6, true, Top::plain},
    {"flowers", "#A9705A", 6, 4, false, Top::flowers},
    {"tree", "#8CCBB0", 26, 4, false, Top::tree},
    {"feeder", "#D79A6A", 26, 14, true, Top::plain},
};
constexpr Furniture OTHER = {"", "#D79A6A", 14, 4, false, Top::knobs};

const Furniture& furniture(std::string_view kind) {
    const auto found = std::ranges::find(FURNITURE, kind, &Furniture::kind);
    return found == std::end(FURNITURE) ? OTHER : *found;
}

Rect base_of(const Piece& piece, double inset) { return Rect{piece.x * C, piece.y * C, piece.w * C, piece.h * C}.grown(-inset); }

void paint_flat(Ctx& c, const Piece& piece) {
    const Rect box = base_of(piece, 5);
    if (piece.kind == "stairs") {
        cel_box(c, box, 4, "#C98A6A");
        for (double y = box.y + 3; y < box.bottom() - 8; y += 12) cel_box(c, {box.x + 4, y, box.w - 8, 10}, 2, mix("#E2A57E", STYLE_D.cream, (y - box.y) / box.h * 0.5), 1.2);
        return;
    }
    if (piece.kind == "sunspot") return glow(c, box.centre(), 0.6 * box.w, 0.5 * box.h, "#FFE296", 0.55);
    if (piece.kind == "grass") {
        for (int i = 0; i < 14; i++) leaf(c, {box.x + 12 + i * 37 % int(box.w - 20), box.y + 22 + i * 23 % int(box.h - 20)}, 0.4 * std::sin(i), 15, 5, "#8CCB86");
        return;
    }
    const Colour colour = piece.kind == "pond" ? Colour("#8FD0F0") : piece.kind == "runner" ? STYLE_D.lilac : piece.kind == "bathmat" ? STYLE_D.sky
                        : piece.kind == "mat" ? STYLE_D.butter : STYLE_D.rose;
    if (piece.kind == "bowls") {
        for (const double x : {-9.0, 11.0}) {
            cel_oval(c, box.centre() + Vec2{x, 2}, 9, 6, x < 0 ? STYLE_D.roseDeep : STYLE_D.skyDeep, 1.4);
            fill_oval(c, x < 0 ? Colour("#A8734E") : Colour("#DDF3FC"), box.centre() + Vec2{x, 1}, 6, 3.2);
        }
        return;
    }
    cel_box(c, box, piece.kind == "pond" ? 22 : 10, colour, 1.6);
    c.setLineDash({6, 5});
    c.strokeStyle = mix(colour, "#ffffff", 0.6);
    c.lineWidth = 2;
    rr(c, box.x + 7, box.y + 7, box.w - 14, box.h - 14, 7);
    c.stroke();
    c.setLineDash({});
    if (piece.kind != "pond" && piece.w * piece.h > 1) paw_print(c, box.centre(), 9, mix(colour, INK, 0.2));
}

void paint_hanging(Ctx& c, const Piece& piece) {
    const Rect wall{piece.x * C + 5, piece.y * C, piece.w * C - 10, FACE};
    if (piece.kind == "mousehole") {
        c.beginPath();
        c.arc(wall.centre().x, wall.bottom() + 1, 10, PI, TAU);
        c.closePath();
        c.fillStyle = "#4A3440";
        return c.fill();
    }
    if (piece.kind == "fencepost") return cel_box(c, {wall.centre().x - 8, wall.y - 20, 16, 50}, 6, "#D9A273", 1.6);
    if (piece.kind == "pipes") {
        for (const double y : {4.0, 13.0}) cel_box(c, {wall.x, wall.y + y, wall.w, 6}, 3, "#C7CBD8", 1.3);
        return;
    }
    const Colour colour = piece.kind == "tv" ? Colour("#6B5A78") : piece.kind == "mirror" ? Colour("#D6ECF0") : Colour("#E2A57E");
    cel_box(c, {wall.x, wall.y + 3, wall.w, piece.kind == "shelves" ? 8.0 : 19.0}, 3, colour, 1.6);
    if (piece.kind != "shelves") return;
    for (int i = 0; i < piece.w * 4; i++) {
        constexpr Colour SPINES[] = {STYLE_D.roseDeep, STYLE_D.skyDeep, STYLE_D.butterDeep, STYLE_D.mintDeep, STYLE_D.lilacDeep};
        cel_box(c, {wall.x + 5 + i * 10.0, wall.y - 8 - i % 3, 8, 12.0 + i % 3}, 1.5, SPINES[i % 5], 1.1);
    }
}

void paint_top(Ctx& c, const Furniture& f, const Rect& top, const Rect& front) {
    const Colour light = mix(f.colour, "#ffffff", 0.4);
    switch (f.top) {
        case Top::sofa:
            cel_box(c, {top.x, top.y, top.w, 0.4 * top.h}, 8, mix(f.colour, INK, 0.06), 1.5);
            for (double x = top.x + 5; x + 30 < top.right() + 6; x += 38) cel_box(c, {x, top.y + 0.34 * top.h, std::min(36.0, top.right() - x - 5), 0.58 * top.h}, 7, light, 1.3);
            break;
        case Top::bed:
            cel_box(c, {top.x + 6, top.y + 5, top.w - 12, 24}, 8, STYLE_D.cream, 1.4);
            cel_box(c, {top.x + 2, top.y + 32, top.w - 4, top.h - 34}, 9, light, 1.5);
            break;
        case Top::leaves:
            for (int i = -3; i <= 3; i++) leaf(c, top.centre() + Vec2{0, 2}, 0.42 * i, 34 - 3 * std::abs(i), 11, i % 2 ? STYLE_D.mintDeep : Colour("#6FB08F"));
            break;
        case Top::tree:
            for (const Vec2 at : {Vec2{-20, 8}, {20, 6}, {0, -14}, {2, 14}}) cel_disc(c, top.centre() + at, 27, "#8CCB96", 1.6);
            for (const Vec2 at : {Vec2{-14, 0}, {16, -8}, {4, 16}}) fill_disc(c, STYLE_D.roseDeep, top.centre() + at, 4);
            break;
        case Top::flowers:
            for (int i = 0; i * 20 + 14 < top.w; i++) {
                constexpr Colour PETALS[] = {STYLE_D.rose, "#FFFFFF", STYLE_D.lilac};
                blossom(c, {top.x + 14 + i * 20.0, top.centre().y - (i % 2 ? 6 : -2)}, 7.5, 5, PETALS[i % 3], STYLE_D.butter);
            }
            break;
        case Top::rack:
            for (double x = top.x + 6; x + 10 < top.right(); x += 17) cel_box(c, {x, top.y + 4, 12, top.h - 2}, 2, int(x) % 2 ? STYLE_D.rose : STYLE_D.sky, 1.2);
            break;
        case Top::porthole:
            cel_disc(c, front.centre() + Vec2{0, -1}, std::min(10.0, 0.42 * front.h), "#9CC7DC", 1.5);
            break;
        case Top::books:
            for (double x = front.x + 5; x + 7 < front.right(); x += 8) cel_box(c, {x, front.y + 6, 6.5, front.h - 11}, 1, int(x) % 3 ? STYLE_D.skyDeep : STYLE_D.butterDeep, 1);
            break;
        case Top::knobs:
            line(c, outline(f.colour), 1.2, {{front.centre().x, front.y + 3}, {front.centre().x, front.bottom() - 3}});
            for (const double x : {-5.0, 5.0}) fill_disc(c, STYLE_D.butterDeep, front.centre() + Vec2{x, 0}, 2);
            break;
        case Top::plain: break;
    }
}

}  // namespace

double height_of(std::string_view kind) { return furniture(kind).height; }

bool stands(const Piece& piece) { return piece.layer == Piece::Layer::object && piece.kind != "stairs"; }

bool has_seat(std::string_view kind) {
    constexpr std::string_view SEATS[] = {"bed", "single", "sofa", "armchair", "chair", "bath"};
    return std::ranges::find(SEATS, kind) != std::end(SEATS);
}

void paint_piece(Ctx& c, const Piece& piece, const PieceShow& show) {
    if (show.part == PieceShow::Part::before) return;
    if (piece.layer == Piece::Layer::wall) return paint_hanging(c, piece);
    if (!stands(piece)) return paint_flat(c, piece);
    const Furniture& f = furniture(piece.kind);
    Rect base = base_of(piece, f.inset);
    base.y += std::min(9.0, 0.4 * f.height);  // a little in front of the wall behind it
    const auto kept = c.scope();
    soft_shadow(c, base.centre().x, base.bottom() - 2, 0.56 * base.w, 7, 0.2);
    if (f.round) {
        const double rx = std::min(0.5 * base.w, 0.45 * C * piece.w), ry = 0.62 * rx, x = base.centre().x, y = base.bottom() - ry;
        shaded_part(c, [&](Ctx& c) {
            c.moveTo(x - rx, y - f.height);
            c.lineTo(x - 0.9 * rx, y);
            c.ellipse(x, y, 0.9 * rx, ry, 0, PI, 0, true);
            c.lineTo(x + rx, y - f.height);
            c.closePath();
        }, mix(f.colour, INK, 0.1), y - f.height, y + ry);
        cel_oval(c, {x, y - f.height}, rx, ry, f.colour, 1.7);
        return paint_top(c, f, {x - rx, y - f.height - ry, 2 * rx, 2 * ry}, {x - rx, y - f.height, 2 * rx, f.height});
    }
    const Rect top{base.x, base.y - f.height, base.w, base.h}, front{base.x, base.bottom() - f.height, base.w, f.height};
    cel_box(c, {front.x, front.y - 8, front.w, front.h + 8}, 6, mix(f.colour, INK, 0.14), 1.7);
    cel_box(c, top, 8, f.colour, 1.7);
    paint_top(c, f, top, front);
}

}  // namespace tuft::house
