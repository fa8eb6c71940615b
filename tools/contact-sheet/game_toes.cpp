// Rezu: each level through a whole game of the built-in player, and all that comes out of the bed, for every skin.
#include "filmstrip.h"
#include "games/toes/rules.h"

namespace tuft {

extern const GameEntry GAME_toes;

static const LevelSheets LEVELS{"toes", GAME_toes, 2, 4};

static const Sheet TARGETS{"toes-skins", 8 * 208 + 8, 5 * 178 + 8, [](Ctx& c) {
    for (int skin = 0; skin < 5; skin++) {
        const auto kept = c.scope();
        c.translate(0, 178 * skin);
        HumanLook human;
        human.skin = skin;
        human.top = skin;
        human.hstyle = skin;
        human.hair = skin;
        const auto act = [](Game& game, double t) {
            using enum toes::Target::Kind;
            auto& run = static_cast<toes::ToesRun&>(game.rules());
            const auto now = [&](double when) { return std::abs(t - when) < 0.005; };
            const auto tap = [&](int lane) { run.touch(Run::Finger::down, {.at = toes::LANES[lane].at}); };
            if (now(0)) run.skip_intro();
            if (now(0.1)) run.bring(toes, 1), run.bring(sock, 2), run.bring(arm, 0), run.bring(arm, 3);
            if (now(1)) tap(1);
            if (now(1.2)) tap(0);
            if (now(1.5)) run.bring(twitch, 2);
        };
        filmstrip(c, GAME_toes, {.options = {.level = 0, .human = human, .hosted = true}, .from = 0.2, .every = 0.22, .count = 8, .columns = 8,
                                 .part = {0, 500, 540, 460}, .shown = 200, .act = act});
    }
}};

}  // namespace tuft
