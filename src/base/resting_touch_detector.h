// Detects a finger that only rests on the screen, such as the thumb of the hand that holds the phone. It still counts
// as resting if it slips a little now and then.
//
//     RestingTouchDetector touch(position, time, 20);  // when the finger touches the screen
//     touch.move(position, time);                      // whenever it moves
//     if (touch.is_resting(time)) return;              // ignore this finger
//
// Times are in seconds.
#pragma once
#include <algorithm>

#include "base/geometry.h"

namespace tuft {

class RestingTouchDetector {
public:
    static constexpr double REST_SECONDS = 1.5;  // a finger that keeps still for longer counts as resting

    RestingTouchDetector() = default;
    // A finger keeps still while it stays within `radius` units of one place. If it moves three times as far without a
    // pause, the touch is intentional.
    RestingTouchDetector(Vec2 position, double time, double radius)
        : resting_place_(position), movement_start_(position), radius_(radius), resting_since_(time) {}

    void move(Vec2 position, double time) {
        constexpr double PAUSE_SECONDS = 0.5;
        if (distance(position, resting_place_) > radius_) {
            const double rested = time - resting_since_;
            const bool is_new_movement = rested > PAUSE_SECONDS;
            if (is_new_movement) movement_start_ = resting_place_;
            longest_rest_ = std::max(longest_rest_, rested);
            resting_place_ = position;
            resting_since_ = time;
            has_moved_ = true;
        }
        if (distance(position, movement_start_) > 3 * radius_) mark_intentional();
    }
    // Marks the touch as intentional, so that it never counts as resting from now on.
    void mark_intentional() { is_intentional_ = true; }

    // Whether the finger has kept still for longer than `seconds`, now or earlier. False for an intentional touch.
    bool is_resting(double time, double seconds = REST_SECONDS) const {
        return !is_intentional_ && std::max(longest_rest_, time - resting_since_) > seconds;
    }
    bool has_moved() const { return has_moved_; }  // whether the finger has ever moved farther than the radius
    bool is_intentional() const { return is_intentional_; }

private:
    Vec2 resting_place_;   // centre of the circle in which the finger keeps still
    Vec2 movement_start_;  // where the finger's latest movement began
    double radius_ = 0;
    double resting_since_ = 0;  // time at which the finger reached `resting_place_`
    double longest_rest_ = 0;   // longest time that the finger kept still before, in seconds
    bool has_moved_ = false, is_intentional_ = false;
};

}  // namespace tuft
