/*
 * Ties a sheet's id and title to its fill function.
 */
#include "den/panels/sheets.h"

namespace tuft::den {

static void fill_shop(Sheet&) {}

const SheetKind SHOP = {"shop", "Den shop", fill_shop};

}  // namespace tuft::den
