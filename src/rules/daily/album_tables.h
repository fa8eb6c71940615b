// The sticker album: 97 stickers on 13 pages, each page with a reward for filling it.
#pragma once
#include <optional>
#include <span>
#include <string_view>

#include "rules/den/thing.h"

namespace tuft::daily {

struct Sticker {
    std::string_view page, id;
    std::string_view name;  // shown once it's held
    std::string_view hint;  // shown until then
};

// Filling it gives a keepsake for the den, or a title for the Fip's share card.
struct AlbumPage {
    std::string_view id, name;
    std::optional<ThingId> keepsake;
    std::string_view title;
    std::string_view hint = {};  // only on the page that waits for winter

    std::span<const Sticker> stickers() const;  // in the page's order
};

std::span<const Sticker> album_stickers();
std::span<const AlbumPage> album_pages();  // in the album's order
const Sticker* find_sticker(std::string_view id);
const AlbumPage* find_album_page(std::string_view id);

}  // namespace tuft::daily
