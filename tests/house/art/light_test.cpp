// A test of the light in the human's house and garden.
#include "house/art/light.h"

#include "house/art/rooms.h"
#include "platform/rendered.h"
#include "rules/save.h"

namespace tuft::house {
namespace {

class HouseLight : public RenderedTest {};

// Renders the lawn at every minute of a day, and compares each picture with the one before.
TEST_F(HouseLight, LawnChangesColourSmoothly) {
    constexpr double JULY = 1720000000000;  // in Unix milliseconds
    constexpr Colour GRASS = "#BFE0A2";
    constexpr int GROUND_FLOOR = 0;
    constexpr int MAX_STEP = 3;  // largest change from one minute to the next, in each colour channel (0 to 255)
    for (const uint32_t seed : {1u, 2u}) {
        const Save save = new_save(JULY, seed);
        const HousePlan plan = make_plan(seed);
        const Rect garden = box_of(*plan.room("garden"));
        const HouseLights lamps_off{.room_brightness = std::vector<double>(plan.rooms.size())};
        Ctx c;
        const auto picture_of_lawn = [&](const SkyState& sky) {
            c.begin(1);
            c.translate(-garden.centre().x, -garden.centre().y);
            c.fillStyle = GRASS;
            c.fillRect(garden.x, garden.y, garden.w, garden.h);
            paint_sunlight(c, plan, GROUND_FLOOR, sky);
            paint_light(c, plan, GROUND_FLOOR, sky, lamps_off);
            c.end();
            return render(c.commands());
        };
        constexpr int64_t START = DAY_MINUTES, END = START + DAY_MINUTES;  // in game minutes
        SkyState previous_sky = sky_at(real_time_at(START, save), save);
        Image previous_picture = picture_of_lawn(previous_sky);
        int sunny_changes = 0;  // how often the sun came out or disappeared behind clouds
        for (int64_t minute = START + 1; minute <= END; minute++) {
            const SkyState sky = sky_at(real_time_at(minute, save), save);
            const Image picture = picture_of_lawn(sky);
            // When rain begins or ends, the light may change at once.
            const bool has_rain_changed = sky.weather.rain != previous_sky.weather.rain;
            if (!has_rain_changed) {
                for (int channel = 0; channel < 3; channel++)
                    ASSERT_NEAR(picture.at(1, 1)[channel], previous_picture.at(1, 1)[channel], MAX_STEP)
                        << "at minute " << minute % DAY_MINUTES << " of house " << seed;
                if (sky.weather.sunny != previous_sky.weather.sunny) sunny_changes++;
            }
            previous_picture = picture;
            previous_sky = sky;
        }
        EXPECT_GT(sunny_changes, 0) << "this test needs a day on which the sun comes and goes";
    }
}

}  // namespace
}  // namespace tuft::house
