#include "kit/day_log.h"

namespace tuft::kit {

Json log_json(const DayLog& log) {
    Json all = Json::array();
    for (const daily::Outcome& out : log) {
        Json keepsakes = Json::array();
        for (const ThingId id : out.keepsakes) keepsakes.push_back(id.text());
        all.push_back({{"wishes", out.wishes}, {"hearts", out.hearts}, {"stickers", out.stickers}, {"pages", out.full_pages}, {"happy", out.became_happy_day},
                       {"keepsakes", keepsakes}});
    }
    return all;
}

}  // namespace tuft::kit
