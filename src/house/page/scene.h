// The house as the player sees and touches it.
#pragma once
#include "house/art/house_figures.h"
#include "house/page/frame.h"
#include "house/page/signs.h"
#include "house/simulation/world.h"
#include "ui/pan_zoom_gestures.h"

namespace tuft::house {

class HouseScene : public Scene {
public:
    explicit HouseScene(HouseWorld& world);

    Camera camera;
    Signs signs;
    double covered_height = 0;             // so much of the lower end lies under a card
    const Hotspot* hidden_sign = nullptr;  // whose sign isn't shown: its card is open
    std::function<void(const Hotspot&)> on_sign_tapped;
    std::function<void(std::string)> on_floor_tapped;  // what was there

    void fit_camera();
    void rebuild() { frame_.rebuild(); }  // after a change of the plan
    void show_fip();                      // brings it into the middle
    bool is_touched() const { return gestures_.is_touched(); }

    // Fip and human rest, and so does the view.
    bool allows_half_frame_rate() const { return allows_half_frame_rate_; }

    void update(double dt) override;
    void paint(Ctx& c) override;
    void on_resized() override { fit_camera(); }
    bool touch(const Touch& t) override { return gestures_.touch(t); }
    bool wheel(Vec2 at, double notches) override;

private:
    void tap(Vec2 at);
    Vec2 fip_at() const { return world_.fip.shown_feet.at; }
    void draw_people(Ctx& c);

    HouseWorld& world_;
    PanZoomGestures gestures_;
    HouseFigures house_figures_;
    Frame frame_;
    double unseen_ = 0;
    bool allows_half_frame_rate_ = false;
};

}  // namespace tuft::house
