/*
 * Connects a Run with the stage that shows it: time, touches and keys go in, and pictures and
 * sounds come out. An update moves the run on, then settles the sounds, the shake and whether more
 * updates are needed; paint draws what the update left behind. Touches are turned into stage
 * coordinates and given their delay since the last update. The shake and the base transform are
 * shared by paint, layer and still, so those two helpers belong inside a paint.
 */
#include "games/frame/game.h"

#include "base/hash.h"
#include "games/frame/cards.h"
#include "kit/entrance.h"
#include "platform/clock.h"

namespace tuft {

static constexpr double SMOOTHING = 0.1;     // how much one frame counts in frame_ms
static constexpr double MOST_SINCE = 0.1;    // seconds from a step to a touch; beyond it a frame has been late

GameOptions with_chance(GameOptions options) {
    if (!options.seed) options.seed = chance_bits();
    return options;
}

// add_operations takes a reference to *run_, so the run has to be in place before it.
Game::Game(std::unique_ptr<Run> run) : run_(std::move(run)) {
    id = "game";
    pointer = Pointer::take;
    add_operations();
}

Game::~Game() { hush(); }

// ---- for its host

void Game::stop() {
    // The run stops first, so that the sounds are settled by its new state. After
    // set_moving(false) the glide asks for its own redraws, and for a hosted run it also moves the
    // cover.
    run_->stop();
    mind_all_sounds();
    set_moving(false);
    timeline().start(kit::glide(kit::FADES_IN, [this](double there) {
        if (run_->options.hosted) run_->covered = there;
        redraw();
    }));
}

void Game::pause() {
    run_->pause();
    mind_all_sounds();
}

void Game::resume() { run_->resume(); }

std::optional<GameResult> Game::finished_result() const {
    const std::optional<Ending> ending = run_->sure_ending();
    if (!ending) return {};
    return ending->result();
}

// ---- what the stage calls

void Game::update(double dt) {
    frames_++;
    // Taken before the run moves: touch measures its delay from here, and the next lines measure
    // the cost of the step.
    moved_at_ = steady_ms();
    run_->frame(dt);
    moved_ms_ = steady_ms() - moved_at_;
    mind_all_sounds();
    // Picked once for each update and then kept, so that everything in one picture is shifted by
    // the same amount.
    shake_ = run_->shake > 0 ? Vec2{2 * chance() - 1, 2 * chance() - 1} * run_->shake : Vec2();
    // The redraw below still follows when the run has come to rest, so its last state gets shown.
    if (run_->at_rest()) set_moving(false);
    if (!run_->host_paused()) redraw();
}

void Game::paint(Ctx& c) {
    const double before = steady_ms();
    // Time of the run, not of the clock, since the last paint; drawn_at_ moves on in the same
    // step.
    since_drawn_ = run_->t - std::exchange(drawn_at_, run_->t);
    const StageFit& fit = run_->fit;
    const auto kept = c.scope();
    // Kept before the stage's own shift and scale, because layers are recorded with those already
    // in them. The ground is also filled before them, so it covers the margins around the stage.
    base_ = c.getTransform();
    c.fillStyle = run_->settings.ground;
    c.fillRect(0, 0, fit.w, fit.h);
    c.translate(fit.origin.x, fit.origin.y);
    c.scale(fit.scale);
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.translate(shake_.x, shake_.y);
    draw(c);
    still(c, [&](Ctx& c) { leave_overlay(c, *run_); });
    // A frame costs its update plus its paint. With an average of 10 ms, a frame of 4 + 16 ms
    // moves it to 11.
    frame_ms_ += SMOOTHING * (moved_ms_ + steady_ms() - before - frame_ms_);
}

// Records the picture once and draws it again until the size, the pixel scale or `look` changes.
// Whatever else alters what `paint` draws must therefore be part of `look`, or the old picture
// stays.
void Game::layer(Ctx& c, int which, Call<void(Ctx&)> paint, uint64_t look) {
    if (layers_.size() <= size_t(which)) layers_.resize(size_t(which) + 1);
    Layer& layer = layers_[size_t(which)];
    const StageFit& fit = run_->fit;
    const uint64_t key = hash_of(fit.w, fit.h, c.px, look);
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
    const auto kept = c.scope();
    // The picture is placed in control units, so the shake is scaled here: 3 on the stage is 6 at
    // scale 2.
    c.setTransform(base_ * Transform::moved(shake_.x * fit.scale, shake_.y * fit.scale));
    c.drawImage(layer.picture);
}

// Takes back the shift that paint made, for things that must not shake.
void Game::still(Ctx& c, Call<void(Ctx&)> paint) {
    const auto kept = c.scope();
    c.translate(-shake_.x, -shake_.y);
    paint(c);
}

bool Game::touch(const Touch& touch) {
    const Run::Finger what = touch.phase == TouchEvent::down   ? Run::Finger::down
                             : touch.phase == TouchEvent::move ? Run::Finger::move
                             : touch.phase == TouchEvent::up   ? Run::Finger::up
                                                               : Run::Finger::cancel;
    // A touch 30 ms after the step gives 0.03, one after 250 ms gives 0.1, and one from before the
    // step gives 0.
    const double since = std::clamp((touch.at_ms - moved_at_) / 1000, 0.0, MOST_SINCE);
    run_->touch(what, {touch.finger, run_->fit.to_stage(touch.at), since});
    return true;
}

bool Game::key(const KeyEvent& event) { return run_->key(event.key, event.down, event.repeat); }

void Game::notice(Notice notice) {
    if (notice == Notice::unfocused || notice == Notice::asleep) run_->away();
}

void Game::resized() { run_->resize(size().x, size().y); }

void Game::left() {
    // The purr is stopped directly, since quiet() may still be false and mind_purr would then keep
    // it.
    hush();
    mind_sounds(true);
}

bool Game::quiet() const { return run_->at_rest() || run_->host_paused() || run_->phase == Run::Phase::pause || !run_->options.sfx; }

void Game::mind_all_sounds() {
    mind_purr();
    mind_sounds(quiet());
}

// The purr follows the state of the run: nothing has to remember to turn it on or off.
void Game::mind_purr() {
    const double volume = quiet() ? 0 : run_->purr();
    Audio* const sound = audio();
    const bool missing = volume > 0 && !purr_ && sound && !sound->muted();  // the player has turned the sound on again
    // An unchanged volume leaves the loop alone, so it does not start afresh at each update.
    if (volume == purr_volume_ && !missing) return;
    // hush sets purr_volume_ to 0, so the new volume must be stored after it.
    hush();
    purr_volume_ = volume;
    if (sound && volume > 0) purr_ = sound->loop("purr", {.vol = volume});
}

void Game::hush() {
    purr_.stop(run_->settings.purr_fade);
    purr_ = {};
    purr_volume_ = 0;
}

}  // namespace tuft
