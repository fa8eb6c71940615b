// Fingers on the yarn, the hint, and the built-in player's finger.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/yarn_tangle/rules.h"

namespace tuft::yarn_tangle {

static constexpr double REACH = 36;        // how near to a knot a finger picks it up
static constexpr double STILL = 6;         // a knot put down nearer to where it was hasn't been moved
static constexpr double RUSTLE_EACH = 70;  // units that a knot is dragged

// ---- the yarn

void YarnRun::move_knot(int knot, Vec2 share) {
    knots[size_t(knot)].at = share;
    places[size_t(knot)] = in_area(area(), share);
    moved_ = true;
}

// A knot that is put down on others slips off them.
void YarnRun::settle(int knot) {
    constexpr int PASSES = 8;
    bool slipped = true;
    for (int pass = 0; pass < PASSES && std::exchange(slipped, false); pass++) {
        const Vec2 at = places[size_t(knot)];
        for (int other = 0; other < int(places.size()); other++) {
            const Vec2 way = at - places[size_t(other)];
            const double apart = deterministic::hypot(way.x, way.y);
            if (other == knot || apart >= APART) continue;
            const double angle = apart < 0.01 ? knot * 2.4 : deterministic::atan2(way.y, way.x);
            move_knot(knot, share_of(area(), places[size_t(other)] + Vec2{deterministic::cos(angle), deterministic::sin(angle)} * (APART + 1)));
            slipped = true;
        }
    }
}

void YarnRun::press(const StageTouch& touch) {
    if (phase != Phase::play || hint) return;
    if (distance(touch.at, hint_button()) < HINT_R + 6) return ask_hint();
    if (touch.at.y > board.bottom() && distance(touch.at, {fip.x, ground() - 40}) < 44) {
        fip.happy_left = 1.2;
        fip.squash.value = 0.3;
        play_sound("brrrt");
        return emit_heart({fip.x, ground() - 90});
    }
    const auto nearer = [&](Vec2 a, Vec2 b) { return distance(a, touch.at) < distance(b, touch.at); };
    const auto nearest = std::min_element(places.begin(), places.end(), nearer);
    if (distance(*nearest, touch.at) >= REACH) return;
    drag_ = {.knot = int(nearest - places.begin()), .grip = *nearest - touch.at, .from = *nearest};
    tutorial.reset();
    play_sound("pick");
}

void YarnRun::drag(const StageTouch& touch) {
    if (!drag_) return;
    const Vec2 before = places[size_t(drag_->knot)];
    move_knot(drag_->knot, share_of(area(), touch.at + drag_->grip));
    drag_->way += distance(before, places[size_t(drag_->knot)]);
    if (drag_->way <= RUSTLE_EACH) return;
    drag_->way = 0;
    play_sound("fluff");
}

void YarnRun::release(const StageTouch&, bool cancelled) {
    if (!drag_) return;
    update_tangles();  // a quick finger frees a strand and is gone within one frame
    const Drag drag = *std::exchange(drag_, {});
    settle(drag.knot);
    if (!cancelled && distance(places[size_t(drag.knot)], drag.from) > STILL) {
        moves++;
        knots[size_t(drag.knot)].wobble = 1;
        play_sound("drop");
    }
    update_tangles();
    if (!cancelled) end_if_free();
}

// ---- the hint

void YarnRun::ask_hint() {
    hints++;
    const KnotMove move = find_move();
    hint = {.move = move, .from = knots[size_t(move.knot)].at};
    tutorial.reset();
    set_fip_state(Fip::hints);
    play_sound("hint");
}

void YarnRun::fly(double dt) {
    HintFlight& flight = *hint;
    flight.t += dt;
    if (flight.t <= 0) return;
    const int i = flight.move.knot;
    const double way = smoothstep(flight.t / HintFlight::SECONDS);
    move_knot(i, flight.from + (flight.move.to - flight.from) * way);
    knots[size_t(i)].height = deterministic::sin(way * PI);
    if (flight.t < HintFlight::SECONDS) return;
    hint.reset();
    knots[size_t(i)].wobble = 1;
    settle(i);
    play_sound("drop");
    emit_fluff(places[size_t(i)], "#FFD97A");
}

// ---- the built-in player carries one knot after the other to its place in the solution

void YarnRun::update_bot(double dt) {
    constexpr double ROUNDING = 1e-9;
    if ((bot_.t += dt) < BOT_INTERVAL - ROUNDING) return;
    bot_.t -= BOT_INTERVAL;
    bot_decides();
}

void YarnRun::bot_decides() {
    constexpr int FINGER = 9;
    const auto tap = [&](Vec2 at) {
        touch(TouchPhase::down, {FINGER, at});
        touch(TouchPhase::up, {FINGER, at});
    };
    bot_.ticks++;
    if (phase == Phase::intro && bot_habits.playful() && bot_.ticks == 3) tap({200, 300});
    if (phase != Phase::play || hint) return;
    if (bot_.carries) {
        if (++bot_.step <= 3) return touch(TouchPhase::move, {FINGER, bot_.from + (bot_.to - bot_.from) * (bot_.step / 3.0)});
        bot_.carries = false;
        bot_.waits = bot_habits.playful();
        return touch(TouchPhase::up, {FINGER, bot_.to});
    }
    if (std::exchange(bot_.waits, false)) return;

    const int turn = ++bot_.turns;
    if (bot_habits.playful() && turn == 1) return tap({fip.x, ground() - 40});
    if (bot_habits.playful() ? turn % 4 == 2 : turn > 30 && turn % 5 == 0) return tap(hint_button());

    std::vector<int> away, free;  // knots that aren't at their place yet, and those whose place isn't taken
    const auto home = [&](int knot) { return in_area(area(), puzzle.solution[size_t(knot)]); };
    for (int i = 0; i < int(places.size()); i++) {
        const Vec2 way = places[size_t(i)] - home(i);
        if (std::abs(way.x) + std::abs(way.y) <= 3) continue;
        away.push_back(i);
        bool taken = false;
        for (int other = 0; other < int(places.size()); other++) taken |= other != i && distance(places[size_t(other)], home(i)) < REACH;
        if (!taken) free.push_back(i);
    }
    if (away.empty()) return;
    const int knot = free.empty() ? away[size_t(turn) % away.size()] : free[0];
    bot_.from = places[size_t(knot)];
    bot_.to = home(knot);
    if (bot_habits.playful() && turn % 7 == 3) bot_.to = {std::clamp(bot_.from.x + 40, 60.0, 340.0), std::max(board.y + 40, bot_.from.y - 30)};
    bot_.carries = true;
    bot_.step = 0;
    touch(TouchPhase::down, {FINGER, bot_.from});
}

}  // namespace tuft::yarn_tangle
