// Painters of the kitchen's furniture.
#include "art/props.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

// ---- The worktop

// Returns the colour of all kitchen cupboards in this house.
static Colour cupboard_colour(const PieceView& view) {
    static constexpr Colour PAINTS[] = {"#D79A6A", "#A9D6C4", "#B4D5EA", "#F2C6BE", "#F3E6D6"};
    // The counter and the sink both get their paint here through worktop(), so the palette and the
    // key "kitchen" must stay common to them for their cupboards to match.
    return view.choose_for_house(PAINTS, "kitchen");
}

// Splits the front, less 3 units at each end, into equal slots and insets each door by 1.2 per
// side. A front 66 wide with 4 doors gives slots of 15 and doors of 12.6, with gaps of 2.4 between
// them.
static void cupboard_doors(Ctx& c, const PieceView& view, Colour paint, int doors) {
    const Rect front = view.front();
    fill_box(c, mix(paint, INK, 0.5), {front.x, -3.4, front.w, 4}, 0);  // the recessed base
    const double w = (front.w - 6) / doors;
    for (int i = 0; i < doors; i++) {
        const Rect door = {front.x + 3 + i * w + 1.2, front.y + 5, w - 2.4, front.h - 11};
        panel(c, door, paint);
        // The last argument grows with the door until the door is 20 wide, then stays at 4. A door
        // of 12.6 gives 2.52.
        handle(c, {door.centre().x, door.y + 3.6}, std::min(4.0, 0.2 * door.w));
    }
    const Rect shadow_of_worktop = {front.x, front.y, front.w, 4};
    fill_box(c, shadow_colour(0.24), shadow_of_worktop, 0);
}

// Paints a stone worktop on cupboards.
static void worktop(Ctx& c, const PieceView& view, int doors) {
    constexpr Colour STONE = "#F7F1EA";
    const Rect front = view.front(), top = view.top();
    const Colour paint = cupboard_colour(view);
    contact_shadow(c, view.floor());
    // The cupboards reach 6 units above the front and are painted before the stone, which then
    // covers their upper edge.
    cel_box(c, {front.x + 1, front.y - 6, front.w - 2, front.h + 6}, 3, mix(paint, INK, 0.06), 1.6, [&](Ctx& c) {
        cupboard_doors(c, view, paint, doors);
    });
    cel_box(c, {top.x - 1, top.y, top.w + 2, top.h + 2.5}, 3.5, STONE, 1.6, [&](Ctx& c) {
        // The number of specks follows the area and is rounded down: a piece of 100 by 40 gets 15.
        // Plain views get none.
        const int specks = view.plain ? 0 : int(view.w * view.d / 260);
        for (int i = 0; i < specks; i++) {
            // Each speck hashes its own index with the piece's seed, so its place doesn't depend
            // on how many specks were painted before it.
            const uint64_t seed = hash_of(view.seed_for("speck"), i);
            // Two groups of three decimal digits of one hash give both shares: a seed ending in
            // 123456 yields 0.456 across and 0.123 down. Both stay below 1, so a speck's centre
            // stays on the top.
            const double x_share = double(seed % 1000) / 1000, y_share = double(seed / 1000 % 1000) / 1000;
            fill_disc(c, shadow_colour(0.14), {top.x + x_share * top.w, top.y + y_share * top.h}, 0.8);
        }
        const Rect front_edge = {top.x - 1, top.bottom() - 0.6, top.w + 2, 4};
        fill_box(c, shadow_colour(0.12), front_edge, 0);
    });
}

// ---- The counter

static void hob(Ctx& c, const Rect& top, double x) {
    const double middle_y = top.y + 0.5 * top.h;
    cel_box(c, {x - 17, top.y + 3, 34, top.h - 5}, 4, "#6B6077", 1.4, [&](Ctx& c) {
        white_highlight(c, {x - 7, top.y + 6}, 7, 1.6, 0.3);
    });
    // The two plates are 17 apart and 6.6 in half-width, so they reach 15.1 from `x` and stay
    // within the hob's half-width of 17.
    for (const double ring_x : {x - 8.5, x + 8.5}) {
        fill_oval(c, "#4E4459", {ring_x, middle_y}, 6.6, 5);
        ring(c, "#9D90A8", 1, {ring_x, middle_y}, 4.4, 3.2);
    }
}

