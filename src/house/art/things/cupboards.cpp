// What things are kept in.
#include "art/props.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

static constexpr Colour PAPERS[] = {PALETTE.rose, PALETTE.sky, PALETTE.butter, PALETTE.mint, PALETTE.lilac};

// A row of panels, side by side, in a front.
template <class Paint>
static void side_by_side(const Rect& front, int n, Paint&& paint) {
    const double gap = 2.6, w = (front.w - (n - 1) * gap) / n;
    for (int i = 0; i < n; i++) paint(Rect{front.x + i * (w + gap), front.y, w, front.h}, i);
}

// Something that stands on a piece's upper side; `foot` is the middle of its lower front edge.
static void suitcase(Ctx& c, Vec2 foot, Colour leather) {
    fill_oval(c, shadow_colour(0.2), foot + Vec2{1, 0}, 15, 3);
    line(c, outline_colour(leather), 2.4, {foot + Vec2{-4, -14}, foot + Vec2{-3, -18.5}, foot + Vec2{3, -18.5}, foot + Vec2{4, -14}});
    cel_box(c, {foot.x - 14, foot.y - 15, 28, 15}, 3.5, leather, 1.4, [&](Ctx& c) {
        for (const double x : {-8.5, 6.0}) fill_box(c, mix(leather, INK, 0.28), {foot.x + x, foot.y - 15, 2.5, 15}, 0);
        fill_box(c, PALETTE.butter, {foot.x - 1.5, foot.y - 10, 3, 3}, 1);
    });
}

static void hat_box(Ctx& c, Vec2 foot, Colour paper) {
    fill_oval(c, shadow_colour(0.2), foot + Vec2{1, -1}, 10, 3);
    const auto stripes = [&](Ctx& c) { weave_pattern(c, {foot.x - 9, foot.y - 12, 18, 14}, paper, Weave::stripes); };
    drum(c, {{foot - Vec2{0, 13}, 9, 3.4}, {foot - Vec2{0, 3}, 9, 3.2}}, paper, stripes);
    drum(c, {{foot - Vec2{0, 15}, 10, 3.8}, {foot - Vec2{0, 12}, 10, 3.8}}, mix(paper, INK, 0.08));
    cel_oval(c, foot - Vec2{0, 15}, 10, 3.8, mix(paper, "#FFFFFF", 0.35), 1.3);
}

// Along a western or eastern wall there is room for something low in front of a high cupboard: `low` paints it.
template <class High, class Low>
static void one_behind_the_other(Ctx& c, const PieceView& view, High&& high, Low&& low) {
    {
        const auto kept = c.scoped_save();
        if (view.runs_north_south()) c.translate(0, -CELL_SIZE);
        high();
    }
    if (view.runs_north_south()) low();
}

static void wardrobe(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#C98C62");
    const Rect front = view.front();
    const int doors = view.runs_north_south() ? 2 : 2 + int(view.seed_for("doors") % 2);
    const auto high = [&] {
        contact_shadow(c, view.floor());
        for (const double x : {front.x + 6, front.right() - 6}) leg(c, {x, 1}, 6, wood);
        cupboard_body(c, view, wood, [&](Ctx& c) {
            side_by_side({front.x + 4, front.y + 6, front.w - 8, front.h - 12}, doors, [&](const Rect& door, int i) {
                panel(c, door, mix(wood, INK, 0.05));
                const double in = view.runs_north_south() ? 3 : 4.5;
                const Rect inner = {door.x + in, door.y + 5, door.w - 2 * in, door.h - 10};
                if (doors == 3 && i == 1) {  // a mirror in the middle
                    cel_box(c, inner, 4, "#CFE9F2", 1.2);
                    line(c, "rgba(255,255,255,.8)", 2, {{inner.x + 4, inner.y + 14}, {inner.x + 11, inner.y + 5}});
                    return;
                }
                panel(c, {inner.x, inner.y, inner.w, 0.36 * inner.h}, wood);
                panel(c, {inner.x, inner.y + 0.36 * inner.h + 3, inner.w, 0.64 * inner.h - 3}, wood);
                knob(c, {i == doors - 1 ? door.x + 2.2 : door.right() - 2.2, door.centre().y + 2});
            });
        });
        board(c, {front.x - 2, front.y - 2.5, front.w + 4, 6}, 3, wood, view.seed_for("edge"));
        if (view.plain) return;
        const double y = view.top().y + 12;
        if (view.random("case") < 0.7) suitcase(c, {view.runs_north_south() ? 0 : front.x + 24, y}, view.choose(PAPERS, "case"));
        else if (view.runs_north_south()) hat_box(c, {3, y}, view.choose(PAPERS, "hats"));
        if (!view.runs_north_south() && view.random("hats") < 0.6)
            hat_box(c, {front.right() - 18, y}, view.choose(PAPERS, "hats"));
    };
    one_behind_the_other(c, view, high, [&] {  // a stool to put one's shoes on
        const Colour cloth = view.choose(PAPERS, "stool");
        contact_shadow(c, Rect{-16, -24, 32, 24});
        for (const double x : {-12.0, 12.0}) leg(c, {x, 0}, 8, wood, 4.5);
        const Rect seat{-17, -31, 34, 20};
        padded_block(c, seat, 7, 7, cloth, [&](Ctx& c) { weave_pattern(c, seat, cloth, Weave::dots); });
    });
}

