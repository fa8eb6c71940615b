// Each function first reduces its argument to a short range, and then evaluates a polynomial there. All sums have a
// fixed order and use only + − · / and sqrt, whose results IEEE 754 defines to the last bit.
//
// Many constants are split into a head and a tail. The tail holds the digits for which the head, a double, has no room.
#include "base/deterministic_math.h"

#include <bit>
#include <cmath>
#include <cstdint>
#include <limits>

namespace tuft::deterministic {
namespace {

constexpr double PI = 3.14159265358979311600, PI_TAIL = 1.2246467991473531772e-16;
constexpr double HALF_PI = 1.57079632679489655800, HALF_PI_TAIL = 6.12323399573676603587e-17;

// Returns the upper 32 bits of a double: its sign, its exponent and 20 bits of its fraction.
uint32_t high_word(double x) { return uint32_t(std::bit_cast<uint64_t>(x) >> 32); }
// Returns the upper 32 bits of the absolute value. They grow with the value, so the functions below compare these
// integers to find out in which range a number is.
uint32_t magnitude(double x) { return high_word(x) & 0x7FFFFFFF; }
int exponent(double x) { return int(magnitude(x) >> 20); }
double without_low_word(double x) { return std::bit_cast<double>(std::bit_cast<uint64_t>(x) & 0xFFFFFFFF00000000); }

// Evaluates the polynomial a + b·x + c·x² + … by Horner's method.
template <class... Rest>
double polynomial(double x, double a, Rest... rest) {
    if constexpr (sizeof...(rest) == 0) return a;
    else return a + x * polynomial(x, rest...);
}

// A number with more digits than a double holds: the sum of both parts.
struct Split {
    double head, tail;
};

// Returns the sine of an angle from -π/4 to π/4.
double sin_near_zero(Split angle) {
    const auto [x, tail] = angle;
    constexpr uint32_t TINY = 0x3E400000;  // 2^-27; the sine of a smaller x is x itself
    if (magnitude(x) < TINY) return x;
    const double x2 = x * x, x3 = x2 * x;
    constexpr double FIRST = -1.66666666666666324348e-01;
    const double rest = polynomial(x2, 8.33333333332248946124e-03, -1.98412698298579493134e-04,
                                   2.75573137070700676789e-06, -2.50507602534068634195e-08, 1.58969099521155010221e-10);
    if (tail == 0) return x + x3 * (FIRST + x2 * rest);
    return x - ((x2 * (0.5 * tail - x3 * rest) - tail) - x3 * FIRST);
}

// Returns the cosine of an angle from -π/4 to π/4.
double cos_near_zero(Split angle) {
    const auto [x, tail] = angle;
    constexpr uint32_t TINY = 0x3E400000;     // 2^-27; the cosine of a smaller x is 1
    constexpr uint32_t SMALL = 0x3FD33333;    // 0.3
    constexpr uint32_t LARGE = 0x3FE90000;    // 0.78125
    constexpr uint32_t QUARTER = 0x00200000;  // subtracting this from a high word divides the number by 4
    const uint32_t size = magnitude(x);
    if (size < TINY) return 1;
    const double x2 = x * x;
    const double rest = x2 * polynomial(x2, 4.16666666666666019037e-02, -1.38888888888741095749e-03,
                                        2.48015872894767294178e-05, -2.75573143513906633035e-07,
                                        2.08757232129817482790e-09, -1.13596475577881948265e-11);
    if (size < SMALL) return 1 - (0.5 * x2 - (x2 * rest - x * tail));
    // Subtracting about x/4 from both 1 and x²/2 first keeps more digits of their difference.
    const double offset = size > LARGE ? 0.28125 : std::bit_cast<double>(uint64_t(size - QUARTER) << 32);
    return (1 - offset) - ((0.5 * x2 - offset) - (x2 * rest - x * tail));
}

// π/2 in three pieces of 33 bits each. `missing` is π/2 minus all pieces up to this one.
struct HalfPiPiece {
    double piece, missing;
};
constexpr HalfPiPiece HALF_PI_PIECES[] = {
    {1.57079632673412561417e+00, 6.07710050650619224932e-11},
    {6.07710050630396597660e-11, 2.02226624879595063154e-21},
    {2.02226624871116645580e-21, 8.47842766036889956997e-32},
};

// Subtracts π/2 from an x between π/4 and 3π/4.
Split subtract_half_pi(double x) {
    double difference = x - HALF_PI_PIECES[0].piece;
    double missing = HALF_PI_PIECES[0].missing;
    const bool is_close = magnitude(x) == high_word(HALF_PI);
    if (is_close) {
        difference -= HALF_PI_PIECES[1].piece;
        missing = HALF_PI_PIECES[1].missing;
    }
    const double head = difference - missing;
    return {head, (difference - head) - missing};
}

// Subtracts n · π/2 from x, where n is the nearest whole number to x / (π/2).
Split subtract_half_pis(double x, int n) {
    double difference = x - n * HALF_PI_PIECES[0].piece;
    double missing = n * HALF_PI_PIECES[0].missing;
    double head = difference - missing;
    // Close to a multiple of π/2 most digits cancel each other, so the smaller pieces are needed as well.
    const bool may_cancel = n >= 32 || magnitude(x) == high_word(n * HALF_PI);
    if (may_cancel) {
        constexpr int MAX_LOST_BITS[] = {0, 16, 49};
        for (int i = 1; i < 3 && exponent(x) - exponent(head) > MAX_LOST_BITS[i]; i++) {
            const double before = difference, subtracted = n * HALF_PI_PIECES[i].piece;
            difference = before - subtracted;
            missing = n * HALF_PI_PIECES[i].missing - ((before - difference) - subtracted);
            head = difference - missing;
        }
    }
    return {head, (difference - head) - missing};
}

// An angle as `quadrant` · π/2 + `rest`, with the rest from -π/4 to π/4.
struct ReducedAngle {
    int quadrant;  // 0 to 3, or TOO_LARGE
    Split rest;
};
constexpr int TOO_LARGE = -1;  // beyond ±1.6 million, where the three pieces of π/2 aren't exact enough

// Reduces an angle to the nearest multiple of π/2 and the rest.
ReducedAngle reduce_angle(double x) {
    constexpr uint32_t MAX = 0x413921FB;                // 2^20 · π/2
    constexpr uint32_t QUARTER_PI = 0x3FE921FB;         // π/4
    constexpr uint32_t THREE_QUARTERS_PI = 0x4002D97C;  // 3π/4
    constexpr double INVERSE_HALF_PI = 6.36619772367581382433e-01;
    const uint32_t size = magnitude(x);
    if (size > MAX) return {TOO_LARGE, {}};
    if (size <= QUARTER_PI) return {0, {x, 0}};

    const double positive = std::fabs(x);
    const bool is_first_quadrant = size < THREE_QUARTERS_PI;
    const int n = is_first_quadrant ? 1 : int(positive * INVERSE_HALF_PI + 0.5);
    const Split rest = is_first_quadrant ? subtract_half_pi(positive) : subtract_half_pis(positive, n);
    if (x < 0) return {-n & 3, {-rest.head, -rest.tail}};
    return {n & 3, rest};
}

// Returns (asin(x) - x) / x for z = x².
double asin_series(double z) {
    const double numerator = z * polynomial(z, 1.66666666666666657415e-01, -3.25565818622400915405e-01,
                                            2.01212532134862925881e-01, -4.00555345006794114027e-02,
                                            7.91534994289814532176e-04, 3.47933107596021167570e-05);
    const double denominator = polynomial(z, 1.0, -2.40339491173441421878e+00, 2.02094576023350569471e+00,
                                          -6.88283971605453293030e-01, 7.70381505559019352791e-02);
    return numerator / denominator;
}

}  // namespace

double exp(double x) {
    constexpr double LN2 = 6.93147180369123816490e-01, LN2_TAIL = 1.90821492927058770002e-10;
    constexpr double INVERSE_LN2 = 1.44269504088896338700;
    constexpr uint32_t OUT_OF_RANGE = 0x40862E42;      // 1024 · ln 2: the result overflows or underflows
    constexpr uint32_t TINY = 0x3E300000;              // 2^-28
    constexpr uint32_t HALF_LN2 = 0x3FD62E42;          // ln 2 / 2
    constexpr uint32_t ONE_AND_HALF_LN2 = 0x3FF0A2B2;  // 1.5 · ln 2
    const uint32_t size = magnitude(x);
    if (size >= OUT_OF_RANGE) return std::exp(x);
    if (x == 1) return 2.718281828459045;  // the formula below is off by the last digit
    if (size < TINY) return 1 + x;

    // x = power · ln 2 + (head - tail), so that the result is 2^power · exp(head - tail).
    int power = 0;
    double head = x, tail = 0;
    if (size > HALF_LN2) {
        const double sign = x < 0 ? -1 : 1;
        power = size < ONE_AND_HALF_LN2 ? int(sign) : int(INVERSE_LN2 * x + 0.5 * sign);
        head = x - power * LN2;
        tail = power * LN2_TAIL;
    }
    const double r = head - tail, r2 = r * r;
    const double c = r - r2 * polynomial(r2, 1.66666666666666019037e-01, -2.77777777770155933842e-03,
                                         6.61375632143793436117e-05, -1.65339022054652515390e-06,
                                         4.13813679705723846039e-08);
    if (power == 0) return 1 - ((r * c) / (c - 2) - r);
    return std::ldexp(1 - ((tail - (r * c) / (2 - c)) - head), power);
}

double sin(double x) {
    const auto [quadrant, rest] = reduce_angle(x);
    switch (quadrant) {
        case 0: return sin_near_zero(rest);
        case 1: return cos_near_zero(rest);
        case 2: return -sin_near_zero(rest);
        case 3: return -cos_near_zero(rest);
        default: return std::sin(x);
    }
}

double cos(double x) {
    const auto [quadrant, rest] = reduce_angle(x);
    switch (quadrant) {
        case 0: return cos_near_zero(rest);
        case 1: return -sin_near_zero(rest);
        case 2: return -cos_near_zero(rest);
        case 3: return sin_near_zero(rest);
        default: return std::cos(x);
    }
}

double acos(double x) {
    const double size = std::fabs(x);
    if (!(size <= 1)) return std::numeric_limits<double>::quiet_NaN();
    if (x == 1) return 0;
    if (x == -1) return PI + 2 * HALF_PI_TAIL;
    if (size < 0.5) {
        // acos(x) = π/2 - asin(x)
        constexpr uint32_t TINY = 0x3C600000;  // 2^-57
        if (magnitude(x) <= TINY) return HALF_PI + HALF_PI_TAIL;
        return HALF_PI - (x - (HALF_PI_TAIL - x * asin_series(x * x)));
    }
    // acos(|x|) = 2 · asin(root), and acos(-|x|) is π minus that.
    const double z = (1 - size) * 0.5;
    const double root = std::sqrt(z);
    if (x < 0) return PI - 2 * (root + (asin_series(z) * root - HALF_PI_TAIL));
    const double head = without_low_word(root);
    const double tail = (z - head * head) / (root + head);
    return 2 * (head + (asin_series(z) * root + tail));
}

double atan(double x) {
    constexpr uint32_t HUGE_SIZE = 0x44100000;  // 2^66
    constexpr uint32_t TINY = 0x3E200000;       // 2^-29
    if (x != x) return x;
    const uint32_t size = magnitude(x);
    if (size >= HUGE_SIZE) return std::copysign(HALF_PI + HALF_PI_TAIL, x);
    if (size < TINY) return x;

    // Larger arguments use atan(x) = atan(b) + atan((x - b) / (1 + b·x)), where b is 0.5, 1, 1.5 or infinity, whichever
    // is nearest.
    static constexpr Split ATAN_HALF = {4.63647609000806093515e-01, 2.26987774529616870924e-17};
    static constexpr Split ATAN_ONE = {7.85398163397448278999e-01, 3.06161699786838301793e-17};
    static constexpr Split ATAN_ONE_AND_HALF = {9.82793723247329054082e-01, 1.39033110312309984516e-17};
    static constexpr Split ATAN_INFINITY = {HALF_PI, HALF_PI_TAIL};
    const double a = std::fabs(x);
    const Split* base = nullptr;
    double t = x;
    if (size >= 0x40038000) {  // 2.4375
        base = &ATAN_INFINITY;
        t = -1 / a;
    } else if (size >= 0x3FF30000) {  // 1.1875
        base = &ATAN_ONE_AND_HALF;
        t = (a - 1.5) / (1 + 1.5 * a);
    } else if (size >= 0x3FE60000) {  // 0.6875
        base = &ATAN_ONE;
        t = (a - 1) / (a + 1);
    } else if (size >= 0x3FDC0000) {  // 0.4375
        base = &ATAN_HALF;
        t = (2 * a - 1) / (2 + a);
    }

    // atan(t) = t - t · (odd + even), where the two sums hold every other term of the series.
    const double t2 = t * t, t4 = t2 * t2;
    const double odd = t2 * polynomial(t4, 3.33333333333329318027e-01, 1.42857142725034663711e-01,
                                       9.09088713343650656196e-02, 6.66107313738753120669e-02,
                                       4.97687799461593236017e-02, 1.62858201153657823623e-02);
    const double even = t4 * polynomial(t4, -1.99999999998764832476e-01, -1.11111104054623557880e-01,
                                        -7.69187620504482999495e-02, -5.83357013379057348645e-02,
                                        -3.65315727442169155270e-02);
    if (!base) return t - t * (odd + even);
    return std::copysign(base->head - ((t * (odd + even) - base->tail) - t), x);
}

double atan2(double y, double x) {
    if (x != x || y != y) return x + y;  // NaN
    if (x == 1) return atan(y);
    if (y == 0) return std::signbit(x) ? std::copysign(PI, y) : y;
    if (x == 0) return std::copysign(HALF_PI, y);
    if (std::isinf(x) || std::isinf(y)) return std::atan2(y, x);

    const int exponent_difference = exponent(y) - exponent(x);
    const bool is_vertical = exponent_difference > 60;
    if (is_vertical) return std::copysign(HALF_PI + 0.5 * PI_TAIL, y);
    const bool points_left = x < 0 && exponent_difference < -60;
    const double angle = points_left ? 0 : atan(std::fabs(y / x));
    return std::copysign(x < 0 ? PI - (angle - PI_TAIL) : angle, y);
}

double hypot(double a, double b) {
    const double values[] = {a, b};
    return hypot(values);
}

double hypot(std::span<const double> values) {
    double largest = 0;
    bool has_nan = false;
    for (double value : values) {
        if (std::isinf(value)) return std::numeric_limits<double>::infinity();
        has_nan |= value != value;
        largest = std::fmax(largest, std::fabs(value));
    }
    if (has_nan) return std::numeric_limits<double>::quiet_NaN();
    if (largest == 0) return 0;

    // Dividing by the largest value keeps the squares within range. The squares are added by Kahan summation: `excess`
    // is the amount by which rounding has made the sum too large, and is subtracted from the next square.
    double sum = 0, excess = 0;
    for (double value : values) {
        const double scaled = std::fabs(value) / largest;
        const double corrected = scaled * scaled - excess;
        const double next_sum = sum + corrected;
        excess = (next_sum - sum) - corrected;
        sum = next_sum;
    }
    return std::sqrt(sum) * largest;
}

}  // namespace tuft::deterministic