// Paints a pan with two handles and a lid.
static void pan(Ctx& c, Vec2 middle, Colour enamel) {
    // The handles come first because the drum must cover their inner parts: they start 7.5 from
    // the middle, while the drum's rim reaches 8.6.
    for (const double x : {-9.4, 9.4}) cel_disc(c, middle + Vec2{x, -2}, 1.9, enamel, 1);
    drum(c, {.top = {middle - Vec2{0, 5}, 8.6, 3.6}, .foot = {middle + Vec2{0, 2}, 7.8, 3.4}}, enamel);
    cel_oval(c, middle - Vec2{0, 5.6}, 8.8, 3.8, mix(enamel, "#FFFFFF", 0.3), 1.3);  // the lid and its knob
    cel_disc(c, middle - Vec2{0, 8.6}, 1.8, PALETTE.cream, 1);
}

// Paints a chopping board with half a carrot and two slices.
static void chopping_board(Ctx& c, Vec2 middle, double angle) {
    // The guard must have a name so that it lives until the end of the function. Otherwise the
    // shift and rotation below would also affect what is painted next.
    const auto kept = c.scoped_save();
    // Moving before rotating makes the board turn about its own middle. All coordinates below are
    // relative to that point.
    c.translate(middle.x, middle.y);
    c.rotate(angle);
    cel_box(c, {-13, -7, 26, 14}, 3.5, "#E2B07E", 1.3);
    cel_polygon(c, {{-8, 1}, {3, -3}, {4, 2}}, "#F29A4A", 1);
    for (const double x : {6.5, 9.5}) cel_disc(c, {x, 1.5}, 1.7, "#F8B265", 0.8);
    for (const double leaf_angle : {0.9, 1.5}) leaf(c, {4, -0.5}, leaf_angle, 5, 2.6, "#86C99A");
}

// Paints the worktop with a hob at one end and a chopping board at the other.
static void counter(Ctx& c, const PieceView& view) {
    constexpr Colour PANS[] = {PALETTE.rose_deep, PALETTE.mint_deep, PALETTE.butter_deep, PALETTE.sky_deep};
    worktop(c, view, 4);
    const Rect top = view.top();
    // A piece painted without a room counts as not mirrored.
    const bool is_mirrored = view.options.room && view.options.room->is_mirrored;
    const int board_side = is_mirrored ? -1 : 1;
    // For a width of 100 that isn't mirrored, the hob is at -29 and the board at 31. The hob, 17
    // in half-width, then ends 4 units short of the piece's edge.
    const double hob_x = -board_side * (view.w / 2 - 21), board_x = board_side * (view.w / 2 - 19);
    hob(c, top, hob_x);
    // The offset of -8.5 is that of the hob's left ring in hob(), so the two must change together.
    // The pan stands on the left ring in mirrored rooms too.
    pan(c, {hob_x - 8.5, top.y + 0.5 * top.h - 3}, view.choose(PANS, "pan"));
    chopping_board(c, {board_x, top.y + 0.52 * top.h}, -0.1 * board_side);
}

// ---- The sink

// Paints a water tap with a red and a blue handle, in the middle of the worktop. Its foot is at `y`.
static void kitchen_tap(Ctx& c, double y) {
    constexpr Colour CHROME = "#DAD3E0";
    // The path rises from the foot and bends over to the right, ending 5 units above `y`. The oval
    // painted after it covers the lower end of the pipe.
    c.beginPath();
    c.moveTo(0, y);
    c.lineTo(0, y - 8);
    c.quadraticCurveTo(0, y - 13, 4.5, y - 12);
    c.quadraticCurveTo(8, y - 11, 7.5, y - 5);
    stroke_outlined(c, CHROME, 3, 1.2);
    cel_oval(c, {0, y}, 4.4, 2, CHROME, 1.1);
    cel_disc(c, {-7, y - 0.4}, 1.8, PALETTE.rose_deep, 0.9);
    cel_disc(c, {6, y - 0.4}, 1.8, PALETTE.sky_deep, 0.9);
}

