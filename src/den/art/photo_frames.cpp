#include <algorithm>
#include <array>

#include "art/light.h"
#include "art/props.h"
#include "art/sky.h"
#include "den/art/photo.h"
#include "den/art/shapes.h"

namespace tuft::den {

namespace {

// Where a frame's ornaments go. All are painted for a band of this width; a small picture gets a smaller frame.
constexpr double SIDE = 22, FOOT = 64, CORNERS = 14;

struct Field {
    Vec2 size;  // of the whole picture
    double side = SIDE, foot = FOOT;
    Rect opening() const { return {side, side, size.x - 2 * side, size.y - side - foot}; }
};

// `paint` gets places from one end to the other, about `apart` apart and evenly spread, and their numbers.
template <class Paint>
void spread(Vec2 from, Vec2 to, double apart, Paint&& paint) {
    const int count = std::max(2, int(std::round((to - from).length() / apart)));
    for (int i = 0; i <= count; i++) paint(from + (to - from) * (double(i) / count), i);
}
// The same along the upper edge and both sides, in the middle of the band, beginning in the upper corners.
template <class Paint>
void spread_around(const Field& f, double apart, Paint&& paint) {
    const double m = f.side / 2, l = m, r = f.size.x - m, low = f.opening().bottom();
    spread({l, m}, {r, m}, apart, paint);
    for (const double x : {l, r}) spread({x, m}, {x, low}, apart, [&](Vec2 at, int i) { if (i) paint(at, i); });
}

void heart_of(Ctx& c, Vec2 at, double s, Colour colour, double turned = 0) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(turned);
    const auto path = [s](Ctx& c) {
        c.moveTo(0, -0.2 * s);
        c.bezierCurveTo(0, -0.85 * s, -s, -0.85 * s, -s, -0.2 * s);
        c.bezierCurveTo(-s, 0.3 * s, -0.2 * s, 0.6 * s, 0, 0.85 * s);
        c.bezierCurveTo(0.2 * s, 0.6 * s, s, 0.3 * s, s, -0.2 * s);
        c.bezierCurveTo(s, -0.85 * s, 0, -0.85 * s, 0, -0.2 * s);
        c.closePath();
    };
    cel(c, path, colour, -0.7 * s, 0.85 * s, std::clamp(0.12 * s, 1.0, 1.7));
    if (s > 6) fill_oval(c, "rgba(255,255,255,.6)", {-0.48 * s, -0.3 * s}, 0.2 * s, 0.13 * s, -0.6);
}

void star_of(Ctx& c, Vec2 at, double r, Colour colour, double turned = 0) {
    const auto path = [=](Ctx& c) {
        for (int i = 0; i < 10; i++) {
            const double angle = turned + i * PI / 5 - PI / 2, reach = i % 2 ? 0.52 * r : r;
            c.lineTo(at.x + reach * std::cos(angle), at.y + reach * std::sin(angle));
        }
        c.closePath();
    };
    const auto kept = c.scoped_save();
    c.lineJoin = Join::round;
    cel(c, path, colour, at.y - r, at.y + r, std::clamp(0.13 * r, 1.0, 1.7));
}

// ---- the frames: what lies on their bands and reaches into the picture

void plain(Ctx& c, const Field& f) {
    for (const double side : {-1.0, 1.0}) paw_print(c, {f.size.x / 2 + side * (f.size.x / 2 - 32), f.size.y - f.foot / 2}, 9, PALETTE.rose, 0.3 * side);
}

void hearts(Ctx& c, const Field& f) {
    spread_around(f, 25, [&](Vec2 at, int i) { i % 2 ? heart_of(c, at, 5, "#FFF6EC") : heart_of(c, at, 7.5, PALETTE.rose_deep); });
    const Rect in = f.opening();
    for (const double side : {-1.0, 1.0}) {
        const Vec2 corner{in.centre().x + side * in.w / 2, in.bottom()};
        heart_of(c, corner + Vec2{-24 * side, -2}, 11, PALETTE.rose, -0.25 * side);
        heart_of(c, corner + Vec2{2 * side, -22}, 12, "#F7C9C6", 0.3 * side);
        heart_of(c, corner + Vec2{-1 * side, 2}, 18, PALETTE.rose_deep, 0.15 * side);
    }
}

void bunting(Ctx& c, const Field& f) {
    constexpr std::array FLAGS = {PALETTE.rose, PALETTE.butter, PALETTE.sky_deep, PALETTE.lilac_deep, PALETTE.mint_deep};
    spread_around(f, 17, [&](Vec2 at, int i) { fill_disc(c, FLAGS[size_t(i) % 5].with_alpha(0.75f), at, 3); });
    const Rect in = f.opening();
    const int swags = std::max(1, int(std::round(in.w / 240)));
    const double w = in.w / swags;
    int flag = 0;
    for (int i = 0; i < swags; i++) {
        const Curve rope = hanging_curve({in.x + i * w, in.y + 2}, {in.x + (i + 1) * w, in.y + 2}, 0.13 * w);
        const int count = std::max(3, int(w / 34));
        for (int k = 0; k < count; k++) {
            const double t = (k + 0.5) / count;
            const Vec2 at = rope.at(t), way = rope.direction(t);
            const auto kept = c.scoped_save();
            c.translate(at.x, at.y);
            c.rotate(std::atan2(way.y, way.x));
            c.lineJoin = Join::round;
            cel_polygon(c, {{-12, 0}, {12, 0}, {0, 25}}, FLAGS[size_t(flag++) % 5], 1.6);
        }
        cord(c, rope, "#A9745A", 2);
    }
    for (int i = 0; i <= swags; i++) heart_of(c, {in.x + i * w, in.y + 2}, 8, PALETTE.rose_deep);
}

void posy(Ctx& c, Vec2 at, double side, double up, const std::array<Colour, 3>& colours) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(1.35 * side, 1.35 * up);
    for (const auto& [turned, length] : {std::pair(0.55, 34.0), {1.1, 40.0}, {1.65, 30.0}, {0.0, 40.0}, {-0.45, 28.0}})
        leaf(c, {-2, 2}, turned, length, 13, turned > 0.8 && turned < 1.3 ? PALETTE.mint_deep : Colour("#9FD3AE"));
    blossom(c, {28, -8}, 11, 5, colours[1], PALETTE.butter, 0.3);
    blossom(c, {7, -29}, 12, 6, colours[2], PALETTE.butter_deep, 0.1);
    blossom(c, {3, -2}, 18, 6, colours[0], PALETTE.butter_deep);
}