// Rows of drawers.
static void drawers_in(Ctx& c, const PieceView& view, Colour wood, int across, int down) {
    const Rect front = view.front();
    const double gap = 2.4, h = (front.h - 9 - (down - 1) * gap) / down;
    for (int row = 0; row < down; row++)
        side_by_side({front.x + 4, front.y + 4.5 + row * (h + gap), front.w - 8, h}, across, [&](const Rect& drawer, int) {
            panel(c, drawer, mix(wood, INK, 0.04));
            if (across == 1 && drawer.w > 20) handle(c, drawer.centre(), 5);
            else for (const double x : {-0.25, 0.25}) knob(c, drawer.centre() + Vec2{x * drawer.w, 0});
        });
}

static void dresser(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    contact_shadow(c, view.floor());
    for (const double x : {-view.w / 2 + 6, view.w / 2 - 6}) leg(c, {x, 1.5}, 6, wood, 5);
    cupboard_body(c, view, wood, [&](Ctx& c) { drawers_in(c, view, wood, 2, 2 + int(view.seed_for("rows") % 2)); },
            [&](Ctx& c) {  // a crocheted mat
                const Oval lace = {view.top().centre() + Vec2{0, 1}, 0.3 * view.w, 0.34 * view.top().h};
                c.fillStyle = "rgba(255,252,246,.8)";
                c.beginPath();
                scalloped_path(c, lace, 20);
                c.fill();
                stitches(c, [&](Ctx& c) { c.ellipse(lace.at.x, lace.at.y, lace.rx - 4, lace.ry - 3, 0, 0, TAU); }, mix(wood, PALETTE.cream, 0.3), 1.2, 2);
            });
}

static void drawers(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    contact_shadow(c, view.floor());
    for (const double x : {-14.0, 14.0}) leg(c, {x, 1.5}, 5, wood, 5);
    cupboard_body(c, view, wood, [&](Ctx& c) { drawers_in(c, view, wood, 1, 3); });
}

// An old trunk with bands of iron.
static void chest(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#B97E58"), iron = "#A094A9";
    const Rect front = view.front(), top = {view.top().x, view.top().y + 7, view.w, view.d - 7}, lid = {front.x - 1, front.y - 1, front.w + 2, 9};
    contact_shadow(c, view.floor());
    const auto bands = [&](Ctx& c, const Rect& on) {
        for (const double x : {on.x - 0.5, on.right() - 4}) {
            fill_box(c, outline_colour(iron, 0.4), {x - 0.6, on.y - 1, 5.7, on.h + 2}, 0);
            fill_box(c, iron, {x, on.y - 1, 4.5, on.h + 2}, 0);
            fill_box(c, mix(iron, "#FFFFFF", 0.45), {x + 0.5, on.y, 1.2, on.h}, 0);
        }
    };
    const Rect body = {front.x + 1, front.y, front.w - 2, front.h};
    cel_box(c, body, 3, mix(wood, INK, 0.16), 1.6, [&](Ctx& c) {
        line(c, mix(wood, INK, 0.4), 1.1, {{front.x, front.y + 16.5}, {front.right(), front.y + 16.5}});
        bands(c, body);
        fill_box(c, iron, {body.x, -4, body.w, 5}, 0);
    });
    fill_box(c, shadow_colour(0.25), {front.x + 2, lid.bottom(), front.w - 4, 2}, 0);
    cel_box(c, {lid.x, top.y, lid.w, top.h + lid.h}, 8, mix(wood, PALETTE.cream, 0.1), 1.6, [&](Ctx& c) {  // the lid is arched
        fill_box(c, mix(wood, "#FFFFFF", 0.22), {lid.x, top.y + 5, lid.w, 11}, 0);
        grain(c, top, wood, view.seed_for("lid"));
        for (const double y : {0.3, 0.68}) line(c, mix(wood, INK, 0.3), 1.1, {{top.x, top.y + y * top.h}, {top.right(), top.y + y * top.h}});
        fill_box(c, shadow_colour(0.14), {lid.x, top.bottom() - 2, lid.w, 14}, 0);
        bands(c, {lid.x, top.y, lid.w, top.h + lid.h});
    });
    cel_box(c, {-4, lid.bottom() - 5, 8, 9}, 2, BRASS, 1.2);
    fill_disc(c, INK, {0, lid.bottom() - 0.4}, 1.1);
}

