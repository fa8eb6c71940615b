/*
 * Joins a Run to the screen, the speakers and the input devices. update() advances the run, then
 * adjusts the looped sounds to its new state, picks the shake offset and asks for a redraw.
 * paint() later draws with that offset and with the run's fit, which maps stage units to the
 * control. Touches take the opposite way through the same fit, and are timed against the start of
 * the last update. Sounds are adjusted only after the run has changed, because is_quiet() and the
 * purr's volume are read from it.
 */
#include "games/common/game.h"

#include "base/hash.h"
#include "games/common/cards.h"
#include "kit/show_hide_animation.h"
#include "platform/clock.h"

namespace tuft {

static constexpr double FRAME_MS_SMOOTHING = 0.1;   // weight of the latest frame in the average `frame_ms_`
static constexpr double MAX_SECONDS_AFTER_STEP = 0.1;  // largest value of StageTouch::seconds_after_step

GameOptions with_random_seed(GameOptions options) {
    // A seed that is already set is kept, so the caller can choose the run's random numbers.
    if (!options.seed) options.seed = system_random_bits();
    return options;
}

Game::Game(std::unique_ptr<Run> run) : run_(std::move(run)) {
    id = "game";
    touch_filter = TouchFilter::stop;
    add_operations();
}

// The derived game is already destroyed here, so a call of update_looped_sounds() would reach only
// the empty version in Game. That is why on_removed() stops those sounds.
Game::~Game() { stop_purr(); }

// ---- for the host

void Game::stop() {
    run_->stop();
    // This must come after run_->stop(), which is_quiet() looks at, and can't be left to update(),
    // which the next line switches off.
    update_all_sounds();
    set_updating(false);
    // Fade out the game's end card while the host's own card appears.
    timeline().start(kit::animate(kit::FADE_IN_SECONDS, [this](double opacity) {
        if (run_->options.hosted) run_->host_card_opacity = opacity;
        // Updates are off by now, so the animation itself has to ask for each new picture.
        redraw();
    }));
}

void Game::pause() {
    run_->pause();
    update_all_sounds();
}

// Sounds aren't touched here: the next update() starts them again.
void Game::resume() { run_->resume(); }

std::optional<GameResult> Game::finished_result() const {
    const std::optional<Ending> ending = run_->decided_ending();
    if (!ending) return {};
    return ending->result();
}

// ---- frames

void Game::update(double dt) {
    frames_++;
    // Taken before the run advances, because touch() measures from the beginning of the update.
    updated_at_ms_ = steady_ms();
    run_->advance_frame(dt);
    update_ms_ = steady_ms() - updated_at_ms_;
    update_all_sounds();
    // Each axis gets its own offset between minus and plus `shake`: a random 0.75 with a shake of
    // 4 gives 2. Choosing it here rather than in paint() keeps it the same for everything in one
    // picture.
    shake_ = run_->shake > 0 ? Vec2{2 * system_random() - 1, 2 * system_random() - 1} * run_->shake : Vec2();
    if (run_->has_stopped_for_good()) set_updating(false);
    if (!run_->host_paused()) redraw();
}

void Game::paint(Ctx& c) {
    const double began_at_ms = steady_ms();
    // Several updates may pass between two pictures, so the time is measured on the run's clock:
    // 2.00 and then 2.05 gives 0.05. It must be set before draw(), which may read it.
    since_drawn_ = run_->t - drawn_at_;
    drawn_at_ = run_->t;

    const StageFit& fit = run_->fit;
    const auto kept = c.scoped_save();
    // Saved before the stage's translation and scale are applied, because draw_cached_layer()
    // starts again from control units.
    control_transform_ = c.getTransform();
    c.fillStyle = run_->settings.background;
    c.fillRect(0, 0, fit.w, fit.h);
    c.translate(fit.origin.x, fit.origin.y);
    c.scale(fit.scale);
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.translate(shake_.x, shake_.y);
    draw(c);
    draw_without_shake(c, [&](Ctx& c) { draw_quit_overlay(c, *run_); });

    const double paint_ms = steady_ms() - began_at_ms;
    // Moves the average a tenth of the way to the new time: from 10 ms, a frame of 20 ms gives 11.
    // It starts at 0, so it reads too low during the first frames.
    frame_ms_ += FRAME_MS_SMOOTHING * (update_ms_ + paint_ms - frame_ms_);
}

void Game::draw_cached_layer(Ctx& c, int layer_number, FunctionRef<void(Ctx&)> paint, uint64_t depends_on) {
    if (layers_.size() <= size_t(layer_number)) layers_.resize(size_t(layer_number) + 1);
    Layer& layer = layers_[size_t(layer_number)];
    const StageFit& fit = run_->fit;
    // What `paint` itself does isn't part of the key. Any changing value that it reads must go
    // into `depends_on`, or the old recording stays on the screen.
    const uint64_t key = hash_of(fit.w, fit.h, c.pixels_per_unit, depends_on);
    if (layer.picture.empty() || layer.key != key) {
        layer.key = key;
        layer.picture = c.record([&](Ctx& recording) {
            recording.setTransform({fit.scale, 0, 0, fit.scale, fit.origin.x, fit.origin.y});
            recording.lineCap = Cap::round;
            recording.lineJoin = Join::round;
            recording.globalAlpha = 1;  // the context may be fading in, but the recording must be opaque
            paint(recording);
        });
    }
    const auto kept = c.scoped_save();
    // Replaces the caller's transform, since the recording already contains the fit. The shake is
    // in stage units and must be scaled: 3 units at a scale of 2 move the picture by 6.
    c.setTransform(control_transform_ * Transform::translation(shake_.x * fit.scale, shake_.y * fit.scale));
    c.drawImage(layer.picture);
}

void Game::draw_without_shake(Ctx& c, FunctionRef<void(Ctx&)> paint) {
    const auto kept = c.scoped_save();
    // Cancels the shift made in paint(). This works only while the context is still in stage
    // units: after a further scale, the shift back would have the wrong length.
    c.translate(-shake_.x, -shake_.y);
    paint(c);
}

// ---- fingers, keys and the window

static Run::TouchPhase touch_phase(TouchEvent::Phase phase) {
    switch (phase) {
        case TouchEvent::down: return Run::TouchPhase::down;
        case TouchEvent::move: return Run::TouchPhase::move;
        case TouchEvent::up: return Run::TouchPhase::up;
        case TouchEvent::cancel: break;
    }
    return Run::TouchPhase::cancel;
}

bool Game::touch(const Touch& touch) {
    // A touch can carry a time before the last update, which would give a negative value, or one
    // long after it. The clamp turns −0.004 into 0 and 0.25 into 0.1.
    const double since_update = (touch.at_ms - updated_at_ms_) / 1000;
    run_->touch(touch_phase(touch.phase),
                {.finger = touch.finger,
                 .at = run_->fit.to_stage(touch.at),
                 .seconds_after_step = std::clamp(since_update, 0.0, MAX_SECONDS_AFTER_STEP)});
    return true;
}

bool Game::key(const KeyEvent& event) { return run_->key(event.key, event.down, event.repeat); }

void Game::on_app_event(AppEvent event) {
    if (event == AppEvent::unfocused || event == AppEvent::suspended) run_->on_background();
}

void Game::on_resized() { run_->resize(size().x, size().y); }

void Game::on_removed() {
    stop_purr();
    // Passes true whatever is_quiet() says, because the run may still be going when the control is
    // removed.
    update_looped_sounds(true);
}

// ---- looped sounds

bool Game::is_quiet() const {
    const bool is_paused = run_->host_paused() || run_->phase == Run::Phase::pause;
    const bool has_sound = bool(run_->options.on_sound);
    return run_->has_stopped_for_good() || is_paused || !has_sound;
}

void Game::update_all_sounds() {
    update_purr();
    update_looped_sounds(is_quiet());
}

// Starts, changes or stops the purr, as the state of the run asks for.
void Game::update_purr() {
    const double volume = is_quiet() ? 0 : run_->purr_volume();
    Audio* const sound = audio();
    // Muting all sounds also stops the purr, so start it again when the player turns the sound on.
    const bool needs_restart = volume > 0 && !purr_ && sound && !sound->muted();
    if (volume == purr_volume_ && !needs_restart) return;
    stop_purr();
    // Must follow stop_purr(), which sets the volume to 0. Otherwise the next update would see a
    // difference and restart the loop in every frame.
    purr_volume_ = volume;
    if (sound && volume > 0) purr_ = sound->loop("purr", {.volume = volume});
}

void Game::stop_purr() {
    purr_.stop(run_->settings.purr_fade);
    purr_ = {};
    purr_volume_ = 0;
}

}  // namespace tuft
