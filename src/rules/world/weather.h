// The weather, and the colours and light of the sky, for the house and the den. Each player's house has its own
// weather.
#pragma once
#include <cstdint>
#include <optional>

#include "base/colour.h"
#include "rules/world/clock.h"

namespace tuft {

struct Weather {
    enum class Kind : uint8_t { clear, cloud, sun, snow, rain };

    bool rain = false, snow = false;  // whether rain or snow is falling; never both
    bool sunny = false;
    double cloud = 0;                 // how cloudy the sky is, 0 to 1
    double snow_cover = 0;            // how much snow is lying on the ground, 0 to 1
    Kind kind = Kind::clear;          // a summary of the other fields
};

bool raining_at_minute(int64_t minute, const Save& save);

int month_of(double now);    // 1 to 12, by the real calendar in UTC
bool is_winter(double now);  // whether it can snow: in December, January and February of the real calendar

Weather weather_at_minute(int64_t minute, const Save& save, bool winter);
Weather weather_at(double now, const Save& save);

struct SkyState {
    TimeOfDay time_of_day = TimeOfDay::day;
    Colour top = {}, bottom = {};             // colours of the sky, for a vertical gradient
    double light = 1;                         // brightness outside, 0 to 1
    Colour tint = {};                         // colour that is laid over the whole scene
    double tint_alpha = 0;                    // opacity of that colour, 0 to 0.35
    bool stars = false;
    std::optional<double> sun_progress = {};  // position of the sun, from sunrise (0) to sunset (1); empty at night
    bool sunbeam = false;                     // whether sunlight falls through the windows
    Weather weather = {};
};
SkyState sky_at(double now, const Save& save);

}  // namespace tuft
