// Painters of storage furniture: wardrobes, chests of drawers, trunks, bookcases and shelves.
#include "art/props.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

static constexpr Colour PAPERS[] = {PALETTE.rose, PALETTE.sky, PALETTE.butter, PALETTE.mint, PALETTE.lilac};

// ---- Parts

// Divides a front into equal boxes from left to right, with small gaps. Calls paint(box, index) for each.
template <class Paint>
static void divide_into_columns(const Rect& front, int columns, Paint&& paint) {
    constexpr double GAP = 2.6;
    const double w = (front.w - (columns - 1) * GAP) / columns;
    for (int i = 0; i < columns; i++) paint(Rect{front.x + i * (w + GAP), front.y, w, front.h}, i);
}

// Paints a high cupboard. A piece that runs from north to south covers two cells, one behind the other. There, the
// cupboard is only in the back cell, and `paint_low` paints something low in the front cell.
template <class PaintHigh, class PaintLow>
static void paint_high_and_low_part(Ctx& c, const PieceView& view, PaintHigh&& paint_high, PaintLow&& paint_low) {
    {
        const auto kept = c.scoped_save();
        if (view.runs_north_south()) c.translate(0, -CELL_SIZE);
        paint_high();
    }
    if (view.runs_north_south()) paint_low();
}

// ---- The wardrobe

// `foot` is the middle of the suitcase's lower front edge.
static void suitcase(Ctx& c, Vec2 foot, Colour leather) {
    fill_oval(c, shadow_colour(0.2), foot + Vec2{1, 0}, 15, 3);
    const Colour outline = outline_colour(leather);
    // the grip
    line(c, outline, 2.4, {foot + Vec2{-4, -14}, foot + Vec2{-3, -18.5}, foot + Vec2{3, -18.5}, foot + Vec2{4, -14}});
    cel_box(c, {foot.x - 14, foot.y - 15, 28, 15}, 3.5, leather, 1.4, [&](Ctx& c) {
        for (const double x : {-8.5, 6.0})  // the belts
            fill_box(c, mix(leather, INK, 0.28), {foot.x + x, foot.y - 15, 2.5, 15}, 0);
        fill_box(c, PALETTE.butter, {foot.x - 1.5, foot.y - 10, 3, 3}, 1);  // the lock
    });
}

// Paints a round box with a lid. `foot` is the middle of its lower front edge.
static void hat_box(Ctx& c, Vec2 foot, Colour paper) {
    fill_oval(c, shadow_colour(0.2), foot + Vec2{1, -1}, 10, 3);
    const auto stripes = [&](Ctx& c) { weave_pattern(c, {foot.x - 9, foot.y - 12, 18, 14}, paper, Weave::stripes); };
    const Drum box = {.top = {foot - Vec2{0, 13}, 9, 3.4}, .foot = {foot - Vec2{0, 3}, 9, 3.2}};
    const Drum lid = {.top = {foot - Vec2{0, 15}, 10, 3.8}, .foot = {foot - Vec2{0, 12}, 10, 3.8}};
    drum(c, box, paper, stripes);
    drum(c, lid, mix(paper, INK, 0.08));
    cel_oval(c, lid.top.at, lid.top.rx, lid.top.ry, mix(paper, "#FFFFFF", 0.35), 1.3);
}

// Paints the doors of the wardrobe. If there are three, the middle one has a mirror.
static void wardrobe_doors(Ctx& c, const PieceView& view, Colour wood, int doors) {
    const Rect front = view.front();
    const Rect opening = {front.x + 4, front.y + 6, front.w - 8, front.h - 12};
    divide_into_columns(opening, doors, [&](const Rect& door, int i) {
        panel(c, door, mix(wood, INK, 0.05));
        const double margin = view.runs_north_south() ? 3 : 4.5;
        const Rect inner = {door.x + margin, door.y + 5, door.w - 2 * margin, door.h - 10};
        if (doors == 3 && i == 1) {
            cel_box(c, inner, 4, "#CFE9F2", 1.2);
            line(c, "rgba(255,255,255,.8)", 2, {{inner.x + 4, inner.y + 14}, {inner.x + 11, inner.y + 5}});
            return;
        }
        const double upper_height = 0.36 * inner.h;
        panel(c, {inner.x, inner.y, inner.w, upper_height}, wood);
        panel(c, {inner.x, inner.y + upper_height + 3, inner.w, 0.64 * inner.h - 3}, wood);
        const bool is_last = i == doors - 1;
        const double knob_x = is_last ? door.x + 2.2 : door.right() - 2.2;
        knob(c, {knob_x, door.centre().y + 2});
    });
}

