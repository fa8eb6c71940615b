// FipDrawer draws one Fip for one frame. draw_fip makes one for each call. The constructor computes the values that all
// views share, and draw() chooses a view:
//     side view   (fip_side.cpp)   standing, seated and peeking Fips, with a three-quarter face
//     front view  (fip_front.cpp)  Fips that face the viewer, and the middle of every turn
//     low view    (fip_low.cpp)    Fips that lie, leap or climb
// The views are built from the parts in fip_parts.cpp.
//
// The figure has its own units. In these, it faces right, and the ground is at y 0.
//
// Parts are cached. For parts that move all the time, such as legs and the tail, angles and lengths are rounded first,
// so that a few cached pictures are enough. The cached picture is then turned and stretched a little to match the exact
// pose.
#pragma once
#include "art/shading.h"
#include "base/function_ref.h"
#include "figures/fip.h"
#include "figures/internal/coat.h"
#include "figures/internal/fip_head.h"

namespace tuft {

// The posture of the Fip in the front view, or `none` if the Fip isn't seen from the front.
enum class FrontFigure : uint8_t { none, stand, sit, crouch, lie, loaf };

// `near` is the side of the body that faces the viewer.
enum class BodySide : uint8_t { near, far };
enum class LegPair : uint8_t { hind, fore };

class FipDrawer {
public:
    FipDrawer(Ctx& ctx, const FipOptions& requested);
    void draw();

private:
    static constexpr double PAW_Y = -1.6;  // y coordinate of the centre of a paw that stands on the ground

    // How a pose holds the head, and with which expression. If FipOptions::ears or FipOptions::eyes is set, it replaces
    // the value of the pose. FipOptions::mouth can open the mouth further than the pose does.
    struct HeadPose {
        double tilt = 0;                    // angle of the head in radians; positive if the nose points down
        FipEars ears = FipEars::upright;
        FipEyes eyes = FipEyes::open;
        double mouth = 0;                   // how far the mouth is open, 0 to 1
        bool tongue = false;                // whether the tongue is out
        std::optional<double> front = {};   // how far the face is turned to the viewer, 0 to 1; `face_front` if empty
    };

    // ---- the low view's poses

    // The changes that turn the body of the standing Fip into the body of a low pose.
    struct LowBody {
        Vec2 at;  // the new centre of the body
        double angle = 0, scale_x = 1, scale_y = 1;
        bool belly_up = false;
    };
    struct LowLeg {
        Vec2 joint;              // the point of the body where the leg begins, relative to the body's centre
        double angle = 0;        // direction of the leg in radians; at 0 it hangs straight down
        double length = 0;       // length of the leg; if 0, it reaches the ground, but is no longer than max_length
        double max_length = 17;
    };
    struct LowPose {
        LowBody body;
        Curve tail = {};
        bool tail_in_front = false;        // whether the tail is drawn in front of the body
        std::optional<LowLeg> far_hind = {}, near_hind = {}, far_fore = {}, near_fore = {};
        bool near_fore_over_head = false;  // whether the near foreleg is drawn over the head
        Vec2 head_at;
        HeadPose head = {};
    };

    void ground_shadow();

    // ---- fip_parts.cpp: functions named after a part draw it

    // Draws a part from the cache, or calls `paint` if it isn't there. `key` must contain everything that changes the
    // part, apart from the look.
    void draw_cached_part(uint64_t key, FunctionRef<void()> paint);
    // Scales the x coordinate of a point on the body. A Fip of chunky build is wider, and a turning Fip looks narrower.
    double scaled_x(double x) const { return x * width_scale; }

    // Draws a leg that begins at `joint`. At angle 0 it hangs straight down, and positive angles turn it clockwise.
    void leg(Vec2 joint, double angle, double length, double width, BodySide side);
    void paint_leg(double angle, double length, double width, BodySide side);
    double seated_leg_width() const { return 7.4 * std::sqrt(coat.build_width); }
    void tail(const Curve& along);
    // Returns the curve of a tail that begins at `root` and is turned by `angle` around it.
    Curve tail_at(Vec2 root, FipTail mode, double angle = 0) const;
    // Draws a body, or an outlined part of one, as shaded fur with markings. The shading goes from y `top` to `bottom`.
    void furry_part(DrawFunctionRef path, double top, double bottom, DrawFunctionRef marks);
    void standing_path(Ctx& c) const;
    // Draw the body and the thigh of the standing Fip. Set belly_up if the context is upside down. The shading is then
    // reversed, so that the light still comes from above.
    void standing_body(bool belly_up = false);
    void standing_thigh(bool belly_up = false);
    struct Thigh {
        Vec2 at, radii;                     // centre and radii of the oval that forms the thigh
        double angle = 0;                   // rotation of the oval in radians
        double top = 0, bottom = 0;         // y coordinates between which the thigh is shaded
        double edge_from = 0, edge_to = 0;  // the angles on the oval between which its outline is drawn
    };
    void thigh(const Thigh& shape, DrawFunctionRef body_path, DrawFunctionRef marks);
    void head(Vec2 at, const HeadPose& pose);

