// Light in the house: sunlight on the floors, a tint for the time of day, and lamps at night.
//
// The pictures of paint_sunlight() and paint_light() can be recorded. Both have to be painted again when sky_key()
// changes. The picture of paint_light() also depends on the HouseLights.
#pragma once
#include "art/sky.h"
#include "house/art/room_objects.h"

namespace tuft::house {

// Paints the sunlight or moonlight that falls through the windows of one floor. Call it before painting the furniture.
void paint_sunlight(Ctx& c, const HousePlan& plan, int level, const SkyState& sky);
// Fills a patch of sunlight on the floor with the current fillStyle. It has the shape of a window with four panes.
void fill_sunspot(Ctx& c, Vec2 middle, Vec2 size);

// The artificial light on one floor. Brightnesses are from 0 to 1.
struct HouseLights {
    std::vector<Vec2> lamps = {};         // positions of the bulbs of all lamps on this floor, in units of the house
    std::vector<double> room_brightness;  // brightness of the ceiling light in each room of the plan
    double tv_brightness = 0;

    double brightness_in(const HousePlan& plan, const Room& room) const {
        return room_brightness[size_t(&room - plan.rooms.data())];
    }
};
// Returns whether it is so dark that the lamps are switched on.
bool lamps_are_on(const SkyState& sky);
// Returns the position of a lamp's bulb, in units of the house, or nullopt if the object isn't a lamp.
std::optional<Vec2> lamp_position(const RoomObject& object);
// Tints one floor of the house for the time of day, and adds the light of the lamps. Call it after drawing the rooms
// and the figures, but before the weather and the labels.
void paint_light(Ctx& c, const HousePlan& plan, int level, const SkyState& sky, const HouseLights& lights);

}  // namespace tuft::house
