#include "rules/daily/diary.h"

#include "base/text.h"
#include "rules/daily/album.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/garden.h"
#include "rules/trips.h"
#include "rules/world/weather.h"

namespace tuft::daily {
namespace {

// The save stores a line of the diary as the id of its sentence. Some sentences are about something that varies. Its id
// is added after a colon: "found:button". Lines about a plant also have its growth stage on that day: "garden:daisy:2".
struct Sentence {
    std::string_view id, text;
};
constexpr Sentence SENTENCES[] = {
    {"first",        "Dear diary. This is my den, and that is my human. I think we will get on."},
    {"treats",       "My human came home from the shops with treats. I checked every bag. Twice."},
    {"seeds",        "There was a seed packet in the shopping too. Something for the window box!"},
    {"early_seeds",  "There was a seed packet in the shopping too. Something to plant soon!"},
    {"windowbox",    "My human put a window box up in the den. We are going to grow things!"},
    {"gotcha",       "It's my Gotcha Day! My human made me a little cat-safe cake. I had the best bit."},
    {"days",         "That makes {n} days together. I counted on my toes."},
    {"heart",        "I like my human very much. Don't tell them."},
    {"act_baking",   "My human did some baking. I supervised from the doorway."},
    {"act_garden",   "My human pottered about in the garden. I watched from the window, very seriously."},
    {"act_hoover",   "The noisy machine came out. I went somewhere else for a bit."},
    {"act_film",     "Film night on the sofa. I sat on the warm bit."},
    {"act_reading",  "My human read a book. I sat on the page they wanted."},
    {"act_bath",     "My human had a bath. I do not understand baths."},
    {"act_study",    "My human was busy in the study. The keyboard is very warm."},
    {"act_laundry",  "Warm washing came out of the machine. Best thing ever."},
    {"act_walk",     "My human went for a walk and came back smelling of outside."},
    {"act_cafe",     "My human went to a café and came back smelling of cake."},
    {"act_friends",  "My human visited friends. I looked after the den."},
    {"act_shopping", "My human went shopping. The bags were excellent to sit in."},
    {"v_neighbour",  "The cat next door sat on the fence. We had a staring contest. I won."},
    {"v_hedgehog",   "A hedgehog came snuffling across the lawn in the night."},
    {"v_snail",      "A snail climbed up the window in the rain. Very, very slowly."},
    {"v_gran",       "Gran came round with something knitted. It smelled of her house."},
    {"v_postie",     "The post came through the door. I attacked it, just in case."},
    {"rain",         "It rained. I watched the drops race down the glass."},
    {"sun",          "I found a sunbeam and lay in it until it moved."},
    {"snow",         "It snowed! I watched every flake from the window, and then some more."},
    {"garden",       "The {plant} in the window box is {stage} now."},
    {"bloom",        "The {plant} in the window box has flowered!"},
    {"found",        "I found a {thing} and hid it somewhere safe. (It's in the sticker book.)"},
    {"close_nap",    "Then I had a long nap. The end."},
    {"close_groom",  "Then I washed my face. Both sides."},
    {"close_window", "Then I sat at the window and thought about birds."},
    {"close_loaf",   "Then I turned into a loaf for a while."},
};

// Activities of the human that the diary can mention. The id of their sentence is "act_" and the id of the activity.
// The big hoover has the same sentence as the small one.
constexpr Activity DIARY_ACTIVITIES[] = {
    Activity::baking,  Activity::garden, Activity::hoover, Activity::bighoover, Activity::film,
    Activity::reading, Activity::bath,   Activity::study,  Activity::laundry,   Activity::walk,
    Activity::cafe,    Activity::friends, Activity::shopping};

constexpr std::string_view CLOSINGS[] = {"close_nap", "close_groom", "close_window", "close_loaf"};
constexpr bool is_used(const Sentence& s) {
    return !s.id.starts_with("close_") || std::ranges::find(CLOSINGS, s.id) != std::end(CLOSINGS);
}
static_assert(std::ranges::all_of(SENTENCES, is_used),
              "every closing line must be in CLOSINGS too, or it is never used");

constexpr size_t MAX_PAGES = 30;               // if there are more, the oldest are removed
constexpr uint32_t FIRST_PAGE_PURPOSE = 3354;  // purpose for seeded_random(); each later page uses the next number

template <class List, class T>
void add_if_new(List& list, const T& item) {
    if (std::ranges::find(list, item) == list.end()) list.push_back(item);
}

// The events at home while the player was away.
struct News {
    std::vector<Activity> activities;        // the human's activities, without repeats, in order
    std::vector<std::string_view> visitors;  // ids of the visitors' stickers, without repeats, in order
    int rainy = 0, sunny = 0;                // number of checked moments with rain, and with sun
    bool snow = false;
};

// Collects the news between two real times, by checking every half hour of game time. Only goes back three game days.
News news_between(double from, double to, const Save& save) {
    constexpr int64_t MAX_MINUTES = 3 * DAY_MINUTES, STEP_MINUTES = 30;
    News news;
    if (!(to > from)) return news;
    const int64_t last = game_minute(to, save), earliest = last - MAX_MINUTES;
    const bool is_long_ago = from < real_time_at(earliest, save);
    const int64_t first = is_long_ago ? earliest : game_minute(from, save);
    const bool winter = is_winter(to);
    for (int64_t minute = first; minute <= last; minute += STEP_MINUTES) {
        const HumanState human = planned_human_at_minute(minute, save);
        const Weather weather = weather_at_minute(minute, save, winter);
        const bool has_sentence = std::ranges::find(DIARY_ACTIVITIES, human.activity) != std::end(DIARY_ACTIVITIES);
        if (has_sentence) add_if_new(news.activities, human.activity);
        for (std::string_view visitor : visitor_stickers(human, weather.rain)) add_if_new(news.visitors, visitor);
        if (weather.rain) news.rainy++;
        if (weather.sunny) news.sunny++;
        if (weather.snow) news.snow = true;
    }
    return news;
}

bool has_shopped(const Save& save, double last_on_screen, double now) {
    const double since = std::min(last_on_screen, save.diary.shopping_told_until.value_or(last_on_screen));
    return shopping_trips_between(since, now, save, 1) > 0;
}

// Writes one page, line by line.
class Writer {
public:
    Writer(Save& save, Time time, double last_on_screen, Outcome& out)
        : save_(save),
          time_(time),
          out_(out),
          today_(day_of(time)),
          last_day_(day_of({last_on_screen, time.utc_offset})),
          has_shopped_(has_shopped(save, last_on_screen, time.now)),
          news_(news_between(last_on_screen, time.now, save)),
          random_(seeded_random(save, today_.day, FIRST_PAGE_PURPOSE + uint32_t(save.diary.pages_written))) {}

