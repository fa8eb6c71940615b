// The operations of all mini-games for an outside driver.
#include "base/numbers.h"
#include "games/common/game.h"

namespace tuft {

static constexpr double FRAME = 1.0 / 60;

// What has more than one name.
static constexpr std::pair<const char*, const char*> SECOND_NAMES[] = {
    {"full", "all_state"},     {"all", "all_state"},           {"internals", "all_state"},
    {"step_sec", "step"},      {"frame", "step"},
    {"press_stage", "press"},  {"move_stage", "move"},         {"tap_stage", "tap"},     {"tap_xy", "tap"},
    {"on_key", "key"},         {"dbg_release", "release_ptr"},
    {"to_px", "to_client"},    {"point", "to_client"},         {"pause_button", "quit_button"},
    {"bot_tick", "bot"},       {"bot_step", "bot"},            {"new_bot", "bot_params"}, {"bot_new", "bot_params"},
};

static Json result_of(const Ending& end) { return {{"stars", end.stars}, {"biscuits", end.biscuits}, {"quit", end.quit}}; }

Json Game::state() const {
    const Run& run = *run_;
    const bool done = run.has_reported() && run.settings.opening == RunSettings::Opening::pages;
    Json state = {{"phase", done ? "done" : run.phase_name()}, {"level", run.options.level_index}, {"t", run.t}, {"gt", run.t}, {"playT", run.play_t},
                  {"now", run.play_t}, {"introI", run.intro_page}, {"introT", run.intro_t}, {"endT", run.end_t}, {"quitArm", run.quit_confirm_left},
                  {"frames", frames_}, {"frameMs", frame_ms_}, {"hostPaused", run.host_paused()}, {"stopped", run.stopped()},
                  {"done", run.has_reported()}, {"result", nullptr}, {"end", nullptr}};
    if (const auto sure = run.decided_ending()) state["result"] = result_of(*sure);
    if (run.ending) {
        state["end"] = result_of(*run.ending);
        state["end"]["won"] = run.ending->won;
    }
    add_state(state);
    return state;
}

Json Game::all_state() const {
    const Run& run = *run_;
    const StageFit& fit = run.fit;
    Json all = state();
    all.update({{"shake", run.shake}, {"parts", run.effects.particles.size()}, {"floats", run.effects.words.size()}, {"acc", run.step_remainder()},
                {"doneSent", run.has_reported()}, {"lay", {{"scale", fit.scale}, {"ox", fit.origin.x}, {"oy", fit.origin.y}, {"HY", fit.hud_top}}}});
    add_full_state(all);
    Json once_more = all;
    all["G"] = std::move(once_more);  // some scripts look for all of it there
    return all;
}

Json Game::set_bot_habits(const Json&) { return {}; }

Json Game::view_point(Vec2 on_stage) const {
    return json_pair(to_view() * run_->fit.to_control(on_stage));
}

void Game::add_operations() {
    Run& run = *run_;
    const double usual_y = run.settings.driver_finger_y > 0 ? run.settings.driver_finger_y : run.settings.stage.h - 40;
    const auto at = [usual_y](const Arguments& a) { return Vec2{a.number(0), a.number(1, usual_y)}; };
    const auto finger = [](const Arguments& a, size_t i) { return a.integer(i, 9); };
    for (const auto& [second, name] : SECOND_NAMES) operations.add_alias(second, name);

    operations.add("state", [this] { return state(); });
    operations.add("all_state", [this] { return all_state(); });
    const auto fast_forward = [&run](double seconds) { run.fast_forward(std::clamp(seconds, 0.0, 3600.0)); };
    operations.add("step", [fast_forward](const Arguments& a) { fast_forward(a.number(0, FRAME)); });
    operations.add("frames", [fast_forward](const Arguments& a) { fast_forward(a.number(0, 1) * FRAME); });

    operations.add("press", [&run, at, finger](const Arguments& a) { run.touch(Run::TouchPhase::down, {finger(a, 2), at(a)}); });
    operations.add("move", [&run, at, finger](const Arguments& a) { run.touch(Run::TouchPhase::move, {finger(a, 2), at(a)}); });
    operations.add("tap", [&run, at, finger](const Arguments& a) {
        run.touch(Run::TouchPhase::down, {finger(a, 2), at(a)});
        run.touch(Run::TouchPhase::up, {finger(a, 2), at(a)});
    });
    operations.add("release_ptr", [&run, finger](const Arguments& a) {
        if (a[0] == true) run.touch(Run::TouchPhase::cancel, {9, {}});
        else run.touch(Run::TouchPhase::up, {a[0] == false ? 9 : finger(a, 0), {}});
    });
    operations.add("key", [&run](const Arguments& a) {
        const std::string name = a.text(0);
        if (name.empty()) return;
        if (a[1] != false) run.key(name, true);
        if (a[1] != true) run.key(name, false);
    });

    operations.add("to_client", [this, at](const Arguments& a) { return view_point(at(a)); });
    operations.add("quit_button", [this] { return view_point(run_->quit_button()); });
    operations.add("resume_button", [this] { return view_point(run_->resume_button()); });
    operations.add("leave_button", [this] { return view_point(run_->overlay_quit_button()); });

    operations.add("bot", [this](const Arguments& a) {
        double since = FRAME;
        for (const Json& each : a.all()) {
            if (each.is_number()) since = std::clamp(number_or_zero(each), 0.0, 60.0);
            else set_bot_habits(each);
        }
        run_->update_bot(since);
        return set_bot_habits({});
    });
    operations.add("demo_bot", [this](const Arguments& a) { return set_bot_habits(a[0]); });

    operations.add("dbg_skip_intro", [&run] { run.skip_intro(); });
    operations.add("dbg_win", [&run] { run.win_now(); });
    operations.add("dbg_fail", [&run] { run.fail_now(); });
    operations.add("dbg_quit", [&run] { run.quit(); });
    operations.add("dbg_send_now", [&run] { run.report(); });
    operations.add("dbg_pause", [&run](const Arguments& a) { run.is_frozen_by_driver = a.flag(0); });
    operations.add("dbg_speed", [&run](const Arguments& a) { run.driver_time_scale = a.number(0) > 0 ? std::clamp(a.number(0), 0.1, 100.0) : 1; });
}

}  // namespace tuft
