#include "games/common/game.h"

#include "base/hash.h"
#include "games/common/cards.h"
#include "kit/show_hide_animation.h"
#include "platform/clock.h"

namespace tuft {

static constexpr double SMOOTHING = 0.1;     // how much one frame counts in frame_ms
static constexpr double MOST_SINCE = 0.1;    // seconds from a step to a touch; beyond it a frame has been late

GameOptions with_random_seed(GameOptions options) {
    if (!options.seed) options.seed = system_random_bits();
    return options;
}

Game::Game(std::unique_ptr<Run> run) : run_(std::move(run)) {
    id = "game";
    touch_filter = TouchFilter::stop;
    add_operations();
}

Game::~Game() { stop_sounds(); }

// ---- for its host

void Game::stop() {
    run_->stop();
    update_all_sounds();
    set_updating(false);
    timeline().start(kit::animate(kit::FADE_IN_SECONDS, [this](double there) {
        if (run_->options.hosted) run_->host_card_opacity = there;
        redraw();
    }));
}

void Game::pause() {
    run_->pause();
    update_all_sounds();
}

void Game::resume() { run_->resume(); }

std::optional<GameResult> Game::finished_result() const {
    const std::optional<Ending> ending = run_->decided_ending();
    if (!ending) return {};
    return ending->result();
}

// ---- what the stage calls

void Game::update(double dt) {
    frames_++;
    moved_at_ = steady_ms();
    run_->advance_frame(dt);
    moved_ms_ = steady_ms() - moved_at_;
    update_all_sounds();
    shake_ = run_->shake > 0 ? Vec2{2 * system_random() - 1, 2 * system_random() - 1} * run_->shake : Vec2();
    if (run_->has_halted()) set_updating(false);
    if (!run_->host_paused()) redraw();
}

void Game::paint(Ctx& c) {
    const double before = steady_ms();
    since_drawn_ = run_->t - std::exchange(drawn_at_, run_->t);
    const StageFit& fit = run_->fit;
    const auto kept = c.scoped_save();
    base_ = c.getTransform();
    c.fillStyle = run_->settings.background;
    c.fillRect(0, 0, fit.w, fit.h);
    c.translate(fit.origin.x, fit.origin.y);
    c.scale(fit.scale);
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.translate(shake_.x, shake_.y);
    draw(c);
    draw_without_shake(c, [&](Ctx& c) { draw_quit_overlay(c, *run_); });
    frame_ms_ += SMOOTHING * (moved_ms_ + steady_ms() - before - frame_ms_);
}

void Game::draw_cached_layer(Ctx& c, int layer_number, FunctionRef<void(Ctx&)> paint, uint64_t depends_on) {
    if (layers_.size() <= size_t(layer_number)) layers_.resize(size_t(layer_number) + 1);
    Layer& layer = layers_[size_t(layer_number)];
    const StageFit& fit = run_->fit;
    const uint64_t key = hash_of(fit.w, fit.h, c.pixels_per_unit, depends_on);
    if (layer.picture.empty() || layer.key != key) {
        layer.key = key;
        layer.picture = c.record([&](Ctx& into) {
            into.setTransform({fit.scale, 0, 0, fit.scale, fit.origin.x, fit.origin.y});
            into.lineCap = Cap::round;
            into.lineJoin = Join::round;
            into.globalAlpha = 1;  // a layer may be placed faded
            paint(into);
        });
    }
    const auto kept = c.scoped_save();
    c.setTransform(base_ * Transform::translation(shake_.x * fit.scale, shake_.y * fit.scale));
    c.drawImage(layer.picture);
}

void Game::draw_without_shake(Ctx& c, FunctionRef<void(Ctx&)> paint) {
    const auto kept = c.scoped_save();
    c.translate(-shake_.x, -shake_.y);
    paint(c);
}

bool Game::touch(const Touch& touch) {
    const Run::TouchPhase what = touch.phase == TouchEvent::down   ? Run::TouchPhase::down
                             : touch.phase == TouchEvent::move ? Run::TouchPhase::move
                             : touch.phase == TouchEvent::up   ? Run::TouchPhase::up
                                                               : Run::TouchPhase::cancel;
    const double since = std::clamp((touch.at_ms - moved_at_) / 1000, 0.0, MOST_SINCE);
    run_->touch(what, {touch.finger, run_->fit.to_stage(touch.at), since});
    return true;
}

bool Game::key(const KeyEvent& event) { return run_->key(event.key, event.down, event.repeat); }

void Game::on_app_event(AppEvent event) {
    if (event == AppEvent::unfocused || event == AppEvent::suspended) run_->on_background();
}

void Game::on_resized() { run_->resize(size().x, size().y); }

void Game::on_removed() {
    stop_sounds();
    update_looped_sounds(true);
}

bool Game::quiet() const { return run_->has_halted() || run_->host_paused() || run_->phase == Run::Phase::pause || !run_->options.on_sound; }

void Game::update_all_sounds() {
    update_purr();
    update_looped_sounds(quiet());
}

// The purr follows the state of the run: nothing has to remember to turn it on or off.
void Game::update_purr() {
    const double volume = quiet() ? 0 : run_->purr_volume();
    Audio* const sound = audio();
    const bool missing = volume > 0 && !purr_ && sound && !sound->muted();  // the player has turned the sound on again
    if (volume == purr_volume_ && !missing) return;
    stop_sounds();
    purr_volume_ = volume;
    if (sound && volume > 0) purr_ = sound->loop("purr", {.volume = volume});
}

void Game::stop_sounds() {
    purr_.stop(run_->settings.purr_fade);
    purr_ = {};
    purr_volume_ = 0;
}

}  // namespace tuft
