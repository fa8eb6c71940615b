// The control that shows the den and takes the player's touches. It holds the camera, and animates the Fip's figure.
#pragma once
#include "den/page/frame.h"
#include "den/page/thing_dragger.h"
#include "platform/image.h"
#include "ui/pan_zoom_gestures.h"

namespace tuft::den {

class DenScene : public Scene {
public:
    // `on_tap` is called for each tap, with its place in world units. While the player decorates, taps select things
    // instead.
    DenScene(DenWorld& world, std::function<void(Vec2)> on_tap);

    Camera camera;
    ThingDragger dragger;
    bool follows_fip = true;  // whether the view follows the Fip, once the player hasn't touched it for a while

    // Adapts the camera to the sizes of the view and the den. Has to be called when the den gets a new room.
    void fit_camera();

    // ---- photo mode
    // Begins photo mode: zooms in on the Fip, and from now on shows the den as it will look in the photo. The caller
    // may still change the photo. The photo has to exist until this function is called with nullptr, which ends photo
    // mode.
    void show_photo(const Photo* photo);
    // Returns an image of the view in device pixels, without the panels. The image is empty if there is no GPU.
    Image render_photo();

    // Returns how the Fip is drawn: as in the simulation, or in the photo's pose.
    FipAppearance fip_appearance() const;
    const FipFigure& figure() const { return fip_; }
    // Turns the caches for things on or off. For programs that drive the game.
    void cache_things(bool on) { frame_.cache_things(on); }

    // Returns whether half the usual frame rate is enough, because hardly anything moves.
    bool allows_half_frame_rate() const { return allows_half_frame_rate_; }

    void update(double dt) override;
    void paint(Ctx& c) override;
    void on_resized() override;
    bool touch(const Touch& t) override { return dragger.touch(t) || gestures_.touch(t); }
    bool accepts_resting_finger() const override { return dragger.is_dragging(); }
    bool wheel(Vec2 at, double notches) override;

private:
    void look_at_fip();
    void update_figure(const FipAppearance& shown);

    DenWorld& world_;
    PanZoomGestures gestures_;
    Frame frame_;
    FipFigure fip_{DenRenderOptions::chosen().plain};
    double secs_since_paint_ = 0;
    bool is_view_moving_ = false;
    bool allows_half_frame_rate_ = false;

    const Photo* photo_ = nullptr;  // nullptr outside photo mode
    double zoom_before_photo_ = 1;
    // The camera's place in photo mode after the view was last resized. The middle of the view may differ from
    // `wanted_middle`, because the camera can't move beyond the den.
    struct PhotoView {
        Vec2 top_left, wanted_middle;  // in world units
    } photo_view_;
};

}  // namespace tuft::den
