// The den's sheets. Each has a file of its own, which says what it holds: see sheet.h.
#pragma once
#include "den/panels/sheet.h"

namespace tuft::den {

extern const SheetKind SHOP;    // things, rooms, wallpapers and floors
extern const SheetKind MENU;    // creator, codes, sound, toy box
extern const SheetKind TODAY;   // the day's wishes
extern const SheetKind BOND;    // hearts, and what they bring
extern const SheetKind BOOK;    // stickers
extern const SheetKind GARDEN;  // the window box

}  // namespace tuft::den
