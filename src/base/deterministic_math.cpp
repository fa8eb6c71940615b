// The classic method of free C libraries: reduce the argument, then a polynomial on a short range, with every sum in a fixed order.
// Only + − · / and sqrt are used, which IEEE 754 fixes to the last bit.
#include "base/deterministic_math.h"

#include <bit>
#include <cmath>
#include <cstdint>
#include <limits>

namespace tuft::deterministic {
namespace {

constexpr double PI = 3.14159265358979311600, PI_LOW = 1.2246467991473531772e-16;
constexpr double HALF_PI = 1.57079632679489655800, HALF_PI_LOW = 6.12323399573676603587e-17;

// The upper half of a double: sign, exponent and 20 bits of the fraction. Ranges are told by it.
uint32_t high(double x) { return uint32_t(std::bit_cast<uint64_t>(x) >> 32); }
uint32_t high_abs(double x) { return high(x) & 0x7FFFFFFF; }
int exponent(double x) { return int(high_abs(x) >> 20); }
double without_low_half(double x) { return std::bit_cast<double>(std::bit_cast<uint64_t>(x) & 0xFFFFFFFF00000000); }

// a + x(b + x(c + …))
template <class... Rest>
double poly(double x, double a, Rest... rest) {
    if constexpr (sizeof...(rest) == 0) return a;
    else return a + x * poly(x, rest...);
}

// A number in two parts, the second far smaller than the last digit of the first.
struct Split {
    double head, tail;
};

double sin_near_0(Split a) {
    const auto [x, y] = a;
    if (high_abs(x) < 0x3E400000) return x;
    const double z = x * x, v = z * x;
    const double r = poly(z, 8.33333333332248946124e-03, -1.98412698298579493134e-04, 2.75573137070700676789e-06, -2.50507602534068634195e-08,
                          1.58969099521155010221e-10);
    constexpr double S1 = -1.66666666666666324348e-01;
    return y == 0 ? x + v * (S1 + z * r) : x - ((z * (0.5 * y - v * r) - y) - v * S1);
}

double cos_near_0(Split a) {
    const auto [x, y] = a;
    const uint32_t size = high_abs(x);
    if (size < 0x3E400000) return 1;
    const double z = x * x;
    const double r = z * poly(z, 4.16666666666666019037e-02, -1.38888888888741095749e-03, 2.48015872894767294178e-05, -2.75573143513906633035e-07,
                              2.08757232129817482790e-09, -1.13596475577881948265e-11);
    if (size < 0x3FD33333) return 1 - (0.5 * z - (z * r - x * y));
    // About a quarter of x is taken off both sides first: the difference keeps more digits.
    const double quarter = size > 0x3FE90000 ? 0.28125 : std::bit_cast<double>(uint64_t(size - 0x00200000) << 32);
    return (1 - quarter) - ((0.5 * z - quarter) - (z * r - x * y));
}

// π/2 in three steps of 33 bits; `rest` is what is still missing after each.
struct Step {
    double part, rest;
};
constexpr Step HALF_PI_STEPS[] = {
    {1.57079632673412561417e+00, 6.07710050650619224932e-11},
    {6.07710050630396597660e-11, 2.02226624879595063154e-21},
    {2.02226624871116645580e-21, 8.47842766036889956997e-32},
};

// Takes the nearest multiple of π/2 off x. Answers which one it was, modulo 4; -1 beyond 1.6 million, where this split is too short.
int reduce(double x, Split& out) {
    const uint32_t size = high_abs(x);
    if (size > 0x413921FB) return -1;
    int n = 0;
    if (size <= 0x3FE921FB) {
        out = {x, 0};
        return 0;
    }
    if (size < 0x4002D97C) {
        n = 1;
        double r = std::fabs(x) - HALF_PI_STEPS[0].part, rest = HALF_PI_STEPS[0].rest;
        if (size == high(HALF_PI)) r -= HALF_PI_STEPS[1].part, rest = HALF_PI_STEPS[1].rest;
        out.head = r - rest;
        out.tail = (r - out.head) - rest;
    } else {
        n = int(std::fabs(x) * 6.36619772367581382433e-01 + 0.5);
        double r = std::fabs(x) - n * HALF_PI_STEPS[0].part, rest = n * HALF_PI_STEPS[0].rest;
        out.head = r - rest;
        // Close to a multiple most digits cancel: then the next steps come in.
        if (n >= 32 || size == high(n * HALF_PI)) {
            constexpr int BITS[] = {0, 16, 49};
            for (int step = 1; step < 3 && int(size >> 20) - exponent(out.head) > BITS[step]; step++) {
                const double before = r, taken = n * HALF_PI_STEPS[step].part;
                r = before - taken;
                rest = n * HALF_PI_STEPS[step].rest - ((before - r) - taken);
                out.head = r - rest;
            }
        }
        out.tail = (r - out.head) - rest;
    }
    if (x < 0) out = {-out.head, -out.tail}, n = -n;
    return n & 3;
}

// What acos needs of the arc sine's series, for the square z of its argument.
double arc_series(double z) {
    const double p = z * poly(z, 1.66666666666666657415e-01, -3.25565818622400915405e-01, 2.01212532134862925881e-01, -4.00555345006794114027e-02,
                              7.91534994289814532176e-04, 3.47933107596021167570e-05);
    return p / poly(z, 1.0, -2.40339491173441421878e+00, 2.02094576023350569471e+00, -6.88283971605453293030e-01, 7.70381505559019352791e-02);
}

}  // namespace

double exp(double x) {
    constexpr double LN2 = 6.93147180369123816490e-01, LN2_LOW = 1.90821492927058770002e-10, INV_LN2 = 1.44269504088896338700;
    const uint32_t size = high_abs(x);
    if (size >= 0x40862E42) return std::exp(x);
    if (x == 1) return 2.718281828459045;
    if (size < 0x3E300000) return 1 + x;
    // x = k ln 2 + (big − small)
    int k = 0;
    double big = x, small = 0;
    if (size > 0x3FD62E42) {
        k = size < 0x3FF0A2B2 ? (x < 0 ? -1 : 1) : int(INV_LN2 * x + (x < 0 ? -0.5 : 0.5));
        big = x - k * LN2;
        small = k * LN2_LOW;
    }
    const double r = big - small, z = r * r;
    const double c = r - z * poly(z, 1.66666666666666019037e-01, -2.77777777770155933842e-03, 6.61375632143793436117e-05, -1.65339022054652515390e-06,
                                  4.13813679705723846039e-08);
    if (k == 0) return 1 - ((r * c) / (c - 2) - r);
    return std::ldexp(1 - ((small - (r * c) / (2 - c)) - big), k);
}

double sin(double x) {
    Split r;
    switch (reduce(x, r)) {
        case 0: return sin_near_0(r);
        case 1: return cos_near_0(r);
        case 2: return -sin_near_0(r);
        case 3: return -cos_near_0(r);
        default: return std::sin(x);
    }
}

double cos(double x) {
    Split r;
    switch (reduce(x, r)) {
        case 0: return cos_near_0(r);
        case 1: return -sin_near_0(r);
        case 2: return -cos_near_0(r);
        case 3: return sin_near_0(r);
        default: return std::cos(x);
    }
}

double acos(double x) {
    const double size = std::fabs(x);
    if (!(size <= 1)) return std::numeric_limits<double>::quiet_NaN();
    if (x == 1) return 0;
    if (x == -1) return PI + 2 * HALF_PI_LOW;
    if (size < 0.5) {
        if (high_abs(x) <= 0x3C600000) return HALF_PI + HALF_PI_LOW;
        return HALF_PI - (x - (HALF_PI_LOW - x * arc_series(x * x)));
    }
    const double z = (1 - size) * 0.5, s = std::sqrt(z);
    if (x < 0) return PI - 2 * (s + (arc_series(z) * s - HALF_PI_LOW));
    const double head = without_low_half(s), tail = (z - head * head) / (s + head);
    return 2 * (head + (arc_series(z) * s + tail));
}

double atan(double x) {
    struct Angle {
        double head, tail;
    };
    // atan of 0.5, 1, 1.5 and infinity
    constexpr Angle NEAR[] = {{4.63647609000806093515e-01, 2.26987774529616870924e-17},
                              {7.85398163397448278999e-01, 3.06161699786838301793e-17},
                              {9.82793723247329054082e-01, 1.39033110312309984516e-17},
                              {HALF_PI, HALF_PI_LOW}};
    if (x != x) return x;
    const uint32_t size = high_abs(x);
    if (size >= 0x44100000) return std::copysign(HALF_PI + HALF_PI_LOW, x);
    if (size < 0x3E200000) return x;

    const double a = std::fabs(x);
    const Angle* near = nullptr;
    double t = x;
    if (size >= 0x40038000) near = &NEAR[3], t = -1 / a;
    else if (size >= 0x3FF30000) near = &NEAR[2], t = (a - 1.5) / (1 + 1.5 * a);
    else if (size >= 0x3FE60000) near = &NEAR[1], t = (a - 1) / (a + 1);
    else if (size >= 0x3FDC0000) near = &NEAR[0], t = (2 * a - 1) / (2 + a);

    const double z = t * t, w = z * z;
    const double odd = z * poly(w, 3.33333333333329318027e-01, 1.42857142725034663711e-01, 9.09088713343650656196e-02, 6.66107313738753120669e-02,
                                4.97687799461593236017e-02, 1.62858201153657823623e-02);
    const double even = w * poly(w, -1.99999999998764832476e-01, -1.11111104054623557880e-01, -7.69187620504482999495e-02,
                                 -5.83357013379057348645e-02, -3.65315727442169155270e-02);
    if (!near) return t - t * (odd + even);
    return std::copysign(near->head - ((t * (odd + even) - near->tail) - t), x);
}

double atan2(double y, double x) {
    if (x != x || y != y) return x + y;
    if (x == 1) return atan(y);
    if (y == 0) return std::signbit(x) ? std::copysign(PI, y) : y;
    if (x == 0) return std::copysign(HALF_PI, y);
    if (std::isinf(x) || std::isinf(y)) return std::atan2(y, x);

    const int steep = exponent(y) - exponent(x);
    if (steep > 60) return std::copysign(HALF_PI + 0.5 * PI_LOW, y);  // straight up or down, on whichever side
    const double angle = x < 0 && steep < -60 ? 0 : atan(std::fabs(y / x));
    return std::copysign(x < 0 ? PI - (angle - PI_LOW) : angle, y);
}

double hypot(double a, double b) {
    const double values[] = {a, b};
    return hypot(values);
}

double hypot(std::span<const double> values) {
    double largest = 0;
    bool unknown = false;
    for (double v : values) {
        if (std::isinf(v)) return std::numeric_limits<double>::infinity();
        unknown |= v != v;
        largest = std::fmax(largest, std::fabs(v));
    }
    if (unknown) return std::numeric_limits<double>::quiet_NaN();
    if (largest == 0) return 0;
    // Every square is carried with what the sum before it had to drop.
    double sum = 0, dropped = 0;
    for (double v : values) {
        const double part = std::fabs(v) / largest, add = part * part - dropped, next = sum + add;
        dropped = (next - sum) - add;
        sum = next;
    }
    return std::sqrt(sum) * largest;
}

}  // namespace tuft::deterministic
