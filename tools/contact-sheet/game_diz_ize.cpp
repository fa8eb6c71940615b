// Sheets of Diz Ize: each level, played by the built-in player, and a few scenes in quick steps.
#include "filmstrip.h"
#include "games/diz_ize/rules.h"

namespace tuft {

extern const GameEntry GAME_diz_ize;

using namespace diz_ize;

static const LevelSheets LEVELS{"diz_ize", GAME_diz_ize, 2.8, 5};

// A part of the game that is shown in quick steps, without its opening.
struct StagedScene {
    const char* name;
    int level_index;
    Rect part;                     // the part of the stage that is shown
    double every;                  // seconds between the pictures
    void (*prepare)(DotRun& run);  // called at the beginning
    bool fip_pounces = true;       // whether the Fip pounces at the dot after 0.2 seconds
};

static Sheet scene_sheet(const StagedScene& scene) {
    // The stage fills the height of the view, which is 540 wide and 960 high.
    constexpr double SCALE = 960 / 760.0, LEFT = (540 - 400 * SCALE) / 2;
    const Rect& part = scene.part;
    const Rect part_of_view = {LEFT + part.x * SCALE, part.y * SCALE, part.w * SCALE, part.h * SCALE};
    const auto play = [=](Game& game, double t) {
        auto& run = static_cast<DotRun&>(game.rules());
        if (t == 0) {
            run.skip_intro();
            scene.prepare(run);
        }
        if (scene.fip_pounces && at_moment(t, 0.2)) run.pounce_at(run.dot.shown_at());
    };
    const double picture_height = 320 * part_of_view.h / part_of_view.w;
    return Sheet(scene.name, 6 * 328 + 8, 4 * (picture_height + 8) + 8, [=](Ctx& c) {
        filmstrip(c, GAME_diz_ize, {.options = {.level_index = scene.level_index, .hosted = true},
                                    .from = 0.1, .every = scene.every, .count = 24, .columns = 6,
                                    .part = part_of_view, .shown = 320, .act = play});
    });
}

static void prepare_catch(DotRun& run) {
    run.put_fip({110, 690});
    run.put_dot({270, 690}, 9);
}
static void prepare_wall(DotRun& run) {
    run.put_fip({190, 510});
    run.put_dot({215, 310}, 9);
}
static void prepare_treat(DotRun& run) {
    run.put_fip({120, 690});
    run.begin_treat();
}
static void prepare_toy(DotRun& run) {
    run.put_fip({120, 690});
    run.win_now();
}
static void prepare_mirror(DotRun& run) {
    run.put_fip({260, 700});
    run.start_trick(Trick::split);
}

static const Sheet SCENES[] = {
    scene_sheet({"diz_ize-catch", 0, {60, 540, 300, 220}, 0.07, prepare_catch}),
    scene_sheet({"diz_ize-wall", 2, {90, 250, 240, 290}, 0.07, prepare_wall}),
    scene_sheet({"diz_ize-treat", 0, {0, 330, 400, 430}, 0.25, prepare_treat, false}),
    scene_sheet({"diz_ize-toy", 0, {0, 0, 400, 760}, 0.25, prepare_toy, false}),
    scene_sheet({"diz_ize-mirror", 4, {0, 200, 400, 560}, 0.25, prepare_mirror, false}),
};

}  // namespace tuft
