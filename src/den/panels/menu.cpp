/*
 * Defines a menu sheet kind whose fill function adds nothing.
 */
#include "den/panels/sheets.h"

namespace tuft::den {

static void fill_menu(Sheet&) {}

const SheetKind MENU = {"menu", "Menu", fill_menu};

}  // namespace tuft::den