void garden(Ctx& c, const Field& f) {
    const Rect in = f.opening();
    spread_around(f, 30, [&](Vec2 at, int i) {
        const bool flat = at.y < f.side;
        leaf(c, at, flat ? (i % 2 ? 1.1 : 2.0) : (i % 2 ? 0.5 : -0.5), 13, 6, i % 2 ? PALETTE.mint_deep : Colour("#A9D9B8"));
    });
    posy(c, {in.x, in.bottom()}, 1, 1, {"#FFFDF8", PALETTE.rose, PALETTE.lilac_deep});
    posy(c, {in.right(), in.bottom()}, -1, 1, {PALETTE.rose, "#FFFDF8", PALETTE.butter});
    posy(c, {in.x, in.y}, 1, -1, {PALETTE.lilac_deep, PALETTE.butter, "#FFFDF8"});
    posy(c, {in.right(), in.y}, -1, -1, {PALETTE.butter, PALETTE.lilac_deep, PALETTE.rose});
}

void stars(Ctx& c, const Field& f) {
    spread_around(f, 24, [&](Vec2 at, int i) {
        if (i % 2) fill_disc(c, "#FFFDF8", at, 2.6);
        else star_of(c, at, 7.5, PALETTE.butter_deep, 0.2 * i);
    });
    const Rect in = f.opening();
    // A mobile: stars on threads, long and short.
    constexpr double LONG[] = {46, 22, 62, 30};
    spread({in.x + 26, in.y}, {in.right() - 26, in.y}, 50, [&](Vec2 at, int i) {
        const double half = in.w / 2, away = std::abs(at.x - in.centre().x) / half;
        const double hangs = LONG[i % 4] * (0.35 + 0.65 * away);  // over the middle there's room for a head
        line(c, "rgba(255,253,248,.85)", 1.4, {at, at + Vec2{0, hangs}});
        star_of(c, at + Vec2{0, hangs + 6}, i % 2 ? 8 : 11, i % 2 ? Colour("#FFF1C4") : PALETTE.butter, 0.15 * (i % 3 - 1));
    });
    for (const double side : {-1.0, 1.0}) {
        const Vec2 corner{in.centre().x + side * in.w / 2, in.bottom()};
        star_of(c, corner + Vec2{-28 * side, 2}, 11, "#FFF1C4", 0.3);
        star_of(c, corner + Vec2{1 * side, -28}, 10, PALETTE.butter, -0.2);
        star_of(c, corner, 20, PALETTE.butter_deep, 0.12 * side);
    }
}

