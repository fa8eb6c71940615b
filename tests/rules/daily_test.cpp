// Tests of each daily rule on its own. daily_two_years.cpp tests all of them together, over a long time.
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

constexpr double HOUR = 3600000, DAY = 24 * HOUR;  // in milliseconds
// A Date holds the number of days since 1 January 1970, so the next day is simply one more.
const Date MONDAY = Date::of(2024, 2, 5), TUESDAY = {MONDAY.day + 1};
constexpr int FIRST_POT = 0;  // index of a pot in the window box

// Returns the time at this hour of a day, in UTC.
Time on(Date day, double hour = 12) { return {.now = double(day.day) * DAY + hour * HOUR, .utc_offset = 0}; }
// The number of days may be negative, to get an earlier date.
Date after(Date day, int days) { return {day.day + days}; }

// Returns the save of a new game that begins on MONDAY at noon.
Save fresh(uint32_t seed = 12345) { return new_save(on(MONDAY).now, seed); }

// Returns the texts with a space between them.
std::string joined(const auto& texts) {
    std::string all;
    for (const auto& text : texts) all += (all.empty() ? "" : " ") + std::string(text);
    return all;
}

// Begins the day at `time`, and replaces the day's three random wishes with the given ones.
void begin_day_with_wishes(Save& save, Time time, std::vector<std::string> ids) {
    // This must come first: beginning the day chooses its wishes, and would overwrite the given
    // ones if they were set before.
    update_day(save, time);
    save.wishes.ids = std::move(ids);
}

// The save has a list of its own for the levels of the mini-game Zovuz Edazo. The game counts as played once a level is
// finished, even without a star.
void finish_zovuz_edazo_level_without_star(Save& save) {
    const char* first_level = "0";
    // The entry itself marks the level as finished. Its value of 0 only says that no star was won.
    save.stars[first_level] = 0;
}

// ---- Days and random numbers

TEST(Daily, DaysBeginAtFourInTheMorning) {
    const double epoch = 0, monday_noon = on(MONDAY).now;
    const struct {
        // Half past three in UTC belongs to the day before, but with an offset of 60 minutes it is
        // half past four, and the new day has begun. At the epoch this leads to day -1, so the
        // division into days has to round down, not towards zero.
        double now;      // in Unix milliseconds
        int utc_offset;  // minutes by which the player's clock is ahead of UTC
        const char* day;
    } cases[] = {
        {epoch + DAY + 4 * HOUR - 1, 0, "1970-01-01"},
        {epoch + DAY + 4 * HOUR, 0, "1970-01-02"},
        {epoch + 3.5 * HOUR, 60, "1970-01-01"},
        {epoch + 3.5 * HOUR, 0, "1969-12-31"},
        {monday_noon, 0, "2024-02-05"},
        {monday_noon, 14 * 60, "2024-02-05"},   // 2:00 on Tuesday by the player's clock, which still counts as Monday
        {monday_noon, -12 * 60, "2024-02-04"},  // 0:00 on Monday by the player's clock, which still counts as Sunday
    };
    for (const auto& c : cases) EXPECT_EQ(day_of({c.now, c.utc_offset}).text(), c.day) << c.now << " " << c.utc_offset;
    const double impossible_time = 1e299, later_impossible_time = 1e300;
    // Neither time fits into an integer, and converting such a double is undefined in C++. It has
    // to be limited before the conversion, which gives both times the same day.
    EXPECT_EQ(day_of({later_impossible_time, 0}), day_of({impossible_time, 0})) << "both must count as the last day";
}

TEST(Daily, ADateInWordsHasNoYear) {
    EXPECT_EQ(date_label(MONDAY), "Monday 5 February");
    const Date first_unix_day = {0};
    EXPECT_EQ(date_label(first_unix_day), "Thursday 1 January");
}

// The random numbers of a day must never change, because players compare their days, and saves move between phones.
TEST(Daily, RandomNumbersAreTheSameEverywhere) {
    constexpr uint32_t ANY_PURPOSE = 1813;
    Mulberry32 random = seeded_random(fresh(0), 0, ANY_PURPOSE);
    // The comparison is exact, without a tolerance, because even a tiny difference could lead to
    // another choice somewhere.
    EXPECT_EQ(random(), 0.8422034790273756);
    EXPECT_EQ(random(), 0.49238878581672907);
    // Another seed and another day start another sequence, although the purpose is the same.
    random = seeded_random(fresh(), MONDAY.day, ANY_PURPOSE);
    EXPECT_EQ(random(), 0.6053252648562193);
    EXPECT_EQ(random(), 0.8083535076584667);

    // Each string holds the three wishes of one day, in order, beginning with MONDAY. The save is
    // new each time, so the choice depends only on its seed, its contents and the day.
    const char* wishes[] = {"wand toy house",        "cuddle toy house",   "feed try_game box",
                            "feed star_toes window", "feed star_toes box", "feed try_game nap"};
    for (int day = 0; day < 6; day++)
        EXPECT_EQ(joined(choose_wishes(fresh(), on(after(MONDAY, day))).ids), wishes[day])
            << "adding a wish changes the wishes of every player: if that is intended, update the values expected here";

    // A game day has eight slots of three hours, each with a new present. The game begins at nine o'clock, in slot 3.
    constexpr int FIRST_SLOT = 3;
    const Save save = fresh();
    const double slot_ms = save.clock.day_ms / 8;
    std::string items;
    for (int i = 0; i < 6; i++) {
        const auto present = present_at(save, save.clock.epoch + i * slot_ms);
        // Slots are numbered on from day to day and don't start again at 0. The sixth one here is
        // slot 8, the first of the second game day.
        EXPECT_EQ(present->slot, FIRST_SLOT + i);
        items += std::string(PRESENTS[size_t(present->item)].id) + " ";
    }
    EXPECT_EQ(items, "sock sock leaf leaf sock sock ")
        << "adding a present changes every player's presents: if that is intended, update the values expected here";
    EXPECT_EQ(present_at(save, save.clock.epoch)->place_choice, 0.20991606335155666);
}

// ---- Opening the den

TEST(Daily, TheFirstOpeningBeginsTheFirstDay) {
    Save save = fresh();
    Outcome out = open_den(save, on(MONDAY));
    // The very first opening has no absence to tell of, so it brings no diary page.
    EXPECT_TRUE(out.new_day && out.first_opening && !out.diary_page);
    EXPECT_EQ(out.day_count, 1);
    EXPECT_EQ(save.days.first_day, MONDAY);
    EXPECT_EQ(save.wishes.ids.size(), 3);

    // An hour later it is still the same day, so nothing begins again.
    out = open_den(save, on(MONDAY, 13));
    EXPECT_FALSE(out.new_day || out.first_opening || out.diary_page);
}

TEST(Daily, TheDiaryGetsAPageAfterThreeHoursAway) {
    Save save = fresh();
    open_den(save, on(MONDAY));
    // This moves the start of the absence from noon to 15:00. At 17:54 the player has been away
    // for 2.9 hours, although the den was opened almost six hours before.
    note_on_screen(save, on(MONDAY, 15));
    EXPECT_FALSE(open_den(save, on(MONDAY, 17.9)).diary_page) << "the player was away for less than three hours";
    // The time is now counted from the opening at 17:54, which is 3.1 hours ago.
    EXPECT_TRUE(open_den(save, on(MONDAY, 21)).diary_page);
}

