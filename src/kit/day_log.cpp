/*
 * Turns the log of daily outcomes into a JSON array with one object per outcome, in the order in
 * which the log yields them, and writes the ids of keepsakes as text.
 */
#include "kit/day_log.h"

namespace tuft::kit {

Json log_json(const DayLog& log) {
    Json entries = Json::array();
    for (const daily::Outcome& outcome : log) {
        Json keepsakes = Json::array();
        for (const ThingId id : outcome.keepsakes) keepsakes.push_back(id.text());
        entries.push_back({{"wishes", outcome.wishes},
                           {"hearts", outcome.hearts},
                           {"stickers", outcome.stickers},
                           {"pages", outcome.full_pages},
                           {"happy", outcome.became_happy_day},
                           {"keepsakes", keepsakes}});
    }
    return entries;
}

}  // namespace tuft::kit
