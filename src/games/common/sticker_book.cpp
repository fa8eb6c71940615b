/*
 * Lays collected stickers out in a grid, then draws them in two passes: still places go into one
 * cached layer, and moving ones are drawn afresh on top of it. A sticker's kind is the index into
 * both the places of the look and those of the collection, so the two lists must have the same
 * order. The look's own paint function draws the friend, for a place on the page as well as for a
 * sticker in flight, always with the origin at the sticker's centre.
 */
#include "games/common/sticker_book.h"

#include <algorithm>
#include <string>

#include "art/shading.h"
#include "base/numbers.h"

namespace tuft {

std::vector<StickerPlace> sticker_places(int count, const Rect& area, int rows, double max_radius) {
    // Rounds up, so that the last row takes what is left: 5 stickers in 2 rows give 3 columns, and
    // the last sticker is in row 1, column 1. `rows` must not be 0.
    const int columns = (count + rows - 1) / rows;
    const double w = area.w / columns, h = area.h / rows;
    // The limits leave room for the pop in draw_place(): a radius of 0.4 w grows by a quarter to
    // 0.5 w, at which neighbours in a row just touch.
    const double r = std::min({max_radius, 0.42 * h, 0.4 * w});
    std::vector<StickerPlace> places;
    for (int i = 0; i < count; i++) {
        const int column = i % columns, row = i / columns;
        places.push_back({.at = {area.x + w * (column + 0.5), area.y + h * (row + 0.5)}, .r = r});
    }
    return places;
}

Json places_json(const std::vector<StickerPlace>& places, FunctionRef<std::string_view(size_t)> name) {
    Json list = Json::array();
    for (size_t kind = 0; kind < places.size(); kind++) {
        const auto& [at, r] = places[kind];
        list.push_back({{"type", name(kind)}, {"x", at.x}, {"y", at.y}, {"r", r}});
    }
    return list;
}

void draw_sticker_page(Ctx& c, const Rect& page, Colour cover) {
    fill_box(c, shadow_colour(0.18), {page.x + 2, page.y + 5, page.w, page.h}, 18);
    cel_box(c, {page.x - 4, page.y - 2, page.w + 8, page.h + 6}, 20, cover, 1.6);
    fill_box(c, PALETTE.cream, page, 16);
    fill_box(c, Colour("#fff").with_alpha(0.7f), {page.x + 12, page.y + 2, page.w - 24, 3}, 1.5);
}

// Draws the round paper of a sticker.
static void draw_sticker_disc(Ctx& c, double r) {
    fill_disc(c, "#FFF1D6", {0, 0}, r);
    c.strokeStyle = outline_colour(PALETTE.butter);
    c.lineWidth = 1.4;
    c.stroke();
}

// Draws a dashed circle, for a place without a sticker.
static void draw_empty_place(Ctx& c, double r) {
    fill_disc(c, PALETTE.wall_deep.with_alpha(0.35f), {0, 0}, r);
    c.strokeStyle = PALETTE.lilac_deep.with_alpha(0.6f);
    c.lineWidth = 1.4;
    c.setLineDash({3, 3});
    c.stroke();
    c.setLineDash({});
}

// Draws the number of stickers as a small label, such as "×3".
static void draw_count(Ctx& c, Vec2 at, int count) {
    const std::string text = "×" + std::to_string(count);
    c.font = Font(11, 700);
    c.textAlign = Align::center;
    const double w = std::max(16.0, c.measureText(text).width + 7);
    fill_box(c, PALETTE.rose_deep, {at.x - w / 2, at.y - 8, w, 16}, 8);
    c.fillStyle = "#fff";
    c.fillText(text, at.x, at.y + 4);
}

static void draw_place(Ctx& c, const Stickers& stickers, const StickerLook& look, size_t kind) {
    const auto& [count, pop] = stickers.places[kind];
    const StickerPlace& place = look.places[kind];
    // A pop of 1 makes the sticker a quarter larger. The friend and the position of the count use
    // the same radius, so they grow along with the disc.
    const double r = place.r * (1 + 0.25 * pop);
    const auto kept = c.scoped_save();
    c.translate(place.at.x, place.at.y);
    if (count > 0) draw_sticker_disc(c, r);
    else draw_empty_place(c, r);
    look.paint(c, int(kind), r, count > 0);
    if (count > 1) draw_count(c, look.count_at * r, count);
}

void draw_stickers(Ctx& c, const Stickers& stickers, const StickerLook& look) {
    // The animated kind counts as moving only once it has been collected. Until then its empty
    // place stays in the cached layer.
    const auto is_moving = [&](size_t kind) {
        const auto& [count, pop] = stickers.places[kind];
        return pop > 0 || (int(kind) == look.animated_kind && count > 0);
    };
    // Places that don't move are cached together, until one of them changes.
    uint64_t key = look.key;
    for (size_t kind = 0; kind < look.places.size(); kind++) {
        const auto& [at, r] = look.places[kind];
        // A moving place adds −1 instead of its count, so the layer is redrawn without it when it
        // starts to move and with it when it stops, but not for each step of its pop. What `paint`
        // draws isn't part of the hash; only `look.key` can tell two looks with equal places and
        // counts apart.
        key = hash_of(key, at.x, at.y, r, is_moving(kind) ? -1 : stickers.places[kind].count);
    }
    c.draw_cached(key, [&] {
        for (size_t kind = 0; kind < look.places.size(); kind++)
            if (!is_moving(kind)) draw_place(c, stickers, look, kind);
    });
    for (size_t kind = 0; kind < look.places.size(); kind++)
        if (is_moving(kind)) draw_place(c, stickers, look, kind);
}

void draw_flying_stickers(Ctx& c, const Stickers& stickers, const StickerLook& look) {
    for (const Stickers::Flying& sticker : stickers.flying) {
        const Vec2 to = look.places[size_t(sticker.kind)].at;
        const double progress = smoothstep(sticker.t / Stickers::FLIGHT);
        const Vec2 at = sticker.from + (to - sticker.from) * progress;
        const auto kept = c.scoped_save();
        // The sine is 0 at both ends and 1 halfway, so the arc starts at `from`, ends exactly on
        // the place, and is highest in the middle.
        c.translate(at.x, at.y - look.flight_height * std::sin(PI * progress));
        c.scale(0.3 + 0.7 * smoothstep(sticker.t / 0.3));  // small at first, so as not to cover the friend
        draw_sticker_disc(c, look.flying_r);
        look.paint(c, sticker.kind, look.flying_r, true);
    }
}

}  // namespace tuft
