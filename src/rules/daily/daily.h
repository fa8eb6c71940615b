// The daily rules, which give players a reason to come back tomorrow: up to three wishes a day, hearts of friendship,
// an album of stickers, a window box for plants, a diary, and presents for the human.
//
// A page reports what happens, and receives an Outcome, which lists everything that the player has earned by it. The
// save already contains these rewards:
//
//     Outcome out = open_den(save, time);  // when the den comes on screen
//     out = update_day(save, time);        // every two seconds while the den is on screen
//     out = apply_event(save, time, {.type = Event::Type::pat});
//     note_on_screen(save, time);          // after each update_day(): saves when the den was last on screen
//
// Whichever of open_den(), update_day() and apply_event() is called first on a new day also begins that day, and
// chooses new wishes.
//
// To show what the player has, read the save or use the other headers of this folder: album.h, bond.h, diary.h,
// fridge.h, garden.h, photo_kit.h, presents.h and wishes.h.
#pragma once
#include "rules/daily/day.h"
#include "rules/daily/event.h"
#include "rules/daily/outcome.h"

namespace tuft::daily {

// Call this when the den appears on screen. If the den was last on screen on an earlier day, or at least three hours
// ago, the diary gets a new page.
Outcome open_den(Save& save, Time time);
Outcome update_day(Save& save, Time time);
Outcome apply_event(Save& save, Time time, const Event& event);
void note_on_screen(Save& save, Time time);

}  // namespace tuft::daily
