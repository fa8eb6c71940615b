// The operations of all mini-games for an outside driver.
#include <nlohmann/json.hpp>

#include "base/numbers.h"
#include "games/frame/game.h"

namespace tuft {

static double number(const Json& arguments, size_t i, double otherwise = 0) {
    return arguments.is_array() && i < arguments.size() && !arguments[i].is_null() ? n0(arguments[i]) : otherwise;
}

static bool flag(const Json& arguments) { return !arguments.is_array() || arguments.empty() || truthy(arguments[0]); }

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

std::optional<Json> Game::drive(std::string_view operation, const Json& arguments) {
    Run& run = *run_;
    const Vec2 at = {number(arguments, 0), number(arguments, 1, run.settings.stage.h - 40)};
    const int finger = whole(number(arguments, 2, 9));
    const auto point = [](Vec2 p) { return Json::array({p.x, p.y}); };

    if (operation == "state") {
        Json state = snapshot(run);
        state["frameMs"] = frame_ms_;
        tell(state);
        return state;
    }
    if (operation == "to_client") return point(run.fit.to_control(at));
    if (operation == "quit_button" || operation == "pause_button") return point(run.fit.to_control(run.settings.leave_button + Vec2{0, run.fit.hud}));

    if (operation == "step") run.run_on(std::clamp(number(arguments, 0), 0.0, 3600.0));
    else if (operation == "press" || operation == "press_stage") run.touch(Run::Finger::down, {finger, at});
    else if (operation == "move" || operation == "move_stage") run.touch(Run::Finger::move, {finger, at});
    else if (operation == "release_ptr") {
        if (arguments == Json::array({true})) run.touch(Run::Finger::cancel, {9, {}});
        else run.touch(Run::Finger::up, {arguments == Json::array({false}) ? 9 : whole(number(arguments, 0, 9)), {}});
    } else if (operation == "tap" || operation == "tap_stage") run.touch(Run::Finger::down, {finger, at}), run.touch(Run::Finger::up, {finger, at});
    else if (operation == "key" && arguments.is_array() && !arguments.empty() && arguments[0].is_string()) {
        const std::string name = arguments[0];
        run.key(name, true), run.key(name, false);
    } else if (operation == "dbg_skip_intro") run.skip_intro();
    else if (operation == "dbg_win") run.win_now();
    else if (operation == "dbg_fail") run.fail_now();
    else if (operation == "dbg_quit") run.quit();
    else if (operation == "dbg_send_now") run.report();
    else if (operation == "dbg_pause") run.held = flag(arguments);
    else if (operation == "dbg_speed") run.speed = std::clamp(number(arguments, 0, 1), 0.1, 100.0);
    else return {};
    redraw();
    return Json();
}

}  // namespace tuft
