// Rain, snow, clouds and the light of the sky over the house and the den. Each house has a weather of its own.
#pragma once
#include <cstdint>
#include <optional>

#include "base/colour.h"
#include "rules/world/clock.h"

namespace tuft {

struct Weather {
    enum class Kind : uint8_t { clear, cloud, sun, snow, rain };  // sums up the fields below; sky, gates and diary go by those

    bool rain = false, snow = false;  // never both
    bool sunny = false;
    double cloud = 0;       // 0 to 1
    double snow_cover = 0;  // snow on the ground, 0 to 1
    Kind kind = Kind::clear;
};

bool raining_at_minute(int64_t minute, const Save& save);

// Snow falls in the real December, January and February.
int month_of(double now);  // 1 to 12, in UTC
bool is_winter(double now);

Weather weather_at_minute(int64_t minute, const Save& save, bool winter);
Weather weather_at(double now, const Save& save);

struct SkyState {
    TimeOfDay time_of_day = TimeOfDay::day;
    Colour top = {}, bottom = {};  // of the sky
    double light = 1;              // 0 to 1
    Colour tint = {};              // lies over the scene
    double tint_alpha = 0;         // at most 0.35
    bool stars = false;
    std::optional<double> sun_progress = {};  // its way across the sky, 0 to 1; nothing while it's down
    bool sunbeam = false;          // the sun falls through the windows
    Weather weather = {};
};
SkyState sky_at(double now, const Save& save);

}  // namespace tuft
