/*
 * Searches the names one by one, and appends a name only if that finds nothing.
 */
#include "base/record.h"

#include <algorithm>

namespace tuft {

bool NameSet::has(std::string_view name) const { return std::ranges::find(names_, name) != names_.end(); }

bool NameSet::add(std::string_view name) {
    if (has(name)) return false;
    names_.emplace_back(name);
    return true;
}

}  // namespace tuft
