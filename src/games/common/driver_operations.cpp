// The operations that every mini-game has for a program that drives the game. game.h describes them.
#include "base/numbers.h"
#include "games/common/game.h"

namespace tuft {

static constexpr double STEP_SECONDS = 1.0 / 60;
static constexpr int DRIVER_FINGER = 9;  // number of the finger in operations that don't name one

// Other names for the operations. Each row is such a name, and the name of the operation that it stands for.
static constexpr std::pair<const char*, const char*> ALIASES[] = {
    {"full", "all_state"},     {"all", "all_state"},           {"internals", "all_state"},
    {"step_sec", "step"},      {"frame", "step"},
    {"press_stage", "press"},  {"move_stage", "move"},         {"tap_stage", "tap"},     {"tap_xy", "tap"},
    {"on_key", "key"},         {"dbg_release", "release_ptr"},
    {"to_px", "to_client"},    {"point", "to_client"},         {"pause_button", "quit_button"},
    {"bot_tick", "bot"},       {"bot_step", "bot"},            {"new_bot", "bot_params"}, {"bot_new", "bot_params"},
};

// Leaves out whether the level was won; state() adds that to "end" but not to "result".
static Json ending_json(const Ending& end) {
    return {{"stars", end.stars}, {"biscuits", end.biscuits}, {"quit", end.quit}};
}

Json Game::state() const {
    const Run& run = *run_;
    // In games whose opening has pages, the phase is called "done" once the host has the result.
    const bool is_done = run.has_reported() && run.settings.opening == RunSettings::Opening::pages;
    // Some values appear under two names, gt with t and now with playT. "result" and "end" start
    // as null, so that their keys exist even before there is an ending.
    Json state = {
        {"phase", is_done ? "done" : run.phase_name()}, {"level", run.options.level_index},
        {"t", run.t}, {"gt", run.t}, {"playT", run.play_t}, {"now", run.play_t},
        {"introI", run.intro_page}, {"introT", run.intro_t}, {"endT", run.since_end},
        {"quitArm", run.quit_confirm_seconds_left},
        {"frames", frames_}, {"frameMs", frame_ms_},
        {"hostPaused", run.host_paused()}, {"stopped", run.stopped()}, {"done", run.has_reported()},
        {"result", nullptr}, {"end", nullptr}};
    if (const auto ending = run.decided_ending()) state["result"] = ending_json(*ending);
    if (run.ending) {
        state["end"] = ending_json(*run.ending);
        state["end"]["won"] = run.ending->won;
    }
    // The game adds its own values after the common ones, so add_state can read or replace those.
    add_state(state);
    return state;
}

Json Game::all_state() const {
    const Run& run = *run_;
    const StageFit& fit = run.fit;
    // A game's add_state runs within this call, so add_full_state only has to add what "state"
    // leaves out.
    Json all = state();
    all.update({{"shake", run.shake},
                {"parts", run.effects.particles.size()},
                {"floats", run.effects.words.size()},
                {"acc", run.step_remainder()},
                {"doneSent", run.has_reported()},
                {"lay", {{"scale", fit.scale}, {"ox", fit.origin.x}, {"oy", fit.origin.y}, {"HY", fit.hud_top}}}});
    add_full_state(all);
    // The copy is taken before "G" exists, so the state under that name has no "G" of its own.
    Json copy = all;
    all["G"] = std::move(copy);  // some scripts expect the whole state under this name
    return all;
}

// The built-in player of most games has no habits that could be changed.
Json Game::set_bot_habits(const Json&) { return {}; }

// Read this from right to left: the fit takes the stage point to the control, and to_view() takes
// it on to the view.
Json Game::view_point(Vec2 on_stage) const { return json_pair(to_view() * run_->fit.to_control(on_stage)); }

void Game::add_operations() {
    // The aliases are registered before the operations added below, so add_alias has to accept
    // names that aren't known yet.
    for (const auto& [alias, name] : ALIASES) operations.add_alias(alias, name);

    operations.add("state", [this] { return state(); });
    operations.add("all_state", [this] { return all_state(); });

    // Lambdas that capture this reference refer to the Run itself, so they still work after this
    // method returns. They don't follow run_ to another Run, so this one must live as long as the
    // operations are used.
    Run& run = *run_;
    const auto fast_forward = [&run](double seconds) { run.fast_forward(std::clamp(seconds, 0.0, 3600.0)); };
    operations.add("step", [fast_forward](const Arguments& a) { fast_forward(a.number(0, STEP_SECONDS)); });
    // 30 frames give half a second, and a call without an argument runs one frame.
    operations.add("frames", [fast_forward](const Arguments& a) { fast_forward(a.number(0, 1) * STEP_SECONDS); });

    add_touch_operations();
    add_place_operations();
    add_bot_operations();
    add_debug_operations();
}

// Returns the point of the stage that an operation's first two arguments name. If there is no y, uses the game's usual
// one.
static Vec2 stage_point(const Arguments& a, const RunSettings& settings) {
    // A setting of 0 or less means that the game names no height. On a stage 700 high, the finger
    // then goes to y = 660.
    const double usual_y = settings.driver_finger_y > 0 ? settings.driver_finger_y : settings.stage.h - 40;
    return {a.number(0), a.number(1, usual_y)};
}

void Game::add_touch_operations() {
    using TouchPhase = Run::TouchPhase;
    Run& run = *run_;
    // The arguments are x, y and finger, and the last two are optional. Each operation keeps a
    // copy of this lambda, so it may only refer to things that outlive this method.
    const auto touch_at = [&run](TouchPhase what, const Arguments& a) {
        run.touch(what, {.finger = a.integer(2, DRIVER_FINGER), .at = stage_point(a, run.settings)});
    };
    operations.add("press", [touch_at](const Arguments& a) { touch_at(TouchPhase::down, a); });
    operations.add("move", [touch_at](const Arguments& a) { touch_at(TouchPhase::move, a); });
    operations.add("tap", [touch_at](const Arguments& a) {
        touch_at(TouchPhase::down, a);
        touch_at(TouchPhase::up, a);
    });
    operations.add("release_ptr", [&run](const Arguments& a) {
        // The first argument is either a flag or a finger: true cancels the touch of the usual
        // finger, false lifts it, and 3 lifts finger 3.
        const bool names_no_finger = a[0].is_boolean();
        const int finger = names_no_finger ? DRIVER_FINGER : a.integer(0, DRIVER_FINGER);
        run.touch(a[0] == true ? TouchPhase::cancel : TouchPhase::up, {.finger = finger, .at = {}});
    });
    operations.add("key", [&run](const Arguments& a) {
        const std::string name = a.text(0);
        if (name.empty()) return;
        // If the second argument is true, the key is only pressed, and if it is false, only
        // released. With any other value, it goes down and up in one call.
        if (a[1] != false) run.key(name, true);
        if (a[1] != true) run.key(name, false);
    });
}

void Game::add_place_operations() {
    operations.add("to_client", [this](const Arguments& a) { return view_point(stage_point(a, run_->settings)); });
    operations.add("quit_button", [this] { return view_point(run_->quit_button()); });
    operations.add("resume_button", [this] { return view_point(run_->resume_button()); });
    operations.add("leave_button", [this] { return view_point(run_->overlay_quit_button()); });
}

void Game::add_bot_operations() {
    // Accepts the seconds and the habits in any order.
    operations.add("bot", [this](const Arguments& a) {
        // Without a number, the bot acts for one frame. If there are several numbers, the last one
        // counts.
        double seconds = STEP_SECONDS;
        for (const Json& argument : a.all()) {
            if (argument.is_number()) seconds = std::clamp(number_or_zero(argument), 0.0, 60.0);
            else set_bot_habits(argument);
        }
        // This runs after the loop, so that habits given in the same call already apply, wherever
        // they stand among the arguments.
        run_->update_bot(seconds);
        return set_bot_habits({});
    });
    operations.add("demo_bot", [this](const Arguments& a) { return set_bot_habits(a[0]); });
}

void Game::add_debug_operations() {
    Run& run = *run_;
    operations.add("dbg_skip_intro", [&run] { run.skip_intro(); });
    operations.add("dbg_win", [&run] { run.win_now(); });
    operations.add("dbg_fail", [&run] { run.fail_now(); });
    operations.add("dbg_quit", [&run] { run.quit(); });
    operations.add("dbg_send_now", [&run] { run.report(); });
    operations.add("dbg_pause", [&run](const Arguments& a) { run.is_paused_by_driver = a.flag(0); });
    operations.add("dbg_speed", [&run](const Arguments& a) {
        const double factor = a.number(0);
        // The test comes before the clamp, so 0 or a negative factor restores normal speed instead
        // of giving 0.1. A factor of 0.05 becomes 0.1, and 500 becomes 100.
        run.driver_time_scale = factor > 0 ? std::clamp(factor, 0.1, 100.0) : 1;
    });
}

}  // namespace tuft
