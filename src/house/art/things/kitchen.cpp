// The kitchen.
#include "art/props.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

// Fitted cupboards take one colour in a house.
static Colour paintwork(const PieceView& view) {
    static constexpr Colour PAINTS[] = {"#D79A6A", "#A9D6C4", "#B4D5EA", "#F2C6BE", "#F3E6D6"};
    return view.choose_for_house(PAINTS, "kitchen");
}

static constexpr Colour STONE = "#F7F1EA";

// A worktop on cupboards: `n` doors side by side.
static void unit(Ctx& c, const PieceView& view, int n) {
    const Rect front = view.front(), top = view.top();
    const Colour paint = paintwork(view);
    contact_shadow(c, view.floor());
    cel_box(c, {front.x + 1, front.y - 6, front.w - 2, front.h + 6}, 3, mix(paint, INK, 0.06), 1.6, [&](Ctx& c) {
        fill_box(c, mix(paint, INK, 0.5), {front.x, -3.4, front.w, 4}, 0);  // it stands back at the foot
        const double w = (front.w - 6) / n;
        for (int i = 0; i < n; i++) {
            const Rect door = {front.x + 3 + i * w + 1.2, front.y + 5, w - 2.4, front.h - 11};
            panel(c, door, paint);
            handle(c, {door.centre().x, door.y + 3.6}, std::min(4.0, 0.2 * door.w));
        }
        fill_box(c, shadow_colour(0.24), {front.x, front.y, front.w, 4}, 0);
    });
    cel_box(c, {top.x - 1, top.y, top.w + 2, top.h + 2.5}, 3.5, STONE, 1.6, [&](Ctx& c) {
        for (int i = 0; i < int(view.w * view.d / 260) && !view.plain; i++) {
            const uint64_t where = hash_of(view.seed_for("speck"), i);
            fill_disc(c, shadow_colour(0.14), {top.x + double(where % 1000) / 1000 * top.w, top.y + double(where / 1000 % 1000) / 1000 * top.h}, 0.8);
        }
        fill_box(c, shadow_colour(0.12), {top.x - 1, top.bottom() - 0.6, top.w + 2, 4}, 0);
    });
}

static void counter(Ctx& c, const PieceView& view) {
    unit(c, view, 4);
    const Rect top = view.top();
    // The hob is at one end, the board at the other.
    const int side = view.options.room && view.options.room->is_mirrored ? -1 : 1;
    const double hob = -side * (view.w / 2 - 21), board_x = side * (view.w / 2 - 19), y = top.y;
    cel_box(c, {hob - 17, y + 3, 34, top.h - 5}, 4, "#6B6077", 1.4, [&](Ctx& c) { white_highlight(c, {hob - 7, y + 6}, 7, 1.6, 0.3); });
    for (const double x : {-8.5, 8.5}) {
        fill_oval(c, "#4E4459", {hob + x, y + 0.5 * top.h}, 6.6, 5);
        ring(c, "#9D90A8", 1, {hob + x, y + 0.5 * top.h}, 4.4, 3.2);
    }
    const Vec2 pan = {hob - 8.5, y + 0.5 * top.h - 3};
    constexpr Colour PANS[] = {PALETTE.rose_deep, PALETTE.mint_deep, PALETTE.butter_deep, PALETTE.sky_deep};
    const Colour enamel = view.choose(PANS, "pan");
    for (const double x : {-9.4, 9.4}) cel_disc(c, pan + Vec2{x, -2}, 1.9, enamel, 1);
    drum(c, {{pan - Vec2{0, 5}, 8.6, 3.6}, {pan + Vec2{0, 2}, 7.8, 3.4}}, enamel);
    cel_oval(c, pan - Vec2{0, 5.6}, 8.8, 3.8, mix(enamel, "#FFFFFF", 0.3), 1.3);
    cel_disc(c, pan - Vec2{0, 8.6}, 1.8, PALETTE.cream, 1);
    // a board with half a carrot
    const auto kept = c.scoped_save();
    c.translate(board_x, y + 0.52 * top.h);
    c.rotate(-0.1 * side);
    cel_box(c, {-13, -7, 26, 14}, 3.5, "#E2B07E", 1.3);
    cel_polygon(c, {{-8, 1}, {3, -3}, {4, 2}}, "#F29A4A", 1);
    for (const double x : {6.5, 9.5}) cel_disc(c, {x, 1.5}, 1.7, "#F8B265", 0.8);
    for (const double turned : {0.9, 1.5}) leaf(c, {4, -0.5}, turned, 5, 2.6, "#86C99A");
}

