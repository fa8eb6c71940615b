#include "games/bedtime_biscuits/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::bedtime_biscuits {
namespace {

struct Night : Played<LullabyRun> {
    using Played::Played;
    explicit Night(int level) : Played({.level_index = level}) {}

    // A touch so many seconds after the last frame.
    void knead(double later = 0) {
        touch(TouchPhase::down, {.finger = 1, .at = {200, 420}, .seconds_after_step = later});
        touch(TouchPhase::up, {.finger = 1, .at = {200, 420}});
    }
    // Plays to the frame before a moment of the song, and kneads at that moment.
    void knead_at(double moment) {
        while (play_t + 1.0 / 60 <= moment && phase == Phase::play) frames(1);
        knead(moment - play_t);
    }
};

TEST(Lullaby, HasItsLengthAndItsCues) {
    struct Case {
        size_t cues, halves;
        double end, first;
    };
    const Case CASES[] = {{36, 0, 41, 5},           {38, 0, 46, 4.75},          {27, 0, 43.3529, 4.5294},
                          {37, 0, 47.6667, 4.3333}, {36, 0, 39.5714, 3.1429}, {53, 9, 52.6112, 4.0769}};
    for (int level = 0; level < 6; level++) {
        const Song song(LEVELS[level]);
        const Case& c = CASES[level];
        EXPECT_EQ(song.cues.size(), c.cues) << level;
        EXPECT_EQ(std::count_if(song.cues.begin(), song.cues.end(), [](const Cue& cue) { return cue.half; }), c.halves) << level;
        EXPECT_NEAR(song.end, c.end, 1e-4) << level;
        EXPECT_NEAR(song.cues[0].at, c.first, 1e-4) << level;
    }
    const Song last(LEVELS[5]);
    EXPECT_NEAR(last.beats[12 * 4].seconds, 0.82051, 1e-5);
    EXPECT_NEAR(last.beats.back().seconds, 1.02564, 1e-5);
}

TEST(Lullaby, AKneadIsJudgedByItsMoment) {
    struct Case {
        double off;
        int perfect, good, fumbles;
        double earned;
    };
    for (const Case& c : {Case{-0.25, 0, 0, 1, 0}, {-0.2, 0, 1, 0, 0.5}, {0, 1, 0, 0, 1}, {0.1, 1, 0, 0, 1}, {0.2, 0, 1, 0, 0.5}, {0.25, 0, 0, 1, 0}}) {
        Night p(0);
        p.knead_at(p.song.cues[0].at + c.off);
        EXPECT_EQ(p.perfect, c.perfect) << c.off;
        EXPECT_EQ(p.good, c.good) << c.off;
        EXPECT_EQ(p.fumbles, c.fumbles) << c.off;
        EXPECT_EQ(p.biscuits_earned(), c.earned) << c.off;
        EXPECT_EQ(p.heard["knead"] + p.heard["knead_perfect"], 1) << c.off;
    }
}

TEST(Lullaby, ASecondKneadOnACueIsForgiven) {
    Night p(0);
    const double cue = p.song.cues[0].at, awake = p.human.shut();
    p.knead_at(cue);
    EXPECT_GT(p.human.shut(), awake + 0.2) << "it is enjoyed at once";
    const int paw = p.fip.paw;
    p.knead_at(cue + 0.05);
    EXPECT_EQ(p.perfect, 1);
    EXPECT_EQ(p.fumbles, 0);
    EXPECT_NE(p.fip.paw, paw);
    EXPECT_EQ(p.heard["knead"], 1);
    p.knead_at(cue + 0.4);
    EXPECT_EQ(p.fumbles, 1) << "between two cues";
}

TEST(Lullaby, NothingCountsWhileTheHumanRollsOver) {
    Night p(2);
    const auto first = std::find_if(p.song.beats.begin(), p.song.beats.end(), [](const Beat& b) { return b.mark == Mark::shift; });
    const auto next = std::find_if(p.song.cues.begin(), p.song.cues.end(), [&](const Cue& c) { return c.at > first->at; });
    p.knead_at(first->at - 0.05);
    p.knead_at(first->at + 1);
    EXPECT_EQ(p.heard["roll"], 1);
    EXPECT_EQ(p.fumbles + p.perfect + p.good, 0);
    EXPECT_EQ(p.heard["knead"], 0);
    EXPECT_GT(p.human.heave(), 0.5);
    p.knead_at(next->at - 0.05);
    EXPECT_EQ(p.perfect, 1) << "a little early for the first cue afterwards";
}

TEST(Lullaby, PaysByAccuracy) {
    Night p(0);
    p.perfect = 10, p.good = 5, p.misses = 5, p.fumbles = 4;
    EXPECT_DOUBLE_EQ(p.accuracy(), 13.0 / 22);
    p.win_now();
    ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 7));
    EXPECT_EQ(p.results[0].stars, 2);
    EXPECT_EQ(p.results[0].biscuits, 22);

    Night nobody(0);
    ASSERT_TRUE(nobody.until([&] { return !nobody.results.empty(); }));
    EXPECT_EQ(nobody.misses, 36);
    EXPECT_EQ(nobody.results[0].stars, 1);
    EXPECT_EQ(nobody.results[0].biscuits, 5);
    EXPECT_EQ(nobody.heard["lullaby_end"], 1);
    EXPECT_EQ(nobody.heard["win"], 1);
}

// However long a frame takes, the music box leaves no note out; in a silent bar it plays none.
TEST(Lullaby, EveryNoteSoundsOnce) {
    for (const double frame : {1 / 60.0, 0.05, 0.4}) {
        Night p(3);
        int notes = 0, expected = 0;
        for (const Beat& beat : p.song.beats) expected += !beat.hush && beat.melody > 0;
        while (!p.ending) p.advance_frame(frame);
        for (const auto& [name, times] : p.heard) notes += name.starts_with("note") ? times : 0;
        EXPECT_EQ(notes, expected) << frame;
    }
}

TEST(Lullaby, APauseHoldsTheSong) {
    Night p(0);
    p.knead_at(p.song.cues[0].at);
    const double before = p.play_t;
    const int notes = p.heard["note69"];
    p.pause();
    p.knead();
    p.frames(300);
    EXPECT_EQ(p.play_t, before);
    EXPECT_EQ(p.heard["note69"], notes);
    EXPECT_EQ(p.misses, 0);
    p.resume();
    p.knead_at(p.song.cues[1].at);
    EXPECT_EQ(p.perfect, 2);
}

TEST(Lullaby, TheBuiltInPlayerKneadsOnEveryCue) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Night p({.level_index = level, .demo = true});
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 70)) << level;
        EXPECT_EQ(p.good + p.misses + p.fumbles, 0) << level;
        EXPECT_EQ(p.results[0].stars, 3) << level;
        if (level == 0) {
            EXPECT_EQ(p.perfect, 25);
            EXPECT_NEAR(p.play_t, 29.3, 0.3);
            EXPECT_EQ(p.results[0].biscuits, 40);
        }
    }
}

}  // namespace
}  // namespace tuft::bedtime_biscuits
