// Tests of the lullaby game's rules: the song and its cues, how the timing of kneads is judged, and the end of a level.
// A cue is a moment of the song at which the player should tap, which makes the Fip knead.
#include "games/bedtime_biscuits/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::bedtime_biscuits {
namespace {

constexpr double FRAME = 1.0 / 60;  // in seconds

// Indices of the levels that the tests use.
constexpr int FIRST_LEVEL = 0, ROLL_OVER_LEVEL = 2, SILENCE_LEVEL = 3, SLOWING_LEVEL = 5;

// A level that is being played, by taps on the bed.
struct Night : Played<LullabyRun> {
    using Played::Played;
    explicit Night(int level_index) : Played({.level_index = level_index}) {}

    // Taps on the bed. The tap happens `seconds_after_frame` seconds after the last frame.
    void tap(double seconds_after_frame = 0) {
        const StageTouch touch_on_bed = {.finger = 1, .at = {200, 420}, .seconds_after_step = seconds_after_frame};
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

TEST(Lullaby, EachLevelHasItsOwnSong) {
    struct Case {
        size_t cues;
        int off_beat_cues;      // number of cues that fall between two beats
        double end, first_cue;  // in seconds
    };
    const Case SONGS[] = {  // one for each level
        {.cues = 36, .off_beat_cues = 0, .end = 41, .first_cue = 5},
        {.cues = 38, .off_beat_cues = 0, .end = 46, .first_cue = 4.75},
        {.cues = 27, .off_beat_cues = 0, .end = 43.3529, .first_cue = 4.5294},
        {.cues = 37, .off_beat_cues = 0, .end = 47.6667, .first_cue = 4.3333},
        {.cues = 36, .off_beat_cues = 0, .end = 39.5714, .first_cue = 3.1429},
        {.cues = 53, .off_beat_cues = 9, .end = 52.6112, .first_cue = 4.0769},
    };
    for (int level = 0; level < 6; level++) {
        const Song song(LEVELS[level]);
        const Case& expected = SONGS[level];
        const auto off_beat_cues =
            std::count_if(song.cues.begin(), song.cues.end(), [](const Cue& cue) { return cue.is_off_beat; });
        EXPECT_EQ(song.cues.size(), expected.cues) << "level " << level;
        EXPECT_EQ(off_beat_cues, expected.off_beat_cues) << "level " << level;
        EXPECT_NEAR(song.end, expected.end, 1e-4) << "level " << level;
        EXPECT_NEAR(song.cues[0].at, expected.first_cue, 1e-4) << "level " << level;
    }
}

TEST(Lullaby, TheLastSongSlowsDownInItsLastBars) {
    const Song song(LEVELS[SLOWING_LEVEL]);
    constexpr size_t FIRST_SLOW_BAR = 12, BEATS_PER_BAR = 4;
    constexpr double FIRST_SLOW_BEAT_SECONDS = 0.82051, LAST_BEAT_SECONDS = 1.02564;
    const Beat& first_slow_beat = song.beats[FIRST_SLOW_BAR * BEATS_PER_BAR];
    EXPECT_NEAR(first_slow_beat.seconds, FIRST_SLOW_BEAT_SECONDS, 1e-5);
    EXPECT_NEAR(song.beats.back().seconds, LAST_BEAT_SECONDS, 1e-5);
}

TEST(Lullaby, AKneadIsJudgedByItsTiming) {
    enum Outcome { perfect, good, fumble };
    struct Case {
        double error;  // seconds from the cue to the tap; below 0 if the tap is early
        Outcome outcome;
        double biscuits;
    };
    for (const Case& c : {Case{-0.25, fumble, 0}, {-0.2, good, 0.5}, {0, perfect, 1},
                          {0.1, perfect, 1}, {0.2, good, 0.5}, {0.25, fumble, 0}}) {
        Night night(FIRST_LEVEL);
        night.tap_at(night.song.cues[0].at + c.error);
        EXPECT_EQ(night.perfect, c.outcome == perfect) << c.error;
        EXPECT_EQ(night.good, c.outcome == good) << c.error;
        EXPECT_EQ(night.fumbles, c.outcome == fumble) << c.error;
        EXPECT_EQ(night.biscuits_earned(), c.biscuits) << c.error;
        const int knead_sounds = night.heard["knead"] + night.heard["knead_perfect"];
        EXPECT_EQ(knead_sounds, 1) << c.error;
    }
}

TEST(Lullaby, ASecondKneadForTheSameCueIsNoFumble) {
    Night night(FIRST_LEVEL);
    const double cue = night.song.cues[0].at;
    const double lids_before = night.human.lids_closed();
    night.tap_at(cue);
    EXPECT_GT(night.human.lids_closed(), lids_before + 0.2) << "the human should look pleased at once";

    const int first_paw = night.fip.last_paw;
    night.tap_at(cue + 0.05);
    EXPECT_EQ(night.perfect, 1);
    EXPECT_EQ(night.fumbles, 0);
    EXPECT_NE(night.fip.last_paw, first_paw) << "the Fip must knead with the other paw";
    EXPECT_EQ(night.heard["knead"], 1);

    const double between_two_cues = cue + 0.4;
    night.tap_at(between_two_cues);
    EXPECT_EQ(night.fumbles, 1) << "a knead without a cue is a fumble";
}

TEST(Lullaby, TapsDontCountWhileTheHumanRollsOver) {
    Night night(ROLL_OVER_LEVEL);
    const auto& [beats, cues, end] = night.song;
    const auto roll_over =
        std::find_if(beats.begin(), beats.end(), [](const Beat& beat) { return beat.kind == BeatKind::roll_over; });
    const auto next_cue =
        std::find_if(cues.begin(), cues.end(), [&](const Cue& cue) { return cue.at > roll_over->at; });

    const double just_before_roll_over = roll_over->at - 0.05, during_roll_over = roll_over->at + 1;
    night.tap_at(just_before_roll_over);
    night.tap_at(during_roll_over);
    EXPECT_EQ(night.heard["roll"], 1);
    EXPECT_EQ(night.fumbles + night.perfect + night.good, 0);
    EXPECT_EQ(night.heard["knead"], 0);
    EXPECT_GT(night.human.heave_height(), 0.5) << "the human must bulge under the duvet";

    const double a_little_early = next_cue->at - 0.05;
    night.tap_at(a_little_early);
    EXPECT_EQ(night.perfect, 1) << "taps must count again from the first cue after the roll-over";
}

TEST(Lullaby, AccuracyDecidesStarsAndBiscuits) {
    Night night(FIRST_LEVEL);
    night.perfect = 10;
    night.good = 5;
    night.misses = 5;
    night.fumbles = 4;
    const double kneads_in_time = 10 + 0.6 * 5;       // a good knead counts as 0.6 of a perfect one
    const double kneads_wanted = 10 + 5 + 5 + 4 / 2;  // two fumbles count as one missed cue
    EXPECT_DOUBLE_EQ(night.accuracy(), kneads_in_time / kneads_wanted);
    night.win_now();
    ASSERT_TRUE(night.play_until_result(7));
    EXPECT_EQ(night.results[0].stars, 2);
    EXPECT_EQ(night.results[0].biscuits, 22);
}

TEST(Lullaby, WithoutAnyKneadTheHumanFallsAsleepAtTheEndOfTheSong) {
    Night night(FIRST_LEVEL);
    ASSERT_TRUE(night.play_until_result());
    constexpr int CUES_IN_SONG = 36;
    EXPECT_EQ(night.misses, CUES_IN_SONG);
    EXPECT_EQ(night.results[0].stars, 1);
    EXPECT_EQ(night.results[0].biscuits, 5);
    EXPECT_EQ(night.heard["lullaby_end"], 1);
    EXPECT_EQ(night.heard["win"], 1);
}

// The music box must not skip or repeat a note if frames are long. It plays no notes in silent bars.
TEST(Lullaby, EveryNoteIsPlayedOnceAtAnyFrameRate) {
    for (const double frame_seconds : {FRAME, 0.05, 0.4}) {
        Night night(SILENCE_LEVEL);
        int expected_notes = 0;
        for (const Beat& beat : night.song.beats)
            if (!beat.is_silent && beat.melody_note > 0) expected_notes++;

        while (!night.ending) night.advance_frame(frame_seconds);
        int notes = 0;
        for (const auto& [sound, times] : night.heard)
            if (sound.starts_with("note")) notes += times;
        EXPECT_EQ(notes, expected_notes) << "with frames of " << frame_seconds << " seconds";
    }
}

TEST(Lullaby, APauseStopsTheSong) {
    constexpr const char* FIRST_NOTE = "note69";
    Night night(FIRST_LEVEL);
    night.tap_at(night.song.cues[0].at);
    const double song_time = night.play_t;
    const int times_heard = night.heard[FIRST_NOTE];
    night.pause();
    night.tap();
    night.frames(300);
    EXPECT_EQ(night.play_t, song_time);
    EXPECT_EQ(night.heard[FIRST_NOTE], times_heard) << "the music box must be silent in a pause";
    EXPECT_EQ(night.misses, 0);

    night.resume();
    night.tap_at(night.song.cues[1].at);
    EXPECT_EQ(night.perfect, 2);
}

TEST(Lullaby, TheBuiltInPlayerMeetsEveryCuePerfectly) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Night night({.level_index = level, .demo = true});
        ASSERT_TRUE(night.play_until_result(70)) << "level " << level;
        EXPECT_EQ(night.good + night.misses + night.fumbles, 0) << "level " << level;
        EXPECT_EQ(night.results[0].stars, 3) << "level " << level;
        if (level != FIRST_LEVEL) continue;

        // Perfect kneads make the human fall asleep long before the song ends, after 25 of its 36 cues.
        constexpr double MEASURED_SECONDS = 29.3;
        EXPECT_EQ(night.perfect, 25);
        EXPECT_NEAR(night.play_t, MEASURED_SECONDS, 0.3);
        EXPECT_EQ(night.results[0].biscuits, 40);
    }
}

}  // namespace
}  // namespace tuft::bedtime_biscuits
