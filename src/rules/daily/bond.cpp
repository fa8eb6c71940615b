#include "rules/daily/bond.h"

#include "rules/daily/album.h"

namespace tuft::daily {

static bool contains(const std::vector<std::string>& tricks, std::string_view trick) {
    return std::ranges::find(tricks, trick) != tricks.end();
}

int hearts_for(double points) {
    const auto next_heart = std::ranges::find_if(PERKS, [points](const Perk& perk) { return perk.points > points; });
    return int(next_heart - PERKS.begin());
}

// The save lists each trick when the Fip learns it. Tricks that are missing from the list are found by the points.
std::vector<std::string> known_tricks(const Save& save) {
    std::vector<std::string> tricks = save.bond.tricks;
    const int hearts = hearts_for(save.bond.points);
    for (int i = 0; i < hearts; i++) {
        const std::string_view trick = PERKS[size_t(i)].trick;
        if (!trick.empty() && !contains(tricks, trick)) tricks.emplace_back(trick);
    }
    return tricks;
}

BondInfo bond_info(const Save& save) {
    BondInfo info{.hearts = hearts_for(save.bond.points), .points = save.bond.points};
    const int points_before = info.hearts > 0 ? PERKS[size_t(info.hearts - 1)].points : 0;
    info.next_heart_points = info.points - points_before;
    if (info.hearts == info.max_hearts) {
        info.next_heart_fill = 1;
        return info;
    }
    info.next_heart_cost = PERKS[size_t(info.hearts)].points - points_before;
    info.next_heart_fill = info.next_heart_points / info.next_heart_cost;
    return info;
}

static void fill_next_heart(Save& save, Time time, Outcome& out) {
    Bond& bond = save.bond;
    const Perk& perk = PERKS[size_t(bond.hearts)];
    bond.hearts++;
    out.hearts.push_back(bond.hearts);
    if (perk.keepsake) give_keepsake(save, *perk.keepsake, out);
    else if (!contains(bond.tricks, perk.trick)) bond.tricks.emplace_back(perk.trick);
    // Only the first, the sixth and the twelfth heart have a sticker. For the others, this call does nothing.
    add_sticker(save, time, "heart_" + std::to_string(bond.hearts), out);
}

void add_bond_points(Save& save, Time time, int points, Outcome& out) {
    if (points <= 0) return;
    save.bond.points += points;
    out.bond_points += points;
    const int hearts = hearts_for(save.bond.points);
    while (save.bond.hearts < hearts) fill_next_heart(save, time, out);
}

}  // namespace tuft::daily
