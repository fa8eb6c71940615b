#include "sound/music.h"

#include <numeric>
#include <set>

#include "../../tools/make-sounds/loudness.h"
#include "support.h"

namespace tuft {
namespace {

TEST(Music, PhrasesKeepToTheirFormAndToTheNotesThereAre) {
    const std::set<int> notes = {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71, 72, 74, 76, 77, 79, 81, 83, 84, 86, 88};
    const std::map<int, std::vector<int>> basses = {{65, {53, 50, 58, 60}}, {67, {55, 52, 60, 62}}};
    std::map<int, int> roots;
    Mulberry32 dice{3};
    for (int i = 0; i < 2000; i++) {
        const Phrase phrase = make_phrase(std::ref(dice));
        ASSERT_GE(phrase.seconds, 8.16);
        ASSERT_LE(phrase.seconds, 9.25);
        const double beat = (phrase.seconds - 1.5) / 8;
        const Phrase::Note& last = phrase.notes.back();
        const int root = last.midi;
        roots[root]++;
        ASSERT_TRUE(basses.contains(root));
        ASSERT_NEAR(last.start, 8 * beat, 1e-9);
        std::vector<int> bass;
        bool home = false;
        double before = 0;
        for (const Phrase::Note& note : phrase.notes) {
            ASSERT_TRUE(notes.contains(note.midi)) << note.midi;
            ASSERT_GE(note.start, before);
            before = note.start;
            if (note.volume == 0.04) {
                ASSERT_NEAR(note.start, double(bass.size()) * 2 * beat, 1e-9);
                bass.push_back(note.midi);
            } else {
                ASSERT_GE(note.midi, root);
                ASSERT_LE(note.midi, root + 21);
            }
            home |= std::abs(note.start - 7.5 * beat) < 1e-9 && note.midi == root;  // the answer's last step
        }
        ASSERT_EQ(bass, basses.at(root));
        ASSERT_TRUE(home);
    }
    EXPECT_NEAR(roots[67], 1333, 80);
}

TEST_F(SoundTest, TheFirstPhraseComesSoonAndNoneWhileMusicIsTurnedDown) {
    sound->set_volume(SoundBus::music, 0);
    EXPECT_EQ(rms(hear(8)), 0);
    sound->set_volume(SoundBus::music, 1);
    EXPECT_EQ(rms(hear(1.9)), 0);
    EXPECT_GT(rms(hear(5)), 0.001);
}

TEST_F(SoundTest, TheSlidersSampleIsAsLoudAsTheMusic) {
    sound->preview(SoundBus::music);
    const double sample = make::loudness(hear(1));
    EXPECT_NEAR(sample, make::loudness(hear(14)), 4);  // a whole phrase
}

TEST_F(SoundTest, TheSlidersSampleIsAsLoudAsItsNewPlaceHoweverSuddenlyThatCame) {
    const auto sample = [&](double from) {
        sound->set_volume(SoundBus::music, from);
        pass(0.3);
        sound->set_volume(SoundBus::music, 0.2);
        pass(0.05);  // a quick finger
        sound->preview(SoundBus::music);
        return make::loudness(hear(0.5));
    };
    EXPECT_NEAR(sample(0), sample(1), 0.5);
}

TEST(Music, AfterALongPauseNoNotesCrowdTogether) {
    MusicSchedule music;
    Mulberry32 dice{5};
    int played = 0;
    const auto pluck = [&](int, double, double wait) {
        played++;
        EXPECT_LE(wait, 0.3);
    };
    music.plan(0, std::ref(dice));
    music.plan(music.next(), std::ref(dice));
    ASSERT_GT(music.waiting(), 10u);
    music.flush(3600, pluck);
    EXPECT_EQ(played, 0);
    EXPECT_EQ(music.waiting(), 0u);
    music.plan(3600, std::ref(dice));
    music.flush(3600.11, pluck);
    EXPECT_GE(played, 1);
}

TEST_F(SoundTest, TheMusicRestsWhileSomebodyMakesTheirOwn) {
    const auto heard = [&] { return sound->mixer().volume(sound->mixer().find_bus("Music")) > SILENCE_DB; };
    pass(1.1);
    EXPECT_TRUE(heard());
    auto one = sound->pause_music(), other = sound->pause_music();
    EXPECT_FALSE(heard());
    one.reset();
    pass(2);
    EXPECT_FALSE(heard());
    other.reset();
    pass(1.1);
    EXPECT_TRUE(heard());
}

// ---- The rooms

TEST_F(SoundTest, TheRoomsFollowTheClockAndTheWeather) {
    struct Case { TimeOfDay time_of_day; bool rain; double calls; };  // an hour's
    const Case cases[] = {{TimeOfDay::day, false, 3600 / 7.5 * 0.6},  {TimeOfDay::dawn, false, 3600 / 4.7 * 0.6}, {TimeOfDay::day, true, 3600 / 21.5 * 0.6},
                          {TimeOfDay::night, false, 3600 / 9.0 * 0.5}, {TimeOfDay::dusk, true, 3600 / 9.0 * 0.15}};
    sound->stop_music();
    sound->override_ambience(AmbienceState{TimeOfDay::day, false});
    pass(30, 1);
    EXPECT_EQ(sound->stats().ambience_plays, 0);  // not turned on yet
    sound->start_ambience();
    for (const Case& c : cases) {
        sound->override_ambience(AmbienceState{c.time_of_day, c.rain});
        sound->reset_stats();
        pass(3600, 1);
        EXPECT_NEAR(sound->stats().ambience_plays, c.calls, c.calls * 0.2 + 6) << int(c.time_of_day) << c.rain;
        EXPECT_EQ(sound->stats().ambience, (AmbienceState{c.time_of_day, c.rain}));
    }
    sound->override_ambience({});
    EXPECT_EQ(sound->current_ambience().time_of_day, game_time(wall_ms(), save()).time_of_day);
}

TEST_F(SoundTest, RainComesAndGoesWithinThreeSeconds) {
    sound->stop_music();
    sound->start_ambience();
    // The room rumbles and rain hisses: only the change from sample to sample tells them apart.
    const auto hiss = [&] {
        std::vector<double> heard = hear(0.5);
        std::adjacent_difference(heard.begin(), heard.end(), heard.begin());
        return rms(std::span(heard).subspan(1));
    };
    sound->override_ambience(AmbienceState{TimeOfDay::dusk, false});
    pass(4);
    const double dry = hiss();
    EXPECT_GT(dry, 0);
    sound->override_ambience(AmbienceState{TimeOfDay::dusk, true});
    pass(1);
    const double begins = hiss();
    pass(2);
    const double rains = hiss();
    EXPECT_LT(begins, rains / 3);
    EXPECT_GT(rains, dry * 3);
    sound->override_ambience(AmbienceState{TimeOfDay::dusk, false});
    pass(3.2);
    EXPECT_LT(hiss(), dry * 1.6);
    sound->stop_ambience();
    EXPECT_GT(hiss(), 0);  // nor does it break off
    EXPECT_EQ(hiss(), 0);
}

}  // namespace
}  // namespace tuft
