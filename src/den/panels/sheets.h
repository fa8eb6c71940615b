// The den's sheets. Each is defined in its own file, such as shop_sheet.cpp. For opening them, see sheet.h.
#pragma once
#include "den/panels/sheet.h"

namespace tuft::den {

extern const SheetKind SHOP_SHEET;     // things for the den, its rooms, wallpapers and floors
extern const SheetKind MENU_SHEET;     // the Fip creator, codes for friends, sound, and the player's toys
extern const SheetKind WISHES_SHEET;   // the day's three wishes, and links to the other sheets of the day
extern const SheetKind HEARTS_SHEET;   // the hearts of the friendship, and their rewards
extern const SheetKind STICKER_SHEET;  // the sticker album
extern const SheetKind GARDEN_SHEET;   // the window box

}  // namespace tuft::den