// Paints the luggage on top of the wardrobe: a suitcase, a hat box, both or nothing. A wardrobe that runs from north to
// south has room for exactly one of them.
static void luggage(Ctx& c, const PieceView& view) {
    const Rect front = view.front();
    const double y = view.top().y + 12;
    const bool has_suitcase = view.random("case") < 0.7;
    if (view.runs_north_south()) {
        if (has_suitcase) suitcase(c, {0, y}, view.choose(PAPERS, "case"));
        else hat_box(c, {3, y}, view.choose(PAPERS, "hats"));
        return;
    }
    if (has_suitcase) suitcase(c, {front.x + 24, y}, view.choose(PAPERS, "case"));
    if (view.random("hats") < 0.6) hat_box(c, {front.right() - 18, y}, view.choose(PAPERS, "hats"));
}

static void padded_stool(Ctx& c, const PieceView& view, Colour wood) {
    const Colour cloth = view.choose(PAPERS, "stool");
    contact_shadow(c, Rect{-16, -24, 32, 24});
    for (const double x : {-12.0, 12.0}) leg(c, {x, 0}, 8, wood, 4.5);
    const Rect seat{-17, -31, 34, 20};
    padded_block(c, seat, 7, 7, cloth, [&](Ctx& c) { weave_pattern(c, seat, cloth, Weave::dots); });
}

static void wardrobe(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#C98C62");
    const Rect front = view.front();
    const int doors = view.runs_north_south() ? 2 : 2 + int(view.seed_for("doors") % 2);
    const auto paint_wardrobe = [&] {
        contact_shadow(c, view.floor());
        for (const double x : {front.x + 6, front.right() - 6}) leg(c, {x, 1}, 6, wood);
        cupboard_body(c, view, wood, [&](Ctx& c) { wardrobe_doors(c, view, wood, doors); });
        const Rect cornice = {front.x - 2, front.y - 2.5, front.w + 4, 6};
        board(c, cornice, 3, wood, view.seed_for("edge"));
        if (!view.plain) luggage(c, view);
    };
    paint_high_and_low_part(c, view, paint_wardrobe, [&] { padded_stool(c, view, wood); });
}

// ---- Chests of drawers

static void drawer_fronts(Ctx& c, const PieceView& view, Colour wood, int columns, int rows) {
    constexpr double GAP = 2.4;
    const Rect front = view.front();
    const double h = (front.h - 9 - (rows - 1) * GAP) / rows;
    for (int row = 0; row < rows; row++) {
        const Rect whole_row = {front.x + 4, front.y + 4.5 + row * (h + GAP), front.w - 8, h};
        divide_into_columns(whole_row, columns, [&](const Rect& drawer, int) {
            panel(c, drawer, mix(wood, INK, 0.04));
            if (columns == 1 && drawer.w > 20) {
                handle(c, drawer.centre(), 5);
            } else {
                for (const double x : {-0.25, 0.25}) knob(c, drawer.centre() + Vec2{x * drawer.w, 0});
            }
        });
    }
}

static void crocheted_mat(Ctx& c, const Oval& mat, Colour seam) {
    c.fillStyle = "rgba(255,252,246,.8)";
    c.beginPath();
    scalloped_path(c, mat, 20);
    c.fill();
    const auto inner_edge = [&](Ctx& c) { c.ellipse(mat.at.x, mat.at.y, mat.rx - 4, mat.ry - 3, 0, 0, TAU); };
    stitches(c, inner_edge, seam, 1.2, 2);
}

// Paints a wide chest with two or three rows of two drawers, and a crocheted mat on top.
static void dresser(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    contact_shadow(c, view.floor());
    for (const double x : {-view.w / 2 + 6, view.w / 2 - 6}) leg(c, {x, 1.5}, 6, wood, 5);
    const int rows = 2 + int(view.seed_for("rows") % 2);
    const Oval mat = {view.top().centre() + Vec2{0, 1}, 0.3 * view.w, 0.34 * view.top().h};
    cupboard_body(c, view, wood, [&](Ctx& c) { drawer_fronts(c, view, wood, 2, rows); },
                  [&](Ctx& c) { crocheted_mat(c, mat, mix(wood, PALETTE.cream, 0.3)); });
}

