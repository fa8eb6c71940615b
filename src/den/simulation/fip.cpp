#include "den/simulation/fip.h"

#include "base/numbers.h"

namespace tuft::den {

std::optional<SelfAct> find_self_act(std::string_view name) {
    const auto act = find_act("self_" + std::string(name));
    if (!act) return {};
    return SelfAct(int(*act) - int(Act::self_groom));
}

Cell DenFip::nearest() const { return {int(round_half_up(at.x)), int(round_half_up(at.y))}; }

void DenFip::look_towards(double x) {
    if (std::abs(x - at.x) > 0.3) dir = x < at.x ? -1 : 1;
}

}  // namespace tuft::den
