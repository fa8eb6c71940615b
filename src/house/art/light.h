// Light in the house: the sun on its floors, the colour of the hour, and lamps at night. Pictures of it can be kept as long as the sky_key and
// the lights that are on stay the same.
#pragma once
#include "art/sky.h"
#include "house/art/room_objects.h"

namespace tuft::house {

// The sun, or the moon, through the windows: on the floors, under everything that stands there.
void paint_sunlight(Ctx& c, const HousePlan& plan, int level, const SkyState& sky);
// The four panes of a window in the roof, as their light lies on the floor: filled in the current colour.
void fill_sunspot(Ctx& c, Vec2 middle, Vec2 size);

struct HouseLights {
    std::vector<Vec2> lamps = {};         // on this floor, where they shine
    std::vector<double> room_brightness;  // for each of the plan, 0 to 1: the light is on where the human is up
    double tv_brightness = 0;             // and so is the television

    double brightness_in(const HousePlan& plan, const Room& room) const { return room_brightness[size_t(&room - plan.rooms.data())]; }
};
bool lamps_are_on(const SkyState& sky);
std::optional<Vec2> lamp_position(const RoomObject& thing);  // where it shines, if it does
// The hour's colour over all that can be seen, and what lamps leave bright: over the things and whoever is there.
void paint_light(Ctx& c, const HousePlan& plan, int level, const SkyState& sky, const HouseLights& lights);

}  // namespace tuft::house
