#include "rules/daily/daily.h"

#include "base/numbers.h"
#include "rules/daily/album.h"
#include "rules/daily/bond.h"
#include "rules/daily/diary.h"
#include "rules/daily/garden.h"
#include "rules/daily/presents.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"
#include "rules/den/thing_motion.h"
#include "rules/results.h"
#include "rules/world/weather.h"

namespace tuft::daily {
namespace {

constexpr int WINDOW_BOX_DAYS = 2, CALENDAR_DAYS = 7;  // days together after which these arrive
constexpr int PRESENTS_FOR_STICKER = 10;
constexpr double SETTLED_SNOW = 0.8;                   // Weather::snow_cover that counts as settled
constexpr double AWAY_MS = 3 * 3600000.0;              // after this long, the Fip has something to write in its diary

constexpr std::string_view TREAT_FLAVOURS[] = {"tuna", "chicken", "salmon", "prawn", "turkey"};

// Returns the next item of a list that is gone through again and again. `taken` counts the items that were taken so
// far.
std::string_view take_next(std::span<const std::string_view> items, int& taken) {
    const auto next = size_t(wrap_index(taken, int64_t(items.size())));
    taken++;
    return items[next];
}

// Returns the year in which the anniversary of a day was last reached.
int last_anniversary_year(Date first, Date today) {
    const Date::Civil a = first.civil(), b = today.civil();
    const bool is_still_to_come = std::pair(b.month, b.day) < std::pair(a.month, a.day);
    return int(b.year) - (is_still_to_come ? 1 : 0);
}

// One call of the daily rules: what it changes, when it happens, and the outcome that collects what the player earns.
struct Update {
    Save& save;
    const Time time;
    Outcome& out;
    const Date today = day_of(time);

    // Begins a new day if there is one.
    void begin_day();
    // Gives rewards for progress that no event reports: results in mini-games, the weather, growing plants.
    void check_progress();
    void apply(const Event& event);

private:
    void add_sticker(std::string_view id) { daily::add_sticker(save, time, id, out); }
    void add_bond_points(int points) { daily::add_bond_points(save, time, points, out); }
    void add_sticker_with_bond_point(std::string_view id);
    void add_daily_bond_point(std::optional<Date>& last_day);

    void repair_dates();
    std::vector<Date*> dates_after(Date latest);
    void count_day();
    void give_window_box();
    void celebrate_gotcha_day();

    void add_stickers_for_the_view();
    void add_stickers_for_the_garden();

