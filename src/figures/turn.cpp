#include "figures/turn.h"

#include "base/geometry.h"

namespace tuft {

Turn turn_tween(double from_dir, double to_dir, double k) {
    const int from = from_dir < 0 ? -1 : 1, to = to_dir < 0 ? -1 : 1;
    if (from == to || !(k > 0)) return {from, 0};
    if (k >= 1) return {to, 0};
    return {from, smoothstep(k)};
}

}  // namespace tuft
