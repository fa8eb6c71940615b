#include "rules/world/weather.h"

#include <cmath>

#include "base/date.h"
#include "base/geometry.h"
#include "base/numbers.h"

namespace tuft {
namespace {

constexpr uint32_t RAIN = 31262, SNOW = 24079, CLOUDS = 49421;  // purposes for random_for_day()
constexpr int CLOUD_BLOCK_MINUTES = 180;  // the cloud cover changes smoothly to a new random value in this time
constexpr double SETTLE_MINUTES = 40;     // time from the start of a snowfall until snow covers the ground
constexpr double MELT_MINUTES = 240;      // time from the end of a snowfall until the snow has melted
constexpr double OVERCAST = 0.6;          // smallest value of Weather::cloud at which the sky counts as cloudy

// A period of rain or snow, in game minutes. `to` is the first minute after it.
struct Spell {
    int64_t from, to;
};
using DaySpells = std::array<Spell, 3>;  // one spell for each third of the day

// The sky at one minute of the day. Between two rows of the table, all values are interpolated.
struct SkyKey {
    int minute;
    Colour top, bottom;
    double light;
    Colour tint;
    double tint_alpha;
};
constexpr SkyKey SKY[] = {
    {0,    "#14183A", "#2A2F5E", 0.15, "#1B1E4A", 0.35},
    {300,  "#1F2350", "#4A3F78", 0.25, "#2A2558", 0.3},
    {360,  "#6B5B9A", "#F2A7B8", 0.55, "#C77A8E", 0.15},
    {420,  "#8FC3E8", "#FCE3C4", 0.85, "#F6C28B", 0.06},
    {720,  "#78B8EA", "#CFE9F7", 1.0,  "#FFFFFF", 0.0},
    {1020, "#86BEE6", "#F7E2B8", 0.9,  "#F6C28B", 0.05},
    {1110, "#E9935A", "#F7C873", 0.65, "#E9935A", 0.14},
    {1170, "#6B3E75", "#E0789A", 0.4,  "#6B3E75", 0.24},
    {1230, "#2A2558", "#4E2A57", 0.22, "#2A2558", 0.32},
    {1320, "#14183A", "#2A2F5E", 0.15, "#1B1E4A", 0.35},
    {1440, "#14183A", "#2A2F5E", 0.15, "#1B1E4A", 0.35},
};

double round_to_thousandth(double x) { return round_half_up(x * 1000) / 1000; }

DaySpells rain_spells(int64_t day, const Save& save) {
    Mulberry32 random = random_for_day(save, day, RAIN);
    DaySpells spells;
    for (int i = 0; i < int(spells.size()); i++) {
        const int64_t from = day * DAY_MINUTES + 480 * i + 15 * int(random() * 20);
        const int length = 60 + 15 * int(random() * 7);
        spells[size_t(i)] = {from, from + length};
    }
    return spells;
}

// About half of these spells have a length of 0, so that no snow falls.
DaySpells snow_spells(int64_t day, const Save& save) {
    Mulberry32 random = random_for_day(save, day, SNOW);
    DaySpells spells;
    for (int i = 0; i < int(spells.size()); i++) {
        const bool snows = random() < 0.5;
        const int64_t from = day * DAY_MINUTES + 480 * i + 30 * int(random() * 12);
        const int length = 60 + 15 * int(random() * 8);
        spells[size_t(i)] = {from, snows ? from + length : from};
    }
    return spells;
}

double cloud_cover(int64_t minute, const Save& save) {
    const int64_t minute_of_block = wrap_index(minute, CLOUD_BLOCK_MINUTES);
    const int64_t block = (minute - minute_of_block) / CLOUD_BLOCK_MINUTES;
    const double t = double(minute_of_block) / CLOUD_BLOCK_MINUTES;
    const double eased = t * t * (3 - 2 * t);
    const double from = random_for_day(save, block, CLOUDS)(), to = random_for_day(save, block + 1, CLOUDS)();
    return from * (1 - eased) + to * eased;
}

// Sets `snow` and `snow_cover`. `rain` must be set already.
void add_snow(Weather& weather, int64_t today, int64_t minute, const Save& save) {
    for (int64_t day : {today - 1, today})  // yesterday's snow may still be on the ground
        for (const auto& [from, to] : snow_spells(day, save)) {
            const bool never_fell = from == to;
            if (minute < from || never_fell) continue;
            const bool is_falling = minute < to;
            const double settled_share = std::min(1.0, double(std::min(minute, to) - from) / SETTLE_MINUTES);
            const double unmelted_share = is_falling ? 1 : std::max(0.0, 1 - double(minute - to) / MELT_MINUTES);
            weather.snow_cover = std::max(weather.snow_cover, settled_share * unmelted_share);
            if (is_falling && !weather.rain) weather.snow = true;
        }
}

Weather::Kind kind_of(const Weather& weather) {
    using enum Weather::Kind;
    if (weather.rain) return rain;
    if (weather.snow) return snow;
    if (weather.sunny) return sun;
    return weather.cloud >= OVERCAST ? cloud : clear;
}

// Sets the colours and the light as they are without clouds, rain or snow. `minute` is the minute of the day, with its
// fraction.
void set_clear_sky(SkyState& sky, double minute) {
    size_t i = 0;
    while (i + 2 < std::size(SKY) && minute >= SKY[i + 1].minute) i++;
    const SkyKey &a = SKY[i], &b = SKY[i + 1];
    const double t = (minute - a.minute) / (b.minute - a.minute);
    sky.top = mix(a.top, b.top, t);
    sky.bottom = mix(a.bottom, b.bottom, t);
    sky.light = lerp(a.light, b.light, t);
    sky.tint = mix(a.tint, b.tint, t);
    sky.tint_alpha = lerp(a.tint_alpha, b.tint_alpha, t);
}

void apply_weather(SkyState& sky) {
    const Weather& weather = sky.weather;
    if (weather.rain) {
        sky.top = mix(sky.top, "#7D8590", 0.45);
        sky.bottom = mix(sky.bottom, "#A9B0B8", 0.45);
        sky.light *= 0.85;
        sky.tint_alpha += 0.05;
    } else if (weather.snow) {
        sky.top = mix(sky.top, "#AEB8CC", 0.5);
        sky.bottom = mix(sky.bottom, "#EEF1F6", 0.45);
        sky.light *= 0.9;
        sky.tint_alpha += 0.04;
    } else if (weather.cloud >= OVERCAST && sky.light > 0.5) {
        sky.top = mix(sky.top, "#B7C4D2", 0.2 * (weather.cloud - 0.5) * 2);
    }
}

}  // namespace

bool raining_at_minute(int64_t minute, const Save& save) {
    const int64_t day = game_time_at_minute(minute).day;
    const auto is_on = [&](const Spell& spell) { return spell.from <= minute && minute < spell.to; };
    return std::ranges::any_of(rain_spells(day, save), is_on);
}

int month_of(double now) {
    const double days = std::floor(now / 86400000);
    const Date date{to_int(days, -100'000'000, 100'000'000)};
    return date.civil().month;
}

bool is_winter(double now) {
    const int month = month_of(now);
    return month == 12 || month <= 2;
}

Weather weather_at_minute(int64_t minute, const Save& save, bool winter) {
    const GameTime time = game_time_at_minute(minute);
    Weather weather;
    weather.rain = raining_at_minute(minute, save);
    if (winter) add_snow(weather, time.day, minute, save);
    weather.snow_cover = round_to_thousandth(weather.snow_cover);
    weather.cloud = weather.rain || weather.snow ? 1 : round_to_thousandth(cloud_cover(minute, save));
    weather.sunny = time.time_of_day == TimeOfDay::day && weather.cloud < 0.45;
    weather.kind = kind_of(weather);
    return weather;
}

Weather weather_at(double now, const Save& save) {
    return weather_at_minute(game_minute(now, save), save, is_winter(now));
}

SkyState sky_at(double now, const Save& save) {
    constexpr int SUNRISE = minute_at(6), SUNSET = minute_at(19, 30);
    constexpr int FIRST_STARS = minute_at(20), LAST_STARS = minute_at(5, 30);
    const double exact_minute = exact_game_minute(now, save);
    const auto minute = int64_t(std::floor(exact_minute));
    const double minute_of_day = double(wrap_index(minute, DAY_MINUTES)) + fraction(exact_minute);

    SkyState sky;
    sky.time_of_day = game_time_at_minute(minute).time_of_day;
    sky.weather = weather_at_minute(minute, save, is_winter(now));
    set_clear_sky(sky, minute_of_day);
    apply_weather(sky);
    sky.light = round_to_thousandth(sky.light);
    sky.tint_alpha = round_to_thousandth(std::min(0.35, sky.tint_alpha));

    sky.stars = minute_of_day < LAST_STARS || minute_of_day >= FIRST_STARS;
    const bool sun_is_up = minute_of_day >= SUNRISE && minute_of_day <= SUNSET;
    if (sun_is_up) sky.sun_progress = round_to_thousandth((minute_of_day - SUNRISE) / (SUNSET - SUNRISE));
    sky.sunbeam = sky.time_of_day == TimeOfDay::day && !sky.weather.rain && !sky.weather.snow;
    return sky;
}

}  // namespace tuft
