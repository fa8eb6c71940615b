#include "games/bedtime_biscuits/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::bedtime_biscuits {
namespace {

constexpr double FRAME = 1.0 / 60;

// A level in play, and a finger that taps.
struct Night : Played<LullabyRun> {
    using Played::Played;
    explicit Night(int level) : Played({.level_index = level}) {}

    // Taps, `seconds_after_step` after the last frame.
    void tap(double seconds_after_step = 0) {
        const StageTouch touch_on_bed = {.finger = 1, .at = {200, 420}, .seconds_after_step = seconds_after_step};
        touch(TouchPhase::down, touch_on_bed);
        touch(TouchPhase::up, touch_on_bed);
    }
    // Plays up to the last frame before a moment of the song, and taps at exactly that moment.
    void tap_at(double moment) {
        while (play_t + FRAME <= moment && phase == Phase::play) frames(1);
        tap(moment - play_t);
    }
    bool play_until_result(double max_seconds = 60) {
        return until([&] { return !results.empty(); }, max_seconds);
    }
};

TEST(Lullaby, HasItsLengthAndItsCues) {
    struct Case {
        size_t cues;
        int off_beat_cues;
        double end, first_cue;
    };
    const Case CASES[] = {{36, 0, 41, 5},           {38, 0, 46, 4.75},        {27, 0, 43.3529, 4.5294},
                          {37, 0, 47.6667, 4.3333}, {36, 0, 39.5714, 3.1429}, {53, 9, 52.6112, 4.0769}};
    for (int level = 0; level < 6; level++) {
        const Song song(LEVELS[level]);
        const Case& expected = CASES[level];
        const auto off_beat_cues =
            std::count_if(song.cues.begin(), song.cues.end(), [](const Cue& cue) { return cue.is_off_beat; });
        EXPECT_EQ(song.cues.size(), expected.cues) << level;
        EXPECT_EQ(off_beat_cues, expected.off_beat_cues) << level;
        EXPECT_NEAR(song.end, expected.end, 1e-4) << level;
        EXPECT_NEAR(song.cues[0].at, expected.first_cue, 1e-4) << level;
    }

    const Song slowing_song(LEVELS[5]);
    const Beat& first_slow_beat = slowing_song.beats[12 * 4];
    EXPECT_NEAR(first_slow_beat.seconds, 0.82051, 1e-5);
    EXPECT_NEAR(slowing_song.beats.back().seconds, 1.02564, 1e-5);
}

TEST(Lullaby, AKneadIsJudgedByItsMoment) {
    struct Case {
        double error;  // seconds from the cue to the tap
        int perfect, good, fumbles;
        double earned;
    };
    for (const Case& it : {Case{-0.25, 0, 0, 1, 0}, {-0.2, 0, 1, 0, 0.5}, {0, 1, 0, 0, 1},
                           {0.1, 1, 0, 0, 1}, {0.2, 0, 1, 0, 0.5}, {0.25, 0, 0, 1, 0}}) {
        Night night(0);
        night.tap_at(night.song.cues[0].at + it.error);
        EXPECT_EQ(night.perfect, it.perfect) << it.error;
        EXPECT_EQ(night.good, it.good) << it.error;
        EXPECT_EQ(night.fumbles, it.fumbles) << it.error;
        EXPECT_EQ(night.biscuits_earned(), it.earned) << it.error;
        EXPECT_EQ(night.heard["knead"] + night.heard["knead_perfect"], 1) << it.error;
    }
}

TEST(Lullaby, ASecondKneadOnACueIsForgiven) {
    Night night(0);
    const double cue = night.song.cues[0].at;
    const double lids_before = night.human.lids_closed();
    night.tap_at(cue);
    EXPECT_GT(night.human.lids_closed(), lids_before + 0.2) << "the human should look pleased at once";

    const int first_paw = night.fip.last_paw;
    night.tap_at(cue + 0.05);
    EXPECT_EQ(night.perfect, 1);
    EXPECT_EQ(night.fumbles, 0);
    EXPECT_NE(night.fip.last_paw, first_paw);
    EXPECT_EQ(night.heard["knead"], 1);

    night.tap_at(cue + 0.4);
    EXPECT_EQ(night.fumbles, 1) << "between two cues";
}

TEST(Lullaby, NothingCountsWhileTheHumanRollsOver) {
    Night night(2);
    const auto& [beats, cues, end] = night.song;
    const auto roll_over =
        std::find_if(beats.begin(), beats.end(), [](const Beat& beat) { return beat.kind == BeatKind::roll_over; });
    const auto next_cue =
        std::find_if(cues.begin(), cues.end(), [&](const Cue& cue) { return cue.at > roll_over->at; });

    night.tap_at(roll_over->at - 0.05);
    night.tap_at(roll_over->at + 1);
    EXPECT_EQ(night.heard["roll"], 1);
    EXPECT_EQ(night.fumbles + night.perfect + night.good, 0);
    EXPECT_EQ(night.heard["knead"], 0);
    EXPECT_GT(night.human.heave(), 0.5);

    night.tap_at(next_cue->at - 0.05);
    EXPECT_EQ(night.perfect, 1) << "a little early for the first cue afterwards";
}

TEST(Lullaby, AccuracyDecidesStarsAndBiscuits) {
    Night night(0);
    night.perfect = 10;
    night.good = 5;
    night.misses = 5;
    night.fumbles = 4;
    EXPECT_DOUBLE_EQ(night.accuracy(), 13.0 / 22);
    night.win_now();
    ASSERT_TRUE(night.play_until_result(7));
    EXPECT_EQ(night.results[0].stars, 2);
    EXPECT_EQ(night.results[0].biscuits, 22);
}

TEST(Lullaby, WithoutAnyKneadTheHumanFallsAsleepAtTheEndOfTheSong) {
    Night night(0);
    ASSERT_TRUE(night.play_until_result());
    EXPECT_EQ(night.misses, 36);
    EXPECT_EQ(night.results[0].stars, 1);
    EXPECT_EQ(night.results[0].biscuits, 5);
    EXPECT_EQ(night.heard["lullaby_end"], 1);
    EXPECT_EQ(night.heard["win"], 1);
}

// However long the frames are, the music box plays each note once. In silent bars it plays none.
TEST(Lullaby, EveryNoteSoundsOnce) {
    for (const double frame_seconds : {FRAME, 0.05, 0.4}) {
        Night night(3);
        int expected = 0;
        for (const Beat& beat : night.song.beats) expected += !beat.is_silent && beat.melody_note > 0;
        while (!night.ending) night.advance_frame(frame_seconds);
        int notes = 0;
        for (const auto& [name, times] : night.heard) notes += name.starts_with("note") ? times : 0;
        EXPECT_EQ(notes, expected) << frame_seconds;
    }
}

TEST(Lullaby, APauseHoldsTheSong) {
    Night night(0);
    night.tap_at(night.song.cues[0].at);
    const double song_time = night.play_t;
    const int notes = night.heard["note69"];
    night.pause();
    night.tap();
    night.frames(300);
    EXPECT_EQ(night.play_t, song_time);
    EXPECT_EQ(night.heard["note69"], notes);
    EXPECT_EQ(night.misses, 0);
    night.resume();
    night.tap_at(night.song.cues[1].at);
    EXPECT_EQ(night.perfect, 2);
}

TEST(Lullaby, TheBuiltInPlayerKneadsOnEveryCue) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Night night({.level_index = level, .demo = true});
        ASSERT_TRUE(night.play_until_result(70)) << level;
        EXPECT_EQ(night.good + night.misses + night.fumbles, 0) << level;
        EXPECT_EQ(night.results[0].stars, 3) << level;
        if (level == 0) {
            EXPECT_EQ(night.perfect, 25);
            EXPECT_NEAR(night.play_t, 29.3, 0.3);
            EXPECT_EQ(night.results[0].biscuits, 40);
        }
    }
}

}  // namespace
}  // namespace tuft::bedtime_biscuits
