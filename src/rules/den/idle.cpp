#include "rules/den/idle.h"

#include "rules/care.h"

namespace tuft {
namespace {

using enum Trait;
using Kind = Use::Kind;

// What a personality likes more than others do. Things of the den by what the Fip does with them:
constexpr struct {
    Trait trait;
    Kind kind;
    double factor;
} LIKED_USES[] = {
    {sleepy,  Kind::sleep,   2},
    {chaotic, Kind::bat,     1.5},
    {chaotic, Kind::scratch, 1.5},
    {curious, Kind::watch,   2},
    {curious, Kind::tv,      2},
    {curious, Kind::sniff,   2},
    {cuddly,  Kind::knead,   2},
    {cuddly,  Kind::sleep,   1.5},
    {sneaky,  Kind::hide,    2.5},
    {sneaky,  Kind::perch,   1.5},
};

// What it does without any thing; DEN_ACTIVITIES in den/simulation/idle.cpp goes on with it:
constexpr struct {
    std::string_view kind;
    double weight;
    Trait liked_by;
    double factor;
} OWN[] = {
    {"wander", 1.6, chaotic, 2.5},
    {"groom",  1.1, cuddly,  1.5},
    {"nap",    0.7, sleepy,  3},
    {"look",   0.9, curious, 2},
};

constexpr double LOWEST_NEED = 2.5;

double liking(Trait trait, Kind kind) {
    const auto is_row = [&](const auto& row) { return row.trait == trait && row.kind == kind; };
    const auto* found = std::ranges::find_if(LIKED_USES, is_row);
    return found == std::end(LIKED_USES) ? 1 : found->factor;
}

}  // namespace

std::vector<IdleOption> idle_options(const Den& den, const Care& care, Trait trait, const std::optional<IdleOption>& last) {
    const Need lowest = lowest_need(care);
    const bool used = last && last->kind == "use";
    std::vector<IdleOption> options;
    for (int r = 0; r < int(den.rooms.size()); r++)
        for (int i = 0; const DenItem& item : den.rooms[size_t(r)].items) {
            const int index = i++;
            const auto& use = item.id->use;
            if (!use || (used && last->id == item.id)) continue;
            options.push_back({"use", (use->need == lowest ? LOWEST_NEED : 1) * liking(trait, use->kind), r, index, item.id});
        }
    for (const auto& own : OWN)
        if (!last || last->kind != own.kind) options.push_back({own.kind, own.weight * (own.liked_by == trait ? own.factor : 1), 0, 0, {}});
    return options;
}

}  // namespace tuft
