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

constexpr int GARDEN_AT = 2, CALENDAR_AT = 7;  // days together until they arrive
constexpr double AWAY = 3 * 3600000.0;         // after that long the Fip has something to tell

// They take turns.
constexpr std::string_view TREATS[] = {"tuna", "chicken", "salmon", "prawn", "turkey"};
std::string_view next_of(std::span<const std::string_view> turns, int& count) { return turns[size_t(wrap_index(count++, int64_t(turns.size())))]; }

// The one thing that is happening: whom it happens to, when, and where what it brings is noted.
struct Step {
    Save& save;
    const Time time;
    Outcome& out;
    const Date today = day_of(time);

    bool sticker(std::string_view id) { return daily::add_sticker(save, time, id, out); }
    void bond(int points) { daily::add_bond_points(save, time, points, out); }
    // The first time counts as a sign of friendship.
    void first_time(std::string_view id) {
        if (sticker(id)) bond(1);
    }
    void once_a_day(std::optional<Date>& last) {
        if (last != today) {
            last = today;
            bond(1);
        }
    }

    void begin_day();
    void check();
    void apply(const Event& event);

private:
    void mend_dates();
    void count_day();
    void gotcha_day();
    void look_outside();
    void look_at_garden();
    void use(ThingId thing, bool treat);
    void present(const Event& event);
};

// The year in which the day that the player and the Fip first met came round last.
int last_anniversary(Date born, Date today) {
    const Date::Civil a = born.civil(), b = today.civil();
    return int(b.year) - (std::pair(b.month, b.day) < std::pair(a.month, a.day));
}

// A clock that once stood far ahead left dates behind that everything would wait for. But a phone may also start once at a wrong date, and
// then these are the right ones: they are only mended when a second day begins under the clock that they don't fit. Up to a week can be a
// journey or a player's little trick, and passes by itself. A clock from before the game was made is wrong now, and mends nothing.
void Step::mend_dates() {
    const Date made = Date::of(2020, 1, 1), latest{today.day + 7};
    if (today < made) return;
    Days& days = save.days;
    if (*days.born < made) days.born = today;

    std::vector<Date*> dates = {&*days.born};
    if (days.last) dates.push_back(&*days.last);
    if (save.wishes.day) dates.push_back(&*save.wishes.day);
    for (auto& pot : save.garden.pots)
        if (pot) dates.push_back(&pot->planted);
    std::erase_if(dates, [&](const Date* date) { return *date <= latest; });
    const bool clock_ahead = day_of({save.clock.epoch, time.utc_offset}) > latest;
    if (dates.empty() && !clock_ahead) {
        days.odd_day.reset();
        return;
    }
    if (!days.odd_day || *days.odd_day >= today) {
        days.odd_day = today;
        return;
    }
    for (Date* date : dates) *date = today;
    const Date yesterday{today.day - 1};  // so that today counts
    if (days.last == today) days.last = yesterday;
    if (save.wishes.day == today) save.wishes.day = yesterday;
    if (clock_ahead) save.clock.epoch = save.clock.seen = time.now;
    if (days.last_gotcha_year > latest.civil().year) days.last_gotcha_year = save.diary.gotcha_year_told = last_anniversary(*days.born, today);
    days.odd_day.reset();
}

void Step::count_day() {
    save.days.last = today;
    out.day_count = ++save.days.count;
    out.new_day = true;
    for (int days : DAY_MILESTONES)
        if (out.day_count >= days) sticker("days_" + std::to_string(days));
    if (out.day_count >= CALENDAR_AT) give_keepsake(save, "keep_calendar", out);
    if (out.day_count >= GARDEN_AT && !save.garden.has_window_box) {
        save.garden.has_window_box = out.window_box_arrived = true;
        give_keepsake(save, "window_box", out);
        out.window_box_hung = hang_window_box(save.den);
        for (std::string_view plant : {"catgrass", "daisy"}) give_seed(save, out, find_plant(plant));
    }
}

// Whoever was away on the day itself celebrates when they are back.
void Step::gotcha_day() {
    const int year = last_anniversary(*save.days.born, today), years = year - int(save.days.born->civil().year);
    if (years <= 0 || save.days.last_gotcha_year >= year) return;
    save.days.last_gotcha_year = year;
    out.gotcha_years = years;
    sticker("gotcha");
    bond(2);
}

void Step::begin_day() {
    if (!save.days.born) save.days.born = day_of({std::min(save.clock.epoch, time.now), time.utc_offset});
    mend_dates();
    if (!save.days.last || *save.days.last < today) count_day();
    gotcha_day();
    if (save.wishes.day && *save.wishes.day >= today) return;
    // The last game of an evening may have granted one more. That is told, but not celebrated while three new wishes are open.
    grant_game_wishes(save, time, out);
    out.became_happy_day = false;
    save.wishes = choose_wishes(save, time);
}

