// Icons as textures that lie in the atlas, beside the letters, and are drawn in one go with them.
#pragma once
#include "platform/atlas.h"
#include "platform/image.h"

namespace tuft {

// Where the atlas has no room it is a texture like any other. One that lies there can't be read back.
TexturePtr make_atlas_texture(const Image& image);
// Where a texture lies in the atlas; nothing for one that stands alone.
const AtlasRegion* atlas_region_of(const Texture* texture);

}  // namespace tuft
