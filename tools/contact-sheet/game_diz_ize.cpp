// Diz Ize: each level through a whole game of the built-in player, and from one moment to the next: a catch, the wall, the treat, the toy mouse.
#include "filmstrip.h"
#include "games/diz_ize/rules.h"

namespace tuft {

extern const GameEntry GAME_diz_ize;

using namespace diz_ize;

static const LevelSheets LEVELS{"diz_ize", GAME_diz_ize, 2.8, 5};

// Skips the opening, sets the scene, and lets the Fip pounce at the dot 0.2 seconds later.
struct Moment {
    const char* name;
    int level;
    Rect part;       // of the stage
    double every;
    void (*begin)(DotRun& run);
    bool pounces = true;
};
static Sheet scene_sheet(const Moment& scene) {
    constexpr double K = 960 / 760.0, LEFT = (540 - 400 * K) / 2;
    const Rect part = {LEFT + scene.part.x * K, scene.part.y * K, scene.part.w * K, scene.part.h * K};
    return Sheet(scene.name, 6 * 328 + 8, 4 * (320 * part.h / part.w + 8) + 8, [=](Ctx& c) {
        filmstrip(c, GAME_diz_ize, {.options = {.level_index = scene.level, .hosted = true},
                                    .from = 0.1, .every = scene.every, .count = 24, .columns = 6, .part = part,
                                    .shown = 320, .act = [=](Game& game, double t) {
                                        auto& run = static_cast<DotRun&>(game.rules());
                                        if (t == 0) {
                                            run.skip_intro();
                                            scene.begin(run);
                                        }
                                        if (scene.pounces && at_moment(t, 0.2)) run.pounce_at(run.dot.seen());
                                    }});
    });
}
static const Sheet SCENES[] = {
    scene_sheet({"diz_ize-catch", 0, {60, 540, 300, 220}, 0.07, [](DotRun& run) { run.put_fip({110, 690}); run.put_dot({270, 690}, 9); }}),
    scene_sheet({"diz_ize-wall", 2, {90, 250, 240, 290}, 0.07, [](DotRun& run) { run.put_fip({190, 510}); run.put_dot({215, 310}, 9); }}),
    scene_sheet({"diz_ize-treat", 0, {0, 330, 400, 430}, 0.25, [](DotRun& run) { run.put_fip({120, 690}); run.begin_treat(); }, false}),
    scene_sheet({"diz_ize-toy", 0, {0, 0, 400, 760}, 0.25, [](DotRun& run) { run.put_fip({120, 690}); run.win_now(); }, false}),
    scene_sheet({"diz_ize-mirror", 4, {0, 200, 400, 560}, 0.25, [](DotRun& run) { run.put_fip({260, 700}); run.start(Trick::split); }, false}),
};

}  // namespace tuft
