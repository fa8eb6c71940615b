// The table of all pages that the router can open.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "ui/router.h"

namespace tuft {

std::vector<PageRow> page_table();
// Makes the page that the router shows instead of a page that doesn't exist yet.
std::unique_ptr<Control> make_placeholder();

}  // namespace tuft