    std::vector<std::string> write() {
        write_special_events();
        if (has_shopped_) write_shopping();
        write_days_together();
        write_human_activities();
        if (!news_.visitors.empty()) write_visitor();
        if (days_missed() >= 2 || news_.visitors.empty()) write_weather();
        write_garden();
        if (save_.diary.pages_written % 2 == 1) write_find();
        if (!out_.hearts.empty()) add("heart");
        add(choose_item(random_, CLOSINGS));
        return std::move(lines_);
    }

private:
    void add(std::string_view line) { lines_.emplace_back(line); }
    // Returns how many whole days the player was away.
    int64_t days_missed() const { return today_.day - last_day_.day - 1; }

    // Writes about events that the diary mentions only once: its first page, each Gotcha Day, and the arrival of the
    // window box.
    void write_special_events() {
        Diary& diary = save_.diary;
        const int gotcha_year = save_.days.last_gotcha_year;
        const bool is_recent = gotcha_year >= int(today_.civil().year) - 1;
        if (diary.pages_written == 0) add("first");
        if (diary.gotcha_year_told != gotcha_year && is_recent) {
            diary.gotcha_year_told = gotcha_year;
            add("gotcha");
        }
        if (save_.garden.has_window_box && !diary.window_box_told) {
            diary.window_box_told = true;
            add("windowbox");
        }
    }

    // Writes about treats, even if the jar had no room for them. Once a day, the human also brings a seed.
    void write_shopping() {
        add("treats");
        if (save_.wishes.found_seeds) return;
        save_.wishes.found_seeds = true;
        give_seed(save_, out_);
        add(save_.garden.has_window_box ? "seeds" : "early_seeds");
    }

    void write_days_together() {
        const int days = save_.days.count;
        const bool is_milestone = std::ranges::find(DAY_MILESTONES, days) != DAY_MILESTONES.end();
        if (is_milestone && last_day_ < today_) add("days:" + std::to_string(days));
    }

