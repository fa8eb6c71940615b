#include "den/life/fip.h"

#include "base/numbers.h"

namespace tuft::den {

void DenTurn::face(int dir) {
    if (dir == to) return;
    from = to;
    to = dir;
    k = k < 1 ? 1 - k : 0;
}

Cell DenFip::nearest() const { return {int(mround(at.x)), int(mround(at.y))}; }

}  // namespace tuft::den
