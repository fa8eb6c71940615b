// The mode "dodge" of the hoover game: each level played by the built-in player, single moments, and the opening.
#include "filmstrip.h"
#include "games/hoover/dodge/rules.h"

namespace tuft {

extern const GameEntry GAME_hoover;

using namespace hoover;

static const LevelSheets LEVELS{"hoover-dodge", GAME_hoover, 1.5, 2, "dodge"};

// The part of the view that sheets show: the seats and the floor.
static constexpr Rect FLOOR_AND_SEATS = {0, 250, 540, 756};

// ---- single moments ----

struct Moment {
    int level_index;
    double from, every;  // seconds until the first picture, and between the pictures
    void (*act)(DodgeRun&, double t) = [](DodgeRun&, double) {};  // called 60 times a second, to play by hand
};
static Sheet moment_sheet(const char* name, const Moment& moment) {
    return Sheet(name, 6 * 328 + 8, 3 * 460 + 8, [=](Ctx& c) {
        const auto act = [=](Game& game, double t) {
            if (t == 0) game.rules().skip_intro();
            moment.act(static_cast<DodgeRun&>(game.rules()), t);
        };
        filmstrip(c, GAME_hoover, {.options = {.level_index = moment.level_index, .hosted = true}, .from = moment.from,
                                   .every = moment.every, .count = 18, .columns = 6, .part = FLOOR_AND_SEATS,
                                   .shown = 320, .act = act});
    });
}

static void tap(DodgeRun& run, Vec2 at) {
    run.touch(Run::TouchPhase::down, {0, at});
    run.touch(Run::TouchPhase::up, {0, at});
}
// Returns whether `moment` is between this call of Film::act and the next one.
static bool is_due(double t, double moment) { return t <= moment && t + 1.0 / 60 > moment; }

static const Sheet MOMENTS[] = {
    moment_sheet("hoover-dodge-fetch", {.level_index = 0, .from = 0.9, .every = 0.12, .act = [](DodgeRun& run, double t) {
        if (is_due(t, 1)) tap(run, run.toys[2].at);
        if (is_due(t, 2)) tap(run, place_of(Seat::box).at);
    }}),
    moment_sheet("hoover-dodge-scare", {.level_index = 0, .from = 2.9, .every = 0.1, .act = [](DodgeRun& run, double t) {
        if (is_due(t, 2)) tap(run, run.toys[1].at);
        if (is_due(t, 3)) run.scare_now();
    }}),
    moment_sheet("hoover-dodge-nozzle", {.level_index = 3, .from = 6.2, .every = 0.2}),
    moment_sheet("hoover-dodge-drop", {.level_index = 2, .from = 7.7, .every = 0.1}),
};

// ---- light and dark figures: on the sofa, on the floor and in the box ----

static const Sheet LOOKS{"hoover-dodge-looks", 6 * 328 + 8, 4 * 460 + 8, [](Ctx& c) {
    const auto act = [](Game& game, double t) {
        auto& run = static_cast<DodgeRun&>(game.rules());
        if (t == 0) run.skip_intro();
        if (is_due(t, 0.7)) tap(run, {230, 640});
        if (is_due(t, 2)) tap(run, place_of(Seat::box).at);
        if (is_due(t, 3)) tap(run, place_of(Seat::sill).at);
    };
    for (int i = 0; i < 4; i++) {
        const auto kept = c.scoped_save();
        c.translate(0, 460.0 * i);
        FipLook fip;
        fip.base_colour = i % 2 ? 8 : 0;
        fip.pattern = Pattern::solid;
        HumanLook human;
        human.skin = i < 2 ? 4 : 0;
        filmstrip(c, GAME_hoover, {.options = {.level_index = 3, .fip_look = fip, .human_look = human, .hosted = true},
                                   .from = 0.3, .every = 0.75, .count = 6, .columns = 6, .part = FLOOR_AND_SEATS,
                                   .shown = 320, .act = act});
    }
}};

// ---- the pages of the opening: a row for each ----

static const Sheet LESSONS{"hoover-dodge-lessons", 8 * 248 + 8, 5 * 248 + 8, [](Ctx& c) {
    int row = 0;
    for (const auto& [level, page] : {std::pair{0, 0}, {0, 1}, {2, 0}, {3, 0}, {4, 0}}) {
        const auto kept = c.scoped_save();
        c.translate(0, 248.0 * row++);
        const auto act = [=](Game& game, double t) {
            if (t == 0) game.rules().intro_page = page;
        };
        filmstrip(c, GAME_hoover, {.options = {.level_index = level, .hosted = true}, .from = 0.4, .every = 0.4,
                                   .count = 8, .columns = 8, .part = {90, 300, 360, 360}, .shown = 240, .act = act});
    }
}};

}  // namespace tuft