void Step::look_outside() {
    const SkyState sky = sky_at(time.now, save);
    const HumanState human = planned_human_at(time.now, save);
    sticker("sky_" + std::string(TIMES_OF_DAY[size_t(sky.time_of_day)]));
    if (sky.weather.rain) sticker("sky_rain");
    if (sky.sunbeam) sticker("sky_sunbeam");
    if (sky.weather.snow) sticker("sky_snow");
    if (sky.weather.snow && sky.time_of_day == TimeOfDay::night) sticker("snow_night");
    if (sky.weather.snow_cover >= 0.8) sticker("snow_lying");
    if (sky.weather.sunny) sticker("sky_sunny");
    for (std::string_view visitor : visitor_stickers(human, sky.weather.rain)) sticker(visitor);
    sticker(activity_sticker(human.activity));
}

void Step::look_at_garden() {
    for (const auto& pot : save.garden.pots) {
        if (growth_stage(pot, today) >= 2) sticker("bug_ladybird");
        if (!is_in_flower(pot, today)) continue;
        sticker("f_" + std::string(plant_of(*pot).id));
        sticker("bug_bee");
    }
}

void Step::check() {
    grant_game_wishes(save, time, out);
    if (const int levels = starred_levels(save); levels > save.bond.rewarded_levels) bond(levels - std::exchange(save.bond.rewarded_levels, levels));
    look_outside();
    look_at_garden();
    reward_full_pages(save, out);
}

void Step::use(ThingId thing, bool treat) {
    using enum Use::Kind;
    const std::string id(thing.text());
    if (thing->use) switch (thing->use->kind) {
        case sleep:
        case hide:
        case perch: first_time("nap_" + id); break;
        case bat:
        case scratch: sticker("toy_" + id); break;
        case eat:
        case drink:
        case knead:
        case watch:
        case sniff:
        case tv: break;
    }
    if (!treat) return;
    out.treat_flavour = next_of(TREATS, save.stats.treats);
    sticker("treat_" + std::string(out.treat_flavour));
}

void Step::present(const Event& event) {
    const int given = ++save.stats.presents;
    if (event.slot) save.stats.present_slot = event.slot;
    sticker("g_" + std::string(PRESENTS[size_t(event.item)].id));
    if (given >= 10) sticker("g_ten");
    once_a_day(save.bond.present);
    out.present = event.item;
}

void Step::apply(const Event& event) {
    const bool new_bed = event.id && !has_sticker(save, "nap_" + std::string(event.id->text()));
    using Type = Event::Type;
    using Kind = Event::Kind;
    switch (event.type) {
        case Type::use:
            if (event.id) use(*event.id, event.treat);
            break;
        case Type::wand: sticker("toy_wand"); break;
        case Type::cuddle: once_a_day(save.bond.cuddle); break;
        case Type::self:
            if (event.kind == Kind::nap) first_time("nap_floor");
            if (event.kind == Kind::sunbeam) {
                first_time("nap_sunbeam");
                sticker("bug_butterfly");
            }
            break;
        case Type::birds:
            out.bird = next_of(den::BIRDS, save.stats.birds);
            sticker("b_" + std::string(out.bird));
            break;
        case Type::water: once_a_day(save.garden.water); break;
        case Type::nap:
            if (std::ranges::count(NAP_SPOTS, event.spot, &NapSpot::id) > 0) first_time("nap_" + std::string(event.spot));
            break;
        case Type::present: present(event); break;
        case Type::pat:
        case Type::move:
        case Type::house: break;  // only wished for
    }
    count_towards_wishes(save, time, event, new_bed, out);
}

}  // namespace

Outcome open_den(Save& save, Time time) {
    Outcome out;
    Step step{save, time, out};
    step.begin_day();
    step.check();

    std::optional<double>& last = save.diary.last;
    out.first_opening = !last;
    const bool was_away = last && (day_of({*last, time.utc_offset}) < step.today || time.now - *last >= AWAY);
    if (was_away) out.diary_page = write_diary_page(save, time, *last, out);
    if (out.first_opening) save.diary.told = time.now;
    last = time.now;
    return out;
}

Outcome update_day(Save& save, Time time) {
    Outcome out;
    Step step{save, time, out};
    step.begin_day();
    step.check();
    return out;
}

Outcome apply_event(Save& save, Time time, const Event& event) {
    Outcome out;
    Step step{save, time, out};
    step.begin_day();
    step.apply(event);
    return out;
}

void note_on_screen(Save& save, Time time) { save.diary.last = time.now; }

}  // namespace tuft::daily