// A puff of cloud with a flat foot, shaded like a thing.
void puff(Ctx& c, Vec2 at, double w, Colour colour = "#FFFFFF") {
    const auto path = [=](Ctx& c) {
        c.moveTo(at.x - 0.5 * w, at.y);
        c.bezierCurveTo(at.x - 0.64 * w, at.y - 0.24 * w, at.x - 0.4 * w, at.y - 0.36 * w, at.x - 0.27 * w, at.y - 0.27 * w);
        c.bezierCurveTo(at.x - 0.2 * w, at.y - 0.56 * w, at.x + 0.16 * w, at.y - 0.56 * w, at.x + 0.2 * w, at.y - 0.3 * w);
        c.bezierCurveTo(at.x + 0.38 * w, at.y - 0.42 * w, at.x + 0.62 * w, at.y - 0.22 * w, at.x + 0.5 * w, at.y);
        c.closePath();
    };
    cel(c, path, colour, at.y - 0.5 * w, at.y, 1.6);
}

void clouds(Ctx& c, const Field& f) {
    spread_around(f, 34, [&](Vec2 at, int i) { i % 2 ? star_of(c, at, 4.5, "#FFF1C4") : cloud(c, at, 0.34); });
    const Rect in = f.opening();
    for (const double side : {-1.0, 1.0}) {
        const Vec2 corner{in.centre().x + side * in.w / 2, in.bottom() + 10};
        puff(c, corner + Vec2{-52 * side, 0}, 52, "#EAF5FC");
        puff(c, corner + Vec2{-6 * side, 2}, 74);
    }
    // The moon sleeps, too.
    const Vec2 moon{in.right() - 42, in.y + 40};
    const auto crescent = [&](Ctx& c) {
        c.arc(moon.x, moon.y, 24, 0.35 * PI, 1.65 * PI);
        c.quadraticCurveTo(moon.x - 12, moon.y, moon.x + 24 * std::cos(0.35 * PI), moon.y + 24 * std::sin(0.35 * PI));
        c.closePath();
    };
    cel(c, crescent, PALETTE.butter, moon.y - 24, moon.y + 24, 1.7);
    puff(c, moon + Vec2{6, 32}, 46);
}

void clouds_live(Ctx& c, const Field& f, double t) {
    const Rect in = f.opening();
    c.textAlign = Align::center;
    c.lineJoin = Join::round;
    for (int i = 0; i < 3; i++) {
        const Vec2 at{in.right() - 84 - 17 * i, in.y + 44 - 9 * i + 2.5 * std::sin(2 * t + i)};
        c.font = Font(16 + 4 * i, 700);
        c.strokeStyle = "#FFFDF8";
        c.lineWidth = 4;
        c.strokeText(i < 2 ? "z" : "Z", at.x, at.y);
        c.fillStyle = PALETTE.plum;
        c.fillText(i < 2 ? "z" : "Z", at.x, at.y);
    }
}