static void kitchen_sink(Ctx& c, const PieceView& view) {
    constexpr Colour TOWELS[] = {PALETTE.rose, PALETTE.butter, PALETTE.sky, PALETTE.lilac};
    worktop(c, view, 1);
    const Rect top = view.top();
    const Vec2 middle = {0, top.y + 0.56 * top.h};
    // With a top 30 deep, the middle is at 16.8 and the half-height is 12, so the basin runs from
    // 4.8 to 28.8. That leaves its far rim just in front of the tap's foot at 3.
    const double half_height = 0.5 * top.h - 3;
    cel_box(c, {-15, middle.y - half_height, 30, 2 * half_height}, 6, "#E3EDF2", 1.4);
    cel_box(c, {-12.5, middle.y - half_height + 2.4, 25, 2 * half_height - 4}, 5, "#A9CBDB", 1.1);
    const Vec2 water = middle + Vec2{0, 3};
    fill_oval(c, "#CFE9F5", water, 9.5, 3);
    const Vec2 plughole = middle + Vec2{0, 3.4};
    fill_disc(c, "#7D93A3", plughole, 1.5);
    kitchen_tap(c, top.y + 3);
    if (view.plain) return;
    // The towel's upper edge is almost level with the handle that cupboard_doors() puts at front.y
    // + 8.6.
    const Rect towel = {4, view.front().y + 8.5, 10, 14};
    const Colour cloth = view.choose(TOWELS, "towel");
    cel_box(c, towel, 1.5, cloth, 1.1, [&](Ctx& c) { weave_pattern(c, towel, cloth, Weave::checks); });
}

// ---- The fridge

// Paints a slightly tilted note under a heart-shaped magnet, and two more magnets above it.
static void note_and_magnets(Ctx& c, Vec2 middle) {
    const auto kept = c.scoped_save();
    c.translate(middle.x, middle.y);
    c.rotate(-0.1);
    cel_box(c, {-8, -8, 17, 16}, 1.2, "#FFF2BF", 1.1);
    const Colour writing = PALETTE.plum.with_alpha(0.5f);
    line(c, writing, 1.1, {{-5, -2.6}, {6, -2.6}});
    line(c, writing, 1.1, {{-5, 0.8}, {6, 0.8}});
    line(c, writing, 1.1, {{-5, 4.2}, {2, 4.2}});
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 0.5, -9.4, 3.2);
    // These magnets share the note's tilt. As fridge() places the note 31 below the front's upper
    // edge, they land on the small door, above the gap at 16, while the note stays on the large
    // one.
    cel_disc(c, {-4, -22.5}, 2.4, PALETTE.butter_deep, 1);
    cel_box(c, {4, -25.5, 6.5, 5.5}, 1.4, PALETTE.mint_deep, 1);
}

// Paints a fridge with a small door above and a large one below.
static void fridge(Ctx& c, const PieceView& view) {
    static constexpr Colour ENAMELS[] = {"#FBF6F1", "#CFE9DC", "#CDE6F4", "#F9D5D0", "#FBE7B8"};
    const Colour enamel = view.choose_for_house(ENAMELS, "fridge");
    const Rect front = view.front(), top = view.top();
    contact_shadow(c, view.floor());
    for (const double x : {front.x + 6, front.right() - 6}) leg(c, {x, 1}, 4, "#8D8196");
    cel_box(c, {front.x, top.y, view.w, view.d + view.h - 1}, 8, mix(enamel, INK, 0.05), 1.7, [&](Ctx& c) {
        fill_box(c, mix(enamel, "#FFFFFF", 0.5), top, 7);
        fill_box(c, shadow_colour(0.13), {top.x, top.bottom() - 0.5, top.w, 1.5}, 0);
        const double gap_y = front.y + 16, lit_edge_y = front.y + 17.4;  // between the two doors
        line(c, outline_colour(enamel, 0.45), 1.4, {{front.x, gap_y}, {front.right(), gap_y}});
        line(c, "rgba(255,255,255,.8)", 1.2, {{front.x, lit_edge_y}, {front.right(), lit_edge_y}});
    });
    const auto door_handle = [&](double y, double length) {
        const Vec2 upper_end = {front.x + 6, front.y + y}, lower_end = upper_end + Vec2{0, length};
        // The lighter, thinner line on top leaves a dark rim of 0.9 on each side.
        line(c, "#8D8196", 3.6, {upper_end, lower_end});
        line(c, "#EDE7F0", 1.8, {upper_end, lower_end});
    };
    door_handle(4.5, 7);
    door_handle(21, 10);
    note_and_magnets(c, {4, front.y + 31});
}

// ---- The table

static void plate(Ctx& c, Vec2 middle) {
    constexpr double R = 10.5;
    fill_oval(c, shadow_colour(0.16), middle + Vec2{1, 2}, R, 0.8 * R);
    cel_oval(c, middle, R, 0.8 * R, "#FFFDF8", 1.3);
    ring(c, shadow_colour(0.22), 1, middle, 0.64 * R, 0.5 * R);
}

