// Light in the house: sunlight on the floors, the colour of the hour, and lamps at night.
// Both pictures can be recorded. They only change with `sky_key`, and paint_light's also with the lights.
#pragma once
#include "art/sky.h"
#include "house/art/room_objects.h"

namespace tuft::house {

// Paints the sunlight or moonlight that falls through the windows of one floor. Call it before painting the furniture.
void paint_sunlight(Ctx& c, const HousePlan& plan, int level, const SkyState& sky);
// Fills the four bright panes that a skylight casts on the floor, in the current fillStyle.
void fill_sunspot(Ctx& c, Vec2 middle, Vec2 size);

// The artificial light on one floor. Brightnesses are from 0 to 1.
struct HouseLights {
    std::vector<Vec2> lamps = {};         // positions of the bulbs of all lamps on this floor, in units
    std::vector<double> room_brightness;  // brightness of the ceiling light in each room of the plan
    double tv_brightness = 0;

    double brightness_in(const HousePlan& plan, const Room& room) const {
        return room_brightness[size_t(&room - plan.rooms.data())];
    }
};
// Whether it is dark enough for lamps.
bool lamps_are_on(const SkyState& sky);
// Returns the position of a lamp's bulb, in units, or nullopt if the object isn't a lamp.
std::optional<Vec2> lamp_position(const RoomObject& object);
// Tints one floor of the house in the colour of the hour, and adds the light of the lamps. Call it after drawing
// everything else in the house.
void paint_light(Ctx& c, const HousePlan& plan, int level, const SkyState& sky, const HouseLights& lights);

}  // namespace tuft::house