// Paints a narrow chest with three drawers.
static void drawers(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    contact_shadow(c, view.floor());
    for (const double x : {-14.0, 14.0}) leg(c, {x, 1.5}, 5, wood, 5);
    cupboard_body(c, view, wood, [&](Ctx& c) { drawer_fronts(c, view, wood, 1, 3); });
}

// ---- The trunk

// Paints two vertical bands of iron, near the left and the right edge of a surface.
static void iron_bands(Ctx& c, const Rect& surface, Colour iron) {
    for (const double x : {surface.x - 0.5, surface.right() - 4}) {
        fill_box(c, outline_colour(iron, 0.4), {x - 0.6, surface.y - 1, 5.7, surface.h + 2}, 0);
        fill_box(c, iron, {x, surface.y - 1, 4.5, surface.h + 2}, 0);
        fill_box(c, mix(iron, "#FFFFFF", 0.45), {x + 0.5, surface.y, 1.2, surface.h}, 0);
    }
}

// Paints an old trunk with an arched lid, iron bands and a lock.
static void chest(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#B97E58"), iron = "#A094A9";
    const Rect front = view.front();
    const Rect top = {view.top().x, view.top().y + 7, view.w, view.d - 7};
    const Rect body = {front.x + 1, front.y, front.w - 2, front.h};
    const Rect lid_front = {front.x - 1, front.y - 1, front.w + 2, 9};
    const Rect lid = {lid_front.x, top.y, lid_front.w, top.h + lid_front.h};
    contact_shadow(c, view.floor());

    cel_box(c, body, 3, mix(wood, INK, 0.16), 1.6, [&](Ctx& c) {
        const double seam_y = front.y + 16.5;
        line(c, mix(wood, INK, 0.4), 1.1, {{front.x, seam_y}, {front.right(), seam_y}});
        iron_bands(c, body, iron);
        fill_box(c, iron, {body.x, -4, body.w, 5}, 0);  // a band along the floor
    });
    const Rect lid_shadow = {front.x + 2, lid_front.bottom(), front.w - 4, 2};
    fill_box(c, shadow_colour(0.25), lid_shadow, 0);

    cel_box(c, lid, 8, mix(wood, PALETTE.cream, 0.1), 1.6, [&](Ctx& c) {
        const Rect highest_part = {lid.x, top.y + 5, lid.w, 11}, front_part = {lid.x, top.bottom() - 2, lid.w, 14};
        fill_box(c, mix(wood, "#FFFFFF", 0.22), highest_part, 0);
        wood_grain(c, top, wood, view.seed_for("lid"));
        for (const double y_share : {0.3, 0.68}) {
            const double seam_y = top.y + y_share * top.h;
            line(c, mix(wood, INK, 0.3), 1.1, {{top.x, seam_y}, {top.right(), seam_y}});
        }
        fill_box(c, shadow_colour(0.14), front_part, 0);
        iron_bands(c, lid, iron);
    });

    cel_box(c, {-4, lid_front.bottom() - 5, 8, 9}, 2, BRASS, 1.2);  // the lock and its keyhole
    fill_disc(c, INK, {0, lid_front.bottom() - 0.4}, 1.1);
}

// ---- The bookcase

// Paints a shelf full of books, set back into the front of a bookcase.
static void book_shelf(Ctx& c, const Rect& shelf, Colour wood, uint64_t seed) {
    fill_box(c, mix(wood, INK, 0.5), shelf, 1.5);
    book_spines(c, {shelf.x + 0.5, shelf.y + 1, shelf.w - 1, shelf.h - 1}, seed);
    const Rect shadow_of_board_above = {shelf.x, shelf.y, shelf.w, 2.2};
    fill_box(c, shadow_colour(0.25), shadow_of_board_above, 1);
    const double edge_y = shelf.bottom() + 1;
    line(c, mix(wood, PALETTE.cream, 0.45), 1.1, {{shelf.x, edge_y}, {shelf.right(), edge_y}});
}