TEST(Daily, TheWindowBoxArrivesOnTheSecondDay) {
    Save save = fresh();
    open_den(save, on(MONDAY));
    EXPECT_FALSE(update_day(save, on(TUESDAY, 3.9)).new_day) << "a day begins at four o'clock";
    const Outcome out = update_day(save, on(TUESDAY, 4));  // the new day begins while the den is still open
    // The day began through update_day while the den was open, so there was no absence and no
    // page.
    EXPECT_TRUE(out.new_day && out.window_box_arrived && !out.diary_page);
    EXPECT_EQ(out.keepsakes, std::vector<ThingId>{"window_box"});
    // The seeds come together with the box, so the player can plant something at once.
    EXPECT_EQ(out.seeds, (Ids{"catgrass", "daisy"}));
    EXPECT_EQ(save.inventory.owned["window_box"].given, 1);
    EXPECT_EQ(save.wishes.day, TUESDAY);
    EXPECT_TRUE(out.window_box_hung);
    const DenItem box_beside_window = {.id = "window_box", .x = 3};
    // The box is the last item of the first room because it was just added. The comparison covers
    // the whole item, so its other fields must have their default values.
    EXPECT_EQ(save.den.rooms[0].items.back(), box_beside_window);
}

TEST(Daily, ThePlayerGetsStickersAfterThreeAndSevenDays) {
    Save save = fresh();
    Ids stickers;
    for (int day = 0; day < 7; day++)
        for (std::string_view id : open_den(save, on(after(MONDAY, day))).stickers)
            if (id.starts_with("days_")) stickers.push_back(id);
    // The loop opens the den on seven days in a row, so these stickers belong to its third and its
    // last round.
    EXPECT_EQ(stickers, (Ids{"days_3", "days_7"}));
    EXPECT_TRUE(save.album.keepsakes_given.has("keep_calendar"));
}

// Gotcha Day is the anniversary of the first day.
TEST(Daily, GotchaDayIsCelebratedOnceAYear) {
    // The number is that of the latest anniversary. Someone who returns in November 2026 after a
    // first day in March 2024 celebrates the second one, months late, and the missed first one
    // isn't made up for. A first day on 29 February is celebrated on 1 March in years without that
    // date.
    const struct {
        const char *first_day, *today;
        int years;  // number of the anniversary that is celebrated today; 0 if there is none
    } cases[] = {
        {"2024-03-10", "2024-12-31", 0},
        {"2024-03-10", "2025-03-09", 0},
        {"2024-03-10", "2025-03-10", 1},
        {"2024-03-10", "2026-11-01", 2},
        {"2024-02-29", "2025-02-28", 0},
        {"2024-02-29", "2025-03-01", 1},
        {"2024-12-25", "2025-12-24", 0},
        {"2024-12-25", "2026-01-08", 1},  // the player was away on the anniversary, and celebrates it late
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.first_day << " to " << c.today);
        Save save = fresh();
        save.days.first_day = Date::parse(c.first_day);
        const Date today = *Date::parse(c.today);
        const Outcome out = update_day(save, on(today));
        EXPECT_EQ(out.gotcha_years, c.years);
        EXPECT_EQ(out.bond_points, c.years > 0 ? 2 : 0);
        EXPECT_EQ(update_day(save, on(today, 13)).gotcha_years, 0) << "it must not be celebrated again an hour later";

        // Sets the last visit to noon of the day before. Without this, the absence might be too
        // short for a page, and the lambda below reads the page without checking that there is
        // one.
        save.diary.last_on_screen = on(after(today, -1)).now;
        const auto times_in_new_page = [&](Time time) {
            return std::ranges::count(open_den(save, time).diary_page->lines, "gotcha");
        };
        EXPECT_EQ(times_in_new_page(on(today, 14)), c.years > 0 ? 1 : 0);
        // Six hours have passed since the page at 14:00, so a second page is written on the same
        // day. It must not repeat the line.
        EXPECT_EQ(times_in_new_page(on(today, 20)), 0) << "the diary must mention Gotcha Day only once";
    }
}

// ---- Wrong clocks

// The phone's date is wrong for a while. After that, new days must count as usual, and nothing may be lost.
TEST(Daily, DaysCountAsUsualAfterADateFarInTheFuture) {
    const Date far_future = Date::of(2099, 5, 1);
    Save save = fresh();
    open_den(save, on(MONDAY));
    open_den(save, on(far_future));
    // The pot now has a planting date that lies decades ahead of the real one.
    ASSERT_TRUE(plant(save, on(far_future), FIRST_POT, "daisy"));

    open_den(save, on(MONDAY, 13));
    // The first return to an earlier date leaves the last day as it is. Only the next line, with a
    // second early day, moves it back.
    EXPECT_EQ(save.days.last_day, far_future) << "one day isn't enough to tell which of the two dates is wrong";
    // The days counted are the first Monday, the one in 2099, and this Tuesday. Monday at 13:00
    // adds nothing.
    EXPECT_EQ(open_den(save, on(TUESDAY)).day_count, 3) << "a second day shows that the date is right again";
    EXPECT_EQ(save.wishes.day, TUESDAY);
    // A plant whose date lies in the future stays a seed, so the planting date must have been
    // moved back together with the days. A daisy takes four days, which fits a date no later than
    // Tuesday.
    EXPECT_TRUE(is_in_flower(save.garden.pots[0], after(TUESDAY, 4)));
    // 2024 is a leap year, so 366 days after 5 February 2024 it is 5 February 2025. The first day
    // must have survived the wrong date for this to count as one year.
    EXPECT_EQ(update_day(save, on(after(MONDAY, 366))).gotcha_years, 1);
}

TEST(Daily, WhileTheClockIsBehindNoDayIsCounted) {
    Save save = fresh();
    open_den(save, on(MONDAY));
    open_den(save, on(after(MONDAY, 366)));
    // The last of these dates is only four days behind the latest day, and must be ignored just
    // like the ones that are decades behind.
    for (Date early : {Date{0}, Date::of(2000, 1, 1), after(MONDAY, 362)}) {
        // This is a copy, because open_den may change save.days. A reference would compare the new
        // values with themselves.
        const Days before = save.days;
        EXPECT_FALSE(open_den(save, on(early)).new_day);
        EXPECT_EQ(save.days.last_day, before.last_day);
        EXPECT_EQ(save.days.count, before.count);
        EXPECT_EQ(save.days.first_day, MONDAY);
    }
}

