/*
 * Defines the sheet kind TODAY, whose fill function adds nothing.
 */
#include "den/panels/sheets.h"

namespace tuft::den {

static void fill_today(Sheet&) {}

const SheetKind TODAY = {"today", "Today", fill_today, true};

}  // namespace tuft::den
