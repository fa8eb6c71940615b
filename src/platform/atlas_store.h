// Manages the pixels and the free space of the atlas. Glyphs, gradients and icons each reserve a piece and write their
// pixels into it. The renderer copies the changed parts to the GPU.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "platform/atlas.h"

namespace tuft {

struct Image;

// The atlas's size in texels. The texture on the GPU has fewer rows at first, and grows up to this height if needed.
inline constexpr int ATLAS_WIDTH = 2048, ATLAS_HEIGHT = 4096;

// A reserved rectangle of the atlas, in texels. Destroying it frees the rectangle.
struct AtlasPiece {
    int x = 0, y = 0, w = 0, h = 0;

    AtlasPiece() = default;
    AtlasPiece(const AtlasPiece&) = delete;
    ~AtlasPiece();
    // Returns the texture coordinates of the piece, smaller by a margin on each side. Margins are in texels.
    AtlasRegion region(float margin_x, float margin_y) const;
};
// Reserves a piece within the first `max_rows` rows of the atlas. Returns null if there is no room.
std::shared_ptr<AtlasPiece> reserve_atlas_piece(int w, int h, int max_rows = ATLAS_HEIGHT);
// Sets the pixels of a whole piece, row by row from the top. They are premultiplied by alpha.
void write_atlas_piece(const AtlasPiece& piece, std::span<const uint32_t> pixels);

// Registers a function that frees cached pieces which aren't in use. It may be called when the atlas runs out of room.
void on_atlas_full(void (*free_unused)());

// The changes that the renderer has to copy to the GPU.
struct AtlasChanges {
    struct Part { int x, y, w, h; };
    const uint32_t* pixels = nullptr;  // the whole atlas, in rows of ATLAS_WIDTH pixels
    int rows = 0;                      // height that the texture on the GPU needs
    std::vector<Part> parts;
};
// Returns the changes since the last call. `gpu_rows` is the current height of the texture on the GPU. If that isn't
// the right height any more, the changes include all rows in use.
AtlasChanges take_atlas_changes(int gpu_rows);

// Returns the pixels of an image, with colours multiplied by alpha, as the atlas and textures hold them.
std::vector<uint32_t> premultiplied_pixels(const Image& image);

}  // namespace tuft