TEST(Daily, TheClockMayBeWrongOnTheVeryFirstDay) {
    const Date far_future = Date::of(2099, 5, 1), far_past = Date{0};
    for (Date wrong : {far_future, far_past}) {
        Save save = new_save(on(wrong).now, 1);
        open_den(save, on(wrong));
        // If the first day were still in 1970, this Monday would look like a late anniversary
        // after 54 years.
        EXPECT_EQ(open_den(save, on(MONDAY)).gotcha_years, 0);
        EXPECT_TRUE(open_den(save, on(TUESDAY)).new_day);
        EXPECT_LE(*save.days.first_day, TUESDAY);
        // The save was created by the wrong clock, so its game clock may begin in 2099. It has to
        // be moved back, or nothing that depends on it would happen for decades.
        EXPECT_LE(save.clock.epoch, on(TUESDAY).now) << "the human goes shopping only after that time";
    }
}

// Some phones occasionally start with the date on which they were made.
TEST(Daily, AnOldDateThatAppearsNowAndThenChangesNothing) {
    const Date phone_built = Date::of(2023, 1, 1);
    Save save = fresh();
    open_den(save, on(MONDAY));
    for (int week = 1; week < 5; week++) {
        open_den(save, on(phone_built));
        // Opening twice on the same wrong date must not count as two days, since a second early
        // day is taken as a sign that the clock is right again.
        open_den(save, on(phone_built));
        open_den(save, on(after(MONDAY, 7 * week)));
        EXPECT_EQ(save.days.first_day, MONDAY);
        // Each week adds just the one real day, however often the old date appeared in between.
        EXPECT_EQ(save.days.count, week + 1);
    }
}

// ---- Bond

TEST(Daily, HeartsFillOneAfterAnother) {
    const struct {
        // The points fill one heart after another, and each costs more than the last. Of 7 points,
        // 2 + 3 pay for two hearts, and the remaining 2 are half of the 4 that the third one
        // needs. With 117 points, the twelfth heart is still one short of its 23.
        double points;
        int full_hearts;
        double next_heart_points, next_heart_cost, next_heart_fill;
    } cases[] = {
        {0,   0,  0,   2,  0},
        {1,   0,  1,   2,  0.5},
        {2,   1,  0,   3,  0},
        {7,   2,  2,   4,  0.5},
        {117, 11, 22,  23, 22.0 / 23},
        {118, 12, 0,   0,  1},  // all hearts are full
        {500, 12, 382, 0,  1},
    };
    for (const auto& c : cases) {
        Save save = fresh();
        save.bond.points = c.points;
        const BondInfo info = bond_info(save);
        EXPECT_EQ(info.hearts, c.full_hearts) << c.points;
        EXPECT_EQ(info.next_heart_points, c.next_heart_points) << c.points;
        EXPECT_EQ(info.next_heart_cost, c.next_heart_cost) << c.points;
        // With all hearts full the cost is 0, so the fill is given as 1 and not computed, because
        // that would divide by zero.
        EXPECT_EQ(info.next_heart_fill, c.next_heart_fill) << c.points;
    }
}

// The first three hearts cost 2 + 3 + 4 = 9, so 10 points leave one over. Six hearts cost 27,
// which is the exact amount.
constexpr double FOR_THREE_HEARTS = 10, FOR_SIX_HEARTS = 27;  // points

TEST(Daily, TheFirstThreeHeartsBringTricksAndASticker) {
    Save save = fresh();
    save.bond.points = 1;
    Outcome out;
    // Together with the one point from before this makes 10. The step crosses three hearts at
    // once, and each must still bring its own reward.
    add_bond_points(save, on(MONDAY), FOR_THREE_HEARTS - 1, out);
    EXPECT_EQ(out.hearts, (std::vector{1, 2, 3}));
    EXPECT_EQ(joined(save.bond.tricks), "tail_chase pose_cheese slow_blink");
    EXPECT_EQ(out.stickers, Ids{"heart_1"});
}

TEST(Daily, TheSixthHeartBringsAKeepsakeAndASticker) {
    // Rewards are collected in the Outcome that is passed in. A separate one for the first three
    // hearts keeps their sticker out of the comparison below.
    Save save = fresh();
    Outcome first_hearts, out;
    add_bond_points(save, on(MONDAY), FOR_THREE_HEARTS, first_hearts);
    add_bond_points(save, on(MONDAY), FOR_SIX_HEARTS - FOR_THREE_HEARTS, out);
    EXPECT_EQ(out.keepsakes, std::vector<ThingId>{"keep_photo"});
    EXPECT_EQ(out.stickers, Ids{"heart_6"});
}

TEST(Daily, TheFipKnowsTheTricksOfItsHeartsEvenIfTheSaveDoesNotListThem) {
    Save save = fresh();
    Outcome out;
    add_bond_points(save, on(MONDAY), FOR_SIX_HEARTS, out);
    // The list is emptied while the points stay, so the tricks have to be worked out from the
    // hearts.
    save.bond.tricks.clear();
    EXPECT_EQ(joined(known_tricks(save)), "tail_chase pose_cheese slow_blink sunbeam pose_roll");
}

TEST(Daily, SignsOfFriendshipEarnOnePoint) {
    Save save = fresh();
    begin_day_with_wishes(save, on(MONDAY), {});  // no wishes, because they would earn points, too
    struct Points {
        int first_time, second_time, next_day;
    };
    constexpr Points ONCE_A_DAY = {.first_time = 1, .second_time = 0, .next_day = 1};
    constexpr Points ONLY_ONCE = {.first_time = 1, .second_time = 0, .next_day = 0};
    constexpr Points NEVER = {.first_time = 0, .second_time = 0, .next_day = 0};
    const struct {
        const char* name;
        Event event;
        Points points;
    } cases[] = {
        {"a cuddle", {.type = Type::cuddle}, ONCE_A_DAY},
        {"water", {.type = Type::water}, ONCE_A_DAY},
        {"a present", {.type = Type::present, .item = Present::mouse}, ONCE_A_DAY},

        // These events bring a new sticker for the first time, and only then earn a point.
        {"a bed", {.type = Type::use, .id = ThingId("bed_basket")}, ONLY_ONCE},
        {"the floor", {.type = Type::rest, .kind = Event::Kind::nap}, ONLY_ONCE},
        {"a sunbeam", {.type = Type::rest, .kind = Event::Kind::sunbeam}, ONLY_ONCE},
        {"the sofa", {.type = Type::nap, .spot = "h_sofa"}, ONLY_ONCE},

        {"a bed without a sticker", {.type = Type::use, .id = ThingId("bed_robovac")}, NEVER},
        {"a toy", {.type = Type::use, .id = ThingId("toy_yarn")}, NEVER},
        {"no place to nap", {.type = Type::nap, .spot = "cat_tree"}, NEVER},
    };
    // All cases share one save and one day, so no case may use up the point or the sticker of
    // another. A new case needs an event that doesn't appear in the table yet.
    for (const auto& c : cases) {
        EXPECT_EQ(apply_event(save, on(MONDAY), c.event).bond_points, c.points.first_time) << c.name;
        EXPECT_EQ(apply_event(save, on(MONDAY, 13), c.event).bond_points, c.points.second_time) << c.name;
    }
    // The new day makes the daily signs count again. The stickers stay in the album, so the events
    // that depend on them earn nothing more.
    begin_day_with_wishes(save, on(TUESDAY), {});
    for (const auto& c : cases)
        EXPECT_EQ(apply_event(save, on(TUESDAY), c.event).bond_points, c.points.next_day) << c.name;
}

