// The catalogue of things, the shop, unlocking, and wallpapers and floors.
#include <gtest/gtest.h>

#include <set>

#include "rules/daily/album_tables.h"
#include "rules/den/catalogue.h"
#include "rules/den/coverings.h"
#include "rules/den/rooms.h"
#include "rules/den/unlocks.h"

namespace tuft {
namespace {

// Returns a save with this number of stars, all of them in one game.
Save save_with_stars(int stars, std::string_view game = "sneak") {
    Save save = new_save(0, 0);
    save.games[game].best = {stars};
    return save;
}
bool has(const std::vector<ThingId>& things, ThingId id) { return std::ranges::count(things, id) == 1; }
bool has(const std::vector<Covering>& coverings, Covering covering) {
    return std::ranges::count(coverings, covering) == 1;
}

TEST(Catalogue, IdsAreUniqueAndFound) {
    std::set<std::string_view> ids;
    for (const Thing& t : DEN_CATALOGUE) {
        EXPECT_TRUE(ids.insert(t.id).second) << t.id << " is in the catalogue twice";
        EXPECT_EQ(ThingId::find(t.id)->text(), t.id);
        EXPECT_TRUE(t.layer != Thing::Layer::wall || t.h == 1) << t.id;
    }
    EXPECT_FALSE(ThingId::find("sofa"));
}

TEST(Album, EveryStickerHasItsPage) {
    std::set<const daily::Sticker*> on_pages;
    for (const daily::AlbumPage& page : daily::album_pages()) {
        for (const daily::Sticker& sticker : page.stickers()) on_pages.insert(&sticker);
        EXPECT_NE(page.keepsake.has_value(), !page.title.empty()) << page.id;
    }
    for (const daily::Sticker& sticker : daily::album_stickers())
        EXPECT_TRUE(on_pages.contains(&sticker)) << sticker.id << " has no page, or isn't next to the other stickers of its page";
    EXPECT_EQ(daily::find_album_page("naps")->stickers().back().id, "nap_bed_laundry");
}

TEST(Unlocks, Labels) {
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
    for (const Thing& t : DEN_CATALOGUE) {
        unlock_label(t.unlock);  // finds the games, stickers and pages that they name
        const bool is_nap_in_house = t.unlock.id.starts_with("nap_h_");
        EXPECT_TRUE(t.unlock.by != Unlock::By::sticker || is_nap_in_house)
            << t.id << " needs another text in the shop than \"Unlocks after a nap in the house\"";
    }
}

TEST(Shop, IsLockedForANewPlayer) {
    const Save save = new_save(0, 0);
    for (ThingId id : things_for_sale()) EXPECT_EQ(shop_entry(id, save).state, ShopEntry::State::locked) << id.text();
    EXPECT_TRUE(new_things(save).empty());
    EXPECT_TRUE(new_coverings(save).empty());
    EXPECT_TRUE(rooms_to_add(save).empty());
    EXPECT_TRUE(owns_covering(save, {CoveringKind::wall, 2}) && owns_covering(save, {CoveringKind::floor, 1}));
    EXPECT_FALSE(owns_covering(save, {CoveringKind::wall, 3}) || owns_covering(save, {CoveringKind::floor, -1}));
}

TEST(Shop, ThingsAreNewUntilTheyAreSeen) {
    Save save = save_with_stars(2);
    EXPECT_TRUE(has(new_things(save), "cushion") && !has(new_things(save), "rug_big") && !has(new_things(save), "toy_yarn"));
    EXPECT_TRUE(has(new_coverings(save), {CoveringKind::floor, 2}));
    EXPECT_FALSE(has(new_coverings(save), {CoveringKind::wall, 3}));
    EXPECT_FALSE(has(new_coverings(save), {CoveringKind::floor, 0}));
    save.inventory.seen.add("cushion");
    save.inventory.seen.add(covering_seen_key({CoveringKind::floor, 2}));
    EXPECT_FALSE(has(new_things(save), "cushion") || has(new_coverings(save), {CoveringKind::floor, 2}));
}

TEST(Shop, FindsWhatAResultUnlocks) {
    const auto by_all_stars = newly_unlocked(save_with_stars(9), 5);
    const auto by_drip_stars = newly_unlocked(save_with_stars(7, "drip"), 7, "drip", 2);
    EXPECT_TRUE(has(by_all_stars, "cat_tree") && has(by_all_stars, "tv_birds") && !has(by_all_stars, "plant_pot") && !has(by_all_stars, "drip_bowl"));
    EXPECT_TRUE(has(by_drip_stars, "drip_bowl") && has(by_drip_stars, "drip_duck") && !has(by_drip_stars, "drip_fountain") && !has(by_drip_stars, "cat_tree"));
    EXPECT_TRUE(newly_unlocked(save_with_stars(7, "drip"), 7).empty());
    Save old = new_save(0, 0);
    old.old_stars["drip"] = 3;  // won in a very old version
    EXPECT_TRUE(is_unlocked(ThingId("drip_bowl")->unlock, old));
}

TEST(Shop, Buying) {
    Save save = save_with_stars(2);
    save.biscuits = 19;
    EXPECT_EQ(buy_item(save, "cushion"), BuyResult::too_few_biscuits);
    EXPECT_EQ(buy_item(save, "rug_big"), BuyResult::locked);
    EXPECT_EQ(buy_item(save, "keep_photo"), BuyResult::locked);
    EXPECT_EQ(buy_item(save, "bed_cave"), BuyResult::locked);
    EXPECT_EQ(save.biscuits, 19);
    save.biscuits = 40;
    EXPECT_EQ(buy_item(save, "cushion"), BuyResult::ok);
    EXPECT_EQ(buy_item(save, "cushion"), BuyResult::ok);
    EXPECT_EQ(save.biscuits, 0);
    EXPECT_EQ(save.inventory.owned["cushion"].earned, 2);
    EXPECT_EQ(shop_entry("cushion", save).state, ShopEntry::State::buy);

    save.album.stickers["nap_h_bed"] = Date{1};
    EXPECT_EQ(buy_item(save, "bed_cave"), BuyResult::too_few_biscuits);

    save = save_with_stars(1, "devuvar_adevad");
    EXPECT_EQ(shop_entry("feather_spring", save).state, ShopEntry::State::free);
    EXPECT_EQ(buy_item(save, "feather_spring"), BuyResult::ok);
    EXPECT_EQ(save.biscuits, 10);
    EXPECT_EQ(buy_item(save, "feather_spring"), BuyResult::owned);
}

TEST(Coverings, AreBoughtOrEarned) {
    constexpr auto wall = CoveringKind::wall, floor = CoveringKind::floor;
    const std::vector<Covering> sold = coverings_for_sale();
    EXPECT_TRUE(has(sold, {floor, 2}) && has(sold, {wall, 8}) && !has(sold, {wall, 0}) && !has(sold, {wall, 4}));
    EXPECT_TRUE(std::ranges::is_sorted(sold, {}, [](Covering covering) { return den_coverings(covering.kind)[size_t(covering.index)].unlock.n; }));

    Save save = save_with_stars(3);
    save.biscuits = 25;
    EXPECT_EQ(buy_covering(save, {wall, 99}), BuyResult::unknown);
    EXPECT_EQ(buy_covering(save, {wall, 0}), BuyResult::owned);
    EXPECT_EQ(buy_covering(save, {wall, 5}), BuyResult::locked);
    EXPECT_FALSE(set_room_covering(save, 0, {wall, 3}));
    EXPECT_EQ(buy_covering(save, {wall, 3}), BuyResult::ok);
    EXPECT_EQ(save.biscuits, 5);
    EXPECT_EQ(buy_covering(save, {floor, 2}), BuyResult::too_few_biscuits);
    EXPECT_TRUE(set_room_covering(save, 0, {wall, 3}));
    EXPECT_EQ(save.den.rooms[0].wall, 3);
    EXPECT_FALSE(set_room_covering(save, 1, {wall, 3}));
    save.biscuits = covering_state(save, {floor, 2})->cost;
    EXPECT_EQ(buy_covering(save, {floor, 2}), BuyResult::ok) << "the player may spend their last biscuits";
    EXPECT_EQ(save.biscuits, 0);
    EXPECT_TRUE(set_room_covering(save, 0, {floor, 2}));
    EXPECT_EQ(save.den.rooms[0].floor, 2);

    save.bond.hearts = 2;
    EXPECT_EQ(buy_covering(save, {wall, 4}), BuyResult::locked);
    save.bond.hearts = 3;
    EXPECT_EQ(covering_state(save, {wall, 4})->state, CoveringState::State::owned);
    save.album.stickers["f_daisy"];
    EXPECT_FALSE(owns_covering(save, {wall, 6}));
    save.album.stickers["f_pansy"];
    EXPECT_TRUE(owns_covering(save, {wall, 6}));
}

}  // namespace
}  // namespace tuft
