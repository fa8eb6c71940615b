#include "rules/world/weather.h"

#include <cmath>

#include "base/date.h"
#include "base/geometry.h"
#include "base/numbers.h"

namespace tuft {
namespace {

constexpr uint32_t RAIN = 31262, SNOW = 24079, CLOUDS = 49421;  // the purposes of the draws
constexpr int CLOUD_MINUTES = 180;
constexpr double SETTLE = 40, MELT = 240;  // minutes until snow lies and until it is gone again

struct Spell {
    int64_t from, to;
};

// The sky through the day.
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

double three_decimals(double x) { return round_half_up(x * 1000) / 1000; }

std::array<Spell, 3> rain_spells(int64_t day, const Save& save) {
    Mulberry32 draw = random_for_day(save, day, RAIN);
    std::array<Spell, 3> spells;
    for (int k = 0; k < 3; k++) {
        const int64_t from = day * DAY_MINUTES + 480 * k + 15 * int(draw() * 20);
        spells[size_t(k)] = {from, from + 60 + 15 * int(draw() * 7)};
    }
    return spells;
}

// One that doesn't come lasts no time.
std::array<Spell, 3> snow_spells(int64_t day, const Save& save) {
    Mulberry32 draw = random_for_day(save, day, SNOW);
    std::array<Spell, 3> spells;
    for (int k = 0; k < 3; k++) {
        const bool comes = draw() < 0.5;
        const int64_t from = day * DAY_MINUTES + 480 * k + 30 * int(draw() * 12);
        const int length = 60 + 15 * int(draw() * 8);
        spells[size_t(k)] = {from, from + (comes ? length : 0)};
    }
    return spells;
}

double cloud_cover(int64_t minute, const Save& save) {
    const int64_t into = wrap_index(minute, CLOUD_MINUTES), block = (minute - into) / CLOUD_MINUTES;
    const double f = double(into) / CLOUD_MINUTES, e = f * f * (3 - 2 * f);
    return random_for_day(save, block, CLOUDS)() * (1 - e) + random_for_day(save, block + 1, CLOUDS)() * e;
}

}  // namespace

bool raining_at_minute(int64_t minute, const Save& save) {
    for (const Spell& s : rain_spells(game_time_at_minute(minute).day, save))
        if (s.from <= minute && minute < s.to) return true;
    return false;
}

int month_of(double now) { return Date{to_int(std::floor(now / 86400000), -100'000'000, 100'000'000)}.civil().month; }

bool is_winter(double now) {
    const int month = month_of(now);
    return month == 12 || month <= 2;
}

Weather weather_at_minute(int64_t minute, const Save& save, bool winter) {
    const GameTime time = game_time_at_minute(minute);
    Weather w;
    w.rain = raining_at_minute(minute, save);
    if (winter)
        for (int64_t day : {time.day - 1, time.day})
            for (const auto& [from, to] : snow_spells(day, save)) {
                if (minute < from || from == to) continue;
                const double settled = std::min(1.0, double(std::min(minute, to) - from) / SETTLE);
                const double left = minute < to ? 1 : std::max(0.0, 1 - double(minute - to) / MELT);
                w.snow_cover = std::max(w.snow_cover, settled * left);
                w.snow |= minute < to && !w.rain;
            }
    w.snow_cover = three_decimals(w.snow_cover);
    w.cloud = w.rain || w.snow ? 1 : three_decimals(cloud_cover(minute, save));
    w.sunny = time.time_of_day == TimeOfDay::day && w.cloud < 0.45;

    using enum Weather::Kind;
    w.kind = w.rain ? rain : w.snow ? snow : w.sunny ? sun : w.cloud >= 0.6 ? cloud : clear;
    return w;
}

Weather weather_at(double now, const Save& save) {
    return weather_at_minute(game_minute(now, save), save, is_winter(now));
}

SkyState sky_at(double now, const Save& save) {
    const double exact = exact_game_minute(now, save);
    const auto minute = int64_t(std::floor(exact));
    const double m = double(wrap_index(minute, DAY_MINUTES)) + fraction(exact);  // of the day
    SkyState sky;
    sky.time_of_day = game_time_at_minute(minute).time_of_day;
    sky.weather = weather_at_minute(minute, save, is_winter(now));
    const Weather& w = sky.weather;

    size_t i = 0;
    while (i + 2 < std::size(SKY) && m >= SKY[i + 1].minute) i++;
    const SkyKey &a = SKY[i], &b = SKY[i + 1];
    const double t = (m - a.minute) / (b.minute - a.minute);
    sky.top = mix(a.top, b.top, t);
    sky.bottom = mix(a.bottom, b.bottom, t);
    sky.tint = mix(a.tint, b.tint, t);
    double light = lerp(a.light, b.light, t), alpha = lerp(a.tint_alpha, b.tint_alpha, t);

    if (w.rain) {
        sky.top = mix(sky.top, "#7D8590", 0.45);
        sky.bottom = mix(sky.bottom, "#A9B0B8", 0.45);
        light *= 0.85;
        alpha += 0.05;
    } else if (w.snow) {
        sky.top = mix(sky.top, "#AEB8CC", 0.5);
        sky.bottom = mix(sky.bottom, "#EEF1F6", 0.45);
        light *= 0.9;
        alpha += 0.04;
    } else if (w.cloud >= 0.6 && light > 0.5) {
        sky.top = mix(sky.top, "#B7C4D2", 0.2 * (w.cloud - 0.5) * 2);
    }
    sky.light = three_decimals(light);
    sky.tint_alpha = three_decimals(std::min(0.35, alpha));
    sky.stars = m < 330 || m >= 1200;
    if (m >= 360 && m <= 1170) sky.sun_progress = three_decimals((m - 360) / (1170 - 360));
    sky.sunbeam = sky.time_of_day == TimeOfDay::day && !w.rain && !w.snow;
    return sky;
}

}  // namespace tuft
