// Contact sheets of the laundry game: each level as the built-in player plays it, and single moments.
#include "filmstrip.h"
#include "games/basket_case/rules.h"

namespace tuft {

extern const GameEntry GAME_basket_case;

using basket_case::BasketRun;
using HumanTask = basket_case::Task;  // tuft::Task is a coroutine

static const LevelSheets LEVELS{"basket_case", GAME_basket_case, 2, 4};

// Makes a sheet of 24 pictures, `every` seconds apart. `act` is called 60 times a second, and makes the player or the
// human do something. `t` is in seconds from the beginning of play.
static Sheet moment_sheet(const char* name, int level, double every, void (*act)(BasketRun&, double t)) {
    return Sheet(name, 6 * 328 + 8, 4 * 430 + 8, [=](Ctx& c) {
        const auto play = [=](Game& game, double t) {
            if (t == 0) game.rules().skip_intro();
            act(static_cast<BasketRun&>(game.rules()), t);
        };
        filmstrip(c, GAME_basket_case, {
            .options = {.level_index = level, .hosted = true},
            .from = 0.1, .every = every, .count = 24, .columns = 6,
            .part = {0, 270, 540, 690}, .shown = 320,
            .act = play,
        });
    });
}
static void hold_finger_down(BasketRun& run) { run.touch(Run::TouchPhase::down, {1, {200, 250}}); }
static void search_hidden_fip(BasketRun& run, double t) {
    if (t == 0) {
        hold_finger_down(run);
        run.search(run.fip.spot);
    }
}
static const Sheet MOMENTS[] = {
    moment_sheet("basket_case-duck", 0, 0.05, [](BasketRun& run, double t) {
        if (t == 0) run.set_chores({{.task = HumanTask::look, .seconds = 9, .first_gaze_x = 200}});
        if (at_moment(t, 0.25)) hold_finger_down(run);
        if (at_moment(t, 0.75)) run.touch(Run::TouchPhase::up, {1, {}});
    }),
    moment_sheet("basket_case-seen", 0, 0.14, [](BasketRun& run, double t) {
        if (t == 0) run.set_chores({{.task = HumanTask::look, .seconds = 9, .first_gaze_x = 200}});
    }),
    moment_sheet("basket_case-search", 1, 0.24, search_hidden_fip),
    moment_sheet("basket_case-drop", 2, 0.1, [](BasketRun& run, double t) {
        if (t == 0) run.bring_washing(run.fip.spot);
    }),
    moment_sheet("basket_case-dryer", 2, 0.45, [](BasketRun& run, double t) {
        if (t == 0) {
            hold_finger_down(run);
            run.empty_dryer();
        }
    }),
    moment_sheet("basket_case-sock", 2, 0.07, [](BasketRun& run, double t) {
        if (t == 0) run.put_sock(0, 1);
        if (at_moment(t, 0.2)) {
            run.touch(Run::TouchPhase::down, {1, run.socks[0].at});
            run.touch(Run::TouchPhase::up, {1, {}});
        }
    }),
    moment_sheet("basket_case-dash", 2, 1 / 30., [](BasketRun& run, double t) { if (at_moment(t, 0.1)) run.swipe(-1); }),
    moment_sheet("basket_case-towel", 1, 0.2, [](BasketRun& run, double t) { if (t == 0) run.win_now(); }),
    moment_sheet("basket_case-tail", 4, 0.1, [](BasketRun& run, double t) {
        if (t == 0) hold_finger_down(run);
        if (at_moment(t, 0.5)) run.fip.is_tail_out = true;
        if (at_moment(t, 1.4)) run.fip.drowsiness = 1;
    }),
};

// Fips and humans of different colours.
static const Sheet LOOKS{"basket_case-looks", 6 * 328 + 8, 2 * 430 + 8, [](Ctx& c) {
    for (int i = 0; i < 6; i++) {
        GameOptions options = {.level_index = 2, .hosted = true};
        FipLook& fip = options.fip_look;
        fip.base_colour = i * 7 % 10;
        fip.mark_colour = (i * 3 + 2) % 10;
        fip.pattern = Pattern(i + 1);
        HumanLook& human = options.human_look;
        human.skin = (i + 4) % 5;
        human.hair_style = i;
        human.hair_colour = i;
        human.top_colour = i;
        const auto kept = c.scoped_save();
        c.translate(i * 328, 0);
        filmstrip(c, GAME_basket_case, {.options = options, .from = 0.4, .every = 3.4, .count = 2, .columns = 1,
                                        .part = {0, 270, 540, 690}, .shown = 320, .act = [](Game& game, double t) {
            if (t > 0) return;
            game.rules().skip_intro();
            auto& run = static_cast<BasketRun&>(game.rules());
            run.bring_washing(1);
            run.human.next_chores.push_front({.task = HumanTask::look, .seconds = 9, .first_gaze_x = 200});
        }});
    }
}};

}  // namespace tuft
