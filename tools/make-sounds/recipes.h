// Recipes for the game's sounds. A recipe is a function that computes the samples of one sound.
//
// To add a sound, for example somebody who knocks on wood twice:
//
// 1. Declare its recipe below, and write it in one of the .cpp files. It combines the building blocks of synthesis.h:
//
//        Samples knock(int variant, RandomNumbers& random) {
//            const Samples wood = struck_object({
//                .partials = {
//                    {.hz = 420, .level = 1, .half_life = 0.02},
//                    {.hz = 980, .level = 0.4, .half_life = 0.01},
//                },
//                .seconds = 0.2,
//            });
//            const double second_start = variant == 0 ? 0.15 : 0.22;
//            Samples samples = wood;
//            mix_in(samples, wood, {.start = second_start, .gain = random.between(0.6, 0.8)});
//            return samples;
//        }
//
// 2. Add a row to the table EFFECTS in main.cpp.
// 3. Add a row with the same name and number of variants to src/sound/tags.cpp, so that the game can play the sound.
// 4. Run `ninja -C build`. This makes the sound files, which are in build/assets/audio/synth.
//    `build/contact-sheet sounds sounds.png` draws them, and `build/test-sound` checks their quality.
//
// The game chooses one of the variants whenever it plays a sound. They should differ in more than their pitch, so that
// the sound doesn't seem repetitive. The argument `variant` counts from 0.
#pragma once
#include "synthesis.h"

namespace make {

// The Fip's voice, eating and drinking (fip.cpp)
Samples brrrt(int variant, RandomNumbers& random);
Samples purr(int variant, RandomNumbers& random);
Samples meow(int variant, RandomNumbers& random);
Samples chirp(int variant, RandomNumbers& random);
Samples chatter(int variant, RandomNumbers& random);
Samples yawn(int variant, RandomNumbers& random);
Samples sneeze(int variant, RandomNumbers& random);
Samples crunch(int variant, RandomNumbers& random);
Samples lap(int variant, RandomNumbers& random);
Samples hmm(int variant, RandomNumbers& random);
Samples long_meow(int variant, RandomNumbers& random);
Samples long_purr(int variant, RandomNumbers& random);

// The Fip's paws, and the things that they touch (things.cpp)
Samples pounce(int variant, RandomNumbers& random);
Samples land(int variant, RandomNumbers& random);
Samples thump(int variant, RandomNumbers& random);
Samples hop(int variant, RandomNumbers& random);
Samples swat(int variant, RandomNumbers& random);
Samples scratch(int variant, RandomNumbers& random);
Samples rustle(int variant, RandomNumbers& random);
Samples boing(int variant, RandomNumbers& random);
Samples bell(int variant, RandomNumbers& random);
Samples roll(int variant, RandomNumbers& random);
Samples squeak(int variant, RandomNumbers& random);
Samples footsteps(int variant, RandomNumbers& random);
Samples flap(int variant, RandomNumbers& random);
Samples crash(int variant, RandomNumbers& random);

// Birds, crickets, water, and the background loops (ambience.cpp)
Samples tweet(int variant, RandomNumbers& random);
Samples flutter(int variant, RandomNumbers& random);
Samples drip(int variant, RandomNumbers& random);
Samples splash(int variant, RandomNumbers& random);
Samples cricket(int variant, RandomNumbers& random);
Samples room_loop(int variant, RandomNumbers& random);
Samples rain_loop(int variant, RandomNumbers& random);

// Taps, chimes and the notes of the music (chimes.cpp)
Samples tap(int variant, RandomNumbers& random);
Samples pick_up(int variant, RandomNumbers& random);
Samples put_down(int variant, RandomNumbers& random);
Samples buy(int variant, RandomNumbers& random);
Samples coin(int variant, RandomNumbers& random);
Samples star(int variant, RandomNumbers& random);
Samples win(int variant, RandomNumbers& random);
Samples fail(int variant, RandomNumbers& random);
Samples caught(int variant, RandomNumbers& random);
Samples pluck(int midi_note, RandomNumbers& random);

}  // namespace make
