// Functions whose every bit is the same on every machine, for simulations that start from a seed. Those of <cmath> may differ in the last digit.
#pragma once
#include <span>

namespace tuft::deterministic {

double exp(double x);
double sin(double x);
double cos(double x);
double acos(double x);
double atan(double x);
double atan2(double y, double x);
// Without overflow on the way.
double hypot(double a, double b);
double hypot(std::span<const double> values);

}  // namespace tuft::deterministic
