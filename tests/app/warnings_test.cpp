// Some mini-games warn the player only by a sound. These sounds must be audible on a phone while music plays, although
// a phone's small loudspeaker hardly plays low notes.
#include "../../tools/make-sounds/loudness.h"
#include "games/registry.h"
#include "sound/support.h"
#include "sound/synth.h"

namespace tuft {
namespace {

TEST_F(SoundTest, WarningsAreAudibleOnAPhoneWhileMusicPlays) {
    const struct {
        std::string_view game;
        std::vector<std::string_view> warnings;
    } GAMES[] = {
        {"toes", {"mumble", "out_arm"}},
        {"standoff", {"grumble", "tense", "chime"}},
        {"flutter", {"buzz"}},
        {"rizeziva_viz", {"keysoft_Z", "keysoft__"}},
        {"basket_case", {"hum392", "hum440", "hum494", "snore"}},
        {"bedtime_biscuits", {"note62"}},
        {"chatter", {"note_robin", "note_blackbird", "note_pigeon", "note_magpie"}},
    };
    // Listens for some seconds, and returns how loud that is on a phone, in decibels.
    const auto loudness_on_phone = [&](double seconds) {
        constexpr double LOWEST_AUDIBLE_HZ = 400;
        std::vector<double> samples = listen_for(seconds);
        HighPass first_filter(LOWEST_AUDIBLE_HZ), second_filter(LOWEST_AUDIBLE_HZ);
        for (double& sample : samples) sample = second_filter(first_filter(sample));
        return make::loudness(samples);
    };
    const double loudness_of_music = loudness_on_phone(SECONDS_FOR_A_PHRASE);
    silence_music();
    for (const auto& [game, warnings] : GAMES)
        for (const std::string_view warning : warnings) {
            const SoundTable& table = *find_game(game)->sounds;
            ASSERT_TRUE(table.contains(warning)) << warning;
            sound->play_game_sound(table, warning);
            constexpr double MAX_DECIBELS_BELOW_MUSIC = 4;
            EXPECT_GT(loudness_on_phone(0.8), loudness_of_music - MAX_DECIBELS_BELOW_MUSIC) << game << " " << warning;
            wait_seconds(2);
        }
}

}  // namespace
}  // namespace tuft
