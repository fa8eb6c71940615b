/*
 * Turns a text id into a ThingId by scanning the catalogue, and a ThingId back into its row by
 * index.
 */
#include "rules/den/catalogue.h"

namespace tuft {

std::optional<ThingId> ThingId::find(std::string_view text) {
    const auto found = std::ranges::find(DEN_CATALOGUE, text, &Thing::id);
    if (found == DEN_CATALOGUE.end()) return {};
    const auto index = size_t(found - DEN_CATALOGUE.begin());
    return ThingId(index);
}

const Thing& ThingId::operator*() const { return DEN_CATALOGUE[index_]; }

}  // namespace tuft
