/*
 * Ties the id, title and fill function of the bond sheet together.
 */
#include "den/panels/sheets.h"

namespace tuft::den {

static void fill_bond(Sheet&) {}

const SheetKind BOND = {"bond", "Bond", fill_bond, true};

}  // namespace tuft::den
