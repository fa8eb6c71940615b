/*
 * Builds the weighted list of what the Fip could do next by itself. idle_options() offers the
 * usable things of all rooms first, then the activities that need no thing, and scales each weight
 * by the Fip's trait. Things also gain weight if they raise the lowest need, which is worked out
 * once before the loops. Nothing is drawn at random here: idle_order() does that with the weights.
 */
#include "rules/den/idle.h"

#include "rules/care.h"

namespace tuft {
namespace {

using enum Trait;

// Uses that a Fip with a certain trait likes. `factor` multiplies their weight.
constexpr struct {
    Trait trait;
    Use::Kind kind;
    double factor;
} LIKED_USES[] = {
    {sleepy,  Use::Kind::sleep,   2},
    {chaotic, Use::Kind::bat,     1.5},
    {chaotic, Use::Kind::scratch, 1.5},
    {curious, Use::Kind::watch,   2},
    {curious, Use::Kind::tv,      2},
    {curious, Use::Kind::sniff,   2},
    {cuddly,  Use::Kind::knead,   2},
    {cuddly,  Use::Kind::sleep,   1.5},
    {sneaky,  Use::Kind::hide,    2.5},
    {sneaky,  Use::Kind::perch,   1.5},
};

// Activities that need no thing. `factor` multiplies the weight for a Fip with the trait `liked_by`.
constexpr struct {
    std::string_view kind;
    double weight;
    Trait liked_by;
    double factor;
} FREE_ACTIVITIES[] = {
    {"wander", 1.6, chaotic, 2.5},
    {"groom",  1.1, cuddly,  1.5},
    {"nap",    0.7, sleepy,  3},
    {"look",   0.9, curious, 2},
};

constexpr double LOWEST_NEED_FACTOR = 2.5;  // multiplies the weight of things that raise the Fip's lowest need

// The factors multiply: a sleepy Fip gives a use of kind `sleep` that raises its lowest need 2.5 ×
// 2 = 5, and a use that matches neither gets 1. The first matching row counts.
double use_weight(const Use& use, Trait trait, Need lowest) {
    const auto is_liked = [&](const auto& row) { return row.trait == trait && row.kind == use.kind; };
    const auto* liked = std::ranges::find_if(LIKED_USES, is_liked);
    const double need_factor = use.need == lowest ? LOWEST_NEED_FACTOR : 1;
    const double liking_factor = liked == std::end(LIKED_USES) ? 1 : liked->factor;
    return need_factor * liking_factor;
}

}  // namespace

std::vector<IdleOption> idle_options(const Den& den, const Care& care, Trait trait,
                                     const std::optional<IdleOption>& last) {
    const Need lowest = lowest_need(care);
    const bool used_thing_last = last && last->kind == "use";
    std::vector<IdleOption> options;
    for (int r = 0; r < int(den.rooms.size()); r++) {
        const std::vector<DenItem>& items = den.rooms[size_t(r)].items;
        for (int i = 0; i < int(items.size()); i++) {
            const ThingId id = items[size_t(i)].id;
            const bool is_last_thing = used_thing_last && last->id == id;
            if (!id->use || is_last_thing) continue;
            const double weight = use_weight(*id->use, trait, lowest);
            // Room and index point into `den` as it is now, so the option goes stale when things
            // are added, removed or reordered.
            options.push_back({.kind = "use", .weight = weight, .room = r, .item_index = i, .id = id});
        }
    }
    for (const auto& activity : FREE_ACTIVITIES) {
        if (last && last->kind == activity.kind) continue;
        const double factor = activity.liked_by == trait ? activity.factor : 1;
        options.push_back({.kind = activity.kind, .weight = activity.weight * factor, .id = {}});
    }
    // Never empty: at most one of the four free activities is left out, even in a den without
    // things.
    return options;
}

}  // namespace tuft
