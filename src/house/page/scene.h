// The control that shows the house and takes the player's touches. It holds the camera and the signs of the games.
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
    double covered_height = 0;             // how much of the view an open card covers, measured from the bottom
    const Hotspot* hidden_sign = nullptr;  // the game whose card is open; its sign is hidden unless the Fip is walking
    std::function<void(const Hotspot&)> on_sign_tapped;
    // Called after all other taps, with the result of HouseWorld::tap, or with "purr" if the napping Fip was tapped.
    std::function<void(std::string)> on_floor_tapped;

    // Sets the camera's limits. Call this when the view, the floor or covered_height has changed.
    void fit_camera();
    void show_fip();                       // moves the view to the Fip at once
    void rebuild() { frame_.rebuild(); }   // call this after opening or closing rooms of the HouseMap
    bool is_touched() const { return gestures_.is_touched(); }

    // Returns whether hardly anything moves, so that half the frame rate is enough.
    bool allows_half_frame_rate() const { return allows_half_frame_rate_; }

    void update(double dt) override;
    void paint(Ctx& c) override;
    void on_resized() override { fit_camera(); }
    bool touch(const Touch& t) override { return gestures_.touch(t); }
    bool wheel(Vec2 at, double notches) override;

private:
    void tap(Vec2 at);
    Vec2 fip_feet() const { return world_.fip.shown_feet.at; }
    void draw_house(Ctx& c);
    Figure fip_figure();

    HouseWorld& world_;
    PanZoomGestures gestures_;
    HouseFigures house_figures_;
    Frame frame_;
    double secs_since_paint_ = 0;
    bool allows_half_frame_rate_ = false;
};

}  // namespace tuft::house
