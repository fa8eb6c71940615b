// The things that the Fip pushes off the shelves, and their shards.
#include "art/kitchenware.h"
#include "art/light.h"
#include "art/materials.h"
#include "games/zovuz_edazo/picture.h"

namespace tuft::zovuz_edazo {

// ---- single things. (0, 0) is the middle of the foot; ITEMS has their sizes. ----

static void glass_of_water(Ctx& c) {
    // The side slopes inwards from the rim to the foot, so the glass is 16 wide at the top and 13
    // at the foot. closePath() draws the left side.
    const auto outline = [](Ctx& c) {
        polyline_path(c, {{-8, -28}, {8, -28}, {6.5, -1.5}});
        c.quadraticCurveTo(6.2, 0, 4.6, 0);
        c.lineTo(-4.6, 0);
        c.quadraticCurveTo(-6.2, 0, -6.5, -1.5);
        c.closePath();
    };
    cel(c, outline, "#D6EEFA", -28, 0, 1.5, [](Ctx& c) {
        c.fillStyle = "#8FCDEB";  // the water
        // The water is wider than the glass (18 against 16) and reaches 1 below the foot, so that
        // no gap shows along the outline.
        c.fillRect(-9, -17, 18, 18);
        // This oval is centred on the upper edge of the water at -17, which makes the surface look
        // seen from slightly above.
        fill_oval(c, "#B9E2F5", {0, -17}, 8, 2);
    });
    line(c, "rgba(255,255,255,.9)", 1.8, {{-4.6, -24}, {-3.8, -7}});
    line(c, "rgba(255,255,255,.7)", 1.2, {{-1.4, -24}, {-1, -18}});
}

static void pile_of_books(Ctx& c) {
    struct Book {
        double x, w;
        Colour cover;
    };
    static constexpr Book BOOKS[] = {{-15, 30, "#B79BD0"}, {-13, 27, "#7CC2E8"}, {-14, 25, "#F5BE55"}};  // from below
    for (int i = 0; i < 3; i++) {
        const auto& [x, w, cover] = BOOKS[i];
        // This is the top edge of the book, as y grows downwards. The lowest book spans -8 to 0
        // and the third -24 to -16, so each rests on the one before.
        const double y = -8.0 * (i + 1);
        cel_box(c, {x, y, w, 8}, 2.4, cover, 1.4);
        // The pages end 1 before the right edge and leave 1.8 of the cover above and below. For
        // the lowest book, they span 9 to 14, with the edge at 15.
        fill_box(c, PALETTE.cream, {x + w - 6, y + 1.8, 5, 4.4}, 1);
        line(c, "rgba(255,255,255,.6)", 1.2, {{x + 5, y + 2.6}, {x + w - 10, y + 2.6}});
    }
}

static void vase(Ctx& c) {
    const auto outline = [](Ctx& c) {
        c.moveTo(-6, -42);
        c.bezierCurveTo(-2, -34, -12, -30, -12, -17);
        c.bezierCurveTo(-12, -7, -8, -2, -7, 0);
        c.lineTo(7, 0);
        c.bezierCurveTo(8, -2, 12, -7, 12, -17);
        c.bezierCurveTo(12, -30, 2, -34, 6, -42);
        c.closePath();
    };
    cel(c, outline, "#7CC2E8", -42, 0, 1.6, [](Ctx& c) {
        c.fillStyle = PALETTE.butter_deep;
        // The band is wider than the belly of the vase (26 against 24), so that it reaches both
        // sides. It spans -22 to -15.5, and the dots sit halfway down it.
        c.fillRect(-13, -22, 26, 6.5);
        for (const double x : {-8.0, 0.0, 8.0}) fill_disc(c, PALETTE.cream, {x, -18.8}, 1.5);
    });
    // The rim comes last, because it hides the flat upper edge of the body at -42.
    cel_box(c, {-8, -43, 16, 4}, 2, PALETTE.butter_deep, 1.3);
    fill_oval(c, "rgba(255,250,240,.6)", {-6, -27}, 2, 5, 0.35);
}

static void remote_control(Ctx& c) {
    cel_box(c, {-14, -8, 28, 8}, 3, "#8A7390", 1.4);
    fill_disc(c, "#E58A8C", {-9, -4.4}, 1.8);
    for (const double x : {-2.0, 3.0, 8.0}) fill_disc(c, "#E3D3EE", {x, -4.4}, 1.4);
}

static void draw_item(Ctx& c, Item item, Colour mug_colour) {
    // Each painter works around the foot at (0, 0) and knows nothing of the thing's position or
    // angle, which draw_thing() has already applied.
    switch (item) {
        case Item::mug:
            mug(c, {}, mug_colour);
            return fill_oval(c, "rgba(255,250,240,.6)", {-6, -15}, 1.7, 3.6, 0.2);
        case Item::plant: return house_plant(c, {}, {.pot = "#E89A72", .size = 1.3});
        case Item::glass: return glass_of_water(c);
        case Item::books: return pile_of_books(c);
        // The centre lies as far above the foot as the ball's size of 11, so the ball touches the
        // shelf.
        case Item::yarn: return yarn_ball(c, {0, -11}, 11, "#F4B3B0");
        case Item::vase: return vase(c);
        case Item::remote: return remote_control(c);
    }
}

// ---- all things ----

// Draws a star that twinkles on a precious thing.
static void twinkle(Ctx& c, double t) {
    // The opacity swings between 0.4 and 1, so the star never vanishes. One swing takes 2 * pi /
    // 5, or about 1.26 units of t.
    c.fillStyle = PALETTE.butter.with_alpha(float(0.4 + 0.3 * (std::sin(5 * t) + 1)));
    star(c, 9, -34, 4);
}

static void draw_thing(Ctx& c, const Thing& thing, double t) {
    const ItemInfo& kind = info(thing.item);
    // The shadow is drawn before the transform, so it stays flat while the thing tilts. A falling
    // thing has no surface below it and gets none.
    if (thing.state != Thing::falling) soft_shadow(c, thing.at.x + 2, thing.at.y, 0.55 * kind.w, 2.6, 0.2);
    const auto kept = c.scoped_save();
    // Things turn around their centre, but are drawn from their foot.
    c.translate(thing.at.x, thing.at.y - kind.h / 2);
    c.rotate(thing.angle);
    // Without a rotation, this cancels the half height subtracted above, and the foot lands
    // exactly on thing.at.
    c.translate(0, kind.h / 2);
    // The key holds whatever changes the drawing, namely the item and its colour. Position and
    // angle come from the transform and don't belong in it. Anything else that draw_item() comes
    // to depend on must join the key, or old drawings would be reused.
    draw_cached(c, hash_of("shelf thing", thing.item, to_hex(thing.colour)), [&] {
        draw_item(c, thing.item, thing.colour);
    });
    // The star changes with t, so it stays out of the cached drawing. It still moves and turns
    // with the thing, since the transform is active.
    if (kind.is_precious) twinkle(c, t);
}

static bool has_fallen_off(const Thing& thing) { return thing.is_down || thing.state == Thing::falling; }

// Together with draw_fallen_things(), this draws every unbroken thing exactly once. Having two
// passes lets the caller draw something in between.
void draw_things_on_shelves(Ctx& c, const ShelfRun& run) {
    for (const Thing& thing : run.things) {
        if (thing.state != Thing::broken && !has_fallen_off(thing)) draw_thing(c, thing, run.t);
    }
}

void draw_fallen_things(Ctx& c, const ShelfRun& run) {
    for (const Thing& thing : run.things) {
        if (thing.state != Thing::broken && has_fallen_off(thing)) draw_thing(c, thing, run.t);
    }
}

// Draws each shard as a triangle. Its upper corner leans to the left, to the right or not at all, for variety.
void draw_shards(Ctx& c, const ShelfRun& run) {
    c.lineWidth = 1;
    int i = 0;
    for (const Particle& shard : run.shards.particles) {
        const auto kept = c.scoped_save();
        const double size = shard.size;
        // The factor runs through -1, 0 and 1. With a size of 5, the upper corner moves by -2, 0
        // or 2.
        const double lean = (i % 3 - 1) * 0.4 * size;
        i++;
        // A shard stays opaque until its life drops to 0.5, and then fades evenly: a life of 0.2
        // gives an opacity of 0.4.
        c.globalAlpha = std::min(1.0, 2 * shard.life);
        c.translate(shard.at.x, shard.at.y);
        c.rotate(shard.angle);
        c.fillStyle = shard.colour;
        c.strokeStyle = outline_colour(shard.colour);
        c.beginPath();
        // The lower corners have different heights, which makes the shard look irregular.
        polyline_path(c, {{-size, 0.6 * size}, {lean, -size}, {size, 0.4 * size}});
        c.closePath();
        c.fill();
        c.stroke();
    }
}

}  // namespace tuft::zovuz_edazo
