// Draws the book with the stickers that the player has collected in a mini-game, and the stickers that are flying into
// it. Each sticker shows an animal that has become the Fip's friend. The stickers themselves are in
// rules/minigame/stickers.h.
//
//     draw_sticker_page(c, book, PALETTE.lilac_deep);  // doesn't move, so it can be part of a cached layer
//     const StickerLook look = {
//         .key = hash_of("my game's book", level), .places = sticker_places(6, page, 2), .paint = paint_friend};
//     draw_stickers(c, run.stickers, look);
//     draw_flying_stickers(c, run.stickers, look);
#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "base/function_ref.h"
#include "base/json.h"
#include "canvas/ctx.h"
#include "rules/minigame/stickers.h"

namespace tuft {

// A round place for the stickers of one kind.
struct StickerPlace {
    Vec2 at;
    double r;
};
// Divides an area into `count` places, in rows of equal length. The last row may be shorter.
std::vector<StickerPlace> sticker_places(int count, const Rect& area, int rows = 1, double max_radius = 22);
// Returns the places as JSON, in stage units, for a program that drives the game. `name` returns the name of each kind
// of friend.
Json places_json(const std::vector<StickerPlace>& places, FunctionRef<std::string_view(size_t)> name);

struct StickerLook {
    uint64_t key;  // hash that is different for each game and level, because the drawing is cached
    std::vector<StickerPlace> places;
    // Draws a friend around (0, 0), to fit a disc of radius `r`. `met` is false if the player hasn't met the friend
    // yet: then draw only a hint of what the sticker will be.
    std::function<void(Ctx&, int kind, double r, bool met)> paint = {};
    double flying_r = 18;            // radius of a flying sticker
    double flight_height = 90;       // how far a flying sticker rises above the straight line to its place
    Vec2 count_at = {0.78, -0.72};   // where the number of stickers is written, in radii from the place's centre
    int animated_kind = -1;          // kind whose sticker is animated, and therefore not cached; −1: none
};

// Draws the empty book: a cover around a page that fills the rectangle.
void draw_sticker_page(Ctx& c, const Rect& page, Colour cover);
void draw_stickers(Ctx& c, const Stickers& stickers, const StickerLook& look);
void draw_flying_stickers(Ctx& c, const Stickers& stickers, const StickerLook& look);

}  // namespace tuft
