/*
 * Applies everything that happened while the den was closed, then picks one greeting from the
 * recorded changes.
 */
#include "den/page/homecoming.h"

#include "den/page/texts.h"
#include "kit/outcome_texts.h"
#include "rules/care.h"
#include "rules/den/repair.h"
#include "rules/den/rooms.h"
#include "rules/den/shop.h"
#include "rules/trips.h"

namespace tuft {

Homecoming catch_up(Save& save, double now) {
    if (!save.fip) save.fip = FipLook();
    Homecoming home;
    home.away_hours = update_needs(save, now);
    home.treats = clock_sync(save, now);
    // Repaired first, so that add_room() below works on a valid den.
    repair_den(save.den, save.inventory);
    // Rooms that add_room() refuses stay out of `new_rooms` and aren't announced.
    for (const std::string_view room : rooms_due(save))
        if (add_room(save.den, save.inventory, room)) home.new_rooms.push_back(room);
    return home;
}

std::string Homecoming::greeting(const Save& save) const {
    if (!new_rooms.empty()) return new_room_text(new_rooms.front());
    // After 30 hours with 3 treats, this returns first and the treats go unmentioned.
    if (away_hours > 24) return care_mood(save, away_hours);
    if (treats) return "Your human went shopping: " + kit::treats_text(treats) + "!";
    return shop_new(save).empty() ? "" : "New things in the shop!";
}

}  // namespace tuft
