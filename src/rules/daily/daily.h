// The daily layer: what brings a player back tomorrow. Three wishes a day, hearts of friendship, an album of stickers, a window box,
// a diary and presents.
//
// Pages tell it what happens, and get back what that has brought:
//
//     Outcome out = open_den(save, time);                       // the den comes on screen
//     out = update_day(save, time);                             // every two seconds while it's there
//     out = apply_event(save, time, {.type = Event::Type::pat});
//     note_on_screen(save, time);                               // it was on screen until now
//
// Whichever comes first on a new day begins that day. What the layer keeps is read straight from the save, or with the queries of
// album.h, bond.h, diary.h, fridge.h, garden.h, photo_kit.h, presents.h and wishes.h.
#pragma once
#include "rules/daily/day.h"
#include "rules/daily/event.h"
#include "rules/daily/outcome.h"

namespace tuft::daily {

Outcome open_den(Save& save, Time time);
Outcome update_day(Save& save, Time time);
Outcome apply_event(Save& save, Time time, const Event& event);
void note_on_screen(Save& save, Time time);

}  // namespace tuft::daily