static void plate_with_biscuit(Ctx& c, Vec2 middle) {
    // This repeats the radius in plate(). Change both together, or the biscuit no longer fits the
    // plate's inner ring.
    constexpr double R = 10.5;
    plate(c, middle);
    cel_oval(c, middle + Vec2{0, -0.5}, 0.42 * R, 0.32 * R, "#F3C46C", 1);
}

// Paints a jug with three flowers.
static void jug_of_flowers(Ctx& c, const PieceView& view, Vec2 foot) {
    constexpr Colour PETALS[] = {PALETTE.rose, "#FFFFFF", PALETTE.butter, PALETTE.lilac};
    fill_oval(c, shadow_colour(0.18), foot + Vec2{1, 0}, 8, 3);
    // `angle` leans the stem from upright, in radians: 0 puts the blossom 20 above the foot, and
    // 0.7 puts it about 8.4 to the right and 17.9 up. Each flower has its own trait, so its colour
    // is chosen separately.
    const auto flower = [&](double angle, std::string_view trait) {
        const Vec2 middle = foot + Vec2{13 * std::sin(angle), -11 - 9 * std::cos(angle)};
        line(c, "#6FB08F", 1.4, {foot - Vec2{0, 9}, middle});
        blossom(c, middle, 5, 5, view.choose(PETALS, trait), PALETTE.butter_deep);
    };
    flower(-0.7, "left");
    flower(0, "middle");
    flower(0.7, "right");
    // The jug comes last to hide the lower ends of the stems, which start 9 above the foot, inside
    // its outline.
    cel_box(c, {foot.x - 5, foot.y - 11, 10, 12}, 4, PALETTE.sky_deep, 1.3);
}

static void table_runner(Ctx& c, const PieceView& view, const Rect& top) {
    static constexpr Colour CLOTHS[] = {"#F9C9C4", "#BFE3F5", "#FBE3A4", "#CDEADB"};
    const Colour cloth = view.choose(CLOTHS, "cloth");
    // The cloth starts 1 unit beyond the far edge and hangs 8 below the near edge, where the
    // darker band begins.
    const Rect runner = {-19, top.y - 1, 38, top.h + 9};
    cel_box(c, runner, 3, cloth, 1.3, [&](Ctx& c) {
        weave_pattern(c, runner, cloth, Weave::checks);
        const Rect hanging_end = {runner.x, top.bottom(), runner.w, 10};
        fill_box(c, shadow_colour(0.14), hanging_end, 0);
    });
}

// Paints the kitchen table with plates for two.
static void table(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    const Rect top = view.top();
    const Rect shadow = {-view.w / 2 + 2, -view.d + 8, view.w + 1, view.d - 4};
    fill_box(c, shadow_colour(0.16), shadow, 12);
    for (const double x : {-view.w / 2 + 8, view.w / 2 - 8}) leg(c, {x, 0}, 18, wood, 7);
    // This darker box is 5 units taller than the board painted over it, and the remaining strip
    // shows as the table's thickness.
    cel_box(c, {top.x, top.y, top.w, top.h + 5}, 13, mix(wood, INK, 0.12), 1.7);
    board(c, top, 12, mix(wood, PALETTE.cream, 0.12), view.seed_for("top"), [&](Ctx& c) {
        const Colour seam = mix(wood, INK, 0.22).with_alpha(0.5f);
        // Seams fall at each quarter of the width. The margin of 1 keeps rounding errors from
        // adding a fourth seam on the right edge.
        for (double x = top.x + top.w / 4; x < top.right() - 1; x += top.w / 4)
            line(c, seam, 1.1, {{x, top.y}, {x, top.bottom()}});
    });
    if (!view.plain) table_runner(c, view, top);
    plate_with_biscuit(c, {-0.3 * view.w, top.y + 0.3 * top.h});
    plate(c, {0.3 * view.w, top.y + 0.34 * top.h});
    // Each piece lies 14 inwards from a plate's middle, 3.5 clear of its rim.
    for (const double x : {-0.3 * view.w + 14, 0.3 * view.w - 14})  // the cutlery
        line(c, "#A79CB0", 1.6, {{x, top.y + 0.24 * top.h}, {x, top.y + 0.42 * top.h}});
    if (!view.plain) jug_of_flowers(c, view, {0, top.y + 24});
}

static constexpr PiecePainter ALL[] = {
    {"counter", counter}, {"sink", kitchen_sink}, {"fridge", fridge}, {"table", table}};
// The span only refers to ALL, which has static storage and so outlives it. `constinit` makes the
// compiler reject any initialiser that would have to run at startup.
constinit const std::span<const PiecePainter> KITCHEN_PAINTERS = ALL;

}  // namespace tuft::house
