// What the den's shop sells, things and looks alike.
//
//     if (buy(panels.desk, ThingId("cushion"))) …
#pragma once
#include <string>
#include <string_view>
#include <variant>

#include "den/panels/desk.h"
#include "den/panels/style.h"

namespace tuft::den {

using Ware = std::variant<ThingId, tuft::Look>;

std::string_view name_of(const Ware& ware);
std::unique_ptr<ArtBox> picture_of(const Ware& ware, Vec2 painted, Vec2 shown = {});
std::string mark_of(const Ware& ware);  // among the marks of what the shop has shown as new

// Pays for it and tells so, or tells why not and changes nothing.
bool buy(DenDesk& desk, const Ware& ware);

}  // namespace tuft::den