    // Writes about one activity of the human, or about two if the player missed a day.
    void write_human_activities() {
        std::vector<Activity> left = news_.activities;
        const int max_lines = days_missed() >= 1 ? 2 : 1;
        for (int i = 0; i < max_lines && !left.empty(); i++) {
            const auto chosen = left.begin() + ptrdiff_t(random_() * double(left.size()));
            const Activity activity = *chosen;
            left.erase(chosen);
            add_sticker(save_, time_, activity_sticker(activity), out_);
            const Activity with_sentence = activity == Activity::bighoover ? Activity::hoover : activity;
            add_if_new(lines_, "act_" + std::string(activity_info(with_sentence).id));
        }
    }

    void write_visitor() {
        const std::string_view visitor = choose_item(random_, news_.visitors);
        add(visitor);
        add_sticker(save_, time_, visitor, out_);
    }

    void write_weather() {
        if (news_.snow) add("snow");
        else if (news_.rainy > news_.sunny) add("rain");
        else add("sun");
    }

    // Writes about a plant that has grown since the last visit. If there are several, chooses the one in the latest
    // stage.
    void write_garden() {
        const GardenPot* best = nullptr;
        for (const auto& pot : save_.garden.pots) {
            const int stage = growth_stage(pot, today_);
            const bool has_grown = stage > growth_stage(pot, last_day_);
            if (has_grown && (!best || stage > growth_stage(*best, today_))) best = &*pot;
        }
        if (!best) return;
        const std::string plant(plant_of(*best).id);
        if (is_in_flower(*best, today_)) add("bloom:" + plant);
        else add("garden:" + plant + ":" + std::to_string(growth_stage(*best, today_)));
    }

    // Adds the next sticker from the album's page "diary", such as "d_feather", and writes that the Fip found this
    // thing.
    void write_find() {
        for (const Sticker& find : find_album_page("diary")->stickers()) {
            const bool is_new = add_sticker(save_, time_, find.id, out_);
            if (is_new) return add("found:" + std::string(find.id.substr(2)));
        }
    }

    Save& save_;
    const Time time_;
    Outcome& out_;
    const Date today_;
    const Date last_day_;     // the day on which the den was last on screen
    const bool has_shopped_;  // whether the human came home with shopping since the last page
    const News news_;
    Mulberry32 random_;
    std::vector<std::string> lines_;
};

// Describes a plant's growth stage in words. `stage` comes from a line of the diary, and is a single digit. The first
// versions of the game wrote such lines without a stage; for those, describes the plant as it is now.
std::string_view stage_text(std::string_view plant_id, std::string_view stage, const Save& save) {
    const Plant* plant = find_plant(plant_id);
    const int number = stage.size() == 1 ? stage[0] - '0' : -1;
    if (plant && number >= 0 && number <= plant->stages) return stage_word(*plant, number);
    for (const auto& pot : save.garden.pots)
        if (pot && &plant_of(*pot) == plant && save.days.last_day) return stage_word(*pot, *save.days.last_day);
    return "growing";
}

// Removes the first part of a line, up to the next colon, and returns it.
std::string_view take_part(std::string_view& line) {
    const size_t colon = std::min(line.find(':'), line.size());
    const std::string_view part = line.substr(0, colon);
    line.remove_prefix(std::min(colon + 1, line.size()));
    return part;
}

}  // namespace

const DiaryPage& write_diary_page(Save& save, Time time, double last_on_screen, Outcome& out) {
    Diary& diary = save.diary;
    DiaryPage page{day_of(time), Writer(save, time, last_on_screen, out).write()};
    diary.shopping_told_until = time.now;
    diary.pages_written++;
    if (diary.pages.size() >= MAX_PAGES) diary.pages.erase(diary.pages.begin(), diary.pages.end() - (MAX_PAGES - 1));
    return diary.pages.emplace_back(std::move(page));
}

std::string diary_text(std::string_view line, const Save& save) {
    const std::string_view id = take_part(line);
    const std::string_view subject = take_part(line);
    const std::string_view stage = line;
    const auto* sentence = std::ranges::find(SENTENCES, id, &Sentence::id);
    if (sentence == std::end(SENTENCES)) return "";

    const Plant* plant = find_plant(subject);
    const Sticker* thing = find_sticker("d_" + std::string(subject));
    std::string text = replace_first(std::string(sentence->text), "{n}", subject);
    text = replace_first(text, "{plant}", plant ? lower_first(plant->name) : "plant");
    text = replace_first(text, "{stage}", stage_text(subject, stage, save));
    return replace_first(text, "{thing}", thing ? lower_first(thing->name) : "thing");
}

}  // namespace tuft::daily
