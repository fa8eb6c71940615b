/*
 * Turns sky light and a thing's springs into bounded drawing values; darkness is 0 from light 0.8
 * upwards, 1 from 0.15 downwards.
 */
#include "den/art/thing.h"

#include <algorithm>
#include <cmath>

namespace tuft::den {

double darkness(const World& world) { return std::clamp((0.8 - world.sky.light) / 0.65, 0.0, 1.0); }

double dent(const Show& show) { return std::min(1.0, (show.in_use ? 0.45 : 0) + show.spring.dn); }

double rocking(const Show& show, double sways) { return std::clamp(sways * show.spring.sw + 0.25 * std::sin(show.spring.spin), -0.6, 0.6); }

}  // namespace tuft::den
