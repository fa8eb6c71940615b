/*
 * Asks other rules about a time or day still to come and changes nothing in the save. The human's
 * plans, open games and weather are looked up for 24 hours from now, while plants and the
 * anniversary go by the next day number. Each source gives an id and a text, and an empty text
 * drops the line. The order of the steps in fridge_note() is the order of the lines.
 */
#include "rules/daily/fridge.h"

#include "base/text.h"
#include "rules/daily/garden.h"
#include "rules/game_info.h"
#include "rules/world/gates.h"
#include "rules/world/weather.h"

namespace tuft::daily {
namespace {

using enum Activity;

// Descriptions of the human's activities. An activity that isn't listed is described by its label in the house.
constexpr struct {
    Activity activity;
    std::string_view phrase;
} PHRASES[] = {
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

std::string phrase_for(Activity activity) {
    for (const auto& row : PHRASES)
        if (row.activity == activity) return std::string(row.phrase);
    return lower_first(activity_info(activity).label);
}

// Returns a sentence with up to three games that will be open, such as "Diri, Rezu! and Vuvirad will be open." Returns
// an empty string if there are none.
std::string games_text(double tomorrow_now, const Save& save) {
    constexpr size_t MAX_GAMES = 3;
    std::vector<std::string> names;
    for (const GameInfo& game : all_games()) {
        // Takes the first three open games in the order of all_games(), so later ones are left out
        // even if they will be open too.
        if (names.size() == MAX_GAMES) break;
        if (availability_at(game.id, tomorrow_now, save).open()) names.emplace_back(game.name);
    }
    if (names.empty()) return "";

    std::string text = names[0];
    // With three names, the second follows a comma and the third follows "and". With two, the
    // second is already the last, so there is no comma.
    for (size_t i = 1; i < names.size(); i++) {
        const bool is_last = i + 1 == names.size();
        text += (is_last ? " and " : ", ") + names[i];
    }
    return text + " will be open.";
}

// Returns a line about tomorrow's weather. The line has no text if the weather is nothing special.
FridgeLine weather_line(const Weather& weather) {
    // The order matters if several flags are set: rain hides snow, and snow hides sun.
    if (weather.rain) return {"rain", "It looks like rain. Snail weather."};
    if (weather.snow) return {"snow", "It might snow! Window-watching weather."};
    if (weather.sunny) return {"sun", "Sunny spells: good for sunbeams."};
    return {};
}

std::string plant_text(const GardenPot& pot, Date tomorrow) {
    const std::string plant = "The " + lower_first(plant_of(pot).name);
    // Without this case, the last stage would read "will be in flower", from the stage word below.
    if (is_in_flower(pot, tomorrow)) return plant + " should be in flower.";
    return plant + " will be " + std::string(stage_word(pot, tomorrow)) + ".";
}

bool is_anniversary(Date day, Date first) {
    const Date::Civil a = day.civil(), b = first.civil();
    // The year test leaves out the first day itself, which has the same day and month.
    return a.month == b.month && a.day == b.day && a.year > b.year;
}

}  // namespace

std::vector<FridgeLine> fridge_note(const Save& save, Time time) {
    constexpr double DAY_MS = 86400000;
    const double tomorrow_now = time.now + DAY_MS;  // this time tomorrow
    const Date today = day_of(time), tomorrow{today.day + 1};
    std::vector<FridgeLine> note;
    const auto add = [&note](FridgeLine line) {
        if (!line.text.empty()) note.push_back(std::move(line));
    };
    const std::string human = phrase_for(planned_human_at(tomorrow_now, save).activity);
    add({"human", "This time tomorrow your human will be " + human + "."});
    add({"games", games_text(tomorrow_now, save)});
    add(weather_line(weather_at(tomorrow_now, save)));
    for (const auto& pot : save.garden.pots) {
        // A daisy planted on day 10 goes from stage 3 on day 13 to 4 on day 14, so it gets a line.
        // From day 14 on both stages are 4, and an empty pot has −1 on both days, so `*pot` below
        // is only reached for a planted pot.
        const bool will_grow = growth_stage(pot, tomorrow) > growth_stage(pot, today);
        if (will_grow) add({"garden", plant_text(*pot, tomorrow)});
    }
    const bool is_gotcha_day = save.days.first_day && is_anniversary(tomorrow, *save.days.first_day);
    if (is_gotcha_day) add({"gotcha", "Tomorrow is Gotcha Day!"});
    return note;
}

}  // namespace tuft::daily
