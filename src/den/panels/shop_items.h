// What the den's shop sells: things, wallpapers and floors.
//
//     if (buy(panels.controller, ThingId("cushion"))) …
#pragma once
#include <string>
#include <string_view>
#include <variant>

#include "den/panels/controller.h"
#include "den/panels/style.h"

namespace tuft::den {

using ShopItem = std::variant<ThingId, Covering>;

std::string_view name_of(const ShopItem& item);
std::unique_ptr<ArtBox> picture_of(const ShopItem& item, Vec2 painted, Vec2 shown = {});
std::string seen_key(const ShopItem& item);  // among the marks of what the shop has shown as new

// Pays for it and tells so, or tells why not and changes nothing.
bool buy(DenController& controller, const ShopItem& item);

}  // namespace tuft::den
