// Catches and near misses: their score, and their words, sparks and sounds.
#include "base/deterministic_math.h"
#include "games/diz_ize/rules.h"

namespace tuft::diz_ize {

// A leap or swipe that ends farther than this from the dot doesn't count as a miss, because the player may not have
// aimed at the dot.
static constexpr double MAX_NEAR_MISS = 170;
static constexpr double PINNED_SECONDS = 0.5;  // time for which the Fip holds a dot under its paw

static constexpr Colour WORD_RED = "#E0565B", BISCUIT_BROWN = "#C98A4E";

// Returns which of the two dots is nearer to a point, or nullopt if neither is within the radius.
std::optional<WhichDot> DotRun::dot_within(double radius, Vec2 point) const {
    constexpr double NONE = 1e9;
    const double to_dot = dot.is_free() ? distance(dot.shown_at(), point) : NONE;
    const double to_twin = twin ? distance(twin->at, point) : NONE;
    if (std::min(to_dot, to_twin) >= radius) return {};
    return to_dot <= to_twin ? WhichDot::dot : WhichDot::twin;
}

// Catches the dot or its twin, if one is near the paw. Returns whether the Fip has caught one.
bool DotRun::try_catch(Vec2 paw, double radius, CatchBy how) {
    if (!is_hunting()) return false;
    const std::optional<WhichDot> which = dot_within(radius, paw);
    if (!which) return false;
    if (*which == WhichDot::dot) catch_dot(paw, how);
    else catch_twin(paw, how);
    return true;
}

void DotRun::catch_dot(Vec2 paw, CatchBy how) {
    // A leap catches the dot where the paw lands. A swipe catches it where the dot is.
    const Zone zone = target_at(how == CatchBy::swipe ? dot.shown_at() : paw).zone;
    const bool is_perfect = dot.move.is_resting() || dot.move.trick == Trick::hop;

    const bool paw_moves_dot = how == CatchBy::leap && is_free_for_dot(paw);
    const Vec2 caught_at = paw_moves_dot ? paw : dot.at;
    dot.at = dot.aim = caught_at;
    dot.pinned_seconds_left = PINNED_SECONDS;
    if (twin) twin->dot_was_caught = true;
    if (is_perfect) {
        perfect_catches++;
        emit_stars(caught_at, 8);
    }

    if (is_vertical(zone)) {
        special_catches.wall++;
        score_catch(caught_at, how, "Wall-run!", 1);
    } else if (zone == Zone::sofa_back) {
        special_catches.sofa_back++;
        score_catch(caught_at, how, "Big leap!", 1);
    } else if (zone == Zone::under_table) {
        special_catches.under_table++;
        score_catch(caught_at, how, "Under there!", 1);
    } else {
        static constexpr std::string_view WORDS[] = {"Gotcha!", "Mine!", "Got it…?", "Pounce!"};
        const size_t word = size_t(random() * std::size(WORDS));
        score_catch(caught_at, how, WORDS[word], 0);
    }
}

void DotRun::catch_twin(Vec2 paw, CatchBy how) {
    const bool is_double = twin->dot_was_caught;
    twin.reset();
    special_catches.twin++;
    if (is_double) special_catches.both_dots++;
    emit_stars(paw, 10);
    if (is_double) score_catch(paw, how, "Double!", 2);
    else score_catch(paw, how, "Mirror!", 0);
}

// Counts a catch, and celebrates it. `bonus` is the number of additional biscuits.
void DotRun::score_catch(Vec2 paw, CatchBy how, std::string_view word, int bonus) {
    const int stars_before = stars();
    const bool had_reached_goal = reached_goal();
    const int biscuits = count_catch(bonus);
    show_catch_words(paw, how, word, biscuits);
    emit_catch_sparks(paw);

    fip.action = Action{.kind = Action::caught, .seconds = 0.55, .caught_by = how};
    fip.squash = how == CatchBy::swipe ? 0 : 0.35;
    shake = 2.5;
    human.set_mood(Mood::delighted, 1.3);
    play_sound("catch" + std::to_string(std::min(streak, 8)));

    if (reached_goal() && !had_reached_goal) emit_stars({200, fit.hud_top + 100}, 14);
    if (stars() > stars_before) play_sound("star");
}

// Counts a catch and the biscuits for it. Returns the number of these biscuits.
int DotRun::count_catch(int bonus) {
    caught++;
    streak++;
    best_streak = std::max(best_streak, streak);
    const int streak_bonus = (streak >= 3) + (streak >= 6);
    const int biscuits = 1 + streak_bonus + bonus;
    biscuits_earned += biscuits;
    return biscuits;
}

// Shows the word for the catch above the Fip, and below it the biscuits and the length of the streak.
void DotRun::show_catch_words(Vec2 paw, CatchBy how, std::string_view word, int biscuits) {
    const double x = std::clamp((fip.at.x + paw.x) / 2, 70.0, 330.0);
    const double raised = how == CatchBy::swipe ? 14 : 0;
    const Vec2 at = clear_of_human_face({x, fip.above_head().y - raised});
    const bool shows_streak = streak >= 2;
    const Vec2 biscuits_at = at + Vec2{shows_streak ? 20.0 : 0.0, 0};
    effects.add_word(at - Vec2{0, 20}, std::string(word), WORD_RED, true);
    effects.add_word(biscuits_at, "+" + std::to_string(biscuits), BISCUIT_BROWN);
    if (shows_streak) effects.add_word(at - Vec2{20, 0}, "×" + std::to_string(streak), PALETTE.plum);
}

void DotRun::emit_catch_sparks(Vec2 paw) {
    constexpr int SPARKS = 10;
    for (int i = 0; i < SPARKS; i++) {
        const double angle = TAU * i / SPARKS;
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
}

// Counts a miss and ends the streak, if the paw came down near the dot.
void DotRun::count_near_miss(Vec2 paw) {
    const bool is_near_miss = dot.is_lit && distance(dot.shown_at(), paw) < MAX_NEAR_MISS;
    if (!is_near_miss) return;
    misses++;
    if (streak >= 2) effects.add_word(fip.above_head(), "~", PALETTE.lilac_deep, true);
    streak = 0;
    fip.action = Action{.kind = Action::missed, .seconds = 0.45};
    play_sound("hmm");
}

}  // namespace tuft::diz_ize
