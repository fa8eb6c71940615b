/*
 * Rounds the Fip's place to a cell and turns it only towards points over 0.3 cells aside.
 */
#include "den/life/fip.h"

#include "base/numbers.h"

namespace tuft::den {

Cell DenFip::nearest() const { return {int(mround(at.x)), int(mround(at.y))}; }

void DenFip::look_towards(double x) {
    if (std::abs(x - at.x) > 0.3) dir = x < at.x ? -1 : 1;
}

}  // namespace tuft::den