static void sink(Ctx& c, const PieceView& view) {
    unit(c, view, 1);
    const Rect top = view.top();
    const Vec2 middle = {0, top.y + 0.56 * top.h};
    const double half = 0.5 * top.h - 3;
    cel_box(c, {-15, middle.y - half, 30, 2 * half}, 6, "#E3EDF2", 1.4);
    cel_box(c, {-12.5, middle.y - half + 2.4, 25, 2 * half - 4}, 5, "#A9CBDB", 1.1);
    fill_oval(c, "#CFE9F5", middle + Vec2{0, 3}, 9.5, 3);
    fill_disc(c, "#7D93A3", middle + Vec2{0, 3.4}, 1.5);
    c.beginPath();  // the tap that drips
    c.moveTo(0, top.y + 3);
    c.lineTo(0, top.y - 5);
    c.quadraticCurveTo(0, top.y - 10, 4.5, top.y - 9);
    c.quadraticCurveTo(8, top.y - 8, 7.5, top.y - 2);
    stroke_outlined(c, "#DAD3E0", 3, 1.2);
    cel_oval(c, {0, top.y + 3}, 4.4, 2, "#DAD3E0", 1.1);
    for (const double x : {-7.0, 6.0}) cel_disc(c, {x, top.y + 2.6}, 1.8, x < 0 ? PALETTE.rose_deep : PALETTE.sky_deep, 0.9);
    if (view.plain) return;
    const Rect towel = {4, view.front().y + 8.5, 10, 14};
    constexpr Colour TOWELS[] = {PALETTE.rose, PALETTE.butter, PALETTE.sky, PALETTE.lilac};
    const Colour cloth = view.choose(TOWELS, "towel");
    cel_box(c, towel, 1.5, cloth, 1.1, [&](Ctx& c) { weave_pattern(c, towel, cloth, Weave::checks); });
}

// With tomorrow's note on its door.
static void fridge(Ctx& c, const PieceView& view) {
    static constexpr Colour ENAMELS[] = {"#FBF6F1", "#CFE9DC", "#CDE6F4", "#F9D5D0", "#FBE7B8"};
    const Colour enamel = view.choose_for_house(ENAMELS, "fridge");
    const Rect front = view.front(), top = view.top();
    contact_shadow(c, view.floor());
    for (const double x : {front.x + 6, front.right() - 6}) leg(c, {x, 1}, 4, "#8D8196");
    cel_box(c, {front.x, top.y, view.w, view.d + view.h - 1}, 8, mix(enamel, INK, 0.05), 1.7, [&](Ctx& c) {
        fill_box(c, mix(enamel, "#FFFFFF", 0.5), {top.x, top.y, top.w, top.h}, 7);
        fill_box(c, shadow_colour(0.13), {top.x, top.bottom() - 0.5, top.w, 1.5}, 0);
        line(c, outline_colour(enamel, 0.45), 1.4, {{front.x, front.y + 16}, {front.right(), front.y + 16}});
        line(c, "rgba(255,255,255,.8)", 1.2, {{front.x, front.y + 17.4}, {front.right(), front.y + 17.4}});
    });
    for (const double y : {4.5, 21.0}) {
        const Vec2 grip = {front.x + 6, front.y + y};
        line(c, "#8D8196", 3.6, {grip, grip + Vec2{0, y < 10 ? 7.0 : 10.0}});
        line(c, "#EDE7F0", 1.8, {grip, grip + Vec2{0, y < 10 ? 7.0 : 10.0}});
    }
    const auto kept = c.scoped_save();
    c.translate(4, front.y + 31);
    c.rotate(-0.1);
    cel_box(c, {-8, -8, 17, 16}, 1.2, "#FFF2BF", 1.1);
    for (const double y : {-2.6, 0.8, 4.2}) line(c, PALETTE.plum.with_alpha(0.5f), 1.1, {{-5, y}, {y > 4 ? 2.0 : 6.0, y}});
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 0.5, -9.4, 3.2);
    cel_disc(c, {-4, -22.5}, 2.4, PALETTE.butter_deep, 1);
    cel_box(c, {4, -25.5, 6.5, 5.5}, 1.4, PALETTE.mint_deep, 1);
}

