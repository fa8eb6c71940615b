// The frames of photos: a coloured band around the picture with ornaments, some of which reach into the picture.
#include <algorithm>
#include <array>

#include "art/light.h"
#include "art/props.h"
#include "art/sky.h"
#include "den/art/photo.h"
#include "den/art/shapes.h"

namespace tuft::den {

namespace {

// ---- the band

constexpr double BAND_WIDTH = 22;   // usual width of the band at the top and on both sides
constexpr double FOOT_HEIGHT = 64;  // usual height of the band below the picture, where the caption is
constexpr double CORNER_RADIUS = 14;

// The sizes of a picture and of the frame over its edges, in units.
struct Measures {
    Vec2 size;  // size of the picture with its frame
    double band_width = BAND_WIDTH, foot_height = FOOT_HEIGHT;

    // Returns the part of the picture that stays visible.
    Rect opening() const {
        return {band_width, band_width, size.x - 2 * band_width, size.y - band_width - foot_height};
    }
    // Returns a lower corner of the opening: the left one for side −1, the right one for side 1.
    Vec2 lower_corner(double side) const {
        const Rect in = opening();
        return {in.centre().x + side * in.w / 2, in.bottom()};
    }
};

// Calls `paint(position, index)` for evenly spaced positions from one point to another, including both points. The
// spacing is as close to `distance` as possible, but there are always at least three positions.
template <class Paint>
void for_positions(Vec2 from, Vec2 to, double distance, Paint&& paint) {
    const int gaps = std::max(2, int(std::round((to - from).length() / distance)));
    for (int i = 0; i <= gaps; i++) paint(from + (to - from) * (double(i) / gaps), i);
}
// Like for_positions, but along the middle of the band at the top and on both sides.
template <class Paint>
void for_positions_on_band(const Measures& m, double distance, Paint&& paint) {
    const double middle = m.band_width / 2, left = middle, right = m.size.x - middle, bottom = m.opening().bottom();
    for_positions({left, middle}, {right, middle}, distance, paint);
    for (const double x : {left, right}) {
        for_positions({x, middle}, {x, bottom}, distance, [&](Vec2 at, int i) {
            if (i > 0) paint(at, i);  // position 0 is in the corner, which has an ornament already
        });
    }
}

// ---- shapes
// `r` is about half the width of a shape.

void heart(Ctx& c, Vec2 at, double r, Colour colour, double angle = 0) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    const auto path = [r](Ctx& c) {
        c.moveTo(0, -0.2 * r);
        c.bezierCurveTo(0, -0.85 * r, -r, -0.85 * r, -r, -0.2 * r);
        c.bezierCurveTo(-r, 0.3 * r, -0.2 * r, 0.6 * r, 0, 0.85 * r);
        c.bezierCurveTo(0.2 * r, 0.6 * r, r, 0.3 * r, r, -0.2 * r);
        c.bezierCurveTo(r, -0.85 * r, 0, -0.85 * r, 0, -0.2 * r);
        c.closePath();
    };
    cel(c, path, colour, -0.7 * r, 0.85 * r, std::clamp(0.12 * r, 1.0, 1.7));
    if (r > 6) fill_oval(c, "rgba(255,255,255,.6)", {-0.48 * r, -0.3 * r}, 0.2 * r, 0.13 * r, -0.6);
}

void shaded_star(Ctx& c, Vec2 at, double r, Colour colour, double angle = 0) {
    const auto path = [=](Ctx& c) {
        for (int i = 0; i < 10; i++) {
            const double corner_angle = angle + i * PI / 5 - PI / 2, radius = i % 2 ? 0.52 * r : r;
            c.lineTo(at.x + radius * std::cos(corner_angle), at.y + radius * std::sin(corner_angle));
        }
        c.closePath();
    };
    const auto kept = c.scoped_save();
    c.lineJoin = Join::round;
    cel(c, path, colour, at.y - r, at.y + r, std::clamp(0.13 * r, 1.0, 1.7));
}

// Draws a small cloud with a flat lower edge, whose middle is at `at`.
void flat_cloud(Ctx& c, Vec2 at, double w, Colour colour = "#FFFFFF") {
    const auto path = [=](Ctx& c) {
        c.moveTo(at.x - 0.5 * w, at.y);
        c.bezierCurveTo(at.x - 0.64 * w, at.y - 0.24 * w, at.x - 0.4 * w, at.y - 0.36 * w,
                        at.x - 0.27 * w, at.y - 0.27 * w);
        c.bezierCurveTo(at.x - 0.2 * w, at.y - 0.56 * w, at.x + 0.16 * w, at.y - 0.56 * w,
                        at.x + 0.2 * w, at.y - 0.3 * w);
        c.bezierCurveTo(at.x + 0.38 * w, at.y - 0.42 * w, at.x + 0.62 * w, at.y - 0.22 * w, at.x + 0.5 * w, at.y);
        c.closePath();
    };
    cel(c, path, colour, at.y - 0.5 * w, at.y, 1.6);
}

// ---- the ornaments of each frame
// Many are drawn on both sides of the picture. There, `side` is −1 on the left and 1 on the right.

void plain(Ctx& c, const Measures& m) {
    for (const double side : {-1.0, 1.0}) {
        const Vec2 at{m.size.x / 2 + side * (m.size.x / 2 - 32), m.size.y - m.foot_height / 2};
        paw_print(c, at, 9, PALETTE.rose, 0.3 * side);
    }
}

void hearts(Ctx& c, const Measures& m) {
    for_positions_on_band(m, 25, [&](Vec2 at, int i) {
        if (i % 2) heart(c, at, 5, "#FFF6EC");
        else heart(c, at, 7.5, PALETTE.rose_deep);
    });
    for (const double side : {-1.0, 1.0}) {
        const Vec2 corner = m.lower_corner(side);
        heart(c, corner + Vec2{-24 * side, -2}, 11, PALETTE.rose, -0.25 * side);
        heart(c, corner + Vec2{2 * side, -22}, 12, "#F7C9C6", 0.3 * side);
        heart(c, corner + Vec2{-1 * side, 2}, 18, PALETTE.rose_deep, 0.15 * side);
    }
}

void bunting(Ctx& c, const Measures& m) {
    constexpr std::array FLAGS = {PALETTE.rose, PALETTE.butter, PALETTE.sky_deep, PALETTE.lilac_deep,
                                  PALETTE.mint_deep};
    const auto flag_colour = [&](int i) { return FLAGS[size_t(i) % FLAGS.size()]; };
    for_positions_on_band(m, 17, [&](Vec2 at, int i) { fill_disc(c, flag_colour(i).with_alpha(0.75f), at, 3); });

    // Cords with flags hang side by side from the upper edge.
    const Rect in = m.opening();
    const int cords = std::max(1, int(std::round(in.w / 240)));
    const double cord_width = in.w / cords;
    int flag = 0;
    for (int i = 0; i < cords; i++) {
        const Vec2 left{in.x + i * cord_width, in.y + 2}, right{in.x + (i + 1) * cord_width, in.y + 2};
        const Curve curve = hanging_curve(left, right, 0.13 * cord_width);
        const int flags = std::max(3, int(cord_width / 34));
        for (int k = 0; k < flags; k++) {
            const double t = (k + 0.5) / flags;
            const Vec2 at = curve.at(t), direction = curve.direction(t);
            const auto kept = c.scoped_save();
            c.translate(at.x, at.y);
            c.rotate(std::atan2(direction.y, direction.x));
            c.lineJoin = Join::round;
            cel_polygon(c, {{-12, 0}, {12, 0}, {0, 25}}, flag_colour(flag), 1.6);
            flag++;
        }
        cord(c, curve, "#A9745A", 2);
    }
    for (int i = 0; i <= cords; i++) heart(c, {in.x + i * cord_width, in.y + 2}, 8, PALETTE.rose_deep);
}

// Draws three flowers with leaves in a corner of the opening. `side` is −1 in a corner on the right, and `up` is −1 in
// an upper corner, to mirror the flowers.
void corner_flowers(Ctx& c, Vec2 corner, double side, double up, const std::array<Colour, 3>& colours) {
    const auto kept = c.scoped_save();
    c.translate(corner.x, corner.y);
    c.scale(1.35 * side, 1.35 * up);
    constexpr Colour PALE_GREEN = "#9FD3AE";
    struct Leaf { double angle, length; Colour colour = PALE_GREEN; };
    for (const Leaf& one : {Leaf{0.55, 34}, {1.1, 40, PALETTE.mint_deep}, {1.65, 30}, {0, 40}, {-0.45, 28}})
        leaf(c, {-2, 2}, one.angle, one.length, 13, one.colour);
    blossom(c, {28, -8}, 11, 5, colours[1], PALETTE.butter, 0.3);
    blossom(c, {7, -29}, 12, 6, colours[2], PALETTE.butter_deep, 0.1);
    blossom(c, {3, -2}, 18, 6, colours[0], PALETTE.butter_deep);
}

void garden(Ctx& c, const Measures& m) {
    for_positions_on_band(m, 30, [&](Vec2 at, int i) {
        const bool is_odd = i % 2, is_at_top = at.y < m.band_width;
        const double angle_at_top = is_odd ? 1.1 : 2.0, angle_at_side = is_odd ? 0.5 : -0.5;
        leaf(c, at, is_at_top ? angle_at_top : angle_at_side, 13, 6, is_odd ? PALETTE.mint_deep : Colour("#A9D9B8"));
    });
    const Rect in = m.opening();
    corner_flowers(c, {in.x, in.bottom()}, 1, 1, {"#FFFDF8", PALETTE.rose, PALETTE.lilac_deep});
    corner_flowers(c, {in.right(), in.bottom()}, -1, 1, {PALETTE.rose, "#FFFDF8", PALETTE.butter});
    corner_flowers(c, {in.x, in.y}, 1, -1, {PALETTE.lilac_deep, PALETTE.butter, "#FFFDF8"});
    corner_flowers(c, {in.right(), in.y}, -1, -1, {PALETTE.butter, PALETTE.lilac_deep, PALETTE.rose});
}

void stars(Ctx& c, const Measures& m) {
    constexpr Colour PALE_YELLOW = "#FFF1C4";
    for_positions_on_band(m, 24, [&](Vec2 at, int i) {
        if (i % 2) fill_disc(c, "#FFFDF8", at, 2.6);
        else shaded_star(c, at, 7.5, PALETTE.butter_deep, 0.2 * i);
    });
    // Stars hang on threads from the upper edge. The threads are shorter in the middle, to leave room for a head.
    const Rect in = m.opening();
    constexpr double THREAD_LENGTHS[] = {46, 22, 62, 30};
    for_positions({in.x + 26, in.y}, {in.right() - 26, in.y}, 50, [&](Vec2 at, int i) {
        const double half_width = in.w / 2, from_middle = std::abs(at.x - in.centre().x) / half_width;  // 0 to 1
        const double length = THREAD_LENGTHS[i % 4] * (0.35 + 0.65 * from_middle);
        line(c, "rgba(255,253,248,.85)", 1.4, {at, at + Vec2{0, length}});
        const Vec2 star_at = at + Vec2{0, length + 6};
        shaded_star(c, star_at, i % 2 ? 8 : 11, i % 2 ? PALE_YELLOW : PALETTE.butter, 0.15 * (i % 3 - 1));
    });
    for (const double side : {-1.0, 1.0}) {
        const Vec2 corner = m.lower_corner(side);
        shaded_star(c, corner + Vec2{-28 * side, 2}, 11, PALE_YELLOW, 0.3);
        shaded_star(c, corner + Vec2{1 * side, -28}, 10, PALETTE.butter, -0.2);
        shaded_star(c, corner, 20, PALETTE.butter_deep, 0.12 * side);
    }
}

void moon_on_cloud(Ctx& c, const Rect& in) {
    const Vec2 moon{in.right() - 42, in.y + 40};
    const auto crescent = [&](Ctx& c) {
        c.arc(moon.x, moon.y, 24, 0.35 * PI, 1.65 * PI);
        c.quadraticCurveTo(moon.x - 12, moon.y, moon.x + 24 * std::cos(0.35 * PI), moon.y + 24 * std::sin(0.35 * PI));
        c.closePath();
    };
    cel(c, crescent, PALETTE.butter, moon.y - 24, moon.y + 24, 1.7);
    flat_cloud(c, moon + Vec2{6, 32}, 46);
}

void clouds(Ctx& c, const Measures& m) {
    for_positions_on_band(m, 34, [&](Vec2 at, int i) {
        if (i % 2) shaded_star(c, at, 4.5, "#FFF1C4");
        else cloud(c, at, 0.34);
    });
    for (const double side : {-1.0, 1.0}) {
        const Vec2 below_corner = m.lower_corner(side) + Vec2{0, 10};
        flat_cloud(c, below_corner + Vec2{-52 * side, 0}, 52, "#EAF5FC");
        flat_cloud(c, below_corner + Vec2{-6 * side, 2}, 74);
    }
    moon_on_cloud(c, m.opening());
}

// Draws "Zzz" beside the sleeping moon. The letters move up and down.
void moving_letters(Ctx& c, const Measures& m, double t) {
    const Rect in = m.opening();
    c.textAlign = Align::center;
    c.lineJoin = Join::round;
    for (int i = 0; i < 3; i++) {
        const std::string_view letter = i < 2 ? "z" : "Z";
        const Vec2 at{in.right() - 84 - 17 * i, in.y + 44 - 9 * i + 2.5 * std::sin(2 * t + i)};
        c.font = Font(16 + 4 * i, 700);
        c.strokeStyle = "#FFFDF8";
        c.lineWidth = 4;
        c.strokeText(letter, at.x, at.y);
        c.fillStyle = PALETTE.plum;
        c.fillText(letter, at.x, at.y);
    }
}

// Returns how far the left branch reaches into the picture, in units.
double branch_length(const Rect& opening) { return 0.36 * opening.w; }

void branches(Ctx& c, const Measures& m) {
    for_positions_on_band(m, 26, [&](Vec2 at, int i) {
        if (i % 2) fill_disc(c, PALETTE.sky_deep.with_alpha(0.6f), at, 2.6);
        else leaf(c, at + Vec2{0, 5}, 0.5 * (i % 4 - 1), 11, 6, PALETTE.mint_deep);
    });

    const auto branch = [&](Vec2 from, Vec2 control_point, Vec2 to) {
        const auto kept = c.scoped_save();
        c.lineCap = Cap::round;
        c.beginPath();
        c.moveTo(from.x, from.y);
        c.quadraticCurveTo(control_point.x, control_point.y, to.x, to.y);
        stroke_outlined(c, "#B98562", 7, 1.6);
    };
    const Rect in = m.opening();
    const double length = branch_length(in), left = in.x, right = in.right(), top = in.y;
    branch({left - 2, top + 74}, {left + 0.5 * length, top + 58}, {left + length, top + 66});
    branch({right + 2, top + 112}, {right - 0.4 * length, top + 100}, {right - 0.72 * length, top + 106});

    const auto add_leaf = [&](double x, double y, double angle) {
        leaf(c, {x, top + y}, angle, 22, 11, PALETTE.mint_deep);
    };
    add_leaf(left + 0.3 * length, 66, 2.4);
    add_leaf(left + 1 * length, 66, 1.2);
    add_leaf(left + 0.98 * length, 66, 2.2);
    add_leaf(left + 0.62 * length, 62, 0.3);
    add_leaf(right - 0.7 * length, 106, -1.2);
    add_leaf(right - 0.68 * length, 107, -2.2);
    add_leaf(right - 0.3 * length, 106, 3.4);
}

// Draws three birds on the branches. Now and then each of them pecks.
void moving_birds(Ctx& c, const Measures& m, double t) {
    const Rect in = m.opening();
    const double length = branch_length(in);
    struct Bird {
        Vec2 feet;
        int dir;            // 1 faces right, −1 left
        Plumage plumage;
        double phase;       // differs for each bird, so that they don't peck at the same time
    };
    const Bird birds[] = {
        {{in.x + 0.22 * length, in.y + 63}, 1, ROSE_BIRD, 0},
        {{in.x + 0.78 * length, in.y + 60}, -1, BLUE_TIT, 1.4},
        {{in.right() - 0.42 * length, in.y + 100}, -1, {PALETTE.butter, PALETTE.butter_deep, PALETTE.cream}, 2.9},
    };
    for (const Bird& one : birds) {
        const auto kept = c.scoped_save();
        c.translate(one.feet.x, one.feet.y);
        c.scale(2.1);
        const BirdPose pose = std::sin(1.3 * t + one.phase) > 0.8 ? BirdPose::pecks : BirdPose::stands;
        const uint64_t key = hash_of("perched", pose, one.phase);
        draw_cached(c, key, [&] { bird(c, {0, -8.5}, pose, one.dir, one.plumage); });
    }
}

void gold(Ctx& c, const Measures& m) {
    constexpr Colour DARK_GOLD = "#D99A3A", PALE_GOLD = "#FFF3C9";
    const auto stroke_box = [&](const Rect& box, double r, Colour colour, double width) {
        c.strokeStyle = colour;
        c.lineWidth = width;
        rounded_rect_path(c, box.x, box.y, box.w, box.h, r);
        c.stroke();
    };
    const Rect in = m.opening();
    stroke_box({3, 3, m.size.x - 2 * 3, m.size.y - 2 * 3}, 10, DARK_GOLD, 2);
    stroke_box({6.5, 6.5, m.size.x - 2 * 6.5, m.size.y - 2 * 6.5}, 9, PALE_GOLD, 2.5);
    stroke_box({in.x - 5, in.y - 5, in.w + 10, in.h + 10}, CORNER_RADIUS + 4, DARK_GOLD, 2);

    // a rosette with a heart in each corner
    for (const Vec2 corner : {Vec2{in.x, in.y}, {in.right(), in.y}, {in.x, in.bottom()}, {in.right(), in.bottom()}}) {
        blossom(c, corner, 21, 8, "#FFE39A", "#E9AE45", 0.2);
        heart(c, corner + Vec2{0, 0.5}, 5.5, PALETTE.rose_deep);
    }
    // a bow with a heart at the top
    const Vec2 top{m.size.x / 2, in.y + 2};
    for (const double side : {-1.0, 1.0}) {
        // the end of the ribbon, and the loop
        const Vec2 inner{6 * side, 4}, outer{26 * side, 20}, notch{22 * side, 28}, lowest{14 * side, 27};
        cel_polygon(c, {top + inner, top + outer, top + notch, top + lowest}, PALETTE.rose_deep, 1.6);
        cel_oval(c, top + Vec2{22 * side, 0}, 17, 10, PALETTE.rose, 1.7, 0.25 * side);
    }
    heart(c, top + Vec2{0, 1}, 15, PALETTE.rose_deep);
}

// ---- the frames

struct FrameArt {
    std::string_view id;
    Colour top_colour, bottom_colour;          // gradient of the band
    void (*ornaments)(Ctx&, const Measures&);  // drawn once, and then from the cache
    void (*moving_ornaments)(Ctx&, const Measures&, double t) = nullptr;  // drawn again in every frame
    double band_width = BAND_WIDTH, foot_height = FOOT_HEIGHT;
};
constexpr FrameArt FRAMES[] = {
    {"plain",   "#FFFEFB",  "#FAF1E6", plain, nullptr, 16, 72},
    {"hearts",  "#FDE4E2",  "#F8CFCC", hearts},
    {"bunting", "#FFFAF2",  "#FBEBDA", bunting},
    {"garden",  "#EAF7EF",  "#CDEADA", garden},
    {"stars",   "#FFF0C2",  "#FFDF94", stars},
    {"clouds",  "#E9F5FC",  "#C6E3F4", clouds, moving_letters},
    {"birds",   "#FFFAF2",  "#E4F1E4", branches, moving_birds},
    {"gold",    "#FFE9AE",  "#F2BE5C", gold},
};

void draw_band(Ctx& c, const FrameArt& art, const Measures& m) {
    const Rect in = m.opening();
    // The frame casts a soft shadow on the picture: several pale lines of different widths.
    for (const auto& [width, alpha] : {std::pair(9.0, 0.05), {5.0, 0.08}, {2.0, 0.1}}) {
        c.strokeStyle = shadow_colour(alpha);
        c.lineWidth = width;
        rounded_rect_path(c, in.x, in.y + 1, in.w, in.h, CORNER_RADIUS);
        c.stroke();
    }
    c.fillStyle = vertical_gradient(0, m.size.y, {{0, art.top_colour}, {1, art.bottom_colour}});
    c.beginPath();
    c.rect(-1, -1, m.size.x + 2, m.size.y + 2);
    c.roundRect(in.x, in.y, in.w, in.h, CORNER_RADIUS);
    c.fill(FillRule::evenodd);
    c.strokeStyle = mix(art.bottom_colour, INK, 0.35);
    c.lineWidth = 1.7;
    rounded_rect_path(c, in.x, in.y, in.w, in.h, CORNER_RADIUS);
    c.stroke();
}

void draw_caption(Ctx& c, const Measures& m, const std::string& caption) {
    if (caption.empty()) return;
    constexpr double MAX_FONT_SIZE = 22;
    constexpr double SIDE_GAP = 50;  // stays free for the ornaments in the lower corners
    c.font = Font(MAX_FONT_SIZE, 700);
    const double max_width = m.size.x - 2 * SIDE_GAP, width = c.measureText(caption).width;
    if (width > max_width) c.font = Font(std::floor(MAX_FONT_SIZE * max_width / width), 700);
    c.fillStyle = PALETTE.plum;
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(caption, m.size.x / 2, m.size.y - m.foot_height / 2);
}

}  // namespace

void draw_photo_frame(Ctx& c, std::string_view id, Vec2 size, const std::string& caption, double t) {
    const auto art = std::ranges::find(FRAMES, id, &FrameArt::id);
    if (art == std::end(FRAMES)) return;
    const Measures measures{size, art->band_width, art->foot_height};
    const auto kept = c.scoped_save();
    draw_cached(c, hash_of("photo frame", id, size.x, size.y, caption), [&] {
        draw_band(c, *art, measures);
        art->ornaments(c, measures);
        draw_caption(c, measures, caption);
    });
    if (art->moving_ornaments) art->moving_ornaments(c, measures, t);
}

}  // namespace tuft::den
