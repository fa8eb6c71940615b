// The light of the hours on the lawn.
#include "house/art/light.h"

#include "house/art/rooms.h"
#include "platform/rendered.h"
#include "rules/save.h"

namespace tuft::house {
namespace {

class HouseLight : public RenderedTest {};

TEST_F(HouseLight, TheLawnNeverChangesItsColourAtOnce) {
    constexpr double JULY = 1720000000000;
    for (const uint32_t seed : {1u, 2u}) {  // the sun comes and goes behind clouds
        const Save save = new_save(JULY, seed);
        const HousePlan plan = make_plan(seed);
        const Rect garden = box_of(*plan.room("garden"));
        const HouseLights lit{.room_brightness = std::vector<double>(plan.rooms.size())};
        Ctx c;
        SkyState last;
        Image before;
        int suns = 0;
        for (int64_t minute = DAY_MINUTES; minute <= 2 * DAY_MINUTES; minute++) {
            const SkyState sky = sky_at(real_time_at(minute, save), save);
            c.begin(1);
            c.translate(-garden.centre().x, -garden.centre().y);
            c.fillStyle = "#BFE0A2";
            c.fillRect(garden.x, garden.y, garden.w, garden.h);
            paint_sunlight(c, plan, 0, sky);
            paint_light(c, plan, 0, sky, lit);
            c.end();
            const Image now = render(c.commands());
            if (before.w && sky.weather.rain == last.weather.rain) {  // rain changes all at once
                for (int i = 0; i < 3; i++)
                    ASSERT_NEAR(now.at(1, 1)[i], before.at(1, 1)[i], 3) << "at minute " << minute % DAY_MINUTES << " of house " << seed;
                suns += sky.weather.sunny != last.weather.sunny;
            }
            before = now, last = sky;
        }
        EXPECT_GT(suns, 0);
    }
}

}  // namespace
}  // namespace tuft::house
