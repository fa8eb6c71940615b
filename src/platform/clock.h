// Real time and unseeded randomness. Nothing else in the game reads the machine's clock or its random numbers.
#pragma once
#include <cstdint>

namespace tuft {

double wall_ms();                      // Unix time in whole milliseconds
double steady_ms();                    // never runs backwards
int utc_offset_minutes(double at_ms);  // minutes east of Greenwich at that moment

// A clock that only moves when told to, for the outside driver and for tests.
void freeze_clock(double wall_now_ms);
void advance_clock(double ms);       // wall and steady clock together
void set_wall_clock(double now_ms);  // the wall clock alone
bool is_clock_frozen();

double system_random();                  // [0, 1), for what need not be repeatable
uint32_t system_random_bits();
void seed_system_random(uint32_t seed);  // makes the two repeatable

}  // namespace tuft
