// The book in which a game collects its friends: a page, a place for each kind, and the stickers on their way into it.
//
//     sticker_page(c, book, STYLE_D.lilacDeep);                                     // what doesn't move; a layer can hold it
//     const StickerLook look = {.key = hash_of("my game's book", level), .places = sticker_places(6, inner, 2), .paint = paint_friend};
//     sticker_slots(c, run.stickers, look);
//     flying_stickers(c, run.stickers, look);
#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "base/call.h"
#include "base/json.h"
#include "canvas/ctx.h"
#include "rules/minigame/stickers.h"

namespace tuft {

struct StickerPlace {
    Vec2 at;
    double r;
};
// So many places in rows of equal length; the last row may hold fewer. None has a larger radius than `most`.
std::vector<StickerPlace> sticker_places(int count, const Rect& area, int rows = 1, double most = 22);

// The same for an outside driver, each with the name of its kind; in stage units.
Json told_places(const std::vector<StickerPlace>& places, Call<std::string_view(size_t)> name);

struct StickerLook {
    uint64_t key;  // tells its drawing from those of other books, and of other levels
    std::vector<StickerPlace> places;
    // Draws a kind of friend around (0, 0), for a disc of this radius: in full, or as the shape of one that is still to come.
    std::function<void(Ctx&, int kind, double r, bool met)> paint = {};
    double flying_r = 18, lift = 90;  // of the stickers on their way: their size, and how high they rise
    Vec2 count_at = {0.78, -0.72};    // where the number of visits stands, in radii: not on a face
    int alive = -1;                   // a friend that moves in its sticker, too; the others are recorded
};

// The book: a coloured cover with a page that fills the box.
void sticker_page(Ctx& c, const Rect& page, Colour cover);
void sticker_slots(Ctx& c, const Stickers& stickers, const StickerLook& look);
void flying_stickers(Ctx& c, const Stickers& stickers, const StickerLook& look);

}  // namespace tuft
