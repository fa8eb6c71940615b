// Small textures that are stored in the atlas. Icons use them, so that they can share a draw call with text.
#pragma once
#include "platform/atlas.h"
#include "platform/image.h"

namespace tuft {

// Copies an image into the atlas. If it is too large or the atlas is full, makes an ordinary texture.
TexturePtr make_atlas_texture(const Image& image);
// Returns the texture's region of the atlas, or null for an ordinary texture.
const AtlasRegion* atlas_region_of(const Texture* texture);

}  // namespace tuft
