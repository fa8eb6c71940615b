// Plays two years with a simple player, and checks the promises of the daily rules on each day.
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
using Act = Use::Kind;

constexpr double START = 1707134400000;  // 2024-02-05 12:00 UTC
constexpr double HOUR = 3600000, DAY = 24 * HOUR;

class Player {
public:
    Player(uint32_t seed, double start) : save(new_save(start, seed)), time{start, 0}, random_{seed} {}

    // Plays one real day: usually one visit, sometimes two. Now and then the player is away for a week.
    void live_a_day() {
        if (away_ > 0) away_--;
        else if (likely(0.02)) away_ = 7;
        else {
            if (likely(0.02)) time.utc_offset = int(std::floor(random_() * 27) - 12) * 60;
            visit(8 + 6 * random_());
            if (likely(0.3)) visit(16 + 11 * random_());  // sometimes past midnight
        }
        midnight_ += DAY;
    }
    void set_clock_back(double ms) { midnight_ -= ms; }

    Save save;
    Time time;
    std::set<std::string_view> stickers, keepsakes, pages;
    int days = 0, wishes = 0, happy = 0, gotchas = 0;
    size_t largest = 0;

private:
    bool likely(double p) { return random_() < p; }

    void visit(double hour) {
        time.now = midnight_ + std::floor(hour * HOUR);
        update_world(save, time.now);
        take(open_den(save, time));
        tidy_up();
        if (likely(0.2)) swap_wish(save, time, save.wishes.ids[size_t(random_() * 3)]);
        for (const std::string& id : std::vector(save.wishes.ids))
            if (likely(0.85)) grant(id);
        look_after_garden();
        visit_house();
        for (int i = 0; i < 5; i++) {
            time.now += HOUR / 3;  // so that the sky changes while the den is open
            take(update_day(save, time));
        }
        note_on_screen(save, time);
        reload();
    }

    // Checks that every reward of an outcome is new, and that the save has it.
    void take(const Outcome& out) {
        for (std::string_view id : out.stickers) EXPECT_TRUE(stickers.insert(id).second) << id << " came twice";
        for (ThingId id : out.keepsakes) EXPECT_TRUE(keepsakes.insert(id.text()).second) << id.text() << " came twice";
        for (std::string_view id : out.full_pages) EXPECT_TRUE(pages.insert(id).second) << id << " was filled twice";
        for (std::string_view id : stickers) ASSERT_TRUE(has_sticker(save, id)) << id << " was lost";
        days += out.new_day;
        wishes += int(out.wishes.size());
        happy += out.became_happy_day;
        gotchas += out.gotcha_years > 0;
        EXPECT_EQ(save.days.count, days);
        EXPECT_GE(*save.days.last_day, last_);
        last_ = *save.days.last_day;
        EXPECT_EQ(save.wishes.ids.size(), 3);
    }
    void happens(const Event& event) { take(apply_event(save, time, event)); }

    template <class Test>
    std::optional<ThingId> thing_in_den(Test test) const {
        for (const DenRoom& room : save.den.rooms)
            for (const DenItem& item : room.items)
                if (item.id->use && test(item.id)) return item.id;
        return {};
    }
    void use(std::initializer_list<Act> acts, bool new_bed = false) {
        const auto thing = thing_in_den([&](ThingId id) {
            const bool is_new = !has_sticker(save, "nap_" + std::string(id.text()));
            return std::ranges::count(acts, id->use->kind) && (is_new || !new_bed);
        });
        if (thing) happens({.type = Type::use, .id = thing, .directed = true});
    }

    // Makes a wish come true with what the player has, or fails the test.
    void grant(std::string_view id) {
        const auto done = [&] { return std::ranges::count(save.wishes.done, id) > 0; };
        if (done()) return;
        if (id == "cuddle") happens({.type = Type::cuddle});
        else if (id == "feed") use({Act::eat});
        else if (id == "treat") {
            const auto bowl = thing_in_den([](ThingId thing) { return thing == "bowl_food"; });
            if (bowl && save.inventory.treats > 0) {
                save.inventory.treats--;
                happens({.type = Type::use, .id = bowl, .directed = true, .treat = true});
            }
        } else if (id == "wand") happens({.type = Type::wand});
        else if (id == "pats") {
            for (int i = 0; i < 3; i++) happens({.type = Type::pat});
        } else if (id.starts_with("star_")) win(id.substr(5));
        else if (id == "try_game") win(unplayed_game());
        else if (id == "toy") use({Act::bat, Act::scratch});
        else if (id == "nap") use({Act::sleep});
        else if (id == "nap_new") use({Act::sleep}, true);
        else if (id == "move") happens({.type = Type::move});
        else if (id == "window") {
            if (thing_in_den([](ThingId thing) { return thing == "window"; })) happens({.type = Type::birds});
        } else if (id == "box") use({Act::hide});
        else if (id == "perch") use({Act::perch});
        else if (id == "house") happens({.type = Type::house});
        else if (id == "water") {
            const auto has_plant = [](const auto& pot) { return pot.has_value(); };
            if (std::ranges::any_of(save.garden.pots, has_plant)) happens({.type = Type::water});
        }
        EXPECT_TRUE(done())
            << id << " can't come true on " << day_of(time).text() << ". If it is a new wish, add it to grant().";
    }
    std::string_view unplayed_game() const {
        return *std::ranges::find_if(all_game_ids(), [&](std::string_view game) {
            return game == "zovuz_edazo" ? save.stars.empty() : !save.games.has(game);
        });
    }
    void win(std::string_view game) {
        if (game == "zovuz_edazo") save.stars[std::to_string(save.stars.size())] = 2;
        else {
            const int plays = save.games[game].plays;  // plays the levels in turn, and wins one more star in each round
            save_game_result(save, game, plays % 6, {.stars = std::min(1 + plays / 6, 3), .biscuits = 5});
        }
        take(update_day(save, time));
    }

