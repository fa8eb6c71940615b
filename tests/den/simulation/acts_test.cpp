// Tests of the Fip's activities: how their steps are planned, and when things react to them.
#include <gtest/gtest.h>

#include "den/simulation/acts/playback.h"
#include "rules/den/catalogue.h"

namespace tuft::den {
namespace {

// Returns a random generator that always returns the same number.
Random always(double number) {
    return [number] { return number; };
}
// With this random generator, every random duration is in the middle of its range.
const Random HALF = always(0.5);

// Returns a plan for a variant of an activity. `random` decides which optional steps it has, and how long they take.
ActPlan plan_variant(Act act, std::string_view variant, const Random& random = HALF, double min_secs = 0) {
    const ActContext new_player{};
    return make_plan(act, random, min_secs, new_player, variant);
}
int step_count(const ActPlan& plan, std::string_view name) {
    return int(std::ranges::count(plan.steps, name, [](const PlannedStep& step) { return step.step->name; }));
}
const PlannedStep& find_step(const ActPlan& plan, std::string_view name) {
    return *std::ranges::find(plan.steps, name, [](const PlannedStep& step) { return step.step->name; });
}

TEST(Acts, EachVariantTakesItsTime) {
    const struct {
        std::string_view act;
        std::vector<double> secs;  // for each variant, in the order of the activity's table
    } ROWS[] = {
        {"feather", {4.55, 3.95, 5.27}}, {"ribbon", {3.37, 3.75}},   {"ball", {4.095, 3.52, 3.0}}, {"box", {7.105, 4.78}}, {"bed", {8.97, 5.52}},
        {"tree", {5.69, 4.17, 4.38}},    {"window", {5.61, 4.3}},    {"scratch", {3.25, 2.75}},    {"eat", {3.6}},         {"drink", {3.0, 3.7}},
        {"rug", {3.2, 2.75, 2.3}},       {"catnip", {3.4}},          {"plant", {2.2, 2.2}},        {"tv", {3.0, 3.2}},     {"sit", {2}},
        {"self_tap", {2.48, 1.89, 1.6, 1.5, 2.2, 1.94}},             {"self_sprawl", {5.15}},
    };
    for (const auto& row : ROWS) {
        const Act act = find_act(row.act).value();
        ASSERT_GE(variants(act).size(), row.secs.size()) << row.act;
        for (size_t i = 0; i < row.secs.size(); i++) {
            const std::string_view variant = variants(act)[i].name;
            EXPECT_NEAR(plan_variant(act, variant).total_secs, row.secs[i], 1e-9) << row.act << " " << variant;
        }
    }
}

TEST(Acts, EachThingHasAnActivity) {
    EXPECT_EQ(act_for_thing("tv_birds"), Act::tv);
    EXPECT_EQ(act_for_thing("pot_catnip"), Act::catnip);
    EXPECT_EQ(act_for_thing("pot_catgrass"), Act::plant);
    EXPECT_EQ(act_for_thing("laser_toy"), Act::ribbon);
    EXPECT_EQ(act_for_thing("wand_stand"), Act::feather);
    EXPECT_EQ(act_for_thing("fish_dish"), Act::eat);
    EXPECT_EQ(act_for_thing("rain_window"), Act::window);
    EXPECT_EQ(act_for_thing("moon_lamp"), Act::sit) << "the Fip sits beside things that have no use";
    for (const ThingId id : ALL_THINGS) {
        if (act_for_thing(id) != Act::bed) continue;
        EXPECT_TRUE(spot_offset(id, Spot::rim) && spot_offset(id, Spot::nest)) << id.text();
    }
}

// Chance decides whether a Fip in a box ducks. If it does, it always hides and pops up again.
TEST(Acts, FipOnlyPopsUpInABoxIfItHasDucked) {
    constexpr double YES = 0.1, NO = 0.9;  // a step is done if its random number is below its chance
    int draws = 0;
    const auto only_duck = [&] {
        draws++;
        const bool decides_about_duck = draws == 2;
        return decides_about_duck ? YES : NO;
    };
    const ActPlan with_duck = plan_variant(Act::box, "hop_in", only_duck);
    EXPECT_EQ(step_count(with_duck, "pop_up"), 1);
    const ActPlan without_duck = plan_variant(Act::box, "hop_in", always(NO));
    EXPECT_EQ(step_count(without_duck, "hide") + step_count(without_duck, "pop_up"), 0);
}

TEST(Acts, FipBatsTheFeatherTwoToFourTimes) {
    for (const auto& [random_number, bats] : {std::pair{0.2, 2}, {0.5, 3}, {0.8, 4}}) {
        const ActPlan plan = plan_variant(Act::feather, "pounce", always(random_number));
        EXPECT_EQ(step_count(plan, "bat"), bats) << random_number;
    }
}

TEST(Acts, TheCrouchBeforeAHopIsShorterIfTheFipCrouchesAlreadyOrHopsLow) {
    const auto crouch_secs = [](Act act, std::string_view variant, std::string_view step) {
        return find_step(plan_variant(act, variant), step).crouch_secs;
    };
    EXPECT_DOUBLE_EQ(crouch_secs(Act::tree, "levels", "hop_base"), 0.12) << "the usual time";
    EXPECT_DOUBLE_EQ(crouch_secs(Act::feather, "pounce", "pounce"), 0.05) << "the Fip crouches already";
    EXPECT_DOUBLE_EQ(crouch_secs(Act::tree, "climb", "scramble"), 0.06) << "a low hop";
}

// Returns the probability that the Fip chooses a variant, 0 to 1.
double probability(Act act, const ActContext& context, std::string_view variant) {
    int count = 0;
    for (double x = 0.0005; x < 1; x += 0.001) {
        const ActPlan plan = make_plan(act, always(x), 0, context);
        if (plan.variant->name == variant) count++;
    }
    return count / 1000.0;
}

TEST(Acts, TheFipHasToLearnATrickBeforeItChoosesIt) {
    EXPECT_EQ(probability(Act::ball, {}, "kick_bunny"), 0);
    constexpr double WEIGHT_OF_KICKS = 2, WEIGHT_OF_ALL_VARIANTS = 6;
    EXPECT_NEAR(probability(Act::ball, {.tricks = {"bunny_kicks"}}, "kick_bunny"),
                WEIGHT_OF_KICKS / WEIGHT_OF_ALL_VARIANTS, 0.002);
    EXPECT_EQ(plan_variant(Act::ball, "kick_bunny").variant->name, "kick_bunny")
        << "a variant that is requested by its name needs no trick";
}

TEST(Acts, TheFipOnlySwatsAfterARepeatedTap) {
    EXPECT_EQ(probability(Act::self_tap, {}, "swat"), 0);
    EXPECT_GT(probability(Act::self_tap, {.tapped_again = true}, "swat"), 0);
}

TEST(Acts, TheResponseToATapDependsOnTraitAndMood) {
    EXPECT_GT(probability(Act::self_tap, {.trait = Trait::chaotic}, "happy_hop"),
              1.6 * probability(Act::self_tap, {.trait = Trait::sneaky}, "happy_hop"));
    EXPECT_GT(probability(Act::self_tap, {.mood = Mood::lonely}, "head_bump"),
              1.4 * probability(Act::self_tap, {}, "head_bump"));
}

TEST(Acts, OnlyStepsThatFillTimeAreExtended) {
    constexpr double USUAL_SECS = 3.6, USUAL_EATING_SECS = 3, LONGER_SECS = 10;
    const ActPlan meal = make_plan(Act::eat, HALF, LONGER_SECS, {});
    EXPECT_DOUBLE_EQ(meal.total_secs, LONGER_SECS);
    EXPECT_DOUBLE_EQ(find_step(meal, "eat").secs, USUAL_EATING_SECS + LONGER_SECS - USUAL_SECS);

    constexpr double USUAL_NAP_SECS = 8.97, SHORTER_SECS = 7;
    EXPECT_NEAR(plan_variant(Act::bed, "nest", HALF, SHORTER_SECS).total_secs, USUAL_NAP_SECS, 1e-9)
        << "a plan is never shortened";
}

// Plays a plan to its end. Returns when the thing reacts during the named step, in seconds since that step began.
std::vector<double> reaction_times(ActPlayback playback, std::string_view step_name) {
    constexpr double STEP_SECS = 0.01;
    std::vector<double> times;
    while (!playback.is_done()) {
        const ActPlayback::Due due = playback.advance(STEP_SECS);
        if (due.reaction && playback.step().name == step_name) times.push_back(playback.t);
        if (due.step_ended) playback.next();
    }
    return times;
}

TEST(Acts, ThingsReactOnTime) {
    constexpr double TOLERANCE = 0.011;  // a little more than STEP_SECS in reaction_times()
    constexpr double SECS_BETWEEN_SCRATCHES = 0.22;
    const std::vector<double> scratches = reaction_times(ActPlayback(plan_variant(Act::scratch, "scratch")), "scratch");
    ASSERT_GE(scratches.size(), 3u);
    EXPECT_NEAR(scratches[0], SECS_BETWEEN_SCRATCHES / 2, TOLERANCE) << "the first scratch has to come twice as soon";
    EXPECT_NEAR(scratches[1] - scratches[0], SECS_BETWEEN_SCRATCHES, TOLERANCE);

    // The Fip hits the feather after three quarters of its flight. The crouch before the flight doesn't count.
    constexpr double CROUCH_SECS = 0.05, FLIGHT_SECS = 0.4;
    const std::vector<double> hits = reaction_times(ActPlayback(plan_variant(Act::feather, "pounce")), "pounce");
    ASSERT_EQ(hits.size(), 1u);
    EXPECT_NEAR(hits[0], CROUCH_SECS + 0.75 * FLIGHT_SECS, TOLERANCE);
}

}  // namespace
}  // namespace tuft::den