TEST(Daily, ALevelEarnsABondPointForItsFirstStar) {
    constexpr int LEVEL = 2;
    Save save = fresh();
    begin_day_with_wishes(save, on(MONDAY), {});
    save_game_result(save, "drip", LEVEL, {.stars = 1});
    // save_game_result only stores the stars. The point is given by the next update_day, which
    // notices the level's first star.
    EXPECT_EQ(update_day(save, on(MONDAY)).bond_points, 1);
    // Two more stars on the same level improve the best result, but the first star was already
    // rewarded.
    save_game_result(save, "drip", LEVEL, {.stars = 3});
    EXPECT_EQ(update_day(save, on(MONDAY)).bond_points, 0);
}

// ---- Album

TEST(Daily, TheFipEatsTheTreatFlavoursInTurn) {
    Save save = fresh();
    const Event treat{.type = Type::use, .id = ThingId("bowl_food"), .treat = true};
    Outcome out;
    // The list is in the order in which the flavours are eaten. After the fifth one it starts
    // again with tuna.
    for (std::string_view flavour : {"tuna", "chicken", "salmon", "prawn", "turkey"}) {
        out = apply_event(save, on(MONDAY), treat);
        EXPECT_EQ(out.treat_flavour, flavour);
    }
    EXPECT_EQ(out.full_pages, Ids{"treats"}) << "the sticker for the last flavour must complete the page";
    EXPECT_EQ(out.keepsakes, std::vector<ThingId>{"treat_tin"});

    out = apply_event(save, on(MONDAY), treat);
    EXPECT_EQ(out.treat_flavour, "tuna");
    EXPECT_TRUE(out.stickers.empty()) << "the second tuna must bring no sticker";

    const int invalid_number = -8;
    save.stats.treats_eaten = invalid_number;
    // Salmon has index 2 in the list above, and so has -8 after adding two rounds of five. The
    // plain remainder in C++ would be -3, which is no index at all.
    EXPECT_EQ(apply_event(save, on(MONDAY), treat).treat_flavour, "salmon") << "there must still be a flavour";
}

TEST(Daily, FullPagesAreRewardedAtTheNextUpdate) {
    Save save = fresh();
    const auto fill_page = [&](std::string_view page) {
        // Writes the stickers straight into the album, past the code that gives rewards. It is
        // then up to update_day to find the full pages.
        for (const Sticker& sticker : find_album_page(page)->stickers()) save.album.stickers[sticker.id] = MONDAY;
    };
    fill_page("treats");
    update_day(save, on(MONDAY));
    fill_page("toys");
    fill_page("presents");
    save.album.stickers["of_a_later_version"] = MONDAY;
    // Two pages became full since the last update, and both must be reported at once. The treats
    // page was reported before, and must not come again.
    EXPECT_EQ(update_day(save, on(MONDAY)).full_pages, (Ids{"toys", "presents"}));
    // The page of treats was full first, but it brings no title, so the first title is that of the
    // toys.
    EXPECT_EQ(save.album.title, "Toy Tester") << "the title must stay that of the first page that has one";
    EXPECT_EQ(earned_titles(save), (Ids{"Toy Tester", "Gift Giver"}));
    EXPECT_EQ(page_progress(save, "treats").held, 5);
    EXPECT_EQ(page_progress(save, "no_such").total, 0);
    // The sticker of the unknown version stays in the album, but is left out of the count, hence
    // the difference of one.
    EXPECT_EQ(sticker_count(save), int(save.album.stickers.size()) - 1) << "unknown stickers don't count";
}

TEST(Daily, VisitorsComeAtTheirTimes) {
    const Save save = fresh(0);
    const auto visitors = [&](int day, int hour, int minute, bool rain) {
        // Minutes are counted through from the start of game day 0, which is a Saturday, so
        // Tuesday is day 3.
        const int game_minute = day * DAY_MINUTES + hour * 60 + minute;
        return joined(visitor_stickers(planned_human_at_minute(game_minute, save), rain));
    };
    constexpr int GAME_SATURDAY = 0, GAME_TUESDAY = 3;
    constexpr bool RAIN = true, DRY = false;
    // The snail comes because of the rain, while Gran has her own time on Saturday afternoon.
    EXPECT_EQ(visitors(GAME_SATURDAY, 14, 40, RAIN), "v_snail v_gran");
    EXPECT_EQ(visitors(GAME_SATURDAY, 15, 20, DRY), "") << "Gran must not come while the human is out for a walk";
    EXPECT_EQ(visitors(GAME_TUESDAY, 8, 30, DRY), "v_postie");
    EXPECT_EQ(visitors(GAME_TUESDAY, 18, 20, DRY), "v_neighbour");
    EXPECT_EQ(visitors(GAME_TUESDAY, 23, 59, DRY), "v_hedgehog");
}

// ---- Garden

TEST(Daily, PlantsGrowByOneStageADay) {
    // The seeds are given by their index in the table of plants: 1 is the daisy, and 4 is the
    // sunflower.
    const GardenPot daisy{.seed = 1, .planted = MONDAY}, sunflower{.seed = 4, .planted = MONDAY};
    const char* daisy_stages[] = {"a seed", "a little sprout", "leafy", "in bud", "in flower", "in flower"};
    // The sunflower has one stage more than the daisy, so it flowers on the fifth day after
    // planting, not the fourth. Once in flower, a plant stays so: the daisy has the same word on
    // both last days.
    const char* sunflower_stages[] = {"a seed", "a little sprout", "leafy", "growing tall", "in bud", "in flower"};
    for (int day = 0; day < 6; day++) {
        EXPECT_EQ(stage_word(daisy, after(MONDAY, day)), daisy_stages[day]);
        EXPECT_EQ(stage_word(sunflower, after(MONDAY, day)), sunflower_stages[day]);
    }
    EXPECT_EQ(growth_stage(daisy, after(MONDAY, -3)), 0) << "the clock was set back";
    const std::optional<GardenPot> empty_pot;
    // An empty pot must differ from a pot with a fresh seed, which has stage 0.
    EXPECT_EQ(growth_stage(empty_pot, MONDAY), -1);
}

TEST(Daily, PlantingNeedsAWindowBoxASeedAndAnEmptyPot) {
    Save save = fresh();
    save.garden.seeds["daisy"] = 1;
    EXPECT_FALSE(plant(save, on(MONDAY), FIRST_POT, "daisy")) << "there is no window box yet";
    save.garden.has_window_box = true;
    // The window box has three pots, 0 to 2, so these are the nearest invalid numbers on each
    // side.
    for (int no_such_pot : {-1, 3}) EXPECT_FALSE(plant(save, on(MONDAY), no_such_pot, "daisy"));
    for (const char* missing_seed : {"pansy", "oak"}) EXPECT_FALSE(plant(save, on(MONDAY), FIRST_POT, missing_seed));
    EXPECT_TRUE(plant(save, on(MONDAY), FIRST_POT, "daisy"));
    // The last seed of a kind removes its entry instead of leaving a 0. This also shows that the
    // attempts above used up nothing.
    EXPECT_TRUE(save.garden.seeds.empty());

    save.garden.seeds["catnip"] = 2;
    EXPECT_FALSE(plant(save, on(MONDAY), FIRST_POT, "catnip")) << "the pot isn't empty";
}

