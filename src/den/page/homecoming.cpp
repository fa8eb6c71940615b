#include "den/page/homecoming.h"

#include "den/page/words.h"
#include "kit/day_words.h"
#include "rules/care.h"
#include "rules/den/repair.h"
#include "rules/den/rooms.h"
#include "rules/den/shop.h"
#include "rules/trips.h"

namespace tuft {

Homecoming come_home(Save& save, double now) {
    if (!save.fip) save.fip = FipLook();
    Homecoming home;
    home.away_hours = care_tick(save, now);
    home.treats = clock_sync(save, now);
    den_sanitise(save.den, save.inv);
    for (const std::string_view room : rooms_due(save))
        if (add_room(save.den, save.inv, room)) home.rooms.push_back(room);
    return home;
}

std::string Homecoming::words(const Save& save) const {
    if (!rooms.empty()) return new_room_words(rooms.front());
    if (away_hours > 24) return care_mood(save, away_hours);
    if (treats) return "Your human went shopping: " + kit::treat_words(treats) + "!";
    return shop_new(save).empty() ? "" : "New things in the shop!";
}

}  // namespace tuft