static void high_bookcase(Ctx& c, const PieceView& view, Colour wood) {
    constexpr int SHELVES = 3;
    const Rect front = view.front();
    contact_shadow(c, view.floor());
    cupboard_body(c, view, wood, [&](Ctx& c) {
        const double h = (front.h - 8) / SHELVES;
        for (int i = 0; i < SHELVES; i++) {
            const Rect shelf = {front.x + 4, front.y + 4 + i * h, front.w - 8, h - 2.6};
            book_shelf(c, shelf, wood, hash_of(view.seed_for("books"), i));
        }
    });
    const Rect cornice = {front.x - 1.5, front.y - 2.5, front.w + 3, 5.5};
    board(c, cornice, 2.5, wood, view.seed_for("edge"));
}

// Paints a low bookcase with a globe and two books on top.
static void low_bookcase(Ctx& c, const PieceView& view, Colour wood) {
    contact_shadow(c, Rect{-18, -24, 36, 24});
    cel_box(c, {-18, -24, 36, 24}, 3, mix(wood, INK, 0.1), 1.6, [&](Ctx& c) {
        book_shelf(c, {-14.5, -19, 29, 16}, wood, view.seed_for("low books"));
    });
    board(c, {-19, -37, 38, 16}, 4, mix(wood, PALETTE.cream, 0.14), view.seed_for("low top"));
    if (view.plain) return;

    cel_disc(c, {-8, -36}, 6, "#9CC7DC", 1.3, [](Ctx& c) {  // the globe, with two continents
        fill_oval(c, "#8CCB96", {-10, -37}, 3, 2.4, 0.4);
        fill_oval(c, "#8CCB96", {-5, -33.4}, 2.4, 1.8, -0.3);
    });
    cel_box(c, {-11, -29.6, 6, 2.6}, 1.2, BRASS, 1);  // the globe's foot
    cel_box(c, {3, -31, 13, 4}, 1, view.choose(PAPERS, "lying"), 1.1);
    cel_box(c, {4, -34.6, 11, 4}, 1, view.choose(PAPERS, "on it"), 1.1);
}

static void bookcase(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#C98C62");
    paint_high_and_low_part(c, view, [&] { high_bookcase(c, view, wood); }, [&] { low_bookcase(c, view, wood); });
}

// ---- Steel shelving with supplies. `foot` is the middle of a thing's lower edge.

static void jam_jar(Ctx& c, Vec2 foot, Colour jam) {
    cel_box(c, {foot.x - 4, foot.y - 11, 8, 11}, 2.4, mix(jam, "#FFFFFF", 0.3), 1.1);
    cel_box(c, {foot.x - 4.5, foot.y - 13, 9, 3.4}, 1.2, PALETTE.butter_deep, 1);  // the lid
}

static void tin(Ctx& c, Vec2 foot, Colour label) {
    cel_box(c, {foot.x - 5.5, foot.y - 11, 11, 11}, 1.8, "#D5CFD9", 1.1, [&](Ctx& c) {
        fill_box(c, label, {foot.x - 6, foot.y - 8, 12, 5}, 0);
    });
}

static void small_carton(Ctx& c, Vec2 foot) {
    cel_box(c, {foot.x - 10, foot.y - 13, 20, 13}, 1.5, "#E8AE7C", 1.2);
    fill_box(c, "rgba(255,244,215,.7)", {foot.x - 2.5, foot.y - 12.4, 5, 6}, 0);  // a strip of tape
}

// Fills a shelf from left to right with jars, tins and cartons.
static void supplies(Ctx& c, const PieceView& view, int row, double foot_y) {
    const Rect front = view.front();
    double x = front.x + 8;
    for (int i = 0; x < front.right() - 10; i++) {
        const uint64_t seed = hash_of(view.seed_for("goods"), row, i);
        const Colour colour = PAPERS[seed / 8 % 5];
        const bool has_room_for_carton = x < front.right() - 24;
        if (seed % 3 == 0 && has_room_for_carton) {
            small_carton(c, {x + 6, foot_y});
            x += 22;
        } else if (seed % 3 == 1) {
            tin(c, {x, foot_y}, colour);
            x += 13;
        } else {
            jam_jar(c, {x, foot_y}, colour);
            x += 11;
        }
    }
}