TEST(Daily, APlantInFlowerCanBeCollected) {
    Save save = fresh();
    save.garden.seeds["daisy"] = 1;
    save.garden.has_window_box = true;
    plant(save, on(MONDAY), FIRST_POT, "daisy");
    EXPECT_FALSE(collect_plant(save, on(after(MONDAY, 3)), FIRST_POT)) << "the daisy flowers after four days";
    EXPECT_TRUE(save.garden.pots[0]);

    // Insects come with the growing plant: the ladybird on the second day, and the bee with the
    // flower. The ladybird's sticker must be the last in the list, so it is added after the others
    // of that update.
    EXPECT_EQ(update_day(save, on(after(MONDAY, 2))).stickers.back(), "bug_ladybird");
    const Ids stickers = update_day(save, on(after(MONDAY, 4))).stickers;
    // Two stickers are looked for by name, because the same day may bring others as well.
    EXPECT_TRUE(std::ranges::count(stickers, "f_daisy") && std::ranges::count(stickers, "bug_bee"));
    // The plant becomes a thing for the den. It counts as given, not as earned, and the pot is
    // free again.
    EXPECT_EQ(collect_plant(save, on(after(MONDAY, 4)), FIRST_POT), ThingId("pot_daisy"));
    EXPECT_EQ(save.inventory.owned["pot_daisy"].given, 1);
    EXPECT_FALSE(save.garden.pots[0]);
}

// ---- Wishes

bool is_possible(const Save& save, std::string_view wish) {
    return std::ranges::count(possible_wishes(save), find_wish(wish)) > 0;
}

TEST(Daily, WishesForTreatsPerchesAndWaterAreImpossibleAtFirst) {
    const Save save = fresh();
    for (const char* wish : {"feed", "nap_new", "box", "try_game"}) EXPECT_TRUE(is_possible(save, wish)) << wish;
    for (const char* wish : {"treat", "perch", "water"}) EXPECT_FALSE(is_possible(save, wish)) << wish;
}

TEST(Daily, WishesBecomePossibleWithATreatOrAPlant) {
    Save save = fresh();
    save.inventory.treats = 1;
    EXPECT_TRUE(is_possible(save, "treat"));
    save.garden.pots[2] = GardenPot{.seed = 1, .planted = MONDAY};
    EXPECT_TRUE(is_possible(save, "water"));
}

TEST(Daily, TheFipOnlyWishesForANewBedIfThereIsOne) {
    Save save = fresh();
    // The sticker is what marks a bed as used. The den of a new game has this bed only, so there
    // is no new one left, but an ordinary nap is still possible.
    const auto sleep_in_only_bed = [&] { save.album.stickers["nap_bed_basket"] = MONDAY; };
    sleep_in_only_bed();
    EXPECT_TRUE(is_possible(save, "nap") && !is_possible(save, "nap_new"));
}

TEST(Daily, TheFipOnlyWishesForANewGameIfThereIsOne) {
    Save save = fresh();
    // A play count makes a game old, with one exception: Zovuz Edazo is judged by its separate
    // list of levels.
    for (std::string_view game : all_game_ids()) save.games[game].plays = 1;
    EXPECT_TRUE(is_possible(save, "try_game")) << "no level of Zovuz Edazo is finished, so that game is still new";
    finish_zovuz_edazo_level_without_star(save);
    EXPECT_FALSE(is_possible(save, "try_game")) << "there is no new game left to try";
}

TEST(Daily, WishesForThingsAreImpossibleInAnEmptyDen) {
    Save save = fresh();
    save.inventory.treats = 1;
    // The player still has a treat here, but treats, naps and the rest need something in the den
    // where they can happen.
    save.den.rooms[0].items.clear();
    for (const char* wish : {"feed", "treat", "toy", "nap", "window"}) EXPECT_FALSE(is_possible(save, wish)) << wish;
}

TEST(Daily, AWishComesTrueAfterEnoughEvents) {
    Save save = fresh();
    const Time now = on(MONDAY);
    begin_day_with_wishes(save, now, {"pats"});
    apply_event(save, now, {.type = Type::pat});
    apply_event(save, now, {.type = Type::pat});
    // This is a copy of the progress after two pats. It doesn't follow the third one.
    const WishState pats = todays_wishes(save)[0];
    EXPECT_EQ(pats.count, 2);
    EXPECT_EQ(pats.count_needed, 3);
    EXPECT_EQ(pats.text, "Three chin scratches");
    EXPECT_EQ(apply_event(save, now, {.type = Type::pat}).wishes, Ids{"pats"});
    // A fourth pat must not grant the wish again, or its reward could be collected without end.
    EXPECT_TRUE(apply_event(save, now, {.type = Type::pat}).wishes.empty());
}

TEST(Daily, ANapOnlyCountsIfThePlayerSentTheFip) {
    Save save = fresh();
    const Time now = on(MONDAY);
    begin_day_with_wishes(save, now, {"nap", "nap_new"});
    const auto wishes_after_nap_on = [&](ThingId bed, bool sent_by_player) {
        return apply_event(save, now, {.type = Type::use, .id = bed, .directed = sent_by_player}).wishes;
    };
    constexpr bool BY_ITSELF = false, SENT = true;
    EXPECT_TRUE(wishes_after_nap_on("cushion", BY_ITSELF).empty());
    // The Fip tried the cushion by itself just before, so the cushion isn't new any more, and this
    // nap grants the ordinary wish only. The basket in the next line is still new.
    EXPECT_EQ(wishes_after_nap_on("cushion", SENT), Ids{"nap"});
    EXPECT_EQ(wishes_after_nap_on("bed_basket", SENT), Ids{"nap_new"});
}

TEST(Daily, ADayIsHappyOnceAllItsWishesHaveComeTrue) {
    Save save = fresh();
    begin_day_with_wishes(save, on(MONDAY), {"move", "house", "pats"});
    apply_event(save, on(MONDAY), {.type = Type::move});
    apply_event(save, on(MONDAY), {.type = Type::house});
    const auto pat = [&] { return apply_event(save, on(MONDAY), {.type = Type::pat}); };
    for (int pats = 0; pats < 2; pats++) pat();
    EXPECT_FALSE(all_wishes_granted(save)) << "the wish needs three pats";

    // Read after the first two wishes came true, so that the 10 biscuits below are only those of
    // the last pat.
    const double biscuits = save.biscuits;
    const Outcome out = pat();
    EXPECT_TRUE(out.became_happy_day && all_wishes_granted(save));
    EXPECT_EQ(save.biscuits, biscuits + 10);
    EXPECT_EQ(out.biscuits, 10);
    EXPECT_EQ(out.stickers, Ids{"happy_1"});
    EXPECT_EQ(out.seeds.size(), 1);
}

