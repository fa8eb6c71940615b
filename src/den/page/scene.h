// The den as the player sees it and touches it.
#pragma once
#include "den/page/thing_dragger.h"
#include "den/page/frame.h"
#include "platform/image.h"
#include "ui/pan_zoom_gestures.h"

namespace tuft::den {

class DenScene : public Scene {
public:
    // Taps go to `on_tap`, in world units; while the player decorates, they select things.
    DenScene(DenWorld& world, std::function<void(Vec2)> on_tap);

    Camera camera;
    ThingDragger dragger;
    bool follows_fip = true;  // the view goes with the Fip, once the player has let go of it

    // ---- photo mode
    // Shows the den so dressed up, from close by; none: as it is.
    void show_photo(const Photo* photo);
    // What is seen, in the screen's own pixels, with nothing that lies over it. Empty where there is no GPU.
    Image render_photo();

    // How the Fip shows, posing for a photo or not, and its figure.
    FipAppearance fip_appearance() const;
    const FipFigure& figure() const { return fip_; }
    // Off: things are painted anew in every frame. For an outside driver.
    void cache_things(bool on) { frame_.cache_things(on); }

    // Fits the view to the world: after a change of either.
    void fit_camera();

    // The Fip rests or sleeps, and nothing else moves much.
    bool allows_half_frame_rate() const { return allows_half_frame_rate_; }

    void update(double dt) override;
    void paint(Ctx& c) override;
    void on_resized() override;
    bool touch(const Touch& t) override { return dragger.touch(t) || gestures_.touch(t); }
    bool accepts_resting_finger() const override { return dragger.is_dragging(); }
    bool wheel(Vec2 at, double notches) override;

private:
    void look_at_fip();

    DenWorld& world_;
    PanZoomGestures gestures_;
    Frame frame_;
    FipFigure fip_{DenRenderOptions::chosen().plain};
    double unseen_ = 0;    // seconds since the last picture
    bool glides_ = false;  // the view follows the Fip
    bool allows_half_frame_rate_ = false;
    const Photo* photo_ = nullptr;
    double zoom_before_ = 1;
    struct Framed {
        Vec2 corner, middle;  // the view's, when its size changed last; what its middle was to be
    } framed_;
};

}  // namespace tuft::den
