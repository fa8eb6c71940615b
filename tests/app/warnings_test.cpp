// Some games warn the player only by a sound. These sounds must be audible on a phone while music plays, although its
// small loudspeaker plays no low notes.
#include "../../tools/make-sounds/loudness.h"
#include "games/registry.h"
#include "sound/support.h"
#include "sound/synth.h"

namespace tuft {
namespace {

TEST_F(SoundTest, WarningsAreAudibleOnAPhoneWhileMusicPlays) {
    // Listens for some seconds, and returns how loud that is on a phone.
    const auto loudness_on_phone = [&](double seconds) {
        auto heard = listen_for(seconds);
        HighPass first(400), second(400);
        for (double& x : heard) x = second(first(x));
        return make::loudness(heard);
    };
    const double music = loudness_on_phone(14);
    sound->stop_music();
    wait_seconds(5);
    struct Case { std::string_view game; std::vector<std::string_view> names; };
    for (const auto& [game, names] : {Case{"toes", {"mumble", "out_arm"}},
                                      {"standoff", {"grumble", "tense", "chime"}},
                                      {"flutter", {"buzz"}},
                                      {"rizeziva_viz", {"keysoft_Z", "keysoft__"}},
                                      {"basket_case", {"hum392", "hum440", "hum494", "snore"}},
                                      {"bedtime_biscuits", {"note62"}},
                                      {"chatter", {"note_robin", "note_blackbird", "note_pigeon", "note_magpie"}}})
        for (const std::string_view name : names) {
            const SoundTable& table = *find_game(game)->sounds;
            ASSERT_TRUE(table.contains(name)) << name;
            sound->play_game_sound(table, name);
            EXPECT_GT(loudness_on_phone(0.8), music - 4) << game << " " << name;
            wait_seconds(2);
        }
}

}  // namespace
}  // namespace tuft
