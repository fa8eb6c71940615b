// Mathematical functions that return the same result on every machine, to the last bit. Simulations with a seed use
// these, because the last digit of the functions in <cmath> may differ from machine to machine.
//
// A few extreme arguments are passed on to <cmath> all the same: those of `exp` beyond ±709, and angles beyond
// ±1.6 million.
#pragma once
#include <span>

namespace tuft::deterministic {

double exp(double x);
double sin(double x);
double cos(double x);
double acos(double x);
double atan(double x);
double atan2(double y, double x);
// Return the square root of the sum of all squares, even if the squares themselves would overflow.
double hypot(double a, double b);
double hypot(std::span<const double> values);

}  // namespace tuft::deterministic
