// Mathematical functions with the same result on every machine, to the last bit. Simulations with a seed use these,
// because the functions of <cmath> may differ in the last digit.
#pragma once
#include <span>

namespace tuft::deterministic {

double exp(double x);
double sin(double x);
double cos(double x);
double acos(double x);
double atan(double x);
double atan2(double y, double x);
// Returns the square root of the sum of all squares. The squares can't overflow.
double hypot(double a, double b);
double hypot(std::span<const double> values);

}  // namespace tuft::deterministic
