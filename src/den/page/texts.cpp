/*
 * Fills a room's name, or the Fip's name and a day, into fixed wording; the room's id must exist.
 */
#include "den/page/texts.h"

#include "base/text.h"
#include "rules/daily/day.h"
#include "rules/den/rooms.h"

namespace tuft {

std::string new_room_text(std::string_view room) {
    return "New room: the " + lower_first(find_den_room(room)->name) + " is open! →";
}

std::string photo_caption(const Save& save, Date day) {
    return fip_name(save.fip_look()) + "'s den · " + daily::date_label(day);
}

}  // namespace tuft
