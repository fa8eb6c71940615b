/*
 * Answers time queries from the machine's clocks or, once `frozen` holds a value, from two stored
 * numbers that stand still until they are moved. Nothing here empties `frozen` again, so freezing
 * lasts until the program ends. Random numbers come from one shared generator, which is created at
 * its first use and restarted by seeding.
 */
#include "platform/clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <optional>
#include <random>

#include "base/date.h"
#include "base/random.h"

namespace tuft {
namespace {

struct FrozenClock {
    double wall_clock_ms, steady_ms;
};
std::optional<FrozenClock> frozen;

Mulberry32& generator() {
    static Mulberry32 instance{std::random_device{}()};
    return instance;
}

}  // namespace

double wall_clock_ms() {
    // The stored time may gain fractions of a millisecond. Only the result is rounded, so two
    // advances of 0.5 ms add up to a whole one.
    if (frozen) return std::floor(frozen->wall_clock_ms);
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return double(std::chrono::floor<std::chrono::milliseconds>(now).count());
}

double steady_ms() {
    if (frozen) return frozen->steady_ms;
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

int utc_offset_minutes(double at_ms) {
    const auto seconds = std::time_t(std::floor(at_ms / 1000));
    std::tm local{};
    tzset();  // reads the time zone again, in case the player has travelled since the game was started
    return localtime_r(&seconds, &local) ? int(local.tm_gmtoff / 60) : 0;
}

void freeze_clock(double wall_now_ms) {
    frozen = {wall_now_ms, 0};  // the steady clock starts at 0, so that all runs are the same
}
void advance_clock(double ms) {
    // Written as !(ms > 0) so that NaN is turned away along with zero and negative steps.
    if (!frozen || !(ms > 0)) return;
    frozen->wall_clock_ms += ms;
    frozen->steady_ms += ms;
}
void set_wall_clock(double now_ms) {
    if (frozen && now_ms >= 0) frozen->wall_clock_ms = std::min(now_ms, MAX_DATE_MS);
}
bool is_clock_frozen() { return frozen.has_value(); }

double system_random() { return generator()(); }
uint32_t system_random_bits() { return uint32_t(system_random() * 4294967296.0); }  // 2^32
void seed_system_random(uint32_t seed) { generator().state = seed; }

}  // namespace tuft