// A shelf full of books, let into a front.
static void book_shelf(Ctx& c, const Rect& shelf, Colour wood, uint64_t which) {
    fill_box(c, mix(wood, INK, 0.5), shelf, 1.5);
    book_spines(c, {shelf.x + 0.5, shelf.y + 1, shelf.w - 1, shelf.h - 1}, which);
    fill_box(c, shadow_colour(0.25), {shelf.x, shelf.y, shelf.w, 2.2}, 1);
    line(c, mix(wood, PALETTE.cream, 0.45), 1.1, {{shelf.x, shelf.bottom() + 1}, {shelf.right(), shelf.bottom() + 1}});
}

static void bookcase(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#C98C62");
    const Rect front = view.front();
    const auto high = [&] {
        contact_shadow(c, view.floor());
        cupboard_body(c, view, wood, [&](Ctx& c) {
            constexpr int SHELVES = 3;
            const double h = (front.h - 8) / SHELVES;
            for (int i = 0; i < SHELVES; i++) book_shelf(c, {front.x + 4, front.y + 4 + i * h, front.w - 8, h - 2.6}, wood, hash_of(view.seed_for("books"), i));
        });
        board(c, {front.x - 1.5, front.y - 2.5, front.w + 3, 5.5}, 2.5, wood, view.seed_for("edge"));
    };
    one_behind_the_other(c, view, high, [&] {
        contact_shadow(c, Rect{-18, -24, 36, 24});
        cel_box(c, {-18, -24, 36, 24}, 3, mix(wood, INK, 0.1), 1.6, [&](Ctx& c) { book_shelf(c, {-14.5, -19, 29, 16}, wood, view.seed_for("low books")); });
        board(c, {-19, -37, 38, 16}, 4, mix(wood, PALETTE.cream, 0.14), view.seed_for("low top"));
        if (view.plain) return;
        cel_disc(c, {-8, -36}, 6, "#9CC7DC", 1.3, [](Ctx& c) {  // a globe
            fill_oval(c, "#8CCB96", {-10, -37}, 3, 2.4, 0.4);
            fill_oval(c, "#8CCB96", {-5, -33.4}, 2.4, 1.8, -0.3);
        });
        cel_box(c, {-11, -29.6, 6, 2.6}, 1.2, BRASS, 1);
        cel_box(c, {3, -31, 13, 4}, 1, view.choose(PAPERS, "lying"), 1.1);
        cel_box(c, {4, -34.6, 11, 4}, 1, view.choose(PAPERS, "on it"), 1.1);
    });
}

