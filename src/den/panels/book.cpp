/*
 * Ties the sticker book's id, title, fill function and background colour together.
 */
#include "den/panels/sheets.h"

namespace tuft::den {

static void fill_book(Sheet&) {}

const SheetKind BOOK = {"book", "Sticker book", fill_book, true, "#FFF8F0"};

}  // namespace tuft::den
