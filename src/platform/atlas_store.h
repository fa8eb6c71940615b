// The atlas's memory, for those who put something into it and for the renderer, which copies it to the GPU.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "platform/atlas.h"

namespace tuft {

struct Image;

inline constexpr int ATLAS_WIDTH = 2048;
inline constexpr int ATLAS_HEIGHT = 4096;  // as texture coordinates count it; only the rows in use exist

// A piece of the atlas, in texels. It is free again when its last holder lets go.
struct AtlasPiece {
    int x = 0, y = 0, w = 0, h = 0;

    AtlasPiece() = default;
    AtlasPiece(const AtlasPiece&) = delete;
    ~AtlasPiece();
    // The texture coordinates of the rectangle that lies `inset` texels inside.
    AtlasRegion region(float inset_x, float inset_y) const;
};
// Nothing when the atlas is full, or the first `rows` of it.
std::shared_ptr<AtlasPiece> atlas_take(int w, int h, int rows = ATLAS_HEIGHT);
// Premultiplied pixels for all of the piece, rows from the top.
void atlas_write(const AtlasPiece& piece, std::span<const uint32_t> pixels);

// An image as textures hold it.
std::vector<uint32_t> premultiplied(const Image& image);

// When the atlas is full it asks once for what nobody needs just now.
void on_atlas_full(void (*let_go)());

// What the GPU's copy lacks. `rows` may have grown: then `parts` holds everything.
struct AtlasChanges {
    struct Part { int x, y, w, h; };
    const uint32_t* pixels = nullptr;  // ATLAS_WIDTH a row
    int rows = 0;
    std::vector<Part> parts;
};
AtlasChanges take_atlas_changes(int rows_there);

}  // namespace tuft
