// The items of the den's shop: things, wallpapers and floors.
#pragma once
#include <string>
#include <string_view>
#include <variant>

#include "den/panels/controller.h"
#include "den/panels/style.h"

namespace tuft::den {

using ShopItem = std::variant<ThingId, Covering>;

std::string_view name_of(const ShopItem& item);
// Makes a picture of the item. For the sizes, see art_box in style.h.
std::unique_ptr<ArtBox> picture_of(const ShopItem& item, Vec2 painted_size, Vec2 min_size = {});
// Returns the string that represents the item in Inventory::seen, the list of all items that the player has seen.
std::string seen_key(const ShopItem& item);

// Tries to buy the item for the player, and returns whether that worked. A toast shows the result.
bool buy(DenController& controller, const ShopItem& item);

}  // namespace tuft::den
