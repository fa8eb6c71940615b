#include "rules/daily/bond.h"

#include "rules/daily/album.h"

namespace tuft::daily {

int hearts_for(double points) {
    return int(std::ranges::find_if(PERKS, [points](const Perk& perk) { return perk.points > points; }) - PERKS.begin());
}

std::vector<std::string> known_tricks(const Save& save) {
    std::vector<std::string> tricks = save.bond.tricks;
    for (int heart = 1; heart <= hearts_for(save.bond.points); heart++) {
        const std::string_view trick = PERKS[size_t(heart - 1)].trick;
        if (!trick.empty() && std::ranges::find(tricks, trick) == tricks.end()) tricks.emplace_back(trick);
    }
    return tricks;
}

BondInfo bond_info(const Save& save) {
    BondInfo info{.hearts = hearts_for(save.bond.points), .points = save.bond.points};
    const int from = info.hearts > 0 ? PERKS[size_t(info.hearts - 1)].points : 0;
    info.next_heart_points = info.points - from;
    info.next_heart_cost = info.hearts < info.max_hearts ? PERKS[size_t(info.hearts)].points - from : 0;
    info.next_heart_fill = info.next_heart_cost > 0 ? info.next_heart_points / info.next_heart_cost : 1;
    return info;
}

void add_bond_points(Save& save, Time time, int points, Outcome& out) {
    if (points <= 0) return;
    Bond& bond = save.bond;
    bond.points += points;
    out.bond_points += points;
    for (const int reached = hearts_for(bond.points); bond.hearts < reached;) {
        const Perk& perk = PERKS[size_t(bond.hearts)];
        out.hearts.push_back(++bond.hearts);
        if (perk.keepsake) give_keepsake(save, *perk.keepsake, out);
        else if (std::ranges::find(bond.tricks, perk.trick) == bond.tricks.end()) bond.tricks.emplace_back(perk.trick);
        // There are stickers for the 1st, 6th and 12th.
        add_sticker(save, time, "heart_" + std::to_string(bond.hearts), out);
    }
}

}  // namespace tuft::daily
