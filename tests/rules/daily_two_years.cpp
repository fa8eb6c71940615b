// Plays two years with a simulated player, and checks every day that the daily rules give the right rewards.
#include <gtest/gtest.h>

#include <set>

#include "rules/daily/album.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/bond.h"
#include "rules/daily/daily.h"
#include "rules/daily/garden.h"
#include "rules/daily/presents.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/rooms.h"
#include "rules/den/shop.h"
#include "rules/game_info.h"
#include "rules/results.h"
#include "rules/trips.h"

namespace tuft::daily {
namespace {

using Type = Event::Type;

constexpr double START = 1707134400000;  // 2024-02-05 12:00 UTC
constexpr double HOUR = 3600000, DAY = 24 * HOUR;  // in milliseconds

// A player with a save, who opens the den and the house on most days and does everything there.
class Player {
public:
    Player(uint32_t seed, double start) : save(new_save(start, seed)), time{start, 0}, random_{seed} {}

    // Plays for one real day. The player usually visits the den once, sometimes twice. Now and then, they are away for
    // eight days.
    void live_a_day() {
        if (days_away_left_ > 0) days_away_left_--;
        else if (happens_with(0.02)) days_away_left_ = 7;
        else play_today();
        midnight_ += DAY;
    }
    void set_clock_back(double ms) { midnight_ -= ms; }

    Save save;
    Time time;

    // ---- everything that the player has earned so far ----
    std::set<std::string_view> stickers, keepsakes, pages;
    int days = 0, wishes = 0, happy_days = 0, gotcha_days = 0;
    size_t max_save_bytes = 0;

private:
    // Returns true with this probability.
    bool happens_with(double probability) { return random_() < probability; }

    void play_today() {
        if (happens_with(0.02)) travel();
        visit(8 + 6 * random_());
        if (happens_with(0.3)) visit(16 + 11 * random_());  // sometimes past midnight
    }
    // Changes to a random time zone.
    void travel() { time.utc_offset = int(std::floor(random_() * 27) - 12) * 60; }

    // Opens the den at this hour of the day, and plays for a while.
    void visit(double hour) {
        time.now = midnight_ + std::floor(hour * HOUR);
        update_world(save, time.now);
        take_rewards(open_den(save, time));
        change_den();
        use_den();
        if (happens_with(0.2)) swap_wish(save, time, save.wishes.ids[size_t(random_() * 3)]);
        for (const std::string& id : std::vector(save.wishes.ids))
            if (happens_with(0.85)) grant(id);
        look_after_garden();
        visit_house();
        for (int i = 0; i < 5; i++) {
            time.now += HOUR / 3;  // so that the sky changes while the den is open
            take_rewards(update_day(save, time));
        }
        note_on_screen(save, time);
        reload();
    }

    // Counts the rewards in `out`. Checks that the player gets each of them for the first time, and that the save still
    // has all earlier stickers.
    void take_rewards(const Outcome& out) {
        for (std::string_view id : out.stickers) EXPECT_TRUE(stickers.insert(id).second) << id << " came twice";
        for (ThingId id : out.keepsakes) EXPECT_TRUE(keepsakes.insert(id.text()).second) << id.text() << " came twice";
        for (std::string_view id : out.full_pages) EXPECT_TRUE(pages.insert(id).second) << id << " was filled twice";
        for (std::string_view id : stickers) ASSERT_TRUE(has_sticker(save, id)) << id << " was lost";
        days += out.new_day;
        wishes += int(out.wishes.size());
        happy_days += out.became_happy_day;
        gotcha_days += out.gotcha_years > 0;
        EXPECT_EQ(save.days.count, days);
        EXPECT_GE(*save.days.last_day, last_day_);
        last_day_ = *save.days.last_day;
        EXPECT_EQ(save.wishes.ids.size(), 3);
    }
    void report(const Event& event) { take_rewards(apply_event(save, time, event)); }

    // ---- wishes ----

