/*
 * Defines a garden sheet kind whose fill function adds nothing.
 */
#include "den/panels/sheets.h"

namespace tuft::den {

static void fill_garden(Sheet&) {}

const SheetKind GARDEN = {"garden", "Windowsill garden", fill_garden, true};

}  // namespace tuft::den
