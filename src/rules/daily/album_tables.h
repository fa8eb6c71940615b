// The contents of the sticker album: 97 stickers on 13 pages. Filling a page brings a reward.
#pragma once
#include <optional>
#include <span>
#include <string_view>

#include "rules/den/thing.h"

namespace tuft::daily {

struct Sticker {
    std::string_view page, id;
    std::string_view name;  // shown if the player has the sticker
    std::string_view hint;  // says how to get the sticker; shown until the player has it
};

struct AlbumPage {
    std::string_view id, name;
    // The reward for filling the page: a keepsake for the den or, if that is empty, a title for the Fip's share card.
    std::optional<ThingId> keepsake;
    std::string_view title;
    std::string_view hint = {};  // shown on a page that can't be filled all year round

    std::span<const Sticker> stickers() const;  // in the order in which the page shows them
};

std::span<const Sticker> album_stickers();
std::span<const AlbumPage> album_pages();
// Return nullptr if there is no such sticker or page.
const Sticker* find_sticker(std::string_view id);
const AlbumPage* find_album_page(std::string_view id);

}  // namespace tuft::daily