    void apply_use(ThingId thing);
    void apply_treat();
    void apply_rest(Event::Kind kind);
    void apply_house_nap(std::string_view spot);
    void apply_present(const Event& event);
};

// Adds a sticker. If it is new, the player also earns a bond point.
void Update::add_sticker_with_bond_point(std::string_view id) {
    if (daily::add_sticker(save, time, id, out)) add_bond_points(1);
}

// Adds a bond point, at most once a day. `last_day` is where the save remembers the day.
void Update::add_daily_bond_point(std::optional<Date>& last_day) {
    if (last_day == today) return;
    last_day = today;
    add_bond_points(1);
}

// ---- a new day

void Update::begin_day() {
    if (!save.days.born) save.days.born = day_of({std::min(save.clock.epoch, time.now), time.utc_offset});
    repair_dates();
    if (!save.days.last || *save.days.last < today) count_day();
    celebrate_gotcha_day();

    const bool has_todays_wishes = save.wishes.day && *save.wishes.day >= today;
    if (has_todays_wishes) return;
    // The last game of the evening may have made one of yesterday's wishes come true. The page reports it, but doesn't
    // celebrate a happy day while three new wishes are open.
    grant_game_wishes(save, time, out);
    out.became_happy_day = false;
    save.wishes = choose_wishes(save, time);
}

// Repairs dates in the save that lie in the future, because the phone's clock was wrong when they were written.
// Otherwise nothing would happen in the game until then.
//
// It may also be today's date that is wrong. So the dates are only changed when a second day begins on which they lie
// in the future. Dates up to a week ahead are left alone, as time soon catches up with them: the player may have
// travelled, or set the clock forward to cheat. A day before the game existed is certainly wrong, and repairs nothing.
void Update::repair_dates() {
    const Date game_made = Date::of(2020, 1, 1), latest{today.day + 7};
    if (today < game_made) return;
    Days& days = save.days;
    if (*days.born < game_made) days.born = today;

    const std::vector<Date*> future_dates = dates_after(latest);
    const bool is_game_clock_ahead = day_of({save.clock.epoch, time.utc_offset}) > latest;
    if (future_dates.empty() && !is_game_clock_ahead) {
        days.odd_day.reset();
        return;
    }
    const bool is_second_day = days.odd_day && *days.odd_day < today;
    if (!is_second_day) {
        days.odd_day = today;
        return;
    }

    for (Date* date : future_dates) *date = today;
    const Date yesterday{today.day - 1};  // so that today is counted, and has new wishes
    if (days.last == today) days.last = yesterday;
    if (save.wishes.day == today) save.wishes.day = yesterday;
    if (is_game_clock_ahead) save.clock.epoch = save.clock.seen = time.now;
    if (days.last_gotcha_year > latest.civil().year)
        days.last_gotcha_year = save.diary.gotcha_year_told = last_anniversary_year(*days.born, today);
    days.odd_day.reset();
}

std::vector<Date*> Update::dates_after(Date latest) {
    std::vector<Date*> dates = {&*save.days.born};
    if (save.days.last) dates.push_back(&*save.days.last);
    if (save.wishes.day) dates.push_back(&*save.wishes.day);
    for (auto& pot : save.garden.pots)
        if (pot) dates.push_back(&pot->planted);
    std::erase_if(dates, [&](const Date* date) { return *date <= latest; });
    return dates;
}

void Update::count_day() {
    save.days.last = today;
    save.days.count++;
    out.day_count = save.days.count;
    out.new_day = true;
    for (int milestone : DAY_MILESTONES)
        if (out.day_count >= milestone) add_sticker("days_" + std::to_string(milestone));
    if (out.day_count >= CALENDAR_DAYS) give_keepsake(save, "keep_calendar", out);
    if (out.day_count >= WINDOW_BOX_DAYS && !save.garden.has_window_box) give_window_box();
}

void Update::give_window_box() {
    save.garden.has_window_box = true;
    out.window_box_arrived = true;
    give_keepsake(save, "window_box", out);
    out.window_box_hung = hang_window_box(save.den);
    for (std::string_view plant : {"catgrass", "daisy"}) give_seed(save, out, find_plant(plant));
}

// Celebrates the day on which the player and the Fip first met, once a year. If the player was away on the day itself,
// it is celebrated when they are back.
void Update::celebrate_gotcha_day() {
    const int year = last_anniversary_year(*save.days.born, today);
    const int years_together = year - int(save.days.born->civil().year);
    if (years_together <= 0 || save.days.last_gotcha_year >= year) return;
    save.days.last_gotcha_year = year;
    out.gotcha_years = years_together;
    add_sticker("gotcha");
    add_bond_points(2);
}

// ---- progress without an event

void Update::check_progress() {
    grant_game_wishes(save, time, out);

    const int levels = starred_levels(save), new_levels = levels - save.bond.rewarded_levels;
    if (new_levels > 0) {
        save.bond.rewarded_levels = levels;
        add_bond_points(new_levels);
    }
    add_stickers_for_the_view();
    add_stickers_for_the_garden();
    reward_full_pages(save, out);
}

// Adds the stickers for what can be seen from the den now: the sky, the weather, visitors and the human.
void Update::add_stickers_for_the_view() {
    const SkyState sky = sky_at(time.now, save);
    const HumanState human = planned_human_at(time.now, save);
    add_sticker("sky_" + std::string(TIMES_OF_DAY[size_t(sky.time_of_day)]));
    if (sky.weather.rain) add_sticker("sky_rain");
    if (sky.sunbeam) add_sticker("sky_sunbeam");
    if (sky.weather.snow) add_sticker("sky_snow");
    if (sky.weather.snow && sky.time_of_day == TimeOfDay::night) add_sticker("snow_night");
    if (sky.weather.snow_cover >= SETTLED_SNOW) add_sticker("snow_lying");
    if (sky.weather.sunny) add_sticker("sky_sunny");
    for (std::string_view visitor : visitor_stickers(human, sky.weather.rain)) add_sticker(visitor);
    add_sticker(activity_sticker(human.activity));
}

// Adds the stickers for plants in flower, and for the insects that they attract.
void Update::add_stickers_for_the_garden() {
    constexpr int LEAFY = 2;  // growth stage
    for (const auto& pot : save.garden.pots) {
        if (growth_stage(pot, today) >= LEAFY) add_sticker("bug_ladybird");
        if (!is_in_flower(pot, today)) continue;
        add_sticker("f_" + std::string(plant_of(*pot).id));
        add_sticker("bug_bee");
    }
}

// ---- events

void Update::apply(const Event& event) {
    const bool is_new_bed = event.id && !has_sticker(save, "nap_" + std::string(event.id->text()));
    using Type = Event::Type;
    switch (event.type) {
        case Type::use:
            if (!event.id) break;
            apply_use(*event.id);
            if (event.treat) apply_treat();
            break;
        case Type::wand: add_sticker("toy_wand"); break;
        case Type::cuddle: add_daily_bond_point(save.bond.cuddle); break;
        case Type::self: apply_rest(event.kind); break;
        case Type::birds:
            out.bird = take_next(den::BIRDS, save.stats.birds);
            add_sticker("b_" + std::string(out.bird));
            break;
        case Type::water: add_daily_bond_point(save.garden.water); break;
        case Type::nap: apply_house_nap(event.spot); break;
        case Type::present: apply_present(event); break;
        case Type::pat:
        case Type::move:
        case Type::house: break;  // these only count towards wishes
    }
    count_towards_wishes(save, time, event, is_new_bed, out);
}

// Adds the sticker for a bed or a toy.
void Update::apply_use(ThingId thing) {
    if (!thing->use) return;
    using enum Use::Kind;
    const std::string id(thing.text());
    switch (thing->use->kind) {
        case sleep:
        case hide:
        case perch: add_sticker_with_bond_point("nap_" + id); break;
        case bat:
        case scratch: add_sticker("toy_" + id); break;
        case eat:
        case drink:
        case knead:
        case watch:
        case sniff:
        case tv: break;
    }
}

void Update::apply_treat() {
    out.treat_flavour = take_next(TREAT_FLAVOURS, save.stats.treats);
    add_sticker("treat_" + std::string(out.treat_flavour));
}

void Update::apply_rest(Event::Kind kind) {
    switch (kind) {
        case Event::Kind::none: break;
        case Event::Kind::nap: add_sticker_with_bond_point("nap_floor"); break;
        case Event::Kind::sunbeam:
            add_sticker_with_bond_point("nap_sunbeam");
            add_sticker("bug_butterfly");
            break;
    }
}

void Update::apply_house_nap(std::string_view spot) {
    const bool is_known = std::ranges::count(NAP_SPOTS, spot, &NapSpot::id) > 0;
    if (is_known) add_sticker_with_bond_point("nap_" + std::string(spot));
}

void Update::apply_present(const Event& event) {
    save.stats.presents++;
    if (event.slot) save.stats.present_slot = event.slot;
    add_sticker("g_" + std::string(PRESENTS[size_t(event.item)].id));
    if (save.stats.presents >= PRESENTS_FOR_STICKER) add_sticker("g_ten");
    add_daily_bond_point(save.bond.present);
    out.present = event.item;
}

}  // namespace

Outcome open_den(Save& save, Time time) {
    Outcome out;
    Update update{save, time, out};
    update.begin_day();
    update.check_progress();

    std::optional<double>& last_on_screen = save.diary.last;
    if (!last_on_screen) {
        out.first_opening = true;
        save.diary.told = time.now;
    } else {
        const bool was_another_day = day_of({*last_on_screen, time.utc_offset}) < update.today;
        if (was_another_day || time.now - *last_on_screen >= AWAY_MS)
            out.diary_page = write_diary_page(save, time, *last_on_screen, out);
    }
    last_on_screen = time.now;
    return out;
}

Outcome update_day(Save& save, Time time) {
    Outcome out;
    Update update{save, time, out};
    update.begin_day();
    update.check_progress();
    return out;
}

Outcome apply_event(Save& save, Time time, const Event& event) {
    Outcome out;
    Update update{save, time, out};
    update.begin_day();
    update.apply(event);
    return out;
}

void note_on_screen(Save& save, Time time) { save.diary.last = time.now; }

}  // namespace tuft::daily