    // ---- fip_side.cpp

    void side_view();
    Curve side_tail() const;
    Curve usual_side_tail() const;
    void side_head();
    void peeking_figure();
    void standing_figure();
    void standing_leg(BodySide side, LegPair pair);
    void swatting_leg();
    void swatting_paw(Vec2 at, double angle);
    void seated_figure();
    void seated_body();
    void raised_foreleg(BodySide side);
    void licked_foreleg();
    void motion_lines(std::initializer_list<Vec2> starts, double alpha);
    // A grooming Fip licks its paw, and wipes its head with it in the last 40 % of the pose. lick_wave goes from −1 to
    // 1 and back with each lick. wipe_reach is 0 while the paw is at the mouth, and 1 when it is on top of the head.
    double lick_wave() const { return std::sin(6 * cycle_angle); }
    double wipe_reach() const { return progress > 0.6 ? std::sin((progress - 0.6) / 0.4 * PI) : 0; }
    // Returns whether a kneading Fip that is seen from the side lifts its far paw. Otherwise it lifts the near one.
    bool kneads_with_far_paw() const;

    // ---- fip_front.cpp

    void front_view();
    void front_stand();
    void front_sit();
    void front_crouch();
    void front_lie();
    void front_tail(const Curve& along);
    void front_body(DrawFunctionRef path, double half_width, double top, double bottom);
    void front_paw(double x, double y, double rx, double ry);

    // ---- fip_low.cpp

    void low_view();
    LowPose low_pose() const;
    LowPose crouching() const;
    LowPose pouncing() const;
    LowPose stretching() const;
    LowPose loafing() const;
    LowPose rolling() const;
    LowPose climbing() const;
    LowPose lying() const;
    // Returns where a point of the standing body is in a low pose. `point` is relative to the centre of the standing
    // body.
    Vec2 on_body(const LowBody& body, Vec2 point) const;
    Curve low_tail(const LowBody& body, FipTail mode, double angle = 0, Vec2 root = {-21, -1}) const;
    void low_leg(const LowBody& body, const LowLeg& shape, BodySide side);
    void move_to_body(const LowBody& body);
    // Interpolates between the values that something has at the start, in the middle and at the end of the pose.
    double between_keys(double start, double middle, double end) const {
        return progress < 0.5 ? lerp(start, middle, 2 * progress) : lerp(middle, end, 2 * progress - 1);
    }

    Ctx& c;
    const FipOptions options;
    const FipLook& look = options.look;
    const Coat coat;
    const uint64_t look_key;

    bool is_seated = false, is_walking = false;
    double progress = 0;                   // position in the animation of the pose, 0 to 1
    double cycle_angle = 0;                // `progress` as an angle, 0 to TAU

    // A turn goes from `dir` (−1 left, 1 right) to the opposite direction. The Fip is drawn facing `shown_dir`, which
    // changes in the middle of the turn.
    int dir = 1, shown_dir = 1;
    bool is_turning = false;
    double turn_cosine = 1;                // 1 at the start of the turn, −1 at its end
    double turn_width = 1;                 // factor for the width of the body, which looks narrower during a turn
    double face_front = 0;                 // how far the head faces the viewer during a turn, 0 to 1
    FrontFigure front_figure = FrontFigure::none;

    double bob = 0;                        // y offset of a walking Fip's body; negative, as the body rises in each step
    double width_scale = 1;                // factor for the width of the body, from its build and the turn
    double leg_width = 0;

    FipTail tail_mode = FipTail::by_pose;  // how the tail is held: FipOptions::tail, or by_pose if that is `puff`
    bool tail_puffed = false;              // whether FipOptions::tail is `puff`: the hair of the tail stands on end
    double tail_sway = 0;                  // how far the tip swings sideways, in units
    double tail_droop = 0;                 // how much lower a sneaking Fip holds its tail, in units
    double tail_root = 0, tail_tip = 0;    // widths of the tail at its root and at its tip
};

}  // namespace tuft
