#include "figures/turn.h"

#include "base/geometry.h"

namespace tuft {

Turn turn_tween(double from_dir, double to_dir, double progress) {
    const int from = from_dir < 0 ? -1 : 1, to = to_dir < 0 ? -1 : 1;
    const bool has_begun = progress > 0;  // also false if the progress is NaN
    if (from == to || !has_begun) return {from, 0};
    if (progress >= 1) return {to, 0};
    return {from, smoothstep(progress)};
}

}  // namespace tuft
