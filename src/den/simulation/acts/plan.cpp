#include "den/simulation/acts/plan.h"

#include <algorithm>

#include "base/numbers.h"

namespace tuft::den {
namespace {

// How long it crouches before a hop. One that is low already needs hardly any time.
double antic(const Step& step, const Step* before) {
    if (step.move.arc == 0) return 0;
    if (step.move.antic) return *step.move.antic;
    if (before && before->pose == FipPose::crouch) return 0.05;
    return step.move.arc < 12 ? 0.06 : 0.12;
}

const Variant& choose(std::span<const Variant> all, const Random& random, const ActContext& context) {
    std::vector<const Variant*> open;
    for (const Variant& variant : all)
        if (!variant.again || context.again) open.push_back(&variant);
    const auto unknown = [&](const Variant* v) { return !v->trick.empty() && std::ranges::find(context.tricks, v->trick) == context.tricks.end(); };
    if (!std::ranges::all_of(open, unknown)) std::erase_if(open, unknown);

    double total = 0;
    for (const Variant* variant : open) total += weight(*variant, context);
    double x = random() * total;
    for (const Variant* variant : open)
        if ((x -= weight(*variant, context)) < 0) return *variant;
    return *open.back();
}

std::vector<PlannedStep> take_steps(std::span<const Step> steps, const Random& random, bool roofed) {
    std::vector<PlannedStep> taken;
    std::vector<bool> done;
    for (const Step& step : steps) {
        const Timing& when = step.timing;
        bool does = when.chance >= 1 || random() < when.chance;
        if (when.tie) does = done[done.size() - size_t(when.tie)];
        if (roofed && step.pose == FipPose::stretch) does = false;
        done.push_back(does);
        if (!does) continue;
        const auto [least, most] = when.times;
        const int times = least == most ? least : int(round_half_up(least + (most - least) * random()));
        const double crouch = antic(step, taken.empty() ? nullptr : taken.back().step);
        for (int copy = 0; copy < times; copy++) taken.push_back({&step, step.secs.draw(random) + crouch, crouch, copy});
    }
    return taken;
}

}  // namespace

double weight(const Variant& variant, const ActContext& context) {
    const WeightFactors& more = variant.weight_factors;
    const double by_mood[] = {1, more.lonely, more.content};
    return variant.weight * more.by(context.trait) * by_mood[size_t(context.mood)];
}

ActPlan make_plan(Act act, const Random& random, double secs, const ActContext& context, std::string_view name) {
    const auto all = variants(act);
    const auto wanted = std::ranges::find(all, name, &Variant::name);
    ActPlan plan{act, wanted != all.end() ? &*wanted : &choose(all, random, context), {}, 0};
    plan.steps = take_steps(plan.variant->steps, random, context.has_roof);

    for (const PlannedStep& step : plan.steps) plan.total += step.secs;
    const auto fills = [](const PlannedStep& step) { return step.step->timing.fill; };
    const auto count = std::ranges::count_if(plan.steps, fills);
    if (plan.total < secs && count) {
        for (PlannedStep& step : plan.steps)
            if (fills(step)) step.secs += (secs - plan.total) / double(count);
        plan.total = secs;
    }
    return plan;
}

}  // namespace tuft::den
