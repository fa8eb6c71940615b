#include "rules/daily/diary.h"

#include "base/text.h"
#include "rules/daily/album.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/garden.h"
#include "rules/trips.h"
#include "rules/world/weather.h"

namespace tuft::daily {
namespace {

// A line is kept as its id, some with a word of their own behind a colon, a plant also with its stage on that day: "garden:daisy:2".
struct Sentence {
    std::string_view id, text;
};
constexpr Sentence DIARY[] = {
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

constexpr Activity TOLD[] = {Activity::baking,  Activity::garden, Activity::hoover, Activity::bighoover, Activity::film,
                             Activity::reading, Activity::bath,   Activity::study,  Activity::laundry,   Activity::walk,
                             Activity::cafe,    Activity::friends, Activity::shopping};
constexpr std::string_view CLOSINGS[] = {"close_nap", "close_groom", "close_window", "close_loaf"};
constexpr bool is_told(const Sentence& s) { return !s.id.starts_with("close_") || std::ranges::find(CLOSINGS, s.id) != std::end(CLOSINGS); }
static_assert(std::ranges::all_of(DIARY, is_told), "each closing line stands in CLOSINGS too, or it is never told");

constexpr size_t PAGES_KEPT = 30;
constexpr uint32_t PAGE = 3354;  // the purpose of the first page's draws; each page has its own
constexpr int64_t LOOK_BACK = 3 * DAY_MINUTES, LOOK_STEP = 30;

template <class List, class T>
void add_new(List& list, const T& item) {
    if (std::ranges::find(list, item) == list.end()) list.push_back(item);
}

// What happened in the house, each thing once, as it came.
struct News {
    std::vector<Activity> human;
    std::vector<std::string_view> visitors;  // their stickers
    int rain = 0, sun = 0;                   // how often one looked out at it
    bool snow = false;
};
News news_between(double from, double to, const Save& save) {
    News news;
    if (!(to > from)) return news;
    const int64_t last = game_minute(to, save), earliest = last - LOOK_BACK;
    const int64_t first = from < real_time_at(earliest, save) ? earliest : game_minute(from, save);
    const bool winter = is_winter(to);
    for (int64_t minute = first; minute <= last; minute += LOOK_STEP) {
        const HumanState human = planned_human_at_minute(minute, save);
        const Weather weather = weather_at_minute(minute, save, winter);
        if (std::ranges::find(TOLD, human.activity) != std::end(TOLD)) add_new(news.human, human.activity);
        for (std::string_view visitor : visitor_stickers(human, weather.rain)) add_new(news.visitors, visitor);
        news.rain += weather.rain;
        news.sun += weather.sunny;
        news.snow |= weather.snow;
    }
    return news;
}

// Writes one page, line by line.
class Writer {
public:
    Writer(Save& save, Time time, double last, Outcome& out)
        : save_(save), time_(time), out_(out), today_(day_of(time)), last_day_(day_of({last, time.utc_offset})),
          shopped_(shopping_trips_between(std::min(last, save.diary.told.value_or(last)), time.now, save, 1) > 0), news_(news_between(last, time.now, save)),
          draw_(seeded_random(save, today_.day, PAGE + uint32_t(save.diary.pages_written))) {}

    std::vector<std::string> write() {
        great_days();
        if (shopped_) shopping();
        if (last_day_ < today_ && std::ranges::find(DAY_MILESTONES, save_.days.count) != DAY_MILESTONES.end())
            add("days:" + std::to_string(save_.days.count));
        the_human();
        if (!news_.visitors.empty()) visitor();
        if (missed() >= 2 || news_.visitors.empty()) add(news_.snow ? "snow" : news_.rain > news_.sun ? "rain" : "sun");
        window_box();
        if (save_.diary.pages_written % 2 == 1) a_find();
        if (!out_.hearts.empty()) add("heart");
        add(choose_item(draw_, CLOSINGS));
        return std::move(lines_);
    }

private:
    void add(std::string_view line) { lines_.emplace_back(line); }
    int64_t missed() const { return today_.day - last_day_.day - 1; }  // whole days without the player

    void great_days() {
        Diary& diary = save_.diary;
        const int party = save_.days.last_gotcha_year;
        if (diary.pages_written == 0) add("first");
        if (diary.gotcha_year_told != party && party >= int(today_.civil().year) - 1) {
            diary.gotcha_year_told = party;
            add("gotcha");
        }
        if (save_.garden.has_window_box && !diary.window_box_told) {
            diary.window_box_told = true;
            add("windowbox");
        }
    }

    // Whether or not there was room for the treats. Once a day a seed packet comes with them.
    void shopping() {
        add("treats");
        if (save_.wishes.seeded) return;
        save_.wishes.seeded = true;
        give_seed(save_, out_);
        add(save_.garden.has_window_box ? "seeds" : "early_seeds");
    }

    void the_human() {
        std::vector<Activity> left = news_.human;
        for (int told = 0; told < (missed() >= 1 ? 2 : 1) && !left.empty(); told++) {
            const auto one = left.begin() + ptrdiff_t(draw_() * double(left.size()));
            const Activity activity = *one;
            left.erase(one);
            add_sticker(save_, time_, activity_sticker(activity), out_);
            // The small and the big hoover sound the same to the Fip: it tells of them once.
            add_new(lines_, "act_" + std::string(activity_info(activity == Activity::bighoover ? Activity::hoover : activity).id));
        }
    }

    void visitor() {
        const std::string_view visitor = choose_item(draw_, news_.visitors);
        add(visitor);
        add_sticker(save_, time_, visitor, out_);
    }

    // The pot that has grown, and furthest.
    void window_box() {
        const GardenPot* best = nullptr;
        for (const auto& pot : save_.garden.pots)
            if (growth_stage(pot, today_) > growth_stage(pot, last_day_) && (!best || growth_stage(pot, today_) > growth_stage(*best, today_))) best = &*pot;
        if (!best) return;
        const std::string plant(plant_of(*best).id);
        add(is_in_flower(*best, today_) ? "bloom:" + plant : "garden:" + plant + ":" + std::to_string(growth_stage(*best, today_)));
    }

    // The stickers of its page, "d_feather" and so on, in their order.
    void a_find() {
        for (const Sticker& find : find_album_page("diary")->stickers())
            if (add_sticker(save_, time_, find.id, out_)) return add("found:" + std::string(find.id.substr(2)));
    }

    Save& save_;
    const Time time_;
    Outcome& out_;
    const Date today_, last_day_;
    const bool shopped_;  // the human, since the last page
    const News news_;
    Mulberry32 draw_;
    std::vector<std::string> lines_;
};

// How far a plant had come. Lines of the first versions don't say: they tell how it is now.
std::string_view stage_of(std::string_view id, std::string_view stage, const Save& save) {
    const Plant* plant = find_plant(id);
    if (plant && stage.size() == 1 && stage[0] >= '0' && stage[0] - '0' <= plant->stages) return stage_word(*plant, stage[0] - '0');
    for (const auto& pot : save.garden.pots)
        if (pot && &plant_of(*pot) == plant && save.days.last) return stage_word(*pot, *save.days.last);
    return "growing";
}

// What stands before the next colon; `text` is left with what stands behind it.
std::string_view take_word(std::string_view& text) {
    const size_t colon = std::min(text.find(':'), text.size());
    const std::string_view word = text.substr(0, colon);
    text.remove_prefix(std::min(colon + 1, text.size()));
    return word;
}

}  // namespace

std::string diary_text(std::string_view line, const Save& save) {
    const std::string_view id = take_word(line), word = take_word(line), stage = line;
    const auto* sentence = std::ranges::find(DIARY, id, &Sentence::id);
    if (sentence == std::end(DIARY)) return "";

    const Plant* plant = find_plant(word);
    const Sticker* thing = find_sticker("d_" + std::string(word));
    std::string text = replace_first(std::string(sentence->text), "{n}", word);
    text = replace_first(text, "{plant}", plant ? lower_first(plant->name) : "plant");
    text = replace_first(text, "{stage}", stage_of(word, stage, save));
    return replace_first(text, "{thing}", thing ? lower_first(thing->name) : "thing");
}

const DiaryPage& write_diary_page(Save& save, Time time, double last, Outcome& out) {
    Diary& diary = save.diary;
    DiaryPage page{day_of(time), Writer(save, time, last, out).write()};
    diary.told = time.now;
    diary.pages_written++;
    if (diary.pages.size() >= PAGES_KEPT) diary.pages.erase(diary.pages.begin(), diary.pages.end() - (PAGES_KEPT - 1));
    return diary.pages.emplace_back(std::move(page));
}

}  // namespace tuft::daily
