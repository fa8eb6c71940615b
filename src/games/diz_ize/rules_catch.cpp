// Caught, or not: points, words and stars.
#include "base/deterministic_math.h"
#include "games/diz_ize/rules.h"

namespace tuft::diz_ize {

static constexpr double NEAR_MISS = 170;  // a leap that comes down farther away was none

// Tries the paw at dot and twin. A swipe counts for where the dot is, not the paw.
bool DotRun::catches(Vec2 paw, double reach, bool in_swipe) {
    if (!hunting()) return false;
    const double to_dot = dot.free() ? distance(dot.seen(), paw) : 1e9, to_twin = twin ? distance(twin->at, paw) : 1e9;
    if (std::min(to_dot, to_twin) >= reach) return false;
    if (to_dot <= to_twin) catch_dot(paw, in_swipe);
    else catch_twin(paw, in_swipe);
    return true;
}

void DotRun::catch_dot(Vec2 paw, bool in_swipe) {
    const Zone zone = spot_at(in_swipe ? dot.seen() : paw).zone;
    const bool rested = dot.move.rests() || dot.move.trick == Trick::hop;
    if (in_swipe || !dot_may_be(paw)) paw = dot.at;
    dot.at = dot.aim = paw;
    dot.pinned = 0.5;
    if (twin) twin->after_catch = true;
    if (rested) {
        perfect++;
        emit_stars(paw, 8);
    }
    if (upright(zone)) {
        specials.wall++;
        score(paw, "Wall-run!", 1, in_swipe);
    } else if (zone == Zone::back) {
        specials.back++;
        score(paw, "Big leap!", 1, in_swipe);
    } else if (zone == Zone::under) {
        specials.under++;
        score(paw, "Under there!", 1, in_swipe);
    } else {
        static constexpr std::string_view WORDS[] = {"Gotcha!", "Mine!", "Got it…?", "Pounce!"};
        score(paw, WORDS[size_t(random() * std::size(WORDS))], 0, in_swipe);
    }
}

void DotRun::catch_twin(Vec2 paw, bool in_swipe) {
    const bool both = twin->after_catch;
    twin.reset();
    specials.twin++;
    specials.both += both;
    emit_stars(paw, 10);
    score(paw, both ? "Double!" : "Mirror!", both ? 2 : 0, in_swipe);
}

void DotRun::score(Vec2 paw, std::string_view word, int more, bool in_swipe) {
    const int stars_before = stars();
    const bool had_goal = reached_goal();
    caught++;
    best_streak = std::max(best_streak, ++streak);
    const int points = 1 + (streak >= 3) + (streak >= 6) + more;
    biscuits_earned += points;

    const Vec2 above = beside_face({std::clamp((fip.at.x + paw.x) / 2, 70.0, 330.0), fip.above_head().y - (in_swipe ? 14 : 0)});
    effects.add_word(above - Vec2{0, 20}, std::string(word), "#E0565B", true);
    effects.add_word(above + Vec2{streak >= 2 ? 20.0 : 0.0, 0}, "+" + std::to_string(points), "#C98A4E");
    if (streak >= 2) effects.add_word(above - Vec2{20, 0}, "×" + std::to_string(streak), PALETTE.plum);
    for (int i = 0; i < 10; i++) {
        const double angle = TAU * i / 10;
        const Vec2 velocity = {deterministic::cos(angle) * random_between(60, 120),
                               deterministic::sin(angle) * random_between(40, 90) - 40};
        const double size = random_between(2.5, 4);
        effects.add({.at = paw,
                     .velocity = velocity,
                     .size = size,
                     .colour = i % 2 ? Colour("#FFB3B8") : Colour("#FFE0A8"),
                     .life = random_between(0.4, 0.7),
                     .gravity = 500});
    }
    fip.act = Act{.kind = Act::caught, .seconds = 0.55, .in_swipe = in_swipe};
    fip.squash = in_swipe ? 0 : 0.35;
    shake = 2.5;
    human.set_mood(Mood::bliss, 1.3);
    play_sound("catch" + std::to_string(std::min(streak, 8)));
    if (reached_goal() && !had_goal) emit_stars({200, fit.hud_top + 100}, 14);
    if (stars() > stars_before) play_sound("star");
}

void DotRun::missed(Vec2 paw) {
    if (!dot.lit || distance(dot.seen(), paw) >= NEAR_MISS) return;
    misses++;
    if (streak >= 2) effects.add_word(fip.above_head(), "~", PALETTE.lilac_deep, true);
    streak = 0;
    fip.act = Act{.kind = Act::whiff, .seconds = 0.45};
    play_sound("hmm");
}

}  // namespace tuft::diz_ize