static void shelving(Ctx& c, const PieceView& view) {
    const Colour steel = "#B9B2C2";
    const Rect front = view.front(), top = view.top();
    contact_shadow(c, view.floor());
    const Rect shade_inside = {front.x + 2, front.y, front.w - 4, front.h};
    fill_box(c, shadow_colour(0.16), shade_inside, 2);
    for (int row = 0; row < 2; row++) {
        const double shelf_y = front.y + 20 + row * 25;
        supplies(c, view, row, shelf_y);
        cel_box(c, {front.x, shelf_y, front.w, 4.5}, 1.5, steel, 1.2);
    }
    cel_box(c, {top.x, top.y, view.w, view.d + 3}, 2.5, mix(steel, "#FFFFFF", 0.3), 1.5);
    for (const double x : {front.x, front.right() - 4.5})  // the posts
        cel_box(c, {x, front.y - 1, 4.5, front.h + 1}, 1.4, mix(steel, INK, 0.1), 1.3);
}

// ---- The shoe rack

// Paints a shoe with its toe to the right.
static void shoe(Ctx& c, Vec2 foot, Colour colour) {
    constexpr double SIZE = 1.1;
    const auto outline = [&](Ctx& c) {
        c.moveTo(foot.x - 5 * SIZE, foot.y);
        c.lineTo(foot.x - 5 * SIZE, foot.y - 6.5 * SIZE);
        c.quadraticCurveTo(foot.x - 2 * SIZE, foot.y - 8 * SIZE, foot.x + 0.5 * SIZE, foot.y - 5 * SIZE);
        c.quadraticCurveTo(foot.x + 6.4 * SIZE, foot.y - 4.4 * SIZE, foot.x + 6 * SIZE, foot.y);
        c.closePath();
    };
    cel(c, outline, colour, foot.y - 7 * SIZE, foot.y, 1.1);
    fill_box(c, PALETTE.cream, {foot.x - 5 * SIZE, foot.y - 1.5 * SIZE, 11 * SIZE, 1.6 * SIZE}, 0.7);  // the sole
}

static void pair_of_shoes(Ctx& c, Vec2 foot, Colour colour) {
    fill_oval(c, shadow_colour(0.22), {foot.x + 2, foot.y}, 9, 2);
    shoe(c, {foot.x + 2.6, foot.y - 3}, colour);
    shoe(c, foot, colour);
}

// Paints a rack with two shelves. Each shelf has two places for pairs of shoes, some of which are empty.
static void shoerack(Ctx& c, const PieceView& view) {
    constexpr Colour SHOES[] = {"#E58A8C", "#7CC2E8", "#8A6A96", "#F2B544", "#8CCBB0", "#B97E58"};
    const Colour wood = view.wood(WOOD);
    const double left = -view.w / 2, right = view.w / 2;
    contact_shadow(c, view.floor());
    const Rect shade_inside = {left + 3, -46, view.w - 6, 44};
    fill_box(c, shadow_colour(0.12), shade_inside, 2);
    size_t colour_index = view.seed_for("shoes");
    for (const double shelf_y : {-26.0, -3.0}) {
        board(c, {left + 1, shelf_y - 13, view.w - 2, 13}, 2, wood, view.seed_for("board"));
        cel_box(c, {left + 1, shelf_y - 2, view.w - 2, 4.6}, 1.5, mix(wood, INK, 0.1), 1.2);
        for (const double x : {-11.0, 6.5}) {
            const Colour colour = SHOES[colour_index % std::size(SHOES)];
            colour_index++;
            const bool is_empty = !view.plain && hash_of(view.seed_for("gone"), shelf_y, x) % 8 == 0;
            if (!is_empty) pair_of_shoes(c, {x, shelf_y - 3}, colour);
        }
    }
    for (const double x : {left, right - 4.5}) cel_box(c, {x, -49, 4.5, 50}, 2, wood, 1.4);
    board(c, {left - 1, -53, view.w + 2, 8}, 2.5, mix(wood, PALETTE.cream, 0.14), view.seed_for("top"));
}

static constexpr PiecePainter ALL[] = {
    {"wardrobe", wardrobe}, {"dresser", dresser},   {"drawers", drawers},   {"chest", chest},
    {"bookcase", bookcase}, {"shelving", shelving}, {"shoerack", shoerack},
};
constinit const std::span<const PiecePainter> CUPBOARD_PAINTERS = ALL;

}  // namespace tuft::house