static void plate(Ctx& c, Vec2 at, double r, Colour food) {
    fill_oval(c, shadow_colour(0.16), at + Vec2{1, 2}, r, 0.8 * r);
    cel_oval(c, at, r, 0.8 * r, "#FFFDF8", 1.3);
    ring(c, shadow_colour(0.22), 1, at, 0.64 * r, 0.5 * r);
    if (food.a > 0) cel_oval(c, at + Vec2{0, -0.5}, 0.42 * r, 0.32 * r, food, 1);
}

// One sits on its stools, the Fip lies at its lower end.
static void table(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    const Rect top = view.top();
    fill_box(c, shadow_colour(0.16), {-view.w / 2 + 2, -view.d + 8, view.w + 1, view.d - 4}, 12);
    for (const double x : {-view.w / 2 + 8, view.w / 2 - 8}) leg(c, {x, 0}, 18, wood, 7);
    cel_box(c, {top.x, top.y, top.w, top.h + 5}, 13, mix(wood, INK, 0.12), 1.7);
    board(c, top, 12, mix(wood, PALETTE.cream, 0.12), view.seed_for("top"), [&](Ctx& c) {
        for (double x = top.x + top.w / 4; x < top.right() - 1; x += top.w / 4) line(c, mix(wood, INK, 0.22).with_alpha(0.5f), 1.1, {{x, top.y}, {x, top.bottom()}});
    });
    if (!view.plain) {
        static constexpr Colour CLOTHS[] = {"#F9C9C4", "#BFE3F5", "#FBE3A4", "#CDEADB"};
        const Colour cloth = view.choose(CLOTHS, "cloth");
        const Rect runner = {-19, top.y - 1, 38, top.h + 9};
        cel_box(c, runner, 3, cloth, 1.3, [&](Ctx& c) {
            weave_pattern(c, runner, cloth, Weave::checks);
            fill_box(c, shadow_colour(0.14), {runner.x, top.bottom(), runner.w, 10}, 0);
        });
    }
    plate(c, {-0.3 * view.w, top.y + 0.3 * top.h}, 10.5, "#F3C46C");
    plate(c, {0.3 * view.w, top.y + 0.34 * top.h}, 10.5, Colour(0, 0, 0, 0));
    for (const double x : {-0.3 * view.w + 14, 0.3 * view.w - 14}) line(c, "#A79CB0", 1.6, {{x, top.y + 0.24 * top.h}, {x, top.y + 0.42 * top.h}});
    if (view.plain) return;
    const Vec2 jug = {0, top.y + 24};  // flowers from the garden
    constexpr Colour PETALS[] = {PALETTE.rose, "#FFFFFF", PALETTE.butter, PALETTE.lilac};
    fill_oval(c, shadow_colour(0.18), jug + Vec2{1, 0}, 8, 3);
    for (const double turned : {-0.7, 0.0, 0.7}) {
        const Vec2 tip = jug + Vec2{13 * std::sin(turned), -11 - 9 * std::cos(turned)};
        line(c, "#6FB08F", 1.4, {jug - Vec2{0, 9}, tip});
        blossom(c, tip, 5, 5, view.choose(PETALS, turned < 0 ? "left" : turned > 0 ? "right" : "middle"), PALETTE.butter_deep);
    }
    cel_box(c, {jug.x - 5, jug.y - 11, 10, 12}, 4, PALETTE.sky_deep, 1.3);
}

static constexpr PiecePainter ALL[] = {{"counter", counter}, {"sink", sink}, {"fridge", fridge}, {"table", table}};
constinit const std::span<const PiecePainter> KITCHEN_PAINTERS = ALL;

}  // namespace tuft::house
