// The den's sheets. Each has a file of its own, which says what it holds: see sheet.h.
#pragma once
#include "den/panels/sheet.h"

namespace tuft::den {

extern const SheetKind SHOP_SHEET;    // things, rooms, wallpapers and floors
extern const SheetKind MENU_SHEET;    // creator, codes, sound, toy box
extern const SheetKind WISHES_SHEET;
extern const SheetKind HEARTS_SHEET;  // hearts, and what they bring
extern const SheetKind STICKER_SHEET;
extern const SheetKind GARDEN_SHEET;  // the window box

}  // namespace tuft::den
