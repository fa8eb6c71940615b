#include "rules/daily/fridge.h"

#include "base/text.h"
#include "rules/daily/garden.h"
#include "rules/game_info.h"
#include "rules/world/gates.h"
#include "rules/world/weather.h"

namespace tuft::daily {
namespace {

using enum Activity;

// What the human will be doing. For anything else the note says it as the house does.
constexpr struct {
    Activity activity;
    std::string_view phrase;
} FRIDGE_ACT[] = {
    {asleep,    "fast asleep"},
    {liein,     "having a lie-in"},
    {bedtime,   "getting ready for bed"},
    {breakfast, "having breakfast"},
    {laundry,   "sorting the washing"},
    {emails,    "checking emails"},
    {work,      "out at work"},
    {lunch,     "home for lunch"},
    {shopping,  "out shopping (treats!)"},
    {cooking,   "cooking tea"},
    {hoover,    "hoovering"},
    {bighoover, "doing the big hoover"},
    {armchair,  "in the armchair"},
    {doze,      "dozing in the armchair"},
    {tea,       "in the armchair with a cup of tea"},
    {reading,   "reading on the sofa"},
    {nap,       "napping on the sofa"},
    {film,      "watching a film on the sofa"},
    {garden,    "pottering in the garden"},
    {study,     "busy in the study"},
    {bath,      "in the bath"},
    {baking,    "baking"},
    {walk,      "out for a walk"},
    {cafe,      "at the café"},
    {friends,   "visiting friends"},
};

std::string human_line(Activity activity) {
    const auto* row = std::ranges::find_if(FRIDGE_ACT, [activity](const auto& r) { return r.activity == activity; });
    const std::string doing = row == std::end(FRIDGE_ACT) ? lower_first(activity_info(activity).label) : std::string(row->phrase);
    return "This time tomorrow your human will be " + doing + ".";
}

// The first three that will be open: "Diri, Rezu! and Vuvirad will be open."
std::string games_line(double then, const Save& save) {
    std::vector<std::string> names;
    for (const GameInfo& game : all_games())
        if (names.size() < 3 && gate_info(game.id, then, save).open()) names.emplace_back(game.name);
    std::string text;
    for (size_t i = 0; i < names.size(); i++) text += (i == 0 ? "" : i + 1 == names.size() ? " and " : ", ") + names[i];
    return text.empty() ? text : text + " will be open.";
}

FridgeLine weather_line(const Weather& weather) {
    if (weather.rain) return {"rain", "It looks like rain. Snail weather."};
    if (weather.snow) return {"snow", "It might snow! Window-watching weather."};
    if (weather.sunny) return {"sun", "Sunny spells: good for sunbeams."};
    return {};
}

std::string plant_line(const GardenPot& pot, Date tomorrow) {
    const std::string plant = "The " + lower_first(plant_of(pot).name);
    return plant + (is_in_flower(pot, tomorrow) ? " should be in flower." : " will be " + std::string(stage_word(pot, tomorrow)) + ".");
}

bool gotcha_day(Date day, Date born) {
    const Date::Civil a = day.civil(), b = born.civil();
    return a.month == b.month && a.day == b.day && a.year > b.year;
}

}  // namespace

std::vector<FridgeLine> fridge_note(const Save& save, Time time) {
    const double then = time.now + 86400000;
    const Date today = day_of(time), tomorrow{today.day + 1};
    std::vector<FridgeLine> note;
    const auto add = [&note](FridgeLine line) {
        if (!line.text.empty()) note.push_back(std::move(line));
    };
    add({"human", human_line(planned_human_at(then, save).activity)});
    add({"games", games_line(then, save)});
    add(weather_line(weather_at(then, save)));
    for (const auto& pot : save.garden.pots)
        if (growth_stage(pot, tomorrow) > growth_stage(pot, today)) add({"garden", plant_line(*pot, tomorrow)});
    if (save.days.born && gotcha_day(tomorrow, *save.days.born)) add({"gotcha", "Tomorrow is Gotcha Day!"});
    return note;
}

}  // namespace tuft::daily