void birds(Ctx& c, const Field& f) {
    const Rect in = f.opening();
    spread_around(f, 26, [&](Vec2 at, int i) {
        if (i % 2) fill_disc(c, PALETTE.sky_deep.with_alpha(0.6f), at, 2.6);
        else leaf(c, at + Vec2{0, 5}, 0.5 * (i % 4 - 1), 11, 6, PALETTE.mint_deep);
    });
    // A branch grows in from each side.
    constexpr Colour BARK = "#B98562";
    const auto branch = [&](Vec2 from, Vec2 middle, Vec2 to) {
        const auto kept = c.scoped_save();
        c.lineCap = Cap::round;
        c.beginPath();
        c.moveTo(from.x, from.y);
        c.quadraticCurveTo(middle.x, middle.y, to.x, to.y);
        stroke_outlined(c, BARK, 7, 1.6);
    };
    const double reach = 0.36 * in.w;
    branch({in.x - 2, in.y + 74}, {in.x + 0.5 * reach, in.y + 58}, {in.x + reach, in.y + 66});
    branch({in.right() + 2, in.y + 112}, {in.right() - 0.4 * reach, in.y + 100}, {in.right() - 0.72 * reach, in.y + 106});
    struct Leaf { double from_left, from_right, down, turned; };  // beside the picture's edge, in shares of a branch
    constexpr Leaf LEAVES[] = {{0.3, 0, 66, 2.4}, {1, 0, 66, 1.2}, {0.98, 0, 66, 2.2}, {0.62, 0, 62, 0.3}, {0, 0.7, 106, -1.2}, {0, 0.68, 107, -2.2}, {0, 0.3, 106, 3.4}};
    for (const Leaf& one : LEAVES) {
        const double x = one.from_right > 0 ? in.right() - one.from_right * reach : in.x + one.from_left * reach;
        leaf(c, {x, in.y + one.down}, one.turned, 22, 11, PALETTE.mint_deep);
    }
}

void birds_live(Ctx& c, const Field& f, double t) {
    const Rect in = f.opening();
    const double reach = 0.36 * in.w;
    struct Perch { Vec2 foot; int dir; Plumage plumage; double late; };
    const Perch perches[] = {
        {{in.x + 0.22 * reach, in.y + 63}, 1, ROSE_BIRD, 0},
        {{in.x + 0.78 * reach, in.y + 60}, -1, BLUE_TIT, 1.4},
        {{in.right() - 0.42 * reach, in.y + 100}, -1, {PALETTE.butter, PALETTE.butter_deep, PALETTE.cream}, 2.9},
    };
    for (const Perch& one : perches) {
        const auto kept = c.scoped_save();
        c.translate(one.foot.x, one.foot.y);
        c.scale(2.1);
        const BirdPose pose = std::sin(1.3 * t + one.late) > 0.8 ? BirdPose::pecks : BirdPose::stands;
        draw_cached(c, hash_of("perched", pose, one.late), [&] { bird(c, {0, -8.5}, pose, one.dir, one.plumage); });
    }
}

void gold(Ctx& c, const Field& f) {
    const Rect in = f.opening();
    const auto edge = [&](double inset, double r, Colour colour, double width) {
        c.strokeStyle = colour;
        c.lineWidth = width;
        rounded_rect_path(c, inset, inset, f.size.x - 2 * inset, f.size.y - 2 * inset, r);
        c.stroke();
    };
    edge(3, 10, "#D99A3A", 2);
    edge(6.5, 9, "#FFF3C9", 2.5);
    c.strokeStyle = "#D99A3A";
    c.lineWidth = 2;
    rounded_rect_path(c, in.x - 5, in.y - 5, in.w + 10, in.h + 10, CORNERS + 4);
    c.stroke();
    // A rosette in each corner, and the two of them, as a heart, at the top.
    for (const Vec2 at : {Vec2{in.x, in.y}, {in.right(), in.y}, {in.x, in.bottom()}, {in.right(), in.bottom()}}) {
        blossom(c, at, 21, 8, "#FFE39A", "#E9AE45", 0.2);
        heart_of(c, at + Vec2{0, 0.5}, 5.5, PALETTE.rose_deep);
    }
    const Vec2 top{f.size.x / 2, in.y + 2};
    for (const double side : {-1.0, 1.0}) {
        cel_polygon(c, {top + Vec2{6 * side, 4}, top + Vec2{26 * side, 20}, top + Vec2{22 * side, 28}, top + Vec2{14 * side, 27}}, PALETTE.rose_deep, 1.6);
        cel_oval(c, top + Vec2{22 * side, 0}, 17, 10, PALETTE.rose, 1.7, 0.25 * side);
    }
    heart_of(c, top + Vec2{0, 1}, 15, PALETTE.rose_deep);
}

