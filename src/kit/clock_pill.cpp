/*
 * Shows the game's weekday, time of day and weather in a pill that starts hidden. show_time turns
 * the real time and the save into words and compares them with the tooltip, which doubles as the
 * memory of what was shown last. Only a changed text touches the label, the icon and the
 * visibility.
 */
#include "kit/clock_pill.h"

#include "base/palette.h"
#include "kit/box_styles.h"
#include "kit/icons.h"
#include "kit/text.h"
#include "rules/world/clock.h"
#include "rules/world/weather.h"

namespace tuft::kit {

namespace {

// Returns the icon for the weather if there is one for this time of day, otherwise the icon for the time of day.
std::string icon_name(TimeOfDay time, const Weather& weather) {
    // Rain comes before snow and sun, but not at night. A rainy night without snow ends at the
    // plain icon for the time of day, because the sunny icon needs daytime.
    if (weather.rain && time != TimeOfDay::night) return "clock_rain";
    if (weather.snow) return "clock_snow";
    if (weather.sunny && time == TimeOfDay::day) return "clock_sunny";
    return "clock_" + std::string(TIMES_OF_DAY[size_t(time)]);
}

std::string_view weather_text(const Weather& weather) {
    if (weather.rain) return ", raining";
    if (weather.snow) return ", snowing";
    return weather.sunny ? ", sunny" : "";
}

}  // namespace

ClockPill::ClockPill() : Panel(Edges(8, 6, 12, 6)) {
    id = "clockPill";
    touch_filter = TouchFilter::ignore;
    apply_style(*this, CLOCK_STYLE);
    set_min_size(0, 36);
    set_visible(false);
    Row& row = add<Row>(6);
    icon_ = &row.add(icon("clock_day", 24));
    icon_->id = "clock_day";
    label_ = &row.add(label("", 15, PALETTE.plum, 600));
}

const std::string& ClockPill::show_time(double now, const Save& save) {
    const GameTime time = game_time(now, save);
    const Weather weather = weather_at(now, save);
    const std::string day(WEEKDAYS[size_t(time.weekday)]), time_of_day(TIMES_OF_DAY[size_t(time.time_of_day)]);
    std::string full_text = day + ", " + time_of_day;
    full_text += weather_text(weather);
    if (full_text == tooltip) return text_;

    tooltip = std::move(full_text);
    // Keeps the first three letters of the weekday: "Saturday" becomes "Sat".
    text_ = day.substr(0, 3) + " · " + time_of_day;
    icon_->id = icon_name(time.time_of_day, weather);
    icon_->set_icon(icon_texture(icon_->id, 24));
    label_->set_text(text_);
    set_visible(true);
    return text_;
}

std::unique_ptr<ClockPill> clock_pill() { return std::make_unique<ClockPill>(); }

}  // namespace tuft::kit
