// Large recorded drawings, shown from textures: a house plan of thousands of shapes, panned and zoomed.
//
//     if (!floor.draw(c, pictures, key, place)) for (const Picture& p : pictures) c.drawImage(p);
//
// Placing such a plan from its buffer paints every shape again in every frame. Tiles are painted once, when they first come into view.
#pragma once
#include <map>

#include "canvas/ctx.h"

namespace tuft {

class Tiles {
public:
    // Shows the pictures; `place` leads from the device pixels of their recording to the screen's. They are painted anew when `key` or one of
    // them changes. False, with nothing drawn, while c records or is clipped, without a GPU, and for pictures that blend with what lies below.
    bool draw(Ctx& c, std::span<const Picture> pictures, uint64_t key, const Transform& place);
    // Lets go of all textures.
    void release();

    struct Tile {
        TexturePtr texture;  // none where nothing is drawn
        Rect rect;           // in the pictures' pixels
        int used = 0;        // the call that showed it last
    };
    const std::map<std::pair<int, int>, Tile>& tiles() const { return tiles_; }  // by column and row

private:
    void bind(std::span<const Picture> pictures, uint64_t key);
    Tile& tile(int column, int row, bool& painted);

    std::vector<Picture> pictures_;
    uint64_t key_ = 0;
    int gpu_ = 0;  // whose textures these are
    bool fit_ = false;  // the pictures can be painted by themselves
    Rect bounds_;
    std::map<std::pair<int, int>, Tile> tiles_;
    int calls_ = 0;
};

}  // namespace tuft
