// The daily layer: what brings a player back tomorrow. Three wishes a day, hearts of friendship, an album of stickers, a window box,
// a diary and presents.
//
// Pages tell it what happens, and get back what that has brought:
//
//     EngOutcome out = eng_open(save, time, {.treats = clock_sync(save, time.now)});           // the den comes on screen
//     out = eng_check(save, time);                                                             // every two seconds while it's there
//     out = eng_apply(save, time, {.type = EngEvent::Type::use, .id = ThingId("bed_basket"), .directed = true});
//     eng_touch(save, time);                                                                   // it was on screen until now
//
// Whichever comes first on a new day begins that day. What the layer keeps is read straight from the save, or with the queries of
// album.h, bond.h, diary.h, fridge.h, garden.h, photo_kit.h, presents.h and wishes.h.
#pragma once
#include "rules/daily/day.h"
#include "rules/daily/event.h"
#include "rules/daily/outcome.h"

namespace tuft {

struct EngOpening {
    int treats = 0;  // that the human has brought home since the last time
};

EngOutcome eng_open(Save& save, EngTime time, EngOpening opening = {}, const EngEnv& env = {});
EngOutcome eng_check(Save& save, EngTime time, const EngEnv& env = {});
EngOutcome eng_apply(Save& save, EngTime time, const EngEvent& event, const EngEnv& env = {});
void eng_touch(Save& save, EngTime time);

}  // namespace tuft
