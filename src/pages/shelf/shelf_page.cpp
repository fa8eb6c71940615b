#include "pages/shelf/shelf_page.h"

#include <algorithm>

#include "games/registry.h"
#include "kit/kit.h"
#include "platform/clock.h"
#include "rules/care.h"
#include "rules/results.h"
#include "store/store.h"

namespace tuft {

using zovuz_edazo::LEVELS;
using zovuz_edazo::ShelfRun;
using Outcome = ShelfRun::Outcome;

static constexpr int LAST = int(std::size(LEVELS)) - 1;

ShelfPage::ShelfPage() {
    add(kit::page_background());
    build_levels();
    build_game();
    panel_ = &kit::get_or_add_modal(*this);
    add_operations();
    show_levels();
}

void ShelfPage::on_added() {
    const double level = router().params.number("level", NAN);
    if (!std::isnan(level)) start_level(to_int(level));
}

void ShelfPage::on_removed() { drop_run(); }

ShelfRun* ShelfPage::run() const { return game_ ? &static_cast<ShelfRun&>(game_->rules()) : nullptr; }

int ShelfPage::stars_of(int level) const { return level < 0 ? 0 : store()->get_save().stars.get(std::to_string(level)); }

std::string ShelfPage::level_line() const {
    const int level = run()->options.level_index;
    return "Level " + std::to_string(level + 1) + ": " + std::string(LEVELS[level].name);
}

// ---- one level at a time

void ShelfPage::start_level(int level) {
    if (leaving_) return;
    drop_run();
    panel_->close();
    levels_screen_->set_visible(false);
    game_screen_->set_visible(true);

    Save& save = store()->get_save();
    update_needs(save, wall_ms());
    store()->mark_changed();
    GameOptions options;
    options.level_index = std::clamp(level, 0, LAST);
    options.hosted = true;
    options.demo = router().params.is_set("demo");
    options.on_done = while_alive(*this, [this](const GameResult&) { finish(); });
    game_ = start_game(GAME_zovuz_edazo, *stage_, save, std::move(options));
    game_->id = "cv";
    run()->purr_bonus = purr_bonus_of(save);
    run()->is_frozen_by_driver = manual_;
    set_updating(true);
    show_counts();
}

void ShelfPage::drop_run() {
    if (game_) game_->stop();
    game_ = {};
    keys_.clear();
    stage_->clear();
    set_updating(false);
}

void ShelfPage::update(double) {
    show_counts();
    if (!run()) return;
    // The end's card leaves the human and the Fip in sight.
    const Vec2 head = game_->to_view() * run()->fit.to_control(zovuz_edazo::LAP - Vec2{0, 120});
    panel_->keep_free_below(panel_->kind == "results" ? size().y - head.y : 0);
}

void ShelfPage::pause_game(double guard_seconds) {
    if (!run() || run()->ending || run()->host_paused() || leaving_) return;
    game_->pause();
    panel_->open(pause_rows({.level = level_line(),
                             .resume = [this] { resume(); },
                             .restart = [this] { start_level(run()->options.level_index); },
                             .leave = [this] { show_levels(); },
                             .back = [this] { leave_back(); }}), "pause", guard_seconds);
}

void ShelfPage::resume() {
    panel_->close();
    if (!run()) return;
    game_->resume();
    for (const std::string& key : std::exchange(keys_, {})) run()->key(key, true);
}

void ShelfPage::leave_back() {
    if (leaving_ || !kit::go_back()) return;
    leaving_ = true;
    if (game_) game_->stop();
}

// ---- the end of a level

static std::string title_of(const ShelfRun& run) {
    static constexpr std::string_view WON[] = {"Purr-fect!", "Chaos achieved", "Menace!"};
    if (run.outcome == Outcome::won) return std::string(WON[std::clamp(run.ending->stars, 1, 3) - 1]);
    return run.outcome == Outcome::caught ? "Cuddle time!" : "Out of time";
}

static std::string message_of(const ShelfRun& run) {
    const std::string knocked = std::to_string(run.knocked);
    if (run.outcome == Outcome::won)
        return knocked + " things knocked to the floor. Your human suspects nothing… probably.";
    if (run.outcome == Outcome::caught) return "Your human scooped you up for a cuddle. You kept half your biscuits.";
    return "You knocked " + knocked + "/" + std::to_string(run.level.goal) + ". Nearly!";
}

// How to get the stars that are missing.
static std::string advice_after(const ShelfRun& run) {
    if (!run.ending->won) return {};
    return std::string(run.strikes ? "Get every star by not being caught. " : "") + (run.all_off() ? "" : "Knock off every item for the last star.");
}

void ShelfPage::finish() {
    const ShelfRun& level = *run();
    const Ending& ending = *level.ending;
    const int index = level.options.level_index;
    Save& save = store()->get_save();
    const double stars_before = stars_total(save);
    save.biscuits += ending.biscuits;
    save.stars[std::to_string(index)] = std::max(stars_of(index), ending.stars);
    if (ending.won) raise_need(save, Need::play, 15);
    store()->mark_changed();

    Earnings earned{.title = title_of(level),
                    .stars = ending.stars,
                    .heard = level.ending_sound_played(),
                    .message = message_of(level),
                    .biscuits = double(ending.biscuits)};
    const auto toy = std::ranges::find_if(kit::TOYS, [&](const kit::Toy& toy) { return toy.stars_needed > stars_before && toy.stars_needed <= stars_total(save); });
    if (toy != kit::TOYS.end()) earned.news.push_back({"New toy unlocked: " + std::string(toy->name) + "!"});
    add_news(earned.news, save, stars_before);

    // On the game's own clock: the panel never comes up over another level.
    game_->timeline().after(level.outcome == Outcome::caught ? 0.3 : 0.5,
                            [this, index, earned, advice = advice_after(level)] { show_results(index, earned, advice); });
}

void ShelfPage::show_results(int level, const Earnings& earned, std::string_view advice) {
    const auto button = [](std::string_view text, const kit::ButtonKind& kind, const char* name,
                           kit::PressHandler press) {
        return kit::with_id(kit::button(text, kind, std::move(press)), name);
    };
    kit::Rows rows = earnings_rows(earned);
    if (!advice.empty()) rows.push_back(kit::paragraph(advice, 13));
    if (earned.stars > 0 && level < LAST) rows.push_back(button("Next level", kit::BIG, "mNext", [this, level] { start_level(level + 1); }));
    rows.push_back(kit::row_of_two(button("Retry", kit::SOFT, "mRetry", [this, level] { start_level(level); }),
                             button("Levels", kit::SOFT, "mHome", [this] { show_levels(); })));
    rows.push_back(button(kit::back_label(), kit::SOFT, "mDen", [this] { leave_back(); }));
    panel_->open(std::move(rows), "results", kit::PRESS_GUARD_SECONDS);
}

// ---- what reaches the page

void ShelfPage::hold(std::string_view key, bool down) {
    if (run()) run()->key(key, down);
}

// The game itself takes the keys, except while it is paused: whoever still holds one then goes on walking afterwards.
bool ShelfPage::key(const KeyEvent& event) {
    if (!run() || !ShelfRun::uses(event.key)) return false;
    std::erase(keys_, event.key);
    if (event.down && run()->host_paused() && ShelfRun::steers(event.key)) keys_.push_back(event.key);
    return true;
}

void ShelfPage::on_app_event(AppEvent event) {
    const bool leaves = event == AppEvent::unfocused || event == AppEvent::suspended;
    if (leaves && !manual_) pause_game(kit::PRESS_GUARD_SECONDS);
}

void ShelfPage::add_operations() {
    const auto state = [this] {
        Json state = {{"screen", run() ? "game" : "levels"}, {"modal", panel_->kind}};
        if (run()) state.update(*game_->operations.call("state", Json::array()));
        return state;
    };
    const auto key_of = [](const Arguments& a) {
        for (const Steering& one : STEERING)
            if (one.name == a.text(0)) return one.key;
        return "";
    };
    operations.add("state", state);
    operations.add("start_level", [this, state](const Arguments& a) { start_level(a.integer(0)); return state(); });
    // "levels" or "game"
    operations.add("show_screen", [this, state](const Arguments& a) {
        if (a.text(0, "levels") == "levels") show_levels();
        else if (!run()) start_level(0);
        return state();
    });
    operations.add("pause_game", [this, state] { pause_game(); return state(); });
    operations.add("resume", [this, state] { resume(); return state(); });
    // "win", "time" or "caught"
    operations.add("finish", [this, state](const Arguments& a) {
        const std::string why = a.text(0, "win");
        if (run()) run()->end_level(why == "caught" ? Outcome::caught : why == "time" ? Outcome::time : Outcome::won);
        return state();
    });
    // "jump", "drop" or "swat", once; "left" or "right", held or not
    operations.add("press", [this, key_of](const Arguments& a) { hold(key_of(a), true); hold(key_of(a), false); });
    operations.add("hold", [this, key_of](const Arguments& a) { hold(key_of(a), a.flag(1)); });
    operations.add("manual", [this](const Arguments& a) {
        manual_ = a.flag(0);
        if (run()) run()->is_frozen_by_driver = manual_;
    });
    operations.add("step", [this](const Arguments& a) {
        if (run()) run()->fast_forward(std::clamp(a.number(0), 0.0, 3600.0));
    });
    // [habits]: one decision of the built-in player, which has them from now on
    operations.add("bot", [this](const Arguments& a) { return run() ? *game_->operations.call("bot", Json::array({ShelfRun::BOT_INTERVAL, a[0]})) : Json(); });
}

}  // namespace tuft
