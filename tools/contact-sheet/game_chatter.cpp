// Contact sheets of the game "chatter": each level as the built-in player plays it, single talks, a thump on the glass,
// several screen sizes, and all visitors.
#include "filmstrip.h"
#include "games/chatter/picture.h"

namespace tuft {

extern const GameEntry GAME_chatter;

using namespace chatter;

static const LevelSheets LEVELS_SHOWN{"chatter", GAME_chatter, 2.4, 3};

// A film of one talk, from the moment in which a bird of this kind begins to sing.
static Sheet talk_sheet(const char* name, int level, Visitor kind, double every) {
    return Sheet(name, 6 * 328 + 8, 4 * 420 + 8, [=](Ctx& c) {
        // Play the same seed once before, to find out when the talk begins.
        double begins = 0;
        ChatterRun run({.level_index = level, .hosted = true, .demo = true, .seed = 7});
        while (!(run.talk && run.singer()->kind == kind) && !run.ending) run.advance_frame(1.0 / 60);
        begins = run.t;
        filmstrip(c, GAME_chatter, {.options = {.level_index = level, .hosted = true, .demo = true},
                                    .from = begins + 0.2, .every = every, .count = 24, .columns = 6,
                                    .part = {10, 130, 520, 680}, .shown = 320});
    });
}
static const Sheet TALKS[] = {talk_sheet("chatter-talk", 0, robin, 0.13), talk_sheet("chatter-tease", 5, magpie, 0.17)};

static const Sheet THUMP{"chatter-thump", 6 * 328 + 8, 2 * 420 + 8, [](Ctx& c) {
    filmstrip(c, GAME_chatter, {.options = {.level_index = 4, .hosted = true}, .from = 6, .every = 0.2, .count = 12, .columns = 6,
                                .part = {10, 130, 520, 680}, .shown = 320,
                                .act = [](Game& game, double t) {
                                    auto& run = static_cast<ChatterRun&>(game.rules());
                                    if (t == 0) run.skip_intro();
                                    if (t < 6 || run.thumps) return;
                                    for (const Bird& bird : run.birds)
                                        if (bird.can_be_tapped()) return run.touch(Run::TouchPhase::down, {1, bird.middle()});
                                }});
}};

// The same moments on a small phone, a tall phone and a desktop.
static const Sheet SCREENS{"chatter-screens", 1640, 1300, [](Ctx& c) {
    struct Screen { double w, h, shown, x, y; };
    for (const Screen& s : {Screen{360, 640, 360, 0, 0}, {432, 960, 290, 760, 0}, {1707, 960, 1140, 0, 652}}) {
        const auto kept = c.scoped_save();
        c.translate(s.x, s.y);
        filmstrip(c, GAME_chatter, {.options = {.level_index = 5, .hosted = s.w != 360, .demo = true}, .from = 8.4, .every = 5.2,
                                    .count = s.w > 1000 ? 1 : 2, .w = s.w, .h = s.h, .shown = s.shown});
    }
}};

static const Sheet VISITORS{"chatter-birds", 1000, 620, [](Ctx& c) {
    c.fillStyle = "#CDEBB4";
    c.fillRect(0, 0, 1000, 620);
    for (int i = 0; i < 9; i++) {
        const auto kind = Visitor(i);
        for (int pose = 0; pose < 8; pose++)
            draw_bird(c, kind, {60.0 + 108 * i, 60.0 + 56 * pose},
                      {.pose = Posture(pose), .t = 0.3, .dir = pose % 2 ? -1 : 1});
        draw_bird(c, kind, {60.0 + 108 * i, 560}, {.scale = 1.2});
        draw_bird_silhouette(c, kind, {100.0 + 108 * i, 560}, 1.2, mix(PALETTE.cream, PALETTE.plum, 0.2));
    }
    draw_small_squirrel(c, {940, 600}, 1, 0);
}};

}  // namespace tuft
