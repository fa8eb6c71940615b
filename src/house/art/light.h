// Light in the house: sunlight on the floors, the colour of the hour, and lamps at night.
// Both pictures can be recorded. They only change with `sky_key`, and paint_light's also with the lights.
#pragma once
#include "art/sky.h"
#include "house/art/room_objects.h"

namespace tuft::house {

// Paints the sunlight or moonlight that falls through the windows of one floor. Call it before painting the furniture.
void paint_sunlight(Ctx& c, const HousePlan& plan, int level, const SkyState& sky);
// Fills the light of a skylight with four panes, as it lies on the floor, in the current fillStyle.
void fill_sunspot(Ctx& c, Vec2 middle, Vec2 size);

// The artificial light on one floor. Brightnesses are from 0 to 1.
struct HouseLights {
    std::vector<Vec2> lamps = {};         // where the lamps on this floor shine, in units
    std::vector<double> room_brightness;  // of the ceiling lights, for each room of the plan
    double tv_brightness = 0;

    double brightness_in(const HousePlan& plan, const Room& room) const {
        return room_brightness[size_t(&room - plan.rooms.data())];
    }
};
// Whether it is dark enough for lamps.
bool lamps_are_on(const SkyState& sky);
// Returns where a lamp shines, in units. Empty if the object isn't a lamp.
std::optional<Vec2> lamp_position(const RoomObject& object);
// Darkens and tints the floor as the hour demands, except around lamps. Call it after drawing everything else in the house.
void paint_light(Ctx& c, const HousePlan& plan, int level, const SkyState& sky, const HouseLights& lights);

}  // namespace tuft::house
