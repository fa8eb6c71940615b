// Divovo Dorar as it is played: a finger, or held arrows, lean the robot to where it shall go. What happens on the way is the Ride's.
#pragma once
#include "games/hoover/ride/ride.h"

namespace tuft::hoover {

class RideRun : public HooverRun {
public:
    explicit RideRun(const GameOptions& options);

    Ride ride;
    bool leaned = false;   // the player has steered: the hint can go
    bool sits_up = false;  // the Fip does, in a curve

    // Where a good player would hold the finger now.
    std::optional<Vec2> next_lean() const;

    Score score() const override { return ride.score(options.level_index); }
    bool is_decided() const override { return ride.over; }
    void win_now() override { end_level(true); }
    void fail_now() override { end_level(false); }

protected:
    Hum machine() const override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return finger_; }
    bool press_key(std::string_view name, bool repeat) override;
    void release_key(std::string_view name, bool cancelled) override;
    void think() override;

private:
    Vec2 held_arrows() const;
    void lean(Vec2 at);
    void show_event(const Ride::Event& event);
    void face();
    void end_level(bool won);

    double pressed_ = 0;   // when the finger came down
    double sat_ = 0;       // when the Fip last sat up or down
    bool finger_ = false;  // one is down
    bool low_ = false;     // the battery has called
};

}  // namespace tuft::hoover
