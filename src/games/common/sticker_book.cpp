#include "games/common/sticker_book.h"

#include <algorithm>
#include <string>

#include "art/shading.h"
#include "base/numbers.h"

namespace tuft {

static constexpr Colour STUCK = "#FFF1D6";

std::vector<StickerPlace> sticker_places(int count, const Rect& area, int rows, double max_radius) {
    const int columns = (count + rows - 1) / rows;
    const double w = area.w / columns, h = area.h / rows, r = std::min({max_radius, 0.42 * h, 0.4 * w});
    std::vector<StickerPlace> places;
    for (int i = 0; i < count; i++) places.push_back({{area.x + w * (i % columns + 0.5), area.y + h * (i / columns + 0.5)}, r});
    return places;
}

Json places_json(const std::vector<StickerPlace>& places, FunctionRef<std::string_view(size_t)> name) {
    Json list = Json::array();
    for (const auto& [at, r] : places)
        list.push_back({{"type", name(list.size())}, {"x", at.x}, {"y", at.y}, {"r", r}});
    return list;
}

void draw_sticker_page(Ctx& c, const Rect& page, Colour cover) {
    fill_box(c, shadow_colour(0.18), {page.x + 2, page.y + 5, page.w, page.h}, 18);
    cel_box(c, {page.x - 4, page.y - 2, page.w + 8, page.h + 6}, 20, cover, 1.6);
    fill_box(c, PALETTE.cream, page, 16);
    fill_box(c, Colour("#fff").with_alpha(0.7f), {page.x + 12, page.y + 2, page.w - 24, 3}, 1.5);
}

static void disc_under(Ctx& c, double r) {
    fill_disc(c, STUCK, {0, 0}, r);
    c.strokeStyle = outline_colour(PALETTE.butter);
    c.lineWidth = 1.4;
    c.stroke();
}

static void badge(Ctx& c, Vec2 at, int count) {
    const std::string words = "×" + std::to_string(count);
    c.font = Font(11, 700);
    c.textAlign = Align::center;
    const double w = std::max(16.0, c.measureText(words).width + 7);
    fill_box(c, PALETTE.rose_deep, {at.x - w / 2, at.y - 8, w, 16}, 8);
    c.fillStyle = "#fff";
    c.fillText(words, at.x, at.y + 4);
}

static void slot(Ctx& c, const Stickers& stickers, const StickerLook& look, size_t i) {
    const auto& [count, pop] = stickers.places[i];
    const auto kept = c.scoped_save();
    const double r = look.places[i].r * (1 + 0.25 * pop);
    c.translate(look.places[i].at.x, look.places[i].at.y);
    if (count > 0) {
        disc_under(c, r);
    } else {
        fill_disc(c, PALETTE.wall_deep.with_alpha(0.35f), {0, 0}, r);
        c.strokeStyle = PALETTE.lilac_deep.with_alpha(0.6f);
        c.lineWidth = 1.4;
        c.setLineDash({3, 3});
        c.stroke();
        c.setLineDash({});
    }
    look.paint(c, int(i), r, count > 0);
    if (count > 1) badge(c, look.count_at * r, count);
}

void draw_stickers(Ctx& c, const Stickers& stickers, const StickerLook& look) {
    const auto moves = [&](size_t i) { return stickers.places[i].pop > 0 || (int(i) == look.animated_kind && stickers.places[i].count > 0); };
    uint64_t shows = look.key;
    for (size_t i = 0; i < look.places.size(); i++)
        shows = hash_of(shows, look.places[i].at.x, look.places[i].at.y, look.places[i].r, moves(i) ? -1 : stickers.places[i].count);
    c.draw_cached(shows, [&] {
        for (size_t i = 0; i < look.places.size(); i++)
            if (!moves(i)) slot(c, stickers, look, i);
    });
    for (size_t i = 0; i < look.places.size(); i++)
        if (moves(i)) slot(c, stickers, look, i);
}

void draw_flying_stickers(Ctx& c, const Stickers& stickers, const StickerLook& look) {
    for (const Stickers::Flying& sticker : stickers.flying) {
        const auto kept = c.scoped_save();
        const double u = smoothstep(sticker.t / Stickers::FLIGHT);
        const Vec2 at = sticker.from + (look.places[size_t(sticker.kind)].at - sticker.from) * u;
        c.translate(at.x, at.y - look.flight_height * std::sin(PI * u));
        c.scale(0.3 + 0.7 * smoothstep(sticker.t / 0.3));  // it doesn't cover at once what earned it
        disc_under(c, look.flying_r);
        look.paint(c, sticker.kind, look.flying_r, true);
    }
}

}  // namespace tuft