// ---- the table

struct FrameArt {
    std::string_view id;
    Colour light, paper;                                 // of the band, from top to bottom
    void (*ornaments)(Ctx&, const Field&);
    void (*live)(Ctx&, const Field&, double t) = nullptr;  // those that move
    double side = SIDE, foot = FOOT;
};
constexpr FrameArt FRAMES[] = {
    {"plain",   "#FFFEFB",  "#FAF1E6", plain, nullptr, 16, 72},
    {"hearts",  "#FDE4E2",  "#F8CFCC", hearts},
    {"bunting", "#FFFAF2",  "#FBEBDA", bunting},
    {"garden",  "#EAF7EF",  "#CDEADA", garden},
    {"stars",   "#FFF0C2",  "#FFDF94", stars},
    {"clouds",  "#E9F5FC",  "#C6E3F4", clouds, clouds_live},
    {"birds",   "#FFFAF2",  "#E4F1E4", birds, birds_live},
    {"gold",    "#FFE9AE",  "#F2BE5C", gold},
};

void draw_band(Ctx& c, const FrameArt& art, const Field& f) {
    const Rect in = f.opening();
    // The picture lies a little deeper than its frame.
    for (const auto& [width, alpha] : {std::pair(9.0, 0.05), {5.0, 0.08}, {2.0, 0.1}}) {
        c.strokeStyle = shadow_colour(alpha);
        c.lineWidth = width;
        rounded_rect_path(c, in.x, in.y + 1, in.w, in.h, CORNERS);
        c.stroke();
    }
    c.fillStyle = vertical_gradient(0, f.size.y, {{0, art.light}, {1, art.paper}});
    c.beginPath();
    c.rect(-1, -1, f.size.x + 2, f.size.y + 2);
    c.roundRect(in.x, in.y, in.w, in.h, CORNERS);
    c.fill(FillRule::evenodd);
    c.strokeStyle = mix(art.paper, INK, 0.35);
    c.lineWidth = 1.7;
    rounded_rect_path(c, in.x, in.y, in.w, in.h, CORNERS);
    c.stroke();
}

void draw_caption(Ctx& c, const Field& f, const std::string& caption) {
    if (caption.empty()) return;
    constexpr double LARGEST = 22, BESIDE = 50;  // what stands in the lower corners
    c.font = Font(LARGEST, 700);
    const double room = f.size.x - 2 * BESIDE, width = c.measureText(caption).width;
    if (width > room) c.font = Font(std::floor(LARGEST * room / width), 700);
    c.fillStyle = PALETTE.plum;
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(caption, f.size.x / 2, f.size.y - f.foot / 2);
}

}  // namespace

void draw_photo_frame(Ctx& c, std::string_view id, Vec2 size, const std::string& caption, double t) {
    const auto art = std::ranges::find(FRAMES, id, &FrameArt::id);
    if (art == std::end(FRAMES)) return;
    const Field field{size, art->side, art->foot};
    const auto kept = c.scoped_save();
    draw_cached(c, hash_of("photo frame", id, size.x, size.y, caption), [&] {
        draw_band(c, *art, field);
        art->ornaments(c, field);
        draw_caption(c, field, caption);
    });
    if (art->live) art->live(c, field, t);
}

}  // namespace tuft::den
