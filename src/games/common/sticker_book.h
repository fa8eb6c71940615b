// The book in which a game collects its friends: a page, a place for each kind, and the stickers on their way into it.
//
//     draw_sticker_page(c, book, PALETTE.lilac_deep);                                     // what doesn't move; a layer can hold it
//     const StickerLook look = {.key = hash_of("my game's book", level), .places = sticker_places(6, inner, 2), .paint = paint_friend};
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

struct StickerPlace {
    Vec2 at;
    double r;
};
// So many places in rows of equal length; the last row may hold fewer. None has a larger radius than `max_radius`.
std::vector<StickerPlace> sticker_places(int count, const Rect& area, int rows = 1, double max_radius = 22);

// The same for an outside driver, each with the name of its kind; in stage units.
Json places_json(const std::vector<StickerPlace>& places, FunctionRef<std::string_view(size_t)> name);

struct StickerLook {
    uint64_t key;  // tells its drawing from those of other books, and of other levels
    std::vector<StickerPlace> places;
    // Draws a kind of friend around (0, 0), for a disc of this radius: in full, or as the shape of one that is still to come.
    std::function<void(Ctx&, int kind, double r, bool met)> paint = {};
    double flying_r = 18, flight_height = 90;  // of the stickers on their way: their size, and how high they rise
    Vec2 count_at = {0.78, -0.72};             // where the number of visits stands, in radii: not on a face
    int animated_kind = -1;                    // a friend that moves in its sticker, too; the others are recorded
};

// The book: a coloured cover with a page that fills the box.
void draw_sticker_page(Ctx& c, const Rect& page, Colour cover);
void draw_stickers(Ctx& c, const Stickers& stickers, const StickerLook& look);
void draw_flying_stickers(Ctx& c, const Stickers& stickers, const StickerLook& look);

}  // namespace tuft
