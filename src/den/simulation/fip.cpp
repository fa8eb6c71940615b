/*
 * Looks up the Fip's own acts by name, and derives its cell and direction from its position.
 */
#include "den/simulation/fip.h"

#include "base/numbers.h"

namespace tuft::den {

std::optional<SelfAct> find_self_act(std::string_view name) {
    const auto act = find_act("self_" + std::string(name));
    if (!act) return {};
    // Relies on SelfAct listing its acts in the same order as Act does from self_groom on.
    return SelfAct(int(*act) - int(Act::self_groom));
}

Cell DenFip::nearest_cell() const { return {int(round_half_up(at.x)), int(round_half_up(at.y))}; }

void DenFip::face_column(double column) {
    // Within 0.3 columns, the Fip keeps its direction.
    if (std::abs(column - at.x) > 0.3) dir = column < at.x ? -1 : 1;
}

}  // namespace tuft::den