TEST(Daily, TheSeventhHappyDayBringsASticker) {
    Save save = fresh();
    // One more happy day makes seven. The first sticker is set by hand because the counter was,
    // and would otherwise turn up in the result, too.
    save.days.happy_days = 6;
    save.album.stickers["happy_1"] = Date{};  // the sticker of the first happy day
    begin_day_with_wishes(save, on(TUESDAY), {"move"});
    EXPECT_EQ(apply_event(save, on(TUESDAY), {.type = Type::move}).stickers, Ids{"happy_7"});
}

TEST(Daily, ADayWithoutWishesIsNotHappy) {
    Save save = fresh();
    begin_day_with_wishes(save, on(TUESDAY), {});
    // A check whether each wish in an empty list is granted would be true by default, so this case
    // needs its own rule. Otherwise such a day would bring the reward for nothing.
    EXPECT_FALSE(all_wishes_granted(save));
}

// The wish "nap_new" asks for a nap in a new bed. Usually the player has to send the Fip there. If the Fip tries the
// last new bed by itself, that must count as well, because the player can't grant the wish any more.
TEST(Daily, TheLastNewBedCountsEvenIfTheFipChoseIt) {
    Save save = fresh();
    const Time now = on(MONDAY);
    begin_day_with_wishes(save, now, {"nap", "nap_new"});
    // Now the den has two beds that the Fip has never slept in.
    save.den.rooms[0].items.push_back({.id = "cushion", .x = 1, .y = 1});
    const auto wishes_after_nap_on = [&](ThingId bed) {
        return apply_event(save, now, {.type = Type::use, .id = bed, .directed = false}).wishes;
    };
    EXPECT_EQ(wishes_after_nap_on("bed_basket"), Ids{}) << "the player can still send the Fip to the cushion";
    EXPECT_EQ(wishes_after_nap_on("cushion"), Ids{"nap_new"});
}

TEST(Daily, AGameCanMakeWishesComeTrue) {
    Save save = fresh();
    const Time now = on(MONDAY);
    // The last id isn't in the table of wishes. It must be skipped without disturbing the other
    // two.
    begin_day_with_wishes(save, now, {"star_drip", "try_game", "of_a_later_version"});
    // Finishing without a star is enough for trying a game, but not for the wish for a star, which
    // waits for the next result.
    save_game_result(save, "drip", 0, {.stars = 0});
    EXPECT_EQ(update_day(save, now).wishes, Ids{"try_game"});
    save_game_result(save, "drip", 0, {.stars = 2});
    EXPECT_EQ(update_day(save, now).wishes, Ids{"star_drip"});
}

TEST(Daily, TheWishToTryAGameNeedsAGameThatWasNeverPlayed) {
    Save save = fresh();
    const Time now = on(MONDAY);
    // This play comes before the day begins, so it is already part of the numbers that the day
    // starts with.
    save_game_result(save, "drip", 0, {.stars = 0});
    begin_day_with_wishes(save, now, {"try_game"});
    save_game_result(save, "drip", 0, {.stars = 2});
    EXPECT_TRUE(update_day(save, now).wishes.empty()) << "the player had played \"drip\" before";
    finish_zovuz_edazo_level_without_star(save);
    EXPECT_EQ(update_day(save, now).wishes, Ids{"try_game"}) << "the player needs no star for this wish";
}

// To grant the wish for a star, the game compares the stars of today with those at the start of the day. If the save
// has lost the old number, only stars that are won from now on count.
TEST(Daily, AStarWishNeedsANewStarIfTheSaveHasLostTheOldNumber) {
    Save save = fresh();
    const Time now = on(MONDAY);
    const auto lose_stars_at_start_of_day = [&] { save.wishes.base.reset(); };
    begin_day_with_wishes(save, now, {"star_drip"});
    save_game_result(save, "drip", 0, {.stars = 2});
    lose_stars_at_start_of_day();
    // With no old number to compare, this update takes the present stars as the new start. The two
    // stars from before are lost for the wish.
    EXPECT_TRUE(update_day(save, now).wishes.empty());
    // One star is less than the best result of two, so the best doesn't change. The wish must come
    // true anyway, which means that comparing best results would not be enough.
    save_game_result(save, "drip", 0, {.stars = 1});
    EXPECT_EQ(update_day(save, now).wishes, Ids{"star_drip"});
}

// Wishes for stars are only granted in the den or the house. If the player wins the star in the evening, and doesn't
// return there on the same day, the wish is granted the next morning.
TEST(Daily, AStarWonInTheEveningGrantsItsWishInTheMorning) {
    // The morning can begin in the den, through update_day, or in the house, through an event.
    // Both ways have to settle the old day before they start the new one.
    for (const bool in_house : {false, true}) {
        Save save = fresh();
        begin_day_with_wishes(save, on(MONDAY), {"star_drip", "pats"});
        // With this wish done, the star is the last thing that Monday needs to become a happy day.
        save.wishes.done = {"pats"};
        save_game_result(save, "drip", 0, {.stars = 1});
        const double biscuits = save.biscuits, points = save.bond.points;
        const Time morning = on(TUESDAY);
        const Outcome out = in_house ? apply_event(save, morning, {.type = Type::rest}) : update_day(save, morning);
        EXPECT_EQ(out.wishes, Ids{"star_drip"});
        EXPECT_EQ(save.biscuits, biscuits + WISH_BISCUITS);
        EXPECT_GT(save.bond.points, points);
        // Monday gets its sticker afterwards, although the wish came true on Tuesday.
        EXPECT_TRUE(has_sticker(save, "happy_1"));
        EXPECT_FALSE(out.became_happy_day) << "the new day has three wishes of its own";
        EXPECT_EQ(save.wishes.day, TUESDAY);
        // The wish that came true belongs to Monday. If it stayed in this list, it would count
        // towards the wishes of Tuesday.
        EXPECT_TRUE(save.wishes.done.empty());
    }
}

TEST(Daily, OneWishADayCanBeSwapped) {
    // The new wish depends on the day, so thirty days try out many different ones.
    for (int day = 0; day < 30; day++) {
        Save save = fresh();
        const Time now = on(after(MONDAY, day));
        begin_day_with_wishes(save, now, {"pats", "toy", "move"});
        apply_event(save, now, {.type = Type::pat});
        apply_event(save, now, {.type = Type::move});
        // These stars are won before the swap. If the new wish asks for a star in one of these
        // games, it must not come true at once.
        for (const char* game : {"drip", "toes", "devuvar_adevad"}) save_game_result(save, game, 0, {.stars = 3});

        EXPECT_FALSE(swap_wish(save, now, "move")) << "this wish came true";
        EXPECT_FALSE(swap_wish(save, now, "wand")) << "this isn't one of today's wishes";
        // The copy is taken after the events and before the swap, so that the same swap can be
        // repeated at the end.
        const Save save_before_swap = save;
        const Wish* new_wish = swap_wish(save, now, "toy");
        ASSERT_TRUE(new_wish);
        EXPECT_EQ(new_wish->kind, Wish::Kind::play);
        // The new wish takes the place of the old one, in the middle, and the other two keep
        // theirs.
        EXPECT_EQ(save.wishes.ids[1], new_wish->id);
        EXPECT_TRUE(update_day(save, now).wishes.empty())
            << new_wish->id << " came true by a star that was won before the swap";
        EXPECT_FALSE(swap_wish(save, now, "pats")) << "this would be the second swap";

        Save same_save = save_before_swap;
        // The choice may depend only on what the save contains. Otherwise loading an older save
        // would let the player try again for a better wish.
        EXPECT_EQ(swap_wish(same_save, now, "toy"), new_wish) << "the same save must get the same wish";
    }
}

