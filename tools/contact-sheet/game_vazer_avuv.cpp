// Sheets of Vazer Avuv: the built-in player on each level, pounces, the mice, the openings and the endings.
#include "filmstrip.h"
#include "games/vazer_avuv/rules.h"

namespace tuft {

extern const GameEntry GAME_vazer_avuv;

using vazer_avuv::Fip;
using vazer_avuv::HuntRun;
using vazer_avuv::Mouse;
using vazer_avuv::MouseKind;

static const LevelSheets LEVELS{"vazer_avuv", GAME_vazer_avuv, 1.7, 3};

// A pounce of the Fip, for a sheet with 30 pictures.
struct Hunt {
    int level = 0;
    Vec2 fip = {110, 520}, target = {260, 520};
    std::optional<MouseKind> mouse = MouseKind::plain;  // the mouse at the target; empty if there is none
    bool is_perfect = true;                             // whether the Fip pounces in the sweet moment
    bool lets_go = true;                                // if false, the Fip only crouches
    double from = 0.1, every = 0.05;                    // seconds from the press to the first picture, and between pictures
    Rect part = {40, 520, 460, 400};
};

static void start_hunt(HuntRun& run, const Hunt& hunt) {
    run.skip_intro();
    run.fip.at = hunt.fip;
    if (hunt.mouse) {
        run.spawn(hunt.mouse);
        Mouse& mouse = run.mice.back();
        mouse.at = hunt.target;
        mouse.state = Mouse::rests;
        mouse.rest_seconds = 9;
    }
    run.touch(Run::TouchPhase::down, {1, hunt.target});
}

static Sheet hunt_sheet(const char* name, const Hunt& hunt) {
    const auto act = [=](Game& game, double t) {
        auto& run = static_cast<HuntRun&>(game.rules());
        if (t == 0) start_hunt(run, hunt);
        const bool has_full_power = run.fip.state == Fip::crouches && run.fip.power >= 1;
        const bool is_moment = has_full_power && run.is_sweet_moment() == hunt.is_perfect;
        if (hunt.lets_go && is_moment) run.touch(Run::TouchPhase::up, {1, hunt.target});
    };
    return Sheet(name, 6 * 328 + 8, 5 * 288 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_vazer_avuv, {.options = {.level_index = hunt.level, .hosted = true},
                                       .from = hunt.from, .every = hunt.every, .count = 30, .columns = 6,
                                       .part = hunt.part, .shown = 320, .act = act});
    });
}
static const Sheet HUNTS[] = {
    hunt_sheet("vazer_avuv-wait", {.lets_go = false, .from = 0.6, .every = 1 / 30.0, .part = {40, 560, 340, 296}}),
    hunt_sheet("vazer_avuv-pounce", {}),
    hunt_sheet("vazer_avuv-miss", {.mouse = {}, .is_perfect = false, .from = 0.7, .every = 0.06}),
    hunt_sheet("vazer_avuv-toy", {.level = 2, .mouse = MouseKind::decoy, .is_perfect = false, .from = 0.7}),
    hunt_sheet("vazer_avuv-box",
               {.level = 1, .fip = {170, 500}, .target = {300, 470}, .mouse = {}, .from = 0.7, .every = 0.06}),
    hunt_sheet("vazer_avuv-dog", {.level = 4, .fip = {110, 500}, .target = {220, 412}, .mouse = {}, .from = 0.7,
                                  .every = 0.07, .part = {40, 420, 460, 400}}),
};

// A row for each kind of mouse, which runs to the right.
static const Sheet MICE{"vazer_avuv-mice", 10 * 168 + 8, 5 * 128 + 8, [](Ctx& c) {
    for (int kind = 0; kind < 5; kind++) {
        const auto row = c.scoped_save();
        c.translate(0, 128 * kind);
        filmstrip(c, GAME_vazer_avuv, {.options = {.level_index = 3, .hosted = true},
                                       .from = 0.05, .every = 0.05, .count = 10, .columns = 10,
                                       .part = {180, 560, 160, 120}, .shown = 160, .act = [=](Game& game, double t) {
            auto& run = static_cast<HuntRun&>(game.rules());
            if (t > 0) return;
            run.skip_intro();
            run.fip.at = {60, 600};
            run.spawn(MouseKind(kind));
            Mouse& mouse = run.mice.back();
            mouse.at = {160, 440};
            mouse.path = {mouse.at, {400, 440}};
            mouse.stops = {false, false};
            mouse.state = Mouse::runs;
        }});
    }
}};

static Sheet end_sheet(const char* name, void (*end)(HuntRun&)) {
    return Sheet(name, 8 * 248 + 8, 2 * 434 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_vazer_avuv, {.options = {.level_index = 3},
                                       .from = 0.2, .every = 0.25, .count = 16, .columns = 8,
                                       .shown = 240, .act = [=](Game& game, double t) {
            if (t == 0) game.rules().skip_intro();
            if (at_moment(t, 0.2)) end(static_cast<HuntRun&>(game.rules()));
        }});
    });
}
static const Sheet ENDS[] = {
    end_sheet("vazer_avuv-won", [](HuntRun& run) { run.win_now(); }),
    end_sheet("vazer_avuv-lost", [](HuntRun& run) { run.fail_now(); }),
};

static const Sheet OPENINGS{"vazer_avuv-openings", 8 * 208 + 8, 6 * 118 + 8, [](Ctx& c) {
    for (int level = 0; level < 6; level++) {
        const auto row = c.scoped_save();
        c.translate(0, 118 * level);
        filmstrip(c, GAME_vazer_avuv, {.options = {.level_index = level, .hosted = true},
                                       .from = 0.1, .every = 0.3, .count = 8, .columns = 8,
                                       .part = {100, 300, 340, 187}, .shown = 200});
    }
}};

}  // namespace tuft
