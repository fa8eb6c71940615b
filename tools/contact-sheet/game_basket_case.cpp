// Pictures of the laundry game "basket_case", for comparing them before and after a change: each level, the most
// important moments, and Fips and humans in different colours.
#include "filmstrip.h"
#include "games/basket_case/rules.h"

namespace tuft {

extern const GameEntry GAME_basket_case;

using basket_case::BasketRun;
using basket_case::Chore;

namespace {

const auto LEVELS = level_sheets({.name = "basket_case", .game = GAME_basket_case, .interval = 2, .rows = 4});

constexpr Rect LAUNDRY_ROOM = {0, 270, 540, 690};  // the view without the HUD at its top

// ---- moments, played by hand ----

struct Moment {
    const char* name;
    int level_index;
    double interval;                         // seconds between two pictures
    void (*play)(BasketRun& run, double t);  // called before each frame, `t` seconds after the beginning of play
};

Sheet moment_sheet(const Moment& moment) {
    const auto play = [=](Game& game, double t) {
        if (t == 0) game.rules().skip_intro();
        moment.play(run_of<BasketRun>(game), t);
    };
    return film_sheet(
        {.name = moment.name, .game = GAME_basket_case, .columns = 6, .rows = 4, .picture_width = 320,
         .row_height = 430},
        {.options = {.level_index = moment.level_index, .hosted = true},
         .first_picture_at = 0.1,
         .interval = moment.interval,
         .part = LAUNDRY_ROOM,
         .play = play});
}

const Chore LOOK_ROUND = {.task = basket_case::Task::look, .seconds = 9, .first_gaze_x = 200};

// The Fip ducks while a finger is down. The point is far away from the socks, which a tap would steal.
constexpr Vec2 FINGER_THAT_HIDES_FIP = {200, 250};

void duck_and_look_out_again(BasketRun& run, double t) {
    if (t == 0) run.set_chores({LOOK_ROUND});
    if (at_moment(t, 0.25)) press(run, FINGER_THAT_HIDES_FIP);
    if (at_moment(t, 0.75)) release(run, FINGER_THAT_HIDES_FIP);
}
void let_human_see_fip(BasketRun& run, double t) {
    if (t == 0) run.set_chores({LOOK_ROUND});
}
// Makes the human search the hideout where the Fip hides.
void search_hidden_fip(BasketRun& run, double t) {
    if (t > 0) return;
    press(run, FINGER_THAT_HIDES_FIP);
    run.search(run.fip.hideout);
}
void drop_washing_on_fip(BasketRun& run, double t) {
    if (t == 0) run.bring_washing(run.fip.hideout);
}
void hide_from_human_at_dryer(BasketRun& run, double t) {
    if (t > 0) return;
    press(run, FINGER_THAT_HIDES_FIP);
    run.empty_dryer();
}
void steal_sock(BasketRun& run, double t) {
    constexpr size_t FIRST_HIDEOUT = 0;
    constexpr int RIGHT_SIDE = 1;
    if (t == 0) run.put_sock(FIRST_HIDEOUT, RIGHT_SIDE);
    if (at_moment(t, 0.2)) tap(run, run.socks[0].at);
}
void dash_to_left_hideout(BasketRun& run, double t) {
    constexpr int TO_THE_LEFT = -1;
    if (at_moment(t, 0.1)) run.swipe(TO_THE_LEFT);
}
void win_at_once(BasketRun& run, double t) {
    if (t == 0) run.win_now();
}
// The hidden Fip's tail slips out of the washing, and later the Fip falls asleep.
void show_tail_and_fall_asleep(BasketRun& run, double t) {
    if (t == 0) press(run, FINGER_THAT_HIDES_FIP);
    if (at_moment(t, 0.5)) run.fip.is_tail_out = true;
    if (at_moment(t, 1.4)) run.fip.drowsiness = 1;
}

const Sheet MOMENTS[] = {
    moment_sheet({.name = "basket_case-duck", .level_index = 0, .interval = 0.05, .play = duck_and_look_out_again}),
    moment_sheet({.name = "basket_case-seen", .level_index = 0, .interval = 0.14, .play = let_human_see_fip}),
    moment_sheet({.name = "basket_case-search", .level_index = 1, .interval = 0.24, .play = search_hidden_fip}),
    moment_sheet({.name = "basket_case-drop", .level_index = 2, .interval = 0.1, .play = drop_washing_on_fip}),
    moment_sheet({.name = "basket_case-dryer", .level_index = 2, .interval = 0.45, .play = hide_from_human_at_dryer}),
    moment_sheet({.name = "basket_case-sock", .level_index = 2, .interval = 0.07, .play = steal_sock}),
    moment_sheet({.name = "basket_case-dash", .level_index = 2, .interval = 1 / 30., .play = dash_to_left_hideout}),
    moment_sheet({.name = "basket_case-towel", .level_index = 1, .interval = 0.2, .play = win_at_once}),
    moment_sheet({.name = "basket_case-tail", .level_index = 4, .interval = 0.1, .play = show_tail_and_fall_asleep}),
};

// ---- a column for each of six Fips and humans, who all look different ----

Film film_with_looks(int column) {
    GameOptions options = {.level_index = 2, .hosted = true};
    FipLook& fip = options.fip_look;
    fip.base_colour = column * 7 % 10;
    fip.mark_colour = (column * 3 + 2) % 10;
    fip.pattern = Pattern(column + 1);
    HumanLook& human = options.human_look;
    human.skin = (column + 4) % 5;
    human.hair_style = column;
    human.hair_colour = column;
    human.top_colour = column;

    const auto look_round_and_bring_washing = [](Game& game, double t) {
        constexpr size_t SECOND_HIDEOUT = 1;
        if (t > 0) return;
        auto& run = run_of<BasketRun>(game);
        run.skip_intro();
        run.bring_washing(SECOND_HIDEOUT);
        run.human.next_chores.push_front(LOOK_ROUND);
    };
    return {.options = options,
            .first_picture_at = 0.4,
            .interval = 3.4,
            .part = LAUNDRY_ROOM,
            .play = look_round_and_bring_washing};
}
const Sheet LOOKS = film_sheet(
    {.name = "basket_case-looks", .game = GAME_basket_case, .columns = 6, .rows = 2, .picture_width = 320,
     .row_height = 430, .columns_per_film = 1},
    film_with_looks);

}  // namespace

}  // namespace tuft