// ---- Diary and fridge

TEST(Daily, TheDiaryTurnsItsLinesIntoSentences) {
    Save save = fresh();
    const struct {
        // A line is an id, followed by values after colons. A missing value leaves a gap in the
        // sentence, an unknown plant is just called "the plant", and a stage that doesn't exist
        // falls back to "growing". Only an unknown id gives no text.
        const char* line;  // as the save stores it
        const char* text;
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

    // New diary pages store how far a plant had grown on their day. Old pages don't, so they say how far it has grown
    // by now.
    save.garden.pots[1] = GardenPot{.seed = 1, .planted = MONDAY};
    // The old form of the line takes the stage from the last day in the save: Wednesday is two
    // days after planting, so the daisy is leafy. The new form has its stage 1 in the line, and
    // keeps it.
    save.days.last_day = after(MONDAY, 2);
    EXPECT_EQ(diary_text("garden:daisy:1", save), "The daisy in the window box is a little sprout now.");
    EXPECT_EQ(diary_text("garden:daisy", save), "The daisy in the window box is leafy now.");
}

// The human goes shopping even if the treat jar is full or the den is on screen, and then also brings seeds.
TEST(Daily, TheHumanBringsSeedsFromShopping) {
    Save save = fresh();
    save.inventory.treats = TREATS_IN_FULL_JAR;
    open_den(save, on(MONDAY));
    // Opens the den, which adds a page to the diary. Returns whether the page has these lines.
    const auto new_page_has = [&](Time time, std::string_view lines) {
        const Outcome out = open_den(save, time);
        const auto is_about_seeds = [](const std::string& line) { return line.ends_with("seeds"); };
        const auto lines_about_seeds = std::ranges::count_if(out.diary_page->lines, is_about_seeds);
        // The test for the ending covers both "seeds" and "early_seeds", and each such line needs
        // at least one seed in the result.
        EXPECT_GE(out.seeds.size(), size_t(lines_about_seeds)) << "the diary mentions seeds that the player didn't get";
        // The added space lets a search for "seeds " find the last line, too. It also makes sure
        // that the line ends there.
        return (joined(out.diary_page->lines) + " ").find(lines) != std::string::npos;
    };
    note_on_screen(save, on(MONDAY, 20));  // the den was on screen when the human came home
    // Three hours have passed since the den was last on screen, which is just enough for a page.
    // The shopping itself fell into the time before.
    EXPECT_TRUE(new_page_has(on(MONDAY, 23), "treats early_seeds ")) << "there is no window box yet";
    EXPECT_TRUE(new_page_has(on(TUESDAY), "windowbox treats seeds "));
    EXPECT_FALSE(new_page_has(on(TUESDAY, 22), "seeds")) << "the human brings seeds only once a day";

    // Moves the start of the game's clock to a day after the next opening, as can happen when the
    // phone's date was wrong.
    save.clock.epoch = on(after(MONDAY, 4)).now;
    EXPECT_FALSE(new_page_has(on(after(MONDAY, 3)), "treats")) << "nobody goes shopping before the game's clock begins";
}

TEST(Daily, TheDiaryOfTheFirstWeeksStaysTheSame) {
    Save save = fresh();
    std::string diary;
    // The gaps between these days matter: a page tells about the time since the last visit, so
    // other days would give other lines.
    for (int day : {0, 1, 2, 5, 6, 9, 10}) {
        const Outcome out = open_den(save, on(after(MONDAY, day)));
        // The daisy seed arrives on the second day, so it can't be planted earlier. It is a sprout
        // on 02-07 and in flower on 02-10, four days after planting.
        if (day == 1) plant(save, on(after(MONDAY, day)), FIRST_POT, "daisy");
        // The first opening writes no page, so seven visits give six lines of text.
        if (!out.diary_page) continue;
        // Cuts off the year and its hyphen: "2024-02-06" becomes "02-06".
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
}

TEST(Daily, TheDiaryKeepsItsLastThirtyPages) {
    Save save = fresh();
    for (int day = 0; day < 60; day++) open_den(save, on(after(MONDAY, day)));
    // pages_written goes on counting after old pages have been dropped, so it can't be replaced by
    // the length of the list.
    EXPECT_EQ(save.diary.pages_written, 59) << "there is no page on the first day";
    EXPECT_EQ(save.diary.pages.size(), 30);
    EXPECT_EQ(save.diary.pages.back().date, after(MONDAY, 59));
    // All stickers of this page must be within reach of 59 written pages, though only 30 of them
    // are still there.
    for (const Sticker& sticker : find_album_page("diary")->stickers())
        EXPECT_TRUE(has_sticker(save, sticker.id)) << sticker.id;
}

// The human uses a small hoover on Friday and a big one on Saturday, for example. The diary has the same line for both,
// and must not write it twice.
TEST(Daily, ADiaryPageDoesntRepeatALine) {
    for (uint32_t seed = 0; seed < 300; seed++) {
        Save save = fresh(seed);
        open_den(save, on(MONDAY));
        // The seed also varies the length of the absence, from 3 to 9 days, and the hour, from 10
        // to 20. Seed 17, for example, returns after 6 days at 16:00.
        const int days_away = 3 + int(seed % 7), hour = 10 + int(seed % 11);
        const auto lines = open_den(save, on(after(MONDAY, days_away), hour)).diary_page->lines;
        // Counts each line among all lines of its page, so it must find exactly itself.
        for (const std::string& line : lines)
            ASSERT_EQ(std::ranges::count(lines, line), 1) << line << " with seed " << seed;
    }
}

// In summer, it rains for a while on almost any two days. If a little rain were enough for the diary, it would never
// mention the sun.
TEST(Daily, TheDiaryMentionsTheMoreFrequentWeather) {
    constexpr int PAGES = 100;
    int rain = 0, sun = 0;  // number of pages that mention this weather
    for (uint32_t seed = 0; seed < PAGES; seed++) {
        const Date june = Date::of(2024, 6, 3);
        Save save = new_save(on(june).now, seed);
        open_den(save, on(june));
        const auto lines = open_den(save, on(after(june, 3))).diary_page->lines;
        rain += int(std::ranges::count(lines, "rain"));
        sun += int(std::ranges::count(lines, "sun"));
    }
    // Each page is expected to mention one of the two. A page without any weather would bring the
    // sum below 100.
    EXPECT_EQ(rain + sun, PAGES);
    // These are loose limits, which only make sure that neither kind of weather pushes the other
    // one out.
    EXPECT_GT(rain, 20);
    EXPECT_GT(sun, 20);
}

TEST(Daily, TheNoteOnTheFridgeIsAboutTomorrow) {
    Save save = fresh();
    const auto note = [&] {
        std::string text;
        for (const FridgeLine& line : fridge_note(save, on(MONDAY)))
            text += std::string(line.id) + ": " + line.text + "\n";
        return text;
    };
    EXPECT_EQ(note(), "human: This time tomorrow your human will be dozing in the armchair.\n"
                      "games: Diri, Rezu! and Vorarez Izazezez will be open.\n"
                      "rain: It looks like rain. Snail weather.\n");

    // The daisy was planted three days ago, so tomorrow is its fourth day, and it flowers. The
    // sweet pea will be in its second day, which is the leafy stage.
    const GardenPot daisy{.seed = 1, .planted = after(MONDAY, -3)}, sweet_pea{.seed = 5, .planted = after(MONDAY, -1)};
    save.garden.pots[0] = daisy;
    save.garden.pots[2] = sweet_pea;
    // Tomorrow is 6 February 2024, two years after this date.
    save.days.first_day = Date::of(2022, 2, 6);
    // Only the end is compared, because the lines about the human and the games are covered by the
    // first check.
    EXPECT_TRUE(note().ends_with("rain: It looks like rain. Snail weather.\n"
                                 "garden: The daisy should be in flower.\n"
                                 "garden: The sweet pea will be leafy.\n"
                                 "gotcha: Tomorrow is Gotcha Day!\n"));
}

// ---- Presents and photos

TEST(Daily, TheFipCanGiveOnePresentInThreeGameHours) {
    Save save = fresh();
    const double begin = save.clock.epoch, slot_ms = save.clock.day_ms / 8;
    for (int i = 0; i < 10; i++) {
        // Each step is as long as a slot, so every round reaches a new one with a present of its
        // own.
        const double now = begin + i * slot_ms;
        const auto present = present_at(save, now);
        ASSERT_TRUE(present);
        const Event giving = {.type = Type::present, .item = present->item, .slot = present->slot};
        // The event repeats the item and the slot that present_at returned. The slot records which
        // present was given, and the check at the end of the round finds none left in it.
        const Outcome out = apply_event(save, {now, 0}, giving);
        EXPECT_EQ(out.present, present->item);
        const bool is_tenth = i == 9;
        // The sticker must come with the tenth present, neither earlier nor a second time.
        EXPECT_EQ(std::ranges::count(out.stickers, "g_ten"), is_tenth ? 1 : 0);
        EXPECT_FALSE(present_at(save, now));
    }
    // The game begins in slot 3, so this time is in slot 0. A new save must not count that slot's present as given.
    const double in_slot_0 = begin - 3.5 * slot_ms;
    EXPECT_TRUE(present_at(fresh(), in_slot_0));
}

TEST(Daily, StickersAndHeartsAddToThePhotoKit) {
    Save save = fresh();
    // Other frames, poses and stamps are left out, so that new ones don't break this test.
    constexpr std::string_view COMPARED_IDS =
        " plain hearts bunting garden stars clouds birds gold sit loaf sleep stretch front roll "
        "heart paw star fish flower bird zzz sock ";
    // Returns the earned frames, poses and stamps as text, with a "|" after each of these three lists.
    const auto earned = [&] {
        const PhotoKit kit = photo_kit(save);
        std::string ids;
        for (const auto* list : {&kit.frames, &kit.poses, &kit.stamps}) {
            for (const PhotoKitEntry& entry : *list) {
                const std::string id(entry.id);
                // The spaces on both sides make this a search for whole ids. Without them, "star"
                // would also be found in "stars".
                const bool is_compared = COMPARED_IDS.find(" " + id + " ") != COMPARED_IDS.npos;
                if (entry.is_earned && is_compared) ids += id + " ";
            }
            ids += "| ";
        }
        return ids;
    };
    // A new game already has some of each kind, before any sticker or heart.
    EXPECT_EQ(earned(), "plain | sit loaf sleep stretch | heart paw star | ");
    for (const char* id : {"bug_bee", "nap_h_sofa", "f_pansy", "days_3"}) save.album.stickers[id] = MONDAY;
    // Five points are enough for two hearts, but the frame "hearts" is missing from the list
    // below. It appears in the next step, after bond.hearts has been set.
    save.bond.points = 5;
    EXPECT_EQ(earned(), "plain bunting garden | sit loaf sleep stretch front | heart paw star flower zzz | ");
    save.bond.hearts = 2;
    save.album.stickers["b_wren"] = MONDAY;
    EXPECT_EQ(earned(),
              "plain hearts bunting garden | sit loaf sleep stretch front | heart paw star flower bird zzz | ");
}

// Even with a damaged save, a new day must begin, and the result must be a valid save.
TEST(Daily, WorksWithDamagedSaves) {
    for (uint32_t seed = 0; seed < 700; seed++) {
        SCOPED_TRACE(testing::Message() << "seed " << seed);
        auto save = read_save(damaged_copy(FULL_SAVE, seed), on(MONDAY).now, 1);
        // Some copies are too damaged to be read, and are refused. The rest of the test is about
        // those that were accepted.
        if (!save) continue;
        // The day lies 40 to 539 days after MONDAY, so that the distance to the dates in the save
        // varies, too.
        const Date day = after(MONDAY, 40 + int(seed % 500));
        const Outcome out = open_den(*save, on(day));

        // Do everything that the player could do, to find out whether something crashes.
        for (int type = 0; type <= int(Type::present); type++) {
            // One event fills in the fields for all types, so each type finds the ones that it
            // reads, and the others must not disturb it.
            const Event event = {.type = Type(type), .id = ThingId("bowl_food"), .directed = true, .treat = true,
                                 .spot = "h_bed", .slot = 7};
            apply_event(*save, on(day), event);
        }
        // The list must have at least one wish, even if the damaged save had none, because front()
        // of an empty list is undefined. Opening the den on a new day has to see to that.
        swap_wish(*save, on(day), save->wishes.ids.front());
        for (int pot = 0; pot < 3; pot++) {
            // Collecting comes first, since it may empty the pot for the seed.
            collect_plant(*save, on(day), pot);
            plant(*save, on(day), pot, "catgrass");
        }
        photo_kit(*save);

        // There may be no page, and then an empty one stands in. The loop keeps this temporary
        // page alive, because it refers directly to one of its members.
        for (const std::string& line : out.diary_page.value_or(DiaryPage{}).lines)
            EXPECT_NE(diary_text(line, *save), "") << line;
        EXPECT_GE(fridge_note(*save, on(day)).size(), 2);
        EXPECT_EQ(save->days.last_day, day);
        // Writing and reading once may still change something, such as a value that has to be
        // repaired. After that the text must be stable: reading and writing it again has to give
        // exactly the same text.
        const std::string text = save_text(read_save(save_text(*save), 0, 0).value());
        ASSERT_EQ(save_text(read_save(text, 0, 0).value()), text);
    }
}

}  // namespace
}  // namespace tuft::daily
