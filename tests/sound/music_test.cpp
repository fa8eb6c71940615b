#include "sound/music.h"

#include <numeric>
#include <set>

#include "../../tools/make-sounds/loudness.h"
#include "support.h"

namespace tuft {
namespace {

TEST(Music, PhrasesHaveTheRightFormAndOnlyExistingNotes) {
    const std::set<int> existing_notes = {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71, 72, 74, 76, 77, 79, 81, 83, 84, 86, 88};
    const std::map<int, std::vector<int>> bass_by_root = {{65, {53, 50, 58, 60}}, {67, {55, 52, 60, 62}}};
    std::map<int, int> roots;
    Mulberry32 random{3};
    for (int i = 0; i < 2000; i++) {
        const Phrase phrase = make_phrase(std::ref(random));
        ASSERT_GE(phrase.seconds, 8.16);
        ASSERT_LE(phrase.seconds, 9.25);
        const double beat = (phrase.seconds - 1.5) / 8;
        const Phrase::Note& last = phrase.notes.back();
        const int root = last.midi;
        roots[root]++;
        ASSERT_TRUE(bass_by_root.contains(root));
        ASSERT_NEAR(last.start, 8 * beat, 1e-9);
        std::vector<int> bass;
        bool ends_on_root = false;  // the last step of the melody
        double previous_start = 0;
        for (const Phrase::Note& note : phrase.notes) {
            ASSERT_TRUE(existing_notes.contains(note.midi)) << note.midi;
            ASSERT_GE(note.start, previous_start);
            previous_start = note.start;
            if (note.volume == 0.04) {
                ASSERT_NEAR(note.start, double(bass.size()) * 2 * beat, 1e-9);
                bass.push_back(note.midi);
            } else {
                ASSERT_GE(note.midi, root);
                ASSERT_LE(note.midi, root + 21);
            }
            if (std::abs(note.start - 7.5 * beat) < 1e-9 && note.midi == root) ends_on_root = true;
        }
        ASSERT_EQ(bass, bass_by_root.at(root));
        ASSERT_TRUE(ends_on_root);
    }
    EXPECT_NEAR(roots[67], 1333, 80);
}

TEST_F(SoundTest, MusicStartsSoonButNotWhileItsVolumeIsZero) {
    sound->set_volume(SoundBus::music, 0);
    EXPECT_EQ(rms(hear(8)), 0);
    sound->set_volume(SoundBus::music, 1);
    EXPECT_EQ(rms(hear(1.9)), 0);
    EXPECT_GT(rms(hear(5)), 0.001);
}

TEST_F(SoundTest, PreviewIsAsLoudAsTheMusic) {
    sound->preview(SoundBus::music);
    const double preview = make::loudness(hear(1));
    EXPECT_NEAR(preview, make::loudness(hear(14)), 4);  // a whole phrase
}

TEST_F(SoundTest, PreviewHasTheNewVolumeAtOnce) {
    const auto preview_after = [&](double old_volume) {
        sound->set_volume(SoundBus::music, old_volume);
        pass(0.3);
        sound->set_volume(SoundBus::music, 0.2);
        pass(0.05);  // the player releases the slider right after the change
        sound->preview(SoundBus::music);
        return make::loudness(hear(0.5));
    };
    EXPECT_NEAR(preview_after(0), preview_after(1), 0.5);
}

TEST(Music, OverdueNotesAreDropped) {
    MusicSchedule music;
    Mulberry32 random{5};
    int played = 0;
    const auto pluck = [&](int, double, double delay) {
        played++;
        EXPECT_LE(delay, 0.3);
    };
    music.plan(0, std::ref(random));
    music.plan(music.next_phrase_start(), std::ref(random));
    ASSERT_GT(music.queued_notes(), 10u);
    music.play_due_notes(3600, pluck);
    EXPECT_EQ(played, 0);
    EXPECT_EQ(music.queued_notes(), 0u);
    music.plan(3600, std::ref(random));
    music.play_due_notes(3600.11, pluck);
    EXPECT_GE(played, 1);
}

TEST_F(SoundTest, MusicPausesWhileAnybodyKeepsThePause) {
    const auto is_audible = [&] { return sound->mixer().volume(sound->mixer().find_bus("Music")) > SILENCE_DB; };
    pass(1.1);
    EXPECT_TRUE(is_audible());
    auto one = sound->pause_music(), other = sound->pause_music();
    EXPECT_FALSE(is_audible());
    one.reset();
    pass(2);
    EXPECT_FALSE(is_audible());
    other.reset();
    pass(1.1);
    EXPECT_TRUE(is_audible());
}

// ---- Ambience

TEST_F(SoundTest, AmbienceFollowsTheClockAndTheWeather) {
    struct Case { TimeOfDay time_of_day; bool rain; double calls_per_hour; };
    const Case cases[] = {{TimeOfDay::day, false, 3600 / 7.5 * 0.6},
                          {TimeOfDay::dawn, false, 3600 / 4.7 * 0.6},
                          {TimeOfDay::day, true, 3600 / 21.5 * 0.6},
                          {TimeOfDay::night, false, 3600 / 9.0 * 0.5},
                          {TimeOfDay::dusk, true, 3600 / 9.0 * 0.15}};
    sound->stop_music();
    sound->override_ambience(AmbienceState{TimeOfDay::day, false});
    pass(30, 1);
    EXPECT_EQ(sound->stats().ambience_plays, 0);  // the ambience is still off
    sound->start_ambience();
    for (const Case& c : cases) {
        sound->override_ambience(AmbienceState{c.time_of_day, c.rain});
        sound->reset_stats();
        pass(3600, 1);
        EXPECT_NEAR(sound->stats().ambience_plays, c.calls_per_hour, c.calls_per_hour * 0.2 + 6) << int(c.time_of_day) << c.rain;
        EXPECT_EQ(sound->stats().ambience, (AmbienceState{c.time_of_day, c.rain}));
    }
    sound->override_ambience({});
    EXPECT_EQ(sound->current_ambience().time_of_day, game_time(wall_clock_ms(), save()).time_of_day);
}

TEST_F(SoundTest, RainFadesWithinThreeSeconds) {
    sound->stop_music();
    sound->start_ambience();
    // Rain has higher frequencies than the room tone. The differences between successive samples show them.
    const auto measure_hiss = [&] {
        std::vector<double> heard = hear(0.5);
        std::adjacent_difference(heard.begin(), heard.end(), heard.begin());
        return rms(std::span(heard).subspan(1));
    };
    sound->override_ambience(AmbienceState{TimeOfDay::dusk, false});
    pass(4);
    const double dry = measure_hiss();
    EXPECT_GT(dry, 0);
    sound->override_ambience(AmbienceState{TimeOfDay::dusk, true});
    pass(1);
    const double fading_in = measure_hiss();
    pass(2);
    const double raining = measure_hiss();
    EXPECT_LT(fading_in, raining / 3);
    EXPECT_GT(raining, dry * 3);
    sound->override_ambience(AmbienceState{TimeOfDay::dusk, false});
    pass(3.2);
    EXPECT_LT(measure_hiss(), dry * 1.6);
    sound->stop_ambience();
    EXPECT_GT(measure_hiss(), 0);  // the ambience fades out
    EXPECT_EQ(measure_hiss(), 0);
}

}  // namespace
}  // namespace tuft
