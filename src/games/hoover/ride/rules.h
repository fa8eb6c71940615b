// The rules of the mode "rodeo". The player steers a Ride with a finger or the arrow keys; the run adds sounds, effects
// and the Fip's small movements to what happens in it.
#pragma once
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

class RideRun : public HooverRun {
public:
    explicit RideRun(const GameOptions& options);

    Ride ride;
    bool has_steered = false;  // whether the player has ever steered, so that the hint can disappear
    bool sits_up = false;      // whether the Fip sits up, as it does while the robot turns, instead of lying down

    // Returns where on the stage a good player would hold their finger now, or nullopt if nothing is left to do.
    std::optional<Vec2> best_finger_place() const;

    Score score() const override { return ride.score(options.level_index); }
    bool is_decided() const override { return ride.is_over; }
    void win_now() override { end_ride(true); }
    void fail_now() override { end_ride(false); }

protected:
    Hum machine_hum() const override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return has_finger_; }
    bool press_key(std::string_view name, bool repeat) override;
    void release_key(std::string_view name, bool cancelled) override;
    void play_as_bot() override;

private:
    void steer_to_stage_point(Vec2 at);
    Vec2 held_arrows() const;
    void steer_by_arrows();
    void move_words(Vec2 offset);
    void warn_of_low_battery();
    void update_posture();
    void face_steering();
    void show_event(const Ride::Event& event);
    void show_collision(Vec2 at);
    void show_fall(Vec2 at);
    void show_caught_toy(Vec2 at);
    void end_ride(bool is_won);

    bool has_finger_ = false;            // whether a finger is down
    double pressed_at_ = 0;              // value of Run::t when that finger came down
    double posture_changed_at_ = 0;      // value of Run::t when `sits_up` last changed
    bool has_warned_of_battery_ = false;
};

}  // namespace tuft::hoover
