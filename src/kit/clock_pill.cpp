#include "kit/clock_pill.h"

#include "base/palette.h"
#include "kit/box_styles.h"
#include "kit/icons.h"
#include "kit/text.h"
#include "rules/world/clock.h"
#include "rules/world/weather.h"

namespace tuft::kit {

namespace {
// The night hides the rain's cloud, but not the snow's.
std::string picture_for(TimeOfDay time, const Weather& weather) {
    if (weather.rain && time != TimeOfDay::night) return "clock_rain";
    if (weather.snow) return "clock_snow";
    if (weather.sunny && time == TimeOfDay::day) return "clock_sunny";
    return "clock_" + std::string(TIMES_OF_DAY[size_t(time)]);
}
}  // namespace

ClockPill::ClockPill() : Panel(Edges(8, 6, 12, 6)) {
    id = "clockPill";
    touch_filter = TouchFilter::ignore;
    kit::apply_style(*this, CLOCK_STYLE);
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
    const std::string_view day = WEEKDAYS[size_t(time.weekday)], time_of_day = TIMES_OF_DAY[size_t(time.time_of_day)];
    const std::string shown = std::string(day.substr(0, 3)) + " · " + std::string(time_of_day);
    const std::string now_key = shown + (weather.rain ? "r" : weather.snow ? "s" : weather.sunny ? "u" : "");
    if (now_key == key) return text;

    key = now_key;
    text = shown;
    spoken_text = std::string(day) + ", " + std::string(time_of_day) +
                  (weather.rain ? ", raining" : weather.snow ? ", snowing" : weather.sunny ? ", sunny" : "");
    tooltip = spoken_text;
    icon_->id = picture_for(time.time_of_day, weather);
    icon_->set_icon(icon_texture(icon_->id, 24));
    label_->set_text(text);
    set_visible(true);
    return text;
}

std::unique_ptr<ClockPill> clock_pill() { return std::make_unique<ClockPill>(); }

}  // namespace tuft::kit
