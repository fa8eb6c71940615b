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

// The player gets the window box and the calendar after visiting the Fip on this many days.
constexpr int WINDOW_BOX_DAYS = 2, CALENDAR_DAYS = 7;
constexpr int PRESENTS_FOR_STICKER = 10;
constexpr double SETTLED_SNOW = 0.8;       // smallest Weather::snow_cover at which the snow counts as settled
constexpr double AWAY_MS = 3 * 3600000.0;  // the diary gets a new page after an absence of this length

constexpr std::string_view TREAT_FLAVOURS[] = {"tuna", "chicken", "salmon", "prawn", "turkey"};

// Returns the next item of a list, and begins again after the last one. `taken` counts the items that were taken so
// far.
std::string_view take_next(std::span<const std::string_view> items, int& taken) {
    const auto next = size_t(wrap_index(taken, int64_t(items.size())));
    taken++;
    return items[next];
}

// Returns the year of the latest anniversary of the day `first`.
int last_anniversary_year(Date first, Date today) {
    const Date::Civil a = first.civil(), b = today.civil();
    const bool is_still_to_come = std::pair(b.month, b.day) < std::pair(a.month, a.day);
    return int(b.year) - (is_still_to_come ? 1 : 0);
}

// A single call of the daily rules: the save that it changes, its time, and the outcome that collects what the player
// earns.
struct Update {
    Save& save;
    const Time time;
    Outcome& out;
    const Date today = day_of(time);

    // Begins a new day, unless today has begun already.
    void begin_day();
    // Gives the rewards that don't depend on events: for results in mini-games, for the weather, and for growing
    // plants.
    void check_progress();
    void apply(const Event& event);

private:
    void add_sticker(std::string_view id) { daily::add_sticker(save, time, id, out); }
    void add_bond_points(int points) { daily::add_bond_points(save, time, points, out); }
    void add_sticker_with_bond_point(std::string_view id);
    void add_daily_bond_point(std::optional<Date>& last_day);

    void repair_dates();
    std::vector<Date*> dates_after(Date latest);
    void move_to_today(const std::vector<Date*>& dates);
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

// Adds a bond point, at most once a day. `last_day` is the part of the save that remembers the day.
void Update::add_daily_bond_point(std::optional<Date>& last_day) {
    if (last_day == today) return;
    last_day = today;
    add_bond_points(1);
}

// ---- a new day

void Update::begin_day() {
    if (!save.days.first_day) save.days.first_day = day_of({std::min(save.clock.epoch, time.now), time.utc_offset});
    repair_dates();
    if (!save.days.last_day || *save.days.last_day < today) count_day();
    celebrate_gotcha_day();

    const bool has_todays_wishes = save.wishes.day && *save.wishes.day >= today;
    if (has_todays_wishes) return;
    // A game late in the evening may have made one of yesterday's wishes come true. The page reports that wish, but
    // doesn't celebrate a happy day, because three new wishes are already open.
    grant_game_wishes(save, time, out);
    out.became_happy_day = false;
    save.wishes = choose_wishes(save, time);
}

// Repairs dates in the save that are in the future, because the phone's clock was wrong when they were saved. Without
// this, there would be no new day until then.
//
// It may also be today's date that is wrong. So the dates are only changed if they are still in the future on a second
// day. Dates up to a week ahead are left alone, because they will soon be in the past: the player may have travelled,
// or have set the clock forward to cheat. If today's date is earlier than the game itself, it is certainly wrong, and
// nothing is repaired.
void Update::repair_dates() {
    const Date game_made = Date::of(2020, 1, 1), latest{today.day + 7};
    if (today < game_made) return;
    Days& days = save.days;
    if (*days.first_day < game_made) days.first_day = today;

    const std::vector<Date*> future_dates = dates_after(latest);
    const bool is_game_clock_ahead = day_of({save.clock.epoch, time.utc_offset}) > latest;
    if (future_dates.empty() && !is_game_clock_ahead) {
        days.future_dates_found.reset();
        return;
    }
    const bool is_second_day = days.future_dates_found && *days.future_dates_found < today;
    if (!is_second_day) {
        days.future_dates_found = today;
        return;
    }

    move_to_today(future_dates);
    if (is_game_clock_ahead) save.clock.epoch = save.clock.updated_at = time.now;
    if (days.last_gotcha_year > latest.civil().year)
        days.last_gotcha_year = save.diary.gotcha_year_told = last_anniversary_year(*days.first_day, today);
    days.future_dates_found.reset();
}

// Replaces dates in the save with today's date. Today is still counted as a new day, and gets new wishes.
void Update::move_to_today(const std::vector<Date*>& dates) {
    for (Date* date : dates) *date = today;
    const Date yesterday{today.day - 1};
    if (save.days.last_day == today) save.days.last_day = yesterday;
    if (save.wishes.day == today) save.wishes.day = yesterday;
}

// Returns the dates in the save that are later than `latest`.
std::vector<Date*> Update::dates_after(Date latest) {
    std::vector<Date*> dates = {&*save.days.first_day};
    if (save.days.last_day) dates.push_back(&*save.days.last_day);
    if (save.wishes.day) dates.push_back(&*save.wishes.day);
    for (auto& pot : save.garden.pots)
        if (pot) dates.push_back(&pot->planted);
    std::erase_if(dates, [&](const Date* date) { return *date <= latest; });
    return dates;
}

void Update::count_day() {
    save.days.last_day = today;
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

// Celebrates the anniversary of the day on which the player and the Fip first met. If the player was away on that day,
// celebrates it later.
void Update::celebrate_gotcha_day() {
    const int year = last_anniversary_year(*save.days.first_day, today);
    const int years_together = year - int(save.days.first_day->civil().year);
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

// Adds the stickers for everything that can be seen from the den now: the sky, the weather, visitors and the human.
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
    constexpr int LEAFY = 2;  // growth stage at which ladybirds come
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
        case Type::cuddle: add_daily_bond_point(save.bond.last_cuddle_day); break;
        case Type::rest: apply_rest(event.kind); break;
        case Type::birds:
            out.bird = take_next(den::BIRDS, save.stats.bird_visits);
            add_sticker("b_" + std::string(out.bird));
            break;
        case Type::water: add_daily_bond_point(save.garden.last_watered); break;
        case Type::nap: apply_house_nap(event.spot); break;
        case Type::present: apply_present(event); break;
        case Type::pat:
        case Type::move:
        case Type::house: break;  // pat, move and house only count towards wishes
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
    out.treat_flavour = take_next(TREAT_FLAVOURS, save.stats.treats_eaten);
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
    save.stats.presents_given++;
    if (event.slot) save.stats.last_present_slot = event.slot;
    add_sticker("g_" + std::string(PRESENTS[size_t(event.item)].id));
    if (save.stats.presents_given >= PRESENTS_FOR_STICKER) add_sticker("g_ten");
    add_daily_bond_point(save.bond.last_present_day);
    out.present = event.item;
}

}  // namespace

Outcome open_den(Save& save, Time time) {
    Outcome out;
    Update update{save, time, out};
    update.begin_day();
    update.check_progress();

    std::optional<double>& last_on_screen = save.diary.last_on_screen;
    if (!last_on_screen) {
        out.first_opening = true;
        save.diary.shopping_told_until = time.now;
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

void note_on_screen(Save& save, Time time) { save.diary.last_on_screen = time.now; }

}  // namespace tuft::daily
