// The game "toes": the built-in player plays each level from start to end, the pages of the opening, feet and hands in
// every skin colour, and a human who wakes up.
#include "filmstrip.h"
#include "games/toes/rules.h"

namespace tuft {

extern const GameEntry GAME_toes;

static const LevelSheets LEVELS{"toes", GAME_toes, 1.9, 3};

static toes::ToesRun& run_of(Game& game) { return static_cast<toes::ToesRun&>(game.rules()); }

static const Sheet LESSONS{"toes-lessons", 6 * 258 + 8, 2 * 212 + 8, [](Ctx& c) {
    double x = 0;
    for (const auto& [level, from] : {std::pair{0, 0.9}, {2, 0.9}, {2, 4.1}, {3, 0.9}, {4, 0.9}, {4, 4.1}}) {
        const auto kept = c.scoped_save();
        c.translate(x, 0);
        filmstrip(c, GAME_toes,
                  {.options = {.level_index = level, .hosted = true},
                   .from = from,
                   .every = 0.8,
                   .count = 2,
                   .columns = 1,
                   .part = {60, 330, 420, 340},
                   .shown = 250});
        x += 258;
    }
}};

static const Sheet TARGETS{"toes-skins", 8 * 208 + 8, 5 * 178 + 8, [](Ctx& c) {
    for (int skin = 0; skin < 5; skin++) {
        const auto kept = c.scoped_save();
        c.translate(0, 178 * skin);
        HumanLook human;
        human.skin = skin;
        human.top_colour = skin;
        const auto act = [](Game& game, double t) {
            using enum toes::Target::Kind;
            toes::ToesRun& run = run_of(game);
            const auto tap = [&](int lane) { run.touch(Run::TouchPhase::down, {.at = toes::LANES[lane].at}); };
            if (at_moment(t, 0)) run.skip_intro();
            if (at_moment(t, 0.1)) {
                run.bring_out(toes, 1);
                run.bring_out(sock, 2);
                run.bring_out(arm, 0);
                run.bring_out(arm, 3);
            }
            if (at_moment(t, 1)) tap(1);
            if (at_moment(t, 1.2)) tap(0);
            if (at_moment(t, 1.5)) run.bring_out(twitch, 2);
        };
        filmstrip(c, GAME_toes,
                  {.options = {.level_index = 0, .human_look = human, .hosted = true},
                   .from = 0.2,
                   .every = 0.22,
                   .count = 8,
                   .columns = 8,
                   .part = {0, 500, 540, 460},
                   .shown = 200,
                   .act = act});
    }
}};

// One row for each hair style. The human sleeps, mumbles, wakes up and hugs the Fip.
static const Sheet AWAKE{"toes-awake", 8 * 208 + 8, 7 * 208 + 8, [](Ctx& c) {
    for (int style = 0; style < 7; style++) {
        const auto kept = c.scoped_save();
        c.translate(0, 208 * style);
        const auto act = [](Game& game, double t) {
            toes::ToesRun& run = run_of(game);
            if (at_moment(t, 0)) run.skip_intro();
            if (at_moment(t, 2.2)) run.wakefulness = 85, run.mumble_left = 1.2;
            if (at_moment(t, 2.7)) run.fail_now();
        };
        filmstrip(c, GAME_toes,
                  {.options = {.level_index = 4, .human_look = human_with(style), .hosted = true},
                   .from = 1.95,
                   .every = 0.33,
                   .count = 8,
                   .columns = 8,
                   .part = {110, 170, 320, 320},
                   .shown = 200,
                   .act = act});
    }
}};

}  // namespace tuft
