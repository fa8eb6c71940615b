// One recipe for each sound of the game. Variants differ in their shape, not only in pitch: they take turns.
#pragma once
#include "bench.h"

namespace make {

// The Fip (fip.cpp)
Samples brrrt(int variant, Dice& dice);
Samples purr(int variant, Dice& dice);
Samples meow(int variant, Dice& dice);
Samples chirp(int variant, Dice& dice);
Samples chatter(int variant, Dice& dice);
Samples yawn(int variant, Dice& dice);
Samples sneeze(int variant, Dice& dice);
Samples crunch(int variant, Dice& dice);
Samples lap(int variant, Dice& dice);
Samples hmm(int variant, Dice& dice);
Samples long_meow(int variant, Dice& dice);
Samples long_purr(int variant, Dice& dice);

// Its paws, and the things they reach (things.cpp)
Samples pounce(int variant, Dice& dice);
Samples land(int variant, Dice& dice);
Samples thump(int variant, Dice& dice);
Samples hop(int variant, Dice& dice);
Samples swat(int variant, Dice& dice);
Samples scratch(int variant, Dice& dice);
Samples rustle(int variant, Dice& dice);
Samples boing(int variant, Dice& dice);
Samples bell(int variant, Dice& dice);
Samples roll(int variant, Dice& dice);
Samples squeak(int variant, Dice& dice);
Samples footsteps(int variant, Dice& dice);
Samples flap(int variant, Dice& dice);
Samples crash(int variant, Dice& dice);

// Water, birds, crickets and the air in the rooms (outside.cpp)
Samples tweet(int variant, Dice& dice);
Samples flutter(int variant, Dice& dice);
Samples drip(int variant, Dice& dice);
Samples splash(int variant, Dice& dice);
Samples cricket(int variant, Dice& dice);
Samples room_loop(int variant, Dice& dice);
Samples rain_loop(int variant, Dice& dice);

// What the game itself says (chimes.cpp)
Samples tap(int variant, Dice& dice);
Samples pick(int variant, Dice& dice);
Samples drop(int variant, Dice& dice);
Samples buy(int variant, Dice& dice);
Samples coin(int variant, Dice& dice);
Samples star(int variant, Dice& dice);
Samples win(int variant, Dice& dice);
Samples fail(int variant, Dice& dice);
Samples caught(int variant, Dice& dice);
Samples pluck(int midi, Dice& dice);

}  // namespace make
