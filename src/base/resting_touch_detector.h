// How still a finger keeps. That tells a thumb which holds the phone, and slips now and then, from a finger that means something by it.
//
//     RestingTouchDetector touch(at, seconds, 20);  // it has come down
//     touch.move(at, seconds);
//     if (touch.is_resting(seconds)) …              // it only holds the phone
#pragma once
#include <algorithm>

#include "base/geometry.h"

namespace tuft {

class RestingTouchDetector {
public:
    static constexpr double REST_SECONDS = 1.5;  // whoever keeps still for so long may only hold the phone

    RestingTouchDetector() = default;
    // Within `room` units of a place it keeps still there; three times as far without a stop is intentional.
    RestingTouchDetector(Vec2 at, double t, double room) : place_(at), from_(at), room_(room), since_(t) {}

    void move(Vec2 at, double t) {
        constexpr double STOP = 0.5;  // seconds
        if (distance(at, place_) > room_) {
            const double rested = t - since_;
            if (rested > STOP) from_ = place_;
            longest_ = std::max(longest_, rested);
            place_ = at;
            since_ = t;
            moved_ = true;
        }
        if (distance(at, from_) > 3 * room_) mark_intentional();
    }
    void mark_intentional() { intentional_ = true; }

    // Whether it has kept still for so long, now or before; never once it was intentional.
    bool is_resting(double t, double seconds = REST_SECONDS) const {
        return !intentional_ && std::max(longest_, t - since_) > seconds;
    }
    bool has_moved() const { return moved_; }  // it has left the place where it came down
    bool is_intentional() const { return intentional_; }

private:
    Vec2 place_, from_;       // where it keeps still, and where it set out from
    double room_ = 0;
    double since_ = 0, longest_ = 0;
    bool moved_ = false, intentional_ = false;
};

}  // namespace tuft
