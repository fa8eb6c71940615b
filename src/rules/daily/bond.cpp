#include "rules/daily/bond.h"

#include "rules/daily/album.h"

namespace tuft::daily {

int hearts_for(double points) {
    return int(std::ranges::find_if(PERKS, [points](const Perk& perk) { return perk.at > points; }) - PERKS.begin());
}

std::vector<std::string> tricks(const Save& save) {
    std::vector<std::string> tricks = save.bond.tricks;
    for (int heart = 1; heart <= hearts_for(save.bond.points); heart++) {
        const std::string_view trick = PERKS[size_t(heart - 1)].trick;
        if (!trick.empty() && std::ranges::find(tricks, trick) == tricks.end()) tricks.emplace_back(trick);
    }
    return tricks;
}

BondInfo bond_info(const Save& save) {
    BondInfo info{.hearts = hearts_for(save.bond.points), .points = save.bond.points};
    const int from = info.hearts > 0 ? PERKS[size_t(info.hearts - 1)].at : 0;
    info.into = info.points - from;
    info.need = info.hearts < info.max ? PERKS[size_t(info.hearts)].at - from : 0;
    info.frac = info.need > 0 ? info.into / info.need : 1;
    return info;
}

void add_bond_points(Save& save, Time time, int points, Outcome& out) {
    if (points <= 0) return;
    Bond& bond = save.bond;
    bond.points += points;
    out.bond += points;
    for (const int reached = hearts_for(bond.points); bond.hearts < reached;) {
        const Perk& perk = PERKS[size_t(bond.hearts)];
        out.hearts.push_back(++bond.hearts);
        if (perk.keep) give_keepsake(save, *perk.keep, out);
        else if (std::ranges::find(bond.tricks, perk.trick) == bond.tricks.end()) bond.tricks.emplace_back(perk.trick);
        // There are stickers for the 1st, 6th and 12th.
        add_sticker(save, time, "heart_" + std::to_string(bond.hearts), out);
    }
}

}  // namespace tuft::daily
