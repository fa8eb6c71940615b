#include "house/art/light.h"

#include "house/art/rooms.h"
#include "platform/rendered.h"
#include "rules/save.h"

namespace tuft::house {
namespace {

class HouseLight : public RenderedTest {};

// Renders the lawn at every minute of a day, and compares each picture with the one before.
TEST_F(HouseLight, LawnChangesColourSmoothly) {
    constexpr double JULY = 1720000000000;
    constexpr Colour GRASS = "#BFE0A2";
    constexpr int MAX_STEP = 3;  // largest change from one minute to the next, in each colour channel (0 to 255)
    for (const uint32_t seed : {1u, 2u}) {
        const Save save = new_save(JULY, seed);
        const HousePlan plan = make_plan(seed);
        const Rect garden = box_of(*plan.room("garden"));
        const HouseLights no_lights{.room_brightness = std::vector<double>(plan.rooms.size())};
        Ctx c;
        SkyState last_sky;
        Image last_picture;
        int sunny_changes = 0;  // how often the sun came out or disappeared behind clouds
        for (int64_t minute = DAY_MINUTES; minute <= 2 * DAY_MINUTES; minute++) {
            const SkyState sky = sky_at(real_time_at(minute, save), save);
            c.begin(1);
            c.translate(-garden.centre().x, -garden.centre().y);
            c.fillStyle = GRASS;
            c.fillRect(garden.x, garden.y, garden.w, garden.h);
            paint_sunlight(c, plan, 0, sky);
            paint_light(c, plan, 0, sky, no_lights);
            c.end();
            const Image picture = render(c.commands());
            const bool is_first = last_picture.w == 0;
            // Only rain may change the light at once.
            const bool has_rain_changed = sky.weather.rain != last_sky.weather.rain;
            if (!is_first && !has_rain_changed) {
                for (int channel = 0; channel < 3; channel++)
                    ASSERT_NEAR(picture.at(1, 1)[channel], last_picture.at(1, 1)[channel], MAX_STEP)
                        << "at minute " << minute % DAY_MINUTES << " of house " << seed;
                sunny_changes += sky.weather.sunny != last_sky.weather.sunny;
            }
            last_picture = picture;
            last_sky = sky;
        }
        EXPECT_GT(sunny_changes, 0);
    }
}

}  // namespace
}  // namespace tuft::house
