// Real time and unseeded randomness. The rest of the game reads neither the machine's clocks nor its random numbers.
#pragma once
#include <cstdint>

namespace tuft {

// Returns the current time in whole Unix milliseconds. The player may change this clock.
double wall_clock_ms();
// Returns milliseconds on a clock that never runs backwards, for measuring how long something takes.
double steady_ms();
// Returns the local time's offset from UTC at a moment in Unix milliseconds: positive to the east of Greenwich.
int utc_offset_minutes(double at_ms);

// Stops both clocks, and sets the wall clock to this time and the steady one to 0. From then on, only advance_clock and
// set_wall_clock change the time. Both do nothing while the clocks run. Used by tests and by the driver (app/driver.h).
void freeze_clock(double wall_now_ms);
void advance_clock(double ms);       // advances both clocks
void set_wall_clock(double now_ms);  // sets the wall clock and leaves the steady one alone
bool is_clock_frozen();

// Returns a random number from 0 to just below 1, for things that may differ between two runs with the same seed.
double system_random();
uint32_t system_random_bits();
// Makes system_random() and system_random_bits() return the same numbers in every run.
void seed_system_random(uint32_t seed);

}  // namespace tuft
