/*
 * Turns an activity into a fixed list of timed steps. make_plan() takes the named variant or draws
 * one by weight, settles chances, repeats and durations row by row, and then stretches the result
 * to the wanted length. The random choices are all made here, so playing a plan needs none. The
 * plan points into the tables of steps instead of copying them.
 */
#include "den/simulation/acts/plan.h"

#include <algorithm>

#include "base/numbers.h"

namespace tuft::den {
namespace {

// Returns how long the Fip crouches before the step's hop, in seconds. Returns 0 if the step has no hop.
double crouch_secs_before(const Step& step, const Step* previous) {
    constexpr double LOW_HOP = 12;  // height in units below which a short crouch is enough
    constexpr double CROUCHING_ALREADY_SECS = 0.05, LOW_HOP_SECS = 0.06, HIGH_HOP_SECS = 0.12;
    if (step.move.hop == 0) return 0;
    // A crouch given in the table wins over the rules below, but it counts for nothing in a step
    // without a hop.
    if (step.move.crouch) return *step.move.crouch;
    // `previous` is the last planned step, so a skipped row in between doesn't count.
    if (previous && previous->pose == FipPose::crouch) return CROUCHING_ALREADY_SECS;
    return step.move.hop < LOW_HOP ? LOW_HOP_SECS : HIGH_HOP_SECS;
}

double weight_of(const Variant& variant, const ActContext& context) {
    const WeightFactors& factors = variant.weight_factors;
    // Indexed by Mood, so the order must match the enum. For a lonely, cuddly Fip, "head_bump"
    // weighs 2.5 × 2 × 2.2 = 11.
    const double by_mood[] = {1, factors.lonely, factors.content};
    return variant.weight * factors.for_trait(context.trait) * by_mood[size_t(context.mood)];
}

const Variant& choose_variant(std::span<const Variant> all, const Random& random, const ActContext& context) {
    std::vector<const Variant*> possible;
    for (const Variant& variant : all)
        if (!variant.for_repeated_tap || context.tapped_again) possible.push_back(&variant);
    const auto is_unknown_trick = [&](const Variant* variant) {
        return !variant->trick.empty() && std::ranges::find(context.tricks, variant->trick) == context.tricks.end();
    };
    // Tricks not yet learned drop out, unless that would leave nothing to choose.
    if (!std::ranges::all_of(possible, is_unknown_trick)) std::erase_if(possible, is_unknown_trick);

    double total = 0;
    for (const Variant* variant : possible) total += weight_of(*variant, context);
    // With weights 3, 2 and 1 and a draw of 0.6, this starts at 3.6. The first variant leaves 0.6,
    // and the second takes it below 0 and is chosen.
    double remaining_weight = random() * total;
    for (const Variant* variant : possible) {
        remaining_weight -= weight_of(*variant, context);
        if (remaining_weight < 0) return *variant;
    }
    // Reached if rounding leaves a remainder of 0 or more. `possible` must not be empty.
    return *possible.back();
}

std::vector<PlannedStep> choose_steps(std::span<const Step> steps, const Random& random, bool has_roof) {
    std::vector<PlannedStep> planned;
    std::vector<bool> chosen_so_far;  // for each step of the table up to now: whether it is done
    for (const Step& step : steps) {
        const Timing& timing = step.timing;
        bool is_chosen = timing.chance >= 1 || random() < timing.chance;
        if (timing.same_choice_as_steps_back) {
            // Skipped steps are recorded too, so counting back follows the rows of the table. It
            // must not go past the first row.
            const size_t earlier_step = chosen_so_far.size() - size_t(timing.same_choice_as_steps_back);
            is_chosen = chosen_so_far[earlier_step];
        }
        // Comes before the record, so a step tied to this one is skipped as well.
        if (has_roof && step.pose == FipPose::stretch) is_chosen = false;
        chosen_so_far.push_back(is_chosen);
        if (!is_chosen) continue;

        const auto [min, max] = timing.repeats;
        // Rounding makes the ends of a range rarer: for 2 to 4, the chances are 1/4, 1/2 and 1/4.
        const int repeats = min == max ? min : int(round_half_up(min + (max - min) * random()));
        const double crouch_secs = crouch_secs_before(step, planned.empty() ? nullptr : planned.back().step);
        for (int repeat = 0; repeat < repeats; repeat++) {
            const double secs = step.secs.choose(random) + crouch_secs;
            planned.push_back({.step = &step, .secs = secs, .crouch_secs = crouch_secs, .repeat = repeat});
        }
    }
    return planned;
}

// Makes the plan take at least `min_secs`. If it is too short, extends each step with Timing::fills_time by the same
// amount.
void extend(ActPlan& plan, double min_secs) {
    const auto fills_time = [](const PlannedStep& step) { return step.step->timing.fills_time; };
    const auto count = std::ranges::count_if(plan.steps, fills_time);
    // Without a step to stretch, the plan stays shorter than asked.
    if (plan.total_secs >= min_secs || count == 0) return;
    for (PlannedStep& step : plan.steps)
        if (fills_time(step)) step.secs += (min_secs - plan.total_secs) / double(count);
    // Set after the loop, which still needs the old total.
    plan.total_secs = min_secs;
}

}  // namespace

ActPlan make_plan(Act act, const Random& random, double min_secs, const ActContext& context, std::string_view name) {
    const auto all = variants(act);
    const auto named = std::ranges::find(all, name, &Variant::name);
    ActPlan plan;
    plan.act = act;
    // An unknown name falls back to the draw. A known one skips the checks for tricks and repeated
    // taps.
    plan.variant = named != all.end() ? &*named : &choose_variant(all, random, context);
    plan.steps = choose_steps(plan.variant->steps, random, context.has_roof);
    for (const PlannedStep& step : plan.steps) plan.total_secs += step.secs;
    extend(plan, min_secs);
    return plan;
}

}  // namespace tuft::den
