#include <gtest/gtest.h>

#include "den/simulation/acts/player.h"
#include "rules/den/catalogue.h"

namespace tuft::den {
namespace {

// Random generators that always return the same number
const Random HALF = [] { return 0.5; };
Random always(double x) {
    return [x] { return x; };
}

std::vector<std::string_view> step_names(const ActPlan& plan) {
    std::vector<std::string_view> all;
    for (const PlannedStep& step : plan.steps) all.push_back(step.step->name);
    return all;
}
const PlannedStep& find_step(const ActPlan& plan, std::string_view name) {
    return *std::ranges::find(plan.steps, name, [](const PlannedStep& s) { return s.step->name; });
}

// The times of all variants, in the middle of each random range
TEST(Acts, EachVariantTakesItsTime) {
    const struct {
        std::string_view act;
        std::vector<double> secs;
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
            const std::string_view name = variants(act)[i].name;
            EXPECT_NEAR(make_plan(act, HALF, 0, {}, name).total_secs, row.secs[i], 1e-9) << row.act << " " << name;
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
    EXPECT_EQ(act_for_thing("moon_lamp"), Act::sit) << "it has no use";
    for (const ThingId id : ALL_THINGS)
        if (act_for_thing(id) == Act::bed) {
            EXPECT_TRUE(spot_offset(id, Spot::rim) && spot_offset(id, Spot::nest)) << id.text();
        }
}

TEST(Acts, ChanceChoosesTheSteps) {
    // The steps "hide" and "pop_up" are tied to "duck", whatever their own chance.
    int draws = 0;
    const auto low_for_duck = [&] {
        draws++;
        return draws == 2 ? 0.1 : 0.9;  // the second number is for the step "duck"
    };
    const ActPlan all = make_plan(Act::box, low_for_duck, 0, {}, "hop_in");
    EXPECT_EQ(std::ranges::count(step_names(all), "pop_up"), 1);
    const ActPlan none = make_plan(Act::box, always(0.9), 0, {}, "hop_in");
    EXPECT_EQ(std::ranges::count(step_names(none), "hide") + std::ranges::count(step_names(none), "pop_up"), 0);

    for (const auto& [draw, bats] : {std::pair{0.2, 2}, {0.5, 3}, {0.8, 4}}) {
        const ActPlan plan = make_plan(Act::feather, always(draw), 0, {}, "pounce");
        EXPECT_EQ(std::ranges::count(step_names(plan), "bat"), bats) << draw;
    }

    // The crouch before a hop is shorter if the Fip crouches already, or if the hop is low.
    EXPECT_DOUBLE_EQ(find_step(make_plan(Act::feather, HALF, 0, {}, "pounce"), "pounce").crouch_secs, 0.05);
    EXPECT_DOUBLE_EQ(find_step(make_plan(Act::tree, HALF, 0, {}, "levels"), "hop_base").crouch_secs, 0.12);
    EXPECT_DOUBLE_EQ(find_step(make_plan(Act::tree, HALF, 0, {}, "climb"), "scramble").crouch_secs, 0.06);
}

TEST(Acts, TricksMoodAndTapsAffectTheChoice) {
    // Returns the share of random numbers with which the variant is chosen.
    const auto share_of = [](Act act, const ActContext& context, std::string_view name) {
        int count = 0;
        for (double x = 0.0005; x < 1; x += 0.001) count += make_plan(act, always(x), 0, context).variant->name == name;
        return count / 1000.0;
    };
    EXPECT_EQ(share_of(Act::ball, {}, "kick_bunny"), 0) << "not learned yet";
    EXPECT_NEAR(share_of(Act::ball, {.tricks = {"bunny_kicks"}}, "kick_bunny"), 2 / 6.0, 0.002);
    EXPECT_EQ(make_plan(Act::ball, HALF, 0, {}, "kick_bunny").variant->name, "kick_bunny") << "asked for by name";

    EXPECT_EQ(share_of(Act::self_tap, {}, "swat"), 0) << "only for a repeated tap";
    EXPECT_GT(share_of(Act::self_tap, {.tapped_again = true}, "swat"), 0);
    EXPECT_GT(share_of(Act::self_tap, {.trait = Trait::chaotic}, "happy_hop"),
              1.6 * share_of(Act::self_tap, {.trait = Trait::sneaky}, "happy_hop"));
    EXPECT_GT(share_of(Act::self_tap, {.mood = Mood::lonely}, "head_bump"),
              1.4 * share_of(Act::self_tap, {}, "head_bump"));
}

TEST(Acts, StepsThatFillTimeAreExtended) {
    const ActPlan plan = make_plan(Act::eat, HALF, 10, {});
    EXPECT_DOUBLE_EQ(plan.total_secs, 10);
    EXPECT_DOUBLE_EQ(find_step(plan, "eat").secs, 3 + 10 - 3.6);
    EXPECT_NEAR(make_plan(Act::bed, HALF, 7, {}, "nest").total_secs, 8.97, 1e-9) << "a plan is never shortened";
}

// Plays a plan to its end. Returns the times, from the beginning of the named step, at which its reaction was due.
std::vector<double> reaction_times(ActPlayer& player, std::string_view name) {
    std::vector<double> at;
    while (!player.is_done()) {
        const auto due = player.advance(0.01);
        if (due.reaction && player.step().name == name) at.push_back(player.t);
        if (due.step_ended) player.next();
    }
    return at;
}

TEST(Acts, CuesAreDueOnTime) {
    ActPlayer scratching(make_plan(Act::scratch, HALF, 0, {}, "scratch"));
    const auto scratches = reaction_times(scratching, "scratch");
    ASSERT_GE(scratches.size(), 3u);
    EXPECT_NEAR(scratches[0], 0.11, 0.011) << "the first beat comes after half the time";
    EXPECT_NEAR(scratches[1] - scratches[0], 0.22, 0.011);

    // The feather is hit at three quarters of the flight, not of the crouch and the flight.
    ActPlayer pouncing(make_plan(Act::feather, HALF, 0, {}, "pounce"));
    const auto hits = reaction_times(pouncing, "pounce");
    ASSERT_EQ(hits.size(), 1u);
    EXPECT_NEAR(hits[0], 0.05 + 0.75 * 0.4, 0.011);
}

}  // namespace
}  // namespace tuft::den
