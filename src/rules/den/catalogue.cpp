#include "rules/den/catalogue.h"

namespace tuft {

std::optional<ThingId> ThingId::find(std::string_view text) {
    const auto row = std::ranges::find(DEN_CATALOGUE, text, &Thing::id);
    if (row == DEN_CATALOGUE.end()) return {};
    return ThingId(size_t(row - DEN_CATALOGUE.begin()));
}

const Thing& ThingId::operator*() const { return DEN_CATALOGUE[index_]; }

}  // namespace tuft