// Steel shelves for what is kept in case it is needed.
static void shelving(Ctx& c, const PieceView& view) {
    const Colour steel = "#B9B2C2";
    const Rect front = view.front();
    contact_shadow(c, view.floor());
    fill_box(c, shadow_colour(0.16), {front.x + 2, front.y, front.w - 4, front.h}, 2);
    const auto jar = [&](Vec2 foot, Colour inside) {
        cel_box(c, {foot.x - 4, foot.y - 11, 8, 11}, 2.4, mix(inside, "#FFFFFF", 0.3), 1.1);
        cel_box(c, {foot.x - 4.5, foot.y - 13, 9, 3.4}, 1.2, PALETTE.butter_deep, 1);
    };
    const auto tin = [&](Vec2 foot, Colour colour) {
        cel_box(c, {foot.x - 5.5, foot.y - 11, 11, 11}, 1.8, "#D5CFD9", 1.1, [&](Ctx& c) { fill_box(c, colour, {foot.x - 6, foot.y - 8, 12, 5}, 0); });
    };
    const auto carton = [&](Vec2 foot) {
        cel_box(c, {foot.x - 10, foot.y - 13, 20, 13}, 1.5, "#E8AE7C", 1.2);
        fill_box(c, "rgba(255,244,215,.7)", {foot.x - 2.5, foot.y - 12.4, 5, 6}, 0);
    };
    for (int row = 0; row < 2; row++) {
        const double foot = front.y + 20 + row * 25;
        double x = front.x + 8;
        for (int i = 0; x < front.right() - 10; i++) {
            const uint64_t what = hash_of(view.seed_for("goods"), row, i);
            const Colour colour = PAPERS[what / 8 % 5];
            if (what % 3 == 0 && x < front.right() - 24) {
                carton({x + 6, foot});
                x += 22;
            } else if (what % 3 == 1) {
                tin({x, foot}, colour);
                x += 13;
            } else {
                jar({x, foot}, colour);
                x += 11;
            }
        }
        cel_box(c, {front.x, foot, front.w, 4.5}, 1.5, steel, 1.2);
    }
    cel_box(c, {view.top().x, view.top().y, view.w, view.d + 3}, 2.5, mix(steel, "#FFFFFF", 0.3), 1.5);
    for (const double x : {front.x, front.right() - 4.5}) cel_box(c, {x, front.y - 1, 4.5, front.h + 1}, 1.4, mix(steel, INK, 0.1), 1.3);
}

// A shoe, its toe to the right.
static void shoe(Ctx& c, Vec2 foot, Colour colour, double k = 1) {
    const auto path = [&](Ctx& c) {
        c.moveTo(foot.x - 5 * k, foot.y);
        c.lineTo(foot.x - 5 * k, foot.y - 6.5 * k);
        c.quadraticCurveTo(foot.x - 2 * k, foot.y - 8 * k, foot.x + 0.5 * k, foot.y - 5 * k);
        c.quadraticCurveTo(foot.x + 6.4 * k, foot.y - 4.4 * k, foot.x + 6 * k, foot.y);
        c.closePath();
    };
    cel(c, path, colour, foot.y - 7 * k, foot.y, 1.1);
    fill_box(c, PALETTE.cream, {foot.x - 5 * k, foot.y - 1.5 * k, 11 * k, 1.6 * k}, 0.7);
}

static void shoerack(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood(WOOD);
    const double l = -view.w / 2, r = view.w / 2;
    constexpr Colour SHOES[] = {"#E58A8C", "#7CC2E8", "#8A6A96", "#F2B544", "#8CCBB0", "#B97E58"};
    contact_shadow(c, view.floor());
    fill_box(c, shadow_colour(0.12), {l + 3, -46, view.w - 6, 44}, 2);
    size_t pair = view.seed_for("shoes");
    for (const double y : {-26.0, -3.0}) {
        board(c, {l + 1, y - 13, view.w - 2, 13}, 2, wood, view.seed_for("board"));
        cel_box(c, {l + 1, y - 2, view.w - 2, 4.6}, 1.5, mix(wood, INK, 0.1), 1.2);
        for (const double x : {-11.0, 6.5}) {
            const Colour leather = SHOES[pair++ % std::size(SHOES)];
            if (!view.plain && hash_of(view.seed_for("gone"), y, x) % 8 == 0) continue;
            fill_oval(c, shadow_colour(0.22), {x + 2, y - 3}, 9, 2);
            shoe(c, {x + 2.6, y - 6}, leather, 1.1);
            shoe(c, {x, y - 3}, leather, 1.1);
        }
    }
    for (const double x : {l, r - 4.5}) cel_box(c, {x, -49, 4.5, 50}, 2, wood, 1.4);
    board(c, {l - 1, -53, view.w + 2, 8}, 2.5, mix(wood, PALETTE.cream, 0.14), view.seed_for("top"));
}

static constexpr PiecePainter ALL[] = {
    {"wardrobe", wardrobe}, {"dresser", dresser}, {"drawers", drawers}, {"chest", chest}, {"bookcase", bookcase}, {"shelving", shelving}, {"shoerack", shoerack},
};
constinit const std::span<const PiecePainter> CUPBOARD_PAINTERS = ALL;

}  // namespace tuft::house
