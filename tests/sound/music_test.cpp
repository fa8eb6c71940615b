// Tests the music, and the ambience: birds, crickets, rain and the quiet noise of a room.
#include "sound/music.h"

#include <numeric>
#include <set>

#include "support.h"

namespace tuft {
namespace {

// ---- Phrases

// All notes here are MIDI numbers.
constexpr int F4 = 65, G4 = 67;
// The notes that have a sound file.
const std::set<int> EXISTING_NOTES = {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71,
                                      72, 74, 76, 77, 79, 81, 83, 84, 86, 88};
// The four bass notes of a phrase, by the root note of its scale.
const std::map<int, std::vector<int>> BASS_BY_ROOT = {{F4, {53, 50, 58, 60}}, {G4, {55, 52, 60, 62}}};

bool is_bass(const Phrase::Note& note) {
    constexpr double BASS_VOLUME = 0.04;  // No other notes have this volume.
    // The comparison is exact. A bass note with even a slightly different volume would count as
    // melody, and check_bass would miss it.
    return note.volume == BASS_VOLUME;
}

bool starts_at(const Phrase::Note& note, double seconds) { return std::abs(note.start - seconds) < 1e-9; }

void check_notes(const Phrase& phrase) {
    double previous_start = 0;
    for (const Phrase::Note& note : phrase.notes) {
        ASSERT_TRUE(EXISTING_NOTES.contains(note.midi)) << note.midi;
        // Equal starts are allowed, since a bass note and a melody note can begin together.
        ASSERT_GE(note.start, previous_start) << "the notes aren't in the order of their starts";
        previous_start = note.start;
    }
}

// The bass plays a note every two beats.
void check_bass(const Phrase& phrase, int root, double beat_seconds) {
    std::vector<int> bass;
    double expected_start = 0;
    for (const Phrase::Note& note : phrase.notes) {
        if (!is_bass(note)) continue;
        ASSERT_NEAR(note.start, expected_start, 1e-9);
        // With beats of 0.8 seconds, the bass notes must start at 0, 1.6, 3.2 and 4.8 seconds.
        expected_start += 2 * beat_seconds;
        bass.push_back(note.midi);
    }
    // The list must match in order and length. The final root note must therefore not have the
    // bass volume, or it would be a fifth bass note.
    ASSERT_EQ(bass, BASS_BY_ROOT.at(root));
}

// The melody is above the bass. It ends on the root note, half a beat before the last note of the phrase.
void check_melody(const Phrase& phrase, int root, double beat_seconds) {
    // This is 86 in F and 88 in G, the highest note that has a file.
    const int highest_note = root + 21;
    const double last_start = 7.5 * beat_seconds;
    bool ends_on_root = false;
    for (const Phrase::Note& note : phrase.notes) {
        if (!is_bass(note)) {
            ASSERT_GE(note.midi, root);
            ASSERT_LE(note.midi, highest_note);
        }
        if (starts_at(note, last_start) && note.midi == root) ends_on_root = true;
    }
    ASSERT_TRUE(ends_on_root);
}

// A phrase has eight beats of melody and bass. Then its root note is played once more, and fades.
void check_phrase(const Phrase& phrase) {
    constexpr double BEATS = 8, LAST_NOTE_SECONDS = 1.5;
    // Eight beats last 8 * 60 / 72 = 6.67 or 8 * 60 / 62 = 7.74 seconds. The last note adds 1.5
    // seconds, which gives 8.17 to 9.24.
    constexpr double MIN_SECONDS = 8.16, MAX_SECONDS = 9.25;  // with 72 and with 62 beats per minute
    ASSERT_GE(phrase.seconds, MIN_SECONDS);
    ASSERT_LE(phrase.seconds, MAX_SECONDS);
    // The tempo is derived from the length: a phrase of 8.5 seconds has beats of 7 / 8 = 0.875
    // seconds.
    const double beat_seconds = (phrase.seconds - LAST_NOTE_SECONDS) / BEATS;
    const Phrase::Note& last_note = phrase.notes.back();
    const int root = last_note.midi;
    // This must come before check_bass, whose lookup with at() throws an exception for an unknown
    // root.
    ASSERT_TRUE(BASS_BY_ROOT.contains(root));
    ASSERT_NEAR(last_note.start, BEATS * beat_seconds, 1e-9);

    check_notes(phrase);
    check_bass(phrase, root, beat_seconds);
    check_melody(phrase, root, beat_seconds);
}

TEST(Music, PhrasesHaveTheRightFormAndOnlyExistingNotes) {
    constexpr int PHRASES = 2000;
    int phrases_in_g = 0;
    // The fixed seed gives the same phrases in each run, so the count at the end is reproducible.
    Mulberry32 random{3};
    for (int i = 0; i < PHRASES; i++) {
        // std::ref lets each call advance this generator. A copy would start from the same state
        // each time and repeat one phrase.
        const Phrase phrase = make_phrase(std::ref(random));
        check_phrase(phrase);
        // A failed ASSERT in a helper only leaves that helper. Without this line, the test would
        // go on and could report up to 2000 broken phrases.
        if (HasFatalFailure()) return;
        const int root = phrase.notes.back().midi;
        if (root == G4) phrases_in_g++;
    }
    // About 1333 phrases are expected. The tolerance of 80 is nearly four standard deviations of
    // such a random count.
    EXPECT_NEAR(phrases_in_g, PHRASES * 2 / 3, 80) << "two of three phrases must be in G, and the others in F";
}

// ---- Playing music

TEST_F(SoundTest, MusicStartsSoonButNotWhileItsVolumeIsZero) {
    sound->set_volume(SoundBus::music, 0);
    // Eight seconds are longer than the latest start of 5 seconds, so a phrase that ignored the
    // volume would have begun by now.
    EXPECT_EQ(rms(listen_for(8)), 0);
    sound->set_volume(SoundBus::music, 1);
    EXPECT_EQ(rms(listen_for(1.9)), 0) << "the first phrase must start after 2 to 5 seconds";
    // This covers 1.9 to 6.9 seconds after the volume was raised, so even the latest start leaves
    // almost two seconds of music to hear.
    EXPECT_GT(rms(listen_for(5)), 0.001);
}

TEST_F(SoundTest, PreviewIsAsLoudAsTheMusic) {
    sound->preview(SoundBus::music);
    const double preview_loudness = loudness(listen_for(1));
    const double music_loudness = loudness(listen_for(SECONDS_FOR_A_PHRASE));
    EXPECT_NEAR(preview_loudness, music_loudness, 4);
}

TEST_F(SoundTest, PreviewHasTheNewVolumeAtOnce) {
    constexpr double NEW_VOLUME = 0.2;
    // The player moves the volume slider and releases it at once. This plays the preview.
    const auto preview_loudness_after = [&](double old_volume) {
        sound->set_volume(SoundBus::music, old_volume);
        wait_seconds(0.3);
        sound->set_volume(SoundBus::music, NEW_VOLUME);
        const double seconds_until_release = 0.05;
        // The wait is kept short so that a gradual change of volume would still be under way. The
        // preview would then be too soft after silence and too loud after full volume, and the two
        // results would differ.
        wait_seconds(seconds_until_release);
        sound->preview(SoundBus::music);
        return loudness(listen_for(0.5));
    };
    const double after_silence = preview_loudness_after(0);
    const double after_full_volume = preview_loudness_after(1);
    EXPECT_NEAR(after_silence, after_full_volume, 0.5);
}

TEST(Music, OverdueNotesAreDropped) {
    MusicSchedule music;
    Mulberry32 random{5};
    int notes_played = 0;
    const auto pluck = [&](int, double, double delay) {
        notes_played++;
        EXPECT_LE(delay, 0.3);
    };
    music.plan(0, std::ref(random));  // only chooses when the first phrase starts
    // Planning at the chosen start time puts the notes of the first phrase into the queue.
    music.plan(music.next_phrase_start(), std::ref(random));
    ASSERT_GT(music.queued_notes(), 10u);

    const double an_hour_later = 3600;
    // All queued notes are almost an hour late. They must leave the queue without being played, or
    // they would all sound at once.
    music.play_due_notes(an_hour_later, pluck);
    EXPECT_EQ(notes_played, 0);
    EXPECT_EQ(music.queued_notes(), 0u);

    music.plan(an_hour_later, std::ref(random));
    music.play_due_notes(an_hour_later + 0.11, pluck);
    EXPECT_GE(notes_played, 1) << "the next phrase must start at once";
}

TEST_F(SoundTest, MusicPausesUntilAllPausesHaveEnded) {
    const auto is_music_on = [&] { return bus_db("Music") > SILENCE_DB; };
    wait_for_settings();
    EXPECT_TRUE(is_music_on());
    auto first_pause = sound->pause_music(), second_pause = sound->pause_music();
    EXPECT_FALSE(is_music_on());
    first_pause.reset();
    // A single flag for the pause would be cleared by the first reset. The wait gives the music
    // time to come back if that happened.
    wait_seconds(2);
    EXPECT_FALSE(is_music_on()) << "the second pause hasn't ended yet";
    second_pause.reset();
    wait_for_settings();
    EXPECT_TRUE(is_music_on());
}

// ---- Ambience

TEST_F(SoundTest, AmbienceIsSilentUntilItIsStarted) {
    sound->override_ambience(AmbienceState{.time_of_day = TimeOfDay::day, .rain = false});
    // With an average of 7.5 seconds between possible calls by day, 30 seconds would offer about
    // four chances if the ambience were running.
    wait_quickly(30);
    EXPECT_EQ(sound->stats().ambience_plays, 0);
}

TEST_F(SoundTest, AmbienceFollowsTheClockAndTheWeather) {
    // After each interval, a bird or a cricket calls with a certain probability.
    struct Case {
        AmbienceState state;
        double average_interval;  // seconds
        double call_probability;
    };
    const Case cases[] = {
        {.state = {.time_of_day = TimeOfDay::day, .rain = false}, .average_interval = 7.5, .call_probability = 0.6},
        {.state = {.time_of_day = TimeOfDay::dawn, .rain = false}, .average_interval = 4.7, .call_probability = 0.6},
        {.state = {.time_of_day = TimeOfDay::day, .rain = true}, .average_interval = 21.5, .call_probability = 0.6},
        {.state = {.time_of_day = TimeOfDay::night, .rain = false}, .average_interval = 9.0, .call_probability = 0.5},
        {.state = {.time_of_day = TimeOfDay::dusk, .rain = true}, .average_interval = 9.0, .call_probability = 0.15},
    };
    sound->stop_music();
    sound->start_ambience();
    for (const auto& [state, average_interval, call_probability] : cases) {
        sound->override_ambience(state);
        // The plays of the previous case must not count in this one.
        sound->reset_stats();
        constexpr double HOUR = 3600;
        wait_quickly(HOUR);
        const double expected_calls = HOUR / average_interval * call_probability;
        // By day without rain, 3600 / 7.5 * 0.6 = 288 calls are expected, with a tolerance of
        // 63.6. The constant 6 helps the rare calls, which vary more in proportion: at dusk with
        // rain, 60 calls get a tolerance of 18 instead of 12.
        const double tolerance = expected_calls * 0.2 + 6;
        EXPECT_NEAR(sound->stats().ambience_plays, expected_calls, tolerance)
            << "time of day " << int(state.time_of_day) << ", rain " << state.rain;
        EXPECT_EQ(sound->stats().ambience, state);
    }

    // An optional without a value ends the override, so the ambience follows the game's clock
    // again.
    const std::optional<AmbienceState> real_state;
    sound->override_ambience(real_state);
    EXPECT_EQ(sound->current_ambience().time_of_day, game_time(wall_clock_ms(), save()).time_of_day);
}

TEST_F(SoundTest, RainFadesWithinThreeSeconds) {
    const AmbienceState dry{.time_of_day = TimeOfDay::dusk, .rain = false};
    const AmbienceState rainy{.time_of_day = TimeOfDay::dusk, .rain = true};
    // Rain has higher frequencies than the room tone. The differences between successive samples show them.
    const auto measure_hiss = [&] {
        std::vector<double> heard = listen_for(0.5);
        // Working in place is allowed here. The first element stays as it is, for example 3, 5, 4
        // becomes 3, 2, -1, so the next line leaves it out.
        std::adjacent_difference(heard.begin(), heard.end(), heard.begin());
        return rms(std::span(heard).subspan(1));
    };
    sound->stop_music();
    sound->start_ambience();
    sound->override_ambience(dry);
    wait_seconds(4);
    const double dry_hiss = measure_hiss();
    EXPECT_GT(dry_hiss, 0);

    sound->override_ambience(rainy);
    wait_seconds(1);
    // Each measurement takes half a second itself. This one covers 1 to 1.5 seconds after the
    // change, and the next one starts at 3.5 seconds, when the fade must be over.
    const double hiss_during_fade = measure_hiss();
    wait_seconds(2);
    const double rain_hiss = measure_hiss();
    EXPECT_LT(hiss_during_fade, rain_hiss / 3);
    EXPECT_GT(rain_hiss, dry_hiss * 3);

    sound->override_ambience(dry);
    wait_seconds(3.2);
    // The limit is above the first dry value because random noise never measures exactly the same
    // twice.
    EXPECT_LT(measure_hiss(), dry_hiss * 1.6);

    sound->stop_ambience();
    const double hiss_during_fade_out = measure_hiss();
    // This starts half a second after the stop, so the fade-out must have ended by then and left
    // exact silence.
    const double hiss_afterwards = measure_hiss();
    EXPECT_GT(hiss_during_fade_out, 0);
    EXPECT_EQ(hiss_afterwards, 0);
}

}  // namespace
}  // namespace tuft