    // Buys all things, and puts them up as long as the den has room.
    void tidy_up() {
        for (std::string_view room : rooms_to_add(save)) add_room(save.den, save.inventory, room);
        for (ThingId id : things_for_sale())
            if (owned_count(save.inventory, id) == 0) buy_item(save, id);
        const bool may_clear = all_wishes_granted(save);  // otherwise a wish may need one of the things
        if (may_clear) {
            std::erase_if(save.den.rooms[0].items, [&](const DenItem& item) {
                return item.id != "window" && likely(0.1);  // the birds need the window
            });
        }
        for (size_t i = 0, first = size_t(random_() * ALL_THINGS.size()); i < ALL_THINGS.size(); i++) {
            const ThingId id = ALL_THINGS[(first + i) % ALL_THINGS.size()];
            for (DenRoom& room : save.den.rooms)
                if (owned_count(save.inventory, id) > 0 && placed_count(save.den, id) == 0)
                    if (const auto spot = find_spot(room, id, 3, 3)) room.items.push_back(*spot);
        }
        for (ThingId id : ALL_THINGS)
            if (likely(0.1) && placed_count(save.den, id) > 0) happens({.type = Type::use, .id = id});
        happens({.type = Type::self, .kind = likely(0.5) ? Event::Kind::nap : Event::Kind::sunbeam});
    }
    void look_after_garden() {
        for (int pot = 0; pot < 3; pot++) {
            const auto thing = collect_plant(save, time, pot);
            EXPECT_TRUE(!thing || owned_count(save.inventory, *thing) > 0);
            const auto seeds = save.garden.seeds;
            if (!seeds.empty()) plant(save, time, pot, (seeds.begin() + int(random_() * double(seeds.size())))->first);
        }
    }
    void visit_house() {
        happens({.type = Type::nap, .spot = NAP_SPOTS[size_t(random_() * double(NAP_SPOTS.size()))].id});
        const auto present = present_at(save, time.now);
        if (!present) return;
        happens({.type = Type::present, .item = present->item, .slot = present->slot});
        EXPECT_FALSE(present_at(save, time.now));
    }

    void reload() {
        const std::string text = save_text(save);
        largest = std::max(largest, text.size());
        auto loaded = read_save(text, time.now, 0);
        ASSERT_TRUE(loaded);
        ASSERT_EQ(save_text(*loaded), text);
        save = std::move(*loaded);
    }

    Mulberry32 random_;
    double midnight_ = START - 12 * HOUR;
    int away_ = 0;
    Date last_{0};
};

TEST(Daily, TwoYears) {
    constexpr int DAYS = 740 + 21;  // if the player is away on the second Gotcha Day, they are back by then
    for (uint32_t seed : {12345, 7}) {
        Player player(seed, START);
        for (int day = 0; day < DAYS; day++) {
            if (day == 300) player.set_clock_back(5 * DAY);
            player.live_a_day();
            ASSERT_FALSE(testing::Test::HasFailure()) << "day " << day << " of seed " << seed;
        }
        EXPECT_GT(player.days, 500);
        EXPECT_LT(player.days, DAYS);
        EXPECT_GT(player.happy, 200);
        EXPECT_EQ(player.save.days.happy_days, player.happy);
        EXPECT_EQ(player.save.bond.hearts, 12);
        EXPECT_EQ(player.gotchas, 2);
        EXPECT_LT(player.largest, 100'000u);
        for (const Sticker& sticker : album_stickers())
            EXPECT_TRUE(player.stickers.contains(sticker.id)) << sticker.id << " can't be earned";
        std::printf("seed %u: %d days, %d of them happy, %d wishes came true, the save had at most %zu bytes\n", seed, player.days,
                    player.happy, player.wishes, player.largest);
    }
}

}  // namespace
}  // namespace tuft::daily
