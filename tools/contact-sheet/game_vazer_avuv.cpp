// Vazer Avuv: each level through a game of the built-in player, and the hunt from moment to moment.
#include "filmstrip.h"
#include "games/vazer_avuv/rules.h"

namespace tuft {

extern const GameEntry GAME_vazer_avuv;

using vazer_avuv::Fip;
using vazer_avuv::HuntRun;
using vazer_avuv::Mouse;
using vazer_avuv::MouseKind;

static const LevelSheets LEVELS{"vazer_avuv", GAME_vazer_avuv, 1.7, 3};

// A mouse that nibbles somewhere, if there is one, and a finger that aims there until the Fip is ready.
struct Hunt {
    int level = 0;
    Vec2 from = {110, 520}, at = {260, 520};
    std::optional<MouseKind> mouse = MouseKind::plain;
    bool perfect = true, lets_go = true;
    double begins = 0.1, every = 0.05;  // seconds from the press
    Rect part = {40, 520, 460, 400};
};
static Sheet hunt_sheet(const char* name, const Hunt& hunt) {
    return Sheet(name, 6 * 328 + 8, 5 * 288 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_vazer_avuv, {.options = {.level_index = hunt.level, .hosted = true},
                                       .from = hunt.begins, .every = hunt.every, .count = 30, .columns = 6,
                                       .part = hunt.part, .shown = 320, .act = [=](Game& game, double t) {
            auto& run = static_cast<HuntRun&>(game.rules());
            if (t == 0) {
                run.skip_intro();
                run.fip.at = hunt.from;
                if (hunt.mouse) {
                    run.spawn(hunt.mouse);
                    Mouse& mouse = run.mice.back();
                    mouse.at = hunt.at, mouse.state = Mouse::rests, mouse.rest_seconds = 9;
                }
                run.touch(Run::TouchPhase::down, {1, hunt.at});
            }
            const bool is_ready = run.fip.state == Fip::crouches && run.fip.power >= 1 && run.is_sweet_moment() == hunt.perfect;
            if (hunt.lets_go && is_ready) run.touch(Run::TouchPhase::up, {1, hunt.at});
        }});
    });
}
static const Sheet HUNTS[] = {
    hunt_sheet("vazer_avuv-wait", {.lets_go = false, .begins = 0.6, .every = 1 / 30.0, .part = {40, 560, 340, 296}}),
    hunt_sheet("vazer_avuv-pounce", {}),
    hunt_sheet("vazer_avuv-miss", {.mouse = {}, .perfect = false, .begins = 0.7, .every = 0.06}),
    hunt_sheet("vazer_avuv-toy", {.level = 2, .mouse = MouseKind::decoy, .perfect = false, .begins = 0.7}),
    hunt_sheet("vazer_avuv-box", {.level = 1, .from = {170, 500}, .at = {300, 470}, .mouse = {}, .begins = 0.7, .every = 0.06}),
    hunt_sheet("vazer_avuv-dog", {.level = 4, .from = {110, 500}, .at = {220, 412}, .mouse = {}, .begins = 0.7, .every = 0.07, .part = {40, 420, 460, 400}}),
};

// Each kind of mouse on its way.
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
            mouse.at = {160, 440}, mouse.path = {mouse.at, {400, 440}}, mouse.stops = {false, false}, mouse.state = Mouse::runs;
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
static const Sheet ENDS[] = {end_sheet("vazer_avuv-won", [](HuntRun& run) { run.win_now(); }), end_sheet("vazer_avuv-lost", [](HuntRun& run) { run.fail_now(); })};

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
