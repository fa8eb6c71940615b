// Tests of each of the daily rules. daily_two_years.cpp tests them together, over a long time.
#include "rules/daily/daily.h"

#include <gtest/gtest.h>

#include "rules/daily/album.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/bond.h"
#include "rules/daily/diary.h"
#include "rules/daily/fridge.h"
#include "rules/daily/garden.h"
#include "rules/daily/photo_kit.h"
#include "rules/daily/presents.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"
#include "rules/game_info.h"
#include "rules/results.h"
#include "rules/trips.h"
#include "support/damage.h"
#include "support/full_save.h"

namespace tuft::daily {
namespace {

using Type = Event::Type;
using Ids = std::vector<std::string_view>;

constexpr double HOUR = 3600000, DAY = 24 * HOUR;
const Date MONDAY = Date::of(2024, 2, 5);

Time on(Date day, double hour = 12) { return {double(day.day) * DAY + hour * HOUR, 0}; }
Date after(Date day, int days) { return {day.day + days}; }

// A new game that begins on MONDAY at noon.
Save fresh(uint32_t seed = 12345) { return new_save(on(MONDAY).now, seed); }

std::string joined(const auto& texts) {
    std::string all;
    for (const auto& text : texts) all += (all.empty() ? "" : " ") + std::string(text);
    return all;
}

// Begins the day, and replaces its wishes by others.
void wish_for(Save& save, Time time, std::vector<std::string> ids) {
    update_day(save, time);
    save.wishes.ids = std::move(ids);
}

// ---- Days and random numbers

TEST(Daily, DaysBeginAtFourInTheMorning) {
    const struct {
        double now;
        int utc_offset;
        const char* day;
    } cases[] = {
        {DAY + 4 * HOUR - 1, 0, "1970-01-01"}, {DAY + 4 * HOUR, 0, "1970-01-02"},
        {3.5 * HOUR, 60, "1970-01-01"},        {3.5 * HOUR, 0, "1969-12-31"},
        {1707134400000, 0, "2024-02-05"},      {1707134400000, 840, "2024-02-05"}, {1707134400000, -720, "2024-02-04"},
    };
    for (const auto& c : cases) EXPECT_EQ(day_of({c.now, c.utc_offset}).text(), c.day) << c.now << " " << c.utc_offset;
    EXPECT_EQ(day_of({1e300, 0}), day_of({1e299, 0}));  // an impossible time still has a day
    EXPECT_EQ(date_label(MONDAY), "Monday 5 February");
    EXPECT_EQ(date_label({0}), "Thursday 1 January");
}

// Random numbers must never change: players compare their days, and saves move between phones.
TEST(Daily, RandomNumbersAreTheSameEverywhere) {
    Mulberry32 random = seeded_random(fresh(0), 0, 1813);
    EXPECT_EQ(random(), 0.8422034790273756);
    EXPECT_EQ(random(), 0.49238878581672907);
    random = seeded_random(fresh(), 19758, 1813);
    EXPECT_EQ(random(), 0.6053252648562193);
    EXPECT_EQ(random(), 0.8083535076584667);

    const char* wishes[] = {"wand toy house",        "cuddle toy house",   "feed try_game box",
                            "feed star_toes window", "feed star_toes box", "feed try_game nap"};
    for (int day = 0; day < 6; day++)
        EXPECT_EQ(joined(choose_wishes(fresh(), on(after(MONDAY, day))).ids), wishes[day])
            << "adding a wish changes the wishes of every player: if that is intended, update the values expected here";

    const Save save = fresh();
    std::string items;
    double now = save.clock.epoch;
    for (int slot = 3; slot < 9; slot++, now += save.clock.day_ms / 8) {
        const auto present = present_at(save, now);
        EXPECT_EQ(present->slot, slot);
        items += std::string(PRESENTS[size_t(present->item)].id) + " ";
    }
    EXPECT_EQ(items, "sock sock leaf leaf sock sock ")
        << "adding a present changes the presents of every player: if that is intended, update the values expected here";
    EXPECT_EQ(present_at(save, save.clock.epoch)->place_choice, 0.20991606335155666);
}

// ---- Opening the den

TEST(Daily, TheFirstDays) {
    Save save = fresh();
    Outcome out = open_den(save, on(MONDAY));
    EXPECT_TRUE(out.new_day && out.first_opening && !out.diary_page);
    EXPECT_EQ(out.day_count, 1);
    EXPECT_EQ(save.days.first_day, MONDAY);
    EXPECT_EQ(save.wishes.ids.size(), 3);

    out = open_den(save, on(MONDAY, 13));
    EXPECT_FALSE(out.new_day || out.first_opening || out.diary_page);
    note_on_screen(save, on(MONDAY, 15));
    EXPECT_FALSE(open_den(save, on(MONDAY, 17.9)).diary_page);
    EXPECT_TRUE(open_den(save, on(MONDAY, 21)).diary_page);

    const Date tuesday = after(MONDAY, 1);
    EXPECT_FALSE(update_day(save, on(tuesday, 3.9)).new_day);
    out = update_day(save, on(tuesday, 4));  // the den stays open all night
    EXPECT_TRUE(out.new_day && out.window_box_arrived && !out.diary_page);
    EXPECT_EQ(out.keepsakes, std::vector<ThingId>{"window_box"});
    EXPECT_EQ(out.seeds, (Ids{"catgrass", "daisy"}));
    EXPECT_EQ(save.inventory.owned["window_box"].given, 1);
    EXPECT_EQ(save.wishes.day, tuesday);
    EXPECT_TRUE(out.window_box_hung) << "it hangs beside the window, even if the den was open all night";
    EXPECT_EQ(save.den.rooms[0].items.back(), (DenItem{"window_box", 3, 0, 0}));

    Ids stickers;
    for (int day = 2; day < 7; day++)
        for (std::string_view id : open_den(save, on(after(MONDAY, day))).stickers)
            if (id.starts_with("days_")) stickers.push_back(id);
    EXPECT_EQ(stickers, (Ids{"days_3", "days_7"}));
    EXPECT_TRUE(save.album.keepsakes_given.has("keep_calendar"));
}

TEST(Daily, GotchaDayOnceAYear) {
    const struct {
        const char *born, *today;
        int years;
    } cases[] = {
        {"2024-03-10", "2024-12-31", 0}, {"2024-03-10", "2025-03-09", 0}, {"2024-03-10", "2025-03-10", 1},
        {"2024-03-10", "2026-11-01", 2}, {"2024-02-29", "2025-02-28", 0}, {"2024-02-29", "2025-03-01", 1},
        {"2024-12-25", "2025-12-24", 0}, {"2024-12-25", "2026-01-08", 1},  // away over Christmas
    };
    for (const auto& c : cases) {
        Save save = fresh();
        save.days.first_day = Date::parse(c.born);
        const Date today = *Date::parse(c.today);
        const Outcome out = update_day(save, on(today));
        EXPECT_EQ(out.gotcha_years, c.years) << c.born << " " << c.today;
        EXPECT_EQ(out.bond_points, c.years ? 2 : 0);
        EXPECT_EQ(update_day(save, on(today, 13)).gotcha_years, 0);
        save.diary.last_on_screen = on(after(today, -1)).now;
        const auto mentions = [&](Time time) {
            return std::ranges::count(open_den(save, time).diary_page->lines, "gotcha");
        };
        EXPECT_EQ(mentions(on(today, 14)), c.years > 0) << "the diary mentions it";
        EXPECT_EQ(mentions(on(today, 20)), 0) << "but only once";
    }
}

// After a phone's clock was wrong, nothing is lost, and new days are counted again.
TEST(Daily, WrongClocks) {
    const Date far = Date::of(2099, 5, 1), tuesday = after(MONDAY, 1);
    Save save = fresh();
    open_den(save, on(MONDAY));
    open_den(save, on(far));
    ASSERT_TRUE(plant(save, on(far), 0, "daisy"));

    open_den(save, on(MONDAY, 13));
    EXPECT_EQ(save.days.last_day, far) << "today's date may be the wrong one";
    EXPECT_EQ(open_den(save, on(tuesday)).day_count, 3) << "a second day shows that today's date is right";
    EXPECT_EQ(save.wishes.day, tuesday);
    EXPECT_TRUE(is_in_flower(save.garden.pots[0], after(tuesday, 4)));
    EXPECT_EQ(update_day(save, on(after(MONDAY, 366))).gotcha_years, 1);

    // While the clock is behind, no day is counted, and nothing changes.
    for (Date early : {Date{0}, Date::of(2000, 1, 1), after(MONDAY, 362)}) {
        const Days before = save.days;
        EXPECT_FALSE(open_den(save, on(early)).new_day);
        EXPECT_EQ(save.days.last_day, before.last_day);
        EXPECT_EQ(save.days.count, before.count);
        EXPECT_EQ(save.days.first_day, MONDAY);
    }

    // The clock may have been wrong on the very first day.
    for (Date wrong : {far, Date{0}}) {
        save = new_save(on(wrong).now, 1);
        open_den(save, on(wrong));
        EXPECT_EQ(open_den(save, on(MONDAY)).gotcha_years, 0);
        EXPECT_TRUE(open_den(save, on(tuesday)).new_day);
        EXPECT_LE(*save.days.first_day, tuesday);
        EXPECT_LE(save.clock.epoch, on(tuesday).now) << "or the human would bring no treats until then";
    }

    // Some phones now and then start with the date on which they were built. That changes nothing.
    save = fresh();
    open_den(save, on(MONDAY));
    for (int week = 1; week < 5; week++) {
        for (int start = 0; start < 2; start++) open_den(save, on(Date::of(2023, 1, 1)));
        open_den(save, on(after(MONDAY, 7 * week)));
        EXPECT_EQ(save.days.first_day, MONDAY);
        EXPECT_EQ(save.days.count, week + 1);
    }
}

// ---- Bond

TEST(Daily, HeartsFillWithPoints) {
    const struct {
        double points;
        int hearts;
        double into, need, frac;
    } cases[] = {{0, 0, 0, 2, 0},      {1, 0, 1, 2, 0.5},  {2, 1, 0, 3, 0},     {7, 2, 2, 4, 0.5},
                 {117, 11, 22, 23, 22.0 / 23}, {118, 12, 0, 0, 1}, {500, 12, 382, 0, 1}};
    for (const auto& c : cases) {
        Save save = fresh();
        save.bond.points = c.points;
        const BondInfo info = bond_info(save);
        EXPECT_EQ(info.hearts, c.hearts) << c.points;
        EXPECT_EQ(info.next_heart_points, c.into);
        EXPECT_EQ(info.next_heart_cost, c.need);
        EXPECT_EQ(info.next_heart_fill, c.frac);
    }

    Save save = fresh();
    save.bond.points = 1;
    Outcome out;
    add_bond_points(save, on(MONDAY), 9, out);
    EXPECT_EQ(out.hearts, (std::vector{1, 2, 3}));
    EXPECT_EQ(joined(save.bond.tricks), "tail_chase pose_cheese slow_blink");
    EXPECT_EQ(out.stickers, Ids{"heart_1"});
    out = {};
    add_bond_points(save, on(MONDAY), 17, out);
    EXPECT_EQ(out.keepsakes, std::vector<ThingId>{"keep_photo"});
    EXPECT_EQ(out.stickers, Ids{"heart_6"});
    save.bond.tricks.clear();  // the tricks also follow from the points
    EXPECT_EQ(joined(known_tricks(save)), "tail_chase pose_cheese slow_blink sunbeam pose_roll");
}

TEST(Daily, SignsOfFriendshipEarnOnePoint) {
    Save save = fresh();
    wish_for(save, on(MONDAY), {});
    const struct {
        const char* what;
        Event event;
        int first, again, next_day;
    } cases[] = {
        {"a cuddle", {.type = Type::cuddle}, 1, 0, 1},
        {"water", {.type = Type::water}, 1, 0, 1},
        {"a present", {.type = Type::present, .item = Present::mouse}, 1, 0, 1},
        {"a bed", {.type = Type::use, .id = ThingId("bed_basket")}, 1, 0, 0},
        {"a bed without a sticker", {.type = Type::use, .id = ThingId("bed_robovac")}, 0, 0, 0},
        {"a toy", {.type = Type::use, .id = ThingId("toy_yarn")}, 0, 0, 0},
        {"the floor", {.type = Type::self, .kind = Event::Kind::nap}, 1, 0, 0},
        {"a sunbeam", {.type = Type::self, .kind = Event::Kind::sunbeam}, 1, 0, 0},
        {"the sofa", {.type = Type::nap, .spot = "h_sofa"}, 1, 0, 0},
        {"no place to nap", {.type = Type::nap, .spot = "cat_tree"}, 0, 0, 0},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(apply_event(save, on(MONDAY), c.event).bond_points, c.first) << c.what;
        EXPECT_EQ(apply_event(save, on(MONDAY, 13), c.event).bond_points, c.again) << c.what;
    }
    wish_for(save, on(after(MONDAY, 1)), {});
    for (const auto& c : cases)
        EXPECT_EQ(apply_event(save, on(after(MONDAY, 1)), c.event).bond_points, c.next_day) << c.what;

    save_game_result(save, "drip", 2, {.stars = 1});
    EXPECT_EQ(update_day(save, on(after(MONDAY, 1))).bond_points, 1);
    save_game_result(save, "drip", 2, {.stars = 3});
    EXPECT_EQ(update_day(save, on(after(MONDAY, 1))).bond_points, 0);
}

// ---- Album

TEST(Daily, FullPagesAreRewarded) {
    Save save = fresh();
    Outcome out;
    for (std::string_view flavour : {"tuna", "chicken", "salmon", "prawn", "turkey", "tuna"}) {
        out = apply_event(save, on(MONDAY), {.type = Type::use, .id = ThingId("bowl_food"), .treat = true});
        EXPECT_EQ(out.treat_flavour, flavour);
        if (flavour == "turkey") {
            EXPECT_EQ(out.full_pages, Ids{"treats"});
            EXPECT_EQ(out.keepsakes, std::vector<ThingId>{"treat_tin"});
        }
    }
    EXPECT_TRUE(out.stickers.empty());
    save.stats.treats_eaten = -8;
    const Event treat{.type = Type::use, .id = ThingId("bowl_food"), .treat = true};
    EXPECT_EQ(apply_event(save, on(MONDAY), treat).treat_flavour, "salmon");

    // Pages that were filled in another way are rewarded at the next update. The title stays the one of the first page.
    for (std::string_view page : {"toys", "presents"})
        for (const Sticker& sticker : find_album_page(page)->stickers()) save.album.stickers[sticker.id] = MONDAY;
    save.album.stickers["of_a_later_version"] = MONDAY;
    EXPECT_EQ(update_day(save, on(MONDAY)).full_pages, (Ids{"toys", "presents"}));
    EXPECT_EQ(save.album.title, "Toy Tester");
    EXPECT_EQ(earned_titles(save), (Ids{"Toy Tester", "Gift Giver"}));
    EXPECT_EQ(page_progress(save, "treats").held, 5);
    EXPECT_EQ(page_progress(save, "no_such").total, 0);
    EXPECT_EQ(sticker_count(save), int(save.album.stickers.size()) - 1);
}

TEST(Daily, VisitorsComeAtTheirTimes) {
    const Save save = fresh(0);
    const auto visitors = [&](int day, int minute, bool rain) {
        return joined(visitor_stickers(planned_human_at_minute(day * DAY_MINUTES + minute, save), rain));
    };
    EXPECT_EQ(visitors(0, 880, true), "v_snail v_gran");   // Saturday, the human naps
    EXPECT_EQ(visitors(0, 920, false), "");                // out for a walk
    EXPECT_EQ(visitors(3, 510, false), "v_postie");
    EXPECT_EQ(visitors(3, 1439, false), "v_hedgehog");
    EXPECT_EQ(visitors(3, 1100, false), "v_neighbour");
}

// ---- Garden

TEST(Daily, PlantsGrowByTheDay) {
    const char* quick[] = {"a seed", "a little sprout", "leafy", "in bud", "in flower", "in flower"};
    const char* tall[] = {"a seed", "a little sprout", "leafy", "growing tall", "in bud", "in flower"};
    for (int day = 0; day < 6; day++) {
        EXPECT_EQ(stage_word({1, MONDAY}, after(MONDAY, day)), quick[day]);
        EXPECT_EQ(stage_word({4, MONDAY}, after(MONDAY, day)), tall[day]);
    }
    EXPECT_EQ(growth_stage(GardenPot{1, MONDAY}, after(MONDAY, -3)), 0);
    EXPECT_EQ(growth_stage({}, MONDAY), -1);

    Save save = fresh();
    save.garden.seeds["daisy"] = 1;
    EXPECT_FALSE(plant(save, on(MONDAY), 0, "daisy"));  // no window box yet
    save.garden.has_window_box = true;
    for (int pot : {-1, 3}) EXPECT_FALSE(plant(save, on(MONDAY), pot, "daisy"));
    for (const char* seed : {"pansy", "oak"}) EXPECT_FALSE(plant(save, on(MONDAY), 0, seed));
    EXPECT_TRUE(plant(save, on(MONDAY), 0, "daisy"));
    EXPECT_TRUE(save.garden.seeds.empty());
    save.garden.seeds["catnip"] = 2;
    EXPECT_FALSE(plant(save, on(MONDAY), 0, "catnip"));  // the pot isn't empty

    EXPECT_FALSE(collect_plant(save, on(after(MONDAY, 3)), 0));
    EXPECT_TRUE(save.garden.pots[0]);
    EXPECT_EQ(update_day(save, on(after(MONDAY, 2))).stickers.back(), "bug_ladybird");
    const Ids grown = update_day(save, on(after(MONDAY, 4))).stickers;
    EXPECT_TRUE(std::ranges::count(grown, "f_daisy") && std::ranges::count(grown, "bug_bee"));
    EXPECT_EQ(collect_plant(save, on(after(MONDAY, 4)), 0), ThingId("pot_daisy"));
    EXPECT_EQ(save.inventory.owned["pot_daisy"].given, 1);
    EXPECT_FALSE(save.garden.pots[0]);
}

// ---- Wishes

TEST(Daily, WishesAreOnlyPossibleWithWhatThePlayerHas) {
    const auto is_possible = [](const Save& save, std::string_view id) {
        return std::ranges::count(possible_wishes(save), find_wish(id)) > 0;
    };
    Save save = fresh();
    for (const char* wish : {"feed", "nap_new", "box", "try_game"}) EXPECT_TRUE(is_possible(save, wish)) << wish;
    for (const char* wish : {"treat", "perch", "water"}) EXPECT_FALSE(is_possible(save, wish)) << wish;

    save.inventory.treats = 1;
    EXPECT_TRUE(is_possible(save, "treat"));
    save.album.stickers["nap_bed_basket"] = MONDAY;
    EXPECT_TRUE(is_possible(save, "nap") && !is_possible(save, "nap_new"));
    save.garden.pots[2] = GardenPot{1, MONDAY};
    EXPECT_TRUE(is_possible(save, "water"));
    for (std::string_view game : all_game_ids()) save.games[game].plays = 1;
    EXPECT_TRUE(is_possible(save, "try_game"));
    save.stars["0"] = 0;  // a level of Zovuz Edazo was played to its end
    EXPECT_FALSE(is_possible(save, "try_game"));
    save.den.rooms[0].items.clear();
    for (const char* wish : {"feed", "treat", "toy", "nap", "window"}) EXPECT_FALSE(is_possible(save, wish)) << wish;
}

TEST(Daily, WishesComeTrue) {
    Save save = fresh();
    const Time now = on(MONDAY);
    wish_for(save, now, {"pats", "nap", "nap_new"});
    apply_event(save, now, {.type = Type::pat});
    apply_event(save, now, {.type = Type::pat});
    const WishState pats = todays_wishes(save)[0];
    EXPECT_EQ(pats.count, 2);
    EXPECT_EQ(pats.count_needed, 3);
    EXPECT_EQ(pats.text, "Three chin scratches");

    const auto wishes_for_use = [&](ThingId id, bool directed) {
        return apply_event(save, now, {.type = Type::use, .id = id, .directed = directed}).wishes;
    };
    EXPECT_TRUE(wishes_for_use("cushion", false).empty());  // the Fip chose it
    EXPECT_EQ(wishes_for_use("cushion", true), Ids{"nap"});
    EXPECT_EQ(wishes_for_use("bed_basket", true), Ids{"nap_new"});
    EXPECT_FALSE(all_wishes_granted(save));

    const double biscuits = save.biscuits;
    const Outcome out = apply_event(save, now, {.type = Type::pat});
    EXPECT_TRUE(out.became_happy_day && all_wishes_granted(save));
    EXPECT_EQ(save.biscuits, biscuits + 10);
    EXPECT_EQ(out.biscuits, 10);
    EXPECT_EQ(out.stickers, Ids{"happy_1"});
    EXPECT_EQ(out.seeds.size(), 1);
    EXPECT_TRUE(apply_event(save, now, {.type = Type::pat}).wishes.empty());

    save.days.happy_days = 6;
    const Time next = on(after(MONDAY, 1));
    wish_for(save, next, {"move"});
    EXPECT_EQ(apply_event(save, next, {.type = Type::move}).stickers, Ids{"happy_7"});
    wish_for(save, next, {});
    EXPECT_FALSE(all_wishes_granted(save));
}

// If the Fip tries the last new bed by itself, that has to count: the player has no other way left to grant the wish.
TEST(Daily, TheLastNewBedCountsEvenIfTheFipChoseIt) {
    Save save = fresh();
    const Time now = on(MONDAY);
    wish_for(save, now, {"nap", "nap_new"});
    save.den.rooms[0].items.push_back({"cushion", 1, 1, 0});
    // The basket doesn't count yet, because the player can still send the Fip to the cushion.
    EXPECT_EQ(apply_event(save, now, {.type = Type::use, .id = ThingId("bed_basket")}).wishes, Ids{});
    EXPECT_EQ(apply_event(save, now, {.type = Type::use, .id = ThingId("cushion")}).wishes, Ids{"nap_new"});
}

TEST(Daily, WishesForGames) {
    Save save = fresh();
    const Time now = on(MONDAY);
    wish_for(save, now, {"star_drip", "try_game", "of_a_later_version"});
    save_game_result(save, "drip", 0, {.stars = 0});
    EXPECT_EQ(update_day(save, now).wishes, Ids{"try_game"});
    save_game_result(save, "drip", 0, {.stars = 2});
    EXPECT_EQ(update_day(save, now).wishes, Ids{"star_drip"});
    std::erase(save.wishes.done, "try_game");
    save.wishes.base->plays["drip"] = 1;
    EXPECT_TRUE(update_day(save, now).wishes.empty());
    save.stars["0"] = 0;
    EXPECT_EQ(update_day(save, now).wishes, Ids{"try_game"}) << "even without a star";

    // If the save doesn't say how many stars there were when the day began, only new ones count.
    save.wishes.done.clear();
    save.wishes.base.reset();
    EXPECT_TRUE(update_day(save, now).wishes.empty());
    save_game_result(save, "drip", 0, {.stars = 1});
    EXPECT_EQ(update_day(save, now).wishes, Ids{"star_drip"});
}

// If the player wins a star and doesn't return to the den or the house that evening, the wish is granted the next day.
TEST(Daily, WishesOfTheEveningAreGrantedInTheMorning) {
    for (const bool in_house : {false, true}) {
        Save save = fresh();
        wish_for(save, on(MONDAY), {"star_drip", "pats"});
        save.wishes.done = {"pats"};
        save_game_result(save, "drip", 0, {.stars = 1});
        const double biscuits = save.biscuits, points = save.bond.points;
        const Time morning = on(after(MONDAY, 1));
        const Outcome out = in_house ? apply_event(save, morning, {.type = Type::self}) : update_day(save, morning);
        EXPECT_EQ(out.wishes, Ids{"star_drip"});
        EXPECT_EQ(save.biscuits, biscuits + WISH_BISCUITS);
        EXPECT_GT(save.bond.points, points);
        EXPECT_TRUE(has_sticker(save, "happy_1"));
        EXPECT_FALSE(out.became_happy_day) << "three new wishes are open";
        EXPECT_EQ(save.wishes.day, after(MONDAY, 1));
        EXPECT_TRUE(save.wishes.done.empty());
    }
}

TEST(Daily, OneWishADayCanBeSwapped) {
    for (int day = 0; day < 30; day++) {
        Save save = fresh();
        const Time now = on(after(MONDAY, day));
        wish_for(save, now, {"pats", "toy", "move"});
        apply_event(save, now, {.type = Type::pat});
        apply_event(save, now, {.type = Type::move});
        save_game_result(save, "drip", 0, {.stars = 3});
        save_game_result(save, "toes", 0, {.stars = 3});
        save_game_result(save, "devuvar_adevad", 0, {.stars = 3});

        EXPECT_FALSE(swap_wish(save, now, "move"));  // it came true
        EXPECT_FALSE(swap_wish(save, now, "wand"));  // not today's
        const Save before = save;
        const Wish* wish = swap_wish(save, now, "toy");
        ASSERT_TRUE(wish);
        EXPECT_EQ(wish->kind, Wish::Kind::play);
        EXPECT_EQ(save.wishes.ids[1], wish->id);
        EXPECT_TRUE(update_day(save, now).wishes.empty()) << wish->id;  // stars that were won before don't count
        EXPECT_FALSE(swap_wish(save, now, "pats"));
        Save again = before;
        EXPECT_EQ(swap_wish(again, now, "toy"), wish);
    }
}

// ---- Diary and fridge

TEST(Daily, DiarySentences) {
    Save save = fresh();
    const struct {
        const char *line, *text;
    } cases[] = {
        {"days:7", "That makes 7 days together. I counted on my toes."},
        {"days", "That makes  days together. I counted on my toes."},
        {"found:bottletop", "I found a bottle top and hid it somewhere safe. (It's in the sticker book.)"},
        {"garden:daisy", "The daisy in the window box is growing now."},
        {"garden:daisy:1", "The daisy in the window box is a little sprout now."},
        {"garden:daisy:9", "The daisy in the window box is growing now."},
        {"bloom:oak", "The plant in the window box has flowered!"},
        {"v_postie", "The post came through the door. I attacked it, just in case."},
        {"no_such:7", ""},
        {"", ""},
    };
    for (const auto& c : cases) EXPECT_EQ(diary_text(c.line, save), c.text) << c.line;
    save.garden.pots[1] = GardenPot{1, MONDAY};
    save.days.last_day = after(MONDAY, 2);
    EXPECT_EQ(diary_text("garden:daisy", save), "The daisy in the window box is leafy now.")
        << "old pages don't say the stage";
    EXPECT_EQ(diary_text("garden:daisy:1", save), "The daisy in the window box is a little sprout now.")
        << "newer pages keep the stage of their day";
}

// The human also goes shopping if the treat jar is full, and while the den is on screen.
TEST(Daily, SeedsComeWithTheShopping) {
    Save save = fresh();
    save.inventory.treats = TREATS_IN_FULL_JAR;
    open_den(save, on(MONDAY));
    const auto tells = [&](Time time, std::string_view lines) {
        const Outcome out = open_den(save, time);
        const auto is_about_seeds = [](const std::string& line) { return line.ends_with("seeds"); };
        EXPECT_GE(out.seeds.size(), size_t(std::ranges::count_if(out.diary_page->lines, is_about_seeds)));
        return (joined(out.diary_page->lines) + " ").find(lines) != std::string::npos;
    };
    note_on_screen(save, on(MONDAY, 20));  // the den was on screen when the human came home
    EXPECT_TRUE(tells(on(MONDAY, 23), "treats early_seeds ")) << "there is no window box yet";
    EXPECT_TRUE(tells(on(after(MONDAY, 1)), "windowbox treats seeds "));
    EXPECT_FALSE(tells(on(after(MONDAY, 1), 22), "seeds")) << "only once a day";

    save.clock.epoch = on(after(MONDAY, 4)).now;  // the game's clock only starts here, so there was no shopping
    EXPECT_FALSE(tells(on(after(MONDAY, 3)), "treats"));
}

TEST(Daily, DiaryOfTheFirstWeeks) {
    Save save = fresh();
    std::string diary;
    for (int day : {0, 1, 2, 5, 6, 9, 10}) {
        const Outcome out = open_den(save, on(after(MONDAY, day)));
        if (day == 1) plant(save, on(after(MONDAY, day)), 0, "daisy");
        if (!out.diary_page) continue;
        const std::string month_and_day = out.diary_page->date.text().substr(5);
        diary += month_and_day + ": " + joined(out.diary_page->lines) + "\n";
    }
    EXPECT_EQ(diary, "02-06: first windowbox treats seeds act_film v_snail close_window\n"
                     "02-07: treats seeds days:3 act_bath v_postie garden:daisy:1 found:feather close_nap\n"
                     "02-10: treats seeds act_baking act_film v_postie snow bloom:daisy close_nap\n"
                     "02-11: treats seeds act_shopping v_postie found:leaf close_groom\n"
                     "02-14: treats seeds act_laundry act_hoover v_postie snow close_loaf\n"
                     "02-15: treats seeds days:7 act_cafe v_postie found:button close_loaf\n")
        << "adding activities, weather, visitors or closing lines changes the diary of every player: "
           "if that is intended, update the values expected here";

    // Only the last 30 pages are kept, but all are counted.
    for (int day = 11; day < 60; day++) open_den(save, on(after(MONDAY, day)));
    EXPECT_EQ(save.diary.pages_written, 55);
    EXPECT_EQ(save.diary.pages.size(), 30);
    EXPECT_EQ(save.diary.pages.back().date, after(MONDAY, 59));
    for (const Sticker& find : find_album_page("diary")->stickers()) EXPECT_TRUE(has_sticker(save, find.id)) << find.id;
}

// The small hoover on Friday and the big one on Saturday share a sentence.
TEST(Daily, DiaryPagesDontRepeatALine) {
    for (uint32_t seed = 0; seed < 300; seed++) {
        Save save = fresh(seed);
        open_den(save, on(MONDAY));
        const auto lines = open_den(save, on(after(MONDAY, 3 + int(seed % 7)), 10 + int(seed % 11))).diary_page->lines;
        for (const std::string& line : lines)
            ASSERT_EQ(std::ranges::count(lines, line), 1) << line << " with seed " << seed;
    }
}

// In nearly any two days of summer it rains at some time, so rain alone must not decide.
TEST(Daily, DiaryMentionsTheMoreFrequentWeather) {
    int rain = 0, sun = 0;
    for (uint32_t seed = 0; seed < 100; seed++) {
        const Date june = Date::of(2024, 6, 3);
        Save save = new_save(on(june).now, seed);
        open_den(save, on(june));
        const auto lines = open_den(save, on(after(june, 3))).diary_page->lines;
        rain += int(std::ranges::count(lines, "rain"));
        sun += int(std::ranges::count(lines, "sun"));
    }
    EXPECT_EQ(rain + sun, 100);
    EXPECT_GT(rain, 20);
    EXPECT_GT(sun, 20);
}

TEST(Daily, FridgeNote) {
    Save save = fresh();
    const auto note = [&](Time time) {
        std::string text;
        for (const FridgeLine& line : fridge_note(save, time)) text += std::string(line.id) + ": " + line.text + "\n";
        return text;
    };
    EXPECT_EQ(note(on(MONDAY)), "human: This time tomorrow your human will be dozing in the armchair.\n"
                                "games: Diri, Rezu! and Vorarez Izazezez will be open.\n"
                                "rain: It looks like rain. Snail weather.\n");
    save.garden.pots[0] = GardenPot{1, after(MONDAY, -3)};
    save.garden.pots[2] = GardenPot{5, after(MONDAY, -1)};
    save.days.first_day = Date::of(2022, 2, 6);
    EXPECT_TRUE(note(on(MONDAY)).ends_with("rain: It looks like rain. Snail weather.\n"
                                           "garden: The daisy should be in flower.\n"
                                           "garden: The sweet pea will be leafy.\n"
                                           "gotcha: Tomorrow is Gotcha Day!\n"));
}

// ---- Presents and photos

TEST(Daily, OnePresentInThreeHours) {
    Save save = fresh();
    const double now = save.clock.epoch, slot = save.clock.day_ms / 8;
    for (int i = 0; i < 10; i++) {
        const auto present = present_at(save, now + i * slot);
        ASSERT_TRUE(present);
        const Event giving = {.type = Type::present, .item = present->item, .slot = present->slot};
        const Outcome out = apply_event(save, {now + i * slot, 0}, giving);
        EXPECT_EQ(out.present, present->item);
        EXPECT_EQ(std::ranges::count(out.stickers, "g_ten"), i == 9);
        EXPECT_FALSE(present_at(save, now + i * slot));
    }
    EXPECT_TRUE(present_at(fresh(), now - 3.5 * slot));  // the present of slot 0 wasn't given
}

TEST(Daily, PhotoKit) {
    Save save = fresh();
    constexpr std::string_view ASKED =
        " plain hearts bunting garden stars clouds birds gold sit loaf sleep stretch front roll "
        "heart paw star fish flower bird zzz sock ";
    const auto have = [&] {
        const PhotoKit kit = photo_kit(save);
        std::string ids;
        for (const auto* list : {&kit.frames, &kit.poses, &kit.stamps}) {
            for (const PhotoKitEntry& entry : *list) {
                const std::string id(entry.id);
                const bool is_asked = ASKED.find(" " + id + " ") != ASKED.npos;
                if (entry.is_earned && is_asked) ids += id + " ";
            }
            ids += "| ";
        }
        return ids;
    };
    EXPECT_EQ(have(), "plain | sit loaf sleep stretch | heart paw star | ");
    for (const char* id : {"bug_bee", "nap_h_sofa", "f_pansy", "days_3"}) save.album.stickers[id] = MONDAY;
    save.bond.points = 5;
    EXPECT_EQ(have(), "plain bunting garden | sit loaf sleep stretch front | heart paw star flower zzz | ");
    save.bond.hearts = 2;
    save.album.stickers["b_wren"] = MONDAY;
    EXPECT_EQ(have(), "plain hearts bunting garden | sit loaf sleep stretch front | heart paw star flower bird zzz | ");
}

// Whatever was in the file, a new day begins, and the result can be stored.
TEST(Daily, WorksWithDamagedSaves) {
    for (uint32_t seed = 0; seed < 700; seed++) {
        auto save = read_save(Damage(seed).done_to(FULL_SAVE), on(MONDAY).now, 1);
        if (!save) continue;
        const Date day = after(MONDAY, 40 + int(seed % 500));
        const Outcome out = open_den(*save, on(day));
        for (int type = 0; type <= int(Type::present); type++) {
            apply_event(*save, on(day),
                        {.type = Type(type), .id = ThingId("bowl_food"), .directed = true, .treat = true, .spot = "h_bed", .slot = 7});
        }
        swap_wish(*save, on(day), save->wishes.ids.front());
        for (int pot = 0; pot < 3; pot++) {
            collect_plant(*save, on(day), pot);
            plant(*save, on(day), pot, "catgrass");
        }
        for (const std::string& line : out.diary_page.value_or(DiaryPage{}).lines)
            EXPECT_NE(diary_text(line, *save), "") << line;
        EXPECT_GE(fridge_note(*save, on(day)).size(), 2);
        photo_kit(*save);
        EXPECT_EQ(save->days.last_day, day) << "seed " << seed;
        const std::string text = save_text(read_save(save_text(*save), 0, 0).value());
        ASSERT_EQ(save_text(read_save(text, 0, 0).value()), text) << "seed " << seed;
    }
}

}  // namespace
}  // namespace tuft::daily
