// The operations of all mini-games for an outside driver.
#include <nlohmann/json.hpp>

#include "base/numbers.h"
#include "games/frame/game.h"

namespace tuft {

// "end" is filled as soon as the run has an ending, "result" only once that ending has been
// reported. In between, a driver sees who won while "result" is still null.
static Json snapshot(const Run& run) {
    Json state = {{"phase", run.phase_name()}, {"level", run.options.level}, {"gt", run.t},
                  {"playT", run.play_t},       {"hostPaused", run.host_paused()}, {"stopped", run.stopped()},
                  {"done", run.reported()},    {"result", nullptr}, {"end", nullptr}};
    if (run.ending) {
        const Ending& end = *run.ending;
        if (run.reported()) state["result"] = {{"stars", end.stars}, {"biscuits", end.biscuits}, {"quit", end.quit}};
        state["end"] = {{"won", end.won}, {"stars", end.stars}, {"biscuits", end.biscuits}, {"quit", end.quit}};
    }
    return state;
}

Json in_control(const Run& run, Vec2 on_stage) {
    const Vec2 at = run.fit.to_control(on_stage);
    return Json::array({at.x, at.y});
}

// The operations keep a reference to the Run itself, so run_ must be set before this call and must
// not get another Run afterwards.
void Game::add_operations() {
    Run& run = *run_;
    // The fallback for y lies 40 above the bottom of the stage.
    const auto at = [&run](const Arguments& a) { return Vec2{a.number(0), a.number(1, run.settings.stage.h - 40)}; };
    const auto finger = [](const Arguments& a, size_t i) { return a.count(i, 9); };

    operations.add("state", [this] {
        Json state = snapshot(*run_);
        state["frameMs"] = frame_ms_;
        tell(state);
        return state;
    });
    // A negative time counts as 0, and one call moves the run by at most an hour.
    operations.add("step", [&run](const Arguments& a) { run.run_on(std::clamp(a.number(0), 0.0, 3600.0)); });
    // Both names take stage coordinates and go straight to the run, without the conversion that
    // Game::touch makes. Finger 9 is the fallback, here and in the operations below.
    for (const char* name : {"press", "press_stage"})
        operations.add(name, [&run, at, finger](const Arguments& a) { run.touch(Run::Finger::down, {finger(a, 2), at(a)}); });
    for (const char* name : {"move", "move_stage"})
        operations.add(name, [&run, at, finger](const Arguments& a) { run.touch(Run::Finger::move, {finger(a, 2), at(a)}); });
    for (const char* name : {"tap", "tap_stage"})
        operations.add(name, [&run, at, finger](const Arguments& a) {
            run.touch(Run::Finger::down, {finger(a, 2), at(a)});
            run.touch(Run::Finger::up, {finger(a, 2), at(a)});
        });
    // True cancels finger 9 and false lifts it; with anything else the argument is the number of
    // the finger to lift.
    operations.add("release_ptr", [&run, finger](const Arguments& a) {
        if (a[0] == true) run.touch(Run::Finger::cancel, {9, {}});
        else run.touch(Run::Finger::up, {a[0] == false ? 9 : finger(a, 0), {}});
    });
    // True as second argument only presses the key and false only lets it go. Anything else does
    // both, down before up.
    operations.add("key", [&run](const Arguments& a) {
        const std::string name = a.text(0);
        if (name.empty()) return;
        if (a[1] != false) run.key(name, true);
        if (a[1] != true) run.key(name, false);
    });
    operations.add("to_client", [&run, at](const Arguments& a) { return in_control(run, at(a)); });
    // The hud is added in stage units, so it has to come before the conversion to control
    // coordinates.
    for (const char* name : {"quit_button", "pause_button"})
        operations.add(name, [&run] { return in_control(run, run.settings.leave_button + Vec2{0, run.fit.hud}); });
    operations.add("dbg_skip_intro", [&run] { run.skip_intro(); });
    operations.add("dbg_win", [&run] { run.win_now(); });
    operations.add("dbg_fail", [&run] { run.fail_now(); });
    operations.add("dbg_quit", [&run] { run.quit(); });
    operations.add("dbg_send_now", [&run] { run.report(); });
    operations.add("dbg_pause", [&run](const Arguments& a) { run.held = a.flag(0); });
    // Without a number the speed goes back to 1. A 0 becomes 0.1, so this cannot bring the run to
    // a halt; dbg_pause is there for that.
    operations.add("dbg_speed", [&run](const Arguments& a) { run.speed = std::clamp(a.number(0, 1), 0.1, 100.0); });
}

}  // namespace tuft
