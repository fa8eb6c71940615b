#include "games/hoover/ride/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"
#include "base/palette.h"

namespace tuft::hoover {

static constexpr double TAP = 0.25, AFTER_TAP = 0.6;  // seconds: a press as short as that still leans the robot for a while
static constexpr const char* WON = "+1";

RideRun::RideRun(const GameOptions& given) : HooverRun(given), ride(RIDE_LEVELS[options.level_index]) { begin_intro(int(ride.level.lessons.size())); }

// ---- the player

void RideRun::lean(Vec2 at) { ride.steer({at.x, floor_v(std::max(at.y, WALL_FOOT_Y + 4))}); }

void RideRun::press(const StageTouch& touch) {
    finger_ = true;
    pressed_ = t;
    leaned = true;
    effects.add_ripple(touch.at);
    lean(touch.at);
}

void RideRun::drag(const StageTouch& touch) {
    if (phase == Phase::play) lean(touch.at);
}

void RideRun::release(const StageTouch&, bool cancelled) {
    finger_ = false;
    ride.stop_steering(!cancelled && t - pressed_ < TAP ? AFTER_TAP : 0.25);
}

Vec2 RideRun::held_arrows() const {
    const auto held = [this](std::string_view key) { return is_key_down(key) ? 1.0 : 0.0; };
    return {held("ArrowRight") - held("ArrowLeft"), held("ArrowDown") - held("ArrowUp")};
}

bool RideRun::press_key(std::string_view name, bool) { return name == "ArrowLeft" || name == "ArrowRight" || name == "ArrowUp" || name == "ArrowDown"; }

void RideRun::release_key(std::string_view, bool) {
    if (!finger_ && held_arrows() == Vec2()) ride.stop_steering();
}

std::optional<Vec2> RideRun::next_lean() const {
    const auto to = undecided() ? way_to_go(ride) : std::nullopt;
    if (!to) return {};
    return on_stage({to->x, std::clamp(to->y, 0.0, 600.0)});
}

void RideRun::think() {
    if (const auto at = next_lean()) touch(finger_ ? TouchPhase::move : TouchPhase::down, {1, *at});
}

// ---- play

void RideRun::update_play(double) {
    // Arrows point from wherever the robot is by now.
    if (const Vec2 way = held_arrows(); !finger_ && way != Vec2()) {
        leaned = true;
        ride.steer(ride.robot.at + way * 120);
    }
    const Vec2 before = on_stage(ride.robot.at);
    ride.step();
    for (FloatingWord& word : effects.words)
        if (word.text == WON) word.at += on_stage(ride.robot.at) - before;  // it stays above the Fip
    for (const Ride::Event& event : ride.events) show_event(event);
    face();
    if (!low_ && !ride.over && ride.low()) {
        low_ = true;
        play_sound("lowbat");
    }
    if (ride.done()) finish_scored();
}

void RideRun::face() {
    const double lean = std::abs(ride.fip.lean);
    if (t - sat_ > 0.4 && (sits_up ? lean < 0.08 : lean > 0.3)) {
        sits_up = !sits_up;
        sat_ = t;
        squash = std::max(squash, 0.2);
    }
    if (turn.progress < 1) return;
    if (ride.fip.grab_t < 0.4) return turn.face(ride.fip.grab_side);
    // It looks to where it leans, before the robot has come round.
    const bool leans = ride.wish && ride.wish->held && std::abs(ride.wish->to.x - ride.robot.at.x) > 25;
    const double aside = leans ? ride.wish->to.x - ride.robot.at.x : deterministic::cos(ride.robot.heading);
    if (std::abs(aside) > 0.25) turn.face(aside < 0 ? -1 : 1);
}

void RideRun::show_event(const Ride::Event& event) {
    const Vec2 at = on_stage(event.at);
    const auto shaken = [this](double by) { shake = std::max(shake, by); };
    switch (event.what) {
        case Ride::Event::go: return play_sound("go");
        case Ride::Event::spin: return play_sound("spin");
        case Ride::Event::jam: return play_sound("jam");
        case Ride::Event::spit: return play_sound("spit");
        case Ride::Event::dock: return play_sound("dock");
        case Ride::Event::edge: shaken(0.8); return play_sound("cliff");
        case Ride::Event::stuck: shaken(0.6); return play_sound("bump");
        case Ride::Event::bump:
            play_sound("bump");
            shaken(0.4);
            for (int i = 0; i < 3; i++) {
                const Vec2 velocity = {visual_random_between(-80, 80), visual_random_between(-80, 80)};
                const double size = visual_random_between(1.6, 2.8);
                effects.add({.at = at, .velocity = velocity, .size = size, .colour = "#FFFFFF", .life = 0.6});
            }
            return;
        case Ride::Event::fall:
            play_sound("fall");
            quack();
            emit_soft_dust(at, 6);
            return effects.add_word(at - Vec2{0, 46}, "eek!", PALETTE.rose_deep);
        case Ride::Event::hop_on:
            quack();
            squash = 0.35;
            return play_sound("hopon");
        case Ride::Event::caught:
            play_sound("grab");
            play_sound("stash");
            quack();
            emit_burst(at, 8);
            happy_left = 0.8;
            return effects.add_word(on_stage(ride.robot.at) - Vec2{0, 72}, WON, "#C98A1A");
        case Ride::Event::lost: play_sound("suck"); return effects.add_word(at - Vec2{0, 14}, "fwoop!", PALETTE.plum);
        case Ride::Event::swept: emit_soft_dust(at, 3); return play_sound("dust");
        case Ride::Event::over: happy_left = 2.5; return play_sound(ride.cleared() ? "happy" : "dead");
    }
}

// Every toy is the Fip's now, or nobody's.
void RideRun::end_level(bool won) {
    if (!undecided()) return;
    for (Ride::Item& toy : ride.toys) toy.state = won ? Ride::Item::caught : Ride::Item::lost;
    (won ? ride.caught : ride.lost) = int(ride.toys.size());
    (won ? ride.lost : ride.caught) = 0;
}

Hum RideRun::machine() const {
    const Robot::State state = ride.robot.state;
    if (ride.over || state == Robot::starts) return {};
    if (state == Robot::jams) return {0.06, 0.7 + 0.1 * deterministic::sin(30 * t)};
    const bool stands =
        state == Robot::docks || state == Robot::stuck || state == Robot::at_edge || state == Robot::waits;
    return {stands ? 0.02 : 0.04, state == Robot::spins ? 1.35 : 1};
}

}  // namespace tuft::hoover
