// The page table: which pages there are, and which of them are built.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "ui/router.h"

namespace tuft {

std::vector<PageRow> page_table();
// Stands in for the pages that aren't built yet.
std::unique_ptr<Control> make_placeholder();

}  // namespace tuft
