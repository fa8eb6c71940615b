// Real time and unseeded chance. Nothing else in the game reads the machine's clock or dice.
#pragma once
#include <cstdint>

namespace tuft {

double wall_ms();             // Unix time in whole milliseconds
double steady_ms();           // never runs backwards
int zone_minutes(double at_ms);  // minutes east of Greenwich at that moment

// A clock that only moves when told to, for the outside driver and for tests.
void hold_clock(double wall_now_ms);
void move_clock(double ms);      // wall and steady clock together
void set_wall(double now_ms);    // the wall clock alone
bool clock_held();

double chance();              // [0, 1), for what need not be repeatable
uint32_t chance_bits();
void seed_chance(uint32_t seed);  // makes the two repeatable

}  // namespace tuft
