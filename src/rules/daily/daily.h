// The daily rules: everything that gives players a reason to come back tomorrow. There are three wishes a day, hearts
// of friendship, an album of stickers, a window box for plants, a diary, and presents for the human.
//
// A page reports what happens, and receives an Outcome that lists everything the player earned by it. The save is
// already up to date then:
//
//     Outcome out = open_den(save, time);  // when the den comes on screen
//     out = update_day(save, time);        // every two seconds while it is there
//     out = apply_event(save, time, {.type = Event::Type::pat});
//     note_on_screen(save, time);          // while it is there, so that the diary knows how long the player was away
//
// The first of these calls on a new day begins the day, with new wishes. note_on_screen() doesn't.
//
// To show what the player has, read the save or use the other headers of this folder: album.h, bond.h, diary.h,
// fridge.h, garden.h, photo_kit.h, presents.h and wishes.h.
#pragma once
#include "rules/daily/day.h"
#include "rules/daily/event.h"
#include "rules/daily/outcome.h"

namespace tuft::daily {

// Also writes a page of the diary if the player was away since yesterday, or for at least three hours.
Outcome open_den(Save& save, Time time);
Outcome update_day(Save& save, Time time);
Outcome apply_event(Save& save, Time time, const Event& event);
void note_on_screen(Save& save, Time time);

}  // namespace tuft::daily