    // Returns the first thing in the den that the Fip can use and for which `is_suitable` returns true.
    template <class IsSuitable>
    std::optional<ThingId> find_thing(IsSuitable is_suitable) const {
        for (const DenRoom& room : save.den.rooms)
            for (const DenItem& item : room.items)
                if (item.id->use && is_suitable(item.id)) return item.id;
        return {};
    }
    // Sends the Fip to a thing that it uses in one of these ways, if the den has one.
    void use_thing(std::initializer_list<Use::Kind> kinds) {
        const auto thing = find_thing([&](ThingId id) { return std::ranges::count(kinds, id->use->kind) > 0; });
        if (thing) report({.type = Type::use, .id = thing, .directed = true});
    }
    void nap_in_new_bed() {
        const auto bed = find_thing([&](ThingId id) {
            const bool is_new = !has_sticker(save, "nap_" + std::string(id.text()));
            return id->use->kind == Use::Kind::sleep && is_new;
        });
        if (bed) report({.type = Type::use, .id = bed, .directed = true});
    }
    void eat_treat() {
        const auto bowl = find_thing([](ThingId id) { return id == "bowl_food"; });
        if (!bowl || save.inventory.treats <= 0) return;
        save.inventory.treats--;
        report({.type = Type::use, .id = bowl, .directed = true, .treat = true});
    }
    void watch_birds() {
        if (find_thing([](ThingId id) { return id == "window"; })) report({.type = Type::birds});
    }
    void water_plants() {
        const auto has_plant = [](const auto& pot) { return pot.has_value(); };
        if (std::ranges::any_of(save.garden.pots, has_plant)) report({.type = Type::water});
    }
    void pat_three_times() {
        for (int i = 0; i < 3; i++) report({.type = Type::pat});
    }

    // Makes a wish come true with the things that the player has. If that isn't possible, the test fails.
    void grant(std::string_view id) {
        using enum Use::Kind;
        const auto done = [&] { return std::ranges::count(save.wishes.done, id) > 0; };
        if (done()) return;
        if (id == "cuddle") report({.type = Type::cuddle});
        else if (id == "feed") use_thing({eat});
        else if (id == "treat") eat_treat();
        else if (id == "wand") report({.type = Type::wand});
        else if (id == "pats") pat_three_times();
        else if (id.starts_with("star_")) win(id.substr(5));
        else if (id == "try_game") win(unplayed_game());
        else if (id == "toy") use_thing({bat, scratch});
        else if (id == "nap") use_thing({sleep});
        else if (id == "nap_new") nap_in_new_bed();
        else if (id == "move") report({.type = Type::move});
        else if (id == "window") watch_birds();
        else if (id == "box") use_thing({hide});
        else if (id == "perch") use_thing({perch});
        else if (id == "house") report({.type = Type::house});
        else if (id == "water") water_plants();
        EXPECT_TRUE(done())
            << id << " can't come true on " << day_of(time).text() << ". If it is a new wish, add it to grant().";
    }
    std::string_view unplayed_game() const {
        return *std::ranges::find_if(all_game_ids(), [&](std::string_view game) {
            return game == "zovuz_edazo" ? save.stars.empty() : !save.games.has(game);
        });
    }
    // Wins the next level of a mini-game. After the last level, the player begins again with the first one. They win
    // one star per level in the first round, and one more in each later round, up to three.
    void win(std::string_view game) {
        if (game == "zovuz_edazo") {
            const std::string next_level = std::to_string(save.stars.size());
            save.stars[next_level] = 2;
        } else {
            constexpr int LEVELS = 6;
            const int plays = save.games[game].plays;
            const int stars = std::min(1 + plays / LEVELS, 3);
            save_game_result(save, game, plays % LEVELS, {.stars = stars, .biscuits = 5});
        }
        take_rewards(update_day(save, time));
    }

    // ---- the den, the garden and the house ----

