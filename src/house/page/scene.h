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
    double covered_height = 0;             // height of the part at the bottom of the view that a card covers
    const Hotspot* hidden_sign = nullptr;  // the game whose card is open; its sign is only drawn while the Fip walks
    std::function<void(const Hotspot&)> on_sign_tapped;
    std::function<void(std::string)> on_floor_tapped;  // gets the result of HouseWorld::tap, or "purr"

    // Sets the camera's limits. Call this when the view, the floor or covered_height has changed.
    void fit_camera();
    void show_fip();                       // moves the view to the Fip at once
    void rebuild() { frame_.rebuild(); }   // has to be called after HouseMap::open_all_rooms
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
