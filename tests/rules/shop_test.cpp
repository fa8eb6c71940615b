// Tests of the catalogue of things, the shop, unlocking, and wallpapers and floors.
#include <gtest/gtest.h>

#include <set>

#include "rules/daily/album_tables.h"
#include "rules/den/catalogue.h"
#include "rules/den/coverings.h"
#include "rules/den/rooms.h"
#include "rules/den/unlocks.h"

namespace tuft {
namespace {

// Returns a save with this number of stars, all of them won in one mini-game.
Save save_with_stars(int stars, std::string_view game = "sneak") {
    // Both arguments are zero: the save begins at time 0 with seed 0, so each test gets the same
    // world.
    Save save = new_save(0, 0);
    // The whole list is replaced by a single entry. The stars of this game and the total of the
    // save are therefore the same number, which the tests of both kinds of rule rely on.
    save.games[game].best = {stars};
    return save;
}
// Demands exactly one match. An id that is listed twice gives false just like a missing one, so
// EXPECT_TRUE(has(...)) also proves that the list has no duplicate of it.
bool has(const std::vector<ThingId>& things, ThingId id) { return std::ranges::count(things, id) == 1; }
bool has(const std::vector<Covering>& coverings, Covering covering) {
    return std::ranges::count(coverings, covering) == 1;
}

// The index isn't checked here, so tests can also build coverings that don't exist, such as
// wallpaper(99) or flooring(-1).
constexpr Covering wallpaper(int index) { return {CoveringKind::wall, index}; }
constexpr Covering flooring(int index) { return {CoveringKind::floor, index}; }

TEST(Catalogue, EveryThingIsFoundByItsUniqueId) {
    std::set<std::string_view> ids;
    for (const Thing& thing : DEN_CATALOGUE) {
        // insert() reports in `second` whether the id was added; it is false if an earlier thing
        // already had this id.
        const bool is_new_id = ids.insert(thing.id).second;
        EXPECT_TRUE(is_new_id) << thing.id << " is in the catalogue twice";
        // Goes from text to id and back, so a lookup that lands on another entry fails too.
        EXPECT_EQ(ThingId::find(thing.id)->text(), thing.id);
        const bool is_on_wall = thing.layer == Thing::Layer::wall;
        // Reads as "if it is on the wall, its height is 1"; things on other layers pass with any
        // height.
        EXPECT_TRUE(!is_on_wall || thing.h == 1) << thing.id << " is on the wall, but covers several rows";
    }
    EXPECT_FALSE(ThingId::find("sofa")) << "there is no such thing";
}

TEST(Album, EveryStickerHasItsPage) {
    // Holds addresses, not ids. The stickers of a page must be the same objects as those in
    // album_stickers(); an equal copy would count as missing.
    std::set<const daily::Sticker*> on_pages;
    for (const daily::AlbumPage& page : daily::album_pages()) {
        for (const daily::Sticker& sticker : page.stickers()) on_pages.insert(&sticker);
        // A page has either a keepsake or a title. With both or with neither, the two flags are
        // equal and the check fails.
        EXPECT_NE(page.keepsake.has_value(), !page.title.empty()) << page.id;
    }
    for (const daily::Sticker& sticker : daily::album_stickers())
        EXPECT_TRUE(on_pages.contains(&sticker))
            << sticker.id << " has no page, or isn't next to the other stickers of its page";
    // Pins the end of a page's range: if the range stopped early or ran on into the next page,
    // another sticker would be last.
    EXPECT_EQ(daily::find_album_page("naps")->stickers().back().id, "nap_bed_laundry");
}

// In a rule for a page, `needed` is the number of stickers, and 0 stands for the whole page. The
// last two cases differ only in this number, and the one with 1 also covers the singular
// "sticker".
TEST(Unlocks, ALabelSaysWhatThePlayerHasToDo) {
    const struct {
        Unlock rule;
        const char* label;
    } cases[] = {
        {ThingId("bed_basket")->unlock, ""},
        {ThingId("drip_bowl")->unlock, "3★ in Diri"},
        {ThingId("feather_spring")->unlock, "1★ in Devuvar Adevad"},
        {ThingId("bed_laundry")->unlock, "Nap: Warm laundry"},
        {find_den_room("playroom")->unlock, "6★ + Den explorer"},
        {den_coverings(CoveringKind::wall)[4].unlock, "Bond heart 3"},
        {den_coverings(CoveringKind::wall)[6].unlock, "2 stickers on Windowsill garden"},
        {{Unlock::By::page, 1, "snow"}, "1 sticker on Snow days"},
        {{Unlock::By::page, 0, "snow"}, "Fill the Snow days page"},
    };
    for (const auto& c : cases) EXPECT_EQ(unlock_label(c.rule), c.label);

    for (const Thing& thing : DEN_CATALOGUE) {
        unlock_label(thing.unlock);  // crashes if the rule names a game, sticker or page that doesn't exist
        // The shop has one fixed text for things that a sticker unlocks, and it speaks of a nap in
        // the house. That is only true for stickers whose id begins with "nap_h_".
        const bool is_for_nap_in_house = thing.unlock.id.starts_with("nap_h_");
        EXPECT_TRUE(thing.unlock.by != Unlock::By::sticker || is_for_nap_in_house)
            << thing.id << " needs another text in the shop than \"Unlocks after a nap in the house\"";
    }
}

TEST(Shop, EverythingIsLockedForANewPlayer) {
    const Save save = new_save(0, 0);
    for (ThingId id : things_for_sale()) EXPECT_EQ(shop_entry(id, save).state, ShopEntry::State::locked) << id.text();
    EXPECT_TRUE(new_things(save).empty());
    EXPECT_TRUE(new_coverings(save).empty());
    EXPECT_TRUE(rooms_to_add(save).empty());
}

TEST(Coverings, ANewPlayerOwnsThreeWallpapersAndTwoFloors) {
    const Save save = new_save(0, 0);
    // Indices start at 0, so three wallpapers are 0 to 2 and two floors are 0 and 1. The test
    // checks the last owned and the first unowned wallpaper, and that a negative index is answered
    // with false.
    const Covering last_owned_wallpaper = wallpaper(2), last_owned_floor = flooring(1), no_such_floor = flooring(-1);
    EXPECT_TRUE(owns_covering(save, last_owned_wallpaper) && owns_covering(save, last_owned_floor));
    EXPECT_FALSE(owns_covering(save, wallpaper(3)) || owns_covering(save, no_such_floor));
}

TEST(Shop, AThingIsNewFromItsUnlockingUntilThePlayerHasSeenIt) {
    // Two stars are enough for the cushion and floor 2, but not for the big rug or wallpaper 3.
    Save save = save_with_stars(2);
    EXPECT_TRUE(has(new_things(save), "cushion"));
    EXPECT_FALSE(has(new_things(save), "rug_big")) << "it is still locked";
    EXPECT_FALSE(has(new_things(save), "toy_yarn")) << "the player has owned it from the beginning";
    EXPECT_TRUE(has(new_coverings(save), flooring(2)));
    EXPECT_FALSE(has(new_coverings(save), wallpaper(3))) << "it is still locked";
    EXPECT_FALSE(has(new_coverings(save), flooring(0))) << "the player has owned it from the beginning";

    save.inventory.seen.add("cushion");
    // Things and coverings share one list of what was seen. A covering is only a kind and an
    // index, so its entry needs a key made from them.
    save.inventory.seen.add(covering_seen_key(flooring(2)));
    EXPECT_FALSE(has(new_things(save), "cushion") || has(new_coverings(save), flooring(2)));
}

TEST(Shop, AResultUnlocksThingsWhoseStarsWereJustReached) {
    constexpr int TOTAL_BEFORE = 5, TOTAL_NOW = 9;
    // The save already contains the result, and the second argument is the total before it. Only
    // rules that were first met between 5 and 9 stars count. The drip bowl stays out because its
    // stars must come from "drip", and here all were won in "sneak".
    const auto by_all_stars = newly_unlocked(save_with_stars(TOTAL_NOW), TOTAL_BEFORE);
    EXPECT_TRUE(has(by_all_stars, "cat_tree") && has(by_all_stars, "tv_birds"));
    EXPECT_TRUE(!has(by_all_stars, "plant_pot") && !has(by_all_stars, "drip_bowl"));

    // The player's total is passed as unchanged here, so that only the stars in the mini-game "drip" can unlock things.
    constexpr int DRIP_STARS_BEFORE = 2, DRIP_STARS_NOW = 7, UNCHANGED_TOTAL = 7;
    const Save save = save_with_stars(DRIP_STARS_NOW, "drip");
    // The drip bowl needs 3 stars in "drip", which lies between 2 and 7, so it is new. The cat
    // tree depends on the total, which goes from 7 to 7.
    const auto by_drip_stars = newly_unlocked(save, UNCHANGED_TOTAL, "drip", DRIP_STARS_BEFORE);
    EXPECT_TRUE(has(by_drip_stars, "drip_bowl") && has(by_drip_stars, "drip_duck"));
    EXPECT_TRUE(!has(by_drip_stars, "drip_fountain") && !has(by_drip_stars, "cat_tree"));
    // Without a game and with an unchanged total, nothing can have been passed.
    EXPECT_TRUE(newly_unlocked(save, UNCHANGED_TOTAL).empty());
}

TEST(Shop, StarsOfVeryOldVersionsUnlockThings) {
    Save save = new_save(0, 0);
    // These stars are stored apart from `games`, which has none here. Three is exactly what the
    // drip bowl needs.
    save.old_stars["drip"] = 3;
    EXPECT_TRUE(is_unlocked(ThingId("drip_bowl")->unlock, save));
}

// Must equal the price in the catalogue: the tests below count on 19 being too few and 40 being
// used up by two cushions.
constexpr double CUSHION_COST = 20;

TEST(Shop, ARefusedPurchaseCostsNothing) {
    Save save = save_with_stars(2);
    save.biscuits = CUSHION_COST - 1;
    EXPECT_EQ(buy_item(save, "cushion"), BuyResult::too_few_biscuits);
    for (const ThingId locked : {ThingId("rug_big"), ThingId("keep_photo"), ThingId("bed_cave")})
        EXPECT_EQ(buy_item(save, locked), BuyResult::locked) << locked.text();
    // Checked after all four refusals, so none of them may have taken anything.
    EXPECT_EQ(save.biscuits, CUSHION_COST - 1);
}

TEST(Shop, ThePlayerCanBuyAThingAsOftenAsTheBiscuitsLast) {
    Save save = save_with_stars(2);
    save.biscuits = 2 * CUSHION_COST;
    EXPECT_EQ(buy_item(save, "cushion"), BuyResult::ok);
    EXPECT_EQ(buy_item(save, "cushion"), BuyResult::ok);
    EXPECT_EQ(save.biscuits, 0);
    EXPECT_EQ(save.inventory.owned["cushion"].earned, 2);
    // The state stays `buy` although no biscuits are left: it doesn't tell whether the player can
    // afford the thing.
    EXPECT_EQ(shop_entry("cushion", save).state, ShopEntry::State::buy);
}

TEST(Shop, AStickerUnlocksTheCave) {
    Save save = save_with_stars(2);
    save.biscuits = 0;
    save.album.stickers["nap_h_bed"] = Date{1};
    EXPECT_EQ(buy_item(save, "bed_cave"), BuyResult::too_few_biscuits) << "only the biscuits may be missing now";
}

TEST(Shop, AFreeThingCanBeTakenOnce) {
    Save save = save_with_stars(1, "devuvar_adevad");
    // The balance is compared with its earlier value, so the test doesn't depend on how many
    // biscuits a new save has.
    const double biscuits_before = save.biscuits;
    EXPECT_EQ(shop_entry("feather_spring", save).state, ShopEntry::State::free);
    EXPECT_EQ(buy_item(save, "feather_spring"), BuyResult::ok);
    EXPECT_EQ(save.biscuits, biscuits_before);
    // Unlike the cushion, which can be bought again and again, a free thing is refused once it is
    // owned.
    EXPECT_EQ(buy_item(save, "feather_spring"), BuyResult::owned);
}

// ---- wallpapers and floors ----

TEST(Coverings, TheShopListsCoveringsByTheStarsThatTheyNeed) {
    const Covering owned_from_beginning = wallpaper(0), earned_with_hearts = wallpaper(4);
    const std::vector<Covering> sold = coverings_for_sale();
    EXPECT_TRUE(has(sold, flooring(2)) && has(sold, wallpaper(8)));
    EXPECT_TRUE(!has(sold, owned_from_beginning) && !has(sold, earned_with_hearts));
    const auto stars_needed = [](Covering covering) {
        return den_coverings(covering.kind)[size_t(covering.index)].unlock.needed;
    };
    // Compares neighbours by the stars they need; coverings that need equally many may be in any
    // order.
    EXPECT_TRUE(std::ranges::is_sorted(sold, {}, stars_needed));
}

constexpr int FIRST_ROOM = 0;

TEST(Coverings, OnlyUnlockedOnesThatThePlayerDoesntOwnCanBeBought) {
    constexpr Covering NO_SUCH_WALLPAPER = wallpaper(99), FIRST_WALLPAPER = wallpaper(0), LOCKED = wallpaper(5);
    Save save = save_with_stars(3);
    save.biscuits = 25;
    EXPECT_EQ(buy_covering(save, NO_SUCH_WALLPAPER), BuyResult::unknown);
    EXPECT_EQ(buy_covering(save, FIRST_WALLPAPER), BuyResult::owned);
    EXPECT_EQ(buy_covering(save, LOCKED), BuyResult::locked);
}

TEST(Coverings, ThePlayerCanUseAWallpaperAfterBuyingIt) {
    constexpr int NO_SUCH_ROOM = 1;
    constexpr Covering NEW_WALLPAPER = wallpaper(3);
    constexpr double WALLPAPER_COST = 20;
    Save save = save_with_stars(3);
    save.biscuits = WALLPAPER_COST + 5;
    EXPECT_FALSE(set_room_covering(save, FIRST_ROOM, NEW_WALLPAPER)) << "the player doesn't own it yet";
    EXPECT_EQ(buy_covering(save, NEW_WALLPAPER), BuyResult::ok);
    EXPECT_EQ(save.biscuits, 5);
    EXPECT_TRUE(set_room_covering(save, FIRST_ROOM, NEW_WALLPAPER));
    // A room stores only the index, because wall and floor have separate fields.
    EXPECT_EQ(save.den.rooms[0].wall, 3);
    // The wallpaper is owned by now, so only the missing room can be the reason for the refusal.
    EXPECT_FALSE(set_room_covering(save, NO_SUCH_ROOM, NEW_WALLPAPER));
}

TEST(Coverings, ThePlayerMaySpendTheirLastBiscuitsOnAFloor) {
    constexpr Covering NEW_FLOOR = flooring(2);
    Save save = save_with_stars(3);
    save.biscuits = 5;
    EXPECT_EQ(buy_covering(save, NEW_FLOOR), BuyResult::too_few_biscuits);
    // Reads the price from the rules, so that the balance matches it exactly. A purchase must be
    // allowed when nothing is left over.
    save.biscuits = covering_state(save, NEW_FLOOR)->cost;
    EXPECT_EQ(buy_covering(save, NEW_FLOOR), BuyResult::ok);
    EXPECT_EQ(save.biscuits, 0);
    EXPECT_TRUE(set_room_covering(save, FIRST_ROOM, NEW_FLOOR));
    EXPECT_EQ(save.den.rooms[0].floor, 2);
}

TEST(Coverings, SomeWallpapersAreEarnedWithHeartsOrStickers) {
    const Covering for_three_hearts = wallpaper(4), for_two_garden_stickers = wallpaper(6);
    Save save = save_with_stars(3);
    save.bond.hearts = 2;
    EXPECT_EQ(buy_covering(save, for_three_hearts), BuyResult::locked);
    save.bond.hearts = 3;
    // Nothing is bought between the two checks: the third heart alone turns the wallpaper from
    // locked into owned.
    EXPECT_EQ(covering_state(save, for_three_hearts)->state, CoveringState::State::owned);

    save.album.stickers["f_daisy"] = Date{1};
    EXPECT_FALSE(owns_covering(save, for_two_garden_stickers));
    save.album.stickers["f_pansy"] = Date{1};
    EXPECT_TRUE(owns_covering(save, for_two_garden_stickers));
}

}  // namespace
}  // namespace tuft