    // Buys everything that the player doesn't own yet, removes a few things from the first room, and then places all
    // things for which there is room.
    void change_den() {
        for (std::string_view room : rooms_to_add(save)) add_room(save.den, save.inventory, room);
        for (ThingId id : things_for_sale())
            if (owned_count(save.inventory, id) == 0) buy_item(save, id);
        const bool may_remove_things = all_wishes_granted(save);  // otherwise, a wish may still need one of them
        if (may_remove_things) {
            std::erase_if(save.den.rooms[0].items, [&](const DenItem& item) {
                return item.id != "window" && happens_with(0.1);  // the Fip needs the window to watch birds
            });
        }
        const size_t random_start = size_t(random_() * ALL_THINGS.size());
        for (size_t i = 0; i < ALL_THINGS.size(); i++) place(ALL_THINGS[(random_start + i) % ALL_THINGS.size()]);
    }
    // Places a thing in the first room where it fits, unless the den has one already.
    void place(ThingId id) {
        if (owned_count(save.inventory, id) == 0) return;
        for (DenRoom& room : save.den.rooms) {
            if (placed_count(save.den, id) > 0) return;
            const Cell near_middle = {3, 3};
            const auto spot = find_spot(room, id, near_middle.x, near_middle.y);
            if (spot) room.items.push_back(*spot);
        }
    }
    // Makes the Fip use some of the things in the den, and then rest on the floor or in a sunbeam.
    void use_den() {
        for (ThingId id : ALL_THINGS)
            if (happens_with(0.1) && placed_count(save.den, id) > 0) report({.type = Type::use, .id = id});
        report({.type = Type::rest, .kind = happens_with(0.5) ? Event::Kind::nap : Event::Kind::sunbeam});
    }
    void look_after_garden() {
        for (int pot = 0; pot < 3; pot++) {
            const auto thing = collect_plant(save, time, pot);
            EXPECT_TRUE(!thing || owned_count(save.inventory, *thing) > 0);
            const auto seeds = save.garden.seeds;  // a copy, because planting changes the list
            if (seeds.empty()) continue;
            const auto seed = seeds.begin() + int(random_() * double(seeds.size()));
            plant(save, time, pot, seed->first);
        }
    }
    // Makes the Fip nap in a random place in the house, and bring the human a present if there is one.
    void visit_house() {
        const NapSpot& nap_spot = NAP_SPOTS[size_t(random_() * double(NAP_SPOTS.size()))];
        report({.type = Type::nap, .spot = nap_spot.id});
        const auto present = present_at(save, time.now);
        if (!present) return;
        report({.type = Type::present, .item = present->item, .slot = present->slot});
        EXPECT_FALSE(present_at(save, time.now));
    }

    // Saves the game and loads it again. The loaded save must be the same.
    void reload() {
        const std::string text = save_text(save);
        max_save_bytes = std::max(max_save_bytes, text.size());
        auto loaded = read_save(text, time.now, 0);
        ASSERT_TRUE(loaded);
        ASSERT_EQ(save_text(*loaded), text);
        save = std::move(*loaded);
    }

    Mulberry32 random_;
    double midnight_ = START - 12 * HOUR;  // when the current day begins, in Unix milliseconds
    int days_away_left_ = 0;
    Date last_day_{0};                     // last day that was counted
};

TEST(Daily, APlayerCanEarnEverythingInTwoYears) {
    // Two years, and four weeks in which a player who was away on the second Gotcha Day can celebrate it later.
    constexpr int DAYS = 2 * 366 + 29;
    constexpr int CLOCK_SET_BACK_ON = 300;  // the day on which the player's clock is set back
    for (uint32_t seed : {12345, 7}) {
        Player player(seed, START);
        for (int day = 0; day < DAYS; day++) {
            if (day == CLOCK_SET_BACK_ON) player.set_clock_back(5 * DAY);
            player.live_a_day();
            ASSERT_FALSE(testing::Test::HasFailure()) << "day " << day << " of seed " << seed;
        }
        EXPECT_GT(player.days, 500);
        EXPECT_LT(player.days, DAYS);
        EXPECT_GT(player.happy_days, 200);
        EXPECT_EQ(player.save.days.happy_days, player.happy_days);
        EXPECT_EQ(player.save.bond.hearts, 12);
        EXPECT_EQ(player.gotcha_days, 2);
        EXPECT_LT(player.max_save_bytes, 100'000u);
        for (const Sticker& sticker : album_stickers())
            EXPECT_TRUE(player.stickers.contains(sticker.id))
                << sticker.id << " wasn't earned in two years: is it too rare, or must this test's player learn how?";
        std::printf("seed %u: %d days, %d of them happy, %d wishes came true, the save had at most %zu bytes\n", seed,
                    player.days, player.happy_days, player.wishes, player.max_save_bytes);
    }
}

}  // namespace
}  // namespace tuft::daily
